/*
 * Brings three people to the spots where water will burst out, and measures where they really are
 * when it does. Solving the tune leads to the tape; the tape and then the moved radio bring
 * persons 1 and 2 to the drains, while the bell starts a separate chain for person 0. Each arrival
 * sets an entry of `_wait4Death`, which just holds back a hint. UseWaterDoor decides the level,
 * SpawnWater times the jets, and Flood settles each person's fate separately.
 */
#include "levelkit/level.h"

/// The right tune on the wind chime frees a tape, whose music lures two of the band onto the drains of the
/// square; the bell calls the third out above them. Then the water gate goes into the wrong slot of the main.
class Action95 : public ActionModel {
 public:
  STEPS(OpenMusicWind = 1, CloseMusicWind, GetTape, UseTape, GetRadio, UseRadio, ClickBell, GetWaterDoor,
        UseWaterDoor, Input1 = 11, ClickGuitar = 20, OpenPhoto, ClosePhoto, SlidePhoto)
  Action95() {
    dragsOnlyHinted = true;
    On(Step::Input1, &Action95::Pluck, MayFail);
    On(Step::SlidePhoto, &Action95::SlidePhoto);
    On(Step::ClickGuitar, [] { PlaySound("piano-3"); });
    On(Step::UseTape, &Action95::UseTape, MayFail);
    On(Step::GetRadio, &Action95::GetRadio);
    On(Step::UseRadio, &Action95::UseRadio, MayFail);
    On(Step::ClickBell, &Action95::ClickBell);
    On(Step::GetWaterDoor, &Action95::GetWaterDoor);
    On(Step::UseWaterDoor, &Action95::UseWaterDoor, MayFail);
  }

