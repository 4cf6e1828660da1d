#include "levelkit/level.h"

/// A woman sits under the drying hood of a salon, below a loft full of bad wiring. Three switches and a
/// dripping towel put the generator on her hood; she runs off alight, past the trolley where the hair spray
/// belongs.
class Action33 : public ActionModel {
 public:
  STEPS(ClickHairItem = 1, UseHairItem, ClickSwitch1, ClickSwitch2, ClickSwitch3, ClickTowel, UseTowel,
        UseWetTowel, ClickPhoto1, ClickPhoto2, ClickPhoto3, ClickCloth)
  Action33() {
    On(Step::UseHairItem, &Action33::UseHairItem, MayFail);
    On(Step::ClickSwitch1, [this] { TurnSwitch(0, Switch1RotStep); });
    On(Step::ClickSwitch2, [this] { TurnSwitch(1, SwitchRotStep); });
    On(Step::ClickSwitch3, &Action33::ClickSwitch3, MayFail);
    On(Step::ClickTowel, &Action33::ClickTowel);
    On(Step::UseTowel, &Action33::UseTowel, MayFail);
    On(Step::UseWetTowel, &Action33::UseWetTowel, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    Every(0.1f, 3, &Action33::CheckDian);
  }

  bool IsPreHelpFinish(int step) override {
    return step == Step::ClickTowel ? _towelInItem : ActionModel::IsPreHelpFinish(step);
  }

  void CountDrop() { waterLevel->fill = static_cast<float>(spout->Count()) / (2 * DropsToConduct + 1); }

 private:
  // -- The switches
  void TurnSwitch(int index, float degrees) {
    PlaySound("switch");
    SetTouchable(switches[index], false);
    Ease::Turn(switches[index], degrees, switchRotSpeed, {this, [this, index] { SwitchTurned(index); }});
  }

  /// The third one goes on from the mains to the generator.
  void ClickSwitch3() {
    Hints().isHelpWaitTime = true;  // its report would end a hint that is bought while it turns
    TurnSwitch(2, SwitchRotStep);
  }

  void SwitchTurned(int index) {
    ++turns[index];
    if (index != 2) return;
    Hints().isHelpWaitTime = false;
    if (turns[2] > 1)
      Done(Step::ClickSwitch3);
    else
      SetTouchable(switches[2], true);
  }

  // -- The towel
  void ClickTowel() {
    _towelInItem = true;
    GetItem();
  }

  void UseTowel() {
    if (LiesOn(wetTowelRect)) {  // dry, it only hangs there until it is taken again
      _towelInItem = false;
      const Ref<Node> towel = Place(wetTowelRect);
      towel->SetName("Towel_Event");  // as the one in the salon, for the hint
      towel->Get<InputItem>()->Become(TouchType::Click, Step::ClickTowel);
    } else if (DropOn(towelRect)) {
      PlaySound("splash");
      GiveItem(wetTowel, 33003);
    }
  }

  void UseWetTowel() {
    if (!DropOn(wetTowelRect)) return;
    Place(wetTowelRect);
    After(0.5f, [this] { spout->Open(); });
  }

  // -- The current: a spark from the generator, and then one from the mains
  void CheckDian() {
    dian2Spine->Play(BranchClip());
    _dian2Pass = turns[0] > 0 && turns[1] > 0 && spout->Count() >= DropsToConduct;
    After(1.5f, &Action33::CheckDian1);
  }

  const char* BranchClip() const {
    if (turns[0] == 0) return "33_dian_2_dianxian1";
    if (turns[1] == 0) return "33_dian_3_dianxian2";
    return spout->Count() < DropsToConduct ? "33_dian_4_dianxian3" : "33_dian_5_dianxian4";
  }

  void CheckDian1() {
    const bool isOverloaded = turns[2] == 2 && _dian2Pass;
    dian1Spine->Play(turns[2] == 1 || isOverloaded ? "33_dian_8_dianxian" : "33_dian_6_daxian");
    if (!isOverloaded) return;
    dian3Spine->Play("dian_9_daxian_bianse2");
    if (!std::exchange(_peopleFired, true)) After(1, &Action33::HairMachineBoom);
  }

  // -- The fire
  void UseHairItem() {
    if (DropOn(hairItemRect)) _hairItemGo = Place(hairItemRect);
  }

  void HairMachineBoom() {
    Decide();  // the spray can still be in time, but not if it has to be hinted
    hairMachineSpine->Play("open");
    Effect::Show("FX/Shock", hairMachineSpine->node);
    for (const Ref<People>& other : others) other->PlayFace(FaceType::wenhao);
    After(1.333f, &Action33::People0Fired);
  }

  void People0Fired() {
    hairMachineSpine->node.SetIndex(customer->node.Index());  // it falls behind her
    peopleFireGo->SetActive(true);
    customer->peopleFace->node.ToFront();  // of the flames
    customer->IdleType = AnimationType::Idle;
    customer->Flee(passingPoint, 1, 12, {this, &Action33::CheckHairItem});
  }

  void CheckHairItem() {
    customer->Flee(exit, 0, 12);
    if (!_hairItemGo) {
      for (const Ref<People>& other : others) other->Flee(exit, 1, 10);
      return;
    }
    itemFireGo->SetActive(true);
    After(0.5f, &Action33::HairItemBoom);
  }

  void HairItemBoom() {
    Effect::Show("FX/Blast", hairItemRect, 1.5f);
    UseUp(_hairItemGo);
    for (const Ref<Node>& gone : {hairItemRect, itemFireGo, peopleFireGo}) gone->SetActive(false);
    riftGo->SetActive(true);
    customer->Die();
    for (const Ref<People>& other : others) other->Die();
  }

  static constexpr float Switch1RotStep = -119, SwitchRotStep = -90;
  static constexpr int DropsToConduct = 15;  // the water in the jar then reaches both ends of the cable
  Ref<People> customer = Scene("customer");
  std::vector<Ref<People>> others = Scene("others");
  Ref<Node> passingPoint = Scene("passingPoint"), exit = Scene("exit");
  std::vector<Ref<Node>> switches = Scene("switches");
  float switchRotSpeed = Scene("switchRotSpeed", 5.0f);
  Ref<Skeleton> dian1Spine = Scene("dian1Spine"), dian2Spine = Scene("dian2Spine");  // main line, branch line
  Ref<Skeleton> dian3Spine = Scene("dian3Spine"), hairMachineSpine = Scene("hairMachineSpine");
  Ref<Node> wetTowel = Scene("wetTowel");
  Ref<Node> towelRect = Scene("towelRect");        // the basin
  Ref<Node> wetTowelRect = Scene("wetTowelRect");  // the rail in the loft
  Ref<Spout> spout = Scene("spout");
  Ref<Image> waterLevel = Scene("waterLevel");
  Ref<Node> hairItemRect = Scene("hairItemRect"), riftGo = Scene("riftGo");
  Ref<Node> itemFireGo = Scene("itemFireGo"), peopleFireGo = Scene("peopleFireGo");
  Ref<Node> _hairItemGo;  // the spray, once it stands on the trolley
  std::array<int, 3> turns{};
  bool _towelInItem = false, _dian2Pass = false, _peopleFired = false;
};
COMPONENT(Action33).Offers("CountDrop", &Action33::CountDrop);
