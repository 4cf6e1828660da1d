/*
 * Two chains of steps meet here, and the one that ends first decides the outcome. Swipes shut the
 * curtain and tear it down; the cloth goes into the bucket, or waits on the fence, and the red one
 * on the fence sets the cows off two seconds later. Cutting the rope drops the painter, and his
 * death comes either from his height or from a collider event. KillPainter and Stampede then read
 * isCowMove and isTossed to settle whether the men flee or are thrown.
 */
#include "levelkit/level.h"

/// A woman paints the barn from a cradle, while two men haggle over the cows. A curtain, dipped in her paint
/// and hung on the fence, settles the deal; cut her rope before that, and the men run away.
class Action8 : public ActionModel {
 public:
  STEPS(Tree = 1, Window, GetWindowPart, UseWindowPart, UseWindowRed, Bucket, RainShed, CutLine, RightWindow,
        horseshoe, CutHorseLine)
  Action8() {
    On(Step::Window, &Action8::DragWindow, MayFail);
    On(Step::GetWindowPart, &Action8::GetWindowPart);
    On(Step::UseWindowPart, &Action8::UseWindowPart, MayFail);
    On(Step::UseWindowRed, &Action8::UseWindowRed, MayFail);
    On(Step::CutLine, &Action8::CutLine);
    On(Step::Tree, [this] { PlayThrough(treeSpine, "shu"); });
    On(Step::RainShed, [this] { PlayThrough(rainShed, "bmp"); });
    On(Step::RightWindow, [this] { loft->SetActive(true); });
    On(Step::CutHorseLine, &Action8::Sever);
  }

  bool IsPreHelpFinish(int step) override {
    // Both curtain steps can be undone, so they are judged by the present state. Under hint 8002
    // Window is finished once the curtain is not open; under another hint it has to be torn down.
    // GetWindowPart is unfinished again while the cloth lies on the fence.
    constexpr int tearDownHint = 8002;
    if (step == Step::GetWindowPart) return !isPartOnFence;
    if (step == Step::Window) return Hints().tdHelp->Id == tearDownHint ? !isWindowOpen : isWindwoBroken;
    return ActionModel::IsPreHelpFinish(step);
  }
  bool HoldsHint(int step) override {
    // Cutting the rope is held back until the cows run or man 2 is tossed, since an earlier death
    // of the painter makes the men flee.
    if (step == Step::CutLine) return !isCowMove && !isTossed[2];
    return step == Step::GetWindowPart && window->node.IsActive();
  }

  void OnUpdate() override {
    if (isCowMove) Stampede();
    if (people[0]->moveRoot->LocalPosition().y <= -775) KillPainter();
  }

  void PeopleDropEvent(Collider&, Node&) { KillPainter(); }

  void BucketDropEvent(Collider&, Node&) {
    if (std::exchange(isSpilt, true)) return;
    PlaySound("splash");
    for (const Ref<DynamicParticle>& drop : water->GetAllBelow<DynamicParticle>()) {
      drop->SetLifeTime(Random::Range(0.5f, 2.0f));
      drop->Init();
      drop->IsDestory = true;
      Spill(drop->node, RandomForce({-500, 800}, {500, 1400}));
    }
  }

 private:
  // -- The curtain
  void DragWindow() {
    // Left shuts an open curtain, and down tears it off only when it is not open. Right is refused
    // while Window is hinted, so the hinted state cannot be undone.
    if (m_InputType == InputType::Left && isWindowOpen) {
      if (IsHinted(Step::Window)) Done(0);  // ends that hint, and uses up none
      isWindowOpen = false;
      window->Play("chuanlian_2_kai");
    } else if (m_InputType == InputType::Right && !isWindowOpen && !IsHinted(Step::Window)) {
      isWindowOpen = true;
      window->Play("chuanlian_1_shou");
    } else if (m_InputType == InputType::Down && !isWindowOpen) {
      TearDown();
    }
  }

  void TearDown() {
    Done();
    isWindwoBroken = true;
    PlaySound("whoosh");
    window->Play("chuanlian_4_diaoluo");
    // The hanging curtain stays active for these 0.367 s, and HoldsHint keeps back the hint to
    // pick up the cloth for as long.
    After(0.367f, [this] {
      window->node.SetActive(false);
      windowPart->SetActive(true);
    });
  }

  /// From the ground, or back from the fence.
  void GetWindowPart() {
    isPartOnFence = false;
    GetItem();
  }

