/*
 * Runs several strands by timers and arrival callbacks: the way to the key and the hatch, the
 * woman's change of clothes that brings the couple into the pool, and the winding of the gate.
 * Winding far enough locks the wheel, completes the step and sends the shark through a fixed list
 * of victims. The array isDry joins the strands, for it decides whether the shark takes the couple
 * or passes them over. The masks that go off at the end of an opening also tell HoldsHint that the
 * next step can be reached. The octopus and the bird run apart from this.
 */
#include "levelkit/level.h"

/// Only a gate keeps the aquarium's shark from the bathing pool, and its wheel is locked away behind a riddle
/// of colours. The couple on the deck must be in the water before it is wound up, or they get away.
class Action7_TestB : public ActionModel {
 public:
  // All four coloured keys take the step Red, which is done with their right order.
  STEPS(Door_U_R_L = 1, Door_U_R_R, Red = 5, GetKey = 7, UseKey, Rudder, Door1, Door2, Door3, Door_D_L, Bird,
        Door_UL)
  Action7_TestB() {
    On(Step::Door_U_R_L, [this] { OpenHalf(doorU_R_LSpine); });
    On(Step::Door_U_R_R, [this] { OpenHalf(doorU_R_RSpine); });
    On(Step::UseKey, &Action7_TestB::Unlock, MayFail);
    On(Step::Rudder, &Action7_TestB::RudderRotate, MayFail);
    On(Step::Door1, &Action7_TestB::ToggleDoor1);
    On(Step::Door2, [this] { Swing(doorDR2, isDRDoor2Open = !isDRDoor2Open); });
    On(Step::Door3, &Action7_TestB::OpenDRDoor3);
    On(Step::Door_D_L, &Action7_TestB::OpenDLDoor);
    On(Step::Bird, &Action7_TestB::BirdFly);
  }

  bool HoldsHint(int step) override {
    // A hint waits until its target is uncovered. The one for the wheel also waits for the man,
    // who sets off a second after the woman. Hints for the other steps are held once the gate is
    // locked open.
    if (step == Step::Red) return doorU_RMask->IsActive();
    if (step == Step::GetKey) return BoardMask->IsActive();
    if (step == Step::Rudder) return doorULMask->IsActive() || isDry[Him];
    return isRudderLock;
  }
  void OnUpdate() override { FallBack(); }
  void PressBegin() override {
    ActionModel::PressBegin();
    // Keeps FallBack from pulling at the wheel while the player is pressing.
    isRudderPress = true;
  }
  void PressEnd() override {
    isRudderPress = false;
    ActionModel::PressEnd();
  }

  // The number of the key is not used; a press just sounds.
  void PressKey(int) { PlaySound("switch"); }
  void OpenBoard() {
    board->Play("animation");
    PlaySound("unlock");
    After(1.2f, [this] { BoardMask->SetActive(false); });
  }

 private:
  enum Couple { Him, Her };
  // The last five degrees are spared the player: at 715 of 720 the gate counts as open and stays
  // up.
  static constexpr float woundUp = 720, holdsFrom = 715;  // degrees
  static constexpr float sharkSpeed = 30;
  // The first entry is eaten without a look at isDry, so it must not be one of the couple, who are
  // 0 and 1.
  static constexpr std::array movePeopleId{5, 2, 1, 0, 3, 6, 4};  // in the order in which they are eaten

  // -- The cupboard and the hatch
  void OpenHalf(Ref<Skeleton> half) {
    half->Play("animation");
    PlaySound("door");
    // The first half just swings open. The second starts the cupboard 1.4 seconds later, and the
    // mask goes 2 seconds after that.
    if (++openHalves < 2) return;
    After(1.4f, [this] { doorU_RSpine->Play("animation"); });
    After(3.4f, [this] { doorU_RMask->SetActive(false); });
  }

  void Unlock() {
    if (!DropOn(keyRect)) return;
    // The hatch stops taking touches as soon as the key fits, while its mask stays on until the
    // door has had half a second to move.
    SetTouchable(doorUL, false);
    doorULKey->Play("animation");
    PlaySound("unlock");
    After(0.8f, [this] { doorU_L->Play("aniU_LDoorMove"); });
    After(1.3f, [this] { doorULMask->SetActive(false); });
  }

