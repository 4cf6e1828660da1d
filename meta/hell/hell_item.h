#pragma once

#include "engine/drawing/text.h"
#include "engine/widgets/slider.h"
#include "meta/hell/alchemy_prop.h"
#include "meta/hell/hell_floor_data.h"
#include "screens/view_base.h"

class AdvertButton;

/// One floor on the Hell screen. Locked, it shows its price or its advert; open, its workshop, what has been
/// bought for it, and the time to its batch or the button that claims it.
class HellItem : public Component {
 public:
  void Init(Ref<HellFloorData> floorData);
  /// The screen is shown again.
  void Reopen();
  /// Something has been bought: it appears with a puff.
  void RefreshLevelUp();

  void EveryFrame() override;

 private:
  void RefreshUI();
  void RefreshPublicUI();
  Routine WaitRefreshNewDec();
  void ShowPuff(Ref<Node> figure, float height);
  void ShowProduction();
  void ShowPrice();
  bool IsInGuide() const;
  bool IsForCoins() const { return _hellFloorData->IsForCoins(); }

  void OnClickUnlock();
  void UnLockHell();
  void OnClickReward();
  void Claim(void (HellFloorData::*pay)());
  void OnClickOpenInfo();
  void HellGuideReward();

  Ref<HellFloorData> _hellFloorData;
  bool isGetGuideReward = false;

  Ref<Node> lockedRoot = Part(node, "lockedRoot"), btn_Unlock = Part(node, "btn_Unlock"),
            lbl_Unlock = Part(node, "lbl_UnLock");
  Ref<AdvertButton> btn_Ads;
  SpriteRef affordable = LoadSprite("Texture/UI/Popup/Pop_SmallOragen_Btn"),
            tooDear = LoadSprite("Texture/UI/Popup/Pop_SmallGray_Btn");

  Ref<Node> unlockedRoot = Part(node, "unlockedRoot"), m_End = Part(node, "End"),
            m_Pruducting = Part(node, "Pruducting");
  Ref<Text> lbl_PruductTime = Part<Text>(node, "lbl_PruductTime");
  Ref<Slider> sliderProgress = Part<Slider>(node, "sliderProgress");
  Ref<AlchemyProp> _alchemyProp = Part<AlchemyProp>(node, "AlchemyProp");
  std::vector<Ref<Node>> _listWorker = Part(node, "WorkerRoot")->Children(),
                         _listDes = Part(node, "DesRoot")->Children();
};
