#pragma once

#include "engine/animation/curve.h"
#include "engine/drawing/graphic.h"

/// Throws out small pictures that fly, turn, grow and fade: smoke, sparks, confetti. They are drawn at its
/// object's place among the others, and stay behind when the object moves on.
///
/// It starts when it is shown, unless its scene says `"starts": false`, and throws for `seconds`, again and
/// again when it loops. What a range gives is drawn for each particle.
class Particles : public Graphic {
 public:
  /// Scenes write `3` or `[2, 5]`.
  struct Range {
    float least = 0, most = 0;
    float Draw() const { return Random::Range(least, most); }
  };

  /// From the beginning; while it plays already this changes nothing. (`color` is what new ones start with.)
  void Play();
  /// Throws no more; what flies goes on.
  void Stop() { isPlaying = false; }
  bool IsPlaying() const { return isPlaying; }
  bool isLooped = Scene("loop", false);
  /// Seconds that one shows.
  Range life = Scene("life", Range{1, 1});

  void Enabled() override;
  void Disabled() override;
  void Animate() override;
  void Draw(Painter& painter) override;
  bool Covers(Vec2) const override { return false; }
  bool GoesWithObject() const override { return false; }

 private:
  struct Particle {
    Vec2 at, speed;  // in world units
    float age, life, turn, spin, size;
    Color color;
    int picture;
  };
  void Begin();
  void Throw();

  /// One of these each; plain squares without.
  std::vector<SpriteRef> pictures = Scene("pictures", std::vector<SpriteRef>());
  float seconds = Scene("seconds", 1.0f);
  float rate = Scene("rate", 10.0f);  // a second
  int burst = Scene("burst", 0);      // at once, at each beginning
  /// Where they start: a box around the object.
  Vec2 area = Scene("area", Vec2());
  /// The way they fly, in degrees from the right, and units a second.
  Range direction = Scene("direction", Range{0, 360}), speed = Scene("speed", Range{100, 200});
  Vec2 pull = Scene("pull", Vec2());  // speed that they gain in a second
  Range size = Scene("size", Range{1, 1}), turn = Scene("turn", Range{}), spin = Scene("spin", Range{});
  /// Over their life, as factors.
  Curve growth = Scene("growth", Curve()), fading = Scene("fading", Curve({{0, 1}, {0.6f, 1}, {1, 0}}));
  bool startsItself = Scene("starts", true);

  std::vector<Particle> flying;
  bool isPlaying = false;
  float time = 0, due = 0;
};

void FromScene(const SceneItem& item, Particles::Range& out);
