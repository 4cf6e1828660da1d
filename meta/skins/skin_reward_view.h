#pragma once

#include "screens/view_base.h"

/// Offers a skin for an advert when the bar of the win screen is full. Taken or left, the offer is used up,
/// the bar is empty, and the win screen goes on. Closed with the game, it comes again.
class SkinRewardView : public ViewBase {
 public:
  void Init() override;

 private:
  void InitSkin();
  void AdMoiveEnd();
  void OnClickLoseIt();

  int _getSkin = 1;
};
