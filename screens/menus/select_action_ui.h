#pragma once

#include "engine/widgets/scroll_view.h"
#include "screens/menus/select_action_item.h"

/// The companion of the list of levels: it hides the arrows once the player has scrolled, and reveals new
/// challenges one after the other.
class SelectActionUI : public Component {
 public:
  void Reveal(std::vector<Ref<SelectActionItem>> tiles);
  void FirstFrame() override;
  void EveryFrame() override;

 private:
  void UnLockNoticeEnd();
  void UnLock();

  Ref<Node> img_Arrow = Part(node, "img_Arrow"), img_ArrowBonus = Part(node, "img_ArrowBonus");
  Ref<ScrollView> m_ScrollView = Part<ScrollView>(node, "Scroll View");
  Ref<ScrollView> m_ScrollViewBonus = Part<ScrollView>(node, "ScrollViewBonus");
  std::vector<Ref<SelectActionItem>> challenges;
  size_t index = 0;
};
