/*
 * Puts the level screen together, keeps it in step with the game and decides when a button may
 * act. Enter closes the screens that led here and shows a new GameView. Init looks up the parts
 * and sets their first state; from then on the listeners listed in Answers update them. Souls and
 * the closing scene are passed on to GameUI, while hints are paid for here with the player's keys.
 */
#include "screens/play/game_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/vornel_event.h"
#include "engine/drawing/text.h"
#include "engine/system/store.h"
#include "engine/widgets/slider.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_mgr.h"
#include "screens/menus/main_view.h"
#include "screens/parts/level_name.h"
#include "screens/parts/touch_shield.h"
#include "screens/play/game_ui.h"
#include "screens/play/guide_view.h"
#include "screens/play/notice_view.h"
#include "screens/play/skip_view.h"
#include "screens/ui_manager.h"

namespace {
GameMgr& Game() { return *Hub().m_GameMgr; }
int PeopleCount() { return Game().m_ActionMgr->m_TdAction->People; }
/// The closing scene runs: nothing may take it away from the player any more.
bool IsWon() { return Game().GetGameState() == GameState::Win; }
// Used for Skip and Back. OnClickReset and OnClickKey test the flags themselves, because each lets
// some of these cases through: a new start is allowed in the tutorial while no hint runs, and a
// hint is allowed in the tutorial as well.
bool IsBusy() { return Game().IsGuide || Game().m_HelpMgr->isHelping; }

/// What was opened over the level before stays behind when that level ends by itself.
void CloseLeftovers() {
  using enum ViewName;
  // Guide is not in the list, since InitGuide shows or closes it itself.
  for (const ViewName each :
       {Store, SkinSelect, HellInfo, HellCoin, Hell, Skip, Notice, HelpGuide, GuideChallenge})
    if (Hub().m_UIMgr->IsShown(each)) Hub().m_UIMgr->CloseView(each);
}
}  // namespace

void GameView::Enter() {
  Game().SetGameState(GameState::Ready);
  for (const ViewName left : {ViewName::Main, ViewName::SelectAction, ViewName::Win, ViewName::Failed})
    Hub().m_UIMgr->CloseView(left);
  Hub().m_UIMgr->Show(ViewName::GamePlay, std::make_shared<GameView>());
  // Has to follow Show: Init calls CloseLeftovers, which would take away a HelpGuide page that was
  // already open.
  Game().InitHelpGuide();
}

void GameView::Init() {
  CloseLeftovers();
  Create("UI/GameUI");
  HoldTouches(*m_UI, 0.3f);  // the second half of a double tap on "Play" is no move
  m_GameUI = m_UI->Add<GameUI>();
  OnClick("btn_Restart", &GameView::OnClickReset);
  OnClick("btn_Skip", &GameView::OnClickSkip);
  OnClick("btn_Back", &GameView::OnClickBack);
  OnClick("Btn_Notice", &GameView::OnClickKey);
  brainPos = Part("spr_Key");
  // The order counts: ShowBones and UpdateSkeleton pick icons by index, and NextPlace does the
  // same with the places below.
  for (const char* bone : {"skeleton1", "skeleton2", "skeleton3"}) skeletonList.push_back(Part(bone));
  for (const char* place : {"Pos1", "Pos2", "Pos3", "Pos4", "Pos5"}) places.push_back(Part(place));
  slider = Part<Slider>("Slider");
  lbl_ActionLevel = Part<Text>("lbl_ActionLevel");
  lbl_Program = Part<Text>("lbl_Program");
  ItemGrid = Part("ItemGrid");
  helpNotice = Part("helpNotice");
  // From here on the parts found above are written to, so the lookups have to be done by now.
  ShowBones();
  UpdateLevel();
  UpdateProgress(0);
  InitGuide();
  const int position = Hub().m_GameDataMgr->m_ActionLevel;
  // Only hides the button and never shows it, so it cannot undo what InitGuide has hidden.
  if (Game().m_ActionMgr->IsActionComplate(position)) Part("btn_Skip")->SetActive(false);
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
}

