/*
 * Runs a level in which a drill goes as deep as a button is held long, and tools are then put in
 * place one after another. The drill works from press, update and release, with `drilling` telling
 * its phase; the other steps run from handlers set in the constructor. Hitting the oil and fitting
 * the valve may come in either order and meet in ReadyValve. From there timers send the car off
 * and free the cloth, and the handlers set the flags that HoldsHint waits for.
 */
#include "levelkit/level.h"

/// A crew drills into a small pocket of oil, and fills a lorry from it. A pipe from the big pocket next to it
/// is more than the well can take.
class Action97 : public ActionModel {
 public:
  STEPS(PressBtn = 1, ClickOilBox, GetWrench, UseWrench, GetValve, UseValve, ClickValve, SlideCloth, GetPipe,
        UsePipe)
  Action97() {
    // DrillInSmallOil marks this step done, so a miss leaves it open for another try.
    On(
        Step::PressBtn, [] {}, MayFail);  // its release decides
    On(Step::ClickOilBox, &Action97::ClickOilBox);
    // Handlers marked MayFail can return with nothing achieved, such as when a tool is dropped off
    // its target.
    On(Step::UseWrench, &Action97::UseWrench, MayFail);
    On(Step::UseValve, &Action97::UseValve, MayFail);
    On(Step::ClickValve, &Action97::ClickValve, MayFail);
    On(Step::SlideCloth, &Action97::SlideCloth);
    On(Step::UsePipe, &Action97::UsePipe, MayFail);
    dragsOnlyHinted = true;
  }

  void PressBegin() override {
    ActionModel::PressBegin();
    // A press while the drill is still winding back, or once it is in the oil, is ignored.
    if (!m_InputItem || m_InputItem->stepIndex != Step::PressBtn || drilling != Drilling::Ready) return;
    PlaySound("switch");
    btnSpine->Play("kai_huang");
    drilling = Drilling::Down;
  }

  void PressEnd() override {
    // A release counts only if its press started the drill. The hold is read before the base class
    // ends the press.
    if (drilling == Drilling::Down) HandlePressBtn(PressTime());
    ActionModel::PressEnd();
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    if (drilling == Drilling::Down) ShowDepth(PressTime());
    if (drilling == Drilling::Back) TickBackMachineSpine();
  }

  bool HoldsHint(int step) override {
    // Each hint waits until its target can be used: the drill is back up, the wrench has sprung
    // out, the nut is off, the oil has come, the car has left, or the cloth is open.
    return (step == Step::PressBtn && drilling != Drilling::Ready) ||
           (step == Step::GetWrench && !wrench->IsActive()) || (step == Step::GetValve && nut->IsActive()) ||
           (step == Step::ClickValve && !_startSuckOil) || (step == Step::SlideCloth && !isCarGone) ||
           (step == Step::GetPipe && !isPipeFree);
  }

 private:
  void ShowFaces(FaceType face) {
    for (const Ref<People>& person : peoples) person->PlayFace(face);
  }

  // -- The drill
  enum class Drilling { Ready, Down, Back, InOil };
  // In seconds of holding. From 1 to 2, both ends included, hits the small pocket; 2.733 is the
  // deepest point that is drawn.
  static constexpr float RightStartTime = 1, RightEndTime = 2, wholeWay = 2.733f;

  /// Under its hint the drill stops at the floor of the pocket, however long the button is held.
  float PressTime() const {
    const float seconds = btnSpine->node.Get<InputItem>()->pressTimer;
    // A hinted hold of 5 s reads as 2, which HandlePressBtn still accepts, so under the hint only
    // letting go too early misses.
    return IsHinted(Step::PressBtn) ? std::min(seconds, RightEndTime) : seconds;
  }

  void ShowDepth(float seconds) {
    // The clamp keeps a long hold, and the last tick of the way back, inside the clip.
    // TickBackMachineSpine winds back from this value.
    depth = std::clamp(seconds, 0.0f, wholeWay);
    machineSpine->HoldAt("2_kaizuan_3_jz", depth);
  }

  void HandlePressBtn(float seconds) {
    btnSpine->Play("guan_huang");
    // TickBackMachineSpine unlocks it after a miss; after a hit it stays locked.
    SetTouchable(btnSpine, false);
    ShowDepth(seconds);
    if (seconds < RightStartTime) return Miss(showTrans->Position());
    if (seconds <= RightEndTime) return DrillInSmallOil();
    // Uses the real hold and not the clamped depth. With showMaxTime at 4, a hold of 3 s gives
    // 0.5, halfway between the two places, and 5 s is capped at 1. showMaxTime has to be greater
    // than RightEndTime.
    const float tooDeep = std::min(1.0f, (seconds - RightEndTime) / (showMaxTime - RightEndTime));
    Miss(Lerp(showBeginTrans->Position(), showEndTrans->Position(), tooDeep));
  }

  void Miss(Vec3 place) {
    drilling = Drilling::Back;
    drill->node.SetPosition(place);
    drill->node.SetActive(true);
    drill->SetFlag("Play", true);
    After(0.533f, [this] { drill->SetFlag("Play", false); });
    After(0.9f, [this] { drill->node.SetActive(false); });
  }

  void TickBackMachineSpine() {
    ShowDepth(depth - Time::Delta());
    // Both have to be over: after a release at 0.3 s the drill is up 0.3 s later, yet the button
    // stays locked until the miss mark is hidden at 0.9 s.
    if (depth > 0 || drill->node.IsActive()) return;
    drilling = Drilling::Ready;
    SetTouchable(btnSpine, true);
  }

