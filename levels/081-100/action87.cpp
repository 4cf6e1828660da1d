/*
 * Two choices meet in StartThrowBomb: where the lamp stands and which bomb is loaded. The signal
 * starts a chain of timers that ends in a landing handler for that place and kind. A dummy on the
 * crate opens the way to the knife, the nails, the board and at last the real bombs. A real bomb
 * thrown at the net or the crate settles the level; in the tub it changes nothing, and another can
 * follow.
 */
#include "levelkit/level.h"

/// A recruit throws whatever the pipe hands him to wherever the lamp shines. A dummy cracks the crate with
/// the knife that frees the real bombs, and one of these comes back off the net, mast and lookout and all.
class Action87 : public ActionModel {
 public:
  STEPS(ClickRightBtn = 1, ClickSignalLight, GetKnife, UseKnife, SlideBoard, GetRealBombBox, GetBombBox,
        UseRealBombBox, ClickLeftBtn, ClickSignalLight2, UseUnrealBombBox = 20, GetRealBombBox2, UseKnife2,
        SlideLight, SlideLightLeft)
  Action87() {
    On(
        Step::ClickRightBtn, [this] { MoveLight(1); }, MayFail);
    On(
        Step::ClickLeftBtn, [this] { MoveLight(-1); }, MayFail);
    On(Step::SlideLight, &Action87::SlideLight);
    for (const Step step : {Step::ClickSignalLight, Step::ClickSignalLight2})
      On(step, &Action87::ClickSignalLight);
    for (const Step step : {Step::UseKnife, Step::UseKnife2}) On(step, &Action87::UseKnife, MayFail);
    On(Step::SlideBoard, &Action87::SlideBoard);
    for (const Step step : {Step::GetBombBox, Step::GetRealBombBox2}) On(step, &Action87::GetBombBox);
    On(Step::UseRealBombBox, &Action87::UseRealBombBox, MayFail);
    On(Step::UseUnrealBombBox, &Action87::UseUnrealBombBox, MayFail);
  }

  void OnUpdate() override { TickLightPos(); }

  void Drag() override {
    // The knife keeps its own step while UseKnife2 is hinted, so limiting drags to the hinted step
    // would shut it out just when it is needed.
    dragsOnlyHinted = !IsHinted(Step::UseKnife2);
    ActionModel::Drag();
  }

  /// Nothing in the scene carries these three steps: the knife, the signal and the lamp have their own.
  bool Passes(int step, int hinted) const override {
    return step == hinted || hinted == Step::UseKnife2 || hinted == Step::ClickSignalLight2 ||
           hinted == Step::SlideLightLeft;
  }

  bool IsPreHelpFinish(int step) override {
    // Asks whether the crate is cracked, not whether the signal was tapped: a throw that lands
    // elsewhere leaves the step open.
    if (step == Step::ClickSignalLight) return _unrealBoomFall;
    if (step == Step::GetBombBox) return _bombState != BombState::UnrealBomb;
    if (step == Step::UseRealBombBox) return _bombState == BombState::RealBomb;
    if (step == Step::UseUnrealBombBox) return _bombState != BombState::NoBomb;
    if (step == Step::UseKnife2) return isNailOut[0];
    if (step == Step::SlideLight) return _curLightPos == atCrate;
    if (step == Step::SlideLightLeft) return _curLightPos == atNet;
    return true;
  }

  /// What is to be done next depends on how the thing under way ends.
  bool HoldsHint(int) override {
    return isSignalLighting || _curLightPos != _targetLightPos || IsPending(&Action87::CanGetKnife) ||
           IsPending(&Action87::UseKnifeEnd) || IsPending(&Action87::CanGetRealBombBox) ||
           IsPending(&Action87::UseRealBombBoxEnd);
  }

 private:
  // The order picks the clip in Load: RealBomb is 0 and plays idle2, UnrealBomb idle1, NoBomb
  // idle3.
  enum class BombState { RealBomb, UnrealBomb, NoBomb };
  static constexpr int atNet = 0, atTub = 1, atCrate = 2;
  static constexpr std::array<float, 3> _lightPosList{43, 200, 290};

  // -- The lamp
  void MoveLight(int way) {
    PlaySound("switch");
    // Counted from where the lamp last came to rest, not from its target, so taps on the way don't
    // add up: two quick taps right from the net both aim at 1, the tub.
    _targetLightPos = std::clamp(_curLightPos + way, atNet, atCrate);
  }

  void SlideLight() {
    // Its arrows go along with it: a second tap in a row was meant for the one that has just left.
    if (!Input().hasSwiped && _curLightPos != _targetLightPos) return;
    MoveLight(m_InputType == InputType::Left ? -1 : 1);
  }

