/*
 * Takes an advert from the click to the payment. OnClick enters the button as the asker for its
 * site, holds back touches and starts a time limit; the end of the advert, its closing or the
 * limit finishes the wait. The entry in askers outlives the wait, which lets a result that comes
 * after closing still pay.
 */
#include "screens/parts/advert_button.h"

#include <map>

#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/vornel_event.h"
#include "screens/parts/touch_shield.h"

namespace {
/// By site, the button that has asked for an advert and has not been paid.
std::map<std::string, Ref<AdvertButton>> askers;
/// The game stands still behind an advert. When it has run so many seconds without an answer, none has shown.
constexpr float patience = 5;
}  // namespace

// Adds a click handler each time, so call it once per button.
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

void AdvertButton::OnClick() {
  // Another button of the same site blocks this one only while it is waiting; after that, this one
  // takes its place.
  if (const Ref<AdvertButton> last = askers[offer.site]; last && last->isWaiting) return;
  if (offer.off == Off::WhenClicked) button->isInteractable = false;
  if (*offer.position)
    VornelEvent::Instance().AdClick(AdType::Video, offer.position, offer.positionType, offer.site);
  GSdk& sdk = *Hub().m_GSdk;
  if (!sdk.AdAvailable(offer.site)) return;
  if (offer.off == Off::WhenShown) button->isInteractable = false;
  // All state is set before DisplayAd, so an answer that arrives during that call finds it ready.
  askers[offer.site] = this;
  isWaiting = true;
  shield = HoldTouches(node);
  After(patience, &AdvertButton::EndWait);
  if (!sdk.DisplayAd(offer.site)) EndWait();
}

bool AdvertButton::IsOwn(const Payload& result) const {
  return IsAdFor(result, offer.site) && askers[offer.site] == this;
}

void AdvertButton::EndWait() {
  // Several events may end the same wait; only the first has an effect.
  if (!std::exchange(isWaiting, false)) return;
  // Otherwise the old timer could cut short a later wait.
  Cancel(&AdvertButton::EndWait);
  if (shield) shield->Destroy();
  if (offer.off != Off::Never) button->isInteractable = true;
}

void AdvertButton::AdMoiveEnd(const Payload& result) {
  if (!IsOwn(result)) return;
  // Removed before paying, so a repeated result no longer passes IsOwn.
  askers.erase(offer.site);
  EndWait();
  payOut();
}

void AdvertButton::AdClose(const Payload& result) {
  if (IsOwn(result)) EndWait();
}
