/*
 * Builds small scenes from text, without a level, and checks what the props in them do as time
 * passes: relays, fades, blasts, walks, patrols and followers. Set puts the children below a node
 * with the id \"scene\" that carries a Bell. The props ring the Bell through a name in the text or
 * through a callback, and Rung hands over the calls in their order and empties the list, so each
 * check sees just what came since the last.
 */
#include "engine/drawing/graphic.h"
#include "levelkit/props/blast.h"
#include "levelkit/props/contact_relay.h"
#include "levelkit/props/hide_obj.h"
#include "levelkit/spare/moves.h"
#include "tests/levelkit/level_stage.h"

namespace {
/// Notes who calls it.
class Bell : public Component {
 public:
  std::vector<std::string> rung;
  void Hit(Collider& other, Node& own) { rung.push_back(own.Name() + " " + other.node.Name()); }
  void Plain() { rung.push_back("plain"); }
  void With(const Payload& param) { rung.push_back("with " + param.As<std::string>()); }
  std::vector<std::string> Rung() { return std::exchange(rung, {}); }
};
// Offers makes the method known by name, which lets the scene text call it as scene.Hit.
COMPONENT(Bell).Offers("Hit", &Bell::Hit);

using testing::ElementsAre;
using testing::IsEmpty;

class PropTest : public Stage {
 protected:
  void Set(const std::string& children) {
    Give("Scene", R"({"id": "scene", "Bell": {}, "children": [)" + children + "]}");
    scene = Build("Scene", root);
    bell = scene->Get<Bell>();
  }
  template <class T>
  Ref<T> The(const char* name) {
    return scene->Find(name)->Get<T>();
  }
  Vec3 At(const char* name) { return scene->Find(name)->LocalPosition(); }
  Ref<Node> scene;
  Ref<Bell> bell;
};
}  // namespace

TEST_F(PropTest, RelaysTellOfTheirTagOnly) {
  // The egg falls through the zone and then onto the floor. It is heard twice in the zone because
  // the second relay lists the action twice; the relay without a tag tells of nothing. The stone
  // has no tag and rings nowhere.
  Set(R"({"id": "floor", "box": [400, 20], "OnCollionEvent2d": {"compareTag": "egg", "action": "scene.Hit"}},
         {"id": "zone", "at": [0, 100], "box": {"size": [400, 20], "trigger": true}, "OnTriggerEvent2d": [
            {"action": "scene.Hit"}, {"compareTag": "egg", "action": ["scene.Hit", "scene.Hit"]}]},
         {"id": "egg", "tag": "egg", "at": [-50, 150], "body": {}, "circle": 10},
         {"id": "stone", "at": [50, 150], "body": {}, "circle": 10})");
  Pass(2);
  EXPECT_THAT(bell->Rung(), ElementsAre("zone egg", "zone egg", "floor egg"));
}

TEST_F(PropTest, ThingsFadeWithinASecond) {
  Set(R"({"id": "note", "picture": {"color": [1, 1, 1, 0.4]}, "children": [
            {"id": "hidden", "picture": {"color": [1, 1, 1, 0]}}, {"id": "text", "picture": {}}]})");
  const Ref<Node> note = scene->Find("note");
  note->Add<HideObj>()->InitHide(0.5f);
  // Nothing changes before the delay of 0.5 s is over. At 1 s half of the fading second has passed
  // and the alpha is 0.5 even for the note that began at 0.4: the fade sets the value instead of
  // scaling it. What was at 0 stays there, or it would flash up.
  Pass(0.45f);
  EXPECT_FLOAT_EQ(The<Graphic>("note")->color.a, 0.4f);
  Pass(0.55f);
  EXPECT_NEAR(The<Graphic>("note")->color.a, 0.5f, 0.05f);
  EXPECT_NEAR(The<Graphic>("text")->color.a, 0.5f, 0.05f);
  EXPECT_EQ(The<Graphic>("hidden")->color.a, 0);
  Pass(0.6f);
  EXPECT_FALSE(note);
}

