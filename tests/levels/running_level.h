/*
 * Shortcuts from the hub to the running game's managers and its current action; they dereference
 * without a check, so call them only while a level is loaded.
 */
#pragma once

#include "core/singleton.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/action_model.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_mgr.h"

/// What the players look at.
namespace Running {
inline GameMgr& Game() { return *Hub().m_GameMgr; }
inline HelpMgr& Hints() { return *Game().m_HelpMgr; }
inline ActionModel& Level() { return *Game().m_ActionMgr->m_ActionBase.As<ActionModel>(); }
inline int Number() { return Game().m_ActionMgr->m_TdAction->ActionLevel; }
}  // namespace Running
