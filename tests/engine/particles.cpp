/*
 * Runs a particle source for set times and counts what it paints, four corners to a particle, to
 * check burst, rate, end, loop and stop.
 */
#include "engine/drawing/particles.h"

#include "tests/stage.h"

namespace {
class ParticleTest : public Stage {
 protected:
  /// How many show now.
  static int Flying(const Ref<Particles>& particles) {
    Painter painter;
    particles->Draw(painter);
    return static_cast<int>(painter.CornerCount()) / 4;
  }
};
}  // namespace

TEST_F(ParticleTest, ThrowFlyAndEnd) {
  Give("Sparks", R"({"particles": {"seconds": 0.5, "rate": 20, "burst": 3, "life": [0.2, 0.2]}})");
  const Ref<Particles> sparks = Build("Sparks", root)->Get<Particles>();
  Loop::Frame(0.001f);
  EXPECT_EQ(Flying(sparks), 3) << "they start by themselves, with a burst";
  sparks->Play();
  Loop::Frame(0.001f);
  EXPECT_EQ(Flying(sparks), 3) << "and only once";
  Pass(0.4f);
  // 20 a second, each living 0.2 seconds, keep 20 * 0.2 = 4 in the air; the burst is long gone.
  EXPECT_EQ(Flying(sparks), 4);
  Pass(0.6f);
  EXPECT_EQ(Flying(sparks), 0);
  EXPECT_FALSE(sparks->IsPlaying());

  sparks->isLooped = true;
  sparks->Play();
  Pass(3.1f);
  EXPECT_GT(Flying(sparks), 0);
  sparks->Stop();
  EXPECT_GT(Flying(sparks), 0) << "what flies goes on";
  Pass(0.3f);
  EXPECT_EQ(Flying(sparks), 0);
}
