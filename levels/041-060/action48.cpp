#include "levelkit/level.h"

/// Four visitors stand on a trap, beside the stone snake that works it. Set the ramps so that the golden egg
/// rolls into its mouth; down either shaft it only strikes one of them, and his neighbour runs.
class Action48 : public ActionModel {
 public:
  STEPS(CutLine = 1, SwichTop, SwichMid, SwichLeft, Light)
  Action48() {
    On(Step::CutLine, &Action48::CutLine);
    On(Step::SwichTop, &Action48::ClickSwichTop, MayFail);
    On(Step::SwichMid, &Action48::ClickSwichMid, MayFail);
    On(Step::SwichLeft, &Action48::ClickSwichLeft, MayFail);
    On(Step::Light, &Action48::OpenSpear);
  }

  bool IsPreHelpFinish(int step) override {
    if (step == Step::SwichTop) return swichState[Top];
    if (step == Step::SwichMid) return swichState[Mid];
    if (step == Step::SwichLeft) return !swichState[Left];
    return ActionModel::IsPreHelpFinish(step);
  }

  void OnHitSnake(Collider&, Node&) {
    egg->node.SetActive(false);
    PlaySound("spring");
    snake->Play("open");
    After(0.5f, &Action48::Shoot);
  }

  void OnLeftDrop(Collider&, Node&) {
    if (!std::exchange(isLeftDrop, true)) Frighten(0, leftOutpos, 0.4f);
  }

  void OnRightDrop(Collider&, Node&) {
    if (!std::exchange(isRightDrop, true)) Frighten(2, rightOutPos, 0.3f);
  }

  /// The outer one of a pair gets away, wherever the egg rolls.
  void OnTriggerEnterEvent(Collider&, Node& who) override {
    const Ref<People> person = who.Get<People>();
    if ((isLeftDrop && person == peoples[0]) || (isRightDrop && person == peoples[3])) return;
    PlaySound("bell");
    person->Die();
  }

 private:
  enum Swich { Top, Mid, Left };

  // -- The course
  void CutLine() {
    Decide();
    PlaySound("rope-cut");
    lineTop->Play("open");
    lineDown->Play("open");
    egg->Release();
  }

  void ClickSwichTop() { Slide(Top, InputType::Left, "aniSwichTop"); }
  void ClickSwichMid() { Slide(Mid, InputType::Right, "aniSwichMid"); }
  void ClickSwichLeft() { Slide(Left, InputType::Right, "aniSwichLeft"); }

  void Slide(Swich swich, InputType opensOn, const std::string& clip) {
    const bool opens = swichState[swich] = !swichState[swich];
    const InputType closesOn = opensOn == InputType::Left ? InputType::Right : InputType::Left;
    m_InputItem->ways = {opens ? closesOn : opensOn};
    Done();
    PlaySound("switch");
    swiches[swich]->Play(clip + (opens ? "Open" : "Close"));
  }

  void OpenSpear() {
    PlaySound("switch");
    light->Play("zhuan");
    After(0.5f, &Action48::GearClose);
  }

  void GearClose() {
    PlaySound("door");
    gearSwitch->Play("open");
    Ease::Turn(gear, -180, 8);
  }

  // -- Its ends
  void Frighten(size_t first, Ref<Node> wayOut, float delay) {
    for (const Ref<People>& person : {peoples[first], peoples[first + 1]}) {
      person->Play(AnimationType::LookUp);
      After(0.3f, [person, wayOut, delay] { person->Flee(wayOut, delay); });
    }
  }

  void Shoot() {
    PlaySound("whoosh");
    array->Play("open");
    // Facing the walls, they fall where they can be seen.
    for (size_t i = 0; i < peoples.size(); ++i) peoples[i]->SetScaleX(i >= 2);
    After(0.6f, [this] {
      for (const Ref<People>& person : peoples) person->Die();
    });
  }

  Ref<Skeleton> lineTop = Scene("lineTop"), lineDown = Scene("lineDown");
  Ref<Body> egg = Scene("egg");
  std::vector<Ref<ClipPlayer>> swiches = Scene("swiches");
  Ref<ClipPlayer> gearSwitch = Scene("gearSwitch");
  Ref<Node> gear = Scene("gear");
  Ref<Skeleton> light = Scene("light"), snake = Scene("snake"), array = Scene("array");
  std::vector<Ref<People>> peoples = Scene("peoples");  // from left to right
  Ref<Node> leftOutpos = Scene("leftOutpos"), rightOutPos = Scene("rightOutPos");
  std::array<bool, 3> swichState{false, false, true};  // whether each is open
  bool isLeftDrop = false, isRightDrop = false;
};
COMPONENT(Action48)
    .Offers("OnHitSnake", &Action48::OnHitSnake)
    .Offers("OnLeftDrop", &Action48::OnLeftDrop)
    .Offers("OnRightDrop", &Action48::OnRightDrop);
