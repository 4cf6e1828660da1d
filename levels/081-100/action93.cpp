/*
 * The wreck needs three things together when a punch takes effect: a cut chain, a battery in place
 * and a needle stopped in the narrow top band. The handle runs through pull, release and timed
 * results, after which BoxingEnd frees it unless the machine has broken loose. OnUpdate turns the
 * dial back frame by frame; a digit is entered after the return from the stop, and the right
 * number starts the ringing. PeopleMoveDown takes the director through two doors, and isPeopleDown
 * tells PeopleDie whether he is hit.
 */
#include "levelkit/level.h"

/// Cut from its chain and given a battery, the cinema's punching machine knocks itself off the gallery and
/// into the foyer. The director only comes down there when somebody rings him, and his number is in the film.
class Action93 : public ActionModel {
 public:
  // PhoneNum1 to PhoneNum0 are 9 to 18, in the order of the holes. StepOf and IsHole count on that
  // unbroken run.
  STEPS(Joker = 1, GetHydraulic, UseHydraulic, Screen, GetMovieWheel, UseMovieWheel, Phone, HidePhone,
        PhoneNum1, PhoneNum2, PhoneNum3, PhoneNum4, PhoneNum5, PhoneNum6, PhoneNum7, PhoneNum8, PhoneNum9,
        PhoneNum0, GetHummer, UseHummer, Boxing, GetCell, UseCell)
  Action93() {
    // The digit is captured by value, since the loop variable is gone when the handler runs.
    for (int digit = 0; digit < 10; ++digit)
      On(
          StepOf(digit), [=, this] { PhoneNumPress(digit); }, MayFail);
    On(Step::Joker, &Action93::DragJoke);
    On(Step::UseHydraulic, &Action93::UseHydraulic, MayFail);
    On(Step::Screen, &Action93::DragScreen);
    On(Step::UseMovieWheel, &Action93::UseMoiveWheel, MayFail);
    On(Step::UseHummer, &Action93::UseHummer, MayFail);
    On(Step::Boxing, &Action93::DragBoxingEnd);
    On(Step::UseCell, &Action93::UseCell, MayFail);
  }

  int HelpIndex() override { return isBoxingDrop ? 0 : 93021; }

  bool IsPreHelpFinish(int step) override {
    // A digit is finished when its place is filled and nothing typed so far is wrong. With the
    // code 4, 0, 7 and 4, 0 typed, the hints for 4 and 0 are over and 7 is still due.
    for (size_t place = 0; place < number->code.size(); ++place)
      if (step == StepOf(number->code[place])) return IsRightSoFar() && number->Typed().size() > place;
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    if (IsHole(step)) return !phoneShow->IsOpen() || isPhoneBack;
    if (step == Step::GetHydraulic) return !Hydraulic->IsActive();
    if (step == Step::GetCell) return IsPending(&Action93::FenceBroken);
    // The punch gets its hint once the chain is cut and the director is down, and not while the
    // last punch is still playing out.
    return step == Step::Boxing && (isBoxingWorking || !isBoxingBroken || !isPeopleDown);
  }

  void OnUpdate() override {
    ActionModel::OnUpdate();
    if (isPhoneBack) ReturnDial();
  }

  void PressEnd() override {
    ActionModel::PressEnd();
    // Let go short of the stop, the dial returns with isPhonePressEnd still false, so ReturnDial
    // enters nothing. At the stop, PhoneNumPress has already dropped the item.
    if (m_InputItem && IsHole(m_InputItem->stepIndex) && !isPhoneBack) LetDialGo();
  }

  void DragBegin() override {
    ActionModel::DragBegin();
    if (m_InputItem == handle && (!Hints().isHelping || IsHinted(Step::Boxing))) DragBoxingBegin();
  }

  void Drag() override {
    ActionModel::Drag();
    if (m_InputItem == handle && isBoxingWorking) DragBoxing();
  }

  void PeopleMoveDown() {
    peoples[0]->PlayFace(FaceType::wenhao);
    phone2->Play("idle", true);
    door2->Play("open");
    peoples[0]->InitMove(door2Pos->Position(), 10, "run2", "idle", {this, &Action93::PeopleLeave});
  }

