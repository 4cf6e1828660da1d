#pragma once

#include "engine/drawing/camera.h"

/// As much of a jolt, in canvas units, as keeps the window covered by a background: the tallest window has no
/// room above and below, the widest none at its sides.
Vec2 WithinBackground(Vec2 jolt);

/// Makes the picture tremble for a moment, when something heavy lands.
class CameraShake : public Component {
 public:
  /// A call while it trembles changes nothing.
  void shakeCamera() { isshakeCamera = true; }

  void EveryFrame() override;

 private:
  static constexpr float fps = 60;            // jolts a second
  static constexpr float shakeDelta = 0.01f;  // the longest jolt, as a part of the screen
  static constexpr float wholeTime = 0.3f, firstFrame = 0.03f;

  float shakeTime = wholeTime;   // left
  float frameTime = firstFrame;  // since the last jolt
  Ref<Camera> cam = Camera::Main();
  bool isshakeCamera = false;
};
