/*
 * Two lines of play end well or badly depending on what was done before. The falling knife kills
 * the cook if the noodle is already in place and otherwise cuts him loose. For the guests, cotton
 * stops the water wheel, the armour gives up the sword, and the sword opens the keg; callbacks for
 * single drops then count the oil and note when it reaches the floor, which the lighter needs.
 * While _waterWheelRotate is set, the wheel flings oil at the guests instead, and areSpattered
 * then shuts out the fire.
 */
#include "levelkit/level.h"

/// A noodle between two pegs shoots a falling cleaver at the cook on his kite. A suit of armour lends the
/// sword for the oil keg, whose oil burns under the guests, unless the mill wheel still turns and spatters
/// them first.
class ActionSpecial6 : public ActionModel {
 public:
  // ClickVase is 17 and ClickKitchenTools jumps to 20. The three steps from there on have no
  // handler in the constructor.
  STEPS(GetPaste = 1, UsePaste, UseLongPaste, ClickKnife, SlideDoor, GetBedding, UseBedding, UseCotton,
        GetUnrealPeople, UseUnrealPeople, GetMask, UseMask, GetSword, UseSword, GetLighter, UseLighter,
        ClickVase, ClickKitchenTools = 20, ClickLight, ClickSteamer)
  ActionSpecial6() {
    dragsOnlyHinted = true;
    On(Step::UsePaste, &ActionSpecial6::UsePaste, MayFail);
    On(Step::UseBedding, &ActionSpecial6::UseBedding, MayFail);
    On(Step::UseLongPaste, &ActionSpecial6::UseLongPaste, MayFail);
    On(Step::ClickKnife, &ActionSpecial6::ClickKnife);
    On(Step::SlideDoor, &ActionSpecial6::SlideDoor);
    On(Step::UseCotton, &ActionSpecial6::UseCotton, MayFail);
    On(Step::UseUnrealPeople, &ActionSpecial6::UseUnrealPeople, MayFail);
    On(Step::UseMask, &ActionSpecial6::UseMask, MayFail);
    On(Step::GetSword, &ActionSpecial6::GetSword);
    On(Step::UseSword, &ActionSpecial6::UseSword, MayFail);
    On(Step::ClickVase, &ActionSpecial6::ClickVase);
    On(Step::UseLighter, &ActionSpecial6::UseLighter, MayFail);
  }

  bool HoldsHint(int step) override {
    // Hints wait for the delayed callback that makes the next thing reachable. UseSword waits for
    // the wheel to stand, although the handler lets a player strike sooner.
    return (step == Step::GetBedding && IsPending(&ActionSpecial6::AfterSlideDoor)) ||
           (step == Step::GetMask && IsPending(&ActionSpecial6::BirdFright)) ||
           (step == Step::GetSword && IsPending(&ActionSpecial6::UseMaskEnd)) ||
           (step == Step::GetLighter && !lighter->IsActive()) ||
           (step == Step::UseSword && _waterWheelRotate) || (step == Step::UseLighter && !_floorHadOil);
  }

  // -- The oil
  void CountOil() {
    // Drops count only while the wheel stands. The comparison is strict, so with maxOilCount at
    // 100 it is the 101st drop that switches on oilTriggerGo.
    if (!_waterWheelRotate && ++_oilCount > maxOilCount) oilTriggerGo->SetActive(true);
  }

  void WaterWheelTriggerOil(Collider& drop, Node& paddles) {
    // At a standing wheel the first drop switches the paddles off, so they no longer stand in the
    // way of the rest.
    if (!_waterWheelRotate) return paddles.SetActive(false);
    // With forceScale at 5 the push is -500 along x and between 250 and 500 along y.
    drop.node.Get<Body>()->AddForce(Vec2{-100, static_cast<float>(Random::Int(50, 100))} * forceScale);
    // Many drops may hit the wheel, but the guests are to take flight once.
    if (std::exchange(areSpattered, true)) return;
    Decide();
    After(1, &ActionSpecial6::PeopleFright);
  }

  void FloorColliderOil(Collider& drop, Node&) {
    _floorHadOil = true;
    puddle->SetActive(true);
    drop.node.Get<Body>()->AddForce({Random::Int(0, 2) == 0 ? -50.0f : 50.0f, 0});
    drop.node.tag.clear();  // it counts once, and the drain leaves it lying
  }

 private:
  static constexpr int longPasteId = 1006002, cottonId = 1006004;

  // Skips the cook at index 0. It is a view, so it copies nothing and needs peoples to stay alive.
  auto Guests() const { return peoples | std::views::drop(1); }

