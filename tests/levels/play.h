#pragma once

// All that a file of plays includes. It is precompiled for them, and names nothing of the game, so that they
// compile at once and are not compiled again when the kit changes.

#include "tests/levels/level_player.h"

/// One way to play a level, from its start. It must say how it ends: Wins, Loses, or an EXPECT.
///
///   PLAY(11, LostAtTheFarLegs) {
///     player.Tap("saw");
///     player.Use(11001, "woodLeg1");
///     player.Loses();
///   }
///   PLAY(5, Twin, "Action/Action5") { player.WinsByHints(); }   // another template than the one in play
///
/// Every level has the play `Hints` without a line of its own: WinsByHints. One of that name takes its place.
#define PLAY(level, name, ...)                                                 \
  static void Play##level##name(LevelPlayer& player);                          \
  [[maybe_unused]] static const bool has##level##name =                        \
      Play::Add({level, #name, Play##level##name __VA_OPT__(, ) __VA_ARGS__}); \
  static void Play##level##name(LevelPlayer& player)

/// Ends the play as failed unless it holds.
#define EXPECT(...) player.Expect((__VA_ARGS__), #__VA_ARGS__)
/// Waits until it holds.
#define WAIT_UNTIL(...) player.WaitUntil([&] { return (__VA_ARGS__); }, #__VA_ARGS__)

struct Play {
  int level;
  std::string name;
  std::function<void(LevelPlayer&)> script;
  std::string twin = "";

  static bool Add(Play play);
  /// Those of a level, `Hints` first.
  static std::vector<Play> Of(int level);
  /// The numbers of the levels that have plays written for them.
  static std::vector<int> Levels();
};
