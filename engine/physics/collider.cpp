/*
 * Turns the shapes a scene gives to objects into Box2D fixtures and keeps them up to date. The
 * subclasses deliver an outline in local units, as convex pieces or as a radius; the base class
 * does the rest. PutIn finds the body that the shape belongs to, attaches to its Box2D body or to
 * one of its own, and lets Shape carry the outline into that holder's frame in metres. Bodies must
 * be put in before their colliders, because a body without its Box2D body makes them detach.
 */
#include "engine/physics/collider.h"

#include "engine/physics/physics_world.h"
#include "engine/system/log.h"

COMPONENT(BoxCollider, "box", "size");
COMPONENT(CircleCollider, "circle", "radius");
COMPONENT(CapsuleCollider, "capsule", "size");
COMPONENT(PolygonCollider, "polygon", "points");

// -- Outlines

Vec2 Collider::Center() const { return center.value_or((Vec2{0.5f, 0.5f} - node.Pivot()) * node.Size()); }

std::vector<Collider::Piece> BoxCollider::Pieces() const {
  const Vec2 half = (size == Vec2{} ? node.Size() : size) / 2;
  const Vec2 middle = Center();
  return {{middle - half, middle + Vec2{half.x, -half.y}, middle + half, middle + Vec2{-half.x, half.y}}};
}

float CircleCollider::Radius() const {
  return radius > 0 ? radius : std::min(node.Size().x, node.Size().y) / 2;
}

std::vector<Collider::Piece> CapsuleCollider::Pieces() const {
  const Piece box = BoxCollider::Pieces().front();
  const Vec2 middle = (box[0] + box[2]) / 2, half = (box[2] - box[0]) / 2;
  const bool isLying = half.x > half.y;
  const float round = std::min(half.x, half.y), straight = std::max(half.x, half.y) - round;
  Piece outline;
  // Two half hexagons, the first four corners moved up and the last four down, so 180 degrees
  // comes twice, for i of 3 and 4. A box of 20 by 60 has round 10 and straight 20: the top runs
  // from (10, 20) to (-10, 20), the bottom from (-10, -20) to (10, -20). The quarter turn of a
  // lying one keeps the order against the clock.
  for (int i = 0; i < 8; ++i) {
    const float angle = (i < 4 ? i : i - 1) * pi / 3;
    const Vec2 upright{round * std::cos(angle), round * std::sin(angle) + (i < 4 ? straight : -straight)};
    outline.push_back(middle + (isLying ? Vec2{upright.y, -upright.x} : upright));
  }
  return {outline};
}

