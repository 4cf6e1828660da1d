/*
 * Sets up a chain reaction and works out whom it catches. The things can be laid out and taken
 * back, and a Where value for each tells its place. UseFootball starts KnockBox, which starts
 * ThrowEgg, which tips the bucket, and the chain stops at the first thing that isn't in place. A
 * full bucket spills over the sign and TriggerWater settles the fate of both people, while an
 * empty one just scares them off. NextStep works out the hints from the same places.
 */
#include "levelkit/level.h"

/// A football knocks a box onto a seesaw, which throws an egg at a bucket, which empties itself over a neon
/// sign. The doorman stands under the sign anyway; the dancer comes there only for music.
class Action68 : public ActionModel {
 public:
  STEPS(GetFootball = 1, GetBox, UseBox, ClickMachine, GetEgg, UseEgg, GetBucket, UseBucket, ClickWaterHome,
        GetWaterBucket, UseWaterBucket, ClickSongBox, SlideSongWindow, UseFootball, CloseSongWindow,
        ClickCat = 20, GetEggInSign, GetEggInFloor, GetBoxInFloor, GetBoxInBoard, Scroll = 30, GetPointer,
        UsePointer)
  Action68() {
    On(Step::GetFootball, &Action68::GetFootball);
    On(Step::UseFootball, &Action68::UseFootball, MayFail);
    On(Step::GetBox, &Action68::GetBox);
    On(Step::UseBox, &Action68::UseBox, MayFail);
    On(Step::ClickMachine, &Action68::ClickMachine);
    On(Step::GetEgg, &Action68::GetEgg);
    On(Step::UseEgg, &Action68::UseEgg, MayFail);
    On(Step::GetBucket, &Action68::GetBucket);
    On(Step::GetWaterBucket, &Action68::GetBucket);
    On(Step::UseBucket, &Action68::UseBucket, MayFail);
    On(Step::UseWaterBucket, &Action68::UseWaterBucket, MayFail);
    On(Step::ClickWaterHome, &Action68::ClickWaterHome);
    On(Step::Scroll, &Action68::Scroll, MayFail);
    On(Step::GetPointer, &Action68::GetPointer);
    On(Step::UsePointer, &Action68::UsePointer, MayFail);
  }

  bool Passes(int step, int hinted) const override {
    return step == TouchFor(hinted) || step == Step::UsePointer;
  }

  void DoStep(int step) override {
    const int hinted = Hints().helpStep;
    // Picking up the egg is the step GetEgg even when the hint is GetEggInFloor, so the hinted
    // step is reported under its own name before the touched one is handled.
    if (Hints().isHelping && step != hinted && step == TouchFor(hinted)) Done(hinted);
    ActionModel::DoStep(step);
  }

  /// A dashed outline shows only while its place is empty, and none once the bucket has tipped.
  void OnUpdate() override {
    ActionModel::OnUpdate();
    const auto waits = [](Where at) { return at != Where::Ready && at != Where::Moving; };
    boxRect->SetActive(!isBucketTipped && waits(boxAt));
    eggOutline->SetActive(!isBucketTipped && waits(eggAt));
    // Needs no test for the tipped bucket: it tips just from Ready and is made untouchable then,
    // so bucketAt stays Ready.
    bucketInFloorRect->SetActive(bucketAt != Where::Ready);
    tapOutline->SetActive(!isBucketTipped && !waterFull && bucketAt != Where::UnderTap);
  }

  /// Everything can be taken back, so the hints go by where things are. A step's row is 68000 plus its
  /// number.
  int HelpIndex() override { return isBucketTipped ? 0 : 68000 + int(NextStep()); }

  // A thing on its way has no step of its own: NextStep answers with its Get step, and that hint
  // waits here until the thing lies still.
  bool HoldsHint(int step) override {
    if (step == Step::ClickMachine) return IsPending(&Action68::AfterClickMachine);
    if (step == Step::GetWaterBucket) return !waterFull;
    if (step == Step::UseFootball) return !people0Wait4Death;
    if (step == Step::GetEggInSign) return IsPending(&Action68::EggInSign);
    if (step == Step::GetEgg) return eggAt == Where::Moving;
    if (step == Step::GetBox) return boxAt == Where::Moving;
    return step == Step::GetFootball && footballAt == Where::Moving;
  }

  void CountDrop() {
    if (!IsFilling()) return;
    // The count starts at 1, so the first drop shows 2/87 and the 86th fills the bucket.
    bucket->Find("gauge")->Get<Image>()->fill = float(++waterInBucketCount) / FullBucketNeedCount;
    if (waterInBucketCount < FullBucketNeedCount) return;
    // From here on IsFilling is false, so drops that are still falling aren't counted.
    waterFull = true;
    tap->Close();
    PlaySound("bell");
    bucket->Find("brim")->SetActive(true);
    bucket->Get<InputItem>()->itemId = waterBucketId;
    LetTake(bucket, Step::GetWaterBucket);
  }

