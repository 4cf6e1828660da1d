#include "levelkit/level.h"

/// Turns its object round and round, in the frames in which the level lets it.
class Action40_Rotate : public Component {
 public:
  void OnUpdate() {
    if (rotate) node.Rotate((stayLowSpeed ? lowSpeed : upperSpeed) * float(dir) * Time::Delta());
  }

  bool stayLowSpeed = Scene("stayLowSpeed", true);

 private:
  float lowSpeed = Scene("lowSpeed", 180.0f), upperSpeed = Scene("upperSpeed", 360.0f);  // degrees a second
  bool rotate = Scene("rotate", true);
  int dir = Scene("dir", -1);  // with the clock
};
COMPONENT(Action40_Rotate);

/// A coin wins a cake, the cake sets four mice running in the wheel that drives a swing boat, and the boat
/// flies off into the ticket queue. The businessman joins that queue only if he is given the money.
class Action40_TestB : public ActionModel {
 public:
  STEPS(ClickPacMan = 1, GetCoin, UseCoin, GetCake, GetMoney, UseMoney, UseCake, ClickTitle)
  Action40_TestB() {
    On(Step::ClickPacMan, &Action40_TestB::ClickPacMan);
    On(Step::GetCoin, [this] { TakePrize(coinSpine); });
    On(Step::UseCoin, &Action40_TestB::UseCoin, MayFail);
    On(Step::GetCake, [this] { TakePrize(cakeSpine); });
    On(Step::UseCake, &Action40_TestB::UseCake, MayFail);
    On(Step::ClickTitle, &Action40_TestB::ClickTitle);
    On(Step::GetMoney, &Action40_TestB::GetMoney);
    On(Step::UseMoney, &Action40_TestB::UseMoney, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    StartWishing();
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    rotate->OnUpdate();
  }

  /// Once the mice run, there is no time left to be led to the money.
  bool IsDecided() const override { return ActionModel::IsDecided() || (isBaited && !_getMoney); }
  /// No finger points at what is still on its way.
  bool HoldsHint(int step) override {
    const auto isToCome = [](const Ref<Node>& thing) { return thing && !thing->IsActive(); };
    return (step == Step::GetCoin && isToCome(coinGo)) || (step == Step::GetCake && isToCome(cakeGo)) ||
           (step == Step::GetMoney && isToCome(moneyTouch));
  }

 protected:
  /// How the businessman shows that he lacks something. This one never has enough.
  virtual void StartWishing() { Every(0, 2, &Action40_TestB::PeoplePlayCash); }
  virtual void StopWishing() {}

  std::vector<Ref<People>> peoples = Scene("peoples");  // the businessman, the one in the boat, the queue

 private:
  // -- The coin and the pusher

  void ClickPacMan() {
    PlaySound("button");
    pacManSpine->Play("open");
    After(3, [this] { coinSpine->Play("open"); });
    After(5, [this] { coinGo->SetActive(true); });
  }

  /// What can be picked up lies over the rig that has brought it there.
  void TakePrize(Ref<Skeleton> rig) {
    rig->node.SetActive(false);
    GetItem();
  }

  void UseCoin() {
    if (!DropOn(coinRect)) return;
    _coinGo = Place(coinParent);
    _coinGo->Get<OnCollionEvent2d>()->action = {{this, &Action40_TestB::CollideFloor}};
    ReleaseAll(_coinGo);
  }

  void CollideFloor(Collider&, Node&) {
    if (std::exchange(hasCoinLanded, true)) return;
    PlaySound("coin");
    After(0.5f, &Action40_TestB::UseCoinEnd);
  }

  void UseCoinEnd() {
    UseUp(_coinGo);
    pushCoinSpine->Play("tui_diao");
    After(0.2f, [this] { cakeSpine->Play("tui_diao"); });
    After(1.6f, [this] { cakeGo->SetActive(true); });
    After(3.5f, [this] { pushCoinSpine->Play("tui_diao_hui", true); });
  }

  // -- The mice: along the floor, up the chute, over the roof, and into the wheel

  void UseCake() {
    if (!DropOn(cakeRect)) return;
    Place(cakeParent);
    isBaited = true;
    cakeRect->SetActive(false);
    dream->SetActive(false);
    MouseBeginMove(0);
  }

  void MouseBeginMove(size_t mouse) {
    const auto climb = [this, mouse] {
      realMouse1[mouse]->node.SetActive(false);
      After(0.5f, [this, mouse] { MouseMoveUpDone(mouse); });
    };
    realMouse1[mouse]->Init(moveEnd1->Position(), 24, "Ratrun", "Ratidol", {this, climb});
    if (mouse + 1 < realMouse1.size()) After(0.5f, [this, mouse] { MouseBeginMove(mouse + 1); });
  }

  void MouseMoveUpDone(size_t mouse) {
    const auto crouch = [this, mouse] { After(0.2f, [this, mouse] { MouseDropDown(mouse); }); };
    realMouse2[mouse]->node.SetActive(true);
    realMouse2[mouse]->Init(moveEnd2->Position(), 24, "Ratrun", "Ratrun", {this, crouch});
  }

  void MouseDropDown(size_t mouse) {
    realMouse2[mouse]->node.SetParent(realMouseParent);
    realMouse2[mouse]->Init(moveEnd3[mouse]->Position(), 25, "Ratjump", "Ratrun",
                            {this, [this, mouse] { MouseKeepOnRunning(mouse); }});
  }

  void MouseKeepOnRunning(size_t mouse) {
    constexpr std::array slopes = {0.0f, 22.0f, 38.0f, 55.0f};  // of the wheel, where each runs
    Move& runner = *realMouse2[mouse];
    runner.node.SetLocalRotation(slopes[mouse]);
    runner.node.SetScale({-1, 1});
    runner.spine->speed = 2.5f;
    rotate->stayLowSpeed = false;
    if (mouse == 0) After(1, &Action40_TestB::SwingBroken);
    if (mouse == 1) {
      PlayDian(0);
      After(1, [this] { PlayDian(1); });
    }
  }

  void PlayDian(size_t spark) {
    PlaySound("electric");
    dianSpines[spark]->Play("40_dian", true);
  }

  // -- The swing

  void SwingBroken() {
    Decide();  // he may still be paid in time, but not if that has to be hinted
    PlaySound("whoosh");
    peoples[1]->Startle();
    swingSpine->Play("qiuqian_2");
    swingBaseSpine->Play("qiuqian_2");
    After(2.4f, &Action40_TestB::LookUp);
    After(3.9f, &Action40_TestB::PeopleDead);
  }

  /// The boat has torn off, and the queue watches it come.
  void LookUp() {
    peoples[2]->Play(AnimationType::LookUp);
    if (_peopleWait4Death) peoples[0]->Play(AnimationType::LookUp);
  }

  void PeopleDead() {
    _leave = !peoples[0]->IsNear(movePoints[0], 120);
    for (size_t i = _leave ? 1 : 0; i < peoples.size(); ++i) peoples[i]->Die();
    if (!_leave) return;
    StopWishing();
    peoples[0]->Flee(movePoints[1], 1, 12);
  }

  // -- The money

  void PeoplePlayCash() { peoples[0]->PlayFace(FaceType::cash); }

  void ClickTitle() {
    if (_getMoney) return titleSpine->Play("dianji");
    PlaySound("coin");
    SetTouchable(titleSpine, false);
    titleSpine->Play("dianji_qian");
    After(2.1f, [this] { moneyTouch->SetActive(true); });
  }

  void GetMoney() {
    _getMoney = true;
    titleSpine->Play("dianji_qian_nazou");
    GetItem();
    SetTouchable(titleSpine, true);
  }

  void UseMoney() {
    if (!DropOn(moneyRect, peoples[0]->peopleFace->node, !_leave)) return;
    StopWishing();
    peoples[0]->PlayFace(FaceType::xin);
    peoples[0]->InitMove(movePoints[0]->Position(), 10, "run", "",
                         {this, [this] { _peopleWait4Death = true; }});
  }

  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // his place in the queue, and his way out
  Ref<Skeleton> pacManSpine = Scene("pacManSpine"), coinSpine = Scene("coinSpine");
  Ref<Node> coinGo = Scene("coinGo"), coinRect = Scene("coinRect"), coinParent = Scene("coinParent");
  Ref<Skeleton> pushCoinSpine = Scene("pushCoinSpine"), cakeSpine = Scene("cakeSpine");
  Ref<Node> cakeGo = Scene("cakeGo"), cakeRect = Scene("cakeRect"), cakeParent = Scene("cakeParent");
  std::vector<Ref<Move>> realMouse1 = Scene("realMouse1"), realMouse2 = Scene("realMouse2");  // below, above
  Ref<Node> moveEnd1 = Scene("moveEnd1"), moveEnd2 = Scene("moveEnd2");
  std::vector<Ref<Node>> moveEnd3 = Scene("moveEnd3");
  Ref<Node> realMouseParent = Scene("realMouseParent");
  Ref<Node> dream = Scene("dream");  // of the mice
  std::vector<Ref<Skeleton>> dianSpines = Scene("dianSpines");
  Ref<Action40_Rotate> rotate = Scene("rotate");
  Ref<ClipPlayer> swingSpine = Scene("swingSpine"), swingBaseSpine = Scene("swingBaseSpine");
  Ref<Skeleton> titleSpine = Scene("titleSpine");
  Ref<Node> moneyTouch = Scene("moneyTouch"), moneyRect = Scene("moneyRect");
  Ref<Node> _coinGo;  // in the pusher
  bool hasCoinLanded = false, isBaited = false, _getMoney = false;
  bool _peopleWait4Death = false, _leave = false;
};
COMPONENT(Action40_TestB);

/// Here the businessman does not say what he wants. He grumbles now and then, until he is paid or runs.
class Action40 : public Action40_TestB {
  void StartWishing() override { After(Random::Range(4.0f, 7.0f), &Action40::PeopleRandomAnim); }
  void StopWishing() override { Cancel(&Action40::PeopleRandomAnim); }

  void PeopleRandomAnim() {
    peoples[0]->PlayFace(FaceType::shit);
    StartWishing();
  }
};
COMPONENT(Action40);
