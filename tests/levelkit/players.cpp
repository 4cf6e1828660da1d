// The players that test the levels: their gestures must arrive, and what goes wrong must fail.
#include "levelkit/locks/dial.h"
#include "levelkit/props/action_easer.h"
#include "screens/play/level_trial.h"
#include "tests/levelkit/level_stage.h"
#include "tests/levels/random_player.h"

namespace {
using testing::HasSubstr;
using testing::ThrowsMessage;

/// One thing for each gesture.
class Gym : public ActionModel {
 public:
  // Tap, Swipe, Hold and Cut have no handler below, and they still count as done once their
  // gesture has been made.
  STEPS(Tap = 1, Swipe, Hold, Turn, Cut, Take, Wipe, Win, Lose, Break)
  Gym() {
    On(Step::Turn, [this] { dial->Turn(); });
    On(Step::Take, &Gym::GetItem);
    On(Step::Wipe, [this] { RevertItem(); });
    On(Step::Win, [this] { Sucess(); });
    On(Step::Lose, [this] { Failed(); });
    On(Step::Break, [] { LogError("it broke"); });
  }
  // The base class handles the drag first, so the dirt is wiped at the place the item has after
  // it.
  void Drag() override {
    ActionModel::Drag();
    dirt->CheckPointLerp(m_InputItem->node.Position());
  }

  // The names are keys of the Gym object in the scene text, whose values are the ids of the nodes.
  Ref<Dial> dial = Scene("dial");
  Ref<ActionEaser> dirt = Scene("dirt");
};
COMPONENT(Gym);

class Players : public LevelStage, public testing::WithParamInterface<bool> {
 protected:
  /// Level 30, which has no place in the order.
  void Open(const std::string& hints, const std::string& more = "", const std::string& twin = "") {
    GiveSheet("Action", R"({"ActionLevel": 30, "Prefab": "Gym", "People": 1})");
    GiveSheet("Item", R"({"itemId": 7, "ActionLevel": 30, "pic": "Kit/tools/saw", "item": "Action/Rag"})");
    GiveSheet("Help", hints);
    Give("Action/Rag", R"({"picture": "Kit/tools/saw", "drag": "Wipe"})");
    // The twin is the Gym with a trap added. It is played only by a test that passes its path to
    // Open.
    Give("Action/Twin", R"({"use": "Action/Gym", "children": [
      {"id": "trap", "size": 100, "at": [-300, -400], "click": "Lose"}]})");
    // The shelf hides the bell from 440 to 560, while the bell reaches from 400 to 600, so a strip
    // of 40 is free above and below. The thing called buried is 100 wide under a blocker of 120
    // and cannot be touched at all.
    Give("Action/Gym", R"({"Gym": {"dial": "dial", "dirt": "dirt"}, "children": [
      {"id": "anna", "use": "Game/People", "at": [400, -500]},
      {"id": "bell", "size": 200, "at": [-300, 500], "click": "Tap"},
      {"id": "shelf", "size": [300, 120], "at": [-300, 500], "blocker": {}},
      {"id": "buried", "size": 100, "at": [0, 500], "click": "Lose"},
      {"size": 120, "at": [0, 500], "blocker": {}},
      {"id": "lever", "size": 100, "at": [300, 500], "swipe": {"step": "Swipe", "ways": ["Left"]}},
      {"id": "pump", "size": 100, "at": [-300, 200], "press": {"step": "Hold", "pressNeedTime": 1}},
      {"id": "dial", "size": 200, "at": [0, 200], "press": "Turn", "dial": {}},
      {"id": "rope", "at": [300, 300], "rope": {"to": [0, -200], "step": "Cut"}},
      {"id": "rag", "picture": "Kit/tools/saw", "at": [-300, -100], "click": {"step": "Take", "itemId": 7}},
      {"id": "dirt", "at": [100, -200], "rawImage": "Kit/furniture/crate", "ActionEaser": {"brushSize": 30}})" +
                           more + "]}");
    // Reads the sheets given above, so it has to come after them and before the trial.
    TableMgr::Instance().Init();
    StartLevelTrial(30, twin);
    player.Wait(0.6f);
  }
  // A cast to a reference throws if the level is of another class, so a wrong prefab cannot pass
  // unnoticed.
  Gym& gym() { return dynamic_cast<Gym&>(level()); }

  LevelPlayer player{1 / 30.0f, GetParam()};
};

