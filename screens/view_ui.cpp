/*
 * Plays a screen's leaving animation and then closes it through UIManager; a second Leave during
 * the wait is ignored.
 */
#include "screens/view_ui.h"

#include "core/singleton.h"
#include "engine/drawing/group.h"
#include "screens/parts/touch_shield.h"
#include "screens/ui_manager.h"

void ViewUI::Leave(ViewName itsView, const char* state, float seconds) {
  if (IsPending(&ViewUI::ClosePage)) return;
  view = itsView;
  animator->Play(state);
  // A clip of 0.3 seconds with `seconds` at 0.5 frees touches at 0.3 and closes at 0.5.
  const float shown = std::min(animator->Length(state), seconds);
  HoldTouches(node, shown);
  After(shown, &ViewUI::LetTouchesThrough);
  After(seconds, &ViewUI::ClosePage);
}

void ViewUI::LetTouchesThrough() {
  // Tells UIManager to close without another transition.
  hasLeft = true;
  const Ref<Group> group = node.Get<Group>();
  (group ? group : node.Add<Group>())->catchesTouches = false;
}

void ViewUI::ClosePage() { Hub().m_UIMgr->CloseView(view); }
