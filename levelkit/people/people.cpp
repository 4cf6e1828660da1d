/*
 * Runs a figure of a level: clips, faces, idling, walks, flights, falls and death. Created
 * prepares the rig and the touch relay and sets timers for the idling and for reporting to the
 * level. Walks and flights meet in SetOut; EveryFrame steps the mover, and Arrive ends a walk with
 * its callbacks and a flight in MoveOutEnd. While flight is set, Stop is refused and Play takes
 * only clips of dying, so what has to break in calls EndFlight first. Die and Collapse play their
 * clip before Death, because Play refuses once isDeath is set.
 */
#include "levelkit/people/people.h"

#include "core/gutil.h"
#include "core/music_mgr.h"
#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/props/contact_relay.h"

COMPONENT(People)
    .Offers("OnTriggerEnterEvent2D", &People::OnTriggerEnterEvent2D)
    .Offers("OnColliderEnterEvent2D", &People::OnColliderEnterEvent2D)
    .Offers("AniPlay", &People::AniPlay);
COMPONENT(PeopleFace);

namespace {
/// How a clip goes on: once, round and round, or as the caller says.
enum Loop { Once, Round, Asked };
// The type is there for the check of the order; ClipOf finds a row by its place alone.
struct BodyClip {
  AnimationType type;
  const char* name;
  Loop loop = Asked;
  bool bleeds = false;
};

/// In the order of AnimationType.
constexpr BodyClip bodyClips[] = {
    {AnimationType::Idle, "idle"},
    {AnimationType::Idle2, "idle2"},
    {AnimationType::Idle_water, "idle_water"},
    {AnimationType::Idle_work, "idle_work"},
    {AnimationType::Idle_Ball, "idle_qiqiu"},
    {AnimationType::Death, "death", Asked, true},
    {AnimationType::Death2, "death2", Once, true},
    {AnimationType::Death3, "death3", Once, true},
    {AnimationType::Death_swim, "death_swim"},
    {AnimationType::Death_electr, "electr_death"},
    {AnimationType::Death_Car, "death_car"},
    {AnimationType::Death_Sofa, "death_sofa"},
    {AnimationType::Walk1, "walk1", Round},
    {AnimationType::Walk2, "walk2", Round},
    {AnimationType::Run1, "run", Round},
    {AnimationType::Run2, "run2", Round},
    {AnimationType::Run_zhen_a, "run_zhen_a", Round},
    {AnimationType::Run_zhen_b, "run_zhen_a", Round},
    {AnimationType::Run_zhen_c, "run_zhen_a", Round},
    {AnimationType::Startle, "startle"},
    {AnimationType::Scare, "scare1"},
    {AnimationType::Drink, "drink", Once},
    {AnimationType::EatHumber, "eat burger", Once},
    {AnimationType::Fall, "fall", Once},
    {AnimationType::Swim, "swim", Round},
    {AnimationType::Flying, "flying", Round},
    {AnimationType::LookUp, "lookup", Once},
    {AnimationType::TakeOffMask, "Take off the mask", Once},
    {AnimationType::Take_a, "take_a", Round},
    {AnimationType::Take_b, "take_b", Round},
    {AnimationType::Take_c, "take_c", Round},
    {AnimationType::Attack, "attack"},
    {AnimationType::Attack2, "attack2"},
    {AnimationType::Open, "open", Round},
    {AnimationType::Slip, "slip", Once},
    {AnimationType::Slip2, "slip2", Round},
    {AnimationType::Jump, "jump", Once},
    {AnimationType::Work1, "work1", Once},
    {AnimationType::Work2, "work2", Once},
    {AnimationType::Work3, "work3", Once},
    {AnimationType::Hit, "hit", Once},
    {AnimationType::EatTtq, "eat ttq", Round},
    {AnimationType::Frozen, "Frozen", Once},
    {AnimationType::Guitar, "Play_guitar"},
    {AnimationType::PlayDrum, "play_drum"},
    {AnimationType::Take_sofa, "Take_sofa"},
    {AnimationType::eatBanana, "eat _banana"},
    {AnimationType::throwBanana, "throw_banana"},
    {AnimationType::LiftUp, "lift_up", Once},
    {AnimationType::LiftUp2, "lift_up2", Once},
    {AnimationType::LiftIdle, "lift_idle", Round},
    {AnimationType::Bundle, "bundle", Once},
    {AnimationType::Kick, "kick", Once},
    {AnimationType::Shoot1, "Shot_1", Once},
    {AnimationType::Shoot2, "Shot_2", Once},
    {AnimationType::Shoot3, "Shot_3", Once},
    {AnimationType::Dunk, "Slam_dunk", Once},
    {AnimationType::Skill, "skill", Once},
    {AnimationType::Sing_Song, "sing_song"},
    {AnimationType::Attract, "attract"},
    {AnimationType::Idle_Attract, "idle_attract"},
    {AnimationType::EatSushi1, "eat_suxi"},
    {AnimationType::EatSushi2, "eat_suxi2"},
    {AnimationType::EatSushi3, "eat_suxi3"},
    {AnimationType::Death_Eat, "death_eat"},
    {AnimationType::Miehuo, "miehuo"},
    {AnimationType::Drink_Coffee, "drink_coffee"},
    {AnimationType::Anger, "anger"},
    {AnimationType::Sleeping, "sleeping"},
    {AnimationType::Throw, "throw"},
    {AnimationType::Throw_Coins, "throw_coins"},
    {AnimationType::Dancing1, "dancing1"},
    {AnimationType::Dancing2, "dancing2"},
    {AnimationType::Lift, "lift"},
    {AnimationType::Death_Attack, "death_attack"},
    {AnimationType::Drink_Liqueur, "drink_liqueur"},
    {AnimationType::Drink_Liqueur2, "drink_liqueur2"},
    {AnimationType::Walk_Sleeping, "walk_sleeping"},
    {AnimationType::ShiZhong, "shizhong"},
    {AnimationType::Hold_on, "Hold_on"},
    {AnimationType::Umbrella, "umbrella"},
    {AnimationType::Skill3, "skill3"},
    {AnimationType::Hang_on, "Hang_on"},
    {AnimationType::Idle1, "idle1"},
    {AnimationType::Dancing, "dancing"},
    {AnimationType::Taking1, "taking1"},
    {AnimationType::Taking2, "taking2"},
    {AnimationType::Taking3, "taking3"},
    {AnimationType::Taking4, "taking4"},
    {AnimationType::Take_Key, "take_key"},
    {AnimationType::Idle_key, "idle_key"},
    {AnimationType::Run_key, "run_key"},
};

struct FaceClip {
  FaceType type;
  const char* name;
};

/// In the order of FaceType. Those without a name show nothing.
constexpr FaceClip faceClips[] = {
    {FaceType::Null, ""},
    {FaceType::dui, "dui"},
    {FaceType::shengqi, "shengqi"},
    {FaceType::shit, "shit"},
    {FaceType::tanhao, "tanhao"},
    {FaceType::wenhao, "wenhao"},
    {FaceType::xin, "xin"},
    {FaceType::Smile, "smile"},
    {FaceType::cash, "cash"},
    {FaceType::cofcodnz, "cofcodnz"},
    {FaceType::reddnz, "reddnz"},
    {FaceType::gun, "gun"},
    {FaceType::Not_shown, "Not_shown"},
    {FaceType::TakeSofa, ""},
    {FaceType::Milk, "milk"},
    {FaceType::Popcorn, "popcorn"},
    {FaceType::Popcorn2, "popcorn2"},
    {FaceType::Burger, "burger"},
    {FaceType::Biscuit, "binggan"},
    {FaceType::fanzao, "fanzao"},
    {FaceType::saoba, "saoba"},
    {FaceType::bijini, "bijini"},
};

/// Whether each row stands where its type finds it.
template <class Row, size_t count>
constexpr bool IsInOrder(const Row (&rows)[count]) {
  // A type is its own row number: were Idle2 put first, row 0 would hold type 1 and the check
  // would fail.
  for (size_t i = 0; i < count; ++i)
    if (static_cast<size_t>(rows[i].type) != i) return false;
  return true;
}
// Rows missing at the end would still leave the others in order, so the last one is named too.
static_assert(IsInOrder(bodyClips) && bodyClips[std::size(bodyClips) - 1].type == AnimationType::Run_key);
static_assert(IsInOrder(faceClips) && faceClips[std::size(faceClips) - 1].type == FaceType::bijini);

bool IsIdle(const Ref<Skeleton>& spine) {
  const Ref<ClipEntry> entry = spine->Current();
  return entry && entry->clip.find("idle") != std::string::npos;
}

bool IsLookingUp(const Ref<Skeleton>& spine) {
  const Ref<ClipEntry> entry = spine->Current();
  return entry && entry->clip == "lookup";
}

// Gives null for a type beyond the table, and for a negative one, which turns into a huge number.
const BodyClip* ClipOf(AnimationType type) {
  const auto number = static_cast<size_t>(type);
  return number < std::size(bodyClips) ? &bodyClips[number] : nullptr;
}

std::string RigOf(PeopleType type) {
  const std::string name = Join("npc", static_cast<int>(type));
  return "Spine/" + name + "/" + name + "_SkeletonData";
}

// These clips may break into a flight. The last two are named apart, as they lack the word death.
bool IsDeath(std::string_view clip) {
  return clip.find("death") != std::string_view::npos || clip == "fall" || clip == "Frozen";
}
}  // namespace

