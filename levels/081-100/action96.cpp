/*
 * Runs two chains of events that must meet before the lantern falls. In one, wine from the tap
 * fills the cup and draws both drinkers; strong wine makes them drunk, one upsets the bucket, and
 * the freed handle sets off the alarm. In the other, the phone wakes the lodger, who goes down by
 * the lift once he hears the alarm. Both keep their progress in flags, which LightFire reads along
 * with the lodger's position to settle who flees and who burns.
 */
#include "levelkit/level.h"

/// Strong wine in the cask of a harbour tavern floods its floor, and a drunk guest kicks over the ash pail.
/// The ash sets off the smoke alarm, the fireman who lodges upstairs comes to look, and the lantern falls.
class Action96 : public ActionModel {
 public:
  STEPS(DragBottle = 1, GetStrongWine, UseStrongWine, ClickWineSwitch, SlideHandle, OpenPhone, ClickEarth,
        ClickTimeArea, SlideLight, ClosePhone, DragBottleInHelp = 20)
  Action96() {
    On(Step::DragBottle, &Action96::DragBottle, MayFail);
    On(Step::UseStrongWine, &Action96::UseStrongWine, MayFail);
    On(Step::ClickWineSwitch, &Action96::ClickWineSwitch);
    On(Step::SlideHandle, &Action96::SlideHandle);
    On(Step::ClickEarth, &Action96::ClickEarth);
    On(Step::ClickTimeArea, &Action96::ClickTimeArea, MayFail);
    On(Step::SlideLight, &Action96::SlideLight);
  }

  void Init() override {
    ActionModel::Init();
    // The order of the children is the order in which the rack is searched, so it also decides
    // which move a hint picks first.
    _slotList = slotParent->Children();
  }

  bool Passes(int step, int hinted) const override {
    // Bottles carry DragBottle, while the hint for the rack has a step of its own, so this pair
    // must be let through.
    return step == hinted || (step == Step::DragBottle && hinted == Step::DragBottleInHelp);
  }

  void Drag() override {
    if (!m_InputItem || (Hints().isHelping && !Passes(m_InputItem->stepIndex, Hints().helpStep))) return;
    if (m_InputItem->stepIndex == Step::DragBottle) m_InputItem->node.Parent()->ToFront();
    ActionModel::Drag();
  }

  bool IsPreHelpFinish(int step) override {
    // This question also does work: FindDragBottleHelp marks the next move. It is skipped once the
    // rack is solved.
    if (step == Step::DragBottleInHelp) return _allBottleRight || FindDragBottleHelp();
    // An open tap is not enough, since it can be opened for the weak wine, too.
    if (step == Step::ClickWineSwitch) return _curStrongWine && wineParent->IsOpen();
    if (step == Step::ClickEarth) return timeAreaPage->IsActive();
    if (step == Step::ClickTimeArea) return _curTimeArea == RightTimeArea;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (step == Step::GetStrongWine) return !isSignUp;
    if (step == Step::ClickWineSwitch) return !_curStrongWine;
    if (step == Step::SlideHandle) return !isHandleFree;
    if (step == Step::ClickEarth) return !phoneGo->IsOpen();
    if (step == Step::ClickTimeArea) return IsPending(&Action96::AfterClickTimeArea);
    return step == Step::SlideLight && !IsAtPost();
  }

  void CupTriggerWine(Collider&, Node&) {
    // The first drop fills the cup; later ones do nothing until PeopleDrinkWineEnd marks it empty
    // again.
    if (!std::exchange(_cupEmpty, false)) return;
    cupSpine->Play(_curStrongWine ? "action2" : "action");
    After(1.5f, &Action96::AttractPeoples);
  }

  void FloorColliderWine(Collider& drop, Node&) {
    drop.node.Get<Body>()->AddForce({Random::Int(0, 2) == 0 ? -50.0f : 50.0f, 0});
    drop.node.tag = "Untagged";
  }

  /// Once the floor is awash, the drain under the tap takes the rest.
  void CountWine() {
    // Drops count once the strong wine is drunk. With a limit of 100, the 101st switches on the
    // trigger that PeopleDrinkWine had switched off and lowered.
    if (_startCounter && ++_wineInFloorCount > maxWineCount) wineTriggerGo->SetActive(true);
  }

