#pragma once

#include "meta/hell/hell_floor_data.h"
#include "screens/view_base.h"

/// One decoration in the list of a floor: what it does, and its price or its advert until it is owned.
class HellInfoItem : public Component {
 public:
  void Init(Ref<HellFloorData> floorData, int index);
  void RefreshUI();

 private:
  void OnClickUnlock_Coin();
  void OnClickUnlock_AD();
  int Cost() const { return _hellFloorData->_tdHellSort->unLockDecIDLIstCost.at(_index); }

  Ref<HellFloorData> _hellFloorData;
  int _index = 0;
  Ref<Button> btn_UnlockDec_Coin = Part<Button>(node, "btn_UnlockDec_Coin"),
              btn_UnlockDec_AD = Part<Button>(node, "btn_UnlockDec_AD");
};

/// Tells what an open floor brews and how fast, and sells its workers and decorations. Each purchase closes
/// it, so that the player sees the new thing arrive.
class HellInfoView : public ViewBase {
 public:
  explicit HellInfoView(Ref<HellFloorData> data) : _hellFloorData(data) {}

  ShowType OnShowType() const override { return ShowType::Left; }
  OutType OnOutType() const override { return OutType::Left; }
  void Init() override;

  // -- Nobody asks for this yet
  /// Shows an advert of the spin wheel, which pays nothing here.
  void OnClickAds();

 private:
  void RefreshUI();
  void OnClickWorkerLevelUp();

  Ref<HellFloorData> _hellFloorData;
  std::vector<Ref<HellInfoItem>> listItem;
};
