/*
 * Puts one person into a running level and checks, by the clip shown, the kills counted and the
 * callbacks received, how the person moves, looks, flees and dies. The fixture starts a level from
 * sheets and prefabs written as text, then builds the person and a goal below the level's action
 * node. Pass lets the time run in which walks, looks and falls take place, so many tests check
 * shortly before and shortly after a computed moment. Tests that need floors, crowds or falling
 * things add them through Set.
 */
#include "levelkit/people/people.h"

#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "engine/physics/physics.h"
#include "levelkit/game/action_base.h"
#include "levelkit/people/soul.h"
#include "levelkit/spare/moves.h"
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
  void OnTriggerEnterEvent(Collider& other, Node&) override { heard.push_back(other.node.tag); }
  // Tags in the order of the strikes, so a test sees both what was reported and what was left out.
  std::vector<std::string> heard;
};
COMPONENT(PeopleLevel);

class CharacterTest : public LevelStage {
 protected:
  // The prefab and the sheets have to be there before Start, which opens the level from them. The
  // person and the goal come after it, because m_Action belongs to the running level.
  CharacterTest() {
    Give("Action/One", R"({"PeopleLevel": {}})");
    GiveSheet("Action", R"({"ActionLevel": 1, "Prefab": "One", "People": 9})");
    GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1})");
    Start();
    people = Build("Game/People", levels().m_Action)->Get<People>();
    goal = Node::Create("goal", levels().m_Action)->Add<Goal>();
  }
  /// A scene of its own in the level, with these objects.
  Ref<Node> Set(const std::string& children) {
    // The counter gives each scene a path of its own, so a second call in one test does not
    // replace the text of the first.
    const std::string path = Join("Action/Set", ++sets);
    Give(path, R"({"children": [)" + children + "]}");
    return Build(path, levels().m_Action);
  }
  int sets = 0;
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
  // Playing the death clip already shows the blood, but the kill is counted once however often
  // Death is called. Neither a clip nor a move that comes later replaces the death clip.
  people->Death();
  people->Death();
  people->Play(AnimationType::Run1);
  people->InitMove(goal->node.Position(), 5);
  EXPECT_EQ(level().KillNum(), 1);
  EXPECT_EQ(Clip(), "death");
}

TEST_F(CharacterTest, TheSoulRisesFromWhereTheBodyHasFallen) {
  // Links the real prefab into the folder of the test. The path is relative, so the test has to
  // run from the directory that holds assets.
  std::filesystem::create_symlink(std::filesystem::absolute("assets/Action/Soul.json"),
                                  folder / "Action/Soul.json");
  const Ref<Soul> soul = Build("Action/Soul", levels().m_Action)->Get<Soul>();
  people->Die();
  soul->Init(people->peopleSpine->node);
  Pass(0.5f);
  // The body moves half a second after Init, and the soul still has to turn up at the new place.
  // It therefore reads the position late, not in Init. Once risen it stays where it is when the
  // body moves again, and it comes to its end even though the body is destroyed.
  people->moveRoot->SetPosition({20, -30});
  Pass(0.6f);
  EXPECT_LT(Distance(soul->node.Position(), people->peopleSpine->node.Position()), 0.01f);
  const Vec3 there = soul->node.Position();
  people->moveRoot->SetPosition({0, 0});
  Pass(0.1f);
  EXPECT_EQ(soul->node.Position(), there) << "it has left the body";
  people->node.Destroy();
  Pass(5);
  EXPECT_FALSE(soul);
}

TEST_F(CharacterTest, IsNearAPlaceOneStepBeforeIt) {
  for (const float height : {1440, 2340}) {
    Canvas::SetWindow({1080, height});
    // The person stands 50 units away in the space of the goal's parent, so 60 must be near and 40
    // must not. Both heights give the same answer only if the distance is measured in that space
    // and not in world units.
    people->moveRoot->SetPosition(goal->node.Parent()->ToWorld({-50, 0}));
    goal->node.SetLocalPosition({0, 0});
    EXPECT_TRUE(people->IsNear(goal->node, 60));
    EXPECT_FALSE(people->IsNear(goal->node, 40));
  }
  Canvas::SetWindow({1080, 1920});
}

TEST_F(CharacterTest, CollapsesWithoutKetchupAndWithoutAFace) {
  people->Flee(goal->node);
  // Collapse comes in the middle of a flight, so it has to end the run as well as count the kill.
  Pass(0.3f);
  people->Collapse();
  Pass(0.05f);
  EXPECT_EQ(Clip(), "death");
  EXPECT_EQ(level().KillNum(), 1);
  EXPECT_FALSE(people->blood->IsActive());
  EXPECT_FALSE(people->peopleFace->node.IsShown());
}

