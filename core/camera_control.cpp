/*
 * Places a camera at a distance and angle from its target in each physics step, at once or by
 * gliding part of the way. Init must name a target first; until then nothing moves.
 */
#include "core/camera_control.h"

#include "engine/drawing/canvas.h"

COMPONENT(CameraControl);

void CameraControl::Init(Ref<Node> target) {
  targent = target;
  const Vec2 screen = Canvas::ScreenSize();
  // A screen of 1080 x 1920 has the ratio 1.7778 and gives 29; a ratio of about 2.13 gives 32.
  bigCameraData.distance = Lerp(29.0f, 32.0f, (screen.y / screen.x - 1.7777778f) / 0.35185182f);
  BigCamera();
}

void CameraControl::BigCamera() {
  isNeedDamping = true;
  InitCamera(bigCameraData);
}

float CameraControl::ClampAngle(float angle, float min, float max) {
  // One turn at most is taken off: 800 becomes 440 before the clamp.
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return std::clamp(angle, min, max);
}

void CameraControl::PhysicsStep() {
  if (!targent) return;
  // The way back from the target, tilted by mY and turned by mX.
  const float tilt = now.mY * degreesToRadians, turn = now.mX * degreesToRadians;
  const Vec3 back{-std::sin(turn) * std::cos(tilt), std::sin(tilt), -std::cos(turn) * std::cos(tilt)};
  const Vec3 place = targent->Position() + back * now.distance + Vec3{OffsetX, now.mHeight, OffsetZ};
  if (!isNeedDamping) return node.SetPosition(place);
  const float part = Time::physicsStep * now.damping;
  node.SetPosition(Lerp(node.Position(), place, part));
  if (const Ref<Camera> camera = node.Get<Camera>(); camera)
    camera->orthographicSize = Lerp(camera->orthographicSize, m_orthographicSize, part);
}
