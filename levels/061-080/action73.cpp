#include "levelkit/level.h"

/// A cola works: the right recipe, set on the machine, fills a glass canister. Shut fizzing candies into its
/// neck and pull the board from under them, and it bursts; with the cap open it only spouts, and all run.
class Action73 : public ActionModel {
 public:
  STEPS(GetMentos = 1, ClickReduce1, ClickReduce2, ClickReduce3, ClickReduce4, ClickAdd1, ClickAdd2,
        ClickAdd3, ClickAdd4, ClickScreen, SlideCap, DragBoard, UseMentos, ClickCap, OpenBrokenPage = 20,
        CloseBrokenPage, OpenBook, CloseBook, SlideBook, DragBoard2)
  Action73() {
    for (int digit = 0; digit < digits; ++digit) {
      On(
          ReduceOffset + digit, [=, this] { ChangeDigit(digit, -1); }, MayFail);
      On(
          AddOffset + digit, [=, this] { ChangeDigit(digit, 1); }, MayFail);
    }
    On(Step::ClickScreen, &Action73::ClickScreen);
    On(Step::SlideCap, &Action73::SlideCap);
    On(Step::ClickCap, &Action73::ClickCap);
    On(Step::UseMentos, &Action73::DropCandies, MayFail);
    On(Step::DragBoard, &Action73::DragBoard, MayFail);
    On(Step::SlideBook, &Action73::SlideBook);
  }

  void Init() override {
    ActionModel::Init();
    for (int digit = 0; digit < digits; ++digit) ShowDigit(digit);
    ShowPage();
  }

  // -- The board. Its spring draws it back, until a candy has slipped past it.

  void DragBegin() override {
    ActionModel::DragBegin();
    if (!m_InputItem || m_InputItem->stepIndex != Step::DragBoard) return;
    isBoardHeld = true;
    boardSpring->SetEnabled(false);
    board->velocity = {};
  }

  /// Also when a hint has refused the step.
  void DragEnd() override {
    ActionModel::DragEnd();
    if (std::exchange(isBoardHeld, false)) LetGoOfBoard();
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    const bool isTorn = isWayFree && !isBoardHeld;
    coil->SetScale({isTorn ? 1 : 1 - board->node.AnchoredPosition().x / coilLength, 1});
  }

  /// The board has run into the end of its rail.
  void ColliderFloor(Collider&, Node& buffer) {
    buffer.Get<Collider>()->SetEnabled(false);
    board->Hold();
  }

  /// A candy that is level with the board, beyond its end, falls straight on: it would be flicked out.
  void SlipPastBoard(Collider& candy, Node&) {
    Decide();  // it is in the cola before a hint could shut the cap
    candy.isTrigger = true;
    candy.node.Get<Body>()->velocity.x = 0;
    if (!std::exchange(isWayFree, true) && !isBoardHeld) LetGoOfBoard();
  }

  // -- The end. The first candy in the cola decides.

  void TriggerCoke(Collider&, Node&) {
    if (std::exchange(hasCandyLanded, true)) return;
    Done(0);
    isCapOpen ? Erupt() : BuildUpPressure();
  }

 private:
  static constexpr int digits = 4, ReduceOffset = int(Step::ClickReduce1), AddOffset = int(Step::ClickAdd1);
  static constexpr float coilLength = 110;

  void DragBoard() {
    if (hasCandies) Done();
  }

  /// With the way free it tears off its spring and runs on, or the foam would go through both.
  void LetGoOfBoard() {
    boardSpring->SetEnabled(!isWayFree);
    board->velocity = {};
    if (!isWayFree) return;
    board->velocity.x = -speed;
    SetTouchable(board, false);
    PlaySound("spring");
  }

  void Erupt() {
    cokeSpawnEffect->SetActive(true);
    After(1, [this] {
      for (const Ref<People>& person : peoples) person->Flee(pointOut, 1, 12);
    });
  }

  void BuildUpPressure() {
    isBursting = true;
    cokeBoomEffect->SetActive(true);
    for (const Ref<People>& person : peoples) person->PlayFace(FaceType::wenhao);
    After(2.64f, &Action73::CokeBoom);
    After(3, [this] {
      for (const Ref<People>& person : peoples) person->Die();
    });
  }

  void CokeBoom() {
    canisterSpine->Play("02_kl_zha");
    cokeBoomEffect->SetActive(false);
    smallBubbleGo->SetActive(false);
    mentosParent->SetActive(false);
    burst->SetActive(true);
    top->Play("fly");
  }

  // -- The machine

  void ChangeDigit(int digit, int by) {
    (by < 0 ? reduceSpines : addSpines)[digit]->Play("action");
    PlaySound("switch");
    shown[digit] = std::clamp(shown[digit] + by, 1, 9);
    ShowDigit(digit);
    if (shown[digit] != recipe->code[digit]) return;
    Done(AddOffset + digit);
    Done(ReduceOffset + digit);
  }

  void ShowDigit(int digit) { pwdImgs[digit]->SetSprite(recipe->PictureOf(shown[digit], digit)); }

  void ClickScreen() {
    Cancel(&Action73::ScreenShowOk);
    if (shown != recipe->code) {
      screenSpine->Play("wrong", true);
      After(1, &Action73::ScreenShowOk);
      return;
    }
    isScreenOk = true;
    SetTouchable(screenSpine, false);
    screenSpine->Play("Correct", true);
    PlaySound("unlock");
    After(1, &Action73::InjectCoke);
  }

