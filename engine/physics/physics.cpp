/*
 * Runs the simulation and answers questions about it. A step puts the changes of the scene into
 * Box2D, advances it, writes the new places back to the objects, compares the overlaps of triggers
 * with those of the step before and at last tells the listeners. Box2D's world is locked while it
 * reports contacts, so those calls just note events for later. Questions put changes in first too,
 * and all places are turned from world units into metres on the way in and back on the way out.
 */
#include "engine/physics/physics.h"

#include "engine/physics/physics_world.h"
#include "engine/scene/loop.h"
#include "engine/system/log.h"

namespace {
constexpr float gravity = -9.81f;
// Seconds of past frames that no step has used up yet.
double timeLeft = 0;

Collider& ColliderOf(b2Fixture* fixture) {
  return *reinterpret_cast<Collider*>(fixture->GetUserData().pointer);
}
b2Vec2 ToBox2d(Vec2 v) { return {v.x, v.y}; }
Vec2 FromBox2d(b2Vec2 v) { return {v.x, v.y}; }

/// A ball that does not roll.
bool IsDrop(const b2Body* body) {
  const b2Fixture* first = body->GetFixtureList();
  return body->IsFixedRotation() && first && first->GetType() == b2Shape::e_circle;
}
}  // namespace

// -- The world

PhysicsWorld& PhysicsWorld::Its() {
  static PhysicsWorld& its = *new PhysicsWorld;  // outlives objects with static lifetime
  return its;
}

// The world owns the body it returns. The background alone does not keep a world alive, as it
// holds nothing but the ends of joints.
b2Body* PhysicsWorld::NewBody(const b2BodyDef& definition) {
  // An empty world makes way for a fresh one, so that a level plays the same whatever was played before.
  if (world && world->GetBodyCount() == (background ? 1 : 0)) world.reset();
  if (!world) {
    world = std::make_unique<b2World>(b2Vec2(0, gravity));
    world->SetAllowSleeping(false);
    world->SetContactListener(this);
    world->SetContactFilter(this);
    world->SetDestructionListener(this);
    // It went with the old world, so the pointer must not be used again.
    background = nullptr;
    timeLeft = 0;
  }
  return world->CreateBody(&definition);
}

b2Body* PhysicsWorld::Background() {
  const b2BodyDef still;
  if (!background) background = world->CreateBody(&still);
  return background;
}

void PhysicsWorld::Reset() {
  world.reset();
  background = nullptr;
  overlaps.clear();
  ended.clear();
  events.clear();
  // Numbers start again at 1, so pairs keyed with the old ones had to be forgotten above.
  lastNumber = 0;
}

// -- Places

void PhysicsWorld::FindCanvas() {
  if (!canvas) canvas = Loop::Root().Find("Canvas");
  toWorld = canvas ? canvas->WorldMatrix() : Matrix{};
  // A canvas point of 40 is at 2 metres, however the canvas itself is scaled into the world.
  // Without a canvas, world units count as canvas units.
  toWorld = toWorld * Matrix::Of({}, 0, {Physics::unitsPerMetre, Physics::unitsPerMetre});
  toMetres = toWorld.Inverse();
}

// From the body's frame to the world in metres, not to world units as PhysicsWorld's own ToWorld.
Matrix PhysicsWorld::Pose::ToWorld() const {
  const b2Rot turn(angle);
  return {turn.c, turn.s, -turn.s, turn.c, at.x, at.y};
}

void PhysicsWorld::Pose::Give(b2Body& to) const {
  constexpr float least = 1e-4f;
  // Full turns do not count: 359 degrees against -1 differ by 360, which leaves 0. Together with
  // the small tolerance this keeps rounding on the way to the object and back from moving the
  // body.
  const float turned = std::remainder(angle - to.GetAngle(), 2 * pi);
  if (b2DistanceSquared(at, to.GetPosition()) > least * least || std::abs(turned) > least)
    to.SetTransform(at, angle);
}

PhysicsWorld::Pose PhysicsWorld::PoseOf(const Node& node) const {
  const Pose pose{ToBox2d(toMetres * Vec2(node.Position())), node.Rotation() * degreesToRadians};
  // Box2D ends the program over a place that is no number.
  return pose.at.IsValid() && b2IsValid(pose.angle) ? pose : Pose{};
}

