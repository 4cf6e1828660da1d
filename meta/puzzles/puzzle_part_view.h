#pragma once

#include "meta/puzzles/puzzle_item.h"
#include "screens/view_base.h"

class PuzzlePartUI;

/// Shows a piece that the player has tapped in a level, and offers it. One that is not taken waits in the
/// album.
///
/// The level goes on below it, and may even end and be built anew.
class PuzzlePartView : public ViewBase {
 public:
  explicit PuzzlePartView(const PuzzleItem& item) : piece(item.tdPuzzlePart()) {}
  void Init() override;

 private:
  void RefreshData();
  void OnTaken();
  void OnClickClose();

  Row<Td_PuzzlePart::Param> piece;
  Row<Td_Puzzle::Param> puzzle;
  Ref<PuzzlePartUI> m_PuzzlPartUI;
};