  // -- The noodle machine
  void UsePaste() {
    if (!DropOn(pasteRect)) return;
    const Ref<Node> paste = Feed({10, 0}, "pull", 3.7f);
    // The node that was fed in comes back as the long noodle, 1.3 s after the machine has come to
    // rest. UseBedding instead uses up its input and hands out separate cotton.
    After(5, [this, paste] { Deliver(paste, longPasteId); });
  }

  void UseBedding() {
    if (!DropOn(pasteRect)) return;
    UseUp(Feed({7, 51}, "action1", 2.8f), 4.367f);
    After(4.367f, [this] { Deliver(cotton, cottonId); });
  }

  Ref<Node> Feed(Vec2 at, std::string_view clip, float seconds) {
    // Stays set until Deliver clears it, so a caller of Feed has to schedule a Deliver.
    Hints().isHelpWaitTime = true;
    PlaySound("steam");
    const Ref<Node> stuff = Place(pasteRect, at);
    stuff->GetBelow<Skeleton>()->Play(clip);
    noodleMachineAnim->Play("PeopleScale");
    After(seconds, [this] { noodleMachineAnim->Play("rest"); });
    return stuff;
  }

  void Deliver(Ref<Node> product, int itemId) {
    GiveItem(product, itemId);
    Hints().isHelpWaitTime = false;
  }

  // -- The cook
  void UseLongPaste() {
    if (!DropOn(longPasteRect)) return;
    noodleOutline->SetActive(false);
    // ClickKnife tests this Ref to choose the ending, so the noodle counts only if it is placed
    // before the click.
    _longPaste = Place(longPasteRect, {-13, 8.7f});
    _longPaste->SetLocalRotation(30);
  }

  void ClickKnife() {
    PlaySound("whoosh");
    knife->Play(_longPaste ? "action2" : "action1");
    if (!_longPaste) {
      // Decide comes at the click, well before Failed, which runs when the cook's flight is over.
      Decide();
      After(0.45f, &ActionSpecial6::People0FlyOut);
      return;
    }
    After(0.45f, &ActionSpecial6::LongPasteBump);
    After(0.8f, &ActionSpecial6::People0Death);
  }

  void LongPasteBump() {
    PlaySound("spring");
    _longPaste->GetBelow<Skeleton>()->Play("bump");
  }

  void People0Death() {
    kite->SetEnabled(false);
    peoples[0]->Die();
    peoples[0]->Fall();
  }

  void People0FlyOut() {
    PlaySound("rope-cut");
    tether->Play("snap");
    peoples[0]->PlayFace(FaceType::tanhao);
    peoples[0]->InitMove(movePoints[0]->Position(), 15, "Hang_on", "Hang_on",
                         {this, &ActionSpecial6::Failed});
  }

  // -- The water
  void SlideDoor() {
    PlaySound("door");
    door->Play("action1");
    After(1.667f, &ActionSpecial6::AfterSlideDoor);
  }

  void AfterSlideDoor() { SetTouchable(beddingTouch, true); }

  void UseCotton() {
    if (!DropOn(cottonRect)) return;
    PlaySound("splash");
    netSpine->Play("2_mianhua");
    After(1.667f, &ActionSpecial6::UseCottonEnd);
  }

  void UseCottonEnd() {
    netSpine->Play("2_mianhua_idle", true);
    waterSpine->Play("2_shui_xiaoshi");
    waterEffectMaskGo->SetActive(false);
    waterEffectMaskGo2->SetActive(true);
    // With the 1.667 s of UseCotton the wheel stops 5 s after the drop. Until then oil on the
    // paddles still spatters.
    After(3.333f, &ActionSpecial6::NoWater);
  }

  void NoWater() {
    // The two belong together: the speed stops the wheel that is seen, the flag switches CountOil
    // on and the spattering off.
    waterWheelSpine->speed = 0;
    _waterWheelRotate = false;
    leak->SetActive(false);
  }

  // -- The way to the sword
  void UseUnrealPeople() {
    if (!DropOn(unrealPeopleRect)) return;
    scarecrowOutline->SetActive(false);
    Place(unrealPeopleRect, {1, 29})->GetBelow<Skeleton>()->Play("idle", true);
    After(1, &ActionSpecial6::BirdFright);
  }

  void BirdFright() {
    PlaySound("whoosh");
    // The mask can be taken as soon as the birds start; nothing waits for the end of their flight.
    SetTouchable(maskTouch, true);
    for (const Ref<Move>& bird : birds) bird->Init(movePoints[1]->Position(), 40, "fly", "fly", {});
  }

  void UseMask() {
    if (!DropOn(maskRect)) return;
    PlaySound("unlock");
    maskPeopleSpine->Play("open");
    swordSpine->Play("offer");
    After(1, &ActionSpecial6::UseMaskEnd);
  }

