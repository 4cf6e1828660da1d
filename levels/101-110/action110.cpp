/*
 * Two chains of events, the school bell and the opened cage, bring five people to an upper floor,
 * where a disk in the machine sets them dancing until the floor gives way. Each walk gets its next
 * stage as an arrival callback, so control passes from door to door without a central state. Bell
 * and key may come in either order, as may the disk and the arrivals. Flags keep what has
 * happened, and MidMoveDoor and CheckFloor are called from both sides and go on once both
 * conditions hold.
 */
#include "levelkit/level.h"

/// The bell ends the last lesson of an evening school, and the class goes up to its Halloween ball. The floor
/// bears four dancers, but not the stone-age man from the collection.
class Action110 : public ActionModel {
 public:
  STEPS(Ling = 1, BlackBoardL, BlackBoardR, GetDisk, UseDisk, CubDoorR, GetStick, UseStick, GetKey, UseKey)
  Action110() {
    for (const Step step : {Step::BlackBoardL, Step::BlackBoardR})
      On(step, &Action110::DragBlackBoard, MayFail);
    On(Step::Ling, &Action110::ClickLing);
    On(Step::UseDisk, &Action110::UseDisk, MayFail);
    On(Step::CubDoorR, &Action110::ClickCubR);
    On(Step::UseStick, &Action110::UseStick, MayFail);
    On(Step::UseKey, &Action110::UseKey, MayFail);
  }

  void Init() override {
    ActionModel::Init();
    Every(0, 2, &Action110::RattleCage);
  }

  bool HoldsHint(int step) override { return step == Step::GetKey && !key->IsActive(); }

 private:
  // Indices into peoples: 0 is the teacher, 1 to 3 are the pupils, 4 is the stone-age man.
  // peopleTopPos is read with the same index, so both scene lists must keep this order.
  static constexpr int teacher = 0, caveman = 4;

  void Run(int who, Node& to, std::function<void()> arrived, float speed = 10) {
    peoples[who]->InitMove(to.Position(), speed, "run2", "idle", {this, std::move(arrived)});
  }

  /// The ballroom stands open while anybody is on the way there.
  void SetOut() {
    // The bell adds four at once, and the first of them opens the door. The stone-age man makes
    // five if he sets out while all four are walking; if the count is back at 0 by then, he opens
    // the door again. Each SetOut needs its one decrement in MoveToTopPos, or the door stays open.
    if (onTheWay++ == 0) doorTop->Queue("open");
  }

  /// The stairs lie behind the doors.
  void ComeOutOnTop(int who) {
    peoples[who]->moveRoot->SetPosition(doorTop->node.Position());
    Run(who, *peopleTopPos[who], [this, who] { MoveToTopPos(who); });
  }

  // -- The class
  void ClickLing() {
    // The flag stays true for good. A second run would add the class to onTheWay and listPeopleTop
    // twice.
    if (std::exchange(isLingOpen, true)) return;
    PlaySound("bell");
    ling->Play("open", true);
    soundSpine->SetActive(true);
    doorDown->Play("open");
    for (int who = teacher; who < caveman; ++who) {
      peoples[who]->PlayFace(FaceType::xin);
      SetOut();
    }
    Run(
        teacher, *boxDownPos, [this] { MoveToDoorDown(teacher); }, 20);
    for (int who = teacher + 1; who < caveman; ++who) MoveToDoorDown(who);
    MidMoveDoor();
  }

  void MoveToDoorDown(int who) {
    Run(who, doorDown->node, [this, who] {
      ComeOutOnTop(who);
      // The door shuts on the teacher's arrival, not on a count of the class. Slower pupils or a
      // shorter detour by boxDownPos could have it close ahead of a pupil.
      if (who == teacher) doorDown->Play("close");
    });
  }

  void DragBlackBoard() {
    if (!isLingOpen) return peoples[teacher]->PlayFace(FaceType::wenhao);
    PlaySound("whoosh");
    blackBoardM->Play("open");
    SetTouchable(blackBoardM, false);
    SetTouchable(disk, true);
    // Named outright because either side may have been dragged: BlackBoardR is booked as
    // BlackBoardL too.
    Done(Step::BlackBoardL);
  }

  // -- The cage
  void RattleCage() { doorMidL->Play("open1"); }

  void ClickCubR() {
    PlaySound("door");
    cubDoorR->Play("open");
    SetTouchable(stick, true);
  }

  void UseStick() {
    if (!DropOn(pumpkinRect)) return;
    Work("attack", 0.7f)->SetPosition(pumpkinPos->Position());
    After(0.7f, [this] {
      PlaySound("crash");
      pumpkin->Play("death");
      key->SetActive(true);
    });
  }

