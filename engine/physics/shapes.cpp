/*
 * Turns each fixture of the Box2D world into a closed outline in world units. Shapes walks bodies
 * and fixtures, CornersOf gives corners in the body's metres, and the body's pose and then ToWorld
 * carry them out.
 */
#include "engine/physics/shapes.h"

#include "engine/physics/physics_world.h"

namespace {
/// In the metres of its body.
std::vector<b2Vec2> CornersOf(const b2Shape& shape) {
  if (shape.GetType() == b2Shape::e_polygon) {
    const auto& polygon = static_cast<const b2PolygonShape&>(shape);
    return {polygon.m_vertices, polygon.m_vertices + polygon.m_count};
  }
  // Whatever is not a polygon is read as a circle. Sixteen points stand in for its edge, 22.5
  // degrees apart, beginning at m_p plus the radius along x.
  constexpr int sides = 16;
  std::vector<b2Vec2> round;
  for (int side = 0; side < sides; ++side)
    round.push_back(static_cast<const b2CircleShape&>(shape).m_p +
                    shape.m_radius * b2Rot(side * 2 * pi / sides).GetXAxis());
  return round;
}
}  // namespace

std::vector<Physics::Shape> Physics::Shapes() {
  std::vector<Shape> shapes;
  for (b2Body* body = PhysicsWorld::Its().Box2d().GetBodyList(); body; body = body->GetNext()) {
    for (b2Fixture* fixture = body->GetFixtureList(); fixture; fixture = fixture->GetNext()) {
      Shape& shape = shapes.emplace_back();
      // Relies on the user data of a fixture being the address of its Collider; a fixture without
      // one would break this.
      shape.isTrigger = reinterpret_cast<const Collider*>(fixture->GetUserData().pointer)->isTrigger;
      shape.isDynamic = body->GetType() == b2_dynamicBody;
      for (const b2Vec2& corner : CornersOf(*fixture->GetShape())) {
        const b2Vec2 metres = body->GetWorldPoint(corner);
        shape.corners.push_back(ToWorld({metres.x, metres.y}));
      }
    }
  }
  return shapes;
}
