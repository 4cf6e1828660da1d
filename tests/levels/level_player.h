#pragma once

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/math.h"

class Node;

/// Where a finger goes.
struct Spot {
  /// A thing of the level, by its name or by names down to it ("anna/Move"). The finger finds a point of it
  /// that nothing hides, and waits until there is one.
  Spot(const char* name) : name(name) {}
  Spot(std::string name) : name(std::move(name)) {}
  /// So many canvas units from the place of a thing, whatever lies there: `{"door", {0, 80}}`.
  Spot(std::string name, Vec2 offset) : name(std::move(name)), offset(offset) {}
  /// A place as the scene counts it, whatever lies there: `{120, -400}`, or `player.PlaceOf("door")`.
  Spot(float x, float y) : offset(Vec2{x, y}) {}
  Spot(Vec2 place) : offset(place) {}

  std::string name;
  std::optional<Vec2> offset;
};

enum class Way { Up, Down, Left, Right };

/// Plays the running level with a finger, or the mouse, frame by frame. It knows only what a player can do:
/// nothing here calls into the level.
///
/// What does not come about throws PlayFailure, and so does an error line of the game. Whatever waits gives
/// up after `patience`.
class LevelPlayer {
 public:
  explicit LevelPlayer(float secondsOfFrame = 1 / 60.0f, bool hasMouse = false);

  // -- Hints
  /// Asks for one, as soon as the level gives any, and leaves it showing.
  void AskForHint();
  /// Does what the next hint shows, until it has gone.
  void FollowHint();
  /// Follows them until that step is done.
  void FollowHintsThrough(const std::string& step);
  /// Follows them until the level is over.
  void FollowHints();

  // -- Gestures
  void Tap(const Spot& spot, int times = 1);
  void Swipe(const Spot& spot, Way way);
  void Hold(const Spot& spot, float seconds);
  void Drag(const Spot& from, const Spot& to, float seconds = 0.5f);
  /// Round the place of a dial by so many degrees, against the clock; with the clock when negative.
  void Circle(const std::string& dial, float degrees);
  /// Round it, the shorter way, from one spot until the finger points at another.
  void Circle(const std::string& dial, const Spot& from, const Spot& to);
  /// Across a rope or a line: at its middle, or that part of the way from its first link to its last.
  void Cut(const std::string& rope, float part = 0.5f);
  /// Draws a tool out of the item bar, once it is there, and drops it.
  void Use(int tool, const Spot& on);
  /// To and fro over all of a thing, with the bare finger or with a tool.
  void Rub(const std::string& surface);
  void Rub(int tool, const std::string& surface);
  /// For all other gestures.
  void Down(const Spot& spot);
  void MoveTo(const Spot& spot, float seconds = 0.3f);
  void Up();

  // -- Waiting
  void Wait(float seconds);
  void WaitUntil(const std::function<bool()>& holds, const std::string& what);
  void WaitFor(const std::string& thing);
  /// Until somebody, or something, has arrived.
  void WaitUntilAt(const std::string& who, const std::string& place);

  // -- The end, up to the screen that follows it
  /// Without another touch.
  void Wins();
  void Loses();
  /// And asks for a hint all the while, in vain.
  void LosesBeyondHelp();
  void WinsByHints();

  // -- What is to be seen
  bool Shows(const std::string& thing) const;
  bool CanTouch(const std::string& thing) const;
  /// As the scene counts. Of people, where they stand now.
  Vec2 PlaceOf(const std::string& thing) const;
  /// What the skeleton on or below a thing plays.
  std::string ClipOf(const std::string& thing) const;
  bool IsDead(const std::string& person) const;
  int Kills() const;
  bool Has(int tool) const;
  /// Whether the hints count a step as done.
  bool IsDone(const std::string& step) const;
  /// The step of the hint that shows; empty when none does.
  std::string Hinted() const;
  bool IsOver() const;
  bool IsWon() const;
  void Expect(bool holds, const std::string& what) const;

  /// Seconds in which something must happen: what is waited for, a new hint, or a death.
  float patience = 30;

  // -- For those who run plays
  /// The last hint, the kills, and who lives.
  std::string Situation() const;
  /// All that it did, a line each with its time.
  std::vector<std::string> diary;
  std::function<void()> afterFrame;

 protected:
  // All points are those of the screen.
  /// One at which a finger reaches the thing, as near as can be to `part` of its width and height.
  static std::optional<Vec2> Reach(Node& thing, Vec2 part = {0.5f, 0.5f});
  static Vec2 MiddleOf(Node& thing);
  void Frame(float seconds);
  void Press(Vec2 at);
  /// Unlike Up, it leaves the popup of a puzzle piece open.
  void Lift();
  void Slide(Vec2 to, float seconds);
  void SlideRound(Vec2 middle, float degrees);
  void SlideOver(Node& surface);
  void CutAcross(Node& rope, float part);
  /// Lets go of a tool, after rubbing if it is over something to rub off.
  void Drop();
  /// Makes the gesture of the hint that shows, once.
  void CopyHint();
  bool TryHint();
  void FollowHintsUntil(const std::function<bool()>& isEnough);
  void AwaitEndScreen();
  void Note(const std::string& what);
  std::string Told(Vec2 point) const;

  Vec2 at;  // of the finger

 private:
  Node& Thing(const std::string& name) const;
  Vec2 Start(const Spot& spot);
  Vec2 Goal(const Spot& spot) const;
  void ClosePopup();
  void TakeTool(int tool);
  void Ends(bool isWon);

  float frame;
  bool hasMouse;
  bool isDown = false;
};

struct PlayFailure : std::runtime_error {
  using runtime_error::runtime_error;
};
/// The level went on, and nothing led to its end.
struct Stuck : PlayFailure {
  using PlayFailure::PlayFailure;
};
