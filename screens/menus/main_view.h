#pragma once

#include "engine/drawing/text.h"
#include "screens/view_base.h"

/// The home of the game: from here the player goes on with the next level or opens one of the other screens.
class MainView : public ViewBase {
 public:
  void Init() override;
  void OnRegister() override;
  void OnUnRegister() override;
  void BackToMe() override;

 private:
  void InitDeath();
  void InitHell();
  void PopSignInReward();
  void RefreshSignInRewardBtn();
  void RefreshPuzzleRed();

  void OnClickBegin();
  void OnClickSelectAction();
  void OnClickSkin();
  void OnClickStore();
  void OnClickSetting();
  void OnClickRotarytable();
  void OnClickHell();
  void OnClickPuzzle();
  void OnClickSignInReward();
  void OnClickMore();
};
