/*
 * Brings three strands together in one fire: the wine that soaks the sack, the camper lured down
 * to the beach, and the board lit in the flames. Each strand moves on through timers, walks and
 * collisions, and leaves its state in a few flags. UseBoard2 sets the sack alight and reads them:
 * a dry sack gives a small fire that both men flee, a wet one a big fire that kills the cook, and
 * the camper too if he is on the beach. The pad of the safe and the coconut's collisions come in
 * through the names offered at the end.
 */
#include "levelkit/level.h"

/// A coconut knocks a bottle of wine into a sack of charcoal, and music brings an angry camper down to the
/// beach. A burning board then starts the barbecue for him and the cook beside it.
class Action78 : public ActionModel {
 public:
  STEPS(ClickBarrier = 1, GetBoard, ClickCar, OpenSafeBox, CloseSafeBox, GetWine, UseWine, ClickMusicBox,
        SlideSan, ClickCocoTree, UseBoard, UseBoard2, Input1 = 21, ClickCrab = 30)
  Action78() {
    dragsOnlyHinted = true;
    On(Step::ClickBarrier, &Action78::ClickBarrier);
    On(Step::ClickCar, &Action78::ClickCar);
    On(Step::UseWine, &Action78::UseWine, MayFail);
    On(Step::ClickMusicBox, &Action78::ClickMusicBox);
    On(Step::SlideSan, &Action78::SlideSan);
    On(Step::ClickCocoTree, &Action78::ClickCocoTree, MayFail);
    On(Step::UseBoard, &Action78::UseBoard, MayFail);
    On(Step::UseBoard2, &Action78::UseBoard2, MayFail);
  }

  bool IsPreHelpFinish(int step) override {
    // Putting the board into the fire is not enough here: the step counts once BoardBurns has made
    // the board draggable again, 1 s after the drop.
    return step == Step::UseBoard ? _getFireBoard : ActionModel::IsPreHelpFinish(step);
  }

  // The hint for the wine waits out the opening of the safe, and the one for UseBoard stops once a
  // board lies in the fire. UseBoard2 is hinted when the sack is wet and the camper stands beside
  // it, the state in which both men die.
  bool HoldsHint(int step) override {
    return (step == Step::GetWine && IsPending(&Action78::CanGetWine)) ||
           (step == Step::UseBoard && _board) || (step == Step::UseBoard2 && !(_wetBag && _peopleWait4Death));
  }

  // -- The safe
  void ClearInput() { pad->Clear(); }
  void StopErrorLight() { errorLight->Play("idle"); }

  void PwdError() {
    for (const Ref<Node>& light : lights) light->SetActive(false);
    errorLight->Play("wrong");
  }

  void PwdRight() {
    PlaySound("unlock");
    safeBoxSpine->Play("open");
    After(0.667f, &Action78::CanGetWine);
  }

  // -- What a coconut meets
  void SanTriggerCoco(Collider& nut, Node&) {
    sanSpine->Play(_slideSan ? "open2" : "open");
    // Once slid aside it lets the nut fall on, with its body and collider untouched.
    if (_slideSan) return;
    PlaySound("spring");
    // The nut stays for another second to play its clip, and without its collider it can set off
    // nothing else in that time.
    nut.SetEnabled(false);
    nut.node.Get<Body>()->Hold();
    nut.node.Get<Skeleton>()->Play("animation");
    nut.node.Destroy(1);
  }

  void WineTriggerCoco(Collider& nut, Node&) {
    PlaySound("glass");
    // ClickCocoTree has already reported the step if path and bottle were ready at the shake, so
    // it is reported here just when that did not happen.
    if (!Hints().isDoStep(int(Step::ClickCocoTree)))
      Done(Step::ClickCocoTree);  // shaken off before the bottle stood
    nut.node.Destroy();
    _wine->Get<Skeleton>()->Play("drop");
    // A second nut must not break the bottle again and start another BagWet.
    wineTriggerGo->SetActive(false);
    After(0.5f, &Action78::BagWet);
  }

  void FloorColliderCoco(Collider& nut, Node&) {
    Effect::Show("FX/Rubble", nut.node, 0.5f);
    nut.node.Destroy();
  }

 private:
  // The values index movePoints directly, so the scene's list has to keep this order.
  enum Point { CrabExit, StairTop, StairFoot, BySack, RoadExit, BeachExit, CookExit };

  People& Camper() const { return *peoples[0]; }
  People& Cook() const { return *peoples[1]; }

