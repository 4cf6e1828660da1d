/*
 * Collects the plays written for levels and carries out single runs of them, each ending in an
 * Outcome. Play::Add fills one shared list, which Play::Of and Play::Levels read. Run::Prepare has
 * to come before the first Run::Go. Go starts the level, lets a script or the random player act,
 * turns the result or an exception into an outcome, and clears the stage for the next run.
 */
#include "tests/levels/run.h"

#include <sanitizer/common_interface_defs.h>

#include <iostream>

#include "core/singleton.h"
#include "core/table_mgr.h"
#include "engine/drawing/canvas.h"
#include "engine/scene/loop.h"
#include "engine/system/files.h"
#include "engine/system/platform.h"
#include "engine/system/sound.h"
#include "engine/system/store.h"
#include "engine/system/window.h"
#include "levelkit/game/game_mgr.h"
#include "screens/play/level_trial.h"
#include "tests/levels/random_player.h"

// -- Plays

namespace {
// Built at the first call, so Play::Add works even from the initializer of a static in another
// source file.
std::vector<Play>& Written() {
  static std::vector<Play> plays;
  return plays;
}
}  // namespace

bool Play::Add(Play play) {
  Written().push_back(std::move(play));
  return true;
}

// The play by hints comes first. A written play named "Hints" replaces it, and other names are
// appended.
std::vector<Play> Play::Of(int level) {
  std::vector<Play> plays{{level, "Hints", &LevelPlayer::WinsByHints}};
  for (const Play& play : Written())
    if (play.level == level) (play.name == "Hints" ? plays.front() : plays.emplace_back()) = play;
  return plays;
}

// A level with three written plays appears three times, in the order of adding.
std::vector<int> Play::Levels() {
  std::vector<int> levels;
  for (const Play& play : Written()) levels.push_back(play.level);
  return levels;
}

// -- Runs

PassingFolder::PassingFolder() {
  // mkdtemp overwrites the six X in place, so `name` must be writable and afterwards holds the
  // real path.
  std::string name = std::filesystem::temp_directory_path() / "odd-endings-XXXXXX";
  if (!mkdtemp(name.data())) throw std::runtime_error("cannot make " + name);
  path = name;
}

PassingFolder::~PassingFolder() {
  std::error_code ignored;
  std::filesystem::remove_all(path, ignored);
}

namespace {
// Null between runs, so a crash there names no play.
const Run* running = nullptr;

/// The sanitizers' report does not tell which play it was.
void TellOfCrash() {
  if (running)
    std::cerr << "it crashed in: tools/level " << running->play.level << " film " << running->Arguments()
              << '\n';
}

/// Leaves nothing of the last play but the sheets and what has been read of the resources.
void ClearStage() {
  const auto sheets = Hub().tables;
  Loop::Reset();
  Window::Close();
  Store::DeleteAll();
  Hub().tables = sheets;
}
}  // namespace

/// Fresh memory is what a play spends most time on: freed blocks are watched briefly, and used again.
extern "C" const char* __asan_default_options() {
  return "quarantine_size_mb=8:detect_stack_use_after_return=0:malloc_context_size=8:handle_abort=1";
}

void Run::Prepare(const std::filesystem::path& playerData) {
  __sanitizer_set_death_callback(TellOfCrash);
  Files::SetPlayerData(playerData);
  LogBook::SetQuiet(true);  // outcomes tell the errors
  Sound::DoWithout();
  Platform::Pretend({.language = "en", .hasNetwork = false});
  Clock::Set(Clock::Now());
  TableMgr::Instance().Init();
}

Run Run::OfSeed(int level, unsigned seed) {
  // Seed 7 gives 7 % 3 = 1, the "wide" device.
  return {{level, "", nullptr}, devices[seed % quickDevices], seed};
}

Outcome Run::Go(const std::function<void(LevelPlayer&)>& watch) const {
  running = this;
  Outcome outcome;
  std::optional<RandomPlayer> player;
  try {
    Canvas::SetWindow(device.window);
    Random::Seed(seed);
    StartLevelTrial(play.level, play.twin);
    player.emplace(seed, device.frame, device.hasMouse);
    if (watch) watch(*player);
    player->Wait(0.6f);  // people join the level, and the screen settles
    play.script ? play.script(*player) : player->PlayToTheEnd();
    outcome.kind = player->IsWon() ? Outcome::Won : player->IsOver() ? Outcome::Lost : Outcome::Open;
  } catch (const std::exception& failure) {
    // Being stuck is an outcome of its own for the random player; in a script it is a failure.
    const bool isStuck = !play.script && dynamic_cast<const Stuck*>(&failure);
    outcome.kind = isStuck ? Outcome::Stuck : Outcome::Failed;
    outcome.reason = failure.what() + (player ? "; " + player->Situation() : "");
  }
  if (player) outcome.diary = player->diary;
  const bool hasEnded = outcome.kind == Outcome::Won || outcome.kind == Outcome::Lost;
  // Has to be read before ClearStage resets the game.
  outcome.seconds = hasEnded ? Hub().m_GameMgr->duration : static_cast<float>(Time::Now());
  ClearStage();
  // Taken after clearing, so errors logged while the stage comes down count too. A single one
  // turns even a win into a failure.
  for (const std::string& line : LogBook::TakeErrors()) {
    outcome.kind = Outcome::Failed;
    if (outcome.reason.find(line) == std::string::npos) outcome.reason += "\n  error: " + line;
  }
  running = nullptr;
  return outcome;
}

std::string Run::Arguments() const {
  // The seed is enough here, since OfSeed derives the device from it.
  if (!play.script) return Join("--seed ", seed);
  return Join(play.name, " --on ", device.name, seed == 1 ? "" : Join(" --seed ", seed));
}
