/*
 * Passes each frame on while a play runs: the time is counted, then the level, the hints and the
 * touches are updated in that order. Init must have run before, as the other methods use its
 * managers unchecked.
 */
#include "levelkit/game_mgr.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "engine/loop.h"
#include "levelkit/action_base.h"
#include "levelkit/action_mgr.h"
#include "levelkit/help_mgr.h"
#include "levelkit/input_mgr.h"
#include "screens/ui_manager.h"

COMPONENT(GameMgr);

namespace {
Singleton& Hub() { return Singleton::Instance(); }
}  // namespace

void GameMgr::Init() {
  m_ActionMgr = Node::Create("ActionMgr", node)->Add<ActionMgr>();
  m_HelpMgr = Node::Create("HelpMgr", node)->Add<HelpMgr>();
  m_ActionMgr->Init();
  m_GameSide = Build("Game/GameSide", Hub().m_UIMgr->m_Game);
}

void GameMgr::SetGameState(GameState state) {
  gameState = state;
  Hub().m_EventMgr->DisEvent(EventName::UpdateGameState);
}

void GameMgr::Restart() {
  m_ActionMgr->InitAction();
  // Set directly, so UpdateGameState is not sent; listeners hear only of the Restart.
  gameState = GameState::Gaming;
  Hub().m_EventMgr->DisEvent(EventName::Restart);
}

void GameMgr::Reset() {
  m_ActionMgr->InitAction();
  Hub().m_EventMgr->DisEvent(EventName::Restart);
}

void GameMgr::EveryFrame() {
  m_DelatTime = Time::Delta();
  // The frame that begins a play updates nothing else, so duration starts from 0 with the frame
  // after it.
  if (gameState == GameState::Ready) return BeginPlay();
  if (!IsGaming()) return;
  duration += m_DelatTime;
  if (m_ActionMgr->m_ActionBase) {
    ActionBase& level = *m_ActionMgr->m_ActionBase;
    Loop::Guard(level, "OnUpdate", [&] { level.OnUpdate(); });
  }
  m_HelpMgr->OnUpdate();
  Hub().m_InputMgr->onUpdate();
}

void GameMgr::BeginPlay() {
  SetGameState(GameState::Gaming);
  duration = 0;
  Hub().m_GameDataMgr->m_GameTimes += 1;
  IsSeeAdInAction = false;
}

void GameMgr::InitHelpGuide() {}
