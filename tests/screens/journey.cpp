#include <SDL.h>
#include <sanitizer/allocator_interface.h>

#include "engine/system/window.h"
#include "meta/hell/hell_view.h"
#include "meta/tasks/task_mgr.h"
#include "tests/screens/game_player.h"

namespace {
using namespace Running;
using enum ViewName;
using testing::IsEmpty;

TableMgr& Sheets() { return TableMgr::Instance(); }

/// The numbers of those rows of a sheet for which something does not hold.
std::vector<int> Lacking(const auto& rows, const std::function<bool(int)>& holds) {
  std::vector<int> lacking;
  for (const auto& row : rows)
    if (!holds(row->ID)) lacking.push_back(row->ID);
  return lacking;
}

/// What a player would miss at once after a start.
auto Belongings() {
  GameDataMgr& owned = Owned();
  return std::tuple(
      float{owned.m_Coin}, int{owned.KeyNum}, int{owned.m_SkeletonNum}, int{owned.m_CurSkinID},
      int{owned.CurActionId}, Game().m_ActionMgr->MaxLevel,
      Lacking(Sheets().GetSkinList(), [&](int id) { return owned.SkinIsUnlocked(id); }),
      Lacking(Sheets().GetPuzzlePartList(), [&](int id) { return owned.isPuzzlePartGet(id); }),
      Lacking(Sheets().GetHellSortList(), [&](int id) { return owned.HellFloorIsUnlocked(id); }));
}

/// Pictures included: without a graphics card they lie on the heap, too.
double Megabytes() { return static_cast<double>(__sanitizer_get_current_allocated_bytes()) / 1e6; }

/// One player's two weeks with the game, in a window as a desktop gives it.
///
/// With PICTURES=folder every screen on the way is drawn to a file there.
class Journey : public Stage {
 protected:
  Journey() {
    OpenWindow();
    player.watchesAdverts = true;
    player.onNewSight = [this] { Draw(); };
    LearnSecrets();
  }
  ~Journey() override {
    if (HasFailure()) std::cout << player.Whereabouts() << '\n';
    Loop::Reset();
    Window::Close();
  }

  /// What no hint tells: where pieces hide, and the feats that tasks ask for.
  void LearnSecrets() {
    const auto tap = [this](std::vector<const char*> things) {
      return [this, things] {
        for (const char* thing : things) player.Tap(thing);
      };
    };
    const auto swipe = [this](const char* thing, Way way) { return [=, this] { player.Swipe(thing, way); }; };
    const auto shootNineHits = [this] {
      for (int shot = 0; shot < 120 && Hub().m_TaskDataMgr->m_GiftNum == 0; ++shot) {
        player.Tap("gun");
        player.Wait(0.55f);
      }
    };
    player.detours = {{7, swipe("denDoor", Way::Left)},
                      {13, tap({"dino", "skeletonProp"})},
                      {14, tap({"jack"})},
                      {19, swipe("drum", Way::Up)},
                      {23, tap({"window3_3", "window3_2"})},
                      {27, tap({"board"})},
                      {30, tap({"bowl"})},
                      {38, swipe("rubbish", Way::Right)},
                      {41, shootNineHits},
                      {77, swipe("curtain1", Way::Up)},
                      {98, swipe("wormRight", Way::Up)}};
  }

  // -- What the player does

  void Restart() {
    const auto before = Belongings();
    player.Launch();
    EXPECT_TRUE(Screens().IsShown(Main));
    EXPECT_EQ(Belongings(), before);
  }

  /// Whether an errand brings coins or hint points.
  bool Pays(const std::function<void()>& errand) {
    const float coins = Owned().m_Coin;
    const int hintPoints = Owned().KeyNum;
    errand();
    return Owned().m_Coin > coins || Owned().KeyNum > hintPoints;
  }

