/*
 * Shows what becomes of the dead: a soul that stays with the body and later slides to endPos on
 * request, and two carriers who fetch a corpse. The carrying is a chain: TakePeopleOut sends both
 * in, the arrival of the first starts the lift, a delay of 0.8 seconds starts the run out, and the
 * first one's next arrival ends it. Meanwhile EveryFrame does the lifting while isTargentUp is
 * set.
 */
#include "levelkit/people/soul.h"

#include "core/gutil.h"
#include "engine/drawing/canvas.h"
#include "engine/physics/body.h"

COMPONENT(Soul);
COMPONENT(Blood);
COMPONENT(ActionTakePeople);

void Soul::Init(Ref<Node> body) {
  this->body = body;
  node.SetScale(body->Scale());
  node.SetPosition(body->Position());
  After(1, &Soul::WaitDie);
}

void Soul::WaitDie() {
  // Without this EveryFrame would go on pulling the soul back to the body. beginPos is known only
  // from here on, so Move belongs after it.
  body = none;
  beginPos = node.Position();
  soulSpine->SetActive(true);
  soul_FX->SetActive(true);
  node.Destroy(5);
}

void Soul::EveryFrame() {
  if (body) node.SetPosition(body->Position());
  if (!isMove) return;
  timer += Time::Delta();
  if (timer <= 1) {
    node.SetPosition(Lerp(beginPos, endPos, timer));
  } else {
    isMove = false;
    if (aniSlider) aniSlider->Play("Slider");
    node.Destroy();
  }
}

// -- The carriers

namespace {
constexpr float carriersApart = 150;
/// The figure goes up by so much more than its feet, or it would lie across the faces of its carriers.
constexpr float overTheHeads = 115;

/// How far from the middle a carrier, and whom he carries, is out of sight.
float OutOfSight() { return Canvas::ScreenSize().x / 2 + 140; }
}  // namespace

PeopleType ActionTakePeople::GetPeopleType() {
  const int type = Random::Int(0, 10);
  // 0 and 1 both give People1, as the looks are numbered from 1.
  return type >= 2 ? static_cast<PeopleType>(type) : PeopleType::People1;
}

Ref<People> ActionTakePeople::CallCarrier(float x, float y) {
  const Ref<People> carrier = Gutil::InstanceGameObject("Game/People", node)->Get<People>();
  carrier->SetOutSide();
  carrier->ChangePeople(GetPeopleType());
  carrier->node.SetLocalPosition({x, y});
  return carrier;
}

void ActionTakePeople::Send(Ref<People> carrier, Vec2 to, const char* clip,
                            void (ActionTakePeople::*arrived)()) {
  constexpr float runningSpeed = 13;
  carrier->InitMove(node.ToWorld(to), runningSpeed, clip, clip,
                    arrived ? Callback<>(this, arrived) : Callback<>());
}

void ActionTakePeople::TakePeopleOut(Ref<People> people, Callback<> callBack) {
  this->callBack = std::move(callBack);
  targentPeople = people;
  if (const Ref<Body> body = people->moveRoot->Get<Body>()) body->Hold();
  const Ref<Node> grip = people->takeTargent ? people->takeTargent : people->moveRoot;
  const Vec2 at = node.ToLocal(grip->Position());
  // The first carrier is the left one of the pair. On a screen 1080 wide they start at -830 and
  // -680, or at 680 and 830 when isRight is set.
  const float left = people->isRight ? OutOfSight() : -OutOfSight() - carriersApart;
  takeOffPeople1 = CallCarrier(left, at.y);
  takeOffPeople2 = CallCarrier(left + carriersApart, at.y);
  const float aside = people->ScaleX() ? -50 : 50;
  Send(takeOffPeople1, at + Vec2{aside - carriersApart / 2, 0}, "run2",
       &ActionTakePeople::PeopleMoveAtTargent);
  // Both cover the same distance at the same speed, so the first one's arrival speaks for the two.
  Send(takeOffPeople2, at + Vec2{aside + carriersApart / 2, 0}, "run2");
}

void ActionTakePeople::PeopleMoveAtTargent() {
  takeOffPeople1->Play(AnimationType::Lift);
  takeOffPeople2->Play(AnimationType::Lift);
  upPos = targentPeople->moveRoot->LocalPosition() + Vec3(0, 90);
  isTargentUp = true;
  targentPeople->blood->SetParent(targentPeople->node.Parent());  // it stays on the floor
  After(0.8f, &ActionTakePeople::PeopleTakeOffOut);
}

void ActionTakePeople::EveryFrame() {
  if (!isTargentUp) return;
  upTimer += Time::Delta();
  const Ref<Node> lifted = targentPeople->moveRoot;
  // Each step starts where the last one ended: with frames of 0.1 seconds, 90 units rise by 9,
  // then by 20% of the remaining 81, to 25.2.
  lifted->SetLocalPosition(Lerp(lifted->LocalPosition(), upPos, upTimer));
  Node& figure = targentPeople->peopleSpine->node;
  figure.SetLocalPosition(Lerp(figure.LocalPosition(), Vec3(0, overTheHeads), upTimer));
  isTargentUp = upTimer < 1;
}

void ActionTakePeople::PeopleTakeOffOut() {
  targentPeople->node.SetParent(takeOffPeople1->moveRoot);
  targentPeople->node.SetIndex(0);  // behind both of them
  const float y = node.ToLocal(takeOffPeople2->moveRoot->Position()).y;
  Send(takeOffPeople1, {OutOfSight(), y}, "run_lift", &ActionTakePeople::Out);
  Send(takeOffPeople2, {OutOfSight() + carriersApart, y}, "run_lift");
}

void ActionTakePeople::Out() {
  // The carriers hang under this node and the dead under the first of them, so all three go with
  // it.
  node.Destroy();
  callBack();
}
