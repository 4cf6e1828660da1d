/*
 * Keeps the lights, the glow stick, the two heater pipes, the stove and the well as flags, and
 * settles the outcome from how they combine. Click handlers set the flags; WaterInFloor3, offered
 * to the scene, raises the water and decides what becomes of the man below. He dies if the upper
 * pipe is cut when the water reaches him, and otherwise flees through SendOut. The blast needs the
 * lower pipe cut and the stove lit, in either order. It too drives him out, unless the well is
 * running and the upper pipe is cut.
 */
#include "levelkit/level.h"

/// A kitchen with a water heater, over a wash room with a well. The man down there shuts the well whenever he
/// sees it run, so it must run by the light of a glow stick, and be live before the kitchen blows up.
class Action47 : public ActionModel {
 public:
  STEPS(Swich1 = 1, Swich3, GetStick, UseStick, GetShear, UseShear, CupBoard, GasStove, WellSwich, Tv, Head,
        MicrowaveOven)
  Action47() {
    On(Step::Swich1, &Action47::ClickSwich1);
    On(Step::Swich3, &Action47::ClickSwich3);
    On(Step::GetStick, &Action47::GetStick, MayFail);
    On(Step::UseStick, &Action47::UseStick, MayFail);
    On(Step::CupBoard, &Action47::ClickCubBoard);
    On(Step::GetShear, &Action47::GetShear, MayFail);
    On(Step::UseShear, &Action47::UseShear, MayFail);
    On(Step::GasStove, &Action47::ClickGasStove);
    On(Step::WellSwich, &Action47::ClickWell, MayFail);
    On(Step::Tv, &Action47::ClickTVScreen);
  }

  void Init() override {
    ActionModel::Init();
    Lodger()->peopleFace->node.SetParent(front);  // the holder would hide it while he is at the well
  }

  // Points at the lower pipe until that is cut, and from then on at the stove that will light the
  // gas.
  int HelpIndex() override { return isWaterHeaterDownBroken ? stoveHint : downHint; }
  bool IsPreHelpFinish(int step) override {
    if (step == Step::Swich1) return !isSwich1On;
    if (step == Step::Swich3) return !isSwich3On;
    if (step == Step::UseShear) return isWaterHeaterTopBroken;
    if (step == Step::WellSwich) return isWellOpen;
    return ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    // No hint is given while a result is still on its way: a cut, the blast, his walk to the well,
    // or a flood that can no longer be turned to use.
    if (IsPending(&Action47::CutTop) || IsPending(&Action47::CutDown) || IsPending(&Action47::Bomb) ||
        isClosingWell || IsFloodDecided())
      return true;
    return step == Step::GasStove && isGasStoveOpen;
  }

  // Each call lifts the water by 1 while the well runs in the dark. The limit is tested before the
  // step, so a level of exactly -307 still rises to -306. From -390, where waterDrop appears, to
  // -360, where the man is affected, takes 30 calls. Nothing here lowers the water again.
  void WaterInFloor3(Collider&, Node&) {
    constexpr float highest = -307, leaking = -390, ankleDeep = -360;
    Vec2 level = waterUp->node.LocalPosition();
    if (level.y <= highest && isWellOpen && !isSwich3On) level.y += 1;
    waterUp->node.SetLocalPosition(level);
    if (level.y >= leaking) waterDrop->SetActive(true);
    if (level.y < ankleDeep || Lodger()->isDeath) return;
    if (!isWaterHeaterTopBroken) return SendOut();
    // He may die on his way to shut the well and never reach MoveWellEnd; left set, this flag
    // would go on holding back the hints.
    isClosingWell = false;
    waterUp->Play("shuiliu_xunhuan_dian", true);
    Effect::Show("FX/Shock", Lodger()->moveRoot);
    Lodger()->Die(AnimationType::Death_electr);
  }

 private:
  // -- The lights and the glow stick
  void ClickSwich1() {
    Flip(swich1, isSwich1On);
    room1Dark->SetActive(!isSwich1On);
    if (!stick) return;  // it has been taken
    // The two sticks trade places with the light. GetStick accepts only in the dark, when the
    // glowing one shows.
    stick->SetActive(!isSwich1On);
    stickDark->SetActive(isSwich1On);
  }

