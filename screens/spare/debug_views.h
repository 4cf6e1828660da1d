#pragma once

#include "core/event_mgr.h"
#include "engine/system/platform.h"
#include "screens/view_base.h"
#include "screens/view_ui.h"

// Screens that nothing in the game opens: tools of its developers, and two that wait for their use.

/// Gives the player what is typed into it. Release builds hide the buttons.
class GMView : public ViewBase {
 public:
  ShowType OnShowType() const override { return ShowType::Up; }
  OutType OnOutType() const override { return OutType::Up; }
  void Init() override;

 private:
  /// Lets a button call with the number in an input field; with anything else there it does nothing.
  void Wire(const char* button, const char* field, void (GMView::*give)(int));
  void GiveCoins(int number);
  void GiveKeys(int number);
  void GiveBones(int number);
  void GoToLevel(int position);
  void GiveSkin(int id);
  void ClearData();
  void OnClickClose();
};

/// Switches the language.
class LangangeTestView : public ViewBase {
 public:
  void Init() override;
};

/// The companion of the rating screen. It closes it after a while, or when the player comes back from the
/// page of the store.
class RateUI : public ViewUI {
 public:
  /// The player leaves for the page of the store now.
  void Jump() { returnsBefore = Platform::Returns(); }

  void Created() override;
  void InitClose() { After(1, &RateUI::ShowClose); }
  void ShowClose() { Leave(ViewName::Rate, "RateUI_anim2", 0.5f); }
  void EveryFrame() override;

 private:
  std::optional<int> returnsBefore;
};

/// Asks for stars.
class RateView : public ViewBase {
 public:
  void Init() override;

 private:
  void OnStar(int stars);
  void OnClickLater() { m_RateUI->ShowClose(); }
  Ref<RateUI> m_RateUI;
};

/// Would sell hint points; so far its button does nothing, and adverts are only noted.
class GetKeyView : public ViewBase {
 public:
  void Init() override;
  void OnRegister() override;
  void OnUnRegister() override;

 private:
  void OnClickClose();
  void OnAdvert(const Payload& result);
};

/// Tries the advert service by hand.
class SdkView : public ViewBase {
 public:
  void Init() override;

 private:
  void OnClickShow();
  void OnClickHave();
  void OnClickClose();
  void AdMoiveEnd(const Payload& result);
};
