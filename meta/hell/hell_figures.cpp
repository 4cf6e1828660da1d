/*
 * Moves the figures of Hell. Move picks a devil's target, EveryFrame steps towards it, and Arrive
 * lets each kind of devil choose what follows.
 */
#include "meta/hell/hell_figures.h"

#include "engine/animation/animator.h"

COMPONENT(HellDecorate);
COMPONENT(HellDevilFly);
COMPONENT(HellDevilWalk);

void HellDecorate::SetIsNew() {
  if (_spine) {
    _spine->Play(showName);
    After(_newDurTime, &HellDecorate::Settle);
  } else if (const Ref<Animator> animator = node.Get<Animator>()) {
    animator->Play("AP");
  }
}

void HellDevilBase::Move() {
  constexpr int reach = 400;
  target = static_cast<float>(Random::Int(-reach, reach));
  // The rig is mirrored when the target lies to the right.
  node.SetScale(Vec2{*target > node.LocalPosition().x ? -1.0f : 1.0f, 1});
}

void HellDevilBase::EveryFrame() {
  if (!target) return;
  const Vec3 at = node.LocalPosition();
  const float step = _speed * Time::Delta();
  // Clamping prevents overshooting and makes the comparison below exact: from 95 with a step of
  // 10, a target of 100 gives 100.
  const float x = std::clamp(*target, at.x - step, at.x + step);
  node.SetLocalPosition({x, at.y});
  if (x != *target) return;
  // Cleared before Arrive, because the flying devil sets its next target in there.
  target.reset();
  Arrive();
}

void HellDevilFly::FirstFrame() {
  _spine->Play("flying", true);
  Move();
}

void HellDevilWalk::Walk() {
  _spine->Play("walk2", true);
  Move();
}

void HellDevilWalk::Arrive() {
  constexpr std::array pastimes{"attack", "startle", "idle"};
  _spine->Play(pastimes[Random::Int(0, pastimes.size())]);
  After(1.2f, &HellDevilWalk::Walk);
}
