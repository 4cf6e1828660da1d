/*
 * Runs a figure of a level: its clips and faces, its idling, its walks and its death. Created sees
 * to the rig and sets two timers, one that starts the idling and one that reports the figure to
 * the level. The InitMove versions store their callbacks and meet in SetOut; from then on
 * EveryFrame steps the mover, and Arrive plays the end clip and calls back. Die stops the figure
 * and plays its clip before Death sets isDeath, which refuses later clips, faces and new moves.
 * Two small companions play a face by type and keep a skeleton idling.
 */
#include "levelkit/people.h"

#include "core/gutil.h"
#include "core/music_mgr.h"
#include "core/singleton.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "levelkit/action_base.h"
#include "levelkit/action_mgr.h"
#include "levelkit/game_mgr.h"

COMPONENT(People)
    .Offers("OnTriggerEnterEvent2D", &People::OnTriggerEnterEvent2D)
    .Offers("OnColliderEnterEvent2D", &People::OnColliderEnterEvent2D)
    .Offers("AniPlay", &People::AniPlay);
COMPONENT(PeopleFace);
COMPONENT(RandomIdle);

namespace {
/// How a clip goes on: once, round and round, or as the caller says.
enum Loop { Once, Round, Asked };
// A clip marked Once or Round overrides the caller's isLoop; Asked passes it on.
struct BodyClip {
  const char* name;
  Loop loop = Asked;
  bool bleeds = false;
};

/// By AnimationType.
constexpr BodyClip bodyClips[] = {{"idle"},
                                  {"idle2"},
                                  {"idle_water"},
                                  {"idle_work"},
                                  {"idle_qiqiu"},
                                  {"death", Asked, true},
                                  {"death2", Once, true},
                                  {"death3", Once, true},
                                  {"death_swim"},
                                  {"electr_death"},
                                  {"death_car"},
                                  {"death_sofa"},
                                  {"walk1", Round},
                                  {"walk2", Round},
                                  {"run", Round},
                                  {"run2", Round},
                                  {"run_zhen_a", Round},
                                  {"run_zhen_a", Round},
                                  {"run_zhen_a", Round},
                                  {"startle"},
                                  {"scare1"},
                                  {"drink", Once},
                                  {"eat burger", Once},
                                  {"fall", Once},
                                  {"swim", Round},
                                  {"flying", Round},
                                  {"lookup", Once},
                                  {"Take off the mask", Once},
                                  {"take_a", Round},
                                  {"take_b", Round},
                                  {"take_c", Round},
                                  {"attack"},
                                  {"attack2"},
                                  {"open", Round},
                                  {"slip", Once},
                                  {"slip2", Round},
                                  {"jump", Once},
                                  {"work1", Once},
                                  {"work2", Once},
                                  {"work3", Once},
                                  {"hit", Once},
                                  {"eat ttq", Round},
                                  {"Frozen", Once},
                                  {"Play_guitar"},
                                  {"play_drum"},
                                  {"Take_sofa"},
                                  {"eat _banana"},
                                  {"throw_banana"},
                                  {"lift_up", Once},
                                  {"lift_up2", Once},
                                  {"lift_idle", Round},
                                  {"bundle", Once},
                                  {"kick", Once},
                                  {"Shot_1", Once},
                                  {"Shot_2", Once},
                                  {"Shot_3", Once},
                                  {"Slam_dunk", Once},
                                  {"skill", Once},
                                  {"sing_song"},
                                  {"attract"},
                                  {"idle_attract"},
                                  {"eat_suxi"},
                                  {"eat_suxi2"},
                                  {"eat_suxi3"},
                                  {"death_eat"},
                                  {"miehuo"},
                                  {"drink_coffee"},
                                  {"anger"},
                                  {"sleeping"},
                                  {"throw"},
                                  {"throw_coins"},
                                  {"dancing1"},
                                  {"dancing2"},
                                  {"lift"},
                                  {"death_attack"},
                                  {"drink_liqueur"},
                                  {"drink_liqueur2"},
                                  {"walk_sleeping"},
                                  {"shizhong"},
                                  {"Hold_on"},
                                  {"umbrella"},
                                  {"skill3"},
                                  {"Hang_on"},
                                  {"idle1"},
                                  {"dancing"},
                                  {"taking1"},
                                  {"taking2"},
                                  {"taking3"},
                                  {"taking4"},
                                  {"take_key"},
                                  {"idle_key"},
                                  {"run_key"}};
// Play takes the number of a type as its row, so a new row has to go where its type stands, and
// the count here goes up with it.
static_assert(std::size(bodyClips) == 92);

/// By FaceType. Those without one show nothing.
constexpr const char* faceClips[] = {"",          "dui",    "shengqi", "shit",     "tanhao",   "wenhao",
                                     "xin",       "smile",  "cash",    "cofcodnz", "reddnz",   "gun",
                                     "Not_shown", "",       "milk",    "popcorn",  "popcorn2", "burger",
                                     "binggan",   "fanzao", "saoba",   "bijini"};

// A part of the name is enough: idle_work and lift_idle count as idle. A spine with no clip does
// not.
bool IsIdle(const Ref<Skeleton>& spine) {
  const Ref<ClipEntry> entry = spine->Current();
  return entry && entry->clip.find("idle") != std::string::npos;
}

/// Puts a clip somewhere into its first 3.5 seconds, so that a crowd does not breathe as one.
void Stagger(ClipEntry& entry, float time) { entry.time = time < 0 ? Random::Range(0, 3.5f) : time; }
}  // namespace

