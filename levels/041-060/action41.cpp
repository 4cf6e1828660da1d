#include "levelkit/level.h"

/// A ball from the gun, on its way straight up.
class Action41_Ball : public Component {
 public:
  void EveryFrame() override {
    constexpr float range = 1600;
    if (node.LocalPosition().y > range) node.Destroy();
  }
};
COMPONENT(Action41_Ball);

/// A prize on the belt. When it is hit it bursts, and what was in it drops onto the counter.
class Action41_Shelf : public Component {
 public:
  void OnBallHit(Collider& ball, Node&);
  bool IsOpen() const { return isOpen; }

  const bool isKing = Scene("isKing", false);

 private:
  void ShowEvent() {
    constexpr float counterY = -132;
    PlaySound("coin");
    coinEvent->SetActive(true);
    Ease::MoveTo(coinEvent, Vec2{counterX - node.LocalPosition().x, counterY}, 9,
                 {this, [this] { isOpen = true; }});
  }

  Ref<Skeleton> spine = Scene("spine");
  Ref<Node> coinEvent = Scene("coinEvent");
  float counterX = Scene("counterX");  // each has a place of its own there, so that none hides another
  bool isOpen = false;
};
COMPONENT(Action41_Shelf).Offers("OnBallHit", &Action41_Shelf::OnBallHit);

/// A banknote from the shooting gallery buys grandfather a balloon, which carries him off. Birds peck him
/// over to the pizza kiosk, where he comes down on its sign, on his wife, and the sign on the balloon seller.
class Action41 : public ActionModel {
 public:
  STEPS(Shoot = 1, GetCoin, GetMoney, UseMoney, Bird, UseAriBall, UseCoin, GetAirBall)
  Action41() {
    On(Step::Shoot, &Action41::ShootBall, MayFail);
    On(Step::GetCoin, &Action41::GetCoin);
    On(Step::UseMoney, &Action41::UseMoney, MayFail);
    On(Step::Bird, &Action41::ClickBird);
    On(Step::UseAriBall, &Action41::UseAriBall, MayFail);
    On(Step::UseCoin, &Action41::UseCoin, MayFail);
    On(Step::GetAirBall, &Action41::GetAirBall, MayFail);
  }

  bool HoldsHint(int step) override { return step == Step::GetMoney && !(king && king->IsOpen()); }

  /// Takes a prize off the belt, and its twin in the other round with it.
  void OnBallHit(Action41_Shelf& prize) {
    if (++ballNum > 8) Tasks().m_GiftNum = 1;
    prize.node.SetParent(shelf);
    if (const Ref<Node> twin = belt->Find(prize.node.Name())) twin->Destroy();
    if (!prize.isKing) return;
    king = prize;
    Done(Step::Shoot);
  }

  void OnBoardHit(Collider&, Node& board) {
    board.SetActive(false);
    PlaySound("crash");
    flyer->Startle();
    pizza->node.SetIndex(wish->Index());  // whom it falls on is behind it
    pizza->Release();
    pizza->AddTorque(600);
    pizzaPart->Release();
  }

  /// Whoever is struck dies, and the seller has seen enough.
  void OnTriggerEnterEvent(Collider&, Node& who) override {
    who.Get<People>()->Die();
    After(0.1f, [this] { seller->Flee(peopleOutPos); });
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    if (isPeopleDrop && flyer->moveRoot->LocalPosition().y <= 15) flyer->Die();
  }

 private:
  // -- The gallery

  void ShootBall() {
    if (IsPending(&Action41::Shoot)) return;
    gun->Play("sheji");
    After(0.5f, &Action41::Shoot);
  }

  void Shoot() {
    PlaySound("spring");
    Build("Action/Action041/shootBall", shootPos);
  }

  void GetCoin() {
    if (std::exchange(isGetCoin, true)) return m_InputItem->node.SetActive(false);
    GetItem();
  }

  // -- The seller

  void UseMoney() {
    if (!DropOn(airBallRect)) return;
    isUseMoney = true;
    seller->clickFaceType = FaceType::xin;
    seller->PlayFace();
    seller->InitMove(peoplePos->Position(), 6, {this, [this] { seller->SetScaleX(false); }});
  }

  void UseCoin() {
    if (DropOn(airBallRect)) seller->PlayFace(FaceType::shengqi);
  }

  void GetAirBall() {
    if (!isUseMoney) return seller->PlayFace(FaceType::shengqi);
    Done();
    GiveItem(airBall, 41003);
  }

  // -- The flight

  void UseAriBall() {
    if (!DropOn(flyer->moveRoot)) return;
    Decide();  // it is too late to free the birds
    wish->SetActive(false);
    airBallPeople->node.SetActive(true);
    flyer->PlayFace(FaceType::tanhao);
    flyer->Play(AnimationType::Flying);
    After(0.5f, &Action41::PeopleFly);
  }

