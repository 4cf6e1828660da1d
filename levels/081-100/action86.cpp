/*
 * Handlers for the player's steps set flags and start walks, and each walk starts its next leg
 * from its arrival callback. The right clock sends the couple off at once; the docker leaves when
 * both that and his biscuit are settled, whichever comes later. The first of the couple decides
 * the outcome at the first plank: StepOnBridge looks at isPipelineBroken once and either brings
 * the bridge down or lets him run on to Failed.
 */
#include "levelkit/level.h"

/// A couple waits for the ferry's time to show on the board, and a docker for his biscuit. Then all three
/// make for the footbridge, which rests on one nut, and under which an old man digs for mussels.
class Action86 : public ActionModel {
 public:
  // The order carries meaning. Handlers are hooked up over whole runs of steps, and goods and
  // garments are found by their distance from the start of a run: Colth comes 4 after Hat, so it
  // is garments[4]. A step inserted into a run shifts what follows it.
  STEPS(Time1 = 1, Time2, Time3, Time4, VendingMachine, VendingMachineHide, VendingMachineWater,
        VendingMachineDuck, VendingMachineCell, VendingMachineKing, VendingMachineBiscuit, VendingMachineCake,
        VendingMachineCoke, VendingMachineCar, VendingMachinePokeBall, CargoContainerYellow,
        CargoContainerYellowHide, Hat, Necktie, Shoes1, Shoes2, Colth, Trousers, Shorts, GetMoney, UseMonty,
        CargoContainerPurple, CargoContainerPurpleHide, Bucket, GetSpner, UseSpner, SubWay, Car, HatWall,
        Towel, Paper, CarLeft)
  Action86() {
    for (int step = int(Step::Time1); step <= int(Step::Time4); ++step)
      On(step, &Action86::DragTime, MayFail);
    for (int step = int(Step::Hat); step <= int(Step::Shorts); ++step)
      On(step, &Action86::DragCloth, MayFail);
    for (int step = int(Step::VendingMachineWater); step <= int(Step::VendingMachinePokeBall); ++step)
      On(
          step, [this, step] { SelectVendingMachingGoods(step); }, MayFail);
    On(Step::UseMonty, &Action86::UseMoney, MayFail);
    On(Step::VendingMachine, &Action86::ClickVendingMachine, MayFail);
    On(Step::Bucket, &Action86::ClickBucket);
    On(Step::UseSpner, &Action86::UseSpner, MayFail);
    On(Step::SubWay, &Action86::SubWay);
    On(Step::Car, &Action86::MoveCar);
  }

  void DragBegin() override {
    ActionModel::DragBegin();
    dragsOnlyHinted = IsHinted(Step::Time1);
    if (m_InputItem && m_InputItem->stepIndex <= int(Step::Time4))
      m_InputItem->node.SetIndex(times.size() - 1);  // over the other clocks
  }

  void Drag() override {
    if (m_InputItem && m_InputItem->IsEnabled()) ActionModel::Drag();
  }