TEST_F(CharacterTest, WalksAtTheSameSpeedInEveryWindow) {
  for (const float height : {1440, 1920, 2340}) {
    Canvas::SetWindow({1080, height});
    goal->arrivals = 0;
    // Each walk starts where the last one ended, so the goal is set from here and not from a fixed
    // place.
    const Vec3 start = people->moveRoot->Position();
    people->InitMove(start + Vec3(10, 0), 10, {goal.Get(), &Goal::Arrived});
    EXPECT_TRUE(people->ScaleX());
    EXPECT_EQ(Clip(), "walk2");
    // 10 units at speed 10 take 1 s up to a height of 1920 and longer above it: 2340 / 1920 = 1.22
    // s. The two checks lie 0.05 s before and 0.05 s after that moment.
    Pass(std::max(height, 1920.0f) / 1920 - 0.05f);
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
  // The goal is where the person already stands, so the move arrives at once. The second move
  // names no end clip and no payload, yet it ends in \"scare1\" and calls Told again: \"a\" has
  // become \"aa\", while Arrived was called once.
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
  // The startle comes before the run, so for a while the person shows this clip and not the one
  // asked for.
  EXPECT_EQ(Clip(), "startle");
  Pass(1);
  people->Death();
  // Long enough for the flight to have ended if death had not cancelled it.
  Pass(3);
  EXPECT_EQ(goal->arrivals, 0);
}

TEST_F(CharacterTest, LooksUpForASecondUnlessItIsBusy) {
  people->IdleType = AnimationType::Idle2;
  people->LookUp(FaceType::wenhao);
  Pass(0.8f);
  // The second look starts the second anew. At 1.6 s the first would be over, but the look now
  // lasts until 1.8 s, and at 1.9 s the person is back in the clip of IdleType.
  people->LookUp();
  Pass(0.8f);
  EXPECT_EQ(Clip(), "lookup");
  Pass(0.3f);
  EXPECT_EQ(Clip(), "idle2");

  people->Play(AnimationType::Drink_Coffee);
  // Someone busy with a clip of their own changes the face and keeps the clip.
  people->LookUp(FaceType::xin);
  EXPECT_EQ(Clip(), "drink_coffee");
  EXPECT_EQ(people->peopleFace->Current()->clip, "xin");

  // A walk that shows \"idle\" looks like standing still, so LookUp cannot go by the clip alone to
  // tell whether the person is free.
  people->InitMove(people->moveRoot->Position() + Vec3(10, 0), 10, "idle", "", {});
  people->LookUp();
  EXPECT_EQ(Clip(), "idle");

  people->Stop();
  people->LookUp();
  // The walk of 20 units at speed 10 lasts 2 s, so it is still under way when the look that began
  // before it runs out after 1 s.
  people->InitMove(people->moveRoot->Position() + Vec3(20, 0), 10);
  Pass(1.1f);
  EXPECT_EQ(Clip(), "walk2") << "the end of the look stops no walk";
}

TEST_F(CharacterTest, FacesWithoutAPictureAreErrors) {
  people->After(0, &People::StartMoveLoop);
  // Guard turns the failure into a logged error. Taking the errors both checks the text and
  // empties the log.
  Loop::Guard(*people, "a test", [&] { people->PlayFace(FaceType::TakeSofa); });
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("faceType")));
  people->Cancel(&People::StartMoveLoop);
  people->PlayFace(FaceType::xin);
  EXPECT_EQ(people->peopleFace->Current()->clip, "xin");
}

TEST_F(CharacterTest, AreCarriedOff) {
  // Half of 1440 is 720, so carriers that start beyond -780 are out of sight even in this wide
  // window.
  Canvas::SetWindow({1440, 1920});
  Ref<Node> carriers = Build("Game/ActionTakePeople", levels().m_Action);
  carriers->Get<ActionTakePeople>()->TakePeopleOut(people, {goal.Get(), &Goal::Arrived});
  for (const Ref<People>& carrier : carriers->GetAllBelow<People>())
    EXPECT_LT(carrier->node.LocalPosition().x, -780) << "in plain view";
  Pass(12);
  EXPECT_EQ(goal->arrivals, 1);
  // The person and the carriers are both gone afterwards, which the Refs show by turning false.
  EXPECT_FALSE(people);
  EXPECT_FALSE(carriers);
}

