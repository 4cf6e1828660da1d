#include "core/table_mgr.h"
#include "engine/drawing/canvas.h"
#include "engine/scene/scenes.h"
#include "engine/system/store.h"
#include "levelkit/action_mgr.h"
#include "screens/game_view.h"
#include "screens/ui_manager.h"
#include "tests/levels/film.h"
#include "tests/levels/level_player.h"
#include "tests/stage.h"

namespace {
/// A level, and the seconds in which its hints lead to the end. Where they cannot say enough, a script does
/// first what they leave out.
struct Play {
  int level;
  float seconds;
  void (*script)(LevelPlayer& player) = nullptr;
};
constexpr Play plays[] = {
    {9, 15},
    {10, 40},
    {11, 20},
};

/// After the closing scene of a win one of them is open.
constexpr ViewName endScreens[] = {ViewName::Win, ViewName::ActionGot, ViewName::BoxReward};

/// Each level is played in the narrowest and the widest window, and at each frame rate.
struct Device {
  const char* name;
  Vec2 window;
  float frame;
};
constexpr Device devices[] = {{"Wide30", {1440, 1920}, 1 / 30.0f},
                              {"Usual60", {1080, 1920}, 1 / 60.0f},
                              {"Narrow100", {900, 2100}, 1 / 100.0f}};

std::string NameOfPlay(const testing::TestParamInfo<std::tuple<Play, Device>>& info) {
  const auto& [play, device] = info.param;
  return Join(play.level, "_", device.name);
}
void PrintTo(const Play& play, std::ostream* out) { *out << "level " << play.level; }
void PrintTo(const Device& device, std::ostream* out) { *out << device.name; }

class Levels : public Stage, public testing::WithParamInterface<std::tuple<Play, Device>> {
 protected:
  ~Levels() override { Canvas::SetWindow({1080, 1920}); }
};
}  // namespace

TEST_P(Levels, AreWonByTheirHints) {
  const auto& [play, device] = GetParam();
  Canvas::SetWindow(device.window);
  Film::Begin(device.window);
  for (int position = 1; position <= 3; ++position) Store::SetInt(Join("GuideAction", position), 0);  // seen
  Scenes::Open("Scene/Start");
  TableMgr::Instance().Init();
  GameMgr& game = *Hub().m_GameMgr;
  game.Init();
  game.m_ActionMgr->InitAction(play.level);
  game.SetGameState(GameState::Ready);
  UIManager& screens = *Hub().m_UIMgr;
  screens.Show(ViewName::GamePlay, std::make_shared<GameView>());
  Loop::Frame(device.frame);

  LevelPlayer player(device.frame);
  if (play.script) play.script(player);
  ASSERT_EQ(player.Win(play.seconds), "");
  const auto isOver = [&] {
    return std::ranges::any_of(endScreens, [&](ViewName each) { return bool(screens.GetView(each)); });
  };
  for (float waited = 0; waited < 15 && !isOver(); waited += device.frame) Loop::Frame(device.frame);
  EXPECT_TRUE(isOver());
}

INSTANTIATE_TEST_SUITE_P(, Levels, testing::Combine(testing::ValuesIn(plays), testing::ValuesIn(devices)),
                         NameOfPlay);
