#pragma once

#include "engine/animation/skeleton.h"
#include "screens/view_base.h"

class ActionSelectItem;
class SkinSelectItem;
class ViewUI;

/// Where the player chooses the Reaper's skin and death animation, each on a tab of its own, and sees him
/// wear the one and do the other. A choice counts at once.
class SkinSelectView : public ViewBase {
 public:
  ShowType OnShowType() const override { return ShowType::Left; }
  OutType OnOutType() const override { return OutType::Left; }
  void Init() override;
  void BackToMe() override;

  void SelectSkin(int id);
  /// Shows it, and puts it on if the player owns it.
  void SelectAction(int id);

  /// The death animation that the preview shows.
  int SelectActionId = 1;

 private:
  void InitSkinPage();
  void InitActionPage();
  void ChangeSkinPage(int page);
  void AddSkinTile(Ref<Node> tile, int id);

  void OnSkinTabClick() { ShowSkinOrAction(true); }
  void OnActionTabClick() { ShowSkinOrAction(false); }
  void OnClickBack();
  void ShowSkinOrAction(bool showSkin);

  void RefreshAllItem();
  void ChangeSkinSpine();
  void RefreshSpineAnim();

  std::vector<Ref<SkinSelectItem>> _itemList;
  std::vector<Ref<ActionSelectItem>> _actionItemList;
  Ref<Skeleton> _curSpine;
  Ref<ViewUI> companion;
};
