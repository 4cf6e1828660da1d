/*
 * Runs several side jobs that meet at a mechanical bull. UseScrew starts it and switches on the
 * strikers, whose trigger kills the people it meets; the burger, from Stack to PutHamburgDown, and
 * the shaken can each send one guest to a spot beside it. The microwave ends the level: its
 * highest setting leads to PeopleUpDie, which kills the cook, stops the bull and sends the guests
 * away. That method sets isMoveOut, which delayed steps test before they act.
 */
#include "levelkit/level.h"

/// A screw sets the rodeo bull of a diner going: a burger brings one guest before its horns, and a shaken can
/// drives the other under its hooves. The cook goes to listen to the radio, which stands on the microwave.
class Action81 : public ActionModel {
 public:
  STEPS(Board = 1, GetScrew, UseScrew, Meat, Vegetables, FoodDrag, HamburgT, PansonicDoor, PansonicAdd,
        PansonicMul, Radio, Coke)
  Action81() {
    On(Step::Board, &Action81::ClickBoard);
    On(Step::UseScrew, &Action81::UseScrew, MayFail);
    On(Step::Meat, &Action81::DragMeat, MayFail);
    On(Step::Vegetables, &Action81::DragVegetables, MayFail);
    On(Step::HamburgT, &Action81::DragHamburgT, MayFail);
    On(Step::FoodDrag, &Action81::DragFood, MayFail);
    On(Step::Coke, &Action81::ClickCoke, MayFail);
    On(Step::Radio, &Action81::ClickRadio);
    On(Step::PansonicDoor, &Action81::ClickPansonicDoor);
    On(Step::PansonicAdd, &Action81::ClickPansonicAdd, MayFail);
    On(Step::PansonicMul, &Action81::ClickPansonicMul);
  }

