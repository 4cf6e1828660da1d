#pragma once

#include "engine/animation/clip.h"

/// One playing of a clip on the objects below a node.
class ClipRun {
 public:
  ClipRun() = default;
  /// Goes over from what the objects have now within `fade` seconds.
  ClipRun(const ClipSet& set, const Clip& clip, Node& root, float fade = 0);

  const Clip* Playing() const { return clip; }
  /// Shows the clip at a time, `seconds` after the last call, and does what its moments since then ask for.
  void MoveTo(float time, float seconds);
  /// Goes on from another time, as if it had been there; -1 is before the start.
  void JumpTo(float to) { time = to; }
  /// Logs what the clips name though nothing below the object has it: objects, pictures, handlers, clips.
  static void Check(const ClipSet& set, Node& root);
  /// Takes back a shift that would have ended at 0, as that of a shake.
  void CutOff();

 private:
  /// What a channel writes to.
  struct Target {
    Ref<Node> object;
    std::array<float, 3> before;  // what it had when the clip began
    std::array<Curve, 3> parts;
  };
  void MoveTarget(const Clip::Channel& channel, const Target& target, float from);

  const ClipSet* set = nullptr;
  const Clip* clip = nullptr;
  Ref<Node> root;
  std::vector<Target> targets;
  float time = -1, fade = 0, faded = 0;
};
