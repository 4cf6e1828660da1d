#pragma once

#include "screens/view_base.h"

/// Offers a skin for an advert when the bar of the win screen is full. Taken or left, the offer is used up,
/// and the win screen goes on.
class SkinRewardView : public ViewBase {
 public:
  void Init() override;

 private:
  void InitSkin();
  void AdMoiveEnd();
  void OnClickLoseIt();

  int _getSkin = 1;
};
