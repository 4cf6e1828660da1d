#pragma once

#include <string>

/// What is stored of the spins of one date: of today, as the player's clock has it when this is made.
class SpinDay {
 public:
  SpinDay();

  /// The spins that are left, the free one among them.
  int GetPlayTimes() const;
  /// Takes one of them.
  void SetPlayTimes() const;
  /// Whether the free spin is still there.
  bool IsFree() const;
  /// Uses it up.
  void SetFree() const;

 private:
  std::string timesKey, freeKey;
};
