/*
 * Runs a level as one long chain of walks and timed callbacks, with flags for the points at which
 * the player has to act. Two tools bring the key, which frees the prisoners one after the other
 * and leaves each one's hook to be dragged. The left hook drives a winch that is animated link by
 * link in the frame update, and what hangs on the right one decides between the lift and failure.
 * Upstairs the tape brings down the statue and starts the water, whose weight in the bowl uncovers
 * the saw. A small component beside the level stretches a picture between two moving things.
 */
#include "levelkit/level.h"

/// A stretch of chain that is always taut, between two things. Its picture repeats from the first on.
class Action109_Span : public Component {
 public:
  // Both ends are converted into the parent's space, because the local position and the stretch
  // are set there. This is done anew in each update, as either end may move.
  void Animate() override {
    const Vec2 start = node.Parent()->ToLocal(from->Position());
    const Vec2 way = node.Parent()->ToLocal(to->Position()) - start;
    node.SetLocalPosition(start);
    StretchAlong(node, way);
  }

 private:
  Ref<Node> from = Scene("from"), to = Scene("to");
};
COMPONENT(Action109_Span);

/// Two spies free themselves in the brig of an octopus's lair, and hoist the shelf that bars the lift.
/// Upstairs their music upsets the boss and his statue, and a saw lets his pump swallow them head first.
class Action109 : public ActionModel {
 public:
  STEPS(Line = 1, Drawer, GetMagnet, UseMagnet, GetKnife, UseKnife, hookLeft, hookRight, GetTape, UseTape,
        GetBowl, UseBowl, GetSaw, UseSaw)
  Action109() {
    On(Step::Line, &Action109::DragLine);
    On(Step::Drawer, &Action109::ClickDrawer);
    On(Step::UseMagnet, &Action109::UseMagnet, MayFail);
    On(Step::UseKnife, &Action109::UseKnife, MayFail);
    On(Step::hookLeft, &Action109::DragLeftHook, MayFail);
    On(Step::hookRight, &Action109::DragRightHook, MayFail);
    On(Step::UseTape, &Action109::UseTape, MayFail);
    On(Step::GetBowl, &Action109::GetBowl);
    On(Step::UseBowl, &Action109::UseBowl, MayFail);
    On(Step::UseSaw, &Action109::UseSaw, MayFail);
  }

  /// The links leave their ropes, so that a rope's upper end can move without taking them along.
  void Init() override {
    ActionModel::Init();
    for (const Ref<Rope>& chain : {ironLeftRoot, ironRightRoot})
      for (const Ref<Node>& link : chain->Links()) link->SetParent(links);
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    // Set by DragLeftHook, and cleared by WindLink when it comes to a piece without a hinge.
    if (ironPoint) WindLink();
  }

  /// A hook hangs still under a finger, and goes as far as its chain.
  void DragBegin() override {
    ActionModel::DragBegin();
    const Ref<Body> hook = m_InputItem ? HookOf(m_InputItem->stepIndex) : Ref<Body>();
    if (!hook) return;
    // A hint may still be moving the hook to its resting place, and that motion would pull against
    // the finger.
    Ease::Halt(hook->node);
    hook->Hold();
  }

  void Drag() override {
    ActionModel::Drag();
    const Ref<Body> hook = m_InputItem ? HookOf(m_InputItem->stepIndex) : Ref<Body>();
    // The base class has its turn first, and the hook is then drawn back if it is beyond the
    // chain's reach.
    if (hook) KeepNear(hook->node, ChainOf(hook).node, chainLength);
  }

  /// A hint brings it to rest straight below its wheel, where nobody stands in front of it.
  void HelpEvent(const Td_Help::Param& row) override {
    const Ref<Body> hook = HookOf(row.Step);
    if (!hook) return;
    hook->Hold();
    const Vec2 wheel = hook->node.Parent()->ToLocal(ChainOf(hook).node.Position());
    Ease::MoveTo(hook->node, wheel - Vec2{0, chainLength});
  }

