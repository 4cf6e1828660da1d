#include "levelkit/level.h"

/// A bare cable hangs over a pool, and only its alternator is broken. Mend that, cut the cable loose, and let
/// the hydrant wash in the dancer who would not get wet.
class Action3 : public ActionModel {
 public:
  STEPS(CoconutDrop_L, GetSpner, DragSpner, Water, CutLine, GetCut, UseCut)
  Action3() {
    On(Step::CoconutDrop_L, &Action3::StepCoconut, MayFail);
    On(Step::DragSpner, &Action3::FixAlternator, MayFail);
    On(Step::Water, &Action3::ShootWater, MayFail);
    On(Step::CutLine, [this] { CutLine(CutLineObj); });
    On(Step::UseCut, &Action3::UseCutter, MayFail);
  }

  void OnUpdate() override {
    if (isBreak) Shoot(particleShootHigh);
    if (!isDrop || !isAlternatorFixed) return;
    for (const Ref<People>& person : peoples) {
      const Vec3 at = person->node.LocalPosition();
      if (!person->isDeath) person->node.SetLocalPosition({at.x, std::lerp(at.y, 55.0f, Time::Delta() * 5)});
    }
  }

  /// The dancer hears only of the pool, the swimmers only of coconuts.
  void OnTriggerEnterEvent(Collider& other, Node& who) override {
    const Ref<People> person = who.Get<People>();
    if (person == peoples[0]) return PeopleInWater();
    other.node.Destroy();
    Effect::Show("FX/Splash", other.node, 0.5f);
    person->Play(AnimationType::LookUp);
    After(0.8f, [this] { peoples[3]->Play(AnimationType::Swim); });
  }

  void DropInWater(Collider&, Node&) {
    if (std::exchange(isDrop, true)) return;
    Effect::Show("FX/Splash", eleSpine, 0.7f);
    SetCableDrag(6);
    if (isPowerOn) PeopleDeath();
  }

 private:
  // -- The palm and the alternator
  void StepCoconut() {
    coconutSpine->Play("shake");
    coconutSpine->Queue("animation");
    if (++clickCoconutCount == dropItemIndex) {
      Done();
      spnerInPalm->SetActive(false);
      spner->SetActive(true);
      ReleaseAll(spner);
    } else if (clickCoconutCount % 2 == 0) {
      Build(pathCoconut, coconutDropPos)->SetLocalPosition({float(Random::Int(-5, 5)), 0});
    }
  }

  void FixAlternator() {
    if (!DropOn(alternatorSpine->node)) return;
    isAlternatorFixed = true;
    alternatorSpine->Play("light");
    After(1.7f, &Action3::AlternatorLight);
  }

  void AlternatorLight() {
    isPowerOn = true;
    PlaySound("switch");
    alternatorSpine->Play("idle_2", true);
    Light(lightReds, "Texture/mission_03/plon");
    Light(lightGreens, "Texture/mission_03/grnon");
    if (isDrop) PeopleDeath();
    ShowCurrent();
  }

  static void Light(const std::vector<Ref<Image>>& lamps, const std::string& picture) {
    for (const Ref<Image>& lamp : lamps) {
      lamp->SetSprite(LoadSprite(picture));
      lamp->SetNativeSize();
    }
  }

  // -- The cable
  void UseCutter() {
    if (!DropOn(lineCutRect, !isCutLine)) return;
    const Ref<Node> link = rope->LinkAt(Work("qianzi", 0.7f));
    Done(Step::CutLine);
    After(0.7f, [this, link] { CutLine(link); });
  }

  void CutLine(Ref<Node> link) {
    rope->Cut(link);
    if (std::exchange(isCutLine, true)) return;
    lineRoot->Release();
    SetCableDrag(0.3f);
    for (const Ref<People>& swimmer : Swimmers()) swimmer->PlayFace(FaceType::wenhao);
    ShowCurrent();
  }

  void SetCableDrag(float drag) {
    cableEnd->drag = drag;
    for (const Ref<Body>& link : lineRoot->node.GetAllBelow<Body>()) {
      link->drag = drag;
      link->spinDrag = 0.1f;
    }
  }

