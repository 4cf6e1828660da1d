#include "levelkit/level.h"

/// A spring throws its inventor against the ceiling, and the musicians above run for the door that is not
/// sealed. If the seal has been moved, that is the one beyond the rotten floor.
class Action31 : public ActionModel {
 public:
  STEPS(GetWrench = 1, DragSeal, UseWrench)
  Action31() {
    On(Step::DragSeal, &Action31::DragSeal, MayFail);
    On(Step::UseWrench, &Action31::UseWrench, MayFail);
  }

  void ColliderCeil(Collider&, Node&) {
    if (inventor->isDeath) return;
    Shake(5);
    Effect::Show("FX/Rubble", inventor->moveRoot->ToWorld({0, 200}), 0.7f);
    for (const Ref<People>& runner : runners) {
      runner->IdleType = AnimationType::Idle;
      runner->Startle();
    }
    After(1, &Action31::PlayerLeave);
  }
  void ColliderFloor(Collider& body, Node&) {
    const Ref<People> fallen = body.node.GetAbove<People>();
    fallen->Die();
    // Nobody is to land softly on him.
    fallen->Land();
    body.SetEnabled(false);
  }
  void PieceColliderFloor(Collider& piece, Node&) {
    piece.node.Get<Body>()->Hold();
    piece.SetEnabled(false);
  }

  void TriggerLeftDoor(Collider& runner, Node&) {
    Ease::FadeTo(runner.node.GetAbove<People>()->moveRoot, 0, 3);  // into the dark of the stairs
    if (std::exchange(_triggerLeftDoor, true)) return;
    leftDoorSpine->Play("open");
    if (!_sealDragging) sealRect->DestroyChildren();
    PlaySound("door");
    After(1, &Action31::Failed);
  }
  /// A seal that was put up after they had set off does not stop them.
  void TriggerSeal(Collider&, Node&) {
    if (!_sealDragging || std::exchange(isSealBroken, true)) return;
    sealSpine->Play("open");
    PlaySound("rope-cut");
  }
  void TriggerRightDoor(Collider&, Node&) {
    if (std::exchange(_triggerRightDoor, true)) return;
    PlaySound("crash");
    ReleaseAll(floorPieceRigs, {-400, 0}, {400, 200});
    ceilGo->SetActive(false);
    for (const Ref<People>& runner : runners) {
      runner->SetScaleX(false);  // away from the door, so that nobody comes to lie on the inventor
      runner->Startle();
      runner->Fall();
    }
  }

 private:
  void DragSeal() {
    if (!DropOn(sealRect, !_triggerLeftDoor)) return;
    sealRect->DestroyChildren();  // its dashed outline
    Place(sealRect)->SetLocalRotation(-15);
    PlaySound("tap");
    _sealDragging = true;
  }

  void UseWrench() {
    if (!DropOn(nailRect)) return;
    Decide();  // a hint to move the seal would come too late
    Work("animation", 1)->SetPosition(nailRect->Position());
    frameSpine->Play("animation");
    After(1, &Action31::PeopleFly);
  }
  void PeopleFly() {
    PlaySound("spring");
    inventor->PlayFace(FaceType::tanhao);
    inventor->Play(AnimationType::Hang_on, true);
    inventor->Fall(Vec2{-1, 2} * flyForce);
  }
  void PlayerLeave() {
    const Vec3 goal = movePoints[_sealDragging ? 1 : 0]->Position();
    runners[0]->InitMove(goal, 16, "run2", "");
    runners[1]->InitMove(goal, 10, "run2", "");
  }

  Ref<People> inventor = Scene("inventor");
  Ref<Node> nailRect = Scene("nailRect");
  Ref<Skeleton> frameSpine = Scene("frameSpine");
  float flyForce = Scene("flyForce", 15000.0f);

  std::vector<Ref<People>> runners = Scene("runners");
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // at the left door, and at the right
  Ref<Node> sealRect = Scene("sealRect"), floorPieceRigs = Scene("floorPieceRigs"), ceilGo = Scene("ceilGo");
  Ref<Skeleton> sealSpine = Scene("sealSpine"), leftDoorSpine = Scene("leftDoorSpine");
  bool _sealDragging = false, isSealBroken = false, _triggerLeftDoor = false, _triggerRightDoor = false;
};
COMPONENT(Action31)
    .Offers("ColliderCeil", &Action31::ColliderCeil)
    .Offers("ColliderFloor", &Action31::ColliderFloor)
    .Offers("PieceColliderFloor", &Action31::PieceColliderFloor)
    .Offers("TriggerLeftDoor", &Action31::TriggerLeftDoor)
    .Offers("TriggerSeal", &Action31::TriggerSeal)
    .Offers("TriggerRightDoor", &Action31::TriggerRightDoor);
