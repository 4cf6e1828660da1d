#include "levelkit/level.h"

/// A mine under a lake. When the pick breaks the dam, the water reaches a bare cable and both miners run for
/// the lift; it takes them to safety unless its chain has been cut with the pliers from the other boulder.
class Action25 : public ActionModel {
 public:
  STEPS(Stone1 = 1, GetPick, UsePick, GetPliers, UsePliers)
  Action25() {
    On(Step::Stone1, &Action25::ClickStone1, MayFail);
    On(Step::UsePick, &Action25::UsePick, MayFail);
    On(Step::UsePliers, &Action25::UsePliers, MayFail);
  }

  int HelpIndex() override { return isTopStoneBroken ? 0 : 25100; }
  bool IsPreHelpFinish(int step) override {
    return step == Step::UsePick ? isPairFree : ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override { return step == Step::GetPick && IsPending(&Action25::People1Move); }

  void WaterDropEvent(Collider&, Node&) {
    if (std::exchange(isWaterDrop, true)) return;
    if (!isCutLine) Decide();  // no hint would be followed in time
    peoples[0]->Play(AnimationType::Work3);
    peoples[0]->PlayFace(FaceType::tanhao);
    peoples[1]->Startle();
    After(1.5f, &Action25::MoveStair);
  }
  void WaterHitFloor(Collider& drop, Node&) {
    drop.node.Destroy();
    if (std::exchange(isHitWater, true)) return;
    waterDown->node.SetActive(true);
    waterDown->Play("shuiliu_up");
    eleLight->Play("shuiliu_up");
    waterDownEle->SetActive(true);
    After(4, &Action25::PeopleDie);
  }
  void WaterHitStone(Collider& drop, Node&) { drop.node.Destroy(1); }

 private:
  // -- The first stone

  void ClickStone1() {
    if (!fissure1->IsActive()) {
      fissure1->SetActive(true);
      PlaySound("tap");
      return peoples[1]->Play(AnimationType::Work2);
    }
    Done();
    stone1->SetActive(false);
    Effect::Show(chips, fissure1, 1.3f);
    peoples[1]->PlayFace(FaceType::xin);
    peoples[1]->Play(AnimationType::Work3);
    After(0.5f, &Action25::People1Move);
  }
  void People1Move() {
    pick->SetActive(true);
    peoples[1]->IdleType = AnimationType::Idle;
    Run(1, stone2Pos, 10);
  }

  // -- The pick

  void UsePick() {
    pickTimer += Time::Delta();
    if (LiesOn(StoneUpLRect)) {
      if (IsBlowDue(StoneUpLRect)) HackDam();
    } else if (LiesOn(StoneUpRRect)) {
      if (!IsBlowDue(StoneUpRRect) || !Pair) return;
      if (!HitPiece(StoneUpRRect) || !StoneUpRRect->Find("partLowL")->IsActive()) FreePliers();
    }
  }
  /// The first touch only opens a boulder into its pieces; after that the pick strikes five times a second.
  bool IsBlowDue(Ref<Node> boulder) {
    if (const Ref<Node> whole = boulder->Find("whole"); whole->IsActive()) {
      Swing();
      whole->SetActive(false);
      boulder->Find("pieces")->SetActive(true);
      return false;
    }
    if (pickTimer < 0.2f) return false;
    pickTimer = 0;
    return true;
  }
  /// Whether a piece lay under the pick. Each takes two blows.
  bool HitPiece(Ref<Node> boulder) {
    for (const Ref<Node> piece : boulder->Find("pieces")->Children()) {
      if (!piece->IsActive() || !LiesOn(piece)) continue;
      Swing();
      if (std::ranges::count(hitOnce, piece))
        Crumble(piece);
      else
        hitOnce.push_back(piece);
      return true;
    }
    return false;
  }
  void Crumble(Ref<Node> piece) {
    if (piece->IsActive()) Effect::Show(chips, piece);
    piece->SetActive(false);
  }
  void Swing() {
    PlaySound("tap");
    m_InputItem->node.Get<Skeleton>()->Play("idle");
  }
  void HackDam() {
    if (!HitPiece(StoneUpLRect)) return;
    Done();
    const bool isTopWhole = partTopL->IsActive() && partTopR->IsActive();
    const bool hasFoot = partLowL->IsActive() || partLowR->IsActive();
    if ((isTopWhole && hasFoot) || std::exchange(isTopStoneBroken, true)) return;
    for (const Ref<Node>& part : {partTopL, partTopR}) Crumble(part);
    waterParticle->SetActive(true);
    PlaySound("splash");
  }
  /// What is left of the boulder has no hold then.
  void FreePliers() {
    Done();
    for (const Ref<Node> piece : StoneUpRRect->Find("pieces")->Children()) Crumble(piece);
    isPairFree = true;
    ReleaseAll(Pair);
    SetTouchable(Pair, true);
  }

  // -- The lift

  void UsePliers() {
    if (!DropOn(cable->Links(), !isStairsUp)) return;
    isCutLine = true;
    cable->Cut(cable->LinkAt(Work("qianzi", 0.6f)));
  }
  void MoveStair() {
    Run(0, stairsOpenPos, 12, {this, &Action25::MoveStairOpenEnd});
    Run(1, stairsOpenPos, 14);
  }
  void MoveStairOpenEnd() {
    Elevator->Play("open");
    Pace(stairs1Pos, stairs2Pos);
    Run(1, stairs2Pos, 14, {this, &Action25::MoveStairEnd});
  }
  void Pace(Ref<Node> to, Ref<Node> back) {
    if (!isStairsUp) Run(0, to, 12, {this, [this, to, back] { Pace(back, to); }});
  }
  void MoveStairEnd() {
    Decide();
    Elevator->Play("shut down");
    PlaySound("door");
    if (isCutLine) return peoples[1]->Play(AnimationType::Scare, true);
    isStairsUp = true;
    peoples[0]->Stop();
    peoples[0]->Play(AnimationType::Idle, true);
    lineRoot->Play("aniMoveUp");
    After(1, [this] { Elevator->Play("open"); });
    After(1.6f, [this] {
      for (const Ref<People>& each : peoples) each->Flee(stairsOutPos, 0);
    });
  }
  void PeopleDie() {
    if (std::exchange(isStairsUp, true)) return;
    for (const Ref<People>& each : peoples) {
      Effect::Show("FX/Shock", each->moveRoot);
      each->Die(AnimationType::Death_electr);
    }
  }
  void Run(int who, Ref<Node> to, float speed, Callback<> arrived = {}) {
    peoples[who]->InitMove(to->Position(), speed, "run2", "idle", std::move(arrived));
  }

  static constexpr const char* chips = "FX/Mission_25/Mission_25_suikuai";
  std::vector<Ref<People>> peoples = Scene("peoples");  // the foreman, the miner at the stone
  Ref<Node> stone1 = Scene("stone1"), fissure1 = Scene("fissure1"), pick = Scene("pick");
  Ref<Node> stone2Pos = Scene("stone2Pos");

  Ref<Node> StoneUpLRect = Scene("StoneUpLRect");  // the dam, and its pieces
  Ref<Node> partTopL = Scene("partTopL"), partTopR = Scene("partTopR");
  Ref<Node> partLowL = Scene("partLowL"), partLowR = Scene("partLowR");
  Ref<Node> StoneUpRRect = Scene("StoneUpRRect"),
            Pair = Scene("Pair");  // the boulder in the roof, and its pliers
  std::vector<Ref<Node>> hitOnce;
  float pickTimer = 0.5f;
  bool isTopStoneBroken = false, isPairFree = false;

  Ref<Node> waterParticle = Scene("waterParticle"), waterDownEle = Scene("waterDownEle");
  Ref<Skeleton> waterDown = Scene("waterDown"), eleLight = Scene("eleLight");
  bool isWaterDrop = false, isHitWater = false;

  Ref<Skeleton> Elevator = Scene("Elevator");
  Ref<ClipPlayer> lineRoot = Scene("lineRoot");
  Ref<Rope> cable = Scene("cable");
  Ref<Node> stairsOpenPos = Scene("stairsOpenPos"), stairsOutPos = Scene("stairsOutPos");
  Ref<Node> stairs1Pos = Scene("stairs1Pos"), stairs2Pos = Scene("stairs2Pos");  // in the cage
  bool isCutLine = false;
  bool isStairsUp = false;  // their fate is settled, one way or the other
};
COMPONENT(Action25)
    .Offers("WaterDropEvent", &Action25::WaterDropEvent)
    .Offers("WaterHitFloor", &Action25::WaterHitFloor)
    .Offers("WaterHitStone", &Action25::WaterHitStone);