void PhysicsWorld::Place(Node& node, const b2Vec2& at, float angle, bool isTurned) const {
  node.SetPosition({toWorld * FromBox2d(at), node.LocalPosition().z});
  if (isTurned) node.SetRotation(angle / degreesToRadians);
}

// -- Steps

void PhysicsWorld::PutIn() {
  FindCanvas();
  // The order matters: colliders attach to the Box2D bodies made here, weighing needs their
  // fixtures, and joints need both bodies and their masses.
  for (Body* body : bodies) body->PutIn();
  for (Collider* collider : colliders) collider->PutIn();
  for (Body* body : bodies) body->Weigh();
  for (Joint* joint : joints) joint->PutIn();
}

void PhysicsWorld::Step() {
  PutIn();
  if (!world) return;
  for (Body* body : bodies) body->Push();
  // Rounds in which speeds and places are put right. Drops by the dozen would take most of a frame's time,
  // and a liquid may give a little. A chain may not: it would fly apart.
  constexpr int manyDrops = 40;
  const bool isLax =
      world->GetJointCount() == 0 && std::ranges::count_if(bodies, IsDrop, &Body::physical) > manyDrops;
  // The numbers are the rounds for speeds and for places.
  world->Step(Time::physicsStep, isLax ? 3 : 8, isLax ? 1 : 3);
  // Not cleared before the step: BeginContact must still know the contacts that PutIn broke, for
  // example by destroying fixtures.
  ended.clear();
  for (Body* body : bodies) body->TakeOut();
  // A body below another one has been carried along by it; put it where the physics wants it.
  for (bool isSettled = false; !isSettled;) {
    isSettled = true;
    for (Body* body : bodies) {
      // Each writing back can carry bodies further below along, so the rounds go on until one
      // finds nothing moved, in whatever order the bodies are listed. TakeOut has to bring
      // seenMoves up to date, or this would not end.
      if (!body->IsDriven() || body->node.Moves() == body->seenMoves) continue;
      body->TakeOut();
      isSettled = false;
    }
  }
  // The step itself has moved these objects. Without this, PutIn would take each of them for moved
  // by somebody else and shape it again.
  for (const Body* body : bodies)
    for (Collider* collider : body->colliders) collider->seenMoves = collider->node.Moves();
  FindOverlaps();
  Tell();
}

// -- Contacts

uint64_t PhysicsWorld::Key(const Collider& a, const Collider& b) {
  // The same for both orders: colliders 7 and 3 give 3 in the upper half and 7 in the lower.
  return uint64_t{std::min(a.number, b.number)} << 32 | std::max(a.number, b.number);
}

bool PhysicsWorld::DoMeet(const Collider& a, const Collider& b) {
  return Layer::Contacts(a.node.GetLayer()) & Layer::Mask(b.node.GetLayer());
}

/// Triggers stay out of Box2D's contacts: it knows none between bodies that are not dynamic.
bool PhysicsWorld::ShouldCollide(b2Fixture* a, b2Fixture* b) {
  const Collider &one = ColliderOf(a), &other = ColliderOf(b);
  return !one.isTrigger && !other.isTrigger && DoMeet(one, other);
}

void PhysicsWorld::BeginContact(b2Contact* contact) {
  Collider &a = ColliderOf(contact->GetFixtureA()), &b = ColliderOf(contact->GetFixtureB());
  // The pair has touched since the last step already, so this is no new hit but, say, a change
  // from one piece to the next.
  if (std::ranges::find(ended, Key(a, b)) != ended.end()) return;
  // Colliders of several pieces can touch in several contacts at once. Just the first is told, so
  // look for another one of the same pair that is touching.
  if (a.fixtures.size() + b.fixtures.size() > 2) {
    for (const b2ContactEdge* edge = a.holder->GetContactList(); edge; edge = edge->next) {
      b2Contact* other = edge->contact;
      if (other == contact || !other->IsTouching()) continue;
      if (Key(ColliderOf(other->GetFixtureA()), ColliderOf(other->GetFixtureB())) == Key(a, b)) return;
    }
  }
  events.push_back({"Collided", &ContactListener::Collided, a, b});
}

void PhysicsWorld::EndContact(b2Contact* contact) {
  ended.push_back(Key(ColliderOf(contact->GetFixtureA()), ColliderOf(contact->GetFixtureB())));
}

