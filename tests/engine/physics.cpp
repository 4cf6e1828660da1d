/*
 * Checks bodies, colliders, joints and questions to the physics on small scenes. Set builds a
 * scene, Steps runs frames that each last exactly one physics step, and the tests then read
 * places, velocities or what a Witness noted. Lengths in a scene are 20 to one unit of velocity or
 * gravity, and 50 steps make a second; most expected numbers follow from these two. Places can be
 * written between steps, and the next step has to take them up.
 */
#include "engine/physics/physics.h"

#include "tests/stage.h"

namespace {
/// Notes what touches its object, and can do something about it.
class Witness : public ContactListener {
 public:
  std::vector<std::string> seen;
  std::function<void(Collider&)> react;

  void TriggerEntered(Collider& other) override { Note("in ", other); }
  void TriggerLeft(Collider& other) override { Note("out ", other); }
  void Collided(Collider& other) override { Note("hit ", other); }
  std::vector<std::string> Seen() { return std::exchange(seen, {}); }

 private:
  void Note(const char* what, Collider& other) {
    // The name is copied into the note before react runs, because react may destroy or move the
    // other object.
    seen.push_back(what + other.node.Name());
    if (react) react(other);
  }
};
COMPONENT(Witness);

using testing::ElementsAre;
using testing::IsEmpty;

class PhysicsTest : public Stage {
 protected:
  /// Builds a scene of children and gives the first component of a kind on the named one.
  Ref<Node> Set(const std::string& children) {
    // Each call gives a new text under the same name but does not remove the scene built before;
    // tests that call it in a loop have to do so.
    Give("Scene", R"({"name": "Canvas", "children": [)" + children + "]}");
    scene = Build("Scene", root);
    return scene;
  }
  template <class T>
  Ref<T> The(const char* name) {
    // Goes straight through the result of Find, so the name has to exist in the scene.
    return scene->Find(name)->Get<T>();
  }
  float Y(const char* name) { return scene->Find(name)->LocalPosition().y; }
  void Steps(int count) {
    for (int i = 0; i < count; ++i) Loop::Frame(Time::physicsStep);
  }
  Ref<Node> scene;
};
}  // namespace

TEST_F(PhysicsTest, BodiesFallAlikeInEveryWindow) {
  for (const float unit : {0.05f, 0.041f}) {
    Set(R"({"id": "ball", "at": [100, 500], "body": {"gravity": 2, "velocity": [3, 0]}, "circle": 20})");
    scene->SetScale(unit);
    Steps(50);
    // In one second at twice the gravity the ball falls 9.81 * 2 / 2 = 9.81 units, which is 196.2
    // in the scene; the 6 allows for the fall being added up in steps. Sideways it goes 3 * 20 =
    // 60. Both are local numbers, so the scale of the scene must not show.
    EXPECT_NEAR(Y("ball"), 500 - 9.81f * 20, 6) << unit;
    EXPECT_NEAR(scene->Find("ball")->LocalPosition().x, 160, 0.5f) << unit;
    scene->DestroyNow();
  }
}

TEST_F(PhysicsTest, WritingAPlacePutsTheBodyThere) {
  Set(R"({"id": "floor", "at": [0, -100], "box": [400, 20]},
         {"id": "cart", "at": [0, 300], "children": [{"id": "ball", "body": {}, "circle": 10}]})");
  Steps(20);
  const Vec2 velocity = The<Body>("ball")->velocity;
  EXPECT_NEAR(velocity.y, -9.81f * 0.4f, 0.01f);
  scene->Find("cart")->SetLocalPosition({50, 800});  // takes the falling ball along
  Steps(1);
  // The ball had fallen about 16 below the cart and keeps that distance, 800 - 16, as well as its
  // speed.
  EXPECT_NEAR(scene->Find("ball")->Position().y, 784, 3);
  EXPECT_LT(The<Body>("ball")->velocity.y, velocity.y);
  scene->Find("ball")->SetPosition({0, -60});
  Steps(60);
  // The floor's top is at -90 and the ball's radius 10, so it rests at -80.
  EXPECT_NEAR(scene->Find("ball")->Position().y, -80, 1);
}

