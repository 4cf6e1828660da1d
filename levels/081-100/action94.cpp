/*
 * Moves a cannon between four numbered positions and lets its position at a shot decide what the
 * shot does. `_cannonPos` links the parts: SlideCannon changes it, ClickCannonBtn takes the flight
 * time from it, and ShellInPos picks the effect. Loading the shell unlocks the button, the first
 * hit at 1 makes the box touchable, and a hit at 4 with the stick plugged in decides the level
 * through SendIce. By then the explorer must have been lured close to the second move point, or
 * the level fails.
 */
#include "levelkit/level.h"

/// The ship's cannon rides up the mast and shoots at the ledges of a cliff. On the lowest it frees a treasure
/// that lures the explorer down to the deck; on the highest it sets off dynamite, and the ice follows him.
class Action94 : public ActionModel {
 public:
  /// The last two are no touches: by them the hints ask for the cannon and its button a second time.
  STEPS(SlideCannon = 1, SlideDoor, SlideSail, ClickCannonBtn, GetBox, UseBox, GetStick, UseStick, GetShell,
        UseShell, SlideCannon2, ClickCannonBtn2)
  Action94() {
    dragsOnlyHinted = true;
    On(Step::SlideCannon, &Action94::SlideCannon, MayFail);
    On(Step::SlideDoor, &Action94::SlideDoor);
    On(Step::SlideSail, &Action94::SlideSail);
    On(Step::ClickCannonBtn, &Action94::ClickCannonBtn);
    On(Step::UseBox, &Action94::UseBox, MayFail);
    On(Step::UseStick, &Action94::UseStick, MayFail);
    On(Step::UseShell, &Action94::UseShell, MayFail);
  }

  bool Passes(int step, int hinted) const override {
    return step == hinted || hinted == Step::SlideCannon2 || hinted == Step::ClickCannonBtn2;
  }