  void UseWindowPart() {
    // Where the two areas overlap the bucket wins. The fence is just a resting place: the cloth
    // can be taken from there again and dipped later.
    if (LiesOn(fenceRect) && !LiesOn(bucketRect)) {
      UseUp(KeepTool());
      isPartOnFence = true;
      windowPartFence->SetActive(true);
    } else if (DropOn(bucketRect)) {
      PlaySound("splash");
      windowRed->SetPosition(m_InputItem->node.Position());
      GiveItem(windowRed, 8002);
    }
  }

  void UseWindowRed() {
    if (!DropOn(fenceRect)) return;
    fenceRect->SetActive(false);
    thought->SetActive(false);
    windowPartRedFence->SetActive(true);
    for (const Ref<Move>& cow : cows) cow->spine->Play("scare");
    // isCowMove stays false during this wait, so if the painter dies within the two seconds the
    // men still flee.
    After(2, &Action8::CowMove);
  }

  // -- The cows
  void CowMove() {
    isCowMove = true;
    // Each cow carries the same callback, so the first to arrive ends the stampede.
    for (const Ref<Move>& cow : cows)
      cow->Init(cowMovePoint->Position(), 20, "rush", "rush", {this, [this] { isCowMove = false; }});
    for (const Ref<Node>& dust : cowEffects) dust->SetActive(true);
    for (const int man : men) people[man]->PlayFace(FaceType::wenhao);
  }

  void Stampede() {
    // The leading cow alone is compared, from left to right, in each frame of the run. With the
    // cow at x = 300, a man at 280 is tossed and one at 350 is not yet; isTossed keeps the next
    // frame from tossing the first again.
    for (const int man : men)
      if (cows[0]->node.Position().x >= people[man]->moveRoot->Position().x) Toss(man);
    Shake(4);
  }

  void Toss(int man) {
    if (std::exchange(isTossed[man], true)) return;
    PlaySound("spring");
    // He may already be fleeing, if the painter died before the cows set off.
    people[man]->EndFlight();
    people[man]->Play(AnimationType::Flying);
    people[man]->AniPlay("aniPeopleJump");
    After(1, [this, man] { people[man]->Die(); });
  }

  // -- The painter
  void CutLine() {
    Decide();
    Sever();
    if (people[0]->isDeath) return;
    // The bucket comes down with him. His death is left to OnUpdate or PeopleDropEvent, whichever
    // notices the fall first.
    bucketRect->Get<Body>()->Release();
    people[0]->SetScaleX(true);  // she will lie away from the bucket
    people[0]->Fall();
    people[0]->Play(AnimationType::Startle);
  }

  void KillPainter() {
    // OnUpdate calls this in each frame that he lies below the limit, so all that follows must
    // happen once.
    if (people[0]->isDeath) return;
    Effect::Show("FX/Rubble", people[0]->moveRoot);
    people[0]->Die();
    // While the cows run, the men are left to Stampede.
    if (isCowMove) return;
    for (const int man : men)
      if (!isTossed[man]) people[man]->Flee(peoplePoint, 1, 9);
  }

  /// A touch does not start the clip again while it plays.
  static void PlayThrough(Ref<Skeleton> prop, std::string_view clip) {
    if (!prop->Current() || prop->Current()->IsComplete()) prop->Play(clip);
  }

  static constexpr int men[] = {1, 2};
  Ref<Skeleton> window = Scene("window");  // the curtain while it hangs
  Ref<Node> windowPart = Scene("windowPart"), windowRed = Scene("windowRed");
  Ref<Node> bucketRect = Scene("bucketRect"), water = Scene("water");
  Ref<Node> fenceRect = Scene("fenceRect");
  Ref<Node> windowPartFence = Scene("windowPartFence"), windowPartRedFence = Scene("windowPartRedFence");
  std::vector<Ref<Move>> cows = Scene("cows");  // the first one leads
  std::vector<Ref<Node>> cowEffects = Scene("cowEffects");
  Ref<Node> cowMovePoint = Scene("cowMovePoint"), thought = Scene("thought");
  std::vector<Ref<People>> people = Scene("people");  // the painter, and the men as the cows meet them
  Ref<Node> peoplePoint = Scene("peoplePoint");
  Ref<Skeleton> treeSpine = Scene("treeSpine"), rainShed = Scene("rainShed");
  Ref<Node> loft = Scene("loft");  // what lies behind the shutters
  // Indexed like people, so slot 0, the painter's, stays false.
  std::array<bool, 3> isTossed{};
  bool isWindowOpen = false, isWindwoBroken = false, isPartOnFence = false;
  bool isCowMove = false, isSpilt = false;
};
COMPONENT(Action8)
    .Offers("PeopleDropEvent", &Action8::PeopleDropEvent)
    .Offers("BucketDropEvent", &Action8::BucketDropEvent);
