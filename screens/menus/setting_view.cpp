#include "screens/menus/setting_view.h"

#include "core/game_data_mgr.h"
#include "core/game_define.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "engine/system/platform.h"
#include "screens/menus/setting_ui.h"

namespace {
GameDataMgr& Player() { return *Hub().m_GameDataMgr; }

/// The shops whose service shows web pages itself.
bool IsJumpWeb(std::string_view channel) { return channel == "oppo" || channel == "vivo"; }

void OpenPage(const std::string& address) {
  GSdk& sdk = *Hub().m_GSdk;
  if (IsJumpWeb(sdk.GetChannelName())) {
    sdk.JumpWeb(address);
  } else {
    Platform::OpenLink(address);
  }
}
}  // namespace

void SettingView::Init() {
  Create("UI/SettingUI");
  m_SettingUI = m_UI->Add<SettingUI>();
  OnClick("btn_Close", &SettingView::OnClickClose);
  OnClick("btn_Privacy", &SettingView::OnClickPrivacy);
  OnClick("btn_Terms", &SettingView::OnClickTearm);
  const bool hasPrivacy = *GameDefine::GDPRURL, hasTerms = *GameDefine::TEAMURL;
  Part("btn_Privacy")->SetActive(hasPrivacy);
  Part("btn_Terms")->SetActive(hasTerms);
  Part("Links")->SetActive(hasPrivacy || hasTerms);
  openSound = Part("openSound");
  closeSound = Part("closeSound");
  openVibration = Part("openVibration");
  closeVibration = Part("closeVibration");

  const Ref<Toggle> sound = Part<Toggle>("toggle_Sound"), vibration = Part<Toggle>("toggle_Vibration");
  sound->onChange.push_back({this, &SettingView::OnSoundChange});
  vibration->onChange.push_back({this, &SettingView::OnVibrationChange});
  sound->Set(Player().m_SoundOpen);
  vibration->Set(Player().m_Vibration);
  openSound->SetActive(sound->IsOn());
  closeSound->SetActive(!sound->IsOn());
  openVibration->SetActive(vibration->IsOn());
  closeVibration->SetActive(!vibration->IsOn());
}

void SettingView::OnSoundChange(bool state) {
  Player().m_SoundOpen = state;
  openSound->SetActive(state);
  closeSound->SetActive(!state);
}

void SettingView::OnVibrationChange(bool state) {
  Player().m_Vibration = state;
  openVibration->SetActive(state);
  closeVibration->SetActive(!state);
}

void SettingView::OnClickClose() { m_SettingUI->Leave(ViewName::Setting, "SettingUI_anim_3", 0.5f); }
void SettingView::OnClickPrivacy() { OpenPage(GameDefine::GDPRURL); }
void SettingView::OnClickTearm() { OpenPage(GameDefine::TEAMURL); }
