/*
 * Runs a level about two people whose fates are linked: a tourist who floats or falls with the
 * gravity switch, and an astronaut whom the airlock's wind carries out. Side puzzles yield the
 * balls and the cutter. Balls on their rails unlock the switch, the switch and the sliding floor
 * bring about the tourist's fall, and her crash makes the astronaut flee unless he is already out.
 * Flags such as isDownPeopleOut and isCutLine let these lines of play run in different orders. The
 * line component follows the astronaut until it is cut.
 */
#include "levelkit/level.h"

/// A safety line: it reaches from its own point to whom it holds, wherever he goes.
class Action98_Line : public Component {
 public:
  /// Its reel takes it in.
  void Cut() {
    // Stretching is switched off first, because EveryFrame would otherwise set the length again
    // and work against the shrinking.
    SetEnabled(false);
    Ease::ScaleTo(node, {0, 1}, 8);
  }

  void EveryFrame() override {
    // Both ends are taken in the parent's space. With the line at (10, 5) and the held point at
    // (40, 45), the vector is (30, 40), a length of 50.
    StretchAlong(node, node.Parent()->ToLocal(tiedTo->Position()) - Vec2(node.LocalPosition()));
  }

 private:
  Ref<Node> tiedTo = Scene("tiedTo");
};
COMPONENT(Action98_Line);

