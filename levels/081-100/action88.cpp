/*
 * Two storeys run side by side and share little but the faces each makes at the other's end.
 * Downstairs the player goes by way of poster and safe to the bullet in the pan, and timers lead
 * from there to the falling lights. Upstairs the full glasses set off both the guest's coin
 * throwing and the dancer's climbing, which OnUpdate moves frame by frame. The wrench brings
 * nobody down by itself: it sets _nailFallen, which is read when the dancer has waited at the top.
 */
#include "levelkit/level.h"

/// In a saloon a bullet is fried, and shoots the string of lights down on three cowhands. Upstairs wine opens
/// a rich man's purse, and the dancer climbs a pole whose only nut has been undone.
class Action88 : public ActionModel {
 public:
  STEPS(SlidePoster = 1, OpenSafeBox, CloseSafeBox, GetBullet, UseBullet, GetWrench, UseWrench, SlideWine,
        Input0 = 20)
  Action88() {
    dragsOnlyHinted = true;
    On(Step::SlidePoster, &Action88::SlidePoster);
    On(Step::UseBullet, &Action88::UseBullet, MayFail);
    On(Step::UseWrench, &Action88::UseWrench, MayFail);
    On(Step::SlideWine, &Action88::SlideWine);
  }

  void OnUpdate() override { TickPeople4Move(); }

  bool HoldsHint(int step) override {
    return IsPending(&Action88::AfterSlidePoster) || (step == Step::GetBullet && !isSafeOpen);
  }

  void KeyboardPass() {
    PlaySound("door");
    safeBoxSpine->Play("open");
    After(1.5f, [this] {
      SetTouchable(bulletTouch, true);
      isSafeOpen = true;
    });
  }

  /// The pyramid fills from the top, a row at a time.
  void TriggerWater(Collider&, Node&) {
    constexpr float rowTime = 0.967f;
    // Later hits are ignored, so the timers are set once.
    if (std::exchange(_firstFull, true)) return;
    auto cup = wineCupSpine.begin();
    int row = 0;
    // Row 0 takes one glass, row 1 two, and so on, with the last row short if they run out. Six
    // glasses fill at 0, 0.967 and 1.934 seconds, and the guest cheers at 2.901, when a fourth row
    // would begin.
    for (; cup != wineCupSpine.end(); ++row)
      for (int place = 0; place <= row && cup != wineCupSpine.end(); ++place)
        After(row * rowTime, [glass = *cup++] { glass->Play("2_man"); });
    After(row * rowTime, &Action88::People3Happy);
  }

 private:
  static constexpr float DanceTime = 1.7f;  // from one end of the pole to the other

  auto Downstairs() const { return peoples | std::views::take(3); }
  auto Upstairs() const { return peoples | std::views::drop(3); }

  // -- The bullet
  void SlidePoster() {
    PlaySound("rope-cut");
    posterSpine->Play("2_sikai");
    After(0.467f, &Action88::AfterSlidePoster);
  }

  void AfterSlidePoster() { SetTouchable(safeBoxSpine, true); }

  void UseBullet() {
    if (!DropOn(bulletRect)) return;
    fire->SetActive(true);
    panSpine->Play("action", true);
    After(3.501f, &Action88::BulletLaunch);
  }

  void BulletLaunch() {
    PlaySound("explosion");
    panSpine->Play("launch");
    After(0.1f, [this] {
      mirrorSpine->Play("2_sui");
      Effect::Show("FX/Shards", mirrorSpine->node);
    });
    After(0.3f, [this] { bulletLight->SetActive(true); });
    // Times run from the launch: the lights drop at 0.367 seconds, and the nested timer brings the
    // deaths at 0.567.
    After(0.367f, [this] {
      rollSpine->Play("88_diao");
      After(0.2f, &Action88::Level1PeopleDeath);
    });
  }

  void Level1PeopleDeath() {
    Shake(5);
    for (const Ref<People>& person : Downstairs()) person->Die(AnimationType::Death_electr);
    for (const Ref<People>& person : Upstairs()) person->PlayFace(FaceType::wenhao);
  }

  // -- The wine and the guest
  void SlideWine() {
    wineArrow->SetActive(false);
    for (const Ref<Skeleton>& bottle : wineSpines) bottle->Play("88_dao1");
    After(0.3f, [this] {
      PlaySound("splash");
      wish->SetActive(false);
      for (const Ref<Spout>& spout : spouts) spout->Open();
    });
  }

  void People3Happy() {
    ShowPeople3Happy();
    After(1.5f, &Action88::EverybodyHappy);
  }

  void ShowPeople3Happy() {
    // This method runs again every 2 seconds until People3Arrives cancels it. Each round stops the
    // guest and 0.1 seconds later sends him on, so he nears guestPlace in spurts.
    guest->Stop();
    guest->PlayFace(FaceType::xin);
    guest->Play(AnimationType::Throw_Coins);
    After(0.1f, &Action88::People3ThrowCoins);
    After(2, &Action88::ShowPeople3Happy);
  }

