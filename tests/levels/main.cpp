/*
 * Turns a command line into runs of a level and tells how they ended, or hands them to Pictures to
 * be drawn. CommandLine sorts the words, Do picks the command, and RunOf builds the one run of a
 * film or still, while Test, ManySeeds and ManyPlays collect lists of runs. The Outcome of a run
 * decides the printed text and the exit code, where a failed play counts as an error but a lost or
 * stuck one does not. Wrong input travels as an exception up to main. Player data must be prepared
 * before the first run.
 */
#include <charconv>
#include <iomanip>
#include <iostream>

#include "core/table_mgr.h"
#include "engine/system/files.h"
#include "tests/levels/pictures.h"

namespace {
// Also the message of the exception for wrong usage, so main prints it like another error. The
// defaults in brackets are written a second time where the commands read them, so both places have
// to change together.
constexpr const char* usage = R"(tools/level: plays a level and shows it, without a display

  tools/level 11 test            its hints on each device, its plays, a few random players
  tools/level 11 seeds [100]     so many random players: how many won, lost and got stuck, and where
  tools/level 11 plays [10]      its hints and plays with so many seeds on each device but the slow one
  tools/level 11 picture         its start, large
  tools/level 11 views           its start at 9:16, 3:4 and 9:21, and with colliders and touch areas
  tools/level 11 film [PLAY]     a play, by default Hints, and what the player did in it
  tools/level 11 film --seed 7   the random player of that seed
  tools/level 11 tile X Y WIDTH  its picture for the list of levels: so many units wide around that place
  tools/level 1-20 sheet         the starts of all levels in a range, twenty to a sheet

  --on DEVICE      usual (9:16, 60 frames a second), wide (3:4, 30), narrow (9:21, 100, mouse) or slow (9:16, 12)
  --seed N         of the game's random numbers (1)
  --outlines       colliders: blue standing, red moving, orange triggers; magenta takes touches, grey stops them
  --at SECONDS     the moment of a picture or tile (1)
  --from SECONDS, --to SECONDS, --every SECONDS    the part of a film, and its step
  --twin TEMPLATE  another template than the one in play, for a picture
  --out FILE.png   instead of build/pictures/
)";

constexpr unsigned seedsOfTest = quickDevices;  // one on each

float Number(const std::string& text) {
  float number = 0;
  const char* end = text.data() + text.size();
  // The whole text must be consumed, so "12a" is refused. The bound is negated so that NaN, for
  // which the comparison is false, is refused too. Below 1e7 a float still holds whole numbers
  // exactly, and a cast to int cannot overflow.
  if (text.empty() || std::from_chars(text.data(), end, number).ptr != end || !(std::abs(number) < 1e7f))
    throw std::invalid_argument("\"" + text + "\" should be a number");
  return number;
}

/// The words of the command line, and its options by their names.
struct CommandLine {
  CommandLine(int count, char** given) {
    const std::set<std::string> known{"--on", "--seed",  "--at",   "--from",
                                      "--to", "--every", "--twin", "--out"};
    for (int i = 1; i < count; ++i) {
      const std::string word = given[i];
      // Two dashes make an option, so a negative coordinate such as -50 stays a word.
      if (!word.starts_with("--")) {
        words.push_back(word);
      } else if (word == "--outlines") {
        hasOutlines = true;
      } else if (known.contains(word) && i + 1 < count) {
        // The next word is taken as it is, even if it begins with dashes, and an option given
        // twice keeps its last value.
        options[word] = given[++i];
      } else {
        throw std::invalid_argument(usage);
      }
    }
  }
  std::string Word(size_t index, const std::string& fallback = "") const {
    return index < words.size() ? words[index] : fallback;
  }
  std::string Text(const std::string& option, const std::string& fallback = "") const {
    return options.contains(option) ? options.at(option) : fallback;
  }
  // Nullopt lets a caller tell a missing option from a given zero; text that is not a number
  // throws and does not fall back.
  std::optional<float> Value(const std::string& option) const {
    return options.contains(option) ? std::optional(Number(options.at(option))) : std::nullopt;
  }

  std::vector<std::string> words;
  std::map<std::string, std::string> options;
  bool hasOutlines = false;
};

// -- Playing

void TellDiary(const Outcome& outcome, size_t lines) {
  // The min keeps the unsigned subtraction from wrapping: of 20 entries the last 6 begin at 14,
  // and of 3 entries all are told, from 0.
  const size_t first = outcome.diary.size() - std::min(lines, outcome.diary.size());
  for (size_t i = first; i < outcome.diary.size(); ++i) std::cout << "    " << outcome.diary[i] << '\n';
}

