#pragma once

#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"
#include "levelkit/people/people.h"

/// The soul of somebody who has died. It stays with the body for a second, wherever that falls, rises from
/// there, and is gone five later.
class Soul : public Component {
 public:
  void Init(Ref<Node> body);
  /// Sends it to `endPos` within a second.
  void Move() { isMove = true; }
  void EveryFrame() override;

  Vec3 beginPos, endPos;

 private:
  void WaitDie();

  Ref<Node> body;  // while the soul stays with it
  Ref<Node> soulSpine = Scene("spine");
  Ref<Node> soul_FX = Scene("soul_FX");
  Ref<ClipPlayer> aniSlider = Scene("aniSlider", none);
  bool isMove = false;
  float timer = 0;
};

/// The splash beside somebody who dies; it shows a moment after its object does.
class Blood : public Component {
 public:
  void Created() override { After(0.3f, &Blood::Show); }

 private:
  void Show() { node.Find("fx")->SetActive(true); }
};

/// Carries one of the dead off after a win: two carriers run in, lift him, and run out with him to the right.
class ActionTakePeople : public Component {
 public:
  /// `callBack` comes when they are gone.
  void TakePeopleOut(Ref<People> people, Callback<> callBack);
  void EveryFrame() override;

 private:
  static PeopleType GetPeopleType();
  Ref<People> CallCarrier(float x, float y);
  /// Sends a carrier to a place of this object.
  void Send(Ref<People> carrier, Vec2 to, const char* clip, void (ActionTakePeople::*arrived)() = nullptr);
  void PeopleMoveAtTargent();
  void PeopleTakeOffOut();
  void Out();

  Ref<People> takeOffPeople1, takeOffPeople2, targentPeople;
  Callback<> callBack;
  bool isTargentUp = false;
  float upTimer = 0;
  Vec3 upPos;
};
