#include "levelkit/level.h"

/// A barbecue under a cliff, on which a hammock makes a catapult. Coconuts knock the tank off the motor boat,
/// and only that, flung onto the grill, gets all three; the stone, or oil that is poured, scares them away.
class Action26 : public ActionModel {
 public:
  STEPS(Coconut = 1, Hammock, GetStone, UseStone, GetCrab, UseCrab, GetPropeller, UsePropeller, GetOil,
        UseOil, Snail)
  Action26() {
    On(Step::Coconut, &Action26::ClickCoconut, MayFail);
    On(Step::Hammock, &Action26::DragHammock);
    On(
        Step::UseStone, [this] { Load(Stone); }, MayFail);
    On(
        Step::UsePropeller, [this] { Load(Propeller); }, MayFail);
    On(
        Step::UseCrab, [this] { LiesOn(ovenEvent) ? GrillCrab() : Load(Crab); }, MayFail);
    On(
        Step::UseOil, [this] { LiesOn(ovenEvent) ? PourOil() : Load(Oil); }, MayFail);
  }

  /// Another load sends the tank back into the bar, so it may have to be loaded more than once.
  int HelpIndex() override { return m_HammockType == Oil ? 26100 : 26004; }
  /// Only the surfboard must be flung to make room: the stone would lose the level.
  bool IsPreHelpFinish(int step) override {
    return step == Step::Hammock ? m_HammockType != SurfBoard : ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    return step == Step::GetOil && (hitTimes < coconuts || oil->IsPlaying());  // until it lies on the beach
  }

  void CoconuHitShip(Collider& coconut, Node&) {
    Crack(coconut);
    aniShip->Play("aniRock");
    ship->SetSprite(Gutil::GetUISpriteByPath(Join("Texture/mission_26/m26_motuo_", ++hitTimes)));
    peoples[0]->PlayFace(FaceType::shengqi);
    if (hitTimes == 1) smokeSmall->SetActive(true);
    if (hitTimes == 2) KnockLoose(propeller, "dlluoxuan");
    if (hitTimes == 3) smokeBig->SetActive(true);
    if (hitTimes == 4) KnockLoose(oil, "dlyoutong");
  }
  void OilInOven(Collider& drop, Node&) {
    drop.node.Destroy();
    if (fire->IsActive()) return;
    fire->SetActive(true);
    After(1, [this] {
      ScareTheOthers();
      peoples[0]->Flee(moveOutPos3);
    });
  }

 private:
  enum HammockType { Null, SurfBoard, Crab, Propeller, Stone, Oil };
  struct Goods {
    int itemId;
    const char* flight;
  };
  /// By HammockType.
  static constexpr Goods goods[] = {
      {}, {0, "surfboard"}, {26001, "crab"}, {26004, "propeller"}, {26002, "shitou"}, {26003, "tank"}};
  static constexpr int coconuts = 4;

  // -- The palm and the boat

  void ClickCoconut() {
    PlayHammock("idle3");
    if (clickTimes == coconuts) return;
    if (++clickTimes == coconuts) Done();
    bunch->Child(coconuts - clickTimes)->SetActive(false);
    const Ref<Node> coconut = Build(coconutPath, coconuDropPos);
    coconut->SetScale({1.5f, 1.5f});
    coconut->SetLocalPosition({Random::Range(-10.0f, 9.0f), 0});
  }
  void Crack(Collider& coconut) {
    PlaySound("crash");
    coconut.SetEnabled(false);
    coconut.node.Get<Image>()->SetEnabled(false);
    coconut.node.Get<Body>()->Hold();
    coconut.node.SetParent(ship->node);
    coconut.node.Find("broken")->SetActive(true);
    coconut.node.Destroy(0.8f);
  }
  void KnockLoose(Ref<ClipPlayer> part, const char* clip) {
    part->node.SetParent(hammockDropPos);
    part->Play(clip);
    SetTouchable(part, true);
  }

  // -- The hammock

