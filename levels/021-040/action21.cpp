#include "levelkit/level.h"

/// A prison of three floors. Three buttons open all cells; the convicts knock down their guards and run for
/// the net at the end of the corridor, which a lever puts under power.
class Action21 : public ActionModel {
 public:
  STEPS(Swich1 = 1, Swich2, Swich3, PullRod, GetCheese, UseCheese, GetCrowbar, UseCrowbar, Danger, Rubbish)
  Action21() {
    On(Step::Swich1, [this] { OpenSwich(0); });
    On(Step::Swich2, [this] { OpenSwich(1); });
    On(Step::Swich3, [this] { OpenSwich(2); });
    On(Step::PullRod, &Action21::ClickPullRod);
    On(Step::UseCheese, &Action21::UseCheese, MayFail);
    On(Step::UseCrowbar, &Action21::UseCrowbar, MayFail);
    On(Step::Danger, &Action21::ClickDanger);
    On(Step::Rubbish, &Action21::ClickRubbish);
  }

  int HelpIndex() override { return isPullRodOpen ? 0 : 21004; }

 protected:
  /// One who breaks out: his floor, from 0, and his place on its net. The first place is the leader's.
  struct Convict {
    Ref<People> who;
    int floor, place;
  };

  /// He has reached the door in his corridor.
  virtual void MoveDoorEnd(Convict convict) {
    Run(convict.who, moveElePos[convict.floor][convict.place], [this, convict] { MoveEleEnd(convict); });
  }

  virtual void PowerOn() {
    warning->Play("animation", true);
    ele->Play("21_dianwang_daiji", true);
    PlaySound("electric");
    for (const Ref<People>& convict : onTheNet) convict->Die(AnimationType::Death_electr);
  }

  std::vector<Ref<Skeleton>> doors = Scene("doors");
  bool isPullRodOpen = false;  // from the swipe on, before the net shows it
  int switchesOn = 0;

 private:
  // -- The break-out

  void OpenSwich(int k) {
    swichs[k]->SetSprite(LoadSprite("Texture/mission_21/21_anniu"));
    PlaySound("switch");
    for (const auto& floor : lights) floor[k]->SetActive(true);
    if (++switchesOn == 3) BreakOut();
  }
  void BreakOut() {
    PlaySound("unlock");
    for (const Ref<Skeleton>& fence : fences) fence->Play("open");
    RunToDoor({peoples[0], 0, 0});
    Overpower(1, 3, atk6Pos, AnimationType::Death2);
    Overpower(2, 7, atk10Pos, AnimationType::Death3);
  }
  /// From `first` on, `peoples` has the floor's leader, its striker, a third convict, and the guard.
  void Overpower(int floor, int first, Ref<Node> atkPos, AnimationType death) {
    RunToDoor({peoples[first], floor, 0});
    RunToDoor({peoples[first + 2], floor, 2});
    const Convict striker{peoples[first + 1], floor, 1};
    const Ref<People> guard = peoples[first + 3];
    guard->PlayFace(FaceType::tanhao);
    Run(striker.who, atkPos, [this, striker, guard, death] { Strike(striker, guard, death); });
  }
  void Strike(Convict striker, Ref<People> guard, AnimationType death) {
    striker.who->SetScaleX(guard->moveRoot->Position().x > striker.who->moveRoot->Position().x);
    striker.who->Play(AnimationType::Attack);
    guard->Stop();
    After(0.5f, [this, striker, guard, death] {
      Effect::Show("Action/Action021/Blow", guard->moveRoot);
      guard->Die(death);
      RunToDoor(striker);
    });
  }
  void RunToDoor(Convict convict) {
    Run(convict.who, moveDoorPos[convict.floor], [this, convict] { MoveDoorEnd(convict); });
  }
  void MoveEleEnd(Convict convict) {
    onTheNet.push_back(convict.who);
    if (isPullRodOpen) {
      PlaySound("electric");
      convict.who->Die(AnimationType::Death_electr);
    } else if (convict.place == 0) {
      convict.who->Play(AnimationType::Open);
    }
  }
  void Run(Ref<People> who, Ref<Node> to, std::function<void()> then) {
    who->InitMove(to->Position(), 10, "run2", "idle", {this, std::move(then)});
  }

  // -- The power

  void ClickPullRod() {
    if (IsPending(&Action21::ShowEle)) return;
    isPullRodOpen = !isPullRodOpen;
    m_InputItem->ways = {isPullRodOpen ? InputType::Right : InputType::Left};
    pullRod->Play(isPullRodOpen ? "yaogan_1" : "yaogan_2");
    PlaySound("switch");
    After(0.6f, &Action21::ShowEle);
  }
  void ShowEle() {
    if (isPullRodOpen) return PowerOn();
    warning->HoldAt("animation", 0);
    for (const Ref<Skeleton>& door : doors) door->Play("idle");
    ele->Play("21_dianwang_jz", true);
  }

