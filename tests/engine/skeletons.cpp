/*
 * Plays clips on a small rig and reads the pose back as the angle of its arm. Playing only sets up
 * entries on tracks; Pass lets time run, and the expected angles follow from the time an entry has
 * spent in its clip. Further tests replace the rig through SetRig or build a scene with a skeleton
 * in it. Mistakes in rigs and clip names do not throw but land in the LogBook, from where
 * TakeErrors fetches them.
 */
#include "engine/animation/rig.h"
#include "engine/animation/skeleton.h"
#include "tests/stage.h"

namespace {
using testing::ElementsAre;
using testing::HasSubstr;

/// Keeps the names of clips whose end it is told of, and may do something about it.
class EndListener : public Component {
 public:
  std::vector<std::string> ended;
  std::function<void()> then;

  void Hear(ClipEntry& entry) {
    ended.push_back(entry.clip);
    if (then) then();
  }
};

class SkeletonTest : public Stage {
 protected:
  SkeletonTest() {
    // An arm that turns from 0 to 90 within a second, and back within two.
    Give("Arm", R"({"parts": {"arm": {"at": [10, 0]}, "hand": {"on": "arm", "at": [100, 0]}},
                    "clips": {"raise": {"1": {"arm": 90, "ease": "line"}},
                              "lower": {"0": {"arm": 90}, "2": {"arm": 0, "ease": "line"}},
                              "still": {"0": {"arm": 45}}}})");
    arm = Node::Create("arm", root)->Add<Skeleton>();
    arm->SetRig("Arm");
  }
  ~SkeletonTest() override { Rig::DropUnused(); }

  float Angle() { return arm->PartMatrix("arm").Degrees(); }

  Ref<Skeleton> arm;
};
}  // namespace

TEST_F(SkeletonTest, ClipsRunLoopAndQueue) {
  arm->Play("raise");
  Pass(0.5f);
  EXPECT_NEAR(Angle(), 45, 0.1f);
  EXPECT_FALSE(arm->Current()->IsComplete());
  arm->Queue("lower", true);
  Pass(0.4f);
  EXPECT_EQ(arm->Current()->clip, "raise");
  Pass(0.6f);
  EXPECT_EQ(arm->Current()->clip, "lower");
  // The queued clip starts where the first one ends, at 1 s, so at 1.5 s it has run for half a
  // second: 90 - 0.5 * 45 = 67.5.
  EXPECT_NEAR(Angle(), 67.5f, 0.1f);
  Pass(2);
  // A looping entry counts as complete after its first round and yet runs on: 2.5 s in a clip of 2
  // s is 0.5 s again, hence the same angle.
  EXPECT_TRUE(arm->Current()->IsComplete());
  EXPECT_NEAR(Angle(), 67.5f, 0.1f);

  arm->Play("raise");
  Pass(3);
  EXPECT_NEAR(Angle(), 90, 0.1f) << "one that has run through keeps its last pose";
  arm->speed = 0;
  arm->Play("raise");
  Pass(1);
  // Speed 0 stops the time but not the posing: the arm still jumps from 90 to the first moment of
  // the clip.
  EXPECT_NEAR(Angle(), 0, 0.1f);
}

TEST_F(SkeletonTest, StartAndEndOfAnEntryCanBeWritten) {
  arm->Play("raise", true);
  const Ref<ClipEntry> entry = arm->Current();
  // An empty range holds even a looping clip at one moment: 0.25 * 90 = 22.5.
  entry->start = entry->end = 0.25f;
  Pass(0.7f);
  EXPECT_NEAR(Angle(), 22.5f, 0.1f);
  entry->time = 0;
  entry->end = 0.75f;
  Pass(0.6f);
  // The entry's time counts from its start and wraps at the length of the range: 0.6 s in a range
  // of 0.5 leaves 0.1, so the clip is read at 0.35.
  EXPECT_NEAR(Angle(), (0.25f + 0.1f) * 90, 0.1f) << "it runs round between the two";
  arm->Play("still", true);
  Pass(0.5f);
  EXPECT_NEAR(Angle(), 45, 0.1f);
  EXPECT_FALSE(entry) << "what it replaced is gone";
}

TEST_F(SkeletonTest, EndsAreToldWhenAnotherClipHasTakenOver) {
  const Ref<EndListener> listener = arm->node.Add<EndListener>();
  arm->OnEnd({listener.Get(), &EndListener::Hear});
  arm->Play("raise");
  // The clip is through after 1 s, but that is no end: its entry stays current until something
  // replaces it.
  Pass(2);
  arm->Play("lower");
  EXPECT_THAT(listener->ended, ElementsAre()) << "not before the next animation step";
  Pass(0.1f);
  EXPECT_THAT(listener->ended, ElementsAre("raise"));

  listener->then = [&] { EXPECT_FALSE(arm->Current()) << "the tracks are empty by then"; };
  arm->ClearTracks();
  // Unlike Play, ClearTracks tells the ends at once, without waiting for a step.
  EXPECT_THAT(listener->ended, ElementsAre("raise", "lower"));
  listener->then = [&] {
    listener->then = nullptr;
    arm->Play("still");
  };
  arm->Play("raise");
  arm->ClearTracks();
  EXPECT_EQ(arm->Current()->clip, "still") << "a listener may start the next";
}

