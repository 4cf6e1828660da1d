#include "levelkit/level.h"

/// Grandfather is about to blow out his candles, under a gallery where a cat dreams of ribbons. Fill the
/// bottle on its shelf with oil and spill the spirits before you give it one, or somebody gets away.
class Action49 : public ActionModel {
 public:
  STEPS(Door = 1, GetOil, UseOil, GetRibbon, UseRibbon, YellowBottle, pic1, pic2, pic3)
  Action49() {
    On(Step::Door, [] { PlaySound("door"); });
    On(Step::UseOil, &Action49::UseOil, MayFail);
    On(Step::YellowBottle, &Action49::ClickYellowBottle);
    On(Step::UseRibbon, &Action49::UseRibbon, MayFail);
  }

  void OilInBottle(Collider&, Node&) {
    constexpr float shareOfADrop = 0.032f;
    oilLevel->fill = std::min(1.0f, oilLevel->fill + shareOfADrop);
  }

 private:
  // -- What will burn
  void UseOil() {
    if (!DropOn(oilRect, !ribbonAirConditioner->IsActive())) return;  // the cat is quicker than the oil
    isOilInBottle = true;
    Place(oilPos->node);
    Work("aniOil", 5);
    After(0.4f, [this] {
      PlaySound("splash");
      oilPos->Open();
    });
  }

  void ClickYellowBottle() {
    isYellowBottleBroken = true;
    yellowBottle->Play("beizi_shuaisui");
    After(yellowBottle->Length("beizi_shuaisui"), &Action49::YellowBrokenEnd);
  }

  void YellowBrokenEnd() {
    Effect::Show("FX/Shards", yellowWater, 0.7f);
    yellowWater->SetActive(true);
  }

  // -- The cat and the bottle
  void UseRibbon() {
    if (!DropOn(ribbonRect)) return;
    wish->SetActive(false);
    ribbonAirConditioner->SetActive(true);
    if (!isOilInBottle) Decide();
    cat->Play("move2");
    After(2.5f, &Action49::BottleFall);
    After(4.8f, [this] { cat->Play("play", true); });
  }

  void BottleFall() {
    aniBottle->Play("aniBottleFall");
    After(0.6f, &Action49::BottleDrop);
  }

  void BottleDrop() {
    Decide();
    PlaySound("tap");
    aniBottle->Play("jiup_huadao");
    After(1.5f, [this] { peoples[2]->Play(AnimationType::LookUp); });
    After(2.6f, &Action49::EmptyBottleEnd);
  }

  void EmptyBottleEnd() {
    Effect::Show("FX/Shards", aniBottle->node);
    aniBottle->node.SetActive(false);
    if (isOilInBottle) {
      effectFire->SetActive(true);
      balloon->Play("rise");
      peoples[2]->Die();
      if (isYellowBottleBroken) return SpreadFire();
    } else {
      peoples[2]->Flee(moveOutPos2);
    }
    peoples[0]->Flee(moveOutPos1);
    peoples[1]->Flee(moveOutPos1);
  }

  void SpreadFire() {
    effectFireLine->SetActive(true);
    After(0.5f, [this] {
      yellowWater->SetActive(false);
      peoples[1]->Die();
    });
    After(0.7f, [this] { peoples[0]->Die(); });
  }

  Ref<Node> oilRect = Scene("oilRect");
  Ref<Spout> oilPos = Scene("oilPos");
  Ref<Image> oilLevel = Scene("oilLevel");
  Ref<ClipPlayer> aniBottle = Scene("aniBottle"), balloon = Scene("balloon");
  Ref<Skeleton> yellowBottle = Scene("yellowBottle"), cat = Scene("cat");
  Ref<Node> yellowWater = Scene("yellowWater");
  Ref<Node> ribbonRect = Scene("ribbonRect"), ribbonAirConditioner = Scene("ribbonAirConditioner");
  Ref<Node> wish = Scene("wish");  // the cat's thought, and the outline of the ribbon
  Ref<Node> effectFire = Scene("effectFire"), effectFireLine = Scene("effectFireLine");
  std::vector<Ref<People>> peoples = Scene("peoples");  // from left to right: the last stands at the cake
  Ref<Node> moveOutPos1 = Scene("moveOutPos1"), moveOutPos2 = Scene("moveOutPos2");
  bool isOilInBottle = false, isYellowBottleBroken = false;
};
COMPONENT(Action49).Offers("OilInBottle", &Action49::OilInBottle);
