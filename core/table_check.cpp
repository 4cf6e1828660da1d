/*
 * Tests the sheets that `Init` has loaded against one another and against the picture and template
 * files. `Check` makes one `Checker` and hands it by reference to each rule, first the general
 * ones, then those for a single topic, and they all append to its `problems`. A complaint stops
 * nothing, so later rules also meet sheets that earlier ones found broken and must test a row
 * before they read it.
 */
#include <map>
#include <set>

#include "core/table_mgr.h"
#include "core/task_data_mgr.h"
#include "engine/drawing/sprite.h"
#include "engine/system/files.h"
#include "meta/chests/chest_draw.h"

namespace {
class Checker {
 public:
  // A key that stands there three times gives two complaints, as only its first insert succeeds.
  template <class Td>
  void NoDoubles(Sheet<Td>& sheet) {
    std::set<int> keys;
    for (const auto& row : sheet.List())
      if (!keys.insert(row.Key()).second) Complain(sheet, row.Key(), "stands there twice");
  }
  /// Every key in the column, but 0, has a row in the other sheet.
  template <class Td, class T, class Other>
  void Refers(Sheet<Td>& sheet, const char* column, T Td::Param::*keys, const Sheet<Other>& to) {
    for (const auto& row : sheet.List())
      for (const int key : AsList((*row).*keys))
        if (key != 0 && !to[key])
          Complain(sheet, row.Key(), Join(column, ": there is no ", to.Name(), " ", key));
  }
  template <class Td>
  void Require(const Sheet<Td>& sheet, int key) {
    if (!sheet[key]) Complain(sheet, key, "is missing");
  }
  /// It has rows, and their keys count from 1.
  template <class Td>
  void NoGaps(Sheet<Td>& sheet) {
    // The bound is the number of rows: with keys 1, 2 and 4 it asks for 1, 2 and 3, and 3 is
    // missing. It is at least 1, or an empty sheet would pass.
    for (int key = 1; key <= std::max(static_cast<int>(sheet.List().size()), 1); ++key) Require(sheet, key);
  }
  // The name is joined to the folder as it stands, so a folder has to end in a slash. A row with
  // an empty name is not skipped.
  template <class Td>
  void ShowsPictures(Sheet<Td>& sheet, std::string Td::Param::*name, const std::string& folder = "") {
    for (const auto& row : sheet.List())
      if (const std::string path = folder + (*row).*name; !LoadSprite(path))
        Complain(sheet, row.Key(), "there is no picture " + path);
  }
  // The key need not have a row, as `Require` passes keys that are missing. Key 7 of the sheet
  // Skin reads "Table/Skin 7: is missing".
  template <class Td>
  void Complain(const Sheet<Td>& sheet, int key, const std::string& what) {
    problems.push_back(Join("Table/", sheet.Name(), " ", key, ": ", what));
  }
  std::vector<std::string> problems;

