#pragma once

#include <map>

#include "screens/menus/select_action_item.h"
#include "screens/view_base.h"
#include "screens/view_name.h"

/// The list of all levels in their order, each followed by the challenges that it opens.
class SelectActionView : public ViewBase {
 public:
  /// `isShowChallenge` reveals the challenges after the current position; `isBackToActionPos` scrolls to its
  /// tile.
  explicit SelectActionView(ViewName intoView, bool isShowChallenge = false, bool isBackToActionPos = false)
      : m_IntoView(intoView), isShowChallenge(isShowChallenge), isBackToActionPos(isBackToActionPos) {}

  ShowType OnShowType() const override { return ShowType::Right; }
  OutType OnOutType() const override { return OutType::Right; }
  void Init() override;

  // -- Nobody asks for these yet
  /// Ends the list above a banner.
  void InitPos();
  /// Scrolls the bonus list to its top.
  void BonusBack();

 private:
  void InitAction();
  void InitBonusAction();
  Ref<SelectActionItem> AddTile(Ref<Node> grid);
  void ShowTab(bool isNormal);
  void OnClickNormal() { ShowTab(true); }
  void OnClickBonus() { ShowTab(false); }
  void OnClickBack();
  void BackToPos(const SelectActionItem& tile);
  static Vec2 GetWorldPointInWidget(const Node& widget, Vec2 world) { return widget.ToLocal(world); }

  ViewName m_IntoView;
  bool isShowChallenge, isBackToActionPos;
  std::map<int, std::vector<Ref<SelectActionItem>>> dicChallenge;  // by the position before them
  Ref<SelectActionItem> m_SelectActionItem;                        // of the current position
};
