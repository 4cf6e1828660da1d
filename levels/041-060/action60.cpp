/*
 * Runs a level in which a ball is given to one of two shooters again and again. The switch lights
 * the screen, whose solved numbers bring the fan onto the court through PeopleMoveOut. UseBall
 * picks the receiver and stores him in shootPeopleIndex, which the later methods read through
 * Shooter; ShootBall then throws or, once the trampoline stands, dunks. LeaveBall ends a shot and
 * puts the ball back into play, except after the fan's dunk, which breaks the hoop and decides the
 * level by whether the player is standing on it.
 */
#include "levelkit/level.h"

/// At half time the holder of a lucky ticket may take a shot. With a trampoline even the heaviest fan can
/// dunk, but the hoop cannot bear it: the player had better be standing on it by then.
class Action60 : public ActionModel {
 public:
  STEPS(LeftNum = 1, RightNum, GetJumpBed, UseJumpBed, GetBall, UseBall, GetInflator, UseInflator,
        ScreenSwich, GetBallHelp)
  Action60() {
    On(Step::UseJumpBed, &Action60::UseJumpBed, MayFail);
    On(Step::UseInflator, &Action60::UseInflator, MayFail);
    On(Step::GetBall, &Action60::GetBall, MayFail);
    On(Step::UseBall, &Action60::UseBall, MayFail);
    On(Step::ScreenSwich, &Action60::ClickSwich);
  }

