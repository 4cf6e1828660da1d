#include <deque>

#include "levelkit/level.h"

/// A lift that goes one floor with each call, and turns round at the first and the third.
class Action42_Elevator : public Component {
 public:
  void PressSwitch() {
    PlaySound("switch");
    wallSwitch->Play("guan");
    After(0.1f, [this] { wallSwitch->Play("kai"); });
  }

  void Ride(Callback<> arrived) {
    if (floor != 2) isUp = floor == 1;
    const int from = std::exchange(floor, floor + (isUp ? 1 : -1));
    isMoving = true;
    node.Get<ClipPlayer>()->Play(Join("elevator", from, "_", floor));
    After(1, [=, this] {
      isMoving = false;
      doors->Play(Join(floor, "_jz"));
      arrived();
    });
  }

  Ref<Skeleton> doors = Scene("doors");
  int floor = Scene("floor");  // on the way: the one that it goes to
  bool isMoving = false;

 private:
  Ref<Skeleton> wallSwitch = Scene("wallSwitch");
  bool isUp = false;
};
COMPONENT(Action42_Elevator);

/// In a bowling hall a painter in a hard hat waits upstairs with his tree, and two people chat under a wooden
/// shelf. Burn that away, bring him down and let a bird rob him of his hat, and one ball makes a strike.
class Action42 : public ActionModel {
 public:
  STEPS(Window = 1, BirdWindow, BirdLeft, GetFire, UseFire, ElevatorSwichLeft, ElevatorSwichRight, DropShelf)
  Action42() {
    On(Step::Window, &Action42::DragWindow);
    On(Step::BirdWindow, &Action42::ClickBirdWindow);
    On(Step::BirdLeft, [this] {
      TakeOff(birdLeft);
      Tour(birdLeft);
    });
    On(Step::GetFire, &Action42::GetFire, MayFail);
    On(Step::UseFire, &Action42::UseFire, MayFail);
    On(Step::ElevatorSwichLeft, &Action42::ClickSwichLeft, MayFail);
    On(Step::ElevatorSwichRight, &Action42::ClickSwichRight, MayFail);
    On(Step::DropShelf, &Action42::DragDropShelf);
  }

  void Init() override {
    ActionModel::Init();
    painter->peopleFace->node.ToFront();  // or it would be hidden when he lifts his tree
  }

  int HelpIndex() override { return 42009; }

  bool IsPreHelpFinish(int step) override {
    if (step == Step::ElevatorSwichLeft) return elevatorLeft->floor == 3 || trip >= Trip::Inside;
    if (step == Step::ElevatorSwichRight) return elevatorRight->floor == 1;
    if (step == Step::UseFire) return isFireDown;
    if (step == Step::BirdWindow) return isHitBird;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (isFireTop || IsPending(&Action42::FireTopEnd) || painter->isDeath)
      return true;  // no hint leads to a win any more
    // Only a lift could still save him from the ball that is on its way.
    if (IsPending(&Action42::TopHitPeople) && LosesHat() && trip < Trip::Inside) return true;
    if (step == Step::BirdWindow)
      return IsRiding() || !birdWindow->node.Get<InputItem>()->IsEnabled() || LosesHat();
    return step == Step::DropShelf && trip != Trip::Out;
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    if (isFireTop && trip < Trip::Inside && !painter->isDeath &&
        painter->moveRoot->LocalPosition().y < -440) {
      painter->Die();
      DownPeopleOut();
    }
  }

 private:
  /// How far the painter has come with the left lift.
  enum class Trip { Waiting, Boarding, Inside, Out };
  bool IsRiding() const { return trip == Trip::Boarding || trip == Trip::Inside; }
  /// Beyond the edge of his floor, where only the lift bears him.
  bool IsInShaft() const { return painter->moveRoot->Position().x < shaftEdge->Position().x; }
  /// The bird has robbed him of it, or is about to.
  bool LosesHat() const { return isHitBird || IsPending(&Action42::HitBird); }

  /// A lift has a hint for each of its two rides. One that was left over would send it away again.
  void DoneBothRides(Step call) {
    Done(call);
    Done(call);
  }

