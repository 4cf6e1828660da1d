/*
 * Ties bodies together with Box2D joints. The scene or Connect just notes what to tie; PutIn does
 * the work before the next step, measuring both ends in the frames of their bodies and letting the
 * subclass make the Box2D joint. Disabling destroys that joint but keeps the measured ends, so a
 * joint shown again takes hold at the same places. PutIn has to come after the bodies are put in
 * and weighed, since a spring reads their masses.
 */
#include "engine/physics/joint.h"

#include "engine/physics/physics_world.h"
#include "engine/system/log.h"

COMPONENT(Hinge, "hinge", "to");
COMPONENT(Spring, "spring", "to");

// Listed from its creation, not its showing, because PutIn also measures a joint that is still
// hidden.
void Joint::Created() { PhysicsWorld::Its().joints.push_back(this); }

void Joint::Disabled() {
  if (physical) PhysicsWorld::Its().Box2d().DestroyJoint(physical);
  physical = nullptr;
}

void Joint::Destroyed() { std::erase(PhysicsWorld::Its().joints, this); }

void Joint::Connect(Ref<Body> other) { Tie(other, anchor, {}); }
void Joint::Connect(Ref<Body> other, Vec2 ownEnd, Vec2 otherEnd) { Tie(other, ownEnd, otherEnd); }

void Joint::Tie(Ref<Body> other, Vec2 ownEnd, std::optional<Vec2> otherEnd) {
  Disabled();
  to = other;
  anchor = ownEnd;
  otherAnchor = otherEnd;
  isMeasured = false;
}

/// Finds where each body is held. The next step does it, when all stands where the scene or the code that
/// ties wants it.
void Joint::Measure(const Body& own) {
  isMeasured = true;
  const PhysicsWorld& world = PhysicsWorld::Its();
  // Goes by the object's place and not by the Box2D body, which a hidden body does not have.
  const auto toBody = [&](const Body& body) {
    return world.PoseOf(body.node).ToWorld().Inverse() * world.ToMetres();
  };
  const Vec2 here = node.ToWorld(anchor);
  ownEnd = toBody(own) * here;
  if (to) {
    otherEnd = toBody(*to) * (otherAnchor ? to->node.ToWorld(*otherAnchor) : here);
  } else {
    // The background lies unturned at the origin, so its own frame is the world in metres. A given
    // end of (40, 20) canvas units becomes (2, 1).
    otherEnd = otherAnchor ? *otherAnchor / Physics::unitsPerMetre : world.ToMetres() * here;
  }
}

void Joint::PutIn() {
  // A reference that was set but has lost its body; one that was never set means the background.
  const bool isTorn = to.GetHandle() != Handle{} && !to;
  if (physical || isTorn || (isMeasured && !IsRunning())) return;
  const Ref<Body> own = node.GetAbove<Body>();
  if (!own) return;
  if (!isMeasured) Measure(*own);
  b2Body* other = to ? to->physical : PhysicsWorld::Its().Background();
  if (!IsRunning() || !own->physical || !other || other == own->physical) return;
  // Make may give nothing, as a spring does between two held bodies. physical then stays null and
  // the next call tries again.
  physical = Make({own->physical, other, ownEnd, otherEnd});
  if (physical) physical->GetUserData().pointer = reinterpret_cast<uintptr_t>(this);
}

b2Joint* Hinge::Make(const Ends& ends) {
  b2RevoluteJointDef definition;
  definition.bodyA = ends.other;
  definition.bodyB = ends.own;
  definition.localAnchorA = {ends.otherEnd.x, ends.otherEnd.y};
  definition.localAnchorB = {ends.ownEnd.x, ends.ownEnd.y};
  return PhysicsWorld::Its().Box2d().CreateJoint(&definition);
}

b2Joint* Spring::Make(const Ends& ends) {
  b2DistanceJointDef definition;
  definition.bodyA = ends.other;
  definition.bodyB = ends.own;
  definition.localAnchorA = {ends.otherEnd.x, ends.otherEnd.y};
  definition.localAnchorB = {ends.ownEnd.x, ends.ownEnd.y};
  // Measured at the first attempt, before the masses are checked, and kept in canvas units: ends 3
  // metres apart give 60.
  if (length < 0) {
    const b2Vec2 span =
        ends.own->GetWorldPoint(definition.localAnchorB) - ends.other->GetWorldPoint(definition.localAnchorA);
    length = span.Length() * Physics::unitsPerMetre;
  }
  // Its stiffness comes from what it moves, so it is not made before one of its ends is let go.
  if (ends.own->GetMass() == 0 && ends.other->GetMass() == 0) return nullptr;
  definition.length = length / Physics::unitsPerMetre;
  definition.minLength = 0;
  definition.maxLength = 1e6f;  // the largest float would overflow into no number while both ends are held
  b2LinearStiffness(definition.stiffness, definition.damping, frequency, damping, ends.other, ends.own);
  return PhysicsWorld::Its().Box2d().CreateJoint(&definition);
}

b2Joint* Tether::Make(const Ends& ends) {
  b2DistanceJointDef definition;
  definition.Initialize(ends.other, ends.own, ends.other->GetWorldPoint({ends.otherEnd.x, ends.otherEnd.y}),
                        ends.own->GetWorldPoint({ends.ownEnd.x, ends.ownEnd.y}));
  // Measured at the first making and kept, so a tether hidden and shown again does not shrink to
  // the distance of that moment.
  if (metres < 0) metres = definition.length;
  definition.minLength = 0;
  definition.length = definition.maxLength = metres;
  // Box2D otherwise lets joined bodies pass through each other.
  definition.collideConnected = true;
  return PhysicsWorld::Its().Box2d().CreateJoint(&definition);
}
