/*
 * Runs a level in which any of three potions can be poured on any of three plants, and the order
 * of pouring decides who gets away. Pour finds the plant under the bottle, PourOn plays the
 * pouring, and a Water method then changes the plant's Growth or merely lets it shrug. Waking the
 * man-eater sets off a chain: it eats, the ID card appears, and the runner heads for the cactus,
 * whose state counts at the moment he gets there. The ID card and the hammer open the desk with
 * the blue bottles, so the climber's fate normally comes after the man-eater's meal.
 */
#include "levelkit/level.h"

/// Three potions for three plants: red wakes the man-eater, green gives the cactus spines, and blue sends the
/// climber through the roof. Wake the man-eater while the cactus is still bare, and the doctor runs past it
/// to safety.
class Action65 : public ActionModel {
 public:
  STEPS(Password1 = 1, PasswordClick = 11, OrderMenu, OrderMenuClose, GetRedBottle, UseRedBottle,
        GetGreenBottle, UseGreenBottle, GetBlueBottle, UseBlueBottle, Microscope, MicroscopeClose, GetHummer,
        UseHummer, GetIdCard, UseIdCard, Sandpile, MicroscopeDrag)
  Action65() {
    On(Step::GetBlueBottle, &Action65::GetBlueBottle, MayFail);
    On(Step::UseRedBottle, &Action65::Pour<Red>, MayFail);
    On(Step::UseGreenBottle, &Action65::Pour<Green>, MayFail);
    On(Step::UseBlueBottle, &Action65::Pour<Blue>, MayFail);
    On(Step::UseIdCard, &Action65::UseIdCard, MayFail);
    On(Step::UseHummer, &Action65::UseHummer, MayFail);
    On(Step::Sandpile, [this] { effectHummer->SetActive(true); });
    On(Step::MicroscopeDrag, &Action65::MicroscopeDrag, MayFail);
  }

