/*
 * Runs two chains that meet at the sign. In one the wrench loosens the box, the burst opens the
 * umbrellas, and the nest sends the guard under the sign. In the other the window sends the bird
 * to the burger, and the boy runs after it into the tube man, which the wind machine fills.
 * ClickSign needs only the second chain; HandleGameLogic then looks at where the guard stands and
 * either kills him or fails the level. OnUpdate keeps the big jets going once the hose has burst.
 */
#include "levelkit/level.h"

/// A burst hose opens three umbrellas, off which a nest bounces onto the guard, who comes over to complain. A
/// boy chases his burger into the tube man, and that throws him onto the sign above them all.
class Action106 : public ActionModel {
 public:
  STEPS(GetWrench = 1, UseWrench, PressFireBox, ClickNest, SlideWindow, GetWindMachine, UseWindMachine,
        ClickSign, ClickBell = 10)
  Action106() {
    On(Step::UseWrench, &Action106::UseWrench, MayFail);
    On(Step::PressFireBox, &Action106::PressFireBox, MayFail);
    On(Step::ClickNest, &Action106::ClickNest, MayFail);
    On(Step::ClickBell, &Action106::ClickBell);
    On(Step::SlideWindow, &Action106::SlideWindow);
    On(Step::UseWindMachine, &Action106::UseWindMachine, MayFail);
    On(Step::ClickSign, &Action106::ClickSign, MayFail);
    dragsOnlyHinted = true;
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    if (_stayWaterShoot) Shoot(particleShootHigh);
  }

  /// The quickest tap is over before it presses anything, but opens the loose box as well.
  void Click() override {
    ActionModel::Click();
    if (_fireBoxBroken && Input().TouchedUI == fireBox) Try(m_InputItem);
  }

  void PressEnd() override {
    ActionModel::PressEnd();
    _playFaceOnceByPress = false;
  }

  bool HoldsHint(int step) override {
    // The hint for the sign waits for a full tube man and for the guard in his place, since
    // without him the fall ends in Failed.
    return (step == Step::PressFireBox && !_fireBoxBroken) || (step == Step::ClickNest && !_umbrellaOpened) ||
           (step == Step::GetWindMachine && !windMachineTouch->IsEnabled()) ||
           (step == Step::ClickSign && !(_dollFull && IsGuardUnderSign()));
  }

 private:
  // Everyone from index 2 on, so the boy and the guard must stay first. The view refers to peoples
  // and copies nobody.
  auto Customers() const { return peoples | std::views::drop(2); }

  void AllPeopleQuestion() {
    for (const Ref<People>& customer : Customers()) customer->PlayFace(FaceType::wenhao);
  }

  // -- The hose
  static void Shoot(const std::vector<Ref<ParticleGenerator>>& jets) {
    for (const Ref<ParticleGenerator>& jet : jets) jet->Shoot();
  }

  void UseWrench() {
    if (!DropOn(wrenchRect)) return;
    Work("animation", 2)->SetPosition(wrenchRect->Position());
    After(2, [this] {
      PlaySound("unlock");
      fireBoxCover->Get<ClipPlayer>()->Play("Action106_Broken");
    });
    // The box counts as loose only at 2.167 seconds, just after the cover breaks; until then a
    // press still gives the small jets.
    After(2.167f, [this] { _fireBoxBroken = true; });
  }

  void PressFireBox() {
    // The order of the tests matters: a burst box ignores presses, a loose one bursts without any
    // minimum time, and only a tight one asks for more than 0.5 seconds. That last press merely
    // squirts, without Done, and the flag keeps the sound and the faces to once until PressEnd.
    if (_stayWaterShoot) return;
    if (_fireBoxBroken) return Burst();
    if (m_InputItem->pressTimer <= 0.5f) return;
    Shoot(particleShoots);
    if (std::exchange(_playFaceOnceByPress, true)) return;
    PlaySound("splash");
    AllPeopleQuestion();
  }

