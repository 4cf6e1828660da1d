/*
 * Starts the whole game from its first scene on a pretended phone and watches the loading screen,
 * the reports to the service and the view that opens at the end. StartGame() can be called
 * repeatedly within a test, which is how a returning player is played through. Other tests break a
 * sheet or hide a resource, and expect the program to quit with an error naming the file.
 */
#include "core/game_data_mgr.h"
#include "core/loading.h"
#include "engine/drawing/group.h"
#include "engine/system/platform.h"
#include "screens/ui_manager.h"
#include "tests/core/recorded_sdk.h"
#include "tests/levelkit/level_stage.h"

namespace {
class StartTest : public PhoneStage {
 protected:
  /// Starts the game as the program does, until the loading screen has gone.
  void StartGame() {
    // Loop and store begin anew as in a fresh process, while stored values last, so the next start
    // meets a returning player.
    Loop::Reset();
    Store::Close();
    Scenes::Open("Scene/First");
    // 600 frames are ten seconds of game time; a start that hangs ends here and fails in the
    // checks.
    for (int frames = 0; root.Find("Loading") && frames < 600; ++frames) Loop::Frame(1 / 60.0f);
  }
  /// The game's own resources, with one file missing.
  void GiveAllBut(const std::filesystem::path& missing) {
    namespace fs = std::filesystem;
    // Links with relative targets would be resolved from their own folder, hence the absolute
    // path.
    fs::path from = fs::absolute("assets"), to = folder / "assets";
    fs::remove_all(to);
    Files::SetResourceRoot(to);
    // Goes down the path one step at a time, linking everything beside the step. For
    // UI/GameUI.json the first round links all of assets except UI, and the second makes a real UI
    // folder and links all in it except GameUI.json.
    for (const fs::path& step : missing) {
      fs::create_directories(to);
      for (const auto& entry : fs::directory_iterator(from))
        if (entry.path().filename() != step) fs::create_symlink(entry, to / entry.path().filename());
      from /= step, to /= step;
    }
  }
  /// What the service was told of the start itself.
  std::vector<std::string> Reports() {
    // Calls() empties the record, so each look covers only what came since the last one.
    std::vector<std::string> calls = sdk->Calls();
    std::erase_if(calls, [](const std::string& call) {
      return call.find("vk_module") == call.npos && call.find("IntoGame") == call.npos &&
             call != "gameInited()";
    });
    return calls;
  }
};
}  // namespace

TEST_F(StartTest, ReportsItsStepsInOrder) {
  StartGame();
  EXPECT_FALSE(root.Find("Loading"));
  EXPECT_EQ(Loading::AllProgress, 6);
  EXPECT_FALSE(Hub().IsLoading);
  EXPECT_TRUE(Hub().m_UIMgr->GetView(ViewName::GamePlay)) << "a new player finds the first level";
  const char* steps[] = {"sdk初始化",        "多语言初始化",     "表初始化",   "时间控制器初始化",
                         "音效控制器初始化", "手势控制器初始化", "游戏初始化", "广告初始化",
                         "炼狱初始化",       "主界面初始化",     "加载结束"};
  std::vector<std::string> expected;
  for (int step = 1; step <= 11; ++step)
    expected.push_back(Join("logVornelEvent(\"vk_module_conversion\", \"{\"module_id\":", step,
                            ",\"module_name\":\"", steps[step - 1], "\"}\")"));
  expected.push_back("gameInited()");
  expected.push_back("logEvent(\"IntoGame\", \"IntoGame\")");
  expected.push_back("logEvent(\"IntoGameUser\", \"IntoGameUser\")");
  EXPECT_EQ(Reports(), expected);

  StartGame();
  // The report missing from the second start is IntoGameUser.
  EXPECT_EQ(Reports().size(), expected.size() - 1) << "a player is new only once";
  EXPECT_TRUE(Hub().m_UIMgr->GetView(ViewName::Main));
  StartGame();
  EXPECT_EQ(Hub().m_GameDataMgr->GetSignInLoginCount(), 2);

  // The wiped store would make the player new again, but for the level put back by hand.
  Store::DeleteAll();
  Store::SetInt("MaxLevel", 2);
  StartGame();
  EXPECT_TRUE(Hub().m_UIMgr->GetView(ViewName::Main)) << "and who has won a level is not new either";
}

TEST_F(StartTest, NothingShowsOverTheLoadingScreen) {
  Scenes::Open("Scene/First");
  const Ref<Node> loading = root.Find("Loading");
  // The reference turns false once the loading screen is destroyed, which ends the loop.
  for (int frames = 0; loading && frames < 600; ++frames) {
    const auto all = Canvas::InOrder();
    // Searches from the end of the drawing order, where the frontmost graphic stands.
    const auto front = std::find_if(all.rbegin(), all.rend(), [](const auto& each) {
      return !dynamic_cast<const TouchArea*>(&*each.graphic);  // which shows nothing
    });
    ASSERT_TRUE(front->graphic->node.IsBelow(*loading)) << front->graphic->node.Name();
    Loop::Frame(1 / 60.0f);
  }
}

TEST_F(LevelStage, ABrokenSheetEndsTheStartWithItsName) {
  GiveSheet("Action", R"({"ActionLevel": "one"})");
  Scenes::Open("Scene/First");
  Pass(1);
  EXPECT_TRUE(Platform::IsQuitting());
  EXPECT_THAT(LogBook::TakeErrors(),
              testing::ElementsAre(testing::HasSubstr("Table/Action/test.json, line 1")));
}

TEST_F(StartTest, AnErrorInAnyStepEndsTheStartWithItsName) {
  for (const std::string path : {"Scene/Start", "UI/FlyEffect/FlyEffetMgr", "UI/GameUI"}) {
    // Loop, store, platform and kept JSON are cleared for each path, so that no pass leans on the
    // one before.
    Loop::Reset();
    Store::DeleteAll();
    Platform::Pretend({});
    DropUnusedJson();
    GiveAllBut(path + ".json");
    Scenes::Open("Scene/First");
    Pass(1);
    EXPECT_TRUE(Platform::IsQuitting()) << path;
    EXPECT_THAT(LogBook::TakeErrors(), testing::Contains(path + ".json: no such file"));
  }
}