/// A drop cannot pass through what already holds it, so the costly search for that is left out. Box2D
/// switches the contact on again for the next step.
void PhysicsWorld::PostSolve(b2Contact* contact, const b2ContactImpulse*) {
  if (IsDrop(contact->GetFixtureB()->GetBody())) contact->SetEnabled(false);  // a ball is always the second
}

// Box2D calls this when it destroys a joint along with one of its bodies. With the pointer
// cleared, Joint::Disabled does not destroy it a second time.
void PhysicsWorld::SayGoodbye(b2Joint* joint) {
  reinterpret_cast<Joint*>(joint->GetUserData().pointer)->physical = nullptr;
}

namespace {
template <class F>
class Query : public b2QueryCallback {
 public:
  explicit Query(F&& report) : report(report) {}
  bool ReportFixture(b2Fixture* fixture) override { return report(fixture); }

 private:
  F& report;
};

/// Calls `report` for all fixtures whose surroundings reach into the box, until it answers false.
template <class F>
void ForAllIn(b2World& world, const b2AABB& box, F&& report) {
  Query<F> query(std::forward<F>(report));
  world.QueryAABB(&query, box);
}

bool DoOverlap(b2Fixture* a, b2Fixture* b) {
  return b2TestOverlap(a->GetShape(), 0, b->GetShape(), 0, a->GetBody()->GetTransform(),
                       b->GetBody()->GetTransform());
}
}  // namespace

void PhysicsWorld::Overlap(Collider& trigger) {
  for (b2Fixture* own : trigger.fixtures) {
    ForAllIn(*world, own->GetAABB(0), [&](b2Fixture* fixture) {
      Collider& other = ColliderOf(fixture);
      // Two triggers find each other twice, so the one with the lower number reports: of 2 and 5,
      // the search of 5 skips 2.
      const bool isOtherWay = other.isTrigger && other.number < trigger.number;
      if (isOtherWay || other.holder == trigger.holder || &other.node == &trigger.node) return true;
      // The search compares boxes with some margin, so the shapes themselves have to be tested.
      if (DoMeet(trigger, other) && DoOverlap(own, fixture))
        overlaps.push_back({Key(trigger, other), trigger, other});
      return true;
    });
  }
}

void PhysicsWorld::FindOverlaps() {
  std::swap(overlaps, overlapsBefore);
  overlaps.clear();
  for (Collider* collider : colliders)
    if (collider->isTrigger) Overlap(*collider);
  std::ranges::sort(overlaps, {}, &Pair::key);
  // Colliders of several pieces deliver a pair once for each two pieces that overlap.
  const auto doubles = std::ranges::unique(overlaps, {}, &Pair::key);
  overlaps.erase(doubles.begin(), doubles.end());

  auto now = overlaps.begin(), before = overlapsBefore.begin();
  // Walks both sorted lists side by side. With keys 3 and 5 before and 5 and 8 now, 3 has left, 5
  // stays without a word and 8 has entered.
  while (now != overlaps.end() || before != overlapsBefore.end()) {
    const bool isNew = before == overlapsBefore.end() || (now != overlaps.end() && now->key < before->key);
    const bool isOver = now == overlaps.end() || (before != overlapsBefore.end() && before->key < now->key);
    if (isNew) {
      events.push_back({"TriggerEntered", &ContactListener::TriggerEntered, now->a, now->b});
    } else if (isOver) {
      events.push_back({"TriggerLeft", &ContactListener::TriggerLeft, before->a, before->b});
    }
    if (!isOver) ++now;
    if (!isNew) ++before;
  }
}

void PhysicsWorld::Tell() {
  // Taken out first, so that a listener that causes a reset does not clear the list being walked.
  const std::vector<Event> told = std::exchange(events, {});
  for (const Event& event : told) {
    // What earlier listeners have hidden or destroyed touches nothing any more.
    const bool isOver = event.report == &ContactListener::TriggerLeft;
    const auto tell = [&](const Ref<Collider>& own, const Ref<Collider>& other) {
      // A trigger is also left when one of the two was hidden, so that event does not ask whether
      // they run; a destroyed one ends it all the same.
      if (!own || !other || (!isOver && !(own->IsRunning() && other->IsRunning()))) return;
      for (const Ref<ContactListener>& listener : own->node.GetAll<ContactListener>()) {
        // Checked for each listener, since the one before may have destroyed it or the other
        // collider.
        if (!listener || !listener->IsRunning() || !other) continue;
        Loop::Guard(*listener, event.name, [&] { ((*listener).*event.report)(*other); });
      }
    };
    tell(event.a, event.b);
    tell(event.b, event.a);
  }
}

