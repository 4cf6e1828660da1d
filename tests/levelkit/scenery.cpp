/*
 * Each test describes a small level as JSON, starts it through Set, lets time run with Pass and
 * checks where things ended up. SceneryLevel is the level object that props call back: spouts and
 * triggers reach it by the names offered through COMPONENT, eases through the callback that
 * Counted makes. Both ways end in one counter, which is how the tests learn how often something
 * happened.
 */
#include "core/music_mgr.h"
#include "engine/physics/physics.h"
#include "levelkit/liquid/spout.h"
#include "levelkit/props/bodies.h"
#include "levelkit/props/ease.h"
#include "levelkit/props/effect.h"
#include "levelkit/props/storey.h"
#include "tests/levelkit/level_stage.h"

namespace {
// Both handlers raise the same counter, so a test that uses both has to expect their sum.
class SceneryLevel : public ActionModel {
 public:
  STEPS(Nothing = 1)
  void Count() { ++calls; }
  void Touched(Collider&, Node&) { ++calls; }
  int calls = 0;
};
COMPONENT(SceneryLevel).Offers("Count", &SceneryLevel::Count).Offers("Touched", &SceneryLevel::Touched);

class SceneryTest : public LevelStage {
 protected:
  // Takes the children as comma-separated JSON objects without the outer brackets. The sheets must
  // be given before Start, as they tie level 1 to the prefab "One".
  void Set(const std::string& children, const std::string& fields = "") {
    Give("Action/One",
         R"({"id": "level", "SceneryLevel": {)" + fields + R"(}, "children": [)" + children + "]}");
    GiveSheet("Action", R"({"ActionLevel": 1, "Prefab": "One", "People": 9})");
    GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1})");
    Start();
  }
  Ref<Node> Thing(const std::string& name) { return levels().m_Action->Find(name); }
  SceneryLevel& Level() { return static_cast<SceneryLevel&>(level()); }
  Callback<> Counted() { return {&Level(), &SceneryLevel::Count}; }
};
}  // namespace

TEST_F(SceneryTest, TurnsAddUpSnapAndCallBackOnce) {
  Set(R"({"id": "knob"})");
  const Ref<Node> knob = Thing("knob");
  // The turn of 90 degrees lasts 34 frames of 1/60 s: after 33 the callback has not run, after one
  // more it has. The angle reads back as 270, not -90.
  Ease::Turn(knob, -90, 5, Counted());
  Pass(33 / 60.0f);
  EXPECT_EQ(Level().calls, 0);
  Pass(1 / 60.0f);
  EXPECT_EQ(Level().calls, 1);
  EXPECT_EQ(knob->LocalRotation(), 270);

  // The second turn begins while this one still runs, and their goals add up: 270 - 400 = -130,
  // which reads as 230. The two together call back only once, so the count goes from 1 to 2.
  Ease::Turn(knob, -200, 5, Counted());
  Ease::MoveTo(knob, Vec2{100, 50});
  Pass(0.1f);
  Ease::Turn(knob, -200, 5, Counted());
  Pass(2);
  EXPECT_EQ(Level().calls, 2);
  EXPECT_EQ(knob->LocalRotation(), 230);
  EXPECT_EQ(knob->LocalPosition(), Vec3(100, 50));
  EXPECT_FALSE(Ease::IsEasing(knob));

  Ease::MoveTo(knob, Vec2{90, 50});
  Level().Failed();
  Pass(0.7f);
  EXPECT_EQ(knob->LocalPosition(), Vec3(90, 50)) << "nothing stops half-way when the level ends";
}

TEST_F(SceneryTest, DropsLiveUntilTheyAreCollected) {
  // The drain covers the whole scene but starts inactive, so that drops can gather on the floor
  // until the test switches it on.
  Set(R"({"id": "tap", "Spout": {"most": 12, "color": "#ff0000", "each": "level.Count"}},
         {"id": "floor", "at": [0, -200], "size": [9000, 100], "box": {}},
         {"id": "drain", "active": false, "size": [9000, 600], "box": {"trigger": true},
          "OnTriggerEvent2d": {"compareTag": "DynamicParticle", "destroys": true, "action": "level.Touched"}})");
  const Ref<Spout> tap = Thing("tap")->Get<Spout>();
  tap->Open();
  // Opening an open spout must not double the flow: 0.45 s yields 5 drops in all.
  tap->Open();
  Pass(0.45f);
  tap->Close();
  Pass(1);
  EXPECT_EQ(Level().calls, 5);
  tap->Open();
  Pass(5);
  // The limit of 12 counts the 5 drops from before the pause, so only 7 were added, and opening
  // once more adds none.
  tap->Open();
  EXPECT_EQ(tap->node.ChildCount(), 12);
  EXPECT_EQ(tap->node.GetBelow<Graphic>()->color, (Color{1, 0, 0, 1}));
  Thing("drain")->SetActive(true);
  Pass(0.1f);
  EXPECT_EQ(tap->node.ChildCount(), 0);
  // 12 calls for drops poured and 12 for drops that met the drain make 24.
  EXPECT_EQ(Level().calls, 24);
}

