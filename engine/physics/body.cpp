/*
 * Couples an object to a Box2D body that exists while the component is enabled. For a step, PutIn
 * carries over type and pose, Weigh sets the mass and Push hands over speeds and gathered forces;
 * after it, TakeOut brings speeds and pose back. PutIn goes before Weigh because it can make the
 * mass out of date. Between steps, Lag shows the object on its way from the last pose to the new
 * one.
 */
#include "engine/physics/body.h"

#include "engine/physics/physics_world.h"

COMPONENT(Body, "body", "type");

bool EnumFromName(std::string_view name, Body::Type& out) {
  static const std::map<std::string_view, Body::Type> names{
      {"static", Body::Static}, {"kinematic", Body::Kinematic}, {"dynamic", Body::Dynamic}};
  const auto found = names.find(name);
  if (found == names.end()) return false;
  out = found->second;
  return true;
}

void Body::Enabled() {
  PhysicsWorld& world = PhysicsWorld::Its();
  world.FindCanvas();
  const PhysicsWorld::Pose pose = world.PoseOf(node);
  b2BodyDef definition;
  definition.position = pose.at;
  definition.angle = pose.angle;
  physical = world.NewBody(definition);
  seenMoves = node.Moves();
  weighed = 0;
  world.bodies.push_back(this);
  // Colliders that belonged to a body further up, or to none, are this one's now.
  for (const Ref<Collider>& collider : node.GetAllBelow<Collider>()) collider->isSettled = false;
}

void Body::Disabled() {
  // Goes on until Detach has emptied the list. It comes before DestroyBody, which frees the
  // fixtures of the body.
  while (!colliders.empty()) {
    colliders.back()->isSettled = false;
    colliders.back()->Detach();
  }
  physical->GetWorld()->DestroyBody(physical);
  physical = nullptr;
  std::erase(PhysicsWorld::Its().bodies, this);
  force = {};
  torque = 0;
  pushes.clear();
  stride = {};
}

// -- Pushes

/// From the first callback of its object on, when the physics does not know it yet.
bool Body::CanBePushed() const { return IsEnabled() && node.IsShown(); }

void Body::AddForce(Vec2 newtons) {
  if (CanBePushed()) force += newtons;
}

void Body::AddForceAt(Vec2 newtons, Vec2 world) {
  if (CanBePushed()) pushes.push_back({newtons, Physics::ToMetres(world)});
}

void Body::AddTorque(float newtonMetres) {
  if (CanBePushed()) torque += newtonMetres;
}

void Body::Hold() {
  // Reaches Box2D with the next PutIn. The speeds are cleared because a kinematic body would keep
  // moving with them.
  type = Kinematic;
  velocity = {};
  spin = 0;
}

// -- Steps

void Body::PutIn() {
  static constexpr b2BodyType types[] = {b2_staticBody, b2_kinematicBody, b2_dynamicBody};
  if (physical->GetType() != types[type]) {
    physical->SetType(types[type]);
    // Box2D works out the mass anew when the type or the fixed rotation changes, so Weigh must set
    // ours again.
    weighed = 0;
  }
  if (physical->IsFixedRotation() == canTurn) {
    physical->SetFixedRotation(!canTurn);
    weighed = 0;
  }
  // True only when something other than TakeOut has moved the object, since TakeOut notes its own
  // moves.
  if (node.Moves() != seenMoves) {
    PhysicsWorld::Its().PoseOf(node).Give(*physical);
    seenMoves = node.Moves();
  }
}

/// Box2D weighs shapes; here the whole has a mass of its own, spread over its solid colliders.
void Body::Weigh() {
  if (weighed == mass || type != Dynamic) return;
  weighed = mass;
  physical->ResetMassData();
  b2MassData data;
  physical->GetMassData(&data);
  const bool hasShape =
      std::ranges::any_of(colliders, [](const Collider* collider) { return !collider->isTrigger; });
  if (hasShape && data.mass > 0) {
    // Inertia grows in step with mass: shapes that weigh 2 with an inertia of 3 get 15 for a mass
    // of 10.
    data.I *= mass / data.mass;
  } else {
    data.center.SetZero();
    data.I = mass / 2;  // a disc of a metre
  }
  data.mass = mass;
  // Inertia counts about the body's origin, and Box2D subtracts mass times the squared distance of
  // the centre, insisting that something is left. Zero skips that, and the body then does not turn
  // under forces.
  if (data.I <= mass * data.center.LengthSquared()) data.I = 0;
  physical->SetMassData(&data);
}

void Body::Push() {
  // Both ends start at the present place, so a body that TakeOut passes over has no stride.
  stride = {node.Position(), node.Position()};
  angleBefore = physical->GetAngle();
  physical->SetGravityScale(gravity);
  physical->SetLinearDamping(drag);
  physical->SetAngularDamping(spinDrag);
  const b2Vec2 speed(velocity.x, velocity.y);
  // A speed that is infinite or not a number would spoil the simulation, so it becomes zero.
  physical->SetLinearVelocity(speed.IsValid() ? speed : b2Vec2(0, 0));
  physical->SetAngularVelocity(spin * degreesToRadians);
  if (force != Vec2{}) physical->ApplyForceToCenter({force.x, force.y}, true);
  if (torque != 0) physical->ApplyTorque(torque, true);
  for (const auto& [at, point] : pushes) physical->ApplyForce({at.x, at.y}, {point.x, point.y}, true);
  force = {};
  torque = 0;
  pushes.clear();
}

void Body::TakeOut() {
  if (!IsDriven()) return;
  const b2Vec2 speed = physical->GetLinearVelocity();
  velocity = {speed.x, speed.y};
  spin = physical->GetAngularVelocity() / degreesToRadians;
  PhysicsWorld::Its().Place(node, physical->GetPosition(), physical->GetAngle(), canTurn);
  stride.to = node.Position();
  stride.turned = (physical->GetAngle() - angleBefore) / degreesToRadians;
  seenMoves = node.Moves();
}

// -- Between steps

bool Body::IsStriding() const {
  // If the object has been moved since the step, it no longer stands at the stride's end and shows
  // at its new place at once.
  return (stride.from != stride.to || stride.turned != 0) && stride.to == Vec2(node.Position());
}

Matrix Body::Lag() const {
  if (!IsStriding()) return {};
  const float left = 1 - Physics::PartOfStep();
  // Shifts the end of the stride to the origin, turns back there and shifts to the place between.
  // A stride from x = 0 to 10 with a turn of 20 degrees, a quarter into the step, shows at 2.5 and
  // turned back by 15.
  return Matrix::Of(Lerp(stride.to, stride.from, left), -stride.turned * left, {1, 1}) *
         Matrix{.tx = -stride.to.x, .ty = -stride.to.y};
}

void Body::Surround(Surroundings& how) const {
  // The pointer outlives this call, so the matrix is stored in `lag` first.
  if (IsStriding()) how.lag = &(lag = Lag());
}
