/*
 * Runs two separate scenes. Below, DragGoods replaces a dragged thing with a falling copy; when
 * the copy touches the cushion, HitAirBall reads the step it carries and answers with Bounce,
 * Burst or a face, while the copy sees to its own removal. dropObj ties the two halves together
 * and lets one copy fall at a time, and isCushionSpent ends the bouncing for good. Above, tap and
 * bucket may come in either order, and the filled bucket drives the bather from Pour through
 * PeopleFallWater to Slip.
 */
#include "levelkit/level.h"

/// A thing that falls onto the cushion. Once it lies still it fades, or flies back to the rack.
class Action70_DropItem : public Component {
 public:
  int dragIndex = -1;  // the step that dropped it
  Ref<Node> home;      // shown again when it has flown there

  void EveryFrame() override {
    if (isVanishing) return;
    constexpr float trembling = 2;  // where frames are slow, a barbell at rest still moves at 0.9
    const Ref<Body> body = node.Get<Body>();
    // The height is local to the drop root, so a copy that is slow because it has just been built
    // does not count. One faster frame sets the sum back to zero: 0.06 and 0.05 seconds of rest
    // with a jolt between them do not add up to 0.1.
    const bool isStill = node.LocalPosition().y < -500 && body->velocity.Length() < trembling;
    stillFor = isStill ? stillFor + Time::Delta() : 0;
    if (stillFor < 0.1f) return;  // the top of a bounce is shorter
    // From here on EveryFrame returns at once, so the fade or the flight is begun a single time.
    isVanishing = true;
    body->Hold();
    if (!home) return Ease::FadeTo(node, 0, 14, {this, &Action70_DropItem::Vanish});
    Ease::MoveTo(node, home, 20, {this, &Action70_DropItem::Vanish});
  }

 private:
  void Vanish() {
    if (home) home->SetActive(true);
    node.Destroy();
  }

  float stillFor = 0;
  bool isVanishing = false;
};
COMPONENT(Action70_DropItem);

/// Two athletes let weights bounce them off an air cushion, and a full barbell is too much for both. Upstairs
/// a bucket of water drives a bather out of the shower and onto the soap.
class Action70 : public ActionModel {
 public:
  STEPS(Stick = 1, BowlingPin, Bowling, Rugby, BasketBall, Barbell, GetBarBell, UseBarBell, GetDisc, UseDisc,
        GetDiscUp, UseDiscUp, GetBucket, UseBucket, GetWaterBucket, UseWaterBucket, GetDurian, UseDurian,
        swichWater, CurtainR, Door)
  Action70() {
    // These step names double as asset names, so renaming one of the five also changes the path
    // DragGoods builds from.
    for (const Step step : {Step::Stick, Step::BowlingPin, Step::Bowling, Step::Rugby, Step::BasketBall})
      On(step, [=, this] { DragGoods(StepNames().Name(int(step))); });
    On(Step::Barbell, &Action70::DropBarbell, MayFail);
    On(Step::UseDurian, &Action70::DropDurian, MayFail);
    On(Step::UseBarBell, &Action70::UseBarBell, MayFail);
    On(Step::UseDisc, &Action70::UseDisc, MayFail);
    On(Step::UseDiscUp, &Action70::UseDisc, MayFail);
    On(Step::swichWater, &Action70::SwichWater);
    On(Step::UseBucket, &Action70::UseBucket, MayFail);
    On(Step::GetWaterBucket, &Action70::GetWaterBucket, MayFail);
    On(Step::UseWaterBucket, &Action70::Pour, MayFail);
    On(Step::CurtainR, &Action70::ClickCurtainR);
  }

  void Init() override {
    ActionModel::Init();
    // onAir and waiting are roles that trade places at each turn, while the indices in peoples
    // stay with the same person.
    onAir = peoples[1];
    waiting = peoples[2];
    Every(2.5f, 3.5f, &Action70::PeoplePlayXin);
  }

  bool HoldsHint(int step) override {
    // A hint waits while its step could not succeed. For the barbell and the discs that means
    // before barBellMain is mounted, and while its copy is away.
    if (step == Step::GetWaterBucket) return !CanTakeBucket();
    return (step == Step::Barbell || step == Step::UseDisc || step == Step::UseDiscUp) &&
           !barBellMain->IsActive();
  }

  void HitAirBall(Collider& other, Node&) {
    const Ref<Action70_DropItem> item = other.node.Get<Action70_DropItem>();
    if (!item || item != dropObj) return;  // it bounces
    // Cleared at the first touch, which frees DragGoods for the next thing and makes later
    // contacts of this copy fail the test above.
    dropObj = none;
    // Tested ahead of isCushionSpent, so a durian still plays the bursting clip on a spent
    // cushion.
    if (item->dragIndex == Step::UseDurian) return Burst();
    if (isCushionSpent) return;
    // A bare barbell gives 1, one disc on either side 2, and both discs 3, the strength that ends
    // the cushion.
    if (item->dragIndex == Step::Barbell) return Bounce(1 + hasLeftDisc + hasRightDisc);
    if (item->dragIndex == Step::Bowling || item->dragIndex == Step::Rugby) return Bounce(1);
    // The stick, the bowling pin and the basketball end up here and bounce nobody.
    for (const Ref<People>& athlete : {onAir, waiting}) athlete->PlayFace(FaceType::wenhao);
  }

