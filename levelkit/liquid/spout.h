#pragma once

#include "engine/drawing/particles.h"

/// Lets drops fall from its object, one by one, from Open until Close. They live until something collects
/// them (a relay that `destroys`) or they fall out of the scene.
///
///   {"id": "tap", "at": [0, 300], "Spout": {"color": "#a02040", "most": 100, "each": "level.CountDrop"}}
///
/// By default it is shut, and pours ten drops of water a second without end. For a jet whose drops vanish by
/// themselves see ParticleGenerator.
class Spout : public Component {
 public:
  /// The first drop leaves at once. Opening it again while it pours changes nothing.
  void Open();
  void Close() { Cancel(&Spout::Drip); }
  bool IsOpen() const { return IsPending(&Spout::Drip); }
  /// The drops made so far.
  int Count() const { return count; }

  /// The template of a drop, and its colour unless this one is transparent. Both may change while it pours.
  std::string drop = Scene("drop", "LiquidPhysics/Drop");
  Color color = Scene("color", Color{0, 0, 0, 0});

  void FirstFrame() override;

 private:
  void Drip();
  void Make();
  void ClearAway();

  bool isOpenAtStart = Scene("open", false);
  /// Seconds between two drops: `0.1`, or `[0.2, 1.8]`.
  Particles::Range spawnSpeed = Scene("spawnSpeed", Particles::Range{0.1f, 0.1f});
  /// It shuts for good after so many; 0 for never.
  int most = Scene("most", 0);
  /// The push of each drop, and by how much that may differ to either side.
  Vec2 force = Scene("force", Vec2{0, -50}), scatter = Scene("scatter", Vec2{10, 0});
  /// Of the opening.
  float width = Scene("width", 0.0f);
  /// What the drops hang on, and go along with: its own object, or another one for a spout that moves.
  Ref<Node> parent = Scene("parent", Ref<Node>(node));
  /// Called after each drop.
  Callback<> each = Scene("each", Callback<>{});

  int count = 0;
  std::vector<Ref<Node>> drops;  // the oldest first
};
