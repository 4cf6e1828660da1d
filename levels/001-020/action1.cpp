#include "levelkit/level.h"

/// Six guests bathe through a thunderstorm, trusting the lightning rod. Cut it down, and the lightning takes
/// the tower and its shower; lay it between the tower and the pipe of the pool, and it takes the pool, too.
class Action1 : public ActionModel {
 public:
  STEPS(GetKnife, UseKnife, GetSpire, UseSpire, Flower, Board, AirConditioner)
  Action1() {
    On(Step::UseKnife, &Action1::CutSpire, MayFail);
    On(Step::GetSpire, &Action1::TakeSpire, MayFail);
    On(Step::UseSpire, &Action1::FixSpire, MayFail);
    On(Step::Flower, &Action1::DropFlower);
  }
  void Init() override {
    ActionModel::Init();
    Every(0.1f, 3, &Action1::ShowElectRepeat);
  }
  bool HoldsHint(int step) override { return step == Step::GetSpire && !isSpireFail; }

 private:
  // -- The rod
  void CutSpire() {
    if (!DropOn(spire)) return;
    Work("animation", 0.5f);
    After(0.5f, &Action1::KnifeEnd);
  }

  void KnifeEnd() {
    isSpireFail = true;
    PlaySound("rope-cut");
    lashing->SetActive(false);
    ReleaseAll(spire);
    spire->Get<Body>()->AddTorque(1000);
    elect_BiLeiZhen->node.SetActive(false);
    elect_XinHaoTa->node.SetActive(true);
  }

  void TakeSpire() {
    if (!isSpireFail) return;
    Done();
    GetItem();
  }

  void FixSpire() {
    if (!DropOn(spireEvent)) return;
    Place(spireEvent);
    PlaySound("unlock");
    isSpireFix = true;
  }

  // -- The lightning
  void ShowElectRepeat() {
    if (!isSpireFail) return Flash(elect_BiLeiZhen, "01_dian_zuo_1");
    Flash(elect_XinHaoTa, "01_dian_you2_1");
    After(0.6f, &Action1::GuanDao2);
    if (isSpireFix) After(0.6f, &Action1::Spire);
  }

  void GuanDao2() {
    elect_GuanDao2->node.SetActive(true);
    Flash(elect_GuanDao2, "01_dian_you_1");
    After(0.8f, [this] { Electrocute(peoples[0]); });
  }

  void Spire() {
    Flash(elect_BiLeiZhenFit, "01_dian_you2_2");
    After(0.5f, &Action1::GuanDao1);
  }

  void GuanDao1() {
    Flash(elect_GuanDao, "01_dian_you2_3");
    After(1.1f, &Action1::Water);
  }

  void Water() {
    Flash(elect_Water, "01_shui");
    for (const Ref<People>& wader : peoples | std::views::drop(1)) Electrocute(wader);
  }

  static void Flash(Ref<Skeleton> current, std::string_view clip) {
    Gutil::ClearSpineLerp(current);
    current->Play(clip);
  }

  static void Electrocute(Ref<People> person) {
    if (!person->isDeath) PlaySound("electric");
    person->Die(AnimationType::Death_electr);
  }

  // -- The flower pot
  void DropFlower() {
    flowerSpine->Play("motion");
    After(0.2f, &Action1::Down);
  }

  void Down() {
    PlaySound("glass");
    peoples[1]->Flee(targentPos2, 1.5f, 5, {});
    peoples[2]->Flee(targentPos3, 1.5f, 5, {});
  }

  Ref<Node> spire = Scene("spire"), lashing = Scene("lashing");
  Ref<Node> spireEvent = Scene("spireEvent");  // the gap between the tower and the pipe of the pool
  Ref<Skeleton> flowerSpine = Scene("flowerSpine");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the first showers, the others wade
  Ref<Node> targentPos2 = Scene("targentPos2"), targentPos3 = Scene("targentPos3");
  Ref<Skeleton> elect_BiLeiZhen = Scene("elect_BiLeiZhen");        // in the standing rod
  Ref<Skeleton> elect_XinHaoTa = Scene("elect_XinHaoTa");          // in the tower
  Ref<Skeleton> elect_GuanDao2 = Scene("elect_GuanDao2");          // in the shower
  Ref<Skeleton> elect_BiLeiZhenFit = Scene("elect_BiLeiZhenFit");  // in the rod that closes the gap
  Ref<Skeleton> elect_GuanDao = Scene("elect_GuanDao");            // in the pipe of the pool
  Ref<Skeleton> elect_Water = Scene("elect_Water");
  bool isSpireFail = false, isSpireFix = false;  // the rod has fallen; it lies in the gap
};
COMPONENT(Action1);

/// Shows on its own skeleton the very pose of another one.
class Action1_Reflection : public Component {
 public:
  void EveryFrame() override {
    const Ref<ClipEntry> shown = of->Current();
    node.Get<Skeleton>()->HoldAt(shown->clip, shown->ShownTime());
  }

 private:
  Ref<Skeleton> of = Scene("of");
};
COMPONENT(Action1_Reflection);