  void UseMaskEnd() { SetTouchable(swordTouch, true); }

  void GetSword() {
    GetItem();
    swordSpine->Play("idle2", true);
  }

  void UseSword() {
    if (!DropOn(swordRect)) return;
    // NoWater is pending only in the last 3.333 s of those 5 s, so a blow in the first 1.667 s
    // after the cotton still counts as too early.
    if (_waterWheelRotate && !IsPending(&ActionSpecial6::NoWater)) Decide();  // it cannot stop in time
    Work("attack", 0.5f);
    Place(swordRect);
    After(0.5f, [this] {
      PlaySound("crash");
      bucketSpine->Play("open");
    });
    // The oil runs 1 s after the crash at 0.5 s, so a wheel that stops in between meets it
    // standing.
    After(1.5f, [this] {
      bucketSpine->Play("idle2", true);
      oilParent->Open();
    });
  }

  // -- The guests
  void PeopleFright() {
    for (const Ref<People>& guest : Guests()) guest->Flee(movePoints[2], 1, 12);
  }

  void ClickVase() {
    vase->Play("action1");
    After(1, [this] { lighter->SetActive(true); });
  }

  void UseLighter() {
    if (!DropOn(lighterRect, _floorHadOil && !areSpattered)) return;
    const Ref<Node> tool = Place(lighterRect, {14, -22});
    tool->SetLocalRotation(-60);
    tool->Find("fx")->SetActive(true);
    UseUp(tool, 1);
    After(1, &ActionSpecial6::UseLighterEnd);
  }

  void UseLighterEnd() {
    fireGo->SetActive(true);
    for (const Ref<People>& guest : Guests()) guest->Startle();
    After(1, &ActionSpecial6::PeopleDeath);
  }

  void PeopleDeath() {
    // Oil can still hit the wheel in the 2 s between the use of the lighter and this check. Guests
    // spattered by then are left to flee.
    if (areSpattered) return;
    for (const Ref<People>& guest : Guests()) guest->Die();
  }

  std::vector<Ref<People>> peoples = Scene("peoples");      // the cook, then the guests
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // for the cook, the birds, the guests
  Ref<ClipPlayer> noodleMachineAnim = Scene("noodleMachineAnim"), tether = Scene("tether");
  Ref<Node> pasteRect = Scene("pasteRect"), cotton = Scene("cotton"), cottonRect = Scene("cottonRect");
  Ref<Node> longPasteRect = Scene("longPasteRect"), noodleOutline = Scene("noodleOutline");
  Ref<Fllow> kite = Scene("kite");
  Ref<Skeleton> knife = Scene("knife"), door = Scene("door"), vase = Scene("vase");
  Ref<Skeleton> netSpine = Scene("netSpine"), waterSpine = Scene("waterSpine");
  Ref<Skeleton> waterWheelSpine = Scene("waterWheelSpine"), bucketSpine = Scene("bucketSpine");
  Ref<Skeleton> maskPeopleSpine = Scene("maskPeopleSpine"), swordSpine = Scene("swordSpine");
  Ref<Node> waterEffectMaskGo = Scene("waterEffectMaskGo"), waterEffectMaskGo2 = Scene("waterEffectMaskGo2");
  Ref<Node> beddingTouch = Scene("beddingTouch"), maskTouch = Scene("maskTouch"),
            swordTouch = Scene("swordTouch");
  Ref<Node> unrealPeopleRect = Scene("unrealPeopleRect"), scarecrowOutline = Scene("scarecrowOutline");
  std::vector<Ref<Move>> birds = Scene("birds");
  Ref<Node> maskRect = Scene("maskRect"), swordRect = Scene("swordRect");
  Ref<Spout> oilParent = Scene("oilParent");
  Ref<Node> leak = Scene("leak");  // shows beforehand what the turning wheel does with oil
  Ref<Node> oilTriggerGo = Scene("oilTriggerGo"), puddle = Scene("puddle");
  Ref<Node> lighter = Scene("lighter"), lighterRect = Scene("lighterRect"), fireGo = Scene("fireGo");
  float forceScale = Scene("forceScale", 5.0f);
  int maxOilCount = Scene("maxOilCount", 100);

  Ref<Node> _longPaste;
  int _oilCount = 0;  // since the wheel stands
  bool _waterWheelRotate = true, areSpattered = false, _floorHadOil = false;
};
COMPONENT(ActionSpecial6)
    .Offers("CountOil", &ActionSpecial6::CountOil)
    .Offers("WaterWheelTriggerOil", &ActionSpecial6::WaterWheelTriggerOil)
    .Offers("FloorColliderOil", &ActionSpecial6::FloorColliderOil);
