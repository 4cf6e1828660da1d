/*
 * Gathers tiles from small side puzzles and opens a three-by-three keypad with them. The cube's
 * drawer, the magnifying glass and the sliding screens bring out things to pick up. UseTile fits a
 * tile and redraws the padlocks, while the screens, once sorted, light up the code as letters and
 * digits. ClickBtn hands the permitted buttons to entry; the public methods work the lamps and,
 * through BtnDark, end in Conjure.
 */
#include "levelkit/level.h"

/// A conjurer's panel lacks four of the tiles that name its rows and columns. With all of them fitted, the
/// three buttons that the screens name bring a rabbit out of the hat, and it is a very large hat.
class Action57 : public ActionModel {
 public:
  STEPS(Cube = 1, GetA, UseA, GetC, UseC, Get1, Use1, Get2, Use2, GetMagnifying, UseMagnifying, CubUp,
        CubDown, Btn1, ShowMagnifying = 23, HideMagnifying, DragMagnifing, Screen1, Screen2, Screen3)
  Action57() {
    for (const Tile tile : {TileA, TileC, Tile1, Tile2}) {
      // Indexed by Tile, so both lists have to keep the same order: TileC is 1 and finds UseC.
      constexpr Step uses[] = {Step::UseA, Step::UseC, Step::Use1, Step::Use2};
      On(
          uses[tile], [this, tile] { UseTile(tile); }, MayFail);
    }
    // Needs Screen1 to Screen3 to stay consecutive, for the step is Screen1 plus 0, 1 or 2.
    for (const int screen : {0, 1, 2})
      On(static_cast<int>(Step::Screen1) + screen, [this, screen] { DragScreen(screen); });
    On(Step::Cube, &Action57::ClickCube);
    On(Step::CubUp, &Action57::ClickCubUp);
    On(Step::CubDown, [this] { Toggle(cubDown, isCubDownOpen); });
    On(Step::UseMagnifying, &Action57::UseMagnifying, MayFail);
    On(Step::DragMagnifing, &Action57::DragMagnifying, MayFail);
    On(Step::Btn1, &Action57::ClickBtn, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    ShowPadlocks();
    for (size_t i = 0; i < glows.size(); ++i) {
      const int button = entry->code[i];
      // Letters follow the column, and the digits fall as the row number rises: button 1 reads A3,
      // 5 reads B2 and 9 reads C1.
      glows[i]->GetBelow<Text>()->text = std::string{"ABC"[ColumnOf(button)], "321"[RowOf(button)]};
    }
  }

  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::Btn1; }
  bool IsPreHelpFinish(int step) override {
    if (step == Step::Screen1) return dicPos.front() == 0;
    if (step == Step::Screen3) return dicPos.back() == 2;
    return ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    const auto slides = [](const Ref<ClipPlayer>& screen) { return screen->IsPlaying(); };
    // Covers the half second between UseMagnifying and the open panel, and the time after the
    // glass has found its place.
    if (IsPending(&Action57::ShowMagnifying) || magnifyingShow->staysOpen) return true;
    if (step == Step::GetMagnifying) return !isShowMagnifyingCub;
    if (step == Step::GetA) return !isShowKeyA;
    if (step == Step::Get2) return !key2->IsActive();
    return std::ranges::any_of(screens, slides);
  }

  void ShowMagnifyingCub() {
    if (!std::exchange(isShowMagnifyingCub, true)) FallOut(MagnifyingEvent, {5, 4});
  }
  void LiftGlass() { magnifyingBlack->SetActive(false); }
  void HangGlass() { magnifyingBlack->SetActive(true); }
  void FadeSpeck() { blackBoard->Play("3_doudong_xs"); }

  // -- The lamps of the panel
  void Pressed(int button) {
    PlaySound("button");
    // Counts hits without regard to their order. A button outside the code adds 0 and lights no
    // further lamp.
    rightNum += std::ranges::count(entry->code, button);
    if (rightNum > 0) lightGreens[rightNum - 1]->Play("lighten");
  }

  void Wrong() {
    GreensOff();
    lightRed->SetActive(true);
  }

  void Cleared() {
    GreensOff();
    lightRed->SetActive(false);
  }

