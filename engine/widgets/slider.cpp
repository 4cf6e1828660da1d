/*
 * Keeps a value from 0 to 1 and shows it by the filling and the knob; a touch is turned into a
 * value across Room and goes through SetValue, like a call from code.
 */
#include "engine/widgets/slider.h"

#include "engine/drawing/canvas.h"

COMPONENT(Slider, "slider", "value").Offers("SetValue", &Slider::SetValue);

void Slider::SetValue(float to) {
  to = std::clamp(to, 0.0f, 1.0f);
  // An equal value ends here, so the listeners are called for real changes only.
  if (to == value) return;
  value = to;
  Show();
  const auto calls = onChange;  // a call may change the list
  for (const Callback<float>& call : calls) call(to);
}

void Slider::Show() {
  if (fill) fill->fill = value;
  if (!knob) return;
  const Rect room = Room();
  knob->SetLocalPosition({room.x + room.width * value, knob->LocalPosition().y});
}

Rect Slider::Room() const {
  Rect room = fill ? fill->node.LocalRect() : node.LocalRect();
  // Brings the filling's rect into the bar's own coordinates, in which OnPointer measures the
  // touch.
  if (fill) room.x += fill->node.LocalPosition().x;
  return room;
}

bool Slider::Handles(PointerEvent event) const {
  return isInteractable && (event == PointerEvent::Down || event == PointerEvent::Drag);
}

void Slider::OnPointer(PointerEvent, const PointerData& data) {
  const Rect room = Room();
  if (room.width > 0) SetValue((Canvas::ScreenToLocal(data.at, node).x - room.x) / room.width);
}
