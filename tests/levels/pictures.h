#pragma once

#include "tests/levels/run.h"

/// Pictures of levels, for those who make and judge them. Each prints the names of the files that it writes,
/// which begin with `stem`, and throws when the level cannot be shown.
namespace Pictures {
/// A level that nobody has touched yet.
struct Still {
  Run run;
  float seconds = 1;  // after its start
  bool hasOutlines = false;
};
void Large(const Still& still, const std::string& stem);
/// On each device, and once with its outlines, side by side.
void Views(const Still& still, const std::string& stem);
/// Twenty to a sheet, each with its number.
void Sheets(const std::vector<int>& levels, const std::string& stem);
/// For the list of levels: so many canvas units wide around a place of the scene, without the screen over it.
void Tile(const Still& still, Vec2 middle, float width, const std::string& stem);

struct Film {
  Run run;
  float from = 0;
  /// Without these it goes to the end of the level and fills one sheet.
  std::optional<float> to, every;
  bool hasOutlines = false;
};
/// Each frame shows its time, and where the finger has been since the one before.
Outcome Shoot(const Film& film, const std::string& stem);
}  // namespace Pictures
