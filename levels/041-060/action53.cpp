/*
 * Plays a football strand and a drone strand that may overlap. The sign falls, is picked up and
 * laid down, and the right player's next shot then goes up it into the melons, which brings the
 * seller over to quarrel. Separately, a kite comes loose and a drone is flown left and right;
 * TouchKite is called from both sides and acts when the two are in place together. Physics then
 * takes the drone down, and CollideFloor2 decides who dies by where the seller is at that moment.
 */
#include "levelkit/level.h"

/// A shop sign, laid down as a ramp, sends a football into the melons over a customer. While the seller
/// quarrels with the two players, a drone flies into a kite that hangs from the power line above them.
class Action53 : public ActionModel {
 public:
  STEPS(ClickSign = 1, GetSign, UseSign, ClickLeftPeople, ClickRightPeople, SlideKiteRope, SlideConsole)
  Action53() {
    On(Step::ClickSign, [this] {
      // Untouchable while it falls; CollideFloor makes it touchable again, as an item to pick up.
      SetTouchable(sign, false);
      ReleaseAll(sign->node);
    });
    On(Step::GetSign, [this] {
      sign->node.Get<Body>()->Hold();
      GetItem();
    });
    On(Step::UseSign, &Action53::UseSign, MayFail);
    On(Step::ClickLeftPeople, [this] { Kick(leftPlayer, FootballState::Left, &Action53::LeftPeopleShoot); });
    On(Step::ClickRightPeople,
       [this] { Kick(rightPlayer, FootballState::Right, &Action53::RightPeopleShoot); });
    On(Step::SlideKiteRope, &Action53::SlideKiteRope);
    On(Step::SlideConsole, &Action53::SlideConsole, MayFail);
  }