void Tell(const Run& run, const Outcome& outcome) {
  // Indexed by the kind, so the order must follow that of Outcome::Kind.
  constexpr const char* kinds[] = {"won", "lost", "passed", "stuck", "FAILED"};
  std::cout << std::fixed << std::setprecision(1) << kinds[outcome.kind] << " after " << outcome.seconds
            << " s: " << run.Arguments() << '\n';
  if (!outcome.reason.empty()) std::cout << "  " << outcome.reason << '\n';
}

void TellHowToSee(const Run& run) {
  std::cout << "  see it: tools/level " << run.play.level << " film " << run.Arguments() << '\n';
}

bool Test(int level) {
  std::vector<Run> runs;
  // Only Hints is spread over all devices; a span of length 1 keeps the other plays on the first.
  for (const Play& play : Play::Of(level))
    for (const Device& device : std::span(devices, play.name == "Hints" ? std::size(devices) : 1))
      runs.push_back({play, device});
  for (unsigned seed = 1; seed <= seedsOfTest; ++seed) runs.push_back(Run::OfSeed(level, seed));
  bool isFine = true;
  for (const Run& run : runs) {
    const Outcome outcome = run.Go();
    Tell(run, outcome);
    // The loop goes on after a failure, so that one call tells all the failed runs.
    if (outcome.kind != Outcome::Failed) continue;
    isFine = false;
    TellDiary(outcome, 6);
    TellHowToSee(run);
  }
  return isFine;
}

/// Counts how many runs ended how, and groups those that did not end well by their reason.
bool Count(const std::vector<Run>& runs) {
  std::map<Outcome::Kind, int> counts;
  std::map<std::string, std::vector<Run>> byReason;
  for (const Run& run : runs) {
    const Outcome outcome = run.Go();
    ++counts[outcome.kind];
    // The prefix belongs to the key, so stuck and failed runs with the same reason stay apart.
    // Capitals sort first in the map, which lists failures before stuck plays.
    if (!outcome.reason.empty())
      byReason[(outcome.kind == Outcome::Stuck ? "stuck: " : "FAILED: ") + outcome.reason].push_back(run);
  }
  for (const auto& [reason, those] : byReason) {
    std::cout << those.size() << " x " << reason << "\n  seeds";
    // After ManyPlays a seed can stand here several times, from different plays or devices.
    for (const Run& run : those) std::cout << ' ' << run.seed;
    std::cout << '\n';
    TellHowToSee(those.front());
  }
  std::cout << runs.size() << " plays: " << counts[Outcome::Won] << " won, " << counts[Outcome::Lost]
            << " lost, " << counts[Outcome::Stuck] << " stuck, " << counts[Outcome::Failed] << " failed\n";
  return counts[Outcome::Failed] == 0;
}

bool ManySeeds(int level, int seeds) {
  std::vector<Run> runs;
  for (int seed = 1; seed <= seeds; ++seed) runs.push_back(Run::OfSeed(level, seed));
  return Count(runs);
}

// Plays, devices and seeds multiply: 2 plays on 3 devices with 10 seeds make 60 runs.
bool ManyPlays(int level, int seeds) {
  std::vector<Run> runs;
  for (const Play& play : Play::Of(level))
    for (const Device& device : std::span(devices, quickDevices))
      for (int seed = 1; seed <= seeds; ++seed) runs.push_back({play, device, static_cast<unsigned>(seed)});
  return Count(runs);
}

// -- What the command line names

/// All that have a row, and those that lack one though they have plays.
std::set<int> Levels() {
  const std::vector<int> played = Play::Levels();
  // The set drops the numbers that both sources have and keeps the rest ascending, the order in
  // which they are listed and laid on sheets.
  std::set<int> levels(played.begin(), played.end());
  Sheet<Td_Action> rows("Action", &Td_Action::Param::ActionLevel);  // the only one that ctest must wait for
  std::vector<std::string> problems;                                // each test tells them
  rows.Load(problems);
  for (const auto& row : rows.List()) levels.insert(row->ActionLevel);
  return levels;
}

std::vector<int> LevelsIn(const std::string& range) {
  const size_t dash = range.find('-');
  // Without a dash, find gives npos, and npos + 1 wraps to 0, so both parts are the whole text:
  // "11" runs from 11 to 11, "1-20" from 1 to 20. Numbers in between that have no level are passed
  // over.
  const float first = Number(range.substr(0, dash)), last = Number(range.substr(dash + 1));
  std::vector<int> levels;
  for (const int level : Levels())
    if (level >= static_cast<int>(first) && level <= static_cast<int>(last)) levels.push_back(level);
  if (levels.empty()) throw std::invalid_argument("there is no level in " + range);
  return levels;
}

