/*
 * Runs a level in which the thief's getaway, once the dial is solved, goes on by itself from Alarm
 * to HandleAirplaneLogic, halting only if the rope is not ready. The player's other work decides
 * how it ends: the wrench sets _airplaneBroken, and the camera's picture sends the guards outside.
 * Strands that may finish in either order meet through flags, as rope and thief do in HookSpawnEnd
 * and People0BeforeHook. The dial has a cycle of its own: PressBegin takes hold, ScrollPwdDoor
 * turns, PressEnd counts a try, and OnUpdate winds it back after a failed round.
 */
#include "levelkit/level.h"

/// A thief, helped into a safe, slides from the bank's roof to his plane, whose wing has been unscrewed. It
/// comes down on the two guards, who have seen the empty safe on their screen and look for him up the road.
class Action76 : public ActionModel {
 public:
  STEPS(ClickBackpack = 1, GetHook, UseHook, ClickHookSpawn, ClickDrawer, GetWrench, UseWrench, SlideCamera,
        OpenMoneyDoor, ScrollPwdDoor, CloseMoneyDoor, ClickPhone = 15, ScrollPwdDoor2 = 20, ScrollPwdDoor3)
  Action76() {
    dragsOnlyHinted = true;
    On(Step::ClickBackpack, [this] { backpackAnim->Play("Action76_BackpackFall"); });
    On(Step::UseHook, &Action76::UseHook, MayFail);
    On(Step::ClickHookSpawn, &Action76::ClickHookSpawn, MayFail);
    On(Step::ClickDrawer, &Action76::ClickDrawer);
    On(Step::UseWrench, &Action76::UseWrench, MayFail);
    On(Step::SlideCamera, &Action76::SlideCamera, MayFail);
    On(Step::ScrollPwdDoor, &Action76::ScrollPwdDoor, MayFail);
    On(Step::ClickPhone, &Action76::ClickPhone);
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    if (_cursorMoveBack) SpinBack();
  }

  // Whether the dial is held is settled once, when the press begins. A press that starts while the
  // dial is winding back stays without effect, even if the dial comes free before it ends.
  void PressBegin() override {
    ActionModel::PressBegin();
    isDialHeld = m_InputItem && m_InputItem->stepIndex == Step::ScrollPwdDoor && IsDialFree();
  }

  void PressEnd() override {
    // Letting go counts as a try at the number under the mark, even if the dial was not turned. If
    // a hint has already stopped the dial, ScrollPwdDoor has cleared the flag and the same press
    // is not counted twice.
    if (std::exchange(isDialHeld, false) && IsDialFree()) AfterScrollPwd();
    ActionModel::PressEnd();
  }

  // The dial's item carries the step ScrollPwdDoor, which would not equal a hint for
  // ScrollPwdDoor2 or ScrollPwdDoor3. Those two therefore let every step through.
  bool Passes(int step, int hinted) const override {
    return step == hinted || hinted == Step::ScrollPwdDoor2 || hinted == Step::ScrollPwdDoor3;
  }

  /// The row that opens the dial's door, or one of the three after it: that of the first number still
  /// missing.
  int HelpIndex() override {
    constexpr int openRow = 76009;
    if (_pwdRight) return 0;
    if (!pwdGo->node.IsActive()) return openRow;
    if (!IsDialFree()) return 0;
    // With a code of 4, 7, 1 and only the 4 found, the first missing number is at index 1, which
    // gives row 76009 + 1 + 1 = 76011. The search cannot run off the end, as AfterScrollPwd calls
    // PwdRight as soon as all are found, and _pwdRight returns above.
    const auto missing = std::ranges::find_if(lock->code, [this](int number) { return IsMissing(number); });
    return openRow + 1 + static_cast<int>(missing - lock->code.begin());
  }

  bool HoldsHint(int step) override { return step == Step::GetWrench && IsPending(&Action76::CanGetWrench); }

  /// While the thief slides to his plane, only a wrench at hand can still loosen its wing in time.
  bool IsDecided() const override {
    // A loosened wing makes this false whatever the thief is doing. Otherwise it turns true when
    // he sets off without a wrench in the player's hands, and at the latest when his slide ends.
    const bool isTooLate = !_airplaneBroken && (hasSlid || (isSliding && !HasItem(wrenchId)));
    return isTooLate || ActionModel::IsDecided();
  }

  // If the screen already shows the safe, the picture changes now. If the camera gets there later,
  // PlayTv finds _noMoney set, so the guards learn of the theft in either order.
  void TriggerPeople(Collider&, Node& money) {
    money.Destroy();
    loot->SetActive(true);
    _noMoney = true;
    if (_curShow == safeShot) PlayTv(safeShot);
  }

