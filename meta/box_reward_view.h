#pragma once

#include "screens/view_base.h"

/// The chest room, between a won level and the win screen when the player holds three bones.
class BoxRewardView : public ViewBase {
 public:
  void Init() override;
  void OnClickBack();
};
