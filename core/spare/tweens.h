#pragma once

#include "engine/scene/scene.h"

// Moves, turns or scales an object between two values of its template. They run from the moment their object
// is shown.

/// Moves from `end` to `begin`, or from `begin` to `end` after Play(false). When it has arrived it calls back
/// in every frame until it is played again.
class TweenPosition : public Component {
 public:
  void Play(bool state, Callback<> callBack);
  /// For a switch in a scene.
  void Play(bool state) { Play(state, none); }

  void Created() override;
  void EveryFrame() override;

 private:
  Vec3 begin = Scene("begin"), end = Scene("end");
  bool IsLoop = Scene("IsLoop", false), PlayerAwake = Scene("PlayerAwake", false);
  float costTime = Scene("costTime", 1.0f);
  float timer = 1;
  bool isRevert = false;
  Callback<> m_CallBack;
};

/// Turns from `begin` to `end` degrees, to and fro when looped.
class TweenRotation : public Component {
 public:
  void Created() override { node.SetLocalRotation(begin); }
  void EveryFrame() override;

 private:
  float begin = Scene("begin"), end = Scene("end");
  bool IsLoop = Scene("IsLoop", false);
  float costTime = Scene("costTime", 1.0f);
  float timer = 0;
  bool isRevert = false;
};

/// Scales from `begin` to `end` and back, once or round and round.
class TweenScale : public Component {
 public:
  void Play();

  void Created() override;
  void EveryFrame() override;

 private:
  Vec2 begin = Scene("begin", Vec2{1, 1}), end = Scene("end", Vec2{1, 1});
  bool IsLoop = Scene("IsLoop", false), PlayerAwake = Scene("PlayerAwake", false);
  float costTime = Scene("costTime", 1.0f);
  float timer = 1;
  bool isRevert = false;
};
