/*
 * Plays level 7, where coloured keys pressed in order free a key, the key uncovers a wheel and
 * turning the wheel lifts a gate. The helper goes as far as the keyhole, after which the cases
 * turn the wheel fully, too little or the wrong way. The others check the side gags and a counter
 * kept outside the level.
 */
#include "core/singleton.h"
#include "core/task_data_mgr.h"
#include "tests/levels/play.h"

namespace {
void UncoverTheWheel(LevelPlayer& player) {
  // The four colours must come in this order before the key, which cannot be touched after green
  // is pressed ahead of blue.
  for (const char* thing : {"leftHalf", "rightHalf", "red", "yellow", "blue", "green", "key"})
    player.Tap(thing);
  player.Use(7001, "keyhole");
}
}  // namespace

PLAY(7, LostWhileTheCoupleIsDry) {
  UncoverTheWheel(player);
  player.Circle("rudder", -717);  // a hair before the end of its two turns is enough
  player.Loses();
  EXPECT(player.Kills() == 5);
}

PLAY(7, LostWhileSheChanges) {
  UncoverTheWheel(player);
  // Two turns are 720 degrees, so 740 opens the gate with some to spare; the tap on the cabin then
  // comes too late.
  player.Circle("rudder", -740);
  player.Tap("cabin3");
  player.Loses();
  EXPECT(!player.IsDead("she") && !player.IsDead("he"));
}

PLAY(7, AWrongOrderCanBeTriedAgain) {
  for (const char* thing : {"leftHalf", "rightHalf", "red", "yellow", "green", "blue"}) player.Tap(thing);
  player.Wait(2);
  EXPECT(!player.IsDone("Red") && !player.CanTouch("key"));
  // Red is pressed twice on purpose, since a repeated first key must not spoil the order.
  for (const char* key : {"red", "red", "yellow", "blue", "green"}) player.Tap(key);
  EXPECT(player.IsDone("Red"));
  player.WinsByHints();
}

PLAY(7, AGateThatIsLetGoFallsBack) {
  player.FollowHintsThrough("UseKey");
  const Vec2 shut = player.PlaceOf("gate");
  player.Circle("rudder", 200);
  EXPECT(player.PlaceOf("gate") == shut);
  // Positive angles leave the gate shut. These 600 degrees the other way lift it by over 200 units
  // but fall short of 720, so it must sink back once let go.
  player.Circle("rudder", -600);
  EXPECT(player.PlaceOf("gate").y > shut.y + 200);
  player.Wait(1.5f);
  EXPECT(player.PlaceOf("gate").y < shut.y + 1);
  player.WinsByHints();
}

PLAY(7, TheOctopusTheBirdAndTheBones) {
  player.Swipe("denDoor", Way::Left);
  EXPECT(Hub().m_TaskDataMgr->m_OctopusCatcherNum == 1);
  player.Tap("hatch");
  EXPECT(player.ClipOf("hatch") == "trig");
  player.Tap("cabin2");
  player.Tap("cabin1");
  WAIT_UNTIL(player.CanTouch("bone2"));
  // A tap on the open cabin shuts it over the bone again, which is why it is tapped once more
  // before the bone is taken.
  player.Tap({"cabin1", {0, 220}});
  EXPECT(!player.CanTouch("bone2"));
  for (const char* perch : {"lowPerch", "highPerch"}) {
    player.Tap("bird");
    player.WaitUntilAt("bird", perch);
    player.Wait(0.3f);
  }
  EXPECT(player.ClipOf("octopus") == "swimming");
  for (const char* thing : {"cabin1", "bone2", "bone"}) player.Tap(thing);
  WAIT_UNTIL(!player.Shows("bone") && !player.Shows("bone2"));
  player.WinsByHints();
}

PLAY(7, Twin, "Action/Action7") {
  player.Tap({"hatch", {100, 0}});
  EXPECT(!player.IsDone("Door_UL"));
  player.WinsByHints();
}