 private:
  /// The places in `movePoints`.
  enum Point {
    // The names serve as indexes, so their order must match the scene's list: Post is 1, Home1 is
    // 3.
    LiftAbove,
    Post,
    Cup1,
    Home1,
    Cup2,
    Home2,
    Bucket,
    Exit,
    LiftBelow,
    Phone,
    Landing,
    ExitBelow,
    ExitAbove
  };
  static constexpr int RightTimeArea = 2;
  Vec3 At(Point point) const { return movePoints[point]->Position(); }
  auto Drinkers() const { return peoples | std::views::drop(1); }

  // -- The rack. Slots and bottles are named by their colour, a "_" and anything.
  static std::string ColourOf(const Node& thing) { return thing.Name().substr(0, thing.Name().find('_')); }
  static bool IsEmpty(const Ref<Node>& slot) { return slot->ChildCount() == 0; }
  // An empty slot is not wrong, so the rack is solved as soon as each bottle is home. A bottle
  // red_1 is at home in a slot red_2, as both give red.
  static bool IsWrong(const Ref<Node>& slot) {
    return !IsEmpty(slot) && ColourOf(*slot->Child(0)) != ColourOf(*slot);
  }

  void DragBottle() {
    const Ref<Node> bottle = m_InputItem->node;
    const bool isLed = IsHinted(Step::DragBottleInHelp);
    const auto target = std::ranges::find_if(
        _slotList, [this](const Ref<Node>& slot) { return IsEmpty(slot) && LiesOn(slot); });
    // While the hint leads, just the marked bottle in the marked slot is accepted.
    if (target == _slotList.end() || (isLed && (bottle != _startBottle || *target != _targetSlot))) return;
    PlaySound("tap");
    bottle->SetParent(*target, Keep::Local);
    bottle->SetLocalPosition({});
    CheckAllBottleRight();
    // CheckAllBottleRight must run first, as its flag decides whether the led step ends or goes on
    // to another hint.
    if (isLed) _allBottleRight ? Done(Step::DragBottleInHelp) : DoneAndNextHint(Step::DragBottleInHelp);
  }

  void CheckAllBottleRight() {
    if (_allBottleRight || std::ranges::any_of(_slotList, IsWrong)) return;
    _allBottleRight = true;
    PlaySound("unlock");
    signSpine->Play("up");
    After(1.3f, [this] {
      SetTouchable(strongWineTouch, true);
      isSignUp = true;
    });
  }

  /// Marks the next move for the hint, one that brings a bottle home if there is any. True when none is left.
  bool FindDragBottleHelp() {
    const auto firstWrong = std::ranges::find_if(_slotList, IsWrong);
    if (firstWrong == _slotList.end()) return true;
    for (const Ref<Node>& from : _slotList | std::views::filter(IsWrong))
      for (const Ref<Node>& to : _slotList | std::views::filter(IsEmpty))
        if (ColourOf(*from->Child(0)) == ColourOf(*to)) {
          MarkMove(from, to);
          return false;
        }
    // No bottle can go home, so the first wrong one is parked in an empty slot, which the rack
    // must have. With red in the blue slot, blue in the red slot and the green slot empty, red
    // goes to green; the next two searches then bring blue and red home.
    MarkMove(*firstWrong, *std::ranges::find_if(_slotList, IsEmpty));
    return false;
  }

  void MarkMove(Ref<Node> from, Ref<Node> to) {
    _startBottle = from->Child(0);
    _targetSlot = to;
    // These two nodes show the move; `_startBottle` and `_targetSlot` hold the real bottle and
    // slot, against which DragBottle checks.
    startBottle->SetPosition(from->Position());
    targetSlot->SetPosition(to->Position());
  }

  // -- The cask
  void UseStrongWine() {
    if (!DropOn(strongWineRect)) return;
    PlaySound("splash");
    outline->SetActive(false);
    Place(strongWineRect);
    Work("running96", 1.333f);
    // The flag changes when the pouring is over, so wine drunk before that still counts as weak.
    After(1.333f, &Action96::UseStrongWineEnd);
  }

  void UseStrongWineEnd() {
    _curStrongWine = true;
    wineParent->color = redWine;
    gauge->SetActive(true);
    puddle->SetActive(true);
  }

  void ClickWineSwitch() {
    PlaySound("switch");
    // The tap stays locked until CloseWineSwitch, which just the weak round calls. Strong wine
    // therefore runs on and can flood the floor.
    SetTouchable(wineSwitchSpine, false);
    wineSwitchSpine->Play("action");
    wineParent->Open();
  }

