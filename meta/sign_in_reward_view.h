#pragma once

#include "screens/view_base.h"

/// The calendar with a gift for each of seven days.
class SignInRewardView : public ViewBase {
 public:
  void Init() override;

 private:
  void OnClickClose();
};
