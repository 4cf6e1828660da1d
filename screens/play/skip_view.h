#pragma once

#include "screens/view_base.h"

class SkipUI;

/// Offers to skip the level for hint points, and an advert that pays some. The level runs on underneath.
class SkipView : public ViewBase {
 public:
  void Init() override;

 private:
  void RefreshSkip();
  void OnClickClose();
  void OnClickSkip();
  void OnClickHell();
  void OnAdvertEnd();

  Ref<SkipUI> m_SkipUI;
  Ref<Button> btn_Skip, btn_GetNotice;
  Ref<Node> brainPos;  // the counter to which hint points fly
};
