#pragma once

#include "engine/drawing/camera.h"
#include "engine/drawing/image.h"

/// Shows the liquid of a level, at its place between the other things of the scene. A camera draws the drops
/// into one picture, so that those which touch look like one liquid, clear or not as the picture's colour
/// says.
///
/// A level with liquid uses the template "LiquidPhysics/Water" once.
class WaterView : public Component {
 public:
  void Created() override;
  void EveryFrame() override;

 private:
  void InitRenderTexture();

  Ref<Camera> waterCamera = Scene("waterCamera");
  Ref<RawImage> waterRect = Scene("waterRect");
};
