/*
 * Two chains of events run side by side and share their flags. One sorts three items on a shelf by
 * hanging them under slot nodes, since the shelf moves only when its first three big slots are
 * empty; the pliers change which slots exist and yield the stick. The other needs the power on
 * before that stick can break the lamp or jam the fan, in either order. Shelf and lamp meet in
 * HandlePeople0Logic, which kills the bather once both are done, while the fan sees to the other
 * two people.
 */
#include "levelkit/level.h"

/// Once it is cleared, a copper shelf rolls between a smashed lamp and a visitor's bath. The stick that
/// smashed the lamp also sends a fan wild, which blows a dancer away and an electric chair's cap onto a
/// judge.
class ActionSpecial4 : public ActionModel {
 public:
  STEPS(ClickCover = 1, SlideElectricSwitch, ClickChest, DragCoin, DragCoinPot, DragStick1, DragStick2,
        DragStickIron, GetPliers, UsePliers, GetStick, DragSword, SlideShelf, UseStick, UseStick2,
        DragCoinPot2, DragStickIron2)
  ActionSpecial4() {
    On(Step::ClickCover, &ActionSpecial4::ClickCover);
    On(Step::SlideElectricSwitch, &ActionSpecial4::SlideElectricSwitch);
    On(Step::ClickChest, &ActionSpecial4::ClickChest);
    On(Step::DragCoin, &ActionSpecial4::DragCoin, MayFail);
    for (const Step step : {Step::DragStick1, Step::DragStick2})
      On(step, &ActionSpecial4::DragStick, MayFail);
    for (const Step step : {Step::DragCoinPot, Step::DragStickIron, Step::DragSword})
      On(step, &ActionSpecial4::InternalDragItem, MayFail);
    On(Step::UsePliers, &ActionSpecial4::UsePliers, MayFail);
    On(Step::SlideShelf, &ActionSpecial4::SlideShelf, MayFail);
    On(Step::UseStick, &ActionSpecial4::UseStick, MayFail);
  }

  bool IsPreHelpFinish(int step) override {
    // These steps are judged by where the items hang now, so taking one out of its home reopens
    // its step. DragCoinPot2 and DragStickIron2 ask the reverse: they are finished when Small1 or
    // Small2 is empty.
    if (step == Step::DragCoinPot) return IsAtHome(coinPotItemRect);
    if (step == Step::DragStickIron) return IsAtHome(ironItemRect);
    if (step == Step::DragSword) return SlotOf(swordItemRect) == Big4;
    if (step == Step::DragStick1) return IsFree(Small1) || IsFree(Small2);
    if (step == Step::DragCoinPot2) return IsFree(Small1);
    if (step == Step::DragStickIron2) return IsFree(Small2);
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // For 0.833 s after the click on the cover every hint waits, because the switch cannot be
    // touched yet. Later the stick must have been cut loose before it is hinted, and the power
    // must be on before its use is.
    return IsPending(&ActionSpecial4::AfterClickCover) || (step == Step::GetStick && !stick->IsActive()) ||
           ((step == Step::UseStick || step == Step::UseStick2) && !_hadElectric);
  }

  /// Pig and iron may stand in either of their places.
  void HelpEvent(const Td_Help::Param&) override {
    // Small1 is preferred; with the pig there, the iron is sent to Small2.
    freeHome->SetPosition(RectOf(IsFree(Small1) ? Small1 : Small2)->Position());
  }

  void Drag() override {
    if (m_InputItem && (!Hints().isHelping || Passes(m_InputItem->stepIndex, Hints().helpStep)))
      ActionModel::Drag();
  }

 private:
  /// In the order in which they take what is dropped on several. Big4 is Small3 and Small4 without the stick.
  enum Slot { Big1, Big2, Big3, Big4, Small1, Small2, Small3, Small4, NoSlot };
  struct Pose {
    Vec2 at = {}, scale = {1, 1};
    float lean = 0;
  };

