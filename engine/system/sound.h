#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/scene.h"

struct Mix_Chunk;
struct _Mix_Music;

/// A sound file under assets/, an .ogg. Short ones are kept ready to play, long ones are read while they
/// play.
class SoundClip {
 public:
  explicit SoundClip(const std::string& file);
  ~SoundClip();
  SoundClip(const SoundClip&) = delete;
  SoundClip& operator=(const SoundClip&) = delete;

  /// In seconds.
  float Length() const { return length; }

 private:
  friend class Sound;
  Mix_Chunk* Ready();
  const std::string file;
  float length = 0;
  _Mix_Music* stream = nullptr;  // of a long one
  Mix_Chunk* ready = nullptr;
};
using SoundClipRef = std::shared_ptr<SoundClip>;

/// The clip at a resource path such as "Music/Bgm"; null when there is none.
SoundClipRef LoadSoundClip(std::string_view path);
/// Forgets the clips that nothing uses any more.
void DropUnusedSoundClips();
/// In scenes a clip is its resource path.
void FromScene(const SceneItem& item, SoundClipRef& out);

/// Plays one clip at a time, until its object is hidden. It starts by itself when the scene says so. On a
/// machine without sound everything goes on as if it could be heard.
class Sound : public Component {
 public:
  SoundClipRef clip = Scene("clip", SoundClipRef{});
  bool isLooping = Scene("loop", false);
  /// Whether it plays each time its object is shown.
  bool playsWhenShown = Scene("auto", false);

  /// Plays the clip from its start.
  void Play();
  void Stop();
  bool IsPlaying() const;

  float Volume() const { return volume; }
  /// Between 0 and 1, also while it plays.
  void SetVolume(float to);

  /// Holds all sounds while the game is in the background.
  static void PauseAll(bool isPaused);
  /// Before the first clip, for runs that nobody hears: no loudspeaker is opened, and clips are only looked
  /// for, not read. They last no time.
  static void DoWithout();

  void Enabled() override;
  void Disabled() override { Stop(); }

 private:
  friend SoundClipRef LoadSoundClip(std::string_view path);
  static constexpr int streamChannel = 32;
  static Ref<Sound> users[streamChannel + 1];
  bool HasChannel() const { return channel >= 0 && users[channel] == this; }
  void Tune();

  float volume = Scene("volume", 1.0f);
  SoundClipRef playing;
  double end = 0;    // of what plays, on the unscaled clock
  int channel = -1;  // of the mixer: the last one is for the one clip that it can read while it plays
};
