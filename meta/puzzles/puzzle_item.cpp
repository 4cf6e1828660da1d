/*
 * Finds a piece's row in the sheets from the picture's number and its count of pieces.
 */
#include "meta/puzzles/puzzle_item.h"

#include "core/table_mgr.h"

COMPONENT(PuzzleItem);

Row<Td_PuzzlePart::Param> PuzzleItem::tdPuzzlePart() const {
  const TableMgr& tables = TableMgr::Instance();
  const auto puzzle = tables.GetPuzzle(puzzleType);
  const size_t pieces = puzzle ? puzzle->partIds.size() : 0;
  // Picture 2 with four pieces and `partType4` 3 gives 100 * 2 + 3 = 203; an unknown picture or
  // another count gives 200.
  const int number = pieces == 3 ? partType3 : pieces == 4 ? partType4 : pieces == 6 ? partType6 : 0;
  return tables.GetPuzzlePart(100 * puzzleType + number);
}

void PuzzleItem::SetPart() {
  TableMgr::Instance().Init();
  IsFree = tdPuzzlePart()->partType == 0;
}
