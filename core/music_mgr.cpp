/*
 * Plays music on two lasting, looping players and makes a child object for each sound. The music
 * switch only sets volumes, while the sound switch decides whether NewPlayer makes a player at
 * all. Init takes the first player's volume from the settings, so it has to run before the first
 * music for that value to count.
 */
#include "core/music_mgr.h"

#include "core/game_data_mgr.h"
#include "core/settings.h"
#include "core/singleton.h"
#include "engine/system/log.h"

COMPONENT(MusicMgr);

DeathConfig DeathConfig::Load() { return LoadSettings<DeathConfig>("Config/DeathConfig"); }

namespace {
SoundClipRef ClipOf(const std::string& name) {
  const SoundClipRef clip = LoadSoundClip("Music/" + name);
  if (!clip) LogError("<color=#0037FF>Clip</color>", name, " Not found");
  return clip;
}
}  // namespace

void MusicMgr::Created() {
  m_AudioSource = node.Add<Sound>();
  m_AudioSource2 = node.Add<Sound>();
  m_AudioSource->isLooping = m_AudioSource2->isLooping = true;
  Hub().m_EventMgr->AddEvent(EventName::MusicUpdate, {this, &MusicMgr::OnMusicUpdate});
}

void MusicMgr::Init() {
  m_DeathConfig = DeathConfig::Load();
  mus1Value = m_DeathConfig.bgmVomlue;
}

// -- Music

void MusicMgr::OnMusicUpdate() {
  const bool isOn = Hub().m_GameDataMgr->m_MusicOpen;
  m_AudioSource->SetVolume(isOn ? mus1Value : 0);
  m_AudioSource2->SetVolume(isOn ? mus2Value : 0);
}

void MusicMgr::PlayerBgMusic(const std::string& name) {
  // Stops the repeating fade of PlayerMusicEnd, which would go on lowering the volume of the new
  // music.
  CancelAll();
  m_AudioSource->SetVolume(Hub().m_GameDataMgr->m_MusicOpen ? mus1Value : 0);
  m_AudioSource->clip = ClipOf(name);
  m_AudioSource->Play();
}

void MusicMgr::PlayerBgMusic2(const std::string& name) {
  CancelAll();
  m_AudioSource2->SetVolume(Hub().m_GameDataMgr->m_MusicOpen ? mus2Value : 0);
  const SoundClipRef clip = ClipOf(name);
  // The clip that is already set plays on from where it is; only its volume has been set anew.
  if (m_AudioSource2->clip == clip) return;
  m_AudioSource2->clip = clip;
  m_AudioSource2->Play();
}

// Takes 0.033 off the volume every 0.1 seconds: 0.35 is used up at the eleventh step, after about
// 1.1 seconds. The repeat has no end of its own; the next start of music cancels it.
void MusicMgr::PlayerMusicEnd() { Every(0.1f, 0.1f, &MusicMgr::BgMusicEnd); }
void MusicMgr::BgMusicEnd() { m_AudioSource->SetVolume(m_AudioSource->Volume() - 0.033f); }

// -- Sounds

Ref<Sound> MusicMgr::NewPlayer(const std::string& name, float volume) {
  if (!Hub().m_GameDataMgr->m_SoundOpen) return none;
  const SoundClipRef clip = ClipOf(name);
  if (!clip) return none;
  const Ref<Sound> player = Node::Create("AudioSource", node)->Add<Sound>();
  player->clip = clip;
  player->SetVolume(volume);
  return player;
}

void MusicMgr::PlayerSound(const std::string& name, float volume) {
  const Ref<Sound> player = NewPlayer(name, volume);
  if (!player) return;
  player->Play();
  // The object outlives the clip's length by a second, so the end is not cut off.
  player->node.Destroy(player->clip->Length() + 1);
}

Ref<Sound> MusicMgr::PlaySound(const std::string& name, bool, float volume) {
  const Ref<Sound> player = NewPlayer(name, volume);
  if (!player) return none;
  player->isLooping = true;
  player->Play();
  return player;
}
