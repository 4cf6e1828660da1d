#pragma once

#include <random>

#include "engine/scene/node.h"
#include "tests/levels/level_player.h"

/// Plays as a child does: it touches whatever can be touched, in any order and without waiting for what it
/// has set going, and takes a hint now and then, which it may follow or not. Then it follows the hints to the
/// end. The same seed makes the same play.
class RandomPlayer : public LevelPlayer {
 public:
  RandomPlayer(unsigned seed, float secondsOfFrame, bool hasMouse);
  /// Up to the screen after a win or a loss. Throws Stuck where there is neither.
  void PlayToTheEnd();

 private:
  void TouchSomething();
  void Touch(Node& thing, Vec2 point);
  void Carry();
  Vec2 Anywhere();
  float Between(float least, float most);
  bool OneIn(int cases) { return dice() % cases == 0; }
  template <class T>
  const T& OneOf(const std::vector<T>& all) {
    return all[dice() % all.size()];
  }

  std::mt19937 dice;                 // its own: the game's numbers do not depend on how often it throws
  std::vector<std::string> targets;  // what the level's hints drag things to
  int hintCount = 0;
};