// -- Coming to be

void People::Created() {
  if (moveType == MoveType::MoveLoop)
    mover.isMove = true;  // arrives in the first frame, and goes on from there
  // A spine that brings its own rig keeps it, whatever peopleType says.
  if (peopleSpine->RigPath().empty()) ChangePeople();
  if (isUseGravity) InitGravity();
  ChangeScale();
  After(0.1f, &People::InitIdle);
  After(0.5f, &People::InitPeopleOut);
}

void People::InitPeopleOut() {
  if (outSideGame) return;
  if (const Ref<ActionBase> level = Level()) level->AddPeople(*this);
}

// The result is none while there is no manager, so the callers test it before use.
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

// Type 9 loads Spine/npc9/npc9_SkeletonData. The new rig starts in its looping idle clip.
void People::ChangePeople() {
  const std::string name = Join("npc", static_cast<int>(peopleType));
  peopleSpine->SetRig("Spine/" + name + "/" + name + "_SkeletonData");
  peopleSpine->Play("idle", true);
}

void People::SetScaleX(bool toTheRight) {
  scaleX = toTheRight;
  const Vec2 scale{toTheRight ? -1.0f : 1.0f, 1};
  if (isUseSpineScale) {
    peopleSpine->node.SetScale(scale);
    // Only the spine's node is mirrored in this branch, so the blood changes sides by its own
    // position: x is -65.99928 when the figure looks right.
    blood->SetLocalPosition({65.99928f * scale.x, 0});
  } else {
    moveRoot->SetScale(scale);
  }
}

// -- Doing

void People::Play(AnimationType type, bool isLoop) {
  if (isDeath) return;
  peopleSpine->speed = 1;
  const auto number = static_cast<size_t>(type);
  // A negative type turns into a huge number in the cast and is refused here as well.
  if (number >= std::size(bodyClips)) return;
  const BodyClip& clip = bodyClips[number];
  if (clip.bleeds) ShowBlood();
  // Death2 is marked Once and ends whatever isLoop says, while Death is Asked and follows isLoop.
  peopleSpine->Play(clip.name, clip.loop == Asked ? isLoop : clip.loop == Round);
}

void People::PlayFace(FaceType type) {
  if (isDeath || type == FaceType::Null) return;
  const auto number = static_cast<size_t>(type);
  // The range is tested first, so the table is not read past its end. Null has returned before
  // this, but another type with an empty name, such as number 13, throws.
  if (number >= std::size(faceClips) || !*faceClips[number])
    throw std::out_of_range(Join("faceType ", number, " has no face"));
  peopleFace->speed = 1;
  peopleFace->Play(faceClips[number]);
}

