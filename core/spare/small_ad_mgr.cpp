#include "core/spare/small_ad_mgr.h"

#include "core/gsdk.h"
#include "core/gutil.h"
#include "core/settings.h"
#include "core/singleton.h"
#include "core/time_util.h"
#include "engine/drawing/text.h"
#include "engine/drawing/video.h"
#include "engine/system/files.h"
#include "engine/system/platform.h"
#include "engine/system/store.h"
#include "engine/system/web.h"
#include "engine/widgets/button.h"

COMPONENT(SmallAdMgr);
COMPONENT(SmallAdItem);

namespace {
constexpr size_t longestAnswer = 100'000, largestVideo = 50'000'000;  // bytes

// The answer to offer requests and to reports alike: FetchAD treats code 400 as a refusal, and
// Send takes 200 as success.
struct WA_CB_OfferInfo {
  int code = 0;
  std::string msg;
  std::vector<WA_CB_Offer> offers;
  RECORD(code, msg, offers)
};

struct WA_Impression {
  std::string package_name = Platform::applicationId, platform = "android";
  int offer_id = 0;
  std::string impression_time, idfa, aid, gaid;
  RECORD(package_name, platform, offer_id, impression_time, idfa, aid, gaid)
};

struct WA_Click {
  std::string package_name = Platform::applicationId, platform = "android";
  int offer_id = 0;
  std::string click_time, idfa, aid, gaid;
  RECORD(package_name, platform, offer_id, click_time, idfa, aid, gaid)
};

struct Settings {
  std::string server;
  WA_CB_Offer offer;
  RECORD(server, offer)
};

bool IsWebAddress(std::string_view address) {
  return address.starts_with("https://") || address.starts_with("http://");
}

/// Logs why a request has failed, if it has.
bool HasFailed(const WebRequest::Answer& answer) {
  if (answer.IsGood()) return false;
  Log("SmallAd Error - ", answer.error.empty() ? Join("status ", answer.status) : answer.error);
  return true;
}

void Fill(std::string& text, std::string_view place, const std::string& value) {
  // The search goes on behind the inserted value, so a value that contains the place itself cannot
  // make the loop run forever.
  for (size_t at = text.find(place); at != std::string::npos; at = text.find(place, at + value.size()))
    text.replace(at, place.size(), value);
}

// The strings are taken by value because the routine is suspended while it waits, and references
// to the caller's temporaries would dangle by then.
Routine Send(std::string address, std::string body, std::string name) {
  const WebRequest::Answer answer =
      co_await WebRequest::Post(std::move(address), std::move(body), longestAnswer);
  if (HasFailed(answer)) co_return;
  Log(answer.body);
  if (const auto reply = FromJson<WA_CB_OfferInfo>(answer.body); reply && reply->code == 200)
    Log("~~~WindowAD Report Succeed:  ", name);
}
}  // namespace

std::filesystem::path SmallAdMgr::VideoFile() { return Files::PlayerData() / "ad_video.mp4"; }

void SmallAdMgr::Created() {
  const auto settings = LoadSettings<Settings>("Config/SmallAd");
  server = settings.server;
  localOffer = settings.offer;
}

void SmallAdMgr::Init() {
  // The flag is set before the network is checked, so a call without a network also uses up the
  // one try of this run.
  if (std::exchange(isInit, true) || !Platform::HasNetwork()) return;
  Start(FetchAD());
}

Ref<Node> SmallAdMgr::CreateSmallAd(Ref<Node> parent) {
  const Ref<Node> advert = Gutil::InstanceGameObject("SmallAd/SmallAd", parent);
  advert->Add<SmallAdItem>();
  return advert;
}

// -- The offer

Routine SmallAdMgr::FetchAD() {
  const std::string address =
      Join(server, "/v1/offer?package_name=", Platform::applicationId, "&platform=android");
  Log(address);
  const WebRequest::Answer answer = co_await WebRequest::Get(address, longestAnswer);
  if (HasFailed(answer)) co_return;
  Log(answer.body);
  const auto reply = FromJson<WA_CB_OfferInfo>(answer.body);
  // An answer that cannot be read ends the routine here, and what was stored before stays in use.
  if (!reply) co_return;
  if (reply->code == 400) {
    Log("~~~AD Pull Abnormal:  ", reply->msg);
  } else if (reply->offers.empty()) {
    // Only the first offer of the list is used. If its id matches the kept one and the video file
    // exists, the download is skipped, but its name and link are still stored anew, as they may
    // have changed under the same id.
    Log("~~~AD List Null");
  } else if (reply->offers[0].offer_id == windowsADIdentifier && std::filesystem::exists(VideoFile())) {
    SaveNetData(reply->offers[0]);
  } else {
    Start(DownFile(reply->offers[0]));
  }
}

