#pragma once

#include <map>
#include <random>
#include <set>

#include "screens/view_name.h"
#include "tests/core/recorded_sdk.h"
#include "tests/finger.h"

/// Somebody who plays the whole game without a plan: taps, double taps, drags, comes back another day. The
/// wanderer knows no screen but the one over a level, finds the buttons by looking, and prefers those tried
/// least, so that new screens are visited as soon as anything leads there.
///
/// Levels have players of their own. Here bones and puzzle pieces are picked up and hints are followed now
/// and then; else a level just ends at some moment.
class Wanderer {
 public:
  /// With a `phone` adverts are answered late, and not always to their end.
  Wanderer(uint32_t seed, std::shared_ptr<RecordedSdk> phone) : dice(seed), phone(std::move(phone)) {}

  /// From the first launch, for some minutes of game time and then on until a level can be played. Returns
  /// what went wrong, with the last moves; nothing when all is well.
  std::string Play(float minutes);
  /// The screens that have shown.
  const std::set<ViewName>& Seen() const { return seen; }

 private:
  struct Target {
    std::string name;  // with that of its screen
    Vec2 at;
  };

  void Launch();
  void Move();
  void MoveInLevel();
  void ComeBackLater();
  void AnswerAdverts();
  /// What is wrong with the game as it stands.
  std::string Fault();

  std::optional<Target> FindButton();
  void TapButton(bool twice);
  /// False when the level has no bone or piece to pick up.
  bool TapFind();
  void FollowHint();
  void Tap(const Target& target);
  void Wait(float seconds);
  void Note(const std::string& move);

  float Between(float least, float most);
  bool Chance(float share) { return Between(0, 1) < share; }
  Vec2 Anywhere();

  static constexpr float frame = 0.05f;
  std::mt19937 dice;  // apart from the game's
  std::shared_ptr<RecordedSdk> phone;
  Finger finger{frame};
  double playedBefore = 0;  // in earlier launches
  std::map<std::string, int> tries;
  std::set<ViewName> seen;
  std::vector<std::string> moves;
};
