/*
 * Runs one level by binding steps to handlers, which start clips and timers and set flags that
 * other handlers, hints and EveryFrame read later. One chain leads from the anchor's catch to the
 * grill and sends the tourist walking; another leads from the bucket and a coconut to the knife,
 * the net and the raised ship. Both meet at the cannon: a shot sets _shellFly, EveryFrame moves
 * the shell, and OnTriggerEnterEvent settles the result by what is loaded. PeopleLeave then picks
 * the way out by how far the tourist has walked.
 */
#include "levelkit/level.h"

/// Takes a spare coconut away.
class Action59_DestroySelf : public Component {
 public:
  void FirstFrame() override { node.Destroy(1.5f); }
};
COMPONENT(Action59_DestroySelf);

/// A tourist dreams of grilled fish, and a cook has none. Once one is on the grill they stand in a row, right
/// before the cannon of a wreck that has a sailfish to spare.
class Action59 : public ActionModel {
 public:
  STEPS(ClickAnchor = 1, GetFish, UseFish, GetBucket, ClickCoconut, UseBucket, GetKnife, GetCoco, UseKnife,
        GetFlagFish, UseFlagFish, ClickCannon, UseCoco)
  Action59() {
    On(Step::ClickAnchor, &Action59::ClickAnchor);
    On(Step::GetFish, &Action59::GetFish);
    // The steps marked MayFail are those whose handlers can return early, on a missed drop or an
    // unmet condition.
    On(Step::UseFish, &Action59::UseFish, MayFail);
    On(Step::ClickCoconut, &Action59::ClickCoconut);
    On(Step::UseBucket, &Action59::UseBucket, MayFail);
    On(Step::GetKnife, &Action59::PickUp);
    On(Step::GetCoco, &Action59::PickUp);
    On(Step::UseKnife, &Action59::UseKnife, MayFail);
    On(Step::GetFlagFish, &Action59::GetFlagFish);
    On(Step::UseFlagFish, &Action59::UseFlagFish, MayFail);
    On(Step::UseCoco, &Action59::UseCoco, MayFail);
    On(Step::ClickCannon, &Action59::ClickCannon, MayFail);
  }