Routine SmallAdMgr::DownFile(WA_CB_Offer offer) {
  if (!IsWebAddress(offer.creative_url)) co_return;
  // The video that is kept changes only when all of the new one has arrived.
  const WebRequest::Answer answer =
      co_await WebRequest::Download(offer.creative_url, VideoFile(), largestVideo);
  if (HasFailed(answer)) co_return;
  Log("the video of offer ", offer.offer_id, " has arrived");
  // The id is set only after the download has succeeded. After a failure it still names the offer
  // whose video was kept, so the next fetch tries the new one again.
  windowsADIdentifier = offer.offer_id;
  SaveNetData(offer);
}

void SmallAdMgr::SaveNetData(WA_CB_Offer offer) {
  Store::SetInt("netOfferId", offer.offer_id);
  Store::SetText("netOfferName", offer.offer_name);
  Store::SetText("netClickUrl", offer.click_url);
  // Stores the path of the local file, not the web address that came with the offer.
  Store::SetText("netCreativeUrl", VideoFile().string());
  // Set last, because from here on IsLoaclAD returns the four stored values. The flag is stored
  // too, so a later run can show this offer before its own fetch has finished.
  isSaveNetData = true;
}

WA_CB_Offer SmallAdMgr::GetSaveNetData() const {
  return {static_cast<int>(Store::GetInt("netOfferId")), Store::GetText("netOfferName"),
          Store::GetText("netClickUrl"), Store::GetText("netCreativeUrl")};
}

bool SmallAdMgr::IsLoaclAD(WA_CB_Offer& offer) const {
  const bool isLocal = !Platform::HasNetwork() || !isSaveNetData;
  offer = isLocal ? localOffer : GetSaveNetData();
  return isLocal;
}

// -- Seen and tapped

void SmallAdMgr::Report(EPostType type, int offerId) {
  const std::string now = std::to_string(TimeUtil::GetNowTimeSecontFrom1970());
  if (type == EPostType::Click) {
    WA_Click click;
    click.offer_id = offerId;
    click.click_time = now;
    Start(Send(server + "/v1/click", ToJson(click), "Click"));
  } else {
    WA_Impression impression;
    impression.offer_id = offerId;
    impression.impression_time = now;
    Start(Send(server + "/v1/impression", ToJson(impression), "Impression"));
  }
}

void SmallAdMgr::Open(const WA_CB_Offer& offer) const {
  std::string address = offer.click_url;
  Fill(address, "{appid}", Platform::applicationId);
  Fill(address, "{affid}", offer.offer_name);
  Fill(address, "{tid}", std::to_string(TimeUtil::GetNowTimeFrom1970()));
  Fill(address, "{advertisingId}", Hub().m_GSdk->GetDeviceGAID());
  Platform::OpenLink(address);
}

// -- On a screen

void SmallAdItem::FirstFrame() {
  // Fills m_Info, which is kept so that a tap reports and opens the offer on show, even if a newer
  // one has been stored since.
  const bool isLocal = Hub().m_SmallAdMgr->IsLoaclAD(m_Info);
  node.Find("LocalVideo")->SetActive(isLocal);
  const Ref<Node> film = node.Find("NetVideo");
  film->SetActive(!isLocal);
  if (!isLocal) film->Get<VideoPlayer>()->SetFile(SmallAdMgr::VideoFile());
  node.Find("lbl_PackageName")->Get<Text>()->text = m_Info.offer_name;
  node.Get<Button>()->onClick.push_back({this, &SmallAdItem::OnClickAd});
  Hub().m_SmallAdMgr->Report(SmallAdMgr::EPostType::Impression, m_Info.offer_id);
}

void SmallAdItem::OnClickAd() {
  // The report is started before the link is opened, as opening it may take the player out of the
  // game.
  Hub().m_SmallAdMgr->Report(SmallAdMgr::EPostType::Click, m_Info.offer_id);
  Hub().m_SmallAdMgr->Open(m_Info);
}
