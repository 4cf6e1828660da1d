#pragma once

#include "screens/view_ui.h"

/// The companion of the skip screen: it opens it, and lets it breathe after a while.
class SkipUI : public ViewUI {
 public:
  void Created() override;
  void Close() { Leave(ViewName::Skip, "SkipUI_anim_3", 0.5f); }

 private:
  void PlayIdle() { animator->Play("SkipUI_anim_2"); }
};
