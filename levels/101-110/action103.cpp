/*
 * The level turns three finds into a powder and then lets the player choose one blow from the
 * dragon. Scratching reports back through boneAction, which frees the second bone. The finds go
 * into the jaws, or into a mill if the scene has a hopper for it, and both ways end with the same
 * powder item. UsePowder sets _dragonDamage after a delay, and OpenScar refuses every scar before
 * that and after the first strike. The cup and the book are handled apart from this chain.
 */
#include "levelkit/level.h"

/// A stone that is scratched off a bone. Its children mark the parts from which dust rises when they are
/// clear.
class ActionEraser103 : public ActionEaser {
 public:
  /// Called once, when the bone lies bare.
  Callback<> boneAction;

  /// A stroke outlasts its touch: the next press is joined to it.
  void EveryFrame() override {}

 private:
  void Check() override {
    // More than 80 percent is enough: 0.8 itself does not count, 0.81 does. The callback is taken
    // out before it runs, so later strokes cannot call it again.
    if (boneAction && Under(*boneRect).Share() > 0.8f) std::exchange(boneAction, {})();
    for (const Ref<Node>& region : node.Children()) {
      // Unlike the bone, a region has to be clear in full before its dust rises; it is then
      // removed, so it gives dust once.
      if (Under(*region).Share() < 1) continue;
      Effect::Show(dustEffectPrefab, region);
      region->Destroy();
    }
  }

  Ref<Node> boneRect = Scene("boneRect");
  std::string dustEffectPrefab = Scene("dustEffectPrefab");
};
COMPONENT(ActionEraser103);

/// The skeleton of a dragon chews two fossils and a lump of amber to a powder that makes its heart beat
/// again, and its old scars with it. The one on its leg brings it down on all three diggers.
class Action103 : public ActionModel {
 public:
  STEPS(SlideSkull = 1, GetBone1, PressStone, GetBone2, ClickCocoTree, GetOldStone, UseBone1, UseBone2,
        UseOldStone, ClickMachine, UsePowder, ClickLegScar, ClickHeadScar, ClickRibScar, ClickTailScar,
        GetCup, UseCup, OpenBook, UseWaterBook, CloseBook, ClickCamera, SlideSkull2, SlideSkull3, ClickEggL,
        ClickEggR, ClickDragonHead)
  Action103() {
    dragsOnlyHinted = true;
    On(Step::SlideSkull, [this] { After(0.533f, [this] { bone1->SetActive(true); }); });
    // Pressing only scratches. The step is finished by ShowBone, when the eraser reports the bone.
    On(
        Step::PressStone, [this] { actionEraser->CheckPointLerp(Canvas::ScreenToWorld(Input().screenPos)); },
        MayFail);
    On(Step::GetBone2, &Action103::GetBone2);
    On(Step::ClickCocoTree, &Action103::ClickCocoTree, MayFail);
    On(Step::GetOldStone, &Action103::GetOldStone);
    // The three finds have places of their own in the jaws, 70 units apart from side to side, and
    // each has its own tilt.
    On(
        Step::UseBone1,
        [this] {
          UseItemNew({0, -4}, 10);
        },
        MayFail);
    On(
        Step::UseBone2,
        [this] {
          UseItemNew({70, 22}, -30);
        },
        MayFail);
    On(
        Step::UseOldStone,
        [this] {
          UseItemNew({-70, -16}, 0);
        },
        MayFail);
    On(Step::ClickMachine, &Action103::ClickMachine);
    On(Step::ClickDragonHead, &Action103::ClickDragonHead, MayFail);
    On(Step::UsePowder, &Action103::UsePowder, MayFail);
    On(Step::ClickLegScar, &Action103::ClickLegScar, MayFail);
    // The head scar strikes diggers 0 and 1 and the tail scar digger 2. Just the leg scar reaches
    // all three, and its handler calls Done itself.
    On(Step::ClickHeadScar, [this] { Strike("open1", 0.135f, {0, 1}); });
    On(Step::ClickTailScar, [this] { Strike("open3", 0.03f, {2}); });
    On(Step::ClickRibScar, &Action103::ClickRibScar);
    On(Step::UseCup, &Action103::UseCup, MayFail);
    On(Step::UseWaterBook, &Action103::UseWaterCup, MayFail);
    On(Step::ClickCamera, [this] { After(0.3f, [this] { screenSpine->Play("1to2"); }); });
  }

  void Init() override {
    ActionModel::Init();
    actionEraser->boneAction = {this, &Action103::ShowBone};
  }

  bool HoldsHint(int step) override {
    // Bone1 appears 0.533 seconds after the slide, and the scars open 4.5 seconds after the
    // powder; until then their hints wait.
    return (step == Step::GetBone1 && !bone1->IsActive()) || (step == Step::ClickLegScar && !_dragonDamage);
  }