  void CloseWineSwitch() {
    SetTouchable(wineSwitchSpine, true);
    wineSwitchSpine->Play("shut");
    wineParent->Close();
  }

  // -- The drinkers
  void WalkGladly(Point first, Point second, Callback<> arrived = {}) {
    // Once the lantern has fallen, nobody may be called back from his flight. Otherwise `arrived`
    // goes to both drinkers and so runs twice for each walk.
    if (_lightFallen) return;
    for (const int drinker : {1, 2}) {
      peoples[drinker]->PlayFace(FaceType::xin);
      peoples[drinker]->InitMove(At(drinker == 1 ? first : second), 10, "walk2", "", arrived);
    }
  }

  void AttractPeoples() { WalkGladly(Cup1, Cup2, {this, &Action96::PeopleDrinkWine}); }

  void PeopleDrinkWine() {
    // The drink begins when the second man arrives: calls 1 and 3 return, 2 and 4 go on. The count
    // is not reset, so both must arrive in each round.
    if (++_peopleDrinkCount % 2 != 0) return;
    // The cup stays hidden while they drink. PeopleDrinkWineEnd shows it again after weak wine;
    // after strong wine it stays hidden.
    cupSpine->color.a = 0;
    for (const Ref<People>& drinker : Drinkers()) {
      drinker->SetScaleX(drinker == peoples[1]);
      drinker->Play(_curStrongWine ? AnimationType::Drink_Liqueur2 : AnimationType::Drink_Liqueur);
    }
    if (_curStrongWine) {
      wineTriggerGo->SetActive(false);
      wineTriggerGo->SetLocalPosition(wineTriggerGo->LocalPosition() - Vec3{0, 16});  // the glass is gone
      _startCounter = true;
      After(2, &Action96::HandleStrongWineLogic);
    } else {
      cupSpine->Play("idle0");
      CloseWineSwitch();
      // What is still in the air would float above the bare keg.
      for (const Ref<Body>& drop : wineParent->node.GetAllBelow<Body>()) drop->gravity = 10;
      After(2, &Action96::PeopleDrinkWineEnd);
    }
  }

  void PeopleDrinkWineEnd() {
    WalkGladly(Home1, Home2);
    _cupEmpty = true;
    cupSpine->color.a = 1;
  }

  void HandleStrongWineLogic() {
    Every(0, 4, [this] {
      for (const Ref<People>& drinker : Drinkers()) drinker->PlayFace(FaceType::fanzao);
    });
    Stagger(peoples[1]);
    // He goes to the bucket before he reels about, as his arrival there is what frees the handle.
    peoples[2]->InitMove(At(Bucket), 5, "walk_sleeping", "", {this, &Action96::People2FallBucket});
  }

  void Stagger(Ref<People> drunk) {
    const float left = leftScreen->Position().x, right = rightScreen->Position().x;
    Vec3 goal = drunk->moveRoot->Position();
    goal.x += Random::Int(-50, 50);
    // With the left edge at -300, a man at -280 who draws -40 would end at -320, so he gets a
    // random spot between the edges instead.
    if (goal.x < left || goal.x > right) goal.x = Random::Range(left, right);
    drunk->InitMove(goal, 5, "walk_sleeping", "", {this, [this, drunk] { Stagger(drunk); }});
  }

  // -- The alarm
  void People2FallBucket() {
    Stagger(peoples[2]);
    PlaySound("crash");
    bucketSpine->Play("action");
    After(0.5f, [this] {
      SetTouchable(handle, true);
      isHandleFree = true;
    });
  }

  void SlideHandle() {
    Ease::MoveTo(handle, handleEnd, handleMoveSpeed, {this, &Action96::HandleMoveEndLogic});
  }

  void HandleMoveEndLogic() {
    PlaySound("bell");
    airConditionerSpine->Play("kongtiao_dakai", true);
    windEffectGo->SetActive(true);
    alarmSpine->Play("animation", true);
    _alarm = true;
    // Alarm and phone can come in either order. If the lodger has already silenced the phone, he
    // is sent from here, otherwise from People0CloseClock.
    if (_people0CloseClock) People0HearsAlarm();
  }

  // -- The phone
  void ClickEarth() {
    if (phoneGo->IsOpen() && !_timeAreaRight) SwitchPage(false);
  }

  void SwitchPage(bool toTimer) {
    phoneGo->page = toTimer ? 2 : 1;
    phoneWindSpine->Play(toTimer ? "96_tan_2_2" : "96_tan_1_2");
    timerPage->SetActive(toTimer);
    timeAreaPage->SetActive(!toTimer);
  }

