#pragma once

#include <deque>

#include "engine/drawing/image.h"
#include "engine/scene/component.h"

enum class FlyType { Coin, Brain };

/// Asks for icons that fly from where a reward came from to its counter. Whoever pays coins or hint points
/// with such a show raises UpdateCoin or UpdateKey with it first, and then adds the gain, which so raises
/// nothing.
struct FlyData {
  FlyData() = default;
  FlyData(int preNum, Ref<Node> beginPos, Ref<Node> targent = none);

  int preNum = 0;  // what the player had before
  Ref<Node> beginPos;
  Ref<Node> targent;  // where hint points go; to the usual place without one
};

/// Tells a counter that an icon has landed on it.
struct FlyItemData {
  int spliceNum = 0;  // so many fly together
  int curIndex = 0;
  FlyType flyType = FlyType::Coin;
};

/// Carries an object straight to a place in the world, where it is destroyed.
Routine FlyAway(Ref<Node> thing, Vec3 target, float seconds);

class FlyItem;

/// Lets bursts of icons spring up around a place and fly to a counter. It lies above all screens.
class FlyEffectMgr : public Component {
 public:
  void Init();
  void ShowCoin(const FlyData& data);
  void ShowBrain(const FlyData& data);

  /// An icon that rests, or a new one.
  Ref<FlyItem> GetFlyItem();
  void RemoveItem(Ref<FlyItem> item);

 private:
  void Burst(const FlyData& data, FlyType type, const Node& target);

  std::deque<Ref<FlyItem>> listFlyItem;
  Ref<Node> coinPos, keyPos;
  std::pair<int64_t, FlyType> lastBurst{-1, FlyType::Coin};  // its frame and kind
};

/// One icon on its way.
class FlyItem : public Component {
 public:
  void Fly(Vec3 target, const FlyItemData& data, Ref<FlyEffectMgr> itsManager);

 private:
  Routine Go(Vec3 start, Vec3 target, FlyItemData data);

  Ref<FlyEffectMgr> manager;
};