// Returns how many seconds of the clip are left. With a length of 2 and a time of 3, the clip
// stands at 1 and 1 second is left. A length of 0 must not reach fmod, which would give no number.
float Stagger(ClipEntry& entry, float time) {
  if (entry.length <= 0) return 0;
  entry.time = std::fmod(time < 0 ? Random::Range(0, 3.5f) : time, entry.length);
  return entry.length - entry.time;
}

// -- Coming to be

void People::Created() {
  if (moveType == MoveType::MoveLoop)
    mover.isMove = true;  // arrives in the first frame, and goes on from there
  // A rig named here comes first, then the one the spine already has, and only then that of
  // peopleType.
  if (!rig.empty()) peopleSpine->SetRig(rig);
  if (peopleSpine->RigPath().empty()) peopleSpine->SetRig(RigOf(peopleType));
  if (!peopleSpine->Current()) Play(IdleType, true);
  if (isUseGravity) InitGravity();
  // Contacts of the trigger child come in through Struck, which sorts them by tag.
  peopleTriggerEvent->Add<OnTriggerEnterEventChild>()->InitEnter({this, &People::Struck});
  ChangeScale();
  After(0.1f, &People::InitIdle);
  After(0.5f, &People::InitPeopleOut);
}

void People::InitPeopleOut() {
  if (outSideGame) return;
  if (const Ref<ActionBase> level = Level()) level->AddPeople(*this);
}

