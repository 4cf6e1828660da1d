/*
 * Maps pages to scroll positions from 0 to 1 and eases towards the current one unless a drag is
 * on.
 */
#include "screens/parts/paged_scroll.h"

COMPONENT(PagedScroll, "pages");

// The base class derives its step from pageCount in FirstFrame, so the count has to be set before.
void PagedScroll::Init(int pages, Callback<int> itsOnTurn) {
  scroll = node.Get<ScrollView>();
  pageCount = std::max(pages, 1);
  onTurn = std::move(itsOnTurn);
  scrollDrag = {this, [this] { isDragged = true; }};
  scrollEnd = {this, &PagedScroll::TurnTo};
  JumpTo(1);
}

void PagedScroll::TurnTo(int to) {
  page = std::clamp(to, 1, pageCount);
  isDragged = false;
  onTurn(page);
}

void PagedScroll::JumpTo(int to) {
  TurnTo(to);
  scroll->SetPosition({Goal(), 1});
}

float PagedScroll::Goal() const {
  // Page 3 of 5 lies at 2 / 4 = 0.5.
  return pageCount > 1 ? static_cast<float>(page - 1) / static_cast<float>(pageCount - 1) : 0;
}

void PagedScroll::EveryFrame() {
  constexpr float moveSpeed = 5;
  if (scroll && !isDragged)
    scroll->SetPosition({Lerp(scroll->Position().x, Goal(), Time::Delta() * moveSpeed), 1});
}
