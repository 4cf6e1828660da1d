/*
 * Runs the chest room. Init draws the rewards up front and builds one chest for each; a tapped
 * chest then calls GetSkeleton, GetOneReward and, once it opens, InitState. The counters openTimes
 * and skeletonNum decide there whether the player goes on, is offered an advert, or is done.
 */
#include "meta/chests/box_reward_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "meta/chests/box_reward_item.h"
#include "meta/chests/chest_draw.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/drop_item.h"
#include "screens/play/win_view.h"
#include "screens/ui_manager.h"

void BoxRewardView::Init() {
  Create("UI/BoxRewardUI");
  OnClick("btn_Thanks", &BoxRewardView::OnClickBack);
  OnClick("btn_TapToContinue", &BoxRewardView::OnClickBack);
  btn_Ads = Part("btn_Ads")->Add<AdvertButton>();
  btn_Ads->Init({Adsit::MoreBone, "道具_宝箱获取骨头", "道具"}, {this, &BoxRewardView::AdMoiveEnd});
  listRewardList = DrawChestRewards();
  for (size_t chest = 0; chest < listRewardList.size(); ++chest)
    Build("UI/BoxRewardItem", Part("Grid"))->Add<BoxRewardItem>()->Init(this);
  InitBestItem();
}

void BoxRewardView::InitBestItem() {
  // Among equal priorities the first wins. An empty list gives end(), which must not be
  // dereferenced.
  const auto best =
      std::ranges::max_element(listRewardList, {}, [](const auto& item) { return item->priority; });
  if (best != listRewardList.end())
    ShowChestReward(**best, Part<Image>("spr_BestItem"), Part<Text>("lbl_BestItemNum"), Part("skinPos"));
}

Row<Td_DropItem::Param> BoxRewardView::GetOneReward() {
  // There are as many chests as rewards and each chest asks once, so the index stays in range: 9
  // rewards use 0 to 8.
  const auto reward = listRewardList.at(openTimes++);
  if (KindOf(*reward) == DropItemType::Skin) GrantSkin(reward->itemid);
  PayDropItem(*reward, "宝箱获取");
  return reward;
}

Ref<Node> BoxRewardView::GetSkeleton() {
  // The copy is made before the count drops. With 3 bones left it is taken from skeleton3, which
  // ShowSkeletons then hides while the copy flies.
  const Ref<Node> flying = m_UI->Find(Join("skeleton", skeletonNum))->Copy();
  flying->SetName("FlyingBone");
  flying->SetParent(m_UI);
  --skeletonNum;
  Hub().m_GameDataMgr->m_SkeletonNum -= 1;
  ShowSkeletons();
  return flying;
}

void BoxRewardView::ShowSkeletons() {
  // With 2 bones left, skeleton1, skeleton2 and skeletonBg3 are shown.
  for (int bone = 1; bone <= bonesAtOnce; ++bone) {
    m_UI->Find(Join("skeleton", bone))->SetActive(bone <= skeletonNum);
    m_UI->Find(Join("skeletonBg", bone))->SetActive(bone > skeletonNum);
  }
}

void BoxRewardView::InitState() {
  // Open chests outrank missing bones: 3 of 9 open with no bone left brings the offer, but 9 of 9
  // brings only the way on.
  const bool isAllOpen = openTimes == listRewardList.size(), isOffered = skeletonNum == 0 && !isAllOpen;
  Part("Skeleton")->SetActive(!isOffered && !isAllOpen);
  Part("btn_TapToContinue")->SetActive(isAllOpen);
  for (const char* button : {"btn_Ads", "btn_Thanks"}) Part(button)->SetActive(isOffered);
  if (isAllOpen || isOffered) Log(isAllOpen ? "btn_TapToContinue" : "ads");
  if (isOffered) btn_Ads->ReportShow();
}

void BoxRewardView::AdMoiveEnd() {
  // The offer appears only at zero bones, so setting the count here equals adding to it.
  skeletonNum = bonesAtOnce;
  Hub().m_GameDataMgr->m_SkeletonNum += bonesAtOnce;
  ShowSkeletons();
  InitState();
}

void BoxRewardView::OnClickBack() {
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
  Hub().m_UIMgr->CloseView(ViewName::BoxReward);
  Hub().m_UIMgr->Show(ViewName::Win, std::make_shared<WinView>());
}
