#include "levelkit/level.h"

/// A ship hangs over two barrels of oil: with a log beside them, their blast shoots it down the pier. On the
/// beach below, only the left of two palms falls on the singer as well as on her band.
class Action2 : public ActionModel {
 public:
  STEPS(blind, Saw, Wood, SawDragEnd, WoodDragEnd, CoconutDrop_R, CoconutDrop_L, Oil1, blind_R, CutLine, Oil2)
  Action2() {
    On(Step::blind, &Action2::PullLeftBlind);
    On(Step::blind_R, &Action2::PullRightBlind);
    On(Step::SawDragEnd, &Action2::SawPalm, MayFail);
    On(Step::CoconutDrop_L, &Action2::ShakeLeftPalm, MayFail);
    On(Step::CoconutDrop_R, &Action2::ShakeRightPalm, MayFail);
    On(Step::WoodDragEnd, &Action2::LayWood, MayFail);
    On(Step::CutLine, &Action2::CutLine);
  }
  void Init() override {
    ActionModel::Init();
    Every(0.1f, 5, [this] { fastFoodSpine->Play("animation"); });
  }

  /// The log and the left palm still count if they come in the next second, but no hint is that quick.
  bool IsDecided() const override {
    return (isCut && !woodDrop) || (left.trunk->IsActive() && !right.trunk->IsActive()) ||
           ActionModel::IsDecided();
  }

  /// A coconut has hit somebody.
  void OnTriggerEnterEvent(Collider& coconut, Node& who) override {
    CrackCoconut(coconut, who);
    const Ref<People> person = who.Get<People>();
    person->Play(AnimationType::LookUp);
    After(0.8f, [person] { Resume(person); });
  }

  void CrackCoconut(Collider& coconut, Node&) {
    coconut.SetEnabled(false);
    coconut.node.Get<Image>()->SetEnabled(false);
    coconut.node.Get<Body>()->Hold();
    coconut.node.Find("broken")->SetActive(true);
    coconut.node.Destroy(0.8f);
  }

  void OnShipTriggerEnter2DEvent(Collider& lids, Node&) {
    if (std::exchange(isShipIn, true)) return;
    lids.node.SetActive(false);
    Ship->canTurn = false;
    Ship->spin = 0;
    for (const Ref<Rope>& line : lines) line->node.SetActive(false);
    OilStep();
  }

 private:
  struct Palm {
    Ref<Skeleton> tree;
    Ref<Node> trunk;  // hidden once it is sawn
    Ref<Node> coconutPoint;
    int taps = 0;
  };

  // -- The hut
  void PullBlind(Ref<ClipPlayer> blind, bool& isUp) {
    isUp = !isUp;
    m_InputItem->ways = {isUp ? InputType::Down : InputType::Up};
    blind->Play(isUp ? "blindClose" : "blindOpen");
    PlaySound("whoosh");
  }

  void PullLeftBlind() {
    PullBlind(aniBlind, isOpen);
    if (std::exchange(isSawGet, true)) return;
    saw->SetActive(true);
    ReleaseAll(saw);
  }

  void PullRightBlind() {
    PullBlind(aniBlindR, isOpenR);
    skeleton1->SetActive(isOpenR);
  }

  // -- The palms
  /// Whether a coconut falls.
  bool ShakePalm(Palm& palm) {
    palm.tree->Play("shake");
    palm.tree->Queue("animation");
    if (++palm.taps % 2 != 0) return false;
    Build("Action/Action002/Coconut", palm.coconutPoint)->SetLocalPosition({float(Random::Int(-10, 10)), 0});
    return true;
  }

  void ShakeLeftPalm() {
    if (!ShakePalm(left)) return;
    peoples[2]->Play(AnimationType::LookUp);
    peoples[2]->PlayFace(FaceType::wenhao);
  }

  void ShakeRightPalm() { ShakePalm(right); }

  void SawPalm() {
    if (right.trunk->IsActive() && LiesOn(right.trunk)) Fell(right, &Action2::KillRPeople);
    if (DropOn(left.trunk, left.trunk->IsActive())) Fell(left, &Action2::KillLPeople);
  }

  void Fell(Palm& palm, void (Action2::*lands)()) {
    palm.trunk->SetActive(false);
    palm.tree->Play("motion_b");
    After(1.6f, lands);
  }

  void KillLPeople() {
    if (peoples[2]->moveRoot->LocalPosition().x > -100) peoples[2]->Die();
    HitBand();
  }

  void KillRPeople() {
    HitBand();
    peoples[2]->Flee(quilloOutPos, 0);
  }

  void HitBand() {
    Effect::Show("FX/Rubble", peoples[3]->moveRoot);
    peoples[3]->Die();
    peoples[4]->Die();
  }

  // -- The ship and the barrels
  void LayWood() {
    if (!DropOn(oilRect, !isShipIn)) return;
    woodDrop = Place(node, oilRect->LocalPosition());
    woodDrop->Get<Collider>()->SetEnabled(true);
    ReleaseAll(woodDrop);
    oilRect->SetActive(false);
  }

  void CutLine() {
    isCut = true;
    Sever();
    for (const Ref<Rope>& line : lines) line->Release();
  }

  void OilStep() {
    brandreth->SetActive(false);
    oilRect->SetActive(false);
    wreck->SetActive(true);
    oils[0]->Get<AddExplosion>()->AddExplosionRange();
    for (const Ref<Node>& oil : oils) {
      SetTouchable(oil, false);
      oil->GetBelow<Skeleton>()->Play("bomb");
      Effect::Show("FX/Blast", oil);
    }
    if (!woodDrop) {
      peoples[0]->Flee(oilOutPos);
      peoples[1]->Flee(oilOutPos);
    }
    peoples[2]->Play(AnimationType::Startle, true);
    for (const Ref<People>& player : {peoples[3], peoples[4]}) {
      player->Startle();
      After(1.5f, [player] { Resume(player); });
    }
  }

  static void Resume(Ref<People> person) { person->Play(person->IdleType, true); }

  Ref<ClipPlayer> aniBlind = Scene("aniBlind"), aniBlindR = Scene("aniBlindR");
  Ref<Node> saw = Scene("saw"), skeleton1 = Scene("skeleton1");  // behind the left blind, and the right one
  Ref<Skeleton> fastFoodSpine = Scene("fastFoodSpine");
  Palm left{Scene("tree_L"), Scene("treel"), Scene("CoconutPoint_L")};
  Palm right{Scene("tree_R"), Scene("treer"), Scene("CoconutPoint_R")};
  Ref<Body> Ship = Scene("Ship");
  std::vector<Ref<Rope>> lines = Scene("lines");
  std::vector<Ref<Node>> oils = Scene("oils");  // the blast is the first one's
  Ref<Node> oilRect = Scene("oilRect"), brandreth = Scene("brandreth"), wreck = Scene("wreck");
  std::vector<Ref<People>> peoples = Scene("peoples");  // two on the pier, the singer, her band
  Ref<Node> oilOutPos = Scene("oilOutPos"), quilloOutPos = Scene("quilloOutPos");
  Ref<Node> woodDrop;                    // the log, once it lies beside the barrels
  bool isOpen = false, isOpenR = false;  // the blinds are up
  bool isSawGet = false, isCut = false, isShipIn = false;
};
COMPONENT(Action2)
    .Offers("CrackCoconut", &Action2::CrackCoconut)
    .Offers("OnShipTriggerEnter2DEvent", &Action2::OnShipTriggerEnter2DEvent);
