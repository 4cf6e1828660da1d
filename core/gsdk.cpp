/*
 * Connects the game with the advert service on the Java side. Calls out go through Tell, which
 * wants no answer, or Ask, which has a fallback; both run inside Try, so a failing service costs
 * an answer but does not stop the game. Init must have found the service first, otherwise they do
 * nothing or return the fallback. Answers come back through the on... methods, which mostly pass
 * them to the event bus as text; IsAdFor lets a listener pick out its own advert.
 */
#include "core/gsdk.h"

#include "core/game_data_mgr.h"
#include "core/music_mgr.h"
#include "core/singleton.h"
#include "core/time_util.h"
#include "core/vornel_event.h"
#include "engine/system/log.h"
#include "engine/system/platform.h"

// The names are plain strings, so renaming a method does not change the name it is offered under.
COMPONENT(GSdk)
    .Offers("onAdPlayCompleted", &GSdk::onAdPlayCompleted)
    .Offers("onAdClosed", &GSdk::onAdClosed)
    .Offers("onAdClicked", &GSdk::onAdClicked)
    .Offers("onAdImpressed", &GSdk::onAdImpressed)
    .Offers("onAdAvailable", &GSdk::onAdAvailable)
    .Offers("onVolumeChanged", &GSdk::onVolumeChanged)
    .Offers("onExitGame", &GSdk::onExitGame);

// -- Calls to the service

template <class F>
bool GSdk::Try(F call) {
  // Turns a std::exception into a logged error and false; anything else that is thrown passes
  // through.
  try {
    call();
    return true;
  } catch (const std::exception& error) {
    LogError("SdkError --", error.what());
    return false;
  }
}

template <class... Args>
bool GSdk::Tell(const char* method, const Args&... arguments) {
  return jo && Try([&] { jo->Call(method, arguments...); });
}

template <class Result, class... Args>
Result GSdk::Ask(const char* method, Result without, const Args&... arguments) {
  // `without` is assigned only after the call has returned, so a call that throws leaves the
  // fallback in place.
  if (jo) Try([&] { without = jo->Call<Result>(method, arguments...); });
  return without;
}

void GSdk::Init() {
  if (IsHost()) return;
  const bool isReady = Try([&] {
    jc = Bridge::Class("com.quillo.ad.game.GGame");
    if (jc) jo = jc->Call<JavaRef>("getInstance");
    // Thrown to leave through Try, like an error of the bridge itself, so that all failures end in
    // the same clean-up below.
    if (!jo) throw std::runtime_error("the service is missing");
    jo->Call("setContext", Bridge::Activity());
  });
  // Both are dropped even if only setContext failed, so that no later call reaches a service that
  // is half set up.
  if (!isReady) jc = jo = nullptr;
}

bool GSdk::AdAvailable(const std::string& adSite, int64_t) {
  // The network is checked before the service, which is not asked at all when there is none.
  const bool isThere = IsHost() || (Platform::HasNetwork() && Ask("adAvailable", false, adSite));
  Log("AdAvailable ", adSite, " ", isThere);
  return isThere;
}

bool GSdk::DisplayAd(const std::string& adSite, int64_t) {
  if (IsHost()) {
    // On the host the advert counts as watched at once: AdMoiveEnd is raised before this method
    // returns, so listeners must have subscribed before calling it.
    onAdPlayCompleted(ToJson(AdsitData{adSite}));
    return true;
  }
  MyEvent(LogEventType::DisplayAd, adSite);
  Log("DisplayAd ", adSite);
  // True means that the call got through, not that the advert was watched; that is told by
  // onAdPlayCompleted.
  return Tell("displayAd", adSite);
}

void GSdk::setAdsiteVisible(const std::string& adSite, bool visible) {
  Log("setAdsiteVisible ", adSite, " ", visible);
}

void GSdk::MyEvent(const std::string& eventName, const std::string& eventType) {
  Log("MyEvent ", eventName, " ", eventType);
  Tell("logEvent", eventName, eventType);
}

void GSdk::LogVornelEvent(const std::string& eventName, const std::string& eventJsonString) {
  Log(eventName, " ", eventJsonString);
  Tell("logVornelEvent", eventName, eventJsonString);
}

