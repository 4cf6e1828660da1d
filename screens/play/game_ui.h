#pragma once

#include <deque>

#include "core/event_mgr.h"
#include "core/table_mgr.h"
#include "engine/animation/skeleton.h"
#include "screens/parts/rolling_counter.h"
#include "screens/view_ui.h"

/// The companion of the in-level screen: it counts the hint points, lets the souls of the dead rise one after
/// the other, and plays the closing scene of a level that is won, in which the Reaper takes his due.
class GameUI : public ViewUI {
 public:
  void AddSoul(Ref<Node> body);
  /// Those of another try.
  void ClearSouls();
  /// Starts the closing scene.
  void InitSoul();
  /// The figure of the hint button.
  Ref<Skeleton> Notice_Spine;

  void Created() override;
  void EveryFrame() override;

 private:
  void UpdateKey(const Payload& fly);
  void FlyCoinItem(const Payload& icon);
  void AniNotice();
  void InitGuideChallenge();
  void ShowSoul();
  Row<Td_Actions::Param> ClosingAction() const;
  void SoulDispear();
  void SoulEnd();
  void ShowUI();

  Ref<Node> SoulIcon;
  Ref<Skeleton> Death;
  RollingCounter keys;
  float timer = 0;
  std::deque<Ref<Node>> listSoul;
  bool isSouling = false;
};
