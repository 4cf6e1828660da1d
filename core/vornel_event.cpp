/*
 * Builds the analytics reports. The methods fill one of the small records below, and Send turns it
 * into JSON and logs it under the event's name through the hub's m_GSdk. What the caller does not
 * pass, such as the level, the skin and the coins or keys left, is read from the game data during
 * the call, so the moment of the call decides what is reported.
 */
#include "core/vornel_event.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"

namespace {
// These records are filled by position, so the order of the fields must match the braces where
// they are made. Two swapped strings would still compile.
struct AdShowData {
  std::string ad_type, ad_position, ad_position_type, rit_id;
  RECORD(ad_type, ad_position, ad_position_type, rit_id)
};
struct GuideData {
  int guide_id;
  std::string guide_name;
  RECORD(guide_id, guide_name)
};
struct PlayBeginData {
  std::string play_type;
  int play_lev, is_continue;
  std::string skin_id;
  RECORD(play_type, play_lev, is_continue, skin_id)
};
struct PlayEndData {
  std::string play_type;
  int play_lev;
  std::string result;
  int duration, kill_num;
  RECORD(play_type, play_lev, result, duration, kill_num)
};
struct CoinData {
  std::string coin_type, method;
  int coin_num, coin_left;
  RECORD(coin_type, method, coin_num, coin_left)
};
struct ItemData {
  std::string item_type, item_name, item_id;
  RECORD(item_type, item_name, item_id)
};
struct PathData {
  int module_id;
  std::string module_name;
  RECORD(module_id, module_name)
};

void Send(const char* eventName, const auto& record) {
  Hub().m_GSdk->LogVornelEvent(eventName, ToJson(record));
}

GameDataMgr& Data() { return *Hub().m_GameDataMgr; }

std::string Label(AdType type) {
  switch (type) {
    case AdType::Video:
      return "激励视频";
    case AdType::GameEnd:
      return "插屏";
    case AdType::Banner:
      return "Banner";
  }
  // Reached only by a value outside the three cases.
  return "";
}

CoinData Coins(const std::string& coinType, const std::string& method, int amount) {
  // The type is compared as text. Whatever is not Coin reports the number of keys as what is left.
  // Having gained 50 coins and now holding 120, the record says coin_num 50 and coin_left 120.
  return {coinType, method, amount, coinType == CoinType::Coin ? ToInt(Data().m_Coin) : int{Data().KeyNum}};
}
}  // namespace

VornelEvent& VornelEvent::Instance() {
  // Made on the first call and kept until the program ends. It has no state of its own.
  static VornelEvent events;
  return events;
}

void VornelEvent::AdShow(AdType type, const std::string& position, const std::string& positionType,
                         const std::string& adSite) {
  Send("vk_ad_button_show", AdShowData{Label(type), position, positionType, adSite});
}
void VornelEvent::AdClick(AdType type, const std::string& position, const std::string& positionType,
                          const std::string& adSite) {
  Send("vk_ad_button_click", AdShowData{Label(type), position, positionType, adSite});
}

void VornelEvent::GetCoin(const std::string& coinType, const std::string& method, int amount) {
  Send("vk_get_coins", Coins(coinType, method, amount));
}
void VornelEvent::CostCoin(const std::string& coinType, const std::string& method, int amount) {
  // Costs use the same record as gains, with the amount as given; only the event name tells them
  // apart.
  Send("vk_cost_coins", Coins(coinType, method, amount));
}
void VornelEvent::GetItem(const std::string& itemType, const std::string& itemName,
                          const std::string& itemId) {
  Send("vk_get_item", ItemData{itemType, itemName, itemId});
}

void VornelEvent::PlayBegin(const std::string& playType) {
  Send("vk_start_play",
       PlayBeginData{playType, Data().m_ActionLevel, 0, std::to_string(int{Data().m_CurSkinID})});
}
void VornelEvent::PlayEnd(const std::string& playType, const std::string& result, int duration,
                          int killCount) {
  // The level is read now, so if it has already moved on, the next level is reported as the one
  // that ended.
  Send("vk_end_play", PlayEndData{playType, Data().m_ActionLevel, result, duration, killCount});
}
void VornelEvent::Guide(int id, const std::string& name) { Send("vk_guide", GuideData{id, name}); }
void VornelEvent::PathEvent(int id, const std::string& name) {
  Send("vk_module_conversion", PathData{id, name});
}
