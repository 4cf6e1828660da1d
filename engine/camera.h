#pragma once

#include "engine/component.h"
#include "engine/math.h"

/// The eye of the scene, on the object "Main Camera". The canvas always fills its view, wherever it stands.
class Camera : public Component {
 public:
  Camera();
  static Ref<Camera> Main();

  /// The part of the window that it fills, in fractions from the lower left corner. Another place than 0, 0
  /// shifts the whole picture.
  Rect viewport{0, 0, 1, 1};
  /// Half of the world units that it sees from top to bottom.
  float orthographicSize = 48;
};
