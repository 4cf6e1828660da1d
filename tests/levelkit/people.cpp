#include "levelkit/people.h"

#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "levelkit/action_base.h"
#include "levelkit/soul.h"
#include "tests/levelkit/level_stage.h"

namespace {
/// Counts the arrivals of people.
class Goal : public Component {
 public:
  int arrivals = 0;
  std::string told;
  void Arrived() { ++arrivals; }
  void Told(const Payload& param) { told += param.As<std::string>(); }
};
COMPONENT(Goal);

using testing::ElementsAre;
using testing::HasSubstr;

class PeopleLevel : public ActionModel {
 public:
  STEPS(Nothing = 1)
};
COMPONENT(PeopleLevel);

class CharacterTest : public LevelStage {
 protected:
  CharacterTest() {
    Give("Action/One", R"({"PeopleLevel": {}})");
    GiveSheet("Action", R"({"ActionLevel": 1, "Prefab": "One", "People": 9})");
    GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1})");
    Start();
    people = Build("Game/People", levels().m_Action)->Get<People>();
    goal = Node::Create("goal", levels().m_Action)->Add<Goal>();
  }
  Ref<People> people;
  Ref<Goal> goal;
  std::string Clip() const { return people->peopleSpine->Current()->clip; }
};
}  // namespace

TEST_F(CharacterTest, DiesOnce) {
  Pass(0.6f);
  EXPECT_THAT(level().listPeople, ElementsAre(people));
  people->Play(AnimationType::Death);
  EXPECT_TRUE(people->blood->IsActive());
  people->Death();
  people->Death();
  people->Play(AnimationType::Run1);
  people->InitMove(goal->node.Position(), 5);
  EXPECT_EQ(level().KillNum(), 1);
  EXPECT_EQ(Clip(), "death");
}

TEST_F(CharacterTest, WalksAtTheSameSpeedInEveryWindow) {
  for (const float height : {1920, 2340}) {
    Canvas::SetWindow({1080, height});
    goal->arrivals = 0;
    const Vec3 start = people->moveRoot->Position();
    people->InitMove(start + Vec3(10, 0), 10, {goal.Get(), &Goal::Arrived});
    EXPECT_TRUE(people->ScaleX());
    EXPECT_EQ(Clip(), "walk2");
    Pass(height / 1920 - 0.05f);
    EXPECT_EQ(goal->arrivals, 0);
    Pass(0.1f);
    EXPECT_EQ(goal->arrivals, 1);
    EXPECT_NEAR(Distance(people->moveRoot->Position(), start + Vec3(10, 0)), 0, 0.01f);
    EXPECT_EQ(Clip(), "idle");
  }
  Canvas::SetWindow({1080, 1920});
}

TEST_F(CharacterTest, MovesKeepWhatTheNextOneDoesNotName) {
  const Vec3 here = people->moveRoot->Position();
  people->InitMove(here, 10, "run", "scare1", std::string("a"), {goal.Get(), &Goal::Told});
  Pass(0.1f);
  EXPECT_EQ(Clip(), "scare1");
  people->InitMove(here, 10, {goal.Get(), &Goal::Arrived});
  Pass(0.1f);
  EXPECT_EQ(Clip(), "scare1");
  EXPECT_EQ(goal->told, "aa");
  EXPECT_EQ(goal->arrivals, 1);
}

TEST_F(CharacterTest, WhoDiesDoesNotFlee) {
  goal->node.SetPosition(people->moveRoot->Position() + Vec3(10, 0));
  people->MoveOut(goal->node, {goal.Get(), &Goal::Arrived}, "run", "run");
  EXPECT_EQ(Clip(), "startle");
  Pass(1);
  people->Death();
  Pass(3);
  EXPECT_EQ(goal->arrivals, 0);
}

TEST_F(CharacterTest, FacesWithoutAPictureAreErrors) {
  people->After(0, &People::StartMoveLoop);
  Loop::Guard(*people, "a test", [&] { people->PlayFace(FaceType::TakeSofa); });
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("faceType")));
  people->Cancel(&People::StartMoveLoop);
  people->PlayFace(FaceType::xin);
  EXPECT_EQ(people->peopleFace->Current()->clip, "xin");
}

TEST_F(CharacterTest, AreCarriedOff) {
  Ref<Node> carriers = Build("Game/ActionTakePeople", levels().m_Action);
  carriers->Get<ActionTakePeople>()->TakePeopleOut(people, {goal.Get(), &Goal::Arrived});
  Pass(12);
  EXPECT_EQ(goal->arrivals, 1);
  EXPECT_FALSE(people);
  EXPECT_FALSE(carriers);
}
