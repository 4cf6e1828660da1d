/*
 * Two threads run side by side here and meet at the shrine. Hooking the sailfish hangs the angler
 * on a rope, and the side on which the boat stands when he is cut loose decides between the
 * octopus, which yields the scale, and failure. The hunters go overboard once the radar has its
 * find and the hatch is open, or at the latest when the shrine opens. Fit watches the four slots;
 * the last piece sets isEleFishOpen, which sends those already waiting, and later arrivals, to the
 * jewel. Movements are chained through arrival callbacks and timers.
 */
#include "levelkit/level.h"

/// A sailfish pulls an angler out of his boat, and he is cut loose over an octopus. Its scale is the last of
/// four keys to a sunken shrine, whose jewel lures three treasure hunters to an electric eel.
class Action102 : public ActionModel {
 public:
  STEPS(GetCut = 1, UseCut, BoatControl, BoatHook, Radar, HideRadar, RadarScan, HatchDoorSwich, ShipDoor,
        GetFork, UseFork, GetBlueFlower, UseBlueFlower, StoneBig, GetGold, UseGold, GetRedscale, UseRedscale,
        Screll, HideScrell, BoatControlRight)
  Action102() {
    On(Step::BoatControl, &Action102::ClickBoatControl, MayFail);
    On(Step::BoatHook, &Action102::ClickHook, MayFail);
    On(Step::UseCut, &Action102::UseCut, MayFail);
    On(Step::RadarScan, &Action102::PressRadarScan, MayFail);
    On(Step::HatchDoorSwich, &Action102::ClickHatchDoorSwich);
    On(Step::ShipDoor, [this] { Uncover(fork, "door"); });
    On(Step::StoneBig, [this] { Uncover(gold, "whoosh"); });
    On(Step::GetBlueFlower, &Action102::GetBlueFlower);
    On(Step::GetRedscale, &Action102::GetRed);
    size_t slot = 0;
    // The order of this list must match the slots of the scene: fork 0, flower 1, gold 2, scale 3.
    // The counter is copied into each handler as it stands at that turn.
    for (const Step step : {Step::UseFork, Step::UseBlueFlower, Step::UseGold, Step::UseRedscale})
      On(
          step, [this, slot = slot++] { Fit(slots[slot]); }, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    SailfishMove();
    PinkMove();
  }

  bool Passes(int step, int hinted) const override {
    // BoatControlRight is bound to no handler; the swipe comes in as BoatControl and would not
    // match the hint.
    return step == hinted || hinted == Step::BoatControlRight;
  }

  bool IsPreHelpFinish(int step) override {
    if (step == Step::BoatControl) return isBoatLeft;
    if (step == Step::BoatControlRight) return !isBoatLeft;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    return isBoatMoving || (step == Step::UseCut && !isPeopleOnHook) ||
           (step == Step::GetRedscale && !isInOctopus);
  }

  /// The finger needs the flank with the flower.
  void HelpEvent(const Td_Help::Param& row) override {
    // While the flower is hidden the fish is on its way to pinkPos1. Dropping the pending turn and
    // calling PinkMove at once sends it to pinkPos2 with the flower showing.
    if (row.Step != Step::GetBlueFlower || blueFlower->IsActive()) return;
    Cancel(&Action102::PinkMove);
    PinkMove();
  }

  void HookHitFish(Collider&, Node&) {
    // A hook on its way back catches nothing, and being tested first it leaves isHitFish
    // untouched. The exchange lets a single hit through.
    if (isHookBack || std::exchange(isHitFish, true)) return;
    // The step is named because a collision, not the player's input, brings the call.
    Done(Step::BoatHook);
    PlaySound("spring");
    Cancel(&Action102::SailfishMove);
    sailfishMove->Stop();
    sailfishMove->spine->Play("struggle", true);
    // The fish now goes with the boat, which can still be steered during the two seconds of
    // struggle.
    sailfishMove->node.SetParent(boat->node);
    boatBack->Play("shake", true);
    boatFront->Play(isBoatLeft ? "shake2" : "shake", true);
    peoples[0]->Startle();
    After(2, &Action102::FallWater);
  }

  void OnInOctopusRect(Collider& other, Node&) {
    // Other bodies fail the first test and so do not use up the flag; the angler sets it once.
    if (other.node.GetAbove<People>() != peoples[0] || std::exchange(isInOctopus, true)) return;
    wish->SetActive(false);
    octopus->Play("43_attack");
    octopus->Queue("idle", true);
    screll->SetActive(true);
    redscale->SetActive(true);
    After(1.3f, [this] { peoples[0]->Die(); });
  }

  void PeopleHitFloor(Collider& other, Node&) {
    const Ref<People> who = other.node.GetAbove<People>();
    who->Land();
    // In the reach of the octopus its own handler settles his end, so the rest is for an angler
    // who missed it.
    if (who != peoples[0] || isInOctopus) return;
    who->Play(AnimationType::Idle_water, true);
    // With a hunter already in the water the diver leaves and the level fails; otherwise the two
    // on the ship run away.
    if (isPeopleInWater) return SwimOff();
    for (const int hunter : {1, 2}) peoples[hunter]->Flee(outPos);
  }

 private:
  // -- The fish
  void SailfishMove() {
    // The exchange yields the old value, so the first trip goes to sailfishPos1, the second to
    // sailfishPos2, and so on in turn.
    const Ref<Node> end = std::exchange(isSailfishBack, !isSailfishBack) ? sailfishPos2 : sailfishPos1;
    sailfishMove->InitMoveLocal(end->Position(), 15, "run", "idle",
                                {this, [this] { After(0.1f, &Action102::SailfishMove); }});
  }

  /// The flower is on one of its flanks. At the end of that way it waits as long as the flower's hint shows.
  void PinkMove() {
    // Looks again every 0.1 seconds without flipping isPinkBack, so the turn is merely put off
    // until the hint is gone or the flower is taken.
    if (IsHinted(Step::GetBlueFlower) && blueFlower->IsActive()) return After(0.1f, &Action102::PinkMove);
    const bool showsFlower = std::exchange(isPinkBack, !isPinkBack);
    // The reference is empty once the flower has been taken, and the fish swims on without it.
    if (blueFlower) blueFlower->SetActive(showsFlower);
    PinkSwims(showsFlower ? pinkPos2 : pinkPos1, 10, showsFlower ? "fish_swim1" : "fish_swim2");
  }

  void PinkSwims(Ref<Node> to, float speed, std::string_view clip) {
    fishPinkMove->InitMoveLocal(to->Position(), speed, clip, clip,
                                {this, [this] { After(0.1f, &Action102::PinkMove); }});
  }

  void GetBlueFlower() {
    GetItem();
    // Letting go of the node keeps later turns from hiding the item the player now holds.
    blueFlower = none;
    Cancel(&Action102::PinkMove);
    // It hurries on to the end it was heading for, at 15 in place of 10, and from there the usual
    // back and forth goes on.
    PinkSwims(pinkPos2, 15, "fish_swim2");
  }

  // -- The boat
  void ClickBoatControl() {
    const bool toTheLeft = m_InputType == InputType::Left;
    // Swipes are refused during a move, after the shrine has opened, and towards the side where
    // the boat already is.
    if (isBoatMoving || isEleFishOpen || toTheLeft == isBoatLeft) return;
    // The view would pull the ship away from under those who run.
    if (std::ranges::any_of(peoples, [](const Ref<People>& who) { return who->IsFleeing(); })) return;
    Done();
    Steer(toTheLeft);
  }

  void Steer(bool toTheLeft) {
    // Set before the clips are chosen, since BoatIdle reads it for the queued idle.
    isBoatLeft = toTheLeft;
    isBoatMoving = true;
    After(0.5f, [this] { isBoatMoving = false; });
    PlaySound("whoosh");
    boat->Play(isBoatLeft ? "boatMoveLeft" : "boatMoveRight");
    rootScreen->Play(isBoatLeft ? "screenLeft" : "screenRight");
    for (const Ref<Skeleton>& side : {boatBack, boatFront}) {
      side->Play(isBoatLeft ? "move_L1" : "move_R1");
      side->Queue(BoatIdle(), true);
    }
  }

  std::string_view BoatIdle() const { return isBoatLeft ? "idle2" : "idle1"; }

  void ClickHook() {
    // A cast that misses blocks the next for 1.8 seconds: 0.8 going out and 1 coming back. After a
    // hit the flag is never cleared, so there is no further cast.
    if (std::exchange(isShooting, true)) return;
    PlaySound("splash");
    aniHook->Play("hookLine");
    After(0.8f, &Action102::HookBack);
  }

  void HookBack() {
    // After a hit the hook stays out, and FallWater swaps the line for the rope.
    if (isHitFish) return;
    isHookBack = true;
    aniHook->Play("hookLineback");
    After(1, [this] { isHookBack = isShooting = false; });
  }

  void FallWater() {
    sailfishMove->node.SetParent(boatOut);
    // The empty callback ends the back and forth: the fish swims out and SailfishMove is not
    // called again.
    sailfishMove->InitMoveLocal(sailfishOutPos->Position(), 15, "run", "idle", {});
    for (const Ref<Skeleton>& side : {boatBack, boatFront}) side->Play(BoatIdle(), true);
    hookLine->SetActive(false);
    hookRoot->node.SetActive(true);
    peoples[0]->Play(AnimationType::Hang_on, true);
    peoples[0]->AniPlay("FallWater");
    After(0.85f, [this] { Effect::Show("FX/Splash", boat->node.ToWorld({200, -20})); });
    After(3.2f, &Action102::PeopleOnHook);
  }

  void PeopleOnHook() {
    // From here on the scissors work and their hint may show, 5.2 seconds after the hit.
    isPeopleOnHook = true;
    peoples[0]->Play(AnimationType::Hold_on);
    Every(3, 3, [this] { peoples[0]->PlayFace(FaceType::tanhao); });
  }

  // -- The rope
  void UseCut() {
    if (!isPeopleOnHook || !DropOn(hookRoot->Links())) return;
    // The link is picked in the capture, at the moment of the drop, and the cut follows a second
    // later on that same link.
    After(1, [this, cutLine = hookRoot->LinkAt(Work("jiandao_jian", 1))] { CutEnd(cutLine); });
  }

  void CutEnd(Ref<Node> cutLine) {
    const std::vector<Ref<Node>>& links = hookRoot->Links();
    // The cut link and those after it leave the boat together with the hook and the angler, so
    // steering no longer moves the part that drops. The list belongs to the rope, so it is walked
    // before Cut.
    for (auto link = std::ranges::find(links, cutLine); link != links.end(); ++link)
      (*link)->SetParent(boatOut);
    hook->SetParent(boatOut);
    peoples[0]->node.SetParent(boatOut);
    PlaySound("rope-cut");
    hookRoot->Cut(cutLine);
    peoples[0]->SetScaleX(false);
    peoples[0]->Play(AnimationType::Hang_on, true);
    peoples[0]->Fall();
    // The side counts at the moment of the cut, not of the drop. On the right the diver swims off
    // at once, and the level fails when he is out.
    if (!isBoatLeft) SwimOff();
  }

  void SwimOff() {
    peoples[3]->SetScaleX(false);
    peoples[3]->MoveOut(waterOutPos, {this, &ActionBase::Failed}, "swim", "idle");
  }

  // -- The ship
  void PressRadarScan() {
    if (isRadarScanFind) return;
    const float bearing = radarScanRoot->node.LocalRotation();
    // The find lies strictly between 180 and 226: 200 hits, while 180 and 226 both miss and set
    // the dial turning.
    if (bearing <= 180 || bearing >= 226) return void(radarScanRoot->Turn());
    Done();
    isRadarScanFind = true;
    redPoint->SetActive(true);
    After(1, [this] { radarFllow->Close(); });
    After(1.3f, [this] {
      for (const int hunter : {1, 2}) peoples[hunter]->PlayFace(FaceType::wenhao);
      // Opening the hatch and finding the spot can come in either order, so both paths make this
      // check.
      if (isHatchDoorOpen) SendOverboard();
    });
  }

  void ClickHatchDoorSwich() {
    PlaySound("switch");
    OpenHatch();
    if (isRadarScanFind) SendOverboard();
  }

  void OpenHatch() {
    if (!std::exchange(isHatchDoorOpen, true)) hatchDoor->Play("action1");
  }

  void SendOverboard() {
    // If the hatch opens within the 1.3 seconds after the find, both paths arrive here, and Fit
    // may add a third call. The flag keeps the hunters from being sent twice.
    if (std::exchange(isSentOverboard, true)) return;
    for (const int hunter : {1, 2}) After(1, [this, hunter] { MoveToSide(hunter); });
  }

  void MoveToSide(int hunter) {
    peoples[hunter]->InitMoveLocal(shipOutPos->Position(), 10, "run2", "run2",
                                   {this, [this, hunter] { MoveToWater(hunter); }});
  }

  void MoveToWater(int hunter) {
    // Read by PeopleHitFloor: from now on an angler who lands beside the octopus makes the diver
    // leave.
    isPeopleInWater = true;
    After(0.2f, [this] { Effect::Show("FX/Splash", waterPos->ToWorld({0, 280})); });
    peoples[hunter]->InitMoveLocal(waterPos->Position(), 30, "run2", "run2",
                                   {this, [this, hunter] { MoveToWait(hunter); }});
  }

  void MoveToWait(int hunter) {
    // Joining the list comes first. A hunter who arrives before the shrine opens is sent on by
    // Fit, and one who arrives later goes straight to the jewel, so nobody is missed or sent
    // twice.
    swimmers.push_back(hunter);
    peoples[hunter]->PlayStop();
    if (isEleFishOpen) return MoveToGem(hunter);
    // Hunters count from 1 and places from 0. The jewel needs a third place, because the diver, 3,
    // goes there too.
    peoples[hunter]->InitMoveLocal(waterWaitPos[hunter - 1]->Position(), 10, "swim", "idle_water");
    Every(0, 3, [this, hunter] {
      if (!isEleFishOpen) peoples[hunter]->PlayFace(FaceType::wenhao);
    });
  }

  // -- The shrine
  static void Uncover(Ref<Node> piece, const std::string& sound) {
    PlaySound(sound);
    SetTouchable(piece, true);
  }

  /// It may still be floating down.
  void GetRed() {
    redscale->Get<ClipPlayer>()->Stop();
    GetItem();
  }

  void Fit(Ref<Node> slot) {
    if (!DropOn(slot)) return;
    PlaySound("unlock");
    slot->Child(0)->SetActive(true);
    // The piece was shown just above, so it counts itself. With three of four in place this is
    // still false and the method ends here.
    isEleFishOpen =
        std::ranges::all_of(slots, [](const Ref<Node>& each) { return each->Child(0)->IsActive(); });
    if (!isEleFishOpen) return;
    Decide();
    if (isBoatLeft) Steer(false);  // the rest is to be seen
    stoneSmall->Play("action1");
    elefish->Play("action1");
    elefish->Queue("idle", true);
    for (const int hunter : swimmers) MoveToGem(hunter);
    // Those still aboard are brought out even if the radar or the hatch was never used;
    // isEleFishOpen is already set, so they do not stop to wait.
    OpenHatch();
    SendOverboard();
  }

  void MoveToGem(int index) {
    const Ref<People> hunter = peoples[index];
    hunter->PlayFace(FaceType::xin);
    hunter->InitMoveLocal(waterGemPos[index - 1]->Position(), 10, "swim", "idle_water",
                          {this, [hunter] {
                             Effect::Show("FX/Shock", hunter->moveRoot->ToWorld({0, 80}));
                             hunter->Die(AnimationType::Death_electr);
                             hunter->After(1, [hunter] { hunter->Fall(); });
                           }});
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the angler, two on the ship, and the diver
  Ref<ClipPlayer> rootScreen = Scene("rootScreen"), boat = Scene("boat"), aniHook = Scene("aniHook");
  Ref<Skeleton> boatBack = Scene("boatBack"), boatFront = Scene("boatFront");
  Ref<Node> hookLine = Scene("hookLine"), hook = Scene("hook");
  Ref<Rope> hookRoot = Scene("hookRoot");  // takes the place of the line once the hook stays down
  Ref<Node> boatOut = Scene("boatOut");    // holds what no longer goes with the boat
  Ref<Move> sailfishMove = Scene("sailfishMove"), fishPinkMove = Scene("fishPinkMove");
  Ref<Node> sailfishPos1 = Scene("sailfishPos1"), sailfishPos2 = Scene("sailfishPos2"),
            sailfishOutPos = Scene("sailfishOutPos");
  Ref<Node> pinkPos1 = Scene("pinkPos1"), pinkPos2 = Scene("pinkPos2"), blueFlower = Scene("blueFlower");
  Ref<Skeleton> octopus = Scene("octopus"), hatchDoor = Scene("hatchDoor");
  Ref<Node> wish = Scene("wish");  // what the octopus would like to eat
  Ref<Node> screll = Scene("screll"), redscale = Scene("redscale"), fork = Scene("fork"),
            gold = Scene("gold");
  Ref<Panel> radarFllow = Scene("radarFllow");
  Ref<Dial> radarScanRoot = Scene("radarScanRoot");
  Ref<Node> redPoint = Scene("redPoint");
  std::vector<Ref<Node>> slots = Scene("slots");  // each with its piece as a hidden child
  Ref<Skeleton> stoneSmall = Scene("stoneSmall"), elefish = Scene("elefish");
  Ref<Node> shipOutPos = Scene("shipOutPos"), waterPos = Scene("waterPos"), outPos = Scene("outPos"),
            waterOutPos = Scene("waterOutPos");
  std::vector<Ref<Node>> waterWaitPos = Scene("waterWaitPos"), waterGemPos = Scene("waterGemPos");

  std::vector<int> swimmers{3};  // who can swim to the jewel at once
  bool isBoatLeft = false, isBoatMoving = false, isSailfishBack = false, isPinkBack = false;
  bool isShooting = false, isHookBack = false, isHitFish = false, isPeopleOnHook = false, isInOctopus = false;
  bool isRadarScanFind = false, isHatchDoorOpen = false, isSentOverboard = false, isPeopleInWater = false,
       isEleFishOpen = false;
};
COMPONENT(Action102)
    .Offers("HookHitFish", &Action102::HookHitFish)
    .Offers("OnInOctopusRect", &Action102::OnInOctopusRect)
    .Offers("PeopleHitFloor", &Action102::PeopleHitFloor);
