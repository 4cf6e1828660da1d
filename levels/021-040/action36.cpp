/*
 * Runs a level as a chain of taps and item drops, each bound to a step in the constructor. Opening
 * the house lets the stone be ground into a blade; blade, line and pole fill the hatchet plan, and
 * the hatchet yields the grass. Dropping that on the grill starts a timed chain, UseGress to
 * OilBomb to Bomb, which needs no more input.
 */
#include "levelkit/level.h"

/// Two cavemen wait for a roast over a feeble fire. Invent the hatchet, cut dry grass with it and feed the
/// flames: they take the cook, and then find the oil.
class Action36 : public ActionModel {
 public:
  STEPS(GetStone = 1, UseStone, GetNeedleStone, UseNeedleStone, GetLine, UseLine, GetPole, UsePole, GetGress,
        UseGress, HouseTop, GetHatChet, UseHatChet)
  Action36() {
    On(Step::HouseTop, &Action36::ClickHouseTop);
    On(Step::UseStone, &Action36::UseStone, MayFail);
    On(Step::UseNeedleStone, &Action36::UseNeedleStone, MayFail);
    On(Step::UseLine, &Action36::UseLine, MayFail);
    On(Step::UsePole, &Action36::UsePole, MayFail);
    On(Step::GetHatChet, &Action36::GetHatchet, MayFail);
    On(Step::UseHatChet, &Action36::UseHatchet, MayFail);
    On(Step::UseGress, &Action36::UseGress, MayFail);
  }

 private:
  // -- The grindstone
  void ClickHouseTop() {
    isHouseOpen = true;
    PlaySound("door");
    houseTop->Play("open");
  }

  void UseStone() {
    // A drop on the gear counts only once ClickHouseTop has set isHouseOpen.
    if (!DropOn(gearRect, isHouseOpen)) return;
    PlaySound("steam");
    gear->Play("grind");
    Work("aniStone", 1.5f)->SetPosition(stoneNeedle->Position());
    // The blade comes after 1.5 s, the same length as the grinding animation, so change both
    // numbers together.
    After(1.5f, [this] { GiveItem(stoneNeedle, bladeItem); });
  }

  // -- The hatchet, whose parts go on in any order
  void UseNeedleStone() { Fit(hatchet_Stone); }
  void UseLine() { Fit(hatchet_Line); }
  void UsePole() { Fit(hatchet_pole); }

  // Each part only switches on its own node, so no order is needed; GetHatchet later reads those
  // active states as the record of what is fitted.
  void Fit(Ref<Node> part) {
    if (!DropOn(hatchetRect)) return;
    PlaySound("switch");
    part->SetActive(true);
  }

  void GetHatchet() {
    // A tap with even one part missing leaves the plan and the item untouched.
    if (!hatchet_Stone->IsActive() || !hatchet_Line->IsActive() || !hatchet_pole->IsActive()) return;
    Done();
    plan->SetActive(false);
    GetItem();
  }

  void UseHatchet() {
    if (!DropOn(gressRect)) return;
    Work("animation", 1.2f)->SetPosition(chopPoint->Position());
    SoundAfter({0.4f, 0.8f, 1.2f}, "rope-cut");
    After(1.2f, [this] { GiveItem(gress, grassItem); });
  }

  // -- The fire
  void UseGress() {
    if (!DropOn(barbecueGrillRect)) return;
    effectBig->SetActive(true);
    effectSmall->SetActive(false);
    thought->SetActive(false);
    barbecueGrill->Play("idle2");
    peoples[cook]->Die();
    peoples[guest]->Flee(rightPoint, 1, 10, {});
    // Counted from the drop, the cook dies at 0 s, the oil effect shows at 1 s and the blast
    // follows at 2 s, which also ends the guest's flight.
    After(1, &Action36::OilBomb);
  }

  void OilBomb() {
    effectOil->SetActive(true);
    After(1, &Action36::Bomb);
  }

  void Bomb() {
    effectOil->SetActive(false);
    Effect::Show("FX/Blast", oil, 1.3f);
    oil->SetActive(false);
    bomb->Play("bomb");
    peoples[guest]->Die();
  }

  // Indexes into peoples, so the scene must list the guest first and the cook second.
  static constexpr int guest = 0, cook = 1;
  static constexpr int bladeItem = 36002, grassItem = 36006;
  Ref<Skeleton> houseTop = Scene("houseTop");
  Ref<ClipPlayer> gear = Scene("gear");
  Ref<Node> gearRect = Scene("gearRect"), stoneNeedle = Scene("stoneNeedle");
  Ref<Node> plan = Scene("plan");  // of the hatchet, in dashes
  Ref<Node> hatchetRect = Scene("hatchetRect"), hatchet_Stone = Scene("hatchet_Stone");
  Ref<Node> hatchet_Line = Scene("hatchet_Line"), hatchet_pole = Scene("hatchet_pole");
  Ref<Node> gress = Scene("gress"), gressRect = Scene("gressRect"), chopPoint = Scene("chopPoint");
  Ref<Node> barbecueGrillRect = Scene("barbecueGrillRect"), thought = Scene("thought");
  Ref<Skeleton> barbecueGrill = Scene("barbecueGrill"), bomb = Scene("bomb");
  Ref<Node> effectSmall = Scene("effectSmall"), effectBig = Scene("effectBig");
  Ref<Node> effectOil = Scene("effectOil"), oil = Scene("oil");
  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Node> rightPoint = Scene("rightPoint");
  bool isHouseOpen = false;
};
COMPONENT(Action36);
