#pragma once

#include "engine/animation/skeleton.h"
#include "engine/scene/scene.h"

/// A decoration of a floor, a skeleton or an object with an animator, that makes an entrance when it is
/// bought.
class HellDecorate : public Component {
 public:
  void SetIsNew();

 private:
  void Settle() { _spine->Play(idleName, true); }

  Ref<Skeleton> _spine = node.Get<Skeleton>();
  /// Seconds from the start of the entrance to the idle clip.
  float _newDurTime = Scene("entrance", 1.0f);
  std::string showName = Scene("show", "AP"), idleName = Scene("idle", "idol");
};

/// A small devil who wanders left and right, from one spot to any other. His rig looks to the left.
class HellDevilBase : public Component {
 public:
  void EveryFrame() override;

 protected:
  /// Sets off for a new spot.
  void Move();
  virtual void Arrive() = 0;

  Ref<Skeleton> _spine = node.Get<Skeleton>();

 private:
  float _speed = Scene("speed");  // units a second
  std::optional<float> target;    // none while he stands
};

/// Never lands.
class HellDevilFly : public HellDevilBase {
 public:
  void FirstFrame() override;

 private:
  void Arrive() override { Move(); }
};

/// Does something or other between two walks.
class HellDevilWalk : public HellDevilBase {
 public:
  void FirstFrame() override { Walk(); }

 private:
  void Walk();
  void Arrive() override;
};