  /// The code blinks three times before the trick.
  void BtnDark() {
    // The first three calls blink, 0.6 seconds apart; the fourth, 1.8 seconds after the first,
    // goes to Conjure. The count is not reset.
    if (++lightDarkTimes > 3) return Conjure();
    PlayCode("idle_off");
    After(0.3f, [this] { PlayCode("lighten"); });
    After(0.6f, &Action57::BtnDark);
  }

 private:
  void GreensOff() {
    rightNum = 0;
    for (const Ref<ClipPlayer>& light : lightGreens) light->Play("idle_off");
  }

  void PlayCode(std::string_view clip) {
    for (const int button : entry->code) entry->KeyOf(button)->Get<ClipPlayer>()->Play(clip);
  }

  void Conjure() {
    magic->Play();
    for (const Ref<People>& person : peoples) person->Play(AnimationType::LookUp);
    After(0.9f, [this] {
      Shake(5);
      PlaySound("crash");
      for (const Ref<People>& person : peoples) person->Die();
    });
  }

  // -- Its tiles and buttons
  enum Tile { TileA, TileC, Tile1, Tile2 };
  static int RowOf(int button) { return (button - 1) / 3; }
  static int ColumnOf(int button) { return (button - 1) % 3; }

  bool IsBtnCanClick(int button) const {
    // Row 3 and column B have no tile to find. With nothing fitted only button 2, at B3, is free;
    // TileA adds button 1, and Tile2 then adds 4 and 5.
    const bool rows[] = {true, fitted[Tile2]->IsActive(), fitted[Tile1]->IsActive()};
    const bool columns[] = {fitted[TileA]->IsActive(), true, fitted[TileC]->IsActive()};
    return rows[RowOf(button)] && columns[ColumnOf(button)];
  }

  void ShowPadlocks() {
    for (int button = 1; button <= 9; ++button)
      entry->KeyOf(button)->Find("padlock")->SetActive(!IsBtnCanClick(button));
  }

  void UseTile(Tile tile) {
    if (!DropOn(gaps[tile])) return;
    PlaySound("unlock");
    fitted[tile]->SetActive(true);
    // Has to follow SetActive, because IsBtnCanClick reads which tiles are active.
    ShowPadlocks();
    entry->Clear();  // of what was tried before the panel was whole
  }

  void ClickBtn() {
    const int button = entry->NumberOf(m_InputItem->node);
    // The step is shared by the buttons, so the node tells which one it was; a locked one is
    // dropped without a word to entry.
    if (IsBtnCanClick(button)) entry->Enter(button);
  }

  // -- The cube
  void ClickCube() {
    PlaySound("whoosh");
    cube_Rot->Play("aniCubeRot");
    After(0.5f, [this] { cubeRoot->Play("aniCubeMove"); });
  }

  void ClickCubUp() {
    Toggle(cubUp, isCubUpOpen);
    After(0.4f, [this] {
      // The flag is tested when the 0.4 seconds are over, so two quick taps still let one key
      // fall, whichever way the drawer goes.
      if (!std::exchange(isShowKeyA, true)) FallOut(key_AEvent, {3, 18});
    });
  }

  // Flips the flag by reference, so the caller's member keeps the drawer's state for the next tap.
  void Toggle(Ref<ClipPlayer> drawer, bool& isOpen) {
    isOpen = !isOpen;
    PlaySound("door");
    drawer->Play(isOpen ? "drawer1_opening" : "drawer1_closing");
  }

  void FallOut(Ref<Body> thing, Vec2 velocity) {
    thing->node.SetParent(cubRoot);
    thing->node.SetRotation(0);
    thing->node.SetActive(true);
    SetTouchable(thing, true);
    thing->Release();
    thing->velocity = velocity;
  }

  // -- The glass
  void UseMagnifying() {
    if (!DropOn(magnifyingRect)) return;
    PlaySound("switch");
    HangGlass();
    After(0.5f, &Action57::ShowMagnifying);
  }

  void ShowMagnifying() {
    SetTouchable(magnifyingRect, true);
    magnifyingShow->Open();
  }

