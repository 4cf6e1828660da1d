/*
 * A loaded and powered microwave leads through Cook to the blast, the falling statue and a
 * loosened air conditioner, which takes its tap only from then on. Apart from this, printing draws
 * the clerk to the printer, and the projector draws the two others before the screen; these
 * arrivals hold back hints but do not block the player. The coupling may be fitted at any time
 * before the final tap, and isAirCircleFit then picks the clips and delays.
 */
#include "levelkit/level.h"

/// A ring book in the office microwave topples the founder's statue onto whoever waits at the printer. The
/// blast also loosens the air conditioner below, which swings through the meeting if it hangs on its hose.
class Action92 : public ActionModel {
 public:
  STEPS(Computer = 1, ComputerHide, ComputerPrite, ComputerCannel, ComputerDrag, DragClothShelf, Jack, CubT,
        CubM, CubD, GetBookSewer, UseBookSewer, Microwaves, GetProjector, UseProjector, AirConditionCircle,
        AirCondition)
  Action92() {
    On(Step::ComputerPrite, &Action92::ComputerPrinte);
    On(Step::ComputerCannel, [this] { computer->Close(); });
    On(Step::ComputerDrag, &Action92::ComputerDrag);
    On(Step::DragClothShelf, [this] { clothShelf->Play("3_yd"); });
    On(Step::Jack, &Action92::ClickJake);
    On(Step::CubT, [this] { PullDrawer(0); });
    On(Step::CubM, [this] { PullDrawer(1); });
    On(Step::CubD, [this] { PullDrawer(2); });
    On(Step::UseBookSewer, &Action92::UseBookSwear, MayFail);
    On(Step::Microwaves, &Action92::ClickMicrowaves);
    On(Step::UseProjector, &Action92::UseProjector, MayFail);
    On(Step::AirConditionCircle, &Action92::DragAirCircle, MayFail);
    On(Step::AirCondition, &Action92::ClickAirCondition, MayFail);
  }

