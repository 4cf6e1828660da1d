/*
 * Runs a chain of drag and tap puzzles in which a finished stage unlocks the next through a flag
 * or a node that is shown or made touchable. The skulls open the door to the shovel, which then
 * alternates between digging and filling the pot, and also lifts the flower that the full pot will
 * take. The hide left by the flower's victim starts the hunter's repeated stabs, and those read
 * the wheel's flag to choose between a hit on the skeleton and the fatal throw.
 */
#include "levelkit/level.h"

/// The height of a skull on the temple wall.
NAMED_ENUM(SkullPos, High, Mid, Low)

/// A corpse flower, potted in good soil, eats its gardener and leaves his cow hide. A hunter takes a skeleton
/// in that hide for game, stabs through it into the mill wheel, and is flung at a photographer's lookout.
class ActionSpecial3 : public ActionModel {
 public:
  // The constructor and IsPreHelpFinish reach a skull by adding 0 to 2 to Skull1 or Skull1Down, so
  // these triples must stay consecutive. Passes needs UseShovel2 and what follows it to stay at
  // the end.
  STEPS(Skeleton = 1, Skull1, Skull2, Skull3, GetShovel, UseShovel, GetShovelFull, UseShovelFull,
        GetCorpseFlower, UseCorpseFlower, GetCowhide, UseCowhide, WheelSwich, UseShovel2, Skull1Down,
        Skull2Down, Skull3Down)
  ActionSpecial3() {
    for (int skull = 0; skull < 3; ++skull)
      On(
          int(Step::Skull1) + skull, [this, skull] { DragSkull(skull); }, MayFail);
    On(Step::GetShovel, &ActionSpecial3::GetShovel);
    On(Step::UseShovel, &ActionSpecial3::UseShovel, MayFail);
    On(Step::UseShovelFull, &ActionSpecial3::UseShovelFull, MayFail);
    On(Step::UseCorpseFlower, &ActionSpecial3::UseCorpseFlower, MayFail);
    On(Step::UseCowhide, &ActionSpecial3::UseCowHide, MayFail);
    On(Step::WheelSwich, &ActionSpecial3::ClickWheelSwich);
  }

  bool IsPreHelpFinish(int step) override {
    if (const int skull = step - int(Step::Skull1); skull >= 0 && skull < 3)
      return m_SkullPos[skull] == targets[skull];
    // With the target at Mid (1) and the skull at Low (2), Skull1Down counts as finished while
    // Skull1 stays open.
    if (const int skull = step - int(Step::Skull1Down); skull >= 0 && skull < 3)
      return m_SkullPos[skull] > targets[skull];
    // Only an empty shovel digs, however full the pot is.
    if (step == Step::UseShovelFull) return isHaveShovel || (IsPotReady() && isTakeOffCorpseFlower);
    // UseShovel2 stands for digging and UseShovelFull for pouring. SwapShovel flips isHaveShovel,
    // so the two hints take turns until two loads are in the pot.
    if (step == Step::UseShovel2) return !isHaveShovel || IsPotReady();
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    return (step == Step::GetShovel && !isDoorOpen) ||
           (step == Step::GetCowhide && !peoples[Gardener]->isDeath);
  }

 private:
  enum { Gardener, Hunter, Photographer };

  /// The hints from UseShovel2 on lead to steps that no touch carries.
  bool Passes(int step, int hinted) const override {
    return step == hinted || hinted >= int(Step::UseShovel2);
  }

  // -- The skulls
  void DragSkull(int skull) {
    if (isSkullRight) return;
    // Down adds 1, Up subtracts 1, and other input moves nothing. From Mid, a Down gives from 1
    // and to 2, hence the clip 2to3; from Low it would give 3 and is refused.
    const int from = int(m_SkullPos[skull]);
    const int to = from + (m_InputType == InputType::Down) - (m_InputType == InputType::Up);
    if (to != from && to >= int(SkullPos::High) && to <= int(SkullPos::Low)) {
      PlaySound("wheel-tick");
      skulls[skull]->Play(Join(from + 1, "to", to + 1));
      m_SkullPos[skull] = SkullPos(to);
    }
    // A drag restarts the wait, even one that moved nothing. The lock is thus tested 0.83 s after
    // the last drag, and a skull that just passes through its target does not open the door.
    Cancel(&ActionSpecial3::CheckSkullPos);
    After(0.83f, &ActionSpecial3::CheckSkullPos);
    if (m_SkullPos[skull] == targets[skull]) Done();
  }

  void CheckSkullPos() {
    // Once this is true, DragSkull ignores input. Vectors of different length are never equal, so
    // targets needs exactly three entries.
    isSkullRight = m_SkullPos == targets;
    if (!isSkullRight) return;
    PlaySound("unlock");
    darkDoor->Play("action");
    After(1, [this] {
      isDoorOpen = true;
      SetTouchable(shovel, true);
    });
  }

  // -- The shovel
  void GetShovel() {
    isHaveShovel = true;
    GetItem();
  }

  void UseShovel() {
    if (LiesOn(flowerRect)) {
      Done(Step::UseShovel2);
      Shovel("action1", flowerRect, {70, -20});
      After(1.5f, &ActionSpecial3::ShovelFull);
    } else if (DropOn(corpseFlowerRect, !isTakeOffCorpseFlower)) {
      Shovel("action3", corpseFlowerRect, {80, -10});
      After(1.2f, &ActionSpecial3::TakeOffCorpseFlower);
    }
  }

  /// The shovel under the finger sets to work at a place.
  void Shovel(std::string_view clip, Ref<Node> target, Vec2 at) {
    // This stays set while the tool is at work. SwapShovel or TakeOffCorpseFlower clears it, so a
    // caller has to schedule one of them.
    Hints().isHelpWaitTime = true;
    SoundAfter(0.4f, "drop-back");
    shovelObj = Place(target, at);
    shovelObj->Get<Skeleton>()->Play(clip);
  }