TEST_F(PhysicsTest, TriggersNoticeEveryPairOnce) {
  Set(R"({"id": "zone", "box": {"size": [100, 100], "trigger": true}, "Witness": {}},
         {"id": "walker", "at": [-200, 0], "body": "kinematic", "children": [
            {"id": "hand", "at": [20, 0], "circle": 10, "Witness": {}}]},
         {"id": "art", "at": [0, 200], "box": 50})");
  const auto walker = scene->Find("walker");
  const auto zone = The<Witness>("zone"), hand = The<Witness>("hand");
  Steps(2);
  EXPECT_THAT(zone->Seen(), IsEmpty());
  walker->SetLocalPosition({0, 0});
  scene->Find("art")->SetLocalPosition({0, 70});
  Steps(2);
  EXPECT_THAT(zone->Seen(), ElementsAre("in hand", "in art"));
  EXPECT_THAT(hand->Seen(), ElementsAre("in zone"));
  The<Body>("walker")->type = Body::Dynamic;
  The<Body>("walker")->gravity = 0;
  Steps(2);
  The<Body>("walker")->Hold();
  Steps(2);
  // A change of the body's type while the shapes touch must not tell of the same pair again.
  EXPECT_THAT(hand->Seen(), IsEmpty());
  scene->Find("hand")->SetActive(false);
  The<Collider>("art")->Remove();
  Steps(2);
  // A hidden collider is reported as leaving; a removed one is not.
  EXPECT_THAT(zone->Seen(), ElementsAre("out hand"));
}

TEST_F(PhysicsTest, CollisionsNeedADynamicBodyAndBeginOnce) {
  Set(R"({"id": "floor", "box": [400, 20], "Witness": {}},
         {"id": "crate", "at": [0, 19], "body": "kinematic", "box": [40, 20]})");
  const auto floor = The<Witness>("floor");
  const auto crate = The<Body>("crate");
  Steps(3);
  // The crate's lower edge at 9 already overlaps the floor's top at 10, but neither body is
  // dynamic. Release changes that.
  EXPECT_THAT(floor->Seen(), IsEmpty());
  crate->Release();
  Steps(10);
  EXPECT_THAT(floor->Seen(), ElementsAre("hit crate"));
  The<Collider>("crate")->isTrigger = true;
  Steps(40);
  EXPECT_THAT(floor->Seen(), ElementsAre("in crate", "out crate"));
  EXPECT_LT(Y("crate"), -20);
}

TEST_F(PhysicsTest, ListenersMayDestroyAndMoveWhatTouches) {
  Set(R"({"id": "floor", "box": [400, 20], "Witness": {}}, {"id": "basket", "at": [0, 300]},
         {"id": "one", "at": [-50, 21], "body": {}, "circle": 10, "Witness": {}},
         {"id": "two", "at": [0, 21], "body": {}, "circle": 10, "Witness": {}},
         {"id": "three", "at": [50, 21], "body": {}, "circle": 10, "Witness": {}})");
  const auto floor = The<Witness>("floor");
  // The three balls hang 1 above the floor and land together. At the first touch one of the others
  // is destroyed, one hidden, and the touching ball is moved to the basket and held there.
  // Contacts already found for the other two must then be dropped, so the floor hears of one only.
  floor->react = [&](Collider& other) {
    std::vector<Ref<Node>> others = scene->Children();
    std::erase_if(others, [&](const Ref<Node>& each) { return !each->Get<Body>() || each == &other.node; });
    others[0]->DestroyNow();
    others[1]->SetActive(false);
    other.node.SetParent(scene->Find("basket"), Keep::Local);
    other.node.GetAbove<Body>()->Hold();
  };
  Steps(10);
  EXPECT_EQ(floor->Seen().size(), 1u);
  ASSERT_EQ(scene->ChildCount(), 3);
  EXPECT_THAT(scene->Child(2)->Get<Witness>()->Seen(), IsEmpty());
  EXPECT_THAT(scene->Find("basket")->Child(0)->Get<Witness>()->Seen(), ElementsAre("hit floor"));
}

