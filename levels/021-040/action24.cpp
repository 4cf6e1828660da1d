/*
 * The state of the fire and the place of the nest together decide when the swarm attacks. The well
 * fills the bucket, its water turns the fire from Small to Smoke, and the skin turns Smoke to
 * None. The nest may be set on the chimney before or after that: whichever of Smother and
 * UseHornetNest comes second starts BeeMoveToStove. From there callbacks carry the swarm to the
 * cook and then to the guest.
 */
#include "levelkit/level.h"

/// A kitchen under a village yard. Hornets set on its chimney come down as soon as nothing smokes any more:
/// that takes water from the well and then a skin, which on the open fire only feeds the flames.
class Action24 : public ActionModel {
 public:
  STEPS(GetBucket = 1, UseBucket, GetHornetNest, UseHornetNest, GetRacnskin, UseRacnskin, GetWaterBucket,
        UseWaterBucket, SmallHouse, Well, Cake, Bottle)
  Action24() {
    On(Step::UseBucket, &Action24::UseBucket, MayFail);
    On(Step::Well, &Action24::ClickWell, MayFail);
    On(Step::UseWaterBucket, &Action24::UseWaterBucket, MayFail);
    On(Step::UseRacnskin, &Action24::UseRacnskin, MayFail);
    On(Step::GetHornetNest, &Action24::GetHornetNest);
    On(Step::UseHornetNest, &Action24::UseHornetNest, MayFail);
    On(Step::SmallHouse, [this] {
      bird->node.SetActive(true);
      bird->Init(birdPos->Position(), 10, "fly", "animation", {});
    });
  }

  bool HoldsHint(int step) override {
    // The hints wait out the two delays in which the next step is not yet possible: the bucket
    // coming up, and the water still pouring.
    return (step == Step::Well && IsPending(&Action24::GetWater)) ||
           (step == Step::UseRacnskin && isWaterFalling);
  }

 private:
  // Small burns openly, Smoke has been doused, and None lets the swarm come down.
  enum class FireState { Small, Smoke, None };

  // -- The well

  void UseBucket() {
    if (!DropOn(wellRect)) return;
    isBucketFit = true;
    bucketOutline->SetActive(false);
    waterBucket->node.SetActive(true);
  }
  void ClickWell() {
    constexpr float runsByItself = 1.7f;
    if (!isBucketFit) return;
    // Each call adds one frame's time, so the well advances as long as the calls keep coming and
    // keeps its place between touches. From 0.5 it takes 1.2 s of turning to pass 1.7.
    wellTime += Time::Delta();
    well->HoldAt("motion", wellTime);
    if (wellTime <= runsByItself) return;
    // Without this, a further touch would start the two timers below again.
    SetTouchable(well, false);
    well->Play("motion");
    // Has to follow Play, which sets the current clip; the motion then goes on from where the hand
    // left it.
    well->Current()->start = wellTime;
    After(1, &Action24::ChangeWaterBucket);
    After(3.8f, &Action24::GetWater);
  }
  void ChangeWaterBucket() {
    PlaySound("splash");
    waterBucket->SetSprite(Gutil::GetUISpriteByPath("Texture/mission_24/well4_wet_icon"));
  }
  void GetWater() {
    // The step is named because this runs 3.8 s after the touch, and the bucket can be taken from
    // now on.
    Done(Step::Well);
    SetTouchable(waterBucket, true);
  }

  // -- The stove

  void UseWaterBucket() {
    if (!DropOn(stoveRect)) return;
    const Ref<Node> bucket = Work("aniWaterBucketFall", 3);
    bucket->SetPosition(stovePos->Position());
    Spill(bucket, {-450, 500});
    PlaySound("splash");
    isWaterFalling = true;
    // The state changes at once, but the smoke shows after 1 s and the skin is refused for 3 s, so
    // Smother cannot run before ShowSmoke.
    m_FireState = FireState::Smoke;
    After(1, &Action24::ShowSmoke);
    After(3, [this] { isWaterFalling = false; });
  }
  void ShowSmoke() {
    smokeSpine->Play("yan_2_cu_guodu_xi");
    smokeSpine->Queue("yan_3_xi_xunhuan", true);
    effectSmall->SetActive(false);
    effectSmoke->SetActive(true);
    peoples[1]->PlayFace(FaceType::shengqi);
  }

