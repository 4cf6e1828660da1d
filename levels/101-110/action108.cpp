/*
 * Runs a level in which clicks and dropped tools start chains of walks, drives and timed
 * callbacks, tied together by flags. One chain begins when the open bars match a stored order: the
 * thief walks to the car, drives to the barrier and on to the spikes, which decide whether he gets
 * away. The other joins fuel and fire, in either order, into a blast that pushes the handrail
 * down. The chains meet where the two people argue, so hints hold back the last cause of the blast
 * until the guard has arrived there.
 */
#include "levelkit/level.h"

/// Lets its body go with a push, which acts at its child "ForcePoint" if it has one.
class Action108_AddForce : public Component {
 public:
  Vec2 addForce = Scene("addForce", Vec2{-300, -50});

  // Release comes before the push, so that a body held until now can take it. A push off the
  // centre also turns the body.
  void AddForce(Vec2 force) {
    const Ref<Body> body = node.Get<Body>();
    body->Release();
    if (const Ref<Node> point = node.FindPath("ForcePoint"))
      body->AddForceAt(force, point->Position());
    else
      body->AddForce(force);
  }
};
COMPONENT(Action108_AddForce);

/// A thief cracks the woven lock of a car park and drives off, as far as a strip of spikes. While he and the
/// guard argue, siphoned fuel and a burning banknote bring the handrail of the next deck down on both.
class Action108 : public ActionModel {
 public:
  // The steps from Blue to Purple, 30 to 34, must stay together and in this order: IsBarHint tests
  // them as a range, and IsPreHelpFinish uses the distance from Blue as a place in the first
  // order.
  STEPS(GetSpine = 1, UseSpine, ClickBar, ClickBarrier, GetPipe, ClickCover, UsePipe, GetRuler, UseRuler,
        GetMoney, ClickLighter, UseMoney, ClickWater = 20, ClickBall, Blue = 30, Green, Red, Yellow, Purple)
  Action108() {
    On(Step::ClickBar, &Action108::ClickBar, MayFail);
    On(Step::UseSpine, &Action108::UseSpine, MayFail);
    On(Step::ClickBarrier, &Action108::ClickBarrier);
    On(Step::ClickCover, &Action108::ClickCover);
    On(Step::UsePipe, &Action108::UsePipe, MayFail);
    On(Step::UseRuler, &Action108::UseRuler, MayFail);
    On(Step::ClickLighter, &Action108::ClickLighter);
    On(Step::UseMoney, &Action108::UseMoney, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    InitBar();
  }

  /// The steps from Blue on stand for the places of the first order. With a wrong bar open none of them
  /// stands, and the hint for the first clears the board.
  bool IsPreHelpFinish(int step) override {
    if (!IsBarHint(step)) return ActionModel::IsPreHelpFinish(step);
    if (_barRight) return true;
    // For Red, 32 - 30 = 2, so at least three bars must be open. All open bars have to match the
    // start of the first order, and none may be waiting to close; one wrong bar makes every place
    // count as undone.
    return _removeList.empty() && std::ssize(_barList) > step - int(Step::Blue) &&
           std::equal(_barList.begin(), _barList.end(), _rightSeq[0].begin());
  }

  void HelpEvent(const Td_Help::Param& row) override {
    // ClickBar uses the number of open bars as its index into the first order, so the hints have
    // to start with none open.
    if (row.Step == Step::Blue) InitBar();
  }

  bool HoldsHint(int step) override {
    // True for whichever of fuel and fire would come second. That hint waits until the guard has
    // reached his place.
    const bool setsOffBlast =
        (step == Step::UseMoney && _pipe) || (step == Step::UsePipe && moneyFireEffect->IsActive());
    return (setsOffBlast && !_people1Wait4Death) || (step == Step::GetRuler && !canGetRuler) ||
           (step == Step::GetMoney && !money->IsActive());
  }

  void TriggerOil(Collider&, Node&) {
    // Only the first touch counts. If the banknote has burnt long enough by then, the blast starts
    // here, otherwise the timer in UseMoney starts it.
    if (std::exchange(_oilStay, true)) return;
    Ease::ScaleTo(puddle, {1, 1}, 2);
    if (_moneyFired) CarBomb();
  }

  void ColliderFloor(Collider& handrail, Node&) {
    if (std::exchange(_handrailFallen, true)) return;
    handrail.node.tag.clear();  // lying there, it harms nobody
    Effect::Show("FX/Rubble", handrail.node);
    // A living guard who is not yet in his place runs away; one who stands there is left alone. If
    // the guard is dead but the thief is not, the level fails after a second.
    if (!peoples[1]->isDeath) {
      if (!_people1Wait4Death) peoples[1]->Flee(movePoints[4], 1, 12);
    } else if (!peoples[0]->isDeath) {
      After(1, &Action108::Failed);
    }
  }

 private:
  bool Passes(int step, int hinted) const override {
    // Every bar is clicked under the one step ClickBar, while the hints name places in the order,
    // so the two have to be matched here.
    return step == hinted || (step == Step::ClickBar && IsBarHint(hinted));
  }

  // -- The woven lock. A bar that opens later lies over those that cross it.
  struct BarKind {
    const char *idle, *open, *close;
    float closeTime;
  };
  static constexpr BarKind across{"idle0", "action1", "action2", 0.567f},
      down{"idle_0", "fall", "up", 1.067f};

  // Returns a reference to one of the two constants, never a copy, because CloseBar tells the
  // kinds apart by their addresses.
  static const BarKind& KindOf(Ref<Skeleton> bar) { return bar->HasClip(across.idle) ? across : down; }
  static bool IsBarHint(int step) { return step >= int(Step::Blue) && step <= int(Step::Purple); }
  bool IsOpen(Ref<Skeleton> bar) const { return std::ranges::count(_barList, bar) > 0; }

  // A call of CloseNextBar may still be pending here; it finds the queue empty and ends.
  void InitBar() {
    _barList.clear();
    _removeList.clear();
    for (const Ref<Skeleton>& bar : _rightSeq[0]) {
      bar->node.SetParent(closeParent);
      bar->Play(KindOf(bar).idle);
    }
  }

  void ClickBar() {
    if (_barRight) return;
    const Ref<Skeleton> bar = m_InputItem->node.Get<Skeleton>();
    // Under a hint only the next bar of the first order responds: with two open, that is the one
    // at index 2.
    if (Hints().isHelping && bar != _rightSeq[0].at(_barList.size())) return;
    if (IsOpen(bar)) return CloseBar(bar);
    OpenBar(bar);
    if (Hints().isHelping) DoneAndNextHint(Hints().helpStep);
  }

  void OpenBar(Ref<Skeleton> bar) {
    PlaySound("whoosh");
    bar->node.SetParent(openParent);
    _barList.push_back(bar);
    bar->Play(KindOf(bar).open);
    CheckBarRight();
  }

  /// All from the first bar that lies across it must go first, the topmost before the others.
  void CloseBar(Ref<Skeleton> bar) {
    // The search starts at the bar itself, and bars of its own kind do not block it. With A and B
    // across, then C down and D across open in that order, closing A finds C; D, C and A are
    // queued, and B stays open.
    const auto firstAcross =
        std::find_if(std::ranges::find(_barList, bar), _barList.end(),
                     [&](Ref<Skeleton> other) { return &KindOf(other) != &KindOf(bar); });
    std::vector closing{bar};
    closing.insert(closing.end(), firstAcross, _barList.end());
    // Backwards, so that the last one opened closes first and the clicked bar last. Bars already
    // queued keep their place.
    for (const Ref<Skeleton>& next : closing | std::views::reverse)
      if (!std::ranges::count(_removeList, next)) _removeList.push_back(next);
    // A running chain picks up the new entries by itself. A second one would close bars at twice
    // the pace.
    if (!IsPending(&Action108::CloseNextBar)) CloseNextBar();
  }

  void CloseNextBar() {
    if (_removeList.empty()) return;
    // This has to be a copy: a reference into the queue would change its meaning while erase moves
    // the elements.
    const Ref<Skeleton> bar = _removeList.front();
    std::erase(_removeList, bar);
    std::erase(_barList, bar);
    bar->Play(KindOf(bar).close);
    // The bar changes its parent only when its closing time is over. If it was opened again
    // meanwhile, it has to stay with the open ones.
    After(KindOf(bar).closeTime, [this, bar] {
      if (!IsOpen(bar)) bar->node.SetParent(closeParent);
    });
    // The next bar starts after 0.3 seconds, before this one has finished. The call after the last
    // bar finds nothing and ends the chain.
    After(0.3f, &Action108::CloseNextBar);
  }

  void CheckBarRight() {
    // Number and order of the open bars must equal one of the stored orders in full. Only OpenBar
    // asks for this, so closing a bar cannot open the lock.
    _barRight = std::ranges::count(_rightSeq, _barList) > 0;
    if (!_barRight) return;
    Skip({Step::ClickBar, Step::Blue, Step::Green, Step::Yellow, Step::Red});
    // Bars that still wait to close belong to the matching order, so they stay open.
    _removeList.clear();
    PlaySound("unlock");
    peoples[0]->PlayFace(FaceType::dui);
    Ease::ScaleTo(glass, {1, -0.25f}, 5);
    After(0.5f, &Action108::People0Move2Car);
    After(0.7f, [this] {
      SetTouchable(rulerTouch, true);
      canGetRuler = true;
    });
  }

  // -- The getaway
  void People0Move2Car() {
    peoples[0]->InitMove(movePoints[0]->Position(), 12, "run2", "", {this, &Action108::OpenCarDoor});
  }

  void OpenCarDoor() {
    moveCarSpine->Play("open1");
    After(0.667f, [this] {
      peoples[0]->InitMove(movePoints[1]->Position(), 15, "climb_up", "", {this, &Action108::CloseCarDoor});
    });
  }

  void CloseCarDoor() {
    PlaySound("door");
    moveCarSpine->Play("open2");
    After(0.1f, [this] { peoples[0]->node.SetActive(false); });
    After(0.667f, [this] { moveCarSpine->Play("move", true); });
    After(1.667f, &Action108::CarMoveOut);
  }

  void Drive(int point, float speed, std::function<void()> arrived) {
    car->Init(carPoints[point]->Position(), speed, "move", "move", {this, std::move(arrived)});
  }

  void CarMoveOut() {
    // Each leg starts when the one before has arrived, the middle one at double speed. At the
    // third point the car waits for the barrier.
    Drive(0, carSpeed,
          [this] { Drive(1, 2 * carSpeed, [this] { Drive(2, carSpeed, [this] { CheckBarrierUp(); }); }); });
  }

  void CheckBarrierUp() {
    // The car and the barrier can be ready in either order. Each sets its own flag and then looks
    // at the other's, so the later one sends the car off.
    _carWaitLeave = true;
    if (_barrierUp) CarLeave();
  }

  void ClickBarrier() {
    PlaySound("switch");
    barrierSpine->Play("action1_108");
    After(1.267f, [this] {
      _barrierUp = true;
      if (_carWaitLeave) CarLeave();
    });
  }

  void CarLeave() {
    Drive(3, carSpeed, [this] { CheckSpineInstalled(); });
  }

  void UseSpine() {
    if (!DropOn(spineRect, !hasGotAway)) return;  // nobody drives over them unharmed
    spineRect->DestroyChildren();
    Place(spineRect, {0, -24})->SetScale(1.1f);
    // Read once, when the car reaches the spikes' point; until then they can be laid at any time.
    _spineInstalled = true;
  }

  void CheckSpineInstalled() {
    if (!_spineInstalled) {
      // Set before the drive to the last point, so that UseSpine refuses spikes from now on. The
      // failure follows on arrival there.
      hasGotAway = true;
      Decide();
      Drive(4, carSpeed, [this] { Failed(); });
      After(0.1f, [this] { peoples[1]->PlayFace(FaceType::tanhao); });
      return;
    }
    PlaySound("steam");
    moveCarSpine->Play("death");
    After(1, [this] { moveCarSpine->Play("open3"); });
    After(1.1f, &Action108::People0LeaveCar);
  }

  void People0LeaveCar() {
    hasLeftCar = true;
    // He was hidden beside the car at its old place, so he is moved to where it stands now before
    // he is shown.
    peoples[0]->moveRoot->SetPosition(car->node.Position());
    peoples[0]->node.SetActive(true);
    peoples[0]->InitMove(movePoints[2]->Position(), 20, "run2", "", {this, &Action108::People0Anger});
  }

  void People0Anger() {
    Every(0, 2, [this] { peoples[0]->PlayFace(FaceType::shengqi); });
    After(1, &Action108::People1Move2Death);
  }

  void People1Move2Death() {
    // With the handrail down already, the guard has no reason to come, and ColliderFloor may have
    // sent him away.
    if (_handrailFallen) return;
    peoples[1]->PlayFace(FaceType::wenhao);
    // The flag is set on arrival, not on departure: it releases the hint for the blast and keeps
    // ColliderFloor from making him flee.
    peoples[1]->InitMove(movePoints[3]->Position(), 10, {this, [this] { _people1Wait4Death = true; }});
  }

  // -- Fuel and fire
  void ClickCover() {
    PlaySound("switch");
    yellowCarSpine->Play("open");
    After(0.367f, [this] { pipeRect->SetActive(true); });
  }

  void UsePipe() {
    if (!DropOn(pipeRect, pipeRect->IsActive())) return;
    pipeRect->DestroyChildren();
    // The placed pipe also serves as the sign that fuel is on, for HoldsHint and DecideEarlyBlast.
    _pipe = Place(pipeRect, {-25, -10});
    _pipe->Get<Skeleton>()->Play("idle", true);
    DecideEarlyBlast();
    After(1.167f, [this] { oil->Open(); });
  }

  /// With fuel and fire on, nothing brings a thief who is still in his car here in time.
  void DecideEarlyBlast() {
    if (_pipe && moneyFireEffect->IsActive() && !hasLeftCar) Decide();
  }

  void UseRuler() {
    if (!DropOn(rulerRect)) return;
    rulerRect->SetActive(false);
    blueCarSpine->Play("action1");
    After(1.52f, [this] { money->SetActive(true); });
  }

  void ClickLighter() {
    PlaySound("switch");
    lighterSpine->Play("open");
    After(0.267f, [this] {
      fire->SetActive(true);
      moneyRect->SetActive(true);
    });
  }

  void UseMoney() {
    if (!DropOn(moneyRect, fire->IsActive())) return;
    moneyRect->SetActive(false);
    moneyFireEffect->SetActive(true);
    DecideEarlyBlast();
    // The note burns for at least three seconds. If the fuel arrives after two, the blast comes at
    // three; if it arrives after five, TriggerOil starts it then.
    After(3, [this] {
      _moneyFired = true;
      if (_oilStay) CarBomb();
    });
  }

  // Needs the pipe to be in place, since it is hidden without a check. The flags of fuel and fire
  // are each set once, so only the later one leads here.
  void CarBomb() {
    moneyFireEffect->SetActive(false);
    carBombEffect->SetActive(true);
    yellowCarSpine->node.SetActive(false);
    oil->Close();
    _pipe->SetActive(false);
    if (_people1Wait4Death)
      for (const Ref<People>& person : peoples) person->Play(AnimationType::LookUp);
    After(1, [this] { oilParent->SetActive(false); });
    // The push waits two seconds, in which people who stand in their places look up.
    After(2, [this] {
      Shake(5);
      handrailRig2D->AddForce(handrailRig2D->addForce);
    });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the thief, and the guard
  /// Beside the car and in it; where the thief and the guard argue; the guard's way out.
  std::vector<Ref<Node>> movePoints = Scene("movePoints");
  Ref<Move> car = Scene("car");
  std::vector<Ref<Node>> carPoints = Scene("carPoints");
  float carSpeed = Scene("carSpeed", 10.0f);
  Ref<Skeleton> moveCarSpine = Scene("moveCarSpine"), barrierSpine = Scene("barrierSpine");
  Ref<Skeleton> yellowCarSpine = Scene("yellowCarSpine"), blueCarSpine = Scene("blueCarSpine");
  Ref<Skeleton> lighterSpine = Scene("lighterSpine");
  std::vector<std::vector<Ref<Skeleton>>> _rightSeq = Scene("rightSeq");  // hints lead through the first
  Ref<Node> openParent = Scene("openParent"), closeParent = Scene("closeParent");
  Ref<Node> rulerTouch = Scene("rulerTouch"), glass = Scene("glass");
  // Each of these holds the dashed outline of its tool, and is hidden until that can be used.
  Ref<Node> spineRect = Scene("spineRect"), pipeRect = Scene("pipeRect");
  Ref<Node> rulerRect = Scene("rulerRect"), moneyRect = Scene("moneyRect");
  Ref<Spout> oil = Scene("oil");
  Ref<Node> oilParent = Scene("oilParent"), puddle = Scene("puddle");
  Ref<Node> money = Scene("money"), fire = Scene("fire"), moneyFireEffect = Scene("moneyFireEffect");
  Ref<Node> carBombEffect = Scene("carBombEffect");
  Ref<Action108_AddForce> handrailRig2D = Scene("handrailRig2D");

  std::vector<Ref<Skeleton>> _barList, _removeList;  // open, in order; waiting to close
  Ref<Node> _pipe;
  bool _barRight = false, canGetRuler = false, _barrierUp = false, _carWaitLeave = false, hasLeftCar = false,
       hasGotAway = false;
  bool _spineInstalled = false, _moneyFired = false, _oilStay = false;
  bool _handrailFallen = false, _people1Wait4Death = false;
};
COMPONENT(Action108)
    .Offers("TriggerOil", &Action108::TriggerOil)
    .Offers("ColliderFloor", &Action108::ColliderFloor);
