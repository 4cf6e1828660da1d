#pragma once

#include "core/singleton.h"
#include "levelkit/game_mgr.h"
#include "levelkit/help_item.h"
#include "tests/finger.h"

/// Plays a level as somebody does who takes every hint and follows it.
class LevelPlayer {
 public:
  explicit LevelPlayer(float secondsOfFrame) : frame(secondsOfFrame), finger(secondsOfFrame) {}

  /// Until the level is over, or for so many seconds. Returns what went wrong; nothing when it was won.
  std::string Win(float seconds);

 private:
  void Follow(const HelpItem& hint);
  void Copy(const HelpItem& hint);
  void Wait(float seconds);
  bool IsOver() const { return !game.IsGaming(); }

  GameMgr& game = *Hub().m_GameMgr;
  float frame;
  Finger finger;
};
