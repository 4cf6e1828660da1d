#pragma once

#include "core/adverts.h"
#include "engine/system/bridge.h"

/// The one way to the publisher's advert and analytics service on a phone. Its answers arrive at the object
/// "GSdk" and go out on the event bus.
///
/// Away from phones there is no service: adverts are always there and complete at once, and reports end in
/// the log. On a phone where the service fails there are no adverts, and the game goes on.
class GSdk : public Component {
 public:
  void Init();

  // -- Adverts. A screen asks AdAvailable, then DisplayAd, and pays out on AdMoiveEnd.
  bool AdAvailable(const std::string& adSite, int64_t = 0);
  /// False when the request has failed, so that no answer will come.
  bool DisplayAd(const std::string& adSite, int64_t = 0);
  void setAdsiteVisible(const std::string& adSite, bool visible);

  // -- Reports
  void MyEvent(const std::string& eventName, const std::string& eventType);
  void LogVornelEvent(const std::string& eventName, const std::string& eventJsonString);
  void SetLevel(int level);
  void GameInited();

  // -- The shop that the game came from, and web pages
  bool IsOppoLeisureChannel();
  void JumpOppoSubject();
  void JumpWeb(const std::string& url);
  std::string GetChannelName();
  std::string GetDeviceGAID();

  // -- Nobody asks for these yet
  std::string GetSystemVersion();
  std::string GetAppVersion();
  std::string ABTest(const std::string& key);
  void AdRequest(const std::string& adSite, int64_t timeCount);
  void DisplayBanner(const std::string& site = "");
  void EndSplashScreen();
  void Shake(int64_t time, int power);

  // -- What the service tells
  void onAdPlayCompleted(const std::string& json);
  void onAdClosed(const std::string& text);
  void onAdClicked(const std::string& text);
  void onAdImpressed(const std::string& text);
  void onAdAvailable(const std::string& text);
  void onVolumeChanged(const std::string& state);
  void onExitGame();

 private:
  /// Away from phones.
  static bool IsHost() { return !Bridge::Activity(); }
  /// Runs a call to the service; what goes wrong there is logged and harms nothing here. Tells whether
  /// all went well.
  template <class F>
  static bool Try(F call);
  template <class... Args>
  bool Tell(const char* method, const Args&... arguments);
  /// `without` is the answer where there is no service.
  template <class Result, class... Args>
  Result Ask(const char* method, Result without, const Args&... arguments);

  JavaRef jc, jo;
};
