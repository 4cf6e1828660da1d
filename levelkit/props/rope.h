#pragma once

#include "engine/drawing/sprite.h"
#include "engine/physics/joint.h"
#include "levelkit/touches/input_item.h"

/// A line that a finger cuts by sliding across it or by tapping it, unless it is busy dragging something. The
/// level takes the cut as a step, `"cut": "CutLine"`, and finds the line in its `CutLineObj`. Once that step
/// has counted as done the line is spent. Without a step it just vanishes.
class LineSwipe : public Component {
 public:
  bool isCut = false;
  bool isRepeate = Scene("isRepeate", false);  // it is never spent
  Ref<Node> cutLine = Scene("cutLine", none);  // what counts as cut, when that is another object
  StepName step = Scene("step", StepName{});
  int stepIndex = -1;

  void FindStep(const EnumNames& steps) { stepIndex = step.In(steps, node); }
  void Cut();
  /// The rope that it is a link of, or its own object: a stroke cuts that once.
  Ref<Node> Whole() const;

  void Created() override;
};

/// A rope, chain or cable of links, from its own object to another one or to a point. It goes along with its
/// object, and is held straight until the level lets it go:
///
///   {"id": "rope", "at": [0, 700], "rope": {"to": "lamp", "step": "CutRope"}},
///   {"id": "lamp", "at": [0, 300], "picture": "Kit/machines/lamp-on",
///    "body": {"type": "kinematic", "gravity": 9}}
///
///   On(Step::CutRope, &Action8::Sever);
///
/// A body at its end is its weight. Its links meet nothing unless it is "solid"; they have its layer and tag.
class Rope : public Component {
 public:
  /// From its own end on; their names are its own with "_0", "_1" and so on. Hiding one parts the rope there.
  const std::vector<Ref<Node>>& Links();
  /// The link that is closest to a thing, such as scissors that were dropped on the rope.
  Ref<Node> LinkAt(Ref<Node> thing);
  /// Leaves the weight, and the links from one on, to the physics.
  void Release(int firstLink = 0);
  /// Parts it at a link, and lets it go.
  void Cut(Ref<Node> link);

  void Created() override { Links(); }
  void PhysicsStep() override;

 private:
  /// An object, or a point counted from the rope's own.
  struct End {
    Ref<Node> object;
    Vec2 at;
  };
  friend void FromScene(const SceneItem& item, End& out);
  Ref<Node> AddLink(Vec2 from, Vec2 span, Ref<Body> above);

  End to = Scene("to");
  Vec2 tiedAt = Scene("tiedAt", Vec2{});          // where on that object, in its units
  StepName step = Scene("step", StepName{});      // without one no finger cuts it
  SpriteRef picture = Scene("picture", nullptr);  // of a link that hangs 30 down from its point
  bool swings = Scene("swings", false);           // it is let go from the start
  bool isSolid = Scene("solid", false);
  Ref<Body> weight;
  Ref<Tether> tether;  // bears the weight while the rope is whole, so that it does not stretch
  std::vector<Ref<Node>> links;
};

/// For a taut line that is one picture, drawn from its point to the right: turns and sizes it so that it
/// reaches along `way`, in the units of its parent.
void StretchAlong(Node& line, Vec2 way);
