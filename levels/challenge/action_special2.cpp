/*
 * Three strands run side by side in this circus: knives shot at the wheel win the things the
 * cannon fires, the dancer carries her pole onto the wire, and a coin draws the ringmaster to his
 * place. Each leaves its state in flags, and the rocket brings them together when it cuts the
 * line. Whether she is on the wire at that moment decides if she falls or runs away, and the
 * collider that reports her fall first settles who dies.
 */
#include "levelkit/level.h"

/// Ten knives in the wheel win a rocket, and the circus cannon shoots it through the high wire. The dancer
/// must be up there by then, with her pole out of the balloons, and the ringmaster below her, after a coin.
class ActionSpecial2 : public ActionModel {
 public:
  STEPS(Hand = 1, Box, GetKnife, UseKnife, KnifeShoot, GetBall, UseBall, GetColorLine, UseColorLine,
        GetFireShoot, UseFireShoot, GetBalancingPole, UseBalancingPole, Ball, Show, ShowHide, Hat)
  ActionSpecial2() {
    On(Step::Box, &ActionSpecial2::ClickBox);
    On(Step::GetKnife, &ActionSpecial2::GetKnife);
    On(Step::UseKnife, &ActionSpecial2::UseKnife, MayFail);
    On(Step::KnifeShoot, &ActionSpecial2::ClickSlingShot, MayFail);
    On(Step::Ball, &ActionSpecial2::ClickBall, MayFail);
    On(Step::GetBalancingPole, &ActionSpecial2::GetBalancingPole);
    On(Step::UseBalancingPole, &ActionSpecial2::UseBalancingPole, MayFail);
    On(Step::Hand, &ActionSpecial2::DragHand);
    On(Step::UseBall, &ActionSpecial2::UseBall, MayFail);
    On(Step::UseColorLine, &ActionSpecial2::UseColorLine, MayFail);
    On(Step::UseFireShoot, &ActionSpecial2::UseFireShoot, MayFail);
    On(Step::Hat, &ActionSpecial2::ClickHat);
  }

  bool IsPreHelpFinish(int step) override {
    // The number of burst balloons does not matter here. The step is finished when the pole is
    // out, whether it came free or was taken.
    return step == Step::Ball ? isPoleOut : ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // The hint for the rocket waits for both walkers, but the shot itself does not: fired early,
    // the rocket still cuts the line.
    return (step == Step::GetKnife && !knife->IsActive()) ||
           (step == Step::UseFireShoot && !(isAboveCoin && isAtCoin));
  }

  void OnHitCircle(Collider& blade, Node&) {
    if (!Stick(blade)) return;
    // Knives needed for each prize in turn, counted since the last hit on the skull. Four bring
    // the ball; a skull hit after six empties the list, and the second prize then takes eight new
    // ones, as prizesWon is kept. The table has three places, so prizes may hold no more than
    // three, and the test for the last prize must come before the index is used.
    constexpr size_t knivesForPrize[] = {4, 8, 10};
    if (prizesWon == prizes.size() || listShootedKnife.size() < knivesForPrize[prizesWon]) return;
    PlaySound("bell");
    GiveItem(prizes[prizesWon++]);
    if (prizesWon == prizes.size()) Done(Step::KnifeShoot);
  }

  void OnHitSkeleton(Collider& blade, Node&) {
    if (!Stick(blade)) return;
    PlaySound("drop-back");
    // Stick has just added the striking knife to the list, so it vanishes with the rest, and the
    // count starts again at 0.
    for (const Ref<Node>& stuck : std::exchange(listShootedKnife, {})) stuck->Add<HideObj>()->InitHide(0);
  }

  void OnTriggerEnterEvent(Collider& other, Node&) override {
    // Both this and PeopleOnFloor can meet her in one fall. Once she counts as dead, the other
    // does nothing: here everybody dies, there the ringmaster gets away.
    if (!IsLivingDancer(other)) return;
    Effect::Show("FX/Rubble", peoples[Ringmaster]->moveRoot, 0.8f);
    for (const Ref<People>& each : peoples) each->Die();
  }

  void PeopleOnFloor(Collider& other, Node&) {
    if (!IsLivingDancer(other)) return;
    Effect::Show("FX/Rubble", peoples[Dancer]->moveRoot, 0.8f);
    peoples[Dancer]->Die();
    peoples[Ringmaster]->Flee(outPosDown);
  }

 private:
  enum { Dancer, Ringmaster };

  bool IsLivingDancer(const Collider& other) const {
    return peoples[Dancer]->moveRoot == &other.node && !peoples[Dancer]->isDeath;
  }

  // -- The knives
  void ClickBox() {
    PlaySound("chest");
    box->Play("open");
    After(0.73f, [this] { knife->SetActive(true); });
  }

