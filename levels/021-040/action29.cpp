/*
 * Runs two chains of actions that meet in CollidePeoples, where the outcome is settled. One frees
 * the clock's hand, picks it up, mounts it and turns it until TriggerTrain starts the train. The
 * other drops a peel and sends the thirsty passenger past it, and a slip brings the helpers down
 * two seconds later. The flags hasSlipped, areHelpersDown and _gameFailed tell the collision
 * whether there is somebody to hit or the train leaves empty. Two small components reparent people
 * who leave a trigger and turn a node toward the dragging finger.
 */
#include "levelkit/level.h"

/// A station whose clock has lost a hand. A thirsty passenger slips on a peel and lands on the track, the
/// others jump down to help, and as soon as the clock says four the train is there.
class Action29 : public ActionModel {
 public:
  STEPS(ClickFirebox = 1, UsePliers, GetPointer, UsePointer, ClickGarbage, ClickDrinksBox, AdjustClock,
        GetPliers)
  Action29() {
    On(Step::ClickFirebox, &Action29::ClickFirebox);
    On(Step::GetPliers, &Action29::GetPliers);
    On(Step::UsePliers, &Action29::UsePliers, MayFail);
    On(Step::GetPointer, &Action29::GetPointer, MayFail);
    On(Step::UsePointer, &Action29::UsePointer, MayFail);
    On(Step::AdjustClock, &Action29::AdjustClock, MayFail);
    On(Step::ClickGarbage, &Action29::ClickGarbage);
    On(Step::ClickDrinksBox, &Action29::ClickDrinksBox);
  }

  void Init() override {
    ActionModel::Init();
    Every(0.1f, 3, &Action29::ShowDrinksAnimRepeating);
  }

  // The sign gives the shorter way to the four. At one o'clock the rotation is 60, so -30 - 60
  // leaves -90, three hours clockwise, and 29008 is chosen.
  int HelpIndex() override { return HoursTurnLeft() < 0 ? 29008 : 29009; }
  bool HoldsHint(int step) override {
    if (step == Step::GetPointer) return !_canGetPointer;
    if (step == Step::ClickDrinksBox) return !_canClickDrinksBox;
    // The clock itself can be set sooner, but a train that comes before the helpers are down
    // leaves empty, so the hint waits.
    return step == Step::AdjustClock && !areHelpersDown;
  }
  bool IsPreHelpFinish(int step) override {
    // A click alone does not finish this step: without a peel he walks back unharmed and the
    // machine has to be used again.
    if (step == Step::ClickDrinksBox) return hasSlipped;
    if (step == Step::UsePointer) return _canAdjustClock;
    return ActionModel::IsPreHelpFinish(step);
  }

  void ColliderTrainRoad(Collider& body, Node&) {
    const Ref<People> who = body.node.GetAbove<People>();
    if (who->isDeath) return;
    who->Play(who == thirsty ? AnimationType::Slip2 : AnimationType::Idle, true);
    // The first landing starts the repeated question; later ones find it pending and add no second
    // timer.
    if (!IsPending(&Action29::People1Question)) Every(0.1f, questionRepeatRate, &Action29::People1Question);
  }
  /// The train has met the signal, or somebody.
  void CollidePeoples(Collider& other, Node&) {
    // _gameFailed and areHelpersDown are never both true: each is set only while the other is
    // false. Failed below is therefore reached only when the thirsty one is caught after the train
    // was sent off empty.
    if (!_gameFailed && !areHelpersDown) return LeaveEmpty();
    const Ref<People> who = other.node.GetAbove<People>();
    if (!who || who->isDeath || !IsOnTrack(who)) return;
    PlaySound("crash");
    who->Die();
    who->Fall({0, 30000});
    if (_gameFailed) Failed();  // nobody is left to run
  }

 private:
  // -- The minute hand

