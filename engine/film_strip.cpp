/*
 * Lays out one sheet in an offscreen window, with a row for each clip and a separate figure for
 * each moment, then shows it once and saves it. The loop is reset before and after, and saving has
 * to come before the window closes. Clips beyond the seventh are left out.
 */
#include "engine/film_strip.h"

#include "engine/canvas.h"
#include "engine/image.h"
#include "engine/loop.h"
#include "engine/skeleton.h"
#include "engine/window.h"

namespace {
constexpr int columns = 8, rows = 7;
constexpr Vec2 sheet{1440, 1920}, cell{sheet.x / columns, sheet.y / rows};
constexpr Color paper{0.95f, 0.89f, 0.82f}, ground{0.8f, 0.72f, 0.64f};

void AddPlain(const Ref<Node>& canvas, Vec2 at, Vec2 size, Color color) {
  const Ref<Node> plain = Node::Create("plain", canvas);
  plain->SetLocalPosition(at);
  plain->SetSize(size);
  plain->Add<Image>()->color = color;
}
}  // namespace

bool SaveFilmStrip(const std::string& rig, const std::vector<std::string>& clips,
                   const std::filesystem::path& png, float scale) {
  Loop::Reset();
  Window::OpenOffscreen(sheet);
  const Ref<Node> canvas = Node::Create("strip", Loop::Root());
  canvas->Add<Canvas>();
  AddPlain(canvas, {}, sheet, paper);
  for (int row = 0; row < std::min<int>(rows, static_cast<int>(clips.size())); ++row) {
    // Places count from the middle of the sheet. The figures of row 0 stand 0.94 of a cell below
    // the top edge, at about 960 - 258 = 702, with the ground line just under them.
    const float y = sheet.y / 2 - cell.y * (static_cast<float>(row) + 0.94f);
    AddPlain(canvas, {0, y - 3}, {sheet.x, 3}, ground);
    for (int column = 0; column < columns; ++column) {
      const Ref<Node> figure = Node::Create("figure", canvas);
      figure->SetLocalPosition({(static_cast<float>(column) + 0.5f) * cell.x - sheet.x / 2, y});
      figure->SetScale(0.86f * scale);
      const Ref<Skeleton> skeleton = figure->Add<Skeleton>();
      skeleton->SetRig(rig);
      skeleton->Play(clips[row]);
      const Ref<ClipEntry> entry = skeleton->Current();
      if (!entry) return false;
      // Start and end at the same moment leave the clip a single pose. Dividing by columns - 1
      // puts the last column at the very end: 1.4 seconds give 0, 0.2 and so on to 1.4.
      entry->start = entry->end = entry->length * static_cast<float>(column) / (columns - 1);
    }
  }
  Window::Show();
  const bool isSaved = Window::Save(png);
  Loop::Reset();
  Window::Close();
  return isSaved;
}
