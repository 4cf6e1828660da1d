/*
 * Checks how objects are built from scene texts, run through their callbacks and end. Most tests
 * put Teller components into a scene, move time on with Loop::Frame or Pass, and compare what the
 * Tellers wrote into the shared list told. Told() empties that list as it reads, so each
 * expectation covers just what happened since the last one, and a bare Told() throws away what a
 * test does not care about. Expected errors are fetched from the LogBook in the same way.
 */
#include "tests/stage.h"

namespace {
std::vector<std::string> told;

/// Tells which of its callbacks ran.
class Teller : public Component {
 public:
  std::string word = Scene("word", "?");
  // Stays empty unless the scene names an object under "friend"; CallFriend relies on that being
  // reported, not on a check of its own.
  Ref<Teller> friendly = Scene("friend", none);

  void Created() override { Tell("created"); }
  void Enabled() override { Tell("enabled"); }
  void FirstFrame() override { Tell("first"); }
  void EveryFrame() override { Tell("frame"); }
  void Disabled() override { Tell("disabled"); }
  void Destroyed() override { Tell("destroyed"); }
  void Tell(const std::string& what) { told.push_back(word + " " + what); }
  void Ring() { Tell("rings"); }
  // A delay of 0 means the next frame, not the same one, so this rings once a frame and does not
  // loop for ever.
  void RingAgain() {
    Tell("rings");
    After(0, &Teller::RingAgain);
  }
  void CallFriend() { friendly->Ring(); }
  // Start runs this up to the first co_await at once, so "one" is told before Start returns; the
  // rest comes in later frames.
  Routine Count() {
    Tell("one");
    co_await Seconds(0.5f);
    Tell("two");
    co_await NextFrame();
    Tell("three");
  }
};
// The third argument names the field that a plain text fills: "teller": "a" is short for {"word":
// "a"}. Scenes can bind only to offered methods by name, as "caller.Ring" does.
COMPONENT(Teller, "teller", "word").Offers("Ring", &Teller::Ring);

class LouderTeller : public Teller {
 public:
  void EveryFrame() override { Tell("shouts"); }
};
COMPONENT(LouderTeller);

class Binder : public Component {
 public:
  Callback<> bell = Scene("bell");
};
COMPONENT(Binder);

using testing::ElementsAre;
using testing::HasSubstr;

class ObjectTest : public Stage {
 protected:
  ObjectTest() { told.clear(); }
  std::vector<std::string> Told() { return std::exchange(told, {}); }
};
}  // namespace

TEST_F(ObjectTest, CallbacksComeInOrder) {
  Give("Pair",
       R"({"teller": "a", "children": [{"teller": "b", "active": false}, {"LouderTeller": {"word": "c"}}]})");
  Ref<Node> pair = Build("Pair", root);
  EXPECT_THAT(Told(), ElementsAre("a created", "c created", "a enabled", "c enabled"));
  Loop::Frame(0.01f);
  EXPECT_THAT(Told(), ElementsAre("a first", "c first", "a frame", "c shouts"));
  pair->Child(0)->SetActive(true);
  pair->Child(1)->SetActive(false);
  EXPECT_THAT(Told(), ElementsAre("b created", "b enabled", "c disabled"));
  pair->Destroy();
  // Destroy waits for the end of the next frame, so the callbacks of that frame still run. The
  // third Teller was disabled before and is told only of its destruction.
  EXPECT_TRUE(pair);
  Loop::Frame(0.01f);
  EXPECT_FALSE(pair);
  EXPECT_THAT(Told(), ElementsAre("b first", "a frame", "b frame", "a disabled", "b disabled", "a destroyed",
                                  "b destroyed", "c destroyed"));
}

