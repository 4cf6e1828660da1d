#include "levelkit/level.h"

/// A landing on the moon is being filmed. With the nail out of the switch, the trolley carries the
/// astronaut's rope into the wind machine; he drops on a bed, which throws him at the director.
class Action28 : public ActionModel {
 public:
  STEPS(GetPliers = 1, UsePliers, ScrollSwitch, CutAnchor)
  Action28() {
    On(Step::UsePliers, &Action28::UsePliers, MayFail);
    On(Step::CutAnchor, &Action28::Twitch);
  }

  int HelpIndex() override { return isDrop ? 0 : 28003; }
  bool HoldsHint(int step) override { return step == Step::ScrollSwitch && (!_canMoveRight || _scrolling); }
  bool IsPreHelpFinish(int step) override {
    return step == Step::ScrollSwitch ? _curSliderPos == lastStop : ActionModel::IsPreHelpFinish(step);
  }

  /// The knob does not follow the finger: it goes from stop to stop.
  void Drag() override {
    if (!m_InputItem || m_InputItem->stepIndex != Step::ScrollSwitch) return ActionModel::Drag();
    if (_scrolling || (Hints().isHelping && !IsHinted(Step::ScrollSwitch))) return;
    const float way = Input().screenPos.x - Input().beginPos.x;
    if (way != 0) SlideTo(way < 0 ? 1 : _canMoveRight ? lastStop : 2);
  }

  void TriggerBed(Collider&, Node&) { bed->Play("start"); }
  void ColliderBed(Collider&, Node&) {
    if (!astronaut->isDeath) After(0.1f, &Action28::PeopleJump);
  }
  void ColliderPeople(Collider&, Node&) {
    if (astronaut->isDeath) return;
    Effect::Show("FX/Rubble", astronaut->moveRoot, 0.6f);
    director->Die();
    astronaut->Die();
  }
  void ColliderFloor(Collider&, Node&) {
    if (astronaut->isDeath) return;
    PlaySound("crash");
    astronaut->Die();
    director->Flee(exit, 1, 12);
  }

 protected:
  virtual void ReachLastStop() {
    if (isDrop) return;
    rope->Cut(rope->LinkAt(cutLine));
    Drop();
  }
  void Drop() {
    if (std::exchange(isDrop, true)) return;
    // His flight counts from the middle of the scene, wherever the trolley lets him go.
    const Vec3 place = astronaut->moveRoot->Position();
    astronaut->node.SetParent(peopleParent);
    astronaut->node.SetLocalPosition({});
    astronaut->moveRoot->SetPosition(place);
    astronaut->PlayFace(FaceType::tanhao);
    astronaut->Play(AnimationType::Hang_on, true);
    astronaut->Fall();
  }

  Ref<Rope> rope = Scene("rope");
  bool isDrop = false;

 private:
  static constexpr int lastStop = 3;

  // -- The switch

  void UsePliers() {
    if (!DropOn(nailRect->node)) return;
    Work("animation", 1.667f)->SetPosition(nailRect->node.ToWorld({-60, 60}));
    nailRect->Play("animation");
    After(1.667f, [this] { _canMoveRight = true; });
  }
  void SlideTo(int stop) {
    if (stop == _curSliderPos) return;
    _scrolling = true;
    PlaySound("switch");
    Ease::MoveTo(anchorTrans, anchorScrollPoints[stop - 1], scrollSmoothing);
    Ease::MoveTo(switchTrans, switchScrollPoints[stop - 1], scrollSmoothing,
                 {this, [this, stop] { Arrive(stop); }});
  }
  void Arrive(int stop) {
    _scrolling = false;
    _curSliderPos = stop;
    if (stop == lastStop) ReachLastStop();
  }

  // -- The astronaut

  void Twitch() {
    if (!isDrop) anchorTrans->Get<ClipPlayer>()->Play("lineJump");
  }
  void PeopleJump() {
    if (astronaut->isDeath) return;
    PlaySound("spring");
    astronaut->Land();
    astronaut->Play(AnimationType::Flying);
    astronaut->AniPlay("flight");
  }

  Ref<Node> switchTrans = Scene("switchTrans"), anchorTrans = Scene("anchorTrans");
  std::vector<Ref<Node>> switchScrollPoints = Scene("switchScrollPoints");
  std::vector<Ref<Node>> anchorScrollPoints = Scene("anchorScrollPoints");
  float scrollSmoothing = Scene("scrollSmoothing", 10.0f);
  Ref<Skeleton> nailRect = Scene("nailRect");
  int _curSliderPos = 1;
  bool _scrolling = false, _canMoveRight = false;

  Ref<People> astronaut = Scene("astronaut"), director = Scene("director");
  Ref<Node> cutLine = Scene("cutLine");  // the blades
  Ref<Node> peopleParent = Scene("peopleParent"), exit = Scene("exit");
  Ref<Skeleton> bed = Scene("bed");
};
COMPONENT(Action28)
    .Offers("TriggerBed", &Action28::TriggerBed)
    .Offers("ColliderBed", &Action28::ColliderBed)
    .Offers("ColliderPeople", &Action28::ColliderPeople)
    .Offers("ColliderFloor", &Action28::ColliderFloor);

/// The same studio, in which a finger cuts the rope. Only the last stop lies over the bed.
class Action28_TestB : public Action28 {
 public:
  Action28_TestB() { On(Step::CutAnchor, &Action28_TestB::CutAnchor); }
  int HelpIndex() override { return isDrop ? 0 : 28004; }

 private:
  void ReachLastStop() override {}
  void CutAnchor() {
    const std::vector<Ref<Node>>& links = rope->Links();
    for (auto link = std::ranges::find(links, CutLineObj); link != links.end(); ++link)
      (*link)->SetActive(false);
    rope->Release();
    PlaySound("rope-cut");
    Drop();
  }
};
COMPONENT(Action28_TestB);
