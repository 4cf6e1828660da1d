/*
 * Moves a drop through its states and its life. SetState restarts the clock, recolours the picture
 * and sets the pull on the body; the physics step lifts gas, and each frame stretches what is not
 * gas and ages the drop. Created must have fetched the body before a state can change.
 */
#include "levelkit/liquid/dynamic_particle.h"

COMPONENT(DynamicParticle);

bool EnumFromName(std::string_view name, DynamicParticle::STATES& out) {
  // The position in this list becomes the state, so the order must match STATES: LAVA is at 2 in
  // both.
  constexpr std::string_view names[] = {"WATER", "GAS", "LAVA", "NONE", "Oil"};
  const auto found = std::ranges::find(names, name);
  if (found == std::end(names)) return false;
  out = static_cast<DynamicParticle::STATES>(found - names);
  return true;
}

void DynamicParticle::Created() {
  body = node.Get<Body>();
  Init();
  // Only a drop without a state goes through SetState here and gets the gravity and first push of
  // water. One that the scene gave a state keeps its body as it was set up.
  if (currentState == NONE) SetState(WATER);
  Paint();
}

void DynamicParticle::Paint() {
  // Indexed by state, so NONE needs an entry too and borrows the colour of water.
  const Color colors[] = {waterColor, gasColor, lavaColor, waterColor, oilColor};
  particleImage->color = colors[currentState];
}

void DynamicParticle::SetState(STATES newState) {
  if (newState == currentState) return;
  currentState = newState;
  Init();
  Paint();
  body->velocity = {};
  switch (newState) {
    case WATER:
    case Oil:
      body->gravity = 1;
      body->AddForce(force);
      break;
    case GAS:
      // This shortens the field itself: the default 3 seconds become 1.5, counted from the change.
      particleLifeTime /= 2;
      body->gravity = 0;
      node.SetLayer(Layer::Named("Gas"));
      break;
    case LAVA:
      body->gravity = 0.3f;
      break;
    case NONE:
      node.Destroy();
  }
}

/// Gas gets its lift here and not in every frame, so that it rises alike on every device.
void DynamicParticle::PhysicsStep() {
  constexpr float fastest = 50;
  // Above a speed of 50 the lift merely stops; the speed is not cut back.
  if (currentState == GAS && body->velocity.y < fastest) body->AddForce({0, GAS_FLOATABILITY});
}

void DynamicParticle::EveryFrame() {
  if (currentState == NONE) return;
  if (currentState != GAS) Stretch();
  Age();
}

void DynamicParticle::Stretch() {
  const Vec2 velocity = body->velocity;
  // A velocity of (15, -60) gives a scale of (1.5, 3), whichever way the drop moves.
  particleImage->node.SetScale({1 + std::abs(velocity.x) / 30, 1 + std::abs(velocity.y) / 30});
}

void DynamicParticle::Age() {
  const float left = 1 - static_cast<float>(Time::Now() - startTime) / particleLifeTime;
  if (left > 0) {
    if (ChangeScale) node.SetScale(left);
  } else if (IsDestory) {
    node.Destroy();
  }
}

void DynamicParticle::Collided(Collider& other) {
  // Only the water acts on the meeting; the lava's own call ends here and it stays lava.
  if (currentState != WATER || other.node.tag != "DynamicParticle") return;
  const auto particle = other.node.Get<DynamicParticle>();
  if (particle && particle->currentState == LAVA) SetState(GAS);
}

void DynamicParticle::TriggerEntered(Collider& other) {
  if (other.isTrigger && other.node.tag == "water") node.Destroy();
}
