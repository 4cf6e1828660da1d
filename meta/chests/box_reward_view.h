#pragma once

#include "core/table_mgr.h"
#include "screens/view_base.h"

class AdvertButton;

/// The chest room, between a won level and the win screen when the player holds three bones. Each bone opens
/// a chest, and an advert brings three more. The rewards come in the order of the draw, whichever chest the
/// player picks.
class BoxRewardView : public ViewBase {
 public:
  void Init() override;

  /// The bones that are left in the room.
  int SkeletonNum() const { return skeletonNum; }
  /// Gives the player the next reward.
  Row<Td_DropItem::Param> GetOneReward();
  /// Takes a bone from the player. Returns an object that looks like it, lies in its place and can fly.
  Ref<Node> GetSkeleton();
  /// When the bones are spent, offers more, or only the way on if all chests are open.
  void InitState();

 private:
  void InitBestItem();
  void ShowSkeletons();
  void AdMoiveEnd();
  void OnClickBack();

  static constexpr int bonesAtOnce = 3;
  int skeletonNum = bonesAtOnce;
  std::vector<Row<Td_DropItem::Param>> listRewardList;
  size_t openTimes = 0;
  Ref<AdvertButton> btn_Ads;
};
