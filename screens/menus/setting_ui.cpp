/*
 * Numbers the four corner buttons 0 to 3 and appends the number of each tap to a list, which
 * EveryFrame clears after a second without another tap.
 */
#include "screens/menus/setting_ui.h"

#include "screens/view_base.h"

void SettingUI::Created() {
  int code = 0;
  for (const char* name : {"btn_UpL", "btn_UpR", "btn_DownL", "btn_DownR"}) {
    Part<Button>(node, name)->onClick.push_back({this, [this, code] { ClickCorner(code); }});
    ++code;
  }
}

void SettingUI::ClickCorner(int code) {
  listCurKey.push_back(code);
  isClick = true;
  clickTimer = 1;
}

void SettingUI::EveryFrame() {
  if (!isClick) return;
  clickTimer -= Time::Delta();
  if (clickTimer > 0) return;
  listCurKey.clear();
  isClick = false;
}
