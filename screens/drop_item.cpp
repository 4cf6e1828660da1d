/*
 * Adds the coins or keys of a drop item to the player's account and reports the gain under the
 * given method.
 */
#include "screens/drop_item.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/vornel_event.h"

void PayDropItem(const Td_DropItem::Param& item, const std::string& method) {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  const auto type = static_cast<DropItemType>(item.Type);
  if (type == DropItemType::Coin) {
    player.m_Coin += static_cast<float>(item.Num);
  } else if (type == DropItemType::Key) {
    player.KeyNum += item.Num;
  } else {
    // Any other type pays nothing, and leaving here also keeps it out of the report.
    return;
  }
  VornelEvent::Instance().GetCoin(type == DropItemType::Coin ? CoinType::Coin : CoinType::Key, method,
                                  item.Num);
}
