/*
 * Plays keyframe clips on small node trees and compares positions, turns and states after set
 * times. Curves are tested alone, then ClipPlayer with absolute keys, relative shifts, calls and a
 * writable clock, and last Animator, which moves between clips by flags. BuildBox() sets up a
 * tower holding a box with the player and, inside it, the lid that the clips move; a test places
 * its clips in that template as text.
 */
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/group.h"
#include "engine/drawing/image.h"
#include "tests/stage.h"

namespace {
using testing::ElementsAre;
using testing::HasSubstr;

class BellRinger : public Component {
 public:
  int rings = 0;
  void Ring() { ++rings; }
};
COMPONENT(BellRinger).Offers("Ring", &BellRinger::Ring);

class ClipTest : public Stage {
 protected:
  /// Builds a box with a lid and a player with the given clips.
  Ref<ClipPlayer> BuildBox(const std::string& clips) {
    // The BellRinger sits on the tower, above the player's node, so a clip's call has to find its
    // handler further up.
    Give("Box", R"({"BellRinger": {}, "children": [{"name": "box", "player": {"clips": )" + clips + R"(},
                    "children": [{"name": "lid", "at": [0, 50], "turn": 350, "picture": {}}]}]})");
    tower = Build("Box", root);
    lid = tower->Find("lid");
    return tower->Find("box")->Get<ClipPlayer>();
  }
  Ref<Node> tower, lid;
};
}  // namespace

TEST(CurveTest, RunsThroughItsKeys) {
  const Curve rise({{0, 0}, {1, 10}, {2, 20}, {3, 0}});
  EXPECT_FLOAT_EQ(rise(1), 10);
  // The neighbours of key 1 rise by 10 a unit, so 0.02 units give 0.2. At the peak the curve must
  // flatten without passing 20.
  EXPECT_NEAR(rise(1.01f) - rise(0.99f), 0.2f, 0.02f) << "no stop on the way up";
  EXPECT_NEAR(rise(2.01f), 20, 0.05f);
  for (float at = 0; at < 3; at += 0.05f) EXPECT_LE(rise(at), 20);
  // Outside the keys the nearest end value holds.
  EXPECT_FLOAT_EQ(rise(-1), 0);
  EXPECT_FLOAT_EQ(rise(9), 0);
  const Curve step({{0, 1}, {1, 2, Curve::Ease::Jump}});
  // A jump keeps the old value until its key is reached.
  EXPECT_FLOAT_EQ(step(0.99f), 1);
  EXPECT_FLOAT_EQ(Curve()(3), 0);
}

TEST_F(ClipTest, MovesWhatItNamesAndNothingElse) {
  const Ref<ClipPlayer> player = BuildBox(R"({"open": {"0.5": {"lid": {"turn": 30, "ease": "line"}},
                                             "1": {"lid": {"at": [40, 50], "active": false, "alpha": 0}}}})");
  lid->SetLocalPosition({0, 90});
  player->Play("open");
  Pass(0.25f);
  // From 350 to 30 the short way is 40 degrees; half of it gives 370, which is 10.
  EXPECT_NEAR(lid->Rotation(), 10, 1) << "the short way round, from where it was";
  Pass(0.7f);
  // At 0.95 seconds the lid is still active, since "active" switches at its key and is not
  // blended.
  EXPECT_TRUE(lid->IsActive());
  EXPECT_TRUE(player->IsPlaying("open"));
  Pass(0.1f);
  EXPECT_FALSE(lid->IsActive());
  EXPECT_EQ(lid->LocalPosition(), Vec3(40, 50));
  EXPECT_EQ(lid->Get<Image>()->color.a, 0);
  lid->Add<Group>();
  player->Play("open");
  Pass(1.1f);
  EXPECT_EQ(lid->Get<Group>()->alpha, 0) << "a group fades with all that is in it";
  EXPECT_FALSE(player->IsPlaying());
  lid->SetLocalPosition({7, 7});
  Pass(0.1f);
  EXPECT_EQ(lid->LocalPosition(), Vec3(7, 7)) << "a clip that is over lets go";
}