  void People3ThrowCoins() {
    PlaySound("coin");
    money->SetPosition(guest->moveRoot->Position());
    money->GetBelow<Particles>()->Play();
    guest->InitMove(guestPlace->Position(), 12, "run2", "", {this, &Action88::People3Arrives});
  }

  void People3Arrives() {
    // Until this is set, Level2PeopleDeath leaves him alive.
    _people3Wait4Death = true;
    Cancel(&Action88::ShowPeople3Happy);
  }

  // -- The dancer and his pole
  void EverybodyHappy() {
    lightSpine->Play("idle", true);
    Climb(1);
  }

  void Climb(int way) {
    dancer->Play(AnimationType::Dancing1);
    climbing = way;
  }

  void TickPeople4Move() {
    if (climbing == 0) return;
    const float top = pipeTopPos->LocalPosition().y, bottom = pipeDownPos->LocalPosition().y;
    Vec3 place = dancer->node.LocalPosition();
    // The whole pole takes 1.7 seconds: over 340 units that is 200 a second. The clamp stops him
    // exactly on an end, which the plain comparison below relies on. pipeTopPos must be above
    // pipeDownPos, as std::clamp needs its bounds in order.
    place.y = std::clamp(place.y + climbing * (top - bottom) * Time::Delta() / DanceTime, bottom, top);
    dancer->node.SetLocalPosition(place);
    if (place.y != (climbing > 0 ? top : bottom)) return;
    // Clearing climbing first keeps him still during the wait and makes each arrival count once.
    if (std::exchange(climbing, 0) > 0) {
      // The nut is looked at when the wait is over, so undoing it at another moment takes effect
      // at the next look, at most about 7.9 seconds later: 1.7 down, 3.333 dancing, 1.7 up and 1.2
      // waiting.
      After(1.2f, [this] { _nailFallen ? PeopleFallen() : Climb(-1); });
    } else {
      dancer->Play(AnimationType::Dancing2);
      After(3.333f, [this] { Climb(1); });
    }
  }

  void UseWrench() {
    if (!DropOn(wrenchRect)) return;
    Work("animation", 2)->SetPosition(wrenchRect->Position());
    After(0.8f, [this] { pipeSpine->Play("action1"); });
    After(2, [this] { _nailFallen = true; });
  }

  void PeopleFallen() {
    PlaySound("spring");
    // climbing is 0 by now, so TickPeople4Move no longer sets the dancer's place during the
    // plunge.
    pipeSpine->Play("action2");
    dancer->Play("plunge");
    dancer->AniPlay("plunge");
    After(0.5f, [this] {
      for (const Ref<People>& person : Upstairs()) person->PlayFace(FaceType::tanhao);
    });
    After(1.9f, [this] { lightSpine->node.SetActive(false); });  // the lamps fall with the pipe
    After(2.46f, &Action88::Level2PeopleDeath);
  }

  void Level2PeopleDeath() {
    PlaySound("crash");
    if (_people3Wait4Death) guest->Die();
    dancer->Death();
    peoples[5]->Die();
    Shake(5);
    for (const Ref<People>& person : Downstairs()) person->PlayFace(FaceType::wenhao);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // three downstairs, three upstairs
  // Both read peoples, which must stay declared above them; at() throws if the scene lists too
  // few.
  Ref<People> guest = peoples.at(3), dancer = peoples.at(4);
  Ref<Skeleton> posterSpine = Scene("posterSpine"), safeBoxSpine = Scene("safeBoxSpine");
  Ref<Skeleton> panSpine = Scene("panSpine"), mirrorSpine = Scene("mirrorSpine");
  Ref<Skeleton> rollSpine = Scene("rollSpine"), lightSpine = Scene("lightSpine");
  Ref<Node> bulletTouch = Scene("bulletTouch"), bulletRect = Scene("bulletRect");
  Ref<Node> fire = Scene("fire"), bulletLight = Scene("bulletLight");
  std::vector<Ref<Skeleton>> wineSpines = Scene("wineSpines"), wineCupSpine = Scene("wineCupSpine");
  std::vector<Ref<Spout>> spouts = Scene("spouts");
  Ref<Node> wineArrow = Scene("wineArrow"), wish = Scene("wish"), money = Scene("money"),
            guestPlace = Scene("guestPlace");
  Ref<Skeleton> pipeSpine = Scene("pipeSpine");
  Ref<Node> wrenchRect = Scene("wrenchRect");
  Ref<Node> pipeTopPos = Scene("pipeTopPos"), pipeDownPos = Scene("pipeDownPos");

  int climbing = 0;  // the dancer: 1 up, -1 down
  bool isSafeOpen = false, _firstFull = false, _nailFallen = false, _people3Wait4Death = false;
};
COMPONENT(Action88)
    .Offers("KeyboardPass", &Action88::KeyboardPass)
    .Offers("TriggerWater", &Action88::TriggerWater);
