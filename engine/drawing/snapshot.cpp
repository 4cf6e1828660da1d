/*
 * Draws templates, scenes, folders of pictures and the clips of skeletons into PNG files, through
 * a window that is not on the screen. Each way opens that window, builds nodes below the loop's
 * root and leaves through Finish, which saves, or through End(false) when something could not be
 * made. Both reset the loop and close the window, so nothing opened here outlasts the call. The
 * sheets of pictures and clips are laid out in units from the middle of the canvas, with y
 * upwards.
 */
#include "engine/drawing/snapshot.h"

#include "engine/animation/skeleton.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/image.h"
#include "engine/drawing/text.h"
#include "engine/scene/loop.h"
#include "engine/scene/scenes.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/window.h"

namespace Snapshot {
namespace {
// Passes its argument on, so that callers can clean up and return in one line.
bool End(bool isFine) {
  Loop::Reset();
  Window::Close();
  return isFine;
}

bool Finish(const std::filesystem::path& png) {
  Window::Show();
  // Save runs first, as the argument of End, while the window is still open.
  return End(Window::Save(png));
}

Node& NewCanvas() {
  Ref<Node> canvas = Node::Create("Canvas", Loop::Root());
  canvas->Add<Canvas>();
  // The Ref ends here; the node lives on through the root that it was created under.
  return *canvas;
}
}  // namespace

bool DrawTemplate(std::string_view path, float seconds, Vec2 window, const std::filesystem::path& png) {
  Window::OpenOffscreen(window);
  // Scenes are opened as they are; anything else is built into a canvas of its own.
  const Ref<Node> made =
      path.starts_with("Scene/") ? Scenes::Open(std::string(path)) : Build(path, NewCanvas());
  if (!made) return End(false);
  constexpr float frame = 1 / 60.0f;
  // Runs whole frames until the time is reached: 0.04 seconds take three of them, 0 seconds none.
  for (float passed = 0; passed < seconds; passed += frame) Loop::Frame(frame);
  return Finish(png);
}

namespace {
/// The resource paths of all pictures in a folder.
std::vector<std::string> PicturesIn(std::string_view folder) {
  std::vector<std::string> paths;
  // With an error code a missing folder gives an empty list instead of an exception, and
  // DrawFolder reports it.
  std::error_code missing;
  const std::filesystem::path root = Files::ResourceRoot();
  for (const auto& file : std::filesystem::recursive_directory_iterator(root / folder, missing))
    if (file.path().extension() == ".svg" || file.path().extension() == ".png")
      paths.push_back(std::filesystem::relative(file.path(), root).replace_extension().generic_string());
  // A directory is listed in no certain order; sorted, the same folder gives the same sheet.
  std::ranges::sort(paths);
  return paths;
}

/// The size of a name in a cell, of which its line takes one and a half.
float NameSize(Vec2 cell) { return std::min(24.0f, cell.y * 0.13f); }

/// A name along the lower edge of a cell.
void AddName(Node& canvas, const std::string& words, Vec2 middle, Vec2 cell) {
  const float textSize = NameSize(cell);
  const Ref<Node> name = Node::Create("name", canvas);
  name->SetSize({cell.x * 0.94f, textSize * 1.5f});
  // Puts the lower edge of the line on that of the cell: in a cell 200 high the line takes 36, so
  // its middle lies 82 below the cell's.
  name->SetLocalPosition(middle - Vec2{0, (cell.y - textSize * 1.5f) / 2});
  const Ref<Text> text = name->Add<Text>();
  text->text = words;
  text->size = textSize;
}

/// A picture with its name below, as large as a cell lets them be.
void AddWithName(Node& canvas, const std::string& path, Vec2 middle, Vec2 cell) {
  const SpriteRef sprite = LoadSprite(path);
  if (!sprite) return;
  const float textSize = NameSize(cell);
  // What the name leaves of the cell, less a margin. A cell of 200 by 200 has room for 172 by 152.
  const Vec2 room{cell.x * 0.86f, cell.y * 0.94f - textSize * 1.5f}, size = sprite->Size();
  const Ref<Node> object = Node::Create(path, canvas);
  object->SetPivot({0.5f, 0.5f});
  const Ref<Image> image = object->Add<Image>();
  image->SetSprite(sprite);
  image->SetNativeSize();
  // Shrinks but does not enlarge: with that room, a picture of 344 by 152 is halved.
  object->SetScale(std::min({1.0f, room.x / size.x, room.y / size.y}));
  // Up by half the height of the name's line, into the middle of the space above it.
  object->SetLocalPosition(middle + Vec2{0, textSize * 0.75f});
  AddName(canvas, path.substr(path.rfind('/') + 1), middle, cell);
}

/// Equal cells that fill a sheet row by row.
struct Grid {
  int columns, rows;
  Vec2 sheet;
  // Worked out from the three members above, which therefore have to stay before it.
  Vec2 cell{sheet.x / static_cast<float>(columns), sheet.y / static_cast<float>(rows)};

