/*
 * Runs a level around a chest that swaps one tool for another, and the two chains of events those
 * tools set off. ChangeInto takes a tool, notes the product in _hadItem and shows it once the
 * chest has closed and opened again; the Use methods try the chest first and then the tool's other
 * target. One chain needs both the piranhas and the strongman in the water, in either order, so
 * TriggerWater and People0InWater each check for the other side. The other chain goes from the
 * match through the fire to the rope. As tools can be changed back and forth, hints look at the
 * last tool picked up and the last product, not just at finished steps.
 */
#include "levelkit/level.h"

/// A conjurer's chest turns one thing into another: a bear into a rabbit for the hat, the hat's rose into a
/// key, the key into a match. The key leads to piranhas in the pool, into which a jack-in-the-box scares the
/// strongman; the match burns the rope of the machete over the dancer.
class Action64_TestB : public ActionModel {
 public:
  STEPS(GetBear = 1, ClickChest, UseBear, GetRabbit, UseRabbit, GetRose, UseRose, GetKey, UseKey, GetHammer,
        UseHammer, SlideBox, GetMatch, UseMatch, ClickTimerClock, UseKey2, GetBear2, GetRose2, UseMatch2,
        ClickRoll = 30)
  Action64_TestB() {
    // A thing that can be had twice has two steps with one handler, which records what was picked
    // up for IsPreHelpFinish.
    for (const Step step : {Step::GetBear, Step::GetBear2}) On(step, [this] { PickUp(Bear); });
    for (const Step step : {Step::GetRose, Step::GetRose2}) On(step, [this] { PickUp(Rose); });
    On(Step::GetRabbit, [this] { PickUp(Rabbit); });
    On(Step::GetKey, [this] { PickUp(Key); });
    On(Step::GetMatch, [this] { PickUp(Match); });
    On(Step::ClickChest, &Action64_TestB::OpenChest);
    On(Step::UseBear, &Action64_TestB::UseBear, MayFail);
    On(Step::UseRabbit, &Action64_TestB::UseRabbit, MayFail);
    On(Step::UseRose, &Action64_TestB::UseRose, MayFail);
    for (const Step step : {Step::UseKey, Step::UseKey2}) On(step, &Action64_TestB::UseKey, MayFail);
    for (const Step step : {Step::UseMatch, Step::UseMatch2}) On(step, &Action64_TestB::UseMatch, MayFail);
    On(Step::UseHammer, &Action64_TestB::UseHammer, MayFail);
    On(Step::SlideBox, &Action64_TestB::SlideBox, MayFail);
    On(Step::ClickTimerClock, &Action64_TestB::ClickTimerClock);
  }

  void Init() override {
    ActionModel::Init();
    RunClock();
    After(1.5f, [this] { bgSpine2->Play("animation", true); });
  }

  /// Key and match carry one step each, but have two uses with a hint each.
  bool Passes(int step, int hinted) const override {
    // The key always reports UseKey, even when the hint asks for UseKey2 at the box, and a plain
    // comparison would turn it away. While one of these two hints is shown, every step passes, and
    // the handlers choose the target themselves.
    return step == hinted || hinted == Step::UseKey2 || hinted == Step::UseMatch2;
  }

  // A tool can be lost again in the chest, so having done a step once proves nothing. After the
  // bear has become a rabbit, _hadItem is Rabbit and UseBear counts as finished; turn the rabbit
  // back and _hadItem is Bear, so UseBear is open again.
  bool IsPreHelpFinish(int step) override {
    switch (static_cast<Step>(step)) {
      case Step::GetBear:
        return _curItem == Bear;
      case Step::GetRabbit:
        return _curItem == Rabbit;
      case Step::GetRose:
        return _curItem == Rose;
      case Step::GetKey:
        return _curItem == Key;
      case Step::GetMatch:
        return _curItem == Match;
      case Step::UseBear:
        return _hadItem == Rabbit;
      case Step::UseRose:
        return _hadItem == Key;
      case Step::UseKey:
        return _hadItem == Match;
      case Step::UseMatch2:
        return _hadItem == Rose;
      default:
        return ActionModel::IsPreHelpFinish(step);
    }
  }

