#pragma once

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "engine/drawing/canvas.h"
#include "engine/scene/scenes.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/action_model.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_mgr.h"
#include "levelkit/props/item.h"
#include "levelkit/touches/input_mgr.h"
#include "screens/ui_manager.h"
#include "tests/finger.h"
#include "tests/stage.h"

/// The running game with levels of the test's own, and a finger to play them.
class LevelStage : public Stage {
 protected:
  /// The game's own resources, but for the sheets of its levels.
  LevelStage() {
    Borrow("", {"Table", "Action", "ActionTestB"});
    const std::set<std::string> own{"Action", "ActionSort", "ActionSpecial", "Help", "HelpGuide", "Item"};
    Borrow("Table", own);
    for (const std::string& sheet : own) GiveSheet(sheet, "");
  }

  /// One row a line.
  void GiveSheet(const std::string& name, const std::string& rows) { Give("Table/" + name + "/test", rows); }

  /// The game with the level of the highest position, ready for the finger.
  void Start() {
    Scenes::Open("Scene/Start");
    TableMgr::Instance().Init();
    game.Init();
    Play();
  }
  void Play() {
    game.SetGameState(GameState::Ready);
    Loop::Frame(1 / 60.0f);
  }

  /// Where a thing of the level shows.
  Vec2 Screen(const std::string& name) {
    return Canvas::WorldToScreen(levels().m_Action->Find(name)->Position());
  }

  Singleton& hub = Singleton::Instance();
  GameMgr& game = *hub.m_GameMgr;
  ActionMgr& levels() { return *game.m_ActionMgr; }
  HelpMgr& hints() { return *game.m_HelpMgr; }
  ActionBase& level() { return *levels().m_ActionBase; }
  Finger finger;
};
