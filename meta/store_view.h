#pragma once

#include "screens/view_base.h"

/// The store, where adverts pay for everything.
class StoreView : public ViewBase {
 public:
  ShowType OnShowType() const override { return ShowType::Up; }
  OutType OnOutType() const override { return OutType::Up; }
  void Init() override;

 private:
  void OnClickBack();
};