 private:
  static constexpr float ClockStep = 30;  // degrees with the clock from one number to the next
  static constexpr int safeShot = 3, emptySafeShot = 4, wrenchId = 76002;
  // Indexes movePoints. Spot1 and Spot2 must stay 0 and 1, for PeopleEatMelon also works out the
  // guard from them.
  enum Point { Spot1, Spot2, Stairs, RoofExit, UnderHook, SlideEnd, Boarding, Escape };

  People& Thief() const { return *peoples[0]; }
  auto Guards() const { return peoples | std::views::drop(1); }

  // -- The rope
  void UseHook() {
    if (!DropOn(hookRect)) return;
    spawnHookSpine->Play("ready", true);
    _hookReady = true;
  }

  void ClickHookSpawn() {
    if (!_hookReady) return;
    Done();
    PlaySound("spring");
    spawnHookSpine->Play("open");
    After(0.8f, &Action76::HookSpawnEnd);
  }

  void HookSpawnEnd() {
    spawnHookSpine->Play("idle2", true);
    _people0CanLeave = true;
    // If the thief is already waiting under the rope, his slide starts here; if not,
    // People0BeforeHook starts it when he gets there.
    if (_people0WaitLeave) PeopleSlide();
  }

  // -- The wing
  void ClickDrawer() {
    PlaySound("door");
    for (const Ref<Skeleton>& drawer : drawerSpines) drawer->Play("drawer1_opening");
    // The wrench becomes touchable only after this half second, and HoldsHint keeps its hint back
    // for the same time.
    After(0.5f, &Action76::CanGetWrench);
  }

  void CanGetWrench() {
    for (const Ref<Skeleton>& drawer : drawerSpines) drawer->Play("drawer1_idle_open", true);
    SetTouchable(wrenchTouch, true);
    wrenchTouch->SetParent(dropWrench);
    ReleaseAll(wrenchTouch);
  }

  void UseWrench() {
    // Refused once the thief is aboard. Before that the wing counts as broken from the drop on,
    // not from the end of the animation.
    if (!DropOn(nailSpine->node, !_airplaneReadyFly)) return;
    Work("animation", 1.5f)->SetPosition(nailSpine->node.Position());
    nailSpine->Play("animation");
    _airplaneBroken = true;
  }

  // -- The camera, and those who watch its picture
  void SlideCamera() {
    // Touch comes back in AfterSlideCamera, so one slide cannot start during another. At the last
    // shot the method returns first, and the camera stays untouchable.
    SetTouchable(cameraSpine, false);
    if (_curShow >= safeShot) return;
    if (_curShow + 1 == safeShot) Done();
    PlaySound("switch");
    cameraSpine->Play(Join(_curShow, "-", _curShow + 1));
    After(0.133f, &Action76::AfterSlideCamera);
  }

  void AfterSlideCamera() {
    // From shot 1 the camera plays 1-2 and then idle2, and the screen action_1to2. The next slide
    // completes the step and leads to shot 3, or on the screen straight to action_2to4 if the
    // money is gone.
    const int before = _curShow++;
    SetTouchable(cameraSpine, true);
    // Must come before PlayTv, which may raise _curShow to emptySafeShot, a number that stands for
    // a picture and not for a position of the camera.
    cameraSpine->Play(Join("idle", _curShow), true);
    PlayTv(before);
  }

  void PlayTv(int before) {
    if (_curShow == safeShot && _noMoney) _curShow = emptySafeShot;
    tvSpine->Play(Join("action_", before, "to", _curShow));
    // The money can go while the screen is still changing to the safe. The earlier call would then
    // already find emptySafeShot and send the guards out, and the new one would send them again.
    Cancel(&Action76::AfterSwitchTv);
    After(0.533f, &Action76::AfterSwitchTv);
  }

  void AfterSwitchTv() {
    tvSpine->Play(Join("idle_", _curShow), true);
    if (_curShow == emptySafeShot) PeopleEatMelon();
  }

  void PeopleEatMelon() {
    for (const Point spot : {Spot1, Spot2}) {
      People& guard = *peoples[1 + spot];
      guard.node.SetParent(outdoors);
      guard.PlayFace(FaceType::wenhao);
      // One flag serves both guards, and the first to arrive sets it.
      guard.InitMove(movePoints[spot]->Position(), 10, {this, [this] { _peopleWait4Death = true; }});
    }
  }

  // -- The dial: three tries must find its three numbers, in any order
  void ClickPhone() {
    PlaySound("hint");
    phoneSpine->Play("open");
    message->SetActive(true);
  }

