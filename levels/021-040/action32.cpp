/*
 * Lets one flag, _ropeBroken, choose between a cabin that falls and one that rides down. The dial
 * opens the safe, only then does the alarm work, and the alarm sets off two separate runs, the
 * guards to the lift and the thieves to the foot of the shaft. Both runs read the flag on arrival
 * and not at the alarm. A falling cabin does its harm in ColliderPeople, while a riding one is
 * moved by OnUpdate through Ride.
 */
#include "levelkit/level.h"

/// Two thieves work their way up to a bank's vault, while two guards pass the night above it. The alarm in
/// the vault sends the guards into a lift whose rope is done for, and the thieves into the shaft below it.
class Action32 : public ActionModel {
 public:
  STEPS(GetPliers = 1, UsePliers, ScrollSafeBox, ClickAlarm, ClickPhoto)
  Action32() {
    On(Step::UsePliers, &Action32::UsePliers, MayFail);
    On(Step::ScrollSafeBox, &Action32::ScrollSafeBox, MayFail);
    On(Step::ClickAlarm, &Action32::ClickAlarm, MayFail);
  }

  bool IsPreHelpFinish(int step) override {
    // With a rope that is broken from the start the pliers have no work, so both of their steps
    // count as finished.
    if (step == Step::GetPliers || step == Step::UsePliers) return _ropeBroken || Hints().isDoStep(step);
    return step == Step::ScrollSafeBox ? _safeBoxOpen : ActionModel::IsPreHelpFinish(step);
  }
  // For the 0.667 s between the dial's match and SafeBoxOpen every hint waits.
  bool HoldsHint(int) override { return IsPending(&Action32::SafeBoxOpen); }

  void OnUpdate() override {
    if (_liftDown) Ride();
  }

  /// The cabin has come down on the thieves.
  void ColliderPeople(Collider&, Node&) {
    // Only the first contact counts; later ones would repeat the shaking, the rubble and the
    // deaths.
    if (isSucess || std::exchange(_shaken, true)) return;
    Shake(5);
    Effect::Show("FX/Rubble", thieves[0]->moveRoot);
    for (const Ref<People>& guard : guards) guard->Die();
    for (const Ref<People>& thief : thieves) thief->Die();
  }

 protected:
  bool _ropeBroken = true;  // it is frayed through, and will not bear the guards

 private:
  // -- The rope
  void UsePliers() {
    // No cut begins after the alarm, but one begun before it goes on. The flag changes only in
    // RopeEnd, about 1.33 s after the drop, and a cut that ends before the guards arrive still
    // brings the cabin down.
    if (!DropOn(ropeRect, !_alarmClicked)) return;
    Work("qianzi", 0.667f);
    After(0.667f, &Action32::PliersEnd);
  }

  void PliersEnd() {
    PlaySound("rope-cut");
    ropeSpine->Play("jianduan_kaimen");
    if (!_alarmClicked) liftSpine->Play("jianduan_kaimen");  // a gate that has opened stays open
    After(0.667f, &Action32::RopeEnd);
  }

  void RopeEnd() {
    ropeSpine->node.SetActive(false);
    _ropeBroken = true;
  }

  // -- The vault
  void ScrollSafeBox() {
    if (_safeBoxOpen) return;
    safeBoxRect->Turn();
    // The dial is tested after each turn: -175 lies within 10 of -180 and opens the safe, -150
    // does not and leaves the step undone.
    if (!safeBoxRect->IsAt(MatchAngle, ErrorRange)) return;
    _safeBoxOpen = true;
    Done();
    SetTouchable(safeBoxRect, false);
    PlaySound("unlock");
    safeBox->Play("jinku_open");
    After(0.667f, &Action32::SafeBoxOpen);
  }

  void SafeBoxOpen() {
    // The alarm can already be rung while the door is still swinging open, and then the thieves
    // are running and must not stop to look up.
    if (_alarmClicked) return;
    for (const Ref<People>& thief : thieves) thief->LookUp(FaceType::wenhao);
  }

