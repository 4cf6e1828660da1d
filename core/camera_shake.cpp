/*
 * While a shake is on, moves the camera's viewport to random offsets, at a pace limited by fps,
 * and puts it back when the time is up, ready for the next shake.
 */
#include "core/camera_shake.h"

#include "engine/drawing/canvas.h"
#include "engine/scene/scene.h"

COMPONENT(CameraShake);

Vec2 WithinBackground(Vec2 jolt) {
  constexpr Vec2 background{1440, 2520};
  // Half the overhang on each side: a screen of 1080 x 1920 leaves 180 and 300, so a jolt of -250
  // across becomes -180.
  const Vec2 room = (background - Canvas::ScreenSize()) / 2;
  const auto within = [](float way, float most) {
    return std::copysign(std::min(std::abs(way), std::abs(most)), way);
  };
  return {within(jolt.x, room.x), within(jolt.y, room.y)};
}

void CameraShake::EveryFrame() {
  if (!isshakeCamera) return;
  shakeTime -= Time::Delta();
  if (shakeTime <= 0) {
    cam->viewport = {0, 0, 1, 1};
    isshakeCamera = false;
    shakeTime = wholeTime;
    frameTime = firstFrame;
    return;
  }
  frameTime += Time::Delta();
  if (frameTime <= 1.0 / fps) return;
  frameTime = 0;
  const float x = shakeDelta * Random::Range(-1, 1);
  const float y = shakeDelta * Random::Range(-1, 1);
  const Vec2 screen = Canvas::ScreenSize(), jolt = WithinBackground(Vec2{x, y} * screen);
  cam->viewport = {jolt.x / screen.x, jolt.y / screen.y, 1, 1};
}