  void TickLightPos() {
    leftBtnGo->SetActive(_targetLightPos < _curLightPos);
    rightBtnGo->SetActive(_targetLightPos > _curLightPos);
    const float goal = _lightPosList[_targetLightPos], from = lightTrans->LocalPosition().x;
    // Covers a share of the remaining way each frame. At speed 10 and a frame of 0.02 seconds that
    // is a fifth: from 200 towards 290 the first step is 18, to 218. Once a step would be 1 or
    // less, here with 5 or less to go, the lamp snaps to its goal.
    const float x = Lerp(from, goal, lightMoveSpeed * Time::Delta());
    const bool isThere = std::abs(x - from) <= 1;
    lightTrans->SetLocalPosition({isThere ? goal : x, 0});
    // _curLightPos changes on arrival alone, so a bomb thrown while the lamp is moving still goes
    // to the old place. The lines below run once for each arrival, since on later frames the old
    // and new values are equal.
    if (!isThere || std::exchange(_curLightPos, _targetLightPos) == _targetLightPos) return;
    if (_curLightPos == atNet) Done(Step::ClickLeftBtn);
    if (_curLightPos == atCrate) Done(Step::ClickRightBtn);
  }

  // -- The throw
  void ClickSignalLight() {
    if (_bombState == BombState::NoBomb) return;
    PlaySound("bell");
    SetTouchable(signalLightSpine, false);
    isSignalLighting = true;
    signalLightSpine->Play("red2green");
    signalLightSpine->Queue("green2red");
    signalLightSpine->Queue("idle_red", true);
    // Fixed now, because the box can be taken out or changed before the bomb leaves 1.563 seconds
    // later, and _bombState may be different by then.
    isRealThrow = _bombState == BombState::RealBomb;
    pipeSpine->Play(isRealThrow ? "open2" : "open1");
    After(1.333f, &Action87::AfterCreateBomb);
  }

  void AfterCreateBomb() {
    peoples[0]->Play(isRealThrow ? "throwReal" : "throwDummy");
    peoples[0]->peopleSpine->Queue("idle", true);
    Load(_bombState);
    After(0.23f, &Action87::StartThrowBomb);
  }

  void StartThrowBomb() {
    PlaySound("whoosh");
    bombSpine->node.SetActive(true);
    // The clips number the net 3, the tub 1 and the crate 2, so a real bomb to the net is Throw_a3
    // and a dummy to the crate Throw_b2.
    bombSpine->Play(Join("Throw_", isRealThrow ? "a" : "b", _curLightPos == atNet ? 3 : _curLightPos));
    if (_curLightPos == atNet) {
      netSpine->Play("bounce");
      After(0.5f, isRealThrow ? &Action87::RealBombBack : &Action87::UnrealBombBack);
    } else if (_curLightPos == atTub) {
      After(0.7f, &Action87::BombInTub);
    } else if (isRealThrow) {
      After(0.733f, &Action87::RealBombFall);
    } else {
      After(0.833f, &Action87::UnrealBombFall);
    }
    const bool isLast = isRealThrow && _curLightPos != atTub;
    // Works again while this bomb is in the air, unless the level is settled. A tap at once puts
    // AfterCreateBomb 1.333 seconds off, later than the longest flight of 0.833, so EndThrow finds
    // it pending and isSignalLighting stays true.
    SetTouchable(signalLightSpine, !isLast);
    if (isLast) Decide();
  }

  /// The next bomb may be on its way already.
  void EndThrow() { isSignalLighting = IsPending(&Action87::AfterCreateBomb); }

  void BombInTub() {
    PlaySound("splash");
    EndThrow();
  }

  void UnrealBombFall() {
    bombSpine->node.SetActive(false);
    EndThrow();
    // Later dummies simply vanish; the crate cracks and gives up the knife once.
    if (std::exchange(_unrealBoomFall, true)) return;
    PlaySound("crash");
    boxSpine->Play("xiangzi_posui1");
    knifeTouch->SetActive(true);
    After(1, &Action87::CanGetKnife);
  }

  void UnrealBombBack() {
    PlaySound("spring");
    bombSpine->node.SetActive(false);
    EndThrow();
    if (std::exchange(_unrealBombBackTrigger, true)) return;
    peoples[0]->Play(AnimationType::Startle);
    peoples[0]->PlayFace(FaceType::wenhao);
    After(1, [this] { peoples[0]->Play(AnimationType::Idle, true); });
  }

  // -- The ends
  void Explode(Node& blast) {
    bombSpine->node.SetActive(false);
    blast.SetActive(true);
    Shake(5);
  }

  void RealBombBack() {
    Explode(*boom);
    After(0.2f, &Action87::AllPeopleDeath);
  }

  void AllPeopleDeath() {
    const Ref<People> lookout = peoples[1];
    // The lookout is passed over here because he goes down with the mast on his own timers: he
    // topples at 0.58 seconds and dies at 1.
    for (const Ref<People>& person : peoples)
      if (person != lookout) person->Die();
    flagSpine->Play("collapse");
    lookout->Startle();
    After(0.58f, [this, lookout] {
      lookout->node.SetParent(peopleFallParent);
      lookout->Play("topple");
    });
    After(1, [lookout] {
      Effect::Show("FX/Rubble", lookout->moveRoot);
      lookout->Death();
    });
  }

