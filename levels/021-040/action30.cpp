/*
 * Ties touches on the canvas, the locker and the scaffold to steps in the constructor, while the
 * canvas reports its end by an event and the locker is opened through PasswordSame, which is
 * offered by name. The flag isPasswordDoorOpen joins the two halves: without it the hammer cannot
 * be taken. UseHummer then starts a timed collapse that only lets things fall, and OnUpdate
 * settles the painters' death by their height.
 */
#include "levelkit/level.h"

/// Two painters work on a scaffold over the king. Blue paint shows a code on the empty canvas, the code opens
/// the locker, and the hammer in there knocks out the one wedge that holds everything.
class Action30 : public ActionModel {
 public:
  STEPS(Password1 = 1, PasswordClick = 11, GetBrush, UseBrush, UseBlueBrush, GetHummer, UseHummer,
        PasswordOut, Bowl)
  Action30() {
    On(Step::UseBrush, &Action30::UseBrush, MayFail);
    On(Step::UseBlueBrush, &Action30::UseBlueBrush, MayFail);
    On(Step::GetHummer, &Action30::GetHummer, MayFail);
    On(Step::UseHummer, &Action30::UseHummer, MayFail);
    On(Step::Bowl, &Action30::OpenBowl);
  }

  void Init() override {
    ActionModel::Init();
    // UseBlueBrush only paints and never reports its step, so the step ends here.
    actionEaser->eraserEndEvent = {this, [this] { Done(Step::UseBlueBrush); }};
  }

  bool Passes(int, int) const override { return true; }
  // GetHummer refuses while the door is shut, so a hint for it would lead nowhere.
  bool HoldsHint(int step) override { return step == Step::GetHummer && !isPasswordDoorOpen; }

  void OnUpdate() override {
    constexpr float deadlyFall = -570;
    // The limit itself is survived: a local height of -570 does nothing, -571 kills.
    for (const Ref<People>& painter : painters)
      if (painter->moveRoot->LocalPosition().y < deadlyFall) painter->Die();
  }

  void PasswordSame() {
    isPasswordDoorOpen = true;
    passWordDoor->Play("open");
    PlaySound("door");
    // These steps only serve to find the code, and a player who enters it unpainted has no more
    // need of them.
    Skip({Step::GetBrush, Step::UseBrush, Step::UseBlueBrush});
  }

 private:
  // -- The canvas

  void UseBrush() {
    if (!DropOn(blueRect)) return;
    PlaySound("splash");
    GiveItem(blueBrush, 30002);
  }
  void UseBlueBrush() {
    if (LiesOn(actionEaser->node)) actionEaser->CheckPointLerp(Canvas::ScreenToWorld(Input().screenPos));
  }

  // -- The scaffold

  void GetHummer() {
    if (!isPasswordDoorOpen) return;
    Done();
    GetItem();
  }
  void UseHummer() {
    if (!DropOn(shelfRect)) return;
    Decide();
    Work("animation", 1)->SetPosition(shelfRect->ToWorld({-70, -50}));
    SoundAfter(0.35f, "tap");
    // Equal to the time given to Work, so change both together.
    After(1, &Action30::ShelfFall);
  }
  void ShelfFall() {
    Effect::Show("FX/Rubble", shelfRect);
    ReleaseAll(shelfRoot, {-400, 0}, {400, 0});
    ReleaseAll(shelfRect, {1200, 600});
    Spill(bucket, {0, 600});
    ReleaseAll(bucket, {-700, 0}, {700, 500});
    for (const Ref<People>& painter : painters) {
      painter->Startle();
      painter->Fall();
    }
  }

  // -- A side gag

  void OpenBowl() {
    bowl->Play("open");
    puzzlePart->SetActive(true);
  }

  Ref<Node> blueRect = Scene("blueRect"), blueBrush = Scene("blueBrush");
  Ref<ActionEaser> actionEaser = Scene("actionEaser");
  Ref<Skeleton> passWordDoor = Scene("passWordDoor");
  bool isPasswordDoorOpen = false;

  Ref<Node> shelfRect = Scene("shelfRect"), shelfRoot = Scene("shelfRoot"), bucket = Scene("bucket");
  std::vector<Ref<People>> painters = Scene("painters");

  Ref<Skeleton> bowl = Scene("bowl");
  Ref<Node> puzzlePart = Scene("puzzlePart");
};
COMPONENT(Action30).Offers("PasswordSame", &Action30::PasswordSame);
