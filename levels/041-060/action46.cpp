/*
 * Runs the cold-store puzzle as step handlers, bound in the constructor, that meet in a few shared
 * flags. The rod moves the rail of fish, the rail decides which of them the knife can reach, and
 * cutting the right one brings out the key. The door must be shut before the key or the chain
 * takes effect. DragTemp then reads isLock: a chained door leads to Freeze, an unchained one to
 * Escape. Freeze reads the flag again, because a fleeing man can tear the chain off in between.
 */
#include "levelkit/level.h"

/// Three men haggle over fish in a cold store. Turn the cold up, and they leave, unless the door is chained;
/// the chain hangs behind a locked grille, and a fish has swallowed the key.
class Action46 : public ActionModel {
 public:
  STEPS(GetKnife = 1, UseKnife, GetChain, UseChain, pullRod, Door, temDrag, GetKey, UseKey)
  Action46() {
    On(Step::UseKnife, &Action46::UseKnife, MayFail);
    On(Step::pullRod, &Action46::DragPullRod, MayFail);
    On(Step::Door, &Action46::ClickDoor);
    On(Step::UseKey, &Action46::UseKey, MayFail);
    On(Step::UseChain, &Action46::UseChain, MayFail);
    On(Step::temDrag, &Action46::DragTemp);
  }

  bool IsPreHelpFinish(int step) override {
    // The rod serves two purposes, so its goal depends on the hinted step: RR when that is
    // GetChain, Left otherwise.
    if (step == Step::pullRod) return pullrodType == (Hints().tdHelp->Step == Step::GetChain ? RR : Left);
    return ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    // Covers the 1.1 seconds between the cut and ShowCatch, when there is no key to pick up yet.
    if (step == Step::GetKey) return fishCutState[keyFish] && !catches[0]->IsActive();
    return step == Step::UseKnife && fishTopMove->IsPlaying();
  }

 private:
  enum PullrodType { Left, Mid, Right, RR };

  // -- The rail and the fish
  void DragPullRod() {
    // Both tables are indexed by where the rod stands. toLeft is shifted by one because no move to
    // the left starts at Left: from Mid (1) it plays toLeft[0], from RR (3) toLeft[2].
    constexpr const char* toRight[] = {"aniLM", "aniMR", "aniR_RR"};
    constexpr const char* toLeft[] = {"aniML", "aniRM", "aniRR_R"};
    constexpr int leftHint = 46100, rightHint = 46101;
    const bool isRight = m_InputType == InputType::Right;
    // At either end the rod plays its refusal and stays put, which also keeps the indices below
    // within three entries.
    if (pullrodType == (isRight ? RR : Left)) return pullrod->Play(isRight ? "idle_R_f" : "idle_L_f");

    PlaySound("switch");
    fishTopMove->CrossFade(isRight ? toRight[pullrodType] : toLeft[pullrodType - 1]);
    pullrodType = PullrodType(pullrodType + (isRight ? 1 : -1));
    pullrod->Play(isRight ? "idle_R" : "idle_L");
    // Done is called only under one of these two hints, and only at the end which that hint asks
    // for.
    const int hint = Hints().isHelping ? Hints().tdHelp->Id : 0;
    if ((hint == leftHint && pullrodType == Left) || (hint == rightHint && pullrodType == RR)) Done();
  }

  void UseKnife() {
    // The first fish that is uncut, under the knife and within reach is taken, so one stroke cuts
    // one fish.
    for (size_t i = 0; i < fish.size(); ++i)
      if (!fishCutState[i] && LiesOn(fish[i]->node) && Gutil::IsRectTransformOverlap(fish[i]->node, reach))
        return Cut(i);
  }

  void Cut(size_t i) {
    if (i == keyFish) Done();
    fishCutState[i] = true;
    PlaySound("rope-cut");
    fish[i]->Play("Cut");
    knifeItem = Place(fish[i]->node, {0, -164});
    knifeItem->Get<Skeleton>()->Play("Cut");
    After(2, [this] { PutBack(std::exchange(knifeItem, none)); });
    // Fish 3 and 4 map to catches[0] and catches[1]. For fish 1 the unsigned subtraction in
    // ShowCatch would wrap round.
    if (i >= keyFish) After(1.1f, [this, i] { ShowCatch(i); });
  }

  void ShowCatch(size_t i) {
    catches[i - keyFish]->SetActive(true);
    if (i == keyFish) keyMark->SetActive(false);
  }

