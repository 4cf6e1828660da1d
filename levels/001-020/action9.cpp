#include "levelkit/level.h"

/// A billboard hangs over a pier. Tapped, it falls on those who stand under it; who is left runs off, and
/// does not stop where the pier does.
class Action9 : public ActionModel {
 public:
  STEPS(Board = 1, Bucket)
  Action9() {
    On(Step::Board, &Action9::ClickBoard);
    On(Step::Bucket, [this] { bucket->Play("idle2"); });
  }

  /// In the tutorial the first tap on the board ends the lesson, and the next one counts.
  void DoStep(int step) override {
    if (step == int(Step::Board) && Hints().isHelping && Hints().helpStep == step)
      Raise(EventName::GuideFinished);
    if (!Game().IsGuide || Game().IsGuideCanClick) ActionModel::DoStep(step);
  }

  void OnHitPeople(Collider&, Node& who) {
    who.GetAbove<People>()->Die();
    if (std::exchange(isBucketDrop, true)) return;
    bucket->Play("lajitong");
    runner->Play(AnimationType::Startle);
    runner->PlayFace(FaceType::tanhao);
    After(1, &Action9::PeopleMove);
  }

 private:
  void ClickBoard() {
    m_InputItem->touchType = TouchType::None;
    boardSpine->Play("guangaopai_dianji");
    After(0.5f, &Action9::DropBoard);
  }
  void DropBoard() {
    boardSpine->speed = 0;
    boardSpine->node.Get<Body>()->Release();
    for (const Ref<Skeleton>& ball : balls) ball->Play("fly", true);
    addForce->node.Get<Body>()->Release();
    addForce->force = {0, 18};
  }

  // -- The one who is left

  void PeopleMove() {
    runner->InitMove(movePoint1->Position(), 12, "run2", "", {this, &Action9::MoveNextPoint});
  }
  void MoveNextPoint() {
    runner->InitMove(movePoint2->Position(), 12, "run2", "", {this, &Action9::MoveFaild});
  }
  void MoveFaild() {
    runner->Play(AnimationType::Fall);
    runner->node.SetParent(peopleRoot);
    runner->moveRoot->Get<Body>()->Release();
    lightObj->SetActive(false);
    After(0.3f, &Action9::PeopleDie);
  }
  void PeopleDie() {
    runner->ShowBlood();
    runner->Death();
  }

  Ref<Skeleton> boardSpine = Scene("boardSpine"), bucket = Scene("bucket");
  Ref<People> runner = Scene("runner");
  std::vector<Ref<Skeleton>> balls = Scene("balls");
  Ref<AddForce> addForce = Scene("addForce");  // what the balloons hang on
  Ref<Node> movePoint1 = Scene("movePoint1"),
            movePoint2 = Scene("movePoint2");  // the end of the pier, and beyond
  Ref<Node> peopleRoot = Scene("peopleRoot");  // behind the waves
  Ref<Node> lightObj = Scene("lightObj");      // swims there
  bool isBucketDrop = false;
};
COMPONENT(Action9).Offers("OnHitPeople", &Action9::OnHitPeople);