 private:
  // Makes a list of one, so that the loop in `Refers` serves columns with one key and with many;
  // the type of the column picks the overload.
  static std::vector<int> AsList(int key) { return {key}; }
  static const std::vector<int>& AsList(const std::vector<int>& keys) { return keys; }
};

void CheckPuzzles(Checker& check, Sheet<Td_Puzzle>& puzzles, const Sheet<Td_PuzzlePart>& pieces) {
  int page = 0;
  for (const auto& puzzle : puzzles.List()) {
    // Counts rows, not ids, so n puzzles need the ids 1 to n.
    check.Require(puzzles, ++page);
    if (!std::set<size_t>{3, 4, 6}.contains(puzzle->partIds.size()))
      check.Complain(puzzles, puzzle->Id, "needs 3, 4 or 6 pieces");
    // Puzzle 7 needs the pieces 701, 702, 703 in this order. The count goes on after a mismatch,
    // so 701, 703, 703 gives one complaint, not two.
    int wanted = 100 * puzzle->Id;
    for (const int id : puzzle->partIds) {
      if (id != ++wanted) check.Complain(puzzles, puzzle->Id, Join("piece ", id, " should be ", wanted));
      // The link must hold both ways. A piece without a row is passed over, since `Check` reports
      // it through REFERS.
      if (pieces[id] && pieces[id]->puzzleId != puzzle->Id)
        check.Complain(pieces, id, "names another picture");
    }
  }
}

void CheckTasks(Checker& check, Sheet<Td_Task>& tasks, const Sheet<Td_DropItem>& rewards) {
  for (const auto& task : tasks.List()) {
    if (task->TaskType < static_cast<int>(TaskType::Kill) ||
        task->TaskType > static_cast<int>(TaskType::ChallengeAction))
      check.Complain(tasks, task->ID, "TaskType: there is no such counter");
    for (const int id : task->DropId)
      if (rewards[id] && rewards[id]->Type == static_cast<int>(DropItemType::Action))
        check.Complain(tasks, task->ID, "cannot give a death animation");
  }
}

// A missing row gives nothing, so callers need no test of their own.
bool Gives(Row<Td_DropItem::Param> reward, DropItemType kind) {
  return reward && reward->Type == static_cast<int>(kind);
}

void CheckSkins(Checker& check, Sheet<Td_Skin>& skins, Sheet<Td_SkinReward>& offers) {
  for (const int ownedByAll : {1, 19}) check.Require(skins, ownedByAll);
  check.NoGaps(offers);
  std::map<int, int> tiles;
  for (const auto& skin : skins.List()) {
    if (const std::string path = "UI/DeathPrefab/" + skin->SkinName;
        !std::filesystem::exists(Files::Resource(path, ".json")))
      check.Complain(skins, skin->ID, "there is no template " + path);
    // Counts by type as the rows go by, so the fifth skin of a type and each later one is named.
    if (++tiles[skin->type] > 4) check.Complain(skins, skin->ID, "has no room on its page");
    // The last offer is the last row in the list, not the one with the largest key. An empty list
    // has no `back()`, and `NoGaps` has already complained about it.
    if (skin->type == 2 && !offers.List().empty() &&
        !std::ranges::count(offers.List().back()->SkinId, skin->ID))
      check.Complain(skins, skin->ID, "keeps the bar running, but the last offer lacks it");
  }
}

void CheckDeathActions(Checker& check, Sheet<Td_Actions>& actions, Sheet<Td_ActionSort>& order) {
  check.NoGaps(actions);
  // Only the ordinary positions count here; a challenge does not drop any.
  for (const auto& action : actions.List())
    if (action->DropInLevel == 1 && std::ranges::none_of(order.List(), [&](const auto& position) {
          return position->DropAction == action->ID;
        }))
      check.Complain(actions, action->ID, "is dropped by no position");
}

void CheckWheels(Checker& check, Sheet<Td_Rotarytable>& wheels, const Sheet<Td_DropItem>& rewards) {
  int nextFree = 101, nextPaid = 201;
  // The loop below only sees rows that exist, so a kind of wheel without a layout is caught here.
  for (const int first : {nextFree, nextPaid}) check.Require(wheels, first);
  for (const auto& row : wheels.List()) {
    // Only the counter of the row's own kind moves on, so the kinds may be mixed: types 0, 1, 0
    // need the IDs 101, 201, 102.
    if (const int wanted = row->Type == 0 ? nextFree++ : nextPaid++; row->ID != wanted)
      check.Complain(wheels, row->ID, Join("should be ", wanted));
    // A prize of 0 passes REFERS, but is reported here unless row 0 exists and gives coins or hint
    // points.
    for (const int id :
         {row->itemPos1, row->itemPos2, row->itemPos3, row->itemPos4, row->itemPos5, row->itemPos6})
      if (!Gives(rewards[id], DropItemType::Coin) && !Gives(rewards[id], DropItemType::Key))
        check.Complain(wheels, row->ID, Join("prize ", id, " is neither coins nor hint points"));
  }
}

void CheckChests(Checker& check, Sheet<Td_TableRewardChest>& visits, Sheet<Td_TableRewardDrop>& chests,
                 const Sheet<Td_DropItem>& rewards) {
  // Every reward of the chest needs a priority above 0, not just one, as any of them may be drawn.
  // `all_of` is true for an empty list, hence the test before it.
  const auto canBeBest = [&](int chest) {
    return chests[chest] && !chests[chest]->DropList.empty() &&
           std::ranges::all_of(chests[chest]->DropList,
                               [&](int id) { return rewards[id] && rewards[id]->priority > 0; });
  };
  if (!canBeBest(1000))
    check.Complain(chests, 1000, "needs a reward with a priority, in place of owned skins");
  for (const auto& chest : chests.List())
    for (const int id : chest->DropList)
      if (Gives(rewards[id], DropItemType::Action))
        check.Complain(chests, chest->ID, "cannot give a death animation");
  check.NoGaps(visits);
  for (const auto& visit : visits.List())
    for (size_t number = 1; const std::vector<int>& set : ChestLists(*visit)) {
      if (set.size() != 9 || std::ranges::none_of(set, canBeBest))
        check.Complain(visits, visit->ID, Join("ChestList", number, " needs nine chests and a best one"));
      // `number` is already that of the next set. With two weights, sets 1 and 2 are tested and
      // the loop ends at 3; the first set is tested even when `prob` is empty.
      if (++number > visit->prob.size()) break;  // the others are never drawn
    }
}
}  // namespace

