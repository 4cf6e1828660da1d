#pragma once

#include "core/tables.h"
#include "engine/scene/scene.h"

/// Makes an object of a level a piece of a picture puzzle. Of the three numbers of the piece that one counts
/// which fits the picture: `"PuzzleItem": {"puzzleType": 2, "partType4": 3}` is the third of four.
class PuzzleItem : public Component {
 public:
  /// None when the sheets have no such piece.
  Row<Td_PuzzlePart::Param> tdPuzzlePart() const;
  /// For authors' tools, while the game is not running: loads the sheets and notes what the piece costs.
  void SetPart();

  bool IsFree = Scene("IsFree", false);  // only a note: the game asks the sheet

 private:
  int puzzleType = Scene("puzzleType", 1);  // the picture
  int partType3 = Scene("partType3", 1), partType4 = Scene("partType4", 1), partType6 = Scene("partType6", 1);
};
