/*
 * Lets two side machines play by themselves while the player feeds the big one, whose third game
 * is the jackpot that calls the visitors over. Pliers cut the side cables, and the lever in the
 * electricity box settles the end: with both cables cut the big machine overloads and bursts,
 * otherwise the power fails and the visitors leave. Delayed callbacks outlive such changes, so
 * those of the machines ask Runs() or isDown again before they play on. _peopleAttract and
 * _peopleWait4Death carry the jackpot's result into the explosion.
 */
#include "levelkit/level.h"

/// Three visitors lose their money in an arcade, until a jackpot draws them to the big slot machine. With the
/// cables of the two small ones cut, all the power of the house goes into that one.
class Action58 : public ActionModel {
 public:
  STEPS(ClickGameBox = 1, GetGameCoin, UseGameCoin, SlidePullRod, ClickChest, GetPliers, UsePliers,
        UsePliers2, ClickElectricityBox, SlideElectricityPullRod, ClickGameMachine)
  Action58() {
    On(Step::ClickGameBox, &Action58::ClickGameBox);
    On(Step::UseGameCoin, &Action58::UseGameCoin, MayFail);
    On(Step::SlidePullRod, &Action58::SlidePullRod);
    On(Step::ClickChest, &Action58::ClickChest);
    On(Step::GetPliers, &Action58::GetPliers);
    On(Step::UsePliers, &Action58::InternalUsePliers, MayFail);
    On(Step::ClickElectricityBox, &Action58::ClickElectricityBox);
    On(Step::SlideElectricityPullRod, &Action58::SlideElectricityPullRod);
  }

  void Init() override {
    ActionModel::Init();
    Spin(0);
    // Half a second apart, so the two machines do not play in step.
    After(0.5f, [this] { Spin(1); });
  }

