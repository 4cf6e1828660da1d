#include "core/game_data_mgr.h"
#include "core/game_language.h"
#include "core/gsdk.h"
#include "core/loading.h"
#include "core/music_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/time_util.h"
#include "core/vornel_event.h"
#include "engine/system/platform.h"
#include "engine/system/store.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/touches/input_mgr.h"
#include "meta/hell/hell_view.h"
#include "screens/menus/main_view.h"
#include "screens/play/game_view.h"
#include "screens/ui_manager.h"

// The start of the game. Each step is reported, so that the analytics show where players are lost.

namespace {
/// The end of a level that was closed before the player had seen it through.
void ShowOpenEnd(int position) {
  Hub().m_GameMgr->m_ActionMgr->Select(position);
  // The tasks count a challenge whose end is open, so that it needs no second count here.
  ActionMgr::IsChallenge(position) ? Hub().m_UIMgr->ShowBoxRewardOrWinUi() : Hub().m_UIMgr->ShowSucess();
}

/// New players find themselves in the first level at once.
void OpenFirstScreen() {
  if (const int position = Hub().m_GameDataMgr->openEnd; position != 0) return ShowOpenEnd(position);
  if (Store::GetInt("FirstInGame") != 0 || Hub().m_GameMgr->m_ActionMgr->MaxLevel > 1)
    return Hub().m_UIMgr->Show(ViewName::Main, std::make_shared<MainView>());
  Store::SetInt("FirstInGame", 1);
  GameView::Enter();
}
}  // namespace

void Singleton::StartProgress() { Start(LoadAsset()); }

Routine Singleton::LoadAsset() try {
  const auto report = [](int step, const char* label) { VornelEvent::Instance().PathEvent(step, label); };
  IsLoading = true;
  co_await NextFrame();

  m_GSdk->Init();
  report(1, "sdk初始化");
  report(2, "多语言初始化");
  m_GameLanguage->Init();
  m_GameDataMgr->m_IsGdpr = true;
  ++Loading::AllProgress;
  co_await NextFrame();

  report(3, "表初始化");
  TableMgr::Instance().Init();
  ++Loading::AllProgress;
  co_await NextFrame();

  report(4, "时间控制器初始化");
  m_TimeUtil->Init();
  report(5, "音效控制器初始化");
  m_MusicMgr->Init();
  report(6, "手势控制器初始化");
  m_InputMgr->Init();
  ++Loading::AllProgress;
  co_await NextFrame();

  report(7, "游戏初始化");
  m_GameMgr->Init();
  ++Loading::AllProgress;
  co_await NextFrame();

  report(8, "广告初始化");
  report(9, "炼狱初始化");
  m_UIMgr->Catch(ViewName::Hell, std::make_shared<HellView>());
  ++Loading::AllProgress;
  co_await NextFrame();

  report(10, "主界面初始化");
  OpenFirstScreen();
  ++Loading::AllProgress;
  co_await NextFrame();

  report(11, "加载结束");
  IsLoading = false;
  m_GSdk->GameInited();
  m_GSdk->MyEvent(LogEventType::IntoGame, LogEventType::IntoGame);
  if (Store::GetInt("IntoGameUser") == 0) {
    Store::SetInt("IntoGameUser", 1);
    m_GSdk->MyEvent(LogEventType::IntoGameUser, LogEventType::IntoGameUser);
  }
} catch (...) {
  Platform::Quit();  // after the line that tells what is wrong
  throw;
}
