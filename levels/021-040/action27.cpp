#include "levelkit/level.h"

/// A ball in a castle. The right tune gets a gem out of the piano, the gem wakes the gargoyle that sits on a
/// switch, and the switch sends a suit of armour through the dancers: with a knife, or else for nothing.
class Action27 : public ActionModel {
 public:
  STEPS(pianoBtn1 = 1, piano = 8, GetKnife, UseKnife, GetRedGem, UseRedGem, Swich, BatSculpture, window,
        Board)
  Action27() {
    On(Step::UseKnife, &Action27::UseKnife, MayFail);
    On(Step::UseRedGem, &Action27::UseRedGem, MayFail);
    On(Step::BatSculpture, &Action27::ClickBatSculpture, MayFail);
    On(Step::Swich, &Action27::ClickSwich, MayFail);
    On(Step::Board, [this] { puzzlePart->SetActive(true); });
  }

  bool HoldsHint(int step) override { return step == Step::Swich && !isBatSculptureMoveEnd; }

  void PlayNote(int key) {
    PlaySound(Join("piano-", key));
    Effect::Show("FX/Mission_27/Mission_27_music", effectPos);
  }
  void OpenPiano() {
    PlaySound("unlock");
    pinaoSpine->Play("gangqing_dakai");
    redGem->node.SetActive(true);
    redGem->Play("hongbaoshi_chuxian");
    redGem->Queue("hongbaoshi_idle", true);
  }

 private:
  // -- The gargoyle

  void UseRedGem() {
    if (!DropOn(EyeRect)) return;
    Wake();
  }
  /// Once it has landed it can be sent up again.
  void ClickBatSculpture() {
    if (!isBatSculptureMoveEnd) return;
    Done();
    Wake();
    constexpr float wingsAreSpread = 1.5f;
    batSculpture->Current()->start = wingsAreSpread;
  }
  void Wake() {
    PlaySound("whoosh");
    batSculpture->Play("shixianggui_4_move");
    batSculpture->Queue("shixianggui_5_daiji");
    for (const Ref<People>& each : peoples) each->PlayFace(FaceType::wenhao);
    After(4.5f, [this] { isBatSculptureMoveEnd = true; });
  }

  // -- The knight

  bool IsKnightOut() const { return iconMan->Current() && !iconMan->Current()->IsComplete(); }
  void UseKnife() {
    if (!DropOn(iconManRect, !IsKnightOut())) return;
    isKnifeFit = true;
    iconMan->HoldAt("idle3", 0);
  }
  void ClickSwich() {
    if (!isBatSculptureMoveEnd || IsKnightOut()) return;
    Done();
    Decide();
    PlaySound("switch");
    swichSpine->Play("switch_open");
    iconMan->Play(isKnifeFit ? "idle3" : "idle2");
    SoundAfter(1.1f, "whoosh");
    After(1.5f, isKnifeFit ? &Action27::PeopleDie : &Action27::PeopleRunOut);
  }
  void PeopleDie() {
    for (const Ref<People>& each : peoples)
      if (each->IsInPicture()) each->Die();
  }
  void PeopleRunOut() {
    for (const Ref<People>& each : peoples) each->Flee(peopleMoveOut);
  }

  Ref<Skeleton> pinaoSpine = Scene("pinaoSpine"), redGem = Scene("redGem");
  Ref<Node> effectPos = Scene("effectPos");  // where the notes rise

  Ref<Skeleton> batSculpture = Scene("batSculpture"), swichSpine = Scene("swichSpine");
  Ref<Node> EyeRect = Scene("EyeRect");
  bool isBatSculptureMoveEnd = false;

  Ref<Skeleton> iconMan = Scene("iconMan");
  Ref<Node> iconManRect = Scene("iconManRect");
  bool isKnifeFit = false;

  std::vector<Ref<People>> peoples = Scene("peoples");
  Ref<Node> peopleMoveOut = Scene("peopleMoveOut"), puzzlePart = Scene("puzzlePart");
};
COMPONENT(Action27).Offers("PlayNote", &Action27::PlayNote).Offers("OpenPiano", &Action27::OpenPiano);