  void ClickTimeArea() {
    const Node& area = m_InputItem->node;
    // The number follows the first underscore: area_2 gives 2. The nodes must be named like this,
    // as std::stoi throws when it finds no digits.
    const int number = std::stoi(area.Name().substr(area.Name().find('_') + 1));
    if (!phoneGo->IsOpen() || (Hints().isHelping && number != RightTimeArea)) return;
    if (number == RightTimeArea) Done();
    _curTimeArea = number;
    timeAreaBg->SetPosition(area.Position());
    curTimeAreaTxt->text = area.GetBelow<Text>()->text;
    if (_curAnim) _curAnim->SetFlag("Play", false);
    _curAnim = area.Get<Animator>();
    _curAnim->SetFlag("Play", true);
    // Each choice restarts the 2.5 seconds, so after a quick change of mind just the last area is
    // judged.
    Cancel(&Action96::AfterClickTimeArea);
    After(2.5f, &Action96::AfterClickTimeArea);
  }

  void AfterClickTimeArea() {
    _curAnim->SetFlag("Play", false);
    SwitchPage(true);
    _timeAreaRight = _curTimeArea == RightTimeArea;
    // After a wrong area the phone stays open, and ClickEarth can bring back the list for another
    // try.
    if (!_timeAreaRight) return;
    SetTouchable(phoneSpine, false);
    After(0.5f, [this] { phoneGo->CloseForGood(); });
    After(0.7f, &Action96::PhoneClock);
  }

  // -- The lodger
  void PhoneClock() {
    PlaySound("bell");
    phoneSpine->Play("2_doudong", true);
    After(1, &Action96::People0Anger);
  }

  void People0Anger() {
    _people0NoSleep = true;
    if (_lightFallen) return;
    peoples[0]->IdleType = AnimationType::Idle;
    peoples[0]->Play(AnimationType::Anger);
    After(1, [this] { peoples[0]->Play(AnimationType::Idle, true); });
    After(1.5f, [this] {
      peoples[0]->InitMove(At(Phone), 10, "walk2", "", {this, &Action96::People0CloseClock});
    });
  }

  void People0CloseClock() {
    phoneSpine->Play("1_jz");
    _people0CloseClock = true;
    if (_alarm) return People0HearsAlarm();
    peoples[0]->InitMove(At(Landing), 10);
  }

  void People0HearsAlarm() {
    People& lodger = *peoples[0];
    // If he is already fleeing from the lantern, the alarm must not stop him.
    if (lodger.IsFleeing()) return;
    // He may still be on his way to the landing, and that walk has to end first.
    lodger.Stop();
    lodger.SetScaleX(lodger.moveRoot->Position().x < At(Landing).x);
    lodger.PlayFace(FaceType::wenhao);
    lodger.Play(AnimationType::LookUp);
    After(1, [this] { peoples[0]->InitMove(At(LiftAbove), 14, "run2", "", {this, &Action96::LiftDown}); });
  }

  void LiftDown() {
    PlaySound("door");
    for (const Ref<Skeleton>& part : liftSpine) part->Play("down");
    After(1, [this] {
      peoples[0]->InitMove(At(LiftBelow), 30, "walk2", "", {this, &Action96::People0JumpEnd});
    });
  }

  void People0JumpEnd() {
    isLodgerBelow = true;
    // If the lantern fell while he was in the lift, LightFire found him neither asleep nor below,
    // so his flight starts here.
    if (_lightFallen) return peoples[0]->Flee(movePoints[ExitBelow], 1, 12);
    peoples[0]->InitMove(At(Post), 14, "run2", "",
                         {this, [this] { Every(0, 4, [this] { peoples[0]->LookUp(FaceType::shengqi); }); }});
  }

  /// Or one step before it, where the fire reaches him, too.
  bool IsAtPost() const { return peoples[0]->IsNear(movePoints[Post], 80); }

  // -- The lantern. Whatever comes of its fall, no hint can change it.
  void SlideLight() {
    Decide();
    lightAnim->SetFlag("Fall", true);
    // The flags are read when the lantern lands, so what happens in these 0.3 seconds still
    // counts.
    After(0.3f, &Action96::LightFire);
  }

