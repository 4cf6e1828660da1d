#pragma once

#include <string>
#include <vector>

#include "engine/drawing/image.h"
#include "engine/scene/node.h"

/// Shows particle effects from templates and takes each away when its particles have run out. With `isLoop`
/// they never run out, and the caller destroys the effect, but for those that ShowEffectAtPos shows.
class EffectMgr {
 public:
  static EffectMgr& Instance();

  /// Beside `parent`, `offset` away from it.
  Ref<Node> ShowEffect(const std::string& effectName, Ref<Node> parent, Vec3 offset, bool isLoop);
  /// On `parent`.
  Ref<Node> ShowEffectLocal(const std::string& effectName, Ref<Node> parent, Vec3 offset, bool isLoop);
  Ref<Node> ShowEffectChangeColor(const std::string& effectName, Ref<Node> parent, Vec3 offset, Color color,
                                  bool isLoop);
  /// At a place in the world.
  void ShowEffectAtPos(const std::string& effectName, Ref<Node> parent, Vec3 pos, bool isLoop);
  /// At a place on `parent`; `time` receives how long its particles live.
  void ShowEffectAtPos(const std::string& effectName, Ref<Node> parent, Vec3 pos, float& time, bool isLoop);
  /// Beside `parent`, like ShowEffect. "EnemyHitEffect" is kept and used again.
  Ref<Node> ShowEffectOut(const std::string& effectName, Ref<Node> parent, Vec3 offset, Color color,
                          bool isLoop);
  void ChangeEffectColor(Color color, Ref<Node> effect);

 private:
  void Catch(const Ref<Node>& effect, float seconds);

  std::vector<Ref<Node>> m_ListEffectCatch;
};

/// Destroys its object some seconds after Init.
class WaitDestory : public Component {
 public:
  void Init(float destoryTime) { node.Destroy(destoryTime); }
};

/// Destroys its object some seconds after it shows.
class DestoryObj : public Component {
 public:
  float destoryTime = Scene("destoryTime");

  void Enabled() override { node.Destroy(destoryTime); }
};

/// A splash of paint, one of five, that lasts as long as its clip "Paint".
class EnemyEffect : public Component {
 public:
  void Init(Color color) { image->color = color; }
  void Created() override;

 private:
  Ref<Image> image;
};
