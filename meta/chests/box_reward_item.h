#pragma once

#include "core/table_mgr.h"
#include "engine/drawing/image.h"
#include "engine/drawing/text.h"

class BoxRewardView;

/// Shows coins and hint points as an icon with their number, and a skin on the Reaper himself.
void ShowChestReward(const Td_DropItem::Param& reward, Ref<Image> icon, Ref<Text> label, Ref<Node> skinPos);

/// A chest. A tap pays for it and gives its reward at once; it opens when the bone has flown to it.
class BoxRewardItem : public Component {
 public:
  void Init(Ref<BoxRewardView> view);

 private:
  void OnClickItem();
  void Open();

  Ref<BoxRewardView> boxRewardView;
  bool isGet = false;
};