 private:
  static constexpr int finds = 3, powderId = 103004, waterCupId = 103006;

  // -- The finds
  void ShowBone() {
    Done(Step::PressStone);
    SetTouchable(bone2Touch, true);
    ReleaseAll(bone2Touch, {-300, 0});
  }

  void GetBone2() {
    // ShowBone let the bone loose, so it is held again before it is collected.
    bone2Touch->Get<Body>()->Hold();
    GetItem();
  }

  void ClickCocoTree() {
    PlaySound("whoosh");
    // The first two clicks bring a coconut that lasts 2.5 seconds, the third the old stone. Clicks
    // after that drop coconuts again.
    if (++_clickCocoTreeCount != 3) return Build("Action/Action103/Coconut", cocoParent)->Destroy(2.5f);
    Done();
    oldStoneGo->SetActive(true);
  }

  void GetOldStone() {
    oldStoneGo->Get<ClipPlayer>()->Stop();
    GetItem();
  }

  // -- The jaws
  void DragonPlays(std::string_view clip, bool isLooped = false) {
    for (const Ref<Skeleton>& dragon : {dragonSpine, dragonRenderSpine}) dragon->Play(clip, isLooped);
  }

  void DragonPlaysOnce(std::string_view clip) {
    DragonPlays(clip);
    for (const Ref<Skeleton>& dragon : {dragonSpine, dragonRenderSpine}) dragon->Queue("idle", true);
  }

  /// The jaws gape while a find is held over them.
  void UseItemNew(Vec2 place, float turn) {
    // The hopper is optional in the scene; without it the reference is empty and the jaws take the
    // find.
    if (machineRect) return InternalUseItem2Machine();
    const bool isOver = !IsDrop() && LiesOn(dragonHeadRect);
    // Plays a clip just when the find enters or leaves, since starting it on every call of the
    // drag would keep it at its first frame. A drop counts as leaving, so the jaws close.
    if (std::exchange(_dragIn, isOver) != isOver) DragonPlays(isOver ? "idle4" : "idle", true);
    if (!IsDrop() || !DropOn(dragonHeadRect)) return;
    pieces.push_back({Place(itemPieceParent, place)});
    pieces.back().item->SetLocalRotation(turn);
  }

  void ClickDragonHead() {
    PlaySound("tap");
    DragonPlaysOnce("idle3");
    if (_hadPowder) return;
    // Quick taps count as one grinding: after taps at 0 and 0.3 seconds the pieces change once, at
    // 0.7.
    Cancel(&Action103::GenerateItemPiece);
    After(0.4f, &Action103::GenerateItemPiece);
  }

  void GenerateItemPiece() {
    constexpr int finest = 2;
    // With all finds in place, two taps grind them to stage 2 and a third makes the powder. A find
    // added later needs its own two grindings, and with fewer than three finds nothing more
    // happens at the finest stage.
    if (std::ranges::count(pieces, finest, &Piece::stage) == finds) return MakePowder();
    for (Piece& piece : pieces) {
      if (piece.stage == finest) continue;
      piece.item->Child(piece.stage)->SetActive(false);
      piece.item->Child(++piece.stage)->SetActive(true);
    }
  }

  void MakePowder() {
    Done(Step::ClickDragonHead);
    // Also stops further grinding, which matters because the pieces are destroyed below while the
    // list still refers to them. Hints pause for the second until the powder is handed over.
    _hadPowder = Hints().isHelpWaitTime = true;
    DragonPlaysOnce("idle4");
    itemPieceParent->Destroy();
    powder->SetActive(true);
    After(1, [this] {
      GiveItem(powder, powderId);
      Hints().isHelpWaitTime = false;
    });
  }

  // -- The mill. Where a scene gives it a hopper, it takes the finds in place of the jaws.
  void InternalUseItem2Machine() {
    if (!IsDrop() || !DropOn(machineRect)) return;
    ++_inMachineItemCount;
    machineSpine->Play(m_InputItem->stepIndex == Step::UseOldStone ? "loadamber" : "loadbone");
  }

  void ClickMachine() {
    // With fewer than three finds the mill merely rattles. A full one is locked at once, and the
    // powder is handed over 4.2 seconds later, after 2.7 and 1.5.
    if (_inMachineItemCount < finds) return machineSpine->Play("rattle");
    SetTouchable(machineSpine, false);
    machineSpine->Play("run");
    After(2.7f, &Action103::DropPowder);
  }

  void DropPowder() {
    machineSpine->Play("powdergenerate");
    After(1.5f, &Action103::GetPowder);
  }

  void GetPowder() {
    machineSpine->Play("powderfetch");
    GiveItem(powder, powderId);
  }

