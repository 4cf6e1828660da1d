/*
 * Runs the popup for a piece found in a level: it records the find, shows the piece with the
 * picture's progress and makes the offer. Taking the piece updates the level below and the
 * progress, then closes the popup; the close button goes straight to closing. Both ways meet in
 * PuzzlePartUI::Close, which lets only the first through.
 */
#include "meta/puzzles/puzzle_part_view.h"

#include "core/game_data_mgr.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/animation/clip_player.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "meta/puzzles/pieces.h"
#include "screens/parts/texts.h"
#include "screens/view_ui.h"

/// Closes the popup, once: at once, or after a piece that was taken has flown away.
class PuzzlePartUI : public ViewUI {
 public:
  void Close(bool isGet) {
    // `exchange` returns the old value, so the first call goes on and later ones stop here. A tap
    // on the close button while a taken piece flies away therefore does not start a second exit.
    if (std::exchange(isClosePage, true)) return;
    if (!isGet) return ClosePageAni();
    Part<ClipPlayer>(node, "Part")->Play("PuzzlePartUI_partanim");
    After(1, &PuzzlePartUI::ClosePageAni);
  }

 private:
  void ClosePageAni() { Leave(ViewName::PuzzlePart, "NoadsUI_anim_3", 0.5f); }
  bool isClosePage = false;
};

void PuzzlePartView::Init() {
  Create("UI/Puzzle/PuzzlePartUI");
  m_PuzzlPartUI = m_UI->Add<PuzzlePartUI>();
  OnClick("Btn_Close", &PuzzlePartView::OnClickClose);
  puzzle = TableMgr::Instance().GetPuzzle(piece->puzzleId);
  // Recorded on opening, before the player decides. PuzzlePage::InitPart offers only pieces that
  // are marked as found.
  Hub().m_GameDataMgr->FindedPuzzlePart(piece->ID);
  RefreshData();
  ShowText(Part<Text>("lbl_Name"), puzzle->titleId);
  const Ref<Image> picture = Part<Image>("Part");
  picture->SetSprite(Gutil::GetUISpriteByPath(piece->path));
  picture->SetNativeSize();
  OfferPiece(*piece, *m_UI, {this, &PuzzlePartView::OnTaken});
}

void PuzzlePartView::RefreshData() {
  Part<Text>("lbl_Progress")->text =
      ProgressText(OwnedPieces(*puzzle), static_cast<int>(puzzle->partIds.size()));
}

void PuzzlePartView::OnTaken() {
  // The level is looked up only now, because the one in which the piece was tapped may have been
  // replaced meanwhile. With no level this step is skipped.
  if (const Ref<ActionBase> level = Hub().m_GameMgr->m_ActionMgr->m_ActionBase) level->InitPuzzle();
  RefreshData();
  m_PuzzlPartUI->Close(true);
}

void PuzzlePartView::OnClickClose() { m_PuzzlPartUI->Close(false); }
