#include "tests/screens/running_game.h"
#include "tests/screens/wanderer.h"

namespace {
/// The seed decides all: window, language, desktop or phone, and every move. Even seeds play the
/// game's own order of levels, odd ones a short one that soon opens everything.
class WholeGame : public Stage, public testing::WithParamInterface<int> {
 protected:
  ~WholeGame() override { phone->answers.clear(); }

  /// The three levels of the tutorial again and again, with the pieces of the first puzzle in them: a new
  /// level changes nothing in these games.
  void GiveShortOrder() {
    Borrow("", {"Table", "Action"});
    Borrow("Action", {"Action9.json", "Action10.json", "Action11.json"});
    Borrow("Table", {"ActionSort", "ActionSpecial", "HelpGuide"});
    HidePiece("Action9", R"({"partType3": 1})");
    HidePiece("Action10", R"({"partType3": 2})");
    HidePiece("Action11", R"({"partType3": 3})");
    std::string order;
    for (int i = 0; i < 12; ++i)
      order += Join(i ? ",\n" : "", R"({"ID": )", i + 1, R"(, "ActionLevel": )", std::array{9, 11, 10}[i % 3],
                    R"(, "SkeletonState": 1, "DropAction": )", i == 2 ? 2 : 0, "}");
    Give("Table/ActionSort/test", order);
    Give("Table/ActionSpecial/test", R"({"ID": 1001, "ActionLevel": 9, "preActionLevel": 4})");
    Give("Table/HelpGuide/test", R"({"ID": 1, "Action": 10, "AniId": 2})");
  }
  void HidePiece(const std::string& level, const char* which) {
    std::filesystem::create_symlink(std::filesystem::absolute("assets/Action/" + level + ".json"),
                                    folder / "Action" / (level + "Plain.json"));
    Give("Action/" + level,
         Join(R"({"use": "Action/)", level, R"(Plain", "children": [)",
              R"({"use": "Game/PuzzlePiece", "at": [400, 620], "PuzzleItem": )", which, "}]}"));
  }
  void ConnectPhone() {
    phone->answers["getInstance"] = phone;
    phone->answers["adAvailable"] = true;
    phone->answers["getChannelName"] = std::string("shop");
    Bridge::Connect([this](const std::string&) { return phone; }, std::make_shared<RecordedSdk>());
  }

  const std::shared_ptr<RecordedSdk> phone = std::make_shared<RecordedSdk>();
  std::string link;
};

/// tools/wander names a seed of its own, for a longer game.
const char* const asked = std::getenv("WANDER");
}  // namespace

TEST_P(WholeGame, AlwaysLeadsOn) {
  const int seed = GetParam();
  constexpr Vec2 windows[] = {{1080, 1920}, {1440, 1920}, {900, 2100}, {1080, 2340},
                              {720, 1280},  {1200, 1920}, {1080, 2400}};
  constexpr const char* languages[] = {"en", "zh", "zh-TW", "ja", "ko"};
  const bool isPhone = seed % 3 == 0;
  Random::Seed(seed);
  Clock::Set(Clock::Moment(std::chrono::days(20000)));
  Canvas::SetWindow(windows[seed % std::size(windows)]);
  Platform::Pretend(
      {.language = languages[seed % std::size(languages)], .hasNetwork = true, .openedLink = &link});
  if (seed % 2 == 1) GiveShortOrder();
  if (isPhone) ConnectPhone();

  Wanderer wanderer(seed, isPhone ? phone : nullptr);
  const std::string fault = wanderer.Play(asked ? 10 : 2);
  EXPECT_TRUE(fault.empty()) << fault;
  EXPECT_GT(wanderer.Seen().size(), 2u) << "it has not come beyond the tutorial";
  for (const ViewName screen : Running::ReachableScreens())
    std::cout << "seen " << NameOf(screen) << ' ' << wanderer.Seen().contains(screen) << '\n';
}

INSTANTIATE_TEST_SUITE_P(, WholeGame,
                         testing::ValuesIn(asked ? std::vector{std::atoi(asked)} : std::vector{1, 3, 5}),
                         testing::PrintToStringParamName());