  void DragMagnifying() {
    const Vec2 at = magnifyingDrag->node.LocalPosition();
    // Both bounds must be passed: x = -6 with y = 601 counts, while x = -5 or y = 600 is refused
    // and leaves the step undone.
    if (at.x >= -5 || at.y <= 600) return;
    Done();
    SetTouchable(magnifyingDrag, false);
    magnifyingShow->staysOpen = true;
    magnifyingDrag->Play("idle2");
    After(1, [this] { blackBoard->Play("3_doudong"); });
    After(1.7f, [this] {
      magnifyingShow->CloseForGood();
      key1->SetActive(true);
    });
  }

  // -- The screens
  void DragScreen(int screen) {
    const int from = std::ranges::find(dicPos, screen) - dicPos.begin();
    const int to = from + (m_InputType == InputType::Right ? 1 : -1);
    // Sorted screens are frozen, which also keeps LightScreens to a single run. From 1, 2, 0 two
    // drags of screen 0 to the left give 1, 0, 2 and then 0, 1, 2.
    if (std::ranges::is_sorted(dicPos) || to < 0 || to >= std::ssize(dicPos)) return;
    PlaySound("card-flip");
    // Both slides come before the swap, since Slide looks up the screen by its old place. In the
    // first of those drags screen 0 plays aniScreen3_2 and screen 2 plays aniScreen2_3; the names
    // count places from 1.
    Slide(from, to);
    Slide(to, from);
    std::swap(dicPos[from], dicPos[to]);
    if (std::ranges::is_sorted(dicPos)) LightScreens();
  }

  void Slide(int from, int to) {
    screens[dicPos[from]]->Play("aniScreen" + std::to_string(from + 1) + "_" + std::to_string(to + 1));
  }

  void LightScreens() {
    // The glows follow at 0, 0.5 and 1.0 seconds, so a code of three is whole before the drawer
    // opens at 1.5.
    for (size_t i = 0; i < glows.size(); ++i) After(0.5f * i, [this, i] { glows[i]->SetActive(true); });
    After(1.5f, [this] { drawerL->Play("open"); });
    After(2.3f, [this] { key2->SetActive(true); });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<ClipPlayer> cube_Rot = Scene("cube_Rot"), cubeRoot = Scene("cubeRoot");
  Ref<ClipPlayer> cubUp = Scene("cubUp"), cubDown = Scene("cubDown");
  Ref<Body> key_AEvent = Scene("key_AEvent"), MagnifyingEvent = Scene("MagnifyingEvent");
  Ref<Node> cubRoot = Scene("cubRoot"), key1 = Scene("key1"), key2 = Scene("key2");
  std::vector<Ref<Node>> gaps = Scene("gaps"), fitted = Scene("fitted");  // by Tile
  Ref<CodeEntry> entry = Scene("entry");
  std::vector<Ref<ClipPlayer>> lightGreens = Scene("lightGreens"), screens = Scene("screens");
  std::vector<Ref<Node>> glows = Scene("glows");  // of the screens
  Ref<Node> lightRed = Scene("lightRed");
  Ref<Node> magnifyingRect = Scene("magnifyingRect"), magnifyingBlack = Scene("magnifyingBlack");
  Ref<Panel> magnifyingShow = Scene("magnifyingShow");
  Ref<ClipPlayer> magnifyingDrag = Scene("magnifyingDrag"), blackBoard = Scene("blackBoard");
  Ref<ClipPlayer> drawerL = Scene("drawerL"), magic = Scene("magic");
  std::array<int, 3> dicPos{1, 2, 0};  // the screens, from left to right
  int rightNum = 0, lightDarkTimes = 0;
  bool isCubUpOpen = false, isCubDownOpen = false, isShowKeyA = false, isShowMagnifyingCub = false;
};
COMPONENT(Action57)
    .Offers("ShowMagnifyingCub", &Action57::ShowMagnifyingCub)
    .Offers("LiftGlass", &Action57::LiftGlass)
    .Offers("HangGlass", &Action57::HangGlass)
    .Offers("FadeSpeck", &Action57::FadeSpeck)
    .Offers("Pressed", &Action57::Pressed)
    .Offers("Wrong", &Action57::Wrong)
    .Offers("Cleared", &Action57::Cleared)
    .Offers("BtnDark", &Action57::BtnDark);
