/*
 * Three independent components: one colours corners by their height, one plays a clip on a click,
 * and one eases the scale between its pressed and normal size.
 */
#include "screens/spare/widgets.h"

#include "engine/animation/clip_player.h"
#include "engine/widgets/button.h"

COMPONENT(GradientMy);
COMPONENT(BtnClick);
COMPONENT(ButtonScale);

// -- A gradient

void GradientMy::Retouch(std::span<Painter::Corner> corners) const {
  if (corners.empty()) return;
  const auto [low, high] = std::ranges::minmax(corners, {}, [](const auto& corner) { return corner.at.y; });
  const float bottom = low.at.y, height = high.at.y - bottom;
  for (Painter::Corner& corner : corners)
    corner.color = ColorAt(height > 0 ? (corner.at.y - bottom) / height : 0);
}

Color GradientMy::ColorAt(float height) const {
  // These two exits also keep the divisions below from dividing by zero. With center 0.25, height
  // 0.25 gives the middle colour and 0.625 lies halfway from there to the top.
  if (center <= 0) return bottomColor;
  if (center >= 1) return topColor;
  const Color middle = Lerp(bottomColor, topColor, 0.5f);
  return height < center ? Lerp(bottomColor, middle, height / center)
                         : Lerp(middle, topColor, (height - center) / (1 - center));
}

// -- Buttons

void BtnClick::Created() { node.Get<Button>()->onClick.push_back({this, &BtnClick::OnClick}); }
void BtnClick::OnClick() { node.Get<ClipPlayer>()->Play("aniScale"); }

bool ButtonScale::Handles(PointerEvent event) const {
  return event == PointerEvent::Down || event == PointerEvent::Up;
}

void ButtonScale::OnPointer(PointerEvent event, const PointerData&) {
  isPress = event == PointerEvent::Down;
  timer = 0;
}

void ButtonScale::EveryFrame() {
  if (timer >= 1) return;
  timer += Time::Delta() * 5;
  // Starts from the present scale, so a short press turns back from wherever it got to. The timer
  // reaches 1 after about 0.2 seconds and then rests.
  node.SetScale(Lerp(node.Scale(), isPress ? m_Scale : Vec2{1, 1}, timer));
}