void GameView::InitGuide() {
  const std::string key = Join("GuideAction", static_cast<int>(Hub().m_GameDataMgr->m_ActionLevel));
  // A missing entry reads as 1, so the tutorial opens on the first visit to a level while MaxLevel
  // is at most 3. The 0 stored below sends a second visit to the other branch.
  if (Store::GetInt(key, 1) == 1 && Game().m_ActionMgr->MaxLevel <= 3) {
    // EventFindGuide brings this button back later; the skip button stays hidden as long as this
    // screen lives.
    Part("Btn_Notice")->SetActive(false);
    Part("btn_Skip")->SetActive(false);
    Store::SetInt(key, 0);
    Hub().m_UIMgr->Show(ViewName::Guide, std::make_shared<GuideView>());
  } else {
    // Left set, the flag would make IsBusy block Skip and Back in a level without a tutorial.
    Game().IsGuide = false;
    Hub().m_UIMgr->CloseView(ViewName::Guide);
  }
}

// -- Events

std::vector<GameView::Answer> GameView::Answers() {
  // OnRegister and OnUnRegister both go through this list, so an event added here is joined and
  // left without further code.
  return {{EventName::GetItem, {this, &GameView::GetItem}},
          {EventName::UpdateProgress, {this, &GameView::UpdateProgress}},
          {EventName::Restart, {this, &GameView::Restart}},
          {EventName::UpdateSkeleton, {this, &GameView::UpdateSkeleton}},
          {EventName::UpdateLevel, {this, &GameView::UpdateLevel}},
          {EventName::Soul, {this, &GameView::SoulCallBack}},
          {EventName::DeathCutSoul, {this, &GameView::DeathCutSoul}},
          {EventName::FindGuide, {this, &GameView::EventFindGuide}},
          {EventName::HelpNotice, {this, &GameView::HelpNotice}}};
}

void GameView::OnRegister() {
  for (const Answer& answer : Answers()) Hub().m_EventMgr->AddEvent(answer.event, answer.listener);
}

void GameView::OnUnRegister() {
  for (const Answer& answer : Answers()) Hub().m_EventMgr->RemoveEvent(answer.event, answer.listener);
}

void GameView::UpdateProgress(const Payload& payload) {
  const int kills = payload.As<int>();
  // With 3 of 4 people dead the slider stands at 0.75 and the label reads 3/4. The cast keeps the
  // division from being cut to whole numbers.
  slider->SetValue(static_cast<float>(kills) / PeopleCount());
  lbl_Program->text = Join(kills, "/", PeopleCount());
}

void GameView::Restart() {
  Gutil::ClearList(ItemGrid);
  ShowBones();  // one that was still in the air is the player's, too
  UpdateProgress(0);
  m_GameUI->ClearSouls();
}

void GameView::UpdateLevel() { ShowLevelName(lbl_ActionLevel, Hub().m_GameDataMgr->m_CurActionLevel); }
void GameView::SoulCallBack(const Payload& body) { m_GameUI->AddSoul(body.As<Ref<Node>>()); }
void GameView::DeathCutSoul() { m_GameUI->InitSoul(); }
void GameView::EventFindGuide() { Part("Btn_Notice")->SetActive(true); }
void GameView::HelpNotice(const Payload& isShown) { helpNotice->SetActive(isShown.As<bool>()); }

// -- Tools and bones

Ref<Node> GameView::NextPlace() const {
  const auto slots = ItemGrid->Children();
  // Slots about to be destroyed may still be among the children and must not use up a place.
  const auto shown = std::ranges::count_if(
      slots, [](const Ref<Node>& slot) { return slot->IsActive() && !slot->IsDying(); });
  // A count of 1 gives the first place and 3 the third. With five places, a sixth tool shares the
  // last one. A count of 0 is raised to 1, as the unsigned index would wrap round below zero.
  return places[std::clamp<size_t>(shown, 1, places.size()) - 1];
}

