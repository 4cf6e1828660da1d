#include "engine/widgets/pointer_events.h"

COMPONENT(PointerTrigger, "pointer");

void PointerTrigger::OnPointer(PointerEvent event, const PointerData& data) {
  const auto call = calls[static_cast<int>(event)];  // the call may ask for another one
  call(data);
}
