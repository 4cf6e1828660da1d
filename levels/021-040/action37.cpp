/*
 * Runs a level in which three parts, wheel, heart and disc, are fitted in any order and a button
 * tries the robot as it stands. The handlers record each part in a flag, and StartRobot picks the
 * outcome from the three flags. Wheel and heart can be touched only after OpenSafeBox, the disc
 * after the bucket is swiped, and the heart fits only when the lift has come down. With all three
 * in place the button drops the lift, and its collision callbacks do the killing.
 */
#include "levelkit/level.h"

/// Engineers have all but finished a giant robot. With its wheel and its heart it is a friendly fellow; with
/// the disc that somebody hid under a bucket it brings the lift down on their boss.
class Action37 : public ActionModel {
 public:
  // GetHeart is pinned to 16 while Input0 is 6, which leaves 7 to 15 without names here.
  STEPS(SlideBucket = 0, ClickBucket, GetWheel, UseWheel, OpenKeyboard, CloseKeyboard, Input0, GetHeart = 16,
        GetCdCard, MoveLift, UseHeart, UseCdCard, ClickControlBtn)
  Action37() {
    On(Step::SlideBucket, &Action37::SlideBucket);
    On(Step::ClickBucket, [this] { bucketSpine->Play("click"); });
    On(Step::MoveLift, &Action37::MoveLift);
    On(Step::UseWheel, &Action37::UseWheel, MayFail);
    On(Step::UseHeart, &Action37::UseHeart, MayFail);
    On(Step::UseCdCard, &Action37::UseCdCard, MayFail);
    On(Step::ClickControlBtn, &Action37::ClickControlBtn, MayFail);
  }

  bool HoldsHint(int step) override {
    // True keeps the hint back: for wheel and heart until the safe is open, and for placing the
    // heart until the lift is down, the same condition that UseHeart puts on the drop.
    if (step == Step::GetWheel || step == Step::GetHeart) return !isSafeOpen;
    return step == Step::UseHeart && !_liftMoved;
  }

  /// The bucket is there to be swiped, but answers a tap as well.
  void Click() override {
    if (Input().TouchedUI == bucketTouch) return DoStep(int(Step::ClickBucket));
    ActionModel::Click();
  }

  /// The riders fill most of the lift: a pull down over them means it, too.
  void Swipe(InputType way) override {
    // The touch must be redirected before the base class handles the swipe. Swipes in other
    // directions keep their target.
    for (const int rider : riders)
      if (way == InputType::Down && Input().TouchedUI == peoples[rider]->moveRoot)
        Input().TouchedUI = lift->node;
    ActionModel::Swipe(way);
  }

  void OnUpdate() override {
    if (_moveLift) LowerLift();
  }

  void OpenSafeBox() {
    PlaySound("unlock");
    boxDoor->Play("kai");
    After(0.5f, [this] {
      isSafeOpen = true;
      SetTouchable(heartTouch, true);
      SetTouchable(wheelTouch, true);
    });
  }

  /// The lift has reached the boss, and presses him flat.
  void OnTriggerEnterEvent(Collider&, Node&) override {
    peoples[boss]->Die();
    Ease::ScaleTo(peoples[boss]->node, Vec2{1.1f, 0.35f}, 6);
  }

  void ColliderFloor(Collider&, Node&) {
    // The scientist's isDeath doubles as the mark of a first landing, so it is read before the
    // loop kills him.
    if (!peoples[scientist]->isDeath) Effect::Show("FX/Rubble", lift->node);
    for (const int rider : riders) peoples[rider]->Die();
  }

 private:
  // -- The bucket and the lift
  void SlideBucket() {
    PlaySound("crash");
    bucketSpine->node.SetScale({m_InputType == InputType::Left ? -1.0f : 1.0f, 1});
    bucketSpine->Play("daoxia");
    SetTouchable(cdTouch, true);
  }

  void MoveLift() {
    // This only starts the ride; OnUpdate then calls LowerLift each frame until it clears the
    // flag.
    _moveLift = true;
    downArrow->SetActive(false);
    PlaySound("switch");
    peoples[mechanic]->Stop();
    peoples[mechanic]->Play(AnimationType::Idle);
    for (const int rider : riders) peoples[rider]->PlayFace(FaceType::wenhao);
  }

  void LowerLift() {
    constexpr float LiftEndPosY = 180, ErrorRange = 5;
    Node& cage = lift->node;
    cage.SetPosition(cage.Position() - Vec3{0, downSpeed * Time::Delta(), 0});
    // Movement is in world units, but the stop is tested in local ones. Below 185 the cage snaps
    // to 180: at speed 10 a 0.02 s frame moves it 0.2, so 185.1 becomes 184.9 and then 180. A long
    // frame that overshoots 180 is brought back as well.
    if (cage.LocalPosition().y >= LiftEndPosY + ErrorRange) return;
    cage.SetLocalPosition({cage.LocalPosition().x, LiftEndPosY});
    _moveLift = false;
    _liftMoved = true;
    PlaySound("door");
    hatch->Play("open");
  }

