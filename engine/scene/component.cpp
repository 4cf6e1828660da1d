/*
 * Ties a component to its node, and gives routines waits on game time and frames.
 */
#include "engine/scene/component.h"

#include "engine/scene/loop.h"
#include "engine/scene/scene_builder.h"

Component::Component() : node(SceneBuilder::NodeUnderConstruction()) {}
Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
  // Only the component's own wish; Switch weighs it against the node's state and runs the
  // callbacks.
  isEnabled = enabled;
  node.Switch(*this);
}

void Component::Remove() { Loop::EndLater(*this, 0); }

// The end is fixed when Seconds is called, not when the wait is first checked.
Until Seconds(float seconds) {
  return Until([end = Time::Now() + seconds] { return Time::Now() >= end; });
}

Until NextFrame() {
  return Until([frame = Time::Frame()] { return Time::Frame() > frame; });
}
