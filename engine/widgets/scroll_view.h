#pragma once

#include "engine/widgets/pointer_events.h"

/// Lets the player move its content by dragging. The content runs on when it is let go, and springs back from
/// beyond its ends. It hangs in an object that shows its part of it; an area that catches touches has to lie
/// under it, so that it can be dragged between things, too.
class ScrollView : public PointerHandler {
 public:
  bool isHorizontal = Scene("horizontal", false), isVertical = Scene("vertical", true);

  /// Which part of the content shows: 0, 0 is its lower left end, 1, 1 the upper right.
  Vec2 Position() const;
  /// Goes there at once and stands still.
  void SetPosition(Vec2 to);
  Ref<Node> Content() const { return content; }

  void FirstFrame() override;
  void EveryFrame() override;
  void Disabled() override;
  bool Handles(PointerEvent event) const override;
  void OnPointer(PointerEvent event, const PointerData& data) override;

 private:
  /// How far the content can move, as the range of its own place.
  struct Range {
    Vec2 least, most;
  };
  Range Reach() const;
  Vec2 Along(Vec2 way) const { return {isHorizontal ? way.x : 0, isVertical ? way.y : 0}; }

  Ref<Node> content = Scene("content");
  bool isPlaced = false, isDragged = false;
  int64_t finger = 0;   // that drags it; others do nothing meanwhile
  Vec2 grabbed, start;  // where the finger took it, and where the content stood
  Vec2 speed, last;     // units a second
};
