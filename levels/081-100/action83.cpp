/*
 * Two lines of play lead to the fire. The colour code switches on the sewing machine, which turns
 * the sheep's wool into a ball; the ball on the rocking chair draws the cat, and if the trunk was
 * moved before, a chain of timers runs from her kick to the falling sign. HitFloor2 then picks the
 * ending by whether the blanket was spread. Flags such as isSewingMachinePowerOn and isTrunkMove
 * link the stages, and several timed steps are methods of their own so that HoldsHint can ask
 * whether they are pending.
 */
#include "levelkit/level.h"

/// A wool mill turns its sheep into a ball of yarn, which the cat in the loft cannot resist. She kicks a
/// trunk into the lantern, and the burning shop sign lands on the blanket of the knitting circle.
class Action83 : public ActionModel {
 public:
  STEPS(GetBlanket = 1, UseBlanket, GetWoolenYarn, UseWoolenYarn, DragClothShelf, Sweater1, Sweater2,
        Sweater3, Sweater1Hide, Sweater2Hide, Sweater3Hide, SewingMachinePower, SewingMachinePowerHide, Blue,
        Yellow, Orange, GetHairclippers, UseHairclippers, GetSheepwool, UseSheepwool, GetClew, UseClew, Trunk,
        BlueBack, YellowBack, OrangeBack, GetClewFloor3, UseClewFloor3)
  Action83() {
    On(Step::UseBlanket, &Action83::UseBlanket, MayFail);
    On(Step::DragClothShelf, &Action83::DragClothShelf, MayFail);
    On(Step::UseWoolenYarn, &Action83::UseWoolenYarn, MayFail);
    // A step is found by adding the colour to the first of its group, so Blue, Yellow, Orange and
    // their Back steps must stay consecutive and in the order of sliders and places. Colour 2
    // gives Orange and OrangeBack.
    for (int color = 0; color < colors; ++color)
      for (const Step first : {Step::Blue, Step::BlueBack})
        On(
            int(first) + color, [this, color] { Slide(color); }, MayFail);
    On(Step::UseHairclippers, &Action83::UseHairclippers, MayFail);
    On(Step::UseSheepwool, &Action83::UseSheepwool, MayFail);
    On(Step::Trunk, &Action83::DragTrunk);
    On(Step::UseClew, &Action83::UseClew, MayFail);
    On(Step::GetClewFloor3, &Action83::GetClewFloor3);
  }

  /// A swipe that begins on a sweater means the whole shelf.
  void Swipe(InputType way) override {
    // The touched node has to be replaced before the base class handles the swipe, or the swipe
    // would count for the sweater.
    if (std::ranges::count(sweaterEvents, Input().TouchedUI)) Input().TouchedUI = shelf;
    ActionModel::Swipe(way);
  }

  bool Passes(int step, int hinted) const override {
    // Nothing in the scene carries the steps of these hints.
    return step == hinted || hinted == Step::BlueBack || hinted == Step::YellowBack ||
           hinted == Step::OrangeBack || hinted == Step::UseClewFloor3;
  }

  // A forward hint is finished when its slider stands on the digit, a Back hint when it stands on
  // it or below. With digit 2 and the slider at 4, BlueBack is still due; at 1 it is finished and
  // Blue is due. Once the code has been right, both count as finished wherever the sliders stand.
  bool IsPreHelpFinish(int step) override {
    for (int color = 0; color < colors; ++color) {
      if (step - color == Step::Blue) return isColorPasswordRight || places[color] == code->code[color];
      if (step - color == Step::BlueBack) return isColorPasswordRight || places[color] <= code->code[color];
    }
    return ActionModel::IsPreHelpFinish(step);
  }

  bool HoldsHint(int step) override {
    // The first lines hold one step each until what it needs is there. The tests on
    // slidersUnderWay, RockChair and CatMoveBackEnd ignore the step and hold back whatever hint is
    // next while things move.
    return (step == Step::UseWoolenYarn && ClothShelf->IsPlaying()) ||
           (step == Step::Sweater3 && !sweaterEvent3->IsActive()) ||
           (step == Step::GetSheepwool && IsPending(&Action83::ShowSheepHair)) ||
           (step == Step::UseSheepwool && !isSewingMachinePowerOn) ||
           (step == Step::GetClew && !clew->IsActive()) ||
           (colorPassword->Holds(step) && !colorPassword->IsOpen()) || slidersUnderWay > 0 ||
           IsPending(&Action83::RockChair) || IsPending(&Action83::CatMoveBackEnd);
  }

  // The answer changes while clewFloor2 is set, from an accepted UseClew until GetClewFloor3
  // clears it.
  int HelpIndex() override { return clewFloor2 ? 83027 : 83500; }

  void HitFloor2(Collider&, Node&) {
    PlaySound("crash");
    // Without the blanket nobody collapses. With it the first person goes down at 0.5 seconds and
    // the next two at 0.8, so peoples needs at least three entries.
    if (!blanketFloor2->IsActive()) return PeopleOut();
    effectFireFlool2->SetActive(true);
    After(0.5f, [this] { peoples[0]->Collapse(); });
    After(0.8f, [this] {
      for (const int person : {1, 2}) peoples[person]->Collapse();
    });
  }