 private:
  // -- What is dropped, one thing at a time

  /// The dragged thing goes, and a copy falls from the chute; none if it is not over the cushion.
  Ref<Action70_DropItem> DragGoods(std::string_view copy) {
    if (dropObj || !LiesOn(airBagRect)) return none;
    m_InputItem->node.SetActive(false);
    dropObj = Build("Action/Action070/" + std::string(copy), ariBagDropRoot)->Get<Action70_DropItem>();
    // The copy keeps the step because it lands later, when m_InputItem may be another thing.
    dropObj->dragIndex = m_InputItem->stepIndex;
    PlaySound("whoosh");
    return dropObj;
  }

  void DropBarbell() {
    const Ref<Action70_DropItem> copy = DragGoods("Barbell" + std::to_string(1 + hasLeftDisc + hasRightDisc));
    if (!copy) return;
    // The full barbell gets no home, so its copy fades where it lies. With one disc or none the
    // step is not reported as done, and the barbell comes back for another try.
    if (hasLeftDisc && hasRightDisc) return Done();
    copy->home = barBellMain;
    // Barbell2 serves for a disc on either side and is mirrored for the right one.
    if (hasRightDisc) copy->node.SetScale({-1, 1});
  }

  void DropDurian() {
    if (!DragGoods("durian")) return;
    UseUp(KeepTool());
    // On a spent cushion nothing is decided, because Burst will then send nobody running.
    if (!isCushionSpent) Decide();
  }

  // -- The cushion

  /// With a strength from 1 to 3.
  void Bounce(int strength) {
    PlaySound("spring");
    airBag->Play("bump_lv" + std::to_string(strength));
    Cancel(&Action70::PeopleMoveOn);  // two weights in quick succession make one turn
    onAir->AniPlay("aniJump" + std::to_string(strength * 5));
    if (strength < 3) {
      After(1, &Action70::PeopleMoveOn);
      return;
    }
    // Strength 3 schedules no turn, and the Cancel above has removed one still pending, so the two
    // keep their places.
    isCushionSpent = true;
    onAir->Play(AnimationType::Startle);
    waiting->Play(AnimationType::LookUp);
    After(0.25f, [this] {
      Shake(5);
      PlaySound("crash");
    });
    After(1, [this] {
      onAir->SetScaleX(true);  // they fall apart
      waiting->SetScaleX(false);
      peoples[1]->Die();
      peoples[2]->Die();
    });
  }

  void PeopleMoveOn() {
    // The swap comes first: the one who waited now jumps, and the one who was in the air runs to
    // the holding place.
    std::swap(onAir, waiting);
    onAir->Stop();
    onAir->Play(AnimationType::Jump);
    onAir->AniPlay("jumpUp");
    After(0.1f, [this] { waiting->InitMove(airHoldPos->Position(), 10, "run2", "idle"); });
  }

  void Burst() {
    airBag->Play("broken");
    PlaySound("steam");
    if (std::exchange(isCushionSpent, true)) return;
    // A turn left pending would swap the two within the next 1.4 seconds, and the one already
    // fleeing would be sent off twice.
    Cancel(&Action70::PeopleMoveOn);
    onAir->AniPlay("aniAirBagBroken");
    waiting->Flee(outPos);
    After(1.4f, [this] { onAir->Flee(outPos); });
  }

  // -- The barbell

  void UseBarBell() {
    if (!DropOn(barBellRect)) return;
    Mount("1_fang", barBellMain);
  }

  void UseDisc() {
    // The left end counts while it is free. Otherwise the drop is checked against the right end,
    // which must be free in its turn.
    const bool isLeft = !hasLeftDisc && LiesOn(barBellRectL);
    if (!DropOn(isLeft ? barBellRectL : barBellRectR, barBellMain->IsActive() && (isLeft || !hasRightDisc)))
      return;
    (isLeft ? hasLeftDisc : hasRightDisc) = true;
    Mount(isLeft ? "3_l" : "3_r", isLeft ? barBellLeft : barBellRight);
  }

  void Mount(const std::string& clip, Ref<Node> part) {
    barBellStand->Play(clip);
    // The part appears 0.33 second after the drop is accepted. For the barbell itself this also
    // holds back the discs, which need barBellMain active.
    After(0.33f, [part] { part->SetActive(true); });
  }

  // -- The tap. Once it runs, it stays on until a bucket has filled.