  void Burst() {
    Done();
    _stayWaterShoot = true;
    PlaySound("splash");
    ReleaseAll(fireBoxCover, {200, 1200});
    After(1, [this] {
      for (const Ref<People>& customer : Customers()) customer->Play(AnimationType::Umbrella, true);
      for (const Ref<Skeleton>& umbrella : umbrellaSpines) {
        // Looked up a second after the burst, as the sign may have come down on the customers in
        // the meantime.
        umbrella->node.SetActive(!peoples[2]->isDeath);
        umbrella->Play("open");
      }
    });
    After(1.167f, [this] { _umbrellaOpened = true; });
  }

  // -- The guard
  void ClickNest() {
    if (IsPending(&Action106::AllPeopleQuestion)) return;  // an egg is in the air
    // With the umbrellas shut only an egg drops. There is no Done, so the nest can be clicked
    // again once the faces have reacted.
    if (!_umbrellaOpened) {
      nestSpine->Play("4_diao");
      After(0.8f, &Action106::AllPeopleQuestion);
      return;
    }
    Done();
    nestSpine->Play("2_diao");
    SoundAfter(0.8f, "spring");
    After(1.767f, &Action106::People1Anger);
  }

  void People1Anger() {
    nestSpine->node.SetActive(false);
    wornNest->SetActive(true);
    peoples[1]->PlayFace(FaceType::shengqi);
    barrierSpine->Play("action1");
    // The boy may die with the sign during this second, and then the guard stays where he is.
    After(1, [this] {
      if (!peoples[0]->isDeath)
        peoples[1]->InitMove(movePoints[2]->Position(), 10, {this, &Action106::People1Wait4Death});
    });
  }

  void People1Wait4Death() { peoples[1]->LookUp(FaceType::shengqi); }

  bool IsGuardUnderSign() const { return peoples[1]->IsNear(movePoints[2], 80); }

  void ClickBell() {
    PlaySound("bell");
    peoples[1]->PlayFace(FaceType::wenhao);
    bellSpine->Play("menling_daiji");
    bellSpine->Queue("menling_sg", true);
  }

  // -- The bird and the burger
  void Fly(int stop, Callback<> arrived) {
    bird->Init(birdPoints[stop]->Position(), 20, "fly", "fly", arrived);
  }

  void SlideWindow() {
    PlaySound("whoosh");
    windowAnim->Play("blindClose");
    // The flight is chained by callbacks: to point 0, then under a new parent to point 1, where
    // one burger is hidden and the bird's own shown, then away to point 2.
    After(0.25f, [this] { Fly(0, {this, &Action106::BirdDives}); });
  }

  void BirdDives() {
    bird->node.SetParent(birdParent);
    Fly(1, {this, &Action106::BirdEatHamburger});
  }

  void BirdEatHamburger() {
    hamburger->SetActive(false);
    birdHamburger->SetActive(true);
    bird->Init(birdPoints[2]->Position(), 20, "fly", "animation", {});
    peoples[0]->IdleType = AnimationType::Idle;
    After(0.1f, [this] { peoples[0]->LookUp(FaceType::wenhao); });
    After(1.1f, [this] {
      peoples[0]->InitMove(movePoints[0]->Position(), 12, "run2", "", {this, &Action106::People0JumpDoll});
      SetTouchable(windMachineTouch, true);
    });
  }

  void People0JumpDoll() {
    peoples[0]->InitMove(movePoints[1]->Position(), 25, "run2", "", {this, &Action106::People0InDoll});
  }

  void People0InDoll() {
    _people0InDoll = true;
    peoples[0]->node.SetParent(people0Parent);
    peoples[0]->LookUp(FaceType::wenhao);
    // The boy and the wind machine can arrive in either order: each side looks for the other, and
    // the later one starts the blowing.
    if (_windMachine) WindMachinePlay();
  }

  // -- The tube man
  void UseWindMachine() {
    if (!DropOn(windMachineRect)) return;
    windMachineRect->Get<Image>()->SetEnabled(false);
    _windMachine = Place(windMachineRect, {0, 60});
    if (_people0InDoll) WindMachinePlay();
  }

  void WindMachinePlay() {
    PlaySound("steam");
    peoples[0]->PlayFace(FaceType::tanhao);
    peoples[0]->moveRoot->SetPosition(movePoints[1]->ToWorld({0, 26.7f}));
    _windMachine->GetBelow<Skeleton>()->Play("open", true);
    dollSpine->Play("open");
    After(1.2f, [this] {
      bird->Init(birdPoints[3]->Position(), 50, "fly", "fly", {});
      // From here on, 1.2 seconds after the blowing starts, a click on the sign counts.
      _dollFull = true;
      dollSpine->Play("idle2", true);
      Every(0, 4, &Action106::People0Help);
    });
  }