// -- Questions

namespace Physics {
Vec2 ToMetres(Vec2 world) {
  PhysicsWorld::Its().FindCanvas();
  return PhysicsWorld::Its().ToMetres() * world;
}

Vec2 ToWorld(Vec2 metres) {
  PhysicsWorld::Its().FindCanvas();
  return PhysicsWorld::Its().ToWorld() * metres;
}

std::vector<Ref<Collider>> Within(Vec2 world, float metres, unsigned layers) {
  PhysicsWorld& its = PhysicsWorld::Its();
  // So that the answer fits where objects stand now, not where they stood at the last step.
  its.PutIn();
  std::vector<Ref<Collider>> found;
  // Without colliders there may be no Box2D world to ask.
  if (its.colliders.empty()) return found;
  b2CircleShape circle;
  // A point is asked for as a tiny disc, since At passes 0.
  circle.m_radius = std::max(metres, b2_linearSlop);
  const b2Transform place(ToBox2d(its.ToMetres() * world), b2Rot(0));
  b2AABB box;
  circle.ComputeAABB(&box, place, 0);
  ForAllIn(its.Box2d(), box, [&](b2Fixture* fixture) {
    Collider& collider = ColliderOf(fixture);
    // A collider of several pieces is reported for each of them but listed once.
    if (Layer::Mask(collider.node.GetLayer()) & layers &&
        b2TestOverlap(&circle, 0, fixture->GetShape(), 0, place, fixture->GetBody()->GetTransform()) &&
        std::ranges::find(found, &collider) == found.end())
      found.emplace_back(collider);
    return true;
  });
  return found;
}

Ref<Collider> At(Vec2 world, unsigned layers) {
  const auto found = Within(world, 0, layers);
  return found.empty() ? Ref<Collider>{} : found.front();
}

namespace {
class Nearest : public b2RayCastCallback {
 public:
  explicit Nearest(unsigned layers) : layers(layers) {}
  float ReportFixture(b2Fixture* fixture, const b2Vec2& point, const b2Vec2&, float fraction) override {
    // -1 tells Box2D to pass over this fixture and go on with the whole line.
    if (!(Layer::Mask(ColliderOf(fixture).node.GetLayer()) & layers)) return -1;
    hit = {ColliderOf(fixture), FromBox2d(point)};
    // Cuts the line off here, so a later report can only be nearer and the last one wins. After
    // hits at 0.7 and 0.4 of the way, nothing at 0.6 is reported any more.
    return fraction;
  }
  unsigned layers;
  Hit hit;
};
}  // namespace

Hit Line(Vec2 from, Vec2 to, unsigned layers) {
  // Box2D sees no collider that the line starts in.
  if (const Ref<Collider> start = At(from, layers)) return {start, from};
  PhysicsWorld& its = PhysicsWorld::Its();
  // Box2D takes no line without length.
  if (its.colliders.empty() || from == to) return {};
  Nearest nearest(layers);
  its.Box2d().RayCast(&nearest, ToBox2d(its.ToMetres() * from), ToBox2d(its.ToMetres() * to));
  if (nearest.hit) nearest.hit.point = its.ToWorld() * nearest.hit.point;
  return nearest.hit;
}

int StepsDue(float seconds) {
  timeLeft += seconds;
  // The small addition lets a step that is complete but for rounding count. With steps of 0.02
  // seconds, 0.05 gives 2 and leaves 0.01. What is left can fall slightly below 0, which
  // PartOfStep clamps.
  const int steps = static_cast<int>(timeLeft / Time::physicsStep + 1e-4);
  timeLeft -= steps * static_cast<double>(Time::physicsStep);
  return steps;
}

float PartOfStep() { return std::clamp(static_cast<float>(timeLeft) / Time::physicsStep, 0.0f, 1.0f); }

void Step() { PhysicsWorld::Its().Step(); }

void Reset() {
  PhysicsWorld::Its().Reset();
  timeLeft = 0;
}
}  // namespace Physics
