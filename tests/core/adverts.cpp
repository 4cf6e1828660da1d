/*
 * Checks how GSdk passes requests to the advert service and how the answers come back as events.
 * At home, on the plain Stage, adverts complete at once; on the PhoneStage a recorded service
 * notes each call and gives the answers that a test has set. Watcher listens on the bus, so a test
 * can compare what went out with what was heard. Reading sdk->Calls() also empties the record, so
 * each list holds only the calls since the last reading, and the order of the checks matters.
 */
#include "core/game_data_mgr.h"
#include "core/music_mgr.h"
#include "core/time_util.h"
#include "core/vornel_event.h"
#include "tests/core/recorded_sdk.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {
/// Writes down what the bus says of adverts.
class Watcher : public Object {
 public:
  // Every event goes to the same function, so the order among different events is kept in one
  // list.
  Watcher() {
    for (const EventName event :
         {EventName::AdMoiveEnd, EventName::AdClose, EventName::AdClick, EventName::AdImpressed,
          EventName::AdRequestCallBack, EventName::VolumeAdd, EventName::VolumeReduce})
      Hub().m_EventMgr->AddEvent(event, {this, &Watcher::Note});
  }
  void Note(EventName event, const Payload& param) {
    heard.push_back(NameOf(event) + " " + param.As<std::string>());
    // Adds 1 only if the record names MoreReward, as a listener that grants a reward would decide
    // it.
    if (event == EventName::AdMoiveEnd) paid += IsAdFor(param, Adsit::MoreReward);
  }
  void Ring() { ++rung; }

  std::vector<std::string> heard;
  int paid = 0, rung = 0;
};

using AdvertsAtHomeTest = Stage;
using AdvertsTest = PhoneStage;
}  // namespace

// At home DisplayAd raises the end of the advert before it returns, so no frame is needed between
// the call and the check. The request time is 0 there.
TEST_F(AdvertsAtHomeTest, CompleteAtOnceAndCancelTimers) {
  GSdk& gsdk = *Hub().m_GSdk;
  gsdk.Init();
  Watcher watcher;
  // A timer of 0 seconds would be due in the next frame. It must stay silent after DisplayAd,
  // which is why rung is still 0 below.
  Hub().m_TimeUtil->AddTimer({0, {&watcher, &Watcher::Ring}});
  EXPECT_TRUE(gsdk.AdAvailable(Adsit::MoreReward));
  gsdk.DisplayAd(Adsit::MoreReward);
  gsdk.DisplayAd(Adsit::Skip);
  EXPECT_THAT(watcher.heard, ElementsAre(R"(AdMoiveEnd {"adSite":"MoreReward","adReqTime":0})",
                                         R"(AdMoiveEnd {"adSite":"Skip","adReqTime":0})"));
  // Two ends were heard, but the one for Skip does not count.
  EXPECT_EQ(watcher.paid, 1) << "each listener pays for its own place only";
  Loop::Frame(0.01f);
  EXPECT_EQ(watcher.rung, 0);

  // The lack of a network blocks only what needs one: adverts at home stay available, the leisure
  // page does not.
  Platform::Pretend({.hasNetwork = false});
  EXPECT_TRUE(gsdk.AdAvailable(Adsit::MoreReward)) << "none is fetched";
  EXPECT_FALSE(gsdk.IsOppoLeisureChannel()) << "its page would not open";
}