 private:
  static constexpr int colors = 3, lastPlace = 4;

  // -- The sweaters
  bool IsShelfAtEnd() const { return m_ShelfPos == sweaterEvents.size(); }

  void DragClothShelf() {
    if (m_InputType != InputType::Left || IsShelfAtEnd()) return;
    Done(Step::DragClothShelf);
    PlaySound("whoosh");
    // The index is used before it grows, the clip name after. The first slide hides entry 0 and
    // plays "1_yi", the second hides entry 1 and plays "2_yi"; with two entries the grip then goes
    // off.
    sweaterEvents[m_ShelfPos++]->SetActive(false);
    ClothShelf->Play(Join(m_ShelfPos, "_yi"));
    shelfGrip->SetActive(!IsShelfAtEnd());
  }

  void UseWoolenYarn() {
    // The yarn is taken only once the shelf is at its end. The third sweater can be touched 8
    // seconds later, and HoldsHint keeps its hint back until then.
    if (!DropOn(sweaterRect3, IsShelfAtEnd())) return;
    ClothShelf->Play("3_zhi");
    After(8, [this] { sweaterEvent3->SetActive(true); });
  }

  // -- The colour code
  void Slide(int color) {
    if (m_InputType != InputType::Left && m_InputType != InputType::Right) return;
    const int from = places[color];
    // A swipe moves a slider by one place within 1 to 4. From 2 to the right gives 3 and a clip
    // name ending in "2_3"; from 4 to the right stays at 4, with no sound, clip or timer.
    places[color] = std::clamp(from + (m_InputType == InputType::Right ? 1 : -1), 1, lastPlace);
    if (places[color] != from) {
      PlaySound("switch");
      sliders[color]->Play(Join(sliders[color]->node.Name(), from, "_", places[color]));
      // A count and not a flag, because a second slider can start before the first has settled.
      ++slidersUnderWay;
      After(0.334f, [this, color] { SlideEnd(color); });
    }
    CheckColorPassword();
  }

  // The place is read when the timer fires, so after two quick swipes both calls judge the latest
  // one. The step reported is the forward one even after a swipe to the left. While help is
  // running, a slider that is still off its digit moves on to the next hint.
  void SlideEnd(int color) {
    --slidersUnderWay;
    const int step = int(Step::Blue) + color;
    if (places[color] == code->code[color])
      Done(step);
    else if (Hints().isHelping)
      DoneAndNextHint(step);
  }

  void CheckColorPassword() {
    if (!std::ranges::equal(places, code->code)) return;
    // The exchange drops the sweater hints just the first time the code is right, even if a later
    // swipe brings the sliders back to it.
    if (!std::exchange(isColorPasswordRight, true)) DropSweaterHints();
    After(0.333f, [this] { colorPassword->Close(); });
    After(0.7f, &Action83::SewingMachinePowerOn);
  }

  /// The sweaters are good for nothing but the code. The shelf has a hint for each of its two moves.
  void DropSweaterHints() {
    Skip({Step::GetWoolenYarn, Step::DragClothShelf, Step::DragClothShelf, Step::UseWoolenYarn,
          Step::Sweater3});
  }

  void SewingMachinePowerOn() {
    // Wool is refused until this flag is set, 0.7 seconds after the code comes right, and its hint
    // waits for the same flag.
    isSewingMachinePowerOn = true;
    PlaySound("unlock");
    sewingMachine->Play("4_qidong");
  }

  // -- From sheep to yarn
  void UseHairclippers() {
    if (!DropOn(sheepRect, sheepWish)) return;
    sheepWish->SetActive(false);
    tuiziAni->SetActive(true);
    sheep->Play();
    // Must stay a named method: HoldsHint looks for it among the pending timers to hold back the
    // GetSheepwool hint for these 2.8 seconds.
    After(2.8f, &Action83::ShowSheepHair);
  }

  void ShowSheepHair() { SetTouchable(sheepwool, true); }

  void UseSheepwool() {
    if (!DropOn(sewingMachineRect, isSewingMachinePowerOn)) return;
    woolPlace->SetActive(false);
    sewingMachine->Play("2_yunxing");
    sewingMachine->Queue("3_xunhuan", true);
    effectSewing->SetActive(true);
    After(1, [this] { clew->SetActive(true); });
  }

  // -- The cat
  void DragTrunk() {
    PlaySound("chest");
    trunk->Play("open");
    isTrunkMove = true;
  }

  void UseClew() {
    if (!DropOn(rockingChairRect)) return;
    clewPlace->SetActive(false);
    clewFloor2 = Place(clewFloor3Pos->node);
    clewFloor3Pos->Play();
    // After an earlier pick-up the cat's return may still be pending, and its idle loop would
    // break into the move started below.
    Cancel(&Action83::CatMoveBackEnd);
    Cat->Play(isTrunkMove ? "move4" : "move3");
    After(isTrunkMove ? 1.6f : 1.4f, &Action83::RockChair);
    // With the trunk moved, the cat's kick follows at 1.2 seconds and the ball stays where it is.
    // Otherwise the ball can be tapped after 1.4 seconds, taken back and used again.
    if (isTrunkMove) {
      Decide();
      After(1.2f, &Action83::TrunkMoveBack);
    } else {
      After(1.4f, [this] { clewFloor2->Get<InputItem>()->Become(TouchType::Click, Step::GetClewFloor3); });
    }
  }

