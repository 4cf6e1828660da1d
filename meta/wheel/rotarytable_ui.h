#pragma once

#include "core/table_mgr.h"
#include "engine/drawing/text.h"
#include "meta/wheel/spin_day.h"

class RotarytableItem;

/// The wheel itself. A spin draws its prize at once, turns until that lies under the pointer, pays it, and
/// fills the wheel with the next row of the sheet.
class RotarytableUI : public Component {
 public:
  /// Does nothing while it spins.
  void Spin();

  void Created() override;
  void EveryFrame() override;

 private:
  void InitData();
  void ShowButtons();
  void LightChange();

  /// The slot that wins, from 0 on.
  int GerSpinReward() const;
  void SetSpining(bool spins);
  Routine Turn(int slot, SpinDay day);
  void TurnTo(float degrees);
  void GetReward(int slot);
  Routine Refill();

  Ref<Node> RotarytableRoot, effectGet, btn_Free, btn_Ads, countdown;
  Ref<Text> lbl_Time;
  Vec3 countdownPos;

  Row<Td_Rotarytable::Param> tdRotarytable;
  std::vector<Ref<RotarytableItem>> listItem;
  bool isFree = false;     // the row on the wheel is one for the free spin
  bool isSpining = false;  // from the start of a spin until the wheel is full again
  bool isChange = false;
};
