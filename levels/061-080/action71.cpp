/*
 * Stages a boxing match in a television studio, where the order of the player's moves decides what
 * runs. Recolouring the hair on the screen takes the champion from SceenHariEnd through Climb to
 * EnterRing, and PeopleBattle starts the bout once he is in the ring and both corners wear gloves.
 * The screen can also be struck with the hammer or overloaded by swapping wire ends;
 * isScreenFrozen picks its clips and chooses between the two outcomes of a blow. Many steps hand
 * over by delayed calls, so pending ones are tested or cancelled where two actions may overlap.
 */
#include "levelkit/level.h"

/// The champion would rather admire himself on television than box, until his hair turns pink there. Once the
/// fight is on, crossed wires end the commentary, and a blow on the frozen set brings down the lights.
class Action71 : public ActionModel {
 public:
  STEPS(SandBag = 1, GetGlovesBlue, UseGlovesBlue, GetGlovesRed, UseGlovesRed, Cub, GetPen, UsePen,
        GetFreezing, UseFreezing, GetHummer, UseHummer, Box, BoxHide, BoxDragUpL, BoxDragUpR, BoxDragDownL,
        BoxDragDownR, Gun, knife, penguin, Handcuffs, atomizingBox)
  Action71() {
    // The four wire ends share one handler, which learns from m_InputItem which nail was dragged.
    for (const Step step : {Step::BoxDragUpL, Step::BoxDragUpR, Step::BoxDragDownL, Step::BoxDragDownR})
      On(step, &Action71::BoxTypeChange, MayFail);
    On(Step::SandBag, &Action71::DragSandBag);
    On(
        Step::UseGlovesBlue, [this] { FitGloves(blue, red); }, MayFail);
    On(
        Step::UseGlovesRed, [this] { FitGloves(red, blue); }, MayFail);
    On(Step::Cub, [] { PlaySound("door"); });
    On(Step::UsePen, &Action71::UsePen, MayFail);
    On(Step::UseFreezing, &Action71::UseFreezing, MayFail);
    On(Step::UseHummer, &Action71::UseHummer, MayFail);
    On(Step::Box, [this] { SetBoxOpen(true); });
    On(Step::BoxHide, [this] { SetBoxOpen(false); });
    On(Step::atomizingBox, &Action71::ClickAtomizingBoxEvent);
  }

  void Init() override {
    ActionModel::Init();
    // UsePen feeds the strokes to screenHair one point at a time; this callback, not a single
    // stroke, completes the step.
    screenHair->eraserEndEvent = {this, &Action71::SceenHariEnd};
  }

  /// What a hint refuses shuts the wall box, unless the hint is for the wires in it.
  void DoStep(int step) override {
    if (Hints().isHelping && step != Hints().helpStep && !IsHinted(Step::BoxDragDownL)) SetBoxOpen(false);
    ActionModel::DoStep(step);
  }

  bool IsPreHelpFinish(int step) override {
    // The box can be shut again, so having been opened once is not enough: it must stand open now.
    return step == Step::Box ? isBoxOpen : ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    // A blow or an overload may be about to lose the level.
    if (hummerObj || IsPending(&Action71::ScreenBomb) || IsPending(&Action71::PeopleUpMoveOut)) return true;
    // FitGloves turns gloves down while the champion is on his way, so a hint for them has to
    // wait.
    if (step == Step::UseGlovesBlue || step == Step::UseGlovesRed) return isPeopleMoving;
    // The spray box can be touched as soon as the champion attacks, but its hint waits until the
    // hostess has arrived.
    return step == Step::atomizingBox && !isHostessAtDesk;
  }
  int HelpIndex() override { return 71015; }  // the hammer, which may be needed twice

  void OnUpdate() override {
    // Worked out anew at each update from where the nails are, so the wires follow both a drag and
    // a swap. Blue joins the left pair, yellow the right.
    Stretch(lineBlue, nails[0], nails[2]);
    Stretch(lineYellow, nails[1], nails[3]);
  }

 private:
  struct Corner {
    int boxer;
    Ref<Node> rect, gloves;
    // Whether the worn gloves are shown is itself the record, with no separate flag to keep in
    // step.
    bool IsGloved() const { return gloves->IsActive(); }
  };

