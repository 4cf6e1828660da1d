#pragma once

#include "core/adverts.h"
#include "engine/widgets/button.h"

/// Makes a button pay for a watched advert: `Part<Button>("btn_Ads")->node.Add<AdvertButton>()->Init(…)`.
///
/// An advert pays once, for the button that asked for it last, whether the service tells of its end before or
/// after it has closed. While it is on its way, no touch counts, so that the player is still there when it
/// has paid. The animator of the button has the flag "hasAD" once an advert is ready.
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

 private:
  void OnClick();
  void AdMoiveEnd(const Payload& result);
  void AdClose(const Payload& result);
  /// Whether it tells of an advert which this button has asked for.
  bool IsOwn(const Payload& result) const;
  void EndWait();

  bool isWaiting = false;
  Ref<Node> shield;  // keeps touches away meanwhile
  Offer offer{};
  Callback<> payOut;
  Ref<Button> button = node.Get<Button>();
};