  // Waits for whatever is on its way: the chest's clips, a tool in the hat, a match at the fire,
  // the rose, or the hammer, which has to appear and finish its drop.
  bool HoldsHint(int step) override {
    return _chestPlaying || _capItem || _matchGo || (step == Step::GetRose2 && !isRoseOut) ||
           (step == Step::GetHammer && (!hammerAnim->node.IsActive() || hammerAnim->IsPlaying()));
  }

  // Called for a fish that reaches the water. The fish must be one of fishMoves, because its place
  // in that list also picks its path in fishStarts and fishEnds.
  void TriggerWater(Collider& fish, Node&) {
    const size_t index = std::ranges::find(fishMoves, fish.node.Get<Move>()) - fishMoves.begin();
    fish.node.Get<Body>()->Hold();
    // Without its collider the fish cannot trigger the water again, so _fishInWater counts it
    // once.
    fish.SetEnabled(false);
    if (_fishInWater++ == 0) Effect::Show("FX/Splash", fish.node);
    // If the strongman is already swimming, the fish goes straight for him; otherwise it patrols
    // until he comes.
    if (_peopleInWater)
      FishEatPeople(index);
    else
      FishMoveLoop(index);
  }

 private:
  // The order is that of itemMaps, which begins with Bear: Key is 4, and 4 - 1 gives entry 3.
  enum ItemType { None, Bear, Rabbit, Rose, Key, Match };

  void PickUp(ItemType item) {
    _curItem = item;
    GetItem();
  }

  // -- The chest
  void OpenChest() {
    PlaySound("chest");
    chestSpine->Play("open");
    // Used for the player's tap and again after each change. _chestPlaying keeps tools out until
    // the lid has finished moving.
    _chestOpened = _chestPlaying = true;
    After(0.667f, [this] { _chestPlaying = false; });
  }

  /// Whether the chest takes the tool under the finger, to make `product` of it.
  bool ChangeInto(ItemType product) {
    // On false nothing has changed, so the caller can go on to try the tool elsewhere.
    if (!_chestOpened || _chestPlaying || !LiesOn(chestRect)) return false;
    // The tool is gone and its product not yet picked up, so no Get step may count as finished.
    _curItem = None;
    _hadItem = product;
    _chestPlaying = true;
    UseUp(Place(itemParent->node), 0.667f);
    itemParent->Play("sink");
    chestSpine->Play("close");
    // Closing takes 0.667 seconds and the opening in ChangeItem as long again, so the chest is
    // busy for about 1.33 seconds in all.
    After(0.667f, &Action64_TestB::ChangeItem);
    return true;
  }

  void ChangeItem() {
    OpenChest();
    After(0.1f, [this] { changeItemEffect->Play(); });
    After(0.3f, [this] { itemMaps[_hadItem - Bear]->SetActive(true); });
  }

  void UseBear() {
    if (ChangeInto(Rabbit)) Done();
  }

  void UseRose() {
    if (ChangeInto(Key)) Done();
  }

  // -- The hat
  void UseRabbit() {
    // Changing the rabbit back is a detour, so it reports no step and is not possible while a hint
    // is leading the player to the hat.
    if (!Hints().isHelping && ChangeInto(Bear)) return;
    if (!DropOn(capRect)) return;
    _capItem = Place(inCapParent->node);
    inCapParent->Play("Action64_ItemInCap");
    capSpine->Play("in");
    After(0.667f, &Action64_TestB::ItemInCap);
  }

  // The rabbit is used up out of sight, between the clip that takes it in and the one that brings
  // the rose out.
  void ItemInCap() {
    UseUp(_capItem);
    PlaySound("spring");
    inCapParent->Play("Action64_ItemOutCap");
    capSpine->Play("out");
    After(0.667f, &Action64_TestB::ItemOutCap);
  }

  void ItemOutCap() {
    // The rose leaves the animated holder before it is released, and can be touched only from now
    // on. isRoseOut also lets the hint for it appear.
    rose->SetParent(outCapParent);
    ReleaseAll(rose);
    SetTouchable(rose, true);
    isRoseOut = true;
  }

