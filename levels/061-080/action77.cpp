/*
 * Ties clicks, drops and erasing to numbered steps, and lets timed callbacks set a flag once an
 * animation has made the next thing usable. Two strands run side by side: the cabinet, where a
 * flower is rubbed off the small board, and the man, whose payment brings down the sign. They meet
 * in UseSignBoard, which needs the sign and the changed board, and which opens the poster. From
 * then on the lanterns are judged, and their solution is what DrapBell asks for before it lets the
 * bell fall. HoldsHint reads the same flags, so that no hint points at something still moving.
 */
#include "levelkit/level.h"

/// A boxer is paid to knock down a shop sign, which unrolls a poster of the street's lanterns. Set as it
/// shows them, they lower the great bell, and he still stands right under it.
class Action77 : public ActionModel {
 public:
  STEPS(Curtain = 1, GetKey, UseKey, SmallBoard, SmallLantern, GetMoney, UseMoney, Affiche, AfficheHide,
        GetSignBoard, UseSignBoard, BigLantern, GetLanternDark, UseLanternDark, Bell, BigLantern1,
        BigLantern2, BigLantern3, BigLantern4, BigLantern5)
  Action77() {
    // A handler marked MayFail can return with its step still open: DragCurtain, for one, reaches
    // Done just for the second curtain.
    On(Step::Curtain, &Action77::DragCurtain, MayFail);
    On(Step::UseKey, &Action77::UseKey, MayFail);
    On(Step::SmallBoard, &Action77::PressSmallBoard, MayFail);
    On(Step::SmallLantern, &Action77::ClickSmallLantern, MayFail);
    On(Step::UseMoney, &Action77::UseMoney, MayFail);
    On(Step::GetSignBoard, &Action77::GetSignBoard);
    On(Step::UseSignBoard, &Action77::UseSignBoard, MayFail);
    // A swipe to the left turns the wheel by 1, and one in another direction by -1.
    On(Step::BigLantern, [this] { flowerLantern->Slide(0, m_InputType == InputType::Left ? 1 : -1); });
    On(Step::UseLanternDark, &Action77::UseLanternDark, MayFail);
    On(Step::Bell, &Action77::DrapBell, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    greenFlower->eraserEndEvent = {this, &Action77::GreenFlowerEnd};
  }

  // A true answer keeps the hint of that step back while its target is not ready. For the sign the
  // active state of signFllow serves as the flag; the other cases have a bool of their own.
  bool HoldsHint(int step) override {
    return (step == Step::SmallBoard && !isBoardOpen) || (step == Step::GetMoney && !isMoneyDown) ||
           (step == Step::GetSignBoard && !signFllow->IsActive()) ||
           (step == Step::Affiche && !isAffichOpen) || (step == Step::Bell && !isBellLow);
  }

  void ThreatEffect() {
    PlaySound("bell");
    bell->Play("04_xia");
    sun->Play("changing");
    man->Play(AnimationType::LookUp);
    man->PlayFace(FaceType::wenhao);
    // Birds and places are paired by index, so birdPos needs at least as many entries as birds.
    for (size_t bird = 0; bird < birds.size(); ++bird)
      birds[bird]->Init(birdPos[bird]->Position(), 30, "fly", "idle", {});
    Shake(5);
    // The hint for the bell waits for this flag, 0.6 s after the bell starts to come down.
    After(0.6f, [this] { isBellLow = true; });
  }

 private:
  // -- The cabinet
  void DragCurtain() {
    const Ref<Skeleton> touched = m_InputItem->node.Get<Skeleton>();
    // The number counts from 1, to match the clip names: the second curtain has index 1, so it
    // gets number 2, plays "open2" and uncovers the key.
    const auto number = std::ranges::find(curtain, touched) - curtain.begin() + 1;
    SetTouchable(touched, false);
    PlaySound("whoosh");
    touched->Play(Join("open", number));
    if (number != 2) return;
    Done();
    key->SetActive(true);
  }

  void UseKey() {
    if (!DropOn(lockBoard->node)) return;
    PlaySound("unlock");
    lockBoard->Play("animation");
    After(0.5f, [this] { board->Play("open"); });
    // The board starts to open at 0.5 s and counts as open at 1 s; PressSmallBoard ignores touches
    // before that.
    After(1, [this] { isBoardOpen = true; });
  }

  void PressSmallBoard() {
    if (isBoardOpen) greenFlower->CheckPointLerp(Canvas::ScreenToWorld(Input().screenPos));
  }

  void GreenFlowerEnd() {
    // UseSignBoard passes this flag to DropOn as its condition, so the sign cannot be used here
    // before the flower is gone.
    isSmallBoardColorChanged = true;
    SetTouchable(greenFlower, false);
    // The step is named because this call comes from the eraser's end event and not from a step's
    // handler.
    Done(Step::SmallBoard);
  }

  // -- The man and the sign
  void ClickSmallLantern() {
    curSmallLantern = m_InputItem->node.Get<Skeleton>();
    curSmallLantern->Play("click");
    After(1, [this] { curSmallLantern->Play("idle", true); });
    // The exchange runs just for the last lantern, so clicks on the others leave isShowMoney
    // alone. The first click on the last one gets false back and goes on; a later one gets true
    // and returns.
    if (curSmallLantern != smallLantern.back() || std::exchange(isShowMoney, true)) return;
    Done();
    money->Play("77_chao");
    After(1.4f, [this] {
      SetTouchable(money, true);
      isMoneyDown = true;
    });
  }

  void UseMoney() {
    if (!DropOn(man->moveRoot, wish)) return;
    PlaySound("coin");
    wish->SetActive(false);
    man->clickFaceType = FaceType::xin;
    man->PlayFace();
    // The rest of this strand hangs on his arrival: ShowSignBoard runs when he reaches the sign.
    man->InitMove(siginPos->Position(), 10, "run2", "idle", {this, &Action77::ShowSignBoard});
  }

  void ShowSignBoard() {
    man->Play(AnimationType::Attack2, true);
    sign->Play("2_yao1");
    sign->Queue("3_yao2");
    After(1.5f, [this] { man->Play(AnimationType::Idle, true); });
    // The sign can be taken after 2.2 s, when both queued clips have had their time; this also
    // frees the hint of GetSignBoard.
    After(2.2f, [this] { signFllow->SetActive(true); });
  }

  void GetSignBoard() {
    sign->Play("5_shou");
    GetItem();
  }

  // -- The poster and the lanterns, which may be set before it is seen
  void UseSignBoard() {
    if (!DropOn(smallBoard->node, isSmallBoardColorChanged)) return;
    PlaySound("wheel-tick");
    smallBoard->Play("open");
    After(0.46f, [this] { affiche->Play("action"); });
    // The poster starts to unroll at 0.46 s and counts as open 0.66 s later, at 1.12 s.
    After(0.46f + 0.66f, &Action77::AffichOpened);
  }

  void AffichOpened() {
    isAffichOpen = true;
    SetTouchable(affiche, true);
    bigLanterns->judges = true;
    // Lanterns that already stand right would not be turned again, so they have to be checked
    // here, once judging is on.
    bigLanterns->CheckPwdRight();
  }

  void UseLanternDark() {
    if (!DropOn(lanternDarkRect)) return;
    lanternDarkRect->SetActive(false);
    missingLantern->SetActive(true);
  }

  // -- The bell
  void DrapBell() {
    PlaySound("bell");
    // With the lanterns unsolved the bell just swings, and the step stays open for another try.
    if (!bigLanterns->IsSolved()) return bell->Play("01_yao");
    Done();
    SetTouchable(bell, false);
    bell->Play("05_xia_diao");
    After(0.23f, &Action77::PeopleOut);
  }

  void PeopleOut() {
    PlaySound("crash");
    Shake(5);
    man->Flee(outPos);
  }

  std::vector<Ref<Skeleton>> curtain = Scene("curtain");            // the second hides the key
  std::vector<Ref<Skeleton>> smallLantern = Scene("smallLantern");  // the last holds the money
  Ref<Node> key = Scene("key");
  Ref<Skeleton> lockBoard = Scene("lockBoard"), board = Scene("board"), smallBoard = Scene("smallBoard");
  Ref<ActionEaser> greenFlower = Scene("greenFlower");
  Ref<ClipPlayer> money = Scene("money");
  Ref<Skeleton> sign = Scene("sign"), affiche = Scene("affiche");
  Ref<Node> signFllow = Scene("signFllow"), wish = Scene("wish");
  Ref<CodeWheels> bigLanterns = Scene("bigLanterns"), flowerLantern = Scene("flowerLantern");
  Ref<Node> missingLantern = Scene("missingLantern"), lanternDarkRect = Scene("lanternDarkRect");
  Ref<Skeleton> bell = Scene("bell"), sun = Scene("sun");
  std::vector<Ref<Move>> birds = Scene("birds");
  std::vector<Ref<Node>> birdPos = Scene("birdPos");
  Ref<People> man = Scene("man");
  Ref<Node> siginPos = Scene("siginPos"), outPos = Scene("outPos");

  Ref<Skeleton> curSmallLantern;
  bool isBoardOpen = false, isSmallBoardColorChanged = false, isShowMoney = false, isMoneyDown = false;
  bool isAffichOpen = false, isBellLow = false;
};
COMPONENT(Action77).Offers("ThreatEffect", &Action77::ThreatEffect);