void People::PlayStop() {
  isStopIdle = true;
  Gutil::ClearSpineLerp(peopleSpine);
}

void People::AniPlay(const std::string& clip) { peopleAni->Play(clip); }

// -- Idling

void People::InitIdle() {
  if (!peopleSpine->Current()) Play(IdleType);
  const Ref<ClipEntry> entry = peopleSpine->Current();
  if (!entry) return;
  // A TrackTime of 0 or more is taken as it is; a negative one asks for a random place.
  Stagger(*entry, TrackTime);
  if (waitTime <= 0) {
    WaitTime();
  } else {
    After(waitTime, &People::WaitTime);
  }
}

void People::WaitTime() {
  const Ref<ClipEntry> entry = peopleSpine->Current();
  Every(0, spaceTime + (entry ? entry->end - entry->start : 1), &People::PlayIdle);
}

// Only an idle clip is replaced, so a walk or an act that is playing runs on.
void People::PlayIdle() {
  if (!isStopIdle && IsIdle(peopleSpine)) Play(IdleType);
}

// -- Going

void People::InitMove(Vec3 to, float moveSpeed, Callback<> callBack) {
  // A dead figure returns before anything is stored, and the new callback is dropped.
  if (isDeath) return;
  this->callBack = std::move(callBack);
  SetOut(to, moveSpeed, "walk2", false);
}

void People::InitMove(Vec3 to, float moveSpeed, const std::string& ani, const std::string& endAni,
                      Callback<> callBack) {
  if (isDeath) return;
  this->callBack = std::move(callBack);
  this->endAni = endAni;
  moveCallBack = {};
  SetOut(to, moveSpeed, ani, false);
}

void People::InitMove(Vec3 to, float moveSpeed, const std::string& ani, const std::string& endAni,
                      Payload param, Callback<const Payload&> callBack) {
  if (isDeath) return;
  moveCallBack = std::move(callBack);
  this->param = std::move(param);
  this->endAni = endAni;
  // Arrive calls both kinds of callback after a move in the world, so the one not in use is
  // emptied; otherwise that of an earlier move would be called again.
  this->callBack = {};
  SetOut(to, moveSpeed, ani, false);
}

// The field moveCallBack stays as it was, since Arrive does not call it after a local move.
void People::InitMoveLocal(Vec3 to, float moveSpeed, const std::string& ani, const std::string& endAni,
                           Callback<> callBack) {
  if (isDeath) return;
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
  // The mover has to be set before this, since the direction comes from its beginPos and endPos. A
  // move straight up or down counts as going right.
  SetScaleX(mover.endPos.x >= mover.beginPos.x);
  peopleSpine->speed = 1;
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
  if (endAni.empty()) {
    peopleSpine->Play("idle", true);
  } else {
    peopleSpine->Play(endAni, isLoop);
  }
  // The next round is asked for before the callbacks run, so a Stop called in one of them still
  // cancels it.
  if (!isLocal && moveType == MoveType::MoveLoop && !isStop) After(loopWaitTime, &People::MoveLoop);
  // Both callbacks can be empty, as after StartMoveLoop, so this relies on an empty one doing
  // nothing when called.
  callBack();
  if (!isLocal) moveCallBack(param);
}

void People::MoveLoop() {
  constexpr float strollSpeed = 5;
  // The two points take turns: from index 0 it goes to point 1, then to point 0. If loopPoints
  // lacks the entry, at() throws.
  mover.Go(*moveRoot, loopPoints.at(++index % 2)->Position(), strollSpeed);
  endAni = idleName;
  peopleSpine->Play(moveName, true);
  SetScaleX(mover.endPos.x >= mover.beginPos.x);
}

// Halting the mover is not enough: a round may be waiting in its timer, and isStop keeps Arrive
// from asking for another.
void People::Stop() {
  mover.Halt();
  Cancel(&People::MoveLoop);
  isStop = true;
}

