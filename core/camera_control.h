#pragma once

#include "engine/drawing/camera.h"
#include "engine/scene/node.h"

/// Where a follow camera stands: so far behind its target, turned by so many degrees, so high above it.
struct CameraData {
  float distance = 4.98f, mX = 180, mY = 15, mHeight = 2;
  float damping = 5;  // how fast it catches up
};

/// Follows an object from a distance. Its angles tell where it stands; the flat picture does not turn with
/// them.
class CameraControl : public Component {
 public:
  void Init(Ref<Node> target);
  void Init(int /*width*/, int /*height*/) {}
  void BigCamera();
  void InitCamera(const CameraData& data) { now = data; }
  /// Brings an angle nearer to a full turn, then into the range.
  static float ClampAngle(float angle, float min, float max);

  void PhysicsStep() override;

  float OffsetX = 0, OffsetZ = 0;
  /// Whether it glides to its place; else it is there at once.
  bool isNeedDamping = true;

 private:
  Ref<Node> targent;
  CameraData bigCameraData{29.14f, 0, 0, 0, 100};
  CameraData now{16, 0, 0, 0, 10};
  float m_orthographicSize = 9.6f;
};