TEST_F(PropTest, ABlastThrowsAgainWhatItHasThrown) {
  Set(R"({"id": "bomb", "AddExplosion": {}},
         {"id": "near", "layer": "Boom", "at": [100, 0], "body": {"gravity": 0}, "circle": 10},
         {"id": "far", "layer": "Boom", "at": [-900, 0], "body": {"gravity": 0}, "circle": 10},
         {"id": "wall", "at": [0, 50], "body": {"gravity": 0}, "circle": 10})");
  // Only what is in the layer \"Boom\" and within reach is thrown: the wall is close but in
  // another layer, and the other one is 900 away. The second blast leaves nothing of the 5 along
  // x, so it replaces the velocity and does not add to it.
  The<AddExplosion>("bomb")->AddExplosionRange();
  const auto near = The<Body>("near");
  EXPECT_NEAR(Distance(near->velocity, Vec2{5, 0}), 0, 1e-3f);
  EXPECT_EQ(The<Body>("far")->velocity, Vec2{});
  EXPECT_EQ(The<Body>("wall")->velocity, Vec2{});
  near->node.SetLocalPosition({0, 300});
  The<AddExplosion>("bomb")->AddExplosionRange();
  EXPECT_NEAR(Distance(near->velocity, Vec2{0, -5}), 0, 1e-3f);  // beyond its force it is drawn in
}

TEST_F(PropTest, MovesCallBackAndKeepWhatTheyWereTold) {
  Set(R"({"id": "car", "scale": 0.5, "Move": {}})");
  const auto car = The<Move>("car");
  car->Init({10, 0}, 10, "run", "stand", Payload("a"), {bell.Get(), &Bell::With});
  // Walking to the right mirrors the picture. The sign is all that counts here: the scale of 0.5
  // has given way to 1.
  EXPECT_EQ(car->node.Scale(), (Vec2{-1, 1}));
  Pass(1.1f);
  EXPECT_THAT(bell->Rung(), ElementsAre("with a"));
  // The second walk names neither an end clip nor a payload, so both stay from the first, and the
  // older callback rings after the new one.
  car->Init({0, 0}, 10, {bell.Get(), &Bell::Plain});
  EXPECT_EQ(car->node.Scale(), (Vec2{1, 1}));
  EXPECT_EQ(car->endAni, "stand");
  Pass(1.1f);
  EXPECT_THAT(bell->Rung(), ElementsAre("plain", "with a"));
  car->Init({10, 0}, 10, none);
  Pass(0.5f);
  car->Stop();
  Pass(1);
  EXPECT_NEAR(car->node.Position().x, 5, 0.2f);
  EXPECT_THAT(bell->Rung(), IsEmpty());
}

TEST_F(PropTest, PatrolsStandStillOutsideThePlay) {
  GameMgr& game = *Hub().m_GameMgr;
  game.SetEnabled(false);  // there is no level to run
  game.SetGameState(GameState::Gaming);
  Set(R"({"id": "a"}, {"id": "b", "at": [10, 0]}, {"id": "mouse", "MoveLoop": {"BeginPoint": "a", "EndPoint": "b"}})");
  Pass(2);
  EXPECT_NEAR(At("mouse").x, 5, 0.5f);
  // Only the 2 + 3 s of play move the mouse; the second in between must leave it exactly where it
  // is.
  game.SetGameState(GameState::Pause);
  const Vec3 place = At("mouse");
  Pass(1);
  EXPECT_EQ(At("mouse"), place);
  game.SetGameState(GameState::Gaming);
  Pass(3);
  EXPECT_NEAR(At("mouse").x, 5, 0.5f);  // on its way back
  The<MoveLoop>("mouse")->Stop();
  // After Stop the same component makes a single walk: 4 s later the mouse is still at the goal
  // and has rung once.
  The<MoveLoop>("mouse")->Init({0, 10}, 10, {bell.Get(), &Bell::Plain});
  Pass(4);
  EXPECT_EQ(At("mouse"), Vec3(0, 10));
  EXPECT_THAT(bell->Rung(), ElementsAre("plain"));
}

TEST_F(PropTest, CloudsStartOverAndFollowersKeepTheirDistance) {
  Set(R"({"id": "cloud", "at": [50, 0], "CloudMove": {"beginPos": [0, 0], "endPos": [100, 0], "moveSpeed": 10}},
         {"id": "bird", "at": [50, 20], "Fllow": {"targent": "cloud"}})");
  Pass(1);
  EXPECT_NEAR(At("cloud").x, 83, 1);
  EXPECT_NEAR(At("bird").x, 83, 1);
  Pass(1);
  // The cloud gains 33 a second, so it would be at 116. It passes the end at 100 and goes on from
  // 0, which leaves about 17.
  EXPECT_NEAR(At("cloud").x, 17, 2);
  EXPECT_EQ(At("bird").y, 20);
}
