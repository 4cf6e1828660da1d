#include "levelkit/level.h"

/// An upper floor of the works, with its air conditioner, its alarm and its door to the stairs.
class Action6_Floor : public Component {
 public:
  const std::vector<Ref<People>> people = Scene("people");
  const Ref<Node> point1 = Scene("point1"), point2 = Scene("point2");  // at its door, and beyond it

  bool IsAired() const { return isAirConditionOpen; }
  void Air() {
    isAirConditionOpen = true;
    unit->Play("kongtiao_dakai", true);
    wind->SetActive(true);
  }
  void Gas() {
    wind->SetActive(false);
    unit->Play("kongtiao_du1");
    unit->Queue("kongtiao_du2", true);
    cloud->SetActive(true);
    Warn();
  }
  void Warn() { warning->Play("animation", true); }

  void SetDoor(bool isOpen) {
    if (std::exchange(isDoorOpen, isOpen) == isOpen) return;
    door->Play(isOpen ? "open" : "close");
    SetTouchable(door, !isOpen);
    PlaySound("door");
  }

 private:
  Ref<Skeleton> unit = Scene("unit"), warning = Scene("warning"), door = Scene("door");
  Ref<Node> wind = Scene("wind"), cloud = Scene("cloud");
  bool isAirConditionOpen = false, isDoorOpen = false;
};
COMPONENT(Action6_Floor);

/// A lorry loses a canister of poison in the garage, and the air conditioning takes it to every floor. But
/// the guard must not see it fall, and the chemist takes his mask off only for a pizza.
class Action6 : public ActionModel {
 public:
  STEPS(Camera = 1, GetPizzaItem, UsePizzaItem, Rolling, GetGas, UseGas, AirCondition2, AirCondition3,
        AirCondition4, Door1, Door2, Door3, Door4, Computer)
  Action6() {
    On(Step::Camera, &Action6::TurnCamera, MayFail);
    On(Step::GetPizzaItem, &Action6::StealPizza);
    On(Step::UsePizzaItem, &Action6::ServePizza, MayFail);
    On(Step::Rolling, &Action6::RollUp);
    On(Step::UseGas, &Action6::FeedGas, MayFail);
    for (int i = 0; i < std::ssize(floors); ++i) {
      On(int(Step::AirCondition2) + i, [this, i] { SwitchOn(floors[i]); });
      On(int(Step::Door2) + i, [this, i] { floors[i]->SetDoor(true); });
    }
    On(Step::Computer, &Action6::ShakeComputer);
  }

