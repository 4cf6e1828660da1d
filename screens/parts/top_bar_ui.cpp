/*
 * Keeps two counters in step with the player's coins and hint points through events. An update
 * without a payload shows the new amount at once. One with FlyData starts a burst and readies the
 * counter; each FlyCoinItem then moves the number a step on, and EveryFrame draws the roll.
 */
#include "screens/parts/top_bar_ui.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "engine/widgets/button.h"
#include "levelkit/game/game_mgr.h"
#include "meta/store/store_view.h"
#include "screens/ui_manager.h"

COMPONENT(TopBarUI);

namespace {
// Of 7 icons, the fifth already brings the full amount, so the number does not hang on the last
// two.
constexpr int sureIcons = 2;
GameDataMgr& Player() { return *Hub().m_GameDataMgr; }
FlyEffectMgr& Flights() { return *Hub().m_GameMgr->m_FlyEffectMgr; }
}  // namespace

void TopBarUI::Created() {
  coins.label = Part<Text>(node, "lbl_Coin");
  keys.label = Part<Text>(node, "lbl_Key");
  for (const char* name : {"btn_AddCoin", "btn_AddKey"})
    Part<Button>(node, name)->onClick.push_back({this, &TopBarUI::OpenStore});
  InitData();
}

void TopBarUI::Enabled() {
  EventMgr& events = *Hub().m_EventMgr;
  events.AddEvent(EventName::UpdateCoin, {this, &TopBarUI::UpdateCoin});
  events.AddEvent(EventName::UpdateKey, {this, &TopBarUI::UpdateKey});
  events.AddEvent(EventName::FlyCoinItem, {this, &TopBarUI::FlyCoinItem});
}

void TopBarUI::Disabled() {
  // Only the first hiding takes the handlers off; later ones return here.
  if (std::exchange(isRemove, true)) return;
  EventMgr& events = *Hub().m_EventMgr;
  events.RemoveEvent(EventName::UpdateCoin, {this, &TopBarUI::UpdateCoin});
  events.RemoveEvent(EventName::UpdateKey, {this, &TopBarUI::UpdateKey});
  events.RemoveEvent(EventName::FlyCoinItem, {this, &TopBarUI::FlyCoinItem});
}

void TopBarUI::InitData() {
  coins.Show(Player().m_Coin);
  keys.Show(Player().KeyNum);
}

void TopBarUI::OpenStore() {
  Hub().m_UIMgr->m_Preview = ViewName::Hell;  // where this bar lies
  Hub().m_UIMgr->Show(ViewName::Store, std::make_shared<StoreView>());
}

void TopBarUI::UpdateCoin(const Payload& fly) {
  if (fly.IsEmpty()) return coins.Show(Player().m_Coin);
  const FlyData data = fly.As<FlyData>();
  Flights().ShowCoin(data);
  // The count starts from the amount in the payload, because the player's own amount may change
  // while the icons fly.
  coins.Begin(data.preNum);
}

void TopBarUI::UpdateKey(const Payload& fly) {
  if (fly.IsEmpty()) return keys.Show(Player().KeyNum);
  const FlyData data = fly.As<FlyData>();
  Flights().ShowBrain(data);
  keys.Begin(data.preNum);
}

void TopBarUI::FlyCoinItem(const Payload& landed) {
  const auto icon = landed.As<FlyItemData>();
  // Each landing starts a new step. Both counters share this timer, so it restarts for both.
  timer = 0;
  if (icon.flyType == FlyType::Brain) {
    // The total is read at the landing, not at the start of the flight, so it holds what has been
    // added since.
    keys.Land(icon, Player().KeyNum, sureIcons);
  } else {
    coins.Land(icon, Player().m_Coin, sureIcons);
  }
}

void TopBarUI::EveryFrame() {
  keys.EveryFrame(timer);
  coins.EveryFrame(timer);
}
