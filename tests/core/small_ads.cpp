/*
 * Runs SmallAdMgr against web servers inside the test. The manager asks one server for an offer,
 * fetches the video named there from another and keeps it in a file, and IsLoaclAD() then tells
 * whether to fall back on the local advert. Error pages and overlong answers must leave that
 * fallback in place. Requests need real time as well as game frames, so after Init() or Report() a
 * test calls Serve() before it looks at results.
 */
#include "core/singleton.h"
#include "core/spare/small_ad_mgr.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/text.h"
#include "engine/drawing/video.h"
#include "engine/system/files.h"
#include "engine/system/platform.h"
#include "engine/system/store.h"
#include "tests/stage.h"
#include "tests/web_server.h"

using testing::HasSubstr;

namespace {
class SmallAdTest : public Stage {
 protected:
  // Keeps requests to the test's own server away from a proxy set in the environment; the 1
  // overwrites an earlier value.
  SmallAdTest() { setenv("no_proxy", "127.0.0.1", 1); }
  /// Lets the game run until the server has had so many requests, and a little longer.
  void Serve(WebServer& server, size_t requests) {
    // Each round sleeps at least a millisecond, so a request that never comes ends the wait after
    // 5000 rounds instead of hanging the test.
    for (int patience = 5000; server.asked.size() < requests && patience > 0; --patience) {
      Loop::Frame(0.001f);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // A counted request has only reached the server; these frames let the game receive and handle
    // the answer.
    for (int frames = 100; frames > 0; --frames) {
      Loop::Frame(0.001f);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
  static std::string Answer(const std::string& body) {
    return Join("HTTP/1.0 200 OK\r\nContent-Length: ", body.size(), "\r\n\r\n", body);
  }

  Ref<SmallAdMgr> adverts{*Hub().m_SmallAdMgr};
};
}  // namespace

TEST_F(SmallAdTest, KeepsTheVideoOfTheCurrentOffer) {
  const std::string film = *Files::Read(Files::Resource("SmallAd/film", ".mp4"));
  std::string offer =
      R"({"code":200,"msg":"","offers":[{"offer_id":7,"offer_name":"Other","click_url":"http://x/{tid}","creative_url":"VIDEO"}]})";
  WebServer files({Answer(film)});
  // The film's address is known only once its server runs, so it replaces the five letters of
  // VIDEO here.
  offer.replace(offer.find("VIDEO"), 5, files.Address("/film"));
  WebServer server({Answer(offer)});
  adverts->server = server.Address("");
  adverts->Init();
  adverts->Init();
  // Waits for the film's server, since that request can only follow the answer with the offer.
  Serve(files, 1);
  EXPECT_THAT(server.asked[0], HasSubstr("GET /v1/offer?package_name=com.oddendings.game&platform=android "));
  EXPECT_EQ(Files::Read(SmallAdMgr::VideoFile()), film);
  EXPECT_EQ(Store::GetInt("windowsADIdentifier"), 7);
  WA_CB_Offer shown;
  // The offer is filled in even though the result is false; without a network the same offer gives
  // true.
  EXPECT_FALSE(adverts->IsLoaclAD(shown));
  EXPECT_EQ(shown.offer_name, "Other");
  Platform::Pretence offline;
  offline.hasNetwork = false;
  Platform::Pretend(offline);
  EXPECT_TRUE(adverts->IsLoaclAD(shown));
  Platform::Pretend({});
}

TEST_F(SmallAdTest, AnErrorPageIsNoVideo) {
  WebServer files({"HTTP/1.0 500 No\r\nContent-Length: 4\r\n\r\noops"});
  WebServer server(
      {Answer(R"({"code":200,"offers":[{"offer_id":8,"creative_url":")" + files.Address("/film") + "\"}]}")});
  adverts->server = server.Address("");
  adverts->Init();
  Serve(files, 1);
  EXPECT_FALSE(std::filesystem::exists(SmallAdMgr::VideoFile()));
  WA_CB_Offer shown;
  EXPECT_TRUE(adverts->IsLoaclAD(shown));
}

TEST_F(SmallAdTest, AnErrorPageIsNoOffer) {
  ASSERT_TRUE(Files::Write(SmallAdMgr::VideoFile(), "the video of offer 2"));
  // The body alone would be a readable offer, and a video file is already there, so the status 500
  // is what must rule it out.
  WebServer server(
      {"HTTP/1.0 500 No\r\n\r\n"
       R"({"offers":[{"offer_id":2}]})"});
  adverts->server = server.Address("");
  adverts->Init();
  Serve(server, 1);
  WA_CB_Offer shown;
  EXPECT_TRUE(adverts->IsLoaclAD(shown));
}

TEST_F(SmallAdTest, AnEndlessAnswerIsNoOffer) {
  ASSERT_TRUE(Files::Write(SmallAdMgr::VideoFile(), "the video of offer 2"));
  // Spaces after the JSON keep it valid, so only the length can be the reason to refuse it.
  WebServer server({Answer(R"({"code":200,"offers":[{"offer_id":2}]})" + std::string(100'000, ' '))});
  adverts->server = server.Address("");
  adverts->Init();
  Serve(server, 1);
  WA_CB_Offer shown;
  EXPECT_TRUE(adverts->IsLoaclAD(shown));
}

TEST_F(SmallAdTest, ReportsWhoSeesAndTaps) {
  WebServer server({Answer(R"({"code":200})")});
  adverts->server = server.Address("");
  adverts->Report(SmallAdMgr::EPostType::Click, 3);
  Serve(server, 1);
  EXPECT_THAT(server.asked[0],
              testing::AllOf(HasSubstr("POST /v1/click "), HasSubstr(R"("offer_id":3,"click_time":")")));
  std::string opened;
  Platform::Pretence browser;
  browser.openedLink = &opened;
  Platform::Pretend(browser);
  // {appid} becomes the package name and {affid} the name of the offer. The second link is refused
  // with an error, so the opened link remains the first one.
  adverts->Open({3, "Other", "https://x.example/{appid}/{affid}", ""});
  adverts->Open({3, "Other", "file:///etc/passwd", ""});
  EXPECT_THAT(LogBook::TakeErrors(), testing::ElementsAre(HasSubstr("not a web page")));
  // The pretence points at the local string, so it is replaced before that string goes.
  Platform::Pretend({});
  EXPECT_EQ(opened, "https://x.example/com.oddendings.game/Other");
}

TEST_F(SmallAdTest, VideosPlayRoundAndRound) {
  const Ref<VideoPlayer> film = Node::Create("film", root)->Add<VideoPlayer>();
  film->SetFile(Files::Resource("SmallAd/film", ".mp4"));
  ASSERT_TRUE(film->texture);
  EXPECT_EQ(film->texture->Size(), (Vec2{240, 240}));
  // Reads one point of the current picture; alpha above 0 shows that a frame of the film has
  // arrived there.
  const auto pixel = [&] { return static_cast<const WritablePicture&>(*film->texture).Get(120, 200); };
  Pass(0.1f);
  EXPECT_GT(pixel().alpha, 0);
  Pass(5);
  EXPECT_TRUE(film->texture);
  film->SetFile(Files::Resource("Config/SmallAd", ".json"));  // no video at all
}
