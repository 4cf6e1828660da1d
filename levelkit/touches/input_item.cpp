/*
 * Makes things of a scene touchable and answers what a touch on them means. Each scene key has its
 * own component class, which differs only in its TouchType; FindStep later turns the step that the
 * scene wrote into a number of the level. SetTouchable looks for these components, and for lines
 * to cut, around a thing and switches them together. The rest works out the direction of a tap,
 * plays the clip for a touch and keeps the resting place of a dragged thing.
 */
#include "levelkit/touches/input_item.h"

#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/group.h"
#include "engine/system/log.h"
#include "engine/system/time.h"
#include "levelkit/props/rope.h"

namespace {
/// One class a key, so that a scene says in one word how a thing is touched.
template <TouchType touched>
class Touchable : public InputItem {
 public:
  // The type given here takes the place of the member's default, so a "touchType" in the scene has
  // no effect on these classes.
  Touchable() : InputItem(touched) {}
};
using ClickItem = Touchable<TouchType::Click>;
using PressItem = Touchable<TouchType::LongPress>;
using DragItem = Touchable<TouchType::Drag>;
using SwipeItem = Touchable<TouchType::Swipe>;
using Blocker = Touchable<TouchType::None>;
COMPONENT(Blocker, "blocker");
COMPONENT(ClickItem, "click", "step");
COMPONENT(PressItem, "press", "step");
COMPONENT(DragItem, "drag", "step");
COMPONENT(SwipeItem, "swipe", "step");

// A LineSwipe is no InputItem, so it has to be looked for separately.
std::vector<Ref<Component>> TouchesOf(const Node& object) {
  std::vector<Ref<Component>> found;
  if (const Ref<InputItem> item = object.Get<InputItem>()) found.push_back(item);
  if (const Ref<LineSwipe> line = object.Get<LineSwipe>()) found.push_back(line);
  return found;
}

std::vector<Ref<Component>> TouchesBelow(const Node& object) {
  std::vector<Ref<Component>> found = TouchesOf(object);
  // The search goes no deeper in a branch once an object has touches of its own.
  if (!found.empty()) return found;
  for (const Ref<Node>& child : object.Children())
    std::ranges::copy(TouchesBelow(*child), std::back_inserter(found));
  return found;
}
}  // namespace
COMPONENT(InputItem);

void FromScene(const SceneItem& item, StepName& out) {
  if (item.IsText())
    out.name = item.Text();
  else
    out.number = item;
}

int StepName::In(const EnumNames& steps, const Node& thing) const {
  const int* named = steps.Value(name);
  if (!named && !name.empty())
    LogError("\"", thing.Name(), "\" names the step \"", name, "\", which the level does not have");
  // A name that is found wins over the number. Without one the number counts, which is -1 when the
  // scene gave none.
  return named ? *named : number;
}

void SetTouchable(Ref<Node> thing, bool isTouchable) {
  std::vector<Ref<Component>> touches = TouchesBelow(*thing);
  // Parents are asked only when neither the thing nor its parts have touches, and the nearest one
  // that has some is taken. Their other children are not looked at.
  for (Ref<Node> above = thing->Parent(); above && touches.empty(); above = above->Parent())
    touches = TouchesOf(*above);
  if (touches.empty()) LogError("\"", thing->Name(), "\" has no touches to switch");
  for (const Ref<Component>& each : touches) each->SetEnabled(isTouchable);
}

void InputItem::FindStep(const EnumNames& steps) {
  // A number that is already set stays, such as one that Become gave before.
  if (stepIndex < 0) stepIndex = step.In(steps, node);
}

void InputItem::Become(TouchType type, AnyStep newStep) {
  touchType = type;
  stepIndex = newStep.number;
  // It may have been switched off after its earlier step, so it is switched on again.
  SetEnabled(true);
}

bool InputItem::TakesTap() const {
  return touchType == TouchType::Click || (touchType == TouchType::Swipe && tap != TapSwipes::Never);
}

InputType InputItem::WayOfTap(Vec2 at) const {
  constexpr InputType all[] = {InputType::Up, InputType::Right, InputType::Down, InputType::Left};
  // These are indexed by InputType, with None first, and must keep its order.
  constexpr Vec2 sides[] = {{}, {0, 1}, {1, 0}, {0, -1}, {-1, 0}};
  const Rect area = node.LocalRect();
  const Vec2 own = node.ToWorld({area.x + area.width / 2, area.y + area.height / 2});
  const Vec2 from = middle ? Vec2(middle->Position()) : own;
  const Vec2 way = tap == TapSwipes::FromThere ? from - at : at - from;
  // This is how far the tap lies towards a side. A tap 30 right of the middle and 50 above it
  // gives Up 50 and Right 30, so Up wins; if only Left and Right are allowed, it is Right.
  // FromThere turns the way round and gives Down for the first case.
  const auto reach = [&](InputType each) {
    const Vec2 side = sides[static_cast<int>(each)] * way;
    return side.x + side.y;
  };
  return std::ranges::max(ways.empty() ? std::span<const InputType>(all) : ways, {}, reach);
}

void InputItem::PlayClip() const {
  if (clip.empty()) return;
  const Node& who = player ? *player : node;
  for (const Ref<Skeleton>& skeleton : who.GetAllBelow<Skeleton>()) {
    if (!skeleton->HasClip(clip)) continue;
    // At speed 0 the clip would start and stand still.
    if (skeleton->speed == 0) skeleton->speed = 1;
    skeleton->Play(clip);
    // Only the first skeleton that has the clip plays it. Clip players are tried when no skeleton
    // has it.
    return skeleton->Queue(nextClip, true);
  }
  for (const Ref<ClipPlayer>& each : who.GetAllBelow<ClipPlayer>())
    if (each->HasClip(clip)) return each->Play(clip);
  LogError("\"", who.Name(), "\" has no clip \"", clip, "\" to play when touched");
}

void InputItem::Created() {
  beginPos = node.Position();
  if (!node.Get<Graphic>() && node.Size() != Vec2{}) node.Add<TouchArea>();
  // This is checked after the touch area has had its chance to be added, and a graphic on any part
  // below is enough.
  if (!node.GetBelow<Graphic>())
    LogError("\"", node.Name(), "\" has neither picture nor size to be touched by");
}

void InputItem::Press() { pressTimer += Time::Delta(); }

void InputItem::DragEnd() {
  if (isBack)
    node.SetPosition(beginPos);
  else
    beginPos = node.Position();
}
