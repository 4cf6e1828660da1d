#include "levelkit/level.h"

/// A space station has two lasers, one for its grill and one for its shooting range. A mirror turns the first
/// on the crew in the galley, and the card from the locked closet lets the second aim at the scientist.
class Action39 : public ActionModel {
 public:
  STEPS(ClickLeftClothDoor = 1, GetWrench, UseWrench, GetIdCard, UseIdCard, GetMirror, UseMirror, ClickLaser1,
        ClickLaser2, SlideScreen, OpenKeyboard = 48, CloseKeyboard, Input0)
  Action39() {
    On(Step::ClickLeftClothDoor, &Action39::ClickLeftClothDoor);
    On(Step::UseIdCard, &Action39::UseIdCard, MayFail);
    On(Step::UseMirror, &Action39::UseMirror, MayFail);
    On(Step::ClickLaser1, &Action39::ClickLaser1, MayFail);
    On(Step::ClickLaser2, &Action39::ClickLaser2, MayFail);
    On(Step::SlideScreen, &Action39::SlideScreen);
  }

  /// No finger points at a door that is still opening, or at the laser while the card is being read.
  bool HoldsHint(int step) override {
    if (step == Step::GetMirror) return !pwdTipGo->IsActive();
    if (step == Step::GetIdCard) return !isRightDoorOpen;
    return step == Step::ClickLaser2 && !_screenLocked;
  }

  // -- The closets

  void KeyboardPass() {
    PlaySound("unlock");
    rightClothDoorSpine->Play("men_kai");
    After(0.3f, &Action39::AfterRightDoorOpen);
  }

 private:
  void AfterRightDoorOpen() {
    isRightDoorOpen = true;
    SetTouchable(idCardTouch, true);
  }

  void ClickLeftClothDoor() {
    PlaySound("door");
    leftClothDoorSpine->Play("men_l");
    After(0.3f, &Action39::AfterOpenLeftDoor);
  }

  void AfterOpenLeftDoor() {
    pwdTipGo->SetActive(true);
    SetTouchable(mirrorTouch, true);
  }

  // -- The grill

  void UseMirror() {
    if (!DropOn(mirrorRect)) return;
    PlaySound("switch");
    mirrorRect->SetActive(false);
    mirrorGo->SetActive(true);
    _mirrorInstalled = true;
  }

  void ClickLaser1() {
    if (_laser1Inactive) return;
    Fire(laser1Touch, laserAnim1, _mirrorInstalled ? "39jiguang_anim1" : "39jiguang_anim2",
         _mirrorInstalled ? 1.333f : 0.93f);
    if (!_mirrorInstalled) return;
    Done();
    After(0.8f, &Action39::Laser1KillPeople);
  }

  void Laser1KillPeople() {
    _laser1Inactive = true;
    for (size_t i = 1; i < peoples.size(); ++i) peoples[i]->Die();
  }

  // -- The screen

  static std::string Board(int target) { return Join("B", target); }

  void SlideScreen() {
    const int target = _curTarget + (m_InputType == InputType::Left ? -1 : 1);
    if (_screenLocked || target < 1 || target > 3) return;
    if (!laser2Touch->Get<InputItem>()->IsEnabled()) return;  // its beam needs the prism where it is
    PlaySound("whoosh");
    screenSpine->Play(Board(_curTarget) + "-" + Board(target));
    _curTarget = target;
    SetTouchable(screenTouch, false);
    After(0.5f, &Action39::SlideScreenEnd);
  }

  void SlideScreenEnd() { SetTouchable(screenTouch, !_screenLocked); }

  void UseIdCard() {
    if (!DropOn(scanRect)) return;
    UseUp(Place(scanParent), 1);
    After(1, &Action39::UseIdCardEnd);
  }

  void UseIdCardEnd() {
    PlaySound("unlock");
    screenSpine->Play(Board(_curTarget) + "-X");
    SetTouchable(screenTouch, false);
    laserSpine->Play("2-3");
    _screenLocked = true;
  }

  // -- The range

  void ClickLaser2() {
    if (_laser2Inactive || IsPending(&Action39::UseIdCardEnd)) return;
    if (_screenLocked) {
      Done();
      Fire(laser2Touch, laserAnim2, "39jiguang_anim2_4", 0.667f);
      After(0.18f, &Action39::Laser2KillPeople);
    } else {
      const float way = float(3 - _curTarget) * 0.167f;  // the third target is the nearest
      Fire(laser2Touch, laserAnim2, Join("39jiguang_anim2_", 4 - _curTarget), way + 0.5f);
      After(way + 0.18f, &Action39::BaziFall);
    }
  }

  void BaziFall() {
    constexpr std::array falls = {"jidao1", "jidao3", "jidao2"};
    PlaySound("spring");
    baziSpines[_curTarget - 1]->Play(falls[_curTarget - 1]);
  }

  void Laser2KillPeople() {
    _laser2Inactive = true;
    peoples[0]->Die();
  }

  /// A laser takes no touch while its beam shows.
  void Fire(Ref<Node> laser, Ref<Animator> beam, std::string_view state, float seconds) {
    PlaySound("electric");
    SetTouchable(laser, false);
    beam->Play(state);
    After(seconds, [laser, beam] {
      SetTouchable(laser, true);
      beam->Play("Empty");
    });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the scientist, then the crew
  Ref<Skeleton> leftClothDoorSpine = Scene("leftClothDoorSpine");
  Ref<Skeleton> rightClothDoorSpine = Scene("rightClothDoorSpine");
  Ref<Node> pwdTipGo = Scene("pwdTipGo");
  Ref<Node> idCardTouch = Scene("idCardTouch"), mirrorTouch = Scene("mirrorTouch");
  Ref<Node> scanRect = Scene("scanRect"), scanParent = Scene("scanParent");
  Ref<Node> mirrorRect = Scene("mirrorRect"), mirrorGo = Scene("mirrorGo");
  Ref<Skeleton> screenSpine = Scene("screenSpine"), laserSpine = Scene("laserSpine");
  Ref<Node> screenTouch = Scene("screenTouch");
  Ref<Node> laser1Touch = Scene("laser1Touch"), laser2Touch = Scene("laser2Touch");
  Ref<Animator> laserAnim1 = Scene("laserAnim1"), laserAnim2 = Scene("laserAnim2");
  std::vector<Ref<ClipPlayer>> baziSpines = Scene("baziSpines");  // the targets
  int _curTarget = 1;
  bool isRightDoorOpen = false, _mirrorInstalled = false, _screenLocked = false;
  bool _laser1Inactive = false, _laser2Inactive = false;  // it has killed, and is spent
};
COMPONENT(Action39).Offers("KeyboardPass", &Action39::KeyboardPass);
