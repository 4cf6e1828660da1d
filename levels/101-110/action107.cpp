#include "levelkit/level.h"

/// A word opens the tank of an alien, who shoots his guard if his ray gun lies ready. The guard's pistol puts
/// out the lasers before the saucer, and that leaves through the hatch on which two people stand.
class Action107 : public ActionModel {
 public:
  STEPS(GetGun = 1, UseGun, WindowFenct, WaringSwich, GetA, UseA, Password, HidePassword, p_L, p_I, p_NL,
        p_EO, p_EI, p_NR, GetDropGun, UseDropGun, ShelfDown, UseA2, Door, Lolly, Ball, Star)
  Action107() {
    On(Step::UseGun, &Action107::UseGun, MayFail);
    On(Step::WindowFenct, [] { PlaySound("door"); });
    On(Step::Door, [] { PlaySound("door"); });
    On(Step::WaringSwich, &Action107::WaringSwich);
    On(Step::UseA, &Action107::UseA, MayFail);
    for (const PasswordType kind : kinds)
      On(
          stepOf[kind], [this, kind] { DragPassword(kind); }, MayFail);
    On(Step::UseDropGun, &Action107::UseDropGun, MayFail);
    On(Step::ShelfDown, &Action107::ShelfDown);
    dragsOnlyHinted = true;
  }

  void Init() override {
    ActionModel::Init();
    for (const Ref<Node>& tile : tiles) homes.push_back(tile->LocalPosition());
  }

  bool Passes(int step, int hinted) const override {
    return step == hinted || (hinted == Step::UseA2 && !KindOf(step));
  }

  /// Tiles can leave their slots again, so from the word on hints go by how things stand. A row's number is
  /// that of its step.
  int HelpIndex() override {
    const auto rowOf = [](Step step) { return 107000 + int(step); };
    if (!tiles[A]->IsActive()) return rowOf(Step::UseA);
    for (const PasswordType kind : kinds)
      if (dicPos[kind] != dicRightPos[kind]) return rowOf(stepOf[kind]);
    if (!isDropGunFit) return rowOf(HasItem(107003) ? Step::UseDropGun : Step::GetDropGun);
    return isShelfDownRight ? 0 : rowOf(Step::ShelfDown);
  }

  bool HoldsHint(int step) override {
    return (isPasswordRight && !isGunFit) || (step == Step::GetDropGun && !(gunDrop && gunDrop->IsActive()));
  }

  /// The tile of a hint can be gripped, and its slot has room for it.
  void HelpEvent(const Td_Help::Param& row) override {
    const std::optional<PasswordType> hinted = row.Step == Step::UseA ? A : KindOf(row.Step);
    if (!hinted) return;
    for (const PasswordType other : KindsIn(dicRightPos[*hinted])) {
      if (dicRightPos[other] == dicPos[other]) continue;
      dicPos[other] = noSlot;
      tiles[other]->SetLocalPosition(homes[other]);
    }
    // It may lie there already, on one that was in its way.
    if (LiesOver(*hinted, dicRightPos[*hinted])) tiles[*hinted]->SetLocalPosition(homes[*hinted]);
    tiles[*hinted]->ToFront();
  }

 private:
  // -- The sentry post
  void UseGun() {
    if (!DropOn(gunShelfRect)) return;
    gunShelfRect->SetActive(false);
    gunShelf->SetActive(true);
    isGunFit = true;
  }

  void WaringSwich() {
    PlaySound("switch");
    waringSwich->Play("guan_lv");
    stopDoor->Play("action1");
    for (const Ref<Skeleton>& light : stopDoorLights) light->Play("idle1", true);
    peoples[1]->PlayFace(FaceType::wenhao);
    peoples[1]->InitMove(stopDoorPos->Position(), 6);
    SetTouchable(AEvent, true);
  }

  // -- The word. The N comes in a left and a right half, the E as its outer and its inner part.
  enum PasswordType { L, I, NL, EO, EI, NR, A };
  static constexpr PasswordType kinds[] = {A, L, I, EO, EI, NL, NR};
  static constexpr Step stepOf[] = {Step::p_L,  Step::p_I,  Step::p_NL, Step::p_EO,
                                    Step::p_EI, Step::p_NR, Step::UseA2};
  static constexpr int noSlot = -1;
  using Slots = std::array<int, std::size(kinds)>;  // of each kind
  static constexpr Slots dicRightPos{1, 2, 4, 3, 3, 4, 0};