void GameView::GetItem(const Payload& payload) {
  const ItemData taken = payload.As<ItemData>();
  // The same tool reported again while it is still flying must not get a second slot. Only the
  // tool taken last is compared.
  if (curItem && curItem->tdItem->itemId == taken.itemId && !curItem->isFlyEnd) return;
  // The slot is made before NextPlace is called, which counts the slots in the grid.
  curItem = Gutil::InstanceGameObject("UI/Item", ItemGrid)->Get<Item>();
  curItem->Init(TableMgr::Instance().GetItem(taken.itemId));
  curItem->HideRoot();
  taken.item->Add<ItemMove>()->Init(taken.item->Position(), NextPlace()->Position(), curItem->node,
                                    taken.isDestory);
  Game().m_ActionMgr->m_ActionBase->AddItem(curItem);
}

void GameView::ShowBones() {
  // Only switches icons on, the first ones up to the number held. There are three icons, so a
  // higher number shows no more.
  for (int i = 0; i < std::min<int>(Hub().m_GameDataMgr->m_SkeletonNum, 3); ++i)
    skeletonList[i]->SetActive(true);
}

void GameView::UpdateSkeleton(const Payload& payload) {
  const Ref<Node> bone = payload.As<Ref<Node>>();
  const int held = Hub().m_GameDataMgr->m_SkeletonNum;
  // Takes the number held as already including this bone: the second one flies to index 1, the
  // second icon. The clamp keeps 0 on the first icon and anything above 3 on the third.
  const Ref<Node> icon = skeletonList[std::clamp(held, 1, 3) - 1];
  const Ref<ItemMove> move = bone->Add<ItemMove>();
  move->Init(bone->Position(), icon->Position(), bone, true);
  // The icon appears when the flight reports back, not while the bone is still on its way.
  move->callBack = {this, &GameView::ShowBones};
}

// -- Buttons

void GameView::OnClickReset() {
  if (IsWon()) return;
  if (Game().IsGuide && Game().m_HelpMgr->isHelping) return;  // the lesson's hint comes only once
  Game().Restart();
}

void GameView::OnClickSkip() {
  if (IsBusy() || Game().m_ActionMgr->m_ActionBase->isSucess) return;  // won or lost, it cannot be skipped
  Hub().m_UIMgr->Show(ViewName::Skip, std::make_shared<SkipView>());
}

void GameView::OnClickBack() {
  if (IsBusy() || IsWon()) return;
  Gutil::ClearList(Hub().m_UIMgr->m_Item);
  // Reads the duration and the kills of this try, so it has to come before Reset.
  VornelEvent::Instance().PlayEnd("关卡", "未完成", static_cast<int>(Game().duration),
                                  Game().m_ActionMgr->m_ActionBase->KillNum());
  Game().Reset();
  Game().SetGameState(GameState::Begin);
  Hub().m_UIMgr->CloseView(ViewName::Guide);  // its last words may still be fading
  Hub().m_UIMgr->CloseView(ViewName::GamePlay);
  Hub().m_UIMgr->Show(ViewName::Main, std::make_shared<MainView>());
}

void GameView::OnClickKey() {
  if (Game().m_HelpMgr->isHelping) return;
  m_GameUI->Notice_Spine->Play("open1");
  // Pressing the button clears the wrong clicks and the reminder, even if no hint follows.
  Game().m_ActionMgr->m_ActionBase->m_WrongClickTimes = 0;
  helpNotice->SetActive(false);
  if (!Game().m_HelpMgr->HasHint()) return;
  GameDataMgr& player = *Hub().m_GameDataMgr;
  const int cost = TableMgr::Instance().HintCost();
  // A hint that is owed skips both the price check and the payment.
  const bool isPaid = Game().m_HelpMgr->IsOwed();
  if (!isPaid && player.KeyNum < cost)
    return Hub().m_UIMgr->Show(ViewName::Notice, std::make_shared<NoticeView>());
  // Keys are taken only after Help has reported success, so a hint that does not start costs
  // nothing. With 5 keys and a cost of 2, 3 are left.
  if (!Game().m_HelpMgr->Help() || isPaid) return;
  player.KeyNum -= cost;
  VornelEvent::Instance().CostCoin(CoinType::Key, "关卡提示", cost);
  Hub().m_GSdk->MyEvent(std::to_string(player.m_CurActionLevel), LogEventType::LevelKey);
}