  void People0Help() { peoples[0]->PlayFace(FaceType::tanhao); }

  // -- The sign
  void ClickSign() {
    // Testing and clearing the flag at once makes the sign work a single time; a click before the
    // tube man is full does nothing.
    if (!std::exchange(_dollFull, false)) return;
    Done();
    Decide();
    After(0.4f, [this] {
      // The repeated cry from WindMachinePlay would otherwise go on changing his face during the
      // jump and the fall.
      Cancel(&Action106::People0Help);
      dollSpine->Play("idle3", true);
      gas->SetActive(true);
    });
    After(1.233f, &Action106::People0Jump2Sign);
  }

  void People0Jump2Sign() {
    PlaySound("spring");
    peoples[0]->PlayFace(FaceType::tanhao);
    peoples[0]->node.SetParent(people0Parent2);
    peoples[0]->InitMove(movePoints[3]->Position(), 20, "bundle", "", {this, &Action106::SignFallen});
  }

  void SignFallen() {
    peoples[0]->Play(AnimationType::Hang_on, true);
    signSpine->Play("fall");
    After(1, [this] {
      PlaySound("rope-cut");
      peoples[0]->Startle();
    });
    // The guard's place is read only when these 2 seconds are over, so he can still arrive while
    // the boy hangs on the sign.
    After(2, &Action106::HandleGameLogic);
  }

  void HandleGameLogic() {
    Shake(5);
    Effect::Show("FX/Rubble", peoples[3]->moveRoot, 1.6f);
    peoples[0]->Death();
    // Within 80 of his place under the sign the guard dies. If he is still alive after this,
    // Failed follows a second later, although the boy and the customers are dead.
    if (IsGuardUnderSign()) peoples[1]->Die();
    for (const Ref<People>& customer : Customers()) customer->Die();
    for (const Ref<Skeleton>& umbrella : umbrellaSpines) umbrella->node.SetActive(false);
    if (peoples[1]->isDeath) return;
    peoples[1]->Stop();
    peoples[1]->Startle();
    After(1, &Action106::Failed);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");      // the boy, the guard, three customers
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // at the tube man, in it, under the sign, on it
  Ref<Node> people0Parent = Scene("people0Parent"), people0Parent2 = Scene("people0Parent2");
  Ref<Node> wrenchRect = Scene("wrenchRect");
  Ref<Node> fireBox = Scene("fireBox"), fireBoxCover = Scene("fireBoxCover");
  std::vector<Ref<ParticleGenerator>> particleShoots = Scene("particleShoots");
  std::vector<Ref<ParticleGenerator>> particleShootHigh = Scene("particleShootHigh");
  std::vector<Ref<Skeleton>> umbrellaSpines = Scene("umbrellaSpines");
  Ref<Skeleton> nestSpine = Scene("nestSpine"), barrierSpine = Scene("barrierSpine");
  Ref<Skeleton> bellSpine = Scene("bellSpine"), dollSpine = Scene("dollSpine");
  Ref<ClipPlayer> windowAnim = Scene("windowAnim"), signSpine = Scene("signSpine");
  Ref<Move> bird = Scene("bird");
  std::vector<Ref<Node>> birdPoints = Scene("birdPoints");
  Ref<Node> birdParent = Scene("birdParent"), wornNest = Scene("wornNest");
  Ref<Node> hamburger = Scene("hamburger"), birdHamburger = Scene("birdHamburger");
  Ref<InputItem> windMachineTouch = Scene("windMachineTouch");
  Ref<Node> windMachineRect = Scene("windMachineRect"), gas = Scene("gas");

  Ref<Node> _windMachine;  // once it is in its place
  bool _fireBoxBroken = false, _stayWaterShoot = false, _playFaceOnceByPress = false, _umbrellaOpened = false;
  bool _people0InDoll = false, _dollFull = false;
};
COMPONENT(Action106);