  static std::optional<PasswordType> KindOf(int step) {
    for (const PasswordType kind : kinds)
      if (step == stepOf[kind]) return kind;
    return {};
  }

  std::vector<PasswordType> KindsIn(int slot) const {
    std::vector<PasswordType> found;
    for (const PasswordType kind : kinds)
      if (dicPos[kind] == slot) found.push_back(kind);
    return found;
  }

  /// An L with a bar looks so much like an E that it is let through.
  static bool Joins(PasswordType kind, PasswordType other) {
    constexpr std::pair<PasswordType, PasswordType> pairs[] = {
        {NL, NR}, {NR, NL}, {EO, EI}, {EI, EO}, {EI, L}};
    return kind == other || std::ranges::count(pairs, std::pair{kind, other});
  }

  bool HasRoom(int slot, PasswordType kind) const {
    const std::vector<PasswordType> lying = KindsIn(slot);
    return lying.empty() || (lying.size() == 1 && Joins(kind, lying[0]));
  }

  int SlotUnder(PasswordType kind) const {
    for (int slot = 0; slot < std::ssize(passwordRectPos); ++slot)
      if ((!Hints().isHelping || slot == dicRightPos[kind]) && LiesOn(passwordRectPos[slot])) return slot;
    return noSlot;
  }

  /// In a slot the tool becomes a tile like the others; anywhere else it goes back into the bar.
  void UseA() {
    if (!password->IsOpen()) return;
    DragPassword(A);
    if (dicPos[A] == noSlot) return;
    tiles[A]->SetActive(true);
    UseUp(m_InputItem->node);
  }

  void DragPassword(PasswordType kind) {
    if (isPasswordRight) return;
    const int slot = SlotUnder(kind);
    if (slot == noSlot) return Leave(kind);
    Done(0);
    if (KindsIn(slot).size() > 1) return m_InputItem->node.SetPosition(m_InputItem->beginPos);
    if (dicPos[kind] != slot) Leave(kind);
    if (HasRoom(slot, kind)) Lay(kind, slot);
  }

  bool LiesOver(PasswordType kind, int slot) const {
    return Gutil::IsRectTransformOverlap(tiles[kind], passwordRectPos[slot]);
  }

  /// Those that were dropped on it have room in the slot now. It stays on top, where a hint may want it.
  void Leave(PasswordType kind) {
    const int slot = std::exchange(dicPos[kind], noSlot);
    if (slot == noSlot) return;
    for (const PasswordType next : kinds)
      if (next != kind && dicPos[next] == noSlot && LiesOver(next, slot) && HasRoom(slot, next))
        Lay(next, slot);
    tiles[kind]->ToFront();
  }

  void Lay(PasswordType kind, int slot) {
    PlaySound("tap");
    dicPos[kind] = slot;
    const Vec2 WordOffset{kind == NR ? 12.0f : kind == NL ? -12.0f : 0, 0};
    tiles[kind]->SetPosition(passwordRectPos[slot]->ToWorld(WordOffset));
    tiles[kind]->ToFront();
    if (dicPos == dicRightPos) OpenTank();
  }

  // -- The alien's way out
  void OpenTank() {
    isPasswordRight = true;
    PlaySound("unlock");
    password->CloseForGood();
    GlassTank->Play("action");
    open->Play("open");
    peoples[2]->PlayFace(FaceType::wenhao);
    After(2, [this] {
      peoples[3]->node.SetParent(saucerOutPos);
      peoples[3]->InitMove(saucerOutPos->Position(), 15, "idle1", "idle1", {this, &Action107::SaucerOut});
    });
  }

  void SaucerOut() {
    if (!isGunFit) {
      After(0.5f, &Action107::ShootSaucer);
      After(1, &Action107::Failed);
      return;
    }
    gunShelf->SetActive(false);
    peoples[3]->SetScaleX(true);
    peoples[3]->Play(AnimationType::Attack);
    peoples[3]->clickFaceType = FaceType::Smile;
    effectGun1->SetActive(true);
    peoples[2]->Die();
    After(0.5f, [this] {
      guardGun->SetActive(false);
      gunDrop->SetActive(true);
    });
    After(2, &Action107::SaucerMoveLift);
  }

  void ShootSaucer() {
    peoples[2]->Play(AnimationType::Attack2);
    effectGun2->SetActive(true);
    peoples[3]->Die();
  }

  void SaucerMoveLift() {
    peoples[3]->PlayStop();
    lift->Play("up");
    peoples[3]->InitMove(liftPos->Position(), 6, "walk", "idle2", {this, &Action107::EnterLift});
  }

