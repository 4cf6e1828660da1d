#pragma once

#include "core/tables.h"

/// Offers a piece that was found, with the child "btn_Get" if it is free and else with "btn_Ads". `onTaken`
/// is called once the player owns it.
void OfferPiece(const Td_PuzzlePart::Param& piece, Node& buttons, Callback<> onTaken);

/// How many pieces of a picture the player owns.
int OwnedPieces(const Td_Puzzle::Param& puzzle);
inline bool IsComplete(const Td_Puzzle::Param& puzzle) {
  return OwnedPieces(puzzle) == std::ssize(puzzle.partIds);
}
