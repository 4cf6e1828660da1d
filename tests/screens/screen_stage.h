#pragma once

#include "core/singleton.h"
#include "engine/scene/scenes.h"
#include "screens/ui_manager.h"
#include "tests/stage.h"

/// A stage with the game's own canvas on it.
class ScreenStage : public Stage {
 protected:
  const Ref<Node> scene = Scenes::Open("Scene/Start");
  UIManager& screens = *Singleton::Instance().m_UIMgr;
};