  /// The pliers have the step of the first cable, also when the hint means the second.
  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::UsePliers2; }

  bool IsPreHelpFinish(int step) override {
    if (step == Step::UseGameCoin) return _coinCount + _pullCount > 1;
    if (step == Step::SlidePullRod) return IsJackpot();
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::GetGameCoin) return !gameCoinGo->IsActive();
    if (step == Step::UseGameCoin) return _gameCoinBeUsing;
    if (step == Step::SlidePullRod) return _tigerMachinePlaying || _coinCount == 0;
    if (step == Step::GetPliers) return !pliersAnim->node.IsActive();
    if (step == Step::UsePliers || step == Step::UsePliers2) return bool(_pliers);
    // The lever works before the jackpot too, but the visitors are not gathered then, so its hint
    // waits for _peopleAttract.
    return step == Step::SlideElectricityPullRod && !_peopleAttract;
  }

 private:
  using Reels = std::vector<Ref<Skeleton>>;
  /// A small machine, watched by the visitor of the same index.
  struct SideMachine {
    Ref<Skeleton> spine;
    Reels reels;
    Ref<Node> ropeRect;
    Ref<Skeleton> current;
    int spins = 0;
    bool isRopeBad = false;
    bool isDown = false;  // without current

    void Show(std::string_view clip, bool loops = false) const {
      // Timers of a running spin still fire after the current is gone; this keeps them from waking
      // the machine.
      if (!isDown) spine->Play(clip, loops);
    }
    void GoDown() {
      Show("system_down");
      // Set after Show, which would otherwise swallow system_down. A second GoDown, as from
      // CutPower after a cut cable, shows nothing.
      isDown = true;
    }
  };

  // -- The small machines
  void Spin(int side) {
    sides[side].Show("coininP2");
    After(1.3f, [this, side] {
      if (!sides[side].isDown) Draw(sides[side].reels);
    });
    After(2.467f, [this, side] { sides[side].Show("resault_normal"); });
    After(3.467f, [this, side] { EndSpin(side); });
  }

  void EndSpin(int side) {
    sides[side].Show("normal", true);
    // The loop ends here once the visitors are drawn away or the machine is down; nothing starts
    // it again.
    if (_peopleAttract || sides[side].isDown) return;
    // The face comes at the 2nd, 4th and 6th spin and so on, about every 7 seconds.
    if (++sides[side].spins % 2 == 0) peoples[side]->PlayFace(FaceType::shengqi);
    Spin(side);
  }

  /// The house sees to it that chance never brings three sevens.
  static void Draw(const Reels& reels) {
    constexpr const char* symbols[] = {"1b", "2b", "3b", "4b"};
    constexpr int cherry = 0, seven = 1;
    int sevens = 0;
    for (const Ref<Skeleton>& reel : reels) {
      const int symbol = Random::Int(0, 4);
      sevens += symbol == seven;
      // The third seven becomes a cherry: a draw of 1, 1, 1 shows 2b, 2b, 1b. Two sevens stay as
      // they are.
      reel->Play(symbols[sevens == 3 ? cherry : symbol]);
    }
  }

  // -- The big machine
  void ClickGameBox() {
    SoundAfter(0.7f, "spring");
    After(1.2f, [this] { gameCoinGo->SetActive(true); });
  }

  void UseGameCoin() {
    // One coin at a time: a new one is refused for the 2 seconds until the credit is booked.
    if (!DropOn(gameCoinRect, !_gameCoinBeUsing && Runs())) return;
    _gameCoinBeUsing = true;
    PlaySound("coin");
    tigerMachineSpine->Play("coininP1");
    After(2, [this] {
      _gameCoinBeUsing = false;
      ++_coinCount;
      if (Runs()) tigerMachineSpine->Play("normal", true);
    });
  }

  void SlidePullRod() {
    // IsJackpot() bars a fourth game here, for the count is still that of the games before.
    if (!Runs() || _tigerMachinePlaying || _coinCount == 0 || IsJackpot()) return;
    --_coinCount;
    // Counted at the start, so that the third game already knows itself as the jackpot when the
    // reels are set.
    ++_pullCount;
    _tigerMachinePlaying = true;
    PlaySound("switch");
    tigerMachineSpine->Play("coininP2");
    After(1.3f, &Action58::PullRodEnd);
  }

  void PullRodEnd() {
    // Without current the game breaks off here, and no result is scheduled.
    if (!Runs()) return;
    PlaySound("wheel-tick");
    tigerMachineSpine->Play("running", true);
    After(1.167f, &Action58::TigerMachineResult);
    if (!IsJackpot()) return Draw(tigerItemSpines);
    for (const Ref<Skeleton>& reel : tigerItemSpines) reel->Play("2b");
  }

  void TigerMachineResult() {
    if (!Runs()) return;
    tigerMachineSpine->Play(IsJackpot() ? "resault_prefect" : "resault_normal");
    After(1, [this] {
      _tigerMachinePlaying = false;
      if (Runs()) tigerMachineSpine->Play("normal", true);
    });
    if (!IsJackpot()) return;
    PlaySound("bell");
    getCoinSpine->Play("jinbi_1_diao");
    After(0.5f, &Action58::AttractPeople);
  }

  void AttractPeople() {
    _peopleAttract = true;
    for (int i = 0; i < std::ssize(peoples); ++i) {
      if (peoples[i]->IsFleeing()) continue;
      peoples[i]->PlayFace(FaceType::xin);
      // One shared flag: the first visitor to arrive sets it for the others too, and
      // TigerMachineBoom then spares none of them.
      peoples[i]->InitMove(movePoints[i]->Position(), i == 0 ? 14 : 10,
                           {this, [this] { _peopleWait4Death = true; }});
    }
  }

  bool IsJackpot() const { return _pullCount > 2; }
  Node& Machine() const { return *tigerMachineSpine->node.Parent(); }
  /// It can lose its current, or blow up, in the middle of a game.
  bool Runs() const { return hasPower && Machine().IsActive(); }

  // -- The cables
  void ClickChest() {
    PlaySound("chest");
    After(0.567f, [this] {
      pliersAnim->node.SetActive(true);
      pliersAnim->Play("Action58_PliersDropdown");
    });
  }

  void GetPliers() {
    pliersAnim->Stop();
    GetItem();
  }

  void InternalUsePliers() {
    constexpr Step cuts[] = {Step::UsePliers, Step::UsePliers2};
    for (const int side : {0, 1}) {
      // With the second cable hinted, side 0 is skipped even if the pliers lie on it; without a
      // hint the first uncut cable under them wins.
      if (sides[side].isRopeBad || !LiesOn(sides[side].ropeRect) || IsHinted(cuts[1 - side])) continue;
      Done(cuts[side]);
      // Set 0.667 seconds ahead of RopeBad, so this cable is not taken twice and the lever already
      // counts it as cut.
      sides[side].isRopeBad = true;
      _pliers = Place(sides[side].ropeRect);
      _pliers->Get<Skeleton>()->Play("qianzi");
      After(0.667f, [this, side] { RopeBad(side); });
      return;
    }
  }

  void RopeBad(int side) {
    PlaySound("rope-cut");
    ropeSpine->Play(sides[1 - side].isRopeBad ? "04_quan" : side == 0 ? "02_zuo" : "03_you");
    sides[side].GoDown();
    PutBack(_pliers);
    // Has to wait for PutBack, since the pliers were placed on this very node.
    sides[side].ropeRect->SetActive(false);
    After(1, [this, side] {
      if (!_peopleAttract) peoples[side]->LookUp(FaceType::wenhao);
    });
  }

  // -- The power
  void ClickElectricityBox() {
    PlaySound("door");
    electricityBoxSpine->Play("open");
    After(0.233f, [this] { SetTouchable(swipeElectricityBoxTouch, true); });
    // The second tap of a quick pair was meant for the door.
    After(0.7f, [this] { swipeElectricityBoxTouch->Get<InputItem>()->tap = TapSwipes::ToThere; });
  }

  void SlideElectricityPullRod() {
    Decide();
    PlaySound("switch");
    electricityBoxSpine->Play("2-1");
    After(0.867f, [this] {
      StartLoopElectricity();
      // The cables are judged now, 0.867 seconds after the pull, not when the lever moved.
      std::ranges::all_of(sides, &SideMachine::isRopeBad) ? Overload() : CutPower();
    });
  }

  void StartLoopElectricity() {
    electricitySpine->Play("58_distributionbox");
    After(1.5f, [this] {
      if (!sides[0].isRopeBad) sides[0].current->Play("58_electric_left");
      if (!sides[1].isRopeBad) sides[1].current->Play("58_electric_mid");
      electricitySpine3->Play("58_electric_right");
    });
    // Books itself again every 3 seconds, with no end, after a power cut too.
    After(3, &Action58::StartLoopElectricity);
  }

  void CutPower() {
    // Cleared first, so that games under way fail Runs() and do not cover system_down with their
    // own clips.
    hasPower = false;
    PlaySound("electric");
    tigerMachineSpine->Play("system_down");
    for (SideMachine& side : sides) side.GoDown();
    After(1, &Action58::PeopleLeave);
  }

  void Overload() {
    tigerMachineSpine->Play("system_exb", true);
    machineEle->SetActive(true);
    After(1, [this] { smokingEffectGo->SetActive(true); });
    After(2, &Action58::TigerMachineBoom);
  }

  void TigerMachineBoom() {
    machineEle->SetActive(false);
    Machine().SetActive(false);
    smokingEffectGo->SetPosition(boomSpine->node.ToWorld({0, 80}));
    boomSpine->node.SetActive(true);
    boomSpine->Play("rongqi_baozha");
    fireball->SetActive(true);
    After(0.2f, [this] {
      constexpr float blast = 250;
      // One visitor arrived for the jackpot dooms them all, however far off the others are;
      // without one, the distance of 250 decides for each alone.
      for (const Ref<People>& visitor : peoples)
        if (_peopleWait4Death || visitor->IsNear(Machine(), blast)) visitor->Die();
      if (!_peopleWait4Death) PeopleLeave();
    });
  }

  void PeopleLeave() {
    // Points 0 to 2 are the places at the jackpot; visitors 0 and 1 leave by point 3, visitor 2 by
    // point 4.
    for (int i = 0; i < std::ssize(peoples); ++i) peoples[i]->Flee(movePoints[i < 2 ? 3 : 4], 1, 12);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // their places at the jackpot, then two exits
  // The braces fill SideMachine in member order: spine, reels, ropeRect, current.
  std::array<SideMachine, 2> sides{{{Scene("tigerMachineSpine1"), Scene("tigerItemSpines1"),
                                     Scene("rope1Rect"), Scene("electricitySpine1")},
                                    {Scene("tigerMachineSpine2"), Scene("tigerItemSpines2"),
                                     Scene("rope2Rect"), Scene("electricitySpine2")}}};
  Ref<Skeleton> tigerMachineSpine = Scene("tigerMachineSpine");
  Reels tigerItemSpines = Scene("tigerItemSpines");
  Ref<Node> gameCoinGo = Scene("gameCoinGo"), gameCoinRect = Scene("gameCoinRect");
  Ref<Skeleton> getCoinSpine = Scene("getCoinSpine"), boomSpine = Scene("boomSpine");
  Ref<Node> machineEle = Scene("machineEle"), smokingEffectGo = Scene("smokingEffectGo");
  Ref<Node> fireball = Scene("fireball");
  Ref<ClipPlayer> pliersAnim = Scene("pliersAnim");
  Ref<Skeleton> ropeSpine = Scene("ropeSpine"), electricityBoxSpine = Scene("electricityBoxSpine");
  Ref<Node> swipeElectricityBoxTouch = Scene("swipeElectricityBoxTouch");
  Ref<Skeleton> electricitySpine = Scene("electricitySpine"), electricitySpine3 = Scene("electricitySpine3");
  Ref<Node> _pliers;                   // while they cut
  int _coinCount = 0, _pullCount = 0;  // credits, and games begun
  bool _gameCoinBeUsing = false, _tigerMachinePlaying = false;
  bool _peopleAttract = false, _peopleWait4Death = false, hasPower = true;
};
COMPONENT(Action58);
