/*
 * Turns a swap of cards into a different delivery. dicPos keeps the jar each card hangs before;
 * Order copies the cure card's entry into takeIndex, which then picks the walk, the clips and the
 * needle for the whole errand. That errand is a chain of callbacks from Order to PeopleMoveBacked,
 * and the bell stays shut until the needle is taken from the lift or the chemist is back without
 * one. Inject chooses an effect by kind: cure and quiet end in MonkeyIdle, while power leads to
 * the final scene and shuts the bell for good.
 */
#include "levelkit/level.h"

/// At the bell a chemist fetches whatever stands behind the card with the heart, and sends a needle of it
/// down to a sick monkey. With the cards swapped that is the medicine for strength, and the patient outgrows
/// the ward.
class Action17 : public ActionModel {
 public:
  STEPS(Trolley = 1, medicinalChange, DragSwichMask, Swich, GetPower, UsePower, GetCure, UseCure, GetQuiet,
        UseQuiet, powerChange, cureChange, QuietChange)
  Action17() {
    On(Step::Trolley, &Action17::BringPower);
    On(Step::powerChange, &Action17::MedicinalChange<Power>, MayFail);
    On(Step::cureChange, &Action17::MedicinalChange<Cure>, MayFail);
    On(Step::QuietChange, &Action17::MedicinalChange<Quiet>, MayFail);
    On(Step::DragSwichMask, &Action17::OpenShutter);
    On(Step::Swich, &Action17::Order, MayFail);
    On(Step::GetPower, [this] { TakeNeedle(Power); });
    On(Step::GetCure, [this] { TakeNeedle(Cure); });
    On(Step::GetQuiet, [this] { TakeNeedle(Quiet); });
    On(Step::UsePower, &Action17::Inject<Power>, MayFail);
    On(Step::UseCure, &Action17::Inject<Cure>, MayFail);
    On(Step::UseQuiet, &Action17::Inject<Quiet>, MayFail);
  }

  // The card steps pass under any hint, because each card is a step of its own and the same swap
  // can be made by dragging either of the two.
  bool Passes(int step, int hinted) const override {
    return step == hinted || step == Step::powerChange || step == Step::cureChange ||
           step == Step::QuietChange;
  }
  bool IsPreHelpFinish(int step) override {
    // With no such needle in the lift there is nothing to take, so the step counts as finished.
    if (step == Step::GetCure) return !IsInLift(Cure);
    if (step == Step::GetQuiet) return !IsInLift(Quiet);
    if (step == Step::cureChange) return dicPos[Cure] == Power;
    return ActionModel::IsPreHelpFinish(step);
  }
  // A hint waits until its object can answer: the power jar has come, the bell is open, the needle
  // is in the lift, or the monkey is done with the last injection.
  bool HoldsHint(int step) override {
    if (step == Step::cureChange) return !hasPowerCome;
    if (step == Step::Swich) return !isSwichCanUse;
    if (step == Step::GetPower) return !IsInLift(Power);
    return step == Step::UsePower && isNeedling;
  }

  void DragBegin() override {
    ActionModel::DragBegin();
    if (m_InputItem && std::ranges::count(cards, Ref<Node>(m_InputItem->node))) m_InputItem->node.ToFront();
  }

 private:
  /// A medicine, and also its place on the counter.
  enum MedicinalType { Power, Cure, Quiet };
  struct Clips {
    const char *take, *carry, *inject;
  };
  // One row for each MedicinalType in its order, since takeIndex and kind are used directly as the
  // index.
  static constexpr Clips clips[] = {{"take_b", "run_zhen_b", "dazheng_huang"},
                                    {"take_a", "run_zhen_a", "dazheng_fen"},
                                    {"take_c", "run_zhen_c", "dazheng_lan"}};
  static constexpr float runSpeed = 13;

  // -- The counter

  void BringPower() {
    Trolley->Play("yaogan_1");
    aniPower->Play("aniTrolley");
    PlaySound("switch");
    After(0.7f, [this] { aniPower->Play("aniPowerMove"); });
    // Until the jar has arrived, MedicinalChange passes over the power card as a partner; from now
    // on it can swap.
    After(1.3f, [this] {
      hasPowerCome = true;
      SetTouchable(cards[Power], true);
    });
  }