  void ScreenShowOk() { screenSpine->Play("OK", true); }

  void InjectCoke() {
    pipelineSpine->Play("action");
    After(1.333f, &Action73::GenerateCoke);
  }

  void GenerateCoke() {
    canisterSpine->Play("01_s_kl");
    PlaySound("splash");
    After(3, &Action73::GenerateCokeEnd);
    After(6.667f, [this] { canisterSpine->Play("02_kl_dg", true); });
  }

  void GenerateCokeEnd() {
    hasCola = true;
    SetTouchable(capInput, true);
    smallBubbleGo->SetActive(true);
    capSpine->Play("idle_2", true);
  }

  // -- The cap and the candies

  void SlideCap() {
    if (isBursting) return;
    isCapOpen = true;
    capSpine->Play("open");
    PlaySound("steam");
    capInput->Become(TouchType::Click, Step::ClickCap);
    SetTouchable(capInput, false);
    After(2.2f, &Action73::AfterSlideCap);
  }

  void AfterSlideCap() { SetTouchable(capInput, true); }

  void ClickCap() {
    if (isBursting || areCandiesFalling) return;
    isCapOpen = false;
    capSpine->Play("idle_2", true);
    PlaySound("door");
    capInput->Become(TouchType::Swipe, Step::SlideCap);
    SetTouchable(capInput, false);  // the second tap of a quick pair would open it again
    After(0.5f, [this] { SetTouchable(capInput, true); });
  }

  void DropCandies() {
    if (!DropOn(mentosRect, isCapOpen && !IsPending(&Action73::AfterSlideCap))) return;
    hasCandies = areCandiesFalling = true;
    const Ref<Node> bag = Place(mentosParent), candies = bag->Find("candies");
    bag->Get<ClipPlayer>()->Play("action");
    candies->SetParent(mentosParent);
    candies->SetActive(true);
    UseUp(bag, 2);
    After(2, [this] { areCandiesFalling = false; });
  }

  // -- The recipe book

  void SlideBook() {
    const bool isForward = m_InputType == InputType::Left;
    const int target = page + (isForward ? 1 : -1);
    if (target < 0 || target >= std::ssize(pages)) return;
    page = target;
    SetTouchable(leaves, false);
    leaves->Play(isForward ? "forward" : "back");
    PlaySound("card-flip");
    After(0.267f, &Action73::ShowPage);
    After(0.533f, [this] { SetTouchable(leaves, true); });
  }

  void ShowPage() {
    for (int each = 0; each < std::ssize(pages); ++each) pages[each]->SetActive(each == page);
  }

  // -- Hints. That for the board has a step of its own, which lets all others through.

  bool Passes(int step, int hinted) const override { return step == hinted || hinted == Step::DragBoard2; }

  bool IsPreHelpFinish(int step) override {
    if (const int digit = step - ReduceOffset; digit >= 0 && digit < digits)
      return shown[digit] <= recipe->code[digit];
    if (const int digit = step - AddOffset; digit >= 0 && digit < digits)
      return shown[digit] >= recipe->code[digit];
    if (step == Step::ClickScreen) return isScreenOk;
    if (step == Step::SlideCap) return isCapOpen;
    if (step == Step::ClickCap) return !isCapOpen;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::SlideCap) return !hasCola;
    if (step == Step::UseMentos || step == Step::ClickCap)
      return areCandiesFalling || IsPending(&Action73::AfterSlideCap);
    return false;
  }

  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Node> pointOut = Scene("pointOut");

  Ref<Lock> recipe = Scene("recipe");
  std::vector<int> shown = Scene("startDigits");
  std::vector<Ref<Image>> pwdImgs = Scene("pwdImgs");
  std::vector<Ref<Skeleton>> reduceSpines = Scene("reduceSpines"), addSpines = Scene("addSpines");
  Ref<Skeleton> screenSpine = Scene("screenSpine"), pipelineSpine = Scene("pipelineSpine");

  Ref<Skeleton> canisterSpine = Scene("canisterSpine"), capSpine = Scene("capSpine");
  Ref<ClipPlayer> top = Scene("top");  // neck and cap
  Ref<InputItem> capInput = Scene("capInput");
  Ref<Node> smallBubbleGo = Scene("smallBubbleGo"), burst = Scene("burst");
  Ref<Node> cokeSpawnEffect = Scene("cokeSpawnEffect"), cokeBoomEffect = Scene("cokeBoomEffect");
  Ref<Node> mentosRect = Scene("mentosRect"), mentosParent = Scene("mentosParent");

  Ref<Body> board = Scene("board");  // at 0 it closes the neck
  Ref<Spring> boardSpring = Scene("boardSpring");
  Ref<Node> coil = Scene("coil");  // the spring's picture
  float speed = Scene("speed", 10.0f);

  Ref<ClipPlayer> leaves = Scene("leaves");
  std::vector<Ref<Node>> pages = Scene("pages");
  int page = 1;

  bool isScreenOk = false, hasCola = false, isCapOpen = false, isBoardHeld = false, isWayFree = false;
  bool hasCandies = false, areCandiesFalling = false, hasCandyLanded = false, isBursting = false;
};
COMPONENT(Action73)
    .Offers("TriggerCoke", &Action73::TriggerCoke)
    .Offers("SlipPastBoard", &Action73::SlipPastBoard)
    .Offers("ColliderFloor", &Action73::ColliderFloor);