namespace {
float Cross(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

float Area(const std::vector<Vec2>& outline) {
  float area = 0;
  // A fan of triangles from the first corner. Those over a hollow count negative, and the whole is
  // positive when the corners run against the clock.
  for (size_t i = 2; i < outline.size(); ++i) area += Cross(outline[0], outline[i - 1], outline[i]) / 2;
  return area;
}

bool IsConvex(const std::vector<Vec2>& outline) {
  const size_t n = outline.size();
  for (size_t i = 0; i < n; ++i)
    if (Cross(outline[i], outline[(i + 1) % n], outline[(i + 2) % n]) < 0) return false;
  return true;
}

/// The corner that can be cut off: it points outwards and no other corner lies in it. -1 when there is none.
int Ear(const std::vector<Vec2>& outline) {
  const int n = static_cast<int>(outline.size());
  for (int i = 0; i < n; ++i) {
    const Vec2 a = outline[(i + n - 1) % n], b = outline[i], c = outline[(i + 1) % n];
    const bool isFree = std::ranges::none_of(outline, [&](Vec2 p) {
      return p != a && p != b && p != c && Cross(a, b, p) >= 0 && Cross(b, c, p) >= 0 && Cross(c, a, p) >= 0;
    });
    if (Cross(a, b, c) > 0 && isFree) return i;
  }
  return -1;
}

/// Two convex pieces with a common edge as one; nothing when that is not convex or has too many corners.
std::vector<Vec2> Joined(const std::vector<Vec2>& a, const std::vector<Vec2>& b) {
  const size_t n = a.size(), m = b.size();
  if (n + m - 2 > b2_maxPolygonVertices) return {};
  for (size_t i = 0; i < n; ++i) {
    for (size_t j = 0; j < m; ++j) {
      // Both pieces run against the clock, so the common edge has opposite directions in them.
      // Exact comparison works because the pieces copy their corners from one outline.
      if (a[i] != b[(j + 1) % m] || a[(i + 1) % n] != b[j]) continue;
      std::vector<Vec2> whole;
      for (size_t k = 1; k <= n; ++k) whole.push_back(a[(i + k) % n]);
      for (size_t k = 2; k < m; ++k) whole.push_back(b[(j + k) % m]);
      return IsConvex(whole) ? whole : std::vector<Vec2>{};
    }
  }
  return {};
}
}  // namespace

std::vector<Collider::Piece> PolygonCollider::Cut(std::vector<Vec2> outline) const {
  // IsConvex, Ear and Joined all expect corners against the clock.
  if (Area(outline) < 0) std::ranges::reverse(outline);
  if (outline.size() <= b2_maxPolygonVertices && IsConvex(outline)) return {outline};
  std::vector<Piece> all;
  while (outline.size() > 2) {
    const int n = static_cast<int>(outline.size()), ear = Ear(outline);
    if (ear < 0) {
      LogError("the polygon of \"", node.Name(), "\" crosses itself");
      return {};
    }
    Piece piece{outline[(ear + n - 1) % n], outline[ear], outline[(ear + 1) % n]};
    outline.erase(outline.begin() + ear);
    for (size_t i = 0; i < all.size(); ++i) {
      Piece joined = Joined(all[i], piece);
      if (joined.empty()) continue;
      piece = std::move(joined);
      all.erase(all.begin() + i);
      // Wraps round, and ++i makes it 0: the larger piece may now fit one that refused the
      // smaller.
      i = -1;
    }
    all.push_back(std::move(piece));
  }
  return all;
}

// -- Steps

void Collider::Enabled() {
  PhysicsWorld& world = PhysicsWorld::Its();
  // A new number at each showing. It orders the two colliders in a pair's key and decides which of
  // two triggers reports their overlap.
  number = ++world.lastNumber;
  isSettled = false;
  world.colliders.push_back(this);
}

void Collider::Disabled() {
  Detach();
  std::erase(PhysicsWorld::Its().colliders, this);
}

void Collider::Attach(Body* to) {
  Detach();
  body = to;
  if (body) {
    holder = body->physical;
    body->colliders.push_back(this);
  } else {
    holder = PhysicsWorld::Its().NewBody({});
  }
}

void Collider::Detach() {
  if (!holder) return;
  // A shared body loses just this collider's fixtures and must be weighed again. An own body is
  // destroyed, and Box2D frees its fixtures with it.
  if (body) {
    for (b2Fixture* fixture : fixtures) holder->DestroyFixture(fixture);
    std::erase(body->colliders, this);
    body->weighed = 0;
  } else {
    holder->GetWorld()->DestroyBody(holder);
  }
  fixtures.clear();
  holder = nullptr;
  body = nullptr;
}

void Collider::PutIn() {
  // Nothing to do while neither the object nor the trigger flag has changed. PhysicsWorld::Step
  // renews seenMoves for colliders on bodies, so being carried along by the physics does not count
  // as a change.
  if (isSettled && seenMoves == node.Moves() && wasTrigger == isTrigger) return;
  isSettled = true;
  seenMoves = node.Moves();
  Body* nearest = node.GetAbove<Body>().Get();
  if (nearest && !nearest->physical)
    return Detach();  // a body that is switched off takes its colliders along
  if (!holder || nearest != body) Attach(nearest);

  const PhysicsWorld& world = PhysicsWorld::Its();
  if (!body) world.PoseOf(node).Give(*holder);
  const PhysicsWorld::Pose pose{holder->GetPosition(), holder->GetAngle()};
  // Read from the right: local units to world, to metres, to the holder's frame. A corner at 80
  // canvas units is at 4 metres; with an unturned holder at 3 metres it lies 1 metre from it.
  Shape(pose.ToWorld().Inverse() * world.ToMetres() * node.WorldMatrix());
  if (wasTrigger == isTrigger && seenLayer == node.GetLayer()) return;
  wasTrigger = isTrigger;
  seenLayer = node.GetLayer();
  for (b2Fixture* fixture : fixtures) {
    // Triggers add no mass. Refilter makes Box2D ask ShouldCollide again for contacts that exist
    // already.
    fixture->SetDensity(isTrigger ? 0 : 1);
    fixture->Refilter();
  }
  if (body) body->weighed = 0;
}

namespace {
/// Whether an outline that reaches so far from its object's place looks the same in both.
bool IsNear(const Matrix& a, const Matrix& b, float reach) {
  constexpr float visible = 0.05f;  // a canvas unit
  // Estimates how far the outline's furthest point has moved: the larger change of an axis times
  // the reach, plus the shift. At 20 units a metre, growing by 0.1% with a reach of 100 units
  // gives 0.00005 * 100 = 0.005 metres, which is not visible.
  const float stretch = std::max(std::hypot(a.a - b.a, a.b - b.b), std::hypot(a.c - b.c, a.d - b.d));
  return stretch * reach + std::hypot(a.tx - b.tx, a.ty - b.ty) < visible;
}

/// Box2D takes no outline that is thinner than its own tolerance, such as that of an object scaled to 0.
constexpr float thinnest = 4 * b2_linearSlop;

bool SetOutline(b2PolygonShape& shape, const std::vector<Vec2>& piece, const Matrix& place) {
  b2Vec2 corners[b2_maxPolygonVertices];
  std::vector<Vec2> placed;
  float longest = 0;
  for (size_t i = 0; i < piece.size(); ++i) {
    placed.push_back(place * piece[i]);
    longest = std::max(longest, Distance(placed[i], placed[0]));
    corners[i] = {placed[i].x, placed[i].y};
  }
  // The area stays signed by the order of the corners, and a mirrored object reverses that, hence
  // the absolute value.
  if (std::abs(Area(placed)) <= longest * thinnest) return false;
  shape.Set(corners, static_cast<int>(piece.size()));
  return true;
}
}  // namespace

void Collider::Shape(const Matrix& toHolder) {
  const Matrix& m = toHolder;
  if (!std::isfinite(m.a + m.b + m.c + m.d + m.tx + m.ty)) return;
  // Compared with the matrix of the last shaping, not of the last call, so that many small changes
  // add up until they count.
  if (!fixtures.empty() && IsNear(toHolder, shapedFor, reach) && shapedSize == node.Size()) return;
  shapedFor = toHolder;
  shapedSize = node.Size();
  size_t count = 0;
  // A change of size keeps the fixtures, and with them what they touch.
  const auto add = [&](const auto& shape) {
    using Shape = std::remove_cvref_t<decltype(shape)>;
    // The cast needs a slot to keep its kind of shape: a collider here gives either one circle or
    // nothing but polygons.
    if (count < fixtures.size()) {
      *static_cast<Shape*>(fixtures[count]->GetShape()) = shape;
    } else {
      b2FixtureDef definition;
      definition.shape = &shape;
      definition.friction = friction;
      definition.restitution = bounce;
      definition.density = isTrigger ? 0 : 1;
      definition.userData.pointer = reinterpret_cast<uintptr_t>(this);
      fixtures.push_back(holder->CreateFixture(&definition));
    }
    ++count;
  };
  reach = 0;
  if (const float radius = Radius(); radius > 0) {
    reach = Center().Length() + radius;
    b2CircleShape circle;
    const Vec2 middle = toHolder * Center();
    circle.m_p = {middle.x, middle.y};
    // A Box2D circle stays round, so uneven scaling counts with its larger axis.
    circle.m_radius =
        radius * std::max(std::hypot(toHolder.a, toHolder.b), std::hypot(toHolder.c, toHolder.d));
    if (circle.m_radius > thinnest) add(circle);
  }
  for (const Piece& piece : Pieces()) {
    for (const Vec2& corner : piece) reach = std::max(reach, corner.Length());
    b2PolygonShape polygon;
    if (SetOutline(polygon, piece, toHolder)) add(polygon);
  }
  // Pieces that have become too thin leave fixtures over. When none remains, the empty list makes
  // the next call shape anew.
  while (fixtures.size() > count) {
    holder->DestroyFixture(fixtures.back());
    fixtures.pop_back();
  }
  // Dynamic bodies look at their outlines in each step, others when they are put somewhere.
  if (!body || body->type != Body::Dynamic) holder->SetTransform(holder->GetPosition(), holder->GetAngle());
  if (body) body->weighed = 0;
}