Run RunOf(const CommandLine& line, int level, const std::string& play) {
  // A negative seed becomes 0 first, because casting a negative float to unsigned is undefined.
  const auto seed = static_cast<unsigned>(std::max(line.Value("--seed").value_or(1), 0.0f));
  // Without a play this random player stays, on the device that comes with its seed; a named play
  // starts on the first device. The options --on and --twin are applied last, as they replace what
  // either way has chosen.
  Run run = Run::OfSeed(level, seed);
  if (!play.empty()) {
    const std::vector<Play> plays = Play::Of(level);
    const auto found = std::ranges::find(plays, play, &Play::name);
    if (found == plays.end()) throw std::invalid_argument(Join("level ", level, " has no play ", play));
    run = {*found, devices[0], seed};
  }
  const std::string on = line.Text("--on", run.device.name);
  const auto device = std::ranges::find(devices, on, &Device::name);
  if (device == std::end(devices)) throw std::invalid_argument("there is no device " + on);
  run.device = *device;
  run.play.twin = line.Text("--twin", run.play.twin);
  return run;
}

// Creates the folder as a side effect and cuts the extension off, since Pictures adds its own
// endings: --out a/b.png gives a/b, from which come a/b.png and a/b-2.png.
std::string Stem(const CommandLine& line, const std::filesystem::path& usual) {
  std::filesystem::path stem = line.Text("--out", usual);
  if (stem.has_parent_path()) std::filesystem::create_directories(stem.parent_path());
  return stem.replace_extension();
}

bool Film(const CommandLine& line, int level, const std::string& stem) {
  // A seed alone asks for the random player; a play named together with a seed is that play with
  // those random numbers.
  const Run run = RunOf(line, level, line.Word(2, line.Value("--seed") ? "" : "Hints"));
  // A missing step passes as 1 here and is worked out by Shoot. A step of zero would never move
  // the time of the next picture on.
  if (line.Value("--every").value_or(1) < 0.01f) throw std::invalid_argument("--every needs 0.01 or more");
  const Outcome outcome = Pictures::Shoot(
      {run, line.Value("--from").value_or(0), line.Value("--to"), line.Value("--every"), line.hasOutlines},
      stem);
  TellDiary(outcome, outcome.diary.size());
  Tell(run, outcome);
  return outcome.kind != Outcome::Failed;
}

bool Do(const CommandLine& line) {
  Files::SetResourceRoot(ODD_SOURCE "/assets");
  if (line.Word(0) == "list") {
    // Semicolons separate the items of a CMake list.
    for (const int level : Levels()) std::cout << level << ';';
    return true;
  }
  if (line.words.size() < 2) throw std::invalid_argument(usage);
  // Held until Do returns, because its path is given to Prepare for the runs that follow.
  const PassingFolder playerData;
  Run::Prepare(playerData.path);
  const std::string command = line.Word(1),
                    usual = Join(ODD_SOURCE "/build/pictures/", line.Word(0), "-", command);
  // Comes before the level is read, since the first word may be a range such as 1-20, which Number
  // refuses.
  if (command == "sheet") return Pictures::Sheets(LevelsIn(line.Word(0)), Stem(line, usual)), true;

  const int level = static_cast<int>(Number(line.Word(0)));
  if (command == "test") return Test(level);
  if (command == "seeds") return ManySeeds(level, static_cast<int>(Number(line.Word(2, "100"))));
  if (command == "plays") return ManyPlays(level, static_cast<int>(Number(line.Word(2, "10"))));
  if (command == "film") return Film(line, level, Stem(line, usual));

  const Pictures::Still still{RunOf(line, level, "Hints"), line.Value("--at").value_or(1), line.hasOutlines};
  if (command == "picture") {
    Pictures::Large(still, Stem(line, usual));
  } else if (command == "views") {
    // Views puts its own devices in place of --on, and Tile its own single one.
    Pictures::Views(still, Stem(line, usual));
  } else if (command == "tile" && line.words.size() == 5 && Number(line.Word(4)) >= 200) {
    Pictures::Tile(still, {Number(line.Word(2)), Number(line.Word(3))}, Number(line.Word(4)),
                   Stem(line, Files::Resource(Join("SpriteAltas/Action/", level), "")));
  } else {
    throw std::invalid_argument(usage);
  }
  return true;
}
}  // namespace

int main(int count, char** words) {
  try {
    return Do(CommandLine(count, words)) ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
