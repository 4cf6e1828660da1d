/*
 * Runs a farmyard puzzle as chains of timers and arrival callbacks that the player's drops and
 * taps set off. The bone sends the dog away and, through the cat, the bird to the ridge; a tap
 * there lets the bird fetch the fish, and the stone shakes it loose. A drop on the cat's bowl
 * starts the fire and the guitarist's flight from point to point. The chains meet in flags: the
 * fork needs _dogLeave, the stone needs _hadFish, and the guitarist's death needs
 * _grassForkInstalled.
 */
#include "levelkit/level.h"

/// The dog leaves for a bone, the cat chases the bird, the bird catches a fish, and the cat, after the fish,
/// upsets the lantern in the hayloft. The guitarist jumps clear into the grass, where a pitchfork should be.
class Action55 : public ActionModel {
 public:
  // The numbers are not the order of play: ClickCheese is 4, yet HoldsHint keeps it back until
  // UseStone, which is 11, has led to isFishLoose.
  STEPS(SlideWindmill = 1, ClickBone, UseBone, ClickCheese, ClickGrassFork, UseGrassFork, UseCheese,
        ClickBird, ClickBird2, GetStone, UseStone, ClickSkeleton = 50)
  Action55() {
    On(Step::SlideWindmill, [this] { windmillRect->Turn(); });
    On(Step::ClickSkeleton, [this] { ActionBase::DoStep(FirstBone + 1); });
    On(Step::UseBone, &Action55::UseBone, MayFail);
    On(Step::UseGrassFork, &Action55::UseGrassFork, MayFail);
    On(Step::ClickBird, &Action55::ClickBird);
    On(Step::ClickBird2, &Action55::ClickBird2);
    On(Step::UseStone, &Action55::UseStone, MayFail);
    On(Step::UseCheese, &Action55::UseCheese, MayFail);
  }