  void ClickSwich3() {
    Flip(swich3, isSwich3On);
    LightRoom3();
    // The well may already be running in the dark, and this click may be what lets him see it.
    CheckWell();
  }

  static void Flip(Ref<Image> swich, bool& isOn) {
    isOn = !isOn;
    PlaySound("switch");
    swich->SetSprite(LoadSprite(isOn ? "Texture/mission_47/turn_on" : "Texture/mission_47/turn_off"));
  }

  void GetStick() {
    if (isSwich1On) return;
    Done();
    GetItem();
  }

  void UseStick() {
    if (!DropOn(stickRect)) return;
    isStickFit = true;
    LightRoom3();
  }

  // Sorts out the four cases of light and stick. In the dark one of the two overlays shows, chosen
  // by the stick; in the light neither does, and a fitted stick looks pale.
  void LightRoom3() {
    room3Dark1->SetActive(!isSwich3On && !isStickFit);
    room3Dark2->SetActive(!isSwich3On && isStickFit);
    stickTop->SetActive(!isSwich3On && isStickFit);
    stickDarkTop->SetActive(isSwich3On && isStickFit);
  }

  // -- The water heater
  void ClickCubBoard() {
    isCubBoardOpen = true;
    PlaySound("door");
  }

  void GetShear() {
    if (!isCubBoardOpen) return;
    Done();
    GetItem();
  }

  void UseShear() {
    // The upper pipe has the first claim on a drop; if it refuses, the same drop is tried on the
    // lower one.
    if (!isWaterHeaterTopBroken && TryCut(waterHeaterTopRect, topHint, &Action47::CutTop)) return;
    if (!isWaterHeaterDownBroken) TryCut(waterHeaterDownRect, downHint, &Action47::CutDown);
  }

  /// While a hint shows, only the pipe that it means can be cut.
  bool TryCut(Ref<Node> pipe, int hint, void (Action47::*cut)()) {
    // A pipe's flag turns true only when its cut runs, a second after the snip. IsPending closes
    // that gap, in which a second drop would cut the same pipe twice.
    if (!LiesOn(pipe) || IsPending(cut) || (Hints().isHelping && Hints().tdHelp->Id != hint)) return false;
    Done();
    PlaySound("rope-cut");
    Work("jiandao_jian", 1);
    // The shears go back to their slot because there are two pipes to cut.
    m_InputItem->slot->Return();
    After(1, cut);
    return true;
  }

  void CutTop() {
    isWaterHeaterTopBroken = true;
    waterHeater->Play(isWaterHeaterDownBroken ? "cut_all_3" : "cut_up", true);
    for (const Ref<Node>& sparks : waterHeaterEle) sparks->SetActive(true);
  }

  void CutDown() {
    isWaterHeaterDownBroken = true;
    PlaySound("steam");
    waterHeater->Play(isWaterHeaterTopBroken ? "cut_all_3" : "cut", true);
    // Gas and flame may come in either order. Whichever is second starts the blast, so
    // ClickGasStove makes the matching test.
    if (isGasStoveOpen) After(0.5f, &Action47::Bomb);
  }

  void ClickGasStove() {
    isGasStoveOpen = true;
    gasFireEffect->SetActive(true);
    if (isWaterHeaterDownBroken) After(0.5f, &Action47::Bomb);
  }

  void Bomb() {
    Shake(5);
    Effect::Show("FX/Blast", gasFireEffect, 1.6f);
    soot->SetActive(true);
    for (const Ref<People>& person : peoples | std::views::drop(1)) person->Die();
    // He is left in place only when the well runs and the upper pipe is cut, since the water can
    // then still kill him.
    if (!isWellOpen || !isWaterHeaterTopBroken) SendOut();
  }

  // -- The well
  void ClickWell() {
    // Some light is needed to work the well. By the room's own light CheckWell sends him to shut
    // it at once, so only the stick in the dark leaves it running.
    if (isWellOpen || (!isSwich3On && !isStickFit)) return;
    Done();
    isWellOpen = true;
    PlaySound("splash");
    well->Play("off-on");
    waterWell->Open();
    waterUp->node.SetActive(true);
    CheckWell();
  }