  // -- The cheese, for the guard of the second floor

  void ClickRubbish() {
    rubbish->Play("lajitong_daodi");
    cheese->SetActive(true);
    ReleaseAll(cheese, {1500, 0});
  }
  void UseCheese() {
    if (!DropOn(cheesePos)) return;
    Place(cheesePos);
    mouse->Stop();
    mouse->Init(mouseJumpPos->Position(), 8, "Ratrun", "Ratrun", {this, &Action21::MouseJump});
  }
  void MouseJump() {
    mouse->spine->Play("Ratjump");
    mouseAni->Play("aniMouse");
    After(jumpTime, &Action21::MouseEat);
  }
  void MouseEat() {
    mouse->spine->Play("eat_cheese", true);
    eatCheeseEffect->SetActive(true);
    peoples[6]->InitMove(movePos6->Position(), 6, "walk2", "idle", {this, &Action21::ChaseMouse});
  }
  void ChaseMouse() {
    mouse->node.SetScale({1, 1});
    mouseAni->Play("aniMouseOut");
    eatCheeseEffect->SetActive(false);
    After(jumpTime, [this] { mouse->Init(mouseOutPos->Position(), 10, "Ratrun", "Ratrun", {}); });
  }

  // -- The crowbar, for the guard of the third

  void ClickDanger() {
    dangerSpine->Play("idle1");
    ReleaseAll(crowbar);
    SetTouchable(crowbar, true);
  }
  void UseCrowbar() {
    if (!DropOn(lightPos)) return;
    Work("death", 1);
    lightTop->Play("death");
    After(0.2f, [this] { Effect::Show("FX/Shards", lightPos, 0.6f); });
    peoples[10]->InitMove(movePos10->Position(), 6, "walk2", "idle", {this, &Action21::LookAtLamp});
  }
  void LookAtLamp() {
    peoples[10]->Play(AnimationType::LookUp);
    After(1, [this] { peoples[10]->Play(AnimationType::Idle, true); });
  }

  using Nodes = std::vector<Ref<Node>>;
  std::vector<Ref<People>> peoples = Scene("peoples");  // 1 and 2 sleep through it all
  std::vector<Ref<Image>> swichs = Scene("swichs");
  std::array<Nodes, 3> lights{Scene("lightFloor1"), Scene("lightFloor2"), Scene("lightFloor3")};
  std::vector<Ref<Skeleton>> fences = Scene("fences");
  Nodes moveDoorPos = Scene("moveDoorPos");
  std::array<Nodes, 3> moveElePos{Scene("moveEleFloor1Pos"), Scene("moveEleFloor2Pos"),
                                  Scene("moveEleFloor3Pos")};
  Ref<Node> atk6Pos = Scene("atk6Pos"), atk10Pos = Scene("atk10Pos");  // between a guard's two places
  Ref<Skeleton> pullRod = Scene("pullRod"), ele = Scene("ele"), warning = Scene("warning");
  std::vector<Ref<People>> onTheNet;

  static constexpr float jumpTime = 0.4167f;
  Ref<Skeleton> rubbish = Scene("rubbish");
  Ref<Node> cheese = Scene("cheese"), cheesePos = Scene("cheesePos"), movePos6 = Scene("movePos6");
  Ref<MoveLoop> mouse = Scene("mouse");
  Ref<ClipPlayer> mouseAni = Scene("mouse");
  Ref<Node> mouseJumpPos = Scene("mouseJumpPos"), mouseOutPos = Scene("mouseOutPos");
  Ref<Node> eatCheeseEffect = Scene("eatCheeseEffect");

  Ref<Skeleton> dangerSpine = Scene("dangerSpine"), lightTop = Scene("lightTop");
  Ref<Node> crowbar = Scene("crowbar"), lightPos = Scene("lightPos"), movePos10 = Scene("movePos10");
};
COMPONENT(Action21);

/// Here the power also opens the doors in the corridors, so it must wait until everybody has run past them.
class Action21_TestB : public Action21 {
 public:
  bool HoldsHint(int step) override { return step == Step::PullRod && !isPullRodOpen && beforeTheDoors > 0; }
  /// So the hints have it switched off before the last button.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::PullRod && isPullRodOpen) return switchesOn < 2;
    return Action21::IsPreHelpFinish(step);
  }

 private:
  void MoveDoorEnd(Convict convict) override {
    --beforeTheDoors;
    if (!isPullRodOpen) return Action21::MoveDoorEnd(convict);
    convict.who->node.SetActive(false);
    Failed();
  }
  void PowerOn() override {
    for (const Ref<Skeleton>& door : doors) door->Play("open");
    Action21::PowerOn();
  }

  int beforeTheDoors = 7;
};
COMPONENT(Action21_TestB);
