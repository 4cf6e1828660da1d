/*
 * Reads the command line and does one of three things: checks the resources, draws a picture
 * without a display, or plays in a window until the platform is quitting. The options come first,
 * then the folders for resources and player data, and only then the chosen run. It reports success
 * as a bool, which is joined with the errors in the log for the exit code, so a run that finished
 * can still count as failed.
 */
#include <SDL.h>

#include <charconv>
#include <iostream>

#include "core/resource_check.h"
#include "core/table_mgr.h"
#include "engine/drawing/snapshot.h"
#include "engine/scene/loop.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template_check.h"
#include "engine/system/files.h"
#include "engine/system/log.h"
#include "engine/system/platform.h"
#include "engine/system/sound.h"
#include "engine/system/store.h"
#include "engine/system/window.h"
#include "engine/widgets/pointer.h"
#include "levelkit/game/level_check.h"
#include "levelkit/game/outlines.h"
#include "screens/play/level_trial.h"

namespace {
constexpr const char* usage = R"(Odd Endings

  odd-endings                     plays the game
  odd-endings --picture FILE.png  plays without a display, as fast as it can, and draws the last moment

  --seconds N     how long to play without a display (3)
  --window WxH    in which shape (1080x1920)
  --scene PATH    another scene than the game: "Action/Action9", "UI/MainUI", "Game/People"
  --sheet FOLDER  all pictures of a folder instead: "Kit", "Kit/tools"
  --clips RIG A,B clips of a skeleton instead, as rows of moments; without a list all of them, with their names
  --check         checks the data sheets, the levels, the scenes, the skeletons and all other resources
  --level N       plays that level at once, as a new player; tools/level draws levels without a display
  --outlines      with its colliders and touch areas
  --new           with a new player, whose data is forgotten at the end
  --verbose       with the game's own trace
)";

// Empty texts and level 0 mean not asked for: without a picture or a check the game is played in a
// window, and a rig with empty clips asks for all its clips.
struct Options {
  std::string picture, scene, sheet, rig, clips;
  Vec2 window{1080, 1920};
  float seconds = 3;
  int level = 0;
  bool check = false, isNew = false, hasOutlines = false;
};

/// Reads the command line; throws a line for the player when it says something unknown.
class CommandLine {
 public:
  // Leaves out the program's own name, so count must be at least 1.
  CommandLine(int count, char** words) : words(words + 1, words + count) {}

  Options Read() {
    Options options;
    while (next < words.size()) {
      const std::string word = words[next++];
      if (word == "--picture") {
        options.picture = Value(word);
      } else if (word == "--seconds") {
        options.seconds = Number(Value(word), word);
      } else if (word == "--window") {
        options.window = Size(word);
      } else if (word == "--scene") {
        options.scene = Value(word);
      } else if (word == "--sheet") {
        options.sheet = Value(word);
      } else if (word == "--clips") {
        options.rig = Value(word);
        // The list is optional: in "--clips RIG --picture a.png" the next word starts with two
        // dashes, so it stays for the loop and clips is left empty.
        if (next < words.size() && !words[next].starts_with("--")) options.clips = Value(word);
      } else if (word == "--level") {
        options.level = static_cast<int>(Number(Value(word), word));
        options.isNew = true;
      } else if (word == "--outlines") {
        options.hasOutlines = true;
      } else if (word == "--check") {
        options.check = true;
      } else if (word == "--new") {
        options.isNew = true;
      } else if (word == "--verbose") {
        LogBook::SetVerbose(true);
      } else {
        throw std::invalid_argument("unknown: " + word);
      }
    }
    if (options.level != 0 && !options.picture.empty())
      throw std::invalid_argument("tools/level draws the pictures of levels");
    return options;
  }

 private:
  std::string Value(const std::string& of) {
    if (next == words.size()) throw std::invalid_argument(of + " needs a value");
    return words[next++];
  }
  Vec2 Size(const std::string& of) {
    const std::string size = Value(of);
    // For "540x960" by is 3, which gives 540 and 960. Without an x it is the whole length, so the
    // second part is empty and Number refuses it.
    const size_t by = std::min(size.find('x'), size.size());
    return {Number(size.substr(0, by), of), Number(size.substr(std::min(by + 1, size.size())), of)};
  }
  static float Number(const std::string& text, const std::string& of) {
    float number = 0;
    const char* end = text.data() + text.size();
    // The whole text must be used up, so "3s" fails. An empty or overflowing text leaves number at
    // 0 and fails the range, and the negated test also refuses NaN, which fails both comparisons.
    if (std::from_chars(text.data(), end, number).ptr != end || !(number > 0 && number < 100000))
      throw std::invalid_argument(of + " needs a number above 0, not \"" + text + "\"");
    return number;
  }

  std::vector<std::string> words;
  size_t next = 0;
};

/// The folder with the resources lies beside the program when the game is installed, else where it was built.
void FindResources() {
  // SDL may return null, in which case the current folder is searched. The string belongs to the
  // caller and is freed once the path holds a copy.
  char* folder = SDL_GetBasePath();
  const auto beside = std::filesystem::path(folder ? folder : ".") / "assets";
  SDL_free(folder);
  Files::SetResourceRoot(std::filesystem::exists(beside) ? beside
                                                         : std::filesystem::path(ODD_SOURCE) / "assets");
}

