// Goes through the game as a player does: starts it, opens the list of levels, taps one and wins it by its
// hints. Each level has a line, and the slowest for each limit are named at the end.
//
// Pictures are drawn for a window of 1080 x 1920 and sounds are read, but no draw call is sent: without a
// graphics card it would tell nothing. Times are milliseconds. Run it from the top folder, which holds the
// resources; --benchmark_filter=Level/96/ takes one level.
#include <SDL_hints.h>
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <chrono>
#include <ctime>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <thread>

#include "core/game_data_mgr.h"
#include "core/loading.h"
#include "engine/animation/rig.h"
#include "engine/drawing/canvas.h"
#include "engine/scene/loop.h"
#include "engine/scene/scenes.h"
#include "engine/system/files.h"
#include "engine/system/platform.h"
#include "engine/system/sound.h"
#include "engine/system/store.h"
#include "engine/system/window.h"
#include "engine/system/workers.h"
#include "screens/menus/main_view.h"
#include "screens/menus/select_action_view.h"
#include "screens/ui_manager.h"
#include "tests/levels/level_player.h"
#include "tests/levels/running_level.h"

namespace {
using namespace Running;
using Milliseconds = std::chrono::duration<double, std::milli>;

constexpr int framesASecond = 60;
constexpr float frame = 1.0f / framesASecond;
/// A play goes the same way each time, and other programs can only slow it down: of every frame the quickest
/// run counts.
constexpr int runs = 3;

// -- Measuring

class Stopwatch {
 public:
  /// As the player feels it.
  double Waited() const { return Milliseconds(std::chrono::steady_clock::now() - start).count(); }
  /// Of all threads together: what it takes on a single core.
  double Worked() const { return 1000.0 * static_cast<double>(std::clock() - work) / CLOCKS_PER_SEC; }

