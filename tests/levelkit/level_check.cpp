/*
 * Holds the sheets of the levels against their templates with CheckLevels. The game's own data
 * must give no problem. The other tests write sheets with GiveSheet and templates with Give, call
 * Init of TableMgr so that the new rows are read, and only then run the check. CheckedLevel stands
 * in for the class of a level and brings the steps that the made-up rows and clicks refer to.
 */
#include "levelkit/game/level_check.h"

#include "tests/levelkit/level_stage.h"

namespace {
using testing::HasSubstr;

class CheckedLevel : public ActionModel {
 public:
  // Ring is 1 and UseSaw therefore 2, so a row that asks for step 3 is at fault.
  STEPS(Ring = 1, UseSaw)
};
// Lets the templates below name this class, as the root of a level must have one.
COMPONENT(CheckedLevel);

TEST_F(Stage, TheRowsAndScenesOfAllLevelsFitEachOther) {
  TableMgr::Instance().Init();
  EXPECT_THAT(CheckLevels(), testing::IsEmpty());
}

TEST_F(LevelStage, TheCheckOfLevelsFindsEachFault) {
  // Levels 9 and 900 share one template, so it can be seen which faults are told once and which
  // for each level. Level 10 has a template without a level class, level 11 has none at all, and
  // the last row lacks its number.
  GiveSheet("Action", R"({"ActionLevel": 9, "Prefab": "Faulty", "People": 1},
                         {"ActionLevel": 10, "Prefab": "Plain", "People": 1},
                         {"ActionLevel": 11, "Prefab": "Nowhere", "People": 1},
                         {"ActionLevel": 900, "Prefab": "Faulty"},
                         {"Prefab": "Faulty", "People": 1})");
  // Both rows claim level 9. The first keeps the place and the second is the one reported.
  GiveSheet("ActionSort", R"({"ID": 1, "ActionLevel": 9},
                             {"ID": 2, "ActionLevel": 9})");
  GiveSheet("Item", R"({"itemId": 1, "ActionLevel": 9, "item": "Action/Plain"},
                       {"itemId": 2, "ActionLevel": 9, "item": "Action/Gone"},
                       {"itemId": 4, "ActionLevel": 901})");
  // Row 1 is right, and rows 3 to 8 have one fault each. Row 2 must pass too, although the level
  // itself has no "coconut": a template in the folder of level 9 has one. Row 9 gets no line of
  // its own, because its level already fails for want of a class.
  GiveSheet("Help", R"({"Id": 1, "ActionLevel": 9, "Step": 1, "Type": 1, "Obj": "bell"},
                       {"Id": 2, "ActionLevel": 9, "Step": 101, "Type": 1, "Obj": "coconut"},
                       {"Id": 3, "ActionLevel": 9, "Step": 1, "Type": 1, "Obj": "bel"},
                       {"Id": 4, "ActionLevel": 9, "Step": 3, "Type": 1, "Obj": "bell"},
                       {"Id": 5, "ActionLevel": 9, "Step": 1, "Type": 99, "Obj": "bell"},
                       {"Id": 6, "ActionLevel": 9, "Step": 1, "Type": 8, "Obj": "bell"},
                       {"Id": 7, "ActionLevel": 9, "Step": 1, "Type": 3, "Obj": "bell"},
                       {"Id": 8, "ActionLevel": 9, "Step": 2, "Type": 2, "IsItem": 1, "ItemId": 1},
                       {"Id": 9, "ActionLevel": 10, "Step": 1, "Type": 1, "Obj": "bell"})");
  Give("Action/Plain", "{}");
  // Lies in the folder of level 9 and carries the tag "nut", so the first trigger below finds its
  // partner there. Level 900 uses the same template without this folder, and so the tag is missing
  // for it.
  Give("Action/Action009/Coconut", R"({"name": "coconut", "tag": "nut"})");
  // "Knock" is no step of CheckedLevel, the saw asks for item 3, which the sheet does not have,
  // and "wlak2" is a clip that nothing has. The bell is sound, and the hints above point to it.
  Give("Action/Faulty", R"({"CheckedLevel": {}, "children": [
    {"id": "bell", "size": 100, "click": "Ring"},
    {"id": "door", "size": 100, "click": "Knock"},
    {"id": "saw", "size": 100, "click": {"step": "Ring", "itemId": 3}},
    {"OnTriggerEvent2d": {"compareTag": "nut"}}, {"OnTriggerEvent2d": {"compareTag": "nuts"}},
    {"use": "Game/People", "People": {"idleName": "idle", "moveName": "wlak2"}}]})");
  TableMgr::Instance().Init();
  // Each line must match one entry and no line may be left over. Faults inside the shared template
  // stand here once, although two levels use it. The closing quotes matter: they keep the pattern
  // for "nut" from matching the line about "nuts".
  EXPECT_THAT(CheckLevels(), testing::UnorderedElementsAreArray({
                                 HasSubstr("Table/Action: a row lacks its first column"),
                                 HasSubstr("Action/Plain.json: its root has no level class"),
                                 HasSubstr("Action 11: there is no template Action/Nowhere"),
                                 HasSubstr("Action 900: People says"),
                                 HasSubstr("Action 900: it has no picture"),
                                 HasSubstr("Action 900: it has no hints"),
                                 HasSubstr("ActionSort 2: level 9 has a place already"),
                                 HasSubstr(R"(Item 1: the root of Action/Plain has no "drag")"),
                                 HasSubstr("Item 2: there is no template Action/Gone"),
                                 HasSubstr("Item 4: there is no level 901"),
                                 HasSubstr(R"(Help 3: Obj: the level has no "bel")"),
                                 HasSubstr("Help 4: the level has no step 3"),
                                 HasSubstr("Help 5: there is no gesture"),
                                 HasSubstr(R"(Help 6: "bell" has nothing to show Passward on)"),
                                 HasSubstr("Help 7: a swipe needs a Distance"),
                                 HasSubstr("Help 8: DragToObj"),
                                 HasSubstr(R"("door" names the step "Knock")"),
                                 HasSubstr(R"("saw" is the tool 3)"),
                                 HasSubstr(R"(nothing carries the tag "nuts")"),
                                 HasSubstr(R"(nothing carries the tag "nut")"),  // level 900 has no coconut
                                 HasSubstr(R"(nothing has a clip "wlak2")"),
                             }));
}