  void TriggerWater(Collider&, Node&) {
    // The water may touch the sign many times, but the shock comes once.
    if (std::exchange(triggerWaterOnce, true)) return;
    signSpine->Play("anim1");
    PlaySound("electric");
    After(1, &Action68::HandlePeopleLogic);
  }

  void SongBoxOpened() {
    if (needleAt == Where::Ready) PlaySong();
  }
  // Drops the closing booked by UsePointer, which would otherwise shut a window that the player
  // has closed and opened again within the 3 s.
  void SongBoxClosing() { Cancel(&Action68::CloseSongWindow); }

 private:
  /// Ready is a thing's place in the chain, Spent where the chain leaves it.
  enum class Where { Home, Bar, Ready, Moving, InPipe, UnderTap, Spent };

  // The first thing not in place wins, so taking something back brings its hint back. With the
  // needle on and the box in the bar, the answer is UseBox even if the egg already lies on the
  // board. A full bucket passes the first test and comes up again only once the football is in the
  // bar.
  Step NextStep() const {
    const auto fetchOrUse = [](Where at, Step get, Step use) { return at == Where::Bar ? use : get; };
    if (!waterFull && bucketAt != Where::UnderTap)
      return fetchOrUse(bucketAt, Step::GetBucket, Step::UseBucket);
    if (!isWheelTurned) return Step::ClickWaterHome;
    if (!canGetPointer) return Step::Scroll;
    if (needleAt != Where::Ready) return fetchOrUse(needleAt, Step::GetPointer, Step::UsePointer);
    if (boxAt == Where::Spent) return Step::GetBoxInBoard;
    if (boxAt != Where::Ready) return fetchOrUse(boxAt, Step::GetBox, Step::UseBox);
    if (firstClickMachine) return Step::ClickMachine;
    if (eggAt == Where::InPipe) return Step::GetEggInSign;
    if (eggAt == Where::Spent) return Step::GetEggInFloor;
    if (eggAt != Where::Ready) return fetchOrUse(eggAt, Step::GetEgg, Step::UseEgg);
    if (footballAt != Where::Bar) return Step::GetFootball;
    if (bucketAt != Where::Ready) return fetchOrUse(bucketAt, Step::GetWaterBucket, Step::UseWaterBucket);
    return Step::UseFootball;
  }

  /// Four steps are only hints: they tell where the egg or the box lies, and picking it up does them.
  static int TouchFor(int hinted) {
    if (hinted == Step::GetEggInSign || hinted == Step::GetEggInFloor) return int(Step::GetEgg);
    if (hinted == Step::GetBoxInFloor || hinted == Step::GetBoxInBoard) return int(Step::GetBox);
    return hinted;
  }

  static void LetTake(Ref<Node> thing, Step step) { thing->Get<InputItem>()->Become(TouchType::Click, step); }

  // -- The box and the egg

  void GetBox() {
    // The exchange gives the place the box was taken from. Spent means it had been knocked onto
    // the board, which then plays a clip of its own.
    if (std::exchange(boxAt, Where::Bar) == Where::Spent) boardSpine->Play("02_zq_5");
    GetItem();
  }

  void UseBox() {
    if (!DropOn(boxRect)) return;
    boxAt = Where::Ready;
    box = Place(boxSpine->node);
    LetTake(box, Step::GetBox);
    boxSpine->Play("01_xq_1");
  }

  void ClickMachine() {
    SetTouchable(machineSpine, false);
    machineSpine->Play("open");
    After(1.333f, &Action68::AfterClickMachine);
  }

  /// The hen has only one egg.
  void AfterClickMachine() {
    // On the first go the machine stays untouchable until GetEgg takes the egg away. After that it
    // opens, brings nothing, and can be tapped again.
    if (!std::exchange(firstClickMachine, false)) return SetTouchable(machineSpine, true);
    egg->SetActive(true);
    PlaySound("spring");
  }

  void GetEgg() {
    if (std::exchange(eggAt, Where::Bar) == Where::Home) {
      SetTouchable(machineSpine, true);
      machineSpine->Play("idle", true);
    }
    GetItem();
  }

