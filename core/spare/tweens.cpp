/*
 * Each frame adds its share of `costTime` to a timer and blends two values by it: with a cost of 2
 * seconds, a frame of 0.1 moves the timer by 0.05.
 */
#include "core/spare/tweens.h"

// Play is overloaded here, so the cast picks the form that takes only a bool.
COMPONENT(TweenPosition).Offers("Play", static_cast<void (TweenPosition::*)(bool)>(&TweenPosition::Play));
COMPONENT(TweenRotation);
COMPONENT(TweenScale).Offers("Play", &TweenScale::Play);

void TweenPosition::Created() {
  if (PlayerAwake) Play(true, none);
}

void TweenPosition::Play(bool state, Callback<> callBack) {
  m_CallBack = std::move(callBack);
  timer = 0;
  isRevert = !state;
}

void TweenPosition::EveryFrame() {
  if (timer < 1) {
    timer += Time::Delta() / costTime;
  } else {
    m_CallBack();
  }
  if (IsLoop && timer >= 1) isRevert = true;
  if (IsLoop && timer <= 0) isRevert = false;
  node.SetLocalPosition(isRevert ? Lerp(begin, end, timer) : Lerp(end, begin, timer));
}

void TweenRotation::EveryFrame() {
  timer += (isRevert ? -1 : 1) * Time::Delta() / costTime;
  if (timer >= 1) {
    // A single run ends before the direction turns, so it does not go back.
    if (!IsLoop) return;
    isRevert = true;
  } else if (IsLoop && timer <= 0) {
    isRevert = false;
  }
  node.SetLocalRotation(Lerp(begin, end, timer));
}

void TweenScale::Created() {
  if (PlayerAwake) Play();
}

void TweenScale::Play() {
  timer = 0;
  isRevert = false;
}

void TweenScale::EveryFrame() {
  timer += (isRevert ? -1 : 1) * Time::Delta() / costTime;
  if (timer >= 1) {
    // Turned before the return, so that a single run also counts down again and scales back.
    isRevert = true;
    if (!IsLoop) return;
  } else if (IsLoop && timer <= 0) {
    isRevert = false;
  }
  node.SetScale(Lerp(begin, end, timer));
}
