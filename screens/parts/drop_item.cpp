/*
 * Gives out rewards according to their kind and supplies the icon and label to show them. Coins
 * and keys are added to the player's counters, while skins and actions are unlocked and made
 * current. GrantDropItem handles all four kinds, the PayDropItem overloads only the two that are
 * counted, and ClaimDropItem also presents a new skin on a stage.
 */
#include "screens/parts/drop_item.h"

#include "core/game_data_mgr.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "core/vornel_event.h"
#include "screens/parts/fly_effect.h"
#include "screens/parts/reaper.h"
#include "screens/parts/texts.h"

namespace {
constexpr int skinText = 10103, actionText = 11058;

GameDataMgr& Player() { return *Hub().m_GameDataMgr; }

// Besides being marked as got and unlocked, the action becomes the current one at once.
void GrantAction(int id) {
  Player().SetActionGot(id);
  Player().SetActionUnlock(id);
  Player().CurActionId = id;
}
}  // namespace

// -- Giving

void PayDropItem(const Td_DropItem::Param& item, const std::string& method) {
  const bool isCoin = KindOf(item) == DropItemType::Coin;
  if (isCoin) {
    Player().m_Coin += static_cast<float>(item.Num);
  } else if (KindOf(item) == DropItemType::Key) {
    Player().KeyNum += item.Num;
  } else {
    return;
  }
  // With an empty method the reward is paid but not reported.
  if (!method.empty())
    VornelEvent::Instance().GetCoin(isCoin ? CoinType::Coin : CoinType::Key, method, item.Num);
}

void PayDropItem(const Td_DropItem::Param& item, const std::string& method, Ref<Node> from, Ref<Node> to) {
  // The events go out before the payment and so carry the old total: with 50 coins and a reward of
  // 20 the event holds 50, and m_Coin is 70 afterwards. Swapping the steps would change what the
  // listeners receive.
  if (KindOf(item) == DropItemType::Coin)
    Raise(EventName::UpdateCoin, FlyData(ToInt(Player().m_Coin), from, to));
  if (KindOf(item) == DropItemType::Key) Raise(EventName::UpdateKey, FlyData(Player().KeyNum, from, to));
  PayDropItem(item, method);
}

void GrantDropItem(const Td_DropItem::Param& item, const std::string& method) {
  if (KindOf(item) == DropItemType::Skin) return GrantSkin(item.itemid);
  if (KindOf(item) == DropItemType::Action) return GrantAction(item.itemid);
  PayDropItem(item, method);
}

void ClaimDropItem(const Td_DropItem::Param& item, const std::string& method, Ref<Node> from,
                   Ref<Node> stage) {
  // Only a skin needs the stage; for the rest it is unused.
  if (KindOf(item) != DropItemType::Skin) return PayDropItem(item, method, from);
  GrantSkin(item.itemid);
  PresentSkin(stage, item.itemid);
}

void GrantSkin(int id) {
  // Unlocks first, then puts the skin on. Nothing is reported for skins, so callers' method names
  // are dropped.
  Player().UnlockSkin(id);
  Player().m_CurSkinID = id;
}

// -- Showing

std::string IconOf(const Td_Skin::Param& skin) { return "Texture/UI/Skin/SkinHeadIcon/" + skin.Head_Icon; }

std::string IconOf(const Td_Actions::Param& action) {
  return "Texture/UI/DeathAction/ActionIcon/" + action.Icon;
}

std::string IconOf(const Td_DropItem::Param& item) {
  // The looked-up rows are dereferenced unchecked, so itemid must exist in the table of its kind.
  // Any kind other than skin, action or coin gets the key icon.
  const TableMgr& tables = TableMgr::Instance();
  if (KindOf(item) == DropItemType::Skin) return IconOf(*tables.GetSkin(item.itemid));
  if (KindOf(item) == DropItemType::Action) return IconOf(*tables.GetActionsById(item.itemid));
  return KindOf(item) == DropItemType::Coin ? "Texture/UI/Game/Coin_icon" : "Texture/UI/Game/Key_icon";
}

void ShowDropItem(const Td_DropItem::Param& item, Ref<Image> icon, Ref<Text> label,
                  const std::string& prefix) {
  icon->SetSprite(Gutil::GetUISpriteByPath(IconOf(item)));
  // Skins and actions show a fixed text and ignore the prefix. For the others a prefix of "x" and
  // a Num of 20 give "x20".
  if (KindOf(item) == DropItemType::Skin) return ShowText(label, skinText);
  if (KindOf(item) == DropItemType::Action) return ShowText(label, actionText);
  label->text = Join(prefix, item.Num);
}
