#pragma once

#include "screens/view_base.h"

/// Where the player chooses the Reaper's skin and death animation.
class SkinSelectView : public ViewBase {
 public:
  ShowType OnShowType() const override { return ShowType::Left; }
  OutType OnOutType() const override { return OutType::Left; }
  void Init() override;

 private:
  void OnClickBack();
};

/// Offers a free skin when the bar of the win screen is full. It hands back to the win screen.
class SkinRewardView : public ViewBase {
 public:
  void Init() override;

 private:
  void OnClickSkip();
};
