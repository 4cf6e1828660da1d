/*
 * Checks effects, tweens, the camera shake and the colour conversion by letting time pass frame by
 * frame and looking at the nodes. The effect tests share two small templates and a node at (10,
 * 20), from which offsets are counted. Lifetimes are tested from both sides, just before and just
 * after the expected moment. The expected numbers follow from the lives, ranges and offsets
 * written in the templates.
 */
#include "core/camera_shake.h"
#include "core/effect_mgr.h"
#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/spare/color_hsv.h"
#include "core/spare/tweens.h"
#include "core/time_util.h"
#include "engine/drawing/particles.h"
#include "engine/system/sound.h"
#include "tests/stage.h"

namespace {
class EffectTest : public Stage {
 protected:
  // The children of "FX/Two" live for different times, so the tests can show that the longest
  // life, 1.5 seconds, decides when the whole effect goes.
  EffectTest() {
    Give(
        "FX/Two",
        R"({"sound": {}, "children": [{"particles": {"pictures": [], "life": [0.2, 1.5]}}, {"particles": {"pictures": [], "life": 0.5}}]})");
    Give("EnemyHitEffect", R"({"particles": {"pictures": [], "life": 0.5}})");
    place->SetLocalPosition({10, 20});
  }
  /// Whether it goes after so many seconds, neither earlier nor later.
  bool GoesAfter(float seconds, Ref<Node> effect) {
    // Leaves a margin of 0.05 seconds on either side: for 1.5 the effect must be there at 1.45 and
    // gone at 1.55.
    Pass(seconds - 0.05f);
    const bool wasThere = static_cast<bool>(effect);
    Pass(0.1f);
    return wasThere && !effect;
  }

  EffectMgr& effects = EffectMgr::Instance();
  const Ref<Node> place = Node::Create("place", root);
};
using TweenTest = Stage;
}  // namespace

TEST_F(EffectTest, GoWhenTheirParticlesHaveRunOut) {
  // Shown beside the place, the effect hangs on the root and its offset is added to the position:
  // (10, 20) and (1, 2) give (11, 22). It stays two seconds longer than its longest particle life.
  const Ref<Node> beside = effects.ShowEffect("FX/Two", place, {1, 2}, false);
  EXPECT_EQ(beside->Parent(), &root);
  EXPECT_EQ(beside->LocalPosition(), Vec3(11, 22));
  EXPECT_TRUE(GoesAfter(3.5f, beside));

  // Has to be switched off before the effect is made, whose volume is then 0.
  Hub().m_GameDataMgr->m_SoundOpen = false;
  const Ref<Node> on = effects.ShowEffectLocal("FX/Two", place, {1, 2}, false);
  EXPECT_EQ(on->Parent(), place);
  EXPECT_EQ(on->Get<Sound>()->Volume(), 0);
  EXPECT_TRUE(GoesAfter(1.5f, on));

  // The last argument makes it endless: it outlasts its particle life of 1.5 seconds many times
  // over.
  const Ref<Node> endless = effects.ShowEffectLocal("FX/Two", place, {}, true);
  Pass(10);
  EXPECT_TRUE(endless);

  // The lifetime comes back through the reference, so the caller can wait for the effect.
  float time = 0;
  effects.ShowEffectAtPos("FX/Two", place, {}, time, false);
  EXPECT_EQ(time, 1.5f);
}

TEST_F(EffectTest, BurstWhereAndHowTheyAreShown) {
  // One particle without speed stays where it was born, so its place can be checked exactly.
  Give("FX/Bang", R"({"particles": {"burst": 1, "rate": 0, "speed": 0}})");
  const Color red{1, 0, 0};
  const Ref<Node> bang = effects.ShowEffectChangeColor("FX/Bang", place, {300, 400}, red, false);
  Pass(0.1f);
  Painter painter;
  bang->Get<Particles>()->Draw(painter);
  const auto corners = painter.CornersSince(0);
  ASSERT_EQ(corners.size(), 4u);
  // The middle between two opposite corners is the centre of the particle: (10, 20) plus (300,
  // 400) is (310, 420).
  EXPECT_EQ((corners[0].at + corners[2].at) / 2, (Vec2{310, 420}));
  EXPECT_EQ(corners[0].color, red);
}

TEST_F(EffectTest, HitsAreUsedAgain) {
  const Color red{1, 0, 0};
  const Ref<Node> first = effects.ShowEffectOut("EnemyHitEffect", place, {}, red, false);
  // Longer than the particle life of 0.5 seconds. The node is then only switched off, not
  // destroyed, and waits for its next use.
  Pass(0.6f);
  EXPECT_FALSE(first->IsActive());
  EXPECT_EQ(effects.ShowEffectOut("EnemyHitEffect", place, {}, red, false), first);
  EXPECT_TRUE(first->IsShown());
  // The first one is busy again, so a further hit needs a node of its own.
  EXPECT_NE(effects.ShowEffectOut("EnemyHitEffect", place, {}, red, false), first);
}

