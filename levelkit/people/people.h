#pragma once

#include <optional>

#include "core/event_mgr.h"
#include "core/named_enum.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"
#include "levelkit/props/mover.h"

class ActionBase;
class Collider;

/// What a body can do; people.cpp tells which clip shows it.
NAMED_ENUM(AnimationType, Idle, Idle2, Idle_water, Idle_work, Idle_Ball, Death, Death2, Death3, Death_swim,
           Death_electr, Death_Car, Death_Sofa, Walk1, Walk2, Run1, Run2, Run_zhen_a, Run_zhen_b, Run_zhen_c,
           Startle, Scare, Drink, EatHumber, Fall, Swim, Flying, LookUp, TakeOffMask, Take_a, Take_b, Take_c,
           Attack, Attack2, Open, Slip, Slip2, Jump, Work1, Work2, Work3, Hit, EatTtq, Frozen, Guitar,
           PlayDrum, Take_sofa, eatBanana, throwBanana, LiftUp, LiftUp2, LiftIdle, Bundle, Kick, Shoot1,
           Shoot2, Shoot3, Dunk, Skill, Sing_Song, Attract, Idle_Attract, EatSushi1, EatSushi2, EatSushi3,
           Death_Eat, Miehuo, Drink_Coffee, Anger, Sleeping, Throw, Throw_Coins, Dancing1, Dancing2, Lift,
           Death_Attack, Drink_Liqueur, Drink_Liqueur2, Walk_Sleeping, ShiZhong, Hold_on, Umbrella, Skill3,
           Hang_on, Idle1, Dancing, Taking1, Taking2, Taking3, Taking4, Take_Key, Idle_key, Run_key)

/// What shows in the bubble over a head.
NAMED_ENUM(FaceType, Null, dui, shengqi, shit, tanhao, wenhao, xin, Smile, cash, cofcodnz, reddnz, gun,
           Not_shown, TakeSofa, Milk, Popcorn, Popcorn2, Burger, Biscuit, fanzao, saoba, bijini)

/// The 43 looks.
NAMED_ENUM(PeopleType, People1 = 1, People2, People3, People4, People5, People6, People7, People8, People9,
           People10, People11, People12, People13, People14, People15, People16, People17, People18, People19,
           People20, People21, People22, People23, People24, People25, People26, People27, People28, People29,
           People30, People31, People32, People33, People34, People35, People36, People37, People38, People39,
           People40, People41, People42, People43)

NAMED_ENUM(MoveType, Move, MoveLoop)

/// A character of a level. Levels play what it does, send it places, and let it flee, fall or Die; half a
/// second after it was made it belongs to the level that runs. In scenes:
///
///   {"id": "anna", "use": "Game/People", "at": [200, -600],
///    "People": {"peopleType": 3, "clickFaceType": "xin", "killedBy": "wood"}}
///
/// The object stays where the scene put it. What walks and falls is its child `moveRoot`, which has the
/// rectangle (`DropOn(anna->moveRoot)`), the body, and the tap that makes a face.
///
/// It looks to the left, and to the right with `scaleX`. Left alone it repeats the clip of its IdleType; with
/// the move type MoveLoop it walks to and fro between two points.
class People : public Component {
 public:
  PeopleType peopleType = Scene("peopleType", PeopleType::People1);
  FaceType clickFaceType = Scene("clickFaceType", FaceType::wenhao);  // when it is tapped
  AnimationType IdleType = Scene("IdleType", AnimationType::Idle);

  Ref<Skeleton> peopleSpine = Scene("peopleSpine");
  Ref<Skeleton> peopleFace = Scene("peopleFace", none);
  Ref<Node> moveRoot = Scene("Move");
  Ref<Node> blood = Scene("Blood");
  Ref<ClipPlayer> peopleAni = Scene("peopleAni", none);
  Ref<Node> peopleCollider;  // "Move", once it has weight
  /// The trigger, tagged "people", by which it is struck. Hidden, nothing strikes it.
  Ref<Node> peopleTriggerEvent = Scene("peopleTriggerEvent");

