/*
 * Builds the home screen, wires its buttons and sets the marks and locks that depend on the
 * player's progress. Init does all of this at creation, BackToMe repeats only the red marks of the
 * sign-in and puzzle buttons, and an UpdateDeathIcon event repeats the reaper. The handlers open
 * other views through the shared UI manager or enter the level through GameView. Progress is read
 * from the level manager and the player data on each call, so the view keeps no copy that could go
 * stale.
 */
#include "screens/menus/main_view.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "engine/animation/skeleton.h"
#include "engine/widgets/layout.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "meta/hell/hell_view.h"
#include "meta/puzzles/puzzle_view.h"
#include "meta/sign_in/sign_in_reward_view.h"
#include "meta/skins/skin_select_view.h"
#include "meta/store/store_view.h"
#include "meta/tasks/task_mgr.h"
#include "meta/wheel/rotarytable_view.h"
#include "screens/menus/select_action_view.h"
#include "screens/menus/setting_view.h"
#include "screens/parts/hell_badge.h"
#include "screens/parts/reaper.h"
#include "screens/parts/texts.h"
#include "screens/play/game_view.h"
#include "screens/ui_manager.h"

namespace {
constexpr int hellText = 10004, hellLockedText = 10066;

// Both pointers are dereferenced unchecked, so the hub must already hold a game manager with its
// level manager.
ActionMgr& Levels() { return *Hub().m_GameMgr->m_ActionMgr; }

// Fits only views that need no constructor arguments; SelectActionView takes some and is therefore
// shown by hand.
template <class View>
void Open(ViewName name) {
  Hub().m_UIMgr->Show(name, std::make_shared<View>());
}

/// Whether a puzzle waits for the player: a piece was found and not taken, or the full picture not rewarded.
enum class Puzzle { Unfinished, PieceWaits, Full };
// The first piece in the row that is not yet taken decides, so the order of partIds matters. With
// piece 1 taken and piece 2 not found, the result is Unfinished even if piece 3 was found. A row
// without pieces counts as Full.
Puzzle StateOf(const Td_Puzzle::Param& puzzle) {
  const GameDataMgr& player = *Hub().m_GameDataMgr;
  for (const int piece : puzzle.partIds) {
    if (!player.IsFindedPuzzlePart(piece)) return Puzzle::Unfinished;
    if (!player.isPuzzlePartGet(piece)) return Puzzle::PieceWaits;
  }
  return Puzzle::Full;
}
}  // namespace

void MainView::Init() {
  // Has to come first: m_UI and the parts looked up below belong to what is created here.
  Create("UI/MainUI");
  m_UI->Add<HellBadge>();
  OnClick("btn_Begin", &MainView::OnClickBegin);
  OnClick("btn_SelectAction", &MainView::OnClickSelectAction);
  OnClick("btn_Skin", &MainView::OnClickSkin);
  OnClick("btn_Store", &MainView::OnClickStore);
  OnClick("btn_Setting", &MainView::OnClickSetting);
  OnClick("btn_Rotarytable", &MainView::OnClickRotarytable);
  OnClick("btn_Hell", &MainView::OnClickHell);
  OnClick("btn_puzzle", &MainView::OnClickPuzzle);
  OnClick("btn_More", &MainView::OnClickMore);
  OnClick("Btn_SignInReward", &MainView::OnClickSignInReward);

  // Without the store the other entries of the row have more room.
  Part("store")->SetActive(false);
  Part<Layout>("Grid")->gap.x = 140;

  InitDeath();
  InitHell();
  Part("btn_More")->SetActive(Hub().m_GSdk->IsOppoLeisureChannel());
  RefreshSignInRewardBtn();
  PopSignInReward();
  RefreshPuzzleRed();
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, false);
}

void MainView::OnRegister() {
  Hub().m_EventMgr->AddEvent(EventName::UpdateDeathIcon, {this, &MainView::InitDeath});
}

// Names the same event, object and method as OnRegister, so that the entry can be matched. Change
// both together.
void MainView::OnUnRegister() {
  Hub().m_EventMgr->RemoveEvent(EventName::UpdateDeathIcon, {this, &MainView::InitDeath});
}

void MainView::BackToMe() {
  RefreshSignInRewardBtn();
  RefreshPuzzleRed();
}

// -- What it shows

void MainView::InitDeath() { ShowReaper(Part("DeathPos")); }

