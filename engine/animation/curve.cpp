/*
 * Turns a list of keys into a number for each input. FromScene reads and checks the keys, the
 * constructor works out the slopes of the smooth ones once, and the call operator finds the two
 * keys around its input and goes between them by the ease of the later one. The keys have to be in
 * order of at, which the constructor takes for granted.
 */
#include "engine/animation/curve.h"

namespace {
// In the order of Curve::Ease, because EnumFromName casts the index to the enum.
constexpr std::string_view easeNames[] = {"smooth", "line", "jump", "in", "out", "over", "bounce"};

/// The way from one key to the next for 0 to 1, but for the smooth one, which needs the neighbours.
float Eased(Curve::Ease ease, float t) {
  switch (ease) {
    case Curve::Ease::Jump:
      return t < 1 ? 0.0f : 1.0f;
    case Curve::Ease::In:
      return t * t;
    case Curve::Ease::Out:
      return t * (2 - t);
    case Curve::Ease::Over: {
      const float rest = 1 - t;
      // Passes 1 at about t = 0.37, is highest near 0.58 with about 1.1, and comes back to 1 at
      // the end.
      return 1 - rest * rest * (1 - 2.7f * t);
    }
    case Curve::Ease::Bounce: {
      if (t < 0.5f) return 4 * t * t;
      // The fall lands at t = 0.5; this rebound dips to 0.73 at 0.65, and the last one to 0.9 at
      // 0.9.
      if (t < 0.8f) return 1 - 12 * (t - 0.5f) * (0.8f - t);
      return 1 - 10 * (t - 0.8f) * (1 - t);
    }
    default:
      return t;
  }
}

float Rise(const Curve::Key& from, const Curve::Key& to) {
  // Two keys may have the same at, and the lower bound keeps that from dividing by zero.
  return (to.value - from.value) / std::max(to.at - from.at, 1e-6f);
}

/// Level at the turning points, else between the two slopes and never so steep that it swings past a key.
float SlopeBetween(float before, float after) {
  if (before * after <= 0) return 0;
  const float least = std::min(std::abs(before), std::abs(after));
  // For slopes of 1 and 10 the mean is 5.5, but three times the flatter one allows only 3.
  return std::copysign(std::min(std::abs(before + after) / 2, 3 * least), before);
}
}  // namespace

Curve::Curve(std::vector<Key> given) : keys(std::move(given)) {
  const size_t count = keys.size();
  const auto isSmooth = [&](size_t i) { return keys[i].ease == Ease::Smooth; };
  // A key gets a slope only if it is both reached and left smoothly; otherwise it keeps the one it
  // came with, 0 by default.
  for (size_t i = 1; i + 1 < count; ++i)
    if (isSmooth(i) && isSmooth(i + 1))
      keys[i].slope = SlopeBetween(Rise(keys[i - 1], keys[i]), Rise(keys[i], keys[i + 1]));
  // One that ends where it began may go round without a stop.
  if (count > 2 && keys[0].value == keys[count - 1].value && isSmooth(1) && isSmooth(count - 1))
    keys[0].slope = keys[count - 1].slope =
        SlopeBetween(Rise(keys[count - 2], keys[count - 1]), Rise(keys[0], keys[1]));
}

Curve Curve::StartingFrom(float value) const {
  std::vector<Key> changed = keys;
  if (!changed.empty()) changed.front().value = value;
  // Goes through the constructor again so that the slope at the second key fits the new value.
  return Curve(std::move(changed));
}

float Curve::operator()(float at) const {
  if (keys.empty()) return 0;
  if (at <= keys.front().at) return keys.front().value;
  if (at >= keys.back().at) return keys.back().value;
  // The input lies before the last key here, so the search ends. It also steps over keys right at
  // the input, which keeps span above zero when keys share an at.
  size_t next = 1;
  while (keys[next].at <= at) ++next;
  const Key &a = keys[next - 1], &b = keys[next];
  const float span = b.at - a.at, t = (at - a.at) / span;
  if (b.ease != Ease::Smooth) return a.value + (b.value - a.value) * Eased(b.ease, t);
  const float t2 = t * t, t3 = t2 * t;
  // A cubic Hermite curve; slopes are per unit of at, hence the factor span.
  return a.value * (2 * t3 - 3 * t2 + 1) + b.value * (3 * t2 - 2 * t3) +
         span * (a.slope * (t3 - 2 * t2 + t) + b.slope * (t3 - t2));
}

bool EnumFromName(std::string_view name, Curve::Ease& out) {
  const auto found = std::ranges::find(easeNames, name);
  if (found == std::end(easeNames)) return false;
  out = static_cast<Curve::Ease>(found - easeNames);
  return true;
}

void FromScene(const SceneItem& item, Curve& out) {
  std::vector<Curve::Key> keys;
  for (int i = 0; i < item.Count(); ++i) {
    const SceneItem key = item[i];
    if (const int count = key.Count(); count < 2 || count > 3)
      return key.Error("a key should read [input, value] or [input, value, \"ease\"]");
    keys.push_back({key[0], key[1], key.Count() > 2 ? key[2] : Curve::Ease::Smooth});
  }
  // Equal inputs pass and make a sudden step. After an error, out is left as it was.
  if (!std::ranges::is_sorted(keys, {}, &Curve::Key::at)) return item.Error("keys should be in order");
  out = Curve(std::move(keys));
}
