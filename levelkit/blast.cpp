/*
 * A blast that throws the bodies it finds on the Boom layer, and a steady push applied in each
 * physics step.
 */
#include "levelkit/blast.h"

#include "core/singleton.h"
#include "engine/system/log.h"
#include "levelkit/game_mgr.h"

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
    // The speed falls by one for each metre of distance: a force of 10 throws a body 4 metres away
    // at 6.
    body->velocity = away.Normalized() * (force - away.Length());
  }
}

void AddForce::Created() { m_Rigidbody2D = node.Get<Body>(); }

void AddForce::PhysicsStep() {
  const bool isGaming = Hub().m_GameMgr->IsGaming();
  // Outside of play the sideways part is dropped and the vertical one goes on.
  m_Rigidbody2D->AddForce(isGaming ? force : Vec2{0, force.y});
}
