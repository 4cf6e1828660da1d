/*
 * Draws templates, folders of pictures or animation clips into a PNG without a visible window.
 * Each drawing resets the loop, opens an offscreen window, fills the scene below the root and ends
 * in Finish, which saves the picture and takes everything down again. Loop and window are shared
 * with the rest of the program, so a drawing replaces whatever was running.
 */
#include "engine/snapshot.h"

#include "engine/canvas.h"
#include "engine/files.h"
#include "engine/image.h"
#include "engine/log.h"
#include "engine/loop.h"
#include "engine/scenes.h"
#include "engine/skeleton.h"
#include "engine/window.h"

namespace Snapshot {
namespace {
bool Finish(const std::filesystem::path& png) {
  Window::Show();
  // Kept in a variable because the window has to stay open until the picture is saved, while the
  // caller still needs the result.
  const bool isSaved = Window::Save(png);
  Loop::Reset();
  Window::Close();
  return isSaved;
}

Node& NewCanvas() {
  Ref<Node> canvas = Node::Create("Canvas", Loop::Root());
  canvas->Add<Canvas>();
  return *canvas;
}
}  // namespace

bool DrawTemplate(std::string_view path, float seconds, Vec2 window, const std::filesystem::path& png) {
  Loop::Reset();
  Window::OpenOffscreen(window);
  const Ref<Node> made =
      path.starts_with("Scene/") ? Scenes::Open(std::string(path)) : Build(path, NewCanvas());
  if (!made) return false;
  constexpr float frame = 1 / 60.0f;
  // Steps of a fixed length make the picture independent of real time. With 0 seconds no frame
  // runs, and the template is drawn as it was built.
  for (float passed = 0; passed < seconds; passed += frame) Loop::Frame(frame);
  return Finish(png);
}

bool DrawFolder(std::string_view folder, const std::filesystem::path& png) {
  std::vector<std::string> paths;
  std::error_code missing;
  const std::filesystem::path root = Files::ResourceRoot();
  // With the error code, a folder that can't be opened gives an empty walk instead of an
  // exception, and so ends in the error line below.
  for (const auto& file : std::filesystem::recursive_directory_iterator(root / folder, missing))
    if (file.path().extension() == ".svg" || file.path().extension() == ".png")
      paths.push_back(std::filesystem::relative(file.path(), root).replace_extension().generic_string());
  if (paths.empty()) {
    LogError("no pictures in \"", folder, "\"");
    return false;
  }
  // The order of a directory walk is unspecified; sorting gives each picture the same cell every
  // time.
  std::ranges::sort(paths);

  Loop::Reset();
  Window::OpenOffscreen({2160, 2880});
  Node& canvas = NewCanvas();
  const Vec2 sheet = canvas.Size();
  canvas.Add<Image>();
  // As many columns as give the cells the sheet's own shape, a little wider than high.
  const int columns = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(paths.size()))));
  // Rounds up, so that a last row that is only partly filled still counts: 10 pictures give 4
  // columns and (10 + 3) / 4 = 3 rows.
  const int rows = (static_cast<int>(paths.size()) + columns - 1) / columns;
  const Vec2 cell = sheet * Vec2{1.0f / columns, 1.0f / rows};
  for (int i = 0; i < static_cast<int>(paths.size()); ++i) {
    const SpriteRef sprite = LoadSprite(paths[i]);
    if (!sprite) continue;
    Ref<Node> object = Node::Create(paths[i], canvas);
    Ref<Image> image = object->Add<Image>();
    image->SetSprite(sprite);
    image->SetNativeSize();
    object->SetPivot({0.5f, 0.5f});
    const Vec2 room = cell * 0.86f, size = sprite->Size();
    // The tighter side decides, which keeps the proportions, and the 1 keeps small pictures from
    // being enlarged.
    object->SetScale(std::min({1.0f, room.x / size.x, room.y / size.y}));
    // Counts cells from the sheet's top left corner, with y upwards. With 4 columns, picture 5 is
    // centred 1.5 cells to the right of that corner and 1.5 below it.
    object->SetLocalPosition(Vec2{(i % columns + 0.5f) * cell.x, -(i / columns + 0.5f) * cell.y} +
                             Vec2{-sheet.x / 2, sheet.y / 2});
  }
  return Finish(png);
}

namespace {
void AddPlain(Node& canvas, Vec2 at, Vec2 size, Color color) {
  const Ref<Node> plain = Node::Create("plain", canvas);
  plain->SetLocalPosition(at);
  plain->SetSize(size);
  plain->Add<Image>()->color = color;
}

/// A skeleton that stands still at a part of the way through a clip.
bool AddMoment(const Ref<Node>& object, std::string_view rig, const std::string& clip, float part) {
  const Ref<Skeleton> skeleton = object->Add<Skeleton>();
  skeleton->SetRig(rig);
  skeleton->Play(clip);
  const Ref<ClipEntry> entry = skeleton->Current();
  // With start and end at the same time the clip has no stretch to play, so the pose holds. A part
  // of 0.5 in a clip of 2 seconds gives 1 for both.
  if (entry) entry->start = entry->end = entry->length * part;
  return !!entry;
}
}  // namespace

bool DrawClips(std::string_view rig, const std::vector<std::string>& clips, float scale,
               const std::filesystem::path& png) {
  constexpr int columns = 8, rows = 7;
  constexpr Color paper{0.95f, 0.89f, 0.82f}, ground{0.8f, 0.72f, 0.64f};
  Loop::Reset();
  Window::OpenOffscreen({1440, 1920});
  Node& canvas = NewCanvas();
  const Vec2 sheet = canvas.Size(), cell = sheet * Vec2{1.0f / columns, 1.0f / rows};
  AddPlain(canvas, {}, sheet, paper);
  // Clips beyond the seventh are left out; fewer leave the lower rows empty.
  for (int row = 0; row < std::min<int>(rows, static_cast<int>(clips.size())); ++row) {
    const float y = sheet.y / 2 - cell.y * (row + 0.94f);
    AddPlain(canvas, {0, y - 3}, {sheet.x, 3}, ground);
    for (int column = 0; column < columns; ++column) {
      const Ref<Node> object = Node::Create(clips[row], canvas);
      object->SetLocalPosition({(column + 0.5f) * cell.x - sheet.x / 2, y});
      object->SetScale(0.86f * scale);
      // Dividing by one less than the columns makes the first show the clip's start and the last
      // its very end, with steps of 1/7 between.
      if (!AddMoment(object, rig, clips[row], column / (columns - 1.0f))) return false;
    }
  }
  return Finish(png);
}
}  // namespace Snapshot