  void DrillInSmallOil() {
    drilling = Drilling::InOil;
    Done(Step::PressBtn);
    PlaySound("splash");
    drillSpine->node.SetActive(true);
    drillSpine->Play("action1");
    After(2.5f, [this] {
      // Has to be set before ReadyValve reads it. A valve that was fitted earlier asks for its tap
      // now.
      _startSuckOil = true;
      PlaySound("bell");
      lightSpine->Play("green", true);
      smallOilSpine->Play("action2to1");
      ShowFaces(FaceType::cash);
      ReadyValve();
    });
  }

  // -- The valve
  void ClickOilBox() {
    PlaySound("spring");
    carSpine->Play("open");
    After(0.2f, [this] {
      wrench->SetActive(true);
      ReleaseAll(wrench, {-wrenchForce, 500});
    });
  }

  void UseWrench() {
    if (!DropOn(wrenchRect)) return;
    Work("animation", 2)->SetPosition(wrenchRect->Position());
    After(2, [this] {
      nut->SetActive(false);
      ReleaseAll(wheel);
      SetTouchable(wheel, true);
    });
  }

  void UseValve() {
    if (!DropOn(wheelRect)) return;
    wheelOutline->SetActive(false);
    // Null until now, which tells ReadyValve that no valve is fitted yet. The placed node itself
    // becomes the target of the next tap.
    _valve = Place(wheelRect);
    _valve->Get<InputItem>()->Become(TouchType::Click, Step::ClickValve);
    ReadyValve();
  }

  /// Shows that it wants a tap, as soon as there is oil to let through.
  void ReadyValve() {
    if (_valve && _startSuckOil) _valve->Get<Skeleton>()->Play("ready", true);
  }

  void ClickValve() {
    // Returning without Done keeps the step open until the oil has come.
    if (!_startSuckOil) return;
    Done();
    SetTouchable(_valve, false);
    _valve->Get<Skeleton>()->Play("open");
    // Counted from the tap, the oil runs from 1 s to 3 s, when CarMove shuts it off, and the cloth
    // can be slid at 6 s.
    After(1, [this] { oilParent->Open(); });
    After(3, &Action97::CarMove);
  }

  void CarMove() {
    _valve->Get<Skeleton>()->Play("open");
    oilParent->Close();
    carSpine->Play("move");
    After(3, [this] {
      SetTouchable(clothSpine, true);
      clothSpine->Play("ready");
      isCarGone = true;
    });
  }

  // -- The pipe
  void SlideCloth() {
    PlaySound("whoosh");
    clothSpine->Play("open");
    After(0.733f, [this] {
      SetTouchable(pipeTouch, true);
      isPipeFree = true;
    });
  }

  void UsePipe() {
    if (!DropOn(pipeRect)) return;
    Decide();
    pipeOutline->SetActive(false);
    Place(pipeRect);
    installPipeEffect->SetActive(true);
    bigOilSpine->Play("action3to2");
    // Doubled for this clip only; the 3 s timer sets it back, or action2to3 would run fast too.
    smallOilSpine->speed = 2;
    smallOilSpine->Play("action1to2");
    After(3, [this] {
      smallOilSpine->speed = 1;
      smallOilSpine->Play("action2to3");
      ShowFaces(FaceType::wenhao);
    });
    // Starts at the drop like the timer above, so it comes 3 s after that one, and the deaths
    // follow at 7 s.
    After(6, &Action97::FullSmallOil);
  }

  void FullSmallOil() {
    machineSpine->Play("3_dingqi");
    oilEffectGo->SetActive(true);
    for (const Ref<People>& person : peoples) person->Startle();
    After(1, [this] {
      for (const Ref<People>& person : peoples) person->Die();
    });
  }

  // The hold at which the mark of a miss reaches its deepest place, and the sideways force that
  // throws the wrench out of the box.
  float showMaxTime = Scene("showMaxTime", 4.0f), wrenchForce = Scene("wrenchForce", 500.0f);
  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Skeleton> machineSpine = Scene("machineSpine"), drillSpine = Scene("drillSpine");
  Ref<Skeleton> btnSpine = Scene("btnSpine"), lightSpine = Scene("lightSpine");
  Ref<Animator> drill = Scene("drill");  // shows where a miss has ended
  Ref<Node> showTrans = Scene("showTrans");
  Ref<Node> showBeginTrans = Scene("showBeginTrans"), showEndTrans = Scene("showEndTrans");
  Ref<Skeleton> smallOilSpine = Scene("smallOilSpine"), bigOilSpine = Scene("bigOilSpine");
  Ref<Skeleton> carSpine = Scene("carSpine"), clothSpine = Scene("clothSpine");
  Ref<Node> wrench = Scene("wrench"), wrenchRect = Scene("wrenchRect"), nut = Scene("nut");
  Ref<Node> wheel = Scene("wheel"), wheelRect = Scene("wheelRect"), wheelOutline = Scene("wheelOutline");
  Ref<Spout> oilParent = Scene("oilParent");
  Ref<Node> pipeTouch = Scene("pipeTouch"), pipeRect = Scene("pipeRect"), pipeOutline = Scene("pipeOutline");
  Ref<Node> installPipeEffect = Scene("installPipeEffect"), oilEffectGo = Scene("oilEffectGo");

  Ref<Node> _valve;
  // Goes from Ready to Down, then either to Back and Ready again, or to InOil, which it never
  // leaves.
  Drilling drilling = Drilling::Ready;
  float depth = 0;  // in seconds of drilling
  bool _startSuckOil = false, isCarGone = false, isPipeFree = false;
};
COMPONENT(Action97);