  bool IsPreHelpFinish(int step) override {
    // The gate can go back into its old slot, so this step is finished while the gate is in hand
    // and opens again when PutWaterDoorBack clears the flag.
    return step == Step::GetWaterDoor ? _hadWaterDoor : ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::Input1) return !musicWind->IsOpen();
    if (step == Step::GetTape) return !tapeGo->IsActive();
    // One missing person holds the hint. UseWaterDoor does not check this, so a player can go
    // ahead too early and fail in Flood.
    return step == Step::UseWaterDoor && std::ranges::count(_wait4Death, false) > 0;
  }

  // Nothing in the class calls this; it is reached by the name given to Offers. HoldsHint keeps
  // back GetTape until the tape appears.
  void MusicPass() {
    musicNotes->SetActive(true);
    musicSpine->Play("idle1", true);
    for (const Ref<Skeleton>& drawer : drawerSpines) drawer->Play("drawer1_opening");
    After(0.5f, [this] { tapeGo->SetActive(true); });
  }

 private:
  // -- The tune
  void Pluck() {
    if (!musicWind->IsOpen() || tune->IsSolved()) return;
    const Ref<Node> string = m_InputItem->node;
    const int note = tune->NumberOf(*string);
    // A string whose note is already among the typed ones plays its clip but is not entered again.
    if (std::ranges::count(tune->Typed(), note)) return string->Get<ClipPlayer>()->Play("action2");
    if (tune->Enter(note)) PlaySound(Join("piano-", note));
    if (tune->IsSolved()) photo->CloseForGood();
  }

  void SlidePhoto() {
    // Up turns to the next page, any other direction to the previous one. From page 2, Up plays
    // 2to3; the name needs the old page, so `page` changes last.
    const int next = photo->page + (m_InputType == InputType::Up ? 1 : -1);
    if (!photo->IsOpen() || next < 1 || next > 3) return;
    PlaySound("card-flip");
    photoSpine->Play(Join(photo->page, "to", next));
    photo->page = next;
  }

  // -- The two who follow the music
  void UseTape() {
    if (!DropOn(radioTouch)) return;
    tapeIn->SetActive(true);
    radioNotes->SetActive(true);
    SetTouchable(radioTouch, true);
    // Repeats until GetRadio cancels it.
    Every(1, 4, &Action95::PeopleHeart);
  }

  void PeopleHeart() {
    for (const int who : listeners) peoples[who]->PlayFace(FaceType::xin);
  }

  void GetRadio() {
    GetItem();
    radioNotes->SetActive(false);
    Cancel(&Action95::PeopleHeart);
    for (const int who : listeners) peoples[who]->PlayFace(FaceType::wenhao);
  }

  void UseRadio() {
    if (!DropOn(radioRect)) return;
    musicBoxSpine->Play("idle_on2", true);
    musicBoxNotes->SetActive(true);
    for (const int who : listeners) peoples[who]->LookUp(FaceType::wenhao);
    After(1, &Action95::PeopleMove2Cover);
  }

  void PeopleMove2Cover() {
    PlaySound("door");
    door1Spine->Play("open");
    // Persons 1 and 2 go to move points 0 and 1. The callback copies `who`, since the loop is over
    // long before they arrive.
    for (const int who : listeners)
      peoples[who]->InitMove(movePoints[who - 1]->Position(), 10, {this, [=, this] { WaitOnCover(who); }});
  }

  void WaitOnCover(int who) {
    _wait4Death[who] = true;
    peoples[who]->SetScaleX(false);
    peoples[who]->LookUp(FaceType::wenhao);
  }

  // -- The one who answers the bell
  void ClickBell() {
    PlaySound("bell");
    bellSpine->Play("action");
    peoples[0]->LookUp(FaceType::wenhao);
    // Each link starts the next: the walk to the door, its opening, the walk to the grate.
    // `_wait4Death[0]` is set at the very end.
    After(1, [this] { peoples[0]->InitMove(movePoints[2]->Position(), 10, {this, &Action95::OpenDoor}); });
  }

  void OpenDoor() {
    PlaySound("door");
    doorSpine->Play("open");
    After(0.4f, &Action95::PeopleMoveOut);
  }

  void PeopleMoveOut() {
    peoples[0]->InitMove(movePoints[3]->Position(), 10, {this, [this] { _wait4Death[0] = true; }});
  }

  // -- The water
  void GetWaterDoor() {
    _hadWaterDoor = true;
    GetItem();
    waterPipeSpine->Play(_waterDoorInLeft ? "2_fang1" : "4_jz");
  }

  void UseWaterDoor() {
    // While this step is hinted the left slot is not accepted, so the gate can go just to the
    // right one.
    if (!IsHinted(Step::UseWaterDoor) && LiesOn(waterDoorLeftRect)) return PutWaterDoorBack();
    if (!DropOn(waterDoorRightRect)) return;
    _hadWaterDoor = _waterDoorInLeft = false;
    Decide();
    for (const Ref<Panel>& panel : {musicWind, photo}) panel->CloseForGood();  // or they could hide the flood
    Place(waterDoorRightRect);
    PlaySound("steam");
    waterPipeSpine->Play("5_fang2");
    After(1.1f, &Action95::SpawnWater);
  }

  void PutWaterDoorBack() {
    _hadWaterDoor = false;
    // The placed gate must answer a click as GetWaterDoor, or it could not be taken out again.
    Place(waterDoorLeftRect)->Get<InputItem>()->Become(TouchType::Click, Step::GetWaterDoor);
    waterPipeSpine->Play("3_suohui");
  }

  void SpawnWater() {
    waterGo->SetActive(true);
    // The listeners are hit after 0.1 seconds, person 0 after 0.8 with half the force: 5000 for
    // them means 2500 for him.
    for (const int who : listeners) After(0.1f, [=, this] { Flood(who, spawnForce); });
    After(0.8f, [this] {
      grateJet->SetActive(true);
      Flood(0, spawnForce / 2);
    });
    After(1, [this] { waterGo->SetActive(false); });
  }

  /// The two drains throw up whoever is over one of them, on his way, too.
  bool StandsInJet(int who) const {
    const auto stands = [&](int jet) { return peoples[who]->IsNear(movePoints[jet], 60); };
    // A listener is measured against both drains, so it does not matter which of them he is near.
    return who == 0 ? stands(3) : stands(0) || stands(1);
  }

  void Flood(int who, float force) {
    const Ref<People> person = peoples[who];
    person->Stop();
    person->Startle();
    // Anyone within 60 units of his jet is thrown up, even if he was still walking. One person
    // outside is enough to fail the level a second later.
    if (!StandsInJet(who)) {
      After(1, &Action95::Failed);
      return;
    }
    person->Fall({0, force});
    After(0.5f, [=, this] {
      if (who == 0) bellSpine->Play("action");
      PlaySound(who == 0 ? "bell" : "crash");
      person->SetScaleX(true);  // to fall towards the house, where there is room
      person->Die();
    });
  }

  static constexpr int listeners[] = {1, 2};
  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // two drains, the terrace door, the grate
  std::array<bool, 3> _wait4Death{};                        // who stands where the water will come

  Ref<Panel> musicWind = Scene("musicWind"), photo = Scene("photo");
  Ref<CodeEntry> tune = Scene("tune");
  Ref<ClipPlayer> photoSpine = Scene("photoSpine");
  Ref<Skeleton> musicSpine = Scene("musicSpine"), musicBoxSpine = Scene("musicBoxSpine");
  std::vector<Ref<Skeleton>> drawerSpines = Scene("drawerSpines");
  Ref<Node> tapeGo = Scene("tapeGo"), tapeIn = Scene("tapeIn");
  Ref<Node> radioTouch = Scene("radioTouch"), radioRect = Scene("radioRect");
  Ref<Node> musicNotes = Scene("musicNotes"), radioNotes = Scene("radioNotes"),
            musicBoxNotes = Scene("musicBoxNotes");
  Ref<Skeleton> bellSpine = Scene("bellSpine"), doorSpine = Scene("doorSpine"),
                door1Spine = Scene("door1Spine");

  Ref<Skeleton> waterPipeSpine = Scene("waterPipeSpine");
  Ref<Node> waterDoorLeftRect = Scene("waterDoorLeftRect"), waterDoorRightRect = Scene("waterDoorRightRect");
  Ref<Node> waterGo = Scene("waterGo"), grateJet = Scene("grateJet");
  float spawnForce = Scene("spawnForce", 5000.0f);
  bool _hadWaterDoor = false, _waterDoorInLeft = true;
};
COMPONENT(Action95).Offers("MusicPass", &Action95::MusicPass);
