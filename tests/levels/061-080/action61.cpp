/*
 * Plays level 61 by working the crane from short strings of orders and checking who is struck by
 * what it drops. The hints first free the rail where a run needs the whole track, and the strings
 * then set the load, the place and the moment of the drop.
 */
#include "tests/levels/play.h"

namespace {
/// Works the desk: '<' and '>' move the crane, 'o' switches the magnet.
void Crane(LevelPlayer& player, std::string_view orders) {
  for (const char order : orders) {
    if (order == 'o')
      player.Tap("swichMagnet");
    else
      player.Swipe("swichMagnetMove", order == '<' ? Way::Left : Way::Right);
    // The pause lets one order finish before the next, so that a drop falls where the string says.
    player.Wait(0.7f);
  }
}
}  // namespace

PLAY(61, LostByTheAnvilOnTheLoner) {
  Crane(player, "<o>>");  // the bent rail stops the second move
  player.Tap("swichMagnet");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 1 && player.IsDead("farmer"));
}

PLAY(61, LostByTheGearOnTheGroup) {
  player.FollowHintsThrough("UseHummer");
  Crane(player, "<<o>>>o");
  player.Loses();
  EXPECT(player.Kills() == 1 && player.IsDead("worker"));
}

PLAY(61, LostByScrapOnTheBoss) {
  player.FollowHintsThrough("UseHummer");
  // Three loads: two are carried and dropped, and the third stays on the magnet until the wait is
  // over and the last 'o' lets it go.
  Crane(player, "<<o>>o<o>>o<<o>>");
  player.Wait(3);
  Crane(player, "o");
  player.Loses();
  EXPECT(player.Kills() == 3);
}

PLAY(61, AMagnetSwitchedOffOnTheWayDropsAtTheEnd) {
  Crane(player, "<o");
  // Sent without Crane and its pause, so the magnet goes off while the crane is still moving.
  player.Swipe("swichMagnetMove", Way::Right);
  player.Tap("swichMagnet");
  player.Loses();
}

PLAY(61, HintsDigOutABuriedGear) {
  // Takes a load one place left and drops it two places left, then does the same again, piling
  // both on the gear.
  Crane(player, "<o<o>o<o");
  player.WinsByHints();
}

PLAY(61, TheBossDiesWhenHeIsLiftedIntoTheSparks) {
  player.FollowHintsThrough("UseHummer");
  while (player.Kills() < 3) player.FollowHint();
  while (!player.IsDone("SwichEleRight")) player.FollowHint();
  // The place is awaited rather than timed, since the boss walks there by himself.
  WAIT_UNTIL(player.PlaceOf("boss").y < -370 && player.PlaceOf("boss").x < 172);
  player.Wait(0.5f);
  Crane(player, "o<<<o");  // he is put down at the left end
  player.Swipe("swichEleLeft", Way::Up);
  player.Wait(2);
  player.Tap("swichMagnet");
  player.Wins();
}

PLAY(61, TheAnvilDoesNotFallThroughTheBoss) {
  player.FollowHintsThrough("UseHummer");
  while (player.Kills() < 3) player.FollowHint();
  player.Tap("swichMagnet");
  // The load must be let go only when he stands in its way.
  WAIT_UNTIL(player.PlaceOf("boss").y < -370 && player.PlaceOf("boss").x < 230);
  player.Tap("swichMagnet");
  player.Loses();
}

PLAY(61, TheKeyFitsAnywhereOnTheDoor) {
  player.FollowHintsThrough("GetKey");
  player.Use(61001, {-450, 400});
  EXPECT(player.IsDone("UseKey"));
}
