#pragma once

#include <limits>

#include "engine/scene/scene.h"

/// Lets its object follow a finger that circles round its pivot: a rudder, a clock hand, the dial of a safe.
/// It belongs to a press whose every frame is a step; what the turning is good for, the level says:
///
///   {"id": "dial", "picture": "Kit/machines/valve-wheel", "press": "Scroll", "dial": {"least": 0}}
///
///   On(Step::Scroll, &Action32::Scroll, MayFail);
///   void Scroll() {
///     if (isOpen) return;
///     dial->Turn();
///     if (dial->IsAt(180, 5)) OpenVault();  // or: dial->Wound() >= 720
///   }
class Dial : public Component {
 public:
  /// Degrees against the clock that the finger has gone round since the last frame of this press, or since
  /// it came down. Once a frame; it turns nothing.
  float Sweep();
  /// Turns the object by that, as far as its stops allow, and returns how far it went.
  float Turn();

  /// How far it has been turned with the clock, whole turns included; below 0 against it.
  float Wound() const { return wound; }
  /// Turns it there, within its stops: for falling back and snapping in.
  void SetWound(float degrees);
  /// Whether its own "turn" is that, give or take some degrees; whole turns do not count.
  bool IsAt(float degrees, float tolerance) const;

  /// The stops of Wound; none unless the scene says so.
  float least = Scene("least", -std::numeric_limits<float>::infinity());
  float most = Scene("most", std::numeric_limits<float>::infinity());
  /// For hints that show a code on it: the fixed object to which a number must be brought.
  const Ref<Node> mark = Scene("mark", none);

 private:
  float wound = 0;
  Vec2 lastPos;  // of the finger, on the screen
  int64_t lastFrame = -2;
};

/// Degrees against the clock from one direction to another, the shorter way round.
float AngleBetween(Vec2 from, Vec2 to);