TEST_P(Players, MakeEachGesture) {
  Open("",
       R"(, {"id": "piece", "use": "Game/PuzzlePiece", "PuzzleItem": {"puzzleType": 2, "partType4": 3}})");
  player.Tap("piece");
  EXPECT_TRUE(levels().HasBones() && !game.IsGuide);
  player.Tap("bell");  // whose middle is covered
  // The wrong way and a hold shorter than pressNeedTime come first: had they counted, the right
  // ones after them would prove nothing.
  player.Swipe("lever", Way::Right);
  player.Hold("pump", 0.8f);
  EXPECT_FALSE(player.IsDone("Swipe") || player.IsDone("Hold"));
  player.Swipe("lever", Way::Left);
  player.Hold("pump", 1.2f);
  player.Cut("rope");
  // One and a quarter turns wind the dial up by 450. The drag from above the middle to its left is
  // a quarter turn the other way, which leaves 360.
  player.Circle("dial", -450);
  EXPECT_NEAR(gym().dial->Wound(), 450, 1);
  player.Circle("dial", {"dial", {0, 80}}, {"dial", {-80, 0}});
  EXPECT_NEAR(gym().dial->Wound(), 360, 1);
  player.Tap("rag");
  // Tool 7 is at hand only because the rag was tapped before.
  player.Rub(7, "dirt");
  EXPECT_GT(gym().dirt->Under(gym().dirt->node).Share(), 0.99f);
  for (const char* step : {"Tap", "Swipe", "Hold", "Cut", "Wipe"}) EXPECT_TRUE(player.IsDone(step)) << step;
}

TEST_P(Players, TellWhatDoesNotComeAbout) {
  // The offset of 80 moves the first hint to height 580, into the free strip of the bell. The
  // second points at what is covered, so following it gets nowhere.
  Open(
      R"({"Id": 1, "ActionLevel": 30, "ImportLevel": 1, "Step": 1, "Type": 1, "Obj": "bell", "Offset1": [0, 80]},
          {"Id": 2, "ActionLevel": 30, "ImportLevel": 2, "Step": 9, "Type": 1, "Obj": "buried", "Des": "dig"})",
      "", "Action/Twin");
  player.patience = 2;
  EXPECT_THAT([&] { player.Tap("buried"); }, ThrowsMessage<PlayFailure>(HasSubstr("takes no touch")));
  EXPECT_THAT([&] { player.Tap("nothing"); }, ThrowsMessage<PlayFailure>(HasSubstr("has no \"nothing\"")));
  // The rag has not been taken, so there is no tool to use.
  EXPECT_THAT([&] { player.Use(7, "dirt"); }, ThrowsMessage<PlayFailure>(HasSubstr("tool 7")));
  player.FollowHintsThrough("Tap");
  EXPECT_EQ(player.Hinted(), "");
  EXPECT_THAT([&] { player.WinsByHints(); }, ThrowsMessage<Stuck>(HasSubstr("hint 2 (dig) leads nowhere")));
  EXPECT_EQ(player.Situation(), "last hint 2 (dig); kills 0 of 1; alive: anna");
  // The trap calls Failed, after which waiting for a win has to report the loss.
  player.Tap("trap");
  EXPECT_THAT([&] { player.Wins(); }, ThrowsMessage<PlayFailure>(HasSubstr("it was lost")));
}

TEST_P(Players, TheRandomOneFindsWhatNoHintShows) {
  Open("", R"(, {"id": "vase", "size": 100, "at": [-300, -400], "click": "Break"})");
  LogBook::SetQuiet(true);
  std::string failure;
  // One run may miss the vase, so up to 29 seeds are tried until one fails. Getting stuck is no
  // finding and leads to the next seed, while a PlayFailure is kept and ends the loop.
  for (unsigned seed = 1; seed < 30 && failure.empty(); ++seed) {
    RandomPlayer child(seed, 1 / 30.0f, GetParam());
    child.patience = 1;
    try {
      child.PlayToTheEnd();
    } catch (const Stuck&) {
    } catch (const PlayFailure& found) {
      failure = found.what();
    }
  }
  // The error was wanted, so it is taken out of the log once the log may speak again.
  LogBook::SetQuiet(false);
  LogBook::TakeErrors();
  EXPECT_EQ(failure, "error: it broke");
}

// Runs each test twice, with true for the mouse and false for the finger.
INSTANTIATE_TEST_SUITE_P(, Players, testing::Bool(),
                         [](const auto& info) { return info.param ? "Mouse" : "Finger"; });
}  // namespace
