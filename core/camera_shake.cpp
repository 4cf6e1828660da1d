#include "core/camera_shake.h"

#include "engine/scene/scene.h"

COMPONENT(CameraShake);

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
  cam->viewport = {x, y, 1, 1};
}
