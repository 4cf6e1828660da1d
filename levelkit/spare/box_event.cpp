/*
 * Shows an effect and an item, loops the item's "idle" if it has a skeleton, and plays "Box_Item".
 */
#include "levelkit/spare/box_event.h"

#include "engine/animation/skeleton.h"

COMPONENT(BoxEvent).Offers("PlayEffect", &BoxEvent::PlayEffect);

void BoxEvent::PlayEffect() {
  effect->SetActive(true);
  item->SetActive(true);
  if (const auto skeleton = item->GetBelow<Skeleton>()) skeleton->Play("idle", true);
  aniRoot->Play("Box_Item");
}
