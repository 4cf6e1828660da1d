#pragma once

#include "engine/scene/component.h"

/// The banner that names a task which has just been reached. It stays for two seconds and fades in a third.
class TaskMarqueeUI : public Component {
 public:
  void Init(int taskId);

 private:
  void Hide();
};