  // -- The locked box and the piranhas
  /// The key that opens the box goes back into the bar.
  void UseKey() {
    // The key fits both the chest and the box, and a hint for one shuts out the other. Without a
    // hint both work. Done is told the step by name, since the key itself reports UseKey in either
    // case.
    if (!IsHinted(Step::UseKey2) && ChangeInto(Match)) return Done(Step::UseKey);
    if (_boxOpened || !LiesOn(boxSpine->node) || IsHinted(Step::UseKey)) return;
    Done(Step::UseKey2);
    _boxOpened = true;
    PlaySound("unlock");
    boxSpine->Play("animation");
    After(1, [this] {
      hammerAnim->node.SetActive(true);
      hammerAnim->Play("Action64_HammerDrop");
    });
  }

  void UseHammer() {
    if (!DropOn(fishBoxSpine->node)) return;
    Work("animation", 1);
    After(1, &Action64_TestB::UseHammerEnd);
  }

  void UseHammerEnd() {
    PlaySound("glass");
    ReleaseAll(bolt);
    fishBoxSpine->Play("animation");
    // The fish drop half a second after the box breaks. From there TriggerWater takes over, fish
    // by fish.
    After(0.5f, [this] {
      for (const Ref<Move>& fish : fishMoves) ReleaseAll(fish->node);
    });
  }

  // Swims to and fro without end: each arrival calls this again with the direction reversed.
  // Giving the Move another goal, as FishEatPeople does, takes the fish off its round.
  void FishMoveLoop(size_t fish, bool isToEnd = true) {
    fishMoves[fish]->Init((isToEnd ? fishEnds : fishStarts)[fish]->Position(), 5, "idol", "idol",
                          {this, [this, fish, isToEnd] { FishMoveLoop(fish, !isToEnd); }});
  }

  // Fish take the bite points in turn and start again at the first when there are more fish than
  // points. Each bite asks for the death one second later.
  void FishEatPeople(size_t fish) {
    fishMoves[fish]->Init(bitePoints[_fishPointIndex]->Position(), 20, "idol", "bite",
                          {this, [this] { After(1, &Action64_TestB::PeopleDeath); }});
    _fishPointIndex = (_fishPointIndex + 1) % bitePoints.size();
  }

  void PeopleDeath() {
    People& strongman = *peoples[0];
    // Several fish bite, but only the first call counts.
    if (strongman.isDeath) return;
    strongman.Death();
    Effect::Show("FX/Blood_Water", strongman.moveRoot);
    strongman.peopleSpine->node.SetActive(false);
    SetTouchable(strongman.moveRoot, false);
    for (size_t fish = 0; fish < fishMoves.size(); ++fish) FishMoveLoop(fish);
  }

  // -- The jack-in-the-box
  void SlideBox() {
    // Each call winds the crank further; the step is reported, and the box springs open, just
    // once.
    if (_scareBoxOpened) return;
    crank->Turn();
    if (crank->Wound() < 345) return;  // no finger comes round to the same spot
    _scareBoxOpened = true;
    Done();
    PlaySound("spring");
    crank->node.Find("arrow")->SetActive(false);
    scareBoxSpine->Play("animation");
    // He runs by way of runPoints 0 and 1, falls in at the first bite point and swims to runPoints
    // 2. Only on arriving there does he count as being in the water.
    After(0.4f, [this] { peoples[0]->Flee(runPoints[0], 1, 12, {this, &Action64_TestB::People0Run2}); });
  }

  void People0Run2() { peoples[0]->Flee(runPoints[1], 0, 12, {this, &Action64_TestB::People0Fall}); }

  void People0Fall() {
    Effect::Show("FX/Splash", bitePoints[0]);
    peoples[0]->InitMove(runPoints[2]->Position(), 5, "swim", "idle_water",
                         {this, &Action64_TestB::People0InWater});
  }

  void People0InWater() {
    _peopleInWater = true;
    peoples[0]->PlayStop();
    peoples[0]->Play(AnimationType::Idle_water, true);
    // With a fish still outside, nobody attacks yet. The next one to fall in finds _peopleInWater
    // set and bites from TriggerWater.
    if (_fishInWater < fishMoves.size()) return;
    for (size_t fish = 0; fish < fishMoves.size(); ++fish) FishEatPeople(fish);
  }