  // -- The wheel
  void RudderRotate() {
    constexpr float notch = 45;
    if (isRudderLock) return;
    // A new grip ends the fall, so that letting go again starts it from rest.
    dropSpeed = 0;
    // Whole notches before and after the turn are compared: from 44 to 46 degrees goes from 0 to 1
    // and ticks, from 46 to 80 stays silent.
    const int notches = int(rudder->Wound() / notch);
    rudder->Turn();
    PlaceHoop();
    if (int(rudder->Wound() / notch) != notches) PlaySound("wheel-tick");
    if (rudder->Wound() < holdsFrom) return;
    // From here on neither the player nor FallBack moves the wheel, so Done and the shark's start
    // happen once.
    isRudderLock = true;
    Done();
    ShakeMove();
  }

  /// Let go before the very top, the gate comes down again, faster and faster.
  void FallBack() {
    constexpr float pull = 1764;  // degrees a second, each second
    if (isRudderPress || isRudderLock || rudder->Wound() <= 0) return;
    // Speed grows first and then moves the wheel. Half a second after letting go it is 882 degrees
    // a second, and about 220 degrees are lost.
    dropSpeed += pull * Time::Delta();
    rudder->SetWound(rudder->Wound() - dropSpeed * Time::Delta());
    PlaceHoop();
  }

  // The gate follows the wheel in proportion: 360 degrees is half of 720 and puts it at height
  // 241, midway between 71 and 411. Call it after each change of the wheel, or the two drift
  // apart.
  void PlaceHoop() { IronHoop->SetLocalPosition(Lerp(beginIconPos, endIconPos, rudder->Wound() / woundUp)); }

  // -- The cabins
  static void Swing(Ref<Skeleton> door, bool isOpen) {
    door->Play(isOpen ? "open" : "close");
    PlaySound("door");
  }

  /// The bone comes before the open door, which would otherwise take its tap.
  void ToggleDoor1() {
    Swing(doorDR1, isDRDoor1Open = !isDRDoor1Open);
    // Closing within 0.35 seconds of opening would otherwise leave a pending move, which would
    // hang the bone on the door after it had shut.
    Cancel(&Action7_TestB::ChangeSeletonLayer);
    if (isDRDoor1Open) return After(0.35f, &Action7_TestB::ChangeSeletonLayer);
    secondBone->SetParent(SkeletonPos);
  }
  void ChangeSeletonLayer() { secondBone->SetParent(doorDR1->node); }

  // -- The couple
  void OpenDRDoor3() {
    Swing(doorDR3, true);
    people[Her]->PlayFace(FaceType::xin);
    people[Her]->InitMove(movePoint4->Position(), 3, {this, &Action7_TestB::StepIn});
  }

  void StepIn() {
    // She goes behind the door before it closes, and comes back to PeoplePos in StepOut after it
    // has opened.
    people[Her]->node.SetParent(doorBackPos);
    Swing(doorDR3, false);
    After(0.5f, &Action7_TestB::Change);
  }

  void Change() {
    // Runs half a second after the door began to close, so the new clothes appear out of sight.
    // The idle animation is started again on the new rig.
    swimwear->SetActive(false);
    people[Her]->peopleSpine->SetRig("Action/Action007/Changed");
    people[Her]->peopleSpine->Play("idle", true);
    people[Her]->clickFaceType = FaceType::xin;
    Swing(doorDR3, true);
    After(0.33f, &Action7_TestB::StepOut);
  }

  void StepOut() {
    people[Her]->node.SetParent(PeoplePos);
    people[Her]->InitMove(besideHim->Position(), 4, {this, &Action7_TestB::FetchHim});
  }

  void FetchHim() {
    people[Him]->PlayFace(FaceType::xin);
    GoBathing(Her, movePoint2);
    After(1, [this] { GoBathing(Him, movePoint3); });
  }

