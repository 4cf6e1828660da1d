#include "levelkit/level.h"

/// A diva cannot sing, for three notes are missing from her score. Put them back, and her song brings the
/// stage down on the café below; she herself gets away unless a rope is stretched across her path.
class Action69 : public ActionModel {
 public:
  STEPS(GetPen = 1, SlidePoster, GetPurpleNote, SlideChair, GetGreenNote, OpenMusicWindow, GetRedNote,
        UsePurpleNote, UseGreenNote, UseRedNote, SlideRope = 14, ClickPeople0, CloseMusicWindow, UsePen)
  Action69() {
    dragsOnlyHinted = true;
    On(Step::SlidePoster, &Action69::SlidePoster);
    On(Step::SlideChair, &Action69::SlideChair);
    On(
        Step::UsePurpleNote, [this] { UseNote(purpleNoteRect); }, MayFail);
    On(
        Step::UseGreenNote, [this] { UseNote(greenNoteRect); }, MayFail);
    On(
        Step::UseRedNote, [this] { UseNote(redNoteRect); }, MayFail);
    On(Step::UsePen, &Action69::UsePen);
    On(Step::SlideRope, &Action69::SlideRope);
    On(Step::ClickPeople0, &Action69::Sing, MayFail);
  }

 private:
  // -- The notes. Each sticks only in its own gap.

  void SlidePoster() {
    posterSpine->Play("open");
    SetTouchable(purpleNoteTouch, true);
  }

  void SlideChair() {
    chairSpine->Play("close");
    SetTouchable(greenNoteTouch, true);
    After(0.667f, [this] { chairSpine->Play("close_jz"); });
  }

  void UseNote(Ref<Node> gap) {
    if (!DropOn(gap, musicWindow->IsOpen())) return;
    Place(gap);
    PlaySound("piano-" + std::to_string(missingNotes * 2 - 1));
    if (--missingNotes > 0) return;
    musicWindow->CloseForGood();
    bookSpine->Play("1_dakai");
  }

  /// The tune on the board shows for as long as the pen is over it.
  void UsePen() {
    const bool isOver = !IsDrop() && LiesOn(penRect);
    if (isOver == std::exchange(showsNote, isOver)) return;
    Ease::FadeTo(noteImg, isOver ? 1 : 0, isOver ? 1000 : fadeOutSpeed);
  }

  // -- The song, and what it brings down

  void Sing() {
    if (hasSung) return;
    if (missingNotes > 0) return peoples[0]->LookUp(FaceType::wenhao);
    hasSung = true;
    Done();
    peoples[0]->SetScaleX(false);
    peoples[0]->PlayStop();
    peoples[0]->Play(AnimationType::Sing_Song, true);
    noteSpine->SetActive(true);
    musicBoxSpine->Play("open");
    PlaySound("band");
    After(1, &Action69::AttractPeople1);
  }

  void AttractPeople1() {
    peoples[1]->PlayFace(FaceType::Smile);
    peoples[1]->InitMove(movePoints[0]->Position(), 10, "walk2", "", {this, &Action69::CeilFall});
  }

  void CeilFall() {
    ceilSpine->Play("fall");
    ceilRenderSpine->Play("fall");
    PlaySound("feedback");
    After(1, [this] { Decide(); });  // a later hint would find her at the rope before it is stretched
    After(1.5f, [this] { peoples[1]->Startle(); });
    After(2.1f, [this] { Crush(peoples[3]); });
    After(2.6f, [this] { Crush(peoples[2]); });
    After(3, &Action69::People1Death);
  }

  static void Crush(Ref<People> victim) {
    Effect::Show("FX/Rubble", victim->moveRoot);
    victim->Die();
  }

  void People1Death() {
    Shake(5);
    Crush(peoples[1]);
    peoples[0]->Flee(movePoints[2], 1, 12, {this, &Action69::CheckRopeBind});
    After(1, [this] { noteSpine->SetActive(false); });
  }

  // -- The rope, on which the chandelier hangs

  void SlideRope() {
    ropeSpine->Play("open");
    After(1.333f, [this] { isRopeBound = true; });
  }

  void CheckRopeBind() {
    if (!isRopeBound) {
      peoples[0]->Flee(movePoints[1], 0, 12);
      return;
    }
    peoples[0]->Play(AnimationType::Fall);
    lightSpine->Play("death");
    After(0.4f, [this] {
      Effect::Show("FX/Shards", peoples[0]->moveRoot);
      peoples[0]->Death();
    });
  }

  std::vector<Ref<People>> peoples = Scene("peoples");      // the diva, the waiter, the two guests
  std::vector<Ref<Node>> movePoints = Scene("movePoints");  // under the piano, the exit, the rope
  Ref<ClipPlayer> posterSpine = Scene("posterSpine"), chairSpine = Scene("chairSpine");
  Ref<ClipPlayer> ropeSpine = Scene("ropeSpine"), lightSpine = Scene("lightSpine");
  Ref<ClipPlayer> ceilSpine = Scene("ceilSpine"), ceilRenderSpine = Scene("ceilRenderSpine");
  Ref<ClipPlayer> musicBoxSpine = Scene("musicBoxSpine"), bookSpine = Scene("bookSpine");
  Ref<Node> purpleNoteTouch = Scene("purpleNoteTouch"), greenNoteTouch = Scene("greenNoteTouch");
  Ref<Node> purpleNoteRect = Scene("purpleNoteRect"), greenNoteRect = Scene("greenNoteRect");
  Ref<Node> redNoteRect = Scene("redNoteRect");
  Ref<Node> penRect = Scene("penRect"), noteImg = Scene("noteImg"), noteSpine = Scene("noteSpine");
  Ref<Panel> musicWindow = Scene("musicWindow");
  float fadeOutSpeed = Scene("fadeOutSpeed", 5.0f);
  int missingNotes = 3;
  bool showsNote = false, hasSung = false, isRopeBound = false;
};
COMPONENT(Action69);
