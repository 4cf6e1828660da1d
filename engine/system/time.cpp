#include "engine/system/time.h"

#include <algorithm>

namespace Time {
namespace {
float delta = 0, scale = 1;
double now = 0, unscaled = 0;
int64_t frame = 0;
}  // namespace

float Delta() { return delta; }
double Now() { return now; }
double Unscaled() { return unscaled; }
int64_t Frame() { return frame; }
float Scale() { return scale; }
void SetScale(float newScale) { scale = newScale; }

void Advance(float seconds) {
  const float counted = std::clamp(seconds, 0.0f, longestFrame);
  delta = counted * scale;
  now += delta;
  unscaled += counted;
  ++frame;
}

void Reset() {
  delta = 0, scale = 1;
  now = unscaled = 0;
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
int64_t Seconds() {
  return std::chrono::duration_cast<std::chrono::seconds>(Now().time_since_epoch()).count();
}
void Set(std::optional<Moment> moment) { standing = moment; }
}  // namespace Clock

namespace Random {
std::mt19937& Source() {
  static std::mt19937 source{std::random_device{}()};
  return source;
}
void Seed(uint32_t seed) { Source().seed(seed); }
float Value() { return std::uniform_real_distribution<float>(0, 1)(Source()); }
float Range(float least, float most) { return least + (most - least) * Value(); }
int Int(int least, int end) {
  if (end == least) return least;
  const auto [low, high] = end > least ? std::pair{least, end - 1} : std::pair{end + 1, least};
  return std::uniform_int_distribution<int>(low, high)(Source());
}
}  // namespace Random
