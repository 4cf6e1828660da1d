/*
 * Turns a value or a pointer position into the place of filling and knob. Created measures the
 * full bar before Show first resizes the filling, and all later steps rely on that left edge and
 * width.
 */
#include "engine/slider.h"

#include "engine/canvas.h"

COMPONENT(Slider, "slider", "value").Offers("SetValue", &Slider::SetValue);

void Slider::Created() {
  if (fill) {
    left = fill->LocalPosition().x + fill->LocalRect().x;
    width = fill->Size().x;
  } else {
    left = node.LocalRect().x;
    width = node.Size().x;
  }
  Show();
}

void Slider::SetValue(float to) {
  to = std::clamp(to, 0.0f, 1.0f);
  // An equal value calls nobody, so a listener that sets the same value again ends here.
  if (to == value) return;
  value = to;
  Show();
  const auto calls = onChange;  // a call may change the list
  for (const Callback<float>& call : calls) call(to);
}

void Slider::Show() {
  const float length = std::max(shortest, width * value);
  if (fill) {
    fill->SetActive(value > 0);
    fill->SetSize({length, fill->Size().y});
    // Must follow SetSize, since the rectangle's left edge depends on the new width.
    fill->SetLocalPosition({left - fill->LocalRect().x, fill->LocalPosition().y});
  }
  if (knob) knob->SetLocalPosition({left + width * value, knob->LocalPosition().y});
}

bool Slider::Handles(PointerEvent event) const {
  return isInteractable && (event == PointerEvent::Down || event == PointerEvent::Drag);
}

void Slider::OnPointer(PointerEvent, const PointerData& data) {
  if (width > 0) SetValue((Canvas::ScreenToLocal(data.at, node).x - left) / width);
}
