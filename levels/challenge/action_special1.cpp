/*
 * A hoist with three flower pots stands at the centre of this puzzle, and the pot that hangs there
 * decides which actions are open. Three ingredients, won on separate ways, go into the alchemist's
 * pot in any order and yield the green water, which is poured on the axe's iron and on the bow's.
 * The bow can be handed over while the hoist leaves the shot clear, and from then on the lever is
 * locked. Timed callbacks carry the stages along, and flags such as isFlowerPotMoving hold hints
 * back until they are through.
 */
#include "levelkit/level.h"

/// Bone meal, a gem and a sleeping snake turn an alchemist's brew into a water that eats iron. It frees the
/// axe over a thief, and a bow with which a dead archer shoots his own leg through the pot above the king.
class ActionSpecial1 : public ActionModel {
 public:
  STEPS(darkBox = 1, GetFlute, UseFlute, WallSwich, CutLine2, CutLine3, WallPartLeft, WallPartRight, Skeleton,
        GetSkeletonHead, UseSkeletonHead, GetSkeletonLeg, UseSkeletonLeg, GetBoneMeal, UseBoneMeal,
        GetGreenWater, UseGreenWater, GetBow, UseBow, Skull, GetGem, UseGem, GetSnake, UseSnake, ShowMenu,
        HideMenu, Decoration, WallSwich2)
  ActionSpecial1() {
    On(Step::darkBox, &ActionSpecial1::ClickDarkBox);
    On(Step::WallPartLeft, &ActionSpecial1::ClickWallLeft);
    On(Step::WallPartRight, [this] { Crumble(wallPartRight); });
    On(Step::WallSwich, &ActionSpecial1::DragWallSwich, MayFail);
    On(Step::CutLine2, [this] { CutDown(load2, isCutLine2); });
    On(Step::CutLine3, &ActionSpecial1::CutLine3, MayFail);
    On(Step::UseFlute, &ActionSpecial1::UseFlute, MayFail);
    On(Step::GetSnake, &ActionSpecial1::GetSnake, MayFail);
    On(Step::Skeleton, &ActionSpecial1::ClickSkeleton);
    On(Step::GetSkeletonHead, [this] { TakeApart("tz_san_qu1"); });
    On(Step::GetSkeletonLeg, [this] { TakeApart("tz_san_qu2"); });
    On(Step::UseSkeletonHead, &ActionSpecial1::UseSkeletonHead, MayFail);
    On(Step::Skull, &ActionSpecial1::ClickSkull);
    On(Step::GetGem, &ActionSpecial1::GetGem);
    for (const auto& [step, effect] :
         {std::pair{Step::UseBoneMeal, effectBai}, {Step::UseGem, effectLv}, {Step::UseSnake, effectZi}})
      On(
          step, [this, effect] { AddToPot(effect); }, MayFail);
    On(Step::UseGreenWater, &ActionSpecial1::UseGreenWater, MayFail);
    On(Step::UseBow, &ActionSpecial1::UseBow, MayFail);
    On(Step::UseSkeletonLeg, &ActionSpecial1::UseSkeletonLeg, MayFail);
  }

  bool IsPreHelpFinish(int step) override {
    // One lever serves two hints, told apart by the pot they ask for: WallSwich is finished while
    // Flower3 hangs there, WallSwich2 while Flower2 does. Either can become unfinished again,
    // since the next pull moves the hoist on.
    if (step == Step::WallSwich) return m_FlowerType == Flower3;
    if (step == Step::WallSwich2) return m_FlowerType == Flower2;
    if (step == Step::CutLine3) return IsShotClear();
    if (step == Step::UseGreenWater) return isIronBowDis;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // The first three flags hold back every hint while something moves: 1.5 s for the hoist, 5.2 s
    // for the head in the bowl, 1.5 s for the bow. The other tests wait for one object each: the
    // snake asleep, the head or the gem visible.
    return isFlowerPotMoving || isHeading || isBowFalling || (step == Step::GetSnake && !isSnakeSleep) ||
           (step == Step::GetSkeletonHead && !skeletonHead->IsActive()) ||
           (step == Step::GetGem && !gem->IsActive());
  }

