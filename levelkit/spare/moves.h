#pragma once

#include "levelkit/props/move.h"

/// Goes straight up or down to the height of a place, and plays no clip.
class Action7_PeopleUp : public Action4_People {
 public:
  void Init(Vec3 EndPos, float moveSpeed, Callback<> callBack);
  void Created() override {}
};

/// Drifts from one place to another, and again from the first. Places are local; a pass takes 30 seconds
/// divided by the speed.
class CloudMove : public Component {
 public:
  void Created() override;
  void EveryFrame() override;

 private:
  Vec3 beginPos = Scene("beginPos"), endPos = Scene("endPos");
  float moveSpeed = Scene("moveSpeed", 1.0f);
  float timer = 0;
};