Ref<ActionBase> People::Level() {
  const Ref<ActionMgr> manager = Hub().m_GameMgr->m_ActionMgr;
  return manager ? manager->m_ActionBase : none;
}

void People::SetUseGravity(bool use) {
  isUseGravity = use;
  InitGravity();
}

void People::InitGravity() {
  peopleCollider = moveRoot;
  moveRoot->Get<CapsuleCollider>()->SetEnabled(true);
}

void People::ChangePeople(PeopleType type) {
  peopleType = type;
  ChangePeople();
}

void People::ChangePeople() {
  peopleSpine->SetRig(RigOf(peopleType));
  peopleSpine->Play("idle", true);
}

void People::SetScaleX(bool toTheRight) {
  scaleX = toTheRight;
  const Vec2 scale{toTheRight ? -1.0f : 1.0f, 1};
  if (isUseSpineScale) {
    peopleSpine->node.SetScale(scale);
    // Only the spine's node is mirrored in this branch, so the blood changes sides by its own
    // position.
    blood->SetLocalPosition({65.99928f * scale.x, 0});
  } else {
    moveRoot->SetScale(scale);
  }
}

// -- Doing

void People::Play(AnimationType type, bool isLoop) {
  const BodyClip* clip = ClipOf(type);
  // The other Play asks for isDeath again, but ShowBlood comes before it, and a dead figure is not
  // to bleed anew.
  if (isDeath || !clip) return;
  if (clip->bleeds) ShowBlood();
  Play(clip->name, clip->loop == Asked ? isLoop : clip->loop == Round);
}

