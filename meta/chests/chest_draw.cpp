/*
 * Decides what the chests of a visit hold. The stored visit number selects a table row, a weighted
 * draw selects one of its nine lists, and each drop id in that list becomes one random reward.
 */
#include "meta/chests/chest_draw.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/weighted_draw.h"
#include "screens/parts/drop_item.h"

namespace {
std::vector<int> GetChestList(const Td_TableRewardChest::Param& visit) {
  const auto sets = ChestLists(visit);
  const size_t drawn = DrawByWeight({visit.prob.begin(), visit.prob.end()});
  // A drawn index beyond the lists falls back to the first one.
  return sets[drawn < sets.size() ? drawn : 0];
}

Row<Td_DropItem::Param> GetRewardData(int dropId) {
  const TableMgr& tables = TableMgr::Instance();
  std::vector<int> candidates = tables.GetRewardDrop(dropId)->DropList;
  Log("[B]", dropId);
  for (const int id : candidates) Log("[A] ", id);
  // This works on a copy of the drop list, so the table keeps the skins that are removed here
  // because the player has them.
  std::erase_if(candidates, [&](int id) {
    const auto item = tables.GetDropItem(id);
    return KindOf(*item) == DropItemType::Skin && Hub().m_GameDataMgr->SkinIsUnlocked(item->itemid);
  });
  constexpr int fallback = 1000;
  // If nothing but owned skins was on the list, the first entry of the fallback row is given
  // instead of drawing from nothing.
  if (candidates.empty()) return tables.GetDropItem(tables.GetRewardDrop(fallback)->DropList.at(0));
  return tables.GetDropItem(candidates[Random::Int(0, static_cast<int>(candidates.size()))]);
}
}  // namespace

std::vector<std::vector<int>> ChestLists(const Td_TableRewardChest::Param& visit) {
  return {visit.ChestList1, visit.ChestList2, visit.ChestList3, visit.ChestList4, visit.ChestList5,
          visit.ChestList6, visit.ChestList7, visit.ChestList8, visit.ChestList9};
}

std::vector<Row<Td_DropItem::Param>> DrawChestRewards() {
  TableMgr& tables = TableMgr::Instance();
  Stored<int> boxTimes{"BoxRewardTimes", 1};
  if (!tables.GetRewardChest(boxTimes)) boxTimes = 1;  // the sheet has become shorter
  std::vector<Row<Td_DropItem::Param>> rewards;
  for (const int dropId : GetChestList(*tables.GetRewardChest(boxTimes)))
    rewards.push_back(GetRewardData(dropId));
  // Visit numbers run from 1 to the number of rows. With 30 rows, 5 is followed by 6 and 30 by 1.
  boxTimes = boxTimes % static_cast<int>(tables.GetRewardChestList().size()) + 1;
  return rewards;
}
