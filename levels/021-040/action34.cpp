/*
 * Runs three chains of timed callbacks: the shot that ends in BridgeBroken, the gate that ends
 * with the passengers seated, and the keyboard that frees the control button. Each sets a flag at
 * its end. The button needs the flags of the gate and the keyboard, while that of the bridge is
 * read only when the car gets there, and decides between death and escape. The derived level
 * changes nothing but the turns that the panels lack.
 */
#include "levelkit/level.h"

/// Three people queue for a roller coaster, and an anvil floats over its bridge. A shot at a nest brings the
/// anvil down and the hunter under the gap; start the car before that, and they all get away.
class Action34_TestB : public ActionModel {
 public:
  // The four door steps must stay in a row and in the order of the panels, because StepOf adds the
  // panel's index to the first: panel 2 gives 16 + 2 = 18, which is ClickDoorBl.
  STEPS(ClickGun = 1, ClickControlBtn, OpenKeyboard = 4, CloseKeyboard, Input0, ClickDoorTl = 16, ClickDoorTr,
        ClickDoorBl, ClickDoorBr)
  Action34_TestB() {
    On(Step::ClickGun, &Action34_TestB::ClickGun);
    On(Step::ClickControlBtn, &Action34_TestB::ClickControlBtn, MayFail);
    for (const int panel : {0, 1, 2, 3}) {
      const auto click = [this, panel] { ClickDoor(panel); };
      On(StepOf(panel), click, MayFail);
    }
  }

  bool HoldsHint(int step) override {
    // Only the hint waits for the broken bridge. ClickControlBtn does not ask for it, so a player
    // can start the car too early.
    return step == Step::ClickControlBtn && !(_canControl && _peopleReady && _bridgeBroken);
  }

  void KeyboardPass() {
    PlaySound("unlock");
    keyboardAnim->Play("action34_open");
    After(0.667f, [this] { _canControl = true; });
  }

 protected:
  /// The quarter turns that each panel lacks: top left, top right, bottom left, bottom right.
  std::array<int, 4> turnsLeft{0, 0, 3, 0};

 private:
  // -- The shot
  void ClickGun() {
    gunSpine->Play("attack");
    // Counted from the shot, the blast comes at 0.6 s, the nest breaks at 0.7 s, the hunter sets
    // off at 1.1 s and the birds at 1.5 s. From there the time depends on the flight of the second
    // bird.
    After(0.6f, &Action34_TestB::PlayGunEffect);
    After(0.7f, &Action34_TestB::NestBroken);
  }

  void PlayGunEffect() {
    PlaySound("explosion");
    gunEffect->Play();
    hunter->PlayFace(FaceType::wenhao);
    After(0.5f, [this] { hunter->InitMove(underBridge->Position(), 8); });
  }

  void NestBroken() {
    birdNestSpine->Play("death");
    for (const Ref<Move>& bird : birdList) bird->spine->Play("flutter", true);
    After(0.8f, &Action34_TestB::BirdFly);
  }

  void BirdFly() {
    PlaySound("whoosh");
    birdList[0]->Init(bird0Pos->Position(), 50, "fly", "fly", {});
    // Only this bird carries the chain on; the first one just flies off.
    birdList[1]->Init(bird1Pos->Position(), 50, "fly", "fly", {this, &Action34_TestB::BalloonBroken});
  }

  void BalloonBroken() {
    birdList[1]->Init(bird2Pos->Position(), 50, "fly", "fly", {this, [] {}});
    PlaySound("spring");
    balloonSpine->Play("diaoluo");
    After(0.7f, &Action34_TestB::BridgeBroken);
  }

  void BridgeBroken() {
    // Both the anvil and the car can get here, and the second to come must not break the bridge
    // again.
    if (std::exchange(_bridgeBroken, true)) return;
    Effect::Show("FX/Rubble", bridgeSpine->node);
    bridgeSpine->Play("open");
  }

  // -- The gate
  static int StepOf(int panel) { return static_cast<int>(Step::ClickDoorTl) + panel; }

  /// A panel that stands right does not turn.
  void ClickDoor(int panel) {
    // No tap is taken during a turn, so that each turn is counted once. PanelTurned gives the
    // touch back only if more turns are lacking.
    SetTouchable(panels[panel], false);
    if (turnsLeft[panel] == 0) return Done();
    PlaySound("switch");
    Ease::Turn(panels[panel], -90, 30, {this, [this, panel] { PanelTurned(panel); }});
  }

