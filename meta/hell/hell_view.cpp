/*
 * Builds the tower from the table, owns the data of the floors and passes events on to the parts
 * that show them. Changed hint points and flying icons go to HellUI, a purchase goes to the item
 * of its floor, and the end of an advert unlocks the decoration noted for it. The buttons only
 * open or close other screens. BackToMe refreshes everything, both at the end of Init and when the
 * screen returns.
 */
#include "meta/hell/hell_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "meta/hell/hell_coin_view.h"
#include "meta/hell/hell_item.h"
#include "meta/hell/hell_ui.h"
#include "meta/skins/skin_select_view.h"
#include "meta/store/store_view.h"
#include "screens/parts/reaper.h"
#include "screens/parts/top_bar_ui.h"
#include "screens/play/win_view.h"
#include "screens/ui_manager.h"

void HellView::Init() {
  Create("UI/HellUI");
  OnClick("btn_Back", &HellView::OnClickBack);
  OnClick("btn_Skin", &HellView::OnClickSkin);
  OnClick("btn_Shop", &HellView::OnClickShop);
  OnClick("btn_GetCoin", &HellView::OnClickDoubleBonus);
  Part<Text>("lbl_GetCoinNum")->text = Join("+", HellCoinView::Reward());
  InitDebugButtons();
  m_HellUI = m_UI->Add<HellUI>();
  // Comes last, because it ends in BackToMe, which needs m_HellUI.
  InitData();
}

void HellView::InitDebugButtons() {
#ifdef ODD_DEBUG
  Part("Tools")->SetActive(true);
  Part<Button>("btn_clear")->onClick = {{this, [] { Store::DeleteAll(); }}};
  Part<Button>("btn_add")->onClick = {{this, [] { Hub().m_GameDataMgr->m_Coin += 100; }}};
#endif
}

void HellView::InitData() {
  const Ref<Node> itemRoot = Part("itemRoot");
  for (const auto& row : TableMgr::Instance().GetHellSortList()) {
    // Elements of a std::map stay in place when others are added, so an item can go on using its
    // floor while the rest of the tower is built.
    HellFloorData& floor = hellFloorDataDic.try_emplace(row->ID, row, this).first->second;
    const Ref<HellItem> item = Build(Join("UI/HellItem/HellItem", row->HellId), itemRoot)->Add<HellItem>();
    item->Init(floor);
    uiHellItemLDic[row->ID] = item;
  }
  // After the loop, so that the tail is ordered after all items have been added.
  Part("hellTail")->ToFront();
  BackToMe();
}

void HellView::BackToMe() {
  ChangeDeathSpine();
  m_HellUI->RefreshUI();
  for (const auto& [id, item] : uiHellItemLDic) item->Reopen();
  Part<TopBarUI>("TopBarUI")->InitData();
}

void HellView::Exit() {
  ViewBase::Exit();
  // Stops the count and the flights, as the screen is only hidden and its nodes live on.
  m_HellUI->OnExit();
}

void HellView::ChangeDeathSpine() {
  if (const Ref<Skeleton> reaper = ShowReaper(Part("DeathRoot"))) reaper->Play("idle3", true);
}

// -- Events

std::vector<std::pair<EventName, EventCallBack>> HellView::Listeners() {
  return {{EventName::AdMoiveEnd, {this, &HellView::AdMoiveEnd}},
          {EventName::UpdateKey, {this, &HellView::UpdateKey}},
          {EventName::RefrshHellViewItemUI, {this, &HellView::RefreshUIItem}},
          {EventName::FlyCoin, {this, &HellView::FlyCoin}},
          {EventName::UpdateDeathIcon, {this, &HellView::ChangeDeathSpine}}};
}

void HellView::OnRegister() {
  for (const auto& [event, listener] : Listeners()) Hub().m_EventMgr->AddEvent(event, listener);
}

void HellView::OnUnRegister() {
  for (const auto& [event, listener] : Listeners()) Hub().m_EventMgr->RemoveEvent(event, listener);
}

void HellView::UpdateKey() {
  // Reads the flag and clears it in one go: it holds for a single change, and has to be set before
  // that change is announced.
  std::exchange(IsReward, false) ? m_HellUI->WaitUpdataCoin() : m_HellUI->NormalUpdataCoin();
}

void HellView::RefreshUIItem(const Payload& floor) {
  // The payload must be an int, either the ID of a floor or allFloors.
  const int changed = floor.As<int>();
  for (const auto& [id, item] : uiHellItemLDic)
    if (changed == id || changed == allFloors) item->RefreshLevelUp();
}

void HellView::FlyCoin(const Payload& from) { m_HellUI->FlyCoin(from.As<Vec3>()); }

void HellView::AdMoiveEnd(const Payload& result) {
  if (IsAdFor(result, Adsit::HellBoost)) _bonusData.UseDoubleBonus();
  if (!IsAdFor(result, Adsit::Hellprop) || !propAD) return;
  // Emptied before the unlocking, so one noted choice is paid for once. After SetPropADData(2, 1)
  // the advert unlocks decoration 1 of floor 2. An ID that is not in the tower makes at() throw.
  const auto [floor, decoration] = *std::exchange(propAD, {});
  if (hellFloorDataDic.at(floor).UnlockDecWithIndex(decoration, true))
    Hub().m_UIMgr->CloseView(ViewName::HellInfo);
}

// -- Buttons

void HellView::OnClickBack() {
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
  // The player may have come from elsewhere, in which case there is no win screen to tell.
  if (const Ref<WinView> win = Hub().m_UIMgr->GetView<WinView>(ViewName::Win)) win->HellBack();
  Hub().m_UIMgr->CloseView(ViewName::Hell);
}

void HellView::OnClickSkin() {
  Hub().m_UIMgr->m_Preview = ViewName::Hell;
  Hub().m_UIMgr->Show(ViewName::SkinSelect, std::make_shared<SkinSelectView>());
}

void HellView::OnClickShop() {
  Hub().m_UIMgr->m_Preview = ViewName::Hell;
  Hub().m_UIMgr->Show(ViewName::Store, std::make_shared<StoreView>());
}

void HellView::OnClickDoubleBonus() {
  // The same popup that a floor opens when the coins do not suffice.
  Hub().m_UIMgr->Show(ViewName::HellCoin, std::make_shared<HellCoinView>());
}
