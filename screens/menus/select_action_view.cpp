/*
 * Builds the list of levels and decides where it stands when it opens. InitAction adds each level,
 * its challenges and a closing placeholder, and on the way records the tile of the current
 * position and the challenges by the level before them. Init uses these records to scroll and to
 * start the reveal, so it must build the tiles first. SelectActionUI sits on the same UI, hides
 * the arrows and times the reveal.
 */
#include "screens/menus/select_action_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "engine/animation/animator.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/scroll_view.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "screens/menus/main_view.h"
#include "screens/menus/select_action_item.h"
#include "screens/parts/placing.h"
#include "screens/ui_manager.h"

/// The companion of the list of levels: it hides the arrows once the player has scrolled, and reveals new
/// challenges one after the other.
class SelectActionUI : public Component {
 public:
  void Reveal(std::vector<Ref<SelectActionItem>> tiles);
  void FirstFrame() override;
  void EveryFrame() override;

 private:
  void UnLockNoticeEnd();
  void UnLock();

  // These initialisers look the parts up during construction, so the UI must exist before the
  // component is added to it.
  Ref<Node> img_Arrow = Part(node, "img_Arrow"), img_ArrowBonus = Part(node, "img_ArrowBonus");
  Ref<ScrollView> m_ScrollView = Part<ScrollView>(node, "Scroll View");
  Ref<ScrollView> m_ScrollViewBonus = Part<ScrollView>(node, "ScrollViewBonus");
  std::vector<Ref<SelectActionItem>> challenges;
  // The next tile to reveal.
  size_t index = 0;
};

void SelectActionUI::FirstFrame() {
  const Ref<Node> list = m_ScrollView->Content();
  // A list no taller than its parent cannot scroll, so its arrow goes without waiting for the
  // player.
  if (list->Size().y <= list->Parent()->Size().y) img_Arrow->SetActive(false);
}

void SelectActionUI::EveryFrame() {
  // 1 is the top of the list, and the margin of 0.01 forgives tiny shifts. Nothing here shows the
  // arrow again, so it stays hidden after scrolling back.
  if (m_ScrollView->Position().y < 0.99f) img_Arrow->SetActive(false);
  const float bonus = m_ScrollViewBonus->Position().y;
  if (bonus > 0.01f && bonus < 0.99f) img_ArrowBonus->SetActive(false);
}

void SelectActionUI::Reveal(std::vector<Ref<SelectActionItem>> tiles) {
  challenges = std::move(tiles);
  const Ref<Node> notice = Part(node, "UnLockChallengeNotice");
  notice->SetActive(true);
  notice->Get<Animator>()->Play("UnLockChallengeNotice1");
  After(3, &SelectActionUI::UnLockNoticeEnd);
  // All tiles are concealed before the first timer fires, so each waits in its locked look for its
  // turn.
  for (const Ref<SelectActionItem>& tile : challenges) tile->Conceal();
  After(0.5f, &SelectActionUI::UnLock);
}

void SelectActionUI::UnLockNoticeEnd() {
  Part<Animator>(node, "UnLockChallengeNotice")->Play("UnLockChallengeNotice3");
}

void SelectActionUI::UnLock() {
  // With three tiles the reveals come about 0.5, 1 and 1.5 seconds after Reveal, and the call at 2
  // seconds finds index 3 and stops.
  if (index >= challenges.size()) return;
  challenges[index++]->ShowUnLockAni();
  After(0.5f, &SelectActionUI::UnLock);
}

