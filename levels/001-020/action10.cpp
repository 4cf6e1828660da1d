#include "levelkit/level.h"

/// A flat over a fish shop. The bell brings a customer in under the ice machine; the broken wall sets a mouse
/// free, and the lady upstairs runs from it into a puddle in which a cable lies.
class Action10 : public ActionModel {
 public:
  STEPS(TVScreen = 1, ClickDoor, Ice, Wall, curtain)
  Action10() {
    On(Step::TVScreen, &Action10::ClickTVScreen);
    On(Step::ClickDoor, &Action10::RingBell);
    On(Step::Ice, &Action10::DropIce, MayFail);
    On(Step::Wall, &Action10::ClickWall);
    On(Step::curtain, &Action10::CurtainDrag);
  }

  int HelpIndex() override { return visitor->isDeath ? 0 : 10003; }
  bool HoldsHint(int step) override { return step == Step::Ice && !(isUnderIce && isHaveIce); }

  void IceDropFloor(Collider& ice, Node&) { Shatter(ice, 3000); }
  /// Ice has struck the visitor.
  void OnTriggerEnterEvent(Collider& ice, Node&) override {
    Shatter(ice, 0);
    visitor->Die();
  }

 private:
  // -- The visitor

  void RingBell() {
    if (std::exchange(isDoor, true)) return;
    SetTouchable(door, false);
    door->Play("door_clickring");
    doorSound->Play("menling");
    PlaySound("bell");
    After(0.3f, &Action10::ComeIn);
  }
  void ComeIn() {
    door->Play("door_open");
    visitor->InitMove(movePoint1->Position(), 5, {this, &Action10::LookUp});
  }
  void LookUp() {
    isUnderIce = true;
    door->Play("door_close");
    visitor->LookUp();
  }

  // -- The ice

  void DropIce() {
    if (!std::exchange(isHaveIce, false)) return;
    ReleaseAll(icePos1);
    After(0.5f, [this] { ReleaseAll(icePos2); });
    After(2, &Action10::CreateIce);
    if (isDoor) Done();
  }
  void CreateIce() {
    isHaveIce = true;
    Build("Action/Action010/Ice1", icePos1)->Get<ClipPlayer>()->Play("aniIce");
    Build("Action/Action010/Ice2", icePos2)->Get<ClipPlayer>()->Play("aniIce");
  }
  /// Leaves only the splinters of a block, until they have melted.
  void Shatter(Collider& ice, float push) {
    const Ref<Node> splinters = ice.node.Find("IcePart");
    if (!splinters) return;  // it has met two things at once
    splinters->SetParent(node);
    splinters->SetActive(true);
    splinters->Destroy(3);
    ReleaseAll(splinters, {-push, 0}, {push, 0});
    ice.node.Destroy();
  }

  // -- The resident

  void ClickWall() {
    if (Game().IsGuide) Raise(EventName::FindGuide);
    isWallBroken = true;
    ReleaseAll(wall, {-500, -200}, {500, 200});
    Effect::Show("FX/Rubble", wall, 0.7f);
    After(0.5f, &Action10::MouseMove);
  }
  void MouseMove() {
    mouse->Play("aniMouse");
    mouseSpine->Play("Ratrun", true);
    After(0.3333f, [this] { mouseSpine->Play("Ratjump"); });
    After(1.1667f, &Action10::MouseFloor);
  }
  void MouseFloor() {
    mouseSpine->Play("Ratidol");
    resident->SetScaleX(true);
    resident->Flee(peopleRoot, 1, 8, {this, &Action10::RunOn});
  }
  void RunOn() {
    resident->node.SetParent(peopleRoot);
    resident->Flee(movePoint2, 0, 8, {this, &Action10::StepIntoPuddle});
  }
  void StepIntoPuddle() {
    Effect::Show("FX/Shock", movePoint2);
    resident->Die(AnimationType::Death_electr);
  }

  // -- Side gags

  void ClickTVScreen() {
    screenIndex = screenIndex % 4 + 1;
    tv->Play(Join("TV_", screenIndex));
  }

  void CurtainDrag() {
    if (isWallBroken || std::exchange(isCurtainOpen, true)) return;
    CurtainAni->Play("anicurtainOpen");
    resident->Startle();
    After(1.5f, &Action10::CloseCurtain);
  }
  void CloseCurtain() {
    isCurtainOpen = false;
    resident->Play(AnimationType::Idle, true);
    CurtainAni->Play("anicurtainClose");
  }

  Ref<People> visitor = Scene("visitor");
  Ref<Skeleton> door = Scene("door"), doorSound = Scene("doorSound");
  Ref<Node> movePoint1 = Scene("movePoint1");                        // under the ice
  Ref<Node> icePos1 = Scene("icePos1"), icePos2 = Scene("icePos2");  // where the blocks hang
  bool isDoor = false, isUnderIce = false, isHaveIce = true;

  Ref<People> resident = Scene("resident");
  Ref<Node> wall = Scene("wall");
  Ref<ClipPlayer> mouse = Scene("mouse");
  Ref<Skeleton> mouseSpine = Scene("mouseSpine");
  Ref<Node> peopleRoot = Scene("peopleRoot");  // before the puddle
  Ref<Node> movePoint2 = Scene("movePoint2");  // in it
  bool isWallBroken = false;

  Ref<Skeleton> tv = Scene("TVScreen");
  Ref<ClipPlayer> CurtainAni = Scene("CurtainAni");
  int screenIndex = 0;
  bool isCurtainOpen = false;
};
COMPONENT(Action10).Offers("IceDropFloor", &Action10::IceDropFloor);
