/*
 * Runs a fisher, a shark and a ship side by side and lets them meet when the anchor is slid. The
 * bird frees the bait and the first cast brings up the wrench; the bait then draws the shark and
 * tightens the line, and cutting it throws the fisher on deck. SlideAnchor picks the ending from
 * isNutLoose, and AllPeopleFall picks the shark's part from _sharkWaitEat. The anchor may be slid
 * in the middle of another sequence, so delayed handlers test isTipping or are cancelled. The
 * swimmers list holds those who have gone overboard.
 */
#include "levelkit/level.h"

/// A fisher hooks a shark, and his cut line flings him aboard a liner. With its side unscrewed, the anchor
/// tips everybody into the sea; otherwise it only frightens them off.
class Action52 : public ActionModel {
 public:
  STEPS(ClickBird = 1, ClickFish, SlideFishhook, ClickWrench, UseFish, CutLine, UseWrench, SlideAnchor)
  Action52() {
    On(Step::ClickBird, &Action52::ClickBird);
    On(Step::ClickFish, [this] {
      bucketSpine->Play("52_tong_dao_jian");
      GetItem();
    });
    On(Step::SlideFishhook, &Action52::SlideFishhook);
    On(Step::ClickWrench, [this] {
      hasWrench = true;
      GetItem();
    });
    On(Step::UseFish, &Action52::UseFish, MayFail);
    On(Step::CutLine, &Action52::CutLine, MayFail);
    On(Step::UseWrench, &Action52::UseWrench, MayFail);
    On(Step::SlideAnchor, &Action52::SlideAnchor);
  }

  void Init() override {
    ActionModel::Init();
    SharkMoveLoop();
  }

  // A hint is held back until its target can be used: the fish and the wrench must have appeared,
  // the line must be taut, and the anchor waits for the fisher to be aboard, although sliding it
  // earlier works too.
  bool HoldsHint(int step) override {
    if (step == Step::ClickFish) return !bucketTouch->IsActive();
    if (step == Step::ClickWrench) return !wrenchGo->IsActive();
    if (step == Step::CutLine) return fishRopeState != FishState::Tighten;
    return step == Step::SlideAnchor && !isFisherAboard;
  }

 private:
  // Prompt begins when the first cast is in the water, 1 s after the slide. Tighten follows 0.2 +
  // 2.5 = 2.7 s after the bait is placed, and is the one state in which the line can be cut.
  enum class FishState { Initial, Prompt, Tighten, Broken };

  // -- The bird and the bucket
  void ClickBird() { bird->Init(birdPoints[0]->Position(), 50, "fly", "fly", {this, &Action52::BucketFall}); }

  void BucketFall() {
    PlaySound("crash");
    bucketSpine->Play("52_tong_dao");
    // The empty callback ends the bird's part; passing BucketFall again would knock the bucket
    // over once more.
    After(0.2f, [this] { bird->Init(birdPoints[1]->Position(), 50, "fly", "fly", Callback<>{}); });
    After(1, [this] {
      bucketSpine->Play("52_tong_dao_jz");
      bucketTouch->SetActive(true);
    });
  }

  // -- The fisher. His first catch is the wrench.
  void SlideFishhook() {
    castArrow->SetActive(false);
    fishhookSpine->Play("yugan_prompt");
    Fisher().PlayFace(FaceType::Smile);
    Fisher().InitMove(castingPlace->Position(), 12, "run2", "");
    After(1, &Action52::FishPromptEnd);
  }

  void FishPromptEnd() {
    fishRopeState = FishState::Prompt;
    PlaySound("splash");
    Fisher().Play(AnimationType::LiftUp);
    fishhookSpine->Play("yugan_open");
    wrenchGo->SetActive(true);
    After(0.5f, [this] {
      Fisher().Play(AnimationType::LiftIdle);
      fishhookSpine->Play("yugan_idle2", true);
    });
  }

  void UseFish() {
    // The bait is refused until the wrench has been taken, and after the ship has begun to tip.
    if (!DropOn(fishRect, hasWrench && fishRopeState == FishState::Prompt && !isTipping)) return;
    UseUp(Place(fishRect), 0.5f);
    thought->SetActive(false);
    shark->node.SetScale({1, 1});
    // Arriving at the bait calls nothing back, so no new patrol leg starts. BigFishMove takes the
    // shark on from there, 1.4 s after the drop.
    shark->Init(bitePoint->Position(), 100, "shayu_idle", "shayu_yaogou", Callback<>{}, false);
    After(0.2f, &Action52::FishhookTighten);
    After(1.4f, &Action52::BigFishMove);
  }