void People::Play(std::string_view clip, bool isLoop) {
  // In a flight other clips are turned away, so that the figure goes on running. SetOut and Arrive
  // speak to the spine directly and are not held up by this.
  if (isDeath || (flight && !IsDeath(clip))) return;
  peopleSpine->speed = 1;
  peopleSpine->Play(clip, isLoop);
}

void People::Startle() {
  PlayFace(FaceType::tanhao);
  Play(AnimationType::Startle);
}

void People::LookUp(FaceType face) {
  PlayFace(face);
  // The face does not depend on this; the clip is only for one who stands idle or is looking up
  // already.
  if (mover.isMove || mover.isMoveLocal || !(IsIdle(peopleSpine) || IsLookingUp(peopleSpine))) return;
  Play(AnimationType::LookUp);
  // A second call within the second starts the time anew, instead of being cut short by the timer
  // of the first.
  Cancel(&People::EndLookUp);
  After(1, &People::EndLookUp);
}

void People::EndLookUp() {
  // Another clip may have begun in the meantime, and that one stays.
  if (IsLookingUp(peopleSpine)) Play(IdleType, spaceTime <= 0);
}

void People::PlayFace(FaceType type) {
  if (isDeath || type == FaceType::Null) return;
  const auto number = static_cast<size_t>(type);
  // The range is tested first, so the table is not read past its end. TakeSofa is in the table but
  // has no clip name, so it throws as well.
  if (number >= std::size(faceClips) || !*faceClips[number].name)
    throw std::out_of_range(Join("faceType ", number, " has no face"));
  peopleFace->speed = 1;
  peopleFace->Play(faceClips[number].name);
}

void People::PlayStop() {
  isStopIdle = true;
  Gutil::ClearSpineLerp(peopleSpine);
}

void People::AniPlay(const std::string& clip) { peopleAni->Play(clip); }

// -- Idling

void People::InitIdle() {
  const float left = IsIdling() ? Stagger(*peopleSpine->Current(), TrackTime) : 0;
  // With a pause between the clips, the present one has to end rather than go round.
  if (IsIdling()) peopleSpine->Current()->isLooped &= spaceTime <= 0;
  // The first change waits for the rest of the staggered clip: with waitTime 0.5, 1 second left
  // and spaceTime 2, it comes after 3.5.
  After(waitTime + left + spaceTime, &People::PlayIdle);
}

/// An idle clip that the level has set going round, with a key in the hand or in the water, is left alone.
bool People::IsIdling() const {
  const Ref<ClipEntry> entry = peopleSpine->Current();
  if (!entry || isStopIdle || isDeath) return false;
  // A looping idle_key fails all three tests unless it is the IdleType; played once, it passes the
  // last and gives way. IdleType has to lie within the table, since ClipOf gives null beyond it.
  return entry->clip == ClipOf(IdleType)->name || entry->clip == "idle" ||
         (IsIdle(peopleSpine) && !entry->isLooped);
}

void People::PlayIdle() {
  if (IsIdling()) Play(IdleType, spaceTime <= 0);
  // The timer is set again whether or not a clip was played, so the idling picks up after a walk
  // without a call. A clip of 1.5 seconds and a spaceTime of 2 make a round of 3.5.
  After(peopleSpine->Length(ClipOf(IdleType)->name) + spaceTime, &People::PlayIdle);
}

