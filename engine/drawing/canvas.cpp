/*
 * Sizes the canvas to the window and draws the tree of objects. For each picture InOrder() gathers
 * the running graphics into one shared list and sorts it; DrawLayers() then paints a choice of
 * layers from that list, first for the cameras with targets, then for the window.
 */
#include "engine/drawing/canvas.h"

#include "engine/drawing/camera.h"
#include "engine/scene/loop.h"

namespace {
constexpr Vec2 least{1080, 1920};
Vec2 size = least;
Rect windowArea{0, 0, least.x, least.y};
Ref<Canvas> main;
std::vector<Shown> shown;
}  // namespace

COMPONENT(Canvas, "canvas");

// -- Sizes and places

Canvas::Canvas() {
  ::main = this;
  Fit();
}

Ref<Canvas> Canvas::Main() { return ::main; }
Vec2 Canvas::ScreenSize() { return size; }
const Rect& Canvas::WindowArea() { return windowArea; }

void Canvas::SetWindow(Vec2 pixels) {
  constexpr float widest = 3.0f / 4, narrowest = 9.0f / 21;
  // A window of 1920 x 1080 uses 810 x 1080 with bars of 555 at the sides. The smaller scale, 1080
  // / 1920, then makes the canvas 1440 x 1920 units.
  const Vec2 used{std::min(pixels.x, pixels.y * widest), std::min(pixels.y, pixels.x / narrowest)};
  windowArea = {(pixels.x - used.x) / 2, (pixels.y - used.y) / 2, used.x, used.y};
  const float unit = std::min(used.x / least.x, used.y / least.y);
  size = used / unit;
  // Without a canvas yet the size waits here, and its constructor fits it.
  if (::main) ::main->Fit();
}

void Canvas::Fit() {
  node.SetSize(size);
  node.SetScale(WorldUnit());
}

Vec2 Canvas::ScreenToWorld(Vec2 screen) { return (screen - size / 2) * WorldUnit(); }
Vec2 Canvas::WorldToScreen(Vec2 world) { return world / WorldUnit() + size / 2; }
Vec2 Canvas::ScreenToLocal(Vec2 screen, const Node& object) { return object.ToLocal(ScreenToWorld(screen)); }

// -- Drawing

void Canvas::Collect(const Node& from, Surroundings how) {
  const size_t first = shown.size();
  for (const Node::Part& part : from.parts) {
    if (!part.type->isVisual || !part.component->IsRunning()) continue;
    auto& visual = static_cast<Visual&>(*part.component);
    visual.Surround(how);
    if (auto* graphic = dynamic_cast<Graphic*>(&visual)) shown.push_back({graphic, how});
  }
  // All graphics of an object get the surroundings as they are after its last visual, whatever the
  // order of its parts. Children start from these; siblings do not affect each other, as each call
  // has its own copy.
  for (size_t i = first; i < shown.size(); ++i) shown[i].how = how;
  for (const auto& child : from.children)
    if (child->isShown) Collect(*child, how);
}

const std::vector<Shown>& Canvas::InOrder() {
  shown.clear();
  Collect(Loop::Root(), {});
  const auto order = [](const Shown& each) { return each.how.order; };
  // Stable, so that equal orders keep the order of the tree: children over their parent, later
  // siblings over earlier ones.
  if (!std::ranges::is_sorted(shown, {}, order)) std::ranges::stable_sort(shown, {}, order);
  return shown;
}

int Canvas::Draw() {
  InOrder();
  // Before the window, so that pictures of cameras show this frame there.
  const int targetCalls = Camera::DrawTargets();
  const Ref<Camera> camera = Camera::Main();
  const Rect view = camera ? camera->viewport : Rect{0, 0, 1, 1};
  const float unit = windowArea.height / worldHeight;
  // In an area 1920 high a world unit is 20 pixels. The viewport's y is subtracted because pixels
  // count downwards.
  const Matrix toPixels{
      unit, 0, 0, -unit, (0.5f + view.x) * windowArea.width, (0.5f - view.y) * windowArea.height};
  return targetCalls + DrawLayers(~Camera::TakenLayers(), toPixels);
}

int Canvas::DrawLayers(unsigned layers, const Matrix& toPixels) {
  static Painter painter;
  for (const auto& [graphic, how] : shown) {
    if (how.alpha <= 0 || !(Layer::Mask(graphic->node.GetLayer()) & layers)) continue;
    if (how.clip) painter.Clip(*how.clip);
    const size_t before = painter.CornerCount();
    graphic->Draw(painter);
    // Just the corners that this graphic added, so the changes below leave earlier ones alone.
    // Retouching comes first and sees them before lag and alpha are applied.
    const std::span<Painter::Corner> drawn = painter.CornersSince(before);
    for (const Node::Part& part : graphic->node.parts)
      if (part.type->isVisual && part.component->IsRunning())
        static_cast<const Visual&>(*part.component).Retouch(drawn);
    if (how.lag && graphic->GoesWithObject())
      for (Painter::Corner& corner : drawn) corner.at = *how.lag * corner.at;
    if (how.alpha < 1)
      for (Painter::Corner& corner : drawn) corner.color.a *= how.alpha;
    if (how.clip) painter.Unclip();
  }
  return painter.Finish(toPixels);
}
