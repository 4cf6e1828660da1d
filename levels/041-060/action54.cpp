/*
 * Builds up a load on a hoist, moves it between three floors and lets it fall in one of two ways.
 * Hook, shelf and sofa are fitted in that order, and whether their nodes are active is the record
 * of it. The tenant pulls the load down from floor2, the cat from floor3; both ways end in
 * ShelfDrop, which sets isShelfDrop and so opens the two collision handlers. The banana is a side
 * strand that moves the grocer and leaves the load alone.
 */
#include "levelkit/level.h"

/// A sofa is to go up to a tenant's window, and a banana peel brings the grocer under the hoist. If the
/// tenant reaches for it, all three are flattened; if the cat gets there first, he has seen it all and runs.
class Action54 : public ActionModel {
 public:
  STEPS(GetShelf = 1, UseShelf, GetSofa, UseSofa, GetPothook, UsePothook, GetBanana, UseBanana, DragCloth,
        GetCloth, UseCloth, Line, Cat, WindowPeople, LineDown, Cake)
  Action54() {
    On(Step::DragCloth, &Action54::DragCloth);
    On(Step::GetCloth, [this] { cloth->Play("sway"); });
    On(Step::UseCloth, &Action54::UseCloth, MayFail);
    On(Step::GetPothook, &Action54::GetPothook, MayFail);
    On(Step::UsePothook, &Action54::UsePothook, MayFail);
    On(Step::UseShelf, &Action54::UseShelf, MayFail);
    On(Step::UseSofa, &Action54::UseSofa, MayFail);
    On(Step::Line, &Action54::MasterMove, MayFail);
    On(Step::UseBanana, &Action54::UseBanana, MayFail);
    On(Step::WindowPeople, &Action54::ClickPeople);
    On(Step::Cat, &Action54::ClickCat);
  }