  void RealBombFall() {
    Explode(*smallBoom);
    peoples[0]->Flee(movePoints[0], 1, 12);
    peoples[2]->Flee(movePoints[1], 1, 12);
    peoples[1]->Play(AnimationType::Startle);
    for (const Ref<People>& person : peoples) person->PlayFace(FaceType::wenhao);
    After(1, [this] { peoples[1]->Play(AnimationType::Idle, true); });
  }

  // -- The knife and the board
  void CanGetKnife() { SetTouchable(knifeTouch, true); }

  void UseKnife() {
    for (const int nail : {0, 1}) {
      // The nails can be pulled in either order, each reporting its own step. A knife that lies on
      // neither changes nothing.
      if (isNailOut[nail] || !LiesOn(nailSpines[nail]->node)) continue;
      Done(nail == 0 ? Step::UseKnife2 : Step::UseKnife);
      isNailOut[nail] = true;
      _knife = Place(nailSpines[nail]->node, {33, -52});
      _knife->Get<ClipPlayer>()->Play("pry");
      nailSpines[nail]->Play("animation");
      After(1, &Action87::UseKnifeEnd);
      return;
    }
  }

  void UseKnifeEnd() {
    // The first nail gives the knife back for the second; after both it is used up and the board
    // comes free.
    if (!isNailOut[0] || !isNailOut[1]) return PutBack(_knife);
    UseUp(_knife);
    SetTouchable(boardSpine, true);
  }

  void SlideBoard() {
    PlaySound("door");
    boardSpine->Play("action");
    After(0.6f, &Action87::CanGetRealBombBox);
  }

  void CanGetRealBombBox() {
    peoples[1]->PlayFace(FaceType::wenhao);
    SetTouchable(realBombTouch, true);
  }

  // -- The boxes
  void Load(BombState bombs) {
    constexpr const char* clips[] = {"idle2", "idle1", "idle3"};
    _bombState = bombs;
    pipeSpine->Play(clips[static_cast<int>(bombs)], true);
  }

  void GetBombBox() {
    Load(BombState::NoBomb);
    dummyBox = none;
    GetItem();
  }

  void UseUnrealBombBox() {
    // _realBombBox is set as the real box goes in, but _bombState stays as it was until
    // UseRealBombBoxEnd 0.933 seconds later. Testing the state alone would let a dummy in during
    // that gap.
    if (!DropOn(bombBoxRect, _bombState == BombState::NoBomb && !_realBombBox)) return;
    dummyBox = Place(bombBoxRect);
    dummyBox->Get<InputItem>()->Become(TouchType::Click, Step::GetBombBox);
    Load(BombState::UnrealBomb);
  }

  void UseRealBombBox() {
    if (!DropOn(bombBoxRect)) return;
    _realBombBox = Place(bombBoxRect, {176, 184});
    _realBombBox->Get<ClipPlayer>()->Play("load");
    After(0.933f, &Action87::UseRealBombBoxEnd);
    // The real box may go in over the dummy. The dummy is then locked, so that it can't be taken
    // while the real one loads, and the step of removing it counts as done.
    if (!dummyBox) return;
    SetTouchable(dummyBox, false);
    Done(Step::GetBombBox);
  }

  void UseRealBombBoxEnd() {
    PlaySound("unlock");
    if (dummyBox) dummyBox->SetActive(false);
    Load(BombState::RealBomb);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the thrower, the lookout, the sergeant
  std::vector<Ref<Node>> movePoints = Scene("movePoints");
  Ref<Node> lightTrans = Scene("lightTrans"), leftBtnGo = Scene("leftBtnGo"),
            rightBtnGo = Scene("rightBtnGo");
  float lightMoveSpeed = Scene("lightMoveSpeed", 10.0f);
  Ref<Skeleton> signalLightSpine = Scene("signalLightSpine"), pipeSpine = Scene("pipeSpine");
  Ref<Skeleton> bombSpine = Scene("bombSpine"), netSpine = Scene("netSpine"), boxSpine = Scene("boxSpine");
  Ref<Skeleton> boardSpine = Scene("boardSpine"), flagSpine = Scene("flagSpine");
  std::vector<Ref<Skeleton>> nailSpines = Scene("nailSpines");
  Ref<Node> boom = Scene("boom"), smallBoom = Scene("smallBoom"),
            peopleFallParent = Scene("peopleFallParent");
  Ref<Node> knifeTouch = Scene("knifeTouch"), realBombTouch = Scene("realBombTouch");
  Ref<Node> bombBoxRect = Scene("bombBoxRect");
  Ref<Node> dummyBox = Scene("dummyBox");  // while it is in the dispenser

  Ref<Node> _knife, _realBombBox;
  BombState _bombState = BombState::UnrealBomb;
  int _curLightPos = atTub, _targetLightPos = atTub;
  std::array<bool, 2> isNailOut{};
  bool isSignalLighting = false;  // from the signal until the bomb has landed
  bool isRealThrow = false, _unrealBoomFall = false, _unrealBombBackTrigger = false;
};
COMPONENT(Action87);