  void Init() override {
    ActionModel::Init();
    floors.back()->Air();
  }
  bool IsPreHelpFinish(int step) override {
    return step == Step::Camera ? cameraArray == CameraArray::Right : ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override { return step == Step::GetGas && !isGasDown; }
  /// Only a pizza stops the chemist, and only gas the boss, for which a hint would come too late.
  bool IsDecided() const override {
    const bool isSeen = (isCarMoveIn || IsPending(&Action6::CarMoveIn)) && cameraArray != CameraArray::Right;
    const bool losesChemist =
        !pizzaSpine->node.IsActive() && (isSeen || (isUseGas && FloorOf(Chemist)->IsAired()));
    const bool losesBoss = isSeen && !isUseGas;
    return losesChemist || losesBoss || ActionModel::IsDecided();
  }

 private:
  enum class CameraArray { Left, Down, Right };
  enum Role { Boss, Clerk, Chemist, Guard };

  // -- The camera and the lorry
  void TurnCamera() {
    constexpr const char* ways[] = {"left", "down", "right"};
    if (isCarMoveIn) return;
    const int way = cameraClickTimes++ % 3;
    cameraArray = CameraArray(way);
    cameraSpine->Play(ways[way]);
    ShowOnMonitor(ways[way]);
    PlaySound("switch");
    if (cameraArray == CameraArray::Right) Done();
  }

  void ShowOnMonitor(const std::string& view) {
    monitor->SetSprite(LoadSprite("Action/Action006/view-" + view));
  }

  void RollUp() {
    Done(Step::Camera);  // its hint would come too late now
    RollingDoorSpine->Play("animation");
    PlaySound("whoosh");
    After(0.8f, &Action6::CarMoveIn);
  }

  void CarMoveIn() {
    isCarMoveIn = true;
    CarSpine->Play("motion");
    After(1.2f, &Action6::DropGas);
  }

  void DropGas() {
    if (cameraArray != CameraArray::Right) PeopleRunOut();
    GasDrop->node.SetActive(true);
    GasDrop->Play("GasDrop");
    SoundAfter(0.5f, "crash");
    After(0.75f, [this] { isGasDown = true; });
  }

  // -- The pizza
  void StealPizza() {
    GetItem();
    people[Guard]->PlayFace(FaceType::wenhao);
  }

  void ServePizza() {
    if (!DropOn(pizzaRect)) return;
    pizzaRect->SetActive(false);
    wish->SetActive(false);
    pizzaSpine->node.SetActive(true);
    pizzaSpine->Play("open");
    pizzaSpine->Queue("idol", true);
    After(0.8f, &Action6::PeopleTakeOffGasMask);
  }

  /// For a pizza he even stops running away.
  void PeopleTakeOffGasMask() {
    People& chemist = *people[Chemist];
    chemist.EndFlight();
    chemist.PlayFace(FaceType::xin);
    chemist.Play(AnimationType::TakeOffMask);
    chemist.peopleSpine->Play("unmasked", false, 1);
    After(1.5f, &Action6::PeopleTakeOffMaskEnd);
  }

  void PeopleTakeOffMaskEnd() {
    People& chemist = *people[Chemist];
    isPeopleTakeOffGasMask = true;
    if (isUseGas && FloorOf(Chemist)->IsAired()) return Choke(FloorOf(Chemist));
    chemist.EndFlight();
    chemist.InitMove(pizzaPoint->Position(), 8, "run_0", "munch");
  }

  // -- The gas
  void SwitchOn(Ref<Action6_Floor> floor) {
    if (floor->IsAired()) return;
    PlaySound("switch");
    floor->Air();
    if (isUseGas) GasFloor(floor);
  }

  void FeedGas() {
    if (!DropOn(GasEvent)) return;
    const Ref<Node> canister = Place(GasPos);
    canister->GetBelow<Skeleton>()->Play("animation");
    UseUp(canister, 2);
    GasEvent->SetActive(false);
    ductGas->SetActive(true);
    isUseGas = true;
    for (const Ref<Action6_Floor>& floor : floors)
      if (floor->IsAired()) GasFloor(floor);
  }

  void GasFloor(Ref<Action6_Floor> floor) {
    floor->Gas();
    After(0.5f, [this, floor] { Choke(floor); });
  }

  /// It also gets those who are out on the stairs, but once the level is lost nobody who got away.
  void Choke(Ref<Action6_Floor> floor) {
    if (floor == FloorOf(Chemist) && !isPeopleTakeOffGasMask) return RunAfter(0.1f, Chemist);
    for (const Ref<People>& person : floor->people)
      if (!isSucess || person->moveRoot->IsActive()) person->Die(AnimationType::Death_Eat);
  }

  // -- Running away
  /// The alarm climbs the house floor by floor. Nobody can be dead yet: the gas has only just come.
  void PeopleRunOut() {
    ShowOnMonitor("alarm");
    PlaySound("bell");
    for (const Ref<Action6_Floor>& floor : floors) floor->Warn();
    Run(Guard);
    RunAfter(1.5f, Chemist);
    RunAfter(3, Clerk);
    RunAfter(3, Boss);
  }

  void RunAfter(float seconds, Role who) {
    After(seconds, [this, who] { Run(who); });
  }

  void Run(Role who) {
    if (people[who]->IsFleeing() || !people[who]->moveRoot->IsActive()) return;
    if (who == Chemist) wish->SetActive(false);
    people[who]->PlayFace(FaceType::tanhao);
    people[who]->Flee(FloorOf(who)->point1, 0, 10, {this, [this, who] { PassDoor(who); }});
  }

  void PassDoor(Role who) {
    FloorOf(who)->SetDoor(true);
    people[who]->node.SetParent(stairwell, Keep::World);
    const bool losesLevel = who == Boss || (who == Chemist && !isPeopleTakeOffGasMask);
    if (!losesLevel) return HideInDoorway(*people[who]);
    people[who]->Flee(FloorOf(who)->point2, 0, 10, {this, [this, who] { GetAway(who); }});
  }

  /// Whose flight loses nothing goes no further: the gas may still come for him, and must find him.
  static void HideInDoorway(People& person) { person.Play(AnimationType::Scare, true); }

  void GetAway(Role who) {
    people[who]->moveRoot->SetActive(false);
    people[who]->isTakeOff = false;
    if (who == Boss) return After(0.3f, &Action6::Failed);  // in his door still stands the clerk
    FloorOf(who)->SetDoor(false);
    Failed();
  }

  Ref<Action6_Floor> FloorOf(Role who) const { return floors[who == Guard ? 0 : who == Chemist ? 1 : 2]; }

  // -- The computer
  void ShakeComputer() {
    if (++clickTimes < 4) return computer->Play("aniComputer");
    SetTouchable(computer, false);
    ReleaseAll(computer->node, {330, 500});
    computer->node.Get<Body>()->spin = -170;
    After(0.5f, [this] {
      Effect::Show("FX/Shards", computer->node, 0.6f);
      people[Boss]->PlayFace(FaceType::shengqi);
    });
  }

  std::vector<Ref<Action6_Floor>> floors = Scene("floors");  // the second to the fourth
  std::vector<Ref<People>> people = Scene("people");         // by Role
  Ref<Node> stairwell = Scene("stairwell");
  Ref<Skeleton> cameraSpine = Scene("cameraSpine");
  Ref<Image> monitor = Scene("monitor");
  Ref<Node> pizzaRect = Scene("pizzaRect"), pizzaPoint = Scene("pizzaPoint"), wish = Scene("wish");
  Ref<Skeleton> pizzaSpine = Scene("pizzaSpine");
  Ref<Skeleton> RollingDoorSpine = Scene("RollingDoorSpine"), CarSpine = Scene("CarSpine");
  Ref<ClipPlayer> GasDrop = Scene("GasDrop"), computer = Scene("computer");
  Ref<Node> GasEvent = Scene("GasEvent"), GasPos = Scene("GasPos"), ductGas = Scene("ductGas");

  CameraArray cameraArray = CameraArray::Left;
  int cameraClickTimes = 0, clickTimes = 0;
  bool isCarMoveIn = false, isGasDown = false, isUseGas = false, isPeopleTakeOffGasMask = false;
};
COMPONENT(Action6);
