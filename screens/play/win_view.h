#pragma once

#include "screens/view_base.h"
#include "screens/view_ui.h"

class Slider;
class Text;
class WinCards;

/// Moves the bar that ends in a free skin, and brings the cards in.
class WinUI : public ViewUI {
 public:
  void Created() override;
  /// Shows the stored progress, and how one win lets it grow. True when the bar is full: then the offer of a
  /// skin follows, and empties it.
  bool InitSkin(bool grows);
  /// Brings the cards in after a moment.
  void DrawOpen() { Start(PlayDrawOpen3()); }
  /// Lets the text of the continue button appear. Nobody starts it yet.
  Routine SkipBtnFadeIn();

 private:
  Routine SlideAnim(float shown, float target);
  Routine PlayDrawOpen3();
  void ShowProgress(float progress);

  Ref<Slider> skinProgressSld;
  Ref<Text> skinProgressTxt;
  Ref<Node> skinProgressFullGo;
};

/// Closes every won or skipped level: it records the position as completed and opens the next one. The first
/// time there are cards to take and the bar towards a skin; later the Reaper alone.
class WinView : public ViewBase {
 public:
  FadeType OnFadeType() const override { return FadeType::InOn; }
  void Init() override;
  void OnRegister() override;
  void OnUnRegister() override;
  /// The offer of a skin that lay over it closes.
  void BackToMe() override;
  /// The Hell screen that lay over it closes.
  void HellBack();

 private:
  void Record(int position);
  void InitDeath();
  void UpdateDeath();
  void InitHell();
  void ShowCards(bool areShown);
  void ShowContinue();
  void OnClickContinue();
  void OnClickHell();

  Ref<WinUI> m_WinUI;
  Ref<WinCards> cards;
  Ref<Node> drawGo, btn_Skip, btn_Hell, _bestRewardGo;
  bool isComplete = false;  // on an earlier win
  bool showsDeath = false;  // in place of the souls, which only a new win brings
};
