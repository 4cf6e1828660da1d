/*
 * Plays level 100, in which a rope is laid from a ring to an anchor and an explorer slides along
 * it. Wind lays the rope through a list of places; FallsAt taps the board and waits for the hazard
 * that a wrong route leads to. The route and the time of the lower cut decide the ending. Cases
 * that wind the rope after UseSaw wait for post3 first.
 */
#include "tests/levels/play.h"

namespace {
/// Leads the ring along some places to the anchor.
void Wind(LevelPlayer& player, std::initializer_list<Vec2> way) {
  // The ring stays held from here to the anchor, so an empty list lays the rope straight.
  player.Down("ring");
  for (const Vec2 place : way) player.MoveTo(place);
  player.MoveTo(player.PlaceOf("anchor"));
  player.Up();
}

void FallsAt(LevelPlayer& player, const std::string& hazard, const std::string& clip) {
  player.Tap("board");
  WAIT_UNTIL(player.ClipOf(hazard) == clip);
  player.Loses();
  EXPECT(player.IsDead("explorer"));
}
}  // namespace

PLAY(100, LostToTheMonkey) {
  Wind(player, {});
  FallsAt(player, "monkey", "attack");
}

PLAY(100, LostToTheSnake) {
  player.FollowHintsThrough("UseSaw");
  player.WaitFor("post3");
  Wind(player, {{340, 550}, {430, 480}, {430, 330}});
  FallsAt(player, "snake", "attack");
}

PLAY(100, LostAtTheTrunk) {
  Wind(player, {{200, 200}, {420, -20}, {200, -250}});  // in a wide bend, which the rope cuts
  player.Tap("board");
  WAIT_UNTIL(player.ClipOf("explorer") == "startle");
  EXPECT(player.PlaceOf("explorer").x > 150);
  player.Loses();
}

PLAY(100, ARingThatTouchesTheWheelsWindsTheRopeRoundThem) {
  player.FollowHintsThrough("UseSaw");
  player.WaitFor("post3");
  // The places from {300, 470} to {300, 370} lie about 50 from {300, 420}, and those from {-370,
  // 80} on about 50 from {-370, 30}: half a turn round one wheel, then part of a turn round the
  // other.
  Wind(player, {{200, 560},
                {300, 470},
                {335, 455},
                {350, 420},
                {335, 385},
                {300, 370},
                {-370, 80},
                {-405, 65},
                {-420, 30},
                {-405, -5}});
  player.Tap("board");
  player.WaitUntilAt("explorer", "pose");
}

PLAY(100, LostByFellingTooEarly) {
  player.Tap("saw");
  player.Use(100001, "lowerCut");
  player.Loses();
  // A y above 400 shows that he has not slid down yet; in the next case it is under -500.
  EXPECT(player.IsDead("photographer") && player.PlaceOf("explorer").y > 400);
}

PLAY(100, LostByFellingWhileHeSlides) {
  player.FollowHintsThrough("BeginBoard");
  player.Use(100001, "lowerCut");
  player.Loses();
  EXPECT(player.IsDead("photographer") && player.PlaceOf("explorer").y < -500);
}

PLAY(100, TheRopeUnwindsOnTheWayBack) {
  // The ring goes back the way it came, so the bend is undone and the run ends at the monkey, as
  // with the straight rope.
  Wind(player, {{320, 100}, {320, -140}, {320, 100}, {-100, 400}});
  FallsAt(player, "monkey", "attack");
}

PLAY(100, HintsTakeUpAWrongRopeAndAnEarlyTap) {
  player.Tap("board");
  EXPECT(!player.IsDone("BeginBoard"));
  player.FollowHintsThrough("UseSaw");
  player.WaitFor("post3");
  Wind(player, {{340, 550}, {430, 480}, {430, 330}});
  player.WinsByHints();
}

PLAY(100, ASecondTapDoesNotCallHimBack) {
  player.FollowHintsThrough("BeginBoard");
  player.WaitUntilAt("explorer", "pose");
  player.Tap("board");
  player.Wait(1);
  EXPECT(player.PlaceOf("explorer").y < -590);
  player.WinsByHints();
}

PLAY(100, ARopeThatMissesOrIsWoundWronglyKeepsItsHint) {
  player.FollowHintsThrough("UseSaw");
  player.WaitFor("post3");
  player.AskForHint();
  EXPECT(player.Hinted() == "Rope");
  player.Drag("ring", {340, 550});
  EXPECT(player.Hinted() == "Rope");
  Wind(player, {{340, 550}, {430, 480}, {430, 330}});
  player.Wait(0.5f);
  // The rope now reaches the anchor, but by the route that led to the snake, so the step is hinted
  // again.
  EXPECT(player.Hinted() == "Rope");
  player.WinsByHints();
}

PLAY(100, TheHintForTheCrownSparesTheTrunk) {
  player.FollowHintsThrough("GetSaw");
  player.AskForHint();
  EXPECT(player.Hinted() == "UseSaw");
  player.Use(100001, "lowerCut");
  player.Wait(0.5f);
  EXPECT(player.Has(100001));
}
