#include "core/event_mgr.h"
#include "core/singleton.h"
#include "engine/animation/clip_player.h"

namespace {
/// Brings the counters into view for a moment when the player is paid, on screens that have no room for them.
class PassingBar : public Component {
 public:
  void Created() override {
    for (const EventName event : gains) Hub().m_EventMgr->AddEvent(event, {this, &PassingBar::Show});
  }

 private:
  static constexpr EventName gains[] = {EventName::UpdateCoin, EventName::UpdateKey};
  void Show() { node.Get<ClipPlayer>()->Play("pass"); }
};
COMPONENT(PassingBar);
}  // namespace
