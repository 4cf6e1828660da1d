/*
 * Builds a small game for screen tests: sheets for a handful of levels, which share one prefab
 * whose model has a single step. All of it is given in the constructor, before a test body opens
 * its first screen.
 */
#include "tests/screens/playing_stage.h"

#include "engine/system/store.h"

namespace {
class QuietLevel : public ActionModel {
 public:
  STEPS(Nothing = 1)
};
COMPONENT(QuietLevel);
}  // namespace

PlayingStage::PlayingStage() {
  for (int position = 1; position <= 3; ++position) Store::SetInt(Join("GuideAction", position), 0);  // seen
  Give("Action/Quiet", R"({"QuietLevel": {}})");
  GiveSheet("Action", R"({"ActionLevel": 1, "Prefab": "Quiet", "People": 1},
                         {"ActionLevel": 2, "Prefab": "Quiet", "People": 1},
                         {"ActionLevel": 3, "Prefab": "Quiet", "People": 1},
                         {"ActionLevel": 4, "Prefab": "Quiet", "People": 1},
                         {"ActionLevel": 6, "Prefab": "Quiet", "People": 1})");
  GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 1},
                             {"ID": 2, "ActionLevel": 2, "DropAction": 2},
                             {"ID": 3, "ActionLevel": 3})");
  // Both rows name level 2 as preActionLevel. Levels 4 and 6 have rows in the Action sheet but
  // none in ActionSort.
  GiveSheet("ActionSpecial", R"({"ID": 1001, "ActionLevel": 4, "preActionLevel": 2},
                                {"ID": 1002, "ActionLevel": 6, "preActionLevel": 2})");
}
