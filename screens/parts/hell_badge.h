#pragma once

#include "engine/drawing/text.h"

class HellView;

/// Keeps the badge of a Hell button current: how many hint points are ready there, or an arrow when the
/// player can pay the next floor. Screens with such a button carry it.
class HellBadge : public Component {
 public:
  void FirstFrame() override;
  void EveryFrame() override;

 private:
  Ref<HellView> m_HellView;
  Ref<Node> BrainPoint, hellUp;
  Ref<Text> lbl_HellPointNum;
};
