#pragma once

#include "engine/graphic.h"

/// Throws out small pictures that fly, turn, grow and fade: smoke, sparks, confetti. They are drawn at its
/// object's place among the others, and stay in the world when the object moves on.
///
/// It starts when it is shown, unless its scene says `"starts": false`, and throws for `seconds`, again and
/// again when looped. Everything that a range gives is drawn anew for each particle.
class Particles : public Graphic {
 public:
  /// A number drawn from a range; scenes write `3` or `[2, 5]`.
  struct Range {
    float least = 0, most = 0;
  };

  /// From the beginning; what flies already goes on.
  void Play();
  /// Throws no more; what flies goes on.
  void Stop();
  bool IsPlaying() const { return isPlaying; }
  bool isLooped = Scene("loop", false);

  /// `color`, inherited, is the colour that each new particle starts with.
  Range life = Scene("life", Range{1, 1});
  /// The longest time that one of them can show.
  float StartLifetime() const { return life.most; }

  void Enabled() override;
  void Animate() override;
  void Draw(Painter& painter) override;
  bool Covers(Vec2) const override { return false; }

 private:
  bool isPlaying = false;
};

void FromScene(const SceneItem& item, Particles::Range& out);