  void ShowCurrent() {
    ele->SetActive(isPowerOn && !isCutLine);
    eleSpine->SetActive(isPowerOn && isCutLine);
  }

  // -- The hydrant
  void ShootWater() {
    if (isBreak) return;
    Shoot(particleShoots);
    if (m_InputItem->pressTimer <= 2.5f) return;
    isBreak = true;
    PlaySound("steam");
    ReleaseAll(whydrTop, {-100, 1000});
    peoples[0]->Startle();
    peoples[0]->Fall();
  }

  static void Shoot(const std::vector<Ref<ParticleGenerator>>& jets) {
    for (const Ref<ParticleGenerator>& jet : jets) jet->Shoot();
  }

  // -- The pool
  void PeopleInWater() {
    if (std::exchange(isPeople1InWater, true)) return;
    Done(Step::Water);
    Effect::Show("FX/Splash", peoples[0]->moveRoot);
    // She sinks straight down, whatever the jet does to her head.
    const Ref<Body> body = peoples[0]->moveRoot->Get<Body>();
    body->velocity.x = 0;
    body->mass = 100;
    body->drag = 5;
    peoples[0]->SetScaleX(false);  // the dead lie down backwards, and there is the wall
    After(1, [this] { peoples[0]->Land(); });
    if (isPowerOn && isDrop) return Electrocute(peoples[0]);
    peoples[0]->IdleType = AnimationType::Idle_water;
    peoples[0]->Play(AnimationType::Idle_water, true);
    peoples[0]->PlayFace(FaceType::tanhao);
    for (const Ref<People>& swimmer : Swimmers()) swimmer->PlayFace(FaceType::shengqi);
  }

  void PeopleDeath() {
    waterSpine->Play("swimming_electricity", true);
    waterEle->node.SetActive(true);
    waterEle->Play("03_swimming_electricity_l");
    if (isPeople1InWater) Electrocute(peoples[0]);
    for (const Ref<People>& swimmer : Swimmers()) Electrocute(swimmer);
  }

  static void Electrocute(Ref<People> person) {
    if (!person->isDeath) PlaySound("electric");
    person->Die(AnimationType::Death_electr);
  }

  std::span<const Ref<People>> Swimmers() const { return std::span(peoples).subspan(1); }

  Ref<Skeleton> coconutSpine = Scene("coconutSpine");
  Ref<Node> coconutDropPos = Scene("coconutDropPos");
  std::string pathCoconut = Scene("pathCoconut");
  int dropItemIndex = Scene("dropItemIndex");  // the tap on the palm that drops the spanner
  Ref<Node> spner = Scene("spner"), spnerInPalm = Scene("spnerInPalm");
  Ref<Skeleton> alternatorSpine = Scene("alternatorSpine");
  std::vector<Ref<Image>> lightReds = Scene("lightReds"), lightGreens = Scene("lightGreens");
  Ref<Rope> lineRoot = Scene("lineRoot"), rope = Scene("rope");  // the cable, and what holds it up
  Ref<Body> cableEnd = Scene("cableEnd");
  Ref<Node> lineCutRect = Scene("lineCutRect");
  Ref<Node> ele = Scene("ele"), eleSpine = Scene("eleSpine");  // sparks of the hanging cable, and the fallen
  Ref<Node> whydrTop = Scene("whydrTop");
  std::vector<Ref<ParticleGenerator>> particleShoots = Scene("particleShoots");
  std::vector<Ref<ParticleGenerator>> particleShootHigh = Scene("particleShootHigh");
  Ref<Skeleton> waterSpine = Scene("waterSpine"), waterEle = Scene("waterEle");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the dancer at the edge, then the swimmers
  int clickCoconutCount = 0;
  bool isAlternatorFixed = false, isCutLine = false, isPeople1InWater = false;
  bool isPowerOn = false;  // the alternator has started
  bool isDrop = false;     // the cable lies in the water
  bool isBreak = false;    // the hydrant has lost its top
};
COMPONENT(Action3).Offers("DropInWater", &Action3::DropInWater);