TEST_F(ObjectTest, SearchGoesDepthFirst) {
  Give("Tree", R"({"children": [{"name": "first", "children": [{"name": "Btn", "tag": "deep"}]},
                                {"name": "Btn"}, {"name": "off", "active": false, "teller": "x"}]})");
  Ref<Node> tree = Build("Tree", root);
  EXPECT_EQ(tree->Find("Btn")->tag, "deep");
  EXPECT_FALSE(tree->Find("Tree"));
  EXPECT_EQ(tree->FindPath("first/Btn")->tag, "deep");
  // Inactive objects are searched as well, unless false is passed.
  EXPECT_EQ(tree->GetBelow<Teller>()->word, "x");
  EXPECT_FALSE(tree->GetBelow<Teller>(false));
}

TEST_F(ObjectTest, ScenesReferThroughNestedTemplates) {
  Give(
      "Inner",
      R"({"name": "inner", "children": [{"id": "body", "teller": "body"}, {"id": "late", "teller": {"friend": "body"}}]})");
  // The caller names "guest/body" before the guest appears in the text, so references are resolved
  // after all objects exist. Ids inside a template are reached through the id of the object that
  // uses it.
  Give("Outer", R"({"children": [
      {"id": "caller", "teller": {"friend": "guest/body"}},
      {"use": "Inner", "id": "guest", "at": [3, 4], "Binder": {"bell": "caller.Ring"},
       "set": {"late": {"teller": {"word": "changed"}}}, "children": [{"name": "hat"}]}]})");
  Ref<Node> outer = Build("Outer", root);
  EXPECT_EQ(outer->Child(0)->Get<Teller>()->friendly->word, "body");
  Ref<Node> guest = outer->Child(1);
  EXPECT_EQ(guest->LocalPosition(), Vec3(3, 4));
  EXPECT_EQ(guest->Child(1)->Get<Teller>()->word, "changed");
  EXPECT_EQ(guest->Child(2)->Name(), "hat");
  Told();
  guest->Get<Binder>()->bell();
  // The caller was given no word, so it rings with the default "?".
  EXPECT_THAT(Told(), ElementsAre("? rings"));

  Ref<Node> twin = guest->Copy();
  // References within the copied part point into the copy; a twin tied to the first guest's body
  // would change along with it.
  EXPECT_EQ(twin->Child(1)->Get<Teller>()->friendly, twin->Child(0)->Get<Teller>());
  EXPECT_EQ(twin->Child(1)->Get<Teller>()->word, "changed");
}

TEST_F(ObjectTest, LoadErrorsNameFileObjectAndKey) {
  Give("Wrong",
       R"({"children": [{"name": "it", "teller": {"word": 3, "friend": "nobody", "wrod": 1}, "telller": 1},
                                 {"id": "plain"}, {"name": "two", "teller": {"friend": "plain"}}]})");
  Build("Wrong", root);
  // ElementsAre fixes number and order: each mistake is reported once, and the load goes on past
  // it to the second child.
  EXPECT_THAT(LogBook::TakeErrors(),
              ElementsAre(HasSubstr("unknown key \"telller\""), HasSubstr("Wrong.json: \"it\" Teller.word"),
                          HasSubstr("no object \"nobody\""), HasSubstr("Teller.wrod"),
                          HasSubstr("\"plain\" has no")));
  EXPECT_FALSE(Build("Absent", root));
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("Absent.json")));
}

TEST_F(ObjectTest, MissingReferenceEndsOnlyItsCallback) {
  Give(
      "Pair",
      R"({"children": [{"name": "a", "teller": {"word": "a", "friend": "b"}}, {"id": "b", "teller": "b"}]})");
  Ref<Node> pair = Build("Pair", root);
  Ref<Teller> a = pair->Child(0)->Get<Teller>();
  pair->Child(1)->DestroyNow();
  // The friend is gone, so the first call breaks off with an error that names key and object. The
  // second still has to ring.
  a->After(0, &Teller::CallFriend);
  a->After(0, &Teller::Ring);
  Told();
  Loop::Frame(0.01f);
  EXPECT_THAT(Told(), ElementsAre("a first", "a frame", "a rings"));
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(testing::AllOf(HasSubstr("friend"), HasSubstr("\"a\""))));
}

