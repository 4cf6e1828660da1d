/*
 * Plays level 38, where the laser needs the mirror and the pump has to have run before the blast.
 * The cases swap that order and check what can still be touched or hinted.
 */
#include "tests/levels/play.h"
#include "tests/levels/running_level.h"

constexpr int mirror = 38001;

PLAY(38, LostWithAFullTank) {
  player.Tap("mirror");
  player.Use(mirror, "mirrorPlace");
  player.Tap("laserSwitch");
  player.Loses();
  EXPECT(player.Kills() == 0);
}

PLAY(38, TheLaserMayComeBeforeTheMirror) {
  player.Tap("laserSwitch");
  // A shot without the mirror only raises the warning, and the level can still be won.
  player.Wait(4);
  EXPECT(player.Shows("warning"));
  player.FollowHintsThrough("UseMirror");
  player.Wins();
}

PLAY(38, ThePumpComesTooLateAfterTheOnlyBlast) {
  player.FollowHintsThrough("UsePumperSwich");
  player.Tap("mirror");
  player.Use(mirror, "mirrorPlace");
  player.Tap("laserSwitch");
  player.Wait(1);
  // The hints end with the first shot at the mirror, although the loss comes only with the later
  // ones.
  EXPECT(!Running::Hints().Help());
  player.Tap("laserSwitch");
  player.Wait(1.5f);
  EXPECT(player.Shows("smoke"));
  EXPECT(!player.CanTouch("pumpSwitch"));
  player.Tap("laserSwitch");
  player.LosesBeyondHelp();
}

PLAY(38, SockAndRubbishGiveUpWhatTheyHide) {
  for (const char* thing : {"pic1", "pic2", "pic3", "sock"}) player.Tap(thing);
  player.Swipe("rubbish", Way::Right);
  player.Wait(1);
  EXPECT(player.CanTouch("bone") && player.CanTouch("piece"));
}

PLAY(38, ATapOnTheLaserItselfFiresIt) {
  player.Tap("laser");
  EXPECT(player.Shows("beam"));
}