  /// A card has been let go on another one, or on its jar. Of two it changes places with the nearer.
  template <MedicinalType dragged>
  void MedicinalChange() {
    // Infinity rules a card out: the dragged one itself, the power card before its jar has come,
    // and a card whose place is not under the drop. If all three are out, min still returns Power,
    // hence the check for a finite gap.
    const auto gap = [&](MedicinalType card) {
      const bool isCovered =
          card != dragged && (card != Power || hasPowerCome) && LiesOn(labels[dicPos[card]]);
      return isCovered ? Distance(Vec2(cards[card]->Position()), Vec2(cards[dragged]->Position())) : INFINITY;
    };
    const MedicinalType other = std::ranges::min({Power, Cure, Quiet}, {}, gap);
    const bool isSwap = gap(other) < INFINITY;
    if (isSwap) {
      // Swapping keeps exactly one card before each jar. From {Power, Cure, Quiet}, the cure card
      // dropped on the power jar gives {Cure, Power, Quiet}: dicPos[Cure] is now Power, which
      // completes cureChange. Dragging the power card onto the cure jar gives the same.
      std::swap(dicPos[dragged], dicPos[other]);
      PlaySound("card-flip");
    }
    // Needed without a swap too, to bring a card dropped elsewhere back to its place.
    PinUp(dragged);
    if (isSwap) PinUp(other);
    if (dicPos[Cure] == Power)
      Done(Step::cureChange);
    else if (isSwap)
      DoneAndNextHint(Step::medicinalChange);  // the hint that shows has counted on the old order
  }
  void PinUp(MedicinalType card) { cards[card]->SetPosition(labels[dicPos[card]]->Position()); }

  // -- The chemist's errand

  void OpenShutter() {
    swichMask->Play("aniSwich");
    PlaySound("whoosh");
  }
  void Order() {
    if (!isSwichCanUse) return;
    SetSwich(false);
    PlaySound("bell");
    // Fixed for the whole errand: cards swapped while he is on his way count only at the next
    // bell. Only the power jar completes the step, so after another one the bell has to be rung
    // again.
    takeIndex = dicPos[Cure];
    if (takeIndex == Power) Done();
    chemist->InitMove(points[takeIndex]->Position(), runSpeed, "run2", "",
                      {this, &Action17::PeopleMoveMedicinal});
    Board->SetActive(true);
    After(3, [this] { Board->SetActive(false); });
  }
  void PeopleMoveMedicinal() {
    // A needle of this kind has been taken and not yet used, so he does not fetch a second.
    if (isInBar[takeIndex])
      chemist->PlayFace(FaceType::wenhao);
    else
      chemist->Play(clips[takeIndex].take);
    After(1.6f, &Action17::PeopleMoveBack);
  }
  void PeopleMoveBack() {
    const Vec3 home = beginPoint->Position();
    // Without a needle his arrival opens the bell again. With one it stays shut until TakeNeedle.
    if (isInBar[takeIndex])
      chemist->InitMove(home, runSpeed, "run2", "", {this, &Action17::OpenSwich});
    else
      chemist->InitMove(home, runSpeed, clips[takeIndex].carry, "", {this, &Action17::PeopleMoveBacked});
    lineSpine->Play("shesjj_u");
  }
  void PeopleMoveBacked() {
    needles[takeIndex]->SetActive(true);
    lineSpine->Play("shesjj_d");
  }
  bool IsInLift(MedicinalType kind) const { return needles[kind]->IsActive() && !isInBar[kind]; }
  void TakeNeedle(MedicinalType kind) {
    isInBar[kind] = true;
    GetItem();
    OpenSwich();
  }

  // An errand may end after power has been injected, and then the bell must not open again.
  void OpenSwich() { SetSwich(!isPowerGiven); }
  void SetSwich(bool canUse) {
    isSwichCanUse = canUse;
    spr_Swich->SetSprite(LoadSprite(canUse ? "Texture/mission_17/anniu_off" : "Texture/mission_17/anniu"));
  }

  // -- The monkey

  template <MedicinalType kind>
  void Inject() {
    // In the order of MedicinalType, as kind is the index.
    constexpr std::array effects{&Action17::NeedlePowerEnd, &Action17::NeedleCureEnd,
                                 &Action17::NeedleQuietEnd};
    if (!DropOn(monkeyRect, !isNeedling)) return;
    // MonkeyIdle clears this 3 seconds after a cure and 4 after a quiet needle. Power never leads
    // there, so no needle can follow it.
    isNeedling = true;
    isInBar[kind] = false;
    Work(clips[kind].inject, 1)->SetPosition(needlePos->Position());
    After(1, effects[kind]);
    if (kind != Power) return;
    isPowerGiven = true;
    SetSwich(false);
  }

