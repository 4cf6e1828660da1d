/*
 * Turns SDL events into touches, keys and typed text, one frame at a time. Take translates window
 * events and the Feed functions queue them; what is queued reaches the game in Dispatch, which
 * brings the held fingers forward as far as one frame allows, then looks up the objects under each
 * and sends them pointer events. All functions share one State without a lock, so they must be
 * called from one thread.
 */
#include "engine/widgets/pointer.h"

#include <SDL.h>

#include <deque>

#include "engine/drawing/canvas.h"
#include "engine/drawing/graphic.h"
#include "engine/scene/loop.h"
#include "engine/system/window.h"
#include "engine/widgets/pointer_events.h"

namespace Pointer {
namespace {
/// A finger that is down or has just left, and what it has to do with the objects under it.
struct Held {
  Touch touch;
  PointerData data{};
  Ref<Node> over{};  // who was told last that the finger came onto it
  // Kept apart because a drag can take either away: pressed is owed an Up, clicked may still get a
  // Click.
  Ref<Node> pressed{}, clicked{};
  bool isDragging = false;
};

bool IsPhone() {
  const std::string_view platform = SDL_GetPlatform();
  return platform == "Android" || platform == "iOS";
}

// What has come in gathers in the waiting members; the others hold what the current frame shows,
// and Dispatch carries it over.
struct State {
  std::deque<Touch> waiting;
  std::vector<Held> held;  // in the order in which they came down
  std::vector<Touch> touches;
  std::vector<int> waitingKeys, keys;
  std::string waitingText, text;
  std::vector<Ref<Node>> found;
  bool hasTouchScreen = IsPhone();
};

State& Its() {
  // Never destroyed, so that it can still be used while other static objects go at the end of the
  // program.
  static State& state = *new State;
  return state;
}

// The pointer leads into the vector, so it is good only until a finger is added or removed.
Held* Find(int64_t finger) {
  const auto found =
      std::ranges::find(Its().held, finger, [](const Held& held) { return held.touch.finger; });
  return found == Its().held.end() ? nullptr : &*found;
}
}  // namespace

// -- What goes on in this frame

const std::vector<Touch>& Touches() { return Its().touches; }

const Touch* Mouse() {
  const Held* held = Find(mouse);
  return held ? &held->touch : nullptr;
}

bool HasTouchScreen() { return Its().hasTouchScreen; }

bool IsPressed() {
  return std::ranges::any_of(Its().held, [](const Held& held) { return held.touch.IsDown(); });
}

bool WentDown(int key) { return std::ranges::find(Its().keys, key) != Its().keys.end(); }

const std::string& Typed() { return Its().text; }

bool IsHeldOver(const Node& object) {
  return std::ranges::any_of(Its().held, [&](const Held& held) {
    // This is the object found at the last Dispatch; objects that move under a resting finger
    // count from the next one.
    const Node* entered = held.data.entered.Get();
    return held.touch.IsDown() && entered && (entered == &object || entered->IsBelow(object));
  });
}

namespace {
void Collect(const std::vector<Shown>& shown, Vec2 screen, unsigned layers, std::vector<Ref<Node>>& found) {
  const Vec2 world = Canvas::ScreenToWorld(screen);
  // Backwards, so that what is in front comes first; SendEvents takes the first as the object
  // under the finger.
  for (const auto& [graphic, how] : std::views::reverse(shown)) {
    if (!graphic->catchesTouches || !how.catchesTouches || !(Layer::Mask(graphic->node.GetLayer()) & layers))
      continue;
    if (how.clip && !how.clip->Contains(world)) continue;
    if (graphic->Covers(world)) found.emplace_back(graphic->node);
  }
}
}  // namespace

const std::vector<Ref<Node>>& ObjectsAt(Vec2 screen, unsigned layers) {
  auto& found = Its().found;
  found.clear();
  Collect(Canvas::InOrder(), screen, layers, found);
  return found;
}

std::vector<std::vector<Ref<Node>>> ObjectsAlong(Vec2 from, Vec2 to) {
  constexpr float stride = 10;  // nothing that is meant to be touched is thinner
  // A way of 25 gives 3 points, at one third, two thirds and the end. A finger that rests still
  // gives one, so what lies under it is looked up anew each frame.
  const int points = std::max(1, static_cast<int>(std::ceil(Distance(from, to) / stride)));
  const std::vector<Shown>& shown = Canvas::InOrder();
  // Counting back from the end makes the last point exactly `to`, without a rounding error.
  std::vector<std::vector<Ref<Node>>> found(points);
  for (int i = 0; i < points; ++i)
    Collect(shown, Lerp(to, from, static_cast<float>(points - 1 - i) / points), ~0u, found[i]);
  return found;
}

// -- The queue

void Take(const SDL_Event& event) {
  // Nothing is made of mouse events that stand for a finger, nor the other way round.
  const auto finger = [&](Touch::Phase phase) {
    if (event.tfinger.touchId == SDL_MOUSE_TOUCHID) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_RenderGetWindow(Window::Renderer()), &width, &height);
    const Vec2 size{static_cast<float>(width), static_cast<float>(height)};
    // SDL gives the place of a finger as a fraction of the window, from 0 to 1, and that of the
    // mouse in window units.
    Feed({event.tfinger.fingerId, phase, Window::ToScreen(Vec2{event.tfinger.x, event.tfinger.y} * size)});
  };
  const auto leftButton = [&](Touch::Phase phase, int x, int y) {
    if (event.button.which == SDL_TOUCH_MOUSEID) return;
    Feed({mouse, phase, Window::ToScreen({static_cast<float>(x), static_cast<float>(y)})});
  };
  // Read before the type is known, so it means something only in the two mouse button cases.
  const bool isLeft = event.button.button == SDL_BUTTON_LEFT;
  switch (event.type) {
    case SDL_FINGERDOWN:
      return finger(Touch::Began);
    case SDL_FINGERMOTION:
      return finger(Touch::Moved);
    case SDL_FINGERUP:
      return finger(Touch::Ended);
    case SDL_MOUSEBUTTONDOWN:
      if (isLeft) leftButton(Touch::Began, event.button.x, event.button.y);
      return;
    case SDL_MOUSEMOTION:
      // Sent with the button up as well; Apply drops it then, as no mouse is held.
      return leftButton(Touch::Moved, event.motion.x, event.motion.y);
    case SDL_MOUSEBUTTONUP:
      if (isLeft) leftButton(Touch::Ended, event.button.x, event.button.y);
      return;
    case SDL_KEYDOWN:
      // A key that is kept down counts once, so WentDown is true for a single frame.
      if (!event.key.repeat) FeedKey(event.key.keysym.sym);
      return;
    case SDL_TEXTINPUT:
      return FeedText(event.text.text);
    case SDL_APP_WILLENTERBACKGROUND:
      // The system takes the fingers away without a word.
      for (const Held& held : Its().held) Feed({held.touch.finger, Touch::Cancelled, held.touch.at});
  }
}

