#pragma once

#include "engine/component.h"
#include "engine/scene.h"

class Clip;

/// Plays keyframed clips on its object and whatever hangs below it: places, turns, scales, sizes, colours,
/// pictures, what is shown; a clip can also start skeletons, particles and other clip players, and call
/// handlers that its object or one above it offers. It writes only what the clip names, and only while the
/// clip runs, so bodies and walking characters go on from where it leaves them. (engine/README.md tells how
/// clips are written.)
class ClipPlayer : public Component {
 public:
  ClipPlayer();
  ~ClipPlayer() override;

  /// One clip's own clock, which can be read and written whether it plays or not.
  struct Clock {
    float time = 0;
    float speed = 1;  // 0 freezes it, below 0 it runs backwards
    float length = 0;
  };

  /// From its start; the clip that plays now stops where it is. An unknown name is logged and changes
  /// nothing.
  void Play(std::string_view clip);
  /// The one that its scene names as "play", else the first.
  void Play();
  /// Plays it and lets the clip that plays now fade away under it.
  void CrossFade(std::string_view clip, float seconds = 0.3f);
  /// Everything stays as it is now.
  void Stop();
  /// Whether this clip runs, or with no name any.
  bool IsPlaying(std::string_view clip = "") const;
  Clock& ClockOf(std::string_view clip);
  float Length(std::string_view clip) { return ClockOf(clip).length; }

  void Created() override;
  void Enabled() override;
  void Animate() override;

 private:
  struct State;
  std::unique_ptr<State> state;
};