  // The heat buttons refuse while the door is open, so this step counts as finished when it is
  // shut, and opening it again brings the step back.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::PansonicDoor) return !isPansonicOpen;
    return ActionModel::IsPreHelpFinish(step);
  }

  // Heating is not hinted before both guests are dead, because the blast switches off the strikers
  // that kill them.
  bool HoldsHint(int step) override {
    if (step == Step::HamburgT) return !HamburgTEvent->IsActive();
    return step == Step::PansonicAdd && !(peoples[1]->isDeath && peoples[2]->isDeath);
  }

  void OnTriggerEnterEvent(Collider& other, Node& who) override {
    Effect::Show("FX/Rubble", other.node, 0.5f);
    who.Get<People>()->Die();
  }

 private:
  enum class FoodType { Chease, drumstick, HamburgT };

  // -- The bull
  void ClickBoard() {
    if (Screw) Screw->SetActive(true);
  }

  void UseScrew() {
    if (!DropOn(cattleRect)) return;
    PlaySound("spring");
    fittedScrew->SetActive(true);
    cattle->Play("down");
    After(cattle->Length("down"), [this] {
      // A blast during the down clip has set isMoveOut by now; without this test the bull would
      // start bucking after its power was cut.
      if (isMoveOut) return;
      cattle->Play("buck", true);
      strikers->SetActive(true);
    });
  }

  // -- The burger
  void DragFood() {
    // Up goes one stage on and any other input one back, except that the first stage has none
    // before it. Up, down, up, up plays 1to2, 2to1, 1to2, 2to3.
    const bool isUp = m_InputType == InputType::Up;
    if (m_FoodType == FoodType::Chease && !isUp) return;
    PlaySound("wheel-tick");
    if (m_FoodType == FoodType::Chease) {
      food->Play("1to2");
      m_FoodType = FoodType::drumstick;
    } else if (!isUp) {
      food->Play("2to1");
      m_FoodType = FoodType::Chease;
    } else {
      food->Play("2to3");
      m_FoodType = FoodType::HamburgT;
      // The last branch would also accept a swipe made in the final stage, so touch is switched
      // off here.
      SetTouchable(m_InputItem, false);
      After(0.3f, [this] { HamburgTEvent->SetActive(true); });
      Done();
    }
  }

  void DragMeat() { Stack(meat); }
  void DragVegetables() { Stack(vegetables); }
  void DragHamburgT() { Stack(HamburgT); }

  // The layers may come in any order: each drop shows its own, and the one that finds all three
  // active sends the burger off.
  void Stack(Ref<Node> layer) {
    if (!DropOn(HamburgRect)) return;
    KeepTool()->Destroy();
    layer->SetActive(true);
    if (!meat->IsActive() || !vegetables->IsActive() || !HamburgT->IsActive()) return;
    PlaySound("bell");
    HamburgRect->SetActive(false);
    HamburgRoot->Play("aniHideHamburg");
    ling->Play("menling_daiji");
    After(0.6f, &Action81::ShowHamburgDown);
  }

  void ShowHamburgDown() {
    hamburgDown->node.SetActive(true);
    hamburgDown->Play("aniShowHamburg");
    After(0.6f, &Action81::PeopeTakeHamburg);
  }

  void PeopeTakeHamburg() {
    // After the blast this guest has been told to flee, and the walk below would give him a new
    // goal.
    if (isMoveOut) return;
    hamburgDown->node.SetActive(false);
    hamburgInHand->SetActive(true);
    peoples[2]->clickFaceType = FaceType::xin;
    peoples[2]->PlayFace();
    peoples[2]->InitMove(cattlePos->Position(), 6, "walk2", "idle", {this, &Action81::PutHamburgDown});
  }

  void PutHamburgDown() {
    hamburgInHand->SetActive(false);
    hamburgDesk->SetActive(true);
  }

  // -- The can
  void ClickCoke() {
    if (isCokeBomb) return;
    // Each click restarts the 6 seconds allowed before the next. Clicks at 0, 5 and 10 seconds
    // burst the can; after clicks at 0 and 7 the count is 1, since it was cleared at 6.
    Cancel(&Action81::CokeTimeClear);
    coke->Play("2_yh");
    if (++cokeTimes < 3) return After(6, &Action81::CokeTimeClear);
    isCokeBomb = true;
    PlaySound("steam");
    coke->Queue("3_gz_fei");
    Done();
    After(1.5f, &Action81::PeopleMoveMid);
  }

  void CokeTimeClear() { cokeTimes = 0; }

  void PeopleMoveMid() {
    if (isMoveOut) return;
    peoples[1]->Startle();
    After(1, [this] { peoples[1]->InitMove(cattlePos2->Position(), 10, "run2", "idle"); });
  }

  // -- The radio and the microwave
  void ClickRadio() {
    PlaySound("band");
    effectMusic->SetActive(true);
    After(0.8f, &Action81::PeopleMoveRadio);
  }

  void PeopleMoveRadio() {
    peoples[0]->InitMove(radioPos->Position(), 6, "walk2", "idle");
    if (!peoples[0]->isDeath) peoples[0]->SetScaleX(false);  // also when he is there already
  }

  // Indicators count from 1, so setting 0 lights none and setting 2 the second alone. An open door
  // darkens them all but keeps PansonicTemIndex, so closing it shows the same setting again.
  void ShowTemperature() {
    for (int index = 1; const Ref<Node>& indicator : PansonicTem)
      indicator->SetActive(index++ == PansonicTemIndex && !isPansonicOpen);
  }

  void ClickPansonicDoor() {
    PlaySound("door");
    isPansonicOpen = !isPansonicOpen;
    PansonicDoor->Play(isPansonicOpen ? "open" : "close");
    ShowTemperature();
  }

  void ClickPansonicMul() {
    if (isPansonicOpen || PansonicTemIndex == 0) return;
    --PansonicTemIndex;
    ShowTemperature();
  }

  void ClickPansonicAdd() {
    constexpr int tooHot = 4;
    // From 0, four clicks with the door shut reach tooHot and set off the blast; the first three
    // only move the light.
    if (isPansonicOpen || PansonicTemIndex == tooHot) return;
    ++PansonicTemIndex;
    ShowTemperature();
    if (PansonicTemIndex < tooHot) return;
    Done();
    Decide();
    bomb->Play("rongqi_baozha");
    Effect::Show("FX/Blast", bomb->node, 1.4f);
    Shake(5);
    if (!peoples[0]->isDeath) peoples[0]->SetScaleX(false);
    After(0.3f, &Action81::PeopleUpDie);
  }

  /// The blast cuts the power, so the bull stops nobody who runs past it.
  void PeopleUpDie() {
    peoples[0]->Die();
    isMoveOut = true;
    // Active strikers mean that the bull is bucking. If it is still in its down clip, there is
    // nothing to freeze, and the test in UseScrew keeps it from starting.
    if (strikers->IsActive()) cattle->HoldAt("buck", 0);
    strikers->SetActive(false);
    for (const int guest : {1, 2}) peoples[guest]->Flee(outPosRight);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the cook, the racer, the farmer
  Ref<Node> Screw = Scene("Screw"), cattleRect = Scene("cattleRect"), fittedScrew = Scene("fittedScrew");
  Ref<Skeleton> cattle = Scene("cattle");
  Ref<Node> strikers = Scene("strikers");  // the triggers on its horn and its hoof
  Ref<Skeleton> food = Scene("food"), ling = Scene("ling"), coke = Scene("coke");
  Ref<Node> HamburgRect = Scene("HamburgRect"), HamburgTEvent = Scene("HamburgTEvent");
  Ref<Node> meat = Scene("meat"), vegetables = Scene("vegetables"), HamburgT = Scene("HamburgT");  // stacked
  Ref<ClipPlayer> HamburgRoot = Scene("HamburgRoot"), hamburgDown = Scene("hamburgDown");
  Ref<Node> hamburgInHand = Scene("hamburgInHand"), hamburgDesk = Scene("hamburgDesk");
  Ref<Skeleton> PansonicDoor = Scene("PansonicDoor"), bomb = Scene("bomb");
  std::vector<Ref<Node>> PansonicTem = Scene("PansonicTem");
  Ref<Node> effectMusic = Scene("effectMusic"), radioPos = Scene("radioPos");
  Ref<Node> cattlePos = Scene("cattlePos"), cattlePos2 = Scene("cattlePos2");
  Ref<Node> outPosRight = Scene("outPosRight");

  FoodType m_FoodType = FoodType::Chease;
  int PansonicTemIndex = 0, cokeTimes = 0;
  bool isPansonicOpen = false, isCokeBomb = false, isMoveOut = false;
};
COMPONENT(Action81);