TEST_F(CharacterTest, NothingKeepsWhoFleesFromLosingTheLevel) {
  goal->node.SetPosition(Vec3(12, 0));
  people->Flee(goal->node, 1, 12);
  // Each round tries what would stop or redirect an ordinary walk, even a second Flee. Six rounds
  // make 1.92 s with the flight still going on, and 0.2 s later it is through, so none of the
  // calls may delay it or start it again.
  for (int i = 0; i < 6; ++i) {
    people->Stop();
    people->InitMove(Vec3(-20, 0), 5, {goal.Get(), &Goal::Arrived});
    people->StartMoveLoop();
    people->Flee(people->node, 1, 12, {});
    people->Play(AnimationType::Idle, true);
    Pass(0.32f);
  }
  EXPECT_EQ(Clip(), "run2");
  EXPECT_TRUE(game.IsGaming());
  Pass(0.2f);
  EXPECT_TRUE(level().isSucess);
  EXPECT_EQ(goal->arrivals, 0);
  people->Die();
  EXPECT_FALSE(people->isDeath) << "it has got away";
}

TEST_F(CharacterTest, WhoIsKilledOnTheRunLosesNothing) {
  goal->node.SetPosition(Vec3(10, 0));
  people->Flee(goal->node, 0);
  Pass(0.5f);
  people->Play(AnimationType::Death_Car);
  people->Death();
  Pass(2);
  // Half a second covers about 5 of the 10 units. The 2 s after the death would be enough for the
  // rest, so standing at 5 shows that the run has ended.
  EXPECT_NEAR(people->moveRoot->Position().x, 5, 0.3f);
  EXPECT_EQ(Clip(), "death_car");
  EXPECT_TRUE(game.IsGaming());
}

TEST_F(CharacterTest, ACrowdIdlesOutOfStepAndByItsOwnClips) {
  const auto crowd = Set(R"({"use": "Game/People", "People": {"TrackTime": 0.5}},
                            {"use": "Game/People", "People": {"TrackTime": 2}},
                            {"use": "Game/People", "People": {"IdleType": "Idle2"}})")
                         ->GetAllBelow<People>();
  const auto shown = [&](int who) { return crowd[who]->peopleSpine->Current()->ShownTime(); };
  people->Play(AnimationType::Idle_key, true);
  Pass(7);
  // The same 7 s pass for both, so the offsets stay apart by 2 - 0.5 = 1.5 s.
  EXPECT_NEAR(shown(1) - shown(0), 1.5f, 0.1f);
  EXPECT_EQ(Clip(), "idle_key");
  for (int i = 0; i < 10; ++i) {
    const float before = shown(2);
    Pass(0.2f);
    EXPECT_NE(shown(2), before) << "it stands still";
  }
}

TEST_F(CharacterTest, AreTappedAndHitAtTheHead) {
  const Ref<Node> hat = Set(R"({"at": [0, 200], "size": [40, 40]})")->Child(0);
  EXPECT_TRUE(Gutil::IsRectTransformOverlap(hat, people->moveRoot));
  Pass(0.1f);
  finger.Tap(Canvas::WorldToScreen(hat->Position()));
  // Current is empty until a face has been shown, so this has to stop the test before the next
  // line reads the clip.
  ASSERT_TRUE(people->peopleFace->Current());
  EXPECT_EQ(people->peopleFace->Current()->clip, "wenhao");
}

TEST_F(CharacterTest, TagsTellWhatStrikesAndWhatKills) {
  // The leaf starts lower than the nut and strikes first, but it is not the tag in hitBy and so is
  // not heard. The safe falls from 900 and is still in the air at the first checks, which keeps
  // the strike apart from the kill.
  const Ref<People> target = Set(R"(
      {"use": "Game/People", "at": [300, 0], "People": {"hitBy": "nut", "killedBy": ["safe"], "deathType": "Death2"}},
      {"tag": "leaf", "at": [300, 280], "body": {"gravity": 8}, "circle": 10},
      {"tag": "nut", "at": [300, 320], "body": {"gravity": 8}, "circle": 10},
      {"tag": "safe", "layer": "Debris", "at": [300, 900], "body": {"gravity": 8}, "circle": 10})")
                                 ->GetBelow<People>();
  Pass(0.6f);
  EXPECT_THAT(static_cast<PeopleLevel&>(level()).heard, ElementsAre("nut"));
  EXPECT_FALSE(target->isDeath);
  Pass(0.6f);
  EXPECT_EQ(target->peopleSpine->Current()->clip, "death2");
  EXPECT_EQ(level().KillNum(), 1);
}