/// An astronaut leaves a space station by its airlock, without his line. A tourist floats while the planets
/// of the gravity machine are in their orbits, and finds no floor when her weight comes back.
class Action98 : public ActionModel {
 public:
  STEPS(HatLeft = 1, GetBottle, UseBottle, OutCapsule, GetCut, UseCut, WormLeft, WormRight, GetGreenBall,
        UseGreenBall, AirTightDoor, CenterScreen, HideCenterScreen, Research, Info, GetRedBall, UseRedBall,
        Railway, HideRailWay, SwichGravity, FloorMid, UseYellowBall, UseBlueBall, UseGreenBall2, UseRedBall2,
        SwichGravity2)
  Action98() {
    On(Step::HatLeft, &Action98::ClickHat);
    On(Step::UseBottle, &Action98::UseBottle, MayFail);
    On(Step::OutCapsule, &Action98::OpenCapsule);
    On(Step::WormLeft, &Action98::WormLeft);
    On(Step::WormRight, &Action98::WormRight);
    On(Step::UseCut, &Action98::UseCut, MayFail);
    On(Step::AirTightDoor, &Action98::ClickAirTightDoor);
    On(Step::Research, &Action98::Research);
    On(Step::Info, [this] { centerScreen->Play("3_chuxian_3"); });
    On(Step::GetRedBall, &Action98::GetRedBall);
    // Each handler keeps a pointer to its entry, so the loop has to go by reference and `balls`
    // has to stay in place as long as the handlers live.
    for (Ball& ball : balls)
      On(
          ball.step, [this, which = &ball] { DragBall(*which); }, MayFail);
    On(Step::SwichGravity, &Action98::SwichGravity);
    On(Step::FloorMid, &Action98::SlideFloor, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    // Scheduled by method and not as a lambda, so that UseBottle can cancel it.
    Every(1, 1, &Action98::CamearRot);
  }

  /// A ball is small while it is held, so that it finds one spot.
  void DragBegin() override {
    ActionModel::DragBegin();
    if (!IsBallHeld()) return;
    m_InputItem->node.SetSize({50, 50});
    m_InputItem->node.ToFront();
  }

  void DragEnd() override {
    // Remembered now, because m_InputItem need not be the ball once the base class has ended the
    // drag. The full size comes back after that call, so whatever happens inside it still sees the
    // small ball.
    const Ref<Node> ball = IsBallHeld() ? Ref<Node>(m_InputItem->node) : none;
    ActionModel::DragEnd();
    if (ball) ball->SetSize({100, 100});
  }

  bool Passes(int step, int hinted) const override {
    // The repeated steps are played with things that carry the earlier number: a hinted
    // UseGreenBall2 needs the ball whose step is UseGreenBall, and an exact match would refuse it.
    // DragBall narrows the choice again.
    return step == hinted || hinted == Step::UseGreenBall2 || hinted == Step::UseRedBall2 ||
           hinted == Step::SwichGravity2;
  }

  // Differs from 0 only while she floats with the floor below her open.
  int HelpIndex() override { return isGravityOpen && isFloorMidLeft ? 98020 : 0; }

  bool IsPreHelpFinish(int step) override {
    // The switch can be flipped back, so its present state counts and not that it was once used.
    if (step == Step::SwichGravity) return isGravityOpen;
    // Blue and yellow start on their rails, so their steps count as finished from the beginning.
    for (const Ball& ball : balls)
      if (step == ball.hint) return ball.isOnRail;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // She falls, and the astronaut will flee: any hint would come too late.
    if (isFloorMidLeft && !isGravityOpen && !isDownPeopleOut) return true;
    // WormLeft shows the cutter 0.8 s after the tap; the hint waits for that.
    if (step == Step::GetCut) return !cutItem->IsActive();
    if (step == Step::Research || step == Step::GetRedBall) return !screen->IsOpen();
    if (step == Step::UseGreenBall2 || step == Step::UseRedBall2) return !RailWay->IsOpen();
    return step == Step::SwichGravity2 && !isDownPeopleOut;
  }

  // The outcome is settled from the start of his flight, and not just when Escape calls Failed.
  bool IsDecided() const override { return ActionModel::IsDecided() || peoples[1]->IsFleeing(); }

  // -- The screen, which shows its files only when the camera is out
  void ScreenOpens() {
    // Chosen anew at each opening: the camera's view while the camera works, then the files, and
    // the research page once that has been reached.
    screen->openClip = !isCameraBroken ? "1_chuxian_1" : isResearchPage ? "2_chuxian_1" : "3_chuxian_1";
    filePage->SetActive(isCameraBroken && !isResearchPage);
  }

  void ScreenOpened() {
    if (!isCameraBroken) centerScreen->Queue("1_chuxian_2", true);
  }

  void ScreenCloses() {
    // The same clip closes the camera's view and the files. The research page has two, for before
    // and after the red ball is taken.
    screen->closeClip = !isResearchPage ? "1_chuxian_3_hui"
                        : isGetRedBall  ? "2_chuxian_3_hui"
                                        : "2_chuxian_2_hui";
  }

  // -- The floors of the shaft
  void HitMidFloor(Collider&, Node&) {
    peoples[0]->Land();
    peoples[0]->moveRoot->SetLocalPosition({peoples[0]->moveRoot->LocalPosition().x, 0});  // on it, not in it
  }

  void HitDownFloor(Collider&, Node&) {
    // A further contact after her death must not start the astronaut's flight again.
    if (peoples[0]->isDeath) return;
    PlaySound("crash");
    peoples[0]->Die();
    // With the astronaut already outside, nobody is left to run for the exit.
    if (isDownPeopleOut) return;
    peoples[1]->SetScaleX(false);
    // PeopleOutDoor opens his exit after 1 s, and while it is pending PeopleOut does not pull him
    // away. If he reaches the exit, Escape fails the level.
    peoples[1]->Flee(doorNasaPos, 1, 10, {this, &Action98::Escape});
    peoples[1]->PlayFace(FaceType::wenhao);
    After(1, &Action98::PeopleOutDoor);
  }

 private:
  // -- The hat and the camera
  void ClickHat() {
    PlaySound("spring");
    hatLeft->Play("action1");
    hatLeft->Queue("action2");
    // Help waits for the 2.6 s until the bottle is handed over; the timer has to clear this again.
    Hints().isHelpWaitTime = true;
    After(2.6f, [this] {
      hatLeft->Queue("action3");
      GiveItem(bottleItem, 98001);
      Hints().isHelpWaitTime = false;
    });
  }

  void CamearRot() {
    constexpr std::array pans{"1to2", "2to3", "3to2", "2to1"};
    // The count goes round the four clips, each beginning where the one before ends: 0 gives 1to2,
    // 3 gives 2to1, and 4 gives 1to2 again.
    camera->Play(pans[cameraIndex++ % pans.size()]);
  }

  void UseBottle() {
    if (!DropOn(cameraRect)) return;
    // Without this the next pan would replace the idle4 clip of the broken camera.
    Cancel(&Action98::CamearRot);
    isCameraBroken = true;
    PlaySound("electric");
    camera->Play("idle4");
    cameraBomb->Play("bomb");
    watched->SetActive(false);
    screen->Close();
  }

  void Research() {
    isResearchPage = true;
    centerScreen->Play("3_chuxian_4");
    filePage->SetActive(false);
    researchPage->SetActive(true);
  }

  void GetRedBall() {
    // ScreenCloses reads this to choose its clip, so it has to be set before the screen closes.
    isGetRedBall = true;
    centerScreen->Play("2_chuxian_3");
    m_InputItem->node.Get<Image>()->color = {};
    GetItem();
    After(0.4f, [this] { screen->CloseForGood(); });
  }

  // -- The planets
  struct Ball {
    // `step` is the number the ball carries when it is dragged, `hint` the step under which help
    // asks for it on the rail.
    Step step, hint;
    // DragBall accepts any spot of the ball's own rail, so this does not tell which one it is on.
    bool isOnRail;
  };

  void OpenCapsule() {
    PlaySound("steam");
    outCapsule->Play("2_kai");
    outCapsule->Queue("3_idle", true);
    greenBall->SetActive(true);
    Hints().isHelpWaitTime = true;
    After(0.5f, [this] {
      GiveItem(greenBall, 98003);
      Hints().isHelpWaitTime = false;
    });
  }

  bool IsBallHeld() const {
    return m_InputItem && std::ranges::any_of(balls, [this](const Ball& ball) {
             return m_InputItem->stepIndex == ball.step;
           });
  }

  void DragBall(Ball& ball) {
    // During help only the hinted ball may move, under either of its two numbers.
    if (!RailWay->IsOpen() || (Hints().isHelping && !IsHinted(ball.step) && !IsHinted(ball.hint))) return;
    // The ball's place in `balls` picks its rail: red is entry 0 and uses ways[0], so both lists
    // need the same order.
    const std::vector<Ref<Node>> spots = ways[&ball - balls.data()]->Children();
    const auto spot = std::ranges::find_if(spots, [this](const Ref<Node>& each) { return LiesOn(each); });
    if (spot == spots.end()) return;
    Done();
    PlaySound("tap");
    SetTouchable(Place(wayRoot, (*spot)->LocalPosition()), true);
    // The ball now belongs to the rail: it can be dragged again, and its starting place is the
    // spot it has just taken.
    m_InputItem->isItem = false;
    m_InputItem->isBack = true;
    m_InputItem->beginPos = (*spot)->Position();
    ball.isOnRail = true;
    // Red and green decide this, as the others start in place. If red goes on first, this returns;
    // green then opens the door. Closing the panel also stops DragBall from moving balls.
    if (!IsBallRight()) return;
    PlaySound("unlock");
    RailWay->Close();
    doorControl->Play("action1");
  }

  bool IsBallRight() const { return std::ranges::all_of(balls, &Ball::isOnRail); }

  // -- The tourist
  void SwichGravity() {
    if (!IsBallRight()) return;
    isGravityOpen = !isGravityOpen;
    PlaySound("switch");
    swichG->Play(isGravityOpen ? "on" : "off");
    People& tourist = *peoples[0];
    // The switch itself still works after her death, but she is no longer moved.
    if (tourist.isDeath) return;
    if (isGravityOpen) {
      // She may be in the middle of a fall, so that ends before she is drawn up.
      tourist.Land();
      tourist.InitMove(upPos->Position(), 1, "shizhong", "shizhong");
    } else {
      tourist.SetScaleX(false);  // so that she has room to lie down
      tourist.Play(AnimationType::Idle);
      tourist.Fall();
    }
  }

  void SlideFloor() {
    floorMid->Play(isGravityOpen ? "action2" : "action1");
    // Without floating there is no opening: the other clip plays, and the step stays undone.
    if (!isGravityOpen) return peoples[0]->PlayFace(FaceType::wenhao);
    Done();
    PlaySound("door");
    isFloorMidLeft = true;
    floorTop->SetActive(false);
  }

  // -- The worm
  void WormLeft() {
    isWormLeftBroken = true;
    // The digit depends on whether the other side is already open: left first plays open_L1, and
    // right after it open_R2.
    worm->Play(isWormRightBroken ? "open_L2" : "open_L1");
    After(0.8f, [this] { cutItem->SetActive(true); });
  }

  void WormRight() {
    isWormRightBroken = true;
    worm->Play(isWormLeftBroken ? "open_R2" : "open_R1");
    After(0.8f, [this] { titbit->SetActive(true); });
  }

  // -- The astronaut
  void UseCut() {
    if (!DropOn(lineRoot->node)) return;
    // Set at the drop and not after the 0.6 s of cutting, so that if the wind takes him meanwhile,
    // PeopleOut already finds him loose.
    isCutLine = true;
    Work("jiandao_jian", 0.6f);
    After(0.6f, [this] {
      PlaySound("rope-cut");
      lineRoot->Cut();
      // If he is still inside, he stays where he is, and PeopleOut reads isCutLine later.
      if (isDownPeopleOut) DriftOff("idle");
    });
  }

  void ClickAirTightDoor() {
    PlaySound("door");
    AirTightDoor->Play("action1");
    After(0.5f, &Action98::PeopleOut);
  }

  /// The wind takes him even on his way to the exit, but not while he is rooted to the spot with fright.
  void PeopleOut() {
    effectWind->SetActive(true);
    isDownPeopleOut = true;
    if (IsPending(&Action98::PeopleOutDoor)) return;
    peoples[1]->EndFlight();
    // `isLoose` is a copy of isCutLine from the start of this move. If the line is cut on the way,
    // UseCut starts the drift itself; reading the flag on arrival could start it a second time.
    peoples[1]->InitMove(peopleDoorPos->Position(), 20, "shizhong", "shizhong",
                         {this, [this, isLoose = isCutLine] {
                            Ease::ScaleTo(peoples[1]->moveRoot, {0.8f, 0.8f});
                            if (isLoose) return DriftOff("shizhong");
                            peoples[1]->InitMove(peopleDoorOutPos->Position(), 20, "shizhong", "shizhong");
                          }});
  }

  void DriftOff(const std::string& clip) {
    peoples[1]->InitMove(peopleOutPos->Position(), 20, clip, clip,
                         {this, [this] { peoples[1]->Collapse("Frozen"); }});
  }

  void PeopleOutDoor() {
    doorNasa->speed = 2;
    doorNasa->Play("action1");
  }

  void Escape() {
    peoples[1]->moveRoot->SetActive(false);
    // He has just been hidden, so the line is taken in as well and does not stay stretched to
    // where he was.
    lineRoot->Cut();
    doorNasa->Play("shut");
    Failed();
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the tourist and the astronaut
  Ref<Skeleton> hatLeft = Scene("hatLeft"), camera = Scene("camera"), cameraBomb = Scene("cameraBomb");
  Ref<Node> bottleItem = Scene("bottleItem"), cameraRect = Scene("cameraRect"), watched = Scene("watched");
  Ref<Panel> screen = Scene("screen"), RailWay = Scene("RailWay");
  Ref<Skeleton> centerScreen = Scene("centerScreen"), outCapsule = Scene("outCapsule");
  Ref<Node> filePage = Scene("filePage"), researchPage = Scene("researchPage");
  Ref<Node> greenBall = Scene("greenBall"), wayRoot = Scene("wayRoot");
  std::vector<Ref<Node>> ways = Scene("ways");  // the spots of each rail, in the order of `balls`
  Ref<Skeleton> doorControl = Scene("doorControl"), swichG = Scene("swichG"), floorMid = Scene("floorMid");
  Ref<Node> floorTop = Scene("floorTop"), upPos = Scene("upPos");
  Ref<Skeleton> worm = Scene("worm");
  Ref<Node> cutItem = Scene("cutItem"), titbit = Scene("titbit");  // what its heads have swallowed
  Ref<Action98_Line> lineRoot = Scene("lineRoot");
  Ref<Skeleton> AirTightDoor = Scene("AirTightDoor"), doorNasa = Scene("doorNasa");
  Ref<Node> effectWind = Scene("effectWind"), doorNasaPos = Scene("doorNasaPos");
  Ref<Node> peopleDoorPos = Scene("peopleDoorPos"), peopleDoorOutPos = Scene("peopleDoorOutPos");
  Ref<Node> peopleOutPos = Scene("peopleOutPos");

  // Red and green have to be found and placed, with a separate step for the hint. Blue and yellow
  // are in place already, so one step serves as both.
  std::array<Ball, 4> balls{{{Step::UseRedBall, Step::UseRedBall2, false},
                             {Step::UseGreenBall, Step::UseGreenBall2, false},
                             {Step::UseBlueBall, Step::UseBlueBall, true},
                             {Step::UseYellowBall, Step::UseYellowBall, true}}};
  size_t cameraIndex = 0;
  bool isCameraBroken = false, isResearchPage = false, isGetRedBall = false;
  bool isGravityOpen = false, isFloorMidLeft = false;
  bool isWormLeftBroken = false, isWormRightBroken = false, isCutLine = false, isDownPeopleOut = false;
};
// These methods are reached by name, so a changed string has to be changed wherever it is used.
COMPONENT(Action98)
    .Offers("ScreenOpens", &Action98::ScreenOpens)
    .Offers("ScreenOpened", &Action98::ScreenOpened)
    .Offers("ScreenCloses", &Action98::ScreenCloses)
    .Offers("HitMidFloor", &Action98::HitMidFloor)
    .Offers("HitDownFloor", &Action98::HitDownFloor);
