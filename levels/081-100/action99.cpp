/*
 * Runs a level in which water lures the cook away, a dart makes a gas can leak, and a flare gun
 * fires at two targets. Water on the floor starts the cook's walk, and the blast kills him only if
 * he has left the can by the time the dart hits. The blast in turn draws the doorman to the spot
 * where the second shot brings the block down. Handlers check the flags left by others, because
 * steps can be played early. The lift, the cold box, the board and the plates are small puzzles,
 * most of which give access to a tool.
 */
#include "levelkit/level.h"

/// Melting ice drips into the ballroom of a hotel and draws the cook from his gas can, which a dart and a
/// flare gun then blow up. The doorman comes to look, right beside the great letter that rests on a block of
/// wood.
class Action99 : public ActionModel {
 public:
  STEPS(GetStick = 1, ClickLift, UseStick, OpenKeyboard, CloseKeyboard, GetGun, ClickColdBox, GetIce, UseIce,
        ClickLeftPlate, GetDart, UseDart, UseGun, UseGun2, ClickRightPlate, CloseLift = 30, SlidePwd1 = 50,
        SlidePwd2, SlidePwd3, SlidePwd4)
  Action99() {
    On(Step::ClickLift, &Action99::ClickLift);
    On(Step::CloseLift, &Action99::CloseLift);
    On(Step::UseStick, &Action99::UseStick, MayFail);
    On(Step::ClickColdBox, &Action99::ClickColdBox);
    On(Step::UseIce, &Action99::UseIce, MayFail);
    for (const Step step : {Step::ClickLeftPlate, Step::ClickRightPlate}) On(step, &Action99::SlidePlate);
    On(Step::UseDart, &Action99::UseDart, MayFail);
    // One handler serves both shots, since the place of the drop tells which is meant. It
    // therefore names the step it marks done.
    for (const Step step : {Step::UseGun, Step::UseGun2}) On(step, &Action99::UseGun, MayFail);
  }

  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::UseGun2; }

  void Drag() override {
    // Worked out again at each drag, before the base class handles it, because the limit is lifted
    // under this one hint.
    dragsOnlyHinted = !IsHinted(Step::UseGun2);
    ActionModel::Drag();
  }

  bool IsPreHelpFinish(int step) override {
    // The doors can be shut again, so the step counts as finished only while the lift is open.
    return step == Step::ClickLift ? _liftOpened : ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // IsPending asks by method, so AfterOpenLift and AfterClickColdBox have to stay methods and
    // cannot become lambdas.
    return (step == Step::ClickLift && IsPending(&Action99::AfterOpenLift)) ||
           (step == Step::GetGun && !isBoardOpen) ||
           (step == Step::GetIce && IsPending(&Action99::AfterClickColdBox)) ||
           (step == Step::GetDart && platesFallen < 2) || (step == Step::UseDart && !_people3LeaveGasCan) ||
           (step == Step::UseGun2 && !_people0Wait4Death);
  }

  void PwdRight() {
    PlaySound("unlock");
    boardSpine->Play("action1");
    After(2, [this] {
      SetTouchable(gunTouch, true);
      isBoardOpen = true;
    });
  }

  void FloorColliderWater(Collider&, Node&) {
    // `exchange` returns the old value: the first contact gets false and goes on, later ones get
    // true and return. Otherwise each drop would start another repeat and another walk.
    if (std::exchange(_waterTriggerOnce, true)) return;
    PlaySound("splash");
    for (const Ref<People>& guest : Guests()) guest->LookUp(FaceType::wenhao);
    Every(1, 4, [this] {
      for (const Ref<People>& guest : Guests()) guest->PlayFace(FaceType::shengqi);
    });
    After(1, &Action99::People3Move2Death);
  }

 private:
  /// The places in `movePoints`.
  enum Point { ByGuests, DaisEdge, CookExit, DoormanExit, Lookout, DaisFoot };
  std::vector<Ref<People>> Guests() const { return {peoples[1], peoples[2]}; }
  void Walk(int person, Point to, std::function<void()> arrived) {
    // `to` is an index into movePoints, so the enum and the scene's list need the same order.
    peoples[person]->InitMove(movePoints[to]->Position(), 10, "walk2", "", {this, std::move(arrived)});
  }

  // -- The lift, whose doors shut on whoever reaches in
  void ClickLift() {
    if (_liftOpened) return CloseLift();
    PlaySound("bell");
    // Locked while the doors move. _liftOpened is set only at the end of the 0.333 s, so UseStick
    // does not count the lift as open before that.
    SetTouchable(btnSpine, false);
    btnSpine->Play("kai_cheng");
    liftSpine->Play("2_open");
    After(0.333f, &Action99::AfterOpenLift);
  }

  void AfterOpenLift() {
    _liftOpened = true;
    SetTouchable(btnSpine, true);
  }

  void CloseLift() {
    // Two steps lead here, so a lift that is already shut is left alone.
    if (!std::exchange(_liftOpened, false)) return;
    PlaySound("door");
    SetTouchable(btnSpine, false);
    btnSpine->Play("guan_cheng");
    liftSpine->Play("3_close");
    After(0.533f, [this] { SetTouchable(btnSpine, true); });
  }

  void UseStick() {
    if (!DropOn(stickRect, _liftOpened)) return;
    liftCloseGo->SetActive(false);
    // Nothing turns the button on again after this, so it can no longer work the doors.
    SetTouchable(btnSpine, false);
    liftSpine->Play("5_jiazi");
    After(1, [this] { liftSpine->Play("7_close", true); });
  }

  // -- The ice
  void ClickColdBox() {
    PlaySound("chest");
    coldBoxSpine->Play("open_poweron");
    Ease::MoveTo(iceTouch, Vec2(iceTouch->LocalPosition()) + Vec2{0, 85}, 20);
    After(0.333f, &Action99::AfterClickColdBox);
  }

  void AfterClickColdBox() { SetTouchable(iceTouch, true); }

  void UseIce() {
    if (!DropOn(iceRect)) return;
    iceOutline->SetActive(false);
    iceSpine->node.SetActive(true);
    iceSpine->Play("action1");
    waterParent->Open();
    // This just ends the flow; the story goes on from the water's contact with the floor, in
    // FloorColliderWater.
    After(3.5f, [this] { waterParent->Close(); });
  }

  void People3Move2Death() {
    // A can that was pierced this early has already made the cook flee, so there is nobody to
    // lure.
    if (_gasCanBroken) return;
    peoples[3]->PlayFace(FaceType::wenhao);
    Walk(3, DaisEdge, [this] {
      // Set when he reaches the edge and not when he sets out. A dart before this makes him flee;
      // after it he walks on to the guests and counts among the Victims.
      _people3LeaveGasCan = true;
      Walk(3, DaisFoot, [this] { Walk(3, ByGuests, [] {}); });
    });
  }

  // -- The dart
  void SlidePlate() {
    PlaySound("whoosh");
    m_InputItem->node.Get<Skeleton>()->Play("open");
    // Counted when a plate's clip is over: the first makes it 1 and the dart stays locked, the
    // second makes it 2 and frees it.
    After(0.533f, [this] { SetTouchable(dartTouch, ++platesFallen == 2); });
  }

  void UseDart() {
    // During help the dart is refused until the cook is away. In free play it may come too early,
    // and he then flees and is spared by the blast.
    if (!DropOn(gasCanRect, _people3LeaveGasCan || !Hints().isHelping)) return;
    dart = Place(gasCanRect);
    dart->Get<Image>()->SetEnabled(false);
    dart->Find("stuck")->SetActive(true);
    gasTankSpine->Play("action1");
    gas->SetActive(true);
    _gasCanBroken = true;
    if (!_people3LeaveGasCan) peoples[3]->Flee(movePoints[CookExit], 1, 12);
  }

  // -- The gun
  /// The can takes no shot while the cook runs from it: the blast would go through him.
  void UseGun() {
    // The can is tried first. If it does not leak, has been shot already or the cook is fleeing,
    // the drop may still count for the block. Each target takes one shot.
    if (_gasCanBroken && !_gasTankUsed && !peoples[3]->IsFleeing() && LiesOn(gasCanRect)) {
      _gasTankUsed = true;
      Done(Step::UseGun);
      Fire(gasCanRect, -1);
      // Counted from the shot, the blast starts at 0.767 s, the victims fly at 0.947 s and die at
      // 1.267 s.
      After(shotTime, &Action99::UseGunInGasTankEnd);
    } else if (!_mBuildUsed && LiesOn(mBuildRect)) {
      _mBuildUsed = true;
      Done(Step::UseGun2);
      Decide();  // before the blast it is too early for the doorman, after it he cannot be late
      Fire(mBuildRect, 1);
      mBuildSpine->Play("action1");
      After(3.3f, &Action99::MBuildFallen);
    }
  }

  /// From the left of the target (-1) or its right (1). The gun then goes back into the bar.
  void Fire(Ref<Node> target, float side) {
    PlaySound("fire");
    // With side -1 the gun stands 170 to the left at scale 1; with side 1 it stands 170 to the
    // right, mirrored to -1. Either way it faces the target.
    const Ref<Node> gun = Place(target, {side * 170, 0});
    gun->SetScale({-side, 1});
    gun->Get<Skeleton>()->Play("99_penghuo");
    After(shotTime, [gun] { PutBack(gun); });
  }

  // -- The blast, and the letter
  std::vector<Ref<People>> Victims() const {
    std::vector<Ref<People>> victims = Guests();
    if (_people3LeaveGasCan) victims.push_back(peoples[3]);
    return victims;
  }

  void UseGunInGasTankEnd() {
    fire->SetActive(true);
    gas->SetActive(false);
    // UseDart has set this, since the can takes no shot before it is pierced.
    dart->SetActive(false);
    gasTankSpine->speed = 0.8f;
    gasTankSpine->Play("action2");
    After(0.18f, &Action99::AllPeopleFly);
    After(0.5f, &Action99::AllPeopleDeath);
  }

  void AllPeopleFly() {
    for (const Ref<People>& victim : Victims()) {
      victim->SetScaleX(false);  // so that nobody lies in the wall
      victim->Fall({-flyForce, 0});
    }
  }

  void AllPeopleDeath() {
    Shake(5);
    mirrorEffect->SetActive(true);
    peoples[0]->PlayFace(FaceType::wenhao);
    Walk(0, Lookout, [this] {
      // Set on arrival. MBuildFallen reads it 3.3 s after the second shot, so a shot fired while
      // he is still walking kills him if he gets there in time.
      _people0Wait4Death = true;
      peoples[0]->LookUp();
    });
    for (const Ref<People>& victim : Victims()) victim->Die();
  }

  void MBuildFallen() {
    Effect::Show("FX/Rubble", movePoints[Lookout]);
    if (_people0Wait4Death) return peoples[0]->Die();
    // He is not at the lookout yet, so the rubble misses him and he gets away.
    peoples[0]->Flee(movePoints[DoormanExit], 1, 12);
  }

  static constexpr float shotTime = 0.767f;
  float flyForce = Scene("flyForce", 5000.0f);
  std::vector<Ref<People>> peoples = Scene("peoples");  // the doorman, two guests, the cook
  std::vector<Ref<Node>> movePoints = Scene("movePoints");
  Ref<Skeleton> btnSpine = Scene("btnSpine"), liftSpine = Scene("liftSpine"),
                boardSpine = Scene("boardSpine");
  Ref<Node> stickRect = Scene("stickRect"), liftCloseGo = Scene("liftCloseGo"), gunTouch = Scene("gunTouch");
  Ref<Skeleton> coldBoxSpine = Scene("coldBoxSpine"), iceSpine = Scene("iceSpine");
  Ref<Node> iceTouch = Scene("iceTouch"), iceRect = Scene("iceRect"), iceOutline = Scene("iceOutline");
  Ref<Spout> waterParent = Scene("waterParent");
  Ref<Node> dartTouch = Scene("dartTouch"), gasCanRect = Scene("gasCanRect"),
            mBuildRect = Scene("mBuildRect");
  Ref<Skeleton> gasTankSpine = Scene("gasTankSpine"), mBuildSpine = Scene("mBuildSpine");
  Ref<Node> gas = Scene("gas"), fire = Scene("fire"), mirrorEffect = Scene("mirrorEffect");

  Ref<Node> dart;  // once it sticks in the can
  int platesFallen = 0;
  bool _liftOpened = false, isBoardOpen = false, _waterTriggerOnce = false, _people3LeaveGasCan = false;
  bool _gasCanBroken = false, _gasTankUsed = false, _mBuildUsed = false, _people0Wait4Death = false;
};
COMPONENT(Action99)
    .Offers("PwdRight", &Action99::PwdRight)
    .Offers("FloorColliderWater", &Action99::FloorColliderWater);
