/*
 * Builds a liquid particle, puts it at this object's place and gives it scale, lifetime, state and
 * a partly random push; one time stamp limits outside calls and automatic ones alike.
 */
#include "levelkit/liquid/particle_generator.h"

COMPONENT(ParticleGenerator).Offers("Shoot", &ParticleGenerator::Shoot);

void ParticleGenerator::EveryFrame() {
  if (isAutoShoot) Shoot();
}

void ParticleGenerator::Shoot() {
  if (Time::Now() <= lastSpawnTime + SPAWN_INTERVAL) return;
  // Set before the build, so a failed one uses up the interval too.
  lastSpawnTime = Time::Now();
  const Ref<Node> made = Build("LiquidPhysics/DynamicParticle", particlesParent);
  if (!made) return;
  made->SetScale(scale);
  made->SetPosition(node.Position());
  const auto particle = made->Get<DynamicParticle>();
  particle->SetLifeTime(PARTICLE_LIFETIME);
  particle->SetState(particlesState);
  particle->ChangeScale = ChangeScale;
  made->Get<Body>()->AddForce(particleForce + Vec2{Random::Range(min, max), Random::Range(minY, maxY)});
}