  // While the hint for the code is shown, every step passes; otherwise only the hinted one does.
  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::Password1; }

  // Holds a hint back while a bottle is out, or while the thing it points to is not ready: the red
  // bottle behind its door, the card before the meal, the desk before it has risen or been broken.
  bool HoldsHint(int step) override {
    return pouring > 0 || (step == Step::GetRedBottle && !isPasswordDoorOpen) ||
           (step == Step::GetIdCard && !peoples[2]->isDeath) || (step == Step::UseHummer && !isUseCard) ||
           (step == Step::GetBlueBottle && !isReagentDeskBroken);
  }

  /// Spines that grow while he runs still stop him, and then there are hints again.
  bool IsDecided() const override {
    // Worked out afresh at each call and not stored, so green poured on the cactus later makes
    // this half false again.
    return (isFlowerAwake && !cactusGrowth.isAdorned) || ActionModel::IsDecided();
  }

  // -- The code
  void ShowError() { passWordDoor->Play("trigger"); }

  void ShowSame() {
    Done(Step::MicroscopeDrag);  // who knows the code needs no hint to its clue
    After(0.3f, [this] {
      PlaySound("unlock");
      redBottle->SetActive(true);
      passWordDoor->Play("trigger_open2");
      isPasswordDoorOpen = true;
    });
  }

 private:
  void MicroscopeDrag() {
    const Vec3 at = slide->LocalPosition();
    // The slide has to be moved far to the left and up, both at once: (-250, 160) will do, (-250,
    // 100) will not.
    if (at.x < -200 && at.y > 150) Done();
  }

  // -- The potions
  enum Potion { Red, Green, Blue };

  /// Blue makes a plant big, and green adorns it: with spines, hair or blossoms.
  struct Growth {
    bool isBig = false, isAdorned = false;
    /// How its clips call this state.
    std::string Name() const { return std::string(isBig ? "2" : "1") + (isAdorned ? "a" : ""); }
    // Numbers the states for the shrug tables: "1" is 0, "1a" is 1, "2" is 2 and "2a" is 3.
    int Index() const { return 2 * isBig + isAdorned; }
  };

  /// Whether the potion has changed the plant.
  static bool Grow(Skeleton& plant, Growth& growth, Potion potion) {
    // The old name is needed for the clip that leads from one state to the next: blue on a fresh
    // plant plays "1-2", and green after that "2-2a". A potion the plant has already had returns
    // false and plays nothing. Red must be dealt with by the caller, because everything but Blue
    // counts here as adorning.
    const std::string before = growth.Name();
    if (std::exchange(potion == Blue ? growth.isBig : growth.isAdorned, true)) return false;
    PlaySound("spring");
    plant.Play(before + "-" + growth.Name());
    return true;
  }

  // Each plant is passed with the potion its hint asks for. A bottle let go anywhere else does
  // nothing.
  template <Potion potion>
  void Pour() {
    if (LiesOn(cirrusRect))
      PourOn(cirrusRect, &Action65::WaterCirrus, potion, Blue);
    else if (LiesOn(cactusRect))
      PourOn(cactusRect, &Action65::WaterCactus, potion, Green);
    else if (LiesOn(corpseFlowerRect))
      PourOn(corpseFlowerRect, &Action65::WaterCorpseFlower, potion, Red);
  }

  // Any potion is poured, but only the needed one finishes the step. The plant reacts after 1
  // second and the bottle is back after 1.33.
  void PourOn(Ref<Node> plant, void (Action65::*reaction)(Potion), Potion potion, Potion needed) {
    if (potion == needed) Done();
    const Ref<Node> bottle = KeepTool();
    bottle->SetPosition(plant->ToWorld({48, 200}));
    bottle->Get<Skeleton>()->Play("running");
    // Counted, because a second bottle can be tipped before the first is back.
    ++pouring;
    After(1, [this, reaction, potion] { (this->*reaction)(potion); });
    After(1.33f, [this, bottle] {
      --pouring;
      PutBack(bottle);
    });
  }

  // -- The man-eater
  void WaterCorpseFlower(Potion potion) {
    // It eats first, and grows one step at a time.
    if (IsPending(&Action65::CorpseFlowerAttack) || IsPending(&Action65::CorpseFlowerIdle)) {
      // Tries again every tenth of a second until both timers have run out, so a potion poured too
      // early is delayed and not lost.
      After(0.1f, [this, potion] { WaterCorpseFlower(potion); });
      return;
    }
    if (isFlowerAwake) {
      // The wait depends on the size after growing: blue takes 0.76 seconds, green 0.5 on a small
      // plant and 0.76 on a big one. Red has no effect once it is awake.
      if (potion != Red && Grow(*corpseFlower, flowerGrowth, potion))
        After(flowerGrowth.isBig ? 0.76f : 0.5f, &Action65::CorpseFlowerIdle);
      return;
    }
    // Asleep, it only stirs at blue or green and does not grow, so these have to be poured again
    // after red.
    if (potion != Red) return corpseFlower->Play("1d-0");
    isFlowerAwake = true;
    corpseFlower->Play("1d-1");
    After(0.73f, &Action65::CorpseFlowerAttack);
  }

  void CorpseFlowerIdle() { corpseFlower->Play(flowerGrowth.Name() + "_idle", true); }

  void CorpseFlowerAttack() {
    PlaySound("whoosh");
    corpseFlower->Play("1eat");
    // The bite comes 0.23 seconds into the clip, which is 0.96 seconds after red has taken effect.
    After(0.23f, &Action65::CorpseFlowerEatPeople);
    After(1.6f, &Action65::CorpseFlowerIdle);
  }

  void CorpseFlowerEatPeople() {
    peoples[2]->Death();
    peoples[2]->node.SetActive(false);
    idCard->SetActive(true);
    // The meal is what frightens the runner, and the cactus is judged only when he arrives there.
    peoples[1]->Flee(cactusPos, 1, 10, {this, &Action65::PassCactus});
  }

  // -- The cactus
  void WaterCactus(Potion potion) {
    // In the order of Growth::Index, so a big bare cactus, index 2, plays "2-2a_0".
    constexpr std::array shrugs{"1-1", "1-1a_0", "2-2a_0", "1a-2a_0"};
    if (potion == Red) return cactus->Play(shrugs[cactusGrowth.Index()]);
    Grow(*cactus, cactusGrowth, potion);
  }

  // He starts for the exit in any case. If the cactus has spines by now, it strikes and he dies
  // 0.4 seconds into that run; big or small makes no difference to him.
  void PassCactus() {
    peoples[1]->Flee(outPos, 0, 10);
    if (!cactusGrowth.isAdorned) return;
    PlaySound("whoosh");
    cactus->Play(cactusGrowth.Name() + "_attack");
    After(0.4f, [this] { peoples[1]->Die(); });
    After(1.6f, [this] { cactus->Play(cactusGrowth.isBig ? "2-2a" : "1-1a"); });
  }

  // -- The desk
  void UseIdCard() {
    if (!DropOn(idCardRect)) return;
    PlaySound("unlock");
    reagentDesk->Play("1_sheng");
    After(4.6f, [this] {
      // Set only when the desk has risen, after 4.6 seconds. Until then UseHummer refuses the
      // hammer.
      isUseCard = true;
      for (const Ref<Node>& bottle : blueBottles) bottle->SetActive(true);
    });
  }

  void UseHummer() {
    if (!DropOn(reagentDeskRect, isUseCard)) return;
    Work("animation", 1);
    After(1, [this] {
      Effect::Show("FX/Shards", reagentDeskRect);
      reagentDesk->Play("3_sui");
      isReagentDeskBroken = true;
    });
  }

  void GetBlueBottle() {
    // Just one blue bottle can be taken. The desk is checked first, so that a tap before it is
    // broken does not use up that one chance.
    if (!isReagentDeskBroken || std::exchange(isGetBlueBottle, true)) return;
    Done();
    constexpr std::array clips{"5_qu", "5_qu2", "5_qu3"};
    // The clip goes by the bottle's place in blueBottles, the second playing "5_qu2". The two
    // lists must therefore keep the same order and length.
    reagentDesk->Play(
        clips[std::ranges::find(blueBottles, Ref<Node>(m_InputItem->node)) - blueBottles.begin()]);
    GetItem();
  }

  // -- The climber
  void WaterCirrus(Potion potion) {
    constexpr std::array shrugs{"1-0", "1-1a_0", "1-2_0_0", "1a-2a_0"};
    if (potion == Red) return cirrus->Play(shrugs[cirrusGrowth.Index()]);
    // Only growing big breaks the roof, and only the first time; green changes nothing but the
    // plant's looks. The climber dies 1.53 seconds after blue takes effect, 1.2 for the growth and
    // 0.33 for the falling glass.
    if (Grow(*cirrus, cirrusGrowth, potion) && potion == Blue) After(1.2f, &Action65::CirrusBrokenTop);
  }

  void CirrusBrokenTop() {
    Effect::Show("FX/Shards", topBack->node);
    topBack->Play("animation");
    topFront->Play("animation");
    After(0.33f, [this] {
      PlaySound("crash");
      peoples[0]->Die();
    });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // under the roof, the runner, the man-eater's meal
  Ref<Node> cactusPos = Scene("cactusPos"), outPos = Scene("outPos");
  Ref<Skeleton> cirrus = Scene("cirrus"), cactus = Scene("cactus"), corpseFlower = Scene("corpseFlower");
  Ref<Node> cirrusRect = Scene("cirrusRect"), cactusRect = Scene("cactusRect"),
            corpseFlowerRect = Scene("corpseFlowerRect");
  Ref<Skeleton> topBack = Scene("topBack"), topFront = Scene("topFront");
  Ref<Skeleton> passWordDoor = Scene("passWordDoor"), reagentDesk = Scene("reagentDesk");
  Ref<Node> reagentDeskRect = Scene("reagentDeskRect"), idCardRect = Scene("idCardRect");
  Ref<Node> redBottle = Scene("redBottle"), idCard = Scene("idCard"), effectHummer = Scene("effectHummer");
  Ref<Node> slide = Scene("slide");
  std::vector<Ref<Node>> blueBottles = Scene("blueBottles");

  // All three start small and bare. flowerGrowth cannot change before the man-eater is awake.
  Growth cactusGrowth, flowerGrowth, cirrusGrowth;
  int pouring = 0;  // bottles that are out of the bar
  bool isPasswordDoorOpen = false, isFlowerAwake = false, isUseCard = false, isReagentDeskBroken = false,
       isGetBlueBottle = false;
};
// Makes the two answers to an entered code callable by name from outside the class.
COMPONENT(Action65).Offers("ShowError", &Action65::ShowError).Offers("ShowSame", &Action65::ShowSame);