std::vector<std::string> TableMgr::Check() {
  Checker check;
  ForEachSheet([&](auto& sheet) { check.NoDoubles(sheet); });

// The column serves as text and as member: REFERS(Help, ItemId, Item) becomes check.Refers(tdHelp,
// "ItemId", &Td_Help::Param::ItemId, tdItem).
#define REFERS(Name, column, other) check.Refers(td##Name, #column, &Td_##Name::Param::column, td##other)
  REFERS(ActionSort, ActionLevel, Action);
  REFERS(ActionSort, DropAction, Actions);
  REFERS(ActionSpecial, ActionLevel, Action);
  // This column holds a position, not a level, so it is looked up in the play order.
  REFERS(ActionSpecial, preActionLevel, ActionSort);
  REFERS(Help, NeedPre, Help);
  REFERS(Help, ItemId, Item);
  REFERS(HelpGuide, Action, Action);
  REFERS(JoyReward, Reward1, DropItem);
  REFERS(JoyReward, Reward2, DropItem);
  REFERS(JoyReward, Reward3, DropItem);
  REFERS(SkinReward, SkinId, Skin);
  REFERS(Hell, decIDLIst, HellDecorations);
  REFERS(Hell, Title, Language);
  REFERS(HellSort, ID, Hell);
  REFERS(HellSort, HellId, Hell);
  REFERS(HellSort, preHellId, HellSort);
  REFERS(TableRewardChest, ChestList1, TableRewardDrop);
  REFERS(TableRewardChest, ChestList2, TableRewardDrop);
  REFERS(TableRewardChest, ChestList3, TableRewardDrop);
  REFERS(TableRewardChest, ChestList4, TableRewardDrop);
  REFERS(TableRewardChest, ChestList5, TableRewardDrop);
  REFERS(TableRewardChest, ChestList6, TableRewardDrop);
  REFERS(TableRewardChest, ChestList7, TableRewardDrop);
  REFERS(TableRewardChest, ChestList8, TableRewardDrop);
  REFERS(TableRewardChest, ChestList9, TableRewardDrop);
  REFERS(TableRewardDrop, DropList, DropItem);
  REFERS(Shop, DropItemId, DropItem);
  REFERS(Rotarytable, itemPos1, DropItem);
  REFERS(Rotarytable, itemPos2, DropItem);
  REFERS(Rotarytable, itemPos3, DropItem);
  REFERS(Rotarytable, itemPos4, DropItem);
  REFERS(Rotarytable, itemPos5, DropItem);
  REFERS(Rotarytable, itemPos6, DropItem);
  REFERS(SignInReward, Reward, DropItem);
  REFERS(Puzzle, partIds, PuzzlePart);
  REFERS(Puzzle, titleId, Language);
  REFERS(Puzzle, dropId, DropItem);
  REFERS(PuzzlePart, puzzleId, Puzzle);
  REFERS(Task, preTask, Task);
  REFERS(Task, TaskName, Language);
  REFERS(Task, TaskInfo, Language);
  REFERS(Task, DropId, DropItem);
#undef REFERS

  // The type decides which sheet `itemid` points into, so REFERS cannot do this. Here 0 is not let
  // through either.
  for (const auto& reward : GetDropItemList()) {
    if (reward->Type == static_cast<int>(DropItemType::Skin)) check.Require(tdSkin, reward->itemid);
    if (reward->Type == static_cast<int>(DropItemType::Action)) check.Require(tdActions, reward->itemid);
  }
  for (const auto& text : tdLanguage.List())
    if (text->EN.empty() || text->CN.empty() || text->TW.empty() || text->JA.empty() || text->KO.empty())
      check.Complain(tdLanguage, text->ID, "lacks one of the five languages");
  check.ShowsPictures(tdItem, &Td_Item::Param::pic);
  check.ShowsPictures(tdSkin, &Td_Skin::Param::Head_Icon, "Texture/UI/Skin/SkinHeadIcon/");
  check.ShowsPictures(tdActions, &Td_Actions::Param::Icon, "Texture/UI/DeathAction/ActionIcon/");
  check.ShowsPictures(tdPuzzle, &Td_Puzzle::Param::path);
  check.ShowsPictures(tdPuzzlePart, &Td_PuzzlePart::Param::path);
  // `HintCost` and `SkipCost` read rows 10007 and 10008 without testing them, so both have to be
  // there.
  for (const int id : {10001, 10002, 10005, 10006, 10007, 10008, 10009, 10015}) check.Require(tddefault, id);
  CheckPuzzles(check, tdPuzzle, tdPuzzlePart);
  CheckTasks(check, tdTask, tdDropItem);
  CheckSkins(check, tdSkin, tdSkinReward);
  CheckDeathActions(check, tdActions, tdActionSort);
  CheckWheels(check, tdRotarytable, tdDropItem);
  CheckChests(check, tdTableRewardChest, tdTableRewardDrop, tdDropItem);
  for (int day = 1; day <= 7; ++day) check.Require(tdSignInReward, day);
  // Each position needs its own cards under the same number. Unlike `NoGaps`, this lets an empty
  // play order pass.
  for (int position = 1; position <= static_cast<int>(GetActionSortList().size()); ++position) {
    check.Require(tdActionSort, position);
    check.Require(tdJoyReward, position);
  }
  for (const auto& challenge : GetSpeialActionList()) check.Require(tdJoyReward, challenge->ID);
  // `Refers` has nothing to look up in an empty list and accepts it, so empty cards are caught
  // here.
  for (const auto& cards : tdJoyReward.List())
    if (cards->Reward1.empty() || cards->Reward2.empty() || cards->Reward3.empty())
      check.Complain(tdJoyReward, cards->ID, "has a card without a reward");

  int floors = 0;
  for (const auto& floor : GetHellSortList()) {
    const auto look = GetHell(floor->HellId);
    // A floor without a look counts as having no decorations, so any list with entries is reported
    // too. For a look with three decorations, each of the four lists needs three entries, and each
    // that differs adds a complaint.
    const size_t decorations = look ? look->decIDLIst.size() : 0;
    for (const size_t length : {floor->unLockDecIDLIstType.size(), floor->unLockDecIDLIstCost.size(),
                                floor->DecAddType.size(), floor->DecCoolTime.size()})
      if (length != decorations)
        check.Complain(tdHellSort, floor->ID, "has another number of decorations than its look");
    // From here on `floors` is the number of this floor by its place in the list. IDs 1, 3, 4 give
    // two complaints: they should be 2 and 3.
    if (floor->ID != ++floors) check.Complain(tdHellSort, floor->ID, Join("should be floor ", floors));
    if (floor->unlockWorkerCostList.empty())
      check.Complain(tdHellSort, floor->ID, "has no room for a worker");
    // Floor 4 may follow floors 1 to 3, but neither itself nor 0. Floor 1 has none above it, and
    // floors that are not opened with coins are not held to this.
    if (floors > 1 && floor->unLockType == 1 && (floor->preHellId < 1 || floor->preHellId >= floors))
      check.Complain(tdHellSort, floor->ID, "should follow a floor above it");
  }
  const auto first = GetHellSort(1);
  // The missing row is tested first, because the other conditions read it.
  if (!first || first->defaultUnlock == 1 || first->unLockType != 1 || first->unlockCost != 0)
    check.Complain(tdHellSort, 1, "should be locked and cost 0 coins, for the tutorial");
  check.ShowsPictures(tdHell, &Td_Hell::Param::toolIcon, "Texture/UI/Hell/Item/");
  check.ShowsPictures(tdHellDecorations, &Td_HellDecorations::Param::icon, "Texture/UI/Hell/Item/");
  return check.problems;
}
