#include "levelkit/locks/dial.h"

#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "levelkit/touches/input_mgr.h"

COMPONENT(Dial, "dial");

namespace {
/// So near to the pivot, in world units, a finger has no direction.
constexpr float deadZone = 0.1f;
}  // namespace

float AngleBetween(Vec2 from, Vec2 to) {
  return std::atan2(from.x * to.y - from.y * to.x, from.x * to.x + from.y * to.y) / degreesToRadians;
}

float Dial::Sweep() {
  const InputMgr& input = *Hub().m_InputMgr;
  // Between two presses lies at least the frame in which the finger went up.
  if (Time::Frame() > lastFrame + 1) lastPos = input.beginPos;
  lastFrame = Time::Frame();
  const Vec2 pivot = node.Position();
  const Vec2 from = Vec2(Canvas::ScreenToWorld(std::exchange(lastPos, input.screenPos))) - pivot;
  const Vec2 to = Vec2(Canvas::ScreenToWorld(lastPos)) - pivot;
  return from.Length() > deadZone && to.Length() > deadZone ? AngleBetween(from, to) : 0;
}

float Dial::Turn() {
  const float before = wound;
  SetWound(wound - Sweep());
  return before - wound;
}

void Dial::SetWound(float degrees) {
  const float before = std::exchange(wound, std::clamp(degrees, least, most));
  node.Rotate(before - wound);
}

bool Dial::IsAt(float degrees, float tolerance) const {
  return std::abs(std::remainder(node.LocalRotation() - degrees, 360.0f)) <= tolerance;
}