  void MakeTheMorningRound() {
    const int spins = Owned().m_RotarytableTimes;
    player.SignIn();
    EXPECT_TRUE(Pays([&] { player.SpinWheel(); }));
    EXPECT_EQ(Owned().m_RotarytableTimes, spins + 3);
    EXPECT_TRUE(Pays([&] { player.VisitHell(); }));
    player.ClaimTasks();
    player.FillAlbum();
  }

  /// Up to the one that takes an advert. Each is the first of the level.
  void SpendAllOnHints() {
    player.SettleIn();
    for (int hints = 0; !player.seen.contains(Notice); ++hints) {
      ASSERT_LT(hints, 100) << "the hint points do not run out";
      player.BuyHint();
      player.FollowHint();
      player.Push(GamePlay, "btn_Restart");
    }
  }

  /// Those that are offered by now.
  void WinChallenges() {
    for (const auto& challenge : Sheets().GetSpeialActionList()) {
      if (!Owned().IsActionComplate(challenge->preActionLevel) || Owned().IsActionComplate(challenge->ID))
        continue;
      player.Choose(challenge->ID);
      player.WinLevel();
      EXPECT_EQ(ShownScreens(), std::vector{SelectAction});
    }
  }

  // -- Pictures and memory

  static void OpenWindow() { Window::OpenOffscreen({270, 480}); }  // drawn twice as fine

  /// Unless somebody wants to see it, into one pixel: that loads the same pictures in far less time.
  void Draw() {
    if (const char* to = std::getenv("PICTURES")) {
      Window::Show();
      Window::Save(Join(to, "/", 1000 + pictures++, " at ", int{Owned().m_ActionLevel}, NamesOfShownScreens(),
                        ".png"));
    } else {
      constexpr SDL_Rect pixel{0, 0, 1, 1};
      SDL_RenderSetViewport(Window::Renderer(), &pixel);
      Canvas::Draw();
      SDL_RenderFlush(Window::Renderer());
    }
    mostMegabytes = std::max(mostMegabytes, Megabytes());
  }

  /// Always before the first level, so that the same things show, and without the pictures that are only
  /// kept while there is room. Those count for `mostMegabytes`.
  double MegabytesInUse() {
    player.Choose(1);
    player.Wait(5);
    player.diary = {};
    Window::Close();
    DropUnusedSprites();
    OpenWindow();
    Draw();
    const double inUse = Megabytes();
    player.GoHome();
    return inUse;
  }

  GamePlayer player;
  int pictures = 0;
  double mostMegabytes = 0;
};
}  // namespace

