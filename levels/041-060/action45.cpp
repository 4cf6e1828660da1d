#include "levelkit/level.h"

/// Three sightseers admire a temple. When its three statues throw the sun onto the lotus, it gives up a gem;
/// with that in his chest the dog-headed guardian knocks once, and the ceiling comes down.
class Action45 : public ActionModel {
 public:
  STEPS(GetSword = 1, UseSword, GetMatch, UseMatch, ClickPeople1, ClickPeople2, ClickPeople3, GetGem, UseGem)
  Action45() {
    On(Step::UseSword, &Action45::UseSword, MayFail);
    On(Step::UseMatch, &Action45::UseMatch, MayFail);
    On(Step::ClickPeople1, [this] { TurnMirror(people1Rect, People1Rot, beams[0]); });
    On(Step::ClickPeople2, &Action45::RollStone);
    On(Step::ClickPeople3, [this] { TurnMirror(people3Rect, People3Rot, beams[2]); });
    On(Step::UseGem, &Action45::UseGem, MayFail);
  }

  bool HoldsHint(int step) override {
    if (step == Step::GetMatch) return !hasMatchLanded;
    if (step == Step::ClickPeople3) return maskGo->IsActive();
    return step == Step::GetGem && !hasGemLanded;
  }

  /// A stone hops off the head that it strikes, so that its victim is down before it.
  void OnTriggerEnterEvent(Collider& stone, Node& who) override {
    constexpr Vec2 hop{0, 32};
    PlaySound("crash");
    stone.node.Get<Body>()->velocity = hop;
    who.Get<People>()->Die();
  }

 private:
  // -- Light for the third statue
  void UseSword() {
    if (!DropOn(swordRect, swordRect->IsActive())) return;
    PlaySound("whoosh");
    Work("animation", 1.5f);
    After(1.5f, &Action45::UseSwordEnd);
  }

  void UseSwordEnd() {
    PlaySound("rope-cut");
    swordRect->SetActive(false);
    ragGo->SetActive(true);
    matchGo->node.SetActive(true);
    matchGo->Play("action45_match");
    After(0.667f, [this] {
      hasMatchLanded = true;
      SetTouchable(matchGo, true);
    });
  }

  void UseMatch() {
    if (!DropOn(matchRect)) return;
    Work("huochai_kai", 0.5f);
    After(0.5f, &Action45::UseMatchEnd);
  }

  void UseMatchEnd() {
    fireGo->SetActive(true);
    unlit->SetActive(false);
    maskGo->SetActive(false);
    outline3->SetActive(true);
    SetTouchable(people3Touch, true);
  }

  // -- The statues and the lotus
  void TurnMirror(Ref<Node> mirror, float degrees, Ref<Node> beam) {
    Ease::Turn(mirror, degrees, 20);
    CheckAdjustPeople(beam);
  }

  void RollStone() {
    PlaySound("door");
    stoneArrow->SetActive(false);
    stoneSpine->Play("animation");
    After(2.5f, [this] { CheckAdjustPeople(beams[1]); });
  }

  void CheckAdjustPeople(Ref<Node> beam) {
    beam->SetActive(true);
    if (++_adjustPeopleCount != 3) return;
    flowerSpine->Play("animation");
    After(0.4f, &Action45::GemDropDown);
  }

  void GemDropDown() {
    gemAnim->Play("action45_gem");
    After(0.667f, [this] {
      PlaySound("coin");
      hasGemLanded = true;
      SetTouchable(gemAnim, true);
    });
  }

  // -- The guardian
  void UseGem() {
    if (!DropOn(gemRect)) return;
    Place(gemRect);
    PlaySound("unlock");
    dogHeadSpine->Play("stone-attack");
    After(2, &Action45::PeopleFrighten);
    After(2.5f, &Action45::StoneDropDown);
  }

  void PeopleFrighten() {
    Effect::Show("FX/Rubble", staffFoot);
    Shake(5);
    for (const Ref<People>& visitor : peoples) visitor->Flee(movePoints[0], 1, moveSpeed, {});
  }

  void StoneDropDown() {
    PlaySound("crash");
    ReleaseAll(stones);
  }

  static constexpr float People1Rot = -35, People3Rot = 45;
  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Node>> movePoints = Scene("movePoints");
  float moveSpeed = Scene("moveSpeed", 12.0f);
  Ref<Node> people1Rect = Scene("people1Rect"), people3Rect = Scene("people3Rect");  // their mirrors
  Ref<Node> people3Touch = Scene("people3Touch");
  Ref<Node> outline3 = Scene("outline3");         // of where the third mirror belongs
  std::vector<Ref<Node>> beams = Scene("beams");  // one from each statue
  Ref<Skeleton> stoneSpine = Scene("stoneSpine"), flowerSpine = Scene("flowerSpine");
  Ref<Node> stoneArrow = Scene("stoneArrow");                        // which way it rolls
  Ref<Node> swordRect = Scene("swordRect"), ragGo = Scene("ragGo");  // the bundle, whole and slit
  Ref<ClipPlayer> matchGo = Scene("matchGo"), gemAnim = Scene("gemAnim");
  Ref<Node> matchRect = Scene("matchRect"), fireGo = Scene("fireGo"), unlit = Scene("unlit");
  Ref<Node> maskGo = Scene("maskGo");  // the darkness in the third niche
  Ref<Skeleton> dogHeadSpine = Scene("dogHeadSpine");
  Ref<Node> gemRect = Scene("gemRect"), staffFoot = Scene("staffFoot"), stones = Scene("stones");
  int _adjustPeopleCount = 0;
  bool hasMatchLanded = false, hasGemLanded = false;
};
COMPONENT(Action45);
