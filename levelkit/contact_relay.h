#pragma once

#include "engine/physics/physics.h"

/// Tells the level of what touches its object. The scene binds whom it tells ("people.OnTriggerEnterEvent2D",
/// or a list), and which tag the other object must have; without a tag it tells nothing. The calls get what
/// touched and the relay's own object, so that one function can serve several relays.
class ContactRelay : public ContactListener {
 public:
  std::string compareTag = Scene("compareTag", "");
  std::vector<Callback<Collider&, Node&>> action = Scene("action", std::vector<Callback<Collider&, Node&>>{});

 protected:
  void Tell(Collider& other);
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
