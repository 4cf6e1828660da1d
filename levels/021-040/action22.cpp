/*
 * Two chains of steps run side by side and meet in the driver. The broken heap frees the fan's
 * switch, and a crane that arrives on the left while the fan turns loses its line; the load then
 * swings into the car, the mechanic dies and the driver flees. In the other chain the spanner
 * loosens the wheel and the air bottle shoots it at the driver, so that one has to finish before
 * he is gone. Delayed calls link the stages, and the hints wait on the same flags and pending
 * calls.
 */
#include "levelkit/level.h"

/// A garage. A loose wheel that is pumped up flies at the racing driver; the fan cuts the rope of the crane,
/// whose engine swings against the car over the mechanic. A driver who lives to see that runs away.
class Action22 : public ActionModel {
 public:
  STEPS(Trolley = 1, EleSwich, WheelHeap, Box, GetSpner, UseSpner, AirBottle)
  Action22() {
    On(Step::Trolley, &Action22::ClickTrolley);
    On(Step::EleSwich, &Action22::ClickEleSwich);
    On(Step::WheelHeap, &Action22::ClickWheelHeap);
    On(Step::Box, &Action22::ClickBox);
    On(Step::UseSpner, &Action22::UseSpner, MayFail);
    On(Step::AirBottle, &Action22::ClickAirBottle, MayFail);
  }

  // The line is cut when the crane arrives on the left, so one already standing there has to go
  // right and come back. That case gets 22100, and a crane on the right gets 22001.
  int HelpIndex() override {
    if (!isFanWork) return 22002;
    if (isCutLine) return 0;
    return isCranLeft ? 22100 : 22001;
  }
  bool IsPreHelpFinish(int step) override {
    // The switch goes both ways, so the step counts as finished by the fan's present state.
    return step == Step::EleSwich ? isFanWork : ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    if (isCraneMoving) return true;  // what it does may settle the end
    if (step == Step::GetSpner) return IsPending(&Action22::ShowSpner);
    if (step == Step::UseSpner) return isAirBottle;
    return step == Step::AirBottle && IsSpnering();
  }

  void HitCar(Collider& load, Node&) {
    if (std::exchange(isHitCar, true)) return;
    Effect::Show("FX/Shards", load.node);
    carLeft->Play("shengjiangji_xiajiang");
    After(0.3f, &Action22::People0Die);
  }

 private:
  // -- The fan

  void ClickWheelHeap() {
    isWheelHeapBroken = true;
    wheelHeap->Play("death");
    PlaySound("spring");
  }
  void ClickEleSwich() {
    if (!isWheelHeapBroken) return;
    isFanWork = !isFanWork;
    m_InputItem->ways = {isFanWork ? InputType::Down : InputType::Up};
    eleSwich->Play(isFanWork ? "open" : "idle");
    fanSpine->Play(isFanWork ? "open" : "idle", isFanWork);
    PlaySound("switch");
  }

  // -- The crane and the mechanic

  void ClickTrolley() {
    // The flag bars a second pull for 1.5 s: 0.5 s for the lever and 1 s for the crane. isCranLeft
    // still tells the old side here, and CraneMove flips it.
    if (std::exchange(isCraneMoving, true)) return;
    m_InputItem->ways = {isCranLeft ? InputType::Left : InputType::Right};  // back again
    trolleySpine->Play(isCranLeft ? "yaogan_2" : "yaogan_1");
    PlaySound("switch");
    After(0.5f, &Action22::CraneMove);
  }
  void CraneMove() {
    crane->Play(isCranLeft ? "anim_R" : "anim_L");
    isCranLeft = !isCranLeft;
    After(1, &Action22::CraneArrives);
  }
  void CraneArrives() {
    isCraneMoving = false;
    // Both conditions are tested at the moment of arrival. Starting the fan while the crane
    // already stands on the left cuts nothing.
    if (isCranLeft && isFanWork) CutLine();
  }
  void CutLine() {
    Decide();
    if (!std::exchange(isCutLine, true)) PlaySound("rope-cut");
    cutLine->SetActive(false);
    lineRoot->Release();
    // The push to the left comes after the release; the swinging load then reports its contact
    // through HitCar.
    craneCollider->AddForce({-1000, 0});
  }
  void People0Die() {
    Effect::Show("FX/Rubble", mechanic->moveRoot);
    mechanic->Die(AnimationType::Death_Car);
    PeopleMoveOut();
  }

  // -- The wheel and the driver