  void UseRacnskin() {
    if (!DropOn(stoveRect, !isWaterFalling)) return;
    m_FireState == FireState::Small ? FlareUp() : Smother();
  }
  void FlareUp() {
    // The state stays Small here, so the swarm is not called down.
    effectBig->SetActive(true);
    peoples[1]->Die();
    peoples[0]->Flee(moveOutpos1);
  }
  void Smother() {
    m_FireState = FireState::None;
    effectSmoke->SetActive(false);
    rainSkin->SetActive(true);
    smokeSpine->Play("yan_3_xi_xiaoshi");
    // If the nest is not there yet, nothing is started, and UseHornetNest finds None and calls the
    // swarm down itself.
    if (isBeeOnSmoke) After(1, &Action24::BeeMoveToStove);
  }

  // -- The hornets

  void GetHornetNest() {
    effectBee->Stop();
    GetItem();
  }
  void UseHornetNest() {
    if (!DropOn(smokeOutRect)) return;
    Place(smokeOutRect);
    isBeeOnSmoke = true;
    effectBeeMove->node.SetActive(true);
    if (m_FireState == FireState::None) return BeeMoveToStove();
    effectBeeMove->node.Get<ClipPlayer>()->Play("aniBeeIdle");
  }
  void BeeMoveToStove() {
    effectBeeMove->node.Get<ClipPlayer>()->Play("aniBeeMove");
    for (const Ref<People>& each : peoples) each->PlayFace(FaceType::wenhao);
    // The cook comes first. He dies 0.5 s after the swarm reaches him, and in the same call it
    // leaves for the guest, who dies when it arrives.
    After(3, [this] { FlyAt(peoples[1], {this, [this] { After(0.5f, &Action24::BeeMovePeople0); }}); });
  }
  void BeeMovePeople0() {
    peoples[1]->Die();
    peoples[0]->Startle();
    FlyAt(peoples[0], {this, [this] { peoples[0]->Die(); }});
  }
  void FlyAt(Ref<People> victim, Callback<> arrived) {
    // The target is read once, at the start, so the swarm does not follow a victim who moves.
    effectBeeMove->InitMoveNullSpine(victim->moveRoot->Position(), 20, std::move(arrived));
  }

  Ref<Node> wellRect = Scene("wellRect"), bucketOutline = Scene("bucketOutline");
  Ref<Skeleton> well = Scene("well");
  Ref<Image> waterBucket = Scene("waterBucket");  // on the well's hook; it can be taken once it is full
  float wellTime = 0.5f;
  bool isBucketFit = false;

  Ref<Node> stoveRect = Scene("stoveRect"), stovePos = Scene("stovePos"), rainSkin = Scene("rainSkin");
  Ref<Node> effectBig = Scene("effectBig"), effectSmall = Scene("effectSmall"),
            effectSmoke = Scene("effectSmoke");
  Ref<Skeleton> smokeSpine = Scene("smokeSpine");  // over the chimney
  FireState m_FireState = FireState::Small;
  bool isWaterFalling = false;

  Ref<Node> smokeOutRect = Scene("smokeOutRect");
  Ref<Particles> effectBee = Scene("effectBee");     // round the nest in the tree
  Ref<Move> effectBeeMove = Scene("effectBeeMove");  // the swarm
  bool isBeeOnSmoke = false;

  std::vector<Ref<People>> peoples = Scene("peoples");  // the guest, the cook
  Ref<Node> moveOutpos1 = Scene("moveOutpos1");
  Ref<Move> bird = Scene("bird");
  Ref<Node> birdPos = Scene("birdPos");
};
COMPONENT(Action24);
