/*
 * Declares a screen that names Right for both its way in and its way out.
 */
#pragma once

#include "screens/view_base.h"

/// The spin wheel.
class RotarytableView : public ViewBase {
 public:
  ShowType OnShowType() const override { return ShowType::Right; }
  OutType OnOutType() const override { return OutType::Right; }
  void Init() override;

 private:
  void OnClickBack();
};
