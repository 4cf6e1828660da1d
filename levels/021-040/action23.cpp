/*
 * Preparation and cut are kept apart here. Opened windows reveal tools and set flags, the opened
 * safe draws the street people to their places, and dripping paint moves the neighbour. The saw
 * then starts a timed collapse that reads isMoveToMoney and isWaterHit: street people who were not
 * lured flee, and a neighbour who was not hit goes indoors, which fails the level. Both
 * preparations therefore have to come before the saw.
 */
#include "levelkit/level.h"

/// The front of a block of flats, and a painter's platform on a single post. Money from a safe lures three
/// people under the platform, spilt paint drives the neighbour under the bucket, and a saw brings it all
/// down.
class Action23 : public ActionModel {
 public:
  STEPS(SmallWindow1_1 = 1, SmallWindow1_2, SmallWindow1_3, SmallWindow1_4, SmallWindow2_1, SmallWindow2_2,
        SmallWindow2_3, SmallWindow2_4, SmallWindow3_1, SmallWindow3_2, SmallWindow3_3, SmallWindow3_4,
        SmallWindow4_1, SmallWindow4_2, SmallWindow4_3, SmallWindow4_4, BigWindow, GetSaw, UseSaw, GetKey,
        UseKey, GetCrowbar, UseCrowBar, Cat, SafeBox, Bucket, FlowerPot)
  Action23() {
    // This relies on the sixteen window steps standing first in STEPS, in order and without gaps.
    // Window 5 becomes step 6, SmallWindow2_2, and OpenWindow finds it at floor 5 / 4 = 1, place 5
    // % 4 = 1.
    for (int window = 0; window < 16; ++window) On(Step(window + 1), [this, window] { OpenWindow(window); });
    On(Step::BigWindow, [this] { windowBig[3]->Play("open"); });
    On(Step::UseSaw, &Action23::UseSaw, MayFail);
    On(Step::UseKey, &Action23::UseKey, MayFail);
    On(Step::UseCrowBar, &Action23::UseCrowbar, MayFail);
    On(Step::Cat, [this] { catSpine->Play("move"); });
    On(Step::SafeBox, &Action23::ClickSafeBox, MayFail);
    On(Step::Bucket, &Action23::TipBucket);
    On(Step::FlowerPot, &Action23::ClickFlower);
  }

  // The saw is not hinted before the neighbour has been hit by the paint; the money is not looked
  // at here.
  bool HoldsHint(int step) override { return step == Step::UseSaw && !isWaterHit; }

  void OnUpdate() override {
    constexpr float pavement = -635;
    // SawEnd lets him fall without a callback for the landing, so his height is watched in each
    // frame.
    if (painter->moveRoot->LocalPosition().y < pavement) painter->Die();
  }

  /// Paint has dripped on somebody.
  void OnTriggerEnterEvent(Collider&, Node&) override {
    // The cut is tested first, so paint that drips after it leaves isWaterHit as it was for
    // PeopleFloor2RunOut. The exchange lets the first drop count alone.
    if (isPaintWallDrop || std::exchange(isWaterHit, true)) return;
    neighbour->PlayFace(FaceType::wenhao);
    neighbour->InitMove(people1MovePos->Position(), 6, "walk2", "idle");
  }

 private:
  // -- The windows

  /// They count from the left of the lowest floor.
  void OpenWindow(int window) {
    constexpr const char* clips[4][4] = {{"open1_1", "open_s", "open1_4", "open_s"},
                                         {"open1_4", "open_s", "open1_4", "open1_4"},
                                         {"open1_4", "pavek", "sorine", "open_s"},
                                         {"open_s", "open_s", "open1_1", "open1_2"}};
    windowSmall[window / 4][window % 4]->Play(clips[window / 4][window % 4]);
    const int step = window + 1;
    if (step == Step::SmallWindow1_1) key->SetActive(true);
    if (step == Step::SmallWindow2_1) saw->SetActive(true);
    if (step == Step::SmallWindow2_3) catSpine->node.SetActive(true);
    if (step == Step::SmallWindow2_4) isWindow2_4Open = true;
    if (step == Step::SmallWindow3_2) MeetTenant(isClick3_2);
    if (step == Step::SmallWindow3_3) MeetTenant(isClick3_3);
  }
  // The caller passes the flag of the window just opened. The two windows may be opened in either
  // order, and the second one sets the task.
  void MeetTenant(bool& isMet) {
    isMet = true;
    if (isClick3_2 && isClick3_3) Tasks().m_LiAng = 1;
  }
  void ClickFlower() {
    flowerPot->Play("open");
    After(0.5f, [this] { flowerPot->Play("idle"); });
  }

  // -- The safe, for those in the street