void GSdk::SetLevel(int level) { Tell("setLevel", level); }
void GSdk::GameInited() { Tell("gameInited"); }
bool GSdk::IsOppoLeisureChannel() { return Ask("isOppoLeisureChannel", false); }
void GSdk::JumpOppoSubject() { Tell("jumpOppoLeisureSubject"); }
void GSdk::JumpWeb(const std::string& url) { Tell("jumpWeb", url); }
std::string GSdk::GetChannelName() { return Ask("getChannelName", std::string()); }
std::string GSdk::GetDeviceGAID() { return Ask("getDeviceGAID", std::string("deviceid0xsddfsfuwe")); }
std::string GSdk::GetSystemVersion() { return Ask("getSystemVersion", std::string("android 4.3.0")); }
std::string GSdk::GetAppVersion() { return Ask("appVersion", std::string("1.0.0")); }
std::string GSdk::ABTest(const std::string& key) {
  // The configured value is loaded on each call, as it has to be at hand before the service is
  // asked.
  return Ask("abtestConfig", DeathConfig::Load().TestAB, key);
}
void GSdk::AdRequest(const std::string& adSite, int64_t timeCount) { Tell("adRequest", adSite, timeCount); }
void GSdk::DisplayBanner(const std::string&) {
  if (Platform::HasNetwork()) Tell("displayBanner");
}
void GSdk::EndSplashScreen() { Tell("endSplashScreen"); }
void GSdk::Shake(int64_t time, int power) {
  // Goes to the class and not to the instance, hence the check of jc and the activity passed
  // along.
  if (jc) Try([&] { jc->Call("runShake", Bridge::Activity(), time, power); });
}

// -- What the service tells

namespace {
// The text travels as a std::string, which is the type listeners must ask the payload for.
void PassOn(EventName event, const char* callback, const std::string& text) {
  Log(callback, "---", text);
  Raise(event, text);
}
}  // namespace

void GSdk::onAdPlayCompleted(const std::string& json) {
  const auto result = FromJson<AdsitData>(json);
  // Without a readable result nothing is raised, so whoever waits for AdMoiveEnd hears nothing.
  if (!result) return LogError("SdkError --no advert result: ", json);
  MyEvent(result->adSite, LogEventType::AD);
  MyEvent(LogEventType::ADReward, LogEventType::ADReward);
  PassOn(EventName::AdMoiveEnd, "onAdPlayCompleted", json);
  Hub().m_TimeUtil->CancelTimerAll();
}

void GSdk::onAdClosed(const std::string& text) {
  Raise(EventName::MusicUpdate);  // an advert may have silenced the music
  PassOn(EventName::AdClose, "onAdClosed", text);
}

void GSdk::onAdClicked(const std::string& text) { PassOn(EventName::AdClick, "onAdClicked", text); }
void GSdk::onAdImpressed(const std::string& text) { PassOn(EventName::AdImpressed, "onAdImpressed", text); }
void GSdk::onAdAvailable(const std::string& text) {
  PassOn(EventName::AdRequestCallBack, "onAdAvailable", text);
}

void GSdk::onVolumeChanged(const std::string& state) {
  // Every state other than "Up" counts as turning the volume down.
  Raise(state == "Up" ? EventName::VolumeAdd : EventName::VolumeReduce);
}

void GSdk::onExitGame() { Platform::Quit(); }

// -- Adverts

bool IsAdFor(const Payload& result, std::string_view adSite) {
  // All adverts end in the same event, so each listener compares the site with its own. Text that
  // cannot be read as a result gives false.
  const auto data = FromJson<AdsitData>(result.As<std::string>());
  return data && data->adSite == adSite;
}

COMPONENT(AdReady);

void AdReady::EveryFrame() {
  adTimer -= Time::Delta();
  if (adTimer > 0) return;
  // Once the flag is set the service is not asked again, and nothing here clears it.
  if (!animator->Flag("hasAD")) animator->SetFlag("hasAD", Hub().m_GSdk->AdAvailable(site));
  // Asks about once a second instead of in each frame, since every question goes to the service
  // and into the log.
  adTimer = 1;
}
