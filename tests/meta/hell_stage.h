#pragma once

#include "meta/hell/hell_view.h"
#include "tests/screens/playing_stage.h"

/// The running game with its Hell, and a clock that stands until the test moves it.
class HellStage : public PlayingStage {
 protected:
  void SetUp() override {
    Clock::Set(now);
    Start();
  }
  /// As at the start of the game, from what the sheets and the store say now.
  void BuildHell() {
    hub.m_UIMgr->Catch(ViewName::Hell, std::make_shared<HellView>());
    hell = hub.m_UIMgr->GetView<HellView>(ViewName::Hell);
  }
  void OpenHell() {
    if (!hell) BuildHell();
    Open<HellView>(ViewName::Hell);
  }
  void MoveClock(std::chrono::seconds by) {
    Clock::Set(now += by);
    Pass(0.05f);
  }

  HellFloorData& Floor(int id) { return hell->hellFloorDataDic.at(id); }
  /// An object of a floor.
  Ref<Node> In(int floor, const char* name) {
    return On(ViewName::Hell, "itemRoot")->Child(floor)->Find(name);
  }
  static std::string TextOf(Ref<Node> label) { return label->Get<Text>()->text; }
  std::string Counter() { return TextOf(On(ViewName::Hell, "lbl_HellKey")); }
  /// Taps, and waits for screens to come and go.
  void Press(Ref<Node> button) {
    Tap(button);
    Pass(0.6f);
  }

  /// Later than 32 bits can count.
  Clock::Moment now = std::chrono::sys_days(std::chrono::year(2040) / 1 / 10);
  Ref<HellView> hell;
};