TEST_F(ObjectTest, DelayedCalls) {
  Ref<Teller> teller = Node::Create("one", root)->Add<Teller>();
  teller->word = "t";
  teller->After(0.5f, &Teller::Ring);
  teller->After(0.5f, &Teller::Ring);
  teller->node.SetActive(false);
  Told();
  Pass(0.45f);
  EXPECT_THAT(Told(), ElementsAre());
  Pass(0.1f);
  // The same method asked for twice rings twice, and hiding the object does not stop delayed
  // calls, unlike routines.
  EXPECT_THAT(Told(), ElementsAre("t rings", "t rings"));

  // First after 0.1 seconds, then every 0.25: rings at 0.1, 0.35 and 0.6 fall within 0.7.
  teller->Every(0.1f, 0.25f, &Teller::Ring);
  Pass(0.7f);
  EXPECT_EQ(Told().size(), 3u);
  teller->Cancel(&Teller::Ring);
  teller->RingAgain();
  Pass(3 / 60.0f);
  // One ring at once and one in each of the three frames.
  EXPECT_EQ(Told().size(), 4u);
}

TEST_F(ObjectTest, RoutinesEndWhenTheirObjectIsHidden) {
  Ref<Teller> teller = Node::Create("one", root)->Add<Teller>();
  teller->word = "t";
  Loop::Frame(0.01f);
  Told();
  EXPECT_NE(teller->Start(teller->Count()), 0);
  EXPECT_THAT(Told(), ElementsAre("t one"));
  Pass(0.6f);
  EXPECT_THAT(Told(), testing::IsSupersetOf({"t two", "t three"}));
  teller->Start(teller->Count());
  teller->node.SetActive(false);
  // A hidden object starts no routine, and 0 says so. The one begun before hiding is over for
  // good, so showing the object again does not bring "two".
  EXPECT_EQ(teller->Start(teller->Count()), 0);
  teller->node.SetActive(true);
  Told();
  Pass(1);
  EXPECT_THAT(Told(), testing::Not(testing::Contains("t two")));
}

TEST_F(ObjectTest, PlacesSurviveANewParent) {
  Ref<Node> left = Node::Create("left", root), right = Node::Create("right", root);
  left->SetLocalPosition({10, 0});
  left->SetScale({-2, 2});
  right->SetLocalRotation(90);
  Ref<Node> thing = Node::Create("thing", left);
  thing->SetLocalPosition({5, 5, 7});
  thing->SetLocalRotation(30);
  const Vec3 place = thing->Position();
  const float turn = thing->Rotation();
  thing->SetParent(right);
  EXPECT_NEAR(Distance(thing->Position(), place), 0, 1e-3f);
  EXPECT_NEAR(thing->Rotation(), turn, 1e-3f);
  // The scale of 2 came from the old parent and moves into the object. Only its size is compared,
  // since a mirroring may be written with either sign.
  EXPECT_FLOAT_EQ(std::abs(thing->Scale().x), 2);
  thing->SetParent(left, Keep::Local);
  EXPECT_EQ(thing->LocalPosition().z, 7);
}

TEST_F(ObjectTest, ChildrenHangOnTheirAnchors) {
  Give("Box", R"({"size": [100, 200], "children": [
      {"anchor": [1, 1], "at": [-10, -20], "size": [4, 4]}, {"anchor": [0, 0, 1, 0], "offsets": [5, 0, -5, 30]}]})");
  Ref<Node> box = Build("Box", root);
  // The upper right corner lies at (50, 100) from the middle, less (10, 20). The second child
  // spans the width with 5 left free at each side: 100 - 10 = 90.
  EXPECT_EQ(box->Child(0)->LocalPosition(), Vec3(40, 80));
  EXPECT_EQ(box->Child(1)->Size(), (Vec2{90, 30}));
  box->SetSize({200, 100});
  EXPECT_EQ(box->Child(0)->LocalPosition(), Vec3(90, 30));
  EXPECT_EQ(box->Child(1)->Size(), (Vec2{190, 30}));
}

