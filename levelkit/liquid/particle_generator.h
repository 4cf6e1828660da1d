#pragma once

#include "levelkit/liquid/dynamic_particle.h"

/// A spout. Each call of Shoot makes one liquid particle, unless the last one has only just left; so at most
/// some 40 a second come out. It can also pour by itself.
class ParticleGenerator : public Component {
 public:
  void Shoot();
  bool isAutoShoot = Scene("isAutoShoot", false);

  void EveryFrame() override;

 private:
  float SPAWN_INTERVAL = Scene("SPAWN_INTERVAL", 0.025f);
  float PARTICLE_LIFETIME = Scene("PARTICLE_LIFETIME", 3.0f);
  Vec2 particleForce = Scene("particleForce", Vec2{});
  // A second push, different for each one.
  float min = Scene("min", 0.0f), max = Scene("max", 0.0f);
  float minY = Scene("minY", 0.0f), maxY = Scene("maxY", 0.0f);
  DynamicParticle::STATES particlesState = Scene("particlesState", DynamicParticle::WATER);
  Ref<Node> particlesParent = Scene("particlesParent");
  bool ChangeScale = Scene("ChangeScale", true);
  float scale = Scene("scale", 1.0f);
  double lastSpawnTime = -1;
};