  Ref<Skeleton> SpineOf(HammockType type) const { return loads.at(type - SurfBoard); }
  void PlayHammock(const char* clip) {
    for (const Ref<Skeleton>& layer : {HammockDown, HammockUp}) {
      layer->Play(clip);
      layer->Queue("idle2", true);
    }
  }
  void Load(HammockType type) {
    if (!DropOn(HammockEvent, m_HammockType != SurfBoard)) return;
    if (m_HammockType != Null) {
      GetItem(goods[m_HammockType].itemId)->SetActive(true);
      SpineOf(m_HammockType)->node.SetActive(false);
    }
    m_HammockType = type;
    SpineOf(type)->node.SetActive(true);
    pullArrow->SetActive(true);
  }
  void DragHammock() {
    const HammockType type = std::exchange(m_HammockType, Null);
    if (type == Null) return;
    pullArrow->SetActive(false);
    PlaySound("spring");
    PlayHammock("catapult");
    Fly(type);
    if (type == Stone) Decide();
    if (type == Crab) After(1.2f, &Action26::CrabDrop);
    if (type == Stone) After(1.2f, &Action26::StoneDrop);
    if (type == Oil) After(1.2f, &Action26::OilDrop);
  }
  void Fly(HammockType type) {
    SpineOf(type)->node.SetParent(hammockDropPos);
    SpineOf(type)->node.SetActive(true);
    SpineOf(type)->Play(goods[type].flight);
  }

  // -- What comes down

  void CrabDrop() {
    for (const Ref<People>& each : peoples) each->PlayFace(FaceType::xin);
  }
  void StoneDrop() {
    PlaySound("crash");
    peoples[0]->Die();
    ScareTheOthers();
  }
  void OilDrop() {
    for (const Ref<People>& each : peoples) each->Die();
    Effect::Show("FX/Blast", fire, 2.2f);
    SpineOf(Oil)->node.SetActive(false);
    Shake(5);
  }
  void ScareTheOthers() {
    for (const Ref<People>& each : peoples | std::views::drop(1)) each->Flee(othersOut, 1.5f, 10, {});
    After(2.7f, &Action26::Failed);
  }

  // -- The grill. Nothing that ends here counts for a hint.

  void GrillCrab() {
    constexpr float landsOnGrill = 1.8333334f;
    UseUp(KeepTool());
    Fly(Crab);
    SpineOf(Crab)->Current()->start = landsOnGrill;
    CrabDrop();
  }
  void PourOil() {
    Decide();
    const Ref<Node> tank = Work("aniOil", 2);
    tank->SetPosition(ovenPos->Position());
    Spill(tank, {-250, 200});
    PlaySound("splash");
  }

  Ref<Skeleton> HammockDown = Scene("HammockDown"),
                HammockUp = Scene("HammockUp");  // behind and before the load
  Ref<Node> HammockEvent = Scene("HammockEvent");
  Ref<Node> pullArrow = Scene("pullArrow");            // shows while there is something to fling
  std::vector<Ref<Skeleton>> loads = Scene("loads");   // by HammockType, from the surfboard on
  Ref<Node> hammockDropPos = Scene("hammockDropPos");  // holds what flies, in front of everything
  HammockType m_HammockType = SurfBoard;

  Ref<Node> bunch = Scene("bunch"), coconuDropPos = Scene("coconuDropPos");
  std::string coconutPath = Scene("coconutPath");
  Ref<Image> ship = Scene("ship");
  Ref<ClipPlayer> aniShip = Scene("aniShip"), propeller = Scene("propeller"), oil = Scene("oil");
  Ref<Node> smokeSmall = Scene("smokeSmall"), smokeBig = Scene("smokeBig");
  int clickTimes = 0, hitTimes = 0;

  Ref<Node> ovenEvent = Scene("ovenEvent"), ovenPos = Scene("ovenPos"), fire = Scene("fire");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the first owns the boat, and gets the stone
  Ref<Node> moveOutPos3 = Scene("moveOutPos3"), othersOut = Scene("othersOut");  // each away from the grill
};
COMPONENT(Action26)
    .Offers("CoconuHitShip", &Action26::CoconuHitShip)
    .Offers("OilInOven", &Action26::OilInOven);