  // -- The gloves
  void DragSandBag() {
    PlaySound("rope-cut");
    sandBag->Play("open");
    // Shown at the first pull alone; otherwise a later pull would bring back gloves that had
    // already been taken.
    if (!std::exchange(isBagOpen, true)) GlovesBlue->SetActive(true);
  }

  void FitGloves(const Corner& own, const Corner& other) {
    // Gloves put on now would start the standing clip in the middle of the champion's walk.
    if (isPeopleMoving) return;
    // At the wrong corner the boxer there makes a face, and DropOn below then turns the gloves
    // down.
    if (!LiesOn(own.rect) && LiesOn(other.rect)) peoples[other.boxer]->PlayFace(FaceType::wenhao);
    if (!DropOn(own.rect)) return;
    own.gloves->SetActive(true);
    peoples[own.boxer]->PlayStop();
    peoples[own.boxer]->Play(AnimationType::Idle2, true);
    PeopleBattle();
  }

  // -- The way into the ring
  void UsePen() {
    if (!isHairColorChanged && LiesOn(screenHairRect))
      screenHair->CheckPointLerp(Canvas::ScreenToWorld(Input().screenPos));
  }

  void SceenHariEnd() {
    Done(Step::UsePen);
    isHairColorChanged = isPeopleMoving = true;
    scribble->SetActive(false);
    peoples[Champion]->PlayFace(FaceType::shengqi);
    // He may have been gloved before his hair was done, hence the two walks. The choice holds for
    // the whole way, since isPeopleMoving keeps FitGloves shut until EnterRing.
    peoples[Champion]->InitMove(arenaNearPos->Position(), 6, red.IsGloved() ? "walk3" : "walk2", Stance(),
                                {this, &Action71::Climb});
  }

  void Climb() {
    peoples[Champion]->InitMove(arenaUpPos->Position(), 30, Stance(), Stance(), {this, &Action71::EnterRing});
  }

  void EnterRing() {
    isPeopleOnArena = true;
    isPeopleMoving = false;
    // Both timers must be started before PeopleBattle, which cancels them if the bout can begin at
    // once. The other way round, the angry faces would go on through the fight.
    Every(1.7f, 3.5f, &Action71::People2Angry);
    Every(3.5f, 3.5f, &Action71::People3Angry);
    PeopleBattle();
  }

  std::string Stance() const { return red.IsGloved() ? "idle2" : "idle"; }
  void People2Angry() { peoples[Champion]->PlayFace(FaceType::shengqi); }
  void People3Angry() { peoples[Challenger]->PlayFace(FaceType::shengqi); }

  // -- The fight
  void PeopleBattle() {
    // Called from FitGloves and from EnterRing, so the last condition to be met starts the bout:
    // with both pairs on first it is his entry, with him in the ring first it is the second pair.
    if (!isPeopleOnArena || !red.IsGloved() || !blue.IsGloved()) return;
    Cancel(&Action71::People2Angry);
    Cancel(&Action71::People3Angry);
    PlaySound("bell");
    peoples[Champion]->InitMove(arenaAtkPosL->Position(), 10, "run3", "idle2",
                                {this, &Action71::People2Battle});
    peoples[Challenger]->InitMove(arenaAtkPosR->Position(), 10, "run3", "idle2",
                                  {this, [this] { After(0.3f, &Action71::People3Battle); }});
  }

  void People2Battle() {
    peoples[Champion]->Play(AnimationType::Attack2, true);
    peoples[Reporter]->PlayFace(FaceType::xin);
    peoples[Hostess]->PlayFace(FaceType::Smile);
    peoples[Hostess]->InitMove(nearDeskPos->Position(), 6, "walk2", "idle",
                               {this, [this] { isHostessAtDesk = true; }});
    SetTouchable(atomizingBox, true);
  }
  void People3Battle() { peoples[Challenger]->Play(AnimationType::Attack2, true); }

  void ClickAtomizingBoxEvent() {
    atomizingBox->Play("open");
    // mist also serves as the mark of this click: ScreenBomb looks at it before adding a shock at
    // liveMist.
    mist->SetActive(true);
    liveMist->SetActive(true);
  }

