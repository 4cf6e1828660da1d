/*
 * Water and music are prepared apart and meet at the fallen music box. On one side the window and
 * the clock's hand steer the drops, which report what they touch through the four collision
 * handlers. On the other the coffee cup yields a fingerprint, the tape carries it to the tablet,
 * and the music brings the mate to kick the box. The handlers test _musicBoxFallen at each touch,
 * so water that arrives early harms nobody and later drops still count. The keeper must also have
 * reached his cup.
 */
#include "levelkit/level.h"

/// A print from the keeper's coffee cup unlocks his tablet, whose music wakes the mate: he kicks the music
/// box over. Rain from the skylight runs down the hand of the clock, through the box, and over both of them.
class Action85 : public ActionModel {
 public:
  STEPS(ClickWindow = 1, ClickChest, GetTape, GetCoffeeCup, UseCoffeeCup, UseTape, OpenIpad, UseFingerTape,
        ClickAppIcon, SlideClock, CloseIpad = 20, ClickPhoto, UnlockIpad)
  Action85() {
    dragsOnlyHinted = true;
    On(Step::ClickWindow, &Action85::ClickWindow);
    On(Step::SlideClock, &Action85::SlideClock, MayFail);
    On(Step::ClickChest, &Action85::ClickChest);
    On(Step::UseCoffeeCup, &Action85::UseCoffeeCup, MayFail);
    On(Step::UseTape, &Action85::UseTape, MayFail);
    On(Step::UnlockIpad, [this] { ipadSpine->Play("4_shibai"); });
    On(Step::UseFingerTape, &Action85::UseFingerTape, MayFail);
    On(Step::ClickAppIcon, &Action85::ClickAppIcon, MayFail);
  }

  bool HoldsHint(int step) override {
    // Turns of the clock and the two pending tablet steps hold back whatever hint is next; the
    // other tests concern one step or the steps of the tablet's panel.
    return Ease::IsEasing(clockRect) || (step == Step::GetTape && Ease::IsEasing(tapeTouch)) ||
           (step == Step::UseTape && !_cupUsed) || (ipadGo->Holds(step) && !ipadGo->IsOpen()) ||
           IsPending(&Action85::CanClickApp) || IsPending(&Action85::ConnectBlueTooth);
  }

  // -- What the water touches
  void FloorCollideWater(Collider&, Node&) {
    // Drops keep coming, but only the first one starts the flood and makes the keeper wonder.
    if (flood->IsActive()) return;
    flood->SetActive(true);
    peoples[0]->PlayFace(FaceType::wenhao);
  }

  void MusicBoxTriggerWater(Collider&, Node&) {
    // The order of the tests matters: isLive is set only when the box has fallen, so an early drop
    // does not use up the one start of the current. The mate dies a second after it.
    if (!_musicBoxFallen || std::exchange(isLive, true)) return;
    PlaySound("electric");
    electricSpine->Play("01_shui", true);
    After(1, &Action85::People1Death);
  }

  void PeopleCollideWater(Collider&, Node&) {
    if (_musicBoxFallen) People1Death();
  }

  void People0TriggerWater(Collider&, Node&) {
    if (_people0Wait4Death && _musicBoxFallen) peoples[0]->Die(AnimationType::Death_electr);
  }

 private:
  /// Of the clock's hand: it leads the water to the wall, lets it pass, or leads it to the gallery.
  static constexpr std::array angles{-241.0f, 0.0f, -134.0f};

  // -- The water's way
  void ClickWindow() {
    PlaySound("door");
    windowSpine->Play("action");
    After(0.4f, [this] { window->SetActive(false); });
  }

