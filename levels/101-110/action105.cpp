/*
 * Drives two machines frame by frame from OnUpdate. The wheel of fortune spins towards
 * _targetAngle, and with the magnet in place its stop sends the tourists under the big clock. The
 * clockwork is a graph in _nodeMap, built once in Init, which TickClock walks from Wheel0 through
 * the axles that carry a wheel. UseWheel and GetWheel change only that map, and the next walk
 * shows the result. When the drive reaches Wheel7 backwards, BaseClockFallen and then
 * HandleGameLogic settle who dies.
 */
#include "levelkit/level.h"

/// A magnet lets two tourists win at the wheel of fortune, and they fetch their prize under the big clock.
/// Two wheels in other places turn its works backwards, and it comes down through the floor.
class Action105 : public ActionModel {
 public:
  STEPS(GetMagnet = 1, UseMagnet, SlidePullRod, GetWheel1, OpenKeyboard, CloseKeyboard, GetWheel2, UseWheel1,
        UseWheel2, ClickTimerClock = 20, AdjustPos = 30, SlidePwd1 = 50, SlidePwd2, SlidePwd3, SlidePwd4)
  Action105() {
    On(Step::UseMagnet, &Action105::UseMagnet, MayFail);
    On(Step::SlidePullRod, &Action105::SlidePullRod, MayFail);
    On(Step::GetWheel1, &Action105::GetWheel);
    On(Step::GetWheel2, &Action105::GetWheel);
    On(
        Step::UseWheel1, [this] { UseWheel(wheel1, Step::GetWheel1); }, MayFail);
    On(
        Step::UseWheel2, [this] { UseWheel(wheel2, Step::GetWheel2); }, MayFail);
    On(Step::ClickTimerClock, &Action105::ClickTimerClock);
    dragsOnlyHinted = true;
  }

  void Init() override {
    ActionModel::Init();
    InitWheelMap();
    SetGems();
    InitLevel1Clock();
    WindTimerClock();
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    if (_rotateDraw) TickDrawRotate();
    TickClock();
  }

