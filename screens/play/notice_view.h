#pragma once

#include "screens/view_base.h"
#include "screens/view_ui.h"

/// Opens when the player asks for a hint and cannot pay it: an advert pays exactly one. With points enough it
/// offers the hint itself.
class NoticeView : public ViewBase {
 public:
  OutType OnOutType() const override { return OutType::Up; }
  void Init() override;

 private:
  void OnClickClose();
  void OnClickTips();
  void OnAdvertEnd();

  Ref<ViewUI> m_NoticeUI;
  Ref<Node> btn_Tips;
  Ref<Node> brainPos;  // the counter to which hint points fly
};