// Pins the names and arguments that reach the service, since several differ from those of GSdk:
// GetAppVersion asks "appVersion", ABTest asks "abtestConfig" and Shake calls "runShake" with an
// object in front.
TEST_F(AdvertsTest, EveryOperationCallsItsMethod) {
  GSdk& gsdk = *Hub().m_GSdk;
  gsdk.Init();
  EXPECT_EQ(asked, "com.quillo.ad.game.GGame");
  EXPECT_THAT(sdk->Calls(), ElementsAre("getInstance()", "setContext(object)"));

  sdk->answers["adAvailable"] = true;
  sdk->answers["isOppoLeisureChannel"] = false;
  // Each answer repeats the name of its method, so a getter that asked the wrong one would show
  // it.
  for (const char* text :
       {"getChannelName", "getDeviceGAID", "getSystemVersion", "appVersion", "abtestConfig"})
    sdk->answers[text] = std::string(text) + "!";
  // Without a network the answer is no although the service would say yes, and the service is not
  // even asked: the list below holds one adAvailable for two questions.
  Platform::Pretend({.hasNetwork = false});
  EXPECT_FALSE(gsdk.AdAvailable("Skip"));
  Platform::Pretend({.hasNetwork = true});
  EXPECT_TRUE(gsdk.AdAvailable("Skip", 0));
  EXPECT_FALSE(gsdk.IsOppoLeisureChannel());
  EXPECT_EQ(gsdk.GetChannelName(), "getChannelName!");
  EXPECT_EQ(gsdk.GetDeviceGAID(), "getDeviceGAID!");
  EXPECT_EQ(gsdk.GetSystemVersion(), "getSystemVersion!");
  EXPECT_EQ(gsdk.GetAppVersion(), "appVersion!");
  EXPECT_EQ(gsdk.ABTest("key"), "abtestConfig!");
  EXPECT_THAT(sdk->Calls(),
              ElementsAre("adAvailable(\"Skip\")", "isOppoLeisureChannel()", "getChannelName()",
                          "getDeviceGAID()", "getSystemVersion()", "appVersion()", "abtestConfig(\"key\")"));
  // A display is logged before it is requested, so this one line leaves two calls in the list.
  gsdk.DisplayAd("Skip", 0);
  gsdk.SetLevel(12);
  gsdk.LogVornelEvent("vk_guide", "{}");
  gsdk.GameInited();
  gsdk.JumpOppoSubject();
  gsdk.JumpWeb("https://example.org");
  gsdk.AdRequest("Skip", 5);
  gsdk.DisplayBanner();
  gsdk.EndSplashScreen();
  gsdk.Shake(200, 3);
  EXPECT_THAT(sdk->Calls(),
              ElementsAre("logEvent(\"DisplayAd\", \"Skip\")", "displayAd(\"Skip\")", "setLevel(12)",
                          "logVornelEvent(\"vk_guide\", \"{}\")", "gameInited()", "jumpOppoLeisureSubject()",
                          "jumpWeb(\"https://example.org\")", "adRequest(\"Skip\", 5)", "displayBanner()",
                          "endSplashScreen()", "runShake(object, 200, 3)"));
}

// The service answers by sending a method name and a text to the object "GSdk". Each name must
// lead to its own event, with the text handed on unchanged, here even with the additional field
// "more".
TEST_F(AdvertsTest, AnswersArriveByName) {
  Start();
  Watcher watcher;
  const std::string result = R"({"adSite":"MoreReward","adReqTime":1700000000000,"more":1})";
  Bridge::Send("GSdk", "onAdPlayCompleted", result);
  for (const char* method : {"onAdClosed", "onAdClicked", "onAdImpressed", "onAdAvailable"})
    Bridge::Send("GSdk", method, "text");
  Bridge::Send("GSdk", "onVolumeChanged", "Up");
  Bridge::Send("GSdk", "onVolumeChanged", "Down");
  // A text that is no record must not pass as a watched advert: it raises no event and pays
  // nothing, and only leaves an error in the log.
  Bridge::Send("GSdk", "onAdPlayCompleted", "no record");
  Bridge::Send("GSdk", "onExitGame");
  Loop::Frame(0.01f);
  EXPECT_THAT(watcher.heard,
              ElementsAre("AdMoiveEnd " + result, "AdClose text", "AdClick text", "AdImpressed text",
                          "AdRequestCallBack text", "VolumeAdd ", "VolumeReduce "));
  // Only the readable record is paid for; the broken one adds nothing.
  EXPECT_EQ(watcher.paid, 1);
  EXPECT_THAT(sdk->Calls(),
              ElementsAre("logEvent(\"MoreReward\", \"AD\")", "logEvent(\"ADReward\", \"ADReward\")"));
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("no record")));
  EXPECT_TRUE(Platform::IsQuitting());
}

// Lets one method after another fail and checks that GSdk stays usable. Each failure is logged
// once, and the calls after it give harmless defaults.
TEST_F(AdvertsTest, AServiceThatFailsHarmsNothing) {
  sdk->failing = "getInstance";
  GSdk& gsdk = Start();
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre("SdkError --no getInstance"));
  Watcher watcher;
  // After a failed start these requests go nowhere: the service records no call, and DisplayAd
  // raises no end of an advert as it would at home.
  gsdk.MyEvent("a", "b");
  gsdk.DisplayAd("Skip");
  EXPECT_FALSE(gsdk.AdAvailable("Skip"));
  EXPECT_FALSE(gsdk.IsOppoLeisureChannel());
  // Without a service this getter falls back on a fixed text of its own.
  EXPECT_EQ(gsdk.GetDeviceGAID(), "deviceid0xsddfsfuwe");
  EXPECT_EQ(gsdk.GetChannelName(), "");
  EXPECT_THAT(sdk->Calls(), IsEmpty());
  EXPECT_THAT(watcher.heard, IsEmpty()) << "nobody is paid for an advert that nobody saw";

  // Now getInstance works again and the next step of the start fails. The service would report an
  // advert, but GSdk must not use an instance that never got its context.
  sdk->failing = "setContext";
  sdk->answers["adAvailable"] = true;
  gsdk.Init();
  EXPECT_FALSE(gsdk.AdAvailable("Skip")) << "half a start is none";
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre("SdkError --no setContext"));

  sdk->failing = "displayAd";
  // The failed start has to be repeated before displayAd can be reached at all. This time the
  // start succeeds and only the display itself reports false.
  gsdk.Init();
  EXPECT_FALSE(gsdk.DisplayAd("Skip"));
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre("SdkError --no displayAd"));
}

