/*
 * Calls the click list and shows a press by size: Down starts Give, which drives ShowScale frame
 * by frame. OnPointer checks isInteractable before a click; Click called directly goes through
 * regardless.
 */
#include "engine/widgets/button.h"

#include "engine/widgets/pointer.h"

COMPONENT(Button, "button", "click").Offers("Click", &Button::Click);

bool Button::Handles(PointerEvent event) const {
  return event == PointerEvent::Down || event == PointerEvent::Click;
}

void Button::OnPointer(PointerEvent event, const PointerData&) {
  if (!isInteractable) return;
  if (event == PointerEvent::Click) return Click();
  StopAll();
  Start(Give());
}

void Button::Click() {
  const auto calls = onClick;  // a call may change the list
  for (const Callback<>& call : calls) call();
}

void Button::Disabled() { ShowScale(1); }

void Button::Surround(Surroundings& how) const {
  if (!isInteractable) how.alpha *= 0.5f;
}

Routine Button::Give() {
  constexpr float secondsBack = 0.1f;
  while (Pointer::IsPressed()) {
    ShowScale(Pointer::IsHeldOver(node) ? pressedScale : 1);
    co_await NextFrame();
  }
  while (shownScale < 1) {
    // With 0.94, a frame of 0.02 seconds adds 0.06 * 0.02 / 0.1 = 0.012, so the way back takes
    // about five frames.
    ShowScale(std::min(1.0f, shownScale + (1 - pressedScale) * Time::Delta() / secondsBack));
    co_await NextFrame();
  }
}

/// Works on top of any size that others give the object in the meantime.
void Button::ShowScale(float factor) {
  // A scale that was not set here becomes the new own size: 2 shows as 1.88 at 0.94, and if others
  // set 3 meanwhile, the next call gives 2.82.
  const bool isUntouched = shownScale != 1 && node.Scale() == setScale;
  if (factor == shownScale && (isUntouched || factor == 1)) return;
  if (!isUntouched) ownScale = node.Scale();
  shownScale = factor;
  setScale = ownScale * factor;
  node.SetScale(setScale);
}