void Feed(const Touch& touch) { Its().waiting.push_back(touch); }
void FeedKey(int key) { Its().waitingKeys.push_back(key); }
void FeedText(std::string_view text) { Its().waitingText += text; }

void Reset() { Its() = {}; }

namespace {
/// Brings a finger to its next phase; false when that has to wait for the next frame.
bool Apply(const Touch& next) {
  auto& held = Its().held;
  Held* known = Find(next.finger);
  if (next.phase == Touch::Began) {
    // A tap right after another one is a touch of its own, also when a new finger makes it.
    if (std::ranges::any_of(held, [](const Held& other) { return !other.touch.IsDown(); })) return false;
    if (known) {  // its release got lost
      // The old touch ends as cancelled in this frame, the next Dispatch removes it, and the new
      // press, still first in the queue, then gets in.
      if (known->touch.phase == Touch::Stationary) known->touch.phase = Touch::Cancelled;
      return false;
    }
    // One finger too many is dropped but leaves the queue; its later phases find no held finger
    // and are dropped too.
    if (held.size() < mostTouches) held.push_back({next});
    Its().hasTouchScreen = next.finger != mouse;
    return true;
  }
  if (!known) return true;
  Touch& touch = known->touch;
  // Dispatch sets every held finger to Stationary first, so any other phase was given in this
  // frame. A press, move and release that arrive together therefore take three frames.
  const bool isFree = touch.phase == Touch::Stationary;
  if (next.phase == Touch::Moved && (isFree || touch.phase == Touch::Moved)) {
    // Several moves in one frame merge into the last. One to the same place leaves the finger
    // stationary, so it sends no Drag.
    if (touch.at != next.at) touch = next;
    return true;
  }
  if (isFree) touch = next;
  return isFree;
}

// -- Events

/// The nearest object from `start` up that handles an event.
Ref<Node> Above(Ref<Node> start, std::initializer_list<PointerEvent> events) {
  for (Ref<Node> at = start; at; at = at->Parent()) {
    for (const Ref<PointerHandler>& handler : at->GetAll<PointerHandler>())
      for (const PointerEvent event : events)
        if (handler->IsRunning() && handler->Handles(event)) return at;
  }
  return {};
}

void Tell(Ref<Node> receiver, PointerEvent event, const PointerData& data) {
  if (!receiver) return;
  for (const Ref<PointerHandler>& handler : receiver->GetAll<PointerHandler>()) {
    // A handler told before this one may have destroyed or stopped it.
    if (!handler || !handler->IsRunning() || !handler->Handles(event)) continue;
    Loop::Guard(*handler, "OnPointer", [&] { handler->OnPointer(event, data); });
  }
}

void Press(Held& held) {
  using enum PointerEvent;
  held.data.pressedAt = held.touch.at;
  // An object that handles only Up counts as pressed as well.
  held.pressed = Above(held.data.entered, {Down, Up});
  Tell(held.pressed, Down, held.data);
  // The press may have rewired everything.
  held.clicked = Above(held.data.entered, {Click});
  held.data.dragged = Above(held.data.entered, {BeginDrag, Drag, EndDrag});
  Tell(held.data.dragged, Hold, held.data);
}

void Drag(Held& held) {
  const Ref<Node> dragged = held.data.dragged;
  if (!dragged) return;
  if (!held.isDragging) {
    // Measured straight from the press: exactly 20 is still a tap. Once begun, the drag goes on
    // even when the finger comes back.
    if (Distance(held.touch.at, held.data.pressedAt) <= PointerHandler::dragDistance) return;
    held.isDragging = true;
    // Who drags a list by one of its buttons does not press the button.
    if (held.clicked != dragged) held.clicked = none;
    // Emptied along with the early Up, so that Release does not send a second one.
    if (held.pressed != dragged) Tell(std::exchange(held.pressed, none), PointerEvent::Up, held.data);
    Tell(dragged, PointerEvent::BeginDrag, held.data);
  }
  Tell(dragged, PointerEvent::Drag, held.data);
}

void Release(Held& held) {
  Tell(held.pressed, PointerEvent::Up, held.data);
  // A cancelled finger still sends Up and EndDrag, but no Click. The object is looked up again
  // after Up, which may have changed what lies there.
  const bool isClick = held.touch.phase == Touch::Ended && held.clicked &&
                       Above(held.data.entered, {PointerEvent::Click}) == held.clicked;
  if (isClick) Tell(held.clicked, PointerEvent::Click, held.data);
  if (held.isDragging) Tell(held.data.dragged, PointerEvent::EndDrag, held.data);
}

void SendEvents(Held& held) {
  held.data.finger = held.touch.finger;
  const Vec2 before = std::exchange(held.data.at, held.touch.at);
  // A new finger has no earlier place; without this its way would start at 0, 0 and enter
  // everything up to the press.
  const Vec2 from = held.touch.phase == Touch::Began ? held.touch.at : before;
  for (const auto& under : ObjectsAlong(from, held.touch.at)) {
    held.data.entered = under.empty() ? Ref<Node>{} : under.front();
    const Ref<Node> over = Above(held.data.entered, {PointerEvent::Enter});
    // Only a change is told: sliding from A to B and back enters A twice. Over nothing, the empty
    // receiver is ignored, but coming back counts as new.
    if (over != std::exchange(held.over, over)) Tell(over, PointerEvent::Enter, held.data);
  }
  if (!held.touch.IsDown()) return Release(held);
  if (held.touch.phase == Touch::Began) Press(held);
  if (held.touch.phase == Touch::Moved) Drag(held);
}
}  // namespace

void Dispatch() {
  State& its = Its();
  its.keys.clear();
  // Swapped before any event goes out, so a key fed by a handler counts in the next frame.
  its.keys.swap(its.waitingKeys);
  its.text = std::exchange(its.waitingText, {});
  // Fingers that left in the last frame go only now, so that their Ended or Cancelled could be
  // seen for one whole frame.
  std::erase_if(its.held, [](const Held& held) { return !held.touch.IsDown(); });
  for (Held& held : its.held) held.touch.phase = Touch::Stationary;
  while (!its.waiting.empty() && Apply(its.waiting.front())) its.waiting.pop_front();
  // Filled before the first event, so each handler finds the touches of all fingers up to date,
  // whichever finger it is told of.
  its.touches.clear();
  for (const Held& held : its.held)
    if (held.touch.finger != mouse) its.touches.push_back(held.touch);
  for (size_t i = 0; i < its.held.size(); ++i) SendEvents(its.held[i]);
}
}  // namespace Pointer
