/*
 * Runs a puzzle whose two halves meet in the fish tank. Cutting the wire and throwing the switch
 * may come in either order; WaterElectric fires once the wire is in the water and the power is on.
 * The shock kills the cook if the leak runs too, and lets a puffer be picked up, cut and laid on
 * the belt, which OnUpdate moves until the dish reaches the couple. Delayed calls drive the
 * sequence, and the flags at the end of the class record how far it has got.
 */
#include "levelkit/level.h"

/// A cut wire hangs into the fish tank of a sushi bar, and its water leaks round the cook's feet. The shock
/// brings up a puffer fish, too, which the belt serves raw to the couple downstairs.
class Action66 : public ActionModel {
 public:
  STEPS(ClickLantern = 1, GetPicture, UsePicture, SlideVase, GetScissor, ClickKeyboard, CloseKeyboard,
        ClickElectricBtn, UseScissor, GetPuffer, UsePuffer, GetRawPuffer, UseRawPuffer, ToreTape, ClickPuffer,
        SlidePwd1 = 50, SlidePwd2, SlidePwd3, SlidePwd4)
  Action66() {
    On(Step::ClickLantern, &Action66::ClickLantern, MayFail);
    On(Step::UsePicture, &Action66::UsePicture, MayFail);
    On(Step::SlideVase, &Action66::SlideVase);
    On(Step::UseScissor, &Action66::UseScissor, MayFail);
    On(Step::ClickElectricBtn, &Action66::ClickElectricBtn);
    On(Step::ToreTape, &Action66::ToreTape);
    On(Step::ClickPuffer, &Action66::ClickPuffer);
    On(Step::GetPuffer, &Action66::GetPuffer);
    On(Step::UsePuffer, &Action66::UsePuffer, MayFail);
    On(Step::UseRawPuffer, &Action66::UseRawPuffer, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    for (size_t puffer = 0; puffer < pufferMoves.size(); ++puffer) Swim(puffer);
    SetFood();
    // Both timers have a period of 4 but start at 0 and 2, so the couple take turns.
    Every(0, 4, [this] { ShowHeart(*peoples[1]); });
    Every(2, 4, [this] { ShowHeart(*peoples[2]); });
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    TickFood();
  }

  // True keeps a hint back while its thing isn't ready yet, since the handlers bring things out by
  // delayed calls. The picture, for one, can be taken only 1.8 s after the tap on its lantern.
  bool HoldsHint(int step) override {
    return (step == Step::GetPicture && !isPictureDown) || (step == Step::ClickElectricBtn && !isDoorOpen) ||
           (step == Step::GetScissor && !scissorRig2D->IsActive()) ||
           (step == Step::GetPuffer && !isAfloat) ||
           (step == Step::GetRawPuffer && !rawPufferSpine->node.IsActive());
  }

  // Whoever knows the code no longer needs the picture, so its three steps are skipped. The hint
  // for the switch stays back until the door has opened, 1.767 s later.
  void PwdRight() {
    Skip({Step::ClickLantern, Step::GetPicture, Step::UsePicture});
    PlaySound("door");
    doorSpine->Play("open");
    keyboardTouch->SetActive(false);
    After(1.767f, [this] {
      SetTouchable(doorSpine, false);
      isDoorOpen = true;
    });
  }

  void TriggerWater(Collider&, Node&) {
    _electricLineInWater = true;
    if (_hadElectric) WaterElectric();
  }

 private:
  // -- The torn menu
  void ClickLantern() {
    const Ref<Skeleton> lantern = m_InputItem->node.Get<Skeleton>();
    // Just one lantern holds the picture, and just while the tip shows. Switching the tip off
    // below makes later taps on it count as ordinary ones, so Done() isn't called twice.
    const bool hidesPicture = lantern == pictureLantern && tip->IsActive();
    if (Hints().isHelping && !hidesPicture) return;
    lantern->Play("open");
    SetTouchable(lantern, false);
    After(1.333f, [lantern] {
      lantern->Play("idle", true);
      SetTouchable(lantern, true);
    });
    if (!hidesPicture) return;
    Done();
    tip->SetActive(false);
    After(0.8f, [this] { picture->SetActive(true); });
    After(1.8f, [this] {
      SetTouchable(picture, true);
      isPictureDown = true;
    });
  }

  void UsePicture() {
    if (DropOn(pictureGo)) pictureGo->SetActive(false);
  }

  // -- The wire
  void SlideVase() {
    vaseSpine->Play("open");
    After(1.333f, [this] { vaseSpine->Play("idle2", true); });
    After(0.8f, [this] {
      scissorRig2D->SetActive(true);
      ReleaseAll(scissorRig2D, {scissorDropForce, 0});
    });
  }

  void UseScissor() {
    if (!DropOn(scissorRect)) return;
    Work("qianzi", 0.667f)->SetPosition(scissorRect->Position());
    After(0.667f, &Action66::UseScissorEnd);
  }

  // The shock doesn't start here but in TriggerWater, when the loose wire gets into the water. The
  // sign goes back to idle1 in case the switch was thrown before the cut.
  void UseScissorEnd() {
    for (const Ref<Node>& link : wire->Links()) link->Get<Body>()->drag = 2;  // so that it comes to rest
    wire->Cut(wire->Links().back());
    _electricLineBroken = true;
    smallElectricSpine->node.SetActive(false);
    signSpine->Play("idle1", true);
  }

  void ClickElectricBtn() {
    PlaySound("switch");
    electricBtnSpine->Play("kai");
    After(0.2f, &Action66::AfterClickElectricBtn);
  }

  // The order of the tests matters. A wire in the water has been cut as well, so asking about the
  // cut first would swallow the shock. A cut wire that isn't in the water yet does nothing now,
  // but _hadElectric lets TriggerWater start the shock later.
  void AfterClickElectricBtn() {
    _hadElectric = true;
    if (_electricLineInWater) return WaterElectric();
    if (_electricLineBroken) return;
    smallElectricSpine->Play("dianhua");
    signSpine->Play("open");
    signSpine->Queue("idle2", true);
  }

  // -- The shock
  void WaterElectric() {
    // Further presses of the switch or touches of the water would come here again, so the exchange
    // lets just the first call through.
    if (std::exchange(_waterElectricOnce, true)) return;
    PlaySound("electric");
    for (const Ref<Skeleton>& sparks : electricSpine) sparks->Play("58_distributionbox", true);
    Stun(fishMoves, "fish_electric", 0);
    Stun(pufferMoves, "puffer_electric", 20);
    After(0.2f, &Action66::HandlePeople0Logic);
    After(0.933f, &Action66::PufferCanGet);
  }

  /// They stop, and then float up to `depth` under the surface.
  void Stun(const std::vector<Ref<Move>>& swimmers, std::string_view clip, float depth) {
    for (const Ref<Move>& fish : swimmers) {
      fish->Stop();
      fish->spine->Play(clip);
      // The x is read when the delay ends, so a fish rises straight up. With the water at y 100,
      // the puffers' depth of 20 takes them to 80, and the depth of 0 takes the fish to 100. The
      // positions are local, so the swimmers and waterTrans must share one local space.
      After(0.933f, [this, fish, depth] {
        Ease::MoveTo(fish->node, Vec2{fish->node.LocalPosition().x, waterTrans->LocalPosition().y - depth},
                     fishFloatSpeed);
      });
    }
  }

  void ToreTape() {
    PlaySound("rope-cut");
    tapeSpine->Play("open");
    After(0.833f, &Action66::SpawnWater);
  }

  void SpawnWater() {
    PlaySound("splash");
    waterGo->node.SetActive(true);
    waterGo->Play("spill");
    waterGo->Queue("run", true);
    After(0.4f, &Action66::HandlePeople0Logic);
  }

  // Called after the leak and after the shock, since either may come first; the later call finds
  // both and kills the cook. A shock without a leak leaves him alone, and a leak without a shock
  // changes only his face.
  void HandlePeople0Logic() {
    if (!waterGo->node.IsActive()) return;
    if (_waterElectricOnce)
      peoples[0]->Die(AnimationType::Death_electr);
    else
      peoples[0]->PlayFace(FaceType::wenhao);
  }

  // -- The puffers
  void Swim(size_t puffer, bool isToEnd = true) {
    // Each arrival calls Swim for the other end, so a puffer goes to and fro until the shock. This
    // test then breaks the chain, also for one that was puffed up at the time.
    if (_waterElectricOnce) return;
    pufferMoves[puffer]->Init((isToEnd ? pufferEnds : pufferStarts)[puffer]->Position(), 3, "puffer_swim",
                              "puffer_swim", {this, [this, puffer, isToEnd] { Swim(puffer, !isToEnd); }});
  }

  void ClickPuffer() {
    const Ref<Move> puffer = m_InputItem->node.Get<Move>();
    puffer->Stop();
    puffer->spine->Play("puffer_puff", false, 1);
    SetTouchable(puffer, false);
    After(1.567f, [this, puffer] {
      if (!puffer) return;  // taken while it was puffed up
      SetTouchable(puffer, true);
      // The puffer must be in pufferMoves, or the index would lie past the end. It heads for its
      // end point again, whichever way it swam before.
      Swim(std::ranges::find(pufferMoves, puffer) - pufferMoves.begin());
    });
  }

  void PufferCanGet() {
    for (const Ref<Move>& puffer : pufferMoves)
      puffer->node.Get<InputItem>()->Become(TouchType::Click, Step::GetPuffer);
    isAfloat = true;
  }

  void GetPuffer() {
    // PufferCanGet makes every puffer a thing to take, but just one may be taken.
    if (std::exchange(_hadPuffer, true)) return;
    // Stops the rise begun in Stun, which may still be moving the puffer.
    Ease::Halt(m_InputItem->node);
    GetItem();
  }

  void UsePuffer() {
    if (!DropOn(cutRect)) return;
    cutSpine->Play("open");
    After(1.833f, [this] {
      rawPufferSpine->node.SetActive(true);
      rawPufferSpine->Play("empty");
    });
  }

  // -- The belt
  void SetFood() {
    // The dishes form a ring: with 6 of them, 5 is followed by 0, and at the default step of 3 s
    // each comes round after 18 s. It must have reached the end by then, or it would jump back to
    // the start.
    foodGos[_curFoodIndex]->SetLocalPosition({});
    foodGos[_curFoodIndex]->SetActive(true);
    _curFoodIndex = (_curFoodIndex + 1) % foodGos.size();
    After(foodMoveStep, &Action66::SetFood);
  }

  void UseRawPuffer() {
    if (DropOn(rawPufferRect)) _rawPufferGo = Place(foodParent, {0, 16});
  }

  /// Carries a dish on, and tells whether it has reached the couple.
  bool Carry(Node& dish) const {
    // At the default speed this is 60 units a second, so 1 unit in a frame of 1/60 s.
    dish.SetLocalPosition(dish.LocalPosition() + Vec3(Vec2{20 * foodMoveSpeed * Time::Delta(), 0}));
    return dish.Position().x > foodEnd->Position().x;
  }

  void TickFood() {
    for (size_t plate = 0; plate < foodGos.size(); ++plate) {
      // Carry moves the dish as well as testing it, so it is called once a frame and just for
      // dishes that are out.
      if (!foodGos[plate]->IsActive() || !Carry(*foodGos[plate])) continue;
      foodGos[plate]->SetActive(false);
      if (_eatRawPuffer) continue;
      // Plates 1 and 4 bring EatSushi1, plates 2 and 5 EatSushi2, and plates 0 and 3 no bite.
      if (plate % 3 != 0) CouplePlays(plate % 3 == 1 ? AnimationType::EatSushi1 : AnimationType::EatSushi2);
      After(1, [this] {
        // Asked again after the second, because the raw puffer may have come meanwhile, and Idle
        // would break off what it started.
        if (!_eatRawPuffer) CouplePlays(AnimationType::Idle);
      });
    }
    if (_eatRawPuffer || !_rawPufferGo || !Carry(*_rawPufferGo)) return;
    UseUp(_rawPufferGo);
    _eatRawPuffer = true;
    CouplePlays(AnimationType::EatSushi3);
    After(1, &Action66::PeoplePoisoning);
  }

  void CouplePlays(AnimationType clip) {
    for (const int guest : {1, 2}) peoples[guest]->Play(clip);
  }

  void ShowHeart(People& guest) const {
    if (!_eatRawPuffer) guest.PlayFace(FaceType::xin);
  }

  void PeoplePoisoning() {
    for (const int guest : {1, 2}) {
      peoples[guest]->PlayFace(FaceType::tanhao);
      peoples[guest]->Die(AnimationType::Death_Eat);
    }
  }

  float foodMoveSpeed = Scene("foodMoveSpeed", 3.0f), foodMoveStep = Scene("foodMoveStep", 3.0f);
  float scissorDropForce = Scene("scissorDropForce", 200.0f), fishFloatSpeed = Scene("fishFloatSpeed", 10.0f);
  std::vector<Ref<People>> peoples = Scene("peoples");  // the cook, and the couple
  Ref<Skeleton> pictureLantern = Scene("pictureLantern");
  Ref<Node> tip = Scene("tip");  // of the picture, while that is in the lantern
  Ref<Node> picture = Scene("picture"), pictureGo = Scene("pictureGo"),
            keyboardTouch = Scene("keyboardTouch");
  Ref<Skeleton> vaseSpine = Scene("vaseSpine"), doorSpine = Scene("doorSpine"),
                signSpine = Scene("signSpine");
  Ref<Node> scissorRig2D = Scene("scissorRig2D"), scissorRect = Scene("scissorRect");
  Ref<Rope> wire = Scene("wire");
  Ref<Skeleton> electricBtnSpine = Scene("electricBtnSpine"),
                smallElectricSpine = Scene("smallElectricSpine");
  std::vector<Ref<Skeleton>> electricSpine = Scene("electricSpine");
  Ref<Skeleton> tapeSpine = Scene("tapeSpine"), waterGo = Scene("waterGo");
  Ref<Node> waterTrans = Scene("waterTrans");
  std::vector<Ref<Move>> fishMoves = Scene("fishMoves"), pufferMoves = Scene("pufferMoves");
  std::vector<Ref<Node>> pufferStarts = Scene("pufferStarts"), pufferEnds = Scene("pufferEnds");
  Ref<Skeleton> cutSpine = Scene("cutSpine"), rawPufferSpine = Scene("rawPufferSpine");
  Ref<Node> cutRect = Scene("cutRect"), rawPufferRect = Scene("rawPufferRect");
  Ref<Node> foodParent = Scene("foodParent"),
            foodEnd = Scene("foodEnd");  // dishes start at the parent's point
  std::vector<Ref<Node>> foodGos = Scene("foodGos");

  Ref<Node> _rawPufferGo;
  size_t _curFoodIndex = 0;
  bool isPictureDown = false, isDoorOpen = false, isAfloat = false, _hadPuffer = false, _eatRawPuffer = false;
  bool _hadElectric = false, _electricLineBroken = false, _electricLineInWater = false,
       _waterElectricOnce = false;
};
COMPONENT(Action66).Offers("PwdRight", &Action66::PwdRight).Offers("TriggerWater", &Action66::TriggerWater);
