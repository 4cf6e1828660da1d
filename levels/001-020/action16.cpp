#include "levelkit/level.h"

/// Three men have their break under a crane's tub of cement. The cutters for its rope lie in a locked
/// toolbox, which the lift takes up to where the tub can smash it; cut anywhere but over the men, and they
/// run away.
class Action16 : public ActionModel {
 public:
  STEPS(BuildSwichMask = 1, BuildSwich, door, boxSwich, GetHydraulic, UseHydraulic, BoxBroken, GetBox, UseBox)
  Action16() {
    On(Step::BuildSwichMask, &Action16::KnockMaskOff);
    On(Step::BuildSwich, &Action16::MoveTrolley);
    On(Step::door, [] { PlaySound("door"); });
    On(Step::boxSwich, &Action16::MoveLift);
    On(Step::GetHydraulic, &Action16::TakeCutters);
    On(Step::UseHydraulic, &Action16::Snip, MayFail);
    On(Step::BoxBroken, &Action16::SmashCrate);
    On(Step::GetBox, &Action16::TakeBox, MayFail);
    On(Step::UseBox, &Action16::LoadLift, MayFail);
  }

  int HelpIndex() override {
    constexpr int moveTub = 16002, takeCutters = 16005, cutRope = 16006;
    if (!isShowHydraulic) return moveTub;
    if (!isGetHydraulic) return takeCutters;
    if (isCut) return 0;
    return isBuildOut ? cutRope : moveTub;
  }
  bool IsPreHelpFinish(int step) override {
    if (step == Step::boxSwich) return isBoxOn || isBoxUp == isBoxOnPower;
    return ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    return isUping || cement->IsPlaying() || (step == Step::GetBox && !isBoxBroken);
  }

  void SwichMaskHit(Collider& mask, Node&) {
    if (std::exchange(isMaskHit, true)) return;
    mask.node.Get<ClipPlayer>()->Play("hide");
    Effect::Show("FX/Rubble", mask.node, 0.4f);
  }
  /// Whom the tub has killed on its way down, the scene says.
  void OnFloorHit(Collider&, Node&) {
    if (std::exchange(isFloor, true)) return;
    slop->SetActive(true);
    Effect::Show("FX/Rubble", slop);
    Shake(8);
    for (const Ref<People>& person : people) person->Flee(pointOut, 1, 8);
  }

 private:
  // -- The toolbox

  void SmashCrate() {
    brokenBox->Play("xiangzi_posui2");
    PlaySound("crash");
    bone->SetActive(true);
    After(0.7f, [this] {
      isBoxBroken = true;
      brokenBox->node.SetActive(false);
    });
  }
  void TakeBox() {
    if (!isBoxBroken) return;
    Done();
    GetItem();
  }

  void LoadLift() {
    if (!DropOn(boxRect, !isUping && !isBoxUp)) return;
    boxOutline->SetActive(false);
    box->node.SetActive(true);
    isBoxOnPower = true;
  }
  void MoveLift() {
    if (std::exchange(isUping, true)) return;
    isBoxUp = !isBoxUp;
    boxOutline->SetActive(!isBoxUp && !isBoxOnPower);
    sprBoxSwich->SetSprite(LoadSprite(isBoxUp ? "Texture/mission_04/m4grn" : "Texture/mission_04/m4red"));
    boxSpine->Play(isBoxUp ? "shengjiangji_u" : "shengjiangji_d");
    PlaySound("switch");
    After(0.5f, &Action16::BoxMovingEnd);
  }
  void BoxMovingEnd() {
    isUping = false;
    if (!isBoxUp || !isBoxOnPower) return;
    isBoxOn = true;
    box->node.SetParent(boxTopRoot);
    Ease::MoveTo(box->node, Vec2{}, 14);
  }

  // -- The crane

  void KnockMaskOff() {
    buildSwichMask->Release();
    buildSwichMask->AddTorque(1500);
    buildSwichMask->AddForce({-520, 500});
  }

  void MoveTrolley() {
    buildSwich->Play("dianji_2");
    PlaySound("switch");
    isBuildOut = !isBuildOut;
    build->Play(isBuildOut ? "hualun_l" : "hualun_r");
    if (!isFloor) cement->Play(isBuildOut ? "shuini_l" : "shuini_r");
    Cancel(&Action16::MoveEnd);  // a tub that turns back on the way smashes nothing
    if (!isBuildOut) After(0.6f, &Action16::MoveEnd);
  }
  void MoveEnd() {
    if (!isBoxOn || std::exchange(isShowHydraulic, true)) return;
    box->Play("xiangzi_posui1");
    PlaySound("crash");
    Hydraulic->SetActive(true);
    for (const Ref<People>& person : people) person->PlayFace(FaceType::wenhao);
  }

  // -- The rope

  void TakeCutters() {
    isGetHydraulic = true;
    GetItem();
  }
  void Snip() {
    if (!DropOn(line->Links())) return;
    isCut = true;
    const Ref<Node> cutters = Work("qianzi", 0.6f);
    cutters->SetParent(cement->node);  // so they go along with the trolley
    After(0.6f, [this, link = line->LinkAt(cutters)] { CutLine(link); });
  }
  /// What falls no longer goes along with the trolley.
  void CutLine(Ref<Node> link) {
    const std::vector<Ref<Node>>& links = line->Links();
    for (const Ref<Node>& below : std::ranges::subrange(std::ranges::find(links, link), links.end()))
      below->SetParent(node);
    cementEvent->SetParent(node);
    cementEvent->SetLocalRotation(0);
    line->Cut(link);
    for (const Ref<People>& person : people) person->Play(AnimationType::LookUp);
  }

  Ref<Skeleton> brokenBox = Scene("brokenBox");  // the crate
  Ref<Node> bone = Scene("Skeleton");
  Ref<ClipPlayer> boxSpine = Scene("boxSpine");  // the lift
  Ref<Image> sprBoxSwich = Scene("sprBoxSwich");
  Ref<Node> boxRect = Scene("boxRect"), boxOutline = Scene("boxOutline"), boxTopRoot = Scene("boxTopRoot");
  Ref<Skeleton> box = Scene("box");
  bool isBoxBroken = false;
  bool isBoxUp = false, isUping = false;       // of the lift
  bool isBoxOnPower = false, isBoxOn = false;  // the toolbox has been put on it; has arrived at the top

  Ref<Body> buildSwichMask = Scene("buildSwichMask");
  Ref<Skeleton> buildSwich = Scene("buildSwich");
  Ref<ClipPlayer> build = Scene("build"), cement = Scene("cement");  // the trolley, and what swings below it
  bool isMaskHit = false;
  bool isBuildOut = true;  // over the men

  Ref<Node> Hydraulic = Scene("Hydraulic");  // the cutters
  Ref<Rope> line = Scene("line");
  Ref<Node> cementEvent = Scene("cementEvent"), slop = Scene("slop");  // the tub, and what it spills
  std::vector<Ref<People>> people = Scene("people");
  Ref<Node> pointOut = Scene("pointOut");
  bool isShowHydraulic = false, isGetHydraulic = false, isCut = false, isFloor = false;
};
COMPONENT(Action16)
    .Offers("SwichMaskHit", &Action16::SwichMaskHit)
    .Offers("OnFloorHit", &Action16::OnFloorHit);