  void SlideClock() {
    const bool isBack = m_InputType == InputType::Left;
    // The hand cannot go back beyond the first angle, nor while the clock's own hint is showing.
    // Directions other than left count as forward.
    if (isBack && (_curRotateIndex == 0 || IsHinted(Step::SlideClock))) return;
    const float from = angles[_curRotateIndex];
    _curRotateIndex += isBack ? -1 : 1;
    PlaySound("wheel-tick");
    SetTouchable(clockTouch, false);
    clockRect->Get<Collider>()->SetEnabled(false);  // or it would bat drops all over the room
    // Turn gets the difference between two angles, not the target. Forward from index 1 to 2 gives
    // -134 - 0 = -134, and back from 0 to 1 gives 0 + 241 = 241.
    Ease::Turn(clockRect, angles[_curRotateIndex] - from, rotateSpeed, {this, &Action85::ClockSettles});
  }

  void ClockSettles() {
    clockRect->Get<Collider>()->SetEnabled(true);
    // At the last angle touch stays off, which also keeps the index from running past the array.
    if (_curRotateIndex + 1 == std::ssize(angles)) return Done(Step::SlideClock);
    SetTouchable(clockTouch, true);
  }

  // -- The fingerprint
  void ClickChest() {
    PlaySound("chest");
    chestSpine->Play("open");
    Ease::MoveTo(tapeTouch, Vec2{0, 130}, 15);
    After(0.333f, [this] { SetTouchable(tapeTouch, true); });
  }

  void UseCoffeeCup() {
    if (!DropOn(cupRect)) return;
    PlaySound("steam");
    cupPlace->SetActive(false);
    Place(cupRect, {-130, -2});
    Work("action", 2.9f);
    // As long as the pouring clip, so the full cup appears when the pouring ends.
    After(2.9f, &Action85::UseCoffeeCupEnd);
  }

  void UseCoffeeCupEnd() {
    cup->SetActive(true);
    wish->SetActive(false);
    peoples[0]->PlayFace(FaceType::xin);
    peoples[0]->InitMove(movePoints[0]->Position(), 10, {this, &Action85::People0DrinkCoffee});
  }

  void People0DrinkCoffee() {
    // Set on arrival, before he drinks: from here on water can kill him if the box has fallen.
    _people0Wait4Death = true;
    cup->SetActive(false);
    peoples[0]->SetScaleX(!peoples[0]->ScaleX());
    peoples[0]->Play(AnimationType::Drink_Coffee);
    After(1.5f, &Action85::CupBack);
  }

  void CupBack() {
    peoples[0]->Play(AnimationType::Idle, true);
    cup->SetActive(true);
    // The print appears when he puts the cup down, 1.5 seconds after he begins to drink. _cupUsed
    // then lets the tape be dropped there, and its hint waits for the same flag.
    fingerprint->SetActive(true);
    _cupUsed = true;
  }

  void UseTape() {
    // Tape held over the keeper makes him look up, unless it also lies on the cup while the print
    // is ready; then the cup comes first.
    if (!(_cupUsed && LiesOn(cupRect)) && LiesOn(peoples[0]->moveRoot)) peoples[0]->LookUp(FaceType::wenhao);
    if (!DropOn(cupRect, _cupUsed)) return;
    const Ref<Node> tape = Place(cupRect);
    tape->Get<Skeleton>()->Play("1_dakai");
    // The tape is captured so that, once its clip is over, the same node can be handed back as an
    // item for the tablet.
    After(0.833f, [this, tape] {
      fingerprint->SetActive(false);
      GiveItem(tape, 85003);
    });
  }

  // -- The tablet
  void UseFingerTape() {
    if (!DropOn(ipadRects, ipadGo->IsOpen())) return;
    PlaySound("unlock");
    ipadSpine->Play("6_qie");
    // With this touch off, a tap can no longer play the failing clip of UnlockIpad over the
    // unlocked screen.
    SetTouchable(unlockTouch, false);
    After(0.6f, &Action85::CanClickApp);
  }

  void CanClickApp() { SetTouchable(appTouch, true); }

  void ClickAppIcon() {
    // A second tap is ignored while the connection is pending, and afterwards too, because
    // ConnectBlueTooth closes the panel for good.
    if (!ipadGo->IsOpen() || IsPending(&Action85::ConnectBlueTooth)) return;
    Done();
    ipadSpine->Play("7_dj");
    After(0.6f, &Action85::ConnectBlueTooth);
  }

