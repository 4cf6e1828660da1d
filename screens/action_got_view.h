#pragma once

#include "screens/view_base.h"

/// Offers the death animation that the level has brought.
class ActionGotView : public ViewBase {
 public:
  FadeType OnFadeType() const override { return FadeType::InOn; }
  void Init() override;
};