  // -- The birds. One that flies takes no taps.

  void DragWindow() {
    PlaySound("door");
    window->Play("open");
    After(0.5f, [this] {
      birdWindow->node.ToFront();
      SetTouchable(birdWindow, true);
    });
  }

  void ClickBirdWindow() {
    TakeOff(birdWindow);
    if (IsRiding() || LosesHat()) return Tour(birdWindow);
    isPestered = true;
    Pester(0);
  }

  void TakeOff(Ref<Move> bird) {
    PlaySound("whoosh");
    SetTouchable(bird, false);
    HomeOf(bird) = bird->node.Position();
  }

  Vec3& HomeOf(Ref<Move> bird) { return bird == birdWindow ? birdBeginWindowPos : birdBeginPos; }

  void FlyHome(Ref<Move> bird) {
    bird->Init(HomeOf(bird), 30, "fly", "animation", {this, [bird] { SetTouchable(bird, true); }});
  }

  void Tour(Ref<Move> bird, int leg = 0) {
    const Ref<Node> point = birdFlyPointRoot->Child(leg);
    if (!point) return FlyHome(bird);
    bird->Init(point->Position(), 30, "fly", "fly", {this, [=, this] { Tour(bird, leg + 1); }});
  }

  void Pester(int leg) {
    if (leg == 5) return Swat();
    const Ref<Node> point = leg % 2 == 0 ? birdPeoplePos2 : birdPeoplePos1;
    birdWindow->Init(point->Position(), 30, "fly", "fly", {this, [=, this] { Pester(leg + 1); }});
  }

  void Swat() {
    painter->Play(AnimationType::Attack);
    painter->PlayFace(FaceType::shengqi);
    treeFllow->SetEnabled(false);
    treeFllow->node.SetParent(node);
    tree->Release();
    tree->spin = 120;
    FlyHome(birdWindow);
    After(1.3f, &Action42::HitBird);
  }

  void HitBird() {
    isHitBird = true;
    isPestered = false;
    if (painter->isDeath || painter->IsFleeing()) return;
    hardHat->SetParent(node);
    hardHat->SetActive(true);
    painter->ChangePeople(PeopleType::People29);
    EnterLift();
  }

  // -- The left lift, which fetches the painter

  void ClickSwichLeft() {
    if (elevatorLeft->isMoving || AreDoorsOpen()) return;
    elevatorLeft->PressSwitch();
    RideLeft();
  }

  bool AreDoorsOpen() {
    return IsPending(&Action42::ElevatorClose) || IsPending(&Action42::PeopleMoveFloor1Pos);
  }

  void RideLeft() {
    if (trip == Trip::Boarding) MissLift();
    elevatorLeft->Ride({this, &Action42::ElevatorLeftFloorEnd});
  }

  void MissLift() {
    trip = Trip::Waiting;
    painter->Stop();
    if (isDownDeath) return FleeUpstairs();  // he was on his way when the ball fell
    painter->Play(AnimationType::Idle, true);
    if (IsInShaft()) painter->InitMove(shaftEdge->Position(), 20);
  }

  void ElevatorLeftFloorEnd() {
    if (elevatorLeft->floor == 2 && IsHinted(Step::ElevatorSwichLeft))
      DoneAndNextHint(Step::ElevatorSwichLeft);
    if (elevatorLeft->floor != 3) return;
    PlaySound("bell");
    DoneBothRides(Step::ElevatorSwichLeft);
    EnterLift();
  }

  /// Once it is there, and the bird has left him alone.
  void EnterLift() {
    const bool isLiftHere = elevatorLeft->floor == 3 && !elevatorLeft->isMoving;
    if (trip != Trip::Waiting || isFireTop || isPestered || !isLiftHere) return;
    trip = Trip::Boarding;
    painter->InitMove(peopleElevatorPos->Position(), 10, "run2", "idle", {this, &Action42::Board});
  }

  void Board() {
    trip = Trip::Inside;
    shelfTop->Play("empty");  // there is nobody left to burn it for
    elevatorLeft->doors->Play("3_kai");
    After(0.5f, &Action42::ElevatorClose);
  }