  // -- The van
  void ClickCar() {
    PlaySound("door");
    carSpine->Play("open");
    After(0.8f, [this] { crabFaceSpine->Play("tanhao"); });
    After(1.8f, [this] { crabMove->Init(movePoints[CrabExit]->Position(), 15, "walk", "walk", {}); });
  }

  // -- The wine
  void CanGetWine() { SetTouchable(wineTouch, true); }

  void UseWine() {
    if (!DropOn(wineRect)) return;
    wineRect->DestroyChildren();  // the outline
    // From here on _wine also serves as the sign that the bottle stands; ClickCocoTree tests it.
    _wine = Place(wineRect);
    _wine->Get<Skeleton>()->Play("idle", true);
    wineTriggerGo->SetActive(true);
  }

  void SlideSan() {
    // The flag is set before the clip runs, so a nut that arrives during the slide already passes.
    _slideSan = true;
    PlaySound("whoosh");
    sanSpine->Play("slide");
    sanSpine->Queue("idle2", true);
  }

  void ClickCocoTree() {
    coconutSpine->Play("shake");
    // Each shake drops a new nut, and the step stays open until the way is clear and the bottle
    // stands, so an early shake costs nothing.
    Build("Action/Action078/Coconut", cocoParent);
    if (_slideSan && _wine) Done();
  }

  void BagWet() {
    // This comes 0.5 s after the hit; a fire lit from now on is the big one.
    _wetBag = true;
    PlaySound("splash");
    bagSpine->Play("open");
    spout->Open();
    Cook().PlayFace(FaceType::wenhao);
    Ease::FadeTo(_wine, 0, fadeOutSpeed);
  }

  // -- The camper
  void ClickMusicBox() {
    PlaySound("band");
    musicBoxSpine->Play("on");
    musicBoxSpine->Queue("idle_on", true);
    After(1, &Action78::AfterMusicPlay);
  }

  // Each leg names the method that starts the next: StairTop leads to MoveToPoint2, StairFoot to
  // MoveToPoint3, and BySack to PeopleWait4Death.
  void Walk(Point to, float speed, void (Action78::*arrived)()) {
    Camper().InitMove(movePoints[to]->Position(), speed, {this, arrived});
  }

  void AfterMusicPlay() {
    Every(0, 4, [this] { Camper().PlayFace(FaceType::shengqi); });
    Camper().IdleType = AnimationType::Idle;
    Walk(StairTop, 10, &Action78::MoveToPoint2);
  }

  void MoveToPoint2() {
    // The flag holds just for the leg from StairTop to StairFoot. With _peopleInLevel1, set at the
    // foot, it tells the fire whether he is still above, on the stairs or on the beach.
    isOnStairs = true;
    Camper().node.SetParent(peopleParent);
    Walk(StairFoot, 15, &Action78::MoveToPoint3);
  }

  void MoveToPoint3() {
    isOnStairs = false;
    _peopleInLevel1 = true;
    Walk(BySack, 10, &Action78::PeopleWait4Death);
  }

  void PeopleWait4Death() { _peopleWait4Death = true; }

  // -- The fire
  void ClickBarrier() {
    Node& board = m_InputItem->node;
    const Ref<Body> body = board.Get<Body>();
    body->Release();
    // The push is sideways but acts 10 units below the board's position, so the board turns as it
    // flies off.
    body->AddForceAt({100, 0}, Vec2(board.Position()) - Vec2{0, 10});
    // The same item serves the next step: the loosened board is now clicked to be picked up.
    m_InputItem->Become(TouchType::Click, Step::GetBoard);
  }

  void UseBoard() {
    if (!DropOn(fireRect)) return;
    fireRect->DestroyChildren();  // the outline
    _board = Place(fireRect, {25, -8});
    After(0.5f, [this] { _board->Find("flame")->SetActive(true); });
    After(1, &Action78::BoardBurns);
  }

  void BoardBurns() {
    const Ref<InputItem> board = _board->Get<InputItem>();
    board->Become(TouchType::Drag, Step::UseBoard2);
    board->isBack = true;
    SetTouchable(_board, true);
    _getFireBoard = true;
  }

