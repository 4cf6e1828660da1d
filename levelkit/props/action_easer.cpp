/*
 * Lets a finger rub a picture transparent and reports when enough of it is gone. Created puts a
 * writable copy in place of the texture and notes in wasVisible which pixels could be seen at
 * first. Pointer events go through CheckPointLerp, which turns a move into a row of dabs, and Dab
 * clears a disc for each. The first dab on the picture starts Check, which measures the goal area
 * until it passes the rate.
 */
#include "levelkit/props/action_easer.h"

#include "engine/drawing/canvas.h"
#include "engine/system/log.h"
#include "engine/widgets/pointer.h"

COMPONENT(ActionEaser);

void ActionEaser::Created() {
  const auto uiTex = node.Get<RawImage>();
  tex = uiTex->texture;
  MyTex = std::make_shared<WritablePicture>(*tex);
  uiTex->texture = MyTex;
  for (int y = 0; y < MyTex->Height(); ++y)
    for (int x = 0; x < MyTex->Width(); ++x) wasVisible.push_back(MyTex->Get(x, y).alpha > 0);
  if (goal == Rect{}) goal = {0, 0, MyTex->Size().x, MyTex->Size().y};
  if (In(goal).watched == 0) LogError("nothing can be rubbed off in the goal area of \"", node.Name(), "\"");
}

// -- Strokes

Vec2 ActionEaser::ToPixels(Vec3 world) const {
  // The corner of the rectangle becomes pixel 0, 0. One unit of the node counts as one pixel, so
  // the rectangle has to be as large as the picture.
  const Rect whole = node.LocalRect();
  return node.ToLocal(world) - Vec2{whole.x, whole.y};
}

void ActionEaser::CheckPoint(Vec3 point) { Dab(ToPixels(point)); }

void ActionEaser::CheckPointLerp(Vec3 movePos) {
  constexpr float least = 1, between = 12;  // pixels: of a move, and from one dab to the next
  constexpr int most = 10;
  const Vec2 to = ToPixels(movePos);
  // A new stroke sets both remembered points to its start, so no line is drawn from where the last
  // stroke ended.
  if (!std::exchange(isStroke, true)) {
    Dab(lastPos = penultPos = to);
    return;
  }
  const float length = Distance(lastPos, to);
  if (length <= least) return;
  // A curve that leaves the last point the way the stroke came there.
  const int pieces = std::clamp(static_cast<int>(length / between), 1, most);
  // A move of 60 pixels gives 5 dabs, one of 20 a single dab, and from 120 on it stays at 10,
  // further apart. The first point is lastPos, which has its dab already.
  for (const Vec2 point : Beizier(penultPos, lastPos, to, pieces) | std::views::drop(1)) {
    penultPos = std::exchange(lastPos, point);
    Dab(point);
  }
}

std::vector<Vec2> ActionEaser::Beizier(Vec2 start, Vec2 mid, Vec2 end, int segments) {
  std::vector<Vec2> points{mid};
  for (int i = 1; i <= segments; ++i) {
    const float t = static_cast<float>(i) / static_cast<float>(segments), u = 1 - t;
    // The weights add up to 1: half way it is a quarter of mid, half of start and a quarter of
    // end.
    points.push_back(mid * (u * u) + start * (2 * t * u) + end * (t * t));
  }
  return points;
}

void ActionEaser::Dab(Vec2 middle) {
  const Vec2 size = MyTex->Size();
  if (middle.x <= 0 || middle.y <= 0 || middle.x >= size.x || middle.y >= size.y) return;
  for (int y = static_cast<int>(middle.y) - brushSize; y <= middle.y + brushSize; ++y) {
    // The first row can lie outside the disc: with the middle at 10.5 and a brush of 5 it is row
    // 5, 5.5 away, and the root would be of a negative number.
    const float up = y - middle.y, half = std::sqrt(std::max(brushSize * brushSize - up * up, 0.0f));
    for (int x = static_cast<int>(std::ceil(middle.x - half)); x <= middle.x + half; ++x) Clear(x, y);
  }
  if (!std::exchange(isStartEraser, true)) Every(0, 0.2f, &ActionEaser::Check);
}

