#pragma once

#include "engine/drawing/graphic.h"
#include "engine/physics/physics.h"

/// A drop of liquid or a puff of gas: a small body whose state fixes its colour and how it is pulled. It
/// stretches with its speed, and is gone at the end of its life, in a drain (a trigger tagged "water"), or
/// with the state NONE. Water that meets lava turns to gas.
class DynamicParticle : public ContactListener {
 public:
  enum STATES { WATER, GAS, LAVA, NONE, Oil };
  /// A new state begins a new life, from rest; the same one again changes nothing.
  void SetState(STATES newState);
  STATES State() const { return currentState; }
  /// Begins its life anew.
  void Init() { startTime = Time::Now(); }
  void SetLifeTime(float seconds) { particleLifeTime = seconds; }

  /// It shrinks as it grows old.
  bool ChangeScale = Scene("ChangeScale", false);
  /// It goes at the end of its life; otherwise it stays as it is then.
  bool IsDestory = Scene("IsDestory", true);

  void Created() override;
  void PhysicsStep() override;
  void EveryFrame() override;
  void Collided(Collider& other) override;
  void TriggerEntered(Collider& other) override;

 private:
  void Paint();
  void Stretch();
  void Age();

  STATES currentState = Scene("currentState", NONE);
  Ref<Graphic> particleImage = Scene("particleImage");
  Color waterColor = Scene("waterColor", Color{}), gasColor = Scene("gasColor", Color{}),
        lavaColor = Scene("lavaColor", Color{}), oilColor = Scene("oilColor", Color{});
  float GAS_FLOATABILITY = Scene("GAS_FLOATABILITY", 7.0f);
  float particleLifeTime = Scene("particleLifeTime", 3.0f);
  Vec2 force = Scene("force", Vec2{});  // that water and oil begin with
  Ref<Body> body;
  double startTime = 0;
};

bool EnumFromName(std::string_view name, DynamicParticle::STATES& out);