  /// Nothing in the scene carries the step of the hint that drives back.
  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::CarLeft; }

  bool IsPreHelpFinish(int step) override {
    // These two count as finished once the note is clear, even if the garment still lies in view.
    if (step == Step::Colth || step == Step::Trousers) return !CoversMoney(garments[step - int(Step::Hat)]);
    if (step == Step::Car) return m_CarPos == CarPos::C;
    if (step == Step::CarLeft) return m_CarPos != CarPos::C;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // Either can set the couple off, and the docker must be ready by then.
    if ((step == Step::Time1 || step == Step::CargoContainerPurple) && !isAtMachine) return true;
    return screenRoot->IsPlaying() || Car->IsPlaying() || IsPending(&Action86::ChangeTime) ||
           VendingMachineMenu->staysOpen || (step == Step::VendingMachine && isSelectGoods) ||
           (step == Step::VendingMachineBiscuit && (isSelectGoods || !VendingMachineMenu->IsOpen())) ||
           (yellowFllow->Holds(step) && !yellowFllow->IsOpen());
  }

  void PurpleOpens() { After(0.5f, &Action86::ChangeTime); }
  void ShowVendingMachineFllow() { vendingFllow->SetActive(true); }
  void HideVendingMachineFllow() { vendingFllow->SetActive(false); }

  void BridgeLands() {
    Effect::Show("FX/Rubble", peoples[3]->moveRoot);
    Shake(12);
  }

 private:
  enum class CarPos { A, B, C };  // at the start, before the underpass, by the bridge

  // -- The clocks
  void DragTime() {
    const Ref<Node> dragged = m_InputItem->node;
    const auto partner =
        std::ranges::find_if(times, [&](const Ref<Node>& time) { return time != dragged && LiesOn(time); });
    // While a hint is running, a swap is accepted just with the clock in the target slot. From the
    // order 0 1 2 3, dropping clock 0 on clock 2 gives 2 1 0 3, which is right if targetSlot is 2.
    // A drop on no clock swaps nothing, and LineUp sends the dragged one home.
    if (partner != times.end() && (!Hints().isHelping || *partner == board[targetSlot]))
      std::iter_swap(std::ranges::find(board, dragged), std::ranges::find(board, *partner));
    LineUp();
    CheckTimeRight();
  }

  void LineUp() {
    for (size_t slot = 0; slot < board.size(); ++slot) {
      board[slot]->SetPosition(slots[slot]->Position());
      // The start position moves too, so the slot a clock has just been given becomes its home for
      // the next drag.
      board[slot]->Get<InputItem>()->beginPos = slots[slot]->Position();
    }
  }

  /// The first clock is blank until now.
  void ChangeTime() {
    // Indexed by clock, not by slot, so times[0] shows 0730 wherever it stands. With four textures
    // here, times may hold at most four entries.
    constexpr const char* shown[] = {"0730", "0440", "0600", "0900"};
    if (std::exchange(areClocksLit, true)) return;
    PlaySound("switch");
    for (size_t time = 0; time < times.size(); ++time)
      times[time]->Get<Image>()->SetSprite(
          Gutil::GetUISpriteByPath(Join("Texture/mission_86/m86_", shown[time])));
    // The clocks can be arranged while the first is still blank, so the answer may already be in
    // place when they light up.
    CheckTimeRight();
  }

  void CheckTimeRight() {
    if (!areClocksLit || board[targetSlot] != times[0]) return;
    Done(Step::Time1);
    Decide();
    // Set before anyone walks, because the docker's arrival at the machine reads it to learn
    // whether he may go on.
    isTimeRight = true;
    PlaySound("bell");
    for (const Ref<Node>& time : times) SetTouchable(time, false);
    LineUp();  // one may be under the finger
    purpleFllow->Close();
    PeopleLeftMoveBridge();
  }

  // -- The banknote
  bool CoversMoney(const Ref<Node>& garment) const {
    // Covering is tested at a single point, the position of moneyRect, and parts that don't catch
    // touches are ignored.
    const auto covers = [this](const Ref<Graphic>& part) {
      return part->catchesTouches && part->Covers(moneyRect->Position());
    };
    return garment->IsActive() && std::ranges::any_of(garment->GetAllBelow<Graphic>(), covers);
  }

  /// What lies on the note need only be laid beside it; the rest is tidied away by pulling it out of the
  /// case.
  void DragCloth() {
    const bool hidesNote = m_InputItem->stepIndex == Step::Colth || m_InputItem->stepIndex == Step::Trousers;
    // The condition groups as hidesNote and moneyRect together. Colth or Trousers dropped clear of
    // the note is done even if it still lies on MidRect, while a Hat must be off MidRect.
    if (hidesNote && moneyRect ? CoversMoney(m_InputItem->node) : LiesOn(MidRect)) return;
    PlaySound("whoosh");
    m_InputItem->node.SetActive(false);
    Done(0);
  }

  void UseMoney() {
    if (!DropOn(VendingRect)) return;
    PlaySound("coin");
    notePlace->SetActive(false);
    VendingMachine->Play("85wanju_daiji", true);
    isUseMoney = true;
  }

  // -- The vending machine
  void ClickVendingMachine() {
    // One payment lasts through wrong choices, since isUseMoney is never cleared. Taps do nothing
    // before it is paid, during a serving, or once the biscuit has been bought.
    if (!isUseMoney || isSelectGoods || isVendingMachingRight) return;
    Done();
    VendingMachineMenu->Open();
  }

  void SelectVendingMachingGoods(int step) {
    // Indexed by the distance from VendingMachineWater. The biscuit is 4 along, so vendingFllow
    // plays idle_5 and the machine plays 85wanju_dc3.
    constexpr int servingClips[] = {1, 7, 9, 5, 3, 8, 2, 4, 6};
    if (std::exchange(isSelectGoods, true)) return;
    Done();
    const int goods = step - int(Step::VendingMachineWater);
    // The menu is held open for 1.3 seconds after the tap. The machine serves at 1.7, and at 3.1
    // the choice is judged and the next one allowed.
    VendingMachineMenu->staysOpen = true;
    vendingFllow->Get<ClipPlayer>()->Play(Join("idle_", goods + 1));
    After(1.3f, [this] {
      VendingMachineMenu->staysOpen = false;
      VendingMachineMenu->Close();
    });
    After(1.7f, [this, clip = servingClips[goods]] { VendingMachine->Play(Join("85wanju_dc", clip)); });
    After(3.1f, [this, step] { OutGoodsEnd(step == Step::VendingMachineBiscuit); });
  }

  void OutGoodsEnd(bool isWanted) {
    isSelectGoods = false;
    peoples[2]->PlayFace(isWanted ? FaceType::xin : FaceType::shengqi);
    if (!isWanted) return;
    // Raised before the walk: if the clocks are set right while he is still on his way,
    // PeopleLeftMoveBridge sees it and sends him on.
    isVendingMachingRight = true;
    wishes[1]->SetActive(false);
    peoples[2]->clickFaceType = FaceType::xin;
    Walk(VendingPos, [this] {
      isAtMachine = true;
      snack->SetActive(true);
      VendingMachine->Play("85wanju_daiji");
      if (isTimeRight) PeopleRightMoveBridge();
    });
  }

  // -- The way to the nut
  void ClickBucket() {
    PlaySound("crash");
    bucket->Play("action");
    spner->SetActive(true);
    ReleaseAll(spner, {1200, 0});
  }

  void SubWay() {
    PlaySound("door");
    isSubWayFix = true;
    subWay->Play("action");
  }

  void MoveCar() {
    const CarPos from = m_CarPos;
    // Left goes back to the start from anywhere. Right stops at B until SubWay has run, and after
    // that reaches C from A or B alike, so Right from B then plays CarB_C and Left from C plays
    // CarC_A.
    m_CarPos = m_InputType == InputType::Left ? CarPos::A : isSubWayFix ? CarPos::C : CarPos::B;
    if (m_CarPos == from) return;
    m_InputItem->ways = {InputType::Right, InputType::Left};
    if (m_CarPos == CarPos::A) m_InputItem->ways = {InputType::Right};
    constexpr const char* names[] = {"A", "B", "C"};
    PlaySound("whoosh");
    Car->Play(Join("Car", names[int(from)], "_", names[int(m_CarPos)]));
    if (from == CarPos::C || m_CarPos == CarPos::C) Look(m_CarPos == CarPos::C);
  }

  void Look(bool atBridge) {
    // The pan plays on a change of view only, so the docker and the couple can both ask for the
    // bridge without restarting it.
    if (std::exchange(showsBridge, atBridge) != atBridge)
      screenRoot->Play(atBridge ? "ScreenA_B" : "ScreenB_A");
  }

  void UseSpner() {
    // Tied to nobody having stepped on yet, because StepOnBridge reads isPipelineBroken just once;
    // a later break would bring nobody down.
    if (!DropOn(pipelineRect, !isCrossing)) return;
    PlaySound("steam");
    spannerPlace->SetActive(false);
    pipeline->Play("action");
    isPipelineBroken = true;
  }

  // -- The bridge
  void Run(
      int person, const Ref<Node>& to, std::function<void()> arrived = [] {}) {
    peoples[person]->InitMoveLocal(to->Position(), 10, "run2", "idle", {this, std::move(arrived)});
  }

  void Walk(const Ref<Node>& to, std::function<void()> arrived) {
    peoples[2]->InitMoveLocal(to->Position(), 5, "walk2", "idle", {this, std::move(arrived)});
  }

  /// Its inside would cover what is to be seen on the way.
  void Pull(int person, Node& luggage, Panel& inside) {
    inside.CloseForGood();
    luggage.SetParent(peoples[person]->moveRoot, Keep::World);
    luggage.SetIndex(0);
  }

  void PeopleLeftMoveBridge() {
    wishes[0]->SetActive(false);
    peoples[0]->PlayFace(FaceType::xin);
    peoples[1]->PlayFace(FaceType::Smile);
    Run(0, purplePos, [this] {
      Pull(0, *spr_Purple, *purpleFllow);
      Run(0, hallEndPos, [this] { LeaveHall(); });
    });
    // The second of the couple goes straight to bridgePos and sets nothing off there; the first
    // one's walk carries the plot.
    Run(1, yellowPos, [this] {
      Pull(1, *spr_yellow, *yellowFllow);
      Run(1, bridgePos);
    });
    if (isVendingMachingRight) PeopleRightMoveBridge();
  }

  void PeopleRightMoveBridge() {
    peoples[2]->PlayFace(FaceType::wenhao);
    Walk(quayEndPos, [this] {
      isPeopleRightReachBridge = true;  // from the first plank on, he falls with it
      Walk(bridgeBeginPos, [this] {
        Look(true);
        Walk(bridgePos, [this] { Failed(); });
      });
    });
  }

  /// The view goes along and stays, with nothing before it, or the bridge would fall unseen.
  void LeaveHall() {
    // The car goes dead first, or a swipe could call Look(false) and turn the view away from the
    // bridge.
    SetTouchable(Car, false);
    VendingMachineMenu->CloseForGood();
    Look(true);
    Run(0, bridgeBeginPos, [this] { StepOnBridge(); });
  }

  void StepOnBridge() {
    if (isPipelineBroken) return Collapse();
    isCrossing = true;
    Run(0, bridgeBeforePos, [this] {
      // If the docker hasn't been served, failure is declared here already, otherwise at
      // bridgePos.
      if (!isVendingMachingRight) Failed();
      Run(0, bridgePos, [this] { Failed(); });
    });
  }

  void Collapse() {
    PlaySound("crash");
    bridge->Play("collapse");
    // Relies on the order of peoples: the couple come first and the docker third, so taking 2
    // leaves him out and taking 3 brings him in.
    for (const Ref<People>& person : peoples | std::views::take(isPeopleRightReachBridge ? 3 : 2)) {
      person->Fall();
      person->Startle();
      After(0.2f, [person] { person->Die(); });
    }
    if (isPeopleRightReachBridge) return KeepDockerOffTheWall();
    wishes[1]->SetActive(false);
    peoples[2]->Flee(upOutPos2);
  }

  /// From the first planks he is thrown clear of the quay, and lies down away from it.
  void KeepDockerOffTheWall() {
    Node& docker = *peoples[2]->moveRoot;
    if (docker.Position().x > bridgeBeginPos->Position().x) return;
    peoples[2]->SetScaleX(false);
    docker.Get<Body>()->AddForce({250, 0});
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the couple, the docker, the old man
  std::vector<Ref<Node>> wishes = Scene("wishes");      // of the couple and of the docker
  std::vector<Ref<Node>> times = Scene("times"), slots = Scene("slots");
  int targetSlot = Scene("targetSlot");  // of the first clock
  Ref<Skeleton> VendingMachine = Scene("VendingMachine");
  Ref<Panel> VendingMachineMenu = Scene("VendingMachineMenu");
  Ref<Node> vendingFllow = Scene("vendingFllow"), VendingRect = Scene("VendingRect");
  Ref<Node> notePlace = Scene("notePlace"), MidRect = Scene("MidRect"), moneyRect = Scene("moneyRect");
  std::vector<Ref<Node>> garments = Scene("garments");  // in the order of their steps
  Ref<Panel> yellowFllow = Scene("yellowFllow"), purpleFllow = Scene("purpleFllow");
  Ref<Node> spr_yellow = Scene("spr_yellow"), spr_Purple = Scene("spr_Purple");
  Ref<Skeleton> bucket = Scene("bucket"), subWay = Scene("subWay"), pipeline = Scene("pipeline");
  Ref<Node> spner = Scene("spner"), pipelineRect = Scene("pipelineRect"),
            spannerPlace = Scene("spannerPlace");
  Ref<ClipPlayer> Car = Scene("Car"), screenRoot = Scene("screenRoot"), bridge = Scene("bridge");
  Ref<Node> yellowPos = Scene("yellowPos"), purplePos = Scene("purplePos"), VendingPos = Scene("VendingPos");
  Ref<Node> snack = Scene("snack"), hallEndPos = Scene("hallEndPos"), quayEndPos = Scene("quayEndPos");
  Ref<Node> bridgeBeginPos = Scene("bridgeBeginPos"), bridgeBeforePos = Scene("bridgeBeforePos");
  Ref<Node> bridgePos = Scene("bridgePos"), upOutPos2 = Scene("upOutPos2");

  // Starts with each clock in the slot of its own number, so the scene must place them that way,
  // and times must stay declared above. With targetSlot 0 the puzzle would be solved as soon as
  // the clocks light up.
  std::vector<Ref<Node>> board = times;  // the clock in each slot
  CarPos m_CarPos = CarPos::A;
  bool areClocksLit = false, isTimeRight = false;
  bool isUseMoney = false, isSelectGoods = false, isVendingMachingRight = false, isAtMachine = false;
  bool isSubWayFix = false, showsBridge = false, isPipelineBroken = false;
  bool isPeopleRightReachBridge = false, isCrossing = false;
};
COMPONENT(Action86)
    .Offers("PurpleOpens", &Action86::PurpleOpens)
    .Offers("ShowVendingMachineFllow", &Action86::ShowVendingMachineFllow)
    .Offers("HideVendingMachineFllow", &Action86::HideVendingMachineFllow)
    .Offers("BridgeLands", &Action86::BridgeLands);
