#include "levelkit/level.h"

/// The windows of a mountain shrine, set as a painter sees them, free a ball of light. The yeti who is woken
/// with an axe kicks it against the cherry tree, and all its snow comes down on the visitors.
class Action75 : public ActionModel {
 public:
  STEPS(WindowUp = 1, WindowLeft, WindowRight, Tree, GetLightBall, UseLightBall, Bird, Pillar, GetAxe, UseAxe,
        FoxFace)
  Action75() {
    for (int window = 0; window < windows; ++window)
      On(
          int(Step::WindowUp) + window, [this, window] { ChangeWindowColor(window); }, MayFail);
    On(Step::GetLightBall, &Action75::GetLightBall, MayFail);
    On(Step::UseLightBall, &Action75::UseLightBall, MayFail);
    On(Step::UseAxe, &Action75::UseAxe, MayFail);
    On(Step::Bird, &Action75::SendBird);
    On(Step::Pillar, &Action75::MovePillar);
  }

  void Init() override {
    ActionModel::Init();
    for (int window = 0; window < windows; ++window)
      SpineOf(window)->HoldAt(changeFrom[windowColors[window]], 0);
  }

  bool IsPreHelpFinish(int step) override {
    const int window = step - int(Step::WindowUp);
    return window >= 0 && window < windows ? IsRight(window) : ActionModel::IsPreHelpFinish(step);
  }

  void HitTree(Collider&, Node&) {
    effectSnow->SetActive(true);
    for (const Ref<Skeleton>& flower : flowerRoot->GetAllBelow<Skeleton>()) flower->Play("action");
    for (const Ref<Skeleton>& snow : snows) snow->Play("action");
    After(0.3f, &Action75::PeopleDie);
  }

 private:
  static constexpr int windows = 3;  // upper, left, right
  /// By WindowColor: pink, orange, purple.
  static constexpr std::array changeFrom{"action_pinktoorange", "action_orangetopurple",
                                         "action_purpletopink"};

  // -- The windows
  Ref<Skeleton> SpineOf(int window) const { return lock->KeyOf(window)->Get<Skeleton>(); }
  bool IsRight(int window) const { return windowColors[window] == lock->code[window]; }
  bool IsWindowSortRight() const { return windowColors == lock->code; }

  void ChangeWindowColor(int window) {
    if (IsWindowSortRight()) return;
    int& color = windowColors[window];
    PlaySound("card-flip");
    SpineOf(window)->Play(changeFrom[color]);
    color = (color + 1) % std::ssize(changeFrom);
    if (IsRight(window)) Done();
    if (!IsWindowSortRight()) return;
    PlaySound("unlock");
    buildGold->Play("open");
  }

  // -- The ball and the door
  void GetLightBall() {
    if (!IsWindowSortRight()) return;
    Done();
    GetItem();
  }

  void UseLightBall() {
    if (DropOn(lightBallRect)) lightBallDoor->SetActive(true);
  }

  void UseAxe() {
    if (!DropOn(brokenRect)) return;
    Decide();  // without the ball in the door, a hint to it would come too late
    Work("animation", 1)->SetPosition(brokenRect->Position());
    After(1, &Action75::DoorBroken);
  }

  void DoorBroken() {
    PlaySound("crash");
    door->Play("action");
    for (const Ref<People>& visitor : peoples) {
      visitor->SetScaleX(true);
      visitor->Play(AnimationType::LookUp);
    }
    After(2.3f, &Action75::AddPowerBall);
  }

  void AddPowerBall() {
    PlaySound("whoosh");
    if (lightBallDoor->IsActive()) return ReleaseAll(lightBallDoor, {-500, 0});
    for (const Ref<People>& visitor : peoples) visitor->Flee(outPos);
  }

  void PeopleDie() {
    for (const Ref<People>& visitor : peoples) visitor->Die();
  }

  // -- The fox follows the bird, out of the pillar's way
  void SendBird() { birdMove->Init(birdPos->Position(), 10, "fly", "idle", {this, &Action75::BirdFlyEnd}); }

  void BirdFlyEnd() {
    foxMove->Init(foxPos->Position(), 10, "run", "idle", {});
    isFoxMove = true;
    pillarArrow->SetActive(!isPillarMove);
  }

  void MovePillar() {
    if (!isFoxMove || std::exchange(isPillarMove, true)) return;
    PlaySound("door");
    pillar->Play("aniPillar");
    pillarArrow->SetActive(false);
  }

  Ref<Lock> lock = Scene("lock");  // its keys are the windows, its code their colours
  std::vector<int> windowColors = Scene("startColors");
  Ref<Skeleton> buildGold = Scene("buildGold"), door = Scene("door");
  Ref<Node> lightBallRect = Scene("lightBallRect"), lightBallDoor = Scene("lightBallDoor");
  Ref<Node> brokenRect = Scene("brokenRect");
  Ref<Move> birdMove = Scene("birdMove"), foxMove = Scene("foxMove");
  Ref<Node> birdPos = Scene("birdPos"), foxPos = Scene("foxPos");
  Ref<ClipPlayer> pillar = Scene("pillar");
  Ref<Node> pillarArrow = Scene("pillarArrow");  // shows while it can be moved
  Ref<Node> flowerRoot = Scene("flowerRoot"), effectSnow = Scene("effectSnow");
  std::vector<Ref<Skeleton>> snows = Scene("snows");
  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Node> outPos = Scene("outPos");

  bool isFoxMove = false, isPillarMove = false;
};
COMPONENT(Action75).Offers("HitTree", &Action75::HitTree);
