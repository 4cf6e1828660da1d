#pragma once

#include "engine/drawing/text.h"
#include "engine/widgets/pointer_events.h"

/// A line that the player fills with the keyboard, after a click on it.
class InputField : public PointerHandler {
 public:
  std::string text = Scene("text", "");

  void EveryFrame() override;
  void Disabled() override { Leave(); }
  bool Handles(PointerEvent event) const override { return event == PointerEvent::Click; }
  void OnPointer(PointerEvent, const PointerData&) override;

 private:
  Ref<Text> label = Scene("label");
  void Leave();
};
