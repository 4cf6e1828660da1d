#pragma once

#include "screens/view_base.h"

/// Closes every won or skipped level.
class WinView : public ViewBase {
 public:
  FadeType OnFadeType() const override { return FadeType::InOn; }
  void Init() override;

  /// The Hell screen that lay over it closes.
  void HellBack() {}
};