  void UseEgg() {
    // The pipe is a wrong place that is allowed, but not during a hint, nor while the football is
    // in it. The egg can be taken out again 0.933 s later.
    if (!IsPipeUsed() && !Hints().isHelping && LiesOn(pipelineRect)) {
      eggAt = Where::InPipe;
      egg = Place(pipelineSpine->node);
      pipelineSpine->Play("01_xq_1");
      After(0.933f, &Action68::EggInSign);
    } else if (DropOn(eggInBoardRect)) {
      eggAt = Where::Ready;
      egg = Place(eggInBoardRect);
      LetTake(egg, Step::GetEgg);
    }
  }

  void EggInSign() { LetTake(egg, Step::GetEgg); }

  // -- The bucket

  void GetBucket() {
    bucketAt = Where::Bar;
    GetItem();
  }

  void SetOnEdge(Step pickUp) {
    bucketAt = Where::Ready;
    bucket = Place(bucketSpine->node, {-40, 68});  // it tips about its outer corner
    LetTake(bucket, pickUp);
  }

  void UseBucket() {
    if (!Hints().isHelping && LiesOn(bucketInFloorRect)) return SetOnEdge(Step::GetBucket);
    if (!DropOn(bucketWaitWaterRect)) return;
    bucketAt = Where::UnderTap;
    bucket = Place(bucketWaitWaterRect, {0, 68});
    // Under a running tap the bucket isn't offered for taking until CountDrop has filled it. With
    // the tap still shut it may be taken back, and AfterClickWaterHome locks it when the water
    // starts.
    if (!IsFilling()) LetTake(bucket, Step::GetBucket);
  }

  void UseWaterBucket() {
    if (DropOn(bucketInFloorRect)) SetOnEdge(Step::GetWaterBucket);
  }

  void ClickWaterHome() {
    isWheelTurned = true;
    waterHomeSpine->Play("open");
    PlaySound("wheel-tick");
    After(1, &Action68::AfterClickWaterHome);
  }

  void AfterClickWaterHome() {
    tap->Open();
    waterOpened = true;
    if (IsFilling()) SetTouchable(bucket, false);
  }

  bool IsFilling() const { return waterOpened && !waterFull && bucketAt == Where::UnderTap; }

  // -- The record player

  void Scroll() {
    if (canGetPointer) return;
    circleRect->Turn();
    // The step is Done() just when the dial gets to its mark; after that canGetPointer leaves the
    // dial alone.
    if (!circleRect->IsAt(0, 5)) return;
    Done();
    canGetPointer = true;
    pointerCover->SetActive(false);
    PlaySound("unlock");
  }

  void GetPointer() {
    needleAt = Where::Bar;
    GetItem();
  }

  void UsePointer() {
    if (!DropOn({pointerRect, circleRect->node}, songWindowGo->IsOpen())) return;
    needleAt = Where::Ready;
    Place(pointerParent);
    PlaySong();
    After(3, &Action68::CloseSongWindow);
  }

  void CloseSongWindow() { songWindowGo->Close(); }

  void PlaySong() {
    songSpine->Play("spin_disk3");
    songPlaySpine->Play("eq_play", true);
    wish->SetActive(false);
    PlaySound("band");
    peoples[0]->PlayFace(FaceType::xin);
    // Just the first song sends the dancer off; later ones repeat the clips. She counts as caught
    // only when she arrives, so if the sign is struck while she is still walking,
    // HandlePeopleLogic lets her flee.
    if (std::exchange(people0Moved, true) || peoples[0]->IsFleeing()) return;
    peoples[0]->IdleType = AnimationType::Dancing;
    peoples[0]->InitMove(movePoints[0]->Position(), 10, "walk2", "",
                         {this, [this] { people0Wait4Death = true; }});
  }

  // -- The chain

  bool IsPipeUsed() const {
    return eggAt == Where::InPipe || footballAt == Where::Moving || footballAt == Where::InPipe;
  }

  void GetFootball() {
    footballAt = Where::Bar;
    GetItem();
  }

  void UseFootball() {
    if (!DropOn(pipelineRect, !IsPipeUsed())) return;
    footballAt = Where::Moving;
    pipelineSpine->Play("02_zq_1");
    // The capture runs Place right away, so the ball is in the pipe at once; only taking it out
    // again has to wait 0.7 s.
    After(0.7f, [this, football = Place(pipelineSpine->node)] {
      footballAt = Where::InPipe;
      LetTake(football, Step::GetFootball);
    });
    // The whole chain is decided in this one call. What isn't Ready now takes no part, even if it
    // is put in place while the clips still run.
    if (boxAt == Where::Ready) KnockBox();
  }

