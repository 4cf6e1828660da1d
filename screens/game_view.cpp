#include "screens/game_view.h"

#include "core/singleton.h"
#include "screens/ui_manager.h"

void GameView::Init() {
  // Dialogs over an earlier level have no say in this one.
  for (const ViewName dialog : {ViewName::Skip, ViewName::Notice}) Hub().m_UIMgr->CloseView(dialog);
  Create("UI/GameUI");
  brainPos = Part("spr_Key");
}
