/*
 * Builds the album, one page for each picture in the order of the sheet, and opens it at the right
 * place. A page knows whether its show is still due, and the album starts it. Page turns come back
 * from the scroll to ShowArrows, which decides what the player can tap next.
 */
#include "meta/puzzles/puzzle_view.h"

#include "core/singleton.h"
#include "core/table_mgr.h"
#include "engine/drawing/sprite_room.h"
#include "meta/puzzles/puzzle_page.h"
#include "screens/parts/paged_scroll.h"
#include "screens/ui_manager.h"

void PuzzleView::Init() {
  MakeRoomForSprites();  // the album alone fills three pages
  Create("UI/Puzzle/PuzzleUI");
  OnClick("btn_Back", &PuzzleView::OnClickBack);
  OnClick("btn_Left", &PuzzleView::OnClickLeft);
  OnClick("btn_Right", &PuzzleView::OnClickRight);
  pages = Part<PagedScroll>("Scroll View");
  InitData();
}

void PuzzleView::InitData() {
  const auto& puzzles = TableMgr::Instance().GetPuzzleList();
  // Stays 1 if no show is due. Otherwise the last one found wins: with pictures 2 and 5 due, the
  // album opens on 5. The picture's Id is used as the page number, so Ids have to match the order
  // of the list.
  int first = 1;
  for (const auto& puzzle : puzzles) {
    // The number of pieces is part of the layout's name, so a picture of another size needs a
    // layout of its own.
    const Ref<Node> sheet = Build(Join("UI/Puzzle/PuzzlePage", puzzle->partIds.size()), Part("Grid"));
    const Ref<PuzzlePage> page = sheet->Add<PuzzlePage>();
    page->Init(puzzle, m_UI);
    if (!page->IsFullEffectDue()) continue;
    page->UpdatePageState(false);
    first = puzzle->Id;
  }
  pages->Init(static_cast<int>(puzzles.size()), {this, &PuzzleView::ShowArrows});
  pages->TurnTo(first);
}

// Hiding the arrow at either end keeps the click handlers, which do not check the range, from
// asking for page 0 or one past the last.
void PuzzleView::ShowArrows(int page) {
  Part("btn_Left")->SetActive(page != 1);
  Part("btn_Right")->SetActive(page != pages->pageCount);
}

void PuzzleView::OnClickLeft() { pages->TurnTo(pages->Page() - 1); }
void PuzzleView::OnClickRight() { pages->TurnTo(pages->Page() + 1); }

void PuzzleView::OnClickBack() {
  Hub().m_UIMgr->CloseView(ViewName::Puzzle);
  if (const Ref<ViewBase> main = Hub().m_UIMgr->GetView(ViewName::Main)) main->BackToMe();
}