  bool IsPreHelpFinish(int step) override {
    // The drawer can be shut again, so what counts is whether it is open now, not whether it was
    // ever clicked.
    return step == Step::Drawer ? isDrawerOpen : ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // Each of these steps waits for something that a walk or a timer brings about. The tape, for
    // example, shows as soon as the shelf moves, but its hint waits another second for the doors.
    return ((step == Step::UseMagnet || step == Step::UseKnife) && !isPeopleOnLeft) ||
           (step == Step::hookRight && !areAtDownDoor) || (step == Step::GetTape && !isShelfUp) ||
           (step == Step::UseTape && !AreUpstairs()) || (step == Step::GetBowl && !isStoneHumanFall) ||
           (step == Step::GetSaw && !isPictureUp);
  }

  void BowlTrigger(Collider&, Node&) {
    // Only the first touch starts the timer; the later ones find the flag set.
    if (!std::exchange(isWaterInBowl, true)) After(1, &Action109::BowlFull);
  }

 private:
  void Run(int who, Ref<Node> to, Callback<> arrived = {}) {
    peoples[who]->InitMove(to->Position(), 10, "run2", "idle", std::move(arrived));
  }

  // -- The key
  void DragLine() {
    PlaySound("wheel-tick");
    lineRoot->Play("aniLineDown");
    After(1, &Action109::DownEnd);
  }

  void DownEnd() {
    for (const Ref<Rope>& chain : {ironLeftRoot, ironRightRoot}) chain->Release();
    // The hooks are held while the chains are let go, because each still follows its prisoner
    // until FreeHook.
    for (const Ref<Body>& hook : {ironEndLeft, ironEndRight}) hook->Hold();
    for (const Ref<People>& person : peoples) person->IdleType = AnimationType::Idle;
    Run(0, leftPos, {this, [this] {
                       isPeopleOnLeft = true;
                       wish->SetActive(true);
                     }});
    Run(1, rightPos);
  }

  void ClickDrawer() {
    PlaySound("door");
    isDrawerOpen = !isDrawerOpen;
    drawer->Play(isDrawerOpen ? "open" : "close");
    drawerContents->SetActive(isDrawerOpen);
  }

  void UseMagnet() {
    // With the knife in use the prisoner has another pose, and the magnet may also be dropped on a
    // second place that goes with it. If it does not lie there, the usual place is tried.
    const bool reachesKey = isFitKnife && LiesOn(peopleKnifeRect);
    if (!DropOn(reachesKey ? peopleKnifeRect : peopleLeftRect, wish, isPeopleOnLeft)) return;
    isFitMagnet = true;
    ReachForKey(AnimationType::Taking4);
  }

  void UseKnife() {
    if (!DropOn(peopleLeftRect, wish, isPeopleOnLeft)) return;
    isFitKnife = true;
    ReachForKey(AnimationType::Taking1);
  }

  void ReachForKey(AnimationType withOneTool) {
    // The first tool, whichever it is, only starts its own looping pose. The second finds both
    // flags set and goes on to the key.
    if (!isFitMagnet || !isFitKnife) return peoples[0]->Play(withOneTool, true);
    peoples[0]->Play(AnimationType::Taking2, true);
    wish->SetActive(false);
    // Stays set through the scene that follows, until MoveDownDoor clears it.
    Hints().isHelpWaitTime = true;
    After(0.5f, &Action109::TakeKey);
  }

  void TakeKey() {
    key->SetActive(false);
    peoples[0]->Play(AnimationType::Taking3);
    After(0.5f, [this] { Unlock(*peopleLockL); });
    After(2, &Action109::MoveRightOpenPos);
  }

  static void Unlock(Skeleton& lock) {
    PlaySound("unlock");
    lock.Play("open");
  }

  void MoveRightOpenPos() {
    // From here on the player can drag the left hook, although the other prisoner is still
    // chained.
    FreeHook(*ironEndLeft);
    peoples[0]->InitMove(rightOpenPos->Position(), 10, "run_key", "idle", {this, &Action109::OpenRight});
  }

  void OpenRight() {
    peoples[1]->Play(AnimationType::Take_Key);
    Unlock(*peopleLockR);
    After(1.5f, &Action109::MoveDownDoor);
  }

  void MoveDownDoor() {
    Hints().isHelpWaitTime = false;
    // The left hook may have been put on the winch while this prisoner was being freed. The level
    // is then decided as lost, and neither the right hook nor the walk to the door may follow.
    if (IsDecided()) return;
    FreeHook(*ironEndRight);
    peoples[0]->PlayFace(FaceType::wenhao);
    peoples[1]->PlayFace(FaceType::shengqi);
    Run(0, downDoorPos[0]);
    Run(1, downDoorPos[1], {this, [this] { areAtDownDoor = true; }});
  }

