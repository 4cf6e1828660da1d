#pragma once

#include "core/gsdk.h"
#include "engine/drawing/text.h"
#include "engine/system/platform.h"
#include "tests/levelkit/level_stage.h"

/// The running game with three quiet levels, two challenges after the second, and a finger on its screens.
class PlayingStage : public LevelStage {
 protected:
  PlayingStage();

  template <class View, class... Args>
  Ref<View> Open(ViewName name, Args... arguments) {
    hub.m_UIMgr->Show(name, std::make_shared<View>(arguments...));
    Pass(0.5f);
    return hub.m_UIMgr->GetView<View>(name);
  }
  bool IsOpen(ViewName name) { return bool(hub.m_UIMgr->GetView(name)); }

  /// An object of an open screen.
  Ref<Node> On(ViewName screen, const char* name) { return hub.m_UIMgr->GetView(screen)->m_UI->Find(name); }
  void Tap(Ref<Node> thing) { finger.Tap(Canvas::WorldToScreen(thing->Position())); }
  void Tap(ViewName screen, const char* name) { Tap(On(screen, name)); }

  /// As hasty players do: the second tap falls where the thing was.
  void DoubleTap(ViewName screen, const char* name, float gap = 0.1f) {
    const Vec2 at = Canvas::WorldToScreen(On(screen, name)->Position());
    finger.Tap(at);
    Pass(gap);
    finger.Tap(at);
  }

  /// How much shows of a picture, with all that fades it from above.
  static float AlphaOf(Ref<Node> picture) {
    for (const auto& [graphic, how] : Canvas::InOrder())
      if (&graphic->node == picture.Get()) return how.alpha;
    return 0;
  }

  GameDataMgr& player = *hub.m_GameDataMgr;
};
