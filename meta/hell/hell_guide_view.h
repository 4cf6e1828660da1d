#pragma once

#include "screens/view_base.h"
#include "screens/view_ui.h"

/// Shows the four steps of the tutorial, one at a time, each with its own button over the real one.
class HellGuideUI : public ViewUI {
 public:
  /// Takes the step away; the next comes a moment later.
  void Advance();
  void ShowBackSoon() { After(2, &HellGuideUI::ShowBack); }
  void InitEnd();

  void Created() override { ShowGuide(); }
  void Animate() override;

 private:
  void ShowGuide();
  void ShowBack();
  void Close();

  size_t step = 0;
  /// The button of the step, and that of the screen below on which it stays.
  Ref<Node> button, realButton;
};

/// Leads the player through Hell once: in, the first floor, its first batch, and out again. Nothing else can
/// be touched meanwhile.
class HellGuideView : public ViewBase {
 public:
  void Init() override;

 private:
  void OnClickHell();
  void OnClickUnLock();
  void ClickReward();
  void ClickSkip() { m_HellGuideUI->InitEnd(); }

  Ref<HellGuideUI> m_HellGuideUI;
};
