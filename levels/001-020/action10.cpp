#include "levelkit/level.h"

/// A flat over a shop for ice. The bell brings the neighbour out under the blocks that hang there; the broken
/// wall sets a mouse free, and whoever lives upstairs runs from it without a look at the floor.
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

  void IceDropFloor(Collider& ice, Node&) {
    for (const Ref<Body>& piece : Shatter(ice)->GetAllBelow<Body>())
      piece->AddForce({static_cast<float>(Random::Int(-3000, 3001)), 0});
  }
  void IceDropPeople(Collider& ice, Node&) {
    Shatter(ice);
    visitor->Die();
  }

 private:
  void ClickTVScreen() {
    screenIndex = screenIndex % 4 + 1;
    tv->Play(Join("TV_", screenIndex));
  }

  // -- The visitor

  void RingBell() {
    if (std::exchange(isDoor, true)) return;
    door->Play("door_clickring");
    doorSound->Play("menling");
    After(0.3f, &Action10::ComeOut);
  }
  void ComeOut() {
    door->Play("door_open");
    visitor->InitMove(movePoint1->Position(), 5, {this, &Action10::LookRound});
  }
  void LookRound() {
    door->Play("door_close");
    visitor->Play(AnimationType::LookUp);
    After(1, &Action10::Wait);
  }
  void Wait() { visitor->Play(AnimationType::Idle, true); }

  void DropIce() {
    if (!std::exchange(isHaveIce, false)) return;
    Fall(icePos1);
    After(0.5f, &Action10::Ice2Down);
    After(2, &Action10::CreateIce);
    if (isDoor) Done();
  }
  void Ice2Down() { Fall(icePos2); }
  static void Fall(const Ref<Node>& place) {
    if (const Ref<Body> ice = place->GetBelow<Body>()) ice->Release();
  }
  void CreateIce() {
    isHaveIce = true;
    Build("Action/Action010/Ice1", icePos1)->Get<ClipPlayer>()->Play("aniIce");
    Build("Action/Action010/Ice2", icePos2)->Get<ClipPlayer>()->Play("aniIce");
  }
  /// Leaves only the splinters of a block, and returns them.
  Ref<Node> Shatter(Collider& ice) {
    const Ref<Node> pieces = ice.node.Find("IcePart");
    if (!pieces) return Node::Create("nothing", node);  // it has broken already
    pieces->SetParent(icePos1->Parent());
    pieces->SetActive(true);
    ice.node.Destroy();
    return pieces;
  }

  // -- The resident

  void ClickWall() {
    if (Game().IsGuide) Raise(EventName::FindGuide);
    if (std::exchange(isWallBroken, true)) return;
    for (const Ref<Body>& brick : wall->GetAllBelow<Body>()) {
      brick->Release();
      brick->AddForce(
          {static_cast<float>(Random::Int(-500, 500)), static_cast<float>(Random::Int(-200, 200))});
    }
    After(0.5f, &Action10::MouseMove);
  }
  void MouseMove() {
    mouse->Play("aniMouse");
    mouseSpine->Play("Ratrun", true);
    After(0.3333f, &Action10::MouseJump);
  }
  void MouseJump() {
    mouseSpine->Play("Ratjump");
    After(0.833333f, &Action10::MouseFloor);
  }
  void MouseFloor() {
    mouseSpine->Play("Ratidol");
    Startle();
    After(1, &Action10::RunAway);
  }
  void RunAway() { resident->InitMove(peopleRoot->Position(), 8, "run2", "", {this, &Action10::RunOn}); }
  void RunOn() {
    resident->node.SetParent(peopleRoot);
    resident->InitMove(movePoint2->Position(), 8, "run2", "", {this, &Action10::StepIntoPuddle});
  }
  void StepIntoPuddle() { resident->Die(AnimationType::Death_electr); }

  void CurtainDrag() {
    if (isWallBroken || std::exchange(isCurtainOpen, true)) return;
    CurtainAni->Play("anicurtainOpen");
    Startle();
    After(1.5f, &Action10::CloseCurtain);
  }
  void CloseCurtain() {
    isCurtainOpen = false;
    if (!isWallBroken) resident->Play(AnimationType::Idle, true);
    CurtainAni->Play("anicurtainClose");
  }
  void Startle() {
    resident->Play(AnimationType::Startle);
    resident->PlayFace(FaceType::tanhao);
  }

  Ref<Skeleton> tv = Scene("TVScreen");
  Ref<Skeleton> door = Scene("door"), doorSound = Scene("doorSound");
  Ref<Node> icePos1 = Scene("icePos1"), icePos2 = Scene("icePos2");  // where the blocks hang
  Ref<Node> wall = Scene("wall");
  Ref<ClipPlayer> mouse = Scene("mouse");
  Ref<Skeleton> mouseSpine = Scene("mouseSpine");
  Ref<People> resident = Scene("resident"), visitor = Scene("visitor");
  Ref<ClipPlayer> CurtainAni = Scene("CurtainAni");
  Ref<Node> peopleRoot = Scene("peopleRoot");  // the first goal of the resident
  Ref<Node> movePoint1 = Scene("movePoint1");  // under the ice
  Ref<Node> movePoint2 = Scene("movePoint2");  // in the puddle
  bool isCurtainOpen = false, isDoor = false, isHaveIce = true, isWallBroken = false;
  int screenIndex = 0;
};
COMPONENT(Action10)
    .Offers("IceDropFloor", &Action10::IceDropFloor)
    .Offers("IceDropPeople", &Action10::IceDropPeople);
