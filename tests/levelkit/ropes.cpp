/*
 * Slides a finger over ropes and lines and checks which of them the level is told were cut. Set
 * starts a level whose RopeLevel notes the name of each accepted cut, and a test can make it
 * refuse cuts or sever the rope. Cuts hands over the names and empties the list, so each check
 * covers the strokes since the last one.
 */
#include "levelkit/props/rope.h"
#include "tests/levelkit/level_stage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
class RopeLevel : public ActionModel {
 public:
  // The numbers matter: the scene text names the cut both as CutRope and as 4, and the hint sheet
  // means Other by its step 5.
  STEPS(CutRope = 4, Other)
  RopeLevel() { On(Step::CutRope, &RopeLevel::Cut, MayFail); }
  std::vector<std::string> cut;
  bool isReady = true, severs = false;

 private:
  void Cut() {
    // Leaving without Done refuses the cut, and a line that can be cut once must then still be
    // there to cut.
    if (!isReady) return;
    cut.push_back(CutLineObj->Name());
    if (severs) Sever();
    Done();
  }
};
COMPONENT(RopeLevel);

class RopeTest : public LevelStage {
 protected:
  void Set(const std::string& children) {
    Give("Action/One", R"({"RopeLevel": {}, "children": [)" + children + "]}");
    GiveSheet("Action", R"({"ActionLevel": 1, "Prefab": "One", "People": 2})");
    GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1})");
    GiveSheet("Help",
              R"({"Id": 1, "ActionLevel": 1, "ImportLevel": 1, "Step": 5, "Type": 1, "Obj": "bait"})");
    Start();
  }
  RopeLevel& test() { return dynamic_cast<RopeLevel&>(level()); }
  std::vector<std::string> Cuts() { return std::exchange(test().cut, {}); }
  Ref<Node> The(const std::string& name) { return level().node.Find(name); }
  /// Across the middle of the screen, within a single frame.
  void Slash(float y = 0) { finger.Drag({240, 960 + y}, {840, 960 + y}, 0); }

  // The mist lies over both lines but takes no touch, so it must not shield them. The lid does so
  // once it is enabled.
  const std::string lines = R"(
      {"name": "thin", "size": [10, 300], "at": [-100, 0], "picture": {}, "cut": "CutRope"},
      {"name": "thick", "size": [10, 300], "at": [100, 0], "picture": {}, "cut": {"step": 4, "isRepeate": true}},
      {"name": "mist", "size": 400, "picture": {}},
      {"name": "lid", "size": 400, "blocker": {"enabled": false}},
      {"name": "bait", "size": 60, "at": [0, 400], "picture": {}, "drag": "Other"},
      {"name": "cloth", "size": 60, "at": [0, 100], "picture": {}, "swipe": "Other"})";
};
}  // namespace

TEST_F(RopeTest, AFingerCutsWhatItSlidesAcross) {
  Set(lines);
  Slash();
  // The thin line was spent by the first stroke, so the way back finds only the thick one, which
  // may be cut repeatedly.
  finger.Drag({740, 960}, {340, 960}, 0.5f);
  EXPECT_THAT(Cuts(), ElementsAre("thin", "thick", "thick"));
  finger.Drag(Screen("bait"), Screen("thick") + Vec2{200, -50}, 0.5f);  // what a finger carries cuts nothing
  EXPECT_THAT(Cuts(), IsEmpty());
  finger.Drag(Screen("cloth"), Screen("cloth") + Vec2{300, 0}, 0.1f);  // nor one that pulls at something
  EXPECT_THAT(Cuts(), IsEmpty());
  finger.Tap(Screen("thick"));
  EXPECT_THAT(Cuts(), ElementsAre("thick"));
  level().Failed();
  Slash();
  EXPECT_THAT(Cuts(), IsEmpty());
}

TEST_F(RopeTest, ACutThatIsRefusedSpendsNothing) {
  Set(lines);
  ASSERT_TRUE(hints().Help());
  Slash();
  // The stroke before this came while the hint was shown and had no effect. Doing the hinted step
  // 5 ends the hint.
  hints().DoStep(5);
  test().isReady = false;
  Slash();
  test().isReady = true;
  SetTouchable(The("lid"), true);
  Slash();
  EXPECT_THAT(Cuts(), IsEmpty());
  SetTouchable(The("lid"), false);
  SetTouchable(The("thick"), false);
  // After three strokes in vain the thin line still has its one cut. The thick one can no longer
  // be touched and is passed over.
  Slash();
  EXPECT_THAT(Cuts(), ElementsAre("thin"));
}

TEST_F(RopeTest, ARopeHoldsItsWeightUntilItIsCut) {
  Set(R"({"id": "lamp", "at": [0, -300], "size": 100, "body": {"type": "kinematic", "gravity": 9, "mass": 5},
          "circle": 40, "click": "Other"},
         {"id": "rope", "at": [0, 480], "rope": {"to": "lamp", "step": "CutRope"}})");
  const Ref<Rope> rope = The("rope")->Get<Rope>();
  // The rope spans 480 + 300 = 780, which makes 26 links of 30 each.
  ASSERT_EQ(rope->Links().size(), 26u);
  EXPECT_EQ(rope->LinkAt(The("lamp")), rope->Links().back());
  finger.Tap(Screen("lamp") + Vec2{0, 30});
  EXPECT_THAT(Cuts(), IsEmpty());
  finger.Drag({440, 1260}, {640, 860}, 0.3f);  // through many links
  EXPECT_EQ(Cuts().size(), 1u);

  rope->Release();
  The("lamp")->Get<Body>()->velocity = {15, 0};
  for (int i = 0; i < 30; ++i) {
    Pass(0.1f);
    // The push sideways makes the lamp swing, and for 3 s the links may not stretch by more than
    // 5.
    EXPECT_NEAR(Distance(The("lamp")->LocalPosition(), The("rope")->LocalPosition()), 780, 5);
  }
  test().severs = true;
  // Counted from 0, link 15 of the straight rope reaches from height 30 down to 0, so a stroke at
  // 15 meets its middle.
  Slash(15);
  EXPECT_THAT(Cuts(), ElementsAre("rope_15"));
  Pass(1);
  EXPECT_LT(The("lamp")->LocalPosition().y, -800);
}
