#pragma once

#include <string>

#include "engine/system/records.h"
#include "engine/system/sound.h"

/// The volumes of the game, from the file "Config/DeathConfig".
struct DeathConfig {
  float bgmVomlue = 0.35f, boyVomlue = 1, girlVomlue = 1;
  std::string TestAB = "A";  // the group of players that a machine without the advert service belongs to
  RECORD(bgmVomlue, boyVomlue, girlVomlue, TestAB)

  static DeathConfig Load();
};

/// Plays the music, the cries of those who die, and other sounds by name. The switches in the settings
/// silence it: the music plays on unheard, sounds do not start.
class MusicMgr : public Component {
 public:
  void Init();

  /// From its start, round and round.
  void PlayerBgMusic(const std::string& name);
  void PlayerBgMusic2(const std::string& name);
  void StopBG() { m_AudioSource->Stop(); }
  /// Lets the music fade away.
  void PlayerMusicEnd();

  void PlayerSound(const std::string& name, float volume);
  /// Round and round, until the caller destroys the player's object. None when sounds are off.
  Ref<Sound> PlaySound(const std::string& name, bool isLoop, float volume);
  void PlayerBoy() { PlayerSound(Boy, m_DeathConfig.boyVomlue); }
  void PlayerGirl() { PlayerSound(Girl, m_DeathConfig.girlVomlue); }
  void PlayerSoundNormal() {}

  static constexpr const char *Bgm1 = "Bgm", *Boy = "boy", *Girl = "girl";

  Ref<Sound> m_AudioSource, m_AudioSource2;

  void Created() override;

 private:
  void OnMusicUpdate();
  void BgMusicEnd();
  Ref<Sound> NewPlayer(const std::string& name, float volume);

  float mus1Value = 0.35f, mus2Value = 1;
  DeathConfig m_DeathConfig;
};