  /// He shuts it as soon as he can see it run.
  void CheckWell() {
    if (!isWellOpen || !isSwich3On || isClosingWell || isMoveOut || Lodger()->isDeath) return;
    isClosingWell = true;
    // He may be waiting to walk back from an earlier visit; that timer would turn him round before
    // he got to the well.
    Cancel(&Action47::PeopleMoveBack);
    Lodger()->PlayFace(FaceType::wenhao);
    Lodger()->InitMove(wellPos->Position(), 10, "run2", "idle", {this, &Action47::MoveWellEnd});
  }

  void MoveWellEnd() {
    // The well is shut even if the light went out while he was walking: once he has set out,
    // darkness does not stop him.
    isClosingWell = isWellOpen = false;
    well->Play("on-off");
    waterWell->Close();
    After(1, &Action47::PeopleMoveBack);
  }

  void PeopleMoveBack() {
    Lodger()->InitMove(beginPos->Position(), 6, "walk2", "idle",
                       {this, [this] { Lodger()->SetScaleX(false); }});
  }

  /// The water will reach him before anybody could make it live.
  bool IsFloodDecided() const {
    // Cutting the upper pipe takes the shears, so without them the flood is lost as soon as the
    // well runs in the dark. With them, it counts as lost once waterDrop shows.
    return (waterDrop->IsActive() || !HasItem(shears)) && isWellOpen && !isSwich3On &&
           !isWaterHeaterTopBroken;
  }

  void SendOut() {
    isClosingWell = false;
    // Both the water and the blast can call this, but he flees only once. isMoveOut stays set,
    // which keeps CheckWell from calling him back to the well.
    if (!std::exchange(isMoveOut, true)) Lodger()->Flee(outPos);
  }

  void ClickTVScreen() {
    // Runs through 1 to 4 and round again: 0 gives 1, 3 gives 4, and 4 gives 1. The 0 occurs only
    // before the first click.
    screenIndex = screenIndex % 4 + 1;
    tvSpine->Play("TV_" + std::to_string(screenIndex));
  }

  Ref<People> Lodger() const { return peoples[0]; }

  static constexpr int shears = 47002;
  static constexpr int topHint = 47100, downHint = 47006, stoveHint = 47009;
  Ref<Image> swich1 = Scene("swich1"), swich3 = Scene("swich3");
  Ref<Node> room1Dark = Scene("room1Dark");
  Ref<Node> room3Dark1 = Scene("room3Dark1"), room3Dark2 = Scene("room3Dark2");  // without and with the stick
  Ref<Node> stick = Scene("stick"), stickDark = Scene("stickDark");  // glowing, and pale in the light
  Ref<Node> stickRect = Scene("stickRect"), stickTop = Scene("stickTop"),
            stickDarkTop = Scene("stickDarkTop");
  Ref<Skeleton> waterHeater = Scene("waterHeater");
  Ref<Node> waterHeaterTopRect = Scene("waterHeaterTopRect"),
            waterHeaterDownRect = Scene("waterHeaterDownRect");
  std::vector<Ref<Node>> waterHeaterEle = Scene("waterHeaterEle");  // at the cut, and at the end of the wire
  Ref<Node> gasFireEffect = Scene("gasFireEffect"), soot = Scene("soot");
  Ref<Skeleton> well = Scene("well"), waterUp = Scene("waterUp"), tvSpine = Scene("tvSpine");
  Ref<Spout> waterWell = Scene("waterWell");
  Ref<Node> waterDrop = Scene("waterDrop");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the man in the wash room, then the two at the stove
  Ref<Node> front = Scene("front");
  Ref<Node> wellPos = Scene("wellPos"), outPos = Scene("outPos"), beginPos = Scene("beginPos");
  int screenIndex = 0;
  bool isSwich1On = true, isSwich3On = true, isStickFit = false, isCubBoardOpen = false;
  bool isWaterHeaterTopBroken = false, isWaterHeaterDownBroken = false, isGasStoveOpen = false;
  bool isWellOpen = false, isClosingWell = false, isMoveOut = false;
};
COMPONENT(Action47).Offers("WaterInFloor3", &Action47::WaterInFloor3);
