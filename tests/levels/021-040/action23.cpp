/*
 * Plays level 23, where paint is spilled on a neighbour, a post is sawn through and an open safe
 * draws people with money. One helper saws and the other spills, and the cases turn on which comes
 * first and how long after the saw the safe is tapped. The rest check refused tools, a task
 * counter and a hidden bone.
 */
#include "core/singleton.h"
#include "core/task_data_mgr.h"
#include "tests/levels/play.h"

namespace {
void SawThePost(LevelPlayer& player) {
  player.Tap("window2_1");
  player.Tap("saw");
  player.Use(23001, "notch");
}
void SpillThePaint(LevelPlayer& player) {
  player.Tap("pail");
  // The saw follows in the callers, so the neighbour must have reached his place by then.
  player.WaitUntilAt("neighbour", "underBucket");
}
}  // namespace

PLAY(23, LostWhenThePaintComesAfterTheSaw) {
  player.FollowHintsThrough("SafeBox");
  SawThePost(player);
  player.Tap("pail");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 4 && !player.Shows("neighbour"));
}

PLAY(23, MoneyDoesNotCallBackThoseWhoFlee) {
  player.FollowHintsThrough("UseCrowBar");
  SpillThePaint(player);
  SawThePost(player);
  WAIT_UNTIL(player.ClipOf("banker") == "run2");
  // The banker is already running, so the safe must fail; in the next case the tap 1.5 seconds
  // after the saw still wins.
  player.Tap("safe");
  player.Loses();
}

PLAY(23, WhoComesLateForTheMoneyRunsIntoTheWreck) {
  player.FollowHintsThrough("UseCrowBar");
  SpillThePaint(player);
  SawThePost(player);
  player.Wait(1.5f);
  player.Tap("safe");
  player.Wins();
}

PLAY(23, OnlyTheCrowbarAtTheOpenWindowOpensTheSafe) {
  player.FollowHintsThrough("GetCrowbar");
  player.Use(23003, {"safe", {0, 60}});
  player.Tap("window1_1");
  player.Tap("key");
  player.Tap("window2_4");
  player.Use(23002, "safe");
  player.Tap("safe");
  // The crowbar came before the window was open and the key is the wrong tool, so both stay in
  // hand.
  EXPECT(player.Has(23002) && player.Has(23003) && player.ClipOf("safe") == "open_s" &&
         !player.IsDone("SafeBox"));
  player.WinsByHints();
}

PLAY(23, TheTaskNeedsBothOfTheOddCouple) {
  player.Tap("window3_3", 2);
  // The same window tapped twice does not make a pair; the count moves when its neighbour is
  // tapped too.
  EXPECT(Hub().m_TaskDataMgr->m_LiAng == 0);
  player.Tap("window3_2");
  EXPECT(Hub().m_TaskDataMgr->m_LiAng == 1);
}

PLAY(23, TheCatSitsOnTheBone) {
  for (const char* window : {"1_3", "2_3", "3_1", "4_3", "4_4", "3_2", "3_3"})
    player.Tap(std::string("window") + window);
  player.Tap("flower");
  player.Tap("cat");
  player.Tap("bone");
  WAIT_UNTIL(!player.Shows("bone"));
}
