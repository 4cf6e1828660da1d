/*
 * Runs a level in which three chains of timed steps, the sailor's walk, the spread of the gas and
 * the coming of the match, meet in UseMatch. The handlers play their animations and hand on
 * through After or the end of a walk, so the flags at the end of the class are how the chains
 * learn of one another. Gas reaches the floor once both canister and machine have been worked, in
 * either order. The match is taken only with gas at the floor and the sailor off the cover, and
 * _coverMoved then chooses between HandleWinLogic and HandleFailLogic.
 */
#include "levelkit/level.h"

/// A sailor stands on a manhole before an inn, until a glass of wine draws him in. With gas blown up from the
/// cellar and the cover off, one match does for the whole house; with the cover on, it only clears it.
class Action72 : public ActionModel {
 public:
  STEPS(SlideWineChest = 1, GetWine, UseWine, SlideCanister, ClickMachineBtn, SlideBoard, GetPump, UsePump,
        GetMatch, SlideCover, UseMatch, SlideWineChest1 = 20, ClickPeople0)
  Action72() {
    On(Step::SlideWineChest, &Action72::SlideWineChest);
    On(Step::SlideWineChest1, [this] { OpenChest(wineChest1Spine); });
    // The handlers marked MayFail can return early, when DropOn refuses the item; the others in
    // this list have no such way out.
    On(Step::UseWine, &Action72::UseWine, MayFail);
    On(Step::SlideCanister, &Action72::SlideCanister);
    On(Step::ClickMachineBtn, &Action72::ClickMachineBtn);
    On(Step::SlideCover, &Action72::SlideCover);
    On(Step::SlideBoard, &Action72::SlideBoard);
    On(Step::UsePump, &Action72::UsePump, MayFail);
    On(Step::UseMatch, &Action72::UseMatch, MayFail);
  }

  // Answers true while the step cannot be carried out yet. A matchTouch that no longer exists
  // counts like one that is not showing.
  bool HoldsHint(int step) override {
    if (step == Step::GetMatch) return !matchTouch || !matchTouch->IsActive();
    if (step == Step::SlideCover) return !_peopleLeaveCover;
    return step == Step::UseMatch && !TakesMatch();
  }

 private:
  // -- The wine
  void OpenChest(Ref<Skeleton> chest) {
    PlaySound("door");
    chest->Play("open");
    After(0.467f, [chest] { chest->Play("idle_opening", true); });
  }

  void SlideWineChest() {
    OpenChest(wineChestSpine);
    SetTouchable(wineTouch, true);
  }

  void UseWine() {
    if (!DropOn(wineCupRect)) return;
    const Ref<Node> wine = Place(wineCupRect, {-14, -15});
    wine->GetBelow<Skeleton>()->Play("open");
    UseUp(wine, 1.33f);
    After(0.5f, &Action72::FullWineCup);
  }

  void FullWineCup() {
    PlaySound("splash");
    wineCupSpine->Play("open");
    After(1, &Action72::WineCupFilled);
  }

  void WineCupFilled() {
    wineCupSpine->Play("idle_full", true);
    // Set before the walk begins, so that gas reaching the floor from now on no longer makes him
    // look up in GasFullFloor.
    _people0Moved = true;
    thought->SetActive(false);
    peoples[0]->PlayFace(FaceType::xin);
    // Each leg starts from the end of the one before. LeaveCover runs only at Threshold, when he
    // has walked clear of the manhole, and starts the last leg itself.
    WalkTo(Kerb, [this] { WalkTo(Threshold, [this] { LeaveCover(); }); });
  }

  void LeaveCover() {
    _peopleLeaveCover = true;
    SetTouchable(coverSpine, true);
    WalkTo(Table, [this] { _people0InHouse = true; });
  }

  void WalkTo(int point, std::function<void()> then) {
    peoples[0]->InitMove(movePoints[point]->Position(), 10, "walk2", "", {this, std::move(then)});
  }