  // -- The music box
  void ConnectBlueTooth() {
    ipadGo->CloseForGood();
    ipadNote->SetActive(false);
    musicBoxNote->SetActive(true);
    musicBoxSpine->Play("2_td", true);
    After(1, &Action85::AttractPeople);
  }

  void AttractPeople() {
    peoples[1]->IdleType = AnimationType::Idle;
    peoples[1]->Play(AnimationType::Anger);
    People1Anger();
    // The walk is a chain of callbacks: the end of the first leg starts People1Move2, and the end
    // of the second starts the kick.
    After(1, [this] {  // he slides down the ladder
      peoples[1]->InitMove(movePoints[1]->Position(), 10, "idle", "", {this, &Action85::People1Move2});
    });
  }

  void People1Move2() {
    peoples[1]->InitMove(movePoints[2]->Position(), 10, {this, &Action85::PeopleKickMusicBox});
  }

  void PeopleKickMusicBox() {
    peoples[1]->Play(AnimationType::Kick);
    // The angry face keeps coming back until People1Death cancels it.
    Every(0, 2, &Action85::People1Anger);
    After(0.14f, &Action85::MusicBoxFall);
    After(1, [this] { peoples[1]->Play(AnimationType::Idle, true); });
  }

  void MusicBoxFall() {
    PlaySound("crash");
    musicBoxNote->SetActive(false);
    musicBoxSpine->Play("3_dao");
    // The box counts as fallen 0.36 seconds after the kick begins, 0.14 until this method and 0.22
    // for the fall. Before that, water does nothing to either man.
    After(0.22f, [this] { _musicBoxFallen = true; });
  }

  void People1Anger() { peoples[1]->PlayFace(FaceType::shengqi); }

  void People1Death() {
    // Without this the repeating anger would put its face on him after his death.
    Cancel(&Action85::People1Anger);
    peoples[1]->Die(AnimationType::Death_electr);
  }

  float rotateSpeed = Scene("rotateSpeed", 15.0f);
  std::vector<Ref<People>> peoples = Scene("peoples");      // the keeper and his mate
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // by the cup, under the ladder, by the music box
  Ref<Skeleton> windowSpine = Scene("windowSpine"), chestSpine = Scene("chestSpine");
  Ref<Node> window = Scene("window");  // what keeps the water out
  Ref<Node> flood = Scene("flood"), clockTouch = Scene("clockTouch"), clockRect = Scene("clockRect");
  Ref<Node> tapeTouch = Scene("tapeTouch"), wish = Scene("wish"), fingerprint = Scene("fingerprint");
  Ref<Node> cup = Scene("cup"), cupRect = Scene("cupRect"), cupPlace = Scene("cupPlace");
  Ref<Panel> ipadGo = Scene("ipadGo");
  Ref<ClipPlayer> ipadSpine = Scene("ipadSpine");
  std::vector<Ref<Node>> ipadRects = Scene("ipadRects");
  Ref<Node> appTouch = Scene("appTouch"), unlockTouch = Scene("unlockTouch");
  Ref<Node> ipadNote = Scene("ipadNote"), musicBoxNote = Scene("musicBoxNote");
  Ref<Skeleton> musicBoxSpine = Scene("musicBoxSpine"), electricSpine = Scene("electricSpine");

  // Index 1 is the angle 0, the hand's position at the start, so one turn is possible either way.
  int _curRotateIndex = 1;
  bool _cupUsed = false, _people0Wait4Death = false, _musicBoxFallen = false, isLive = false;
};
COMPONENT(Action85)
    .Offers("FloorCollideWater", &Action85::FloorCollideWater)
    .Offers("MusicBoxTriggerWater", &Action85::MusicBoxTriggerWater)
    .Offers("PeopleCollideWater", &Action85::PeopleCollideWater)
    .Offers("People0TriggerWater", &Action85::People0TriggerWater);
