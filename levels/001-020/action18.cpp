#include "levelkit/level.h"

/// A gym over two shops. At its top speed the treadmill throws its runner, and the dancer behind him, through
/// the glass; two signs that give everything away lure the shoppers under a floor that bears only one blow.
class Action18_TestB : public ActionModel {
 public:
  STEPS(Running = 1, RunningAdd, Off, NumberDrag, CutLine, DragRubbish, Glass, Sport, ClickRubbish, Bag,
        ShopBlue, ShopRed, OffLeft, OffRight)
  Action18_TestB() {
    On(Step::Running, &Action18_TestB::SwitchOn);
    On(Step::RunningAdd, &Action18_TestB::AddSpeed, MayFail);
    On(Step::NumberDrag, &Action18_TestB::DropNumber, MayFail);
    On(Step::OffLeft, &Action18_TestB::TurnLeft, MayFail);
    On(Step::OffRight, &Action18_TestB::TurnRight, MayFail);
    On(Step::Sport, &Action18_TestB::DropDumbbells);
    On(Step::CutLine, &Action18_TestB::Sever);
    On(Step::DragRubbish, &Action18_TestB::ShoveBin);
    On(Step::ClickRubbish, [this] { rubbish->Play("idol"); });
    On(Step::Bag, &Action18_TestB::PunchBag);
  }