  void UseBoard2() {
    // Between the hit on the bottle and the wet sack the outcome is open, so the board is refused:
    // with the tree's step done and _wetBag still false, the drop has no effect.
    const bool isWineOnItsWay = !_wetBag && Hints().isDoStep(int(Step::ClickCocoTree));
    // The pool counts as a target just when there is wine in it; a dry sack has to be touched
    // itself.
    const bool isOnWine = _wetBag && LiesOn(pool);
    if (!(isOnWine || LiesOn(bagSpine->node)) || isWineOnItsWay) return;  // back into the fire
    DropOn({bagSpine->node, pool});
    Decide();
    (_wetBag ? bigFireGo : smallFireGo)->SetActive(true);
    if (!_wetBag) {
      After(1, &Action78::PeopleFright);
      // With a dry sack nobody dies: the cook runs for CookExit at the same moment as PeopleFright
      // sends the camper off.
      After(1, [this] { Cook().Flee(movePoints[CookExit], 1, 12, {}); });
      return;
    }
    After(1, &Action78::FireMove);
  }

  void FireMove() {
    fireMoveEffect->SetActive(true);
    Cook().Startle();
    // HandlePeopleLogic looks at the flags 1 s later. If he walked on, he could reach the foot by
    // then and be counted as on the beach.
    if (isOnStairs) Camper().Stop();  // he would walk into the fire
    // A camper still on his way from the stairs to the sack is not startled and keeps walking.
    if (isOnStairs || _peopleWait4Death) Camper().Startle();
    After(1, &Action78::HandlePeopleLogic);
  }

  void HandlePeopleLogic() {
    // Waiting by the sack or walking towards it, he dies; above or on the stairs, he flees. The
    // cook dies in each case.
    _peopleInLevel1 ? Camper().Die() : PeopleFright();  // on the beach, he has walked into it by now
    Cook().Die();
  }

  void PeopleFright() {
    // Off the stairs one run is enough: to BeachExit from the beach, to RoadExit from above. From
    // the stairs he first has to climb back to StairTop, and his arrival there starts the run to
    // RoadExit.
    if (!isOnStairs) return Camper().Flee(movePoints[_peopleInLevel1 ? BeachExit : RoadExit], 1, 12);
    Camper().Flee(movePoints[StairTop], 1, 12,
                  {this, [this] { Camper().Flee(movePoints[RoadExit], 0, 12); }});
  }

  float fadeOutSpeed = Scene("fadeOutSpeed", 8.0f);
  Ref<Node> pool = Scene("pool");  // of the wine, from the sack to the two men
  std::vector<Ref<People>> peoples = Scene("peoples");
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // by Point
  Ref<Node> peopleParent = Scene("peopleParent");           // draws the camper among the things on the beach
  Ref<Skeleton> carSpine = Scene("carSpine"), crabFaceSpine = Scene("crabFaceSpine");
  Ref<Move> crabMove = Scene("crabMove");
  Ref<CodeEntry> pad = Scene("pad");
  std::vector<Ref<Node>> lights = Scene("lights");  // of its keys
  Ref<Skeleton> errorLight = Scene("errorLight"), safeBoxSpine = Scene("safeBoxSpine");
  Ref<Node> wineTouch = Scene("wineTouch"), wineRect = Scene("wineRect"),
            wineTriggerGo = Scene("wineTriggerGo");
  Ref<Skeleton> musicBoxSpine = Scene("musicBoxSpine"), coconutSpine = Scene("coconutSpine");
  Ref<Skeleton> sanSpine = Scene("sanSpine"), bagSpine = Scene("bagSpine");
  Ref<Spout> spout = Scene("spout");
  Ref<Node> cocoParent = Scene("cocoParent"), fireRect = Scene("fireRect");
  Ref<Node> bigFireGo = Scene("bigFireGo"), smallFireGo = Scene("smallFireGo"),
            fireMoveEffect = Scene("fireMoveEffect");

  // Both are null until their drop succeeds, and the code above tests them as flags.
  Ref<Node> _wine, _board;  // once they are put down
  bool _slideSan = false, _wetBag = false, _getFireBoard = false;
  bool isOnStairs = false, _peopleInLevel1 = false, _peopleWait4Death = false;
};
COMPONENT(Action78)
    .Offers("ClearInput", &Action78::ClearInput)
    .Offers("StopErrorLight", &Action78::StopErrorLight)
    .Offers("PwdError", &Action78::PwdError)
    .Offers("PwdRight", &Action78::PwdRight)
    .Offers("SanTriggerCoco", &Action78::SanTriggerCoco)
    .Offers("WineTriggerCoco", &Action78::WineTriggerCoco)
    .Offers("FloorColliderCoco", &Action78::FloorColliderCoco);