  void UseKey() {
    // The key plays a clip but leaves isSafeBoxOpen false, so the safe still needs the crowbar.
    if (DropOn(safeBoxRect, !isSafeBoxOpen)) safeBoxSpine->Play("open_s");
  }
  void UseCrowbar() {
    // The crowbar is accepted on the safe only after SmallWindow2_4 has been opened.
    if (!DropOn(safeBoxRect, isWindow2_4Open)) return;
    isSafeBoxOpen = true;
    safeBoxSpine->Play("open");
    Work("aniCrowbar", 1)->SetPosition(safeBoxRect->Position());
    PlaySound("unlock");
  }
  void ClickSafeBox() {
    if (!isSafeBoxOpen) return;
    Done();
    // Set as they start to run, so a cut made while they are still on their way already keeps them
    // from fleeing.
    isMoveToMoney = true;
    moneyEffect->SetActive(true);
    PeoplePlayXin();
    street[0]->InitMove(moveMoneyPos[0]->Position(), 10, "run2", "idle");
    street[1]->InitMove(moveMoneyPos[1]->Position(), 10, "run2", "idle");
    // The last of the three alone carries the callback, so the repeated faces are started once and
    // not three times.
    street[2]->InitMove(moveMoneyPos[2]->Position(), 10, "run2", "idle", {this, &Action23::MoveMoney});
  }
  void MoveMoney() { Every(3, 3, &Action23::PeoplePlayXin); }
  void PeoplePlayXin() {
    for (const Ref<People>& one : street) one->PlayFace(FaceType::xin);
  }

  // -- The paint, for the neighbour

  void TipBucket() {
    Ease::Turn(bucketRoot, 79, 7);
    After(0.3f, [this] {
      paint->Open();
      PlaySound("splash");
    });
  }

  // -- The cut

  void UseSaw() {
    if (!DropOn(woodRect)) return;
    Decide();
    // Set before the 1.5 s of sawing, not after: from here on paint can no longer draw the
    // neighbour over.
    isPaintWallDrop = true;
    const Ref<Node> sawObj = Work("motion_f", 1.5f);
    sawObj->SetPosition(woodRect->Position());
    sawObj->Find("effect")->SetActive(true);
    After(1.5f, &Action23::SawEnd);
  }
  void SawEnd() {
    paintWallFrame->Play("jiazi_down");
    ReleaseAll(bucket);
    painter->Play(AnimationType::Flying);
    painter->Fall();
    // These delays count from the end of the sawing. Measured from the drop of the saw, the
    // neighbour's floor reacts after 1.7 s, the street after 2 s, and the rubble shows after 2.4
    // s.
    After(0.2f, &Action23::PeopleFloor2RunOut);
    After(0.5f, &Action23::PeopleFloor1RunOut);
    After(0.9f, [this] { Effect::Show("FX/Rubble", moveMoneyPos[1], 1.4f); });
  }
  void PeopleFloor2RunOut() {
    effectFog->SetActive(true);
    Shake(5);
    if (!isWaterHit) neighbour->MoveOut(moveOut2, {this, &Action23::GoIndoors}, "run2", "idle");
  }
  void GoIndoors() {
    windowBig[1]->Play("open");
    // He is hidden, and the level failed, 0.3 s after the window starts to open, so that he is
    // seen to reach it.
    After(0.3f, [this] {
      neighbour->node.SetActive(false);
      Failed();
    });
  }
  void PeopleFloor1RunOut() {
    if (isMoveToMoney) return;
    for (const Ref<People>& one : street) one->Flee(moveOut1);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");
  // peoples must be declared before these two members, which read it while the object is built.
  // The scene has to list five people, or at() throws.
  Ref<People> painter = peoples.at(0), neighbour = peoples.at(1);
  std::array<Ref<People>, 3> street{peoples.at(2), peoples.at(3), peoples.at(4)};

  using Windows = std::vector<Ref<Skeleton>>;
  std::array<Windows, 4> windowSmall{Scene("windowSmallFloor1"), Scene("windowSmallFloor2"),
                                     Scene("windowSmallFloor3"), Scene("windowSmallFloor4")};
  Windows windowBig = Scene("windowBig");  // one a floor
  Ref<Node> key = Scene("key"), saw = Scene("saw");
  Ref<Skeleton> catSpine = Scene("catSpine"), flowerPot = Scene("flowerPot");
  bool isClick3_2 = false, isClick3_3 = false, isWindow2_4Open = false;

  Ref<Node> safeBoxRect = Scene("safeBoxRect"), moneyEffect = Scene("moneyEffect");
  Ref<Skeleton> safeBoxSpine = Scene("safeBoxSpine");
  std::vector<Ref<Node>> moveMoneyPos = Scene("moveMoneyPos");
  bool isSafeBoxOpen = false, isMoveToMoney = false;

  Ref<Node> bucket = Scene("bucket"), bucketRoot = Scene("bucketRoot");  // what falls, and what tips
  Ref<Spout> paint = Scene("paint");
  Ref<Node> people1MovePos = Scene("people1MovePos");
  bool isWaterHit = false;

  Ref<Node> woodRect = Scene("woodRect"), effectFog = Scene("effectFog");
  Ref<ClipPlayer> paintWallFrame = Scene("paintWallFrame");
  Ref<Node> moveOut1 = Scene("moveOut1"), moveOut2 = Scene("moveOut2");
  bool isPaintWallDrop = false;
};
COMPONENT(Action23);
