#pragma once

#include <optional>

#include "engine/physics/body.h"

class b2Joint;

/// Ties the body of its object to another one, or to the background. It lets go while one of the two is
/// hidden or the joint is switched off, and for good when the other body is destroyed.
class Joint : public Component {
 public:
  /// The body at the other end; none when that is the background.
  Ref<Body> Connected() const { return to; }
  /// Ties it to another body, or with none to the background. The other end takes hold where this end is.
  void Connect(Ref<Body> other);
  /// The same with given ends, each in the units of its object.
  void Connect(Ref<Body> other, Vec2 ownEnd, Vec2 otherEnd);

  void Created() override;
  void Disabled() override;
  void Destroyed() override;

 protected:
  struct Ends {
    b2Body *own, *other;
    Vec2 ownEnd, otherEnd;  // in metres, as each body sees them
  };
  virtual b2Joint* Make(const Ends& ends) = 0;

 private:
  friend class Body;
  friend class PhysicsWorld;
  void PutIn();
  void Tie(Ref<Body> other, Vec2 ownEnd, std::optional<Vec2> otherEnd);
  void Measure(const Body& own);

  Ref<Body> to = Scene("to", none);
  Vec2 anchor = Scene("anchor", Vec2{});
  std::optional<Vec2> otherAnchor = OptionalPoint("otherAnchor");
  b2Joint* physical = nullptr;
  bool isMeasured = false;
  Vec2 ownEnd, otherEnd;  // as measured when it was tied
};

/// Both ends stay together, and the bodies turn around them.
class Hinge : public Joint {
 protected:
  b2Joint* Make(const Ends& ends) override;
};

/// Draws the ends to a distance: the given one, or that at which it was tied.
class Spring : public Joint {
 protected:
  float length = Scene("length", -1.0f);  // canvas units
  float frequency = Scene("frequency", 1.0f);
  float damping = Scene("damping", 0.0f);
  b2Joint* Make(const Ends& ends) override;
};

/// Lets the ends get no further apart than they were when it was tied.
class Tether : public Joint {
 protected:
  b2Joint* Make(const Ends& ends) override;

 private:
  float metres = -1;
};
