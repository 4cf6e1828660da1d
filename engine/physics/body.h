#pragma once

#include "engine/drawing/graphic.h"
#include "engine/scene/scene.h"

class b2Body;
class Collider;

/// Makes its object part of the physics, together with the colliders on it and below it.
///
/// A dynamic body falls, bounces and is pushed, and takes its object with it; a kinematic one goes where its
/// velocity or its object leads, and nothing stops it; a static one stands. All of them follow their object:
/// whoever writes its place puts the body there, with the velocity it has. All values can change at any time
/// and count from the next step on. Lengths are in metres of 20 canvas units, the same in every window.
///
/// Frames and steps do not keep time with each other. So that a body moves evenly, all on it is drawn
/// somewhere on the way of its last step, while its object, and all that reads its place, is at the end of
/// it.
class Body : public Visual {
 public:
  enum Type { Static, Kinematic, Dynamic };
  Type type = Scene("type", Dynamic);
  /// Whatever its size.
  float mass = Scene("mass", 1.0f);
  /// How many times stronger than usual it is pulled down.
  float gravity = Scene("gravity", 1.0f);
  /// What it loses of its velocity and its spin, as a share a second.
  float drag = Scene("drag", 0.0f);
  float spinDrag = Scene("spinDrag", 0.05f);
  /// Whether pushes turn it.
  bool canTurn = Scene("turns", true);
  /// Metres a second.
  Vec2 velocity = Scene("velocity", Vec2{});
  /// Degrees a second, against the clock.
  float spin = Scene("spin", 0.0f);

  /// Push it during the next step only. A hidden body takes no push.
  void AddForce(Vec2 newtons);
  void AddForceAt(Vec2 newtons, Vec2 world);
  void AddTorque(float newtonMetres);

  /// Makes it kinematic and takes all motion from it: held by a finger, caught on a hook, fallen for good.
  void Hold();
  /// Makes it dynamic.
  void Release() { type = Dynamic; }

  /// From where its points are in the world to where they are drawn in this frame.
  Matrix Lag() const;

  void Surround(Surroundings& how) const override;
  void Enabled() override;
  void Disabled() override;

 private:
  friend class Collider;
  friend class Joint;
  friend class PhysicsWorld;
  struct PushAt {
    Vec2 force, point;  // in metres
  };
  /// The way of a step, in world units and degrees.
  struct Stride {
    Vec2 from, to;
    float turned = 0;
  };
  /// Whether its last step has moved it, and nobody has put it elsewhere since.
  bool IsStriding() const;
  bool CanBePushed() const;
  void PutIn();
  void Weigh();
  void Push();
  void TakeOut();
  /// Whether the physics decides where it is.
  bool IsDriven() const {
    return type == Dynamic || (type == Kinematic && (velocity != Vec2{} || spin != 0));
  }

  b2Body* physical = nullptr;  // while it runs
  std::vector<Collider*> colliders;
  Vec2 force;
  float torque = 0;
  std::vector<PushAt> pushes;
  Stride stride;
  float angleBefore = 0;  // that step, as Box2D counts it
  mutable Matrix lag;     // while it is drawn
  unsigned seenMoves = 0;
  float weighed = 0;  // the mass at the last weighing; 0 asks for a new one
};

bool EnumFromName(std::string_view name, Body::Type& out);