// -- Going

void People::InitMove(Vec3 to, float moveSpeed, Callback<> callBack) {
  // Asked before anything is stored, so a refused move leaves the callbacks of the present one
  // alone.
  if (!TakesMoves()) return;
  this->callBack = std::move(callBack);
  SetOut(to, moveSpeed, "walk2", false);
}

void People::InitMove(Vec3 to, float moveSpeed, const std::string& ani, const std::string& endAni,
                      Callback<> callBack) {
  if (!TakesMoves()) return;
  this->callBack = std::move(callBack);
  this->endAni = endAni;
  moveCallBack = {};
  SetOut(to, moveSpeed, ani, false);
}

void People::InitMove(Vec3 to, float moveSpeed, const std::string& ani, const std::string& endAni,
                      Payload param, Callback<const Payload&> callBack) {
  if (!TakesMoves()) return;
  moveCallBack = std::move(callBack);
  this->param = std::move(param);
  this->endAni = endAni;
  // Arrive calls both kinds after a walk in the world, so the one not in use is emptied.
  this->callBack = {};
  SetOut(to, moveSpeed, ani, false);
}

void People::InitMoveLocal(Vec3 to, float moveSpeed, const std::string& ani, const std::string& endAni,
                           Callback<> callBack) {
  if (!TakesMoves()) return;
  this->callBack = std::move(callBack);
  this->endAni = endAni;
  SetOut(to, moveSpeed, ani, true);
}

void People::SetOut(Vec3 to, float moveSpeed, const std::string& ani, bool isLocal) {
  if (isLocal) {
    mover.GoLocal(*moveRoot, to, moveSpeed, AspectFactor());
  } else {
    mover.Go(*moveRoot, to, moveSpeed, AspectFactor());
  }
  Log(node.Name(), " goes ", Distance(mover.beginPos, mover.endPos));
  // The mover has filled beginPos and endPos by now. Equal x counts as going right.
  SetScaleX(mover.endPos.x >= mover.beginPos.x);
  peopleSpine->speed = 1;
  // Straight to the spine, since Play would refuse a running clip in a flight.
  peopleSpine->Play(ani, true);
}

void People::EveryFrame() {
  switch (mover.Step(*moveRoot)) {
    case Mover::Arrival::World:
      return Arrive(false);
    case Mover::Arrival::Local:
      return Arrive(true);
    case Mover::Arrival::None:
      return;
  }
}

void People::Arrive(bool isLocal) {
  // An arrival can still come after death, as Death by itself halts the mover only in a flight;
  // the clip of death then stays.
  if (!isDeath) peopleSpine->Play(endAni.empty() ? "idle" : endAni, endAni.empty() || isLoop);
  // A flight has its own callback, so those of an earlier walk are not called.
  if (flight) return MoveOutEnd();
  // Asked for before the callbacks run, so a Stop called in one of them still cancels it.
  if (!isLocal && moveType == MoveType::MoveLoop && !isStop) After(loopWaitTime, &People::MoveLoop);
  callBack();
  if (!isLocal) moveCallBack(param);
}

void People::MoveLoop() {
  constexpr float strollSpeed = 5;
  // The timer may run out after a Death that did not go through Stop.
  if (isDeath) return;
  mover.Go(*moveRoot, loopPoints.at(++index % 2)->Position(), strollSpeed);
  endAni = idleName;
  peopleSpine->Play(moveName, true);
  SetScaleX(mover.endPos.x >= mover.beginPos.x);
}

void People::Stop() {
  // A flight is not broken off by a plain Stop, only by EndFlight.
  if (flight) return;
  mover.Halt();
  Cancel(&People::MoveLoop);
  isStop = true;
}

void People::StartMoveLoop() {
  if (!TakesMoves()) return;
  callBack = {};
  moveCallBack = {};
  moveType = MoveType::MoveLoop;
  mover.isMove = true;
  mover.timer = 2;
}