  // -- The hooks
  static void FreeHook(Body& hook) {
    // It must stop following the prisoner before it is released, or it would keep being drawn to
    // him. Its picture, the first child, is active from now on, which DragLeftHook reads as the
    // sign that the hook is free.
    hook.node.Get<Fllow>()->SetEnabled(false);
    hook.node.Child(0)->SetActive(true);
    SetTouchable(hook.node, true);
    hook.Release();
  }

  // Gives an empty reference for steps that have no hook, and the callers test for that.
  Ref<Body> HookOf(int step) const {
    if (step == Step::hookLeft) return ironEndLeft;
    return step == Step::hookRight ? ironEndRight : Ref<Body>();
  }

  // Whatever is not the left hook counts as the right one, so an empty reference must not get
  // here.
  Rope& ChainOf(Ref<Body> hook) const { return hook == ironEndLeft ? *ironLeftRoot : *ironRightRoot; }

  void KeepNear(Node& thing, const Node& other, float reach) {
    // Both places are measured in the level's own space, so the two things may have different
    // parents. At a distance of 250 and a reach of 200 the way is scaled by 0.8. A thing in the
    // same place is left alone, so there is no division by zero.
    const Vec2 there = node.ToLocal(other.Position()), way = node.ToLocal(thing.Position()) - there;
    if (way.Length() > reach) thing.SetPosition(node.ToWorld(there + way * (reach / way.Length())));
  }

  void DragRightHook() {
    // A miss lets go of the hook, which DragBegin had held.
    if (!DropOn(cirleL)) return ironEndRight->Release();
    PlaySound("switch");
    // As a child of the ring it goes along with whatever moves the ring.
    ironEndRight->node.SetParent(cirleL);
    ironEndRight->node.SetLocalPosition({0, 76});  // its bend goes through the ring
    // The wheel moves sideways to stand over the shelf and keeps its height.
    Ease::MoveTo(rightWheel, Vec2{shelf->node.LocalPosition().x, rightWheel->LocalPosition().y});
    isFitRightHook = true;
  }

  void DragLeftHook() {
    if (!DropOn(windRect)) return ironEndLeft->Release();
    PlaySound("wheel-tick");
    windRect->SetActive(false);
    ironEndLeft->node.SetPosition(windRect->Position());
    ironEndLeft->node.Child(0)->SetActive(false);
    // This starts WindLink in the next update, so the hook has to lie on the winch by now.
    ironPoint = ironEndLeft;
    TopWheel->Play("aniWheel");
    lineRoot->Play("aniLineRot");
    wind->speed = 1;
    After(1.5f, &Action109::WindEnd);
    // The picture of the right hook is active only after FreeHook.
    if (ironEndRight->node.Child(0)->IsActive()) HoistRightHook();  // unless somebody still hangs on it
    // With the right hook in the ring the shelf goes up after half a second. Otherwise the loss is
    // settled now, and WindEnd shows it when the winch stops.
    if (isFitRightHook) return After(0.5f, &Action109::OpenShelf);
    Decide();
  }

  /// The other end of the chain goes up: with the shelf, or empty and out of reach for good.
  void HoistRightHook() {
    SetTouchable(ironEndRight, false);
    // A hook in the ring stays fixed to it. An empty one is let go, so that the chain can pull it
    // up.
    if (!isFitRightHook) ironEndRight->Release();
    const Ref<Body> upperEnd = ironRightRoot->node.Get<Body>();
    // The speed covers 0.95 of the chain's length in the one second until Hold, converted to
    // metres: for a length of 400 that is 380 units.
    upperEnd->velocity = {0, chainLength * 0.95f / Physics::unitsPerMetre};
    After(1, [upperEnd] { upperEnd->Hold(); });
  }