  bool IsPreHelpFinish(int step) override {
    if (step == Step::OffLeft) return offLeft.IsFree();
    if (step == Step::OffRight) return offRight.IsFree();
    return ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override { return (step == Step::Sport || step == Step::CutLine) && !isShopping; }

  /// With lamp and dumbbells on their way the floor is as good as broken.
  bool IsDecided() const override {
    const HelpMgr& hints = Hints();
    return (hints.isDoStep(int(Step::Sport)) && hints.isDoStep(int(Step::CutLine))) ||
           ActionModel::IsDecided();
  }

  /// The bin is there to be swiped, but answers a tap as well.
  void Click() override {
    if (Input().TouchedUI.Get() == &rubbish->node) return DoStep(int(Step::ClickRubbish));
    ActionModel::Click();
  }

  void OnHitMidFloor(Collider& weight, Node&) {
    const bool counts = weight.node.tag == "light" || !std::exchange(isDumbbellHited, true);
    if (counts) Blow();
  }
  /// The lamp and a dumbbell have met.
  void OnHitDumbbell(Collider&, Node&) { Blow(); }
  /// Something has come down in the street.
  void HitFloor(Collider& fallen, Node&) {
    fallen.node.tag.clear();  // what lies there kills nobody who runs past
    if (!std::exchange(isHitFloor, true)) Scare();
  }

 protected:
  // -- The treadmill

  void PressPlus() {
    ++runningSpeed;
    PlaySound("switch");
    if (runningSpeed == 1) runner->Play(AnimationType::Walk2);
    ShowSpeed(std::min(runningSpeed + 1, topSpeed));
  }

  int runningSpeed = 0;
  bool isDragNumber = false;  // the belt speeds up by itself

 private:
  static constexpr int topSpeed = 9;

  void SwitchOn() {
    Sceen->SetActive(true);
    PlaySound("switch");
  }
  void AddSpeed() {
    if (runningSpeed == topSpeed || isDragNumber) return;
    PressPlus();
    if (runningSpeed < topSpeed) return;
    Done();
    RunAway();
  }
  void DropNumber() {
    if (!DropOn(numberRect, Sceen->IsActive() && runningSpeed < topSpeed)) return;
    Done(Step::RunningAdd);  // the button is dead from now on, so its hint must go
    KeepTool()->SetActive(false);
    RunAway();
  }
  void RunAway() {
    isDragNumber = true;
    Every(0.1f, 0.1f, &Action18_TestB::Climb);
  }
  void Climb() {
    constexpr int runsFrom = 5;
    runningSpeed = std::min(runningSpeed + 1, topSpeed);
    PlaySound("wheel-tick");
    if (runningSpeed >= runsFrom && !std::exchange(isPeople1Run, true)) runner->Play(AnimationType::Run2);
    ShowSpeed(runningSpeed);
    if (runningSpeed < topSpeed) return;
    Cancel(&Action18_TestB::Climb);
    After(1.5f, &Action18_TestB::People1Move);
  }
  void ShowSpeed(int beltSpeed) {
    spr_RunningSpeed->SetSprite(LoadSprite(Join("Texture/mission_18/num", runningSpeed)));
    if (beltSpeed > 1) running->Play(Join("speed", beltSpeed), true);
    runner->peopleSpine->speed = 1 + 0.1f * runningSpeed;
  }

  void People1Move() {
    if (hasLeftBelt) return;
    PlaySound("whoosh");
    Throw(runner, "aniPeople1");
    After(0.2f, [this] { Throw(dancer, "aniPeople3"); });
    After(0.6f, &Action18_TestB::GlassBroken);
    After(1, &Action18_TestB::PeopleDie);
  }
  static void Throw(Ref<People> who, const std::string& way) {
    who->Play(AnimationType::Startle);
    who->AniPlay(way);
  }
  void GlassBroken() {
    glass->SetActive(false);
    effectGlass->SetActive(true);
    for (const Ref<People>& who : {runner, dancer}) who->Play(AnimationType::Fall);
  }
  void PeopleDie() {
    PlaySound("crash");
    for (const Ref<People>& who : {runner, dancer}) {
      who->ShowBlood();
      who->Death();
    }
  }

  // -- The signs

  struct Sign {
    Ref<Image> picture;
    std::vector<SpriteRef> faces;  // the first gives everything away
    int index = 3;                 // of the face that shows, from 1
    bool IsFree() const { return index == 1; }
  };

  void TurnLeft() { TurnSign(offLeft); }
  void TurnRight() { TurnSign(offRight); }
  void TurnSign(Sign& sign) {
    sign.index = sign.IsFree() ? 3 : sign.index - 1;
    sign.picture->SetSprite(sign.faces.at(sign.index - 1));
    PlaySound("card-flip");
    if (sign.IsFree()) Done();
    if (offLeft.IsFree() && offRight.IsFree() && !isHitFloor) GoShopping();
  }
  void GoShopping() {
    for (const Ref<People>& shopper : shoppers) shopper->PlayFace(FaceType::xin);
    shoppers[0]->InitMove(peopleShop2Point->Position(), 6, {this, [this] { isShopping = true; }});
    shoppers[1]->InitMove(peopleShop1Point->Position(), 6);
  }

  // -- The middle floor

  void DropDumbbells() {
    ReleaseAll(Dumbbell);
    PlaySound("spring");
  }
  /// The first one cracks it, the second breaks it.
  void Blow() {
    if (++hitTimes > 2) return;
    broken->SetActive(hitTimes == 1);
    if (hitTimes == 2) {
      Decide();
      midFloor->BreakFloor(hole.x, hole.y);
      return;
    }
    PlaySound("crash");
    for (const Ref<People>& who : {runner, dancer, shoppers[0], shoppers[1]}) who->PlayFace(FaceType::wenhao);
  }

  void Scare() {
    Decide();
    for (const Ref<People>& shopper : shoppers) shopper->Flee(peopleOut2Point);
    if (runningSpeed == topSpeed) return;
    runner->Startle();
    dancer->Startle();
    After(1.5f, &Action18_TestB::PeopleMoveOut);
  }
  /// A belt that has reached its top speed meanwhile still gets them.
  void PeopleMoveOut() {
    if (runningSpeed == topSpeed) return;
    hasLeftBelt = true;
    runner->Flee(point1, 0, 10, {this, [this] { runner->Flee(peopleOut1Point, 0); }});
    dancer->Flee(peopleOut1Point, 0, 10, {});
  }

  // -- Side gags

  void ShoveBin() {
    if (std::exchange(isRubbish, true)) return;
    rubbish->Play("lajitong");
    PlaySound("crash");
    skeleton->node.SetActive(true);
    skeleton->AddForce({1000, 0});
  }
  void PunchBag() {
    PlaySound("whoosh");
    for (const Ref<Body>& part : bagRoot->GetAllBelow<Body>()) {
      part->drag = part->spinDrag = 2;
      part->velocity = {};
      bag->AddForce({5, 0});
    }
  }

  Ref<People> runner = Scene("runner"), dancer = Scene("dancer");
  Ref<Skeleton> running = Scene("running");
  Ref<Node> Sceen = Scene("Sceen"), numberRect = Scene("numberRect");  // the display, and where the 9 fits
  Ref<Image> spr_RunningSpeed = Scene("spr_RunningSpeed");
  Ref<Node> glass = Scene("glass"), effectGlass = Scene("effectGlass");
  Ref<Node> point1 = Scene("point1"), peopleOut1Point = Scene("peopleOut1Point");  // off the belt, and out
  bool isPeople1Run = false, hasLeftBelt = false;

  std::vector<Ref<People>> shoppers = Scene("shoppers");  // the first has the longer way
  Sign offLeft{Scene("offLeft"), Scene("offLeftFaces")}, offRight{Scene("offRight"), Scene("offRightFaces")};
  Ref<Node> peopleShop1Point = Scene("peopleShop1Point"), peopleShop2Point = Scene("peopleShop2Point");
  Ref<Node> peopleOut2Point = Scene("peopleOut2Point");
  bool isShopping = false;  // both have arrived

  Ref<Storey> midFloor = Scene("midFloor");
  Vec2 hole = Scene("hole");  // from where to where it breaks
  Ref<Node> broken = Scene("broken"), Dumbbell = Scene("Dumbbell");
  int hitTimes = 0;
  bool isDumbbellHited = false, isHitFloor = false;

  Ref<Skeleton> rubbish = Scene("rubbish");
  Ref<Body> skeleton = Scene("skeleton");  // carries the second bone, unless that has been collected
  Ref<Node> bagRoot = Scene("bagRoot");
  Ref<Body> bag = Scene("bag");
  bool isRubbish = false;
};
COMPONENT(Action18_TestB)
    .Offers("OnHitMidFloor", &Action18_TestB::OnHitMidFloor)
    .Offers("OnHitDumbbell", &Action18_TestB::OnHitDumbbell)
    .Offers("HitFloor", &Action18_TestB::HitFloor);

/// The button stops at 4: only the number of the house takes the treadmill further.
class Action18 : public Action18_TestB {
 public:
  Action18() {
    On(Step::RunningAdd, [this] {
      if (runningSpeed < 4 && !isDragNumber) PressPlus();
    });
  }
};
COMPONENT(Action18);