  void ClickFirebox() {
    if (std::exchange(_firstClickFirebox, false)) {
      fireboxSpine->Play("open");
      PlaySound("door");
      SetTouchable(pliers, true);
      ReleaseAll(pliers);
    }
    for (const Ref<People>& who : peoples) {
      // A face that is still playing is left to finish, so quick clicks do not restart it.
      const Ref<ClipEntry> face = who->peopleFace->Current();
      if (!IsOnTrack(who) && (!face || face->IsComplete())) who->PlayFace(FaceType::wenhao);
    }
  }
  void GetPliers() {
    pliers->Get<Body>()->Hold();
    pliers->Get<Collider>()->SetEnabled(false);
    GiveItem(pliers, 29001);
  }
  void UsePliers() {
    if (!DropOn(pointerRect)) return;
    Work("qianzi", 0.3f)->SetPosition(ropeSpine->node.ToWorld({-50, -90}));
    // The hand falls 0.9 seconds after the cut begins, 0.3 for the tool and 0.6 for the rope.
    // Until then GetPointer ignores clicks.
    After(0.3f, &Action29::PliersEnd);
  }
  void PliersEnd() {
    ropeSpine->Play("rope_Break");
    PlaySound("rope-cut");
    After(0.6f, &Action29::DropPointer);
  }
  void DropPointer() {
    ReleaseAll(pointerRig, {0, -1000});
    _canGetPointer = true;
  }
  void GetPointer() {
    if (!_canGetPointer) return;
    Done();
    pointerRig->Get<Body>()->Hold();
    GetItem();
  }

  // -- The clock

  void UsePointer() {
    if (!DropOn(clockRect)) return;
    pointerParent->node.DestroyChildren();  // its dashed outline
    Place(pointerParent->node);
    PlaySound("switch");
    SetTouchable(clockRect, true);
    _canAdjustClock = true;
  }
  /// Degrees against the clock from the hour hand to the four.
  float HoursTurnLeft() const { return std::remainder(-30 - hourPointer->LocalRotation(), 360.0f); }
  void AdjustClock() {
    if (!_canAdjustClock) return;
    // A full turn of the minute hand moves the hour hand 360 / 12 = 30 degrees, one hour. The half
    // degree allowed below equals 6 degrees of the minute hand. The minute hand comes to the top
    // in every hour, so the hour hand has to be tested too.
    hourPointer->Rotate(pointerParent->Turn() / 12);
    if (!pointerParent->IsAt(90, 6) || std::abs(HoursTurnLeft()) > 0.5f) return;
    Done();
    // Keeps further dragging from calling the train a second time.
    _canAdjustClock = false;
    TriggerTrain();
  }

  // -- The bin and the drink

  void ClickGarbage() {
    if (std::exchange(_clickGarbage, true)) return;
    garbageSpine->Play("lajitong");
    PlaySound("crash");
    rubbishAnim->node.SetActive(true);
    rubbishAnim->Play("aniRubbish");
    // The peel counts only from here; if he reaches the bin within this second, he walks on.
    After(1, [this] { _rubbishFall = true; });
  }
  void ShowDrinksAnimRepeating() { drinksBoxSpine->Play("fanmai_daiji"); }
  void ClickDrinksBox() {
    if (!std::exchange(_canClickDrinksBox, false)) return;
    // Otherwise the idle clip could cut into the one that drops the drink. TakeDrink starts the
    // repeat again.
    Cancel(&Action29::ShowDrinksAnimRepeating);
    drinksBoxSpine->Play("fanmai_diaochu");
    PlaySound("coin");
    After(1, [this] { thirsty->PlayFace(FaceType::wenhao); });
    After(1.5f, [this] { RunTo(BeforeBin, &Action29::CheckRubbish); });
  }
  // The values index movePoints, so their order must match the list in the scene.
  enum Point { BeforeBin, BeforeMachine, WaitingPlace, Exit };
  void RunTo(Point point, void (Action29::*arrived)()) {
    thirsty->InitMove(movePoints[point]->Position(), 12, "run2", "idle", {this, arrived});
  }
  // The peel is tested on arrival, here and again on the way back, so a bin emptied while he
  // fetches his drink still trips him.
  void CheckRubbish() { _rubbishFall ? Slip() : RunTo(BeforeMachine, &Action29::TakeDrink); }
  void TakeDrink() {
    drinksBoxSpine->Play("fanmai_diaochu_xiaoshi");
    Every(0.3f, 3, &Action29::ShowDrinksAnimRepeating);
    thirsty->PlayFace(FaceType::xin);
    After(1, [this] { RunTo(BeforeBin, &Action29::CheckRubbish2); });
  }
  void CheckRubbish2() { _rubbishFall ? Slip() : RunTo(WaitingPlace, &Action29::PeopleMoveEnd); }
  void PeopleMoveEnd() {
    _canClickDrinksBox = true;
    thirsty->SetScaleX(false);
  }

  // -- On the track