  bool Passes(int step, int hinted) const override {
    // The stick has one handler for lamp and fan, so its touch arrives as UseStick even when
    // UseStick2 is hinted. While DragCoinPot2 or DragStickIron2 is hinted, any step passes.
    return step == hinted || (hinted == Step::UseStick2 && step == Step::UseStick) ||
           hinted == Step::DragCoinPot2 || hinted == Step::DragStickIron2;
  }

  // -- The power
  void ClickCover() {
    PlaySound("door");
    coverSpine->Play("action1");
    After(0.833f, &ActionSpecial4::AfterClickCover);
  }

  void AfterClickCover() { SetTouchable(slideElectricSwitchTouch, true); }

  void SlideElectricSwitch() {
    PlaySound("switch");
    electricSwitchSpine->Play("on_c02");
    After(1, &ActionSpecial4::AfterElectricSwitchOpen);
  }

  void AfterElectricSwitchOpen() {
    _hadElectric = true;
    PlaySound("electric");
    coilArcs->SetActive(true);
    lightSpine->Play("on");
    fanSpine->Play("idle", true);
    electricChairSpine->Play("tz4_yizi", true);
  }

  // -- The chest, whose things only please the eye
  void ClickChest() {
    PlaySound("chest");
    chestSpine->Play("open_c02");
    After(0.767f, [this] {
      _chestOpened = true;
      chestSpine->node.SetParent(chestParent);
    });
  }

  void DragCoin() {
    if (!DropOn(coinPotItemRect, _chestOpened)) return;
    m_InputItem->node.Destroy();
    PlaySound("coin");
    coinPotItemRect->GetBelow<Skeleton>()->Play("action");
  }

  void DragStick() {
    if (!DropOn(ironItemRect, _chestOpened)) return;
    m_InputItem->node.Destroy();
    PlaySound("unlock");
    // The first stick makes the count 1 and the item long and flat, 178 by 18; the second makes it
    // 2 and the item 80 by 86. The count has to rise before AdjustItemPosition, which picks the
    // pose by it.
    const bool isWhole = ++_halfStickIron == 2;
    ironItemRect->SetSize(isWhole ? Vec2{80, 86} : Vec2{178, 18});
    ironItemRect->GetBelow<Skeleton>()->Play(isWhole ? "4_zhuang2" : "2_zhuang1");
    AdjustItemPosition(ironItemRect);
  }

  // -- The slots
  Ref<Node> RectOf(int slot) const {
    return slot < Small1 ? bigSlotRectList[slot] : smallSlotRectList[slot - Small1];
  }

  Slot SlotOf(Ref<Node> item) const {
    // An item's parent is the sole record of its slot. The test against NoSlot comes first because
    // RectOf has no node for it; an item that hangs elsewhere yields NoSlot.
    int slot = Big1;
    while (slot < NoSlot && RectOf(slot) != item->Parent()) ++slot;
    return static_cast<Slot>(slot);
  }

  bool IsFree(int slot) const {
    return SlotOf(coinPotItemRect) != slot && SlotOf(ironItemRect) != slot && SlotOf(swordItemRect) != slot;
  }

  bool IsAtHome(Ref<Node> item) const { return SlotOf(item) == Small1 || SlotOf(item) == Small2; }

  Slot TargetSlot(bool isBigItem) const {
    for (int slot = Big1; slot < (isBigItem ? Small1 : NoSlot); ++slot) {
      // Before the cut all slots but Big4 exist; after it Big1 to Small2 do, with Big4 in the
      // place of Small3 and Small4. The sword is tried on the big ones alone, and where slots
      // overlap the first free one wins.
      const bool exists = isDividerCut ? slot < Small3 : slot != Big4;
      if (exists && IsFree(slot) && LiesOn(RectOf(slot))) return static_cast<Slot>(slot);
    }
    return NoSlot;
  }