TEST_F(PhysicsTest, NestedAndMirroredBodiesFall) {
  // The picture of a ramp that rises to the right, mirrored: the ball must roll to the right.
  Set(R"({"id": "mirror", "scale": [-1, 1], "children": [
            {"id": "ramp", "polygon": [[-200, 0], [200, 0], [200, 200]]},
            {"id": "outer", "at": [300, 600], "turn": 20, "scale": 2, "body": {}, "circle": 5, "children": [
              {"id": "inner", "at": [200, 0], "body": {"gravity": 0}, "circle": 10}]},
            {"id": "ball", "at": [100, 190], "body": {}, "circle": 20}]})");
  const Vec3 inner = scene->Find("inner")->Position();
  Steps(80);
  EXPECT_GT(scene->Find("ball")->Position().x, -60);
  EXPECT_GT(scene->Find("ball")->Position().y, 0);
  EXPECT_LT(scene->Find("outer")->Position().y, 500);
  // Without gravity the inner body keeps its place in the world, although the object it hangs on
  // falls.
  EXPECT_NEAR(Distance(scene->Find("inner")->Position(), inner), 0, 0.1f);
}

TEST_F(PhysicsTest, MassIsItsOwnNumberAndAForceLastsOneStep) {
  Set(R"({"id": "rod", "body": {"mass": 2, "gravity": 0, "type": "kinematic"}, "box": [400, 20],
          "children": [{"id": "tip", "at": [200, 0], "circle": 50}]})");
  const auto rod = The<Body>("rod");
  rod->Release();
  The<Collider>("tip")->SetEnabled(false);
  rod->AddForce({100, 0});
  Steps(3);
  // 100 * 0.02 / 2 = 1 after the first step; were the force to last, it would be 3 after three.
  EXPECT_NEAR(rod->velocity.x, 1, 1e-3f);
  rod->Hold();
  Steps(1);
  rod->Release();
  The<Collider>("tip")->SetEnabled(true);
  rod->AddForceAt({0, 100}, rod->node.ToWorld({-200, 0}));
  Steps(1);
  // Switching the tip on adds a shape but no mass, so the same push gives the same speed again. It
  // lifts the left end, which turns the rod with the clock, a negative spin.
  EXPECT_NEAR(rod->velocity.Length(), 1, 0.01f);
  EXPECT_LT(rod->spin, 0);
  rod->node.SetActive(false);
  rod->AddForce({100, 0});
  rod->node.SetActive(true);
  Steps(1);
  // A force on a hidden body is lost, while the speed it had is kept.
  EXPECT_NEAR(rod->velocity.Length(), 1, 0.01f);
}

TEST_F(PhysicsTest, ASpringOutlastsItsBodyBeingHeld) {
  Set(R"({"id": "lamp", "at": [0, 500], "body": {}, "spring": {"otherAnchor": [0, 600], "frequency": 2, "damping": 1}})");
  Steps(5);
  The<Body>("lamp")->Hold();
  Steps(5);
  The<Body>("lamp")->Release();
  Steps(50);
  // With no length given, the spring keeps the distance it starts with, 100, so the lamp stays
  // near 500.
  EXPECT_NEAR(Y("lamp"), 500, 3);
}

TEST_F(PhysicsTest, ASpringBetweenHeldBodiesPullsOnceOneIsLetGo) {
  Set(R"({"id": "wheel", "at": [0, 600], "body": "kinematic"},
         {"id": "hook", "at": [0, 300], "body": "kinematic",
          "spring": {"to": "wheel", "otherAnchor": [0, 0], "length": 100, "frequency": 2, "damping": 1}})");
  Steps(5);
  EXPECT_EQ(Y("hook"), 300);
  The<Body>("hook")->Release();
  Steps(100);
  // The wheel is at 600 and the spring 100 long, so the hook is drawn up to about 500.
  EXPECT_NEAR(Y("hook"), 500, 3);
}