  // The cannon steps count as finished just while it stands at 1 or 4, so moving it away opens
  // them again. The shot stays finished after its first hit at 1.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::SlideCannon) return _cannonPos == 1;
    if (step == Step::ClickCannonBtn) return _shellInPos1Once;
    if (step == Step::SlideCannon2) return _cannonPos == 4;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (IsPending(&Action94::CanTouchCannon)) return true;  // where it stops, or what it hits, tells the next
    if (step == Step::GetShell) return IsPending(&Action94::AfterSlideDoor);
    if (step == Step::GetStick) return !stickRig2D->node.IsActive();
    if (step == Step::ClickCannonBtn) return !_canClickBtn;
    return step == Step::ClickCannonBtn2 && !_people0Wait4Death;
  }

 private:
  // -- The cannon
  void SlideCannon() {
    bool isUp = m_InputType == InputType::Up || m_InputType == InputType::Right;
    // A tap means the nearer of its two marks, also when it lies beside them.
    if (!Input().hasSwiped && (m_InputType == InputType::Left || m_InputType == InputType::Right))
      isUp = Canvas::ScreenToWorld(Input().screenPos).y > m_InputItem->middle->Position().y;
    // From 2, up gives 3 and the clip kaipao_2_3; from 4 it would give 5, which is dropped.
    const int next = _cannonPos + (isUp ? 1 : -1);
    if (next < 1 || next > 4) return;
    CantTouchCannon(0.333f);
    PlaySound("wheel-tick");
    Gutil::PlaySpine(cannonSpine, Join("kaipao_", _cannonPos, "_", next), false);
    _cannonPos = next;
    if (next == 1) Done();
    if (next == 4) Done(Step::SlideCannon2);
  }

  // Locks cannon and button together. HoldsHint and CanClickBtn look at the pending CanTouchCannon
  // to learn that the lock still holds.
  void CantTouchCannon(float seconds) {
    SetTouchable(cannonTouch, false);
    SetTouchable(btnSpine, false);
    After(seconds, &Action94::CanTouchCannon);
  }

  void CanTouchCannon() {
    SetTouchable(cannonTouch, true);
    SetTouchable(btnSpine, _canClickBtn);
  }

  void ClickCannonBtn() {
    constexpr float secondsToImpact[] = {0.567f, 0.567f, 0.833f, 0.867f};
    PlaySound("switch");
    Gutil::PlaySpine(btnSpine, "anniu_2", false);
    After(0.333f, &Action94::PlayBtnIdle);
    Gutil::PlaySpine(cannonSpine, Join("kaipao_", _cannonPos), false);
    // A shot from 3 takes 0.833 seconds. The lock lasts as long, so `_cannonPos` is still the same
    // when ShellInPos reads it.
    After(secondsToImpact[_cannonPos - 1], &Action94::ShellInPos);
    CantTouchCannon(secondsToImpact[_cannonPos - 1]);
  }

  void PlayBtnIdle() { Gutil::PlaySpine(btnSpine, "anniu_1", false); }

  void ShellInPos() {
    Shake(5);
    // The scale must be chosen before the last line clears `_plugStick`, or the dynamite would get
    // the small blast.
    Effect::Show("FX/Blast", boomPoints[_cannonPos - 1], _cannonPos == 4 && _plugStick ? 1 : 0.5f);
    // The position is tested first, so a hit elsewhere leaves the flag alone. The exchange returns
    // the old value, which lets the stones fly just once.
    if (_cannonPos == 1 && !std::exchange(_shellInPos1Once, true)) {
      BlowAway(stones1, 500);
      SetTouchable(boxTouch, true);
    }
    if (_cannonPos == 3 && !std::exchange(_shellInPos3Once, true)) BlowAway(stones2, 200);
    if (_cannonPos == 4 && std::exchange(_plugStick, false)) SendIce();
  }

  static void BlowAway(Ref<Node> heap, float force) {
    // The force scales both parts of the vector: 500 pushes a stone by -1000 in x, 200 by -400.
    for (const Ref<Body>& stone : heap->GetAllBelow<Body>())
      ReleaseAll(stone->node, Vec2{-2, float(Random::Range(-1, 2))} * force);
  }

  // -- The shell and the dynamite
  void SlideDoor() {
    PlaySound("door");
    doorSpine->Play("open");
    After(2, &Action94::AfterSlideDoor);
  }

  void AfterSlideDoor() { SetTouchable(shellTouch, true); }

  void UseShell() {
    if (!DropOn(shellRect)) return;
    PlaySound("spring");
    cannonBaseSpine->Play("tan");
    After(0.667f, &Action94::CanClickBtn);
  }

  void CanClickBtn() {
    _canClickBtn = true;
    PlayBtnIdle();
    // If the cannon is locked, the pending CanTouchCannon will enable the button by the new flag;
    // calling it now would end the lock too soon.
    if (!IsPending(&Action94::CanTouchCannon)) CanTouchCannon();
  }

  void SlideSail() {
    PlaySound("whoosh");
    sailSpine->Play("act");
    After(0.5f, [this] {
      stickRig2D->node.SetActive(true);
      stickRig2D->Release();
    });
  }

  void UseStick() {
    if (!DropOn(stickRect)) return;
    _plugStick = true;
    iceSpine->Play("plug");
  }

  // -- The treasure and the ice
  void UseBox() {
    if (!DropOn(boxRect)) return;
    boxRect->SetActive(false);
    PlaySound("chest");
    Place(boxParent, {-10, 21})->GetBelow<Skeleton>()->Play("open");
    After(0.533f, &Action94::AttractPeople0);
  }

  void AttractPeople0() {
    // The dynamite may go off in the 0.533 seconds after the box is placed; then he must not set
    // out any more.
    if (IsDecided()) return;
    peoples[0]->PlayFace(FaceType::xin);
    peoples[0]->node.SetParent(peopleParent);
    peoples[0]->InitMove(movePoints[0]->Position(), 20, {this, &Action94::WalkToBox});
  }

  void WalkToBox() {
    peoples[0]->InitMove(movePoints[1]->Position(), 10, {this, [this] { _people0Wait4Death = true; }});
  }

  void SendIce() {
    Decide();
    iceSpine->Play("action_fly");
    After(0.45f, &Action94::HandlePeople0Logic);
    After(0.66f, [this] { peoples[1]->Die(); });
  }

  void HandlePeople0Logic() {
    Effect::Show("FX/Rubble", boxParent);
    if (const Ref<Skeleton> chest = boxParent->GetBelow<Skeleton>()) chest->Play("crushed");
    // The distance counts, not `_people0Wait4Death`, so the ice also hits him on the last 80 units
    // of his walk. The sailor dies in either case.
    if (peoples[0]->IsNear(movePoints[1], 80)) return peoples[0]->Die();
    peoples[0]->Stop();
    peoples[0]->Startle();
    After(1, &Action94::Failed);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the explorer and the sailor
  std::vector<Ref<Node>> movePoints = Scene("movePoints"), boomPoints = Scene("boomPoints");
  Ref<Node> peopleParent = Scene("peopleParent"), boxParent = Scene("boxParent");
  Ref<Skeleton> doorSpine = Scene("doorSpine"), sailSpine = Scene("sailSpine"), iceSpine = Scene("iceSpine");
  Ref<Skeleton> btnSpine = Scene("btnSpine"), cannonSpine = Scene("cannonSpine");
  Ref<Skeleton> cannonBaseSpine = Scene("cannonBaseSpine");
  Ref<Node> shellTouch = Scene("shellTouch"), cannonTouch = Scene("cannonTouch"),
            boxTouch = Scene("boxTouch");
  Ref<Node> boxRect = Scene("boxRect"), stickRect = Scene("stickRect"), shellRect = Scene("shellRect");
  Ref<Body> stickRig2D = Scene("stickRig2D");
  Ref<Node> stones1 = Scene("stones1"), stones2 = Scene("stones2");  // on the first ledge and on the third
  int _cannonPos = 2;
  bool _canClickBtn = false, _shellInPos1Once = false, _shellInPos3Once = false;
  bool _plugStick = false, _people0Wait4Death = false;
};
COMPONENT(Action94);
