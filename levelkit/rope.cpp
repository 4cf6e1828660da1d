/*
 * Hangs a weight on a hook by a chain built in the first frame, and turns a finger's stroke over a
 * line into a step of the level. LineSwipe looks up its step number once; a line without a step,
 * or outside a level, keeps -1 and is simply hidden when cut.
 */
#include "levelkit/rope.h"

#include "core/singleton.h"
#include "engine/drawing/graphic.h"
#include "levelkit/action_model.h"
#include "levelkit/input_mgr.h"

COMPONENT(LineSwipe, "cut", "step");
COMPONENT(Rope);

void LineSwipe::FirstFrame() {
  if (const auto level = node.GetAbove<ActionModel>()) stepIndex = step.In(level->StepNames(), node);
}

// Both come only while a finger is down, and the second when the piece has been tapped before.
bool LineSwipe::Handles(PointerEvent event) const {
  return event == PointerEvent::Enter || event == PointerEvent::BeginDrag;
}

void LineSwipe::OnPointer(PointerEvent, const PointerData&) {
  // This comes before isCut is set, so a stroke made during a drag does not use the line up.
  if ((isCut && !isRepeate) || Hub().m_InputMgr->isDraging) return;
  isCut = true;
  if (stepIndex < 0) return node.SetActive(false);
  const auto action = node.GetAbove<ActionBase>();
  // The level gets the object before the step runs, so that the step can find it.
  action->CutLineObj = cutLine ? cutLine : node;
  action->DoStep(stepIndex);
}

void Rope::FirstFrame() {
  // The graphic only turns transparent; the object stays active, as the links are built below it.
  if (const auto sketch = node.Get<Graphic>()) sketch->color = {1, 1, 1, 0};
  const Vec2 top = node.ToLocal(hook->node.Position()), end = node.ToLocal(weight->node.Position());
  const Vec2 step = (end - top).Normalized() * linkLength;
  // The count is rounded down: a distance of 10 with links of 3 makes three, at 3, 6 and 9 from
  // the hook. The weight's hinge bridges the rest.
  const int links = static_cast<int>(Distance(top, end) / linkLength);
  Ref<Body> above = hook;
  for (int i = 1; i <= links; ++i) {
    const Ref<Node> link = Build(linkPrefab, node);
    link->SetLocalPosition(top + step * static_cast<float>(i));
    link->Get<Hinge>()->Connect(above);
    above = link->Get<Body>();
  }
  if (links > 0) weight->node.Add<Hinge>()->Connect(above, {}, {0, -distanceFromChainEnd});
}
