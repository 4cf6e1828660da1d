#pragma once

#include "engine/drawing/text.h"
#include "screens/parts/fly_effect.h"

/// The number of a counter. It can change at once, or roll up in steps while icons land on it.
class RollingCounter {
 public:
  Ref<Text> label;

  /// At once. It ends a roll, which a hidden counter would else finish much later, with a number of the past.
  void Show(float number);
  /// Icons are on their way; `preNum` is what stood here before.
  void Begin(float preNum);
  /// One has landed. The last `sureIcons` of a burst already bring the number to `total`.
  void Land(const FlyItemData& icon, float total, int sureIcons);
  /// `timer` counts the step, from 0 to 1.
  void EveryFrame(float& timer);

 private:
  void Write(float number) const;

  bool isFlying = false;
  float preNum = 0, curNum = 0, nowNum = 0;
  int landed = 0;
};
