#pragma once

#include "core/event_mgr.h"
#include "screens/view_base.h"

/// Follows a lost level: who got away, and the choice between another try and a skip for hint points.
class FailedView : public ViewBase {
 public:
  FadeType OnFadeType() const override { return FadeType::InOn; }
  void Init() override;
  void OnRegister() override;
  void OnUnRegister() override;

  /// Shows the Reaper, as the win screen does. Nobody asks for it yet.
  void InitSkin();

 private:
  void InitPeopleOut();
  void OnClickRetry();
  void OnClickSkip();
  void Skip();
  /// An advert of the site "Skip" skips the level, too, though no button asks for one yet.
  void AdMoiveEnd(const Payload& result);
  void AdClose(const Payload& result);

  Ref<Button> btn_Skip;
};
