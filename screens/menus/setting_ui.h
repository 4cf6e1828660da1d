#pragma once

#include <vector>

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