  void SwichWater() {
    if (isInstallWater) return;
    // One notch at a time: from 0 both ways are offered, from 1 just Left and from -1 just Right,
    // which keeps the lever between -1 and 1.
    lever += m_InputType == InputType::Right ? 1 : -1;
    m_InputItem->ways = {InputType::Left, InputType::Right};
    if (lever != 0) m_InputItem->ways = {lever < 0 ? InputType::Right : InputType::Left};
    swichWater->Play(lever < 0 ? "1_l" : lever > 0 ? "1_r" : "1_jz");
    PlaySound("switch");
    waterFog->SetActive(lever < 0);
    if (lever == 0) return water->Close();
    water->Open();
    isInstallWater = true;
    // Whichever comes second starts the two seconds of filling: the tap here, or the bucket in
    // UseBucket when the lever is not at 0.
    if (isFitBucket) After(2, &Action70::FitWater);
  }

  void UseBucket() {
    if (!DropOn(bucketRect)) return;
    isFitBucket = true;
    // Without this, the level left from an earlier filling would let CanTakeBucket pass at once.
    waterLevel->SetActive(false);
    waterBucket->SetActive(true);
    if (lever != 0) After(2, &Action70::FitWater);
  }

  void FitWater() {
    // The water runs on; what ends is the lock on the lever.
    isInstallWater = false;
    waterLevel->SetActive(true);
  }

  // isInstallWater is false under a shut tap too, so the water level must show that the bucket has
  // really been filled.
  bool CanTakeBucket() const { return isFitBucket && !isInstallWater && waterLevel->IsActive(); }

  void GetWaterBucket() {
    if (!CanTakeBucket()) return;
    isFitBucket = false;
    Done();
    GetItem();
  }

  // -- The bather

  void PeoplePlayXin() { peoples[0]->PlayFace(FaceType::xin); }

  void ClickCurtainR() {
    curtrainR->Play("open");
    if (isPeopleMoveSoap) return;
    peoples[0]->Startle();
    After(1, [this] {
      // Asked again, since the water may have driven him out during that second; the curtain then
      // stays open.
      if (isPeopleMoveSoap) return;
      curtrainR->Play("close");
      peoples[0]->Play(AnimationType::Idle);
    });
  }

  void Pour() {
    if (!DropOn(bucketWaterRect)) return;
    const Ref<Node> tool = Place(bucketWaterPos);
    tool->Get<ClipPlayer>()->Play("aniBucket");
    Spill(tool);
    PlaySound("splash");
    After(1.5f, &Action70::PeopleFallWater);
    After(3, [=, this] {
      if (!tool) return;
      const Ref<Node> bucket = tool->Find("bucket");
      // Moved out from under the tool first, so that the bucket does not share the tool's fate
      // when that is used up.
      bucket->SetParent(bucketWaterRect, Keep::World);
      GiveItem(bucket, emptyBucketId);
      UseUp(tool);
    });
  }

  void PeopleFallWater() {
    // A second pouring still spills, but he runs and falls once.
    if (std::exchange(isPeopleMoveSoap, true)) return;
    Cancel(&Action70::PeoplePlayXin);
    peoples[0]->Flee(soapPos, 1, 10, {this, &Action70::Slip});
  }

  void Slip() {
    soapMove->Play("soapHit");
    peoples[0]->node.SetParent(soapPos, Keep::World);  // he lands in front of the curtain
    peoples[0]->Die(AnimationType::Fall);
  }

  static constexpr int emptyBucketId = 70004;

  std::vector<Ref<People>> peoples = Scene("peoples");  // the bather, and the two athletes
  Ref<People> onAir, waiting;
  Ref<Node> airBagRect = Scene("airBagRect"), ariBagDropRoot = Scene("ariBagDropRoot");
  Ref<Node> airHoldPos = Scene("airHoldPos"), outPos = Scene("outPos");
  Ref<ClipPlayer> airBag = Scene("airBag"), barBellStand = Scene("barBellStand");
  Ref<Node> barBellRect = Scene("barBellRect"), barBellMain = Scene("barBellMain");
  Ref<Node> barBellRectL = Scene("barBellRectL"), barBellRectR = Scene("barBellRectR");
  Ref<Node> barBellLeft = Scene("barBellLeft"), barBellRight = Scene("barBellRight");
  Ref<ClipPlayer> curtrainR = Scene("curtrainR"), swichWater = Scene("swichWater"),
                  soapMove = Scene("soapMove");
  Ref<Node> bucketRect = Scene("bucketRect"), waterBucket = Scene("waterBucket"),
            waterLevel = Scene("waterLevel");
  Ref<Node> bucketWaterRect = Scene("bucketWaterRect"), bucketWaterPos = Scene("bucketWaterPos");
  Ref<Node> waterFog = Scene("waterFog"), soapPos = Scene("soapPos");
  Ref<Spout> water = Scene("water");
  Ref<Action70_DropItem> dropObj;  // until it has reached the cushion
  int lever = 0;                   // -1 hot, 0 shut, 1 cold
  bool hasLeftDisc = false, hasRightDisc = false, isCushionSpent = false;
  bool isInstallWater = false, isFitBucket = false, isPeopleMoveSoap = false;
};
COMPONENT(Action70).Offers("HitAirBall", &Action70::HitAirBall);