TEST_F(ObjectTest, ConstrainedObjectsGoWithTheirSources) {
  Give("Pair", R"({"children": [{"id": "a", "at": [10, 0]}, {"id": "b", "at": [30, 0]},
                                {"at": [20, 5], "PositionConstraint": {"sources": ["a", "b"]}}]})");
  Ref<Node> pair = Build("Pair", root);
  Loop::Frame(0.01f);
  pair->Child(0)->SetLocalPosition({30, 20});
  Loop::Frame(0.01f);
  // The sources' middle moves from (20, 0) to (30, 10), and the object keeps its distance of (0,
  // 5).
  EXPECT_EQ(pair->Child(2)->LocalPosition(), Vec3(30, 15));
}

TEST_F(ObjectTest, DelayedCallsCarryValuesAndAreCancelledOneByOne) {
  const Ref<Component> owner = Node::Create("owner", root)->Add<Component>();
  std::string heard;
  const auto say = [&](float seconds, char letter) {
    return owner->After(seconds, [&heard, letter] { heard += letter; });
  };
  say(0.2f, 'a');
  const Timer second = say(0.3f, 'b');
  say(5, 'c');
  Timer ticks;
  // The callback reads ticks by reference, so it sees the value assigned after Every returns. One
  // 'a' and three dots make four, and the timer then cancels itself from within.
  ticks = owner->Every(0.5f, 0, [&] {
    heard += '.';
    if (heard.size() == 4) owner->Cancel(ticks);
  });
  owner->Cancel(second);
  owner->Cancel(Timer{});
  Pass(1);
  owner->node.Destroy();
  Pass(5);
  EXPECT_EQ(heard, "a...");
}

TEST_F(ObjectTest, AUsedTemplateTakesItsIdAndAnotherClass) {
  Give("Inner", R"({"id": "self", "teller": {"word": "inner", "friend": "self"}})");
  Give("Outer", R"({"children": [
      {"id": "anna", "use": "Inner", "LouderTeller": {"insteadOf": "teller", "word": "loud"}},
      {"id": "ben", "name": "Ben", "use": "Inner"}]})");
  const Ref<Node> outer = Build("Outer", root);
  EXPECT_TRUE(outer->Find("Ben"));
  const auto tellers = outer->Find("anna")->GetAll<Teller>();
  ASSERT_EQ(tellers.size(), 1u);
  // insteadOf replaces the template's component but keeps what it had set, here the friend, which
  // still means the object itself under its new id.
  EXPECT_TRUE(tellers[0].As<LouderTeller>());
  EXPECT_EQ(tellers[0]->word, "loud");
  EXPECT_EQ(tellers[0]->friendly, tellers[0]);
}

TEST_F(ObjectTest, WhatIsSaidTwiceIsReported) {
  RegisterComponent<Teller>("Twice");
  RegisterComponent<LouderTeller>("Twice");
  Give("Both", R"({"teller": "one", "children": [{"teller": "below"}], "teller": "two", "Twice": {}})");
  Build("Both", root);
  EXPECT_THAT(LogBook::TakeErrors(),
              ElementsAre(HasSubstr("\"teller\" stands twice"), HasSubstr("are called \"Twice\"")));
}

TEST(RandomTest, WholeNumbersRunEitherWay) {
  std::set<int> up, down;
  // The first number can come up and the second cannot, whichever is larger.
  for (int i = 0; i < 200; ++i) up.insert(Random::Int(-1, 2)), down.insert(Random::Int(2, -1));
  EXPECT_THAT(up, ElementsAre(-1, 0, 1));
  EXPECT_THAT(down, ElementsAre(0, 1, 2));
}
