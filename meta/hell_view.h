#pragma once

#include <map>

#include "screens/view_base.h"

/// One floor of Hell, where hint points are brewed.
struct HellFloorData {
  int Id = 0;
  bool IsUnlock = false;
  float ProductNum = 0;  // hint points of one batch
  int64_t readyAt = 0;   // by the clock of TimeUtil, in seconds

  int64_t LeftTime() const;
  bool IsTimeEnd() const { return LeftTime() <= 0; }
};

/// The Hell screen. It is built once, hidden, and then shown and hidden for the whole run.
class HellView : public ViewBase {
 public:
  ViewState GetViewState() const override { return ViewState::OnlyHide; }
  void Init() override;
  void BackToMe() override;
  void OnClickBack();

  std::map<int, HellFloorData> hellFloorDataDic;  // by Td_HellSort ID
};

/// Explains Hell at the player's first visit.
class HellGuideView : public ViewBase {
 public:
  void Init() override;

 private:
  void OnClickGotIt();
};