  bool IsOnTrack(const Ref<People>& who) const { return who == thirsty ? hasSlipped : areHelpersDown; }
  void Slip() {
    // Set when the fall begins, not on landing, so IsOnTrack already lets the train hit him in the
    // air.
    hasSlipped = true;
    PlaySound("whoosh");
    thirsty->Play(AnimationType::Slip);
    thirsty->Fall();
    garbageSpine->Play("xiangjiao");
    rubbishAnim->Play("kicked");
    After(1, &Action29::PeopleHelp);
  }
  void PeopleHelp() {
    for (const int helper : {1, 2}) peoples[helper]->PlayFace(FaceType::tanhao);
    After(1, &Action29::PeopleGotoHelp);
  }
  void PeopleGotoHelp() {
    if (_gameFailed) return;  // nobody jumps in front of a train that is there
    areHelpersDown = true;
    for (const int helper : {1, 2}) peoples[helper]->Play(AnimationType::Jump);
    // The two are pushed in opposite directions: with the default of 3000 the forces are {3000,
    // 3000} and {-4500, 3000}.
    peoples[1]->Fall(Vec2{1, 1} * jumpForce);
    peoples[2]->Fall(Vec2{-1.5f, 1} * jumpForce);
  }
  void People1Question() { peoples[1]->PlayFace(FaceType::wenhao); }

  // -- The train

  void TriggerTrain() {
    Decide();
    trainComingSpine->Play("animation");
    PlaySound("bell");
    trainAnim->Play("Play");
    After(0.2f, &Action29::PlayTrainFx);
  }
  void PlayTrainFx() {
    trainParticles->Play();
    PlaySound("steam");
  }
  void LeaveEmpty() {
    _gameFailed = true;
    trainAnim->Play("Leave");
    PlayTrainFx();
    // hasSlipped is read when the second is over, so a slip after the train has turned away still
    // sends him out by trackExit.
    After(1, [this] { thirsty->Flee(hasSlipped ? trackExit : movePoints[Exit], 1, 12); });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the thirsty one, and who helps him
  // Members are initialised in order of declaration, so peoples must stay above this. The list
  // needs three entries, as the helpers are taken by index 1 and 2.
  Ref<People> thirsty = peoples.at(0);
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // by Point
  Ref<Node> trackExit = Scene("trackExit");
  float questionRepeatRate = Scene("questionRepeatRate", 3.0f), jumpForce = Scene("jumpForce", 3000.0f);
  bool hasSlipped = false, areHelpersDown = false;

  Ref<Skeleton> fireboxSpine = Scene("fireboxSpine"), ropeSpine = Scene("ropeSpine");
  Ref<Node> pliers = Scene("pliers"), pointerRect = Scene("pointerRect"), pointerRig = Scene("pointerRig");
  Ref<Node> clockRect = Scene("clockRect"), hourPointer = Scene("hourPointer");
  Ref<Dial> pointerParent = Scene("pointerParent");
  bool _firstClickFirebox = true, _canGetPointer = false, _canAdjustClock = false;

  Ref<Skeleton> garbageSpine = Scene("garbageSpine"), drinksBoxSpine = Scene("drinksBoxSpine");
  Ref<ClipPlayer> rubbishAnim = Scene("rubbishAnim");
  bool _clickGarbage = false, _rubbishFall = false, _canClickDrinksBox = true;

  Ref<Skeleton> trainComingSpine = Scene("trainComingSpine");
  Ref<ClipPlayer> trainAnim = Scene("trainAnim");
  Ref<Particles> trainParticles = Scene("trainParticles");
  bool _gameFailed = false;
};
COMPONENT(Action29)
    .Offers("ColliderTrainRoad", &Action29::ColliderTrainRoad)
    .Offers("CollidePeoples", &Action29::CollidePeoples);

/// Lets those whom the train has thrown up come down in front of it.
class Train29 : public ContactListener {
 public:
  void TriggerLeft(Collider& other) override {
    if (const Ref<People> who = other.node.GetAbove<People>()) who->node.SetParent(peopleParent);
  }

 private:
  Ref<Node> peopleParent = Scene("peopleParent");
};
COMPONENT(Train29);

/// Turns a thing so that it points at the finger that drags this object: the loose arrow on the wall.
class PointerDrag29 : public PointerHandler {
 public:
  // Does nothing unless the scene sets enable, which is false by default.
  bool Handles(PointerEvent event) const override { return enable && event == PointerEvent::Drag; }
  void OnPointer(PointerEvent, const PointerData& data) override {
    // The angle is taken around this object, not around dragTarget, and starts from the right: a
    // finger level with it on that side gives 0.
    dragTarget->SetLocalRotation(AngleBetween({1, 0}, Canvas::ScreenToWorld(data.at) - node.Position()));
  }

 private:
  bool enable = Scene("enable", false);
  Ref<Node> dragTarget = Scene("dragTarget");
};
COMPONENT(PointerDrag29);
