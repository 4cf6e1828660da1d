#pragma once

#include "core/table_mgr.h"
#include "engine/animation/skeleton.h"
#include "screens/view_base.h"
#include "screens/view_ui.h"

/// Shows the Reaper in a death animation again and again, with a breath in between.
class ActionGotUI : public ViewUI {
 public:
  void Show(Ref<Skeleton> reaper, Row<Td_Actions::Param> action);
  /// The clip that plays runs on to its end.
  void StopShow() { StopAll(); }
};

/// Offers the death animation that a level drops, once, for an advert. Taken or left, the way leads on.
class ActionGotView : public ViewBase {
 public:
  FadeType OnFadeType() const override { return FadeType::InOn; }
  void Init() override;

 private:
  void InitDeath();
  void OnAdGetBtnClick();
  void OnAdvertEnd();
  void OnLoseItBtnClick();

  Ref<ActionGotUI> _actionGotUi;
  Ref<Node> _adGetBtn;
  int _actionId = 0;
};
