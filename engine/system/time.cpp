/*
 * Keeps game time, the clock of the day and the source of random numbers, each as one state for
 * the whole program. Game time moves only in Advance, so all who ask between two calls get the
 * same answer.
 */
#include "engine/system/time.h"

#include <algorithm>

namespace Time {
namespace {
float delta = 0;
double now = 0;
int64_t frame = 0;
}  // namespace

float Delta() { return delta; }
double Now() { return now; }
int64_t Frame() { return frame; }

void Advance(float seconds) {
  // A frame of 0.5 s counts as 0.1 and a negative one as 0, so time never runs backwards.
  delta = std::clamp(seconds, 0.0f, longestFrame);
  now += delta;
  ++frame;
}

void Reset() {
  delta = 0;
  now = 0;
  frame = 0;
}
}  // namespace Time

namespace Clock {
namespace {
std::optional<Moment> standing;
}

Moment Now() { return standing ? *standing : std::chrono::system_clock::now(); }
std::tm Local() { return Local(Now()); }
std::tm Local(Moment moment) {
  const std::time_t seconds = std::chrono::system_clock::to_time_t(moment);
  std::tm local{};
  localtime_r(&seconds, &local);
  return local;
}
void Set(std::optional<Moment> moment) { standing = moment; }
}  // namespace Clock

namespace Random {
std::mt19937& Source() {
  static std::mt19937 source{std::random_device{}()};
  return source;
}
void Seed(uint32_t seed) { Source().seed(seed); }
float Range(float least, float most) {
  return least + (most - least) * std::uniform_real_distribution<float>(0, 1)(Source());
}
int Int(int least, int end) {
  if (end == least) return least;
  // The distribution includes both its ends: Int(0, 3) draws from 0 to 2, Int(3, 0) from 1 to 3.
  const auto [low, high] = end > least ? std::pair{least, end - 1} : std::pair{end + 1, least};
  return std::uniform_int_distribution<int>(low, high)(Source());
}
}  // namespace Random
