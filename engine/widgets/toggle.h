#pragma once

#include "engine/widgets/pointer_events.h"

/// A switch that a click turns on and off.
class Toggle : public PointerHandler {
 public:
  /// Whom a change calls with the new state, also when code makes it.
  std::vector<Callback<bool>> onChange = Scene("change", std::vector<Callback<bool>>{});

  bool IsOn() const { return isOn; }
  void Set(bool on);

  bool Handles(PointerEvent event) const override { return event == PointerEvent::Click; }
  void OnPointer(PointerEvent, const PointerData&) override { Set(!isOn); }

 private:
  bool isOn = Scene("on", false);
};
