#pragma once

#include <box2d/box2d.h>

#include "engine/physics/physics.h"

/// What the physics classes share among themselves; the game uses physics.h.
///
/// Objects hold the truth between steps. Before each step and each question PutIn brings what has changed
/// into Box2D, and after a step the bodies take their new places to their objects.
class PhysicsWorld final : b2ContactListener, b2ContactFilter, b2DestructionListener {
 public:
  static PhysicsWorld& Its();

  b2Body* NewBody(const b2BodyDef& definition);
  b2World& Box2d() { return *world; }
  /// What joints to the background hold on to.
  b2Body* Background();

  void PutIn();
  void Step();
  void Reset();

  /// Where an object is, in metres from the middle of the canvas.
  struct Pose {
    b2Vec2 at{0, 0};
    float angle = 0;
    Matrix ToWorld() const;
    /// Puts a body here, unless it is here already but for rounding: that costs, and objects that only change
    /// their size ask for it in every step.
    void Give(b2Body& to) const;
  };
  Pose PoseOf(const Node& node) const;
  void Place(Node& node, const b2Vec2& at, float angle, bool isTurned) const;
  const Matrix& ToMetres() const { return toMetres; }
  const Matrix& ToWorld() const { return toWorld; }
  void FindCanvas();

  std::vector<Body*> bodies;
  std::vector<Collider*> colliders;
  std::vector<Joint*> joints;
  uint32_t lastNumber = 0;

 private:
  using Report = void (ContactListener::*)(Collider&);
  struct Pair {
    uint64_t key;  // the numbers of the two, so that pairs have an order that does not change from run to run
    Ref<Collider> a, b;
  };
  struct Event {
    const char* name;
    Report report;
    Ref<Collider> a, b;
  };
  static uint64_t Key(const Collider& a, const Collider& b);
  static bool DoMeet(const Collider& a, const Collider& b);

  void BeginContact(b2Contact* contact) override;
  void EndContact(b2Contact* contact) override;
  void PostSolve(b2Contact* contact, const b2ContactImpulse*) override;
  bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
  void SayGoodbye(b2Joint* joint) override;
  void SayGoodbye(b2Fixture*) override {}
  void FindOverlaps();
  void Overlap(Collider& trigger);
  void Tell();

  std::unique_ptr<b2World> world;
  b2Body* background = nullptr;
  Ref<Node> canvas;
  Matrix toMetres, toWorld;
  std::vector<Pair> overlaps, overlapsBefore;
  std::vector<uint64_t> ended;  // contacts that ended since the last step; a new one of the same two goes on
  std::vector<Event> events;
};