  void EnterLift() {
    peoples[3]->node.SetParent(liftFllow);
    lift->Play("down");
    After(2.6f, [this] {
      isSaucerInLiftDown = true;
      AreLinesOut() ? SaucerOutLift() : peoples[3]->PlayFace(FaceType::wenhao);
    });
  }

  // -- The hangar
  bool AreLinesOut() const { return isShelfDownRight && isDropGunFit; }

  void UseDropGun() {
    if (!DropOn(shelfDownRect)) return;
    shelfDownRect->SetActive(false);
    shelfDownGun->SetActive(true);
    isDropGunFit = true;
    ShootFuse();
  }

  void ShelfDown() {
    PlaySound("whoosh");
    isShelfDownRight = true;
    ShootFuse();
  }

  void ShootFuse() {
    if (!AreLinesOut()) return;
    Effect::Show("FX/Shock", lines.back()->node);
    for (const Ref<Skeleton>& line : lines) line->Play("action1");
    if (isSaucerInLiftDown) SaucerOutLift();
  }

  void SaucerOutLift() {
    peoples[3]->InitMove(saucerDownPos->Position(), 30, "idle2", "idle2",
                         {this, &Action107::SaucerOutLiftEnd});
  }

  void SaucerOutLiftEnd() {
    peoples[3]->InitMove(saucerFlyPos->Position(), 6, "walk", "idle2", {this, &Action107::SaucerFly});
  }

  void SaucerFly() {
    UFO->Play("action1");
    peoples[3]->node.SetParent(UFOFllow);
    peoples[3]->InitMove(saucerEndPos->Position(), 6, "idle2", "idle2", {this, &Action107::SaucerFlyEnd});
  }

  void SaucerFlyEnd() {
    PlaySound("steam");
    UFO->Play("takeoff");
    After(4.08f, [this] {
      floorMid->Play("b2_action");
      Effect::Show("FX/Rubble", floorMid->node);
    });
    After(4.22f, &Action107::FloorTopBroken);
  }

  void FloorTopBroken() {
    Shake(5);
    floorTop->Play("b1_action");
    Effect::Show("FX/Rubble", floorTop->node);
    for (const int who : {0, 1}) {
      peoples[who]->AniPlay("peopleFly");
      After(0.5f, [this, who] { peoples[who]->Collapse(); });  // ketchup would hang in the air
    }
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // two on the hatch, the guard, the alien
  Ref<Node> gunShelfRect = Scene("gunShelfRect"), gunShelf = Scene("gunShelf");
  Ref<Skeleton> waringSwich = Scene("waringSwich"), stopDoor = Scene("stopDoor");
  std::vector<Ref<Skeleton>> stopDoorLights = Scene("stopDoorLights");
  Ref<Node> stopDoorPos = Scene("stopDoorPos"), AEvent = Scene("AEvent");
  Ref<Panel> password = Scene("password");
  std::vector<Ref<Node>> passwordRectPos = Scene("passwordRectPos");
  std::vector<Ref<Node>> tiles = Scene("tiles");  // by kind
  Ref<Skeleton> open = Scene("open"), GlassTank = Scene("GlassTank");
  Ref<Node> saucerOutPos = Scene("saucerOutPos"), guardGun = Scene("guardGun"), gunDrop = Scene("gunDrop");
  Ref<Node> effectGun1 = Scene("effectGun1"), effectGun2 = Scene("effectGun2");
  Ref<ClipPlayer> lift = Scene("lift"), UFO = Scene("UFO");
  Ref<Node> liftPos = Scene("liftPos"), liftFllow = Scene("liftFllow");
  Ref<Node> shelfDownRect = Scene("shelfDownRect"), shelfDownGun = Scene("shelfDownGun");
  std::vector<Ref<Skeleton>> lines = Scene("lines");  // the lasers, and their fuse box
  Ref<Node> saucerDownPos = Scene("saucerDownPos"), saucerFlyPos = Scene("saucerFlyPos");
  Ref<Node> saucerEndPos = Scene("saucerEndPos"), UFOFllow = Scene("UFOFllow");
  Ref<Skeleton> floorMid = Scene("floorMid"), floorTop = Scene("floorTop");

  std::vector<Vec2> homes;  // where the tiles lie at first
  Slots dicPos{noSlot, noSlot, noSlot, noSlot, noSlot, noSlot, noSlot};
  bool isGunFit = false, isPasswordRight = false;
  bool isSaucerInLiftDown = false, isShelfDownRight = false, isDropGunFit = false;
};
COMPONENT(Action107);
