/*
 * Fills the popup of one floor from its HellFloorData and its table rows. Init sets what stays the
 * same and builds one item for each decoration; RefreshUI sets the figures, the owned marks and
 * what can be paid for. Purchases go through the floor data, which answers whether they succeeded.
 * For an advert the item only leaves the floor and the decoration with the Hell screen, which
 * unlocks it when the advert has ended.
 */
#include "meta/hell/hell_info_view.h"

#include "core/game_language.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/time_util.h"
#include "engine/drawing/image.h"
#include "meta/hell/hell_view.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/texts.h"
#include "screens/ui_manager.h"

namespace {
void Close() { Hub().m_UIMgr->CloseView(ViewName::HellInfo); }

SpriteRef Icon(const std::string& name) { return LoadSprite("Texture/UI/Hell/Item/" + name); }

/// "Time -5%"
void ShowSaving(Ref<Text> label, float part) {
  constexpr int timeText = 10024;
  label->text = Join(Hub().m_GameLanguage->GetInfo(timeText, label), " -", part * 100, "%");
}
}  // namespace

void HellInfoView::Init() {
  const HellFloorData& floor = *_hellFloorData;
  Create("UI/HellInfoUI");
  Part<Button>("btn_Back")->onClick = {{this, &Close}};
  OnClick("btn_WorkerLevelUp", &HellInfoView::OnClickWorkerLevelUp);
  ShowText(Part<Text>("lbl_Title"), floor._tdHell->Title);
  ShowSaving(Part<Text>("lbl_WorkPerOutPut"), floor._tdHellSort->workerCoolPersent);
  Part<Image>("img_Icon")->SetSprite(Icon(floor._tdHell->toolIcon));
  Part<Image>("img_Icon")->SetNativeSize();
  for (int index = 0; index < floor.DecorationCount(); ++index) {
    listItem.push_back(Build("UI/HellInfoItem", Part("Content"))->Add<HellInfoItem>());
    listItem.back()->Init(_hellFloorData, index);
  }
  // Must follow the loop: the items leave it to RefreshUI to show whether they are owned and
  // affordable.
  RefreshUI();
}

void HellInfoView::RefreshUI() {
  const HellFloorData& floor = *_hellFloorData;
  const float saved = floor.CoolTimePersent(), added = floor.productAdd();
  Part<Text>("lbl_Product")->text = Join("+", std::lround(floor.ProductNum()));
  Part<Text>("lbl_ProductAdd")->text = added > 0 ? Join("(+", added, ")") : "";
  Part<Text>("lbl_ProductTime")->text = TimeUtil::ConvertTimeHellDoubleBonus(ToInt(floor.TotalProductTime()));
  // Savings are fractions: 0.05 shows as 5%. Anything under a hundredth of a percent counts as
  // none, and the label stays empty.
  Part<Text>("lbl_Persent")->text = saved >= 0.0001f ? Join("(-", saved * 100, "%)") : "";

  Part<Text>("lbl_WorkerNum")->text = Join(floor.WorkerNum(), "/", floor.MostWorkers());
  const Ref<Button> hire = Part<Button>("btn_WorkerLevelUp");
  hire->node.SetActive(floor.WorkerNum() < floor.MostWorkers());
  // The cost of the next worker is asked for only while the floor has room for one.
  if (hire->node.IsActive()) {
    Part<Text>("lbl_WorkerLevelCost")->text = Join(floor.WorkerCost());
    hire->isInteractable = CanPay(floor.WorkerCost());
  }
  for (const Ref<HellInfoItem>& item : listItem) item->RefreshUI();
}

void HellInfoView::OnClickWorkerLevelUp() {
  // A purchase that fails leaves the popup open and unchanged.
  if (!_hellFloorData->WorkerLevelUp()) return;
  RefreshUI();
  Close();
}

void HellInfoView::OnClickAds() {
  if (Hub().m_GSdk->AdAvailable(Adsit::RotarytableSpin)) Hub().m_GSdk->DisplayAd(Adsit::RotarytableSpin);
}

// -- A decoration

void HellInfoItem::Init(Ref<HellFloorData> floorData, int index) {
  _hellFloorData = floorData;
  _index = index;
  const Td_HellSort::Param& row = *floorData->_tdHellSort;
  // The index is shared: it picks the ID here and the type, value, unlock type and cost in the
  // columns of the sort row, so these lists must keep the same order and length.
  const auto decoration = TableMgr::Instance().GetHellDecorations(floorData->_tdHell->decIDLIst[index]);
  Part<Image>(node, "img_DesIcon")->SetSprite(Icon(decoration->icon));
  Part<Text>(node, "lbl_UnlockCost")->text = Join(Cost());

  // DecCoolTime has two meanings, told apart by this type. Where it adds to the batch, 20 is shown
  // as +20; otherwise it is a fraction of time, and 0.05 is shown as -5%. Both labels are filled,
  // but only the panel that fits is active.
  const bool addsToBatch = row.DecAddType.at(index) != 0;
  Part(node, "Product")->SetActive(addsToBatch);
  Part(node, "CoolTime")->SetActive(!addsToBatch);
  Part<Text>(node, "lbl_Product")->text = Join("+", std::lround(row.DecCoolTime.at(index)));
  ShowSaving(Part<Text>(node, "lbl_PerOutPut"), row.DecCoolTime.at(index));

  const bool isForAdvert = static_cast<DecUnlockType>(row.unLockDecIDLIstType.at(index)) == DecUnlockType::AD;
  Part<Image>(node, "Bg")
      ->SetSprite(
          LoadSprite(isForAdvert ? "Texture/UI/NewUI/Hell/Hell_bg02" : "Texture/UI/NewUI/Hell/Hell_bg03"));
  btn_UnlockDec_Coin->node.SetActive(!isForAdvert);
  btn_UnlockDec_Coin->onClick = {{this, &HellInfoItem::OnClickUnlock_Coin}};
  btn_UnlockDec_AD->node.SetActive(isForAdvert);
  if (!isForAdvert) return;
  // The Hell screen pays, since it outlives this button; it has to know what for before the advert starts.
  btn_UnlockDec_AD->onClick = {{this, &HellInfoItem::OnClickUnlock_AD}};
  const Ref<AdvertButton> advert = btn_UnlockDec_AD->node.Add<AdvertButton>();
  advert->Init({Adsit::Hellprop, "时间_获取炼狱装饰", "时间"}, none);
  if (!Hub().IsLoading) advert->ReportShow();
}

void HellInfoItem::RefreshUI() {
  const bool isOwned = _hellFloorData->DesIsUnlockWithIndex(_index);
  Part(node, "unlockRoot")->SetActive(!isOwned);
  Part(node, "lbl_Owned")->SetActive(isOwned);
  btn_UnlockDec_Coin->isInteractable = CanPay(Cost());
}

void HellInfoItem::OnClickUnlock_Coin() {
  // The flag is false for a purchase with coins; HellView::AdMoiveEnd passes true when an advert
  // has paid.
  if (!_hellFloorData->UnlockDecWithIndex(_index, false)) return;
  RefreshUI();
  Close();
}

void HellInfoItem::OnClickUnlock_AD() {
  if (Hub().m_GSdk->AdAvailable(Adsit::Hellprop)) {
    // Needs the Hell screen to be registered with the UI manager. Only one decoration is
    // remembered there, so a later click replaces an earlier one.
    Hub().m_UIMgr->GetView<HellView>(ViewName::Hell)->SetPropADData(_hellFloorData->Id, _index);
  } else {
    btn_UnlockDec_AD->node.Get<Animator>()->SetFlag("hasAD", false);
  }
}
