/*
 * Turns a found puzzle piece into an owned one by a tap or an advert, and counts the owned pieces
 * of a picture through the same game data. Both buttons run one shared `take` callback, so what
 * follows is the same either way.
 */
#include "meta/puzzles/pieces.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "screens/parts/advert_button.h"
#include "screens/view_base.h"

void OfferPiece(const Td_PuzzlePart::Param& piece, Node& buttons, Callback<> onTaken) {
  const bool isFree = piece.partType == 0;
  const Ref<Button> button = Part<Button>(buttons, isFree ? "btn_Get" : "btn_Ads");
  // The id is copied, since the click comes after this function has returned. The piece is fetched
  // before `onTaken` runs, so a callback that counts pieces already includes it.
  const Callback<> take(&buttons, [id = piece.ID, button, onTaken] {
    Log("piece ", id, " is taken");
    Hub().m_GameDataMgr->GetPuzzlePart(id);
    button->node.SetActive(false);
    onTaken();
  });
  button->node.SetActive(true);
  if (isFree) {
    button->onClick.push_back(take);
  } else {
    button->node.Add<AdvertButton>()->Init({Adsit::UnlockPhoto}, take);
  }
}

int OwnedPieces(const Td_Puzzle::Param& puzzle) {
  const auto isOwned = [](int id) { return Hub().m_GameDataMgr->isPuzzlePartGet(id); };
  return static_cast<int>(std::ranges::count_if(puzzle.partIds, isOwned));
}
