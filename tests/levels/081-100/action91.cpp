/*
 * Tests level 91, where the fourth book sets the bookcase moving and a call from the mobile brings
 * someone to the telephone. Trace draws the unlock pattern and Shelve places books in the order
 * given, so a test can decide which of the two events comes first. Other tests check wrong
 * strokes, numbers known in advance and hints that must outlast a half-done step.
 */
#include "tests/levels/play.h"

namespace {
// Direction matters: the same dots drawn backwards are refused.
const std::vector<int> pattern{1, 5, 3, 6, 9, 8, 4};

/// Leaves the finger down on the last dot.
void Trace(LevelPlayer& player, const std::vector<int>& dots) {
  const auto middleOf = [](int dot) { return Spot("dot" + std::to_string(dot), {0, 0}); };
  // There must be at least one dot, since front() on an empty vector is undefined.
  player.Down(middleOf(dots.front()));
  for (size_t next = 1; next < dots.size(); ++next) player.MoveTo(middleOf(dots[next]));
}

void Shelve(LevelPlayer& player, std::initializer_list<const char*> books) {
  for (const char* book : books) player.Drag(book, {"bookcase", {125, 400}});
}
}  // namespace

PLAY(91, LostWithNobodyAtTheTelephone) {
  // No call has been made, so the fourth book alone decides the loss.
  Shelve(player, {"book4", "book2", "book3", "book1"});
  player.Loses();
  EXPECT(player.IsDead("librarian"));
}

PLAY(91, ALateCallDoesNotStopHisFlight) {
  Shelve(player, {"book1", "book2", "book3"});
  player.FollowHintsThrough("ClickMissedCalls");
  player.Tap({0, -600});
  player.Wait(1.5f);
  // The last book goes in before the pattern is drawn again, so answering the telephone afterwards
  // comes too late.
  Shelve(player, {"book4"});
  player.Tap("mobile");
  player.Tap("missedCall");
  player.WaitFor("lockPage");
  Trace(player, pattern);
  player.Up();
  WAIT_UNTIL(player.ClipOf("telephone") == "open");
  player.Loses();
}

PLAY(91, ThePatternBeforeTheCall) {
  player.Tap("mobile");
  player.Wait(0.5f);
  // The wrong strokes are the pattern reversed, cut off after three dots, and with one dot too
  // many; each must leave the lock page up.
  for (const std::vector<int>& wrong :
       {std::vector{4, 8, 9, 6, 3, 5, 1}, {1, 5, 3}, {1, 5, 3, 6, 9, 8, 4, 7}}) {
    Trace(player, wrong);
    player.Up();
    EXPECT(player.Shows("lockPage"));
  }
  Trace(player, pattern);
  player.MoveTo({"dot4", {-250, 0}});  // off the screen, which ends the stroke
  EXPECT(player.Shows("homePage"));
  player.Up();
  for (const char* app : {"app1", "app2", "app3"}) {
    player.Tap(app);
    player.Wait(1.4f);
  }
  player.WinsByHints();
}

PLAY(91, ARefusedStrokeLeavesNoDot) {
  player.FollowHintsThrough("ClickMissedCalls");
  player.AskForHint();
  Trace(player, {2, 3});
  player.Up();
  // If a dot of the refused stroke remained, this correct one would not match.
  Trace(player, pattern);
  player.Up();
  EXPECT(player.IsDone("Drag1"));
  player.WinsByHints();
}

PLAY(91, WhoKnowsTheNumberIsNotSentToTheLens) {
  player.Tap("telephone");
  player.Wait(0.5f);
  for (const char* key : {"key5", "key8", "key3", "key6"}) player.Tap(key);
  player.Wait(1);
  player.AskForHint();
  // Dialling 5, 8, 3, 6 unaided makes the clue needless, so the next hint goes straight to the
  // telephone.
  EXPECT(player.Hinted() == "OpenLevel2Phone");
}

PLAY(91, TheHintForTheRingLastsUntilTheLensIsSharp) {
  player.Tap("lens");
  player.Wait(1);
  player.AskForHint();
  player.Circle("ring", 30);
  player.Wait(0.3f);
  // A turn of 30 leaves the lens blurred, and the hint must survive it; following it finishes the
  // ring, which then takes no touch.
  EXPECT(player.Hinted() == "ScrollLens");
  player.FollowHint();
  EXPECT(!player.CanTouch("ring"));
}

PLAY(91, TheBookcaseStrikesTheDetectiveOneStepBeforeTheTelephone) {
  Shelve(player, {"book1", "book2", "book3"});
  player.Tap("mobile");
  player.Wait(0.5f);
  Trace(player, pattern);
  player.Up();
  player.FollowHintsThrough("ClickMissedCalls");
  player.Tap({0, -640});  // shuts the mobile, which rings the telephone a moment later
  Shelve(player, {"book4"});
  player.Wins();
}
