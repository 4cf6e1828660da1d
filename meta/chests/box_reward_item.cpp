/*
 * Handles the tap on a chest. The chest takes a bone and the next reward from the room, fills in
 * its own picture, and sends the bone flying. Only when the flight is over does it open and let
 * the room update its buttons.
 */
#include "meta/chests/box_reward_item.h"

#include "engine/animation/clip_player.h"
#include "meta/chests/box_reward_view.h"
#include "screens/parts/drop_item.h"
#include "screens/parts/fly_effect.h"
#include "screens/parts/reaper.h"

namespace {
// A coin reward of 500 gets the red background, one of 499 does not.
bool IsValuable(const Td_DropItem::Param& reward) {
  return KindOf(reward) == DropItemType::Skin || (KindOf(reward) == DropItemType::Coin && reward.Num >= 500);
}
}  // namespace

void ShowChestReward(const Td_DropItem::Param& reward, Ref<Image> icon, Ref<Text> label, Ref<Node> skinPos) {
  if (KindOf(reward) != DropItemType::Skin) return ShowDropItem(reward, icon, label, "x");
  icon->node.SetActive(false);
  label->node.SetActive(false);
  ShowReaper(skinPos, reward.itemid);
}

void BoxRewardItem::Init(Ref<BoxRewardView> view) {
  boxRewardView = view;
  node.Get<Button>()->onClick = {{this, &BoxRewardItem::OnClickItem}};
}

void BoxRewardItem::OnClickItem() {
  // The flag stops a chest from paying twice, and the count guarantees that GetSkeleton has a bone
  // to copy.
  if (isGet || boxRewardView->SkeletonNum() == 0) return;
  isGet = true;
  const Ref<Node> bone = boxRewardView->GetSkeleton();
  const auto reward = boxRewardView->GetOneReward();
  ShowChestReward(*reward, Part<Image>(node, "spr_Item"), Part<Text>(node, "lbl_ItemNum"),
                  Part(node, "skinPos"));
  Part(node, "Img_RedBg")->SetActive(IsValuable(*reward));
  constexpr float flight = 1 / 3.0f;
  Start(FlyAway(bone, node.Position(), flight));
  After(flight, &BoxRewardItem::Open);
}

void BoxRewardItem::Open() {
  Part<ClipPlayer>(node, "Box")->Play("Box_Open");
  boxRewardView->InitState();
}
