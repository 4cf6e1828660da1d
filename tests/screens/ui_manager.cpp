/*
 * Checks how the UI manager opens, hides, moves and closes screens. Each TestView writes its
 * callbacks into one list owned by the fixture, so a test reads both what was called and in which
 * order. Nodes are held across closing to see when they are really destroyed, which takes a frame
 * or the length of a slide.
 */
#include "tests/screens/screen_stage.h"

namespace {
using testing::ElementsAre;

// The defaults stand for a screen that comes and goes without moving and is destroyed when closed;
// a test sets just what it needs to differ.
struct Ways {
  ShowType in = ShowType::None;
  OutType out = OutType::None;
  ViewState state = ViewState::None;
};

/// A screen that tells what happens to it.
class TestView : public ViewBase {
 public:
  explicit TestView(std::vector<std::string>& told, Ways ways = {}) : told(told), ways(ways) {}

  ShowType OnShowType() const override { return ways.in; }
  OutType OnOutType() const override { return ways.out; }
  ViewState GetViewState() const override { return ways.state; }
  void OnRegister() override { told.push_back("register"); }
  void Init() override {
    told.push_back("init");
    Create("UI/TestUI");
  }
  void BackToMe() override { told.push_back("back"); }
  void OnUnRegister() override { told.push_back("unregister"); }

  // Touches a member after closing its own view, so it works only if the manager or the caller
  // keeps the view alive until the handler returns.
  void CloseAndGoOn() {
    Singleton::Instance().m_UIMgr->CloseView(ViewName::Pause);
    told.push_back("went on");
  }

 private:
  std::vector<std::string>& told;
  Ways ways;
};

class UIManagerTest : public ScreenStage {
 protected:
  UIManagerTest() { Give("UI/TestUI", "{}"); }
  Ref<Node> Open(ViewName name, Ways ways = {}) {
    screens.Show(name, std::make_shared<TestView>(told, ways));
    return screens.GetView(name)->m_UI;
  }
  // Empties the list as it reads it, so each expectation sees only what came since the last call.
  std::vector<std::string> Told() { return std::exchange(told, {}); }

  std::vector<std::string> told;
};
}  // namespace

TEST_F(UIManagerTest, OneScreenANameAndTheLatestInFront) {
  const Ref<Node> first = Open(ViewName::Main);
  EXPECT_THAT(Told(), ElementsAre("register", "init"));
  Open(ViewName::Setting);
  Told();
  // The name is already open, so the old node comes to the front and the second TestView is never
  // initialised: there is "back" but no "init".
  EXPECT_EQ(Open(ViewName::Main), first);
  EXPECT_THAT(Told(), ElementsAre("back", "register"));
  EXPECT_EQ(first->Index(), screens.m_Normal->ChildCount() - 1);

  screens.CloseView(ViewName::Main);
  // Closing a name that is no longer open does nothing, hence the single "unregister" below.
  screens.CloseView(ViewName::Main);
  EXPECT_THAT(Told(), ElementsAre("unregister"));
  EXPECT_FALSE(screens.GetView(ViewName::Main));
  Loop::Frame(0.01f);
  EXPECT_FALSE(first);
  EXPECT_TRUE(screens.GetView(ViewName::Setting));
}

TEST_F(UIManagerTest, HiddenScreensAreKept) {
  // Catch prepares a screen without showing it: Init runs, while OnRegister waits for the first
  // Show.
  screens.Catch(ViewName::Hell, std::make_shared<TestView>(told, Ways{.state = ViewState::OnlyHide}));
  EXPECT_THAT(Told(), ElementsAre("init"));
  const Ref<Node> hell = screens.GetView(ViewName::Hell)->m_UI;
  EXPECT_FALSE(hell->IsShown());
  EXPECT_EQ(Open(ViewName::Hell), hell);
  EXPECT_TRUE(hell->IsShown());
  EXPECT_THAT(Told(), ElementsAre("back", "register"));
  screens.CloseView(ViewName::Hell);
  Loop::Frame(0.01f);
  EXPECT_FALSE(hell->IsShown());
  EXPECT_EQ(screens.GetView(ViewName::Hell)->m_UI, hell);
}

TEST_F(UIManagerTest, ScreensSlideInAndOut) {
  const Ref<Node> screen = Open(ViewName::Store, {ShowType::Up, OutType::Right});
  EXPECT_GT(screen->LocalPosition().x, 5000);  // outside until it moves
  Loop::Frame(0.01f);
  // One frame in, the screen has come 0.05 * 2700 = 135 down from 2600, to about 2465.
  EXPECT_NEAR(screen->LocalPosition().y, 2600 - 0.05f * 2700, 1);
  Pass(0.18f);
  EXPECT_LT(screen->LocalPosition().y, 200);
  Pass(0.2f);
  EXPECT_EQ(screen->LocalPosition(), Vec3());

  screens.CloseView(ViewName::Store);
  // Closing frees the name at once, though the old node is still sliding out. Both exist for a
  // while, and the old one must be gone after 0.25 seconds.
  EXPECT_NE(Open(ViewName::Store), screen);  // a new one, while the old one leaves
  Pass(0.1f);
  EXPECT_NEAR(screen->LocalPosition().x, 750, 30);
  Pass(0.15f);
  EXPECT_FALSE(screen);
}

TEST_F(UIManagerTest, AHandlerGoesOnAfterClosingItsScreen) {
  Open(ViewName::Pause);
  const Ref<TestView> view = screens.GetView<TestView>(ViewName::Pause);
  Told();
  Callback<>(view.Get(), &TestView::CloseAndGoOn)();
  EXPECT_THAT(Told(), ElementsAre("unregister", "went on"));
  Loop::Frame(0.01f);
  EXPECT_FALSE(view);
}
