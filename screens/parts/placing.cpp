/*
 * Fits objects to the shape of the window and to the width of a text, measuring anew as these
 * change.
 */
#include "screens/parts/placing.h"

#include "engine/drawing/canvas.h"

COMPONENT(TallScreen, "tall", "by");
COMPONENT(CoverScreen, "cover");
COMPONENT(IconBeside, "beside", "text");

float TallScreenBlend() {
  const Vec2 screen = Canvas::ScreenSize();
  // A screen of 1080 by 2160 has the ratio 2 and gives about 0.57, so a `by` of 100 shifts by 57.
  return std::clamp((screen.y / screen.x - 1.7777778f) / 0.38755548f, 0.0f, 1.0f);
}

void TallScreen::EveryFrame() {
  const float shift = by * TallScreenBlend();
  if (shift == shifted) return;
  // Only the difference to the last shift is added, which keeps the place that the template gave.
  const Vec2 step{0, shift - shifted};
  if (node.AnchorMin().y == node.AnchorMax().y) {
    node.SetLocalPosition(node.LocalPosition() + Vec3(step));
  } else if (by < 0) {
    node.SetOffsets(node.OffsetMin(), node.OffsetMax() + step);
  } else {
    node.SetOffsets(node.OffsetMin() + step, node.OffsetMax());
  }
  shifted = shift;
}

void CoverScreen::EveryFrame() {
  const Vec2 screen = Canvas::ScreenSize(), size = node.Size();
  node.SetScale(std::max({1.0f, screen.x / size.x, screen.y / size.y}));
}

void IconBeside::Created() {
  Node& label = text->node;
  label.SetOffsets(label.OffsetMin() + Vec2{node.Size().x + gap, 0}, label.OffsetMax());
  Animate();
}

void IconBeside::Animate() {
  const Node& label = text->node;
  const Rect room = label.LocalRect();
  const float middle = label.LocalPosition().x + room.x + room.width / 2;
  const float width = text->NeededSize().x * text->ShownSize() / text->size;
  const Vec3 at = node.LocalPosition();
  // With an icon 60 wide and a text of 200 in a room whose middle is at 39, x is -109: the pair
  // reaches from -139 to 139.
  const float x = middle - width / 2 - gap - node.Size().x / 2;
  if (x != at.x) node.SetLocalPosition({x, at.y});
}