 private:
  // -- The tools
  void DragJoke() {
    PlaySound("spring");
    joker->Play("action");
    After(1.1f, [this] { Hydraulic->SetActive(true); });
  }

  void UseHydraulic() {
    if (!DropOn(boxingRect)) return;
    Work("qianzi", 0.6f)->SetPosition(chain->node.ToWorld({90, -113}));
    After(0.6f, &Action93::BrokenBoxing);
  }

  void BrokenBoxing() {
    isBoxingBroken = true;
    PlaySound("rope-cut");
    chain->Play("6_jianduan");
    // During a punch the machine's clips belong to DragBoxing and BoxingEffect, so just the chain
    // shows the cut.
    if (!isBoxingWorking) boxing->Play("6_jianduan");
  }

  void UseHummer() {
    if (!DropOn(fence->node)) return;
    Work("animation", 1);
    After(1, &Action93::FenceBroken);
  }

  void FenceBroken() {
    PlaySound("crash");
    fence->Play("action");
    SetTouchable(fence, false);
    mouse->Init(mousePos->Position(), 10, "Ratrun", "Ratrun", Callback<>{});
  }

  void UseCell() {
    if (DropOn(cellRect)) cellBoxing->SetActive(true);
  }

  // -- The films
  void DragScreen() {
    if (!isScreenOpen && m_InputType == InputType::Down) {
      isScreenOpen = true;
      m_InputItem->ways = {InputType::Up, InputType::Down};
      PlaySound("whoosh");
      screenSpine->Play("action1");
      After(1.1f, &Action93::ShowMoive);
    }
    // Up adds 1 and Down takes 1 away, within 1 to 3: from 2, Up plays switch_2to3. The swipe that
    // opens the screen also gets here but stops at isShowMoive, which is still false.
    const int next = moiveIndex + (m_InputType == InputType::Up) - (m_InputType == InputType::Down);
    if (!isShowMoive || next == moiveIndex || next < 1 || next > 3) return;
    screenSpine->Play(Join("switch_", std::exchange(moiveIndex, next), "to", next));
  }

  void UseMoiveWheel() {
    if (!DropOn(movieRect)) return;
    isMoivePlay = true;
    movie->Play("open");
    movie->Queue("run", true);
    After(0.7f, &Action93::ShowMoive);
  }

  void ShowMoive() {
    // Called from both sides, as screen and film may start in either order. If the film starts
    // while the screen is still opening, this returns, and DragScreen's own timer shows the
    // picture later.
    if (!isScreenOpen || !isMoivePlay || screenSpine->IsPlaying("action1")) return;
    if (!std::exchange(isShowMoive, true)) screenSpine->Play("appear");
  }

  // -- The telephone. As on any dial, the 0 comes after the 9.
  static int HoleOf(int digit) { return digit == 0 ? 10 : digit; }
  static int StepOf(int digit) { return int(Step::PhoneNum1) + HoleOf(digit) - 1; }
  static bool IsHole(int step) { return step >= StepOf(1) && step <= StepOf(0); }
  bool IsRightSoFar() const {
    // An empty entry is right so far. What is typed must not be longer than the code, since
    // std::equal reads as many numbers from the code as were typed.
    return std::equal(number->Typed().begin(), number->Typed().end(), number->code.begin());
  }
  void LightHole(bool isLit) {
    number->KeyOf(pressPhoneNum)->Get<Image>()->color = isLit ? Color{1, 0.8f, 0.3f, 1} : Color{1, 1, 1, 1};
  }

  void PhoneNumPress(int digit) {
    if (number->IsSolved() || isPhonePressEnd) return;
    // With help on, a wrong start is wiped, or the hinted digits would be added to a wrong number.
    if (Hints().isHelping && !IsRightSoFar()) number->Clear();
    // This has to come before pressPhoneNum changes, as RestDial uses it to unlight the old hole.
    if (isPhoneBack) RestDial();
    pressPhoneNum = digit;
    LightHole(true);
    // The stop lies one hole beyond the pressed one, 31 for each: 62 for the 1, 310 for the 9 and
    // 341 for the 0. The last 10 count as arrived, so the 1 is dialled from 52 on.
    const float stop = 31.0f * (HoleOf(digit) + 1);
    phoneNumberDial->most = stop;
    phoneNumberDial->Turn();
    isPhonePressEnd = phoneNumberDial->Wound() >= stop - 10;  // its hole touches the stop
    if (!isPhonePressEnd) return;
    LetDialGo();
    m_InputItem = none;  // a finger that stays at the stop dials but once
  }