void ActionEaser::Clear(int x, int y) {
  // Discs near the edge reach beyond the picture.
  if (!MyTex->Has(x, y)) return;
  WritablePicture::Pixel pixel = MyTex->Get(x, y);
  if (pixel.alpha == 0) return;
  pixel.alpha = 0;
  MyTex->Set(x, y, pixel);
}

void ActionEaser::ClearAll() {
  for (int y = 0; y < MyTex->Height(); ++y)
    for (int x = 0; x < MyTex->Width(); ++x) Clear(x, y);
}

// -- The goal

ActionEaser::Coverage ActionEaser::In(const Rect& part) const {
  Coverage found;
  const int right = std::min(MyTex->Width(), static_cast<int>(part.x + part.width));
  const int top = std::min(MyTex->Height(), static_cast<int>(part.y + part.height));
  for (int y = std::max(0, static_cast<int>(part.y)); y < top; ++y) {
    for (int x = std::max(0, static_cast<int>(part.x)); x < right; ++x) {
      // What was transparent from the start counts neither way: of 100 pixels with 60 visible at
      // first and 30 of those rubbed off, the result is 30 of 60. The index follows the row by row
      // order of Created.
      if (!wasVisible[static_cast<size_t>(y) * MyTex->Width() + x]) continue;
      ++found.watched;
      if (MyTex->Get(x, y).alpha == 0) ++found.cleared;
    }
  }
  return found;
}

ActionEaser::Coverage ActionEaser::Under(const Node& region) const {
  const auto corners = region.Corners();
  // Corner 0 has to come out below and left of corner 2, or the size turns negative and In counts
  // nothing.
  const Vec2 low = ToPixels(corners[0]), high = ToPixels(corners[2]);
  return In({low.x, low.y, high.x - low.x, high.y - low.y});
}

void ActionEaser::Check() {
  const float percent = In(goal).Share() * 100;
  Log(node.Name(), " is rubbed off to ", percent, "%");
  if (percent <= rate) return;
  // Cancelled before the event, so that it comes once. Without an eraserEndEvent the rest is not
  // cleared either.
  Cancel(&ActionEaser::Check);
  if (!eraserEndEvent) return;
  eraserEndEvent();
  if (isGetRateClearAll) ClearAll();
}

void ActionEaser::getTransparentPercent() {
  const Vec2 size = MyTex->Size();
  // Measured against the whole area, unlike Check: with 60 of 100 pixels visible at first it
  // cannot pass 60. Here reaching the rate is enough, after rounding to two decimals.
  const double percent = In({0, 0, size.x, size.y}).cleared * 100.0 / (size.x * size.y);
  if (isEndEraser || std::round(percent * 100) / 100 < rate) return;
  isEndEraser = true;
  Cancel(&ActionEaser::getTransparentPercent);
  node.SetActive(false);
  eraserEndEvent();
}

// -- Fingers

bool ActionEaser::Handles(PointerEvent event) const {
  return takesFingers && !isEndEraser && (event == PointerEvent::Down || event == PointerEvent::Drag);
}

void ActionEaser::OnPointer(PointerEvent, const PointerData& data) {
  CheckPointLerp(Canvas::ScreenToWorld(data.at));
}

void ActionEaser::EveryFrame() {
  // Letting go ends the stroke, and the next press begins with a lone dab.
  if (!Pointer::IsPressed()) isStroke = false;
#ifdef ODD_DEBUG
  if (!Pointer::WentDown('a')) return;  // shows the goal, as a hole in the whole picture
  const WritablePicture whole(*tex);
  for (int y = 0; y < whole.Height(); ++y)
    for (int x = 0; x < whole.Width(); ++x) MyTex->Set(x, y, whole.Get(x, y));
  for (int y = 0; y < goal.height; ++y)
    for (int x = 0; x < goal.width; ++x) Clear(static_cast<int>(goal.x) + x, static_cast<int>(goal.y) + y);
#endif
}