TEST_F(PhysicsTest, JointsHoldAndLetGo) {
  Set(R"({"id": "hook", "at": [0, 500], "body": "static"}, {"id": "nail", "at": [100, 500], "body": "static"},
         {"id": "link", "at": [0, 450], "body": {}, "box": [10, 50], "hinge": {"to": "hook", "anchor": [0, 25]}},
         {"id": "weight", "at": [0, 400], "body": {}, "circle": 10, "hinge": {"to": "link", "otherAnchor": [0, -25], "anchor": [0, 25]}},
         {"id": "lamp", "at": [300, 500], "body": {}, "circle": 10, "spring": {"frequency": 2, "damping": 1}})");
  const auto link = The<Hinge>("link");
  Steps(50);
  EXPECT_NEAR(Y("weight"), 400, 2);
  // A spring of frequency f sags by g / (2 * pi * f)^2: 196.2 / 157.9 is about 1.24.
  EXPECT_NEAR(Y("lamp"), 500 - 9.81f * 20 / std::pow(2 * pi * 2, 2.0f), 0.5f);
  EXPECT_EQ(link->Connected(), The<Body>("hook"));
  link->Connect(The<Body>("nail"), {0, 25}, {});
  Steps(200);
  EXPECT_GT(scene->Find("weight")->LocalPosition().x, 20);
  EXPECT_GT(Y("weight"), 380);
  link->SetEnabled(false);
  Steps(100);
  EXPECT_LT(Y("weight"), 100);
  const Vec2 upper = scene->Find("link")->ToWorld({0, -25}), lower = scene->Find("weight")->ToWorld({0, 25});
  // Only the upper hinge was let go, so link and weight fall as a pair, still joined end to end.
  EXPECT_NEAR(Distance(upper, lower), 0, 0.5f);
  scene->Find("link")->DestroyNow();
  Steps(5);
  EXPECT_FALSE(The<Hinge>("weight")->Connected());
}