TEST_F(SkeletonTest, TracksLieOverEachOther) {
  arm->Play("lower");
  // The last argument is the track. A higher one wins over a lower: alone, "lower" would stand at
  // 85.5 by now. Current() without a track still gives the one that Play uses by default.
  arm->Play("still", false, 30);
  Pass(0.1f);
  EXPECT_NEAR(Angle(), 45, 0.1f);
  EXPECT_EQ(arm->Current()->clip, "lower");
  arm->ClearTracks();
  Pass(0.1f);
  EXPECT_NEAR(Angle(), 45, 0.1f) << "the pose stays";
  arm->ToSetupPose();
  EXPECT_NEAR(Angle(), 0, 0.1f);
}

TEST_F(SkeletonTest, UnknownClipsChangeNothing) {
  arm->Play("raise");
  arm->Play("");
  arm->Play("wave");
  EXPECT_EQ(arm->Current()->clip, "raise");
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("\"wave\"")));
  EXPECT_THAT(arm->Clips(), ElementsAre("raise", "lower", "still"));
  // A rig that cannot be loaded also drops the running clip. Playing on such a skeleton adds no
  // error of its own, so the missing file is reported once.
  arm->SetRig("Nothing");
  EXPECT_FALSE(arm->Current());
  arm->Play("raise");
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("Nothing.json")));
}

TEST_F(SkeletonTest, FollowersStayOnTheirPart) {
  Give("Held", R"({"children": [{"name": "hat", "follow": {"skeleton": "arm", "bone": "hand"}},
                                {"id": "arm", "at": [5, 0], "skeleton": {"rig": "Arm", "clip": "still"}}]})");
  const Ref<Node> held = Build("Held", root);
  Pass(0.1f);
  // 15 is the skeleton's 5 plus the arm's 10; the hand lies 100 further along a line turned by 45
  // degrees, which is 70.71 each way. The follower may stand before its skeleton in the scene.
  EXPECT_NEAR(Distance(held->Child(0)->Position(), Vec3(15 + 70.71f, 70.71f)), 0, 0.1f);
  EXPECT_NEAR(held->Child(0)->Rotation(), 45, 0.1f);
}

TEST_F(SkeletonTest, RigsComeFromEachOther) {
  Give("Longer",
       R"({"from": "Arm", "parts": {"hand": {"at": [200, 0]}, "ring": {"on": "hand", "under": "arm"}},
                     "clips": {"wave": {"from": "raise", "0.5": {"hand": 10}}}})");
  arm->SetRig("Longer");
  arm->Play("wave");
  Pass(1);
  // "wave" inherits the arm's turn to 90 from "raise", and the hand now sits 200 out, so the ring
  // ends at (10, 200). The hand's own turn does not shift the ring, which lies on its origin.
  EXPECT_NEAR(Distance(arm->PartMatrix("ring") * Vec2{}, Vec2{10, 200}), 0, 0.1f);

  Give("Wrong", R"({"parts": {"a": {"on": "b", "att": 1}}, "clips": {"x": {"0": {"c": {"turm": 1}}}}})");
  arm->SetRig("Wrong");
  // All four mistakes are told in one go, unknown keys before unknown parts.
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("\"att\""), HasSubstr("\"turm\""),
                                                 HasSubstr("\"b\""), HasSubstr("\"c\"")));
}

TEST_F(SkeletonTest, AClipIsHeldAtATime) {
  // The later time comes first, so the second round also proves that a held clip can go back.
  for (const float time : {0.5f, 0.2f}) {
    arm->HoldAt("raise", time);
    Pass(1);
    EXPECT_NEAR(Angle(), 90 * time, 0.1f);
  }
  arm->Play("raise");
  Pass(1);
  EXPECT_NEAR(Angle(), 90, 0.1f);
}

TEST_F(SkeletonTest, APartThatHasShrunkToNothingTakesNoTouch) {
  Give("spark", R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40" viewBox="0 0 40 40"/>)",
       ".svg");
  Give("Glint", R"({"parts": {"glint": "spark"}, "clips": {"gone": {"0": {"glint": {"scale": 0}}}}})");
  arm->SetRig("Glint");
  const Vec2 middle = arm->node.ToWorld({}), beside = arm->node.ToWorld({300, 0});
  EXPECT_TRUE(arm->Covers(middle));
  EXPECT_FALSE(arm->Covers(beside));
  arm->Play("gone");
  Pass(0.1f);
  EXPECT_FALSE(arm->Covers(middle));
  // A scale of 0 has no inverse to carry the point into the part, so a point beside it is tried as
  // well as the middle.
  EXPECT_FALSE(arm->Covers(beside));
}