  /// GetBallHelp is only the name of the hint for the ball that the player left.
  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::GetBallHelp; }
  int HelpIndex() override { return isBrokenBasket ? 0 : ballToFanHint; }

  bool IsPreHelpFinish(int step) override {
    // The ball can lie in either of two places, the one the fan leaves or the one the player
    // leaves, so each has its own hint and its own test.
    if (step == Step::GetBall) return !HasLeftBall(fan);
    if (step == Step::GetBallHelp) return !HasLeftBall(pro);
    if (step == Step::UseBall) return isPeopleOnHoop;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::LeftNum || step == Step::RightNum)
      return numClose->IsActive() || imageScreen->IsSolved();
    if (step == Step::GetBall) return !isBallFull;
    // The fan would dunk with it before the player stands on the hoop.
    if (step == Step::UseJumpBed) return isShooting && shootPeopleIndex == fan;
    // The hint to give the fan the ball also waits until he has reached the court, since Receiver
    // passes him over before that.
    return step == Step::UseBall && (isShooting || (Hints().tdHelp->Id == ballToFanHint && !isPeopleOnList));
  }

  /// The backboard is harmless until it comes down.
  void OnTriggerEnterEvent(Collider&, Node& who) override {
    if (isBrokenBasket) who.Get<People>()->Die();
  }

  // -- The lucky seat
  void PeopleMoveOut() {
    imageScreen->node.SetActive(false);
    peopleSelect->SetActive(true);
    // The ticket hangs on his body so that it travels with him until PeopleMoveIn hides it.
    ticket->SetParent(peoples[fan]->moveRoot);
    peoples[fan]->PlayFace(FaceType::Smile);
    peoples[fan]->InitMove(outPos1->Position(), 10, "run2", "idle", {this, &Action60::PeopleMoveIn});
  }

 private:
  void PeopleMoveIn() {
    ticket->SetActive(false);
    peoples[fan]->node.SetParent(court);
    // He is out of sight after the first leg, so he can be set down at the court's edge without a
    // visible jump, and walks in from there.
    peoples[fan]->moveRoot->SetPosition(outPos2->Position());
    peoples[fan]->InitMove(basketPos->Position(), 10, "run2", "idle",
                           {this, [this] { isPeopleOnList = true; }});
  }

  void ClickSwich() {
    if (std::exchange(isSwich, true)) return;
    PlaySound("switch");
    swichSpine->Play("animation");
    After(0.5f, &Action60::ScreenOpen);
  }

  void ScreenOpen() {
    screenClose->SetActive(false);
    numClose->SetActive(false);
    ticket->SetActive(true);
    SpinUp(0, 4);
    SpinUp(1, 6);
  }

  // Advances the wheel by one, then calls itself every 0.04 s until the stop shows. A wheel at 1
  // with stop 4 shows 2 at once, 3 after 0.04 s and 4 after 0.08 s. The step comes before the
  // test, so a wheel already on its stop still moves on.
  void SpinUp(int wheel, int stop) {
    imageScreen->Set(wheel, imageScreen->Shown(wheel) + 1);
    if (imageScreen->Shown(wheel) != stop) After(0.04f, [=, this] { SpinUp(wheel, stop); });
  }

  // -- The gear
  void UseJumpBed() {
    if (!DropOn(jumpBedRect)) return;
    jumpBedRect->SetActive(false);
    // Whether this node is active is the only record of the trampoline; UseBall and ShootBall both
    // read it.
    jumpBed->node.SetActive(true);
  }

  void UseInflator() {
    if (!DropOn(basketBall->node)) return;
    PlaySound("steam");
    basketBall->Play("animation");
    inflatorBask->node.SetActive(true);
    inflatorBask->Play("animation");
    After(1.8f, [this] {
      isBallFull = true;
      inflatorBask->node.SetActive(false);
    });
  }

  void GetBall() {
    // Until the pump has run its 1.8 s, or while a shot is under way, the click changes nothing
    // and the step stays open.
    if (isShooting || !isBallFull) return;
    Done();
    GetItem();
  }

  /// On its flight into the bar a ball still shows, but is no longer part of the level.
  bool HasLeftBall(int shooter) const {
    return ballEvent[shooter]->IsActive() && ballEvent[shooter]->Parent() == &node;
  }

  // -- The shots
  /// A ball that lies on both is for the nearer one.
  int Receiver() const {
    const bool isMeantForPro = Hints().isHelping && Hints().tdHelp->Id == ballToProHint;
    // The player is the answer in doubtful cases, even when the ball lies on nobody; DropOn then
    // turns the drop down. If it lies on both, 40 units from the player and 60 from the fan gives
    // the player, while equal distances give the fan.
    if (!isPeopleOnList || isMeantForPro || !LiesOn(peoples[fan]->moveRoot)) return pro;
    const auto distance = [this](int shooter) {
      return std::abs(peoples[shooter]->moveRoot->Position().x - m_InputItem->node.Position().x);
    };
    return LiesOn(peoples[pro]->moveRoot) && distance(pro) < distance(fan) ? pro : fan;
  }

  void UseBall() {
    const int receiver = Receiver();
    if (!DropOn(peoples[receiver]->moveRoot)) return;
    shootPeopleIndex = receiver;
    // Stays true until LeaveBall. After the fan's dunk nothing clears it, so no further shot can
    // begin.
    isShooting = true;
    Shooter().moveRoot->Find("held")->SetActive(true);
    // With the trampoline the run-up is at 12 instead of 6. A player on the hoop got there by a
    // dunk, so he leaps down at the faster speed too.
    const bool runs = jumpBed->node.IsActive(), leapsDown = receiver == pro && isPeopleOnHoop;
    Shooter().InitMove(shootPos->Position(), runs ? 12 : 6,
                       leapsDown ? "flying"
                       : runs    ? "run2"
                                 : "walk2",
                       "idle", {this, &Action60::ShootBall});
  }

  void ShootBall() {
    Shooter().SetScaleX(false);
    Shooter().moveRoot->Find("held")->SetActive(false);
    ball->node.SetActive(true);
    jumpBed->node.IsActive() ? Dunk() : Throw();
  }

  void Throw() {
    struct Shot {
      AnimationType move;
      const char *ballClip, *hoopClip;
      float hoopTime, idleTime, endTime;
      bool scores;
    };
    // Times count from the throw. In the third row the hoop moves and scores at 0.68 s, the
    // shooter idles at 1 s and the shot ends at 2.33 s. The end must stay the latest in a row, or
    // the idle clip would cut into the fan's walk back.
    static constexpr Shot shots[] = {{AnimationType::Shoot1, "Shot_1", nullptr, 0, 1, 2.16f, false},
                                     {AnimationType::Shoot2, "Shot_2", "open2", 0.77f, 0.66f, 1.73f, false},
                                     {AnimationType::Shoot3, "Shot_3", "open", 0.68f, 1, 2.33f, true}};
    const Shot shot = shots[Random::Int(0, 3)];
    Shooter().Play(shot.move);
    ball->Play(shot.ballClip);
    // The first shot has no hoop clip and leaves the hoop still. The row is captured by copy
    // because the timer outlives this call.
    if (shot.hoopClip) After(shot.hoopTime, [this, shot] { PlayBasketHoop(shot.hoopClip, shot.scores); });
    After(shot.idleTime, [this] { Shooter().Play(AnimationType::Idle); });
    After(shot.endTime, &Action60::MoveBack);
  }

  void PlayBasketHoop(std::string_view clip, bool scores) {
    PlaySound("drop-back");
    basketHoop->Play(clip);
    if (scores) peoples[photographer]->PlayFace(FaceType::xin);
  }

  void MoveBack() {
    // The player stays where he shot and keeps the ball at hand; the fan leaves it on the floor
    // and walks back to his place.
    if (shootPeopleIndex == pro) return LeaveBall(handPos);
    LeaveBall(floorPos);
    Shooter().InitMove(basketPos->Position(), 6, {this, [this] { peoples[fan]->SetScaleX(false); }});
  }

  void LeaveBall(Ref<Node> place) {
    isShooting = false;
    ball->node.SetActive(false);
    // Each shooter has his own resting ball, so shootPeopleIndex must still name the one who has
    // just shot.
    ballEvent[shootPeopleIndex]->SetPosition(place->Position());
    ballEvent[shootPeopleIndex]->SetActive(true);
  }

  // -- The dunks
  void Dunk() {
    ball->Play("Slam_dunk");
    Shooter().Play(AnimationType::Dunk);
    Shooter().AniPlay("aniDunk");
    After(1.25f, [this] {
      PlaySound("spring");
      jumpBed->Play("animation");
    });
    // The fan's dunk leads to the break, not to LeaveBall, so the outcome is already fixed when he
    // jumps.
    if (shootPeopleIndex == fan) {
      Decide();
      return After(1.7f, &Action60::BrokenBasket);
    }
    After(1.7f, [this] { PlayBasketHoop("open3", true); });
    After(2.83f, &Action60::MoveStand);
  }

  void MoveStand() {
    // Set as he starts for his stand, not on arrival. From the next line on the ball can be taken
    // and given to the fan, and BrokenBasket goes by this flag.
    isPeopleOnHoop = true;
    LeaveBall(floorPos);
    peoples[pro]->InitMove(standPos->Position(), 6, {this, [this] { peoples[pro]->SetScaleX(true); }});
  }

  void BrokenBasket() {
    // From here on the falling backboard kills whoever it touches, and HelpIndex returns 0.
    isBrokenBasket = true;
    PlaySound("glass");
    basketHoop->Play("open4");
    Shake(5);
    After(0.3f, &Action60::PeopleDie);
    if (!isPeopleOnHoop) return;
    peoples[pro]->SetScaleX(false);  // so that he comes to lie on the court, not behind the post
    peoples[pro]->AniPlay("aniFall");
  }

  void PeopleDie() {
    Effect::Show("FX/Rubble", peoples[fan]->moveRoot);
    peoples[fan]->Die();
    peoples[photographer]->Die();
    // The fan and the photographer die either way; only the player's place decides between the
    // full result and his escape.
    isPeopleOnHoop ? peoples[pro]->Die() : peoples[pro]->Flee(outPos2);
  }

  People& Shooter() const { return *peoples[shootPeopleIndex]; }

  // Indices into peoples; fan and pro also index ballEvent.
  static constexpr int fan = 0, pro = 1, photographer = 2;
  static constexpr int ballToProHint = 60006, ballToFanHint = 60100;
  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Node> outPos1 = Scene("outPos1"), outPos2 = Scene("outPos2");  // off the screen; off the court
  Ref<Node> court = Scene("court"), basketPos = Scene("basketPos");
  Ref<Node> shootPos = Scene("shootPos"), standPos = Scene("standPos");
  Ref<Node> handPos = Scene("handPos"), floorPos = Scene("floorPos");  // of the ball after a shot
  Ref<Skeleton> swichSpine = Scene("swichSpine");
  Ref<Node> screenClose = Scene("screenClose"), numClose = Scene("numClose");
  Ref<Node> ticket = Scene("ticket"), peopleSelect = Scene("peopleSelect");
  Ref<CodeWheels> imageScreen = Scene("imageScreen");
  Ref<Skeleton> basketBall = Scene("basketBall"), inflatorBask = Scene("inflatorBask");
  Ref<Skeleton> ball = Scene("ball");                     // in the air
  std::vector<Ref<Node>> ballEvent = Scene("ballEvent");  // as each shooter leaves it
  Ref<Skeleton> basketHoop = Scene("basketHoop"), jumpBed = Scene("jumpBed");
  Ref<Node> jumpBedRect = Scene("jumpBedRect");
  int shootPeopleIndex = fan;
  bool isSwich = false;         // the screen is on, or about to be
  bool isPeopleOnList = false;  // the fan is on the court
  bool isBallFull = false, isShooting = false, isPeopleOnHoop = false, isBrokenBasket = false;
};
COMPONENT(Action60).Offers("PeopleMoveOut", &Action60::PeopleMoveOut);
