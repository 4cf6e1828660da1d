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
