/*
 * Plays two chains of steps that meet in the water. In one, the bucket wets the grate, the grate
 * is broken after a delay, and the wheel from behind it starts the jets; in the other, the swapped
 * signs send the two waiting men to their cubicles. Men, doors, jets and the flags isInside and
 * isDoorOpen are tied together by the index of the person. A man is hurled up when his jet opens
 * beneath him or when he enters to a running one, so either chain may finish first. The derived
 * class changes just the fidgeting.
 */
#include "levelkit/level.h"

/// The gentlemen's lavatory is full, and two men dare not enter the ladies' until the signs are swapped. A
/// bucket of water rusts the grate before the valve's wheel, and with that turned every toilet is a fountain.
class Action5_TestB : public ActionModel {
 public:
  STEPS(doorRed1, doorBlueL, doorBlueR, BarClick, Bucket, girlDrag, boyDrag, doorRed2, doorRed3,
        GetSwichWheel, UseSwichWheel, MirrorBrokenF, MirrorBrokenM)
  Action5_TestB() {
    // In the order of the persons, so that the index is also that of the man behind the door:
    // doorRed2 belongs to person 3.
    constexpr Step doorOf[] = {Step::doorRed1, Step::doorBlueL, Step::doorBlueR, Step::doorRed2,
                               Step::doorRed3};
    for (int who = 0; who < 5; ++who) On(doorOf[who], [this, who] { Peek(who); });
    On(Step::Bucket, [this] { After(0.25f, &Action5_TestB::Pour); });
    On(Step::BarClick, &Action5_TestB::BreakGrate, MayFail);
    for (const Step sign : {Step::girlDrag, Step::boyDrag}) On(sign, &Action5_TestB::SwapSigns, MayFail);
    On(Step::UseSwichWheel, &Action5_TestB::FitWheel, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    Every(5, 5, &Action5_TestB::Metter);
    Every(2, 2.5f, &Action5_TestB::PeopleScare);
  }

  // The hint for the signs is held from the fitting of the wheel until the jet of person 3 runs,
  // 1.8 + 2.4 = 4.2 seconds later. The jet of person 4 opens after 2.1 and so is running by then
  // as well.
  bool HoldsHint(int step) override {
    if (step == Step::BarClick) return !isBarBlack;
    // Men who set off now might be just before their cubicles when the water comes.
    return step == Step::girlDrag && isWheelFitted && !IsGushing(firstWaiting);
  }

  void OnWaterEnter2DEvent(Collider&, Node&) {
    // The water starts the rusting once; further contacts must not start the three seconds again.
    if (std::exchange(isWaterIn, true)) return;
    barSpine->Play("motion");
    PlaySound("steam");
    After(3, [this] { isBarBlack = true; });
  }

 protected:
  AnimationType fidget = AnimationType::Scare;
  float fidgetTime = 1;

 private:
  /// By person. The first three are inside from the start.
  struct Cubicle {
    // An index into waterShoot, which is not in the order of the persons: person 1 has jet 4.
    int jet;
    // Seconds after SwichOn, and the upward push for a man who is inside at that moment.
    // Latecomers get the 6000 from Enter.
    float opensAfter, push;
  };
  static constexpr Cubicle cubicles[] = {
      {0, 2.65f, 6000}, {4, 3.15f, 5000}, {5, 2.8f, 5000}, {1, 2.4f, 6000}, {2, 2.1f, 5000}};
  static constexpr int firstWaiting = 3, waiting[] = {3, 4}, urinalJet = 3;

  // -- The doors
  void Peek(int who) {
    // The order of the two tests matters. A tap on an empty cubicle must not set isDoorOpen, since
    // nothing would clear it and the door would ignore taps once its man is in.
    if (!isInside[who] || std::exchange(isDoorOpen[who], true)) return;
    doors[who]->Play("open");
    PlaySound("door");
    peoples[who]->Startle();
    After(0.5f, [this, who] {
      // Both tests are needed: HitCeiling turns the jet off again, and from then on isDeath alone
      // tells that the door has to stay open.
      if (IsGushing(who) || peoples[who]->isDeath) return;  // the jet has thrown it open for good
      isDoorOpen[who] = false;
      doors[who]->Play("close");
      peoples[who]->Play(AnimationType::Idle);
    });
  }

  // -- The two who wait
  void PeopleScare() {
    for (const int who : waiting) peoples[who]->Play(fidget, true);
    After(fidgetTime, &Action5_TestB::PeopleIdle);
  }

  void PeopleIdle() {
    for (const int who : waiting) peoples[who]->Play(AnimationType::Idle, true);
  }

  void SwapSigns() {
    // Two drops count: the men's sign on the wish, or either sign on the other one. The women's
    // sign on the wish is not enough.
    const bool isWished = m_InputItem == boyEvent && LiesOn(wish);
    if (!isWished && !LiesOn((m_InputItem == boyEvent ? girlEvent : boyEvent)->node)) return;
    // Named outright, because the drag may have come in as boyDrag while the hint belongs to
    // girlDrag.
    Done(Step::girlDrag);
    // Swapped before the loop, which then puts both signs at their new beginPos.
    std::swap(boyEvent->beginPos, girlEvent->beginPos);
    for (const Ref<InputItem>& sign : {boyEvent, girlEvent}) {
      sign->node.SetPosition(sign->beginPos);
      SetTouchable(sign, false);
    }
    wish->SetActive(false);
    Cancel(&Action5_TestB::PeopleScare);
    // A PeopleIdle still pending from the last fidget would otherwise put the idle animation over
    // the run.
    Cancel(&Action5_TestB::PeopleIdle);
    for (const int who : waiting)
      peoples[who]->InitMove(peoplePos[who - firstWaiting]->Position(), 7, "run2", "idle",
                             {this, [this, who] { Enter(who); }});
  }

  void Enter(int who) {
    isInside[who] = true;
    doors[who]->Play("close");
    PlaySound("door");
    // OpenWater found this man outside and left his jet on, so he is hurled on arrival.
    if (IsGushing(who)) Hurl(who, 6000);
  }

  // -- The wheel
  void Pour() {
    bucketWater->Open();
    PlaySound("splash");
  }

  void BreakGrate() {
    // Too early a tap just sounds. It returns before Done, so the step stays open for another try.
    if (!isBarBlack) return PlaySound("wheel-tick");
    Done();
    barSpine->node.SetActive(false);
    lockedWheel->SetActive(false);
    for (const Ref<Node>& thing : {swichWheelEvent, find, barDrop}) thing->SetActive(true);
  }

  void FitWheel() {
    if (!DropOn(swichWheelPos)) return;
    isWheelFitted = true;
    Place(swichWheelPos)->GetBelow<Skeleton>()->Play("animation");
    PlaySound("unlock");
    After(1.8f, &Action5_TestB::SwichOn);
  }

  // -- The water
  void Metter() { metter->Play("animation"); }

  void SwichOn() {
    build->Play("motion");
    PlaySound("steam");
    // The jets open in the order of persons 4, 3, 0, 2, 1, from 2.1 to 3.15 seconds, and the
    // urinal follows at 3.45.
    for (int who = 0; who < 5; ++who) After(cubicles[who].opensAfter, [this, who] { OpenWater(who); });
    After(3.45f, [this] { waterShoot[urinalJet]->SetActive(true); });
  }

  void OpenWater(int who) {
    JetOf(who)->SetActive(true);
    // A man on his way turns back if he has come as far as his near point; short of it he walks
    // on, and Enter deals with him. Persons 3 and 4 use entries 0 and 1 there.
    if (isInside[who])
      Hurl(who, cubicles[who].push);
    else if (peoples[who]->moveRoot->Position().x >= peopleNearPoint[who - firstWaiting]->Position().x)
      peoples[who]->Flee(peopleOutPoint, 1);
  }

  void Hurl(int who, float push) {
    // Set here as well, so that Peek ignores this door from now on.
    isDoorOpen[who] = true;
    doors[who]->Play("open");
    peoples[who]->Play(AnimationType::Scare, true);
    peoples[who]->Fall({0, push});
    After(0.5f, [this, who] { HitCeiling(who); });
  }

  void HitCeiling(int who) {
    const Ref<People> person = peoples[who];
    Effect::Show("FX/Rubble", person->moveRoot->ToWorld({0, 200}), 0.5f);
    person->Die();
    JetOf(who)->SetActive(false);
    person->node.SetParent(DropRoot);
    person->moveRoot->Get<Body>()->gravity = 10;
  }

  Ref<Node> JetOf(int who) const { return waterShoot[cubicles[who].jet]; }
  bool IsGushing(int who) const { return JetOf(who)->IsActive(); }

  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Skeleton>> doors = Scene("doors");  // by person
  std::vector<Ref<Node>> waterShoot = Scene("waterShoot");
  /// For the two who wait: their places inside, and from where on they would see a jet there.
  std::vector<Ref<Node>> peoplePos = Scene("peoplePos"), peopleNearPoint = Scene("peopleNearPoint");
  Ref<Node> peopleOutPoint = Scene("peopleOutPoint"), wish = Scene("wish"), DropRoot = Scene("DropRoot");
  Ref<InputItem> boyEvent = Scene("boyEvent"), girlEvent = Scene("girlEvent");
  Ref<Spout> bucketWater = Scene("bucketWater");
  Ref<Skeleton> barSpine = Scene("barSpine"), build = Scene("build"), metter = Scene("metter");
  Ref<Node> barDrop = Scene("barDrop"), lockedWheel = Scene("lockedWheel"), find = Scene("Skeleton");
  Ref<Node> swichWheelEvent = Scene("swichWheelEvent"), swichWheelPos = Scene("swichWheelPos");
  std::array<bool, 5> isInside{true, true, true}, isDoorOpen{};
  bool isWaterIn = false, isBarBlack = false, isWheelFitted = false;
};
COMPONENT(Action5_TestB).Offers("OnWaterEnter2DEvent", &Action5_TestB::OnWaterEnter2DEvent);

/// The two who wait hop instead of trembling.
class Action5 : public Action5_TestB {
 public:
  Action5() {
    // Set after the base constructor has run, yet in time, as PeopleScare reads both values when
    // it is called.
    fidget = AnimationType::Startle;
    fidgetTime = 0.5f;
  }
};
COMPONENT(Action5);
