#pragma once

#include "core/table_mgr.h"
#include "screens/view_ui.h"

class AdvertButton;
class Button;

/// The three cards that the first win of a position brings. The player takes one for nothing; what it holds
/// is drawn by weight, whichever it is. It can be doubled for an advert, and each of the others can be had
/// for one. In the plain variant (ActionMgr::IsABTest is false) nothing is doubled, and the second card is
/// drawn, too.
class WinCards : public ViewUI {
 public:
  /// Deals the cards of a position. False when its row is missing or lacks a reward: then there are none.
  bool InitReward(int position);
  bool AreDealt() const { return !_rewards.empty(); }
  Callback<> onGranted;  // when the free card is paid

  /// Deals and draws the cards of one position after the other, to try the sheet. Nobody starts it yet.
  Routine TestReward(int position);

  void Created() override;
  void EveryFrame() override;

 private:
  struct Card {
    Ref<Node> root, face;
    Ref<Animator> animator;
    Ref<Node> pick, advert;  // its two buttons: the free one, and the one for an advert
  };
  struct RandomReward {
    float Weight;
    int DropId;
  };

  void OnGetBtnClick(int pos);
  void ReportClick();
  void Take(int pos);
  void Draw(int pos);
  void InternalRandomReward(int pos);
  void InitRewardUI();
  void ShowReward(const Td_DropItem::Param& reward, Ref<Node> under, int times = 1) const;
  Routine TakeOut(int pos);
  Routine Move(Ref<Node> card, float from, float to, float seconds);
  void ClickRealGetReward();
  void Doubled();
  void HandleGetReward(int times);
  Routine PutBack(int times);
  Routine DelayDoRewardEnd(int pos);
  void PlayRandomRewardEnd(int pos);
  void TurnAll();
  void OnExtraCard(int pos);
  void Pay(int pos) const;
  void ShowRewardEffect(int pos) const;

  std::vector<Card> cards;
  std::vector<Row<Td_DropItem::Param>> _rewards;  // what each card holds
  std::vector<RandomReward> _randomList;
  std::vector<int> _clickPosList;  // taken so far
  Row<Td_DropItem::Param> _bestReward;
  Ref<Button> _doubleRewardBtn, _realGetRewardBtn;  // of the card taken for nothing
  int _clickPos = -1;
  bool isHandedOver = false;
};
