#pragma once

#include "screens/view_base.h"

class PagedScroll;

/// The album of picture puzzles, one a page. It opens on the first, or on the last that has become complete
/// since the player was here.
class PuzzleView : public ViewBase {
 public:
  ShowType OnShowType() const override { return ShowType::Down; }
  OutType OnOutType() const override { return OutType::Down; }
  void Init() override;

 private:
  void InitData();
  void ShowArrows(int page);
  void OnClickLeft();
  void OnClickRight();
  void OnClickBack();

  Ref<PagedScroll> pages;
};