  /// The winch draws in the hook and then link after link, while more chain comes over the wheel.
  void WindLink() {
    // The timer gains 4 a second, so each piece has about 0.16 seconds until 0.65 is reached. It
    // is also the fraction for Lerp, which starts from the current place each time and so speeds
    // up.
    timer += Time::Delta() * 4;
    if (timer < 0.65f) {
      ironPoint->node.SetPosition(Lerp(ironPoint->node.Position(), wind->node.Position(), timer));
      // The part of the chain that is already wound, counted to the middle of a link. With 10
      // links and 3 pieces done it is 0.25, and the upper end may be at most 0.75 of the length
      // away from the piece being drawn in.
      const float wound = std::max(linksWound - 0.5f, 0.0f) / ironLeftRoot->Links().size();
      // The upper end goes back to its origin first and is then pulled only as far as the
      // remaining length demands. Without this the shifts of earlier frames would add up.
      ironLeftRoot->node.SetLocalPosition({});
      KeepNear(ironLeftRoot->node, ironPoint->node, chainLength * (1 - wound));
      return;
    }
    timer = 0;
    ++linksWound;
    // The hinge of each piece leads to the next one up the chain. That one is held before it is
    // drawn in, and one without a hinge of its own is the end, which stops the winding.
    const Ref<Body> next = ironPoint->node.Get<Hinge>()->Connected();
    next->Hold();
    ironPoint = next->node.Get<Hinge>() ? next : Ref<Body>();
  }

  void WindEnd() {
    wind->speed = 0;
    // With the shelf on the chain, OpenShelf is already under way, and only the winch has to stop.
    if (isFitRightHook) return;
    for (const Ref<People>& person : peoples) {
      person->Stop();
      person->Startle();
    }
    Failed();
  }

  // -- The lift
  /// By now the slack is gone. Links between two ends that are both moved would flail.
  void OpenShelf() {
    for (const Ref<Node>& link : ironRightRoot->Links()) link->SetActive(false);
    tautChain->SetActive(true);
    shelf->Play("ShelfMove");
    tape->SetActive(true);
    After(1, &Action109::OpenDoors);
  }

  void OpenDoors() {
    isShelfUp = true;
    PlaySound("whoosh");
    downDoor->Play("open");
    upDoor->Play("open");
    // The second prisoner goes first and the other 0.4 seconds later, so it is the latter who
    // closes the upper door.
    RideUp(1, 0.1f);
    RideUp(0, 0.5f);
  }

  void RideUp(int who, float seconds) {
    Ease::FadeTo(peoples[who]->moveRoot, 0, 3 / seconds);
    After(seconds, [this, who] {
      // He is moved between the floors while he is faded out, and walks on from the upper door.
      peoples[who]->moveRoot->SetPosition(upDoor->node.Position());
      Ease::FadeTo(peoples[who]->moveRoot, 1, 12);
      Run(who, upPos[who], {this, [this, who] {
                              // Counts arrivals, because the tape may be used only when everybody
                              // is upstairs.
                              ++upstairs;
                              if (who == 0) upDoor->Play("close");
                            }});
    });
  }

  bool AreUpstairs() const { return upstairs == peoples.size(); }

  // -- The parlour
  void UseTape() {
    if (!DropOn(radioRect, AreUpstairs())) return;
    PlaySound("band");
    radio->Play("idle2", true);
    for (const Ref<People>& person : peoples) person->PlayFace(FaceType::xin);
    Run(0, radioPos[0]);
    // The scene goes on when the second one arrives; the first has no callback.
    Run(1, radioPos[1], {this, &Action109::MoveToRadioEnd});
  }

  void MoveToRadioEnd() {
    office->Play("open");
    pipeTop->Play("duan");
    smokePipe->Play("open1", true);
    // The bowl can be taken before or after the fall, so both this and GetBowl choose the clip
    // that fits the other's state.
    stoneHuman->Play(isGetBowl ? "fall2" : "fall");
    isStoneHumanFall = true;
    PlaySound("crash");
    waterPipe->Open();
  }

  void GetBowl() {
    stoneHuman->Play(isStoneHumanFall ? "idle2" : "idle3");
    isGetBowl = true;
    // The bowl must stop following the statue's hands before it is taken.
    bowl->SetEnabled(false);
    GetItem();
  }

  void UseBowl() {
    if (!DropOn(scalesRect)) return;
    scales->Play("open1");
    // The trigger is off until the bowl stands on the scales, so water that ran before does not
    // count.
    bowlTrigger->node.SetActive(true);
  }

  void BowlFull() {
    // No longer a trigger, the collider now stands in the way of the water instead of letting it
    // through.
    bowlTrigger->isTrigger = false;
    scales->Play("open2");
    After(1, &Action109::WallPicUp);
  }

