#pragma once

#include "engine/drawing/image.h"
#include "engine/scene/scene.h"

/// Destroys its object some seconds after Init.
class WaitDestory : public Component {
 public:
  void Init(float destoryTime) { node.Destroy(destoryTime); }
};

/// Destroys its object some seconds after it shows.
class DestoryObj : public Component {
 public:
  float destoryTime = Scene("destoryTime");

  void Enabled() override { node.Destroy(destoryTime); }
};

/// A splash of paint, one of five, that lasts as long as its clip "Paint".
class EnemyEffect : public Component {
 public:
  void Init(Color color) { image->color = color; }
  void Created() override;

 private:
  Ref<Image> image;
};
