#pragma once

#include "core/event_mgr.h"
#include "screens/parts/rolling_counter.h"

/// The bar with the player's coins and hint points, each with a button that leads to the store. Once it has
/// been hidden and shown again it listens on for the rest of its life.
class TopBarUI : public Component {
 public:
  /// Shows what the player has now.
  void InitData();

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void EveryFrame() override;

 private:
  void OpenStore();
  void UpdateCoin(const Payload& fly);
  void UpdateKey(const Payload& fly);
  void FlyCoinItem(const Payload& icon);

  RollingCounter coins, keys;
  float timer = 0;
  bool isRemove = false;
};