TEST_F(SceneryTest, ASpoutThatPoursForEverLeavesNoHeapOfDrops) {
  Set(R"({"id": "tap", "Spout": {"open": true}})");
  Pass(10);
  // Count goes on growing with the drops poured, while the child count holds only those still
  // there. With no floor or drain here, the spout itself has to get rid of old drops.
  EXPECT_GT(Thing("tap")->Get<Spout>()->Count(), 90);
  EXPECT_LT(Thing("tap")->ChildCount(), 30);
}

TEST_F(SceneryTest, DropsStayInTheirVesselUntilItIsSpilt) {
  Set(R"({"id": "pail", "children": [{"name": "held", "use": "LiquidPhysics/HeldDrop"}]},
         {"at": [0, -200], "size": [900, 100], "box": {}})");
  Pass(4);
  EXPECT_EQ(Thing("held")->LocalPosition(), Vec3());
  Spill(Thing("pail"));
  Pass(2);
  // The floor's top is at -200 + 50 = -150, so the drop comes to rest with its centre about 11
  // above it.
  EXPECT_NEAR(Thing("held")->LocalPosition().y, -139, 2);
}

TEST_F(SceneryTest, DebrisMeetsOnlyTheGround) {
  // Both bricks start at the same spot. If they pushed each other apart, or stopped at the upper
  // box, which is not on the Ground layer, they would miss the expected place.
  Set(R"({"id": "wall", "layer": "Debris", "children": [{"body": "kinematic", "box": [20, 20]}, {"body": "kinematic", "box": [20, 20]}]},
         {"at": [0, -50], "size": [900, 20], "box": {}},
         {"at": [0, -110], "size": [900, 20], "box": {}, "layer": "Ground"})");
  ReleaseAll(Thing("wall"));
  Pass(2);
  // The ground's top is at -110 + 10 = -100, and half a brick of 20 puts the centre at -90. The
  // upper box would have held them at -30.
  for (const Ref<Node>& brick : Thing("wall")->Children())
    EXPECT_NEAR(Distance(brick->LocalPosition(), Vec3(0, -90)), 0, 2);
}

TEST_F(SceneryTest, AFloorBreaksWhereItIsToldAndKeepsItsRelays) {
  Set(R"({"id": "house", "use": "Game/House3", "set": {"storey2/floor": {"OnCollionEvent2d": {"compareTag": "ball", "action": "level.Touched"}}}},
         {"id": "balls", "children": [
           {"at": [-400, 0], "tag": "ball", "body": "kinematic", "circle": 20}, {"at": [-200, 0], "tag": "ball", "body": "kinematic", "circle": 20},
           {"at": [0, 0], "tag": "ball", "body": "kinematic", "circle": 20}, {"at": [400, 0], "tag": "ball", "body": "kinematic", "circle": 20}]})");
  // The storeys are counted from 0, so this is the second one, whose floor was given the relay
  // above.
  const Ref<Storey> storey = levels().m_Action->GetAllBelow<Storey>()[1];
  const Ref<Node> rubble = storey->BreakFloor(-300, -100);
  Pass(0.5f);
  storey->BreakFloor(300, 600);
  ReleaseAll(Thing("balls"));
  Pass(4);
  std::vector<int> heights;
  for (const Ref<Node>& ball : Thing("balls")->Children())
    heights.push_back(static_cast<int>(std::round(ball->LocalPosition().y / 10)) * 10);
  // The balls at -200 and 400 are over the broken stretches and fall one storey further, 400
  // lower. The other two stop on what is left of the floor, and its relay reports them: two calls.
  EXPECT_THAT(heights, testing::ElementsAre(-180, -580, -180, -580));
  EXPECT_EQ(Level().calls, 2);
  EXPECT_EQ(rubble->ChildCount(), 3);
  EXPECT_NEAR(rubble->Child(0)->LocalPosition().y, -380, 20);
}

TEST_F(SceneryTest, EffectsSoundUnlessSoundsAreOffAndPass) {
  Set(R"({"id": "barrel"})");
  // Sounds are counted by the player nodes below the music manager, so the check compares the
  // number before and after each effect.
  const auto players = [&] { return hub.m_MusicMgr->node.ChildCount(); };
  for (const char* name : {"Blast", "Splash", "Shock", "Shards", "Rubble", "Blood_Water", "Fire", "Smoke"}) {
    for (const bool isOn : {true, false}) {
      hub.m_GameDataMgr->m_SoundOpen = isOn;
      const int before = players();
      Effect::Show(Join("FX/", name), Thing("barrel"));
      EXPECT_EQ(players() - before, isOn ? 1 : 0) << name;
    }
  }
  Pass(3.5f);
  // Every effect was shown twice, with sound and without, so two lasting kinds leave four.
  EXPECT_EQ(levels().m_Action->GetAllBelow<Effect>().size(), 4) << "only fire and smoke stay";
}
