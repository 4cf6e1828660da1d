/*
 * Draws coloured outlines over the level: first the graphics that stop a finger, in the game and
 * then among the tools, and last the physics shapes, which so lie on top. One Line object draws
 * them all, getting new points and a new colour for each outline, so nothing is kept from one to
 * the next.
 */
#include "levelkit/game/outlines.h"

#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/group.h"
#include "engine/physics/shapes.h"
#include "engine/widgets/pointer_events.h"
#include "levelkit/props/rope.h"
#include "levelkit/touches/input_item.h"
#include "screens/ui_manager.h"

namespace {
constexpr Color blue{0, 0.35f, 1}, red{1, 0, 0}, orange{1, 0.55f, 0}, magenta{1, 0, 1},
    grey{0.4f, 0.4f, 0.4f};
}

std::array<Vec2, 4> TouchCorners(Graphic& graphic) {
  if (graphic.node.Size() != Vec2{}) return graphic.node.Corners();
  const Rect around = Gutil::WorldRect(graphic.node);
  const Vec2 low{around.x, around.y}, high = low + Vec2{around.width, around.height};
  // The corners go round the rectangle, so neighbours in the array share an edge, as DrawAround
  // needs.
  return {low, Vec2{low.x, high.y}, high, Vec2{high.x, low.y}};
}

Ref<Node> Outlines::Show() {
  const Ref<Node> object = Node::Create("outlines", Canvas::Main()->node);
  // Outlines lies on the main canvas, so this high order is what lifts it above the rest.
  object->Add<Order>()->order = 1000;
  object->Add<Outlines>()->width = 5;
  return object;
}

void Outlines::Draw(Painter& painter) {
  DrawTouchAreas(painter, *Hub().m_UIMgr->m_Game);
  DrawTouchAreas(painter, *Hub().m_UIMgr->m_Item);
  for (const Physics::Shape& shape : Physics::Shapes())
    DrawAround(painter, shape.corners, shape.isTrigger ? orange : shape.isDynamic ? red : blue);
}

void Outlines::DrawTouchAreas(Painter& painter, const Node& below) {
  for (const Ref<Graphic>& graphic : below.GetAllBelow<Graphic>(false)) {
    if (!graphic->IsRunning() || !graphic->catchesTouches) continue;
    const Ref<InputItem> item = graphic->node.GetAbove<InputItem>();
    const Ref<PointerHandler> handler = graphic->node.GetAbove<PointerHandler>();
    const bool isItem = item && item->IsEnabled();
    const Ref<LineSwipe> line = graphic->node.GetAbove<LineSwipe>();
    // Magenta if a running line or handler, or an enabled item with a touch type, is found from
    // the graphic upwards. Otherwise it is grey for an enabled item or the UI layer, and any other
    // graphic gets no outline.
    if ((line && line->IsRunning()) || (isItem && item->touchType != TouchType::None) ||
        (handler && handler->IsRunning()))
      DrawAround(painter, TouchCorners(*graphic), magenta);
    else if (isItem || graphic->node.GetLayer() == Layer::UI)
      DrawAround(painter, TouchCorners(*graphic), grey);
  }
}

void Outlines::DrawAround(Painter& painter, std::span<const Vec2> corners, Color shade) {
  points.assign(corners.begin(), corners.end());
  // Repeats the first corner to close the outline; corners must not be empty.
  points.push_back(corners.front());
  color = shade;
  Line::Draw(painter);
}