  // -- What it does
  /// Nothing once it is dead, and only deaths while it flees. Many clips know by themselves whether they go
  /// on.
  void Play(AnimationType type, bool isLoop = false);
  /// Any clip of its rig, such as one of the level's own.
  void Play(std::string_view clip, bool isLoop = false);
  /// Jumps with fright, under an exclamation mark.
  void Startle();
  /// Makes a face and, if it stands idle, looks up for a second. Who walks, drinks or dances goes on with it.
  void LookUp(FaceType face = FaceType::Null);
  void PlayFace() { PlayFace(clickFaceType); }
  void PlayFace(FaceType type);
  void PlayPause() { peopleSpine->speed = 0; }
  void PlayResume() { peopleSpine->speed = 1; }
  /// Stands in its first pose, and idles no more.
  void PlayStop();
  void AniPlay(const std::string& clip);
  /// Takes another look.
  void ChangePeople(PeopleType type);
  void ChangePeople();

  /// Whether it looks to the right.
  bool ScaleX() const { return scaleX; }
  void SetScaleX(bool toTheRight);
  void ChangeScale() { SetScaleX(scaleX); }

  // -- Where it goes. The callbacks stay for later moves until others take their place.
  /// World units a second at 9:16. It ends in `endAni`, or idle.
  void InitMove(Vec3 to, float moveSpeed, Callback<> callBack = {});
  void InitMove(Vec3 to, float moveSpeed, const std::string& ani, const std::string& endAni,
                Callback<> callBack = {});
  void InitMove(Vec3 to, float moveSpeed, const std::string& ani, const std::string& endAni, Payload param,
                Callback<const Payload&> callBack);
  /// The same among the things beside it, wherever these are carried meanwhile.
  void InitMoveLocal(Vec3 to, float moveSpeed, const std::string& ani, const std::string& endAni,
                     Callback<> callBack = {});
  void AddCallback(Callback<> callBack) { this->callBack = std::move(callBack); }
  /// Stands still where it is, and walks to and fro no more.
  void Stop();
  void StartMoveLoop();
  /// Whether it stands within so many canvas units of a place: what comes down there strikes it, also one
  /// step before it arrives.
  bool IsNear(Ref<Node> place, float units) const;
  /// Whether any of it is between the left and the right edge.
  bool IsInPicture() const;

  // -- Its flight. From the call until it arrives it takes no other move, no Stop and no second flight; only
  // its death, a Fall or EndFlight come between.
  /// Startles, runs for a point after `delay` seconds, and loses the level when it gets there. With a delay
  /// of 0 it runs at once, without the start.
  void Flee(Ref<Node> point, float delay = 1.5f, float moveSpeed = 10);
  /// The same with something else in place of the loss; `{}` for nothing.
  void Flee(Ref<Node> point, float delay, float moveSpeed, Callback<> callBack);
  /// The same with the usual delay and speed, and clips of one's choice.
  void MoveOut(Ref<Node> point, Callback<> callBack, const std::string& beginAni, const std::string& endAni);
  /// It stops, and takes moves again.
  void EndFlight();
  bool IsFleeing() const { return flight.has_value(); }
  /// It flees, and its arrival loses the level.
  bool IsEscaping() const;

  // -- Its weight
  /// Stops, becomes solid, and is left to the physics, with a push if one is given. Dead or alive.
  void Fall(Vec2 force = {});
  /// Takes it out of the physics' hands again, and stands it on its feet where it is.
  void Land();

  // -- Its end
  /// Dies where it is, once: the usual way for levels.
  void Die(AnimationType how = AnimationType::Death);
  /// The same without ketchup: by gas, fire or fright. Any clip will do, also one of a level's own rig.
  void Collapse(std::string_view clip = "death");
  /// Counts it as killed, lets its soul rise, and cries. The way it dies is played before.
  void Death();
  void DeathSound() const;
  void ShowBlood() { blood->SetActive(true); }
  bool isDeath = false;