  void FishhookTighten() {
    fishhookSpine->Play("shayu_yaogou");
    After(0.5f, [this] { Fisher().Play(AnimationType::LiftUp2); });
    After(2.5f, [this] {
      // The anchor may have been slid during these 2.5 s. The line must not turn taut then, as the
      // shark is on its way to the swimmers.
      if (isTipping) return;
      fishRopeState = FishState::Tighten;
      fishhookSpine->Play("shayu_yaogou_idle", true);
      tautLine->SetActive(true);
    });
  }

  void CutLine() {
    if (isTipping || fishRopeState != FishState::Tighten) return;
    Done();
    fishRopeState = FishState::Broken;
    Sever();
    tautLine->Get<Rope>()->Links().front()->SetActive(false);  // the rod springs away from it
    fishhookSpine->Play("yugan_death");
    Fisher().Play(AnimationType::Flying);
    Fisher().AniPlay("action52_PeopleFly");
    // Patrols again around the spot where the shark is now, and brings its animation back from
    // triple speed. _sharkWaitEat is left as it is, so a shark that had backed away with the hook
    // still snaps later.
    SharkMoveLoop();
    After(1, &Action52::PeopleFallen);
  }

  void PeopleFallen() {
    tautLine->SetActive(false);
    // Must come before isFisherAboard is set: until then Group() leaves the fisher out, so just
    // those who watch him land pull the face.
    for (const Ref<People>& person : Group()) person->PlayFace(FaceType::wenhao);
    isFisherAboard = true;
    Fisher().node.SetParent(deck, Keep::Local);
    Fisher().Play(AnimationType::Idle, true);
    // If the ship tipped while he was in the air, AllPeopleFall began at index 1 and passed him
    // over, so he follows the others now.
    if (!swimmers.empty()) GoOverboard(0);  // the side is gone already
  }

  // -- The shark
  void SharkMoveLoop() {
    // The patrol runs between 10 to the right and 10 to the left of this point. Each arrival
    // starts the opposite leg, so it goes on until another Init sends the shark elsewhere.
    patrolMiddle = shark->node.Position();
    shark->spine->speed = 1;
    SharkMoveRight();
  }
  void SharkMoveRight() { Swim(patrolMiddle + Vec3(Vec2{10, 0}), 20, {this, &Action52::SharkMoveLeft}); }
  void SharkMoveLeft() { Swim(patrolMiddle - Vec3(Vec2{10, 0}), 10, {this, &Action52::SharkMoveRight}); }
  void Swim(Vec3 to, float speed, Callback<> arrived) {
    shark->Init(to, speed, "shayu_idle", "shayu_idle", std::move(arrived));
  }

  /// It backs away with the hook, and thrashes.
  void BigFishMove() {
    shark->Init(sharkPoint->Position(), 100, "shayu_idle", "shayu_idle", {this, &Action52::SharkMoveEnd},
                false);
    shark->spine->speed = 3;
  }

  void SharkMoveEnd() { _sharkWaitEat = true; }

  // -- The ship
  void UseWrench() {
    if (!DropOn(rightNut->node)) return;
    // Set as soon as the wrench is placed, not after the 2 s of work, so an anchor slid in the
    // meantime already tips the ship.
    isNutLoose = true;
    PlaySound("unlock");
    Place(rightNut->node);
    Work("animation", 2);
    rightNut->Play("52_luoshi_f");
    After(2, [this] {
      // A ship that is tipping has started "daodi_2", which this earlier pose would replace.
      if (!isTipping) sideSpine->Play("daodi_1");
    });
  }

  void SlideAnchor() {
    Decide();
    PlaySound("splash");
    shipAnim->Play("daodi_2");
    Shake(5);
    After(0.2f, isNutLoose ? &Action52::HandleGameLogic : &Action52::PeopleFright);
  }

  void PeopleFright() {
    for (const Ref<People>& person : Group()) person->Flee(sternExit, 1, 12);
  }

  void HandleGameLogic() {
    isTipping = true;
    // The bait may have been placed less than 1.4 s ago; a BigFishMove still pending would pull
    // the shark away from the people in the water.
    Cancel(&Action52::BigFishMove);
    sideSpine->Play("daodi_2");
    After(0.2f, &Action52::AllPeopleFall);
  }

