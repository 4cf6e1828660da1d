#pragma once

#include "screens/view_base.h"

class GuideUI;

/// Leads a newcomer through the first three levels, step by step: a word of the Reaper, a page that shows
/// what there is to do, a hint at the right moment. The levels tell when a step has been done.
class GuideView : public ViewBase {
 public:
  void Init() override;
  void OnUnRegister() override;
  void Exit() override;

  /// In place of a tap on the finger: gives the hint after a moment, and lets the level take taps from then
  /// on. Nobody starts it yet.
  Routine WaitFinger();

  /// One step of the script.
  struct Step {
    int TriggerLevel;  // the position on which it runs
    int Id;
    int Next;       // the step that follows, or one of the two below
    int IsDialog;   // the page of the dialog, 0 without one
    int DialogKey;  // its text
    bool IsDoHelp = false;
    enum Action { Nothing, ShowTarget, ShowFinger } CallAction = Nothing;
    const char* report = "";  // what the analytics call it once it is done
  };
  static constexpr int Hide = 0, Close = -1;  // as Next: hide and wait for FindGuide, or close the screen

 private:
  /// The first step of this position that was never done.
  const Step* FindOpenStep() const;
  void FindGuide();
  void ExecuteGuide(const Step& step);
  void ShowDialog(const Step& step);
  void ShowTarget();
  void GuideFinished();
  void EndWithLevel();
  void OnClickNext();
  void ClickFinger();

  Ref<GuideUI> _guideUi;
  Ref<Node> _leftDown, _levelRoot, _dialogGo;
  const Step* _curGuideConfig = nullptr;
};
