/*
 * Shows one prize with its icon and amount, plays the clips that bring it in and out, and sends
 * off the icon when it is won.
 */
#include "meta/wheel/rotarytable_item.h"

#include "engine/animation/clip_player.h"
#include "screens/parts/drop_item.h"
#include "screens/parts/fly_effect.h"
#include "screens/view_base.h"

void RotarytableItem::Init(Row<Td_DropItem::Param> itsPrize) {
  prize = itsPrize;
  ShowDropItem(*prize, Part<Image>(node, "spr_Item"), Part<Text>(node, "lbl_Num"), "x");
}

void RotarytableItem::Show() { node.Get<ClipPlayer>()->Play("show"); }
void RotarytableItem::Hide() { node.Get<ClipPlayer>()->Play("hide"); }

void RotarytableItem::Fly(Vec3 target, Ref<Node> parent) {
  Part(node, "lbl_Num")->SetActive(false);
  const Ref<Node> icon = Part(node, "spr_Item");
  // Under its new parent the icon no longer turns, shrinks or gets destroyed with the wheel's
  // slot.
  icon->SetParent(parent);
  Start(FlyAway(icon, target, 0.5f));
}
