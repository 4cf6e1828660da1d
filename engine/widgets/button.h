#pragma once

#include "engine/widgets/pointer_events.h"

/// Something to press: it tells when it is clicked, and gives way a little while the finger is on it.
class Button : public PointerHandler {
 public:
  /// Whom a click calls. In scenes one "object.Function", or a list of them.
  std::vector<Callback<>> onClick = Scene("click", std::vector<Callback<>>{});
  /// When it is not, clicks on it do nothing, and it pales.
  bool isInteractable = Scene("interactable", true);

  void Click();

  bool Handles(PointerEvent event) const override;
  void OnPointer(PointerEvent event, const PointerData& data) override;
  void Disabled() override;
  void Surround(Surroundings& how) const override;

 private:
  /// Its size while it is pressed; 1 for buttons that show a press in another way.
  float pressedScale = Scene("pressedScale", 0.94f);
  float shownScale = 1;
  Vec2 ownScale, setScale;

  Routine Give();
  void ShowScale(float factor);
};