TEST_F(Journey, FromTheFirstLaunchToTheEnd) {
  // The first evening: the Reaper's lessons, too many hints, a level that is skipped, and Hell's door.
  player.Launch();
  const int last = static_cast<int>(Sheets().GetActionSortList().size());
  player.TakeLessons();
  player.PlayUpTo(3);
  SpendAllOnHints();
  player.PlayUpTo(5);
  EXPECT_TRUE(Owned().HellFloorIsUnlocked(1));
  player.SkipLevel();
  EXPECT_TRUE(Owned().IsActionComplate(6) && !Owned().isActionSucess(6));
  player.GoHome();
  player.Push(Main, "btn_Setting");
  player.Leave(Setting, "btn_Close");

  // The next day the calendar opens by itself. The rope of position 10 is cut too early, and in the midst of
  // the second try the battery gives out.
  player.Sleep();
  Restart();
  EXPECT_TRUE(Screens().IsShown(SignInReward));
  MakeTheMorningRound();
  EXPECT_TRUE(Pays([&] { player.Shop(); }));
  player.PlayUpTo(9);
  player.SettleIn();
  player.Cut("rope");
  player.Loses();
  player.Retry();
  player.FollowHint();
  Restart();
  player.PlayUpTo(12);

  // A day without the game, and then back to the level that was skipped.
  player.Sleep();
  player.Sleep();
  Restart();
  MakeTheMorningRound();
  player.Choose(6);
  player.WinLevel();
  player.PlayUpTo(16);

  player.Sleep();
  Restart();
  MakeTheMorningRound();
  player.PlayUpTo(20);
  EXPECT_EQ(player.howToPages, 4);
  WinChallenges();
  const double early = MegabytesInUse();

  // From here on ten levels a day, and the game is never closed: a start would free what it has lost.
  for (int goal = 30; !Owned().IsActionComplate(last); goal += 10) {
    player.Sleep();
    MakeTheMorningRound();
    WinChallenges();
    player.PlayUpTo(std::min(goal, last));
  }
  EXPECT_EQ(ShownScreens(), std::vector{SelectAction});
  const double late = MegabytesInUse();
  EXPECT_NEAR(late, early, early / 10);

  // The day after the last level "Play" leads to the list. There is time for all that was left.
  player.Sleep();
  Restart();
  player.Push(Main, "btn_Begin");
  EXPECT_TRUE(Screens().IsShown(SelectAction));
  WinChallenges();
  for (int day = 1; day <= 7; ++day) EXPECT_EQ(Owned().CheckDaySigned(day), day != 2) << "day " << day;
  player.SignIn(true);
  EXPECT_TRUE(Owned().CheckDaySigned(2));
  MakeTheMorningRound();
  const auto& floors = Sheets().GetHellSortList();
  ASSERT_THAT(Lacking(floors, [](int id) { return Owned().HellFloorIsUnlocked(id); }), IsEmpty());
  for (const auto& floor : {floors.front(), floors.back()}) {
    player.FurnishFloor(floor->ID);
    EXPECT_TRUE(Screens().GetView<HellView>(Hell)->hellFloorDataDic.at(floor->ID).IsAllUnlockedAndLevelMax());
  }
  player.ClaimTasks();
  const std::set<int> skins = player.TryOnSkins(), endings = player.TryOnDeathAnimations();

  // Nothing is left to win, and all of it is kept.
  Restart();
  for (const char* dot : {"Red", "puzzleRed"})
    EXPECT_FALSE(Screens().GetView(Main)->m_UI->Find(dot)->IsShown()) << dot;
  const auto isWon = [](int id) { return Owned().isActionSucess(id) && Owned().IsActionComplate(id); };
  EXPECT_THAT(Lacking(Sheets().GetActionSortList(), isWon), IsEmpty());
  EXPECT_THAT(Lacking(Sheets().GetSpeialActionList(), isWon), IsEmpty());
  EXPECT_THAT(Lacking(Sheets().GetSkinList(), [&](int id) { return skins.contains(id); }), IsEmpty());
  EXPECT_THAT(Lacking(Sheets().GetDeathActionList(), [&](int id) { return endings.contains(id); }),
              IsEmpty());
  EXPECT_THAT(Lacking(Sheets().GetTaskList(), [](int id) { return Hub().m_TaskDataMgr->IsTaskFinish(id); }),
              IsEmpty());
  EXPECT_THAT(Lacking(Sheets().GetPuzzlePartList(), [](int id) { return Owned().isPuzzlePartGet(id); }),
              IsEmpty());
  for (const auto& picture : Sheets().GetPuzzleList())
    EXPECT_TRUE(Owned().IsPuzzleRewardGeted(picture->Id)) << picture->title;
  EXPECT_GT(player.chests, last) << "the levels have hardly any bones";
  EXPECT_EQ(player.chests + Owned().m_SkeletonNum, Hub().m_TaskDataMgr->m_GetSkeletonNum) << "one for a bone";

  using namespace Adsit;
  EXPECT_THAT(player.advertSites,
              testing::UnorderedElementsAre(MoreBrain, MoreReward, DoubleReward, ChallengeAction,
                                            UnlockAction, GetSkin, RotarytableSpin, MoreBone, Hellprop,
                                            Adsit::HellCoin, UnlockHell, UnlockPhoto, SignIn, BuyBrain));
  EXPECT_THAT(player.seen, testing::UnorderedElementsAreArray(ReachableScreens()));
  EXPECT_LT(mostMegabytes, 200);
  std::cout << "MB in use after position 20: " << early << ", after the last: " << late
            << "; at most: " << mostMegabytes << '\n';
}