  /// It comes back as another tool.
  void SwapShovel(Ref<Node> next) {
    Hints().isHelpWaitTime = false;
    isHaveShovel = next == shovelItem;
    UseUp(shovelObj);
    GiveItem(next);
  }

  void ShovelFull() { SwapShovel(shovelFullItem); }

  void TakeOffCorpseFlower() {
    Hints().isHelpWaitTime = false;
    isTakeOffCorpseFlower = true;
    // The same empty shovel goes back, so isHaveShovel stays true and no swap is needed.
    PutBack(shovelObj);
    corpseFlowerEvent->SetActive(false);
    GiveItem(corpseFlowerItem);
  }

  void UseShovelFull() {
    if (!DropOn(potRect)) return;
    Shovel("action2", potRect, {50, 110});
    // potTimes still holds the count before this load: 0 plays 0to1, 1 plays 1to2. A third load
    // changes nothing in the pot but still brings the empty shovel back, so the player is not
    // stuck with a full one.
    if (!IsPotReady()) pot->Play(potTimes == 0 ? "0to1" : "1to2");
    ++potTimes;
    digMark->SetActive(!IsPotReady());
    After(1, [this] { SwapShovel(shovelItem); });
  }

  bool IsPotReady() const { return potTimes > 1; }

  // -- The corpse flower
  void UseCorpseFlower() {
    if (!DropOn(potRect, IsPotReady())) return;
    PlaySound("spring");
    plantOutline->SetActive(false);
    corpseFlowerUp->node.SetActive(true);
    corpseFlowerUp->Play("tz3_eat2_2");
    After(0.3f, [this] { peoples[Gardener]->Play(AnimationType::LookUp); });
    After(1, &ActionSpecial3::PeopleEated);
  }

  void PeopleEated() {
    peoples[Gardener]->Death();
    peoples[Gardener]->node.SetActive(false);
    Cowhide->SetActive(true);
  }

  // -- The hunt
  void UseCowHide() {
    if (!DropOn(cowHideRect)) return;
    hideOutline->SetActive(false);
    wornHide->SetActive(true);
    peoples[Hunter]->PlayFace(FaceType::tanhao);
    // The hunter stabs again and again until PeopleDownHit finds the wheel running, so the hide
    // and the switch may be used in either order.
    Every(0.1f, 2, &ActionSpecial3::PeopleDownHit);
  }

  void ClickWheelSwich() {
    isWheelOpen = true;
    PlaySound("switch");
    PlaySound("splash");
    wheel->Play("action1", true);
    wheelSwich->Play("guan");
  }

  void PeopleDownHit() {
    if (!isWheelOpen) {
      peoples[Hunter]->Play(AnimationType::Attack);
      After(0.4f, &ActionSpecial3::HitSkeletonHuman);
      return;
    }
    // The repeat has to end here, or the throw would start over at the timer's next turn. The
    // photographer falls at 1.05 s, before the hunter's own death at 1.5 s.
    Cancel(&ActionSpecial3::PeopleDownHit);
    peoples[Hunter]->SetScaleX(false);
    peoples[Hunter]->Play(AnimationType::Death_Attack);
    SoundAfter(0.25f, "spring");
    SoundAfter(0.7f, "whoosh");
    After(1.05f, &ActionSpecial3::People2Die);
    After(1.5f, [this] { peoples[Hunter]->Death(); });
  }

  void HitSkeletonHuman() {
    PlaySound("card-flip");
    skeletonHuman->Play("crash");
  }

  void People2Die() {
    lookout->Play("collapse");
    Effect::Show("FX/Rubble", lookout->node);
    peoples[Photographer]->SetScaleX(false);  // so that she does not come to lie on the hunter
    peoples[Photographer]->Fall();
    peoples[Photographer]->Die();
  }

  // Indexed by Gardener, Hunter and Photographer, so the scene must list them in that order.
  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Skeleton>> skulls = Scene("skulls");
  std::vector<SkullPos> targets = Scene("targets");
  Ref<Skeleton> darkDoor = Scene("darkDoor"), pot = Scene("pot"), corpseFlowerUp = Scene("corpseFlowerUp");
  Ref<Node> shovel = Scene("shovel");                                                    // behind the door
  Ref<Node> shovelFullItem = Scene("shovelFullItem"), shovelItem = Scene("shovelItem");  // fly into the bar
  Ref<Node> flowerRect = Scene("flowerRect"), corpseFlowerRect = Scene("corpseFlowerRect");
  Ref<Node> corpseFlowerEvent = Scene("corpseFlowerEvent"), corpseFlowerItem = Scene("corpseFlowerItem");
  Ref<Node> digMark = Scene("digMark");  // on the heap, until the pot is full
  Ref<Node> potRect = Scene("potRect"), plantOutline = Scene("plantOutline");
  Ref<Node> Cowhide = Scene("Cowhide"), cowHideRect = Scene("cowHideRect");
  Ref<Node> hideOutline = Scene("hideOutline"), wornHide = Scene("wornHide");
  Ref<Skeleton> skeletonHuman = Scene("skeletonHuman"), lookout = Scene("lookout");
  Ref<Skeleton> wheel = Scene("wheel"), wheelSwich = Scene("wheelSwich");

  std::vector<SkullPos> m_SkullPos = std::vector(3, SkullPos::Mid);
  Ref<Node> shovelObj;  // at work
  int potTimes = 0;
  bool isSkullRight = false, isDoorOpen = false, isHaveShovel = false, isTakeOffCorpseFlower = false;
  bool isWheelOpen = false;
};
COMPONENT(ActionSpecial3);
