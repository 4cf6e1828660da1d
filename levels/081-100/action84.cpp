/*
 * Four loads reach the sign by different ways and end in one counter. The flower and the planter
 * are let fall and counted by LoadLands, the gold by GoldTriggerFloor, and the cat by a timer once
 * the bird box hangs on its hook. Load ties each to the board and makes it sway, and at the fourth
 * sends it down. The windows are components of their own that decide when their contents can be
 * touched, and the level asks them for their state before it accepts the box or shows a hint.
 */
#include "levelkit/level.h"

/// Two shutters that take no touch while they swing. What lies behind them is in reach once they are open.
class Action84_Window : public Component {
 public:
  bool isOpen = Scene("isOpen", false);
  Ref<Node> contents = Scene("contents", none);

  // A window that starts open is shown at the end of its opening clip. Its contents keep the touch
  // state they have, since Settle does not run here.
  void Created() override {
    if (!isOpen) return;
    for (const Ref<Skeleton>& shutter : shutters) shutter->HoldAt("open", openTime);
  }

  /// `next` is the step of the tap that swings them back.
  void Swing(bool opens, AnyStep next) {
    PlaySound("door");
    // The item already carries the opposite step while its touch is off, so the first tap after
    // Settle swings the shutters the other way.
    node.Get<InputItem>()->Become(TouchType::Click, next);
    SetTouchable(node, false);
    for (const Ref<Skeleton>& shutter : shutters) {
      shutter->speed = 1;
      shutter->Play(opens ? "open" : "close");
    }
    After(opens ? openTime : closeTime, &Action84_Window::Settle);
  }

  bool IsSwinging() const { return IsPending(&Action84_Window::Settle); }

 private:
  static constexpr float openTime = 0.333f, closeTime = 0.367f;

  void Settle() {
    // The flag turns when the swing ends, so during a swing isOpen still tells the old state. Code
    // that needs a window shut must ask IsSwinging as well.
    isOpen = !isOpen;
    SetTouchable(node, true);
    // The level sets contents to none once they are used up; otherwise the next swing would make
    // them touchable again.
    if (contents) SetTouchable(contents, isOpen);
  }

  std::vector<Ref<Skeleton>> shutters = Scene("shutters");
};
COMPONENT(Action84_Window);

/// The sign of a fishmonger's hangs over his customers. It bears a flower, a cat and the gold from the safe,
/// but not a planter as well; in whichever order they come, the fourth brings it down.
class Action84 : public ActionModel {
 public:
  STEPS(GetFlower = 1, UseFlower, ClickWindow3, GetBirdBox, UseBirdBox, ClickWindow2, OpenSafeBox,
        CloseSafeBox, CutLine, OpenPriceList = 20, ClosePriceList, ClickSeal, ClickWindow1, CloseWindow1,
        CloseWindow2, CloseWindow3, ClickGold, Input0 = 50)
  Action84() {
    dragsOnlyHinted = true;
    OnWindow(0, Step::ClickWindow1, Step::CloseWindow1);
    OnWindow(1, Step::ClickWindow2, Step::CloseWindow2);
    OnWindow(2, Step::ClickWindow3, Step::CloseWindow3);
    On(Step::UseFlower, &Action84::UseFlower, MayFail);
    On(Step::GetBirdBox, &Action84::GetBirdBox);
    On(Step::UseBirdBox, &Action84::UseBirdBox, MayFail);
    On(Step::ClickGold, &Action84::ClickGold);
    On(Step::CutLine, &Action84::CutLine);
  }

  // Window hints are judged by the state of the shutters, so a window the player has already
  // opened or closed needs no hint. The state is out of date during a swing, but HoldsHint holds
  // hints back for that time.
  bool IsPreHelpFinish(int step) override {
    if (step == Step::CloseWindow1) return !windows[0]->isOpen;
    if (step == Step::ClickWindow2) return windows[1]->isOpen;
    if (step == Step::ClickWindow3) return windows[2]->isOpen;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    return (step == Step::ClickGold && !goldTouch->IsActive()) ||
           std::ranges::any_of(windows, [](const auto& window) { return window->IsSwinging(); });
  }

  void KeyboardPass() {
    // Cleared along with the touch below, or opening this window again would switch the safe's
    // touch back on.
    windows[1]->contents = none;  // the safe is done with
    SetTouchable(safeBoxSpine, false);
    PlaySound("chest");
    safeBoxSpine->Play("open");
    After(0.6f, [this] { goldTouch->SetActive(true); });
  }

  /// The flower or the planter. Without its tag it is not heard again when it bounces.
  void LoadLands(Collider& load, Node&) {
    load.node.tag.clear();
    load.node.Get<Body>()->Hold();
    Load(load.node);
  }