  void PanelTurned(int panel) {
    // A panel that lacks 3 can be touched again at 2 and at 1, and reports its step at 0.
    if (--turnsLeft[panel] > 0) return SetTouchable(panels[panel], true);
    Done(StepOf(panel));
    // The gate waits for the worst panel. Those that began at 0 need no tap at all.
    if (std::ranges::max(turnsLeft) > 0) return;
    _peopleIn = true;
    PlaySound("door");
    leftDoorAnim->Play("action34_left");
    rightDoorAnim->Play("action34_right");
    After(0.333f, &Action34_TestB::HandlePeopleIn);
  }

  void HandlePeopleIn() {
    for (size_t i = 0; i < passengers.size(); ++i)
      passengers[i]->InitMove(boarding->Position(), 8, {this, [this, i] { HandlePeopleReady(i); }});
  }

  void HandlePeopleReady(size_t index) {
    People& passenger = *passengers[index];
    passenger.node.SetParent(peopleParents[index]);
    Ease::MoveTo(passenger.moveRoot, peopleParents[index], 10);
    // The passengers may arrive in any order, so the count and not the index tells who is last.
    if (++_peopleInCount < passengers.size()) return;
    car->Play("open");
    After(2, [this] { _peopleReady = true; });
  }

  // -- The ride
  void ClickControlBtn() {
    if (!_canControl || isStarted) return;
    // The angry faces show only while the gate is shut. Between its opening and the car being
    // ready a tap does nothing.
    if (!_peopleIn)
      for (const Ref<People>& passenger : passengers) passenger->PlayFace(FaceType::shengqi);
    if (!_peopleReady) return;
    Done();
    Decide();
    isStarted = true;
    PlaySound("bell");
    controlImg->SetSprite(Gutil::GetUISpriteByPath("Texture/mission_21/21_anniu"));
    car->Play("open2");
    After(1.9f, &Action34_TestB::ReachBridge);
  }

  /// The anvil may have been on its way at the start, and faster than the car.
  void ReachBridge() {
    // The flag is read once, 1.9 s after the start. An anvil that lands later harms nobody: at 3 s
    // the hunter flees all the same, and the call to BridgeBroken then has no effect.
    if (!_bridgeBroken) return After(1.1f, &Action34_TestB::CarMakeBridgeBroken);
    car->Play("open3");
    for (const Ref<People>& passenger : passengers) passenger->Startle();
    hunter->Play(AnimationType::LookUp);
    After(0.9f, &Action34_TestB::AllPeopleDeath);
  }

  void AllPeopleDeath() {
    Effect::Show("FX/Rubble", hunter->moveRoot);
    hunter->Die();
    for (const Ref<People>& passenger : passengers) passenger->Die();
  }

  void CarMakeBridgeBroken() {
    BridgeBroken();
    hunter->Flee(exit, 1, 12);
  }

  Ref<People> hunter = Scene("hunter");
  std::vector<Ref<People>> passengers = Scene("passengers");
  std::vector<Ref<Node>> peopleParents = Scene("peopleParents");  // their seats
  Ref<Node> boarding = Scene("boarding"), underBridge = Scene("underBridge"), exit = Scene("exit");
  Ref<Skeleton> gunSpine = Scene("gunSpine"), birdNestSpine = Scene("birdNestSpine");
  Ref<Particles> gunEffect = Scene("gunEffect");
  std::vector<Ref<Move>> birdList = Scene("birdList");
  Ref<Node> bird0Pos = Scene("bird0Pos"), bird1Pos = Scene("bird1Pos"), bird2Pos = Scene("bird2Pos");
  Ref<Skeleton> balloonSpine = Scene("balloonSpine"), bridgeSpine = Scene("bridgeSpine");
  std::vector<Ref<Node>> panels = Scene("panels");
  Ref<ClipPlayer> leftDoorAnim = Scene("leftDoorAnim"), rightDoorAnim = Scene("rightDoorAnim");
  Ref<ClipPlayer> car = Scene("car"), keyboardAnim = Scene("keyboardAnim");
  Ref<Image> controlImg = Scene("controlImg");
  size_t _peopleInCount = 0;
  bool _bridgeBroken = false;
  bool _peopleIn = false, _peopleReady = false, _canControl = false, isStarted = false;
};
COMPONENT(Action34_TestB).Offers("KeyboardPass", &Action34_TestB::KeyboardPass);

/// The same with three panels to turn.
class Action34 : public Action34_TestB {
 public:
  // The base constructor reads none of these numbers, so it is early enough to set them here. The
  // gate now takes 3 + 3 + 1 = 7 turns instead of 3.
  Action34() { turnsLeft = {0, 3, 3, 1}; }
};
COMPONENT(Action34);