  void ElevatorClose() {
    elevatorLeft->doors->Play("3_guan");
    painter->node.SetParent(peopleElevatorPos);
    After(0.5f, &Action42::ElevatorMoveDown);
  }

  void ElevatorMoveDown() {
    if (elevatorLeft->floor == 1 && !elevatorLeft->isMoving) {
      elevatorLeft->doors->Play("1_kai");
      After(1, &Action42::PeopleMoveFloor1Pos);
      return;
    }
    if (!elevatorLeft->isMoving) RideLeft();
    After(1.05f, &Action42::ElevatorMoveDown);
  }

  void PeopleMoveFloor1Pos() {
    painter->node.SetParent(peopleFloor1Pos);
    if (isDownDeath) return painter->Flee(peopleOutPos1);
    trip = Trip::Out;
    elevatorLeft->doors->Play("1_guan");
    painter->InitMove(peopleFloor1Pos->Position(), 6);
  }

  // -- The right lift and its blowtorch

  void ClickSwichRight() {
    if (elevatorRight->isMoving) return;
    elevatorRight->PressSwitch();
    elevatorRight->Ride({this, [this] {
                           if (elevatorRight->floor == 2 && IsHinted(Step::ElevatorSwichRight))
                             DoneAndNextHint(Step::ElevatorSwichRight);
                         }});
    if (elevatorRight->floor == 1) DoneBothRides(Step::ElevatorSwichRight);
  }

  void GetFire() {
    if (elevatorRight->floor != 1) return;
    Done();
    GetItem();
  }

  void UseFire() {
    const bool isTop = LiesOn(shelfTop->node) && !isFireTop && trip < Trip::Inside && !Hints().isHelping;
    const Ref<Skeleton> shelf = isTop ? shelfTop : shelfDown;
    if (!DropOn(shelf->node, isTop || !isFireDown)) return;
    PlaySound("fire");
    const Ref<Node> torch = Place(shelf->node, {-90, 110});
    torch->SetParent(node);  // its flame is in front of the painter
    torch->Get<Skeleton>()->Play("penghuo", true);
    UseUp(torch, 1);
    After(1, isTop ? &Action42::FireTopEnd : &Action42::FireDownEnd);
  }

  static void Burn(Ref<Skeleton> shelf, std::string_view clip) {
    shelf->Play(clip);
    shelf->node.Get<Collider>()->SetEnabled(false);
  }

  void FireTopEnd() {
    // He has boarded meanwhile, or stands in the door of the lift, and an empty floor does not burn.
    if (trip >= Trip::Inside || IsInShaft()) return;
    isFireTop = true;
    Burn(shelfTop, "rong_1");
    trip = Trip::Waiting;
    painter->Fall();
    painter->Startle();
  }

  void FireDownEnd() {
    isFireDown = true;
    Burn(shelfDown, "rong_2");
    for (const Ref<People>& person : pair) person->PlayFace(FaceType::wenhao);
  }

  // -- The balls

  void DragDropShelf() {
    if (IsPending(&Action42::CreateDrop)) return;
    // What has caught fire is gone by the time the ball gets there.
    const bool isTopOpen = isFireTop || (IsPending(&Action42::FireTopEnd) && trip == Trip::Waiting);
    const bool isDownOpen = isFireDown || IsPending(&Action42::FireDownEnd);
    const char* way = isTopOpen ? "qiu_2_2" : isDownOpen ? "qiu_2_3" : "qiu_2_1";
    PlaySound("switch");
    dropShelf->Play(way);
    listDrop[0]->Play(way);
    After(0.5f, [this] { listDrop[1]->Play("qiu_1"); });
    After(1, &Action42::CreateDrop);
    SoundAfter(isTopOpen ? 2 : 1.7f, "crash");
    if (isTopOpen) {
      After(2.5f, &Action42::DownPeopleOut);
      return;
    }
    After(1.5f, &Action42::TopHitPeople);
    if (!isDownOpen) return;
    Decide();
    After(2.6f, &Action42::DownHitPeople);
    After(2.8f, &Action42::DownHitPeople0);
  }