  void InternalDragItem() {
    const Ref<Node> item = m_InputItem->node;
    const bool isSword = item == swordItemRect;
    const Slot target = TargetSlot(isSword);
    const bool isHome = isSword ? target == Big4 : target == Small1 || target == Small2;
    // A small item put down before the cut may still hang in Small3 or Small4, so Big4 takes
    // nothing until both are empty.
    const bool isBlocked = target == Big4 && !(IsFree(Small3) && IsFree(Small4));
    // A hinted drag has to end at home. Without a hint a detour to another free slot is allowed,
    // but it does not finish the step.
    if (target == NoSlot || _shelfMoved || isBlocked || (IsHinted(m_InputItem->stepIndex) && !isHome)) return;
    if (isHome) Done();
    PlaySound("drop-back");
    // AdjustItemPosition reads the slot from the parent, so the parent must change first.
    item->SetParent(RectOf(target), Keep::Local);
    AdjustItemPosition(item);
  }

  // The item must hang in a slot: NoSlot would index past the end of the tables for the small
  // slots.
  void AdjustItemPosition(Ref<Node> item) {
    const Slot slot = SlotOf(item);
    const Pose pose = item == coinPotItemRect ? CoinPotPose(slot)
                      : item == ironItemRect  ? IronPose(slot)
                                              : Pose{{0, slot == Big4 ? -22.0f : -7.0f}};
    item->SetLocalPosition(pose.at);
    item->SetScale(pose.scale);
    if (item == ironItemRect) item->GetBelow<Skeleton>()->node.SetLocalRotation(pose.lean);
  }

  static Pose CoinPotPose(Slot slot) {
    constexpr Vec2 inSmall[] = {{0, -22}, {5, -22}, {0, -21}, {3, -21}};
    if (slot >= Small1) return {inSmall[slot - Small1], {0.9f, 0.9f}};
    return {{0, slot == Big4 ? -17.4f : 0}};
  }

  Pose IronPose(Slot slot) const {
    constexpr float onShelf[] = {0, -29, 16}, inBig4[] = {-15, -47.5f, 0};  // by its sticks
    constexpr Vec2 leaning[] = {{-12, -6}, {-1.7f, -5.2f}, {-8, -6.7f}, {7, -6}};
    // The index is the number of sticks: with one, the iron hangs at -29 in Big1 but at -47.5 in
    // Big4.
    if (slot < Small1) return {{0, (slot == Big4 ? inBig4 : onShelf)[_halfStickIron]}};
    if (_halfStickIron == 0) return {{-2, -32}, {0.6f, 0.6f}};
    // In Small4 the negative x scale mirrors the leaning iron; in the other small slots it keeps
    // its side.
    if (_halfStickIron == 1) return {leaning[slot - Small1], {slot == Small4 ? -0.8f : 0.8f, 0.8f}, -50};
    return {};
  }

  void UsePliers() {
    if (!DropOn(pliersRect)) return;
    Work("qianzi", 0.667f);
    Place(pliersRect, {14, -115});
    After(0.667f, &ActionSpecial4::UsePliersEnd);
  }

  void UsePliersEnd() {
    // From now on TargetSlot offers Big4 instead of Small3 and Small4. The stick itself can be
    // taken 0.667 s later, when the cut has played.
    isDividerCut = true;
    PlaySound("rope-cut");
    stickSpine->Play("tz4_gunduan");
    After(0.667f, [this] {
      stickSpine->node.SetActive(false);
      stick->SetActive(true);
    });
  }

  // -- The shelf and the lamp
  void SlideShelf() {
    // Big4 and the small slots are not asked, so what stands there does not hold the shelf. A
    // blocked try just wobbles and leaves the step open.
    if (!IsFree(Big1) || !IsFree(Big2) || !IsFree(Big3)) {
      shelfSpine->Play("2_huang");
      return;
    }
    Done();
    // This locks the slots at once, so nothing can be put down during the slide. _shelfConnected
    // follows 1.1 s later, when the shelf can conduct.
    _shelfMoved = true;
    PlaySound("door");
    shelfSpine->Play("3_yidong");
    After(1.1f, [this] {
      _shelfConnected = true;
      HandlePeople0Logic();
    });
  }

  void UseStick() {
    // The fan is tried first and finishes UseStick2, not UseStick. Lamp and fan set their flags at
    // the drop, so a second drop on the same one is refused while the first still plays.
    if (_hadElectric && !_fanUsed && LiesOn(fanRect)) return JamFan();
    if (!DropOn(lightRect, _hadElectric && !_lightUsed)) return;
    _lightUsed = true;
    lampOutline->SetActive(false);
    Work("tz4_gzdaren", 0.333f);
    Place(lightRect, {187, -13});
    After(0.333f, &ActionSpecial4::UseStickEnd);
  }