  void GoBathing(Couple who, Ref<Node> spot) {
    // The walk has three legs, written last leg first because each is the arrival callback of the
    // one before. The lambdas capture by value, since they run long after this method has
    // returned.
    const auto swim = [this, who, spot] {
      people[who]->InitMove(spot->Position(), 4, "idle_water", "idle_water");
    };
    const auto climbIn = [this, who, swim] {
      // Cleared at the edge, before the climb: from here on the shark takes this person, and the
      // flight in Bite no longer applies.
      isDry[who] = false;
      people[who]->IdleType = AnimationType::Idle_water;
      people[who]->InitMove(ladderFoot->Position(), 5, "climb_up", "idle_water", {this, swim});
    };
    people[who]->InitMove(movePoint1->Position(), 4, {this, climbIn});
  }

  // -- The shark
  void Swim(Vec3 to, Callback<> arrived) {
    shake->Init(to, sharkSpeed, "shayu_idle", "shayu_idle", std::move(arrived));
  }

  void ShakeMove() {
    shake->Stop();
    PlaySound("bell");
    Swim(shakePoint1->Position(), {this, &Action7_TestB::Dive});
  }

  void Dive() {
    shake->spine->Play("dive", false, 1);
    PlaySound("whoosh");
    Swim(shakePoint2->Position(), {this, &Action7_TestB::Surface});
  }

  void Surface() {
    shake->node.SetParent(PeoplePos);  // out from behind the glass, before the bathers
    shake->spine->Play("level", false, 1);
    // Startles whoever is in the water. The index also goes into isDry, so the scene must not list
    // more people than movePeopleId has entries.
    for (int id = 0; id < std::ssize(people); ++id)
      if (!isDry[id]) people[id]->Play(AnimationType::Startle, true);
    Swim(shakePoint3->Position(), {this, &Action7_TestB::Attack});
  }

  void Attack() {
    constexpr Vec2 belly{0, 80};
    shake->spine->speed = 3;
    // Attack and Bite call each other until the list is used up; then the shark swims out with an
    // empty callback, which ends the chain.
    if (movePeopleIndex == movePeopleId.size()) return Swim(shakePointOut->Position(), {});
    Swim(people[movePeopleId[movePeopleIndex]]->moveRoot->ToWorld(belly), {this, &Action7_TestB::Bite});
  }

  void Bite() {
    People& victim = *people[movePeopleId[movePeopleIndex]];
    shake->spine->Play("shayu_yao");
    victim.Die();
    Effect::Show("FX/Blood_Water", victim.moveRoot, 0.75f);
    victim.moveRoot->SetActive(false);
    // The first bite warns those of the couple who are still dry, and they run off.
    if (movePeopleIndex++ == 0)
      for (const Couple who : {Her, Him})
        if (isDry[who]) people[who]->Flee(moveOutPoint, 1.2f, 6);
    while (movePeopleIndex < movePeopleId.size() && isDry[movePeopleId[movePeopleIndex]]) ++movePeopleIndex;
    After(0.2f, &Action7_TestB::Attack);
  }

  // -- The octopus and the bird
  void OpenDLDoor() {
    Tasks().m_OctopusCatcherNum = 1;
    doorDL->Play("aniD_LDoorMove");
    PlaySound("door");
    After(0.5f, [this] { sepiaMove->spine->Play("scared"); });
    After(2, &Action7_TestB::SepiaMoveInWater);
  }

  void SepiaMoveInWater() {
    sepiaMove->node.SetParent(PeoplePos);
    sepiaMove->node.SetPosition(sepiaInWaterPoint->Position());
    sepiaMove->spine->Play("jumpintowater");
    After(0.3f, [this] {
      Effect::Show("FX/Splash", sepiaInWaterPoint->ToWorld({0, 50}), 0.7f);
      SepiaMove();
    });
  }

  void SepiaMove() {
    const Vec3 low = sepiaPoint1->Position(), high = sepiaPoint2->Position();
    const Vec3 to{Random::Range(low.x, high.x), Random::Range(low.y, high.y), low.z};
    // Arrival calls the same method again, so the octopus wanders without end between random
    // points of the rectangle.
    sepiaMove->Init(to, 10, "swimming", "swimming", {this, &Action7_TestB::SepiaMove});
  }

