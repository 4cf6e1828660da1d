#pragma once

#include "engine/drawing/image.h"
#include "engine/widgets/pointer_events.h"

/// A bar that shows a value from 0 to 1 by the part of its filling that shows. Players can move it where the
/// scene lets them.
class Slider : public PointerHandler {
 public:
  /// Whom a change calls with the new value, also when code makes it.
  std::vector<Callback<float>> onChange = Scene("change", std::vector<Callback<float>>{});
  bool isInteractable = Scene("interactable", false);

  float Value() const { return value; }
  void SetValue(float to);

  void Created() override { Show(); }
  bool Handles(PointerEvent event) const override;
  void OnPointer(PointerEvent event, const PointerData& data) override;

 private:
  void Show();

  float value = Scene("value", 0.0f);
  Ref<Image> fill = Scene("fill", none);
  /// Stands at the end of the filling.
  Ref<Node> knob = Scene("knob", none);

  /// The part of the bar that can be filled, in its local units.
  Rect Room() const;
};
