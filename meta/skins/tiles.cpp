/*
 * Gives the tiles for skins and death animations their icons, marks and clicks. A tile does not
 * change the choice itself: it tells SkinSelectView, which then refreshes the tiles so that the
 * old mark goes as the new one appears. A skin tile reads its lock in Init, while an animation
 * tile works it out at each refresh and offers an advert for one that is unlocked but not yet
 * owned.
 */
#include "meta/skins/tiles.h"

#include "core/game_data_mgr.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "meta/skins/skin_select_view.h"
#include "screens/parts/advert_button.h"
#include "screens/parts/drop_item.h"

namespace {
GameDataMgr& Player() { return *Hub().m_GameDataMgr; }
}  // namespace

// -- Skins

void SkinSelectItem::Init(int id, Ref<SkinSelectView> view) {
  _id = id;
  _view = view;
  _isUnlcok = Player().SkinIsUnlocked(id);
  const std::string icon = IconOf(*TableMgr::Instance().GetSkin(id));
  Part<Image>(node, "img_SkinIcon")->SetSprite(Gutil::GetUISpriteByPath(icon));
  Part(node, "img_Unlocked")->SetActive(_isUnlcok);
  Part(node, "img_Locked")->SetActive(!_isUnlcok);
  node.Get<Button>()->onClick = {{this, &SkinSelectItem::OnClickSelect}};
  RefreshUI();
}

void SkinSelectItem::RefreshUI() {
  for (const char* mark : {"Img_Selected", "Tick"}) Part(node, mark)->SetActive(Player().m_CurSkinID == _id);
}

void SkinSelectItem::OnClickSelect() {
  // Taps on a locked skin or on the one already worn are ignored, which also spares rebuilding the
  // preview.
  if (_isUnlcok && Player().m_CurSkinID != _id) _view->SelectSkin(_id);
}

// -- Death animations

void ActionSelectItem::Init(int id, Ref<SkinSelectView> view) {
  _actionData = TableMgr::Instance().GetActionsById(id);
  _view = view;
  Part<Image>(node, "Img_Icon")->SetSprite(Gutil::GetUISpriteByPath(IconOf(*_actionData)));
  Part<Button>(node, "Btn_Self")->onClick = {{this, &ActionSelectItem::OnSelfBtnClick}};
  advert = Part(node, "Btn_AdGet")->Add<AdvertButton>();
  advert->Init({Adsit::UnlockAction, "物品_皮肤动作获取", "物品", AdvertButton::Off::WhenShown},
               {this, &ActionSelectItem::GotAction});
  // Has to come last, since it switches the advert button made above.
  RefreshUi();
}

void ActionSelectItem::RefreshUi() {
  const int id = _actionData->ID;
  // Kept for OnSelfBtnClick, so a tap goes by the state of the last refresh.
  _unlock = CheckUnlockLevel();
  // A locked tile shows its lock, an unlocked one that is not owned shows the advert, and an owned
  // one shows neither.
  const bool isOffered = _unlock && !Player().CheckActionGot(id);
  Part(node, "Lock")->SetActive(!_unlock);
  Part(node, "Selected")->SetActive(_view->SelectActionId == id);
  Part(node, "Tick")->SetActive(Player().CurActionId == id);
  advert->node.SetActive(isOffered);
  if (isOffered) advert->ReportShow();
}

// If `DropInLevel` is 1, the animation opens with the first listed position that drops it, once
// that position is completed. If no position drops it, it stays locked. Other animations go by
// CheckActionUnlock.
bool ActionSelectItem::CheckUnlockLevel() const {
  if (_actionData->DropInLevel != 1) return Player().CheckActionUnlock(_actionData->ID);
  for (const auto& position : TableMgr::Instance().GetActionSortList()) {
    if (position->DropAction != _actionData->ID) continue;
    Log("death animation ", _actionData->ID, " comes with position ", position->ID);
    return Player().IsActionComplate(position->ID);
  }
  return false;
}

void ActionSelectItem::OnSelfBtnClick() {
  if (_unlock && _view->SelectActionId != _actionData->ID) _view->SelectAction(_actionData->ID);
}

void ActionSelectItem::GotAction() {
  // Ownership is recorded first, because SelectAction puts on only what CheckActionGot confirms.
  Player().SetActionGot(_actionData->ID);
  // Hidden here directly, as a tile that is not selected gets no refresh from the call below.
  advert->node.SetActive(false);
  if (_view->SelectActionId == _actionData->ID) _view->SelectAction(_actionData->ID);  // puts it on
}