  void BirdFly() {
    // A tap in flight is ignored before isPoint2 changes, so the flag keeps naming the perch the
    // bird is on or flying to.
    if (birdMove->isMove) return;
    isPoint2 = !isPoint2;
    birdMove->Init((isPoint2 ? birdPoint2 : birdPoint1)->Position(), 10, "fly", "animation", {});
  }

  Ref<Skeleton> doorU_R_LSpine = Scene("doorU_R_LSpine"), doorU_R_RSpine = Scene("doorU_R_RSpine");
  Ref<Skeleton> doorU_RSpine = Scene("doorU_RSpine"), board = Scene("board");
  Ref<Node> doorU_RMask = Scene("doorU_RMask"), BoardMask = Scene("BoardMask");
  Ref<Node> keyRect = Scene("keyRect"), doorUL = Scene("doorUL"), doorULMask = Scene("doorULMask");
  Ref<Skeleton> doorULKey = Scene("doorULKey");
  Ref<ClipPlayer> doorU_L = Scene("doorU_L");
  int openHalves = 0;

  Ref<Dial> rudder = Scene("rudder");
  Ref<Node> IronHoop = Scene("IronHoop");  // the gate
  static constexpr Vec3 beginIconPos{-3, 71, 0}, endIconPos{-4, 411, 0};
  float dropSpeed = 0;
  bool isRudderPress = false, isRudderLock = false;

  Ref<Skeleton> doorDR1 = Scene("doorDR1"), doorDR2 = Scene("doorDR2"), doorDR3 = Scene("doorDR3");
  Ref<Node> SkeletonPos = Scene("SkeletonPos"), secondBone = Scene("secondBone");
  bool isDRDoor1Open = false, isDRDoor2Open = false;

  std::vector<Ref<People>> people = Scene("people");        // the Couple first
  // The entries not given here start as false: the five other bathers are in the water from the
  // beginning.
  std::array<bool, movePeopleId.size()> isDry{true, true};  // until they reach the edge of the pool
  Ref<Node> doorBackPos = Scene("doorBackPos"), PeoplePos = Scene("PeoplePos"), swimwear = Scene("swimwear");
  Ref<Node> movePoint4 = Scene("movePoint4"), besideHim = Scene("besideHim");    // in her cabin, and after it
  Ref<Node> movePoint1 = Scene("movePoint1"), ladderFoot = Scene("ladderFoot");  // the edge of the pool
  Ref<Node> movePoint2 = Scene("movePoint2"), movePoint3 = Scene("movePoint3");  // her spot in it, and his
  Ref<Node> moveOutPoint = Scene("moveOutPoint");

  Ref<MoveLoop> shake = Scene("shake");  // the shark
  Ref<Node> shakePoint1 = Scene("shakePoint1"), shakePoint2 = Scene("shakePoint2");
  Ref<Node> shakePoint3 = Scene("shakePoint3"), shakePointOut = Scene("shakePointOut");
  size_t movePeopleIndex = 0;

  Ref<ClipPlayer> doorDL = Scene("doorDL");
  Ref<Move> sepiaMove = Scene("sepiaMove"), birdMove = Scene("birdMove");
  Ref<Node> sepiaInWaterPoint = Scene("sepiaInWaterPoint");
  Ref<Node> sepiaPoint1 = Scene("sepiaPoint1"),
            sepiaPoint2 = Scene("sepiaPoint2");  // lower left, upper right
  Ref<Node> birdPoint1 = Scene("birdPoint1"), birdPoint2 = Scene("birdPoint2");
  bool isPoint2 = false;
};
COMPONENT(Action7_TestB)
    .Offers("PressKey", &Action7_TestB::PressKey)
    .Offers("OpenBoard", &Action7_TestB::OpenBoard);

/// The same baths; its scene only takes the rattle from the locked hatch.
class Action7 : public Action7_TestB {};
COMPONENT(Action7);
