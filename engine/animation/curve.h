#pragma once

#include <vector>

#include "engine/scene/scene.h"

/// A number that follows another one, mostly time, through a few keys. Between two keys it runs smoothly,
/// without a stop at keys on the way up or down; a key can ask for another way to be reached. Before the
/// first and after the last key it stands still.
///
/// In scenes: `[[0, 0], [0.6, 1.1], [1, 1, "line"]]`.
class Curve {
 public:
  /// How a key is reached: on a smooth line, straight, at once when its time has come, getting faster,
  /// getting slower, past it and back, bouncing like a ball.
  enum class Ease : unsigned char { Smooth, Line, Jump, In, Out, Over, Bounce };
  struct Key {
    float at, value;
    Ease ease = Ease::Smooth;
    float slope = 0;  // worked out from the neighbours
  };

  Curve() = default;
  /// Keys in the order of `at`.
  explicit Curve(std::vector<Key> keys);

  float operator()(float at) const;
  /// The same with another value for the first key.
  Curve StartingFrom(float value) const;
  bool IsEmpty() const { return keys.empty(); }
  const std::vector<Key>& Keys() const { return keys; }

 private:
  std::vector<Key> keys;
};

bool EnumFromName(std::string_view name, Curve::Ease& out);
void FromScene(const SceneItem& item, Curve& out);