TEST_F(CharacterTest, FallsOntoAFloorThatKillsAndLiesLow) {
  Set(R"({"at": [0, -450], "size": [900, 100], "box": {}, "OnCollionEvent2d": {"compareTag": "people", "kills": "Death"}})");
  people->Fall({300, 0});
  Pass(2);
  EXPECT_TRUE(people->isDeath);
  // The floor has its middle at -450 and is 100 high, so its top is at -400. The body of the dead
  // is low: there is something 30 above the root and nothing at 120.
  EXPECT_NEAR(people->moveRoot->LocalPosition().y, -400, 3);
  EXPECT_TRUE(Physics::At(people->moveRoot->ToWorld({0, 30})));
  EXPECT_FALSE(Physics::At(people->moveRoot->ToWorld({0, 120})));
}

TEST_F(CharacterTest, WhoTumblesLandsOnTheFeet) {
  Set(R"({"at": [0, -450], "size": [3000, 100], "box": {}})");
  const Ref<Body> body = people->moveRoot->Get<Body>();
  body->canTurn = true;
  body->spin = 140;
  people->Fall();
  Pass(4);
  // Lying on the side is the precondition for what follows: without it Land would have nothing to
  // set upright. The wide floor leaves room to roll.
  ASSERT_NEAR(people->moveRoot->LocalRotation(), 90, 5);
  people->Land();
  Pass(1);
  EXPECT_EQ(people->moveRoot->LocalRotation(), 0);
  EXPECT_NEAR(people->moveRoot->LocalPosition().y, -400, 8);
}

TEST_F(CharacterTest, ALevelGivesThemClipsAndTemplatesOfItsOwn) {
  Give("Action/Waver",
       R"({"from": "Spine/npc5/npc5_SkeletonData", "clips": {"wave": {"0.3": {"upperArmNear": 120}}}})");
  // The template hands its own rig to the common person, and the scene below sets a tag on the
  // inner node Move from outside. The follower names that node by a path through the id.
  Give("Action/Guard", R"({"use": "Game/People", "People": {"rig": "Action/Waver"}})");
  const Ref<Node> scene = Set(R"({"id": "guard", "use": "Action/Guard", "set": {"Move": {"tag": "guard"}}},
                                 {"Fllow": {"targent": "guard/Move"}})");
  people = scene->GetBelow<People>();
  people->Play("wave");
  EXPECT_EQ(Clip(), "wave");
  EXPECT_EQ(people->moveRoot->tag, "guard");
  EXPECT_EQ(scene->GetBelow<Fllow>()->targent, people->moveRoot);
}

TEST_F(CharacterTest, TheSurvivorsAreThoseWhoAreStillThereAsTheyLooked) {
  Give("Action/Waver", R"({"from": "Spine/npc5/npc5_SkeletonData"})");
  Set(R"({"use": "Game/People", "People": {"peopleType": 7}},
         {"use": "Game/People", "People": {"peopleType": 7, "rig": "Action/Waver"}})");
  Pass(0.6f);
  // The person of the fixture goes before the list is made and must be missing from it. Of the two
  // left, one shows the picture of type 7 and the other the rig that takes its place.
  people->node.DestroyNow();
  level().InitPeopleOut();
  EXPECT_THAT(level().listPeopleOut, ElementsAre("Spine/npc7/npc7_SkeletonData", "Action/Waver"));
}

TEST_F(CharacterTest, WalkersGoOnlyWhileTheLevelIsPlayed) {
  const Ref<Node> scene = Set(R"({"Action4_People": {}}, {"Action7_PeopleUp": {}})");
  scene->Child(0)->Get<Action4_People>()->Init({10, 0}, 10, "run2", {goal.Get(), &Goal::Arrived});
  scene->Child(1)->Get<Action7_PeopleUp>()->Init({10, 2}, 10, {goal.Get(), &Goal::Arrived});
  Pass(0.5f);
  EXPECT_EQ(goal->arrivals, 1);
  // The goal was (10, 2), but this walker only goes up: x stays 0, and 2 units are done well
  // within the half second. The other is halfway along its 10 units when the level is lost, and
  // stays there.
  EXPECT_NEAR(Distance(scene->Child(1)->Position(), Vec3(0, 2)), 0, 0.01f);
  level().Failed();
  Pass(0.7f);
  EXPECT_NEAR(scene->Child(0)->Position().x, 5, 0.2f);
}
