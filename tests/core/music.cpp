/*
 * Plays background music and cries through MusicMgr and reads the source's volume while the sound
 * switch, adverts and passing time act on it. Music that is switched off keeps playing at volume
 * 0, so it can come back at its old volume.
 */
#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/music_mgr.h"
#include "core/singleton.h"
#include "tests/stage.h"

namespace {
class MusicTest : public Stage {
 protected:
  MusicTest() { music.Init(); }
  float Volume() const { return music.m_AudioSource->Volume(); }

  GameDataMgr& data = *Hub().m_GameDataMgr;
  MusicMgr& music = *Hub().m_MusicMgr;
};
}  // namespace

TEST_F(MusicTest, PlaysOnUnheardWhileItIsOff) {
  music.PlayerBgMusic(MusicMgr::Bgm1);
  const float volume = Volume();
  EXPECT_GT(volume, 0);
  data.m_SoundOpen = false;  // switches the music, too
  EXPECT_EQ(Volume(), 0);
  EXPECT_TRUE(music.m_AudioSource->IsPlaying());
  // With the sound off a cry does not even get its node.
  music.PlayerBoy();
  EXPECT_FALSE(root.Find("AudioSource"));
  Hub().m_GSdk->onAdClosed("");
  EXPECT_EQ(Volume(), 0);
  data.m_SoundOpen = true;
  EXPECT_EQ(Volume(), volume);
  Hub().m_GSdk->onAdClosed("");
  EXPECT_EQ(Volume(), volume) << "an advert does not make it louder";
}

TEST_F(MusicTest, FadesUntilTheNextMusic) {
  music.PlayerBgMusic(MusicMgr::Bgm1);
  const float volume = Volume();
  music.PlayerMusicEnd();
  Pass(0.55f);
  // Five steps of 0.033 fall into 0.55 seconds, and the odd half step keeps the check clear of a
  // tick.
  EXPECT_NEAR(Volume(), volume - 5 * 0.033f, 1e-4);
  Pass(3);
  EXPECT_EQ(Volume(), 0);
  music.PlayerBgMusic(MusicMgr::Bgm1);
  // Gives a fade left over from before time to spoil the new volume.
  Pass(1);
  EXPECT_EQ(Volume(), volume);
}

TEST_F(MusicTest, ACryLeavesASecondAfterItsEnd) {
  music.PlayerBoy();
  const Ref<Node> cry = root.Find("AudioSource");
  const float length = cry->Get<Sound>()->clip->Length();
  Pass(length + 0.95f);
  EXPECT_TRUE(cry);
  Pass(0.1f);
  EXPECT_FALSE(cry);
  music.PlayerSound("no such sound", 1);
  EXPECT_THAT(LogBook::TakeErrors(), testing::ElementsAre(testing::HasSubstr("no such sound Not found")));
  EXPECT_FALSE(root.Find("AudioSource"));
}
