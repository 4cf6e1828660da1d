#pragma once

#include "engine/scene/loop.h"
#include "engine/widgets/pointer.h"

/// A finger on the screen, which moves as a hand does: frame by frame.
class Finger {
 public:
  explicit Finger(float secondsOfFrame = 1 / 60.0f, int64_t id = 1) : frame(secondsOfFrame), id(id) {}

  void Down(Vec2 screen) { Send(Touch::Began, screen); }
  void MoveTo(Vec2 screen) { Send(screen == at ? Touch::Stationary : Touch::Moved, screen); }
  void Up() { Send(Touch::Ended, at); }

  void Tap(Vec2 screen) {
    Down(screen);
    Up();
  }
  /// From one point to another in some seconds.
  void Drag(Vec2 from, Vec2 to, float seconds) {
    Down(from);
    const int frames = std::max(1, static_cast<int>(seconds / frame));
    for (int i = 1; i <= frames; ++i) MoveTo(from + (to - from) * (static_cast<float>(i) / frames));
    Up();
  }
  void Hold(Vec2 screen, float seconds) {
    Down(screen);
    for (float held = 0; held < seconds; held += frame) MoveTo(screen);
    Up();
  }

 private:
  void Send(Touch::Phase phase, Vec2 screen) {
    Pointer::Feed({id, phase, at = screen});
    Loop::Frame(frame);
  }

  float frame;
  int64_t id;
  Vec2 at;
};
