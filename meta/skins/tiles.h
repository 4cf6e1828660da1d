#pragma once

#include "core/table_mgr.h"
#include "engine/scene/component.h"

class AdvertButton;
class SkinSelectView;

/// The tile of a skin. A tap puts it on, if the player owned it when the screen opened.
class SkinSelectItem : public Component {
 public:
  void Init(int id, Ref<SkinSelectView> view);
  void RefreshUI();

 private:
  void OnClickSelect();

  int _id = 0;
  bool _isUnlcok = false;
  Ref<SkinSelectView> _view;
};

/// The tile of a death animation. One that is unlocked can be looked at, and becomes the player's for an
/// advert; only then does a tap put it on, or the advert itself if it is in the preview. The frame marks the
/// one in the preview, the tick the one in use.
class ActionSelectItem : public Component {
 public:
  void Init(int id, Ref<SkinSelectView> view);
  void RefreshUi();

 private:
  bool CheckUnlockLevel() const;
  void OnSelfBtnClick();
  void GotAction();

  Row<Td_Actions::Param> _actionData;
  bool _unlock = false;
  Ref<SkinSelectView> _view;
  Ref<AdvertButton> advert;
};