  // -- The door
  void ClickDoor() {
    isDoorOpen = false;
    PlaySound("door");
    door->Play("turn off jz");
    chainOutline->SetActive(true);
    for (const Ref<People>& person : peoples | std::views::drop(1)) person->PlayFace(FaceType::wenhao);
  }

  void UseKey() {
    if (!DropOn(lockEvent, !isDoorOpen)) return;
    PlaySound("unlock");
    lockSpine->Play("open");
    grille->SetActive(false);
  }

  void UseChain() {
    if (!DropOn(doorRect, !isDoorOpen)) return;
    isLock = true;
    chainOutline->SetActive(false);
    chainLock->SetActive(true);
  }

  /// Those who flee throw it open, and tear off a chain that came too late.
  void ForceDoor() {
    // Each man calls this on reaching the door, and the timer in DragTemp may do so too; only the
    // first call finds it shut.
    if (std::exchange(isDoorOpen, true)) return;
    PlaySound(std::exchange(isLock, false) ? "crash" : "door");
    chainOutline->SetActive(false);
    chainLock->SetActive(false);
    door->Play("open");
  }

  // -- The cold
  void DragTemp() {
    Decide();
    if (!effectWind->IsActive()) TurnUpCold();
    if (isLock) {
      SetTouchable(temBtn, false);  // or they would freeze anew
      After(1, &Action46::Freeze);
      return;
    }
    for (const Ref<People>& person : peoples) {
      // The cold can be turned up again while they are already running, so the earlier move is
      // stopped first.
      person->Stop();
      person->MoveOut(moveDoorPos, {this, [this, person] { Escape(person); }}, "run2", "idle");
    }
    // The door gives way after two seconds even if nobody has reached it. A chain put on meanwhile
    // holds until the first man arrives.
    After(2, [this] {
      if (!isLock) ForceDoor();
    });
  }

  void TurnUpCold() {
    temArray->Play("aniTemArrayUp");
    temBtn->Play("aniTemDown");
    wind->Play("idle2", true);
    effectWind->SetActive(true);
    for (size_t i = keyFish; i < fish.size(); ++i) fish[i]->Play(fishCutState[i] ? "Freeze2" : "Freeze");
  }

  void Escape(Ref<People> person) {
    ForceDoor();
    person->node.SetParent(outside);
    person->Flee(farAway, 0, 20, {});
    if (++escaped == peoples.size()) door->Play("turn off jz");
    Failed();
  }

  void Freeze() {
    // A man who set off on an earlier drag may have broken the chain during the last second; then
    // nobody freezes.
    if (!isLock) return;
    PlaySound("glass");
    for (const Ref<People>& person : peoples) {
      person->EndFlight();
      person->Stop();
      person->Play(AnimationType::Frozen);
    }
    After(1, [this] {
      for (const Ref<People>& person : peoples) person->Death();
    });
  }

  /// This fish and the next hang nearest to the blower, and each has swallowed one of the `catches`.
  static constexpr size_t keyFish = 3;
  std::vector<Ref<Skeleton>> fish = Scene("fish");
  std::vector<Ref<Node>> catches = Scene("catches");
  Ref<Node> keyMark = Scene("keyMark");
  Ref<Node> reach = Scene("reach");  // where no wire covers the rail
  Ref<ClipPlayer> fishTopMove = Scene("fishTopMove");
  Ref<Skeleton> pullrod = Scene("pullrod");
  Ref<ClipPlayer> temArray = Scene("temArray"), temBtn = Scene("temBtn");
  Ref<Skeleton> wind = Scene("wind");
  Ref<Node> effectWind = Scene("effectWind");
  Ref<Skeleton> door = Scene("door"), lockSpine = Scene("lockSpine");
  Ref<Node> doorRect = Scene("doorRect"), chainLock = Scene("chainLock"), lockEvent = Scene("lockEvent");
  Ref<Node> chainOutline = Scene("chainOutline");
  Ref<Node> grille = Scene("grille");  // keeps fingers off the chain
  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Node> moveDoorPos = Scene("moveDoorPos"), farAway = Scene("farAway");
  Ref<Node> outside = Scene("outside");  // what is seen through the doorway
  Ref<Node> knifeItem;                   // while it cuts
  PullrodType pullrodType = Mid;
  // Fish 0 and 2 start as cut, so the knife passes over them. There is one flag per fish, so the
  // scene may list five at most.
  std::array<bool, 5> fishCutState{true, false, true, false, false};
  size_t escaped = 0;
  bool isDoorOpen = true, isLock = false;
};
COMPONENT(Action46);