  void GoldTriggerFloor(Collider& bars, Node&) {
    bars.node.tag.clear();
    PlaySound("coin");
    // What is tied to the board is goldSpine, not the node that reported the landing.
    Load(*goldSpine);
  }

  void BoardLands() {
    Effect::Show("FX/Rubble", peoples[1]->moveRoot);
    Shake(12);
  }

 private:
  static constexpr int loads = 4;

  void OnWindow(int window, Step open, Step close) {
    // Each handler hands over the step of the other, so taps on one window alternate between
    // opening and closing.
    On(open, [=, this] { windows[window]->Swing(true, close); });
    On(close, [=, this] { windows[window]->Swing(false, open); });
  }

  // -- The loads
  void UseFlower() {
    if (!DropOn(flowerRect)) return;
    flowerPlace->SetActive(false);
    // Letting it fall does not count yet; the load is added when LoadLands hears it land. The
    // planter in CutLine works the same way.
    ReleaseAll(Place(flowerParent));
  }

  void ClickGold() {
    goldTouch->SetActive(false);
    hoard->SetActive(false);
    goldSpine->SetActive(true);
  }

  void CutLine() {
    PlaySound("rope-cut");
    for (const Ref<Node>& rope : ropeGos) rope->SetActive(false);
    ReleaseAll(flowerpot);
  }

  // -- The cat
  void GetBirdBox() {
    windows[2]->contents = none;
    GetItem();
    wish->SetActive(false);
    catFaceSpine->Play("wenhao");
    catSpine->Play("idle2", true);
  }

  void UseBirdBox() {
    // Both tests are needed: a window that has just begun to open still has isOpen false.
    if (!DropOn(hookRect, !windows[0]->isOpen && !windows[0]->IsSwinging())) return;
    SetTouchable(windows[0], false);  // its shutter would swing through the box
    hookRect->SetActive(false);
    Place(birdBoxParent);
    catFaceSpine->node.SetActive(false);
    catSpine->node.SetPosition(catPlace->Position());
    catSpine->Play("move2");
    After(0.7f, &Action84::CatTriggerFloor);
    After(3.6f, [this] { catSpine->Play("play2", true); });
  }

  void CatTriggerFloor() {
    // Has to be worked out before Load raises the count. A count of 3 means three loads hang there
    // already and the cat is the fourth.
    _catTriggerFourth = _triggerCount == loads - 1;
    Load(catSpine->node);
  }

  // -- The board
  void Load(Node& load) {
    // Indexed by the count before it rises: the first load plays "2_yao1", the fourth "3_yao3". A
    // load must report once only, since a fifth call would read past the end.
    constexpr const char* sways[loads] = {"2_yao1", "3_yao2", "3_yao3", "3_yao3"};
    // Keeping the world position lets the load stay where it landed while it becomes a child of
    // the board and moves with it.
    load.SetParent(boardTrans, Keep::World);
    PlaySound("spring");
    boardSpine->Play(sways[_triggerCount]);
    if (++_triggerCount < loads) return;
    // The second argument loops the clip: a cat that came fourth idles on, otherwise she plays
    // "move7" once. The board drops a second later.
    catSpine->Play(_catTriggerFourth ? "idle" : "move7", _catTriggerFourth);
    for (const Ref<People>& person : peoples) person->Play(AnimationType::LookUp);
    After(1, [this] { boardSpine->Play("4_diao"); });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Action84_Window>> windows = Scene("windows");
  Ref<Skeleton> catSpine = Scene("catSpine"), catFaceSpine = Scene("catFaceSpine");
  Ref<Node> catPlace = Scene("catPlace"), wish = Scene("wish");
  Ref<Node> hookRect = Scene("hookRect"), birdBoxParent = Scene("birdBoxParent");
  Ref<Node> flowerRect = Scene("flowerRect"), flowerParent = Scene("flowerParent");
  Ref<Node> flowerPlace = Scene("flowerPlace");
  Ref<Skeleton> safeBoxSpine = Scene("safeBoxSpine");
  Ref<Node> goldTouch = Scene("goldTouch");
  Ref<Node> hoard = Scene("hoard"), goldSpine = Scene("goldSpine");  // in the safe, and falling
  std::vector<Ref<Node>> ropeGos = Scene("ropeGos");
  Ref<Node> flowerpot = Scene("flowerpot"), boardTrans = Scene("boardTrans");
  Ref<ClipPlayer> boardSpine = Scene("boardSpine");

  int _triggerCount = 0;
  bool _catTriggerFourth = false;
};
COMPONENT(Action84)
    .Offers("KeyboardPass", &Action84::KeyboardPass)
    .Offers("LoadLands", &Action84::LoadLands)
    .Offers("GoldTriggerFloor", &Action84::GoldTriggerFloor)
    .Offers("BoardLands", &Action84::BoardLands);
