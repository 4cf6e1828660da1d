#pragma once

#include "engine/physics/physics.h"
#include "engine/widgets/pointer_events.h"
#include "levelkit/input_item.h"

/// A line, or a piece of a rope, that a finger cuts by sliding across it or by tapping it, unless it is busy
/// dragging something. The level takes the cut as a step, `"cut": "CutRope"`, and finds the piece in its
/// `CutLineObj`. Without a step the piece just vanishes.
class LineSwipe : public PointerHandler {
 public:
  bool isCut = false;

  void FirstFrame() override;
  bool Handles(PointerEvent event) const override;
  void OnPointer(PointerEvent event, const PointerData& data) override;

 private:
  Ref<Node> cutLine = Scene("cutLine", none);  // what counts as cut, when that is another object
  StepName step = Scene("step", StepName{});
  int stepIndex = -1;
  bool isRepeate = Scene("isRepeate", false);
};

/// Hangs a weight on a hook by a chain of links, which it makes when the scene starts. A link needs a body, a
/// hinge at its upper end, and a LineSwipe where it can be cut.
class Rope : public Component {
 public:
  void FirstFrame() override;

 private:
  Ref<Body> hook = Scene("hook"), weight = Scene("weight");
  std::string linkPrefab = Scene("linkPrefab");
  float linkLength = Scene("linkLength", 3.0f);  // canvas units
  float distanceFromChainEnd = Scene("distanceFromChainEnd", 0.6f);
};