  void LightFire() {
    _lightFallen = true;
    Effect::Show("FX/Shards", lightAnim->node.Child(0));
    const bool neverHearsAlarm = _curStrongWine && !_alarm;
    // This is for a lodger who still sleeps, or whom no alarm will fetch although a fire breaks
    // out. It excludes the next case, since he gets below just after waking and hearing the alarm.
    if (!_people0NoSleep || neverHearsAlarm) peoples[0]->Flee(movePoints[ExitAbove], 1, 12);
    if (isLodgerBelow && !IsAtPost()) peoples[0]->Flee(movePoints[ExitBelow], 1, 12);
    // Without strong wine nothing burns: the drinkers run, and the method ends before the fires.
    if (!_curStrongWine) {
      for (const Ref<People>& drinker : Drinkers()) drinker->Flee(movePoints[Exit], 1, 12);
      return;
    }
    fire1->SetActive(true);
    fire2->SetActive(true);
    After(0.1f, &Action96::AllPeopleDeath);
  }

  void AllPeopleDeath() {
    for (const Ref<People>& drinker : Drinkers()) drinker->Die();
    // The drinkers die wherever they are, so the lodger's place alone decides whether all three
    // are caught.
    if (IsAtPost()) peoples[0]->Die();
  }

  int maxWineCount = Scene("maxWineCount", 100);
  float handleMoveSpeed = Scene("handleMoveSpeed", 10.0f);
  Color redWine = Scene("redWine");
  std::vector<Ref<People>> peoples = Scene("peoples");  // the lodger, and the two drinkers
  std::vector<Ref<Node>> movePoints = Scene("movePoints");
  Ref<Node> slotParent = Scene("slotParent"), strongWineTouch = Scene("strongWineTouch");
  Ref<Node> startBottle = Scene("startBottle"),
            targetSlot = Scene("targetSlot");  // the ends of the hint's drag
  Ref<Node> strongWineRect = Scene("strongWineRect"), outline = Scene("outline"), gauge = Scene("gauge");
  Ref<Spout> wineParent = Scene("wineParent");
  Ref<Node> wineTriggerGo = Scene("wineTriggerGo"), puddle = Scene("puddle");
  Ref<Node> leftScreen = Scene("leftScreen"), rightScreen = Scene("rightScreen");
  Ref<Skeleton> signSpine = Scene("signSpine"), wineSwitchSpine = Scene("wineSwitchSpine");
  Ref<Skeleton> cupSpine = Scene("cupSpine"), bucketSpine = Scene("bucketSpine");
  Ref<Skeleton> airConditionerSpine = Scene("airConditionerSpine"), alarmSpine = Scene("alarmSpine");
  Ref<Node> handle = Scene("handle"), handleEnd = Scene("handleEnd"), windEffectGo = Scene("windEffectGo");
  Ref<Skeleton> phoneSpine = Scene("phoneSpine");
  Ref<Panel> phoneGo = Scene("phoneGo");
  Ref<ClipPlayer> phoneWindSpine = Scene("phoneWindSpine");
  Ref<Node> timerPage = Scene("timerPage"), timeAreaPage = Scene("timeAreaPage");
  Ref<Node> timeAreaBg = Scene("timeAreaBg");
  Ref<Text> curTimeAreaTxt = Scene("curTimeAreaTxt");
  std::vector<Ref<Skeleton>> liftSpine = Scene("liftSpine");  // behind its passenger, and before him
  Ref<Animator> lightAnim = Scene("lightAnim");
  Ref<Node> fire1 = Scene("fire1"), fire2 = Scene("fire2");

  std::vector<Ref<Node>> _slotList;
  Ref<Node> _startBottle, _targetSlot;
  Ref<Animator> _curAnim;
  // `_curTimeArea` is 0 until an area is chosen; of `_peopleDrinkCount` just odd or even matters.
  int _peopleDrinkCount = 0, _wineInFloorCount = 0, _curTimeArea = 0;
  bool _allBottleRight = false, isSignUp = false, _curStrongWine = false, _cupEmpty = true;
  bool _startCounter = false, isHandleFree = false, _alarm = false;
  bool _timeAreaRight = false, _lightFallen = false;
  bool _people0NoSleep = false, _people0CloseClock = false, isLodgerBelow = false;
};
// Nothing in the class calls these three; they are reached by the names given here.
COMPONENT(Action96)
    .Offers("CupTriggerWine", &Action96::CupTriggerWine)
    .Offers("FloorColliderWine", &Action96::FloorColliderWine)
    .Offers("CountWine", &Action96::CountWine);