TEST_F(PhysicsTest, ALongChainHoldsWhileManyDropsFall) {
  constexpr int links = 30;
  std::string things = R"({"id": "link0", "body": "static"})";
  for (int i = 1; i <= links; ++i)
    things += Join(R"(, {"id": "link)", i, R"(", "at": [0, )", 15 - 30 * i, R"(], "box": [12, 26],
      "body": {"mass": 0.25, "gravity": 9, "drag": 0.3, "spinDrag": 3, "velocity": [1, 0]},
      "hinge": {"anchor": [0, 15], "to": "link)",
                   i - 1, "\"}}");
  for (int i = 0; i < 60; ++i)
    things += Join(R"(, {"body": {"turns": false}, "circle": 10, "at": [)", 500 + 30 * i, ", 0]}");
  Set(things);
  const Ref<Node> last = scene->Find(Join("link", links));
  const Vec2 atRest = last->LocalPosition();
  float farthest = 0;
  for (int step = 0; step < 300; ++step) {
    Steps(1);
    // Watched after every step, since a chain that is torn far away and swings back would look
    // right at the end.
    farthest = std::max(farthest, Distance(Vec2(last->LocalPosition()), atRest));
  }
  EXPECT_LT(farthest, 100);
}

TEST_F(PhysicsTest, QuestionsSeeWhatTheGameHasJustMoved) {
  Set(R"({"id": "bomb", "layer": "Boom", "at": [0, 400], "circle": {"radius": 10, "trigger": true}},
         {"id": "wall", "box": [20, 200]})");
  const unsigned boom = Layer::Mask(Layer::Named("Boom"));
  EXPECT_FALSE(Physics::At({0, 100.5f}));
  // No step runs in this test, so the questions themselves have to take up the new place.
  scene->Find("wall")->SetLocalPosition({100, 0});
  EXPECT_EQ(Physics::At({100, 90}), The<Collider>("wall"));
  // The radius counts in units of 20: 21 reaches 420, past the bomb's near edge at 390, while 19
  // reaches only 380.
  EXPECT_EQ(Physics::Within({0, 0}, 21, boom).size(), 1u);
  EXPECT_EQ(Physics::Within({0, 0}, 19, boom).size(), 0u);
  EXPECT_EQ(Physics::Within({0, 0}, 19).size(), 1u);
  const Physics::Hit hit = Physics::Line({0, 0}, {200, 0});
  EXPECT_EQ(hit.collider, The<Collider>("wall"));
  EXPECT_NEAR(hit.point.x, 90, 0.5f);
  EXPECT_FALSE(Physics::Line({0, 0}, {200, 0}, boom));
  EXPECT_FALSE(Physics::Line({0, 0}, {80, 0})) << "it ends before the wall";
}

TEST_F(PhysicsTest, HollowOutlinesHoldWhatFallsIn) {
  Set(R"({"id": "cup", "polygon": [[-60, 0], [60, 0], [60, 100], [50, 100], [50, 10], [-50, 10], [-50, 100], [-60, 100]]},
         {"id": "ball", "at": [0, 200], "body": {}, "circle": 10})");
  Steps(100);
  // The cup's inner floor is at 10, plus the radius of 10. Were the hollow filled in, the ball
  // would lie at 110.
  EXPECT_NEAR(Y("ball"), 20, 1);
}

TEST_F(PhysicsTest, ImpossiblePlacesAndShapesEndNothing) {
  Set(R"({"id": "ball", "body": {}, "circle": 10}, {"id": "flat", "scale": 0, "body": {}, "box": 10},
         {"id": "line", "body": {}, "polygon": [[0, 0], [10, 0]]})");
  The<Body>("ball")->velocity = {NAN, INFINITY};
  scene->Find("flat")->SetLocalPosition({NAN, 0});
  Steps(3);
  // Numbers that are not finite must not reach the ball's place, where each later step would carry
  // them on.
  EXPECT_NEAR(Y("ball"), 0, 2);
}

TEST_F(PhysicsTest, BodiesAreDrawnBetweenTheirSteps) {
  Set(R"({"id": "ball", "body": {"gravity": 0, "velocity": [6, 0], "spin": 60, "spinDrag": 0},
          "children": [{"picture": {}, "size": [10, 10]}]})");
  const Ref<Node> ball = scene->Find("ball");
  const auto drawn = [&] {
    const Matrix* lag = Canvas::InOrder().front().how.lag;
    // The lag leads from the place the rules see to the one shown; a null pointer means that both
    // are the same.
    return (lag ? *lag : Matrix{}) * ball->WorldMatrix();
  };
  Pass(0.05f);
  for (int frame = 0; frame < 12; ++frame) {
    const Matrix before = drawn();
    ball->SetScale(ball->Scale() * 0.99f);  // as drops do
    Pass(1 / 60.0f);
    // 6 * 20 = 120 a second makes 2 in each frame of 1 / 60 and 2.4 in each step. So the picture
    // moves evenly while the position jumps in multiples of 2.4.
    EXPECT_NEAR(drawn().tx - before.tx, 2, 0.01) << frame;
    EXPECT_NEAR(drawn().Degrees() - before.Degrees(), 1, 0.01) << frame;
    EXPECT_NEAR(std::remainder(ball->Position().x, 2.4f), 0, 0.01) << "the rules see whole steps";
  }
  ball->SetPosition({500, 0});
  EXPECT_EQ(drawn().tx, 500) << "what is put somewhere shows there";
}

TEST_F(PhysicsTest, ShapesSitInTheMiddleOfTheirRectangle) {
  for (const char* shape :
       {R"("box": {})", R"("box": [40, 40])", R"("circle": 20)", R"("capsule": [20, 40])"}) {
    Set(Join(R"({"size": [100, 200], "pivot": [0, 0], )", shape, "}"));
    EXPECT_TRUE(Physics::At({50, 100})) << shape;
    // A shape centred on the pivot instead would cover this place.
    EXPECT_FALSE(Physics::At({-5, -5})) << shape;
    // The next round gives another text under the same name, so the old objects and the JSON kept
    // from them go first.
    Loop::Reset();
    DropUnusedJson();
  }
}