  bool IsDialFree() const {
    return pwdGo->IsOpen() && !_cursorMoveBack && !IsPending(&Action76::UnlockPwdInHelp);
  }

  // A number already found no longer counts as missing, so trying it again wastes a try. The
  // numbers of the code must differ, or _curRightList could not grow to its length.
  bool IsMissing(int number) const {
    return std::ranges::count(lock->code, number) && !std::ranges::count(_curRightList, number);
  }

  /// The number under the mark; the top is 0 or 12.
  int CalcCursor() const {
    const float wound = cursorRect->Wound();
    // Taking off whole turns with floor also brings negative angles into range: -40 becomes 320,
    // and 320 / 30 rounds to 11. An angle of 95 gives 3, 350 gives 12 and 10 gives 0.
    return static_cast<int>(std::lround((wound - 360 * std::floor(wound / 360)) / ClockStep));
  }

  /// While a hint shows, the dial stops by itself at a right number.
  void ScrollPwdDoor() {
    if (!isDialHeld || !IsDialFree()) return;
    const int before = CalcCursor();
    cursorRect->Turn();
    if (CalcCursor() != before) PlaySound("wheel-tick");
    if (!Hints().isHelping || !IsMissing(CalcCursor())) return;
    // Ends the hold before the try is counted, so that neither further dragging nor the release of
    // this press adds another. The dial then stays locked until UnlockPwdInHelp has run.
    isDialHeld = false;
    AfterScrollPwd();
    After(0.5f, &Action76::UnlockPwdInHelp);
  }

  void UnlockPwdInHelp() {
    // After the last number PwdRight has already completed the step, so nothing more is reported
    // here.
    if (!_pwdRight) DoneAndNextHint(Step::ScrollPwdDoor);
  }

  // Snaps the dial to the number and lights a lamp whether the try was right or wrong. With a code
  // of 2, 5, 9, the tries 5, 5, 9 light three lamps but find only two numbers, so all is cleared
  // and the dial winds back. The reset also keeps _showLight within the list of lamps.
  void AfterScrollPwd() {
    const int number = CalcCursor();
    cursorRect->SetWound(number * ClockStep);
    pwdRightLightGos[_showLight++]->SetActive(true);
    if (IsMissing(number)) _curRightList.push_back(number);
    if (_curRightList.size() == lock->code.size()) return PwdRight();
    if (_showLight < pwdRightLightGos.size()) return;
    PlaySound("drop-back");
    for (const Ref<Node>& lamp : pwdRightLightGos) lamp->SetActive(false);
    _showLight = 0;
    _curRightList.clear();
    _cursorMoveBack = true;
  }

  void SpinBack() {
    // At 60 frames a second and the default speed, each frame takes off a third: 90, 60, 40 and so
    // on, until 5 degrees or less are left and the dial jumps to 0. The cap at 1 keeps a long
    // frame from carrying it past 0.
    const float left = Lerp(cursorRect->Wound(), 0.0f, std::min(1.0f, rotateSpeed * Time::Delta()));
    _cursorMoveBack = left > 5;
    cursorRect->SetWound(_cursorMoveBack ? left : 0);
  }

  void PwdRight() {
    Done(Step::ScrollPwdDoor);
    _pwdRight = true;
    pwdGo->CloseForGood();
    PlaySound("unlock");
    moneyDoorSpine->Play("open");
    Thief().PlayFace(FaceType::xin);
    After(2, &Action76::Alarm);
  }

  // -- The getaway
  void Run(Point to, void (Action76::*arrived)()) {
    Thief().InitMove(movePoints[to]->Position(), 12, "run2", "", {this, arrived});
  }

  // Moves the thief to another layer of the picture. The offset of moveRoot is cleared as well, or
  // he would stand beside the given place.
  void PutThief(Ref<Node> parent, Vec3 where) {
    Thief().node.SetParent(parent, Keep::Local);
    Thief().node.SetPosition(where);
    Thief().moveRoot->SetLocalPosition({});
  }

  void Alarm() {
    PlaySound("bell");
    for (const Ref<Skeleton>& alarm : alarmSpines) alarm->Play("animation", true);
    Thief().Startle();
    After(1, [this] {
      tvSpine->Play("thief_gone", false, 1);
      Run(Stairs, &Action76::People0InRoof);
    });
  }

  void People0InRoof() {
    PutThief(people0Parent1, movePoints[RoofExit]->Position());
    Thief().SetScaleX(false);
    PlaySound("door");
    roofDoorSpine->Play("open");
    After(0.533f, [this] { Run(UnderHook, &Action76::People0BeforeHook); });
  }

