#pragma once

#include "engine/animation/clip_run.h"

/// Plays keyframed clips on its object and whatever hangs below it: places, turns, scales, sizes, colours,
/// pictures, what is shown; a clip can also start skeletons and other clip players, and call handlers that an
/// object or one above it offers. So it plays whole prepared sequences, too.
///
/// It writes only what the clip names, and only while the clip runs, so bodies and walking characters go on
/// from where it leaves them. (engine/README.md tells how clips are written.)
class ClipPlayer : public Component {
 public:
  /// One clip's own clock. It can be written at any time.
  struct Clock {
    float time = 0;
    float speed = 1;  // 0 freezes it, below 0 it runs backwards
    float length = 0;
  };

  ClipPlayer();

  /// From its start, or from its end when its speed is below 0. The clip that plays now stops where it is. An
  /// unknown name is logged and changes nothing.
  void Play(std::string_view clip);
  /// The clip that its scene names as "play", else the first.
  void Play();
  /// Goes over from what shows now within some seconds.
  void CrossFade(std::string_view clip, float seconds = 0.3f);
  void Stop();
  /// Whether this clip runs, or without a name any.
  bool IsPlaying(std::string_view clip = "") const;
  Clock& ClockOf(std::string_view clip);
  float Length(std::string_view clip) { return ClockOf(clip).length; }
  bool HasClip(std::string_view clip) const { return clips.Find(clip); }
  /// Logs what its scene data names and nothing has.
  void Check() const;

  /// A clip that its scene names as "play" starts whenever the object is shown.
  void Enabled() override;
  void Animate() override;

 private:
  ClipSet clips = Scene("clips", ClipSet());
  std::string first = Scene("play", "");
  std::map<std::string, Clock, std::less<>> clocks;
  ClipRun run;
};
