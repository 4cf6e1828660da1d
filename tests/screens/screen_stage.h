#pragma once

#include "core/singleton.h"
#include "screens/ui_manager.h"
#include "tests/stage.h"

/// A stage with the game's own canvas on it.
class ScreenStage : public Stage {
 protected:
  const Ref<Node> scene = Build("App/Main", root);
  UIManager& screens = *Singleton::Instance().m_UIMgr;
};
