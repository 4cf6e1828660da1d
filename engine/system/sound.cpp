/*
 * Plays sound clips through SDL's mixer. LoadSoundClip keeps one shared clip for each path, and
 * Sound::Play sends it either to the mixer's only music stream or to one of its ordinary channels.
 * The users table notes which Sound last took a channel, so that Stop and Tune touch a channel
 * only while it is still theirs. How long a clip plays is reckoned on the game's clock and never
 * asked of the mixer.
 */
#include "engine/system/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/system/files.h"
#include "engine/system/log.h"

COMPONENT(Sound, "sound", "clip");

namespace {
constexpr float longClip = 10;  // seconds
bool isHeard = true;

/// Opens the loudspeaker, or a silent one where there is none. Once, at the first clip.
void OpenSpeaker(int channels) {
  static const bool isOpen = [&] {
    const auto open = [] { return Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0; };
    if (!open()) {
      Log("no sound: ", SDL_GetError());
      SDL_QuitSubSystem(SDL_INIT_AUDIO);  // it stays with the first driver otherwise
      SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
      if (!open()) return false;
    }
    Mix_AllocateChannels(channels);
    return true;
  }();
  if (!isOpen) Log("no sound at all");
}

std::unordered_map<std::string, SoundClipRef>& Clips() {
  static auto& clips = *new std::unordered_map<std::string, SoundClipRef>;  // outlives the mixer's thread
  return clips;
}
}  // namespace

// -- Clips

SoundClip::SoundClip(const std::string& file)
    : file(file), stream(isHeard ? Mix_LoadMUS(file.c_str()) : nullptr) {
  // Length stays 0 here, so such a clip counts as over at once unless it loops.
  if (!stream) return;
  length = static_cast<float>(Mix_MusicDuration(stream));
  // A clip of 4 seconds gives its stream back and is read whole by Ready at its first use; one of
  // 10 seconds or more keeps the stream.
  if (length < longClip) Mix_FreeMusic(std::exchange(stream, nullptr));
}

SoundClip::~SoundClip() {
  Mix_FreeMusic(stream);
  Mix_FreeChunk(ready);
}

Mix_Chunk* SoundClip::Ready() {
  if (!ready && isHeard) ready = Mix_LoadWAV(file.c_str());
  return ready;
}

SoundClipRef LoadSoundClip(std::string_view path) {
  // This puts an empty entry under a new path. It stays empty if there is no file, so the next
  // call looks again.
  SoundClipRef& clip = Clips()[std::string(path)];
  if (clip) return clip;
  const auto file = Files::Resource(path, ".ogg");
  if (!std::filesystem::exists(file)) return nullptr;
  if (isHeard) OpenSpeaker(Sound::streamChannel);
  clip = std::make_shared<SoundClip>(file.string());
  if (isHeard && clip->Length() <= 0) LogError(path, ".ogg: ", Mix_GetError());
  return clip;
}

void DropUnusedSoundClips() {
  // One use is the table's own; an empty entry has none and goes too.
  std::erase_if(Clips(), [](const auto& clip) { return clip.second.use_count() <= 1; });
}

void FromScene(const SceneItem& item, SoundClipRef& out) {
  out = LoadSoundClip(item.Text());
  if (!out) item.Error("there is no sound \"" + item.Text() + "\"");
}

// -- Players

Ref<Sound> Sound::users[streamChannel + 1];

void Sound::Enabled() {
  if (playsWhenShown) Play();
}

void Sound::Play() {
  Stop();
  if (!clip || !IsRunning()) return;
  // Holds the clip while it plays, even if `clip` is set to another or the unused ones are
  // dropped.
  playing = clip;
  end = Time::Now() + clip->Length();
  const int repeats = isLooping ? -1 : 0;
  const Sound* streaming = users[streamChannel].Get();
  // The mixer streams one piece of music at a time. While another Sound has it, a long clip is
  // read whole and takes an ordinary channel.
  if (clip->stream && !(streaming && streaming->IsPlaying())) {
    channel = Mix_PlayMusic(clip->stream, repeats) == 0 ? streamChannel : -1;
  } else if (Mix_Chunk* chunk = clip->Ready()) {
    channel = Mix_PlayChannel(-1, chunk, repeats);
  }
  // Must come before Tune, which does nothing for a Sound that is not noted as the channel's user.
  if (channel >= 0) users[channel] = this;
  Tune();
}

void Sound::Stop() {
  // Once a clip has ended, the mixer may have given its channel to another Sound, which must not
  // be cut off here.
  if (HasChannel()) {
    users[channel] = none;
    channel == streamChannel ? Mix_HaltMusic() : Mix_HaltChannel(channel);
  }
  channel = -1;
  playing = nullptr;
}

bool Sound::IsPlaying() const { return playing && (isLooping || Time::Now() < end); }

void Sound::SetVolume(float to) {
  volume = std::clamp(to, 0.0f, 1.0f);
  Tune();
}

void Sound::Tune() {
  if (!HasChannel()) return;
  const int loudness = static_cast<int>(std::lround(volume * MIX_MAX_VOLUME));
  channel == streamChannel ? Mix_VolumeMusic(loudness) : Mix_Volume(channel, loudness);
}

void Sound::DoWithout() { isHeard = false; }

void Sound::PauseAll(bool isPaused) {
  // The mixer holds its music apart from its channels, of which -1 means all.
  if (isPaused) {
    Mix_PauseMusic();
    Mix_Pause(-1);
  } else {
    Mix_ResumeMusic();
    Mix_Resume(-1);
  }
}
