#pragma once

#include <map>
#include <optional>

#include "core/event_mgr.h"
#include "meta/hell/hell_floor_data.h"
#include "screens/view_base.h"

class HellItem;
class HellUI;

/// The Hell screen: a tower of floors that brew hint points. It is built once, hidden, and then shown and
/// hidden for the whole run, and the floors live in it.
class HellView : public ViewBase {
 public:
  /// In the place of a floor, for RefrshHellViewItemUI.
  static constexpr int allFloors = -1;

  ViewState GetViewState() const override { return ViewState::OnlyHide; }
  void Init() override;
  void OnRegister() override;
  void OnUnRegister() override;
  void BackToMe() override;
  void Exit() override;

  /// The decoration that the next advert of "Hellprop" pays for, whether its popup is still there or not.
  void SetPropADData(int floorID, int DecIndex) { propAD = {floorID, DecIndex}; }

  /// Both by the ID of the floor, which counts from the top.
  std::map<int, HellFloorData> hellFloorDataDic;
  std::map<int, Ref<HellItem>> uiHellItemLDic;
  /// The next change of the hint points is a claim, whose icons the counter waits for.
  bool IsReward = false;

 private:
  void InitData();
  void InitDebugButtons();
  std::vector<std::pair<EventName, EventCallBack>> Listeners();
  void ChangeDeathSpine();
  void UpdateKey();
  void RefreshUIItem(const Payload& floor);
  void FlyCoin(const Payload& from);
  void AdMoiveEnd(const Payload& result);

  void OnClickBack();
  void OnClickSkin();
  void OnClickShop();
  void OnClickDoubleBonus();

  Ref<HellUI> m_HellUI;
  HellDoubleBonusData _bonusData;
  std::optional<std::pair<int, int>> propAD;
};
