/*
 * Declares a screen that uses the Down transition both for appearing and for leaving.
 */
#pragma once

#include "screens/view_base.h"

/// The album of picture puzzles.
class PuzzleView : public ViewBase {
 public:
  ShowType OnShowType() const override { return ShowType::Down; }
  OutType OnOutType() const override { return OutType::Down; }
  void Init() override;

 private:
  void OnClickBack();
};
