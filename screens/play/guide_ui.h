#pragma once

#include "screens/view_ui.h"

/// The pages of the tutorial, of which at most one is up. It knows how one gives way to the other.
class GuideUI : public ViewUI {
 public:
  void Created() override;

  /// Opens the dialog, or the page that shows what there is to do, in place of the other one.
  void ShowDialog();
  void ShowTarget();
  void HidePages();
  /// Closes the screen with whatever is up. The level is the player's from the next frame on: the touch that
  /// ended the lesson is over then.
  void Close();

  /// After a moment: a hint, or the finger that points at the hint button.
  void HelpSoon() { Start(Help()); }
  void FingerSoon() { Start(Finger()); }

  /// Lets the dialog stand at once. Nobody asks for it yet.
  void DialogIdle() { _dialogAnim->Play("Dialog_anim_2"); }

 private:
  enum class Page { None, Dialog, Target };
  Routine Help();
  Routine Finger();
  /// Lets the page that is up leave; returns the seconds that it takes.
  float Leave();
  /// The same, and no touch counts meanwhile.
  float GiveWay();
  void FreeLevel();
  void EnterDialog();
  void EnterTarget();
  void TargetIdle();
  void PutAway();
  void CloseScreen();

  Page page = Page::None;
  Ref<Animator> _targetPageAnim, _dialogAnim;
};
