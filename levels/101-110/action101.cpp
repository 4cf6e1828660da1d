/*
 * Runs a chain of puzzle steps whose handlers meet in shared flags. The plug and the switch, in
 * either order, lead to PowerOn, which lets the printer open three seconds later. Printed tools
 * become active items; dropping one on the hand sets m_MachineState, and the switch of the arm
 * reads that to pick the ending. The cable is a separate component that the level drives: it grows
 * during a drag and is wound back from OnUpdate while the plug is loose.
 */
#include "levelkit/level.h"

/// A cable that comes out of its object link by link while its plug is pulled, and winds back in.
class Action101_Cable : public Component {
 public:
  /// Follows the plug by one link, and tells whether it had to grow.
  bool DragPlugHead() {
    // Negative slack means the plug is further from its parent's origin than the links reach. With
    // 3 links (42 units) and the plug at 73, slack is -31, so a fourth link is added and the next
    // reading is -17.
    const float slack =
        linkLength * static_cast<float>(listLine.size()) - Vec2(plughead->node.LocalPosition()).Length();
    // Between -30 and -2 nothing changes. A new link adds 14, so growth just past -30 ends near
    // -16, well short of winding the same link back in.
    if (slack > -2) ReelIn();
    if (slack >= -30) return false;
    AddLink();
    return true;
  }

  /// Draws the next link towards the reel, where it takes the place of the newest. One link always stays.
  void ReelIn() {
    if (listLine.size() < 2) return;
    const Ref<Body> next = listLine[listLine.size() - 2];
    next->Hold();
    // Covers a share of what is left, so it slows down near the origin and needs the 0.5 threshold
    // below to finish. At 60 frames a second a link 14 units away gets there in about 19 calls.
    next->node.SetLocalPosition(Lerp<Vec2>(next->node.LocalPosition(), {}, 10 * Time::Delta()));
    if (next->node.LocalPosition().Length() >= 0.5f) return;
    listLine.back()->node.Destroy();
    listLine.pop_back();
    next->node.SetLocalPosition({});
  }

  // The first link hangs on the plug. ReelIn stops below two links, so the list stays filled from
  // here on.
  void Created() override { AddLink(); }
  void Animate() override {
    line->points = {plughead->node.ToWorld(plugEnd)};
    for (const Ref<Body>& link : listLine) line->points.push_back(link->node.Position());
  }

 private:
  static constexpr float linkLength = 14;
  // Hinges sit half a link, 7 units, from the centre on both sides, which sets joined links 14
  // apart, as the slack formula assumes.
  static constexpr Vec2 plugEnd{0, -50}, linkEnd{0, linkLength / 2};

  void AddLink() {
    const Ref<Node> link = Build("Action/Action101/plugheadline", node);
    if (listLine.empty()) {
      link->Add<Hinge>()->Connect(plughead, -linkEnd, plugEnd);
    } else {
      // ReelIn may have left this link held at the reel; it has to come loose to follow the plug.
      listLine.back()->Release();
      link->Add<Hinge>()->Connect(listLine.back(), -linkEnd, linkEnd);
    }
    listLine.push_back(link->Get<Body>());
  }

  Ref<Body> plughead = Scene("plughead");
  Ref<Line> line = Scene("line");
  std::vector<Ref<Body>> listLine;  // from the plug to the reel
};
COMPONENT(Action101_Cable);

/// A printer makes tools for a robot arm, once it has power and its code. With a screw in its elbow and a
/// laser in its hand the arm shoots down an airship, which takes the light board along onto the guests.
class Action101 : public ActionModel {
 public:
  STEPS(PlugHeadLine = 1, Swich, Atm, AtmHide, Atm_O, PrintLaser = 9, PrintScrew, PrintGrapnel, GetLaser,
        UseLaser, GetScrew, UseScrew, GetGrapnel, UseGrapnel, AtmMove, MachineSwich, AtmMoveRight)
  Action101() {
    dragsOnlyHinted = true;
    On(Step::PlugHeadLine, &Action101::DragPlugHead, MayFail);
    On(Step::Swich, &Action101::ClickSwich, MayFail);
    On(Step::Atm, &Action101::ClickAtm, MayFail);
    On(Step::AtmMove, &Action101::AtmPageMove, MayFail);
    On(Step::PrintLaser, [this] { Print(laserItem, isPrintLaser, "print_beamgun"); });
    On(Step::PrintScrew, [this] { Print(screwItem, isPrintScrew, "print_screw"); });
    On(Step::PrintGrapnel, [this] { Print(grapnelItem, isPrintGrapnel, "print_hook"); });
    On(
        Step::UseLaser, [this] { Arm(MachineState::Laser); }, MayFail);
    On(
        Step::UseGrapnel, [this] { Arm(MachineState::Hoop); }, MayFail);
    On(Step::UseScrew, &Action101::UseScrew, MayFail);
    On(Step::MachineSwich, &Action101::ClickMachineSwich);
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    // Winds in one step per frame after a missed drop, until a single link is left or the plug is
    // taken up again.
    if (!isPlugFix && isDragEnd) cable->ReelIn();
  }