  // These three are judged by their result, not by having been played. The anchor can come up
  // empty and be sent down again, and a loaded sailfish counts only until a coconut takes its
  // place: loaded is then Coco, and UseFlagFish is unfinished once more.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::ClickAnchor) return _triggerFishOnce;
    if (step == Step::ClickCoconut) return _canGetKnife;
    if (step == Step::UseFlagFish) return loaded == Shell::FlagFish;
    return ActionModel::IsPreHelpFinish(step);
  }

  // The cannon's hint waits for the tourist at the grill although ClickCannon does not, so a
  // player can fire earlier and get a different ending.
  bool HoldsHint(int step) override {
    if (step == Step::ClickAnchor || step == Step::GetFish) return trip != Trip::None;
    if (step == Step::ClickCoconut) return IsPending(&Action59::CoconutLanded);
    if (step == Step::GetFlagFish) return !flagFishTouch->IsEnabled();
    if (step == Step::UseFlagFish) return !_shipFloatUpDone;
    return step == Step::ClickCannon && !(_shipFloatUpDone && isAtTheGrill);
  }

  void EveryFrame() override {
    ActionModel::EveryFrame();
    if (trip != Trip::None) MoveAnchor();
    if (_shellFly && !_stopShell && _shell)
      _shell->SetPosition(_shell->Position() + Vec3{shellSpeed * Time::Delta(), 0, 0});
  }

  void TriggerFish(Collider& other, Node&) {
    // The flag is never reset, so one fish is caught in the whole level and later casts bring up
    // nothing.
    if (std::exchange(_triggerFishOnce, true)) return;
    _fish = other.node;
    for (const Ref<Move>& fish : fishes) {
      fish->Stop();
      if (_fish == &fish->node) continue;
      const Vec3 away{Random::Int(0, 2) == 0 ? -1000.0f : 1000.0f, 0, 0};
      fish->Init(fish->node.Position() + away, 20, "yu_you", "yu_you", {});
    }
    _fish->SetParent(anchorTrans, Keep::Local);
    _fish->SetLocalPosition(Vec2{0, -45});
    SetTouchable(_fish, true);
    // Turns the anchor round at the catch, even if it has not yet reached SpawnAnchorMaxPos.
    trip = Trip::Up;
  }

  void CollideBucket(Collider& bucket, Node&) {
    if (std::exchange(_canGetKnife, true)) return;
    PlaySound("crash");
    bucket.SetEnabled(false);
    const Ref<Skeleton> staves = bucket.node.GetBelow<Skeleton>();
    staves->Play("death");
    After(0.6f, [staves] { staves->node.SetActive(false); });
    const Ref<Node> knife = bucket.node.Find("knife");
    SetTouchable(knife, true);
    ReleaseAll(knife, {350, 900});
  }

  /// A coconut that has touched the sand breaks nothing.
  void CollideFloor(Collider&, Node& coconut) {
    for (const Ref<OnCollionEvent2d>& relay : coconut.GetAllBelow<OnCollionEvent2d>())
      relay->compareTag.clear();
  }

  void OnTriggerEnterEvent(Collider& other, Node& who) override {
    if (!_shellFly || _stopShell || !(_shell == &other.node)) return;  // not one that a finger carries past
    thought->SetActive(false);
    // A coconut stops at its first hit. A sailfish flies on and can come here again for the next
    // person in the row, which is why both must stand in its path.
    loaded == Shell::Coco ? TriggerCoco() : TriggerFlagFish(*who.Get<People>());
    After(1, &Action59::PeopleLeave);
  }

 private:
  enum class Trip { None, Down, Up };
  enum class Shell { None, FlagFish, Coco };

  // -- The fish
  void ClickAnchor() {
    PlaySound("splash");
    SetSwinging(false);
    trip = Trip::Down;
  }

  // Covers a fraction of the remaining way each frame. At a speed of 30 and a frame of 0.02 s the
  // fraction is 0.6, so the first step down goes from 116.5 to -19.4. The cap of 1 keeps a long
  // frame from overshooting, and the snap within 5 units ends an approach that would otherwise
  // only creep closer.
  void MoveAnchor() {
    const bool isDown = trip == Trip::Down;
    const float goal = isDown ? SpawnAnchorMaxPos : AnchorOriginPos, before = anchorTrans->LocalPosition().y;
    float y = Lerp(before, goal, std::min(1.0f, (isDown ? spawnSpeed : recoverSpeed) * Time::Delta()));
    const bool isThere = std::abs(goal - y) <= 5;
    if (isThere) y = goal;
    anchorTrans->SetLocalPosition(Vec2{0, y});
    // The rope grows by just what the anchor drops, snap included, so the two stay joined; on the
    // way up the difference is negative and shortens it.
    line->SetSize(line->Size() + Vec2{0, before - y});
    if (!isThere) return;
    trip = isDown ? Trip::Up : Trip::None;
    if (!isDown) LandCatch();
  }

  // Swinging resumes before the test for a fish, so an empty anchor can be sent down again.
  void LandCatch() {
    SetSwinging(true);
    if (!_fish) return;
    _fish->SetParent(fishParent, Keep::Local);
    _fish->SetLocalPosition(Vec2{});
  }

  void SetSwinging(bool swings) {
    SetTouchable(anchorTrans, swings);
    // A speed of 0 freezes the rope at its present angle for the trip, and 1 lets it go on from
    // there.
    ropeAnim->ClockOf("Action59_RopeRatate").speed = swings ? 1 : 0;
  }

  void GetFish() {
    // The fish can be taken while it still hangs on the rising anchor. Forgetting it here keeps
    // LandCatch from pulling it out of the player's hands.
    _fish = none;
    GetItem();
  }

  void UseFish() {
    if (!DropOn(bakeFishRect)) return;
    PlaySound("steam");
    bakeFishSpine->Play("idle2");
    After(1.5f, [this] {
      reqiSPine->node.SetActive(true);
      reqiSPine->Play("idol", true);
    });
    After(3, &Action59::Move2BakeFish);
  }

  void Move2BakeFish() {
    // The cannon may have been fired in the 3 seconds since the fish was dropped; a tourist who is
    // leaving, or about to, must not be sent to the grill.
    if (peoples[0]->IsFleeing() || IsPending(&Action59::PeopleLeave)) return;
    thought->SetActive(false);
    for (const Ref<People>& person : peoples) person->PlayFace(FaceType::xin);
    if (!peoples[1]->isDeath) peoples[1]->SetScaleX(true);  // towards the grill
    // Set before he starts, while isAtTheGrill follows only after the second leg. Between the two
    // he is on his way, and PeopleLeave needs to tell that apart.
    _peopleMoved = true;
    peoples[0]->InitMove(movePoints[0]->Position(), 10, {this, &Action59::Move2BakeFish2});
  }

  void Move2BakeFish2() {
    peoples[0]->node.SetParent(people0Parent);
    peoples[0]->peopleTriggerEvent->SetActive(true);  // on the stairs he can be struck
    peoples[0]->InitMove(movePoints[1]->Position(), 10, {this, [this] { isAtTheGrill = true; }});
  }

  // -- The knife
  void ClickCoconut() {
    coconutSpine->Play("shake");
    const Ref<Node> coconut = cocoPrefab->Copy();
    coconut->SetParent(cocoParent, Keep::Local);
    coconut->SetName("fallenCoconut");
    coconut->SetActive(true);
    // Only the first coconut stays and can be picked up, as the later shot; those shaken down
    // afterwards remove themselves.
    if (std::exchange(_firstCoco, false))
      SetTouchable(coconut, true);
    else
      coconut->Add<Action59_DestroySelf>();
    // A named method rather than a lambda, because HoldsHint asks whether it is still pending.
    After(0.7f, &Action59::CoconutLanded);
  }
  void CoconutLanded() { PlaySound("drop-back"); }

  void UseBucket() {
    if (!DropOn(bucketRect)) return;
    bucketOutline->SetActive(false);
    // The collider is enabled only with the bucket in its place, where a falling coconut can set
    // off CollideBucket.
    Place(bucketRect)->Get<Collider>()->SetEnabled(true);
  }

  void PickUp() {
    // The knife and the coconut may still be falling when taken, so the body is held and its
    // collider switched off before the item changes hands.
    m_InputItem->node.Get<Body>()->Hold();
    m_InputItem->node.Get<Collider>()->SetEnabled(false);
    GetItem();
  }

  // -- The wreck
  void UseKnife() {
    if (!DropOn(knifeRect)) return;
    Work("animation", 1.167f);
    // The cut comes as the knife's clip ends. The ship starts to rise 1 second after it, and the
    // sailfish can be touched another second later.
    After(1.167f, [this] {
      PlaySound("rope-cut");
      netSpine->Play("yuwang_2_wangtao");
      After(1, &Action59::ShipFloatUp);
    });
  }

  void ShipFloatUp() {
    shipAnim->Play("Action59_ShipFloatUp1");
    After(1, [this] { SetTouchable(flagFishTouch, true); });
  }

  void GetFlagFish() {
    GetItem();
    PlaySound("splash");
    shipAnim->Play("Action59_ShipFloatUp2");
    // This flag opens the cannon, so it waits for the second part of the rise.
    After(1, [this] { _shipFloatUpDone = true; });
  }

  // -- The cannon
  void UseFlagFish() { Load(Shell::FlagFish, {49, -20}); }
  void UseCoco() { Load(Shell::Coco, {0, -5}); }

  void Load(Shell kind, Vec2 at) {
    if (!DropOn(cannonRect, !_shellFly)) return;
    // The cannon holds one shell. With a sailfish loaded, dropping the coconut places the coconut,
    // puts it in _shell and hands the sailfish back; on the first load there is nothing to return.
    if (const Ref<Node> before = std::exchange(_shell, Place(cannonRect, at))) GiveItem(before);
    loaded = kind;
  }

  void ClickCannon() {
    // The tests precede Done, so a click too early does not use up the step. Once _shellFly is set
    // it also bars a second shot and any reloading.
    if (!_shipFloatUpDone || loaded == Shell::None || _shellFly) return;
    Done();
    PlaySound("explosion");
    cannonSpine->Play("atttack");
    _shellFly = true;
    Decide();
  }

  void TriggerFlagFish(People& hit) {
    hit.SetScaleX(true);  // so that he comes to lie where he can be seen
    hit.Die();
    // The goal is converted to the local space of his node because only the body below it is
    // moved.
    if (peoples[0] == &hit)  // down the stairs, if he is still on them
      Ease::MoveTo(hit.moveRoot, hit.node.ToLocal(movePoints[1]->Position()));
    peoples[0]->Startle();
  }

  void TriggerCoco() {
    _stopShell = true;
    PlaySound("crash");
    _shell->Get<Skeleton>()->Play("animation");
    for (const Ref<People>& person : peoples) person->Startle();
  }

  void PeopleLeave() {
    // Three cases: not yet called, he flees to point 0; under way, he goes by point 0 first and
    // then on to point 2; at the grill, he goes straight to point 2.
    if (_peopleMoved && !isAtTheGrill)  // on the cliff or on the stairs
      peoples[0]->Flee(movePoints[0], 0, 12, {this, [this] { peoples[0]->Flee(movePoints[2], 0, 12); }});
    else
      peoples[0]->Flee(movePoints[_peopleMoved ? 2 : 0], 0, 12);
    peoples[1]->Flee(movePoints[2], 0, 12);
  }

  static constexpr float AnchorOriginPos = 116.5f, SpawnAnchorMaxPos = -110;
  // These two are rates for the Lerp in MoveAnchor, not units per second; shellSpeed is in units
  // per second.
  float spawnSpeed = Scene("spawnSpeed", 30.0f), recoverSpeed = Scene("recoverSpeed", 10.0f);
  float shellSpeed = Scene("shellSpeed", 10.0f);
  std::vector<Ref<People>> peoples = Scene("peoples");      // the tourist, the cook
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // the tourist's two goals, and the exit
  Ref<Node> people0Parent = Scene("people0Parent"), thought = Scene("thought");
  Ref<Node> anchorTrans = Scene("anchorTrans"), line = Scene("line"), fishParent = Scene("fishParent");
  Ref<ClipPlayer> ropeAnim = Scene("ropeAnim"), shipAnim = Scene("shipAnim");
  std::vector<Ref<Move>> fishes = Scene("fishes");
  Ref<Skeleton> bakeFishSpine = Scene("bakeFishSpine"), reqiSPine = Scene("reqiSPine");
  Ref<Skeleton> coconutSpine = Scene("coconutSpine"), netSpine = Scene("netSpine");
  Ref<Skeleton> cannonSpine = Scene("cannonSpine");
  Ref<Node> cocoPrefab = Scene("cocoPrefab"), cocoParent = Scene("cocoParent");
  Ref<Node> bakeFishRect = Scene("bakeFishRect"), bucketRect = Scene("bucketRect");
  Ref<Node> bucketOutline = Scene("bucketOutline");
  Ref<Node> knifeRect = Scene("knifeRect"), cannonRect = Scene("cannonRect");
  Ref<InputItem> flagFishTouch = Scene("flagFishTouch");
  Ref<Node> _fish, _shell;
  Trip trip = Trip::None;
  Shell loaded = Shell::None;
  // Each of these flags changes once and is never set back, _firstCoco from true to false and the
  // others from false to true.
  bool _triggerFishOnce = false, _peopleMoved = false, isAtTheGrill = false, _firstCoco = true,
       _canGetKnife = false;
  bool _shipFloatUpDone = false, _shellFly = false, _stopShell = false;
};
COMPONENT(Action59)
    .Offers("TriggerFish", &Action59::TriggerFish)
    .Offers("CollideBucket", &Action59::CollideBucket)
    .Offers("CollideFloor", &Action59::CollideFloor);