void People::StartMoveLoop() {
  // Emptied because each arrival of the stroll in the world would call them again.
  callBack = {};
  moveCallBack = {};
  moveType = MoveType::MoveLoop;
  mover.isMove = true;
  mover.timer = 2;
}

// What the flight needs is kept in fields during the 1.5 seconds of fright, since BeginMoveOut
// takes no arguments.
void People::MoveOut(Ref<Node> point, Callback<> callBack, const std::string& beginAni,
                     const std::string& endAni) {
  if (isDeath) return;
  moveOutPoint = point;
  moveOutCallBack = std::move(callBack);
  this->beginAni = beginAni;
  this->endAni = endAni;
  PlayFace(FaceType::tanhao);
  Play(AnimationType::Startle);
  After(1.5f, &People::BeginMoveOut);
}

void People::BeginMoveOut() {
  constexpr float flightSpeed = 10;
  // This goes through InitMove, so a figure that died while startled stays where it is. The field
  // endAni is handed in as a reference to itself and then assigned, which a string allows.
  InitMove(moveOutPoint->Position(), flightSpeed, beginAni, endAni, {this, &People::MoveOutEnd});
}

// -- Dying

void People::Die(AnimationType how) {
  if (isDeath) return;
  Stop();
  // Play refuses once isDeath is set, so the clip has to start before Death.
  Play(how);
  Death();
}

void People::Death() {
  // The exchange lets only the first call through, so a figure adds one to KillNum and raises one
  // Soul, with or without Die.
  if (std::exchange(isDeath, true)) return;
  if (const Ref<ActionBase> level = Level()) level->SetKillNum(level->KillNum() + 1);
  Raise(EventName::Soul, Ref<Node>(peopleSpine->node));
  DeathSound();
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

void People::OnTriggerEnterEvent2D(Collider& other, Node&) {
  // The level gets this figure's own node, not the one that came with the event.
  if (const Ref<ActionBase> level = Level()) level->OnTriggerEnterEvent(other, node);
}

void People::OnColliderEnterEvent2D(Collider& other, Node&) {
  if (const Ref<ActionBase> level = Level()) level->OnColliderEnterEvent(other, node);
}

// -- Companions

void PeopleFace::PlayFace() {
  const Ref<Skeleton> body = node.GetBelow<Skeleton>();
  const Ref<ClipEntry> entry = body ? body->Current() : none;
  if (entry && entry->clip.find("death") != std::string::npos) return;
  constexpr FaceType faces[] = {FaceType::dui,    FaceType::shengqi, FaceType::shit,  FaceType::tanhao,
                                FaceType::wenhao, FaceType::xin,     FaceType::bijini};
  // Types outside this list are passed over without an error, unlike in People::PlayFace.
  if (std::ranges::find(faces, faceType) == std::end(faces)) return;
  faceSpine->speed = 1;
  faceSpine->Play(NameOf(faceType));
}

void RandomIdle::FirstFrame() {
  const Ref<Skeleton> spine = node.Get<Skeleton>();
  // With npc as part of the ending, npc19 does not pass for npc9.
  const bool isSwimmer =
      spine->RigPath().ends_with("npc9_SkeletonData") || spine->RigPath().ends_with("npc10_SkeletonData");
  // Stagger needs a clip to shift, so one is started if there is none.
  if (!spine->Current()) spine->Play(isSwimmer ? "idle_water" : "idle", true);
  Stagger(*spine->Current(), TrackTime);
  if (waitTime <= 0) {
    WaitTime();
  } else {
    After(waitTime, &RandomIdle::WaitTime);
  }
}

void RandomIdle::WaitTime() {
  const Ref<ClipEntry> entry = node.Get<Skeleton>()->Current();
  Every(0, spaceTime + (entry ? entry->end - entry->start : 1), &RandomIdle::PlayIdle);
}

void RandomIdle::PlayIdle() {
  const Ref<Skeleton> spine = node.Get<Skeleton>();
  // Swimmers stay in the water clip; any other idle clip, idle_work for one, gives way to idle.
  if (IsIdle(spine)) spine->Play(spine->Current()->clip == "idle_water" ? "idle_water" : "idle");
}