  // AtmMoveRight has no handler of its own: the swipe back arrives as AtmMove, so an exact match
  // would block it.
  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::AtmMoveRight; }

  int HelpIndex() override { return m_MachineState == MachineState::Laser ? 101019 : 101013; }

  bool IsPreHelpFinish(int step) override {
    // The comparisons rely on the order of AtmPage. On the Grapnel page (3) with Laser (1) wanted,
    // AtmMove counts as finished and AtmMoveRight does not, so the hint leads back.
    const AtmPage wanted = Hints().tdHelp->Step == Step::PrintScrew ? Screw : Laser;
    if (step == Step::Swich) return isSwichOpen;
    if (step == Step::UseLaser) return m_MachineState == MachineState::Laser;
    if (step == Step::AtmMove) return m_AtmPage >= wanted;
    if (step == Step::AtmMoveRight) return m_AtmPage <= wanted;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // Keeps hints from pointing at a printer without power or at a tool that has not come out yet.
    return (step == Step::Atm && !isAtmOpen) || (step == Step::GetLaser && !laserItem->IsActive()) ||
           (step == Step::GetScrew && !screwItem->IsActive());
  }

  void ShowTools() {
    AtmMoveEvent->SetActive(true);
    Atm->Play("unlocked", false, 1);
    TurnTo(Laser);
  }

 private:
  enum AtmPage { Password, Laser, Screw, Grapnel };
  enum class MachineState { None, Laser, Hoop };

  // -- The power
  void DragPlugHead() {
    // OnUpdate reads this flag, so the cable is not wound in while the finger still pulls.
    isDragEnd = IsDrop();
    plughead->Hold();
    plughead->node.SetLocalRotation(0);
    if (!isDragEnd) return void(cable->DragPlugHead());
    if (!DropOn(plugHeadRect)) return plughead->Release();
    isPlugFix = true;
    PlaySound("switch");
    SetTouchable(plughead, false);
    // Has to come before the loop below, which measures the cable by the position of the plug.
    plughead->node.SetPosition(plugHeadRect->Position());
    plugHeadRect->SetActive(false);
    while (cable->DragPlugHead()) continue;  // a quick finger leaves it too short
    PowerOn();
  }

  void ClickSwich() {
    // The switch can go up and down freely until the plug is in as well; then it stays open. This
    // also keeps PowerOn from running twice.
    if (isSwichOpen && isPlugFix) return;
    isSwichOpen = !isSwichOpen;
    m_InputItem->ways = {isSwichOpen ? InputType::Down : InputType::Up};
    Done();
    PlaySound("switch");
    swich->Play(isSwichOpen ? "2_up" : "4_xiajiang");
    PowerOn();
  }

  void PowerOn() {
    // Called by both the plug and the switch; whichever comes second gets past this line.
    if (!isSwichOpen || !isPlugFix) return;
    power->Play("2_up");
    for (const Ref<Skeleton>& lights : {lightBoard, lightBoardTop, Atm}) {
      lights->Play(lights == Atm ? "start" : "pwron");
      lights->Queue("idle1", true);
    }
    After(3, [this] { isAtmOpen = true; });
  }

  // -- The printer
  void ClickAtm() {
    if (!isAtmOpen) return;
    Done();
    AtmShowFllow->Open();
  }

  void AtmPageMove() {
    // A swipe to the left turns to the next page. From Grapnel it would give 4, and to the right
    // from Laser 0, and both are refused, so no swipe leads back to Password.
    const int page = m_AtmPage + (m_InputType == InputType::Left ? 1 : -1);
    if (page < Laser || page > Grapnel) return;
    TurnTo(static_cast<AtmPage>(page));
    // A hint that leads back to the laser stays while the screw passes by.
    if (page == Laser || (page == Screw && !(Hints().isHelping && isPrintScrew))) Done();
  }

  void TurnTo(AtmPage page) {
    PlaySound("card-flip");
    pages[m_AtmPage]->SetActive(false);
    pages[page]->SetActive(true);
    // The clip is named after both pages, such as "1to2", so m_AtmPage must still hold the old one
    // here.
    AtmShow->Play(std::to_string(m_AtmPage) + "to" + std::to_string(page));
    m_AtmPage = page;
  }

  void Print(Ref<Node> tool, bool& isPrinted, std::string_view clip) {
    // The flag is the caller's own, passed by reference, so a tool is printed once however often
    // its button is pressed.
    if (std::exchange(isPrinted, true)) return;
    m_InputItem->node.Get<Image>()->color = {0.5f, 0.5f, 0.5f};
    AtmShowFllow->Close();
    PlaySound("steam");
    Atm->Play(clip);
    Atm->Queue("idle1", true);
    After(1.6f, [tool] { tool->SetActive(true); });
  }

  // -- The arm
  void Arm(MachineState tool) {
    if (!DropOn(HandRect, !isMachineUsed)) return;
    // A tool already in the hand goes back to the player, starting from the hand, before the new
    // one replaces it.
    if (m_MachineState != MachineState::None) {
      const Ref<Node> held = m_MachineState == MachineState::Laser ? laserItem : grapnelItem;
      held->SetPosition(HandRect->Position());
      GiveItem(held);
    }
    m_MachineState = tool;
    // The suffix tells the arm without its screw: the laser gives "idle4_2" before the screw is
    // fitted and "idle4" after.
    Machine->Play(std::string(tool == MachineState::Laser ? "idle4" : "idle3") + (isScrewFit ? "" : "_2"));
  }

  void UseScrew() {
    // Indexed by MachineState, so the order must follow None, Laser, Hoop.
    constexpr const char* clips[] = {"installation", "installation_3", "installation_2"};
    if (!DropOn(ScrewRect)) return;
    isScrewFit = true;
    PlaySound("unlock");
    Machine->Play(clips[static_cast<int>(m_MachineState)]);
  }

  void ClickMachineSwich() {
    if (isMachineUsed) return;
    PlaySound("switch");
    swichMagnet->Play("on");
    After(0.2f, [this] { swichMagnet->Play("off"); });
    // Without the screw or without a tool the press is harmless: isMachineUsed stays false and the
    // switch can be tried again.
    if (!isScrewFit) return Spark();
    if (m_MachineState == MachineState::None) {
      Machine->Play("open1");
      for (const Ref<People>& guest : peoples) guest->PlayFace(FaceType::wenhao);
      return;
    }
    isMachineUsed = true;
    Decide();
    const bool shoots = m_MachineState == MachineState::Laser;
    Machine->Play(shoots ? "open3" : "open2");
    After(shoots ? 1.4f : 0.7f, shoots ? &Action101::ShootLaser : &Action101::CatchPeople);
  }

  void Spark() {
    eleFire->node.SetActive(true);
    eleFire->Play("dianhua", true);
    // A second press restarts the full second. Pressed at 0 and at 0.8, the sparks end at 1.8 and
    // not at 1.
    Cancel(&Action101::EleFireEnd);
    After(1, &Action101::EleFireEnd);
  }

  void EleFireEnd() { eleFire->node.SetActive(false); }

  void CatchPeople() {
    // As a child of the hand he is carried along by the arm.
    peoples[0]->node.SetParent(HandRect);
    peoples[0]->Play(AnimationType::Startle, true);
    peoples[0]->PlayFace(FaceType::tanhao);
    for (const int guest : {1, 2}) peoples[guest]->Flee(outPos);
  }

  // -- The airship
  void ShootLaser() {
    laserLine->SetActive(true);
    for (const Ref<People>& guest : peoples) guest->Play(AnimationType::LookUp);
    // First of two timers: the ship is hit after 1 second and the guests die 1.1 later, 3.5
    // seconds after the press of the switch.
    After(1, &Action101::HitShip);
  }

  void HitShip() {
    airShip->Play("Airship_anim");
    lineFllow->SetEnabled(true);
    lightBoardTop->Play("fall");
    After(1.1f, &Action101::PeopleDie);
  }

  void PeopleDie() {
    effectBomb->SetActive(true);
    lineFllow->node.SetActive(false);
    Shake(5);
    peoples[2]->SetScaleX(true);  // he falls into the picture
    for (const Ref<People>& guest : peoples) guest->Die();
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the first stands within reach of the arm
  Ref<Node> outPos = Scene("outPos");
  Ref<Action101_Cable> cable = Scene("cable");
  Ref<Body> plughead = Scene("plughead");
  Ref<Node> plugHeadRect = Scene("plugHeadRect");
  Ref<Skeleton> swich = Scene("swich"), power = Scene("power"), Atm = Scene("Atm");
  Ref<Skeleton> lightBoard = Scene("lightBoard"), lightBoardTop = Scene("lightBoardTop");
  Ref<Panel> AtmShowFllow = Scene("AtmShowFllow");
  Ref<ClipPlayer> AtmShow = Scene("AtmShow");
  std::vector<Ref<Node>> pages = Scene("pages");  // by AtmPage
  Ref<Node> AtmMoveEvent = Scene("AtmMoveEvent");
  Ref<Node> laserItem = Scene("laserItem"), screwItem = Scene("screwItem"),
            grapnelItem = Scene("grapnelItem");
  Ref<Skeleton> Machine = Scene("Machine"), swichMagnet = Scene("swichMagnet"), eleFire = Scene("eleFire");
  Ref<Node> ScrewRect = Scene("ScrewRect"), HandRect = Scene("HandRect");
  Ref<Node> laserLine = Scene("laserLine"), effectBomb = Scene("effectBomb");
  Ref<ClipPlayer> airShip = Scene("airShip");
  Ref<Fllow> lineFllow = Scene("lineFllow");

  AtmPage m_AtmPage = Password;
  MachineState m_MachineState = MachineState::None;
  bool isPlugFix = false, isDragEnd = true, isSwichOpen = false, isAtmOpen = false;
  bool isPrintLaser = false, isPrintScrew = false, isPrintGrapnel = false, isScrewFit = false,
       isMachineUsed = false;
};
COMPONENT(Action101).Offers("ShowTools", &Action101::ShowTools);
