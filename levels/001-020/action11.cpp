#include "levelkit/level.h"

/// Three friends have a rest beside a pile of wood on four legs. Saw through the legs on their side, and it
/// comes down on them; at the others the noise only drives them away.
class Action11 : public ActionModel {
 public:
  STEPS(GetSaw = 1, UseSaw)
  Action11() {
    On(Step::GetSaw, &Action11::TakeSaw);
    On(Step::UseSaw, &Action11::Saw, MayFail);
  }
  void WoodHitPeople(Collider&, Node& person) { person.GetAbove<People>()->Die(); }

 private:
  void TakeSaw() {
    GetItem();
    Raise(EventName::GuideFinished);
  }

  void Saw() {
    if (!Game().IsGuide && (LiesOn(woodLeg1) || LiesOn(woodLeg2))) {
      if (!isCutLeft) Frighten();
      SawOff(false);
    } else if (DropOn({woodLeg3, woodLeg4})) {
      isCutLeft = true;
      people[0]->Play(AnimationType::Startle);
      SawOff(true);
      Raise(EventName::GuideFinished);
    }
  }

  void SawOff(bool isOnTheLeft) {
    isLeft = isOnTheLeft;
    Work("SW", 1.5f);
    After(1, &Action11::CutWood);
  }

  void CutWood() {
    for (const Ref<Node>& leg : isLeft ? std::array{woodLeg3, woodLeg4} : std::array{woodLeg1, woodLeg2})
      leg->SetActive(false);
    for (const Ref<Body>& wood : woodRoot->GetAllBelow<Body>()) {
      wood->Release();
      wood->AddForce({isLeft ? -1500.0f : 1500.0f, -200});
    }
  }

  void Frighten() {
    for (const Ref<People>& person : people) person->MoveOut(pointOut, {this, &Action11::Failed}, "run2", "");
  }

  Ref<Node> woodRoot = Scene("woodRoot");
  Ref<Node> woodLeg1 = Scene("woodLeg1"), woodLeg2 = Scene("woodLeg2");  // away from the people
  Ref<Node> woodLeg3 = Scene("woodLeg3"), woodLeg4 = Scene("woodLeg4");  // on their side
  std::vector<Ref<People>> people = Scene("people");
  Ref<Node> pointOut = Scene("pointOut");
  bool isLeft = false, isCutLeft = false;
};
COMPONENT(Action11).Offers("WoodHitPeople", &Action11::WoodHitPeople);
