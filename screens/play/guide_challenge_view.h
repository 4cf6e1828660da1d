#pragma once

#include "screens/view_base.h"

class GuideChallengeUI;

/// Introduces a challenge when it is first entered: whom the player has to get.
class GuideChallengeView : public ViewBase {
 public:
  void Init() override;

 private:
  void GotIt();

  Ref<GuideChallengeUI> m_GuideChallengeUI;
};