  void UseStickEnd() {
    lightSpine->Play("smash");
    Effect::Show("FX/Shards", lightRect);
    peoples[0]->LookUp();
    After(0.5f, [this] {
      _lightBroken = true;
      HandlePeople0Logic();
    });
  }

  void HandlePeople0Logic() {
    electricGo2->SetActive(_lightBroken);
    // This runs when the lamp breaks and when the shelf arrives; whichever comes second finds both
    // flags set. A broken lamp alone shows just electricGo2.
    if (!_lightBroken || !_shelfConnected) return;
    electricGo->SetActive(true);
    peoples[0]->Die(AnimationType::Death_electr);
  }

  // -- The fan
  void JamFan() {
    _fanUsed = true;
    Done(Step::UseStick2);
    PlaySound("crash");
    fanSpine->Play("tz4_charu");
    fanSpine->Queue("spin", true);
    peoples[1]->PlayFace(FaceType::wenhao);
    After(1.8f, &ActionSpecial4::People1Fallen);
  }

  void People1Fallen() {
    PlaySound("whoosh");
    // The dancer dies when her flight ends, but the judge follows a clock of his own: the chair's
    // clip starts at 0.1 s and he dies at 0.8 s, wherever she is by then.
    peoples[1]->InitMove(movePoints[0]->Position(), 60, "flying", "", {this, &ActionSpecial4::People1Death});
    After(0.1f, [this] { electricChairSpine->Play("tz4_fei"); });
    After(0.8f, &ActionSpecial4::People2Death);
  }

  void People1Death() {
    PlaySound("bell");
    peoples[1]->SetScaleX(false);  // so she comes to lie beside the judge, not on him
    peoples[1]->Die();
    peoples[1]->Fall();
  }

  void People2Death() {
    PlaySound("electric");
    peoples[2]->Die(AnimationType::Death_electr);
    After(1, [this] { electricChairSpine->Play("tz4_fei_jieshu"); });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the bather, the dancer, the judge
  std::vector<Ref<Node>> movePoints = Scene("movePoints");
  Ref<Skeleton> coverSpine = Scene("coverSpine"), electricSwitchSpine = Scene("electricSwitchSpine");
  Ref<Node> slideElectricSwitchTouch = Scene("slideElectricSwitchTouch");
  Ref<Skeleton> lightSpine = Scene("lightSpine"), fanSpine = Scene("fanSpine");
  Ref<Skeleton> electricChairSpine = Scene("electricChairSpine"), chestSpine = Scene("chestSpine");
  Ref<Skeleton> shelfSpine = Scene("shelfSpine"), stickSpine = Scene("stickSpine");
  Ref<Node> chestParent = Scene("chestParent"), stick = Scene("stick"), lampOutline = Scene("lampOutline");
  Ref<Node> pliersRect = Scene("pliersRect"), fanRect = Scene("fanRect"), lightRect = Scene("lightRect");
  Ref<Node> coinPotItemRect = Scene("coinPotItemRect"), ironItemRect = Scene("ironItemRect");
  Ref<Node> swordItemRect = Scene("swordItemRect");
  std::vector<Ref<Node>> smallSlotRectList = Scene("smallSlotRectList");
  std::vector<Ref<Node>> bigSlotRectList = Scene("bigSlotRectList");
  Ref<Node> freeHome = Scene("freeHome");  // where a hint takes pig or iron
  Ref<Node> electricGo = Scene("electricGo"), electricGo2 = Scene("electricGo2");
  Ref<Node> coilArcs = Scene("coilArcs");

  int _halfStickIron = 0;
  bool _chestOpened = false, isDividerCut = false, _shelfMoved = false, _shelfConnected = false;
  bool _hadElectric = false, _fanUsed = false, _lightUsed = false, _lightBroken = false;
};
COMPONENT(ActionSpecial4);
