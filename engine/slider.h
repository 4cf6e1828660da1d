#pragma once

#include "engine/pointer_events.h"

/// A bar that shows a value from 0 to 1 by the width of its filling, which grows from the left. Players can
/// move it where the scene lets them.
class Slider : public PointerHandler {
 public:
  /// Whom a change calls with the new value, also when code makes it.
  std::vector<Callback<float>> onChange = Scene("change", std::vector<Callback<float>>{});
  bool isInteractable = Scene("interactable", false);

  float Value() const { return value; }
  void SetValue(float to);

  void Created() override;
  bool Handles(PointerEvent event) const override;
  void OnPointer(PointerEvent event, const PointerData& data) override;

 private:
  void Show();

  float value = Scene("value", 0.0f);
  /// In the scene it has the width of a full bar.
  Ref<Node> fill = Scene("fill", none);
  /// No filling is shorter, so that round ends stay round; at 0 it is hidden.
  float shortest = Scene("shortest", 0.0f);
  /// Stands at the end of the filling.
  Ref<Node> knob = Scene("knob", none);
  float left = 0, width = 0;  // of the full filling, in the bar's local units
};
