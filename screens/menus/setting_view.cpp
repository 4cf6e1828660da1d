/*
 * Builds the settings screen, writes both switches straight into the player data and opens the two
 * links. Each switch has a pair of nodes for on and off, of which exactly one is shown; Init sets
 * the pairs first and the change handlers keep them so. SettingUI, added to the same UI, collects
 * corner taps and carries out the closing of the view.
 */
#include "screens/menus/setting_view.h"

#include <vector>

#include "core/game_data_mgr.h"
#include "core/game_define.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "engine/system/platform.h"
#include "screens/view_base.h"
#include "screens/view_ui.h"

/// The companion of the settings. It keeps note of taps on four invisible buttons in the corners, for codes
/// that developers may give one day; a second without a tap wipes the note.
class SettingUI : public ViewUI {
 public:
  void Created() override;
  void EveryFrame() override;

 private:
  void ClickCorner(int code);

  std::vector<int> listCurKey;
  float clickTimer = 1;
  bool isClick = true;
};

void SettingUI::Created() {
  int code = 0;
  for (const char* name : {"btn_UpL", "btn_UpR", "btn_DownL", "btn_DownR"}) {
    // The number is captured by value, so each button keeps its own, from 0 to 3, after the loop
    // variable has moved on and gone.
    Part<Button>(node, name)->onClick.push_back({this, [this, code] { ClickCorner(code); }});
    ++code;
  }
}

void SettingUI::ClickCorner(int code) {
  listCurKey.push_back(code);
  isClick = true;
  // Every tap starts the second afresh: taps at 0 and 0.8 seconds keep the list until about 1.8.
  clickTimer = 1;
}

void SettingUI::EveryFrame() {
  if (!isClick) return;
  clickTimer -= Time::Delta();
  if (clickTimer > 0) return;
  listCurKey.clear();
  isClick = false;
}

namespace {
GameDataMgr& Player() { return *Hub().m_GameDataMgr; }

/// The shops whose service shows web pages itself.
bool IsJumpWeb(std::string_view channel) { return channel == "oppo" || channel == "vivo"; }

void OpenPage(const std::string& address) {
  GSdk& sdk = *Hub().m_GSdk;
  // Asked on every click. Channels other than the two listed go to the platform's own link
  // handler.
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
  // Tests the first character, so an address counts as present if it is not empty; a null pointer
  // is not allowed here. The common row disappears only if both are missing.
  const bool hasPrivacy = *GameDefine::GDPRURL, hasTerms = *GameDefine::TEAMURL;
  Part("btn_Privacy")->SetActive(hasPrivacy);
  Part("btn_Terms")->SetActive(hasTerms);
  Part("Links")->SetActive(hasPrivacy || hasTerms);
  // Fetched before the toggles are set, since a change handler that runs during Set uses these
  // nodes.
  openSound = Part("openSound");
  closeSound = Part("closeSound");
  openVibration = Part("openVibration");
  closeVibration = Part("closeVibration");

  const Ref<Toggle> sound = Part<Toggle>("toggle_Sound"), vibration = Part<Toggle>("toggle_Vibration");
  sound->onChange.push_back({this, &SettingView::OnSoundChange});
  vibration->onChange.push_back({this, &SettingView::OnVibrationChange});
  sound->Set(Player().m_SoundOpen);
  vibration->Set(Player().m_Vibration);
  // Set directly as well, so the pairs are right even if Set raised no change.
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

// Goes through the companion, which Init must have stored.
void SettingView::OnClickClose() { m_SettingUI->Leave(ViewName::Setting, "SettingUI_anim_3", 0.5f); }
void SettingView::OnClickPrivacy() { OpenPage(GameDefine::GDPRURL); }
void SettingView::OnClickTearm() { OpenPage(GameDefine::TEAMURL); }