  void WallPicUp() {
    PlaySound("spring");
    wallPic->Play("open");
    wallPic->Queue("idle2", true);
    SetTouchable(saw, true);
    isPictureUp = true;
  }

  void UseSaw() {
    if (!DropOn(pipeRect)) return;
    Work("motion", 1)->SetPosition(pipeRect->Position());
    After(1, &Action109::PipeBroken);
  }

  void PipeBroken() {
    PlaySound("steam");
    peoples[0]->InitMove(midPos[0]->Position(), 40, "idle", "idle");
    // Both are drawn in at four times the speed of Run, and the arrival of the second one sets off
    // the end for both.
    peoples[1]->InitMove(midPos[1]->Position(), 40, "idle", "idle", {this, &Action109::PeopleDie});
    pipeTop->Play("death");
    smokePipe->Play("open2", true);
    waterPipe->Close();
  }

  void PeopleDie() {
    PlaySound("crash");
    for (const Ref<People>& person : peoples) {
      person->SetScaleX(false);  // they tip over backwards, head first into the pump
      person->Die();
    }
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // on the left chain, and on the right
  Ref<ClipPlayer> lineRoot = Scene("lineRoot"), TopWheel = Scene("TopWheel"), shelf = Scene("shelf");
  Ref<Node> leftPos = Scene("leftPos"), rightPos = Scene("rightPos"), rightOpenPos = Scene("rightOpenPos");
  Ref<Skeleton> drawer = Scene("drawer");
  Ref<Node> drawerContents = Scene("drawerContents"), key = Scene("key");
  Ref<Node> wish = Scene("wish");  // for the two tools
  Ref<Node> peopleLeftRect = Scene("peopleLeftRect"), peopleKnifeRect = Scene("peopleKnifeRect");
  Ref<Skeleton> peopleLockL = Scene("peopleLockL"), peopleLockR = Scene("peopleLockR");
  /// Each follows its prisoner, with its picture as a hidden child, until that one is free.
  Ref<Body> ironEndLeft = Scene("ironEndLeft"), ironEndRight = Scene("ironEndRight");
  Ref<Rope> ironLeftRoot = Scene("ironLeftRoot"), ironRightRoot = Scene("ironRightRoot");
  Ref<Node> links = Scene("links");          // of both chains; what lies above the wheels does not show
  Ref<Node> tautChain = Scene("tautChain");  // which bears the shelf
  float chainLength = Scene("chainLength");
  Ref<Node> rightWheel = Scene("rightWheel"), windRect = Scene("windRect"), cirleL = Scene("cirleL");
  Ref<Skeleton> wind = Scene("wind"), downDoor = Scene("downDoor"), upDoor = Scene("upDoor");
  // A place for each of the two.
  std::vector<Ref<Node>> downDoorPos = Scene("downDoorPos"), upPos = Scene("upPos");
  std::vector<Ref<Node>> radioPos = Scene("radioPos"), midPos = Scene("midPos");
  Ref<Node> tape = Scene("tape"), saw = Scene("saw");
  Ref<Node> radioRect = Scene("radioRect"), scalesRect = Scene("scalesRect"), pipeRect = Scene("pipeRect");
  Ref<Skeleton> radio = Scene("radio"), office = Scene("office"), stoneHuman = Scene("stoneHuman");
  Ref<Skeleton> pipeTop = Scene("pipeTop"), smokePipe = Scene("smokePipe");
  Ref<Skeleton> scales = Scene("scales"), wallPic = Scene("wallPic");
  Ref<BoneFollower> bowl = Scene("bowl");  // in the statue's hands
  Ref<Spout> waterPipe = Scene("waterPipe");
  Ref<Collider> bowlTrigger = Scene("bowlTrigger");

  // Empty while nothing is being wound; OnUpdate tests it in each frame.
  Ref<Body> ironPoint;  // what the winch is drawing in
  float timer = 0;
  // Pieces drawn in so far, the hook being the first.
  int linksWound = 0;
  size_t upstairs = 0;
  bool isPeopleOnLeft = false, isDrawerOpen = false, isFitMagnet = false, isFitKnife = false;
  bool areAtDownDoor = false, isFitRightHook = false, isShelfUp = false, isStoneHumanFall = false;
  bool isGetBowl = false, isWaterInBowl = false, isPictureUp = false;
};
COMPONENT(Action109).Offers("BowlTrigger", &Action109::BowlTrigger);