  void GetKnife() {
    box->Play("idle_open_fetched");
    GetItem();
  }

  void UseKnife() {
    if (!DropOn(knifeShootRect)) return;
    knifeOutline->SetActive(false);
    FitKnife();
    Circle->Play("circle");
  }

  void FitKnife() { m_Knife = Gutil::InstanceGameObject("Action/ActionSpecial2/knife", slingShotPos); }

  // A shot does not end the step; OnHitCircle does that with the last prize. m_Knife is empty
  // until UseKnife, and afterwards each shot fits the next knife at once, while the fired one
  // stays in the scene and is met again through its collider.
  void ClickSlingShot() {
    if (!m_Knife) return;
    PlaySound("whoosh");
    m_Knife->Get<ClipPlayer>()->Play("knifeShot");
    FitKnife();
    knifeShoot->speed = 5;
    knifeShoot->Play("action");
  }

  /// False for a knife that has met both skull and wheel at once, and sticks already.
  bool Stick(Collider& blade) {
    if (!blade.IsEnabled()) return false;
    PlaySound("wheel-tick");
    // Switched off, the collider marks the knife as stuck for the test above. The flight clip is
    // stopped and the knife hung under the wheel, so that it turns along instead of flying on.
    blade.SetEnabled(false);
    blade.node.Get<ClipPlayer>()->Stop();
    blade.node.SetParent(Circle->node);
    blade.node.SetIndex(0);
    listShootedKnife.push_back(blade.node);
    return true;
  }

  // -- The pole
  void ClickBall() {
    Node& balloon = m_InputItem->node;
    PlaySound("tap");
    SetTouchable(balloon, false);
    balloon.SetName("shreds");  // hints point at the first that is called a balloon
    balloon.GetBelow<Skeleton>()->Play("splash");
    balloon.Destroy(1);
    const bool wasLast = ++ballBrokenNum == ballNum;
    if (wasLast) Tasks().m_AirBallNum = 1;
    if (isPoleOut) return;
    if (wasLast || !std::ranges::all_of(listPoleRect, [this](Ref<Node> point) { return IsHeld(point); }))
      FreePole();
    else
      DoneAndNextHint(0);
  }

  bool IsHeld(Ref<Node> point) const {
    return std::ranges::any_of(ballRoot->Children(), [&](const Ref<Node>& balloon) {
      return Gutil::IsRectTransformOverlap(balloon, point);
    });
  }

  void FreePole() {
    isPoleOut = true;
    Done();
    Ease::MoveTo(pole, poleRest, 12);
  }

  void GetBalancingPole() {
    isPoleOut = true;
    // The pole can be taken before the balloons let go of it, so Ball is closed here as well. If
    // it is already gliding to poleRest, the glide must be halted, or it would go on moving the
    // pole.
    Done(Step::Ball);
    Ease::Halt(pole);
    GetItem();
  }

  void UseBalancingPole() {
    if (!DropOn(BalancingPoleRect, !isLineCut)) return;
    poleOutline->SetActive(false);
    peoples[Dancer]->PlayFace(FaceType::xin);
    peoples[Dancer]->InitMove(polePos->Position(), 6, "walk3", "walk3",
                              {this, &ActionSpecial2::PeopleMovePole});
  }

  void PeopleMovePole() {
    // The flag turns at polePos, before she has walked to linePos. A rocket that cuts the line
    // during that walk already drops her, though isAboveCoin is still false.
    isPeopleOnLine = true;
    peoples[Dancer]->InitMove(linePos->Position(), 6, "walk3", "walk3",
                              {this, &ActionSpecial2::PeopleMoveMid});
  }

  void PeopleMoveMid() {
    peoples[Dancer]->AniPlay("lineMove");
    After(peoples[Dancer]->peopleAni->Length("lineMove"), &ActionSpecial2::PeopleMoveLoop);
  }

  void PeopleMoveLoop() {
    isAboveCoin = true;
    peoples[Dancer]->AniPlay("lineMoveLoop");
  }

  // -- The coin
  void DragHand() {
    PlaySound("coin");
    handLeft->Play("switch");
    handCoin->Play("action1");
    After(1.5f, &ActionSpecial2::PeopleMoveCoin);
  }

  void PeopleMoveCoin() {
    peoples[Ringmaster]->PlayFace(FaceType::cash);
    peoples[Ringmaster]->InitMove(coinPos->Position(), 10, "run2", "idle",
                                  {this, [this] { isAtCoin = true; }});
  }