  void UseKey() {
    if (!DropOn(doorMidLRect)) return;
    PlaySound("unlock");
    // Without this the next rattle would play open1 over the opening clips.
    Cancel(&Action110::RattleCage);
    doorMidL->Play("open2");
    doorMidL->Queue("open3");
    After(1.5f, [this] {
      isDoorMidLOpen = true;
      // Just one of these two calls takes effect. After the bell MidMoveDoor sends him off and
      // Pace returns; before it MidMoveDoor returns and Pace starts.
      MidMoveDoor();
      Pace(true);
    });
  }

  /// Until the bell tells him where to go.
  void Pace(bool isToLeft) {
    // Each leg schedules the next a second after arrival. This test also ends a turn that was
    // still waiting when the bell rang and would otherwise pull him back from the door.
    if (isLingOpen) return;
    peoples[caveman]->InitMove((isToLeft ? midPos1 : midPos2)->Position(), 6,
                               {this, [this, isToLeft] { After(1, [this, isToLeft] { Pace(!isToLeft); }); }});
  }

  void MidMoveDoor() {
    if (!isLingOpen || !isDoorMidLOpen) return;
    Run(caveman, *doorMidBeforePos, [this] {
      doorMid->Play("open");
      SetOut();
      Run(caveman, doorMid->node, [this] { MidMoveDoorEnd(); });
    });
  }

  void MidMoveDoorEnd() {
    doorMid->Play("close");
    ComeOutOnTop(caveman);
  }

  // -- The ball
  void MoveToTopPos(int who) {
    if (--onTheWay == 0) doorTop->Queue("close");
    if (who == teacher) {
      ling->Play("idle");
      soundSpine->SetActive(false);
    }
    if (who == 1) peoples[who]->SetScaleX(true);
    listPeopleTop.push_back(peoples[who]);
    // Those who come before the disk is in wait in listPeopleTop until CDFit starts them. Later
    // ones start here, so nobody is set dancing twice and Stomp is scheduled once.
    if (!isCDFit) return;
    Dance(peoples[who]);
    CheckFloor();
  }

  void UseDisk() {
    if (!DropOn(CDMachineRect)) return;
    Work("open", 0.85f)->SetPosition(CDMachineRect->Position());
    After(0.85f, &Action110::CDFit);
  }

  void CDFit() {
    isCDFit = true;
    CDMachineAni->SetActive(true);
    effectLight->SetActive(true);
    for (const Ref<Skeleton>& guest : guests) {
      guest->Play("rise");
      guest->Queue("dance", true);
    }
    for (const Ref<People>& dancer : listPeopleTop) Dance(dancer);
    CheckFloor();
  }

  void Dance(Ref<People> dancer) {
    dancer->Play(AnimationType::Dancing, true);
    if (dancer == peoples[caveman]) Every(0.35f, 0.433f, &Action110::Stomp);
  }

  void Stomp() { Shake(5); }

  void CheckFloor() {
    // Passes for the last arrival or for the disk, whichever comes later; with four of the five
    // upstairs it returns. Nobody enters the list twice, so the floor breaks once.
    if (listPeopleTop.size() < peoples.size()) return;
    floorMid->Play("death1");
    After(2, &Action110::FloorDrop);
  }

  void FloorDrop() {
    Cancel(&Action110::Stomp);
    Effect::Show("FX/Rubble", floorMid->node);
    floorMid->Play("death2");
    for (const Ref<People>& dancer : peoples) dancer->Fall();
    After(0.6f, [this] {
      for (const Ref<People>& dancer : listPeopleTop) dancer->Die();
    });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the teacher, three pupils, the stone-age man
  std::vector<Ref<Node>> peopleTopPos = Scene("peopleTopPos");
  Ref<Skeleton> ling = Scene("ling"), blackBoardM = Scene("blackBoardM"), floorMid = Scene("floorMid");
  Ref<Skeleton> doorTop = Scene("doorTop"), doorMid = Scene("doorMid"), doorDown = Scene("doorDown");
  Ref<Skeleton> cubDoorR = Scene("cubDoorR"), pumpkin = Scene("pumpkin"), doorMidL = Scene("doorMidL");
  Ref<Node> soundSpine = Scene("soundSpine"), disk = Scene("disk"), stick = Scene("stick"),
            key = Scene("key");
  Ref<Node> boxDownPos = Scene("boxDownPos"), doorMidBeforePos = Scene("doorMidBeforePos");
  Ref<Node> midPos1 = Scene("midPos1"), midPos2 = Scene("midPos2"), doorMidLRect = Scene("doorMidLRect");
  Ref<Node> CDMachineRect = Scene("CDMachineRect"), CDMachineAni = Scene("CDMachineAni");
  Ref<Node> effectLight = Scene("effectLight");
  std::vector<Ref<Skeleton>> guests = Scene("guests");  // those who have nothing to fear from the floor
  Ref<Node> pumpkinRect = Scene("pumpkinRect"), pumpkinPos = Scene("pumpkinPos");

  std::vector<Ref<People>> listPeopleTop;
  int onTheWay = 0;
  bool isLingOpen = false, isDoorMidLOpen = false, isCDFit = false;
};
COMPONENT(Action110);
