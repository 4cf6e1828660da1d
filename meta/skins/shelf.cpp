/*
 * Fills a shelf with pages and dots by copying the first of each. Arrows only turn the scroll; the
 * scroll reports to ShowPage, which updates dots and arrows and passes the page on.
 */
#include "meta/skins/shelf.h"

#include "engine/widgets/button.h"

COMPONENT(Shelf);

void Shelf::Init(int pages, Callback<int> itsOnTurn) {
  // Stored before the scroll starts, because its first report already ends in `onTurn`.
  onTurn = std::move(itsOnTurn);
  while (content->ChildCount() < pages) {
    content->Child(0)->Copy();
    points->Child(0)->Copy();
  }
  left->Get<Button>()->onClick = {{this, [this] { scroll->TurnTo(scroll->Page() - 1); }}};
  right->Get<Button>()->onClick = {{this, [this] { scroll->TurnTo(scroll->Page() + 1); }}};
  scroll->Init(pages, {this, &Shelf::ShowPage});
}

void Shelf::ShowPage(int page) {
  // Pages count from 1 and children from 0, so page 3 lights dot 2.
  for (const Ref<Node>& point : points->Children()) point->Child(0)->SetActive(point->Index() == page - 1);
  constexpr float faint = 0.35f;
  left->Get<Group>()->alpha = page > 1 ? 1 : faint;
  right->Get<Group>()->alpha = page < scroll->pageCount ? 1 : faint;
  onTurn(page);
}