  void CreateDrop() {
    listDrop.push_back(Build("Action/Action042/DropBall", dropShelfPos)->Get<Skeleton>());
    listDrop.back()->Play("qiu_00");
    listDrop.front()->node.SetParent(node);  // it falls in front of the people
    listDrop.front()->node.Destroy(5);
    listDrop.pop_front();
  }

  /// Whether somebody has not yet run from the place where the balls come down.
  static bool IsInPlace(const Ref<People>& person) {
    return Vec2(person->moveRoot->LocalPosition()).Length() < 100;
  }

  /// Tells whether that was his end.
  bool HitPainter() {
    if (isHitBird) painter->Die();
    if (trip != Trip::Boarding) painter->Play(AnimationType::Hit);  // or he would slide on in its pose
    painter->PlayFace(FaceType::wenhao);
    return painter->isDeath;
  }

  void TopHitPeople() {
    if (trip < Trip::Inside && IsInPlace(painter) && HitPainter()) DownPeopleOut();
  }

  void DownHitPeople() {
    isDownDeath = true;
    PlaySound("crash");
    for (const Ref<People>& person : pair)
      if (IsInPlace(person)) person->Die();
    if (trip == Trip::Waiting && !isFireTop) FleeUpstairs();
  }

  void FleeUpstairs() {
    if (IsInShaft()) return painter->Flee(shaftEdge, 0, 20, {this, &Action42::RunToDoor});
    RunToDoor();
  }
  void RunToDoor() { painter->Flee(peopleOutPos3, 1.5f, 10, {this, &Action42::LeaveUpstairs}); }

  void LeaveUpstairs() {
    PlaySound("door");
    clubDoor->Play("open");
    After(0.3f, [this] {
      painter->node.SetActive(false);
      Failed();
    });
  }

  void DownHitPeople0() {
    if (trip != Trip::Out) return;
    painter->Stop();  // also on his way from the lift
    if (!HitPainter()) After(0.5f, [this] { painter->Flee(peopleOutPos1); });
  }

  void DownPeopleOut() {
    for (const Ref<People>& person : pair) person->Flee(peopleOutPos1);
  }

  Ref<Action42_Elevator> elevatorLeft = Scene("elevatorLeft"), elevatorRight = Scene("elevatorRight");
  Ref<Skeleton> window = Scene("window"), shelfTop = Scene("shelfTop"), shelfDown = Scene("shelfDown");
  Ref<Move> birdWindow = Scene("birdWindow"), birdLeft = Scene("birdLeft");
  Ref<Node> birdFlyPointRoot = Scene("birdFlyPointRoot");
  Ref<Node> birdPeoplePos1 = Scene("birdPeoplePos1"),
            birdPeoplePos2 = Scene("birdPeoplePos2");  // by his head
  Ref<Skeleton> dropShelf = Scene("dropShelf"), ball1 = Scene("ball1"), ball2 = Scene("ball2");
  Ref<Node> dropShelfPos = Scene("dropShelfPos");
  Ref<People> painter = Scene("painter");
  std::vector<Ref<People>> pair = Scene("pair");
  Ref<BoneFollower> treeFllow = Scene("treeFllow");
  Ref<Body> tree = Scene("tree");
  Ref<Node> hardHat = Scene("hardHat");  // the one that flies off
  Ref<Node> peopleElevatorPos = Scene("peopleElevatorPos"), peopleFloor1Pos = Scene("peopleFloor1Pos");
  Ref<Node> shaftEdge = Scene("shaftEdge");
  Ref<Node> peopleOutPos1 = Scene("peopleOutPos1"), peopleOutPos3 = Scene("peopleOutPos3");
  Ref<Skeleton> clubDoor = Scene("clubDoor");  // at peopleOutPos3
  std::deque<Ref<Skeleton>> listDrop{ball1, ball2};
  Vec3 birdBeginPos, birdBeginWindowPos;
  Trip trip = Trip::Waiting;
  bool isPestered = false, isHitBird = false, isFireTop = false, isFireDown = false, isDownDeath = false;
};
COMPONENT(Action42);