  void LetDialGo() {
    isPhoneBack = true;
    totalEulerAngles = phoneNumberDial->Wound();
  }

  void ReturnDial() {
    if (phoneTimer < 1) {
      // The timer takes 0.4 s to reach 1. Its square makes the dial start slowly and speed up: at
      // 0.5, a dial let go at 341 still stands at 341 * 0.75 = 255.75.
      phoneTimer = std::min(1.0f, phoneTimer + 2.5f * Time::Delta());
      return phoneNumberDial->SetWound(totalEulerAngles * (1 - phoneTimer * phoneTimer));
    }
    RestDial();
    // Only a dial that was at the stop enters its digit. Clearing the flag lets PhoneNumPress
    // accept the next one.
    if (std::exchange(isPhonePressEnd, false)) PhoneAddNum();
  }

  void RestDial() {
    isPhoneBack = false;
    phoneTimer = 0;
    phoneNumberDial->SetWound(0);
    LightHole(false);
  }

  /// The hint for the last digit stands for the whole number, so only the right number uses it up.
  void PhoneAddNum() {
    PlaySound("wheel-tick");
    number->Enter(pressPhoneNum);
    if (number->IsSolved()) {
      Done(StepOf(pressPhoneNum));
      Skip({Step::Screen, Step::GetMovieWheel, Step::UseMovieWheel});
      PlaySound("bell");
      phone2->Play("action", true);
    } else if (pressPhoneNum != number->code.back()) {
      DoneAndNextHint(StepOf(pressPhoneNum));
    }
  }

  // -- The director's way down. In a doorway he is behind its door.
  void PeopleLeave() {
    peoples[0]->node.SetParent(door2Pos);
    peoples[0]->PlayFace(FaceType::Not_shown);
    PlaySound("door");
    door2->Play("close");
    After(1.1f, &Action93::PeopleDown);
  }

  void PeopleDown() {
    peoples[0]->node.SetParent(door1Pos);
    peoples[0]->moveRoot->SetPosition(door1Pos->Position());
    peoples[0]->SetScaleX(false);
    door1->Play("open");
    After(1, [this] {
      // Set as he starts to walk out of the door, not when he arrives, so he can be hit from here
      // on.
      isPeopleDown = true;
      peoples[0]->InitMove(floor1Pos->Position(), 10, "run2", "idle");
    });
  }

  // -- The punch
  void DragBoxingBegin() {
    if (std::exchange(isBoxingWorking, true)) return;
    boxingBeginPos = handle->node.LocalPosition();
    power->Play("open");
    powerArray->ClockOf("powerLoop").speed = 1;
    powerArray->Play("powerLoop");
  }

  void DragBoxing() {
    const char* pull = isBoxingBroken ? "7_jzlc" : "1_la";
    // A pull of 120 makes one second of the clip, so 60 holds it at 0.5. The clamp keeps a pull to
    // the wrong side at 0 and a long one at the clip's end.
    const float seconds = (handle->node.LocalPosition().x - boxingBeginPos.x) / 120;
    boxing->HoldAt(pull, std::clamp(seconds, 0.0f, boxing->Length(pull)));
  }

  void DragBoxingEnd() {
    if (!isBoxingWorking) return;
    handle->DragEnd();
    SetTouchable(handle, false);
    // The needle stops before its angle is read. The level is fixed here, but chain and battery
    // are read when the effect plays at 0.7 s, and the battery again for the score at 1 s.
    powerArray->ClockOf("powerLoop").speed = 0;
    boxingLevel = GetBoxingLevel();
    After(0.3f, [this] { power->Play("close"); });
    After(0.7f, &Action93::BoxingEffect);
    After(1, &Action93::BoxingNum);
    After(2, &Action93::BoxingEnd);
  }