  void FlyTo(Ref<Node> point, void (Action41::*then)(), float speed = 10) {
    flyer->InitMove(point->Position(), speed, "flying", "flying", {this, then});
  }

  void PeopleFly() {
    PlaySound("whoosh");
    flyer->AniPlay("peopleFly");
    FlyTo(peopleAirPos1, &Action41::BirdFlyPoint, 15);
    companion->PlayFace(FaceType::tanhao);
    companion->InitMove(flyer->node.Position(), 10, "run2", "idle");
  }

  void BirdFlyPoint() {
    if (!isBirdOpen) return FlyTo(peopleAirPos2, &Action41::PeopleMoveEnd);
    float delay = 0;
    for (const Ref<Move>& bird : birdList)
      After(std::exchange(delay, delay + 0.5f), [=, this] { BirdFly(bird); });
    FlyTo(peopleAirPos1_1, &Action41::MoveRight);
  }

  void MoveRight() {
    isMoveRight = true;
    FlyTo(peopleAirPos3, &Action41::PeopleMoveEnd);
    companion->InitMove({peopleAirPos3->Position().x, companion->moveRoot->Position().y, 0}, 6, "run2",
                        "idle");
  }

  void PeopleMoveEnd() {
    isPeopleDrop = true;
    boots->SetActive(true);
    flyer->Fall();
    flyer->Startle();
    airBallPeople->node.Get<Fllow>()->SetEnabled(false);
    airBallPeople->InitMoveNullSpine((isBirdOpen ? airBallPos2 : airBallPos1)->Position(), 10, {});
  }

  // -- The birds

  void ClickBird() {
    isBirdOpen = true;
    birdTree->Play("shuye_yikai");
  }

  void BirdFly(Ref<Move> bird) {
    const Vec3 perch = bird->node.Position();
    const auto peckAndReturn = [=, this] {
      bird->Init(perch, 50, "fly", "animation", {});
      Peck();
    };
    bird->Init(birdAirBallPos->Position(), 50, "fly", "fly", {this, peckAndReturn});
  }

  /// Each one before he has arrived pushes his goal further to the right.
  void Peck() {
    if (isMoveRight) return;
    PlaySound("tap");
    for (const Ref<Node>& point : {peopleAirPos1_1, birdAirBallPos})
      point->SetLocalPosition(point->LocalPosition() + Vec3{90, 0, 0});
    FlyTo(peopleAirPos1_1, &Action41::MoveRight);
  }

  Ref<Skeleton> gun = Scene("gun"), birdTree = Scene("birdTree");
  Ref<Node> shootPos = Scene("shootPos"), shelf = Scene("shelf"), belt = Scene("belt");
  Ref<People> flyer = Scene("flyer"), companion = Scene("companion"), seller = Scene("seller");
  Ref<Node> wish = Scene("wish");
  Ref<Node> boots = Scene("boots");  // by which the flyer strikes whom he lands on
  Ref<Node> airBallRect = Scene("airBallRect"), airBall = Scene("airBall");
  Ref<Move> airBallPeople = Scene("airBallPeople");
  Ref<Node> peoplePos = Scene("peoplePos"), peopleOutPos = Scene("peopleOutPos");
  Ref<Node> peopleAirPos1 = Scene("peopleAirPos1"), peopleAirPos2 = Scene("peopleAirPos2");
  Ref<Node> peopleAirPos1_1 = Scene("peopleAirPos1_1"),
            peopleAirPos3 = Scene("peopleAirPos3");  // with the birds
  Ref<Node> airBallPos1 = Scene("airBallPos1"), airBallPos2 = Scene("airBallPos2");
  Ref<Node> birdAirBallPos = Scene("birdAirBallPos");
  std::vector<Ref<Move>> birdList = Scene("birdList");
  Ref<Body> pizza = Scene("pizza"), pizzaPart = Scene("pizzaPart");
  Ref<Action41_Shelf> king;  // once it is hit
  int ballNum = 0;
  bool isGetCoin = false, isUseMoney = false, isBirdOpen = false, isMoveRight = false, isPeopleDrop = false;
};
COMPONENT(Action41).Offers("OnBoardHit", &Action41::OnBoardHit);

void Action41_Shelf::OnBallHit(Collider& ball, Node&) {
  ball.node.Destroy();
  node.Get<Collider>()->SetEnabled(false);
  node.Get<Image>()->SetEnabled(false);
  spine->speed = 1;
  After(isKing ? 1.8f : 1, &Action41_Shelf::ShowEvent);
  node.GetAbove<Action41>()->OnBallHit(*this);
}
