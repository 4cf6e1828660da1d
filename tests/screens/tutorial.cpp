#include "engine/animation/skeleton.h"
#include "engine/scene/scenes.h"
#include "levelkit/help_item.h"
#include "levelkit/people.h"
#include "screens/ui_manager.h"
#include "tests/finger.h"
#include "tests/levels/level_player.h"
#include "tests/levels/running_level.h"
#include "tests/stage.h"

namespace {
using namespace Running;

/// A newcomer in the game's own first levels, who does what the Reaper says.
class Tutorial : public Stage {
 protected:
  bool IsOpen(ViewName screen) { return Hub().m_UIMgr->IsShown(screen); }
  Ref<Node> On(ViewName screen, const char* name) { return Hub().m_UIMgr->GetView(screen)->m_UI->Find(name); }

  bool WaitFor(ViewName screen) {
    for (int seconds = 0; seconds < 20 && !IsOpen(screen); ++seconds) Pass(1);
    Pass(2);
    return IsOpen(screen);
  }
  void Tap(ViewName screen, const char* name) {
    finger.Tap(Canvas::WorldToScreen(On(screen, name)->Position()));
    Pass(2.5f);
  }

  /// The page of the targets shows the very people of the level.
  void MeetTheVictims() {
    std::multiset<std::string> onPage, inLevel;
    for (const Ref<Skeleton>& figure : On(ViewName::Guide, "levelRoot")->GetAllBelow<Skeleton>(false))
      onPage.insert(figure->RigPath());
    for (const Ref<People>& person : Level().listPeople) inLevel.insert(person->peopleSpine->RigPath());
    EXPECT_EQ(onPage, inLevel);
    Tap(ViewName::Guide, "btn_GotIt");
  }

  void GoOnToTheNextLevel() {
    ASSERT_TRUE(WaitFor(ViewName::Win));
    Tap(ViewName::Win, "Btn_Get21");
    Pass(2);
    Tap(ViewName::Win, "Btn_Get1");
    Tap(ViewName::Win, "Btn_Skip");
    ASSERT_TRUE(WaitFor(ViewName::Guide));
  }

  void FollowHint() {
    ASSERT_TRUE(Hints().isHelping);
    for (const Stroke& stroke : Hints().m_HelpItem->Gesture())
      finger.Drag(Canvas::WorldToScreen(stroke.At(0)), Canvas::WorldToScreen(stroke.At(1)), stroke.seconds);
    Pass(2.5f);
  }

  void TakeAllLessons() {
    using enum ViewName;
    Scenes::Open("Scene/First");
    for (const Ref<Node> loading = root.Find("Loading"); loading && LogBook::Errors().empty();) Pass(0.1f);
    ASSERT_TRUE(WaitFor(Guide));
    Tap(Guide, "Btn_NextGuide");
    MeetTheVictims();
    FollowHint();  // ends the lesson
    FollowHint();
    ASSERT_NO_FATAL_FAILURE(GoOnToTheNextLevel());

    MeetTheVictims();
    FollowHint();
    FollowHint();
    ASSERT_NO_FATAL_FAILURE(GoOnToTheNextLevel());

    MeetTheVictims();
    Tap(Guide, "Finger");
    FollowHint();
    Tap(Guide, "Btn_NextGuide");
  }

  /// Takes what costs no advert on the screens between two levels, the topmost first.
  void PressOnTo(int position) {
    using enum ViewName;
    constexpr std::pair<ViewName, const char*> ways[] = {
        {HellGuideUI, "btn_Hell"}, {HellGuideUI, "btn_Unlock"}, {HellGuideUI, "btn_Reward"},
        {HellGuideUI, "btn_Back"}, {ActionGot, "Btn_LoseIt"},   {SkinReward, "Btn_Skip"},
        {Win, "Btn_Get11"},        {Win, "Btn_RealGetReward"},  {Win, "Btn_Skip"}};
    for (int round = 0; Hub().m_GameDataMgr->m_ActionLevel != position; ++round) {
      ASSERT_LT(round, 10) << "no way on to position " << position;
      Pass(1);
      for (const auto& [screen, button] : ways)
        if (IsOpen(screen) && On(screen, button)->IsShown()) Tap(screen, button);
    }
  }

  Finger finger;
};
}  // namespace

TEST_F(Tutorial, LeadsANewcomerThroughThreeLevels) {
  ASSERT_NO_FATAL_FAILURE(TakeAllLessons());
  EXPECT_FALSE(IsOpen(ViewName::Guide) || Game().IsGuide);
  EXPECT_TRUE(Hints().Help());
}

TEST_F(Tutorial, ANewcomerPlaysOnToTheTwentiethLevelAndIsShownEachGesture) {
  ASSERT_NO_FATAL_FAILURE(TakeAllLessons());
  LevelPlayer player(1 / 30.0f);
  player.WinsByHints();
  int pages = 0;
  for (int position = 4; position <= 20; ++position) {
    ASSERT_NO_FATAL_FAILURE(PressOnTo(position));
    if (IsOpen(ViewName::HelpGuide)) {
      ++pages;
      Tap(ViewName::HelpGuide, "Button");
    }
    ASSERT_NO_THROW(player.WinsByHints()) << "level " << Number() << ": " << player.Situation();
  }
  EXPECT_EQ(pages, 5);
}
