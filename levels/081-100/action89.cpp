#include "levelkit/level.h"

/// The butcher marries on his roof, and all wear sausages. His two dogs get there the long way round: down
/// the laundry chute, through the house next door, and back over its fallen flag pole.
class Action89 : public ActionModel {
 public:
  STEPS(Door = 1, Sofa, GetHummer, UseHummer, Power, GetKey, UseKey, Marry, MarryChange, HideMarry, Password,
        HidePassword, PasswordNum1, PasswordNum2, PasswordNum3, PasswordNum4, PasswordNum5, PasswordNum6,
        WasherL, WasherR, Message1, HideMessage1, Message2, HideMessage2)
  Action89() {
    On(Step::Door, &Action89::ClickDoor);
    On(Step::UseHummer, &Action89::UseHummer, MayFail);
    On(Step::UseKey, &Action89::UseKey, MayFail);
    On(Step::Power, &Action89::DragPower, MayFail);
    On(Step::MarryChange, &Action89::DragMarry);
    On(Step::WasherL, [this] { OpenWasher(*washers[0], *lostBone); });
    On(Step::WasherR, [this] { OpenWasher(*washers[1], *key); });
  }

  void OnUpdate() override { LayCord(); }

  void DragBegin() override {
    ActionModel::DragBegin();
    if (HoldsPlug()) powerTop->Hold();
  }

  /// It falls, too, when a hint has refused its step.
  void DragEnd() override {
    ActionModel::DragEnd();
    if (HoldsPlug()) powerTop->Release();
  }

  /// For wheels that have all been turned past their numbers.
  int HelpIndex() override { return password->IsSolved() ? 0 : 89050; }

  bool HoldsHint(int step) override {
    if (step == Step::Power) return powerTop->node.LocalPosition().y > plugOnFloor + 10;
    const Ref<ClipEntry> slide = sofa->Current();
    return step == Step::GetHummer && slide && !slide->IsComplete();
  }

  void PasswordRight() {
    PlaySound("unlock");
    shackle->Play("unlock");
    lockPassword->SetActive(false);
    alleyGate->Play("open");
    Skip({Step::Power, Step::MarryChange});
    Open(HouseR1);
  }

 private:
  /// Where the dogs wait, each time for something to open.
  enum DogPos { HouseR2, HouseR1, HouseL2, HouseTopL };

  // -- The four things in their way
  void ClickDoor() {
    doorwood->Play("action");
    After(0.4f, [this] {
      PlaySound("door");
      door->Play("open");
      dream->SetActive(false);
      Open(HouseR2);
    });
  }

  void UseKey() {
    if (!DropOn(doorTopLock->node)) return;
    PlaySound("unlock");
    doorTopLock->Play("animation");
    After(0.5f, [this] {
      PlaySound("door");
      doorTop->Play("open");
      Open(HouseL2);
    });
  }

  void UseHummer() {
    if (!DropOn(flagRect)) return;
    Work("animation", 1)->SetPosition(flagRect->Position());
    After(1, [this] {
      PlaySound("crash");
      flag->Play("collapse");
    });
    After(2, [this] { Open(HouseTopL); });
  }

  // -- The dogs
  void Open(DogPos stage) {
    isOpen[stage] = true;
    for (const int dog : {0, 1})
      if (waitsAt[dog] == stage) Reach(dog, stage);
  }

  /// A dog waits at a stage, or goes on from it if it can.
  void Reach(int dog, DogPos stage) {
    waitsAt[dog] = stage;
    if (!isOpen[stage]) return;
    waitsAt[dog].reset();
    switch (stage) {
      case HouseR2:
        return Run(dog, {doorOutPos, houseRFloor1Pos[dog]}, HouseR1);
      case HouseR1:
        return Run(dog, {houseLFloor1Pos, houseLFloor2OutPos, houseLFloor2Pos[dog]}, HouseL2);
      case HouseL2:
        if (dog == 0) return Run(dog, {houseLTopOutPos, houseLTopPos[dog]}, HouseTopL);
        return Run(dog, {houseLFloor2Pos[0], houseLTopOutPos, houseLTopPos[dog]}, HouseTopL);
      case HouseTopL:
        if (dog == 0) Frighten();
        return Attack(dog, dog);
    }
  }

  void Run(int dog, std::vector<Ref<Node>> way, DogPos goal) {
    if (way.empty()) return Reach(dog, goal);
    const Ref<Node> next = way.front();
    way.erase(way.begin());
    const auto goOn = [=, this] {
      if (next == doorOutPos) dogs[dog]->node.SetPosition(houseRFloor1OutPos->Position());  // the chute
      Run(dog, way, goal);
    };
    dogs[dog]->Init(next->Position(), dogSpeed, "run", "idle2", {this, goOn});
  }

