#pragma once

#include "core/event_mgr.h"
#include "engine/animation/skeleton.h"
#include "engine/scene/scene.h"
#include "levelkit/props/mover.h"

/// Carries its object, a prop, an animal or a car, to a place when the level says so. The skeleton on it
/// plays one clip on the way and another at the end; then the level is called back.
///
/// What a start does not name stays as the last one left it: the arrival clip, and the callback of the other
/// kind, which is called again. Props look to the left at scale 1, and are mirrored to go right.
class Move : public Component, public Mover {
 public:
  void Init(Vec3 EndPos, float moveSpeed, Callback<> callBack);
  void Init(Vec3 EndPos, float moveSpeed, std::string_view ani, std::string_view endAni, Callback<> callBack,
            bool reverseScale = true);
  /// `isLoop` holds for both clips, and for the arrival clips of later moves.
  void Init(Vec3 EndPos, float moveSpeed, std::string_view ani, std::string_view endAni, bool isLoop,
            Callback<> callBack);
  void Init(Vec3 EndPos, float moveSpeed, std::string_view ani, std::string_view endAni, Payload param,
            Callback<const Payload&> callBack);
  /// Changes no clip until it arrives.
  void InitMoveNullSpine(Vec3 EndPos, float moveSpeed, Callback<> callBack);
  /// Counts in the units of the parent, so that the object goes along when that moves. EndPos is in the
  /// world.
  void InitMoveLocal(Vec3 EndPos, float moveSpeed, std::string_view ani, std::string_view endAni,
                     Callback<> callBack);
  /// Stays where it is, without arriving.
  virtual void Stop();

  /// The arrival clip; an empty one means "idle".
  std::string endAni;
  bool isLoop = true;
  Callback<> callBack;
  Callback<const Payload&> moveCallBack;
  Payload param;
  /// The first on or below its object; a level may put another in its place.
  Ref<Skeleton> spine;

  void Created() override;
  void EveryFrame() override;

 protected:
  /// Shows which way it goes.
  void Face();
  void Play(std::string_view clip, bool isLooped);
  void PlayArrival(const std::string& idle);
};

/// A `Move` that stands still while the level is not being played.
class Action4_People : public Move {
 public:
  using Move::Init;
  void Init(Vec3 EndPos, float moveSpeed, std::string_view ani, Callback<> callBack);
  void EveryFrame() override;
};

/// Goes to and fro between two objects of its scene, with a second's rest at each, until it is stopped. It
/// stands still while the level is not being played. After that it can be sent anywhere, like any `Move`.
class MoveLoop : public Action4_People {
 public:
  void Stop() override;
  void Created() override;
  void EveryFrame() override;

 private:
  void NextLeg();

  Ref<Node> BeginPoint = Scene("BeginPoint"), EndPoint = Scene("EndPoint");
  std::string idleName = Scene("idleName", "idle"), moveName = Scene("moveName", "walk2");
  int index = 0;  // legs begun
  bool isStop = false;
};
using Action4_PeopleMoveLoop = MoveLoop;

/// Keeps its object as far from another one as it was at the start.
class Fllow : public Component {
 public:
  Ref<Node> targent = Scene("targent", none);

  void Created() override;
  void EveryFrame() override;

 private:
  Vec3 offset;
};