  // -- Spray and hammer
  void UseFreezing() {
    if (!DropOn(icyRects)) return;
    const Ref<Node> can = Place(ScreenBrokenPos);
    can->Find("effect")->SetActive(true);
    UseUp(can, 1);
    // The screen counts as frozen a second after the spraying, and a blow may land within that
    // time; ScreenHit allows for it.
    After(1, &Action71::Freeze);
  }

  void Freeze() {
    isScreenFrozen = true;
    screen->Play("freezing");
  }

  void UseHummer() {
    // On a frozen screen one of the icyRects will do; otherwise the hammer must be over
    // screenBrokenRect.
    if (!(isScreenFrozen ? DropOn(icyRects) : DropOn(screenBrokenRect))) return;
    // Held here until ScreenHit, which lets HoldsHint see that a blow is on its way.
    hummerObj = KeepTool();
    hummerObj->GetBelow<Skeleton>()->Play("animation");
    After(1, &Action71::ScreenHit);
  }

  void ScreenHit() {
    const Ref<Node> hammer = std::exchange(hummerObj, {});
    if (!hammer) return;  // the level has ended, and taken its tools away
    Effect::Show("FX/Shards", hammer);
    // With the hammer swung at 0 and the spray used at 0.4, the blow lands at 1.0 while Freeze is
    // due at 1.4. The screen then counts as frozen already, and Freeze is cancelled so that its
    // clip does not replace the knocking.
    if (IsPending(&Action71::Freeze)) isScreenFrozen = true;  // sprayed during the swing
    Cancel(&Action71::Freeze);
    PlayScreen("knocking");
    if (isScreenFrozen) {
      UseUp(hammer);
      Decide();
      After(1, &Action71::LightDown);
      // LightDown starts at 1 and sounds its crash 0.3 second later, so people take fright just as
      // it is heard.
      After(1.3f, &Action71::PeopleMoveOut);
    } else {
      PutBack(hammer);  // it may yet be needed, should nobody live to run away
      After(0.5f, &Action71::PeopleUpMoveOut);
    }
  }

  void LightDown() {
    Shake(5);
    Effect::Show("FX/Shards", light->node);
    light->Play("action");
    SoundAfter(0.3f, "crash");
  }

  void PlayScreen(const std::string& clip) {
    // Clips come in pairs, such as knocking_freezed and knocking_unfreezed, so isScreenFrozen has
    // to be settled before this is called.
    screen->Play(clip + (isScreenFrozen ? "_freezed" : "_unfreezed"));
  }

  // -- The wires
  void SetBoxOpen(bool isOpen) {
    // Callers need not know the present state: asking for the same one again gives neither sound
    // nor clip.
    if (std::exchange(isBoxOpen, isOpen) == isOpen) return;
    PlaySound("door");
    box->Play(isOpen ? "open" : "close");
    boxFront->SetActive(!isOpen);
  }

  void BoxTypeChange() {
    // The dragged nail is left out because it lies on itself. Dropped on no other nail, it swaps
    // nothing and the step stays open.
    const auto target = std::ranges::find_if(
        nails, [&](const Ref<Node>& nail) { return nail != &m_InputItem->node && LiesOn(nail); });
    if (target == nails.end()) return;
    // The nail underneath goes to where the drag began, and its old place becomes the dragged
    // nail's beginPos. The order in nails stays as it was, so with 0 and 1 swapped blue runs from
    // lower right to upper left and crosses yellow.
    Done(Step::BoxDragDownL);  // any swap serves for that hint
    (*target)->SetPosition(std::exchange(m_InputItem->beginPos, (*target)->Position()));
    SetBoxOpen(false);
    After(0.5f, &Action71::ScreenBomb);
  }

  static void Stretch(Ref<Node> wire, Ref<Node> from, Ref<Node> to) {
    constexpr float drawnLength = 167;
    // Local positions are used throughout, so the nails and the wire must share one coordinate
    // space.
    const Vec3 start = from->LocalPosition(), end = to->LocalPosition();
    wire->SetLocalPosition(start);
    wire->SetLocalRotation(Gutil::angle_360(start, end));
    // The wire stretches along y alone and keeps its thickness: nails 334 apart give a scale of
    // 334 / 167 = 2.
    wire->SetScale({1, std::hypot(end.x - start.x, end.y - start.y) / drawnLength});
  }

