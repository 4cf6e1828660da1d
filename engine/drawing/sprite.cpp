#include "engine/drawing/sprite.h"

#include <SDL.h>

#include "engine/drawing/atlas.h"
#include "engine/drawing/picture_file.h"
#include "engine/drawing/sprite_room.h"
#include "engine/system/log.h"
#include "engine/system/time.h"
#include "engine/system/window.h"
#include "engine/system/workers.h"

void FreeSurface::operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }

namespace {
class FileSprite;
SpriteRef SpriteOf(PictureFile file);

/// A picture from a file. It is drawn by another thread while the scene is still being built; who shows it
/// first waits until it is done.
class FileSprite : public Sprite {
 public:
  explicit FileSprite(PictureFile file) : file(std::move(file)) {}

  Vec2 Size() const override { return file.size; }
  Vec2 Point() const override {
    return file.point ? Vec2{file.point->x / file.size.x, 1 - file.point->y / file.size.y} : Sprite::Point();
  }
  Borders Corners() const override { return file.borders; }
  SpriteRef Grey() const override {
    PictureFile grey = file;
    grey.isGrey = true;
    return SpriteOf(grey);
  }
  Pixels Draw(float pixelsPerUnit) const override { return file.Draw(pixelsPerUnit); }

  Place OnPage() const override {
    shownIn = Time::Frame();
    if (const Place known = place.Get(); known.page || isBroken) return known;
    Prepare();
    if (!drawing.valid()) return {};
    try {
      place = AtlasPlace(*std::exchange(drawing, {}).get());
    } catch (const std::runtime_error& fault) {
      isBroken = true;
      LogError(fault.what());
    }
    return place.Get();
  }

  /// Has it drawn where it is not yet, or in another size.
  void Prepare() const {
    const float wanted = Window::PixelsPerUnit();
    if (!Window::Renderer() || place.Get().page || isBroken) return;
    if (drawing.valid() && drawnFor == wanted) return;
    drawnFor = wanted;
    drawing = Workers::Start([file = file, wanted] { return file.Draw(wanted); });
  }
  /// Only one that shows is drawn ahead; others give up what was drawn for them.
  void PrepareIfShowing() const {
    if (shownIn >= Time::Frame() - 1) return Prepare();
    drawing = {};
  }

 private:
  PictureFile file;
  mutable AtlasPlace place;
  mutable std::shared_future<Pixels> drawing;
  mutable float drawnFor = 0;
  mutable int64_t shownIn = std::numeric_limits<int64_t>::min();  // the last frame that it showed in
  mutable bool isBroken = false;
};

std::unordered_map<std::string, std::shared_ptr<const FileSprite>>& Sprites() {
  static std::unordered_map<std::string, std::shared_ptr<const FileSprite>> sprites;
  return sprites;
}

SpriteRef SpriteOf(PictureFile file) {
  std::string key = file.file.string();
  for (const auto& [from, to] : file.colours) key += from + to;
  if (file.isGrey) key += " grey";
  auto& known = Sprites()[key];
  if (!known) known = std::make_shared<FileSprite>(std::move(file));
  known->Prepare();
  return known;
}

/// While there is room, unused pictures may stay: the next screen or level often shows the same ones.
bool HasRoom() {
  constexpr size_t room = 48 << 20;
  return Window::Renderer() && Atlas::Memory() < room;
}

void RepackBeyond(int sharedPages) {
  if (Atlas::SharedPages() <= sharedPages) return;
  Atlas::FreeSharedPages();
  for (const auto& [key, sprite] : Sprites()) sprite->PrepareIfShowing();
}
}  // namespace

SpriteRef LoadSprite(std::string_view path, const Recolouring& colours) {
  const PictureFile* file = PictureFile::Find(std::string(path), colours);
  return file ? SpriteOf(*file) : nullptr;
}

void DropUnusedSprites() {
  if (HasRoom()) return;
  PictureFile::Forget();
  std::erase_if(Sprites(), [](const auto& sprite) { return sprite.second.use_count() == 1; });
  RepackBeyond(3);  // a long tour of the menus meets no level
}

void RepackSprites() {
  DropUnusedSprites();
  RepackBeyond(2);  // as many as a level and its screens fill anyway
}

void MakeRoomForSprites() {
  DropUnusedSprites();
  RepackBeyond(0);
}

void RedrawSprites() {
  Atlas::StartAnew();
  for (const auto& [key, sprite] : Sprites())
    if (sprite.use_count() > 1) sprite->Prepare();
}

void FromScene(const SceneItem& item, SpriteRef& out) {
  const std::string path = item.Text();
  out = LoadSprite(path);
  if (!out && !path.empty()) item.Error("there is no picture \"" + path + "\"");
}
