/*
 * The steps gather two independent facts in either order: a fitted stick and a burst cushion. A
 * tap on the fitted stick decides the level and starts a chain in which each method schedules the
 * next by After: jump, tree, house, the fisherman's jump and his landing. The cushion's flag is
 * read afresh at his jump and at his landing, so bones used during the fall still count.
 */
#include "levelkit/level.h"

/// A lever bends a dead tree towards a fireman, who jumps at it and brings down the hut that it carries. The
/// fisherman in there trusts the cushion below, but his cat has left some sharp bones.
class Action90 : public ActionModel {
 public:
  STEPS(WindowL = 1, WindowM, WindowR, Leaf, GetStick, UseStick, GetFish, UseFish, GetFishSkeleton,
        UseFishSkeleton, FishPole, StickDown)
  Action90() {
    On(Step::WindowM, &Action90::WindowM);
    On(Step::WindowR, [this] { isWindowROpen = true; });
    On(Step::FishPole, &Action90::FishPole, MayFail);
    On(Step::GetFish, &Action90::GetFish);
    On(Step::UseFish, &Action90::UseFish, MayFail);
    On(Step::GetFishSkeleton, &Action90::GetFishSkeleton);
    On(Step::UseFishSkeleton, &Action90::UseFishSkeleton, MayFail);
    On(Step::UseStick, &Action90::UseStick, MayFail);
    On(Step::StickDown, &Action90::StickDown, MayFail);
  }

  // The fish comes 0.3 s after the pole is fully wound and the bones 2.46 s after the cat starts
  // to eat, so their hints wait until there is a thing to take.
  bool HoldsHint(int step) override {
    return (step == Step::GetFish && !fish->IsActive()) ||
           (step == Step::GetFishSkeleton && !fishSkeleton->IsActive());
  }

 private:
  // -- The windows
  void WindowM() {
    isWindowMOpen = true;
    SetTouchable(windowM, false);
    windowM->Play("open");
  }

  void Burst(Skeleton& window) {
    SetTouchable(window.node, false);
    window.Play("burst");
    Effect::Show("FX/Shards", window.node);
  }

  // -- The fish
  void FishPole() {
    // The lock keeps a finished pole from being wound again. Until then the winding becomes a time
    // in the clip, 180 to one unit, so 90 holds it at 0.5.
    if (isFishPoleLock || fishPoleRot->Turn() == 0) return;
    fishPole->HoldAt("2_sx_loop", fishPoleRot->Wound() / 180);
    if (fishPoleRot->Wound() < fishPoleRot->most) return;
    isFishPoleLock = true;
    Done();
    PlaySound("whoosh");
    fishPole->Play("3_shou");
    After(0.3f, [this] { fish->SetActive(true); });
  }

  void GetFish() {
    fishPole->Play("4_shou");
    GetItem();
  }

  void UseFish() {
    // The fish needs an open WindowR and a cat that is still there: PeopeoJumpToFloor switches its
    // node off, after which the bait is refused.
    if (!DropOn(catRect, wish, isWindowROpen && cat->node.IsActive())) return;
    wish->SetActive(false);
    cat->Play("eat_fish");
    After(2.46f, [this] { fishSkeleton->SetActive(true); });
  }

  void GetFishSkeleton() {
    cat->Play("idle", true);
    GetItem();
  }

  void UseFishSkeleton() {
    if (!DropOn(airBagRect)) return;
    PlaySound("steam");
    isAirBagBroken = true;
    airBag->Play("90_broken");
    ReadyStick();
  }

  // -- The fall
  void UseStick() {
    if (!DropOn(stickRect)) return;
    isStickFit = true;
    tree->Play("1_chuan");
    ReadyStick();
  }

  /// Its button tells that it wants a tap, which only loses the level while the cushion is whole.
  void ReadyStick() {
    // Both tools call this, as either may come last. With the stick first, UseStick's call finds
    // the cushion whole and does nothing, and UseFishSkeleton's call queues the clip. After
    // StickDown the level is decided, and a late burst must not put "ready" behind the clips of
    // the falling tree.
    if (isStickFit && isAirBagBroken && !IsDecided()) tree->Queue("ready", true);
  }

  // The delays add up: the fisherman leaves the house at 0.5 + 0.667 + 0.2 + 0.1 = 1.467 s and
  // lands 1 s later.
  void StickDown() {
    if (!isStickFit) return;
    Done();
    Decide();
    PlaySound("door");
    tree->Play("2_la");
    After(0.5f, &Action90::JumpToTree);
  }

  void JumpToTree() {
    fireman->Play(AnimationType::Jump);
    fireman->AniPlay("jumpTree");
    After(0.667f, &Action90::TreeFall);
  }

  void TreeFall() {
    PlaySound("crash");
    tree->Play("4_duan");
    ladder->Play("topple");
    fireman->Fall();
    fireman->Die();
    After(0.2f, &Action90::HouseFall);
  }

  void HouseFall() {
    house->Play("action");
    fishPole->node.Get<ClipPlayer>()->Play("hang");  // straight down from the rod
    After(0.1f, &Action90::PeopeoJumpToFloor);
    After(0.6f, [this] { Effect::Show("FX/Rubble", stickRect); });
  }

  void PeopeoJumpToFloor() {
    cat->node.SetActive(false);
    wish->SetActive(false);
    catMove->node.SetActive(true);
    catMove->Play("jump");
    catMove->node.Get<ClipPlayer>()->Play("catJump");
    if (!isWindowMOpen) Burst(*windowM);
    if (!isWindowROpen) Burst(*windowR);
    // The parent changes before the rotation, since the zero is meant relative to front and not to
    // his old parent.
    fisherman->node.SetParent(front);
    fisherman->node.SetLocalRotation(0);
    fisherman->Play(AnimationType::Jump);
    fisherman->AniPlay(isAirBagBroken ? "jumpDownFailed" : "jumpDown");
    After(1, &Action90::PeopleDropFloor);
  }

  /// The cushion may have burst while he was in the air.
  void PeopleDropFloor() {
    fisherman->AniPlay(isAirBagBroken ? "thud" : "bounce");
    if (isAirBagBroken) {
      Effect::Show("FX/Rubble", airBagRect);
      return fisherman->Die();
    }
    PlaySound("spring");
    airBag->Play("bump_lv1");
    After(0.5f, [this] { fisherman->Flee(outPos, 0); });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");
  // Fields are initialised in the order of their declaration, so peoples must stay above this
  // line. at() throws if the scene lists fewer than two.
  Ref<People> fisherman = peoples.at(0), fireman = peoples.at(1);
  Ref<Node> outPos = Scene("outPos"), front = Scene("front");  // he jumps out in front of the house
  Ref<Skeleton> fishPole = Scene("fishPole"), cat = Scene("cat"), catMove = Scene("catMove");
  Ref<Dial> fishPoleRot = Scene("fishPoleRot");
  Ref<Node> fish = Scene("fish"), fishSkeleton = Scene("fishSkeleton"), wish = Scene("wish");
  Ref<Node> catRect = Scene("catRect"), stickRect = Scene("stickRect"), airBagRect = Scene("airBagRect");
  Ref<Skeleton> tree = Scene("tree"), airBag = Scene("airBag");
  Ref<Skeleton> windowM = Scene("windowM"), windowR = Scene("windowR");
  Ref<ClipPlayer> house = Scene("house"), ladder = Scene("ladder");

  bool isWindowMOpen = false, isWindowROpen = false;
  bool isStickFit = false, isFishPoleLock = false, isAirBagBroken = false;
};
COMPONENT(Action90);