  void RockChair() { rockingChair->Play("action"); }

  void GetClewFloor3() {
    Cat->Play("move6");
    After(1.6f, &Action83::CatMoveBackEnd);
    // Cleared so that HelpIndex no longer counts the ball as lying in the loft; its usual place is
    // shown again for the next try.
    clewFloor2 = none;
    clewPlace->SetActive(true);
    GetItem();
  }

  void CatMoveBackEnd() { Cat->Play("idle3", true); }

  // -- The fire
  void UseBlanket() {
    // The blanket is refused once the first person is fleeing. After it is spread its target goes
    // off, so it cannot be laid twice.
    if (!DropOn(blanketFloor2Rect, wish, !peoples[0]->IsFleeing())) return;
    blanketFloor2->SetActive(true);
    blanketFloor2Rect->SetActive(false);
    wish->SetActive(false);
    peoples[0]->PlayFace(FaceType::xin);
  }

  // The sign is let go about 2.1 seconds after the ball lands: 1.2 until this call, 0.33 to
  // LightFall, 0.3 to BoardFire and 0.3 to SheepBoardFall.
  void TrunkMoveBack() {
    PlaySound("spring");
    aniTrunk->Play("aniTrunkMove");
    After(0.33f, &Action83::LightFall);
  }

  void LightFall() {
    lightSpine->Play("action");
    After(0.3f, &Action83::BoardFire);
  }

  void BoardFire() {
    Effect::Show("FX/Shards", effectBoard, 0.6f);
    effectBoard->SetActive(true);
    wish->SetActive(false);
    for (const Ref<People>& person : peoples) person->Play(AnimationType::LookUp);
    After(0.3f, &Action83::SheepBoardFall);
  }

  void SheepBoardFall() {
    cords->SetActive(false);
    ReleaseAll(sheepBoard);
  }

  void PeopleOut() {
    // With its target gone, the blanket can no longer be spread for people who are leaving.
    blanketFloor2Rect->SetActive(false);
    for (const Ref<People>& person : peoples) person->Flee(outPos);
  }

  std::vector<Ref<People>> peoples = Scene("peoples");  // the first is nearest to the fire
  Ref<Node> outPos = Scene("outPos"), wish = Scene("wish");
  Ref<Node> blanketFloor2 = Scene("blanketFloor2"), blanketFloor2Rect = Scene("blanketFloor2Rect");
  Ref<ClipPlayer> ClothShelf = Scene("ClothShelf");
  Ref<Node> shelf = Scene("shelf"), shelfGrip = Scene("shelfGrip");
  std::vector<Ref<Node>> sweaterEvents = Scene("sweaterEvents");  // of the two that slide away
  Ref<Node> sweaterEvent3 = Scene("sweaterEvent3"), sweaterRect3 = Scene("sweaterRect3");
  Ref<Panel> colorPassword = Scene("colorPassword");
  Ref<Lock> code = Scene("code");
  std::vector<Ref<ClipPlayer>> sliders = Scene("sliders");  // named after their colours, as their clips are
  Ref<Skeleton> sewingMachine = Scene("sewingMachine");
  Ref<Node> sewingMachineRect = Scene("sewingMachineRect"), woolPlace = Scene("woolPlace");
  Ref<Node> effectSewing = Scene("effectSewing"), clew = Scene("clew");
  Ref<ClipPlayer> sheep = Scene("sheep");
  Ref<Node> tuiziAni = Scene("tuiziAni"), sheepRect = Scene("sheepRect"), sheepwool = Scene("sheepwool");
  Ref<Node> sheepWish = Scene("sheepWish");
  Ref<Skeleton> Cat = Scene("Cat"), rockingChair = Scene("rockingChair"), trunk = Scene("trunk");
  Ref<Node> rockingChairRect = Scene("rockingChairRect"), clewPlace = Scene("clewPlace");
  Ref<ClipPlayer> clewFloor3Pos = Scene("clewFloor3Pos"), aniTrunk = Scene("aniTrunk");
  Ref<Skeleton> lightSpine = Scene("lightSpine");
  Ref<Node> sheepBoard = Scene("sheepBoard"), effectBoard = Scene("effectBoard");
  Ref<Node> cords = Scene("cords"), effectFireFlool2 = Scene("effectFireFlool2");

  Ref<Node> clewFloor2;  // while it lies in the loft
  size_t m_ShelfPos = 0;
  // In the order blue, yellow, orange. Places run from 1 to lastPlace, and the digits of the code
  // are compared with them directly.
  std::array<int, colors> places{1, 1, 1};
  int slidersUnderWay = 0;
  bool isColorPasswordRight = false, isSewingMachinePowerOn = false, isTrunkMove = false;
};
COMPONENT(Action83).Offers("HitFloor2", &Action83::HitFloor2);