  /// LineDown is only a name for the hint that lowers the hoist.
  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::LineDown; }
  int HelpIndex() override { return isPeopleGetSofa ? 0 : 54014; }
  bool HoldsHint(int step) override {
    // Once he is on his way to the sofa, it is too late to lure anybody under it.
    const bool needsTenantAtHome =
        step == Step::WindowPeople || step == Step::GetBanana || step == Step::UseBanana;
    // No hint is given while the hoist or the cat is moving, or once the load has come down.
    return isMoving || isCatMove || isShelfDrop || (needsTenantAtHome && isTenantAway);
  }
  bool IsPreHelpFinish(int step) override {
    // Together the two steps steer the hoist to the wanted floor. With the sofa on it that is
    // floor2: from floor1 Line is still open, from floor3 LineDown is, and at floor2 both are
    // finished.
    if (step == Step::Line) return m_MasterFloor >= WantedFloor();
    if (step == Step::LineDown) return m_MasterFloor <= WantedFloor();
    return ActionModel::IsPreHelpFinish(step);
  }

  /// The cloth takes a swipe, and a tap as well.
  void Click() override {
    // Until the cloth is pulled off, a tap on it just makes it sway. Afterwards taps go the normal
    // way.
    if (!isDragCloth && Input().TouchedUI.Get() == &cloth->node) return DoStep(int(Step::GetCloth));
    ActionModel::Click();
  }

  void OnTriggerEnterEvent(Collider&, Node& who) override {
    // Contacts count only once the load has been let go; before that, anybody may pass through the
    // trigger unharmed.
    if (!isShelfDrop) return;
    who.Get<People>()->Die();
    if (mover->isDeath) appetite->SetActive(false);
  }

  void OnHitFloor(Collider&, Node&) {
    if (!isShelfDrop) return;
    Shake(5);
    // Parts may hit the floor one after another; the exchange lets the rubble show once.
    if (!std::exchange(isLanded, true)) Effect::Show("FX/Rubble", lineRoot);
    grocer->Flee(moveOutPos);
    // A tenant who has gone for the sofa comes down with it; otherwise he is at home and runs.
    if (!isPeopleGetSofa) tenant->Flee(windowOutPos);
  }

 private:
  // -- The load
  void DragCloth() {
    // Set at the start of the pull, so the hook can be taken while the cloth is still falling.
    isDragCloth = true;
    PlaySound("whoosh");
    cloth->Play("drop");
    After(0.75f, [this] {
      cloth->node.SetActive(false);
      fallenCloth->SetActive(true);
    });
  }

  /// He takes whatever he is handed, but it is no banana.
  void UseCloth() {
    // Cloth on a living mover is accepted, and Done() is called by hand after the tests, so that a
    // miss does not finish the step.
    if (!LiesOn(mover->moveRoot) || mover->isDeath) return;
    Done();
    fallenCloth->Destroy();
    mover->PlayFace(FaceType::wenhao);
  }

  void GetPothook() {
    if (!isDragCloth) return;
    Done();
    GetItem();
  }

  void UsePothook() {
    if (!DropOn(PothookRect)) return;
    Fit(Pothook);
    PothookRect->SetActive(false);
    shelfGap->SetActive(true);
  }

  void UseShelf() {
    if (!DropOn(mastRect, Pothook->IsActive())) return;
    Fit(shelf);
    lineCut->SetActive(true);
    shelfGap->SetActive(false);
  }

  void UseSofa() {
    // The sofa needs the shelf in place and the hoist at the bottom.
    if (DropOn(mastRect, shelf->IsActive() && m_MasterFloor == floor1)) Fit(sofa);
  }

  void Fit(Ref<Node> part) {
    PlaySound("switch");
    part->SetActive(true);
  }

  // -- The hoist
  enum MasterFloor { floor1, floor2, floor3 };
  MasterFloor WantedFloor() const { return sofa->IsActive() ? floor2 : floor1; }

  void MasterMove() {
    // Up adds one floor, any other input takes one off. From floor1, Up gives goal 1 and the clip
    // "aniMastD2M"; a goal of -1 or 3 is refused below.
    const int goal = m_MasterFloor + (m_InputType == InputType::Up ? 1 : -1);
    if (isMoving || isCatMove || isPeopleGetSofa || isShelfDrop || goal < floor1 || goal > floor3) return;
    constexpr char letters[] = "DMU";
    isMoving = true;
    // The goal is stored at once, while m_MasterFloor keeps the old floor until MasterMoveEnd, 1 s
    // later.
    tempMastFloor = static_cast<MasterFloor>(goal);
    PlaySound("wheel-tick");
    aniLineMast->Play(std::string("aniMast") + letters[m_MasterFloor] + '2' + letters[goal]);
    After(1, &Action54::MasterMoveEnd);
  }

  void MasterMoveEnd() {
    isMoving = false;
    m_MasterFloor = tempMastFloor;
    // While help is running, the step is finished only when the hoist stands at the wanted floor,
    // which may take more than one move.
    if (Hints().isHelping && m_MasterFloor == WantedFloor()) Done(Step::Line);
  }

  void ShelfDrop() {
    // From here on the hoist obeys no more, and contacts with the load kill.
    isShelfDrop = true;
    sofaWish->SetActive(false);
    PlaySound("rope-cut");
    lineCut->SetActive(false);
    lineRoot->SetParent(windowMask);
    ReleaseAll(lineRoot);
    mover->Play(AnimationType::LookUp);
  }

  // -- The banana
  void UseBanana() {
    if (!DropOn(mover->moveRoot, appetite, !mover->isDeath)) return;
    appetite->SetActive(false);
    mover->Play(AnimationType::eatBanana);
    After(2, &Action54::ThrowBanana);
  }

  void ThrowBanana() {
    // The load may have struck him during the 2 s he was eating.
    if (mover->isDeath) return;
    mover->Play(AnimationType::throwBanana);
    grocer->InitMove(bananaPos->Position(), 6, {this, &Action54::PeopleAngry});
    After(1, [this] {
      banana->SetActive(true);
      mover->Play(AnimationType::Idle, true);
    });
  }

  void PeopleAngry() {
    grocer->PlayFace(FaceType::shengqi);
    // Calls itself again, so the angry face comes back every 2 s.
    After(2, &Action54::PeopleAngry);
  }

  // -- The tenant
  void ClickPeople() {
    // Further clicks are ignored until BackHome clears the flag.
    if (std::exchange(isTenantAway, true)) return;
    sofaWish->SetActive(false);
    tenant->InitMove(windowRightPos->Position(), 6, {this, &Action54::MoveMid});
  }

  void MoveMid() {
    // The tenant's fate is settled here, halfway along. The hoist's goal counts, not its last
    // stop: one rising from floor1 to floor2 is good enough, one just leaving floor2 is not. A
    // true result also stops the hoist from being moved again.
    isPeopleGetSofa = tempMastFloor == floor2 && sofa->IsActive();
    tenant->InitMove(windowLeftPos->Position(), 6,
                     {this, isPeopleGetSofa ? &Action54::MoveOut : &Action54::MoveBack});
  }

  void MoveBack() {
    tenant->PlayFace(FaceType::shengqi);
    After(0.5f, [this] { tenant->InitMove(windowBeginPos->Position(), 6, {this, &Action54::BackHome}); });
  }

  void BackHome() {
    isTenantAway = false;
    // The wish for a sofa comes back with him, unless the load has fallen in the meantime.
    sofaWish->SetActive(!isShelfDrop);
    tenant->SetScaleX(false);
  }

  void MoveOut() {
    tenant->node.SetParent(windowMask);
    tenant->InitMove(windowLeftUpPos->Position(), 6, {this, &Action54::Pull});
  }

  void Pull() {
    Decide();
    tenant->Play(AnimationType::Take_sofa, true);
    After(1.5f, &Action54::Drop);
  }

  void Drop() {
    tenant->AniPlay("aniPeopleDrop");
    After(0.3f, [this] { aniLineMast->Play("aniMastMidShake"); });
    // The load breaks loose 0.5 s into his fall, 1.5 + 0.5 = 2 s after he took hold, and he dies
    // another 0.5 s later.
    After(0.5f, &Action54::ShelfDrop);
    After(1, &Action54::PeopleDie);
  }

  void PeopleDie() {
    tenant->peopleAni->Stop();
    tenant->moveRoot->SetLocalRotation(0);
    tenant->Die(AnimationType::Death_Sofa);
  }

  // -- The cat
  void ClickCat() {
    // The cat can jump only onto a loaded hoist at rest on the top floor. A tenant who comes for
    // the sofa then finds it out of reach and turns back, so the two endings do not mix.
    if (m_MasterFloor != floor3 || isMoving || !sofa->IsActive()) return;
    SetTouchable(cat, false);
    // Keeps the hoist still for the 3 s until ShelfDrop, after which isShelfDrop does so. The cat
    // itself is busy until 5.3 s.
    isCatMove = true;
    cat->Play("move3");
    After(1.1f, [this] {
      PlaySound("spring");
      aniLineMast->Play("aniMastUpShake");
    });
    After(3, &Action54::ShelfDrop);
    After(5.3f, [this] {
      isCatMove = false;
      cat->Play("play2", true);
    });
  }

  Ref<People> tenant = Scene("tenant"), mover = Scene("mover"), grocer = Scene("grocer");
  Ref<ClipPlayer> aniLineMast = Scene("aniLineMast");
  Ref<Node> mastRect = Scene("mastRect"), PothookRect = Scene("PothookRect"), shelfGap = Scene("shelfGap");
  Ref<Node> Pothook = Scene("Pothook"), shelf = Scene("shelf"), sofa = Scene("sofa");  // shown once fitted
  Ref<Node> lineCut = Scene("lineCut"), lineRoot = Scene("lineRoot");
  Ref<Node> windowMask = Scene("windowMask");  // in front of the house and of those in the street
  Ref<Node> windowBeginPos = Scene("windowBeginPos"), windowRightPos = Scene("windowRightPos");
  Ref<Node> windowLeftPos = Scene("windowLeftPos"), windowLeftUpPos = Scene("windowLeftUpPos");
  Ref<Node> windowOutPos = Scene("windowOutPos"), moveOutPos = Scene("moveOutPos");
  Ref<Node> bananaPos = Scene("bananaPos"), banana = Scene("banana"), appetite = Scene("appetite");
  Ref<Node> sofaWish = Scene("sofaWish"), fallenCloth = Scene("fallenCloth");
  Ref<Skeleton> cloth = Scene("cloth"), cat = Scene("cat");
  MasterFloor m_MasterFloor = floor1, tempMastFloor = floor1;  // where it stands, and where it is going
  bool isDragCloth = false, isMoving = false, isCatMove = false, isShelfDrop = false, isLanded = false;
  bool isTenantAway = false, isPeopleGetSofa = false;
};
COMPONENT(Action54).Offers("OnHitFloor", &Action54::OnHitFloor);
