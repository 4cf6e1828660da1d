/*
 * Runs a slot of the item bar and the flight of a picked-up thing into it. The slot takes its
 * picture from a Td_Item row and raises UseItem when it is clicked or a drag begins on it; the
 * flight uncovers the slot's root on landing. Init must have set the row before a click, which
 * compares its itemId with the hint's.
 */
#include "levelkit/item.h"

#include "core/singleton.h"
#include "engine/drawing/image.h"
#include "engine/system/log.h"
#include "engine/widgets/pointer_events.h"
#include "levelkit/game_mgr.h"
#include "levelkit/help_mgr.h"

COMPONENT(Item).Offers("OnClickItem", &Item::OnClickItem);
COMPONENT(ItemMove);

// -- The slot

void Item::Created() {
  icon = node.Find("Icon")->Get<Image>();
  root = node.Find("root");
}

void Item::Init(Row<Td_Item::Param> row) {
  tdItem = row;
  icon->SetSprite(LoadSprite(row->pic));
  icon->SetNativeSize();
  icon->node.SetScale(row->scale);
  icon->node.SetLocalRotation(row->rot);
}

void Item::HideRoot() { root->SetActive(false); }

void Item::ShowRoot() {
  root->SetActive(true);
  isFlyEnd = true;
}

void Item::OnClickItem() {
  const GameMgr& game = *Hub().m_GameMgr;
  const HelpMgr& hints = *game.m_HelpMgr;
  // While a hint shows, only the tool that it is about can be taken.
  if (hints.isHelping && (hints.tdHelp->IsItem != 1 || hints.tdHelp->ItemId != tdItem->itemId)) return;
  if (!game.IsGaming()) return;
  Raise(EventName::UseItem, Ref<Item>(*this));
}

bool Item::Handles(PointerEvent event) const { return event == PointerEvent::BeginDrag; }
void Item::OnPointer(PointerEvent, const PointerData&) { OnClickItem(); }

// -- The flight

void ItemMove::Init(Vec3 from, Vec3 to, Ref<Node> slot, bool isGone) {
  beginPos = from, endPos = to;
  itemUI = slot;
  isDestory = isGone;
  timer = 0;
  isMove = true;
}

void ItemMove::EveryFrame() {
  if (!isMove) return;
  // At double speed the flight lasts half a second: after 0.25 seconds timer is 0.5 and the thing
  // is halfway.
  timer += 2 * Time::Delta();
  if (timer <= 1)
    node.SetPosition(Lerp(beginPos, endPos, timer));
  else
    Land();
}

void ItemMove::Land() {
  // Cleared first, so that EveryFrame cannot land it a second time.
  isMove = false;
  if (const Ref<Item> slot = itemUI ? itemUI->Get<Item>() : none) slot->ShowRoot();
  if (isDestory) {
    node.Destroy();
  } else {
    node.SetActive(false);
    node.SetPosition(beginPos);
    Remove();
  }
  callBack();
}
