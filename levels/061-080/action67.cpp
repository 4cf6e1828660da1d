/*
 * Links two accidents in a house whose power is off at first. With the power on, the closed fridge
 * freezes a fish laid in its lower part; the frozen fish cuts the sack loose, and the trigger
 * event turns the swing into KnockOut. The cook's death sends the guests to the lawn. Apart from
 * that, OnUpdate and PressRollingGame roll up the garage door frame by frame to give access to the
 * oil. Once filled, the mower drives off, and guests who are still behind it flee.
 */
#include "levelkit/level.h"

/// A frozen fish knocks a sack off its hook, and the sack knocks the cook out of the window. The guests run
/// onto the lawn to look at him, right in front of a mower that only lacks oil.
class Action67 : public ActionModel {
 public:
  STEPS(Eicom = 1, Bag, JuiceMachice, AirConditioner, MicrowaveOven, IceCubDoor, GetFish, UseFish,
        GetFishFrozen, UseFishFrozen, Casseroles, Bottle1, Bottle2, Bottle3, RollingDoorSwich,
        RollingDoorGame, GetOil, UseOil, IceCubDoorClose, RollingDoorClose)
  Action67() {
    On(Step::Eicom, &Action67::ClickEicom, MayFail);
    On(Step::Bag, &Action67::DragBag, MayFail);
    On(Step::JuiceMachice, &Action67::ClickJuiceMachice);
    On(Step::AirConditioner, [this] { SetAirConditioner(!isAirConditionerOpen); });
    On(Step::MicrowaveOven, &Action67::ClickMicrowaveOven);
    On(Step::IceCubDoor, &Action67::ClickIceCubDoor);
    On(Step::IceCubDoorClose, &Action67::CloseIceCubDoor);
    On(Step::GetFish, &Action67::GetFish);
    On(Step::UseFish, &Action67::UseFish, MayFail);
    On(Step::UseFishFrozen, &Action67::UseFishFrozen, MayFail);
    On(Step::RollingDoorGame, &Action67::PressRollingGame, MayFail);
    On(Step::UseOil, &Action67::UseOil, MayFail);
  }

