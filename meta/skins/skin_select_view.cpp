/*
 * Runs the screen for skins and death animations: two shelves of tiles beside a preview of the
 * Reaper. A tile reports its choice to SelectSkin or SelectAction, which store it, refresh the
 * tiles and rebuild the preview. `SelectActionId` is what the preview shows and may be an
 * animation that the player does not own; `CurActionId` in the game data is the one in use.
 */
#include "meta/skins/skin_select_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "meta/skins/shelf.h"
#include "meta/skins/tiles.h"
#include "screens/parts/reaper.h"
#include "screens/parts/texts.h"
#include "screens/ui_manager.h"
#include "screens/view_ui.h"

namespace {
constexpr int StoreSkinId = 19;  // has a tile of its own, beside the stage

struct SkinPage {
  int type, title;
};
// The place in this array is the page: types 1, 2 and 4 land on pages 1, 2 and 3. A skin of a type
// that is not listed gets no tile on the shelf.
constexpr SkinPage skinPages[] = {{1, 10020}, {2, 10021}, {4, 10100}};

GameDataMgr& Player() { return *Hub().m_GameDataMgr; }
// Four tiles to a page: ids 1 to 4 give 4 / 4 to 7 / 4, which is page 1, and id 5 gives 8 / 4,
// page 2.
int PageOfAction(int id) { return (id + 3) / 4; }

void ShowBannerIfThereIsRoom() {
  if (UIManager::IsLongScreen()) Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, true);
}
}  // namespace

// -- Opening and closing

void SkinSelectView::Init() {
  Create("UI/SkinSelectUI");
  companion = m_UI->Add<ViewUI>();
  OnClick("SkinTab", &SkinSelectView::OnSkinTabClick);
  OnClick("ActionTab", &SkinSelectView::OnActionTabClick);
  OnClick("btn_Back", &SkinSelectView::OnClickBack);
  // Has to precede InitActionPage, whose tiles compare themselves with it and whose shelf opens on
  // its page.
  SelectActionId = Player().CurActionId;
  InitSkinPage();
  InitActionPage();
  ShowSkinOrAction(true);
  ChangeSkinSpine();
  ShowBannerIfThereIsRoom();
}

void SkinSelectView::InitSkinPage() {
  TableMgr& tables = TableMgr::Instance();
  const Ref<Shelf> shelf = Part<Shelf>("Skin");
  shelf->Init(Player().SkinMaxPage(), {this, &SkinSelectView::ChangeSkinPage});
  for (const auto& skin : tables.GetSkinList())
    for (int page = 1; const SkinPage& each : skinPages) {
      if (each.type == skin->type) AddSkinTile(Build("UI/SkinSelectItem", shelf->Page(page)), skin->ID);
      ++page;
    }
  AddSkinTile(Part("Btn_StoreSkin"), StoreSkinId);
  if (const auto worn = tables.GetSkin(Player().m_CurSkinID)) shelf->JumpTo(worn->type);
}

void SkinSelectView::AddSkinTile(Ref<Node> tile, int id) {
  _itemList.push_back(tile->Add<SkinSelectItem>());
  _itemList.back()->Init(id, this);
}

void SkinSelectView::InitActionPage() {
  const Ref<Shelf> shelf = Part<Shelf>("Action");
  shelf->Init(Player().ActionMaxPage());
  for (const auto& action : TableMgr::Instance().GetDeathActionList()) {
    const Ref<Node> tile = Build("UI/DeathActionSelectItem", shelf->Page(PageOfAction(action->ID)));
    _actionItemList.push_back(tile->Add<ActionSelectItem>());
    _actionItemList.back()->Init(action->ID, this);
  }
  shelf->JumpTo(PageOfAction(SelectActionId));
}

// The worn skin may have changed while another screen was on top, so both the marks and the
// preview are renewed.
void SkinSelectView::BackToMe() {
  ShowBannerIfThereIsRoom();
  RefreshAllItem();
  ChangeSkinSpine();
}

void SkinSelectView::OnClickBack() {
  UIManager& screens = *Hub().m_UIMgr;
  screens.CloseView(ViewName::SkinSelect);
  // If `m_Preview` is Hell, the banner is left as it is.
  if (screens.m_Preview != ViewName::Hell) Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
}

// -- Choosing

void SkinSelectView::ChangeSkinPage(int page) {
  // Page 3 reads entry 2, title 10100. The shelf must not have more pages than the array has
  // entries.
  ShowText(Part<Text>("Txt_PageContent"), skinPages[page - 1].title);
}

void SkinSelectView::ShowSkinOrAction(bool showSkin) {
  for (const char* name : {"Skin", "SkinTabSelectGo"}) Part(name)->SetActive(showSkin);
  for (const char* name : {"Action", "ActionTabSelectGo"}) Part(name)->SetActive(!showSkin);
  RefreshSpineAnim();
}

void SkinSelectView::SelectSkin(int id) {
  Player().m_CurSkinID = id;
  RefreshAllItem();
  ChangeSkinSpine();
}

void SkinSelectView::SelectAction(int id) {
  SelectActionId = id;
  // An animation that is not owned is only previewed, and the one in use stays.
  // ActionSelectItem::GotAction calls this method again once the player owns it.
  if (Player().CheckActionGot(id)) Player().CurActionId = id;
  for (const Ref<ActionSelectItem>& tile : _actionItemList) tile->RefreshUi();
  ChangeSkinSpine();
}

void SkinSelectView::RefreshAllItem() {
  for (const Ref<SkinSelectItem>& tile : _itemList) tile->RefreshUI();
}

// -- The preview

void SkinSelectView::ChangeSkinSpine() {
  _curSpine = ShowReaper(Part("iconRoot"));
  RefreshSpineAnim();
}

void SkinSelectView::RefreshSpineAnim() {
  // Ends the repeating death animation first, which would otherwise go on driving the Reaper
  // beside the one started below.
  companion->StopAll();
  // Init chooses the tab before it makes the first Reaper, so there may be nothing to animate yet.
  if (!_curSpine) return;
  const auto action = TableMgr::Instance().GetActionsById(SelectActionId);
  // Asks whether the tab is active, so ShowSkinOrAction switches the tabs before it calls this
  // method. On the skin tab the Reaper stands idle.
  if (action && Part("Action")->IsActive()) {
    companion->Start(RepeatAction(_curSpine, action, 2));
  } else {
    _curSpine->Play("idle", true);
  }
}
