#pragma once

#include <filesystem>

#include "tests/levels/play.h"

/// What a level is played on. Between them they have the widest and the narrowest window, each frame rate,
/// fingers and the mouse.
struct Device {
  const char* name;
  Vec2 window;
  float frame;
  bool hasMouse;
};
inline constexpr Device devices[] = {{"usual", {1080, 1920}, 1 / 60.0f, false},
                                     {"wide", {1440, 1920}, 1 / 30.0f, false},
                                     {"narrow", {900, 2100}, 1 / 100.0f, true},
                                     {"slow", {1080, 1920}, 1 / 12.0f, false}};
/// The slow one is for hints alone: there a quick finger passes by what it should turn to.
inline constexpr size_t quickDevices = std::size(devices) - 1;

struct Outcome {
  enum Kind { Won, Lost, Open, Stuck, Failed };
  Kind kind = Failed;
  float seconds = 0;   // of the game, until the level was over or the play was
  std::string reason;  // for being stuck or failing, with the situation
  std::vector<std::string> diary;
};

/// One play of a level on one device, by a new player in a game just started. It goes the same way whatever
/// was played before it.
struct Run {
  Play play;  // without a script the random player plays
  Device device = devices[0];
  unsigned seed = 1;

  static Run OfSeed(int level, unsigned seed);
  /// Before the first of all.
  static void Prepare(const std::filesystem::path& playerData);

  /// `watch` is called before the first frame.
  Outcome Go(const std::function<void(LevelPlayer&)>& watch = nullptr) const;
  /// The arguments of `tools/level` that name it.
  std::string Arguments() const;
};

/// A folder that goes with all in it.
struct PassingFolder {
  PassingFolder();
  ~PassingFolder();
  PassingFolder(const PassingFolder&) = delete;
  std::filesystem::path path;
};
