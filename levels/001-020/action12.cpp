#include "levelkit/level.h"

/// Three travellers wait at a locked fuel pump under a power line. The key behind the banner frees the
/// nozzle, which floods the forecourt; cut the line, before or after, and the whole station goes up.
class Action12 : public ActionModel {
 public:
  STEPS(FlagBoard1 = 1, FlagBoard2, GetKey, UseKey, CutLine, Oil)
  Action12() {
    On(Step::FlagBoard1, &Action12::ShowKey);
    On(Step::UseKey, &Action12::Unlock, MayFail);
    On(Step::CutLine, &Action12::CutLine);
  }

  void OnLineDrop(Collider&, Node&) {
    if (!std::exchange(isHit, true) && isOil) Boom();
  }

 protected:
  virtual void CutTooEarly() {
    for (const Ref<People>& person : people) person->PlayFace(FaceType::wenhao);
  }
  virtual void FuelReachesLine() { After(2, &Action12::Boom); }

  std::vector<Ref<People>> people = Scene("people");
  bool isOil = false;

 private:
  // -- The fuel
  void ShowKey() {
    if (!std::exchange(isGet, true)) key->SetActive(true);
  }

  void Unlock() {
    if (!DropOn(oilLockEvent)) return;
    SetTouchable(oilLock, false);
    oilLock->Play("oil_open");
    PlaySound("unlock");
    After(1.3f, &Action12::OilOpen);
  }

  void OilOpen() {
    hose->Release();
    oilGun->AddForce({-100, 0});
    After(1, &Action12::Oil);
  }

  void Oil() {
    isOil = true;
    waterRoot->SetActive(true);
    puddle->SetActive(true);
    if (isHit) FuelReachesLine();
  }

  // -- The line
  void CutLine() {
    if (ele->IsActive()) Crackle();
    Sever();
    if (!isOil) CutTooEarly();
  }

  /// The short circuit burns the line off its high pole.
  void Crackle() {
    ele->SetActive(false);
    Effect::Show("FX/Shock", insulator);
    Effect::Show("FX/Shards", insulator, 0.5f);
    const std::vector<Ref<Node>>& links = lineRoot->Links();
    for (const Ref<Node>& link : links) link->Get<Body>()->drag = 0.8f;  // or its stump would swing for ever
    for (size_t i = 1; i < links.size(); i += 5) Build("Action/Action012/Spark", links[i]);
  }

  // -- Both together
  void Boom() {
    boom->SetActive(true);
    waterRoot->SetActive(false);
    Shake(24);
    Top->Play("animation");
    car->Play("aniCar");
    belongings->Play("blown");
    flagSpine->Play("aniFlag");
    for (const Ref<People>& person : people) person->Die();
  }

  Ref<Node> key = Scene("key"), oilLockEvent = Scene("oilLockEvent");
  Ref<Skeleton> oilLock = Scene("oilLock"), Top = Scene("Top");
  Ref<Body> oilGun = Scene("oilGun");
  Ref<Rope> hose = Scene("hose"), lineRoot = Scene("lineRoot");
  Ref<Node> waterRoot = Scene("waterRoot"), puddle = Scene("puddle"), boom = Scene("boom");
  Ref<Node> ele = Scene("ele"), insulator = Scene("insulator");
  Ref<ClipPlayer> car = Scene("car"), flagSpine = Scene("flagSpine"), belongings = Scene("belongings");
  bool isGet = false, isHit = false;
};
COMPONENT(Action12).Offers("OnLineDrop", &Action12::OnLineDrop);

/// Here the fuel must come first: a line that falls on dry ground drives the travellers away.
class Action12_TestB : public Action12 {
 public:
  bool HoldsHint(int step) override { return step == Step::CutLine && !isOil; }

 private:
  void CutTooEarly() override {
    people[0]->MoveOut(pointOut, {}, "run2", "");
    people[1]->MoveOut(pointOut, {}, "run2", "");
    people[2]->Flee(pointOut);
  }
  void FuelReachesLine() override {}

  Ref<Node> pointOut = Scene("pointOut");
};
COMPONENT(Action12_TestB);