bool Check() {
  SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
  // All four checks run even when an early one finds something, so one run lists the complaints of
  // all. No line at all means success.
  auto wrong = CheckResources(ODD_SOURCE);
  std::ranges::move(TableMgr::Instance().Check(), std::back_inserter(wrong));
  std::ranges::move(CheckLevels(), std::back_inserter(wrong));
  std::ranges::move(CheckTemplates(), std::back_inserter(wrong));
  for (const std::string& line : wrong) std::cerr << line << '\n';
  return wrong.empty();
}

std::vector<std::string> Split(const std::string& list) {
  std::vector<std::string> all;
  std::istringstream in(list);
  for (std::string each; std::getline(in, each, ',');) all.push_back(each);
  return all;
}

/// Plays without a display and draws the last moment.
bool Draw(const Options& options) {
  SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");  // in silence
  if (!options.sheet.empty()) return Snapshot::DrawFolder(options.sheet, options.picture);
  if (!options.rig.empty()) return Snapshot::DrawClips(options.rig, Split(options.clips), 1, options.picture);
  if (!options.scene.empty() && options.scene != "Scene/First") {
    TableMgr::Instance().Init();
    return Snapshot::DrawTemplate(options.scene, options.seconds, options.window, options.picture);
  }
  return Snapshot::DrawTemplate("Scene/First", options.seconds, options.window, options.picture);
}

/// Whether the game is behind others after an event, and `now` when the event tells nothing of that.
bool IsBehind(const SDL_Event& event, bool now) {
  if (event.type == SDL_APP_WILLENTERBACKGROUND) return true;
  if (event.type == SDL_APP_DIDENTERFOREGROUND) return false;
  if (event.type != SDL_WINDOWEVENT) return now;
  if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) return true;
  return event.window.event == SDL_WINDOWEVENT_RESTORED ? false : now;
}

/// The game, or any template on the game's canvas.
bool Open(const std::string& scene) {
  if (scene == "Scene/First") {
    // Counted before and after, so errors logged earlier do not make this start fail.
    const size_t errors = LogBook::Errors().size();  // with a fault in it, the start may never begin
    return Scenes::Open(scene) && LogBook::Errors().size() == errors;
  }
  TableMgr::Instance().Init();
  if (scene.starts_with("Scene/")) return !!Scenes::Open(scene);
  // Anything else is built into Scene/Start, which must be open before its Game object can be
  // found.
  return Scenes::Open("Scene/Start") && Build(scene, Loop::Root().Find("Game"));
}

bool Open(const Options& options) {
  if (options.level == 0) return Open(options.scene.empty() ? "Scene/First" : options.scene);
  TableMgr::Instance().Init();
  StartLevelTrial(options.level);
  if (options.hasOutlines) Outlines::Show();
  return true;
}

bool Play(const Options& options) {
  if (Store::IsInUseElsewhere()) throw std::runtime_error("Odd Endings is running already.");
  if (!Window::Open("Odd Endings") || !Open(options)) return false;
  bool isInBackground = false;
  // Taken after loading, so that the first frame does not count the loading as time played.
  uint64_t before = SDL_GetPerformanceCounter();
  while (!Platform::IsQuitting()) {
    for (SDL_Event event; SDL_PollEvent(&event);) {
      if (event.type == SDL_QUIT) Platform::Quit();
      if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED)
        Platform::CountReturn();
      // Acts on changes only, so a second event of the same kind does not pause or resume the
      // sounds again.
      if (IsBehind(event, isInBackground) != isInBackground) {
        isInBackground = !isInBackground;
        Sound::PauseAll(isInBackground);
      }
      Window::Handle(event);
      Pointer::Take(event);
    }
    const uint64_t now = SDL_GetPerformanceCounter();
    // The exchange returns the old count and stores the new one: 50,000 ticks at 1,000,000 a
    // second give 0.05. It happens before the background test, so on return a frame gets the time
    // since the last short sleep and not the whole absence.
    const auto seconds = static_cast<float>(now - std::exchange(before, now)) / SDL_GetPerformanceFrequency();
    if (isInBackground) {
      // Nothing is updated or drawn in the background; the sleep keeps the loop from spinning
      // while it still takes events about 20 times a second.
      SDL_Delay(50);
      continue;
    }
    Loop::Frame(seconds);
    Window::Show();
  }
  return true;
}
}  // namespace

int main(int count, char** words) {
  // Help wins wherever it stands, even beside words that Read would refuse.
  for (int i = 1; i < count; ++i) {
    if (std::string_view(words[i]) == "--help") {
      std::cout << usage;
      return 0;
    }
  }
  bool isFine = false;
  try {
    const Options options = CommandLine(count, words).Read();
    FindResources();
    std::filesystem::path passing;
    // These runs get a data folder of their own, named with the performance counter to tell runs
    // apart. With passing empty, the usual player data stays in use and nothing is removed at the
    // end.
    if (options.isNew || options.check || !options.picture.empty()) {
      passing =
          std::filesystem::temp_directory_path() / Join("odd-endings-player-", SDL_GetPerformanceCounter());
      Files::SetPlayerData(passing);
    }
    isFine = options.check ? Check() : !options.picture.empty() ? Draw(options) : Play(options);
    Loop::Reset();
    // The store must be closed before its folder is removed below.
    Store::Close();
    Window::Close();
    if (!passing.empty()) std::filesystem::remove_all(passing);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
  }
  return isFine && LogBook::Errors().empty() ? 0 : 1;
}