  void ClickAlarm() {
    // The order matters: with the safe shut the exchange is not reached, so an early tap does not
    // use up the alarm.
    if (!_safeBoxOpen || std::exchange(_alarmClicked, true)) return;
    Done();
    Decide();
    PlaySound("bell");
    alarmImg->SetSprite(Gutil::GetUISpriteByPath("Texture/mission_21/21_anniu"));
    for (const Ref<Skeleton>& light : alarmSpines) light->Play("animation", true);
    liftSpine->Play(_ropeBroken ? "jianduan_kaimen_2" : "kaimen");
    for (const Ref<People>& guard : guards) {
      guard->Stop();
      guard->IdleType = AnimationType::Idle;
      guard->Play(AnimationType::Idle, true);
      guard->PlayFace(FaceType::wenhao);
    }
    After(0.6f, &Action32::PeopleEnterLift);
    for (const int thief : {0, 1})
      thieves[thief]->Flee(shaftFoot, 1, 12, {this, [this, thief] { PeopleLeave(thief); }});
  }

  void PeopleLeave(int thief) {
    if (_ropeBroken)
      thieves[thief]->Flee(hideouts[thief], 0, 14, {});
    else
      thieves[thief]->Flee(tunnelEnd, 0, 12);
  }

  // -- The lift
  void PeopleEnterLift() {
    // Only this walk carries the callback, and CheckLift takes both guards into the cabin at once.
    // If the other guard were slower, he would be taken along in the middle of his walk.
    guards[0]->InitMove(liftSpots[0]->Position(), 12, "run2", "idle", {this, &Action32::CheckLift});
    guards[1]->InitMove(liftSpots[1]->Position(), 12, "run2", "idle");
  }

  void CheckLift() {
    for (const Ref<People>& guard : guards) guard->node.SetParent(peopleInLiftArea);
    liftFloor->SetActive(false);
    if (_ropeBroken) return LiftFall();
    PlaySound("door");
    liftSpine->Play("guanmen");
    After(0.6f, &Action32::LiftDown);
  }

  void LiftFall() {
    for (const Ref<People>& guard : guards) {
      guard->Startle();
      guard->SetScaleX(false);
    }
    PlaySound("rope-cut");
    liftSpine->Play("jianduan_kaimen_3");
    liftRope->SetActive(false);
    liftTrans->Get<Body>()->Release();
  }

  void LiftDown() {
    liftSpine->Play("down", true);
    _liftDown = true;
  }

  void Ride() {
    constexpr float canvasUnits = 20;
    const float y = liftTrans->LocalPosition().y - downSpeed * canvasUnits * Time::Delta();
    // The last 5 units are jumped. At speed 15 a frame of 1/60 s moves the cabin by 15 * 20 / 60 =
    // 5, so from -440 it comes to -445, which is below -444.1; it is then set to -449.1, and the
    // cleared flag lets the arrival below run just once.
    _liftDown = y >= LiftEndPosY + 5;
    liftTrans->SetLocalPosition({0, _liftDown ? y : LiftEndPosY});
    if (_liftDown) return;
    liftSpine->Play("kaimen");
    After(0.6f, [this] {
      for (const Ref<People>& guard : guards) guard->PlayFace(FaceType::wenhao);
    });
  }

  static constexpr float MatchAngle = -180, ErrorRange = 10, LiftEndPosY = -449.1f;
  std::vector<Ref<People>> guards = Scene("guards");  // the first is the last to reach the lift
  std::vector<Ref<People>> thieves = Scene("thieves");
  std::vector<Ref<Node>> liftSpots = Scene("liftSpots"), hideouts = Scene("hideouts");
  Ref<Node> shaftFoot = Scene("shaftFoot"), tunnelEnd = Scene("tunnelEnd");
  Ref<Node> liftTrans = Scene("liftTrans"), peopleInLiftArea = Scene("peopleInLiftArea");
  Ref<Node> liftFloor = Scene("liftFloor"), liftRope = Scene("liftRope"), ropeRect = Scene("ropeRect");
  Ref<Skeleton> liftSpine = Scene("liftSpine"), ropeSpine = Scene("ropeSpine");
  Ref<Dial> safeBoxRect = Scene("safeBoxRect");
  Ref<ClipPlayer> safeBox = Scene("safeBox");
  Ref<Image> alarmImg = Scene("alarmImg");
  std::vector<Ref<Skeleton>> alarmSpines = Scene("alarmSpines");
  float downSpeed = Scene("downSpeed", 15.0f);
  bool _safeBoxOpen = false, _alarmClicked = false, _liftDown = false, _shaken = false;
};
COMPONENT(Action32).Offers("ColliderPeople", &Action32::ColliderPeople);

/// The same with a sound rope: unless it is cut first, the guards ride down and the thieves get away.
class Action32_TestB : public Action32 {
 public:
  // The base has already set the flag to true when this body runs, so the assignment here wins.
  Action32_TestB() { _ropeBroken = false; }
};
COMPONENT(Action32_TestB);
