/*
 * Keeps one optional run for each kind of easing in a component that is added to the object on
 * first use. The starters overwrite the slot of their kind. EveryFrame then moves each run by a
 * share of what is left, shows the value, and empties the slot on arrival.
 */
#include "levelkit/props/ease.h"

#include "core/singleton.h"
#include "engine/drawing/group.h"
#include "levelkit/game/game_mgr.h"

namespace {
template <class T>
T& Needed(Node& object) {
  const Ref<T> found = object.Get<T>();
  return found ? *found : *object.Add<T>();
}
}  // namespace

std::optional<Ease::Run>& Ease::RunOf(Ref<Node> object, Kind kind) {
  return Needed<Ease>(*object).runs[kind];
}

void Ease::Turn(Ref<Node> object, float degrees, float speed, Callback<> done) {
  std::optional<Run>& run = RunOf(object, Rotation);
  // A turn under way goes on from its running value and only its goal is extended: at 30 on the
  // way to 90, a further 90 makes the goal 180.
  const Vec2 now = run ? run->now : Vec2{object->LocalRotation(), 0};
  run = Run{now, (run ? run->goal : now) + Vec2{degrees, 0}, speed, std::move(done)};
}

void Ease::MoveTo(Ref<Node> object, Vec2 at, float speed, Callback<> done) {
  RunOf(object, Place) = Run{object->AnchoredPosition(), at, speed, std::move(done)};
}

void Ease::MoveTo(Ref<Node> object, Ref<Node> place, float speed, Callback<> done) {
  const Vec2 way = object->Parent()->ToLocal(place->Position()) - Vec2(object->LocalPosition());
  MoveTo(object, object->AnchoredPosition() + way, speed, std::move(done));
}

void Ease::ScaleTo(Ref<Node> object, Vec2 scale, float speed, Callback<> done) {
  RunOf(object, Scale) = Run{object->Scale(), scale, speed, std::move(done)};
}

void Ease::FadeTo(Ref<Node> object, float alpha, float speed, Callback<> done) {
  RunOf(object, Alpha) = Run{{Needed<Group>(*object).alpha, 0}, {alpha, 0}, speed, std::move(done)};
}

bool Ease::IsEasing(Ref<Node> object) {
  const Ref<Ease> ease = object->Get<Ease>();
  return ease && std::ranges::any_of(ease->runs, [](const auto& run) { return run.has_value(); });
}

void Ease::Halt(Ref<Node> object) {
  if (const Ref<Ease> ease = object->Get<Ease>()) ease->runs = {};
}

void Ease::EveryFrame() {
  constexpr float snaps[Kinds] = {5, 1, 0.01f, 0.01f};
  const GameMgr& game = *Hub().m_GameMgr;
  if (game.GetGameState() == GameState::Begin) return;  // behind a menu
  for (const Kind kind : {Rotation, Place, Scale, Alpha}) {
    std::optional<Run>& run = runs[kind];
    if (!run || (kind == Rotation && !game.IsGaming())) continue;
    // The share is capped at 1, so that a long frame lands on the goal and does not overshoot. At
    // speed 5, a frame of 0.02 seconds covers a tenth of the rest.
    run->now += (run->goal - run->now) * std::min(1.0f, run->speed * Time::Delta());
    const bool isThere = Distance(run->now, run->goal) <= snaps[kind];
    Show(kind, isThere ? run->goal : run->now);
    // The slot is emptied before the call, so that the callback can start a new run of the same
    // kind without losing it.
    if (isThere) std::exchange(run, std::nullopt)->done();
  }
}

void Ease::Show(Kind kind, Vec2 value) {
  if (kind == Rotation) node.SetLocalRotation(value.x);
  if (kind == Place) node.SetAnchoredPosition(value);
  if (kind == Scale) node.SetScale(value);
  if (kind == Alpha) node.Get<Group>()->alpha = value.x;
}