  // -- The gas
  void SlideCanister() {
    canisterSpine->Play("down");
    SoundAfter(0.55f, "crash");
    After(0.8f, &Action72::GasLeaveCanister);
  }

  void GasLeaveCanister() {
    gasInHouse->SetActive(true);
    After(2, &Action72::GasFullHouse);
  }

  // This method and ClickMachineBtn each set their own flag and then test the other's, so
  // whichever comes second sends the gas on. With the machine already on, the floor is full 0.8 +
  // 2 + 1 + 2 = 5.8 s after the canister is slid; with the button pressed last, 1.5 + 2 = 3.5 s
  // after the press.
  void GasFullHouse() {
    gasInHouseSpine->Play("72_lou1", true);
    _gasFullHouse = true;
    if (_machineOpened) After(1, &Action72::GasLeavePipeline);
  }

  void ClickMachineBtn() {
    PlaySound("switch");
    machineBtnSpine->Play("ON", true);
    pipelineSpine->Play("open", true);
    _machineOpened = true;
    if (_gasFullHouse) After(1.5f, &Action72::GasLeavePipeline);
  }

  void GasLeavePipeline() {
    gasLeavePipeline->SetActive(true);
    After(2, &Action72::GasFullFloor);
  }

  void GasFullFloor() {
    // Must come before ShowGasLeaveFloor, which returns at once while this is false.
    isGasFullFloor = true;
    gasInPipelineSpine->Play("72_xsd", true);
    ShowGasLeaveFloor();
    if (!_people0Moved) peoples[0]->LookUp(FaceType::wenhao);
  }

  // The flag changes at once but the gas picture only a second later. HandleGameLogic goes by the
  // flag, so a match dropped within that second already gets the big blast.
  void SlideCover() {
    PlaySound("whoosh");
    _coverMoved = true;
    coverSpine->Play("open");
    After(1, &Action72::ShowGasLeaveFloor);
  }

  // Called from both GasFullFloor and SlideCover, so the order of the two does not matter. Gas
  // first: the small leak shows, and gives way to the big one a second after the cover is slid.
  // Cover first: nothing shows until the gas arrives, then the big leak straight away.
  void ShowGasLeaveFloor() {
    if (!isGasFullFloor) return;
    bigGasLeaveFloor->SetActive(_coverMoved);
    // The delayed call from SlideCover can arrive after UseMatch has hidden the outline; without
    // the IsDecided test it would light up again.
    matchOutline->SetActive(_coverMoved &&
                            !IsDecided());  // with the cover on, the match would lose the level
    smallGasLeaveFloor->SetActive(!_coverMoved);
  }

  // -- The pump
  void SlideBoard() {
    PlaySound("whoosh");
    boardSpine->Play("Fall_down");
    SetTouchable(pumpTouch, true);
  }

  void UsePump() {
    if (!DropOn(pumpRect)) return;
    pumpOutline->SetActive(false);
    const Ref<Node> pump = Place(pumpRect, {111, 19});
    pump->SetLocalRotation(20);
    pump->SetScale({-1, 1});
    pump->GetBelow<Skeleton>()->Play("animation");
    // Covers the 1 s before StartUsePump and the 2.15 s within it, so the match appears just as
    // the pump's time is up.
    UseUp(pump, 3.15f);
    After(1, &Action72::StartUsePump);
  }

  void StartUsePump() {
    PlaySound("steam");
    vendingMachineSpine->Play("down");
    After(2.15f, [this] { matchTouch->SetActive(true); });
  }

  // -- The blast
  bool TakesMatch() const { return isGasFullFloor && _peopleLeaveCover; }

  void UseMatch() {
    if (!DropOn(matchRect, TakesMatch())) return;
    Decide();
    matchOutline->SetActive(false);
    const Ref<Node> match = Place(matchRect);
    match->Get<ClipPlayer>()->Play("drop");
    match->Find("fx_dahuo")->SetActive(true);
    UseUp(match, 1);
    After(1, &Action72::HandleGameLogic);
  }