TEST_F(ClipTest, ShiftsCarryOnFromAnyPlace) {
  const Ref<ClipPlayer> player =
      BuildBox(R"({"shake": {"0.5": {"lid": {"by": [10, 0]}}, "1": {"lid": {"by": [0, 0]}}},
                   "step": {"loop": true, "0.5": {"lid": {"by": [10, 0], "ease": "line"}}}})");
  player->Play("shake");
  Pass(0.5f);
  // The clip has shifted the lid by 10 and the game moves it by 100. Starting again takes back
  // only the clip's 10, so 110 becomes 100.
  lid->SetLocalPosition(lid->LocalPosition() + Vec3(100, 0));
  EXPECT_NEAR(lid->LocalPosition().x, 110, 0.1f);
  player->Play("shake");
  EXPECT_NEAR(lid->LocalPosition().x, 100, 0.1f) << "a shake that is cut off leaves nothing behind";
  Pass(1.1f);
  EXPECT_NEAR(lid->LocalPosition().x, 100, 0.1f);
  player->Play("step");
  Pass(1.75f);
  // Each loop of half a second adds its 10 to the last: 1.75 seconds are 3.5 rounds, so 100 + 35.
  EXPECT_NEAR(lid->LocalPosition().x, 135, 0.5f);
}

TEST_F(ClipTest, CallsHandlersAndStartsOthers) {
  Give("Rig", R"({"parts": {"a": {}}, "clips": {"go": {"1": {"a": 9}}}})");
  const Ref<ClipPlayer> player = BuildBox(
      R"({"ring": {"loop": true, "0": {"call": "Ring"}, "0.5": {"lid": {"play": "go"}}, "1": {"call": "Ring"}},
          "wrong": {"0": {"call": "Rang"}}})");
  lid->Add<Skeleton>()->SetRig("Rig");
  const Ref<BellRinger> ringer = tower->Get<BellRinger>();
  player->Play("ring");
  Pass(0.6f);
  EXPECT_EQ(ringer->rings, 1);
  EXPECT_EQ(lid->Get<Skeleton>()->Current()->clip, "go");
  Pass(0.5f);
  // The key at 1 and the key at 0 of the next round both ring, which makes three.
  EXPECT_EQ(ringer->rings, 3);
  player->Play("wrong");
  Pass(0.1f);
  player->Play("nothing");
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("\"Rang\""), HasSubstr("\"nothing\"")));
}

TEST_F(ClipTest, ClocksCanBeWritten) {
  const Ref<ClipPlayer> player =
      BuildBox(R"({"open": {"0": {"lid": {"at": [0, 0]}}, "2": {"lid": {"at": [20, 0]}, "ease": "line"}}})");
  EXPECT_EQ(player->Length("open"), 2);
  player->Play("open");
  player->ClockOf("open").speed = 0;
  // At speed 0 the clock stays where it is put: 1.5 of 2 seconds on the way to 20 gives 15.
  player->ClockOf("open").time = 1.5f;
  Pass(1);
  EXPECT_NEAR(lid->LocalPosition().x, 15, 0.1f);
  player->ClockOf("open").speed = -1;
  player->Play("open");
  // Played backwards from 2, half a second leads to 1.5 again.
  Pass(0.5f);
  EXPECT_NEAR(lid->LocalPosition().x, 15, 0.1f) << "backwards it starts at its end";
  player->ClockOf("open").speed = 1;
  player->CrossFade("open", 0.4f);
  Pass(0.2f);
  // Halfway through the fade the old pose at 15 and the new run, at 2 after 0.2 seconds, count
  // equally.
  EXPECT_NEAR(lid->LocalPosition().x, (15 + 2) / 2.0f, 0.2f);
}

TEST_F(ClipTest, AnimatorsChangeTheirState) {
  Give("Button", R"({"animator": {"clips": {"open": {"0.5": {"size": [9, 9]}},
                                            "idle": {"loop": true, "1": {}},
                                            "shine": {"loop": true, "0": {"turn": 0}, "1": {"turn": 90, "ease": "line"}}},
                     "then": {"open": "idle", "idle": {"hasAD": "shine"}, "shine": {"!hasAD": "idle"}}}})");
  const Ref<Animator> button = Build("Button", root)->Get<Animator>();
  EXPECT_EQ(button->Current(), "open");
  button->SetFlag("hasAD", true);
  Pass(0.4f);
  // "open" has no condition to leave early, so the flag waits until the clip is over; then "idle"
  // is passed through to "shine".
  EXPECT_EQ(button->Current(), "open");
  Pass(0.2f);
  EXPECT_EQ(button->Current(), "shine");
  button->SetFlag("hasAD", false);
  Pass(0.1f);
  EXPECT_EQ(button->Current(), "idle");
  // Switching off and on returns the animator to its first state.
  button->SetEnabled(false);
  button->SetEnabled(true);
  EXPECT_EQ(button->Current(), "open");
  // The second argument starts the clip halfway, at 45 of 90 degrees. The flag must be set again,
  // or "shine" would be left at once, and a frame of no length applies the pose without moving
  // time.
  button->Play("shine", 0.5f);
  button->SetFlag("hasAD", true);
  Loop::Frame(0);
  EXPECT_NEAR(button->node.Rotation(), 45, 0.1f);
}