  void ClickBox() {
    Box->Play("1to2");
    After(0.5f, &Action22::ShowSpner);
  }
  void ShowSpner() {
    spner->SetActive(true);
    ReleaseAll(spner);
  }
  void UseSpner() {
    if (!DropOn(wheelRect, !isWheelBroken && !isAirBottle)) return;
    // Set at once, though the work takes 2 s. ClickAirBottle therefore also asks IsSpnering, or
    // the bottle would treat a half-loosened wheel as loose.
    isWheelBroken = true;
    spnerObj->SetActive(true);
    aniWheel->Play("aniWheel");
    After(2, &Action22::WheelBrokenEnd);
  }
  bool IsSpnering() const { return IsPending(&Action22::WheelBrokenEnd); }
  void WheelBrokenEnd() {
    spnerObj->SetActive(false);
    aniWheel->Stop();
    // Stopping the clip can leave the wheel turned, so its rotation is put back to 0.
    aniWheel->node.SetLocalRotation(0);
    wheel->Play("loose", true);
    carRight->Play("tuntai_2_1da");
  }

  void ClickAirBottle() {
    // The order matters: a tap during the spanner's work must return before the exchange, or it
    // would spend the bottle.
    if (IsSpnering() || std::exchange(isAirBottle, true)) return;
    Done();
    air->SetActive(true);
    carRight->Play(isWheelBroken ? "tuntai_3fei" : "luntai_1_zha");
    wheel->Play(isWheelBroken ? "tuntai_2_2fei" : "luntai_1_zha");
    if (isWheelBroken) {
      // The flight starts after 3.1 s and lasts 0.4 s, so the wheel arrives 3.5 s after the tap.
      After(3.5f - flightTime, [this] { Start(ShootWheel()); });
    } else {
      Decide();
      After(3, [this] { Effect::Show("FX/Blast", wheelRect, 0.6f); });
      After(3.2f, &Action22::PeopleMoveOut);
    }
  }
  /// It finds the driver's head, also when he runs; out of the picture he is safe.
  Routine ShootWheel() {
    PlaySound("whoosh");
    const Vec3 from = aniWheel->node.Position();
    // The start point is fixed and the target is read anew in each frame, so the wheel follows a
    // running driver. Frames of 0.1 s add 0.25 each, and the clamp to 1 ends the flight exactly on
    // the target.
    for (float part = 0; part < 1;) {
      co_await NextFrame();
      part = std::min(1.0f, part + Time::Delta() / flightTime);
      aniWheel->node.SetPosition(Lerp(from, Vec3(driver->moveRoot->ToWorld({60, 200})), part));
    }
    if (!driver->IsInPicture()) co_return;
    aniWheel->Play("bounce");
    PlaySound("crash");
    driver->Die();
    mechanic->PlayFace(FaceType::wenhao);
  }
  void PeopleMoveOut() {
    // The blast and the mechanic's death both lead here, and the first one sends him off.
    if (!std::exchange(isMoveOut, true)) driver->Flee(moveOutPos);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");
  // Members are initialised in the order of declaration, so peoples must stay above this line.
  // at() throws if the scene lists fewer than two.
  Ref<People> mechanic = peoples.at(0), driver = peoples.at(1);
  Ref<Node> moveOutPos = Scene("moveOutPos");
  bool isMoveOut = false;

  Ref<Skeleton> wheelHeap = Scene("wheelHeap"), eleSwich = Scene("eleSwich"), fanSpine = Scene("fanSpine");
  bool isWheelHeapBroken = false, isFanWork = false;

  Ref<Skeleton> trolleySpine = Scene("trolleySpine");
  Ref<ClipPlayer> crane = Scene("crane"), carLeft = Scene("carLeft");
  Ref<Body> craneCollider = Scene("craneCollider");  // the load
  Ref<Rope> lineRoot = Scene("lineRoot");            // on which it swings
  Ref<Node> cutLine = Scene("cutLine");              // which holds it back
  bool isCranLeft = false, isCraneMoving = false, isCutLine = false, isHitCar = false;

  static constexpr float flightTime = 0.4f;
  Ref<Skeleton> Box = Scene("Box"), carRight = Scene("carRight"), wheel = Scene("wheel");
  Ref<Node> spner = Scene("spner"), spnerObj = Scene("spnerObj");  // in the box, and at work
  Ref<Node> wheelRect = Scene("wheelRect"), air = Scene("air");
  Ref<ClipPlayer> aniWheel = Scene("aniWheel");
  bool isWheelBroken = false, isAirBottle = false;
};
COMPONENT(Action22).Offers("HitCar", &Action22::HitCar);
