#include "engine/snapshot.h"

#include "engine/canvas.h"
#include "engine/files.h"
#include "engine/image.h"
#include "engine/log.h"
#include "engine/loop.h"
#include "engine/scenes.h"
#include "engine/window.h"

namespace Snapshot {
namespace {
bool Finish(const std::filesystem::path& png) {
  Window::Show();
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
  for (float passed = 0; passed < seconds; passed += frame) Loop::Frame(frame);
  return Finish(png);
}

bool DrawFolder(std::string_view folder, const std::filesystem::path& png) {
  std::vector<std::string> paths;
  std::error_code missing;
  const std::filesystem::path root = Files::ResourceRoot();
  for (const auto& file : std::filesystem::recursive_directory_iterator(root / folder, missing))
    if (file.path().extension() == ".svg" || file.path().extension() == ".png")
      paths.push_back(std::filesystem::relative(file.path(), root).replace_extension().generic_string());
  if (paths.empty()) {
    LogError("no pictures in \"", folder, "\"");
    return false;
  }
  std::ranges::sort(paths);

  Loop::Reset();
  Window::OpenOffscreen({2160, 2880});
  Node& canvas = NewCanvas();
  const Vec2 sheet = canvas.Size();
  canvas.Add<Image>();
  // As many columns as give the cells the sheet's own shape, a little wider than high.
  const int columns = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(paths.size()))));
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
    object->SetScale(std::min({1.0f, room.x / size.x, room.y / size.y}));
    object->SetLocalPosition(Vec2{(i % columns + 0.5f) * cell.x, -(i / columns + 0.5f) * cell.y} +
                             Vec2{-sheet.x / 2, sheet.y / 2});
  }
  return Finish(png);
}
}  // namespace Snapshot