  // -- The cannon
  bool Fire(std::string_view clip) {
    if (!DropOn(canmonRect)) return false;
    // Accepted shots take the numbers 0, 1 and 2 in firing order. A refused drop uses up none,
    // because it returns before the count.
    Canmon->Play(clip, false, shots++);  // beside the last one, whose ball may still roll
    SoundAfter(0.4f, "spring");
    return true;
  }

  void UseBall() {
    if (Fire("2_niudan")) After(0.5f, [this] { peoples[Ringmaster]->PlayFace(FaceType::wenhao); });
  }

  void UseColorLine() {
    if (Fire("1_fashe")) After(0.6f, [this] { effectColorLine->SetActive(true); });
  }

  void UseFireShoot() {
    if (!Fire("3_yanhua")) return;
    Decide();
    rocketOutline->SetActive(false);
    After(0.6f, &ActionSpecial2::CutLine);
  }

  void CutLine() {
    isLineCut = true;
    effectFireShoot->SetActive(true);
    line->Play("disconnect");
    After(0.2f, isPeopleOnLine ? &ActionSpecial2::PeopleDrop : &ActionSpecial2::PeopleOut);
  }

  void PeopleDrop() {
    // She may still be in lineMove, and PeopleMoveLoop would then start its clip in the middle of
    // the fall.
    Cancel(&ActionSpecial2::PeopleMoveLoop);
    peoples[Dancer]->peopleAni->Stop();
    peoples[Dancer]->Play("plunge");
    peoples[Dancer]->Fall();
    peoples[Ringmaster]->LookUp();
  }

  void PeopleOut() {
    // UseBalancingPole hid the outline when she got the pole, which makes it the record here. The
    // test must therefore come before the outline is hidden below.
    if (!poleOutline->IsActive()) {  // she has it in her hands
      droppedPole->SetPosition(peoples[Dancer]->moveRoot->Position());
      droppedPole->SetActive(true);
    }
    poleOutline->SetActive(false);
    peoples[Dancer]->Flee(outPos);
  }

  // -- The hat
  void ClickHat() {
    PlaySound("whoosh");
    hat->Play("action_c02");
    bird->node.SetActive(true);
    bird->Init(birdPos->Position(), 20, "fly", "fly", {});
  }

  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Skeleton> box = Scene("box"), knifeShoot = Scene("knifeShoot");
  Ref<Node> knife = Scene("knife"), knifeOutline = Scene("knifeOutline");
  Ref<Node> knifeShootRect = Scene("knifeShootRect"), slingShotPos = Scene("slingShotPos");
  Ref<ClipPlayer> Circle = Scene("Circle");
  std::vector<Ref<Node>> prizes = Scene("prizes");  // the ball, the streamer, the rocket
  Ref<Node> ballRoot = Scene("ballRoot");
  std::vector<Ref<Node>> listPoleRect = Scene("listPoleRect");  // where the balloons hold the pole
  Ref<Node> pole = Scene("pole"), poleRest = Scene("poleRest"), poleOutline = Scene("poleOutline");
  Ref<Node> droppedPole = Scene("droppedPole");
  Ref<Node> BalancingPoleRect = Scene("BalancingPoleRect"), polePos = Scene("polePos"),
            linePos = Scene("linePos");
  Ref<Skeleton> handLeft = Scene("handLeft"), handCoin = Scene("handCoin");
  Ref<Node> coinPos = Scene("coinPos"), outPos = Scene("outPos"), outPosDown = Scene("outPosDown");
  Ref<Skeleton> Canmon = Scene("Canmon"), line = Scene("line"), hat = Scene("hat");
  Ref<Node> canmonRect = Scene("canmonRect"), rocketOutline = Scene("rocketOutline");
  Ref<Node> effectColorLine = Scene("effectColorLine"), effectFireShoot = Scene("effectFireShoot");
  Ref<Move> bird = Scene("bird");
  Ref<Node> birdPos = Scene("birdPos");

  Ref<Node> m_Knife;  // in the slingshot
  std::vector<Ref<Node>> listShootedKnife;
  size_t prizesWon = 0;
  int shots = 0;
  // Counted once at construction, before a balloon is burst. ballRoot has to be declared above,
  // since members are initialised in order of declaration.
  int ballNum = ballRoot->ChildCount(), ballBrokenNum = 0;
  bool isPoleOut = false, isPeopleOnLine = false, isAboveCoin = false, isAtCoin = false, isLineCut = false;
};
// These handlers are offered under fixed names, so a renamed method should keep its string.
// OnTriggerEnterEvent has no entry, as it overrides a method of the base class.
COMPONENT(ActionSpecial2)
    .Offers("OnHitCircle", &ActionSpecial2::OnHitCircle)
    .Offers("OnHitSkeleton", &ActionSpecial2::OnHitSkeleton)
    .Offers("PeopleOnFloor", &ActionSpecial2::PeopleOnFloor);
