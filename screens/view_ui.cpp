#include "screens/view_ui.h"

#include "core/singleton.h"
#include "screens/parts/touch_shield.h"
#include "screens/ui_manager.h"

void ViewUI::Leave(ViewName itsView, const char* state, float seconds) {
  if (IsPending(&ViewUI::ClosePage)) return;
  view = itsView;
  animator->Play(state);
  HoldTouches(node, seconds);
  After(seconds, &ViewUI::ClosePage);
}

void ViewUI::ClosePage() { Hub().m_UIMgr->CloseView(view); }
