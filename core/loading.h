#pragma once

#include "core/singleton.h"
#include "engine/scene/scenes.h"
#include "engine/widgets/slider.h"

/// The loading screen. It loads the scene of the game behind itself, lets the hub start the game there, and
/// goes when its bar is full.
class Loading : public Component {
 public:
  /// The states of the start that are done.
  static int AllProgress;

  void Created() override;
  void EveryFrame() override;

 private:
  static constexpr float totalProgress = 10;  // the start counts for six parts of it, the scene for four

  void OnSceneOpened(const std::string& name);

  Ref<Singleton> singleton = Scene("singleton");
  Ref<Slider> sliderProgress = Scene("sliderProgress");
  Ref<SceneLoad> AsyncOp;
  float sceneProgress = 0;
};
