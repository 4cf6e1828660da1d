#pragma once

#include "engine/animation/curve.h"
#include "engine/drawing/text.h"
#include "engine/widgets/scroll_view.h"
#include "screens/view_base.h"

/// An icon on its way from a floor to the counter. It hides when it has arrived.
class HellFlyCoin : public Component {
 public:
  /// The icons of a claim appear one after the other, by their index.
  void Fly(Vec3 targetPos, int index);

 private:
  Routine FlyAnim(Vec3 targetPos, float delay);

  Curve _moveCurve = Scene("moveCurve");
  Ref<Node> _obj = Scene("icon");
};

/// What moves on the Hell screen around the floors: the counter of hint points, the icons that fly to it, and
/// the arrow that tells of more floors below.
class HellUI : public Component {
 public:
  /// Back to the top of the tower, and the counter to what the player has.
  void RefreshUI();
  /// Counts up to the player's hint points: at once, or when the icons of a claim arrive.
  void NormalUpdataCoin();
  void WaitUpdataCoin() { After(1, &HellUI::UpdataCoin); }
  /// Sends a few icons from a place in the world to the counter.
  void FlyCoin(Vec3 from);
  /// Ends the count and all flights.
  void OnExit();

  void EveryFrame() override;

 private:
  void UpdataCoin();
  Routine AnimUpdataCoin();
  void ShowCount(int count);
  /// An icon that rests, or a new one.
  Ref<HellFlyCoin> GetCoin();

  Ref<Text> lbl_HellKey = Part<Text>(node, "lbl_HellKey");
  Ref<Node> img_Arrow = Part(node, "img_Arrow"), coinRoot = Part(node, "coinRoot"),
            targetCoin = Part(node, "Key");
  Ref<ScrollView> _scrollRect = Part<ScrollView>(node, "ScrollView");
  int shownCount = 0;
};
