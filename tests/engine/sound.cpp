/*
 * Plays sounds against the game's clock: one has to last as long as its clip, and another falls
 * silent when its node is switched off.
 */
#include "engine/system/sound.h"

#include "tests/stage.h"

using SoundTest = Stage;

TEST_F(SoundTest, PlaysForTheLengthOfItsClip) {
  Ref<Sound> sound = Node::Create("it", root)->Add<Sound>();
  sound->clip = LoadSoundClip("Music/boy");
  ASSERT_TRUE(sound->clip);
  EXPECT_GT(sound->clip->Length(), 0.2f);
  sound->Play();
  // Stops 0.05 s short of the end; the next step goes 0.05 s past it.
  Pass(sound->clip->Length() - 0.05f);
  EXPECT_TRUE(sound->IsPlaying());
  Pass(0.1f);
  EXPECT_FALSE(sound->IsPlaying());

  Ref<Sound> music = Node::Create("music", root)->Add<Sound>();
  music->clip = LoadSoundClip("Music/Bgm");
  music->isLooping = true;
  music->Play();
  EXPECT_NEAR(music->clip->Length(), 86.4, 0.1);
  Pass(1);
  EXPECT_TRUE(music->IsPlaying());
  music->node.SetActive(false);
  // No frame runs in between, so the silence must be immediate.
  EXPECT_FALSE(music->IsPlaying());
  EXPECT_FALSE(LoadSoundClip("Music/none"));
}
