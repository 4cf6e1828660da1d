#pragma once

#include "screens/view_base.h"

/// Follows a lost level: who got away, and the choice between another try and a skip for hint points.
class FailedView : public ViewBase {
 public:
  FadeType OnFadeType() const override { return FadeType::InOn; }
  void Init() override;

 private:
  void InitPeopleOut();
  void OnClickRetry();
  void OnClickSkip();
};