bool People::IsNear(Ref<Node> place, float units) const {
  // Depth does not count. At a WorldUnit of 0.01, 200 units are a distance of 2, and exactly that
  // far is still near.
  return Distance(Vec2(moveRoot->Position()), Vec2(place->Position())) <= units * Canvas::WorldUnit();
}

bool People::IsInPicture() const {
  constexpr float half = 50;
  // Only x counts, measured from 0 as the middle of the picture. On a screen 1000 wide the figure
  // may stand at 550, as half adds 50 beyond the edge.
  return std::abs(moveRoot->Position().x) <= (Canvas::ScreenSize().x / 2 + half) * Canvas::WorldUnit();
}

// -- Fleeing

Callback<> People::Loss() { return {Level().Get(), &ActionBase::Failed}; }

// Tells flights apart by their callback: one that ends in the level's Failed is an escape, a
// MoveOut with another callback is not.
bool People::IsEscaping() const { return flight && flight->callBack == Loss(); }

void People::Flee(Ref<Node> point, float delay, float moveSpeed) { Flee(point, delay, moveSpeed, Loss()); }

void People::Flee(Ref<Node> point, float delay, float moveSpeed, Callback<> callBack) {
  BeginFlight({point, moveSpeed, "run2", "", std::move(callBack)}, delay);
}

void People::MoveOut(Ref<Node> point, Callback<> callBack, const std::string& beginAni,
                     const std::string& endAni) {
  constexpr float delay = 1.5f, moveSpeed = 10;
  BeginFlight({point, moveSpeed, beginAni, endAni, std::move(callBack)}, delay);
}

void People::BeginFlight(Flight next, float delay) {
  if (!TakesMoves()) return;
  Stop();
  // This and the Stop before it come while flight is not yet set, or both Play and Stop would
  // refuse.
  if (delay > 0) Startle();
  flight = std::move(next);
  if (delay > 0) return After(delay, &People::BeginMoveOut);
  BeginMoveOut();
}

// Needs flight to be set; EndFlight cancels the waiting call when it clears it.
void People::BeginMoveOut() {
  endAni = flight->endAni;
  SetOut(flight->point->Position(), flight->moveSpeed, flight->beginAni, false);
}

void People::MoveOutEnd() {
  // Copied, because the reset destroys the original. The call comes after the reset, so that it
  // may stop the figure or play a clip.
  const Callback<> arrived = flight->callBack;
  flight.reset();
  arrived();
  // If the game is lost once the callback has run, the figure is out of reach: Die, Collapse and
  // Death then do nothing.
  hasEscaped = Hub().m_GameMgr->GetGameState() == GameState::Faild;
}

void People::EndFlight() {
  if (!flight) return;
  // Cleared before Stop, which would otherwise refuse.
  flight.reset();
  Cancel(&People::BeginMoveOut);
  Stop();
}

// -- Falling

void People::Fall(Vec2 force) {
  // Both are needed: EndFlight does nothing without a flight, and Stop does nothing during one.
  EndFlight();
  Stop();
  SetUseGravity(true);
  const Ref<Body> body = moveRoot->Get<Body>();
  body->Release();
  body->AddForce(force);
}

void People::Land() {
  moveRoot->Get<Body>()->Hold();
  StandUp();
}

/// The feet go to the lowest point of the capsule, under its middle.
void People::StandUp() {
  const Vec2 size = moveRoot->Size();
  const float turn = moveRoot->LocalRotation() * degreesToRadians;
  const Vec2 up{-std::sin(turn), std::cos(turn)};
  // From the middle to the lowest point: the radius, plus what half the straight part reaches down
  // at this turn. The sign of up.y is dropped, so it also holds upside down.
  const float depth = size.x / 2 + std::abs(up.y) * (size.y - size.x) / 2;
  // First to the middle, half the height along up, then straight down by depth. A capsule 60 by
  // 200 that stands upright has a depth of 30 + 70 = 100 and does not move; turned by 90 degrees
  // its depth is 30, and the feet go by (-100, -30).
  moveRoot->SetLocalPosition(moveRoot->LocalPosition() + Vec3(up * (size.y / 2) - Vec2{0, depth}));
  moveRoot->SetLocalRotation(0);
}

