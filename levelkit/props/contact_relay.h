#pragma once

#include "engine/physics/physics.h"
#include "levelkit/people/people.h"

/// Answers what touches the colliders of its own object, if that has the tag `compareTag`; without a tag it
/// answers nothing. It can tell the level, kill, and clear away, in this order:
///
///   "OnCollionEvent2d": {"compareTag": "pot", "action": "level.OnHitFloor"}        // one function or a list
///   "OnTriggerEvent2d": {"compareTag": "people", "kills": "Death_electr"}          // who steps in dies so
///   "OnTriggerEvent2d": {"compareTag": "DynamicParticle", "destroys": true}        // a drain
///
/// The functions get what touched and the relay's own object, so that one can serve several relays.
class ContactRelay : public ContactListener {
 public:
  std::string compareTag = Scene("compareTag", "");
  std::vector<Callback<Collider&, Node&>> action = Scene("action", std::vector<Callback<Collider&, Node&>>{});

 protected:
  void Tell(Collider& other);

 private:
  /// How the person dies who touched it, or else the one it sits on; with Idle nobody does.
  AnimationType kills = Scene("kills", AnimationType::Idle);
  /// Whether what touched it is gone then.
  bool destroys = Scene("destroys", false);
};

/// Of what enters its trigger, or of the trigger that it enters.
class OnTriggerEvent2d : public ContactRelay {
 public:
  void TriggerEntered(Collider& other) override { Tell(other); }
};

/// Of what it bumps into.
class OnCollionEvent2d : public ContactRelay {
 public:
  void Collided(Collider& other) override { Tell(other); }
};

/// Passes everything that enters or leaves its trigger on to code that asks for it, whatever its tag.
class OnTriggerEnterEventChild : public ContactListener {
 public:
  void InitEnter(Callback<Collider&, Node&> callBack) { m_EnterCallBack = std::move(callBack); }
  void InitExit(Callback<Collider&, Node&> callBack) { m_ExitCallBack = std::move(callBack); }
  void TriggerEntered(Collider& other) override { m_EnterCallBack(other, node); }
  void TriggerLeft(Collider& other) override { m_ExitCallBack(other, node); }

 private:
  Callback<Collider&, Node&> m_EnterCallBack, m_ExitCallBack;
};
