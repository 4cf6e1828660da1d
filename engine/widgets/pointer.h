#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/node.h"

union SDL_Event;

/// A finger on the screen, or the mouse while its left button is held. It has one phase a frame: what comes
/// faster waits for the next frame, so that a press and its release never fall together.
struct Touch {
  enum Phase { Began, Moved, Stationary, Ended, Cancelled };
  int64_t finger = 0;
  Phase phase = Ended;
  Vec2 at;  // a screen point: canvas units from the lower left of what the window shows

  bool IsDown() const { return phase <= Stationary; }
};

/// Brings touches, mouse and keys to the game. Fingers and the mouse are separate roads, and neither is ever
/// made from the other; both send the events of pointer_events.h to what lies under them.
namespace Pointer {
inline constexpr int64_t mouse = -1;  // the "finger" of the mouse
inline constexpr size_t mostTouches = 10;

// -- What goes on in this frame
/// The fingers on the screen, in the order in which they came down, with those that have just left it.
const std::vector<Touch>& Touches();
/// Null while the button is up; in the frame of its release the phase is Ended.
const Touch* Mouse();
/// Whether the player uses fingers and not the mouse: phones have them, and elsewhere the last press tells.
bool HasTouchScreen();
/// Whether a finger or the mouse button is down.
bool IsPressed();
/// Whether a key went down in this frame: 'a', or one of SDL's key codes.
bool WentDown(int key);
/// What has been typed in this frame, while a text is asked for.
const std::string& Typed();

/// Every object at a screen point whose picture catches touches, the front-most first. The list is good until
/// the next call.
const std::vector<Ref<Node>>& ObjectsAt(Vec2 screen, unsigned layers = ~0u);
/// The same for points close together on the way from one screen point to another, the first one left out.
std::vector<std::vector<Ref<Node>>> ObjectsAlong(Vec2 from, Vec2 to);
/// Whether a finger or the mouse is held down over an object or something below it.
bool IsHeldOver(const Node& object);

// -- Where it comes from
/// Takes what a window reports.
void Take(const SDL_Event& event);
/// Puts the next phase of a finger or of the mouse into the queue, as a window does. Tests play with this.
void Feed(const Touch& touch);
void FeedKey(int key);
void FeedText(std::string_view text);
/// Hands out what has come in since the last frame.
void Dispatch();
/// Forgets everything, also fingers that are down.
void Reset();
}  // namespace Pointer
