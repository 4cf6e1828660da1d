/*
 * Takes an advert from the tap on a button to its reward. OnClick enters the button in `waiting`
 * under its site and shows the advert; the end or the closing of the advert then goes through
 * TakeResult, which removes the entry and switches the button on again. Only AdMoiveEnd pays.
 */
#include "screens/advert_button.h"

#include <map>

#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/vornel_event.h"

namespace {
/// By site, the button that waits for an advert to end.
std::map<std::string, Ref<AdvertButton>> waiting;
}  // namespace

void AdvertButton::Init(const Offer& itsOffer, Callback<> itsPayOut) {
  offer = itsOffer;
  payOut = std::move(itsPayOut);
  button->onClick.push_back({this, &AdvertButton::OnClick});
  if (node.Get<Animator>()) node.Add<AdReady>()->site = offer.site;
}

void AdvertButton::ReportShow() const {
  VornelEvent::Instance().AdShow(AdType::Video, offer.position, offer.positionType, offer.site);
}

void AdvertButton::Created() {
  EventMgr& events = *Hub().m_EventMgr;
  events.AddEvent(EventName::AdMoiveEnd, {this, &AdvertButton::AdMoiveEnd});
  events.AddEvent(EventName::AdClose, {this, &AdvertButton::AdClose});
}

void AdvertButton::Destroyed() {
  EventMgr& events = *Hub().m_EventMgr;
  events.RemoveEvent(EventName::AdMoiveEnd, {this, &AdvertButton::AdMoiveEnd});
  events.RemoveEvent(EventName::AdClose, {this, &AdvertButton::AdClose});
}

void AdvertButton::OnClick() {
  // Looking up a site for the first time makes an empty entry, which counts as nobody waiting.
  const Ref<AdvertButton> other = waiting[offer.site];
  if (other && other != this) return;
  if (offer.off == Off::WhenClicked) button->isInteractable = false;
  if (*offer.position)
    VornelEvent::Instance().AdClick(AdType::Video, offer.position, offer.positionType, offer.site);
  GSdk& sdk = *Hub().m_GSdk;
  if (!sdk.AdAvailable(offer.site)) return;
  if (offer.off == Off::WhenShown) button->isInteractable = false;
  // The entry is made before the advert is shown, so that even a result that came at once would
  // find it.
  waiting[offer.site] = this;
  sdk.DisplayAd(offer.site);
}

bool AdvertButton::TakeResult(const Payload& result) {
  // Every button hears the results of all sites, so both site and entry must match. Once one
  // result is taken the entry is gone, and a second event for the same advert does nothing.
  if (!IsAdFor(result, offer.site) || waiting[offer.site] != this) return false;
  waiting.erase(offer.site);
  // The button comes back on before payOut runs, so payOut can switch it off again.
  button->isInteractable = true;
  return true;
}

void AdvertButton::AdMoiveEnd(const Payload& result) {
  if (TakeResult(result)) payOut();
}

void AdvertButton::AdClose(const Payload& result) { TakeResult(result); }
