#pragma once

#include "engine/animation/rig.h"

/// How the parts of a rig stand at one moment. It keeps its memory from frame to frame.
class Pose {
 public:
  struct Joint {
    // Counted from the part's rest.
    float turn = 0;
    Vec2 shift, scale{1, 1};
    Color color;
    bool isActive = true;
    int picture = -1;
    // Worked out from these and those of its parents.
    bool isShown = true;
    Color shownColor;
    Matrix matrix;  // from its units to those of the figure
  };

  void SetToRest(const Rig& rig);
  /// Lays a clip over what is there.
  void Apply(const Clip& clip, float time);
  /// Goes back towards another pose; 1 is all the way.
  void MixWith(const Pose& other, float share);
  /// Works out where everything is. To be called last.
  void Place(const Rig& rig);

  const std::vector<Joint>& Joints() const { return joints; }

 private:
  float TurnBetween(const Rig& rig, int upper, int part) const;
  float LowestFoot(const Rig& rig) const;
  std::vector<Joint> joints;
};
