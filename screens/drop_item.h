#pragma once

#include "core/table_mgr.h"

/// Pays a reward of coins or hint points, and reports it with the way in which the player came by it. Other
/// kinds pay nothing here.
void PayDropItem(const Td_DropItem::Param& item, const std::string& method);
