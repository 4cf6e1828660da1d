/*
 * Rolls from curNum to nowNum, a new stretch with each landing. The caller owns the timer and sets
 * it back to 0 when it calls Land.
 */
#include "screens/parts/rolling_counter.h"

#include "core/gutil.h"

void RollingCounter::Write(float number) const { label->text = Gutil::ConvertLongNum(number); }

void RollingCounter::Show(float number) {
  preNum = curNum = nowNum = number;
  isFlying = false;
  Write(number);
}

void RollingCounter::Begin(float number) {
  preNum = curNum = nowNum = number;
  landed = 0;
  isFlying = true;
}

void RollingCounter::Land(const FlyItemData& icon, float total, int sureIcons) {
  curNum = nowNum;
  ++landed;
  isFlying = true;
  // From 100 to 160 with 6 icons and 2 sure ones, the steps are 110, 120, 130, and the fourth icon
  // brings 160.
  nowNum = landed < icon.spliceNum - sureIcons ? nowNum + (total - preNum) / icon.spliceNum : total;
}

void RollingCounter::EveryFrame(float& timer) {
  if (!isFlying) return;
  if (timer < 1) {
    timer += Time::Delta() * 5;
    Write(Lerp(curNum, nowNum, timer));
  } else {
    Write(nowNum);
    isFlying = false;
  }
}