void MainView::InitHell() {
  const bool isOpen = Levels().IsHellOpen();
  // A speed of 0 freezes the skeletons in place while hell is locked; they stay visible.
  for (const char* name : {"hellSpine1", "hellSpine2", "hellSpine3"})
    Part<Skeleton>(name)->speed = isOpen ? 1 : 0;
  Part("Lock")->SetActive(!isOpen);
  Part("UnLock")->SetActive(isOpen);
  const Ref<Text> caption = Part<Text>("lbl_Hell");
  isOpen ? ShowText(caption, hellText) : ShowText(caption, hellLockedText, ActionMgr::hellOpensAt);
  // Only ever hides the point. When hell is open, its state is left to others.
  if (!isOpen) Part("BrainPoint")->SetActive(false);
}

// HandleSignInBtn runs only when no task reward waits, since || stops at the first true operand.
// The global Part is called because the mark is sought below the button and not in the whole view.
void MainView::RefreshSignInRewardBtn() {
  const bool isRed =
      Hub().m_GameMgr->m_TaskMgr->IsHaveTaskCanGet() || Hub().m_GameDataMgr->HandleSignInBtn().showRed;
  ::Part(*Part("Btn_SignInReward"), "Red")->SetActive(isRed);
}

void MainView::PopSignInReward() {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  // The flag picks which test applies. If it is true, the login count must be exactly 2, so counts
  // of 1 and 3 open nothing; if it is false, TodayNoPopSignIn decides alone.
  const bool isFirst = player.SignInFirstPop();
  if (isFirst ? player.GetSignInLoginCount() == 2 : player.TodayNoPopSignIn()) OnClickSignInReward();
}

void MainView::RefreshPuzzleRed() {
  const GameDataMgr& player = *Hub().m_GameDataMgr;
  // One waiting puzzle is enough to light the mark. A full puzzle whose reward has been taken no
  // longer counts.
  const bool isRed = std::ranges::any_of(TableMgr::Instance().GetPuzzleList(), [&](const auto& row) {
    const Puzzle state = StateOf(*row);
    return state == Puzzle::PieceWaits || (state == Puzzle::Full && !player.IsPuzzleRewardGeted(row->Id));
  });
  Part("puzzleRed")->SetActive(isRed);
}

// -- Buttons

void MainView::OnClickBegin() {
  // Falls back to the list when there is no next level to play: with 100 ordinary levels, a
  // MaxLevel of 100 still starts a level, while 101 opens the list. The level manager is
  // initialised again only if the player's current level differs from MaxLevel, and this has to
  // happen before GameView is entered.
  ActionMgr& levels = Levels();
  if (levels.IsAllComplate() || levels.MaxLevel > static_cast<int>(levels.listActionNormal.size()))
    return OnClickSelectAction();
  if (levels.MaxLevel != Hub().m_GameDataMgr->m_ActionLevel) levels.Init();
  GameView::Enter();
}

void MainView::OnClickSelectAction() {
  Hub().m_UIMgr->Show(ViewName::SelectAction, std::make_shared<SelectActionView>(ViewName::Main));
}

void MainView::OnClickSkin() {
  // Set before the view is shown, so that it is already in place when the view starts.
  Hub().m_UIMgr->m_Preview = ViewName::Main;
  Open<SkinSelectView>(ViewName::SkinSelect);
}

void MainView::OnClickStore() {
  Hub().m_UIMgr->m_Preview = ViewName::Main;
  Open<StoreView>(ViewName::Store);
}

void MainView::OnClickSetting() { Open<SettingView>(ViewName::Setting); }
void MainView::OnClickRotarytable() { Open<RotarytableView>(ViewName::Rotarytable); }
void MainView::OnClickPuzzle() { Open<PuzzleView>(ViewName::Puzzle); }
void MainView::OnClickSignInReward() { Open<SignInRewardView>(ViewName::SignInReward); }
void MainView::OnClickMore() { Hub().m_GSdk->JumpOppoSubject(); }

void MainView::OnClickHell() {
  // The button stays clickable while locked, so the lock is enforced here.
  if (!Levels().IsHellOpen()) return;
  Hub().m_UIMgr->m_Preview = ViewName::Main;
  Open<HellView>(ViewName::Hell);
  // Init turned the banner off for the home screen; hell turns it on again.
  Hub().m_GSdk->setAdsiteVisible(Adsit::Banner, true);
}
