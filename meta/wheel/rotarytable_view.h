#pragma once

#include "screens/view_base.h"

class RotarytableUI;

/// The spin wheel: three spins on each date of the player's calendar, the first for free, the others for an
/// advert. There is no way back while it spins.
class RotarytableView : public ViewBase {
 public:
  ShowType OnShowType() const override { return ShowType::Right; }
  OutType OnOutType() const override { return OutType::Right; }
  void Init() override;

 private:
  void OnClickBack();

  Ref<RotarytableUI> m_RotarytableUI;
};
