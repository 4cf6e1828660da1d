/*
 * Plays level 33 with the wiring done by hand, so that the second turn of switch3 can be held back
 * or given. That turn leads to the hair fire, and the spray then decides between win and loss.
 */
#include "tests/levels/play.h"

namespace {
/// All but the second turn of the third switch.
void Wire(LevelPlayer& player) {
  for (const char* thing : {"switch1", "switch2", "switch3", "Towel_Event"}) player.Tap(thing);
  player.Use(33002, "basin");
  player.Use(33003, "rail");
}
}  // namespace

PLAY(33, LostWithoutTheSpray) {
  Wire(player);
  player.Tap("switch3");
  player.WaitFor("hairFire");
  player.LosesBeyondHelp();
  EXPECT(player.Kills() == 0);
}

PLAY(33, TheMainsAreHarmlessAndALateSprayCounts) {
  Wire(player);
  player.Tap("spray");
  // The long wait shows that no fire starts while switch3 has had only one turn.
  player.Wait(18);
  EXPECT(!player.Shows("hairFire") && !player.IsDone("ClickSwitch3"));
  player.Tap("switch3");
  player.WaitFor("hairFire");
  player.Use(33001, "sprayPlace");
  player.Wins();
}

PLAY(33, ADryTowelComesBackFromTheRail) {
  for (const char* thing : {"photo1", "photo2", "photo3", "cloth", "bone", "Towel_Event"}) player.Tap(thing);
  player.Use(33002, "rail");
  player.Wait(1);
  // The towel must have left the hand and be back above 500, so that the hints can ask for it
  // again.
  EXPECT(player.PlaceOf("Towel_Event").y > 500 && !player.Has(33002) && !player.IsDone("UseTowel"));
  player.WinsByHints();
}

PLAY(33, AHintOutlastsATurningSwitch) {
  player.Tap("switch3", 2);
  player.AskForHint();
  // The hint is asked for while the switch still turns and must be the same once it has stopped.
  player.Wait(2);
  EXPECT(player.Hinted() == "ClickHairItem");
}

PLAY(33, ADryTowelOnTheRailIsAskedForAgain) {
  player.FollowHintsThrough("ClickTowel");
  player.AskForHint();
  player.Use(33002, "rail");
  player.Wait(0.5f);
  EXPECT(player.Hinted() == "ClickTowel");
  player.WinsByHints();
}
