#pragma once

#include "screens/parts/paged_scroll.h"

/// Pages of tiles, turned by a drag or by two arrows, with a dot for each page. Pages count from 1.
class Shelf : public Component {
 public:
  /// Makes so many empty pages. `onTurn` hears of the first now, and later of each that it turns to.
  void Init(int pages, Callback<int> onTurn = {});
  /// What holds the tiles of a page.
  Ref<Node> Page(int page) const { return content->Child(page - 1); }
  void JumpTo(int page) { scroll->JumpTo(page); }

 private:
  void ShowPage(int page);

  Ref<PagedScroll> scroll = Scene("scroll");
  Ref<Node> content = Scene("content");
  Ref<Node> points = Scene("points");
  Ref<Node> left = Scene("left");
  Ref<Node> right = Scene("right");
  Callback<int> onTurn;
};