  void NeedleCureEnd() {
    monkey->Play("xxx_zhiyu");
    TV->Play("dianshi_1", true);
    zhiyuEffect->SetActive(true);
    PlaySound("spring");
    for (const Ref<People>& person : staff) person->PlayFace(FaceType::Smile);
    After(2, &Action17::MonkeyIdle);
  }
  void NeedleQuietEnd() {
    monkey->Play("xxx_shuizhao_1_kaishi");
    for (const Ref<People>& person : staff) person->PlayFace(FaceType::wenhao);
    After(1, [this] { monkey->Play("xxx_shuizhao_2_xunhuan", true); });
    After(3, &Action17::MonkeyIdle);
  }
  void MonkeyIdle() {
    isNeedling = false;
    zhiyuEffect->SetActive(false);
    monkey->Play("xxx_daiji", true);
    TV->Play("dianshi_2", true);
  }

  // -- The ape

  void NeedlePowerEnd() {
    // Counted from the injection, the change begins at 1 second, the staff startle at 1.8, the
    // attack starts at 2.6, the staff die at 2.85, and the chemist is aimed at from 3.4 and dies
    // at 4.8.
    monkey->Play("xxx_dxx_bianshen");
    TV->Play("dianshi_1", true);
    PlaySound("steam");
    After(0.8f, [this] {
      for (const Ref<People>& person : staff) person->Startle();
    });
    After(1.6f, &Action17::MonkeyChangeEnd);
  }
  void MonkeyChangeEnd() {
    TV->Play("dianshi_3", true);
    monkey->Play("xxx_dxx_gongji");
    After(0.25f, &Action17::People2Die);
    After(0.8f, &Action17::AimAtChemist);
    After(2.2f, &Action17::People1Die);
  }
  void People2Die() {
    quake->Play("quake");
    effectFogFloor1->SetActive(true);
    for (const Ref<People>& person : staff) person->Die();
  }
  /// He may be out on another errand: the noise stops him, and the ape steps under him.
  void AimAtChemist() {
    // Inject shuts the bell but does not end an errand already under way. Without this call, a
    // wait at the counter would still end in his walk home.
    Cancel(&Action17::PeopleMoveBack);
    chemist->Stop();
    chemist->Startle();
    // Sideways only: with the chemist at a local x of 3, fog and ape both shift by 3 and keep
    // their height.
    const Vec2 way{chemist->moveRoot->LocalPosition().x, 0};
    effectFogFloor2->SetLocalPosition(effectFogFloor2->LocalPosition() + Vec3(way));
    Ease::MoveTo(monkey->node, Vec2(monkey->node.LocalPosition()) + way, 4);
  }
  void People1Die() {
    quake->Play("quake");
    effectFogFloor2->SetActive(true);
    chemist->AniPlay("tossed");
    chemist->Die();
  }

  // The lists go by MedicinalType.
  Ref<Skeleton> Trolley = Scene("Trolley");  // its lever
  Ref<ClipPlayer> aniPower = Scene("aniPower");
  std::vector<Ref<Node>> cards = Scene("cards"), labels = Scene("labels");  // and the places for them
  std::array<MedicinalType, 3> dicPos{Power, Cure, Quiet};  // before which jar each card hangs
  bool hasPowerCome = false;

  Ref<ClipPlayer> swichMask = Scene("swichMask");  // the bell's shutter
  Ref<ClipPlayer> lineSpine = Scene("lineSpine");  // the lift
  Ref<Image> spr_Swich = Scene("spr_Swich");
  Ref<Node> Board = Scene("Board"), beginPoint = Scene("beginPoint");
  Ref<People> chemist = Scene("chemist");
  std::vector<Ref<Node>> points = Scene("points"), needles = Scene("needles");
  MedicinalType takeIndex = Cure;
  // By kind, true from TakeNeedle until Inject.
  std::array<bool, 3> isInBar{};
  bool isSwichCanUse = true;

  Ref<Skeleton> monkey = Scene("monkey"), TV = Scene("TV");
  Ref<Node> monkeyRect = Scene("monkeyRect"), needlePos = Scene("needlePos"),
            zhiyuEffect = Scene("zhiyuEffect");
  Ref<Node> effectFogFloor1 = Scene("effectFogFloor1"), effectFogFloor2 = Scene("effectFogFloor2");
  Ref<ClipPlayer> quake = Scene("quake");
  std::vector<Ref<People>> staff = Scene("staff");
  bool isNeedling = false, isPowerGiven = false;
};
COMPONENT(Action17);
