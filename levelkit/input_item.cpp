#include "levelkit/input_item.h"

#include "engine/group.h"
#include "engine/log.h"
#include "engine/time.h"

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

void InputItem::FindStep(const EnumNames& steps) {
  if (stepIndex >= 0) return;
  const int* named = steps.Value(step.name);
  if (!named && !step.name.empty())
    LogError("\"", node.Name(), "\" names the step \"", step.name, "\", which the level does not have");
  stepIndex = named ? *named : step.number;
}

void InputItem::Created() {
  beginPos = node.Position();
  if (!node.Get<Graphic>() && node.Size() != Vec2{}) node.Add<TouchArea>();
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