  // -- The scars
  void UsePowder() {
    if (!DropOn(powderRect)) return;
    SetTouchable(dragonHeadRect, false);
    powderEffectGo->SetActive(true);
    After(1.5f, [this] { showScarEffectGo->SetActive(true); });
    After(2.5f, [this] { DragonPlays("damage"); });
    // The scars show after 1.5 seconds but answer only now, two seconds after the damage clip has
    // started.
    After(4.5f, [this] { _dragonDamage = true; });
  }

  bool OpenScar(std::string_view clip) {
    if (!_dragonDamage || _scarClicked) return false;
    // Locks the scar that was clicked. The rib scar stops here without a strike, so the other
    // scars can still be tried.
    SetTouchable(m_InputItem, false);
    DragonPlays(clip);
    return true;
  }

  void ClickRibScar() {
    if (!OpenScar("open2")) return;
    PlaySound("spring");
    After(0.14f, [this] {
      for (const Ref<People>& digger : peoples) digger->PlayFace(FaceType::wenhao);
    });
  }

  void ClickLegScar() {
    if (Strike("open4", 0.23f, {0, 1, 2})) Done();
  }

  /// Some of the dragon comes down on the victims, and the others run.
  bool Strike(std::string_view clip, float delay, std::vector<int> victims) {
    if (!OpenScar(clip)) return false;
    // One strike decides the level; any scar clicked afterwards is turned away by OpenScar.
    _scarClicked = true;
    Decide();
    // The delay lets the clip reach the diggers before they are hit: 0.03 seconds for the tail,
    // 0.23 for the leg.
    After(delay, [this, victims] {
      Shake(6);
      for (const int victim : victims) {
        Effect::Show("FX/Rubble", peoples[victim]->moveRoot, 0.7f);
        peoples[victim]->Die();
      }
      // Digger 2 has a point of his own to run to, the other two share the first.
      for (const int digger : {0, 1, 2}) peoples[digger]->Flee(movePoints[digger == 2 ? 1 : 0], 1, 12);
    });
    return true;
  }

  // -- The book
  void UseCup() {
    if (!DropOn(cupRect)) return;
    const Ref<Node> cup = Place(cupRect);
    cupRect->Get<Image>()->SetEnabled(false);
    PlaySound("splash");
    spout->Open();
    After(2.5f, [cup] { cup->Get<Skeleton>()->Play("action1"); });
    // The same cup comes back under another item id, now filled, 1.167 seconds after its clip
    // began.
    After(3.667f, [this, cup] { GiveItem(cup, waterCupId); });
  }

  void UseWaterCup() {
    // The water counts only while the book is open.
    if (!DropOn(bookRect, bookGo->IsOpen())) return;
    PlaySound("splash");
    Work("action2", 1.167f)->SetParent(bookRect);
    // Comes after the change of parent, so that zero means the middle of the page and not of the
    // former parent.
    m_InputItem->node.SetLocalPosition({});
    After(1.167f, [this] { Ease::FadeTo(secondPage, 1); });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // two under the head, one under the tail
  std::vector<Ref<Node>> movePoints = Scene("movePoints");
  Ref<Skeleton> dragonSpine = Scene("dragonSpine"),
                dragonRenderSpine = Scene("dragonRenderSpine");  // and its shadow
  Ref<Node> dragonHeadRect = Scene("dragonHeadRect"), itemPieceParent = Scene("itemPieceParent");
  Ref<Node> powder = Scene("powder"), powderRect = Scene("powderRect");
  Ref<Node> powderEffectGo = Scene("powderEffectGo"), showScarEffectGo = Scene("showScarEffectGo");
  Ref<Node> bone1 = Scene("bone1"), bone2Touch = Scene("bone2Touch"), oldStoneGo = Scene("oldStoneGo");
  Ref<ActionEraser103> actionEraser = Scene("actionEraser");
  Ref<Node> cocoParent = Scene("cocoParent"), cupRect = Scene("cupRect");
  Ref<Spout> spout = Scene("spout");
  Ref<Panel> bookGo = Scene("bookGo");
  Ref<Node> bookRect = Scene("bookRect"), secondPage = Scene("secondPage");
  Ref<Skeleton> screenSpine = Scene("screenSpine"), machineSpine = Scene("machineSpine");
  Ref<Node> machineRect = Scene("machineRect", none);

  /// A find in the jaws. Its children show it whole, and after each grinding.
  struct Piece {
    Ref<Node> item;
    // Index of the child now shown: 0 is whole and 2 the finest, so a find needs three children.
    int stage = 0;
  };
  std::vector<Piece> pieces;
  int _clickCocoTreeCount = 0, _inMachineItemCount = 0;
  bool _dragIn = false, _hadPowder = false, _dragonDamage = false, _scarClicked = false;
};
COMPONENT(Action103);