  /// They turn to run, but there the roof ends.
  void Frighten() {
    for (const Ref<People>& person : peoples) {
      person->SetScaleX(true);
      person->Startle();
    }
  }

  void Attack(int dog, int victim) {
    const auto bite = [=, this] {
      peoples[victim]->Die();
      if (victim == 0) After(0.8f, [=, this] { Attack(dog, 2); });
    };
    dogs[dog]->Init(peoplePos[victim]->Position(), dogSpeed, "run", "attack", {this, bite});
  }

  // -- The laundry
  bool HoldsPlug() const {
    return m_InputItem && m_InputItem->IsEnabled() && m_InputItem->stepIndex == Step::Power;
  }

  void DragPower() {
    if (!DropOn(powerRect)) return;
    PlaySound("switch");
    SetTouchable(powerTop, false);
    powerTop->node.SetPosition(powerRect->Position());
    for (const Ref<Skeleton>& washer : washers) washer->Play("running", true);
    for (const Ref<Node>& display : displays) display->SetActive(true);
  }

  /// It hangs in a loop from between the machines to the foot of the plug.
  void LayCord() {
    constexpr int pieces = 12;
    const Vec2 from = cord->node.Position(), to = powerTop->node.ToWorld({0, -28});
    const Vec2 low{from.x, std::min(from.y, to.y)};
    cord->points.clear();
    for (int point = 0; point <= pieces; ++point) {
      const float part = static_cast<float>(point) / pieces;
      cord->points.push_back(Lerp(Lerp(from, low, part), Lerp(low, to, part), part));
    }
  }

  void OpenWasher(Skeleton& washer, Node& load) {
    PlaySound("door");
    washer.Play("opendoor", false, 1);
    load.SetActive(true);
  }

  // -- The photo
  void DragMarry() {
    PlaySound("card-flip");
    isMarryPic = !isMarryPic;
    marry->Play(isMarryPic ? "idle1" : "idle2");
    marryText->Play(isMarryPic ? "marryTextHide" : "marryTextShow");
  }

  static constexpr float dogSpeed = 15;

  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Move>> dogs = Scene("dogs");
  // The way of the dogs; a list has a place for each of them.
  Ref<Node> doorOutPos = Scene("doorOutPos"), houseRFloor1OutPos = Scene("houseRFloor1OutPos");
  Ref<Node> houseLFloor1Pos = Scene("houseLFloor1Pos"), houseLFloor2OutPos = Scene("houseLFloor2OutPos");
  Ref<Node> houseLTopOutPos = Scene("houseLTopOutPos");
  std::vector<Ref<Node>> houseRFloor1Pos = Scene("houseRFloor1Pos"), houseLTopPos = Scene("houseLTopPos");
  std::vector<Ref<Node>> houseLFloor2Pos = Scene("houseLFloor2Pos");
  std::vector<Ref<Node>> peoplePos = Scene("peoplePos");  // in front of each victim

  Ref<Skeleton> door = Scene("door"), doorwood = Scene("doorwood"), sofa = Scene("sofa");
  Ref<Skeleton> doorTop = Scene("doorTop"), doorTopLock = Scene("doorTopLock"), flag = Scene("flag");
  Ref<Node> dream = Scene("dream"), flagRect = Scene("flagRect"), lockPassword = Scene("lockPassword");
  Ref<Lock> password = Scene("password");
  Ref<ClipPlayer> shackle = Scene("shackle"), marryText = Scene("marryText");
  Ref<Skeleton> alleyGate = Scene("alleyGate"), marry = Scene("marry");
  std::vector<Ref<Skeleton>> washers = Scene("washers");
  std::vector<Ref<Node>> displays = Scene("displays");
  Ref<Node> key = Scene("key"), lostBone = Scene("lostBone"), powerRect = Scene("powerRect");
  Ref<Body> powerTop = Scene("powerTop");
  float plugOnFloor = Scene("plugOnFloor");  // its height there
  Ref<Line> cord = Scene("cord");

  std::array<bool, 4> isOpen{};                                    // the way on from each stage
  std::array<std::optional<DogPos>, 2> waitsAt{HouseR2, HouseR2};  // none while it runs
  bool isMarryPic = true;
};
COMPONENT(Action89).Offers("PasswordRight", &Action89::PasswordRight);