  // -- What the robot lacks
  void UseWheel() {
    if (!DropOn(wheelRect)) return;
    hasWheel = true;
    robotSpine->Play("idle3", true);
    wheelGo->SetActive(false);
    peoples[boss]->PlayFace(FaceType::dui);
    CheckPower();
  }

  void UseHeart() {
    if (!DropOn(heartRect, _liftMoved)) return;
    hasHeart = true;
    heartGo->SetActive(true);
    peoples[scientist]->PlayFace(FaceType::dui);
    peoples[mechanic]->PlayFace(FaceType::Smile);
    CheckPower();
  }

  void CheckPower() {
    PlaySound("switch");
    if (hasWheel && hasHeart && !hasCd) screenSpine->Play("nopower_jz");
  }

  void UseCdCard() {
    if (!DropOn(cdCardRect)) return;
    hasCd = true;
    PlaySound("electric");
    Work("animation", 0.533f)->SetPosition(cdCardRect->Position());
    cdSocketSpine->Play("animation");
    // A button press within the last second may still have PlayScreenIdle waiting, which would
    // replace the looping picture started below.
    Cancel(&Action37::PlayScreenIdle);
    screenSpine->Play("huaping_shan", true);
  }

  // -- The button
  void ClickControlBtn() {
    // The exchange tests and locks in one go, so a second press 0.3 s later does nothing; the
    // button frees itself after 0.567 s.
    if (!std::exchange(_canControl, false)) return;
    PlaySound("button");
    controlBtnSpine->Play("kai");
    After(0.067f, [this] { controlBtnSpine->Play("kai_jz"); });
    After(0.567f, [this] {
      controlBtnSpine->Play("guan_jz");
      _canControl = true;
    });
    StartRobot();
  }

  void StartRobot() {
    // The button is free again long before the 2 s are over: after presses at 0 s and 1.5 s, the
    // first timer would otherwise fire half a second into the second try.
    Cancel(&Action37::RobotOpenPlayed);  // the end of an earlier try would cut this one short
    if (hasWheel && hasHeart && hasCd) {
      Done();
      heartGo->SetActive(false);
      robotSpine->Play("attack");
      After(1.5f, &Action37::LiftDropDown);
    } else if (hasWheel || hasHeart) {
      // Wheel alone gives open1, heart alone open2, and both without the disc idle2. A disc beside
      // a single part changes nothing.
      robotSpine->Play(!hasHeart ? "open1" : !hasWheel ? "open2" : "idle2");
      After(2, &Action37::RobotOpenPlayed);
    } else if (!hasCd) {
      screenSpine->Play("nopower_shan", true);
      After(1, &Action37::PlayScreenIdle);
    }
  }

  void RobotOpenPlayed() { robotSpine->Play(hasWheel ? "idle3" : "idle1", true); }
  void PlayScreenIdle() { screenSpine->Play("nopower_jz"); }

  void LiftDropDown() {
    Shake(5);
    PlaySound("crash");
    cables->SetActive(false);
    peoples[mechanic]->SetScaleX(true);  // he will lie on the deck, not beside it
    lift->Release();
    lift->AddForce({0, -attackForce});
    for (const int rider : riders) {
      peoples[rider]->Startle();
      // The riders get a share of the lift's own push: with the defaults, 10000 * 0.8 = 8000.
      peoples[rider]->Fall({0, -attackForce * peopleDropRate});
    }
  }

  // Positions in peoples, so the order of the scene's list matters.
  static constexpr int boss = 0, scientist = 1, mechanic = 2, riders[] = {scientist, mechanic};
  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Skeleton> robotSpine = Scene("robotSpine"), screenSpine = Scene("screenSpine");
  Ref<Skeleton> controlBtnSpine = Scene("controlBtnSpine"), cdSocketSpine = Scene("cdSocketSpine");
  Ref<Node> wheelRect = Scene("wheelRect"), heartRect = Scene("heartRect"), cdCardRect = Scene("cdCardRect");
  Ref<Node> wheelGo = Scene("wheelGo"), heartGo = Scene("heartGo");  // the missing wheel; the heart in place
  Ref<Node> wheelTouch = Scene("wheelTouch"), heartTouch = Scene("heartTouch"), cdTouch = Scene("cdTouch");
  Ref<Skeleton> bucketSpine = Scene("bucketSpine");
  Ref<Node> bucketTouch = Scene("bucketTouch"), cables = Scene("cables"), downArrow = Scene("downArrow");
  Ref<ClipPlayer> boxDoor = Scene("boxDoor"), hatch = Scene("hatch");
  Ref<Body> lift = Scene("lift");
  float downSpeed = Scene("downSpeed", 10.0f), attackForce = Scene("attackForce", 10000.0f);
  float peopleDropRate = Scene("peopleDropRate", 0.8f);
  bool hasWheel = false, hasHeart = false, hasCd = false;
  bool isSafeOpen = false, _canControl = true, _moveLift = false, _liftMoved = false;
};
COMPONENT(Action37)
    .Offers("OpenSafeBox", &Action37::OpenSafeBox)
    .Offers("ColliderFloor", &Action37::ColliderFloor);
