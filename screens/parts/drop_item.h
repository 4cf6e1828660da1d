#pragma once

#include "core/table_mgr.h"
#include "engine/drawing/image.h"
#include "engine/drawing/text.h"

// Rewards, which are rows of Td_DropItem: how the player gets them, and how they look. `method` is what the
// analytics call the way in which the player came by coins or hint points; without one they hear nothing.

inline DropItemType KindOf(const Td_DropItem::Param& item) { return static_cast<DropItemType>(item.Type); }

/// Pays coins or hint points. Other kinds pay nothing here.
void PayDropItem(const Td_DropItem::Param& item, const std::string& method);
/// The same, with icons that fly from an object to the counter, if one listens.
void PayDropItem(const Td_DropItem::Param& item, const std::string& method, Ref<Node> from,
                 Ref<Node> to = none);
/// Gives any kind, without a show. A skin or a death animation is put on at once.
void GrantDropItem(const Td_DropItem::Param& item, const std::string& method);
/// Gives it with a show: coins and hint points fly from an object, a skin is presented on the stage. A death
/// animation is not given here.
void ClaimDropItem(const Td_DropItem::Param& item, const std::string& method, Ref<Node> from,
                   Ref<Node> stage);
/// The player owns the skin from now on, and wears it.
void GrantSkin(int id);

/// The resource paths of icons. All are square, so the size of the object that shows one fits any.
std::string IconOf(const Td_DropItem::Param& item);
std::string IconOf(const Td_Skin::Param& skin);
std::string IconOf(const Td_Actions::Param& action);

/// Shows its icon, and on the label how much it is, after the prefix; for a skin or a death animation the
/// label says that it is one.
void ShowDropItem(const Td_DropItem::Param& item, Ref<Image> icon, Ref<Text> label,
                  const std::string& prefix = "");