  // -- Its place in the game
  bool isTakeOff = Scene("isTakeOff", true);           // carried off after some wins
  Ref<Node> takeTargent = Scene("takeTargent", none);  // where carriers grab it; "Move" without one
  bool isRight = Scene("isRight", false);              // the side they come from
  /// It does not belong to the level.
  void SetOutSide() { outSideGame = true; }
  /// Makes it solid: things bounce off it, and floors hold it.
  void SetUseGravity(bool use);
  /// Pass on to the level what touches it; contact relays call them.
  void OnTriggerEnterEvent2D(Collider& other, Node& relay);
  void OnColliderEnterEvent2D(Collider& other, Node& relay);

  void Created() override;
  void EveryFrame() override;

 private:
  struct Flight {
    Ref<Node> point;
    float moveSpeed;
    std::string beginAni, endAni;
    Callback<> callBack;
  };
  void BeginFlight(Flight next, float delay);
  bool TakesMoves() const { return !isDeath && !flight; }
  void SetOut(Vec3 to, float moveSpeed, const std::string& ani, bool isLocal);
  void Arrive(bool isLocal);
  void MoveLoop();
  void BeginMoveOut();
  void MoveOutEnd();
  void Struck(Collider& other, Node& relay);
  void StandUp();
  void LieDown();
  void InitPeopleOut();
  void InitIdle();
  bool IsIdling() const;
  void EndLookUp();
  void PlayIdle();
  void InitGravity();
  static Ref<ActionBase> Level();
  static Callback<> Loss();

  /// A rig of the level's own in place of the look's: one that comes "from" it, with more parts or clips.
  std::string rig = Scene("rig", "");
  /// Tags of things: those that the level hears of in its OnTriggerEnterEvent, and those that kill at a
  /// touch.
  std::vector<std::string> hitBy = Scene("hitBy", std::vector<std::string>{});
  std::vector<std::string> killedBy = Scene("killedBy", std::vector<std::string>{});
  AnimationType deathType = Scene("deathType", AnimationType::Death);  // when one of these kills it

  bool scaleX = Scene("scaleX", false);
  bool isUseSpineScale = Scene("isUseSpineScale", true);  // turns the body alone, else all of "Move"
  bool isUseGravity = Scene("isUseGravity", false);
  bool outSideGame = Scene("outSideGame", false);

  Mover mover;
  MoveType moveType = Scene("moveType", MoveType::Move);
  std::vector<Ref<Node>> loopPoints = Scene("loopPoints", std::vector<Ref<Node>>{});
  std::string idleName = Scene("idleName", "idle");  // at the ends of its walk, and on the way
  std::string moveName = Scene("moveName", "walk2");
  float loopWaitTime = Scene("loopWaitTime", 1.0f);
  int index = 0;  // walks begun
  bool isStop = false;

  std::string endAni;
  bool isLoop = Scene("isLoop", true);  // of the clip at the end of a move
  Callback<> callBack;
  Callback<const Payload&> moveCallBack;
  Payload param;
  std::optional<Flight> flight;
  bool hasEscaped = false;  // out of the lost level, where nothing kills it any more

  float TrackTime = Scene("TrackTime", -1.0f);  // into its first idle clip; anywhere when negative
  float waitTime = Scene("waitTime", 0.0f);     // before it repeats the clip
  float spaceTime = Scene("spaceTime", 0.0f);   // between repeats
  bool isStopIdle = false;
};

/// Puts a clip somewhere into its first 3.5 seconds, so that a crowd does not breathe and blink as one.
/// Returns the seconds until it has run through.
float Stagger(ClipEntry& entry, float time);

/// Makes a face over something that is no character, when it is tapped.
class PeopleFace : public Component {
 public:
  void PlayFace();

 private:
  FaceType faceType = Scene("faceType");
  Ref<Skeleton> faceSpine = Scene("faceSpine");
};
