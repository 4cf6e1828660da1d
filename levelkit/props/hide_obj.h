#pragma once

#include "engine/drawing/graphic.h"

/// Fades its object and all that shows on it within a second, and then removes it. Code adds it and calls
/// InitHide.
class HideObj : public Component {
 public:
  void InitHide(float waitTime) { After(waitTime, &HideObj::BeginHide); }
  void BeginHide() { isHide = true; }

  void FirstFrame() override;
  void EveryFrame() override;

 private:
  std::vector<Ref<Graphic>> graphics;
  bool isHide = false;
  float hideTimer = 0;
};
