#pragma once

#include "core/table_mgr.h"

/// The sets of chests that a visit can have, in the order of its weights.
std::vector<std::vector<int>> ChestLists(const Td_TableRewardChest::Param& visit);

/// Draws what the chests of this visit hold, in the order in which it is dealt, and counts the visit. No skin
/// that the player owns is among it.
std::vector<Row<Td_DropItem::Param>> DrawChestRewards();