  // -- The fire and the machete
  void UseMatch() {
    // Mind the numbering, which is the reverse of the key's: UseMatch means the fire and UseMatch2
    // the chest, while UseKey means the chest and UseKey2 the box.
    if (!IsHinted(Step::UseMatch) && ChangeInto(Rose)) return Done(Step::UseMatch2);
    if (!LiesOn(fireRect) || IsHinted(Step::UseMatch2)) return;
    Done(Step::UseMatch);
    // The fire does not use up the match. It goes back into the bar after half a second and can
    // still be changed into the rose.
    _matchGo = KeepTool();
    _matchGo->Get<Skeleton>()->Play("huochai_kai");
    After(0.5f, [this] {
      PutBack(_matchGo);
      fireEffectGo->SetActive(true);
    });
    After(1, [this] { smokingEffectGo->SetActive(true); });
    After(3, &Action64_TestB::BurnDown);
  }

  void BurnDown() {
    fireEffectGo->SetActive(false);
    smokingEffectGo->SetActive(false);
    // The fire can be lit again later, but the rope burns through only once.
    if (std::exchange(isRopeBurnt, true)) return;
    PlaySound("rope-cut");
    macheteSpine->Play("diaoluo");
    After(0.3f, [this] { peoples[1]->Die(); });
  }

  // -- The hourglass, which can be turned over when it has run out
  void RunClock() {
    timerClockSpine->Play("motion");
    After(TimerClockLength, [this] { _canClickTimerClock = true; });
  }

  void ClickTimerClock() {
    // Taking the flag back at once makes further taps do nothing until the sand has run out again.
    if (!std::exchange(_canClickTimerClock, false)) return;
    timerClockSpine->Play("click");
    After(1.767f, &Action64_TestB::RunClock);
  }

  static constexpr float TimerClockLength = 10;
  std::vector<Ref<People>> peoples = Scene("peoples");  // the strongman, the dancer
  std::vector<Ref<Node>> bitePoints = Scene("bitePoints"), runPoints = Scene("runPoints");
  Ref<Skeleton> chestSpine = Scene("chestSpine"), capSpine = Scene("capSpine"), boxSpine = Scene("boxSpine");
  Ref<Skeleton> fishBoxSpine = Scene("fishBoxSpine"), scareBoxSpine = Scene("scareBoxSpine");
  Ref<Skeleton> macheteSpine = Scene("macheteSpine"), timerClockSpine = Scene("timerClockSpine");
  Ref<Skeleton> bgSpine2 = Scene("bgSpine2");
  Ref<Node> chestRect = Scene("chestRect"), capRect = Scene("capRect"), fireRect = Scene("fireRect");
  std::vector<Ref<Node>> itemMaps = Scene("itemMaps");  // what the chest makes, from Bear to Match
  Ref<Particles> changeItemEffect = Scene("changeItemEffect");
  Ref<ClipPlayer> itemParent = Scene("itemParent"), inCapParent = Scene("inCapParent"),
                  hammerAnim = Scene("hammerAnim");
  Ref<Node> outCapParent = Scene("outCapParent"), rose = Scene("rose"), bolt = Scene("bolt");
  std::vector<Ref<Move>> fishMoves = Scene("fishMoves");
  std::vector<Ref<Node>> fishStarts = Scene("fishStarts"), fishEnds = Scene("fishEnds");
  Ref<Dial> crank = Scene("crank");
  Ref<Node> fireEffectGo = Scene("fireEffectGo"), smokingEffectGo = Scene("smokingEffectGo");

  ItemType _curItem = Bear;  // last picked up
  ItemType _hadItem = Bear;  // last asked of the chest
  Ref<Node> _capItem, _matchGo;
  size_t _fishInWater = 0, _fishPointIndex = 0;
  bool _chestPlaying = false, _chestOpened = false, isRoseOut = false, _boxOpened = false,
       isRopeBurnt = false;
  bool _scareBoxOpened = false, _peopleInWater = false, _canClickTimerClock = false;
};
// Makes TriggerWater callable by name from outside the class.
COMPONENT(Action64_TestB).Offers("TriggerWater", &Action64_TestB::TriggerWater);

/// The same level under its second name.
class Action64 : public Action64_TestB {};
COMPONENT(Action64);
