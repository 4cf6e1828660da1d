/*
 * Picks a random paint sprite when the object is created and sets its destruction for when the
 * clip ends.
 */
#include "core/spare/effects.h"

#include "engine/animation/clip_player.h"
#include "engine/system/time.h"

COMPONENT(WaitDestory);
COMPONENT(DestoryObj);
COMPONENT(EnemyEffect);

void EnemyEffect::Created() {
  image = node.Find("Image")->Get<Image>();
  image->SetSprite(LoadSprite("Sprite/Effect/paint0" + std::to_string(Random::Int(1, 6))));
  node.Destroy(node.Get<ClipPlayer>()->Length("Paint"));
}