  void HandleGameLogic() {
    Shake(5);
    (_coverMoved ? bigBoom : smallBoom)->SetActive(true);
    if (_coverMoved)
      After(1, &Action72::HandleWinLogic);
    else
      After(0.5f, &Action72::HandleFailLogic);
  }

  void HandleWinLogic() {
    // With this cleared, a later call of ShowGasLeaveFloor returns at once and cannot switch a
    // leak back on after the blast.
    isGasFullFloor = false;
    for (const Ref<Node>& gas : {gasInHouse, gasLeavePipeline, smallGasLeaveFloor, bigGasLeaveFloor})
      gas->SetActive(false);
    for (const Ref<Node>& piece : furniture) piece->SetActive(false);
    wreck->SetActive(true);
    for (const Ref<People>& person : peoples) {
      person->SetScaleX(false);  // so that all lie down in view
      person->Die();
    }
  }

  void HandleFailLogic() {
    // TakesMatch has made sure that he left the cover, so here he is somewhere between Threshold
    // and Table. Only on reaching Table does he count as indoors and escape the blast.
    if (!_people0InHouse) {
      Effect::Show("FX/Blast", peoples[0]->moveRoot, 0.5f);
      peoples[0]->Die();
    }
    for (const Ref<People>& person : peoples)
      person->Flee(movePoints[person == peoples[1] ? WestExit : EastExit], 1, 12);
  }

  // These values index movePoints, so their order must match the list in the scene.
  enum { WestExit, EastExit, Kerb, Threshold, Table };
  std::vector<Ref<Node>> movePoints = Scene("movePoints");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the sailor first
  Ref<Skeleton> wineChestSpine = Scene("wineChestSpine"), wineChest1Spine = Scene("wineChest1Spine");
  Ref<Skeleton> wineCupSpine = Scene("wineCupSpine"), canisterSpine = Scene("canisterSpine");
  Ref<Skeleton> machineBtnSpine = Scene("machineBtnSpine"), pipelineSpine = Scene("pipelineSpine");
  Ref<Skeleton> gasInHouseSpine = Scene("gasInHouseSpine"), gasInPipelineSpine = Scene("gasInPipelineSpine");
  Ref<Skeleton> coverSpine = Scene("coverSpine"), boardSpine = Scene("boardSpine");
  Ref<Skeleton> vendingMachineSpine = Scene("vendingMachineSpine");
  Ref<Node> wineTouch = Scene("wineTouch"), pumpTouch = Scene("pumpTouch"), matchTouch = Scene("matchTouch");
  Ref<Node> wineCupRect = Scene("wineCupRect"), pumpRect = Scene("pumpRect"), matchRect = Scene("matchRect");
  Ref<Node> thought = Scene("thought"), wreck = Scene("wreck");
  std::vector<Ref<Node>> furniture = Scene("furniture");
  Ref<Node> pumpOutline = Scene("pumpOutline"), matchOutline = Scene("matchOutline");
  Ref<Node> gasInHouse = Scene("gasInHouse"), gasLeavePipeline = Scene("gasLeavePipeline");
  Ref<Node> smallGasLeaveFloor = Scene("smallGasLeaveFloor"), bigGasLeaveFloor = Scene("bigGasLeaveFloor");
  Ref<Node> smallBoom = Scene("smallBoom"), bigBoom = Scene("bigBoom");
  // All of these go from false to true once and stay so, except isGasFullFloor, which
  // HandleWinLogic clears.
  bool _people0Moved = false, _peopleLeaveCover = false, _people0InHouse = false;
  bool _machineOpened = false, _gasFullHouse = false, isGasFullFloor = false, _coverMoved = false;
};
COMPONENT(Action72);
