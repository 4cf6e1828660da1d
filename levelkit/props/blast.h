#pragma once

#include "engine/physics/physics.h"

/// Throws everything on the layer "Boom" that is near away from its object, the faster the nearer it is, when
/// told to. What one blast has caught, later ones throw again, wherever it is by then.
class AddExplosion : public Component {
 public:
  void AddExplosionRange();

  // -- Nobody asks for these yet

  /// Points round the edge of its reach, in metres from its heart.
  std::vector<Vec2> GetCircle() const;
  /// One of them, picked by lot but always the same, counted from a point.
  Vec2 GetRandomPoint(Vec2 point) const;

 private:
  float force = Scene("force", 10.0f);     // metres a second at its heart
  float radius = Scene("radius", 10.0f);   // metres
  float m_Theta = Scene("m_Theta", 0.1f);  // radians between two points of the edge
  std::vector<Ref<Node>> listRangeObj;
};

/// Pushes the body of its object all the time; outside the play only upwards or downwards, so that balloons
/// rise on and no longer drift.
class AddForce : public Component {
 public:
  Vec2 force = Scene("force", Vec2{});

  void Created() override;
  void PhysicsStep() override;

 private:
  Ref<Body> m_Rigidbody2D;
};
