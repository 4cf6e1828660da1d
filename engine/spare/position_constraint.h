#pragma once

#include "engine/scene/scene.h"

/// Keeps its object in the middle of some others, at the distance that it has when it is first shown:
/// `"PositionConstraint": {"sources": ["magnet"]}`.
class PositionConstraint : public Component {
 public:
  std::vector<Ref<Node>> sources = Scene("sources", std::vector<Ref<Node>>{});

  void FirstFrame() override;
  void Animate() override;

 private:
  Vec3 Middle() const;
  Vec3 offset;
};
