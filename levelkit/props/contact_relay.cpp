/*
 * Filters contacts by tag, then runs the level's functions, the kill and the removal in that
 * order.
 */
#include "levelkit/props/contact_relay.h"

#include "engine/scene/loop.h"

COMPONENT(OnTriggerEvent2d);
COMPONENT(OnCollionEvent2d);
COMPONENT(OnTriggerEnterEventChild);

void ContactRelay::Tell(Collider& other) {
  if (compareTag.empty() || other.node.tag != compareTag) return;
  if (destroys && other.node.IsDying()) return;  // a frame can have several steps
  const Ref<Collider> touching = other;
  const auto told = action;  // they may set others, or take this relay away
  for (const auto& call : told)
    if (touching) Loop::Guard(*this, "action", [&] { call(other, node); });
  // One of the functions may have destroyed what touched, and the steps below still need it.
  if (!touching) return;
  if (kills != AnimationType::Idle) {
    const Ref<People> visitor = other.node.GetAbove<People>();
    if (const Ref<People> victim = visitor ? visitor : node.GetAbove<People>()) victim->Die(kills);
  }
  if (destroys) other.node.Destroy();
}
