#include "levelkit/level.h"

/// Three woodcutters have lunch beside a rack of logs on four legs. Saw through the legs on their side, and
/// the logs roll over them; at the far legs the noise only drives them away.
class Action11 : public ActionModel {
 public:
  STEPS(GetSaw = 1, UseSaw)
  Action11() {
    On(Step::GetSaw, &Action11::TakeSaw);
    On(Step::UseSaw, &Action11::Saw, MayFail);
  }

 private:
  // -- The saw. The tutorial waits for both steps, and allows only the right legs.

  void TakeSaw() {
    GetItem();
    Raise(EventName::GuideFinished);
  }

  void Saw() {
    if (!Game().IsGuide && (LiesOn(woodLeg1) || LiesOn(woodLeg2))) {
      SawThrough(woodLeg1, woodLeg2, {1500, -200});
      if (!isCutLeft)
        for (const Ref<People>& person : people) person->Flee(pointOut);
    } else if (DropOn({woodLeg3, woodLeg4})) {
      SawThrough(woodLeg3, woodLeg4, {-1500, -200});
      isCutLeft = true;
      people[0]->Play(AnimationType::Startle);
      Raise(EventName::GuideFinished);
    }
  }

  void SawThrough(Ref<Node> leg, Ref<Node> otherLeg, Vec2 push) {
    Work("SW", 1.5f)->Find("Mission_02_muxie")->SetActive(true);  // the sawdust
    After(1, [=, this] { CutWood(leg, otherLeg, push); });
  }

  // -- The logs. Whom they kill, the scene says.

  void CutWood(Ref<Node> leg, Ref<Node> otherLeg, Vec2 push) {
    if (!leg->IsShown()) return;
    leg->SetActive(false);
    otherLeg->SetActive(false);
    Effect::Show("FX/Rubble", leg);
    ReleaseAll(woodRoot, push);
  }

  Ref<Node> woodRoot = Scene("woodRoot");
  Ref<Node> woodLeg1 = Scene("woodLeg1"), woodLeg2 = Scene("woodLeg2");  // away from the people
  Ref<Node> woodLeg3 = Scene("woodLeg3"), woodLeg4 = Scene("woodLeg4");  // on their side
  std::vector<Ref<People>> people = Scene("people");                     // from the rack outwards
  Ref<Node> pointOut = Scene("pointOut");
  bool isCutLeft = false;
};
COMPONENT(Action11);