TEST_F(TweenTest, RunAsTheirTemplateSays) {
  Give("Moving", R"({"children": [
    {"TweenRotation": {"begin": 0, "end": 90}},
    {"TweenScale": {"begin": 1, "end": 2, "PlayerAwake": true}},
    {"TweenScale": {"begin": 1, "end": 2, "PlayerAwake": true, "IsLoop": true}},
    {"TweenPosition": {"begin": [0, 0], "end": [100, 0], "PlayerAwake": true}}]})");
  const Ref<Node> moving = Build("Moving", root);
  // Moves on by frames of 0.1 seconds and returns the four values as whole numbers, scales in
  // hundredths. The margin of 0.01 keeps the rounding of the sum from adding a frame. Each call
  // continues where the last one stopped.
  const auto state = [&](float seconds) {
    for (float passed = 0; passed < seconds - 0.01f; passed += 0.1f) Loop::Frame(0.1f);
    std::vector<int> all;
    for (const double value : {moving->Child(0)->LocalRotation(), moving->Child(1)->Scale().x * 100,
                               moving->Child(2)->Scale().x * 100, moving->Child(3)->LocalPosition().x})
      all.push_back(static_cast<int>(std::lround(value)));
    return all;
  };
  using testing::ElementsAre;
  EXPECT_THAT(state(0.5f), ElementsAre(45, 150, 150, 50));
  // After 1.5 seconds in all, the turn rests at nine tenths of 90, which is 81, and both scales
  // are halfway back at 1.5.
  EXPECT_THAT(state(1), ElementsAre(81, 150, 150, 0)) << "a turn ends a frame before its end";
  EXPECT_EQ(state(1)[1], 100) << "a single scale returns and stays";
}

TEST_F(TweenTest, TheCameraTremblesForAMoment) {
  const Ref<Camera> camera = Node::Create("Main Camera", root)->Add<Camera>();
  const Ref<CameraShake> shake = camera->node.Add<CameraShake>();
  // The second round shows that a shake can start again after one has ended.
  for (int time = 0; time < 2; ++time) {
    shake->shakeCamera();
    Pass(0.1f);
    EXPECT_NE(camera->viewport, (Rect{0, 0, 1, 1}));
    EXPECT_LE(std::abs(camera->viewport.x), 0.01f);
    // A call in the middle of a shake must neither leave the view displaced nor keep it trembling
    // for more than 0.22 seconds.
    shake->shakeCamera();
    Pass(0.22f);
    EXPECT_EQ(camera->viewport, (Rect{0, 0, 1, 1}));
  }
}

TEST_F(TweenTest, AShakeShowsNothingBeyondTheBackground) {
  const Ref<Camera> camera = Node::Create("Main Camera", root)->Add<Camera>();
  const Ref<CameraShake> shake = camera->node.Add<CameraShake>();
  // In the tall window only x may move, in the wide one only y.
  for (const bool isTall : {true, false}) {
    Canvas::SetWindow(isTall ? Vec2{900, 2100} : Vec2{1200, 1600});
    shake->shakeCamera();
    Pass(0.1f);
    EXPECT_NEAR(isTall ? camera->viewport.y : camera->viewport.x, 0, 1e-6);
    EXPECT_GT(std::abs(isTall ? camera->viewport.x : camera->viewport.y), 1e-6);
    // Lets the shake end before the window changes for the next round.
    Pass(0.3f);
  }
}

TEST(ColorTest, ConvertsThereAndBack) {
  // The grey is the special case: its three parts are equal, so it has no hue to compute.
  for (const Color color :
       {Color{1, 0, 0}, Color{0.2f, 0.6f, 0.4f}, Color{0.5f, 0.1f, 0.9f}, Color{0.3f, 0.3f, 0.3f}}) {
    const Color back = ColorHsv::HSVToRGB(ColorHsv::RGBToHSV(color));
    EXPECT_NEAR(back.r, color.r, 1e-5);
    EXPECT_NEAR(back.g, color.g, 1e-5);
    EXPECT_NEAR(back.b, color.b, 1e-5);
  }
  // The hue runs from 0 to 1, not in degrees: green, at 120 of 360, is a third.
  EXPECT_NEAR(ColorHsv::RGBToHSV({0, 1, 0}).H, 1 / 3.0, 1e-5);
}