  void ScreenBomb() {
    PlayScreen("overloading");
    bomb->SetActive(true);
    elect->SetActive(true);
    Effect::Show("FX/Blast", bomb);
    Effect::Show("FX/Shock", elect);
    if (mist->IsActive()) Effect::Show("FX/Shock", liveMist);
    After(0.8f, &Action71::PeopleUpMoveOut);
    After(0.8f, &Action71::ScreenBlack);
  }

  void ScreenBlack() {
    deadScreen->SetActive(true);
    // Puts out the two effects that ScreenBomb switched on.
    for (const Ref<Node>& over : {screenHairRect, bomb, elect}) over->SetActive(false);
    PlayScreen("idle_blackscreen");
  }

  // -- The escapes
  void PeopleUpMoveOut() {
    // Serves both the overload and a blow on the unfrozen screen; neither sends the boxers away.
    peoples[Reporter]->Flee(upLeftOutpos);
    peoples[Hostess]->Flee(upRightOutPos);
  }

  void PeopleMoveOut() {
    peoples[Challenger]->Startle();
    peoples[Hostess]->Flee(upRightOutPos);
    // From the ring he first goes back by arenaNearPos, where he climbed up; otherwise he leaves
    // directly.
    if (!isPeopleOnArena) return peoples[Champion]->Flee(downOutPos);
    peoples[Champion]->Flee(arenaNearPos, 1.5f, 20,
                            {this, [this] { peoples[Champion]->Flee(downOutPos, 0); }});
  }

  // These values index peoples, so their order must match the list in the scene.
  enum { Reporter, Hostess, Champion, Challenger };
  std::vector<Ref<People>> peoples = Scene("peoples");
  Corner red{Champion, Scene("GlovesRedRect"), Scene("wornRed")};
  Corner blue{Challenger, Scene("GlovesBlueRect"), Scene("wornBlue")};
  Ref<Skeleton> sandBag = Scene("sandBag"), atomizingBox = Scene("atomizingBox");
  Ref<Node> GlovesBlue = Scene("GlovesBlue");
  Ref<Node> mist = Scene("mist"), liveMist = Scene("liveMist");  // the latter is a part of the discharge
  Ref<Skeleton> screen = Scene("screen");
  Ref<ActionEaser> screenHair = Scene("screenHair");
  Ref<Node> screenHairRect = Scene("screenHairRect"), scribble = Scene("scribble");
  std::vector<Ref<Node>> icyRects = Scene("icyRects");  // as far as the ice creeps
  Ref<Node> screenBrokenRect = Scene("screenBrokenRect"), ScreenBrokenPos = Scene("ScreenBrokenPos");
  Ref<Node> bomb = Scene("bomb"), elect = Scene("elect"), deadScreen = Scene("deadScreen");
  Ref<ClipPlayer> light = Scene("light");
  std::vector<Ref<Node>> nails = Scene("nails");  // the lower two, then the upper two, each from the left
  Ref<Node> lineBlue = Scene("lineBlue"), lineYellow = Scene("lineYellow");
  Ref<Skeleton> box = Scene("box");
  Ref<Node> boxFront = Scene("boxFront");  // keeps fingers from the nails
  Ref<Node> upLeftOutpos = Scene("upLeftOutpos"), upRightOutPos = Scene("upRightOutPos");
  Ref<Node> downOutPos = Scene("downOutPos"), nearDeskPos = Scene("nearDeskPos");
  Ref<Node> arenaNearPos = Scene("arenaNearPos"), arenaUpPos = Scene("arenaUpPos");
  Ref<Node> arenaAtkPosL = Scene("arenaAtkPosL"), arenaAtkPosR = Scene("arenaAtkPosR");
  Ref<Node> hummerObj;
  // isPeopleMoving spans the champion's way from SceenHariEnd to EnterRing.
  bool isBagOpen = false, isHairColorChanged = false, isPeopleMoving = false, isPeopleOnArena = false;
  bool isHostessAtDesk = false, isScreenFrozen = false, isBoxOpen = false;
};
COMPONENT(Action71);
