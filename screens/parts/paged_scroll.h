#pragma once

#include "screens/parts/widgets.h"

/// Makes the scroll view of its object show one page at a time: `"pages": {}`. The pages lie side by side and
/// count from 1. Let go of, it glides to the nearest.
class PagedScroll : public ScrollFoldout {
 public:
  /// Before its first frame. `onTurn` hears of the first page now, and later of each that it turns to.
  void Init(int pages, Callback<int> onTurn);

  int Page() const { return page; }
  /// Glides to a page, or to the end that is nearest to it.
  void TurnTo(int to);
  /// The same, at once.
  void JumpTo(int to);

  void EveryFrame() override;
  void Disabled() override { isDragged = false; }

 private:
  float Goal() const;

  Ref<ScrollView> scroll;
  Callback<int> onTurn;
  int page = 1;
  bool isDragged = false;
};