  void People0BeforeHook() {
    if (_people0CanLeave) return PeopleSlide();
    Thief().Play(AnimationType::LookUp);
    Thief().PlayFace(FaceType::wenhao);
    _people0WaitLeave = true;
  }

  void PeopleSlide() {
    PlaySound("whoosh");
    isSliding = true;
    Thief().node.SetParent(people0Parent2);
    Thief().InitMove(movePoints[SlideEnd]->Position(), 10, "slide", "", {this, &Action76::RunToPlane});
  }

  void RunToPlane() {
    hasSlid = true;
    Run(Boarding, &Action76::People2AirPlane);
  }

  void People2AirPlane() {
    // From here UseWrench refuses, so _airplaneBroken can no longer change before
    // HandleAirplaneLogic reads it 4.5 s later.
    _airplaneReadyFly = true;
    PutThief(people0Parent, people0Parent->Position());
    Thief().node.SetScale(0.7f);
    Thief().SetScaleX(true);
    loot->SetActive(false);
    airplane->Play("enginestart");
    After(3.5f, [this] { Decide(); });  // later hints would send the guards out too late
    After(4.5f, &Action76::HandleAirplaneLogic);
  }

  void HandleAirplaneLogic() {
    airplane->Play(_airplaneBroken ? "mayday" : "up");
    if (_peopleWait4Death)
      for (const Ref<People>& guard : Guards()) {
        guard->SetScaleX(true);
        guard->Play(AnimationType::LookUp);
      }
    if (_airplaneBroken)
      After(4, &Action76::AirplaneFall);
    else
      After(4.5f, &Action76::Failed);
  }

  // Once a guard has reached his place, both die wherever they are. Before that each is judged by
  // his own distance from the blast, so one may die while the other flees.
  void AirplaneFall() {
    boom->SetActive(true);
    Shake(5);
    Thief().Die();
    constexpr float blast = 200;  // also reaches them one step before their places
    for (const Ref<People>& guard : Guards())
      _peopleWait4Death || guard->IsNear(boom, blast) ? guard->Die() : guard->Flee(movePoints[Escape], 1, 12);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");      // the thief, and the guards
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // by Point
  /// Where the thief is drawn: on the roof, on the rope, and in the plane.
  Ref<Node> people0Parent1 = Scene("people0Parent1"), people0Parent2 = Scene("people0Parent2"),
            people0Parent = Scene("people0Parent");
  Ref<Node> outdoors = Scene("outdoors");  // draws the guards in front of his way
  Ref<Node> loot = Scene("loot");
  Ref<ClipPlayer> backpackAnim = Scene("backpackAnim"), airplane = Scene("airplane");
  Ref<Skeleton> spawnHookSpine = Scene("spawnHookSpine"), nailSpine = Scene("nailSpine");
  Ref<Node> hookRect = Scene("hookRect"), wrenchTouch = Scene("wrenchTouch"),
            dropWrench = Scene("dropWrench");
  std::vector<Ref<Skeleton>> drawerSpines = Scene("drawerSpines"), alarmSpines = Scene("alarmSpines");
  Ref<Skeleton> cameraSpine = Scene("cameraSpine"), tvSpine = Scene("tvSpine");
  Ref<Skeleton> phoneSpine = Scene("phoneSpine");
  Ref<Node> message = Scene("message"), boom = Scene("boom");
  Ref<Panel> pwdGo = Scene("pwdGo");
  Ref<Lock> lock = Scene("lock");
  Ref<Dial> cursorRect = Scene("cursorRect");
  std::vector<Ref<Node>> pwdRightLightGos = Scene("pwdRightLightGos");  // one a try
  Ref<Skeleton> moneyDoorSpine = Scene("moneyDoorSpine"), roofDoorSpine = Scene("roofDoorSpine");
  float rotateSpeed = Scene("rotateSpeed", 20.0f);

  std::vector<int> _curRightList;
  size_t _showLight = 0;
  // Counts from 1, as the names of the animations do. It moves on only after the camera's slide,
  // not when the slide begins.
  int _curShow = 1;
  bool isDialHeld = false, _cursorMoveBack = false, _pwdRight = false, _noMoney = false;
  bool _hookReady = false, _people0CanLeave = false, _people0WaitLeave = false;
  bool isSliding = false, hasSlid = false;
  bool _airplaneReadyFly = false, _airplaneBroken = false, _peopleWait4Death = false;
};
COMPONENT(Action76).Offers("TriggerPeople", &Action76::TriggerPeople);