  /// The loose wheels can be taken off again and put anywhere.
  bool IsPreHelpFinish(int step) override {
    // A wheel in the bar sits on no axle, so the two Get steps count as done until it is put back.
    // Wheel 1 starts on Point0, hence UseWheel1 asks for the middle and not for just any axle.
    if (step == Step::GetWheel1) return !IsMounted(wheel1);
    if (step == Step::GetWheel2) return !IsMounted(wheel2);
    if (step == Step::UseWheel1) return IsInMiddle(wheel1);
    // Moves the target of the hint to a middle axle on the way: wheelPoints[1] while Point1 is
    // empty, otherwise wheelPoints[2].
    if (step == Step::AdjustPos)
      adjustPos->SetPosition(wheelPoints[_nodeMap[Point1].Wheel ? 2 : 1]->Position());
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::SlidePullRod) return _rotateDraw;
    if (step == Step::GetWheel2) return !wheel2->IsActive();
    // With one loose wheel in the middle, a second one there closes the train and brings the clock
    // down, so the hint waits until the clockmaker and both tourists are under it.
    const bool closesTrain =
        (step == Step::UseWheel1 || step == Step::UseWheel2) && (IsInMiddle(wheel1) || IsInMiddle(wheel2));
    return closesTrain && !std::ranges::all_of(peoples, std::bind_front(&Action105::IsUnderClock, this));
  }

  void PwdRight() {
    PlaySound("chest");
    boxSpine->Play("animation_105");
    After(0.5f, [this] { wheel2->SetActive(true); });
  }

 private:
  // -- The wheel of fortune. It turns with the clock, so its angles are negative.
  static constexpr float prizeFrom = -60, prizeTo = -120;

  void UseMagnet() {
    if (!DropOn(drawRect)) return;
    magnetRect->Get<Image>()->SetEnabled(false);
    Place(magnetRect, {0, 34})->SetScale(0.75f);
    _magnetInstalled = true;
    if (!_rotateDraw) return;
    Done(Step::SlidePullRod);
    ChangeDrawRotateTarget();
  }

  void SlidePullRod() {
    if (_magnetInstalled) Done();
    PlaySound("switch");
    SetTouchable(pullRodTouch, false);
    pullRodTouch->Play("action");
    pointSpine->Play("action");
    // The remainder below keeps the start above -360, while the target is -720 or lower (with the
    // magnet -90 - 2 * 360 = -810 or lower). So there is over a full turn to go, and
    // TickDrawRotate never divides by zero.
    _targetAngle = (_magnetInstalled ? -90 : RandomDrawRotateTarget()) - 360.0f * Random::Int(2, 4);
    _startAngle = _recordAngle = std::fmod(_recordAngle, 360.0f);
    _rotateDraw = true;
  }

  static float RandomDrawRotateTarget() {
    // Draws from 0 to -300 and moves a hit on the prize on by 240 degrees: -90 becomes -330. That
    // fills the stretch from -300 to -360 which the draw leaves out, so without the magnet no spin
    // is aimed at the prize.
    const float angle = -Random::Range(0, 300);
    return IsPrize(angle) ? angle - 240 : angle;
  }

  static bool IsPrize(float angle) { return angle <= prizeFrom && angle >= prizeTo; }

  /// A spin under way runs on to an edge of the prize.
  void ChangeDrawRotateTarget() {
    // The target only ever moves further on, so the wheel need not turn back. A rest of -30 goes
    // to -60, the near edge; a rest of -200 goes on by 280 to -480, which is -120 after a full
    // turn, the far edge. IsPrize counts both edges in.
    const float rest = std::fmod(_targetAngle, 360.0f);
    if (!IsPrize(rest)) _targetAngle += (rest > prizeFrom ? prizeFrom : prizeTo - 360) - rest;
  }

  void TickDrawRotate() {
    // Falls from 1 at the start to 0 at the target and picks the speed from the curve. The clamp
    // below keeps a long frame from overshooting.
    const float left = (_recordAngle - _targetAngle) / (_startAngle - _targetAngle);
    _recordAngle =
        std::max(_targetAngle, _recordAngle - Time::Delta() * rotateSpeed * rotateSpeedCurve(left));
    drawRect->SetLocalRotation(_recordAngle);
    if (_recordAngle > _targetAngle) return;
    _rotateDraw = false;
    _magnetInstalled ? AttractPeople() : SetTouchable(pullRodTouch, true);
  }

  void AttractPeople() {
    PlaySound("bell");
    wish->SetActive(false);
    for (const int tourist : {1, 2}) {
      if (peoples[tourist]->IsFleeing()) continue;
      peoples[tourist]->SetScaleX(false);
      peoples[tourist]->PlayFace(FaceType::xin);
      peoples[tourist]->Play(AnimationType::LookUp);
      After(1, [this, tourist] { RunUnderClock(tourist); });
    }
  }

  void RunUnderClock(int who) { peoples[who]->InitMove(movePoints[who]->Position(), 12, "run2", ""); }

  // -- The works
  enum Axle { Wheel0, Wheel1, Wheel3, Wheel4, Wheel5, Wheel6, Wheel7, Point0, Point1, Point2, Point3, Axles };
  struct BindWheelNode {
    Axle Node;
    int BindMode;  // 1 on a belt, -1 where teeth meet
  };
  struct WheelNode {
    Ref<Node> Wheel;  // none on a free point
    std::vector<BindWheelNode> BindNodes;
    std::vector<int> BindClock;
  };

  void InitWheelMap() {
    // Each link is stored both ways, so the walk can come from either side. With wheel1 on Point0
    // the drive passes four links of -1 on its way to Wheel7, which turns forwards; through Point1
    // and Point2 it passes three, and Wheel7 turns backwards. Filling Point0, Point1 and Point2
    // together would close a ring and the walk would not end, so do not add a third loose wheel.
    constexpr std::tuple<Axle, Axle, int> links[] = {
        {Wheel0, Wheel1, -1}, {Wheel1, Point0, 1}, {Point0, Wheel3, -1}, {Wheel3, Wheel4, -1},
        {Wheel4, Wheel5, 1},  {Wheel5, Wheel6, 1}, {Wheel6, Wheel7, -1}, {Wheel0, Point1, -1},
        {Point1, Point2, -1}, {Point2, Wheel5, 1}, {Point3, Wheel5, 1}};
    constexpr std::pair<Axle, int> drives[] = {{Wheel0, 0}, {Wheel1, 1}, {Point0, 1},
                                               {Wheel4, 2}, {Wheel5, 2}, {Wheel5, 3},
                                               {Point2, 3}, {Point3, 3}, {Point3, 4}};
    for (const auto& [one, other, mode] : links) {
      _nodeMap[one].BindNodes.push_back({other, mode});
      _nodeMap[other].BindNodes.push_back({one, mode});
    }
    for (const auto& [axle, clock] : drives) _nodeMap[axle].BindClock.push_back(clock);
    // The scene lists wheels in the order of Axle, which has no Wheel2: index 2 is Wheel3 and
    // index 6 is Wheel7. A list that is too short throws here.
    for (int axle = Wheel0; axle <= Wheel7; ++axle) _nodeMap[axle].Wheel = wheels.at(axle);
    _nodeMap[Point0].Wheel = wheel1;
  }

  bool IsMounted(const Ref<Node>& wheel) const {
    // Free points hold none, so without the first test a wheel that is none would be found on one
    // of them.
    return wheel && std::ranges::find(_nodeMap, wheel, &WheelNode::Wheel) != _nodeMap.end();
  }

  bool IsInMiddle(const Ref<Node>& wheel) const {
    return wheel && (_nodeMap[Point1].Wheel == wheel || _nodeMap[Point2].Wheel == wheel);
  }

  void GetWheel() {
    const Ref<Node> taken = m_InputItem->node;
    for (WheelNode& axle : _nodeMap)
      if (axle.Wheel == taken) axle.Wheel = none;
    (taken == wheel1 ? wheel1 : wheel2) = none;
    GetItem();
  }

  void UseWheel(Ref<Node>& wheel, Step takeAgain) {
    for (const Axle point : {Point0, Point1, Point2, Point3}) {
      // During a hint Point0 and Point3 are barred, because the backward train does not pass them.
      // Otherwise the first free point under the drop takes the wheel, and a drop beside them all
      // leaves it unplaced.
      const bool isBarred = Hints().isHelping && (point == Point0 || point == Point3);
      if (isBarred || _nodeMap[point].Wheel || !LiesOn(wheelPoints[point - Point0])) continue;
      wheel = _nodeMap[point].Wheel = Place(wheelPoints[point - Point0]);
      wheel->Get<InputItem>()->Become(TouchType::Click, takeAgain);
      if (wheel == wheel1 && IsInMiddle(wheel)) Done(Step::UseWheel1);
      return;
    }
  }

  void TickClock() {
    // Speeds start from zero each frame and the walk raises those it reaches, so whatever lies
    // behind a removed wheel stops. After the fall the big clock is left out, or its death
    // animation would freeze.
    for (const Ref<Skeleton>& clock : clocks) clock->speed = 0;
    if (!_clockFallen) baseClockSpine->speed = 0;
    HandleNodeLogic(Wheel0, wheelSpeed, Wheel0);
  }

  /// Two loose wheels cannot close a ring, so it is enough never to turn back.
  void HandleNodeLogic(Axle axle, float giveSpeed, Axle parent) {
    const WheelNode& driven = _nodeMap[axle];
    if (!driven.Wheel) return;
    driven.Wheel->Rotate(giveSpeed * Time::Delta());
    for (const int clock : driven.BindClock) clocks[clock]->speed = 0.5f;
    if (axle == Wheel7 && !_clockFallen) {
      baseClockSpine->speed = 0.5f;
      // The walk comes here every frame while the train is closed; IsPending and then _clockFallen
      // keep it to one fall. The sign tells the direction, so wheelSpeed has to be positive.
      if (giveSpeed < 0 && !IsPending(&Action105::BaseClockFallen)) {
        Done(Step::UseWheel2);
        Decide();
        After(1, &Action105::BaseClockFallen);
      }
    }
    for (const BindWheelNode& link : driven.BindNodes)
      if (link.Node != parent) HandleNodeLogic(link.Node, giveSpeed * link.BindMode, axle);
  }

  // -- The big clock
  /// Each gem hides the hour that its wheel of the lock must show.
  void SetGems() {
    for (size_t place = 0; place < gems.size(); ++place) {
      // An hour is 30 degrees, clockwise from the top: 3 gives 90 degrees and a gem at the right.
      // The radius is the gem's own height, so the scene must place it at twelve o'clock, and a
      // second call would read a wrong radius.
      const float angle = 30 * lock->code[place] * degreesToRadians;
      gems[place]->SetLocalPosition(Vec2{std::sin(angle), std::cos(angle)} * gems[place]->LocalPosition().y);
    }
  }

  bool IsUnderClock(const Ref<People>& person) const { return person->IsNear(movePoints[1], 240); }

  void BaseClockFallen() {
    _clockFallen = true;
    PlaySound("spring");
    baseClockSpine->speed = 1;
    baseClockSpine->Play("death");
    After(0.75f, [this] {
      floorSpine->Play("animation");
      Effect::Show("FX/Rubble", floorSpine->node, 1.4f);
    });
    After(1, &Action105::HandleGameLogic);
  }

  void HandleGameLogic() {
    Shake(5);
    wish->SetActive(false);
    for (const Ref<People>& person : peoples)
      IsUnderClock(person) ? person->Die() : person->Flee(movePoints[0], 1, 12);
  }

  // -- The clocks in the arcade
  /// No two of them agree.
  void InitLevel1Clock() {
    constexpr float ahead[] = {0, 10, 4};
    for (size_t clock = 0; clock < std::size(ahead); ++clock) {
      level1ClockSpines.at(clock)->Play("idle", true);
      level1ClockSpines[clock]->Current()->time = ahead[clock];
    }
  }

  void WindTimerClock() {
    timerClockSpine->Play("motion");
    After(TimerClockLength, [this] { _canClickTimerClock = true; });
  }

  void ClickTimerClock() {
    // The click that uses the flag also clears it, so further clicks do nothing for 11.767
    // seconds: 1.767 until the clock is wound again and 10 of motion.
    if (!std::exchange(_canClickTimerClock, false)) return;
    timerClockSpine->Play("click");
    PlaySound("piano-5");
    SoundAfter(0.4f, "piano-3");
    After(1.767f, &Action105::WindTimerClock);
  }

  static constexpr float TimerClockLength = 10;
  std::vector<Ref<People>> peoples = Scene("peoples");      // the clockmaker, and the tourists
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // the exit, and their places under the clock
  Ref<Node> wish = Scene("wish"), drawRect = Scene("drawRect"), magnetRect = Scene("magnetRect");
  Ref<Skeleton> pullRodTouch = Scene("pullRodTouch"), pointSpine = Scene("pointSpine");
  float rotateSpeed = Scene("rotateSpeed", 200.0f), wheelSpeed = Scene("wheelSpeed", 10.0f);
  Curve rotateSpeedCurve = Scene("rotateSpeedCurve");  // over what is left of a spin; never 0
  std::vector<Ref<Node>> wheels = Scene("wheels"), wheelPoints = Scene("wheelPoints");
  Ref<Node> wheel1 = Scene("wheel1"), wheel2 = Scene("wheel2");  // none while they are in the bar
  Ref<Node> adjustPos = Scene("adjustPos");                      // where a hint takes a wheel
  std::vector<Ref<Skeleton>> clocks = Scene("clocks"), level1ClockSpines = Scene("level1ClockSpines");
  Ref<Lock> lock = Scene("lock");
  std::vector<Ref<Node>> gems = Scene("gems");
  Ref<Skeleton> boxSpine = Scene("boxSpine"), timerClockSpine = Scene("timerClockSpine");
  Ref<Skeleton> baseClockSpine = Scene("baseClockSpine"), floorSpine = Scene("floorSpine");

  std::array<WheelNode, Axles> _nodeMap;
  float _startAngle = 0, _targetAngle = 0, _recordAngle = 0;
  bool _magnetInstalled = false, _rotateDraw = false, _clockFallen = false, _canClickTimerClock = false;
};
COMPONENT(Action105).Offers("PwdRight", &Action105::PwdRight);
