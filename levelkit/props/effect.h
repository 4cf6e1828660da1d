#pragma once

#include "engine/scene/scene.h"

/// Plays "Music/<name>" once, unless the player has switched sounds off.
void PlaySound(const std::string& name);

/// Something that is seen and heard for a moment. Each time its object is shown it plays its sound, and after
/// `seconds` it hides again; with 0 it stays. The kit has FX/Blast, Splash, Shock, Shards, Rubble and
/// Blood_Water, which pass, and FX/Fire and FX/Smoke, which stay.
///
///   Effect::Show("FX/Blast", barrel);                                      // in front of everything
///   {"id": "fire", "use": "FX/Fire", "at": [0, 80], "active": false}       // or in its place in the scene,
///   fire->SetActive(true);                                                 // until the level shows it
///   {"id": "ring", "effect": "bell", "active": false}                      // only a sound
class Effect : public Component {
 public:
  /// Shows a template where an object is, or at a point of the world. It belongs to the level, not to that
  /// object; one that passes is then destroyed.
  static Ref<Node> Show(std::string_view path, Ref<Node> where, float scale = 1);
  static Ref<Node> Show(std::string_view path, Vec3 where, float scale = 1);

  void Enabled() override;
  void Disabled() override { Cancel(&Effect::Hide); }

 private:
  void Hide() { node.SetActive(false); }

  std::string sound = Scene("sound", "");
  float seconds = Scene("seconds", 0.0f);
};
