#pragma once

#include "engine/drawing/sprite.h"
#include "engine/drawing/texture.h"
#include "engine/math.h"
#include "engine/scene/component.h"

/// What a camera draws, as a picture of some canvas units.
class CameraPicture : public Sprite {
 public:
  explicit CameraPicture(Vec2 size) : size(size) {}
  Vec2 Size() const override { return size; }
  Place OnPage() const override { return {texture.Get(), {0, 0, 1, 1}}; }

 private:
  friend class Camera;
  Vec2 size;
  Texture texture;
  float pixelsPerUnit = 0;  // of the texture
};

/// The eye of the scene, on the object "Main Camera". The canvas always fills its view, wherever it stands.
///
/// A camera with layers of its own shows only these, and only in its target; the main camera leaves them out
/// as long as that camera exists, switched on or not. It sees the same part of the world.
class Camera : public Component {
 public:
  Camera();
  ~Camera() override;
  static Ref<Camera> Main();

  /// The part of the window that it fills, in fractions from the lower left corner. Another place than 0, 0
  /// shifts the whole picture.
  Rect viewport{0, 0, 1, 1};
  /// Half of the world units that it sees from top to bottom.
  float orthographicSize = 48;
  std::shared_ptr<CameraPicture> target;

  /// The layers that cameras have for themselves, as a mask.
  static unsigned TakenLayers();
  /// Draws what the canvas shows now into the targets. Returns the number of draw calls.
  static int DrawTargets();

 private:
  int DrawTarget() const;

  unsigned layers = 0;  // a mask
};