  // Pages, drawers and doors can be turned back, so their present state counts, not whether the
  // step was once carried out: a drawer shut again is unfinished again.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::ComputerDrag) return computer->page == 2;
    if (step == Step::CubT) return isDrawerOpen[0];
    if (step == Step::Microwaves) return isMicrowavesDoorOpen;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // Away from the printer, only the fall of the statue tells whether it strikes the clerk.
    if (WillBlow() && !isAtPrinter && !peoples[0]->isDeath) return true;
    // Either of these steps may complete the blast, so both hints wait until the clerk stands at
    // the printer.
    if (step == Step::Jack || step == Step::UseBookSewer) return !isAtPrinter;
    if (step == Step::AirCondition) return !isAirConditionDrop || watchers < 2;
    return step == Step::AirConditionCircle && airConditionTop->velocity.Length() > 1;
  }

  void DragBegin() override {
    ActionModel::DragBegin();
    if (HoldsCoupling()) airConditionTop->Hold();
  }

  void DragEnd() override {
    // The release comes before the base call: after it, it could undo the Hold with which
    // DragAirCircle fixes a fitted coupling.
    if (HoldsCoupling()) airConditionTop->Release();
    ActionModel::DragEnd();
  }

  // The coupling can be dragged, swing freely or hang on a moving unit, so the hose and the nut
  // are set anew from its position in each frame.
  void EveryFrame() override {
    ActionModel::EveryFrame();
    hose->points = {airConditionBeginPos->Position(),
                    airConditionTop->Lag() * Vec2(airConditionTop->node.Position())};
    nut->SetRotation(Gutil::angle_360(airConditionTop->node.Position(), airConditionBeginPos->Position()));
  }

  void ShowFirstPage() { TurnTo(1, "pg1"); }

 private:
  // -- The computer and the drawers
  void ComputerDrag() {
    if (m_InputType == InputType::Up && computer->page == 1) TurnTo(2, "pg1to2");
    if (m_InputType == InputType::Down && computer->page == 2) TurnTo(1, "pg2to1");
  }

  void TurnTo(int page, std::string_view clip) {
    computer->page = page;
    computerScreen->Play(clip);
    computerFllowBtn->SetActive(page == 2);
  }

  void ComputerPrinte() {
    computer->Close();
    if (bomb->IsActive()) return;  // the printer is under the statue
    PlaySound("card-flip");
    Printer->Play("2_doud", true);
    // Set on arrival, not on departure: printing again while he walks sends him again, and later
    // it just shakes the printer.
    if (isAtPrinter) return;
    peoples[0]->IdleType = AnimationType::Idle;
    peoples[0]->InitMove(printerPos->Position(), 6, {this, [this] { isAtPrinter = true; }});
  }

  void PullDrawer(int which) {
    isDrawerOpen[which] = !isDrawerOpen[which];
    PlaySound("door");
    drawers[which]->Play(isDrawerOpen[which] ? "drawer1_opening" : "drawer1_closing");
  }

  // -- The microwave
  void UseBookSwear() {
    if (!DropOn(microwavesRect, isMicrowavesDoorOpen)) return;
    microwavesBookSwear->SetActive(true);
    // The door shuts by itself after half a second unless the player was quicker; without the
    // test, this call would open it again.
    After(0.5f, [this] {
      if (isMicrowavesDoorOpen) ClickMicrowaves();
    });
  }

  void ClickMicrowaves() {
    isMicrowavesDoorOpen = !isMicrowavesDoorOpen;
    PlaySound("switch");
    // Without power the clip's name gets a suffix: dooropen becomes dooropen_bucha.
    microwaves->Play(
        Join(isMicrowavesDoorOpen ? "dooropen" : "doorclose", isMicrowavesPowerOn ? "" : "_bucha"));
    if (!isMicrowavesDoorOpen) Cook();
  }

  void ClickJake() {
    // The flag is up at once, but Cook waits for the 1 s clip of the plug. With the book inside,
    // the blast thus comes 2 s after the tap at the latest, the statue falls 0.3 s later, and the
    // air conditioner takes its tap another 0.5 + 0.4 s on, at 3.2 s.
    isMicrowavesPowerOn = true;
    microwaves->Play("plug", false, 1);
    After(1, [this] {
      microwavesPower->SetActive(true);
      Cook();
    });
  }

  /// Loaded and plugged in: nobody can stop it now.
  bool WillBlow() const { return isMicrowavesPowerOn && microwavesBookSwear->IsActive(); }

  void Cook() {
    if (WillBlow()) After(1, &Action92::MicrowaveBomb);
  }

  void MicrowaveBomb() {
    // Cook can be scheduled twice, say when the loaded door is shut while the plug clip runs; only
    // the first blast counts.
    if (bomb->IsActive()) return;
    Shake(5);
    kitchen->SetActive(false);
    bomb->SetActive(true);
    After(0.3f, &Action92::GolemFall);
  }

  void GolemFall() {
    Golem->Play("2_dao");
    Printer->Play("flat");
    GolemCollider->SetActive(true);
    After(0.5f, &Action92::PeopleMoveOutUp);
  }

  void PeopleMoveOutUp() {
    PlaySound("crash");
    airConditioning->Play(isAirCircleFit ? "fall_pipeinstalled1" : "fall_nopipe1");
    After(0.4f, [this] { isAirConditionDrop = true; });
    peoples[0]->Flee(upOutPos);
    for (const int below : {1, 2}) peoples[below]->PlayFace(FaceType::wenhao);
  }

  // -- The meeting
  void UseProjector() {
    if (!DropOn(projectorRect)) return;
    projectorRect->SetActive(false);
    projectorDown->SetActive(true);
    projectorShow->Play("open");
    projectorShow->Queue("idle");
    After(1, &Action92::PeopleMoveProjector);
  }

  void PeopleMoveProjector() {
    peoples[2]->peopleTriggerEvent->SetActive(true);
    // Each counts himself on arrival, so the hint for AirCondition waits for the slower of the
    // two.
    peoples[1]->InitMove(projectorPos->Position(), 6, {this, [this] { ++watchers; }});
    peoples[2]->InitMove(projectorPos1->Position(), 6, {this, [this] { ++watchers; }});
  }

  // -- The air conditioner
  bool HoldsCoupling() const { return m_InputItem && m_InputItem->stepIndex == Step::AirConditionCircle; }

  void DragAirCircle() {
    Node& coupling = airConditionTop->node;
    const Vec2 at = coupling.LocalPosition();
    // The coupling fits with x from -100 to -75 and y from 20 to 60, edges included, relative to
    // its present parent: -80, 40 fits, but -70, 40 does not.
    if (at.x < -100 || at.x > -75 || at.y < 20 || at.y > 60) return;
    Done();
    PlaySound("unlock");
    isAirCircleFit = true;
    couplingMark->SetActive(false);
    airConditionTop->Hold();
    // The parent changes first, as the zero position is meant in the space of airConditionRect.
    // The Hold above lasts until PipeOut lets go.
    coupling.SetParent(airConditionRect);
    coupling.SetLocalPosition({});
  }

  void ClickAirCondition() {
    if (!isAirConditionDrop) return;
    Done();
    Decide();
    PlaySound("whoosh");
    SetTouchable(airConditionTop, false);
    couplingMark->SetActive(false);
    airConditionWeight->SetActive(true);
    airConditioning->Play(isAirCircleFit ? "fall_pipeinstalled2" : "fall_nopipe2");
    // A fitted hose comes off at 0.7 s, in the middle of the swing, which then ends at 1.1 s
    // instead of 1 s.
    if (isAirCircleFit) After(0.7f, &Action92::PipeOut);
    After(isAirCircleFit ? 1.1f : 1, &Action92::PeopleDownOutPos);
  }

  void PipeOut() {
    airConditionTop->node.SetParent(airConditioning->node);
    airConditionTop->Release();
  }

  void PeopleDownOutPos() {
    PlaySound("crash");
    // The weight is active just for the swing and goes before the two run off.
    airConditionWeight->SetActive(false);
    peoples[1]->Flee(downOutPos);
    peoples[2]->Flee(downOutPos);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the clerk, and the two of the meeting
  Ref<Node> printerPos = Scene("printerPos"), upOutPos = Scene("upOutPos"), downOutPos = Scene("downOutPos");
  Ref<Node> projectorPos = Scene("projectorPos"), projectorPos1 = Scene("projectorPos1");
  Ref<Panel> computer = Scene("computer");
  Ref<ClipPlayer> computerScreen = Scene("computerScreen");
  Ref<Node> computerFllowBtn = Scene("computerFllowBtn");
  std::vector<Ref<ClipPlayer>> drawers = Scene("drawers");  // from the top
  Ref<Skeleton> Printer = Scene("Printer"), clothShelf = Scene("clothShelf"), Golem = Scene("Golem");
  Ref<Skeleton> microwaves = Scene("microwaves"), projectorShow = Scene("projectorShow");
  Ref<Node> kitchen = Scene("kitchen"), bomb = Scene("bomb");  // the microwave before the blast, and after it
  Ref<Node> microwavesRect = Scene("microwavesRect"), microwavesBookSwear = Scene("microwavesBookSwear");
  Ref<Node> microwavesPower = Scene("microwavesPower"), GolemCollider = Scene("GolemCollider");
  Ref<Node> projectorDown = Scene("projectorDown"), projectorRect = Scene("projectorRect");
  Ref<Skeleton> airConditioning = Scene("airConditioning");
  Ref<Node> airConditionRect = Scene("airConditionRect"), airConditionWeight = Scene("airConditionWeight");
  Ref<Body> airConditionTop = Scene("airConditionTop");  // the coupling at the end of the hose
  Ref<Node> airConditionBeginPos = Scene("airConditionBeginPos"), couplingMark = Scene("couplingMark");
  Ref<Line> hose = Scene("hose");
  Ref<Node> nut = Scene("nut");  // the coupling's picture, which stays in line with the hose
  // Indexed like drawers, and {} starts all three shut. PullDrawer does not check its index, which
  // must be 0 to 2.
  std::array<bool, 3> isDrawerOpen{};
  int watchers = 0;  // who have arrived before the screen
  bool isAtPrinter = false, isMicrowavesPowerOn = false, isMicrowavesDoorOpen = false;
  bool isAirCircleFit = false, isAirConditionDrop = false;
};
COMPONENT(Action92).Offers("ShowFirstPage", &Action92::ShowFirstPage);
