#pragma once

#include "core/adverts.h"
#include "engine/widgets/button.h"

/// Makes a button pay for a watched advert: `Part<Button>("btn_Ads")->node.Add<AdvertButton>()->Init(…)`.
///
/// Where several buttons share a site, an advert pays for the one that showed it, and until it is over clicks
/// on the others do nothing. The animator of the button has the flag "hasAD" once an advert is ready.
class AdvertButton : public Component {
 public:
  /// When the button is switched off until the advert is over.
  enum class Off {
    Never,
    WhenShown,    // only if there is an advert to show
    WhenClicked,  // it stays off when there is none
  };
  struct Offer {
    Adsit::Site site;
    /// What the analytics call the offer; without a name they hear nothing of it.
    const char *position = "", *positionType = "";
    Off off = Off::Never;
  };

  void Init(const Offer& offer, Callback<> payOut);
  /// Reports that the player sees the offer.
  void ReportShow() const;

  void Created() override;
  void Destroyed() override;

 private:
  void OnClick();
  void AdMoiveEnd(const Payload& result);
  void AdClose(const Payload& result);
  /// Ends the wait for an advert. False when the result is not that of one which this button has shown.
  bool TakeResult(const Payload& result);

  Offer offer{};
  Callback<> payOut;
  Ref<Button> button = node.Get<Button>();
};