  // Asks about the state itself where a step can be undone: the fridge door may be shut again and
  // the fish taken out, so having once done the step proves nothing.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::IceCubDoor) return isIceCubDoor;
    if (step == Step::GetFish) return !isFishInCub;
    if (step == Step::UseFish) return IsFishInFreezer();
    if (step == Step::IceCubDoorClose) return isFishFrozen;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::IceCubDoorClose) return !isIceCubDoor;  // the fish is about to freeze
    if (step == Step::GetOil) return doorCover->IsActive();
    // The three conditions follow one another without a gap: the wait for the cut, the swing until
    // the sack strikes, and the second from the blow to the cook's death.
    if (step == Step::RollingDoorSwich)  // its panel would hide the fall
      return IsPending(&Action67::CutPothook) || isBagDrop || IsPending(&Action67::People0Die);
    return step == Step::UseOil &&
           std::ranges::any_of(Guests(), [this](const Ref<People>& guest) { return IsBehindCar(guest); });
  }

  /// The sack stays on its rope.
  void Drag() override {
    ActionModel::Drag();
    if (!m_InputItem || bag != &m_InputItem->node) return;
    // Only the direction of the drag is used. The rope turns by its angle from straight down, held
    // between 0 and 68, so a pull to 90 leaves it at 68. Then the sack is put back on the rope's
    // end.
    const float angle = AngleBetween({0, -1}, Vec2(bag->Position() - bagLine->node.Position()));
    bagLine->node.SetLocalRotation(std::clamp(angle, 0.0f, hookAngle));
    bag->SetLocalPosition(bagPlace);
  }

  void PressEnd() override {
    ActionModel::PressEnd();
    isPressRollingEnd = true;
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    // While the button is held below the catch, PressRollingGame does the rolling and nothing
    // happens here. Once let go, the door sinks at 5, from 2 to 0 in 0.4 s. Past the catch it
    // rises at 3 and does the last 0.666 in about 0.22 s.
    if (isRollingEnd || !rollingFllow->IsOpen()) return;
    if (isPressRollingCatch)
      Roll(3);
    else if (isPressRollingEnd)
      Roll(-5);
    if (rollingProgress >= rollingTime) RollingGameOver();
  }

  void OnTriggerEnterEvent(Collider& other, Node& who) override {
    // Whatever isn't the sack kills the one it touches, so that node must have People on it. The
    // sack's contacts count only after CutPothook has set isBagDrop, and the exchange lets just
    // the first of them through.
    if (bag != &other.node)
      who.Get<People>()->Die();
    else if (std::exchange(isBagDrop, false))
      KnockOut();
  }

  void HitFlower(Collider&, Node& flower) {
    const Ref<Skeleton> struck = flower.Get<Skeleton>();
    if (struck != flower1 || !peoples[0]->isDeath) struck->Play("move");  // a crushed one stays down
  }

 private:
  // -- The power, and what runs on it

  void ClickEicom() {
    if (isPowerOpen) return;
    Done();
    isPowerOpen = true;
    PowerSwich->Play("open");
    PlaySound("switch");
    After(1, &Action67::UpdateState);
  }

  void UpdateState() {
    // With the door closed, a fish already lying below freezes now. With it open, the closing will
    // do that, as CloseIceCubDoor asks for the power.
    if (!isIceCubDoor) {
      iceCubDoor->Play("idle_poweron", true);
      ChangeIce();
    }
    SetAirConditioner(true);
    ClickMicrowaveOven();
    StartJuice();
  }

  void StartJuice() {
    // A stop ordered within the last 0.13 s would otherwise play over the working clip.
    Cancel(&Action67::JuiceMachiceEnd);
    isJuiceWork = true;
    juiceMachice->Play("working", true);
  }

  void ClickJuiceMachice() {
    if (!isPowerOpen) return;
    if (!std::exchange(isJuiceWork, false)) return StartJuice();
    After(0.13f, &Action67::JuiceMachiceEnd);
  }

  void JuiceMachiceEnd() { juiceMachice->Play("stop"); }

  void SetAirConditioner(bool isOn) {
    if (!isPowerOpen) return;
    isAirConditionerOpen = isOn;
    airConditioner->Play(isOn ? "kongtiao_2" : "kongtiao_1", true);
  }

  void ClickMicrowaveOven() {
    if (!isPowerOpen) return;
    isMicrowaveOvenOpen = !isMicrowaveOvenOpen;
    microwaveOven->Play(isMicrowaveOvenOpen ? "open" : "close");
    if (isMicrowaveOvenOpen) microwaveOven->Queue("running", true);
  }

  // -- The fridge

  void SetDoor(bool isOpen) {
    isIceCubDoor = isOpen;
    iceCubFront->SetActive(!isOpen);
    iceCubOpenDoor->SetActive(isOpen);
    iceCueWind->node.SetActive(isOpen && isPowerOpen);
    PlaySound("door");
  }

  void ClickIceCubDoor() {
    SetDoor(true);
    iceCubDoor->Play(isPowerOpen ? "open_poweron" : "open_poweroff");
    if (isPowerOpen) iceCueWind->Play("REFRIGERATOR_WIND");
  }

  void CloseIceCubDoor() {
    SetDoor(false);
    iceCubDoor->Play(isPowerOpen ? "idle_poweron" : "idle_poweroff");
    if (isPowerOpen) After(0.5f, &Action67::ChangeIce);
  }

  void GetFish() {
    isFishInCub = false;
    GetItem();
  }

  void UseFish() {
    // The door has to be open, but either part will take the fish. The upper one leaves it as it
    // is, the lower one freezes it. The door is shut for the player at once, and with the power on
    // ChangeIce follows after 0.5 s.
    if (!DropOn({iceCubUpRect, iceCubDownRect}, isIceCubDoor)) return;
    isFishUp = LiesOn(iceCubUpRect);
    isFishInCub = true;
    fish = Place(isFishUp ? iceCubUpRect : iceCubDownRect);
    fish->Get<InputItem>()->Become(TouchType::Click, Step::GetFish);
    CloseIceCubDoor();
  }

  bool IsFishInFreezer() const { return isFishInCub && !isFishUp; }

  void ChangeIce() {
    // Asked when the delay ends, since the fish may have been taken out meanwhile. The freezer
    // test must come first, or an empty freezer would set isFishFrozen.
    if (!IsFishInFreezer() || std::exchange(isFishFrozen, true)) return;
    fish->SetActive(false);
    fishFrozenDown->SetActive(true);
    // UseFish shuts the door with no tap from the player, so a hint to close it is settled here,
    // when the fish freezes.
    if (IsHinted(Step::IceCubDoorClose)) Done(0);
  }

  // -- The sack and the cook

  void DragBag() {
    isBagOn = DropOn(pothookRect);
    if (!isBagOn) return bagLine->Play("settle");
    bagLine->node.SetLocalRotation(hookAngle);
    pothookRect->SetActive(false);
  }

  void UseFishFrozen() {
    if (!DropOn({pothookRect, pothook->node}, isBagOn)) return;
    Work("attack", 0.5f)->SetPosition(pothookPos->Position());
    After(0.5f, &Action67::CutPothook);
  }

  void CutPothook() {
    PlaySound("whoosh");
    pothook->Play("diaoluo");
    bagLine->Play("swing");
    isBagDrop = true;
  }

  void KnockOut() {
    PlaySound("crash");
    peoples[0]->AniPlay("aniMoveOut");
    peoples[0]->Startle();
    // Counted from the blow, the window breaks at 0.15 s, the cook dies at 1 s and the guests set
    // off at 2 s.
    After(0.15f, &Action67::WindowBroken);
    After(1, &Action67::People0Die);
  }

  void WindowBroken() {
    window->SetActive(false);
    windowBroken->SetActive(true);
    Effect::Show("FX/Shards", windowBroken);
  }

  void People0Die() {
    flower1->Play("crash");
    peoples[0]->Die();
    for (const Ref<People>& guest : Guests()) guest->PlayFace(FaceType::wenhao);
    After(1, &Action67::PeopleMoveGress);
  }

  // -- The guests

  std::array<Ref<People>, 2> Guests() const { return {peoples[1], peoples[2]}; }

  bool IsBehindCar(const Ref<People>& guest) const {
    // Behind means a greater x than the mower's. The hint for the oil waits until no guest is
    // there.
    return guest->moveRoot->Position().x > gressCar->node.Position().x;
  }

  void RunTo(int who, Ref<Node> place, std::function<void()> then) {
    peoples[who]->InitMove(place->Position(), 10, "run2", "idle", {this, std::move(then)});
  }

  void PeopleMoveGress() {
    // Both run to gressCarPos first and then part for their own places; the second leg starts when
    // the first has arrived.
    RunTo(1, gressCarPos, [this] { RunTo(1, gressPos1, [this] { PlayFace(); }); });
    RunTo(2, gressCarPos, [this] { RunTo(2, gressPos2, [] {}); });
  }

  void PlayFace() {
    if (peoples[1]->isDeath) return;
    peoples[1]->PlayFace(FaceType::wenhao);
    After(2, &Action67::PlayFace);
  }

  // -- The garage door. It rises while its button is held, and past the catch it goes on by itself.

  void PressRollingGame() {
    if (isPressRollingCatch) return;
    isPressRollingEnd = false;
    // Roll(1) adds one frame's time, so this has to be called in every frame of the press, and it
    // takes 2 s of holding from 0 to get to the catch. OnUpdate rolls just while the panel is
    // open, hence staysOpen is set along with the catch.
    if (rollingProgress <= catchTime) return Roll(1);
    isPressRollingCatch = rollingFllow->staysOpen = true;
    Done();
  }

  void Roll(float speed) {
    // The clamp stops a sinking door at 0 and a rising one at exactly rollingTime, the value
    // OnUpdate waits for.
    rollingProgress = std::clamp(rollingProgress + speed * Time::Delta(), 0.0f, rollingTime);
    RollingDoorGame->HoldAt("roll", rollingProgress);
  }

  void RollingGameOver() {
    // Set at once, as rollingProgress stays at its limit and OnUpdate would come here again in the
    // next frame.
    isRollingEnd = true;
    rollingFllow->CloseForGood();
    doorArrow->SetActive(false);
    PlaySound("unlock");
    After(0.9f, &Action67::RollingDoorOpen);
  }

  void RollingDoorOpen() {
    RollingDoor->Play("open");
    After(1, [this] { doorCover->SetActive(false); });
  }

  // -- The mower

  void UseOil() {
    if (!DropOn(gressCarRect)) return;
    Decide();  // the mower runs only once
    Work("aniOil", 3)->SetPosition(gressOilPos->Position());
    After(0.4f, [this] { oilSpout->Open(); });
    After(3, &Action67::GressCarOpen);
  }

  void GressCarOpen() {
    gressCar->Play("open", true);
    PlaySound("steam");
    After(0.5f, &Action67::GressCarMove);
    // Who gets away is decided now, half a second before the blades start. A guest in front of the
    // mower isn't told to flee.
    for (const Ref<People>& guest : Guests())
      if (IsBehindCar(guest)) guest->Flee(outPos);
  }

  void GressCarMove() {
    blades->SetActive(true);
    gressCarMove->Init(gressCarMovePos->Position(), 20, "run", "run", {});
  }

  static constexpr float hookAngle = 68;
  static constexpr float catchTime = 2, rollingTime = 2.666f;  // into the clip "roll"

  Ref<Skeleton> PowerSwich = Scene("PowerSwich"), juiceMachice = Scene("juiceMachice");
  Ref<Skeleton> airConditioner = Scene("airConditioner"), microwaveOven = Scene("microwaveOven");
  Ref<Skeleton> iceCubDoor = Scene("iceCubDoor"), iceCueWind = Scene("iceCueWind");
  Ref<Node> iceCubFront = Scene("iceCubFront"), iceCubOpenDoor = Scene("iceCubOpenDoor");  // to tap
  Ref<Node> iceCubUpRect = Scene("iceCubUpRect"), iceCubDownRect = Scene("iceCubDownRect");
  Ref<Node> fish = Scene("fish"), fishFrozenDown = Scene("fishFrozenDown");
  Ref<Skeleton> pothook = Scene("pothook");
  Ref<Node> pothookRect = Scene("pothookRect"), pothookPos = Scene("pothookPos");
  Ref<ClipPlayer> bagLine = Scene("bagLine");
  Ref<Node> bag = Scene("bag");
  Vec2 bagPlace = Scene("bagPlace", Vec2{0, -320});  // at the end of the rope
  Ref<Node> window = Scene("window"), windowBroken = Scene("windowBroken");
  Ref<Skeleton> RollingDoor = Scene("RollingDoor"), RollingDoorGame = Scene("RollingDoorGame");
  Ref<Panel> rollingFllow = Scene("rollingFllow");
  Ref<Node> doorArrow = Scene("doorArrow");  // on the button that opens it
  Ref<Node> doorCover = Scene("doorCover");  // keeps fingers from the oil and the puzzle piece
  Ref<Skeleton> gressCar = Scene("gressCar"), flower1 = Scene("flower1");
  Ref<Move> gressCarMove = Scene("gressCarMove");
  Ref<Node> gressCarRect = Scene("gressCarRect"), blades = Scene("blades");
  Ref<Node> gressOilPos = Scene("gressOilPos");
  Ref<Spout> oilSpout = Scene("oilSpout");
  Ref<Node> gressCarMovePos = Scene("gressCarMovePos"), gressCarPos = Scene("gressCarPos");
  Ref<Node> gressPos1 = Scene("gressPos1"), gressPos2 = Scene("gressPos2"), outPos = Scene("outPos");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the cook, and the guests

  bool isPowerOpen = false, isAirConditionerOpen = false, isMicrowaveOvenOpen = false, isJuiceWork = true;
  // The fish starts in the upper part, where it doesn't freeze, so it has to be moved.
  bool isIceCubDoor = false, isFishUp = true, isFishInCub = true, isFishFrozen = false;
  bool isBagOn = false, isBagDrop = false;
  // isPressRollingEnd starts true, so an untouched door counts as let go and rests at 0.
  bool isPressRollingEnd = true, isPressRollingCatch = false, isRollingEnd = false;
  float rollingProgress = 0;
};
COMPONENT(Action67).Offers("HitFlower", &Action67::HitFlower);
