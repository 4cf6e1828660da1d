/*
 * Throws the bodies near a blast by adding the colliders within reach to a list that outlasts the
 * blast, and then giving the body of each listed object a new velocity away from the centre. A
 * second component adds its force at each physics step.
 */
#include "levelkit/props/blast.h"

#include <random>

#include "core/singleton.h"
#include "engine/system/log.h"
#include "levelkit/game/game_mgr.h"

COMPONENT(AddExplosion).Offers("AddExplosionRange", &AddExplosion::AddExplosionRange);
COMPONENT(AddForce);

void AddExplosion::AddExplosionRange() {
  const auto near = Physics::Within(node.Position(), radius, Layer::Mask(Layer::Named("Boom")));
  Log("the blast reaches ", near.size(), " colliders");
  for (const Ref<Collider>& collider : near) listRangeObj.emplace_back(collider->node);
  const Vec2 heart = Physics::ToMetres(node.Position());
  for (const Ref<Node>& caught : listRangeObj) {
    const Ref<Body> body = caught ? caught->GetAbove<Body>() : nullptr;
    if (!body) continue;
    const Vec2 away = Physics::ToMetres(caught->Position()) - heart;
    body->gravity = 1;
    // The old velocity is replaced, not added to. With force 10, a body 3 metres away leaves at 7
    // metres a second.
    body->velocity = away.Normalized() * (force - away.Length());
  }
}

std::vector<Vec2> AddExplosion::GetCircle() const {
  std::vector<Vec2> edge;
  // The lower bound on the step keeps the loop finite when m_Theta is zero or negative. Angle 0 is
  // always included, so the edge is never empty.
  for (float angle = 0; angle <= 2 * pi; angle += std::max(m_Theta, 0.0001f))
    edge.push_back(Vec2{std::cos(angle), std::sin(angle)} * radius);
  return edge;
}

Vec2 AddExplosion::GetRandomPoint(Vec2 point) const {
  const std::vector<Vec2> edge = GetCircle();
  return point + edge[std::mt19937(1000)() % edge.size()];
}

void AddForce::Created() { m_Rigidbody2D = node.Get<Body>(); }

void AddForce::PhysicsStep() {
  const bool isGaming = Hub().m_GameMgr->IsGaming();
  m_Rigidbody2D->AddForce(isGaming ? force : Vec2{0, force.y});
}
