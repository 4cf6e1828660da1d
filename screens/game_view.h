#pragma once

#include "screens/view_base.h"

/// The screen over a level while it is played.
class GameView : public ViewBase {
 public:
  void Init() override;

  Ref<Node> brainPos;  // the counter to which hint points fly
};
