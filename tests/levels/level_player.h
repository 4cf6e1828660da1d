#pragma once

#include "core/singleton.h"
#include "levelkit/game_mgr.h"
#include "levelkit/help_item.h"
#include "tests/finger.h"

/// Plays a level as somebody does who takes every hint and follows it.
class LevelPlayer {
 public:
  explicit LevelPlayer(float secondsOfFrame) : finger(secondsOfFrame), frame(secondsOfFrame) {}
  Finger finger;

  /// Until the level is over, or for so many seconds. Returns what went wrong; nothing when it was won.
  std::string Win(float seconds);
  void Wait(float seconds);
  /// Where a thing of the level shows.
  static Vec2 PlaceOf(const std::string& name);

 private:
  void Follow(const HelpItem& hint);
  void Copy(const HelpItem& hint);
  bool IsOver() const { return !game.IsGaming(); }

  GameMgr& game = *Hub().m_GameMgr;
  float frame;
};