  /// For so many things, each in a cell of about that shape (its width in heights).
  static Grid For(int count, Vec2 sheet, float shape) {
    // Rounded up to whole columns, then as many rows as are needed: 10 things on a sheet of the
    // same shape as its cells give 4 columns and 3 rows. At least one column keeps the division
    // below from being by 0.
    const float columns = std::ceil(std::sqrt(static_cast<float>(count) * sheet.x / sheet.y / shape));
    const int across = std::max(1, static_cast<int>(columns));
    return {across, (count + across - 1) / across, sheet};
  }
  Vec2 Middle(int index) const {
    // Index 5 of 4 columns is the second cell of the second row. With cells of 100 by 100 on a
    // sheet of 400 by 300, its middle is at -50, 0.
    return {(static_cast<float>(index % columns) + 0.5f) * cell.x - sheet.x / 2,
            sheet.y / 2 - (static_cast<float>(index / columns) + 0.5f) * cell.y};
  }
};
}  // namespace

bool DrawFolder(std::string_view folder, const std::filesystem::path& png) {
  const std::vector<std::string> paths = PicturesIn(folder);
  // Asked before the window opens, so there is nothing to end yet.
  if (paths.empty()) {
    LogError("no pictures in \"", folder, "\"");
    return false;
  }
  Loop::Reset();
  Window::OpenOffscreen({2160, 2880});
  Node& canvas = NewCanvas();
  canvas.Add<Image>();  // white paper
  const int count = static_cast<int>(paths.size());
  const Grid grid = Grid::For(count, canvas.Size(), 0.75f);  // higher than wide, with room for the names
  for (int i = 0; i < count; ++i) AddWithName(canvas, paths[i], grid.Middle(i), grid.cell);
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
  // Start and end at the same moment hold the clip still: half of a clip of 2 seconds is the pose
  // at 1 second. Without an entry the clip did not start, and the callers give up the whole sheet.
  if (entry) entry->start = entry->end = entry->length * part;
  return !!entry;
}

/// At this scale a grown person fills a row of seven.
constexpr float figureScale = 0.86f, figureRow = 1920.0f / 7;

/// All clips of a rig, each at three moments over its name.
bool DrawAllClips(std::string_view rig, const std::filesystem::path& png) {
  Loop::Reset();
  Window::OpenOffscreen({2160, 2880});
  Node& canvas = NewCanvas();
  canvas.Add<Image>();  // white paper
  // Made only to ask the rig for its clips, and switched off below so that it does not show on the
  // sheet.
  const Ref<Skeleton> figure = Node::Create("figure", canvas)->Add<Skeleton>();
  figure->SetRig(rig);
  const std::vector<std::string> clips = figure->Clips();
  figure->node.SetActive(false);
  const int count = static_cast<int>(clips.size());
  // Cells twice as wide as high, for three figures side by side.
  const Grid grid = Grid::For(count, canvas.Size(), 2);
  const float name = NameSize(grid.cell) * 1.5f;
  for (int i = 0; i < count; ++i) {
    const Vec2 middle = grid.Middle(i);
    for (const int moment : {-1, 0, 1}) {
      const Ref<Node> object = Node::Create(clips[i], canvas);
      // Three places, 0.3 of a cell apart, at the bottom of the cell but above the line of the
      // name.
      object->SetLocalPosition(middle + grid.cell * Vec2{static_cast<float>(moment) * 0.3f, -0.5f} +
                               Vec2{0, name});
      // Where the space above the name is lower than `figureRow`, figures shrink with it: half the
      // height gives 0.43 instead of 0.86.
      object->SetScale(std::min(1.0f, (grid.cell.y - name) / figureRow) * figureScale);
      // The moments are 0.1, 0.5 and 0.9 of the clip.
      if (!AddMoment(object, rig, clips[i], 0.5f + static_cast<float>(moment) * 0.4f)) return End(false);
    }
    AddName(canvas, clips[i], middle, grid.cell);
  }
  return Finish(png);
}
}  // namespace

bool DrawClips(std::string_view rig, const std::vector<std::string>& clips, float scale,
               const std::filesystem::path& png) {
  if (clips.empty()) return DrawAllClips(rig, png);
  constexpr int columns = 8, rows = 7;
  constexpr Color paper{0.95f, 0.89f, 0.82f}, ground{0.8f, 0.72f, 0.64f};
  Loop::Reset();
  Window::OpenOffscreen({1440, 1920});
  Node& canvas = NewCanvas();
  const Vec2 sheet = canvas.Size(), cell = sheet * Vec2{1.0f / columns, 1.0f / rows};
  AddPlain(canvas, {}, sheet, paper);
  // The sheet has seven rows; clips beyond the seventh are left out, and fewer leave the lower
  // rows empty.
  for (int row = 0; row < std::min<int>(rows, static_cast<int>(clips.size())); ++row) {
    // The figures stand 0.94 of the way down their row, with the strip of ground just beneath.
    const float y = sheet.y / 2 - cell.y * (row + 0.94f);
    AddPlain(canvas, {0, y - 3}, {sheet.x, 3}, ground);
    for (int column = 0; column < columns; ++column) {
      const Ref<Node> object = Node::Create(clips[row], canvas);
      object->SetLocalPosition({(column + 0.5f) * cell.x - sheet.x / 2, y});
      object->SetScale(figureScale * scale);
      // Eight columns make seven steps, from 0 in the first to 1 in the last, so both ends of the
      // clip are shown.
      if (!AddMoment(object, rig, clips[row], column / (columns - 1.0f))) return End(false);
    }
  }
  return Finish(png);
}
}  // namespace Snapshot
