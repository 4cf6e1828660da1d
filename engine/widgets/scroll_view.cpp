/*
 * Moves a content node inside its parent by dragging, by running on and by call. Reach turns the
 * two rects into the range of places the content may take, and the other steps measure against it.
 * During a drag OnPointer places the content and EveryFrame only gauges its speed; after the drag
 * EveryFrame spends that speed through Glide.
 */
#include "engine/widgets/scroll_view.h"

#include "engine/drawing/canvas.h"
#include "engine/widgets/layout.h"

COMPONENT(ScrollView, "scroll", "content");

// -- Places

ScrollView::Range ScrollView::Reach() const {
  // At most the lower left corners meet, at least the upper right ones: a view 100 wide and
  // content 300 wide, both starting at 0, give x from -200 to 0. Content 40 wide first gives 60
  // and 0, and the last line makes both 0.
  const Rect view = content->Parent()->LocalRect(), rect = content->LocalRect();
  const Vec2 scale = content->Scale(), low = Vec2{rect.x, rect.y} * scale,
             size = Vec2{rect.width, rect.height} * scale;
  const Vec2 most = Vec2{view.x, view.y} - low;
  const Vec2 least = most + Vec2{view.width, view.height} - size;
  // What has room enough stays on the left and at the top.
  return {{std::min(least.x, most.x), least.y}, {most.x, std::max(least.y, most.y)}};
}

Vec2 ScrollView::Position() const {
  const auto [least, most] = Reach();
  const Vec2 way = most - least, gone = most - content->LocalPosition();
  // Without room to move, the answer is the left and top end, where Reach keeps such content.
  return {way.x > 0 ? gone.x / way.x : 0, way.y > 0 ? gone.y / way.y : 1};
}

void ScrollView::SetPosition(Vec2 to) {
  // Reach reads the content's rect, so the layout comes first.
  if (const Ref<Layout> layout = content->Get<Layout>()) layout->Arrange();
  const auto [least, most] = Reach();
  const Vec2 at = content->LocalPosition();
  content->SetLocalPosition(at + Along(most - (most - least) * to - at));
  speed = {};
  isPlaced = true;
}

void ScrollView::FirstFrame() {
  if (!isPlaced) SetPosition({0, 1});
}

// -- Movement

void ScrollView::Disabled() {
  isDragged = false;
  speed = {};
}

bool ScrollView::Handles(PointerEvent event) const {
  using enum PointerEvent;
  return event == Hold || event == BeginDrag || event == Drag || event == EndDrag;
}

namespace {
/// The further it is pulled beyond an end, the less it gives way.
float Pulled(float to, float least, float most, float room) {
  // With a room of 100, a pull of 100 beyond the end shows as about 35; however long the pull, it
  // stays below 100.
  const float end = std::clamp(to, least, most), beyond = to - end;
  return end + std::copysign((1 - 1 / (std::abs(beyond) * 0.55f / room + 1)) * room, beyond);
}

/// One frame of running on and springing back.
void Glide(float& at, float& speed, float least, float most) {
  constexpr float speedKept = 0.135f;  // after a second
  constexpr float spring = 12, slowest = 10;
  at += speed * Time::Delta();
  // The power makes the loss over a second the same at any frame rate.
  speed *= std::pow(speedKept, Time::Delta());
  if (std::abs(speed) < slowest) speed = 0;
  const float end = std::clamp(at, least, most);
  if (at == end) return;
  const float rest = std::exp(-spring * Time::Delta());
  at = std::abs(at - end) < 0.5f ? end : end + (at - end) * rest;
  speed *= rest;
}
}  // namespace

void ScrollView::OnPointer(PointerEvent event, const PointerData& data) {
  if (isDragged && data.finger != finger) return;
  const Ref<Node> view = content->Parent();
  // Measured in the view, which stays put while the content moves under the finger.
  const Vec2 touched = Canvas::ScreenToLocal(data.at, *view), at = content->LocalPosition();
  if (event == PointerEvent::Hold) speed = {};
  if (event == PointerEvent::BeginDrag) {
    isDragged = true;
    finger = data.finger;
    grabbed = touched;
    start = last = at;
  }
  if (event == PointerEvent::Drag && isDragged) {
    const Vec2 to = start + touched - grabbed;
    const auto [least, most] = Reach();
    const Vec2 shown{Pulled(to.x, least.x, most.x, view->Size().x),
                     Pulled(to.y, least.y, most.y, view->Size().y)};
    content->SetLocalPosition(at + Along(shown - at));
  }
  if (event == PointerEvent::EndDrag) isDragged = false;
}

void ScrollView::EveryFrame() {
  // The speed below is divided by this time.
  if (Time::Delta() <= 0) return;
  Vec2 at = content->LocalPosition();
  if (isDragged) {
    speed = Lerp(speed, (at - last) / Time::Delta(), 10 * Time::Delta());
    last = at;
    return;
  }
  const auto [least, most] = Reach();
  if (isHorizontal) Glide(at.x, speed.x, least.x, most.x);
  if (isVertical) Glide(at.y, speed.y, least.y, most.y);
  content->SetLocalPosition(at);
}
