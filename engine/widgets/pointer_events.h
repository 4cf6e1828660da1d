#pragma once

#include <array>

#include "engine/drawing/graphic.h"

/// What a finger, or the mouse with its button held, does to an object. Each event goes to the front-most
/// object under the finger that catches touches, or else to the nearest above it that handles this event.
///
///   Enter      the finger comes onto it, by pressing or by sliding, however fast
///   Down       it is pressed
///   Hold       pressed, told to the object that a drag would go to
///   BeginDrag  the finger has moved on from where it pressed the object
///   Drag       each frame in which it moves from then on, wherever it is
///   EndDrag    it is lifted after a drag
///   Up         it is lifted, or has begun to drag something else; told to the object that was pressed
///   Click      pressed and lifted on the same object, without a drag of something else between
enum class PointerEvent { Enter, Down, Hold, BeginDrag, Drag, EndDrag, Up, Click };

struct PointerData {
  int64_t finger = 0;
  Vec2 at;            // screen points
  Vec2 pressedAt;     //
  Ref<Node> entered;  // the front-most object under the finger: the receiver or one below it
  Ref<Node> dragged;  // who gets the drag events of this finger
};

/// A component that handles pointer events of its object and of what lies below it. An object can carry
/// several; each gets the events that it handles. They may hide, rewire or destroy anything. It can also
/// change how its object shows.
class PointerHandler : public Visual {
 public:
  /// How far a finger moves before it drags; less is a tap.
  static constexpr float dragDistance = 20;

  virtual bool Handles(PointerEvent event) const = 0;
  virtual void OnPointer(PointerEvent event, const PointerData& data) = 0;
};

/// Passes pointer events on to whoever asks for them.
class PointerTrigger final : public PointerHandler {
 public:
  void On(PointerEvent event, Callback<const PointerData&> call) { calls[static_cast<int>(event)] = call; }

  bool Handles(PointerEvent event) const override { return bool(calls[static_cast<int>(event)]); }
  void OnPointer(PointerEvent event, const PointerData& data) override;

 private:
  using Call = Callback<const PointerData&>;
  std::array<Call, 8> calls{Scene("enter", none),     Scene("down", none), Scene("hold", none),
                            Scene("beginDrag", none), Scene("drag", none), Scene("endDrag", none),
                            Scene("up", none),        Scene("click", none)};
};