  /// Both pours are one step, so the count of steps cannot tell which of them is left.
  int HelpIndex() override { return isIronAxeDis ? 0 : axeHint; }

 private:
  enum FlowerType { Flower1, Flower2, Flower3 };
  static constexpr int boneMealId = 1001004, greenWaterId = 1001005, axeHint = 1001017, bowHint = 1001100;

  // WallSwich2 has no handler in the constructor; the lever is handled as WallSwich. An exact
  // match would refuse the very pull that hint asks for, so under it each step passes.
  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::WallSwich2; }

  // -- Beside the way
  void ClickDarkBox() {
    m_InputItem->touchType = TouchType::None;
    PlaySound("chest");
    darkBox->Play("action1");
    After(0.9f, [this] { boxFind->SetActive(true); });
    After(2, [this] { SetTouchable(darkBox, false); });
  }

  void ClickWallLeft() {
    Crumble(wallPartLeft);
    wallPartLeft->Add<HideObj>()->InitHide(3);
  }

  void Crumble(Ref<Node> wall) {
    PlaySound("crash");
    ReleaseAll(wall, {-100, -100}, {100, 100});
  }

  // -- The hoist
  void DragWallSwich() {
    // The bow is tested first, so that a pull on the locked lever does not set isFlowerPotMoving,
    // which nothing would then clear.
    if (isBowFit || std::exchange(isFlowerPotMoving, true)) return;
    PlaySound("switch");
    wallSwich->Play("action");
    flowerHook->Play("action");
    flowerHook->speed = 2;
    After(0.7f, &ActionSpecial1::FlowerChange);
    After(1.5f, [this] { isFlowerPotMoving = false; });
  }

  void FlowerChange() {
    flowerPots[m_FlowerType]->SetActive(false);
    // Goes 0, 1, 2 and back to 0 with three pots. The enumerators serve as indices, so flowerPots
    // must hold three in that order.
    m_FlowerType = static_cast<FlowerType>((m_FlowerType + 1) % flowerPots.size());
    flowerPots[m_FlowerType]->SetActive(true);
    const Step brought = m_FlowerType == Flower2 ? Step::WallSwich2 : Step::WallSwich;
    // Arriving at Flower1 answers no hint. Done comes here and not in DragWallSwich, because one
    // pull may not be enough: from Flower1 to Flower3 it takes two.
    if (m_FlowerType != Flower1 && IsHinted(brought)) Done(brought);
  }

  void CutLine3() {
    // Before the snake is taken a cut is ignored, and the step stays open.
    if (!isGetSnake) return;
    Done();
    CutDown(load3, isCutLine3);
  }

  /// What falls leaves the hook, which may go up again meanwhile.
  void CutDown(Ref<Node> load, bool& isDown) {
    // Sever runs on each cut, but a load falls once: isDown refers to the caller's own flag, which
    // IsShotClear reads as well.
    Sever();
    if (std::exchange(isDown, true)) return;
    load->SetParent(flowerOut);
    ReleaseAll(load);
    load->Add<HideObj>()->InitHide(1.5f);
  }

  // A cut counts for its own pot: with load2 down and Flower3 on the hoist the answer is false
  // until load3 is down too. Flower1 is not among the cases, so it blocks the shot whatever has
  // been cut.
  bool IsShotClear() const {
    return (m_FlowerType == Flower2 && isCutLine2) || (m_FlowerType == Flower3 && isCutLine3);
  }

  // -- The three ingredients
  void UseFlute() {
    if (!DropOn(SnakeRect, m_FlowerType == Flower3 && !isFlowerPotMoving)) return;
    const Ref<Node> flute = Work("action", 2);
    Place(snakePos);
    flute->Find("effect")->SetActive(true);
    snake->Play("action");
    // The exchange below hands over the old beat, so the five tones start at 0, 0.35, 0.7, 1.05
    // and 1.4 s, within the 2 s before the snake sleeps.
    float beat = 0;
    for (const char* tone : {"piano-3", "piano-4", "piano-5", "piano-4", "piano-3"})
      SoundAfter(std::exchange(beat, beat + 0.35f), tone);
    After(2, &ActionSpecial1::SnakeSleep);
  }

  void SnakeSleep() {
    isSnakeSleep = true;
    snake->Play("sleep", true);
  }

  void GetSnake() {
    if (!isSnakeSleep) {
      PlaySound("steam");
      snake->Play("attack");
      return snake->Queue("idle", true);
    }
    isGetSnake = true;
    Done();
    GetItem();
  }

  void ClickSkeleton() {
    PlaySound("card-flip");
    skeleton->Play("tz_san");
    After(0.6f, [this] {
      for (const Ref<Node>& part : {skeletonHead, skeletonLeg}) part->SetActive(true);
    });
  }

  // Head and leg may go in either order: the first plays its own clip, tz_san_qu1 or tz_san_qu2,
  // and the second plays tz_san_qu3.
  void TakeApart(std::string_view firstClip) {
    // With the bow in his hands he keeps still.
    if (!isBowFit) skeleton->Play(std::exchange(isPartTaken, true) ? "tz_san_qu3" : firstClip);
    GetItem();
  }

  void UseSkeletonHead() {
    if (!DropOn(bowlRect)) return;
    isHeading = true;
    bowl->Play("action1");
    After(3.5f, [this] { boneMeal->SetActive(true); });
    After(5.2f, [this] {
      isHeading = false;
      GiveItem(boneMeal, boneMealId);
    });
  }

  void ClickSkull() {
    PlaySound("door");
    skull->Play("action1");
    After(1.4f, [this] { gem->SetActive(true); });
  }

  void GetGem() {
    skull->Play("action2");
    GetItem();
  }

  void AddToPot(Ref<Node> effect) {
    if (!DropOn(potRect)) return;
    // The active effects are the record of what is in the pot, so order does not matter and the
    // third one brings the green water.
    effect->SetActive(true);
    if (effectBai->IsActive() && effectLv->IsActive() && effectZi->IsActive())
      GiveItem(greenWater, greenWaterId);
  }

  // -- The green water
  void UseGreenWater() {
    // While a hint is running, the water is accepted just at the place its row names; without one
    // both places take it, in either order. Each flag is set before the pour, so the same iron
    // cannot be chosen again during the 1.2 s.
    const auto isAllowed = [](int row) { return !Hints().isHelping || Hints().tdHelp->Id == row; };
    if (LiesOn(ironAxeRect) && !isIronAxeDis && isAllowed(axeHint)) {
      Done();
      isIronAxeDis = true;
      PourOn(*ironAxe);
      After(1.2f, &ActionSpecial1::IronAxeDispear);
    } else if (DropOn(ironRect, !isIronBowDis && isAllowed(bowHint))) {
      isIronBowDis = isBowFalling = true;
      PourOn(*ironBow);
      After(1.2f, &ActionSpecial1::IronBowDispear);
      After(1.5f, [this] { isBowFalling = false; });
    }
  }

  void PourOn(Skeleton& iron) {
    PlaySound("steam");
    Work("running", 1.2f)->SetPosition(iron.node.ToWorld({62, 100}));
    iron.Play("action");
  }

  void IronAxeDispear() {
    Axe->Play("action");
    After(0.5f, [this] { peoples[0]->Play(AnimationType::LookUp); });
    SoundAfter(1.7f, "whoosh");
    After(2, [this] { peoples[0]->Die(); });
  }

  void IronBowDispear() {
    ReleaseAll(bow);
    SetTouchable(bow, true);
  }

  // -- The shot
  void UseBow() {
    // For 0.7 s after a pull m_FlowerType still names the old pot. With load2 cut and load3 not,
    // leaving Flower2 would look clear although Flower3 is about to block the shot; the test for a
    // pending FlowerChange rules that out. Once the bow is fitted DragWallSwich refuses, so the
    // shot remains clear.
    if (!DropOn(bowRect, IsShotClear() && !IsPending(&ActionSpecial1::FlowerChange))) return;
    isBowFit = true;
    wallSwich->Queue("stuck");
    skeleton->Play("tz_gj");
    bowOutline->SetActive(false);
    bowShoot->node.SetActive(true);
  }

  void UseSkeletonLeg() {
    if (!DropOn(bowRect, isBowFit)) return;
    for (const Ref<Skeleton>& each : {skeleton, bowShoot}) each->Play("tz_shejian");
    SoundAfter(0.55f, "spring");
    After(0.8f, &ActionSpecial1::PotBroken);
  }

  void PotBroken() {
    pot->Play("tz_dapo");
    seals->SetActive(false);
    potWater->SetActive(true);
    for (const int below : {1, 2}) peoples[below]->Play(AnimationType::LookUp);
    After(1, &ActionSpecial1::People1Die);
  }

  void People1Die() {
    PlaySound("splash");
    for (const int below : {1, 2}) peoples[below]->Die();
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the thief, the king, the alchemist
  Ref<Skeleton> darkBox = Scene("darkBox");
  Ref<Node> boxFind = Scene("boxFind");
  Ref<Node> wallPartLeft = Scene("wallPartLeft"), wallPartRight = Scene("wallPartRight");
  Ref<Skeleton> wallSwich = Scene("wallSwich"), flowerHook = Scene("flowerHook");
  std::vector<Ref<Node>> flowerPots = Scene("flowerPots");
  Ref<Node> load2 = Scene("load2"), load3 = Scene("load3");  // a planter with its ropes and what grows in it
  Ref<Node> flowerOut = Scene("flowerOut");
  Ref<Skeleton> snake = Scene("snake");
  Ref<Node> SnakeRect = Scene("SnakeRect"), snakePos = Scene("snakePos");
  Ref<Skeleton> skeleton = Scene("skeleton"), bowShoot = Scene("bowShoot");
  Ref<Node> skeletonHead = Scene("skeletonHead"), skeletonLeg = Scene("skeletonLeg");
  Ref<Node> bowRect = Scene("bowRect"), bowOutline = Scene("bowOutline");
  Ref<Skeleton> bowl = Scene("bowl"), skull = Scene("skull"), pot = Scene("pot");
  Ref<Node> bowlRect = Scene("bowlRect"), boneMeal = Scene("boneMeal"), gem = Scene("gem");
  Ref<Node> potRect = Scene("potRect"), greenWater = Scene("greenWater"), potWater = Scene("potWater");
  Ref<Node> effectBai = Scene("effectBai"), effectLv = Scene("effectLv"), effectZi = Scene("effectZi");
  Ref<Node> seals = Scene("seals");  // holds these three
  Ref<Skeleton> Axe = Scene("Axe"), ironAxe = Scene("ironAxe"), ironBow = Scene("ironBow");
  Ref<Node> ironAxeRect = Scene("ironAxeRect"), ironRect = Scene("ironRect"), bow = Scene("bow");

  FlowerType m_FlowerType = Flower1;
  bool isFlowerPotMoving = false, isCutLine2 = false, isCutLine3 = false;
  bool isSnakeSleep = false, isGetSnake = false, isPartTaken = false, isHeading = false;
  bool isIronAxeDis = false, isIronBowDis = false, isBowFalling = false, isBowFit = false;
};
COMPONENT(ActionSpecial1);
