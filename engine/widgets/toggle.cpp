#include "engine/widgets/toggle.h"

COMPONENT(Toggle, "toggle", "on");

void Toggle::Set(bool on) {
  if (on == isOn) return;
  isOn = on;
  const auto calls = onChange;  // a call may change the list
  for (const Callback<bool>& call : calls) call(on);
}
