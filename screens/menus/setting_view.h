#pragma once

#include "engine/widgets/toggle.h"
#include "screens/view_base.h"

class SettingUI;

/// Switches for sound and vibration, and the links to the privacy policy and the terms of use.
class SettingView : public ViewBase {
 public:
  OutType OnOutType() const override { return OutType::Up; }
  void Init() override;

 private:
  void OnSoundChange(bool state);
  void OnVibrationChange(bool state);
  void OnClickClose();
  void OnClickPrivacy();
  void OnClickTearm();

  Ref<SettingUI> m_SettingUI;
  Ref<Node> openSound, closeSound, openVibration, closeVibration;
};
