#pragma once

#include "meta/hell/hell_view.h"
#include "screens/menus/main_view.h"
#include "tests/screens/playing_stage.h"

/// The running game, for the screens that the main screen leads to.
class CollectingStage : public PlayingStage {
 protected:
  /// Taps, and waits for what that sets moving.
  void Press(Ref<Node> thing) {
    Tap(thing);
    Pass(0.6f);
  }
  void Press(ViewName screen, const char* name) { Press(On(screen, name)); }

  /// Presses a button of the main screen, which is opened first if need be.
  void Enter(const char* button) {
    if (!IsOpen(ViewName::Main)) {
      hub.m_UIMgr->Catch(ViewName::Hell, std::make_shared<HellView>());
      Open<MainView>(ViewName::Main);
    }
    Press(ViewName::Main, button);
  }

  static std::string TextOf(Ref<Node> parent, const char* label) {
    return parent->Find(label)->Get<Text>()->text;
  }
  static bool Shows(Ref<Node> parent, const char* name) { return parent->Find(name)->IsShown(); }
};
