#include "levelkit/level.h"

/// A billboard hangs over the queue for ice cream, and falls on it when it is tapped. The crash throws a
/// banana peel out of the bin, and the bather who runs away finds it.
class Action9 : public ActionModel {
 public:
  STEPS(Board = 1, Bucket)
  Action9() { On(Step::Board, &Action9::ClickBoard); }

  /// In the tutorial the first tap on the board ends the lesson, and the next one counts.
  void DoStep(int step) override {
    if (step == Step::Board && IsHinted(Step::Board)) Raise(EventName::GuideFinished);
    if (!Game().IsGuide || Game().IsGuideCanClick) ActionModel::DoStep(step);
  }

  /// The board has struck somebody.
  void OnTriggerEnterEvent(Collider&, Node& who) override {
    who.Get<People>()->Die();
    if (!std::exchange(isBucketDrop, true)) BucketDrop();
  }

 private:
  // -- The board

  void ClickBoard() {
    boardSpine->Play("guangaopai_dianji");
    After(0.5f, &Action9::DropBoard);
  }
  void DropBoard() {
    boardSpine->speed = 0;
    ReleaseAll(boardSpine->node);
    PlaySound("whoosh");
    for (const Ref<Skeleton>& ball : balls) ball->Play("fly", true);
    ReleaseAll(addForce->node);
    addForce->force = {0, 18};
  }

  // -- The one who is left

  void BucketDrop() {
    PlaySound("crash");
    bucket->Play("lajitong");
    peel->SetActive(true);
    runner->Flee(movePoint1, 1, 12, {this, &Action9::MoveNextPoint});
  }
  void MoveNextPoint() { runner->Flee(movePoint2, 0, 12, {this, &Action9::Slip}); }
  void Slip() {
    runner->Play(AnimationType::Fall);
    runner->node.SetParent(peopleRoot);
    peel->SetActive(false);
    After(0.3f, &Action9::PeopleDie);
  }
  void PeopleDie() {
    runner->ShowBlood();
    runner->Death();
  }

  Ref<Skeleton> boardSpine = Scene("boardSpine"), bucket = Scene("bucket");
  std::vector<Ref<Skeleton>> balls = Scene("ball");
  Ref<AddForce> addForce = Scene("addForce");  // what carries the balloons
  Ref<People> runner = Scene("runner");
  Ref<Node> movePoint1 = Scene("movePoint1");  // the foot of the stairs
  Ref<Node> movePoint2 = Scene("movePoint2");  // where the peel lands
  Ref<Node> peopleRoot = Scene("peopleRoot");  // in front of the beach
  Ref<Node> peel = Scene("lightObj");          // flies out of the bin when it is shown
  bool isBucketDrop = false;
};
COMPONENT(Action9);
