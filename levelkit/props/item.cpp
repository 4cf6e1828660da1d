/*
 * Fills a slot of the item bar, lets its tool be drawn out by raising an event, and flies a taken
 * object to such a slot. The flight puts the object under the item layer with its input, colliders
 * and bodies paused. On landing it shows the slot's root, destroys the object or puts it back
 * hidden where it was, and then calls back.
 */
#include "levelkit/props/item.h"

#include "core/singleton.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/image.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/system/log.h"
#include "engine/widgets/pointer.h"
#include "engine/widgets/pointer_events.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_mgr.h"
#include "screens/ui_manager.h"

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
  icon->node.SetPivot({0.5f, 0.5f});
  constexpr float room = 116;  // in a slot
  const Vec2 size = icon->node.Size();
  // The scale in the row is the upper limit: a picture 232 wide gets 0.5 at most. The 1.0f
  // prevents a division by zero for an empty picture.
  icon->node.SetScale(std::min(row->scale, room / std::max({size.x, size.y, 1.0f})));
  icon->node.SetLocalRotation(row->rot);
}

void Item::HideRoot() {
  root->SetActive(false);
  isFlyEnd = false;
}

void Item::ShowRoot() {
  root->SetActive(true);
  isFlyEnd = true;
}

void Item::OnClickItem() {
  const GameMgr& game = *Hub().m_GameMgr;
  const HelpMgr& hints = *game.m_HelpMgr;
  // While a hint is running, only the item that it names can be drawn out.
  if (hints.isHelping && (hints.tdHelp->IsItem != 1 || hints.tdHelp->ItemId != tdItem->itemId)) return;
  if (!isFlyEnd || !game.IsGaming() || Pointer::Touches().size() > 1) return;  // two fingers drag nothing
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
  // This has to be stored before SetParent, which changes the parent, the index and the local
  // values.
  home = {node.Parent(), node.Index(), node.LocalPosition(), node.LocalRotation(), node.Scale()};
  node.SetParent(Hub().m_UIMgr->m_Item);
  // A one-time input on the object itself is switched off before the pausing starts. Pause then
  // skips it, so it stays off when the object has gone home.
  if (const Ref<InputItem> own = node.Get<InputItem>(); own && own->isOnce) own->SetEnabled(false);
  for (const Ref<InputItem>& each : node.GetAllBelow<InputItem>()) Pause(each);
  for (const Ref<Collider>& each : node.GetAllBelow<Collider>()) Pause(each);
  for (const Ref<Body>& each : node.GetAllBelow<Body>()) {
    each->velocity = {}, each->spin = 0;
    Pause(each);
  }
  if (const Ref<BoneFollower> follower = node.Get<BoneFollower>()) Pause(follower);
}

void ItemMove::Pause(Ref<Component> part) {
  // What was off already is not listed, so that GoHome does not switch it on.
  if (!part->IsEnabled()) return;
  part->SetEnabled(false);
  paused.push_back(part);
}

void ItemMove::EveryFrame() {
  if (!isMove) return;
  timer += 2 * Time::Delta();
  if (timer <= 1)
    node.SetPosition(Lerp(beginPos, endPos, timer));
  else
    Land();
}

void ItemMove::Land() {
  isMove = false;
  if (const Ref<Item> slot = itemUI ? itemUI->Get<Item>() : none) slot->ShowRoot();
  if (isDestory || !home.parent)
    node.Destroy();
  else
    GoHome();
  callBack();
}

void ItemMove::GoHome() {
  node.SetActive(false);
  node.SetParent(home.parent, Keep::Local);
  node.SetIndex(home.index);
  node.SetLocalPosition(home.at);
  node.SetLocalRotation(home.turn);
  node.SetScale(home.scale);
  for (const Ref<Component>& part : paused)
    if (part) part->SetEnabled(true);
  Remove();
}
