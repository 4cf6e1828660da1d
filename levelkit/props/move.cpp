/*
 * Carries objects along the way that Mover works out. A start stores its callback, sets the way
 * with Go or GoLocal, and in most cases turns the object and plays a clip; EveryFrame then steps
 * until an arrival is reported. The subclasses hold this back while the level is not being played,
 * and the loop joins its legs by a delayed call. The follower is independent of this and copies a
 * position plus an offset.
 */
#include "levelkit/props/move.h"

#include "core/singleton.h"
#include "levelkit/game/game_mgr.h"

COMPONENT(Move);
COMPONENT(MoveLoop, "Action4_PeopleMoveLoop");
COMPONENT(Action4_People);
COMPONENT(Fllow);

void Move::Created() { spine = node.GetBelow<Skeleton>(); }

void Move::Play(std::string_view clip, bool isLooped) {
  if (spine) spine->Play(clip, isLooped);
}

void Move::PlayArrival(const std::string& idle) {
  if (endAni.empty()) {
    Play(idle, true);
  } else {
    Play(endAni, isLoop);
  }
}

// Reads beginPos and endPos, so it has to come after Go or GoLocal. A way with no difference in x
// counts as going right, and any other scale of the object is overwritten.
void Move::Face() { node.SetScale({beginPos.x > endPos.x ? 1.0f : -1.0f, 1}); }

// -- Starts

void Move::Init(Vec3 EndPos, float moveSpeed, Callback<> callBack) {
  this->callBack = std::move(callBack);
  Go(node, EndPos, moveSpeed);
  Face();
  Play("walk2", true);
}

void Move::Init(Vec3 EndPos, float moveSpeed, std::string_view ani, std::string_view endAni,
                Callback<> callBack, bool reverseScale) {
  this->endAni = endAni;
  this->callBack = std::move(callBack);
  Go(node, EndPos, moveSpeed);
  if (reverseScale) Face();
  Play(ani, true);
}

void Move::Init(Vec3 EndPos, float moveSpeed, std::string_view ani, std::string_view endAni, bool isLoop,
                Callback<> callBack) {
  this->isLoop = isLoop;
  this->endAni = endAni;
  this->callBack = std::move(callBack);
  Go(node, EndPos, moveSpeed);
  Face();
  Play(ani, isLoop);
}

void Move::Init(Vec3 EndPos, float moveSpeed, std::string_view ani, std::string_view endAni, Payload param,
                Callback<const Payload&> callBack) {
  this->endAni = endAni;
  this->param = std::move(param);
  moveCallBack = std::move(callBack);
  Go(node, EndPos, moveSpeed);
  Face();
  Play(ani, isLoop);
}

void Move::InitMoveNullSpine(Vec3 EndPos, float moveSpeed, Callback<> callBack) {
  this->callBack = std::move(callBack);
  Go(node, EndPos, moveSpeed);
  Face();
}

void Move::InitMoveLocal(Vec3 EndPos, float moveSpeed, std::string_view ani, std::string_view endAni,
                         Callback<> callBack) {
  this->endAni = endAni;
  this->callBack = std::move(callBack);
  GoLocal(node, EndPos, moveSpeed);
  Face();
  Play(ani, true);
}

void Move::Stop() { Halt(); }

void Move::EveryFrame() {
  const Arrival arrival = Step(node);
  if (arrival == Arrival::None) return;
  PlayArrival("idle");
  callBack();
  if (arrival == Arrival::World) moveCallBack(param);
}

// -- Only in play

void Action4_People::Init(Vec3 EndPos, float moveSpeed, std::string_view ani, Callback<> callBack) {
  // The arrival clip is handed over as a copy, so that the assignment to endAni does not read from
  // the string it is writing.
  Init(EndPos, moveSpeed, ani, std::string(endAni), std::move(callBack));
}

void Action4_People::EveryFrame() {
  if (Hub().m_GameMgr->IsGaming()) Move::EveryFrame();
}

// -- To and fro

void MoveLoop::Created() {
  Move::Created();
  isMove = true;  // the first frame counts as an arrival, which leads to the
                  // first leg
}

void MoveLoop::EveryFrame() {
  if (!Hub().m_GameMgr->IsGaming()) return;
  if (Step(node) == Arrival::None) return;
  PlayArrival(idleName);
  // The next leg is scheduled before callBack runs, so that a Stop made in there can still cancel
  // it.
  if (!isStop) After(1, &MoveLoop::NextLeg);
  callBack();
}

void MoveLoop::NextLeg() {
  // The counter rises before the test: leg 1 goes to EndPoint, leg 2 to BeginPoint, leg 3 to
  // EndPoint again.
  const Node& goal = ++index % 2 == 1 ? *EndPoint : *BeginPoint;
  Go(node, goal.Position(), 5);
  Play(moveName, true);
  Face();
}

void MoveLoop::Stop() {
  Halt();
  Cancel(&MoveLoop::NextLeg);
  // This stays set, so that a later move sent by the level ends without starting a new leg.
  isStop = true;
}

// -- Followers

void Fllow::Created() {
  if (targent) offset = node.Position() - targent->Position();
}

void Fllow::EveryFrame() {
  if (targent) node.SetPosition(targent->Position() + offset);
}