  void KnockBox() {
    boxAt = Where::Moving;
    SetTouchable(box, false);
    boxSpine->Play("02_zq_3");
    boardSpine->Play("02_zq_3");
    After(1, [this] {
      boxAt = Where::Spent;
      SetTouchable(box, true);
      PlaySound("spring");
    });
    if (eggAt == Where::Ready) ThrowEgg();
  }

  void ThrowEgg() {
    eggAt = Where::Moving;
    SetTouchable(egg, false);
    // The clip of eggFlight carries the egg, so the egg is hung on it before the clip starts.
    egg->SetParent(eggFlight->node, Keep::Local);
    eggFlight->Play("02_zq_6");
    After(1.5f, [this] {
      eggAt = Where::Spent;
      SetTouchable(egg, true);
    });
    // Without a bucket on the edge the egg just ends up Spent, and the things can be fetched for
    // another try. Once the bucket has tipped, it can't be taken any more and HelpIndex gives 0.
    if (bucketAt != Where::Ready) return;
    isBucketTipped = true;
    SetTouchable(bucket, false);
    bucketSpine->Play("02_zq_6");
    After(1.5f, waterFull ? &Action68::SpillWater : &Action68::PeopleFright);
  }

  void SpillWater() {
    spill->Open();
    PlaySound("splash");
  }

  void PeopleFright() {
    PlaySound("crash");
    wish->SetActive(false);
    peoples[0]->Flee(movePoints[1], 1, 12);
    peoples[1]->Flee(movePoints[2], 1, 12, {});
  }

  void HandlePeopleLogic() {
    wish->SetActive(false);
    peoples[1]->Die(AnimationType::Death_electr);
    if (people0Wait4Death)
      peoples[0]->Die(AnimationType::Death_electr);
    else
      peoples[0]->Flee(movePoints[1], 1, 12);
  }

  static constexpr int FullBucketNeedCount = 87;
  // An item's id, not a hint's row, though 68005 would also be the row of GetEgg.
  static constexpr int waterBucketId = 68005;

  std::vector<Ref<People>> peoples = Scene("peoples");      // the dancer, the doorman
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // under the sign; her exit; his
  Ref<Skeleton> signSpine = Scene("signSpine"), machineSpine = Scene("machineSpine");
  Ref<Skeleton> waterHomeSpine = Scene("waterHomeSpine"), songPlaySpine = Scene("songPlaySpine");
  // These carry what lies on them.
  Ref<ClipPlayer> pipelineSpine = Scene("pipelineSpine"), boxSpine = Scene("boxSpine");
  Ref<ClipPlayer> boardSpine = Scene("boardSpine"), eggFlight = Scene("eggFlight");
  Ref<ClipPlayer> bucketSpine = Scene("bucketSpine"), songSpine = Scene("songSpine");
  Ref<Node> pipelineRect = Scene("pipelineRect"), boxRect = Scene("boxRect");
  Ref<Node> eggInBoardRect = Scene("eggInBoardRect"), bucketInFloorRect = Scene("bucketInFloorRect");
  Ref<Node> bucketWaitWaterRect = Scene("bucketWaitWaterRect");
  Ref<Node> eggOutline = Scene("eggOutline"), tapOutline = Scene("tapOutline");
  Ref<Node> wish = Scene("wish");  // the dancer's, for music
  Ref<Spout> tap = Scene("tap"), spill = Scene("spill");
  Ref<Panel> songWindowGo = Scene("songWindowGo");
  Ref<Dial> circleRect = Scene("circleRect");
  Ref<Node> pointerRect = Scene("pointerRect"), pointerParent = Scene("pointerParent");
  Ref<Node> pointerCover = Scene("pointerCover");
  // The box has no node here until UseBox places it. KnockBox runs just when boxAt is Ready, so it
  // has one by then.
  Ref<Node> egg = Scene("eggInMachine"), bucket = Scene("bucket"), box;  // as they were last set down

  Where footballAt = Where::Home, boxAt = Where::Home, eggAt = Where::Home, needleAt = Where::Home;
  // The bucket starts on the edge, still empty, so a chain that runs through before it is filled
  // ends in PeopleFright.
  Where bucketAt = Where::Ready;
  int waterInBucketCount = 1;
  bool firstClickMachine = true, canGetPointer = false;
  bool isWheelTurned = false, waterOpened = false, waterFull = false, isBucketTipped = false;
  bool people0Moved = false, people0Wait4Death = false, triggerWaterOnce = false;
};
COMPONENT(Action68)
    .Offers("CountDrop", &Action68::CountDrop)
    .Offers("TriggerWater", &Action68::TriggerWater)
    .Offers("SongBoxOpened", &Action68::SongBoxOpened)
    .Offers("SongBoxClosing", &Action68::SongBoxClosing);