 private:
  std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
  std::clock_t work = std::clock();
};

double Megabytes() {
  long all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return static_cast<double>(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

/// All that showing a frame takes before its draw calls.
void Paint() {
  Painter painter;
  for (const auto& [graphic, how] : Canvas::InOrder()) {
    if (how.alpha <= 0) continue;
    if (how.clip) painter.Clip(*how.clip);
    graphic->Draw(painter);
    if (how.clip) painter.Unclip();
  }
}

/// Other threads have as long between two frames as a display would give them.
void AwaitNextFrame(const Stopwatch& sinceStart) {
  while (!Workers::AreIdle() && sinceStart.Waited() < frame * 1000)
    std::this_thread::sleep_for(std::chrono::microseconds(200));
}

void Frame() {
  const Stopwatch watch;
  Loop::Frame(frame);
  Paint();
  AwaitNextFrame(watch);
}

void Pass(float seconds) {
  for (; seconds > 0; seconds -= frame) Frame();
}

// -- The way through the game

/// Of one who has won everything once and stands at that position, so that no lesson comes between.
void StorePlayer(int position) {
  Store::DeleteAll();
  Store::SetInt("FirstInGame", 1);
  Store::SetInt("MaxLevel", position);
  const auto open = [](int each) {
    for (const char* key : {"ActionLock_", "ActionComplate", "ActionAds_", "HellGuide"})
      Store::SetInt(Join(key, each), 1);
    for (const char* key : {"GuideAction", "GuideChallenge"}) Store::SetInt(Join(key, each), 0);
  };
  for (const auto& row : TableMgr::Instance().GetActionSortList()) open(row->ID);
  for (const auto& row : TableMgr::Instance().GetSpeialActionList()) open(row->ID);
}

/// Ends the game, forgets all that was loaded, and starts it up to the main screen with the level of a
/// position behind it. Returns the work that the start took.
double Restart(int position) {
  TableMgr::Instance().Init();
  StorePlayer(position);
  Loop::Reset();
  Window::Close();
  Rig::DropUnused();
  DropUnusedSprites();
  DropUnusedJson();
  DropUnusedSoundClips();
  Random::Seed(1);

  const Stopwatch watch;
  Window::OpenOffscreen({540, 960});  // drawn twice as fine
  Scenes::Open("Scene/First");
  while (Loop::Root().GetBelow<Loading>() && !Platform::IsQuitting()) Frame();
  return watch.Worked();
}

/// Returns the button of a position's tile, and the time until the list's first picture.
std::pair<Ref<Button>, double> OpenList(int position) {
  const Stopwatch watch;
  Hub().m_UIMgr->Show(ViewName::SelectAction, std::make_shared<SelectActionView>(ViewName::Main));
  Loop::Frame(frame);
  Paint();
  const double waited = watch.Waited();
  Pass(1);
  for (const auto& tile :
       Hub().m_UIMgr->GetView(ViewName::SelectAction)->m_UI->GetAllBelow<SelectActionItem>())
    if (tile->Position() == position) return {tile->node.Get<Button>(), waited};
  throw PlayFailure(Join("the list has no position ", position));
}

/// All in milliseconds.
struct Times {
  double start, list, tap, tapWork, building;
  std::vector<double> updates, frames;  // a frame is its update and its painting
  size_t framesInPlay = 0;              // the rest lead to the screen that follows

  void KeepLeast(const Times& other) {
    for (double Times::*each : {&Times::start, &Times::list, &Times::tap, &Times::tapWork, &Times::building})
      this->*each = std::min(this->*each, other.*each);
    for (size_t i = 0; i < std::min(frames.size(), other.frames.size()); ++i) {
      updates[i] = std::min(updates[i], other.updates[i]);
      frames[i] = std::min(frames[i], other.frames[i]);
    }
  }
};

void WinByHints(Times& times) {
  LevelPlayer player(frame);
  Stopwatch watch;
  player.afterFrame = [&] {
    times.updates.push_back(watch.Waited());
    Paint();
    times.frames.push_back(watch.Waited());
    if (!player.IsOver()) times.framesInPlay = times.frames.size();
    AwaitNextFrame(watch);
    watch = {};
  };
  player.Wait(0.6f);
  player.WinsByHints();
}

Times Play(int position) {
  Times times;
  times.start = Restart(position == 1 ? 2 : 1);
  Ref<Button> tile;
  std::tie(tile, times.list) = OpenList(position);

  const Stopwatch tap;
  tile->Click();
  Loop::Frame(frame);
  Paint();
  times.tap = tap.Waited(), times.tapWork = tap.Worked();
  WinByHints(times);

  const Stopwatch building;
  Game().Restart();
  Loop::Frame(0);
  times.building = building.Waited();
  return times;
}

// -- The report

/// The usual frame of the second in which that is longest.
double FullestSecond(const std::vector<double>& frames) {
  double fullest = 0;
  for (size_t first = 0; first + framesASecond <= frames.size(); first += framesASecond / 4) {
    std::vector second(&frames[first], &frames[first] + framesASecond);
    std::ranges::nth_element(second, second.begin() + framesASecond / 2);
    fullest = std::max(fullest, second[framesASecond / 2]);
  }
  return fullest;
}

double Longest(std::span<const double> frames) { return frames.empty() ? 0 : std::ranges::max(frames); }

struct Limit {
  const char *counter, *what;
  double most;
  double (*of)(const Times&);
  std::multimap<double, int, std::greater<>> levels = {};
};
Limit limits[] = {
    {"update", "update and physics, fullest second", 0.2,
     [](const Times& times) { return FullestSecond(times.updates); }},
    {"painted", "the same up to its draw calls", 1,
     [](const Times& times) { return FullestSecond(times.frames); }},
    {"building", "building, with its pictures loaded", 20, [](const Times& times) { return times.building; }},
    {"tap", "tap to first picture, nothing loaded", 100, [](const Times& times) { return times.tap; }},
    {"tapWork", "the same, work of all threads", 100, [](const Times& times) { return times.tapWork; }},
    {"worst", "longest frame in play", 10,
     [](const Times& times) { return Longest(std::span(times.frames).first(times.framesInPlay)); }},
    {"end", "longest frame up to the end screen", 10,
     [](const Times& times) { return Longest(std::span(times.frames).subspan(times.framesInPlay)); }},
    {"list", "tap to first picture of the list", 100, [](const Times& times) { return times.list; }},
    {"start", "start to main screen, work of all threads", 1000,
     [](const Times& times) { return times.start; }}};

void Measure(benchmark::State& state, int position, int level) try {
  for (auto _ : state) {
    Times times = Play(position);
    for (int run = 1; run < runs; ++run) times.KeepLeast(Play(position));
    for (Limit& limit : limits) limit.levels.emplace(state.counters[limit.counter] = limit.of(times), level);
  }
} catch (const PlayFailure& failure) {
  state.SkipWithError(failure.what());
}

/// Comes first, when no font has been opened and no loudspeaker. The loading bar takes its own time to fill.
void FirstStart(benchmark::State& state) {
  for (auto _ : state) state.counters["work ms"] = Restart(1);
  state.counters["bar s"] = Time::Now();
}
BENCHMARK(FirstStart)->Iterations(1)->Unit(benchmark::kMillisecond);

/// One level after the other, with nothing forgotten but what the game forgets.
void MemoryInPlay(benchmark::State& state, const std::map<int, int>& levelAt) {
  double most = 0;
  for (auto _ : state) {
    Restart(1);
    for (const auto& [position, level] : levelAt) {
      OpenList(position).first->Click();
      Pass(3);
      if (Megabytes() > most) state.SetLabel(Join("in level ", level));
      most = std::max(most, Megabytes());
      Hub().m_UIMgr->CloseView(ViewName::GamePlay);
    }
  }
  state.counters["MB"] = most;
}

/// All that the main screen opens, twice over.
void MemoryInMenus(benchmark::State& state) {
  double most = 0;
  for (auto _ : state) {
    Restart(80);
    UIManager& screens = *Hub().m_UIMgr;
    const auto buttons = [&] { return screens.GetView(ViewName::Main)->m_UI->GetAllBelow<Button>(false); };
    for (size_t i = 0; i < 2 * buttons().size(); ++i) {
      buttons()[i % buttons().size()]->Click();
      Pass(1);
      most = std::max(most, Megabytes());
      using enum ViewName;
      for (const ViewName name :
           {GamePlay, Hell, Puzzle, Rotarytable, SelectAction, Setting, SignInReward, SkinSelect, Store})
        if (screens.IsShown(name)) screens.CloseView(name);
      screens.Show(ViewName::Main, std::make_shared<MainView>());
      Pass(1);
    }
  }
  state.counters["MB"] = most;
}
BENCHMARK(MemoryInMenus)->Iterations(1)->Unit(benchmark::kSecond);

void NameTheSlowest() {
  constexpr int named = 5;
  std::cout << std::setprecision(4);
  for (const Limit& limit : limits) {
    if (limit.levels.empty()) continue;
    std::cout << '\n'
              << limit.what << ": at most " << limit.most << " ms; over it "
              << std::distance(limit.levels.begin(), limit.levels.lower_bound(limit.most)) << " of "
              << limit.levels.size() << '\n';
    for (const auto& [time, level] : limit.levels | std::views::take(named))
      std::cout << "  level " << level << ": " << time;
    std::cout << '\n';
  }
}
}  // namespace

int main(int count, char** words) {
  benchmark::Initialize(&count, words);
  if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
  const auto playerData = std::filesystem::temp_directory_path() / Join("odd-endings-benchmarks-", getpid());
  Files::SetPlayerData(playerData);
  SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
  Platform::Pretend({.language = "en", .hasNetwork = false});
  Clock::Set(Clock::Now());

  TableMgr& tables = TableMgr::Instance();
  tables.Init();
  std::map<int, int> levelAt;
  for (const auto& row : tables.GetActionSortList()) levelAt[row->ID] = row->ActionLevel;
  for (const auto& row : tables.GetSpeialActionList()) levelAt[row->ID] = row->ActionLevel;
  benchmark::RegisterBenchmark("MemoryInPlay", MemoryInPlay, levelAt)
      ->Iterations(1)
      ->Unit(benchmark::kSecond);
  for (const auto& [position, level] : levelAt)
    benchmark::RegisterBenchmark(Join("Level/", level).c_str(), Measure, position, level)
        ->Iterations(1)
        ->Unit(benchmark::kSecond);
  benchmark::RunSpecifiedBenchmarks();
  NameTheSlowest();

  Loop::Reset();
  Store::Close();
  Window::Close();
  std::filesystem::remove_all(playerData);
  return LogBook::Errors().empty() ? 0 : 1;
}
