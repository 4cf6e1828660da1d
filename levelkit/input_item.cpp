/*
 * Registers the touchable things under short scene keys, turns the step that a scene names into
 * the level's number, and keeps the place where a dragged thing rests. Until FindStep has run, a
 * thing has only the stepIndex it was given.
 */
#include "levelkit/input_item.h"

#include "engine/drawing/group.h"
#include "engine/system/log.h"
#include "engine/system/time.h"

namespace {
/// One class a key, so that a scene says in one word how a thing is touched.
template <TouchType touched>
class Touchable : public InputItem {
 public:
  Touchable() : InputItem(touched) {}
};
using ClickItem = Touchable<TouchType::Click>;
using PressItem = Touchable<TouchType::LongPress>;
using DragItem = Touchable<TouchType::Drag>;
using SwipeItem = Touchable<TouchType::Swipe>;
COMPONENT(ClickItem, "click", "step");
COMPONENT(PressItem, "press", "step");
COMPONENT(DragItem, "drag", "step");
COMPONENT(SwipeItem, "swipe", "step");
}  // namespace
COMPONENT(InputItem);

void FromScene(const SceneItem& item, StepName& out) {
  if (item.IsText())
    out.name = item.Text();
  else
    out.number = item;
}

int StepName::In(const EnumNames& steps, const Node& thing) const {
  // An unknown name is logged and falls back to the number, which is -1 unless the scene gave one.
  const int* named = steps.Value(name);
  if (!named && !name.empty())
    LogError("\"", thing.Name(), "\" names the step \"", name, "\", which the level does not have");
  return named ? *named : number;
}

void InputItem::FindStep(const EnumNames& steps) {
  // An index that is already set wins, so a second call changes nothing.
  if (stepIndex < 0) stepIndex = step.In(steps, node);
}

void InputItem::Created() {
  beginPos = node.Position();
  if (!node.Get<Graphic>() && node.Size() != Vec2{}) node.Add<TouchArea>();
  if (!node.GetBelow<Graphic>())
    LogError("\"", node.Name(), "\" has neither picture nor size to be touched by");
}

// Adds one frame's time, so it must be called once in each frame of the press.
void InputItem::Press() { pressTimer += Time::Delta(); }

void InputItem::DragEnd() {
  if (isBack)
    node.SetPosition(beginPos);
  else
    beginPos = node.Position();
}
