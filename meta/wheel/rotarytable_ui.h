#pragma once

#include "core/stored.h"
#include "core/table_mgr.h"
#include "core/time_util.h"
#include "engine/drawing/text.h"

class RotarytableItem;

/// The wheel itself. A spin draws its prize at once, turns until that lies under the pointer, pays it, and
/// fills the wheel with the next row of the sheet. The prize of a spin that the end of the game cut short is
/// paid when the wheel is next opened.
class RotarytableUI : public Component {
 public:
  /// The free spin of the day, or one that an advert has paid. Does nothing while it spins.
  void Spin(bool isFreeSpin);

  void Created() override;
  void EveryFrame() override;

 private:
  void InitData();
  void ShowButtons();
  void LightChange();

  /// The slot that wins, from 0 on.
  int GerSpinReward() const;
  void SetSpining(bool spins);
  Routine Turn(int slot);
  void TurnTo(float degrees);
  void GetReward(int slot);
  void PayPrize();
  Routine Refill();

  Ref<Node> RotarytableRoot, effectGet, btn_Free, btn_Ads, countdown;
  Ref<Text> lbl_Time;
  Vec3 countdownPos;

  Row<Td_Rotarytable::Param> tdRotarytable;
  std::vector<Ref<RotarytableItem>> listItem;
  Stored<int> rewardItemId{"RotarytablePrize", 0};  // drawn, and not paid yet
  std::chrono::local_days filledOn;
  bool isFree = false;     // the row on the wheel is one for the free spin
  bool isSpining = false;  // from the start of a spin until the wheel is full again
  bool isChange = false;
};