  int GetBoxingLevel() const {
    // std::remainder brings the angle into -180 to 180: 350 becomes -10 and gives 3, 40 gives 2
    // and 60 gives 1.
    const float angle = std::remainder(powerArray->node.LocalRotation(), 360.0f);
    if (angle > -17.8f && angle <= 22.3f) return 3;
    return angle > -51 && angle <= 58 ? 2 : 1;
  }

  void BoxingEffect() {
    // The row is 1 with a battery and 0 without, the column is the level less one: level 2 with a
    // battery plays 10_jdlc_z.
    constexpr const char* clips[2][3] = {{"3_q", "4_z", "5_z"}, {"9_jdlc_q", "10_jdlc_z", "5_z"}};
    isBoxingDrop = boxingLevel == 3 && cellBoxing->IsActive() && isBoxingBroken;
    PlaySound(isBoxingDrop ? "electric" : "spring");
    if (!isBoxingDrop) return boxing->Play(clips[cellBoxing->IsActive()][boxingLevel - 1]);
    boxing->Play("12_xuli");
    boxing->Queue("wreck", true);
    After(1.2f, &Action93::PeopleDie);
  }

  void BoxingNum() {
    constexpr int scores[2][3] = {{100, 200, 500}, {200, 400, 999}};
    const int score = scores[cellBoxing->IsActive()][boxingLevel - 1];
    const std::string digits = std::to_string(score);
    // Each score has three digits, so boxingNum must not hold more than three images. For 999 one
    // picture serves every place.
    for (size_t i = 0; i < boxingNum.size(); ++i) {
      boxingNum[i]->SetSprite(Gutil::GetUISpriteByPath(
          score == 999 ? "Texture/mission_93/m93_9_2" : Join("Texture/mission_89/m89_", digits[i])));
      boxingNum[i]->SetNativeSize();
    }
  }

  void BoxingEnd() {
    isBoxingWorking = false;
    SetTouchable(handle, !isBoxingDrop);
  }

  void PeopleDie() {
    Shake(5);
    wreck->SetActive(true);
    // The director is spared while isPeopleDown is false; the others die in any case. The flag is
    // read 1.2 s after the effect began, so he may still come down in that time.
    for (const Ref<People>& person : peoples)
      if (person != peoples[0] || isPeopleDown) person->Die();
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the director first
  Ref<Skeleton> joker = Scene("joker"), fence = Scene("fence"), chain = Scene("chain");
  Ref<Node> Hydraulic = Scene("Hydraulic"), mousePos = Scene("mousePos");
  Ref<Move> mouse = Scene("mouse");

  Ref<ClipPlayer> screenSpine = Scene("screenSpine");
  Ref<Skeleton> movie = Scene("movie");
  Ref<Node> movieRect = Scene("movieRect");
  int moiveIndex = 2;
  bool isScreenOpen = false, isMoivePlay = false, isShowMoive = false;

  Ref<Panel> phoneShow = Scene("phoneShow");
  Ref<CodeEntry> number = Scene("number");
  Ref<Dial> phoneNumberDial = Scene("phoneNumberDial");
  Ref<Skeleton> phone2 = Scene("phone2"), door1 = Scene("door1"), door2 = Scene("door2");
  Ref<Node> door1Pos = Scene("door1Pos"), door2Pos = Scene("door2Pos"), floor1Pos = Scene("floor1Pos");
  int pressPhoneNum = 0;
  float totalEulerAngles = 0, phoneTimer = 0;         // from where the dial returns, and how far it has come
  bool isPhoneBack = false, isPhonePressEnd = false;  // it returns; it has been at the stop
  bool isPeopleDown = false;

  Ref<Skeleton> boxing = Scene("boxing");
  Ref<InputItem> handle = Scene("handle");
  Ref<ClipPlayer> power = Scene("power"), powerArray = Scene("powerArray");  // the meter and its needle
  Ref<Node> boxingRect = Scene("boxingRect"), cellRect = Scene("cellRect"), cellBoxing = Scene("cellBoxing");
  Ref<Node> wreck = Scene("wreck");
  std::vector<Ref<Image>> boxingNum = Scene("boxingNum");
  Vec2 boxingBeginPos;
  int boxingLevel = 1;
  bool isBoxingBroken = false, isBoxingWorking = false, isBoxingDrop = false;
};
COMPONENT(Action93).Offers("PeopleMoveDown", &Action93::PeopleMoveDown);