TEST_F(LevelStage, ABrokenTemplateEndsTheCheckOfItsOwnLevelAlone) {
  // The level that cannot be built comes first, so the fault in level 10 can only be found if the
  // check goes on after it.
  GiveSheet("Action", R"({"ActionLevel": 9, "Prefab": "Holey", "People": 1},
                         {"ActionLevel": 10, "Prefab": "Faulty", "People": 1})");
  Give("Action/Action009/Wheel", "");
  Give("Action/Holey", R"({"CheckedLevel": {}, "children": [
    {"id": "wheel", "use": "Action/Action009/Wheel"},
    {"use": "Game/CodeWheels", "codeWheels": {"code": [1], "wheels": ["wheel"], "step": "Ring"}}]})");
  Give("Action/Faulty",
       R"({"CheckedLevel": {}, "children": [{"id": "door", "size": 100, "click": "Knock"}]})");
  TableMgr::Instance().Init();
  // Asks only that these two lines are among the problems. The rows are kept short, and other
  // lines about them do not matter here.
  EXPECT_THAT(CheckLevels(), testing::IsSupersetOf({HasSubstr("Action/Holey.json: wheels (Node) is missing"),
                                                    HasSubstr("Action/Faulty.json: \"door\" names")}));
}

TEST_F(LevelStage, TheCheckHoldsPuzzlePiecesAgainstTheirSheet) {
  // Level 13 holds the pieces, and level 14 has none, to see that a piece is also missed when
  // looking from the sheet.
  GiveSheet("Action", R"({"ActionLevel": 13, "Prefab": "Hiding", "People": 1},
                         {"ActionLevel": 14, "Prefab": "Bare", "People": 1})");
  Give("Action/Bare", R"({"CheckedLevel": {}})");
  // The first piece keeps the values of its template and must pass. The second has the component
  // but not the template that brings a click. The third makes its number from its type and part: 2
  // * 100 + 3 = 203, which is a piece of another level. The part of the fourth is not in the
  // sheet.
  Give("Action/Hiding", R"({"CheckedLevel": {}, "children": [
    {"name": "right", "use": "Game/PuzzlePiece"},
    {"name": "numb", "PuzzleItem": {}},
    {"name": "astray", "use": "Game/PuzzlePiece", "PuzzleItem": {"puzzleType": 2, "partType4": 3}},
    {"name": "fourth", "use": "Game/PuzzlePiece", "PuzzleItem": {"partType3": 4}}]})");
  TableMgr::Instance().Init();
  auto problems = CheckLevels();
  // Drops the lines about single rows of the Action sheet. The space at the end of the prefix
  // keeps other sheets whose names begin alike, such as ActionSort, from being dropped with them.
  std::erase_if(problems, [](const std::string& line) { return line.starts_with("Table/Action "); });
  // The order counts here: first the pieces in the order of the template, then what the sheet
  // expects and no level hides.
  EXPECT_THAT(problems,
              testing::ElementsAre(HasSubstr(R"("numb" needs "click": 300)"),
                                   HasSubstr(R"("astray" is piece 203, which belongs in level 38)"),
                                   HasSubstr(R"("fourth" is a piece that Table/PuzzlePart does not)"),
                                   HasSubstr("PuzzlePart 102: Action/Bare does not hide it")));
}
}  // namespace