// -- Dying

void People::Die(AnimationType how) {
  if (isDeath || hasEscaped) return;
  EndFlight();
  Stop();
  Play(how);
  Death();
}

void People::Collapse(std::string_view clip) {
  if (isDeath || hasEscaped) return;
  EndFlight();
  Stop();
  // Shows no blood, even for a clip marked so in the table, because only the Play by type does
  // that.
  Play(clip);
  Death();
}

void People::Death() {
  // An escaped figure does not even get isDeath. Otherwise the exchange lets one call through, so
  // KillNum rises once for a figure.
  if (hasEscaped || std::exchange(isDeath, true)) return;
  EndFlight();
  LieDown();
  if (peopleFace) peopleFace->node.SetActive(false);
  if (const Ref<ActionBase> level = Level()) level->SetKillNum(level->KillNum() + 1);
  Raise(EventName::Soul, Ref<Node>(peopleSpine->node));
  DeathSound();
}

/// The clips of death lay the figure down by themselves. What is left of its collider is low, and no wider
/// than before, so that it still falls through the same holes.
void People::LieDown() {
  constexpr float height = 60;
  if (const Ref<Body> body = moveRoot->Get<Body>(); body->canTurn) {
    body->canTurn = false;
    body->spin = 0;
    // It reckons with the full height, so it comes before SetSize cuts that to 60.
    StandUp();
  }
  moveRoot->SetSize({moveRoot->Size().x, height});
  // With the trigger child off, a dead figure is to get no more contacts through Struck.
  peopleTriggerEvent->SetActive(false);
  moveRoot->Get<InputItem>()->SetEnabled(false);
}

void People::DeathSound() const {
  constexpr int women[] = {3, 9, 11, 12, 14, 16, 20, 34, 39}, mute = 43;
  const int type = static_cast<int>(peopleType);
  // Type 9 leads to PlayerGirl, 43 to no sound, and 10, which is in neither constant, to
  // PlayerBoy.
  if (std::ranges::find(women, type) != std::end(women)) {
    Hub().m_MusicMgr->PlayerGirl();
  } else if (type != mute) {
    Hub().m_MusicMgr->PlayerBoy();
  }
}

// -- Being touched

void People::Struck(Collider& other, Node& relay) {
  // With a tag in both lists, the level hears of the hit before the death.
  if (std::ranges::count(hitBy, other.node.tag)) OnTriggerEnterEvent2D(other, relay);
  if (std::ranges::count(killedBy, other.node.tag)) Die(deathType);
}

void People::OnTriggerEnterEvent2D(Collider& other, Node&) {
  Log("OnTriggerEnterEvent2D");
  // The level gets this figure's own node, not that of the relay.
  if (const Ref<ActionBase> level = Level()) level->OnTriggerEnterEvent(other, node);
}

void People::OnColliderEnterEvent2D(Collider& other, Node&) {
  Log("OnColliderEnterEvent2D");
  if (const Ref<ActionBase> level = Level()) level->OnColliderEnterEvent(other, node);
}

// -- Companions

void PeopleFace::PlayFace() {
  const Ref<Skeleton> body = node.GetBelow<Skeleton>();
  const Ref<ClipEntry> entry = body ? body->Current() : none;
  if (entry && entry->clip.find("death") != std::string::npos) return;
  constexpr FaceType faces[] = {FaceType::dui,    FaceType::shengqi, FaceType::shit,  FaceType::tanhao,
                                FaceType::wenhao, FaceType::xin,     FaceType::bijini};
  if (std::ranges::find(faces, faceType) == std::end(faces)) return;
  faceSpine->speed = 1;
  // The name of the type serves as the clip here. For the seven types above the two agree in
  // faceClips, while Biscuit, for one, has the clip binggan.
  faceSpine->Play(NameOf(faceType));
}
