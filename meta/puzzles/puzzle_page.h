#pragma once

#include "core/tables.h"
#include "engine/scene/component.h"

/// A page of the album: a picture under one cover for each piece that the player lacks, and the reward for
/// all of them. The further it is from the middle of the album, the smaller and paler it gets.
class PuzzlePage : public Component {
 public:
  void Init(Row<Td_Puzzle::Param> puzzle, Ref<Node> album);
  /// The picture is complete, and the album has not made a show of that yet.
  bool IsFullEffectDue() const;
  /// Follows what the player owns. A picture that is complete gets its show, unless the page is only being
  /// built.
  void UpdatePageState(bool isInit);

  void Animate() override;

 private:
  void InitPart(const Td_PuzzlePart::Param& piece, Node& cover);
  void FitWindow();
  void RefreshReward();
  void ShowFullEffect();
  void HidePageMask();
  void OnClickGetReward();

  Row<Td_Puzzle::Param> tdPuzzle;
  Row<Td_DropItem::Param> reward;
  Ref<Node> puzzleUI;               // the album
  std::vector<Ref<Node>> listPart;  // the covers
  Ref<Node> pageMask;               // the seams between the pieces
};
