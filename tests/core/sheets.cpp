/*
 * Loads sheets from JSON files and checks the order of rows, lookup by key and the wording of
 * problems. The first tests fill a Sheet of their own from files they write; the later ones load
 * the game's tables through TableMgr, damage single rows in memory and compare what Check()
 * returns. As they write into rows of a shared instance, they call Init() before changing
 * anything.
 */
#include "core/table_mgr.h"
#include "tests/stage.h"

using testing::ElementsAre;

namespace {
class SheetTest : public Stage {
 protected:
  void GiveItems(const std::string& file, const std::string& rows) { Give("Table/Item/" + file, rows); }

  Sheet<Td_Item> items{"Item", &Td_Item::Param::itemId};
  std::vector<std::string> problems;
};
}  // namespace

TEST_F(SheetTest, FilesArePutTogetherInTheOrderOfTheirKeys) {
  GiveItems("b", R"([
    // tools of level 9
    {"itemId": 902, "pic": "saw", "rot": 30.5},
    {"itemId": 901, "pic": "first"},
  ])");
  GiveItems("c", R"({"itemId": 901, "pic": "second"})");
  GiveItems("a", R"({"itemId": 1101, "ActionLevel": 11})");
  // The second load must replace the rows of the first, not add to them.
  for (int loads = 1; loads <= 2; ++loads) {
    items.Load(problems);
    std::vector<std::string> order;
    for (const auto& row : items.List()) order.push_back(std::to_string(row->itemId) + row->pic);
    // Rows are sorted by key, not by file, so 1101 from file "a" comes last. The two rows with key
    // 901 keep the order of their files, "b" before "c".
    EXPECT_THAT(order, ElementsAre("901first", "901second", "902saw", "1101"));
  }
  EXPECT_THAT(problems, testing::IsEmpty());
  // Of rows with the same key, lookup gives the first.
  EXPECT_EQ(items[901]->pic, "first");
  EXPECT_EQ(items[902]->rot, 30.5f);
  EXPECT_EQ(items[902]->scale, 1);
  EXPECT_FALSE(items[903]);
  EXPECT_THROW(std::ignore = items[903]->pic, std::exception);
}

TEST_F(SheetTest, ProblemsNameFileLineAndColumn) {
  GiveItems("a", "{\"itemId\": 1.5}\n\n{\"itemId\": 2, \"pik\": \"saw\", \"des\": 3}\n{\"itemId\": 3\n");
  items.Load(problems);
  Sheet<Td_Help>("Help", &Td_Help::Param::Id).Load(problems);
  EXPECT_THAT(problems, ElementsAre("Table/Item/a.json, line 4: holds no row",
                                    "Table/Item/a.json, line 1, column itemId: should be a whole number",
                                    "Table/Item/a.json, line 3, column des: should be a text",
                                    "Table/Item/a.json, line 3, column pik: there is no such column",
                                    "Table Error---------Help"));
}

TEST_F(SheetTest, PuzzlesAndTasksKeepToWhatTheirScreensCanShow) {
  TableMgr& tables = TableMgr::Instance();
  tables.Init();
  // One change breaks two rules: two pieces are too few, and the second should be 102.
  tables.GetPuzzle(1)->partIds = {101, 103};
  tables.GetPuzzlePart(201)->puzzleId = 3;
  tables.GetTask(101)->TaskType = 11;
  tables.GetTask(102)->DropId = {40002};
  EXPECT_THAT(tables.Check(),
              ElementsAre("Table/Puzzle 1: needs 3, 4 or 6 pieces", "Table/Puzzle 1: piece 103 should be 102",
                          "Table/PuzzlePart 201: names another picture",
                          "Table/Task 101: TaskType: there is no such counter",
                          "Table/Task 102: cannot give a death animation"));
}

TEST_F(SheetTest, TheSheetsOfTheGameFitTogether) {
  TableMgr& tables = TableMgr::Instance();
  EXPECT_NO_THROW(tables.Init());
  EXPECT_THAT(tables.Check(), testing::IsEmpty());

  tables.GetActionSort(1)->ActionLevel = 999;
  // Adds the same row again, so key 19 occurs twice.
  tables.GetSkinList().push_back(tables.GetSkin(19));
  EXPECT_THAT(tables.Check(), ElementsAre("Table/Skin 19: stands there twice",
                                          "Table/ActionSort 1: ActionLevel: there is no Action 999"));
}

TEST_F(SheetTest, PrizesThatCouldNotBeShownOrWonAreNamed) {
  TableMgr& tables = TableMgr::Instance();
  tables.Init();
  // Skin 7 is reported below although its own row stays untouched: it loses its place through the
  // changes to its neighbours.
  tables.GetSkin(5)->type = 2;
  tables.GetSkin(6)->SkinName = "Nobody";
  tables.GetActionsById(3)->DropInLevel = 1;
  tables.GetRotarytable(102)->itemPos3 = 30002;
  tables.GetRotarytable(202)->Type = 0;
  tables.GetRewardChest(2)->prob.push_back(5);
  EXPECT_THAT(
      tables.Check(),
      ElementsAre("Table/Skin 5: keeps the bar running, but the last offer lacks it",
                  "Table/Skin 6: there is no template UI/DeathPrefab/Nobody",
                  "Table/Skin 7: has no room on its page", "Table/Actions 3: is dropped by no position",
                  "Table/Rotarytable 102: prize 30002 is neither coins nor hint points",
                  "Table/Rotarytable 202: should be 103",
                  "Table/TableRewardChest 2: ChestList3 needs nine chests and a best one"));
}
