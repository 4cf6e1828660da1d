/*
 * Lets spouts and single drops run in simulated time and checks their number, speed, state and
 * end. Most tests build a scene whose first child collects the drops, so counting its children
 * tells how many are alive. The last two tests use the game's own prefabs to check that a pour
 * repeats exactly and that the view of the liquid follows the window.
 */
#include "engine/drawing/camera.h"
#include "engine/drawing/image.h"
#include "levelkit/liquid/particle_generator.h"
#include "tests/stage.h"

namespace {
class LiquidTest : public Stage {
 protected:
  /// A scene with an object "drops" for what spouts make.
  void Set(const std::string& children) {
    // The four states have different colours, so the colour of a drop reveals its state. The
    // sideways force of 50 makes the pushes countable in its speed.
    Give("LiquidPhysics/DynamicParticle",
         R"({"tag": "DynamicParticle", "layer": "Water", "body": {"turns": false}, "circle": 10,
             "DynamicParticle": {"particleImage": "drop", "waterColor": "#0000ff", "oilColor": "#000000",
                                 "gasColor": "#ffffff", "lavaColor": "#ff0000", "force": [50, 0]},
             "children": [{"id": "drop", "picture": {}}]})");
    // "drops" comes first, which makes it Child(0) and the first object of a test Child(1).
    Give("Scene", R"({"children": [{"id": "drops"}, )" + children + "]}");
    scene = Build("Scene", root);
    drops = scene->Child(0);
  }
  Ref<DynamicParticle> Drop(int index) { return drops->Child(index)->Get<DynamicParticle>(); }
  // A Ref turns false once its node is destroyed, which is how the tests see that a drop has
  // ended.
  Ref<Node> scene, drops;
};
}  // namespace

TEST_F(LiquidTest, ASpoutPoursEverySecondFrame) {
  Set(R"({"at": [0, 50], "ParticleGenerator":
      {"particlesParent": "drops", "particlesState": "Oil", "isAutoShoot": true, "particleForce": [0, 100]}})");
  const auto spout = scene->Child(1)->Get<ParticleGenerator>();
  Pass(1);
  EXPECT_NEAR(drops->ChildCount(), 30, 1);
  EXPECT_EQ(Drop(0)->node.GetBelow<Graphic>()->color, (Color{0, 0, 0, 1}));
  // Stops the steady flow so that the next count depends on the calls of Shoot() alone; two in one
  // frame yield one drop.
  spout->isAutoShoot = false;
  Pass(0.5f);  // lets the last one get away
  const int before = drops->ChildCount();
  spout->Shoot();
  spout->Shoot();
  EXPECT_EQ(drops->ChildCount(), before + 1);
  // Two physics steps of 0.02 seconds. A force of 50 adds 1 to the speed in a step, so two pushes
  // make 2. Upwards, 100 * 0.02 gives 2, less gravity; the tolerance of 0.21 leaves room for one
  // step of gravity, about 0.2.
  Pass(2 / 50.0f);
  const Vec2 velocity = Drop(before)->node.Get<Body>()->velocity;
  EXPECT_NEAR(velocity.x, 2, 0.01f);  // pushed as water, and again as oil
  EXPECT_NEAR(velocity.y, 2 - 9.81f * 0.04f, 0.21f);
  Pass(3.1f);
  EXPECT_EQ(drops->ChildCount(), 0);
}

TEST_F(LiquidTest, StatesDecideHowItEnds) {
  Set(R"({"ParticleGenerator": {"particlesParent": "drops", "particlesState": "GAS"}})");
  scene->Child(1)->Get<ParticleGenerator>()->Shoot();
  Pass(1.4f);
  ASSERT_EQ(drops->ChildCount(), 1);
  EXPECT_GT(drops->Child(0)->Position().y, 50);  // rises
  Pass(0.2f);
  EXPECT_EQ(drops->ChildCount(), 0);

  const Ref<Node> last = Build("LiquidPhysics/DynamicParticle", drops);
  const auto drop = last->Get<DynamicParticle>();
  // Without its own end the drop only shrinks: after 4 seconds it is tiny but still there, until
  // the state NONE removes it.
  drop->IsDestory = false;
  drop->ChangeScale = true;
  Pass(4);
  EXPECT_LT(last->Scale().x, 0.01f);
  EXPECT_GT(last->Scale().x, 0);
  drop->SetState(DynamicParticle::NONE);
  Pass(0.1f);
  EXPECT_FALSE(last);
}

TEST_F(LiquidTest, WaterTurnsToGasOnLavaAndLeavesByADrain) {
  // The floor reaches up to -190, so lava of radius 10 rests on it at -180 and the water falls
  // onto it from above.
  Set(R"({"at": [0, -200], "box": [400, 20]},
         {"at": [0, 200], "tag": "water", "box": {"size": [400, 20], "trigger": true}})");
  const Ref<Node> lava = Build("LiquidPhysics/DynamicParticle", drops);
  lava->Get<DynamicParticle>()->SetState(DynamicParticle::LAVA);
  lava->SetLocalPosition({0, -180});
  const Ref<Node> water = Build("LiquidPhysics/DynamicParticle", drops);
  water->SetLocalPosition({-3, -150});
  Pass(1);
  EXPECT_EQ(water->Get<DynamicParticle>()->State(), DynamicParticle::GAS);
  EXPECT_EQ(lava->Get<DynamicParticle>()->State(), DynamicParticle::LAVA);
  Pass(0.1f);
  EXPECT_TRUE(water);
  water->SetLocalPosition({0, 150});
  water->Get<DynamicParticle>()->Init();
  // One second is less than the 1.4 seconds that gas outlasts in the test above, so it is the
  // drain that takes the drop and not its age.
  Pass(1);
  EXPECT_FALSE(water);
}

TEST_F(Stage, PouringIsTheSameEachTime) {
  std::vector<std::vector<Vec2>> plays;
  for (int play = 0; play < 2; ++play) {
    // The same seed before each play; the positions are then compared without tolerance and in
    // order.
    Random::Seed(7);
    const Ref<Node> scene = Build("Show/Liquid", root);
    Pass(2.5f);
    plays.emplace_back();
    for (const Ref<Node>& drop : scene->Find("drops")->Children()) plays.back().push_back(drop->Position());
    scene->DestroyNow();
    Pass(0.125f);
  }
  // Two empty lists would be equal as well, so the pour has to be a large one.
  EXPECT_GT(plays[0].size(), 200u);
  EXPECT_EQ(plays[0], plays[1]);
}

TEST_F(Stage, TheViewOfTheLiquidFitsTheWindowAndGoesWithItsScene) {
  const Ref<Node> water = Build("LiquidPhysics/Water", root);
  const unsigned layers = Layer::Mask(Layer::Named("Water")) | Layer::Mask(Layer::Named("Gas"));
  EXPECT_EQ(Camera::TakenLayers(), layers);
  Canvas::SetWindow({1080, 2340});
  Pass(0.1f);
  EXPECT_EQ(water->Size(), Canvas::ScreenSize());
  EXPECT_EQ(water->Get<RawImage>()->texture->Size(), Canvas::ScreenSize());
  water->DestroyNow();
  Pass(0.1f);
  // The layers must be given back with the scene, or they would stay reserved for a view that is
  // gone.
  EXPECT_EQ(Camera::TakenLayers(), 0u);
}