  // The mill keeps no finished state of its own. The answer follows the sails as they stand now,
  // so it turns false again when a further turn brings one over the bone.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::SlideWindmill) return !IsBoneBehindSail();
    return ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    return (step == Step::ClickBird2 && !isBirdOnRidge) || (step == Step::UseStone && !_hadFish) ||
           (step == Step::ClickCheese && !isFishLoose);
  }

  // Does nothing until the fork is in place; a guitarist who lands before that is left to
  // UseGrassFork.
  void TriggerPlayer(Collider&, Node&) {
    if (_grassForkInstalled) Spear();
  }

  void TriggerPlayer2(Collider&, Node&) {
    if (!std::exchange(_colliderPlayerOnce, true)) grassSpine->Play("open");
  }

 private:
  // -- The windmill
  bool IsBoneBehindSail() const {
    return std::ranges::any_of(
        windmillTouches, [this](const Ref<Image>& sail) { return sail->Covers(boneTrans->Position()); });
  }

  // -- The dog and the cat
  void UseBone() {
    if (!DropOn(dogBowlRect)) return;
    Place(boneParent);
    dogSpine->Play("run");
    // Set at the start of the run, not in DogRunEnd, so the fork need not wait out these 1.333
    // seconds.
    _dogLeave = true;
    After(1.333f, &Action55::DogRunEnd);
  }

  void DogRunEnd() {
    dogSpine->Play("idle2", true);
    catSpine->Play("move4");
    After(0.6f, [this] { leftGrassSpine->Play("open"); });
    After(1.5f, [this] {
      BirdFlyHouseLeft();
      catSpine->Play("idle5", true);
    });
  }

  void UseGrassFork() {
    constexpr float reach = 120;
    if (!DropOn(grassForkRect, _dogLeave)) return;
    Place(grassForkParent);
    forkGap->SetActive(false);
    _grassForkInstalled = true;
    // The guitarist may have reached the grass first, when TriggerPlayer had no fork to act on, so
    // his distance is tested once here.
    if (guitarist->IsNear(movePoints[InGrass], reach)) Spear();
  }

  void Spear() {
    // Both TriggerPlayer and UseGrassFork can lead here; the later of the two must not kill him
    // again.
    if (guitarist->isDeath) return;
    guitarist->Die();
    guitarist->Fall();
  }

  // -- The bird
  enum BirdPoint { Perch, Loop1, Loop2, Loop3, BesideBarn, Ridge, Pond, Eaves };

  /// Through all these points; it sits down at the last.
  void Fly(std::vector<BirdPoint> way, float speed, std::function<void()> arrived) {
    // Takes the list by value, one hop per call, and needs at least one point. {Loop1, Loop2,
    // Loop3, Perch} gives three hops that go on in "fly", then a fourth that ends in "animation"
    // and calls arrived.
    const Vec3 next = birdPoints[way.front()]->Position();
    way.erase(way.begin());
    // Touch goes off at each hop and is not restored here, so a flight that should leave the bird
    // tappable has to do that in arrived.
    SetTouchable(birdTouch, false);
    if (way.empty()) return bird->Init(next, speed, "fly", "animation", {this, std::move(arrived)});
    bird->Init(next, speed, "fly", "fly", {this, [=, this] { Fly(way, speed, arrived); }});
  }

  void ClickBird() {
    PlaySound("whoosh");
    Fly({Loop1, Loop2, Loop3, Perch}, 30, [this] { SetTouchable(birdTouch, true); });
  }

  void BirdFlyHouseLeft() {
    PlaySound("whoosh");
    Fly({BesideBarn, Ridge}, 40, [this] {
      isBirdOnRidge = true;
      birdTouch->Get<InputItem>()->Become(TouchType::Click, Step::ClickBird2);
      SetTouchable(birdTouch, true);
    });
  }

  void ClickBird2() {
    Fly({Pond}, 50, [this] {
      Effect::Show("FX/Splash", birdPoints[Pond], 0.5f);
      fishGo->SetActive(true);
      Fly({Eaves}, 50, [this] {
        _hadFish = true;
        bird->node.SetScale({1, 1});  // looks back, so that the fish hangs clear of the loft
      });
    });
  }

  void UseStone() {
    if (!DropOn(birdTouch, _hadFish)) return;
    PlaySound("whoosh");
    stoneSpine->Play("attack");
    After(0.5f, &Action55::StoneHurtBird);
  }

  void StoneHurtBird() {
    PlaySound("spring");
    isFishLoose = true;
    // Moved to the level's own node before the bird takes off, so that the flight cannot carry the
    // fish along.
    fishGo->SetParent(node);
    ReleaseAll(fishGo);
    SetTouchable(fishGo, true);
    Fly({Pond}, 60, [] {});
  }

  // -- The fire
  enum MovePoint { LoftEdge, InGrass, PastDog, Exit };

  void UseCheese() {
    if (!DropOn(catBowlRect)) return;
    if (!_grassForkInstalled) Decide();  // no hint is quick enough now
    Place(cheeseParent);
    catSpine->Play("move5");
    // From here 1.5 + 0.733 + 0.7 seconds pass, 2.933 in sum, before the guitarist starts to run.
    After(1.5f, &Action55::LightFallen);
  }

  void LightFallen() {
    lightSpine->Play("daodi");
    After(0.733f, &Action55::LightFire);
  }

  void LightFire() {
    PlaySound("glass");
    smallFireGo->SetActive(false);
    fireGo->SetActive(true);
    After(0.7f, [this] {
      farmer->Die();
      guitarist->Flee(movePoints[LoftEdge], 1, 12, {this, &Action55::JumpDown});
    });
  }

  void JumpDown() { guitarist->Flee(movePoints[InGrass], 0, 30, {this, &Action55::RunOn}); }
  void RunOn() { guitarist->Flee(movePoints[PastDog], 0, 12, {this, &Action55::JumpOut}); }
  void JumpOut() { guitarist->Flee(movePoints[Exit], 0, 30); }

  Ref<People> farmer = Scene("farmer"), guitarist = Scene("guitarist");
  // Indexed by MovePoint and BirdPoint, so the scene's lists must keep the order of those enums.
  std::vector<Ref<Node>> movePoints = Scene("movePoints"), birdPoints = Scene("birdPoints");
  Ref<Dial> windmillRect = Scene("windmillRect");
  std::vector<Ref<Image>> windmillTouches = Scene("windmillTouches");
  Ref<Node> boneTrans = Scene("boneTrans"), dogBowlRect = Scene("dogBowlRect"),
            boneParent = Scene("boneParent");
  Ref<Node> grassForkRect = Scene("grassForkRect"), grassForkParent = Scene("grassForkParent");
  Ref<Node> catBowlRect = Scene("catBowlRect"), cheeseParent = Scene("cheeseParent");
  Ref<Node> forkGap = Scene("forkGap"), smallFireGo = Scene("smallFireGo"), fireGo = Scene("fireGo");
  Ref<Skeleton> dogSpine = Scene("dogSpine"), catSpine = Scene("catSpine"), lightSpine = Scene("lightSpine");
  Ref<Skeleton> grassSpine = Scene("grassSpine"), leftGrassSpine = Scene("leftGrassSpine");
  Ref<Skeleton> stoneSpine = Scene("stoneSpine");
  Ref<Move> bird = Scene("bird");
  Ref<Node> birdTouch = Scene("birdTouch"), fishGo = Scene("fishGo");
  bool _dogLeave = false, _grassForkInstalled = false, _colliderPlayerOnce = false;
  bool isBirdOnRidge = false, _hadFish = false, isFishLoose = false;
};
COMPONENT(Action55)
    .Offers("TriggerPlayer", &Action55::TriggerPlayer)
    .Offers("TriggerPlayer2", &Action55::TriggerPlayer2);