  void AllPeopleFall() {
    // Index 0 is the fisher, who falls with the rest only if he is aboard.
    for (size_t i = isFisherAboard ? 0 : 1; i < peoples.size(); ++i) GoOverboard(i);
    if (_sharkWaitEat) {  // the bait has roused it: it is there before them
      SwimToPrey(90, {});
      After(0.3f, &Action52::Lunge);
      After(1, &Action52::People0Leave);
    } else {
      // The others reach the water at 0.583 s, so a shark without the bait sets out at 0.683 s,
      // when they are already afloat. It lunges on arrival and eats them 0.3 s later. The baited
      // one lunges at 0.3 s and takes each as he lands.
      After(0.683f, &Action52::SharkMove2Eat);
    }
  }

  void GoOverboard(size_t who) {
    const Ref<People> person = swimmers.emplace_back(peoples[who]);
    person->Startle();
    person->AniPlay(Join("Action52_PeopleFlyOut", who));
    // A timer matched to the flight clip brings this about, not a collision. The Ref is captured
    // by value and so outlives this call.
    After(0.583f, [this, person] { ColliderSea(*person); });
  }

  void ColliderSea(People& person) {
    Effect::Show("FX/Splash", person.moveRoot);
    if (!_sharkWaitEat) return person.Play(AnimationType::Idle_water, true);
    if (shark->spine->Current()->IsComplete()) Lunge();  // for one who falls late
    Eat(person);
  }

  void SharkMove2Eat() {
    // Has to run before the thought is hidden: SwimToPrey takes a hidden thought to mean that the
    // bait was given and there is a line to snap.
    SwimToPrey(10, {this, &Action52::SharkMoveEat});
    thought->SetActive(false);
  }

  void SwimToPrey(float speed, Callback<> arrived) {
    if (!thought->IsActive() && fishRopeState != FishState::Broken) {  // the line that held it snaps
      tautLine->Get<Rope>()->Cut(tautLine->Get<Rope>()->Links().front());
      fishhookSpine->Play("yugan_death");
    }
    Swim(feedingPlace->Position(), speed, std::move(arrived));
  }

  void Lunge() {
    shark->node.SetScale({-1, 1});
    shark->spine->speed = 1;
    shark->spine->Play("shayu_yao");
  }

  void SharkMoveEat() {
    Lunge();
    After(0.3f, &Action52::AllPeopleDeath);
  }

  void AllPeopleDeath() {
    for (const Ref<People>& person : swimmers) Eat(*person);
    // A fisher still ashore is not among the swimmers and flees along the jetty; one who is aboard
    // is passed over there.
    People0Leave();
  }

  static void Eat(People& person) {
    Effect::Show("FX/Blood_Water", person.moveRoot);
    person.Death();
    person.moveRoot->SetActive(false);
  }

  void People0Leave() {
    if (isFisherAboard) return;
    Fisher().Startle();
    Fisher().Flee(jettyExit, 0, 12);
  }

  People& Fisher() const { return *peoples[0]; }
  /// Those on board.
  std::vector<Ref<People>> Group() const {
    return {peoples.begin() + (isFisherAboard ? 0 : 1), peoples.end()};
  }

  // Index 0 is the fisher; the rest are on the ship from the start.
  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Node> castingPlace = Scene("castingPlace"), jettyExit = Scene("jettyExit"),
            sternExit = Scene("sternExit");
  Ref<Move> bird = Scene("bird"), shark = Scene("shark");
  std::vector<Ref<Node>> birdPoints = Scene("birdPoints");  // at the bucket, and away
  Ref<Skeleton> bucketSpine = Scene("bucketSpine");
  Ref<Node> bucketTouch = Scene("bucketTouch");          // the fish that has slid out
  Ref<Skeleton> fishhookSpine = Scene("fishhookSpine");  // the rod, with its line until that is taut
  Ref<Node> castArrow = Scene("castArrow");
  Ref<Node> fishRect = Scene("fishRect"), tautLine = Scene("tautLine"), wrenchGo = Scene("wrenchGo");
  Ref<Node> bitePoint = Scene("bitePoint"), sharkPoint = Scene("sharkPoint"),
            feedingPlace = Scene("feedingPlace");
  Ref<Node> thought = Scene("thought"), deck = Scene("deck");
  Ref<Skeleton> rightNut = Scene("rightNut"), sideSpine = Scene("sideSpine");
  Ref<ClipPlayer> shipAnim = Scene("shipAnim");
  FishState fishRopeState = FishState::Initial;
  Vec3 patrolMiddle;
  // In order of falling. Not empty also means that the side is already open, which PeopleFallen
  // relies on.
  std::vector<Ref<People>> swimmers;
  bool hasWrench = false, isNutLoose = false, isFisherAboard = false, isTipping = false;
  bool _sharkWaitEat = false;  // it has had the bait, and snaps at whatever falls into the sea
};
COMPONENT(Action52);