// Compares the whole text of each report, so the names, the order and the kind of the fields are
// all fixed. A change in any of them shows up here.
TEST_F(AdvertsTest, ReportsAreExact) {
  Start();
  GameDataMgr& data = *Hub().m_GameDataMgr;
  // The fraction is cut off, not rounded: 12.9 is reported as coin_left 12. A report on keys takes
  // coin_left from KeyNum instead, hence the 7.
  data.m_Coin = 12.9f;
  data.KeyNum = 7;
  data.m_ActionLevel = 30;
  // Drops what storing these values may have recorded, so that the first report stands alone.
  sdk->Calls();
  VornelEvent& events = VornelEvent::Instance();
  // Each entry pairs a call with its expected text. The calls run only in the loop below, one at a
  // time. The item name with quotes in it shows that they are escaped within the record.
  const std::pair<std::function<void()>, std::string> reports[] = {
      {[&] { events.PathEvent(1, "sdk初始化"); },
       R"("vk_module_conversion", "{"module_id":1,"module_name":"sdk初始化"}")"},
      {[&] { events.AdShow(AdType::Video, "功能_结算翻牌", "功能", Adsit::MoreReward); },
       R"("vk_ad_button_show", "{"ad_type":"激励视频","ad_position":"功能_结算翻牌","ad_position_type":"功能","rit_id":"MoreReward"}")"},
      {[&] { events.AdClick(AdType::GameEnd, "a", "b", "c"); },
       R"("vk_ad_button_click", "{"ad_type":"插屏","ad_position":"a","ad_position_type":"b","rit_id":"c"}")"},
      {[&] { events.GetCoin(CoinType::Coin, "宝箱获取", 5); },
       R"("vk_get_coins", "{"coin_type":"金币","method":"宝箱获取","coin_num":5,"coin_left":12}")"},
      {[&] { events.CostCoin(CoinType::Key, "关卡提示", 1); },
       R"("vk_cost_coins", "{"coin_type":"灯泡","method":"关卡提示","coin_num":1,"coin_left":7}")"},
      {[&] { events.Guide(1, "点击冰淇淋"); }, R"("vk_guide", "{"guide_id":1,"guide_name":"点击冰淇淋"}")"},
      {[&] { events.PlayBegin("关卡"); },
       R"("vk_start_play", "{"play_type":"关卡","play_lev":30,"is_continue":0,"skin_id":"1"}")"},
      {[&] { events.PlayEnd("关卡", "成功", 12, 3); },
       R"("vk_end_play", "{"play_type":"关卡","play_lev":30,"result":"成功","duration":12,"kill_num":3}")"},
      {[&] { events.GetItem("皮肤", "\"x\"", "2"); },
       R"("vk_get_item", "{"item_type":"皮肤","item_name":"\"x\"","item_id":"2"}")"},
  };
  for (const auto& [report, expected] : reports) {
    report();
    EXPECT_THAT(sdk->Calls(), ElementsAre("logVornelEvent(" + expected + ")"));
  }
}

// Counts the questions to the service while a button waits for its advert.
TEST_F(AdvertsTest, AButtonAsksOnceASecondUntilAnAdvertIsReady) {
  Start();
  Give("Button", R"({"animator": {"clips": {"idle": {}}}, "AdReady": {"site": "Skip"}})");
  const Ref<Node> button = Build("Button", root);
  sdk->answers["adAvailable"] = false;
  Pass(1.5f);
  // Two questions in 1.5 seconds, a second apart, mean that the first comes within the first half
  // second.
  EXPECT_EQ(sdk->Calls().size(), 2u);
  sdk->answers["adAvailable"] = true;
  Pass(3);
  // The first yes ends the asking; otherwise three seconds would bring about three calls.
  EXPECT_EQ(sdk->Calls().size(), 1u);
  EXPECT_TRUE(button->Get<Animator>()->Flag("hasAD"));
}