void SelectActionView::Init() {
  Create("UI/SelectActionUI");
  const Ref<SelectActionUI> companion = m_UI->Add<SelectActionUI>();
  OnClick("btn_Back", &SelectActionView::OnClickBack);
  OnClick("btn_NormalTab", &SelectActionView::OnClickNormal);
  OnClick("btn_BonusTab", &SelectActionView::OnClickBonus);
  InitAction();
  InitBonusAction();

  // Looked up with find, as [] would insert an empty entry. An entry arises only when a tile is
  // pushed into it, so front() is valid.
  const auto revealed = dicChallenge.find(Hub().m_GameDataMgr->m_ActionLevel);
  if (isShowChallenge && revealed != dicChallenge.end()) {
    BackToPos(*revealed->second.front());
    companion->Reveal(revealed->second);
  }
  // Comes second, so its scroll position wins if both flags are set.
  if (isBackToActionPos && m_SelectActionItem) BackToPos(*m_SelectActionItem);
  ShowTab(true);
}

Ref<SelectActionItem> SelectActionView::AddTile(Ref<Node> grid) {
  return Build("UI/SelectActionItem", grid)->Add<SelectActionItem>();
}

void SelectActionView::InitAction() {
  const ActionMgr& levels = *Hub().m_GameMgr->m_ActionMgr;
  const int current = Hub().m_GameDataMgr->m_ActionLevel;
  const Ref<Node> grid = Part("Grid");
  for (const auto& level : levels.listActionNormal) {
    const Ref<SelectActionItem> tile = AddTile(grid);
    tile->Init(level);
    // Levels and challenges are compared with the same current position, so their IDs share one
    // numbering.
    if (level->ID == current) m_SelectActionItem = tile;
    const auto challenges = levels.m_DicSpecial.find(level->ID);
    if (challenges == levels.m_DicSpecial.end()) continue;
    for (const auto& challenge : challenges->second) {
      const Ref<SelectActionItem> next = AddTile(grid);
      next->InitChallengeAction(challenge);
      if (challenge->ID == current) m_SelectActionItem = next;
      dicChallenge[level->ID].push_back(next);
    }
  }
  AddTile(grid)->InitComingSoon();
}

void SelectActionView::InitBonusAction() { AddTile(Part("GridBonus"))->InitComingSoon(); }

void SelectActionView::ShowTab(bool isNormal) {
  for (const char* name : {"Normal", "bg_Normal"}) Part(name)->SetActive(isNormal);
  for (const char* name : {"Bonus", "bg_Bonus"}) Part(name)->SetActive(!isNormal);
}

void SelectActionView::BackToPos(const SelectActionItem& tile) {
  const Ref<Node> grid = Part("Grid");
  // The tiles may just have been added; the grid has to be laid out before its size and their
  // positions are read.
  grid->Get<Layout>()->Arrange();
  const float view = Part("Viewport")->Size().y, hidden = grid->Size().y - view;
  // Everything fits into view, and the division below would have no positive divisor.
  if (hidden <= 0) return;
  const float fromBottom = GetWorldPointInWidget(*grid, tile.node.Position()).y - grid->LocalRect().y;
  // Centres the tile, where 0 is the bottom and 1 the top. With a grid of 2000 and a view of 800,
  // 1200 are hidden: a tile 1000 above the bottom gives (1000 - 400) / 1200 = 0.5. One at 300
  // would give a negative value and is clamped to 0.
  Part<ScrollView>("Scroll View")->SetPosition({0, std::clamp((fromBottom - view / 2) / hidden, 0.0f, 1.0f)});
}

void SelectActionView::InitPos() {
  const Ref<Node> list = Part("Scroll View");
  // Only the lower edge moves, between 150 and 180; a blend of 0.5 gives 165.
  list->SetOffsets({list->OffsetMin().x, Lerp(150.0f, 180.0f, TallScreenBlend())}, list->OffsetMax());
}

void SelectActionView::BonusBack() { Part<ScrollView>("ScrollViewBonus")->SetPosition({0, 1}); }

void SelectActionView::OnClickBack() {
  Hub().m_UIMgr->CloseView(ViewName::SelectAction);
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
  // Coming from the win screen, the home screen is created anew; for other origins, closing this
  // view is enough.
  if (m_IntoView == ViewName::Win) Hub().m_UIMgr->Show(ViewName::Main, std::make_shared<MainView>());
}