  // Each kick counts as done whenever the ball is not at that player's feet, so the hint follows
  // the ball as it goes back and forth.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::ClickLeftPeople) return footballState != FootballState::Left;
    if (step == Step::ClickRightPeople) return footballState != FootballState::Right;
    return ActionModel::IsPreHelpFinish(step);
  }
  /// The drone can be flown back any number of times.
  int HelpIndex() override { return isDroneInLeft && !isDroneBusy ? 53005 : 0; }
  // After the shock isDroneBusy stays true, so no further hint is given while the drone comes
  // down.
  bool HoldsHint(int step) override {
    if (isDroneBusy || IsPending(&Action53::KiteTurns)) return true;  // they may meet before the sign lies
    if (step == Step::GetSign) return !sign->IsEnabled();
    return (step == Step::SlideKiteRope || step == Step::SlideConsole) && !isSellerThere;
  }

  /// The sign has landed.
  void CollideFloor(Collider&, Node&) {
    // The sign may touch the floor several times. Become gives it the GetSign step, so later
    // contacts stop here.
    if (sign->stepIndex == Step::GetSign) return;
    PlaySound("crash");
    sign->Become(TouchType::Click, Step::GetSign);
  }

  /// So has the drone.
  void CollideFloor2(Collider&, Node&) {
    // The sparks are on only after TouchKite, so other contacts of the drone do nothing. Switching
    // them off below makes a second contact do nothing either.
    if (!droneEle->IsActive()) return;
    droneEle->SetActive(false);
    drone->spine->Play("death");
    Effect::Show("FX/Blast", drone->node, 1.4f);
    leftPlayer->Die();
    rightPlayer->Die();
    // isSellerThere turns true on his arrival, so a seller still on his way over is spared.
    if (isSellerThere) seller->Die();
    for (const Ref<People>& survivor : {bystander, seller}) {
      survivor->Startle();
      survivor->Flee(escape, 0, 12);
    }
  }

 private:
  // Left and Right mean that the ball lies at that player's feet. Flying refuses both kicks until
  // a pass lands; FlyOut refuses them for good.
  enum class FootballState { Left, Right, Flying, FlyOut };

  // -- The football
  void UseSign() {
    if (!DropOn(signRect)) return;
    signRect->DestroyChildren();  // its dashed outline
    Place(signRect, {8.4f, -18.3f})->SetLocalRotation(92);
    isSignInFloor = true;
  }

  void Kick(Ref<People> player, FootballState atHisFeet, void (Action53::*shoot)()) {
    // The state changes at the click, before the foot meets the ball, so a second click cannot
    // start another shot. A pass from the left lands after 0.2 + 0.8 = 1 s, one from the right
    // after 0.2 + 0.7 = 0.9 s.
    if (player->isDeath || footballState != atHisFeet) return;
    footballState = FootballState::Flying;
    player->Play(AnimationType::Kick);
    After(0.2f, shoot);
  }

  void Pass(std::string_view clip, float seconds, FootballState to) {
    PlaySound("tap");
    footballSpine->Play(clip);
    After(seconds, [this, to] { footballState = to; });
  }

  void LeftPeopleShoot() { Pass("open_2", 0.8f, FootballState::Right); }

  void RightPeopleShoot() {
    // The ramp is looked for at the moment of the shot, 0.2 s after the click. Without it the ball
    // just goes back to the left.
    if (!isSignInFloor) return Pass("open_1", 0.7f, FootballState::Left);
    footballState = FootballState::FlyOut;
    PlaySound("spring");
    footballSpine->Play("open_3");
    After(0.2f, &Action53::PeopleStartle);
    After(0.5f, &Action53::FruitsFallen);
    After(0.8f, &Action53::FootballFlyOutEnd);
  }

  void PeopleStartle() {
    for (const Ref<People>& player : {leftPlayer, rightPlayer}) {
      player->SetScaleX(false);
      player->PlayFace(FaceType::tanhao);
    }
  }

  void FruitsFallen() {
    PlaySound("crash");
    Ease::Turn(fruitBoard, -75, 10);
    ReleaseAll(fruits);
  }

  // -- The quarrel
  void FootballFlyOutEnd() {
    seller->PlayFace(FaceType::shengqi);
    seller->InitMove(sellerPlace->Position(), 10, "walk2", "idle", {this, &Action53::PeopleGotoAnger});
  }

  void PeopleGotoAnger() {
    // From here on the hints for the kite and the console are released, and the drone's crash
    // takes the seller too.
    isSellerThere = true;
    leftPlayer->InitMove(leftPlace->Position(), 10, "walk2", "idle",
                         {this, [this] { leftPlayer->SetScaleX(false); }});
    // The loop hangs on the right player's arrival alone, so that it is started once and not by
    // both players.
    rightPlayer->InitMove(rightPlace->Position(), 10, "walk2", "idle", {this, &Action53::PeopleAngerLoop});
  }

  void PeopleAngerLoop() {
    // The three timers interleave to one angry face every 1.5 s: right player at 0, seller at 1.5,
    // left player at 3, seller at 4.5, and the right player again at 6.
    Every(0, 6, [this] { rightPlayer->PlayFace(FaceType::shengqi); });
    Every(1.5f, 3, [this] { seller->PlayFace(FaceType::shengqi); });
    Every(3, 6, [this] { leftPlayer->PlayFace(FaceType::shengqi); });
  }

  // -- The kite and the drone
  void SlideKiteRope() {
    PlaySound("rope-cut");
    kiteSpine->Play("fengzheng_duan");
    After(1.3f, &Action53::KiteTurns);
  }
  void KiteTurns() {
    kiteSpine->Play("fengzheng_duan_daiji", true);
    kiteEle->SetActive(true);
    // The drone may be waiting on the right already, and then the shock comes at once.
    TouchKite();
  }

  void SlideConsole() {
    // The slide must point away from the side where the drone is: with the drone on the left, just
    // a slide to the right counts.
    if (isDroneBusy || m_InputType != (isDroneInLeft ? InputType::Right : InputType::Left)) return;
    Done();
    isDroneBusy = true;
    // A tap on the stick sends it back again, one on an arrow always to that side.
    consoleSpine->node.Get<InputItem>()->ways = {isDroneInLeft ? InputType::Left : InputType::Right};
    PlaySound("switch");
    consoleSpine->Play(isDroneInLeft ? "turn_right" : "turn_left");
    After(0.667f, isDroneInLeft ? &Action53::Console2RightEnd : &Action53::Console2LeftEnd);
  }

  void Console2RightEnd() {
    consoleSpine->Play("idle_right", true);
    drone->Init(droneRight->Position(), 30, "turn_right", "idle", {this, &Action53::Drone2RightEnd}, false);
  }

  void Drone2RightEnd() {
    // Both flags must be cleared before the test: TouchKite returns while isDroneInLeft is true,
    // and sets isDroneBusy again if the kite is there. Clearing it afterwards would hand a shocked
    // drone back to the console.
    isDroneInLeft = isDroneBusy = false;
    TouchKite();
  }

  void Console2LeftEnd() {
    isDroneInLeft = true;  // out of the kite's reach from now on
    consoleSpine->Play("idle_left", true);
    drone->Init(droneLeft->Position(), 30, "turn_left", "idle", {this, [this] { isDroneBusy = false; }},
                false);
  }

  /// With both in place the drone is shocked, and obeys the console no more.
  void TouchKite() {
    // An active kiteEle stands for a kite that has come loose and turned.
    if (isDroneInLeft || !kiteEle->IsActive()) return;
    isDroneBusy = true;
    Decide();
    // The kite may arrive in the 0.667 s between the slide to the left and the drone's departure.
    // The pending flight would otherwise carry the shocked drone off.
    Cancel(&Action53::Console2LeftEnd);
    drone->spine->Play("Electric_shock", true);
    droneEle->SetActive(true);
    // Once released, the drone falls, and its contact with the floor leads to CollideFloor2.
    After(1.5f, [this] { ReleaseAll(drone->node); });
  }

  Ref<People> bystander = Scene("bystander"), seller = Scene("seller");
  Ref<People> leftPlayer = Scene("leftPlayer"), rightPlayer = Scene("rightPlayer");
  Ref<Node> sellerPlace = Scene("sellerPlace"), leftPlace = Scene("leftPlace"),
            rightPlace = Scene("rightPlace");
  Ref<Node> escape = Scene("escape");
  Ref<InputItem> sign = Scene("sign");
  Ref<Node> signRect = Scene("signRect"), fruits = Scene("fruits"), fruitBoard = Scene("fruitBoard");
  Ref<Skeleton> footballSpine = Scene("footballSpine"), kiteSpine = Scene("kiteSpine"),
                consoleSpine = Scene("consoleSpine");
  Ref<Move> drone = Scene("drone");
  Ref<Node> droneLeft = Scene("droneLeft"), droneRight = Scene("droneRight");
  Ref<Node> kiteEle = Scene("kiteEle"), droneEle = Scene("droneEle");  // their sparks
  FootballState footballState = FootballState::Left;
  // isDroneInLeft turns false when the drone arrives on the right, but true again as soon as it
  // sets out for the left.
  bool isSignInFloor = false, isSellerThere = false, isDroneInLeft = true, isDroneBusy = false;
};
COMPONENT(Action53)
    .Offers("CollideFloor", &Action53::CollideFloor)
    .Offers("CollideFloor2", &Action53::CollideFloor2);
