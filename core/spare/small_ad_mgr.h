#pragma once

#include <filesystem>

#include "core/stored.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"
#include "engine/system/records.h"

/// One app that is advertised, as the advert server tells it and as the player's device remembers it.
struct WA_CB_Offer {
  int offer_id = 0;
  std::string offer_name;    // of the app
  std::string click_url;     // with places to fill in
  std::string creative_url;  // of its video
  RECORD(offer_id, offer_name, click_url, creative_url)
};

/// Shows small adverts for other apps. It asks a server for the current offer once, keeps the offer's video
/// on the device, and tells the server when it is seen and tapped. Without a network, or before the first
/// answer, an offer of its own stands in. Nothing in the game shows such adverts at the moment.
///
/// The address of the server and the stand-in are settings, in "Config/SmallAd".
class SmallAdMgr : public Component {
 public:
  /// What the server hears of: an offer that was seen, or tapped.
  enum class EPostType { Impression = 4, Click = 5 };

  void Created() override;
  /// Fetches the current offer; once a run.
  void Init();
  /// An advert as a child of an object.
  Ref<Node> CreateSmallAd(Ref<Node> parent);

  /// The offer to show now, and whether it is the stand-in.
  bool IsLoaclAD(WA_CB_Offer& offer) const;
  void Report(EPostType type, int offerId);
  /// Opens the offer's page.
  void Open(const WA_CB_Offer& offer) const;

  static std::filesystem::path VideoFile();

  std::string server;
  WA_CB_Offer localOffer;

 private:
  Routine FetchAD();
  Routine DownFile(WA_CB_Offer offer);
  void SaveNetData(WA_CB_Offer offer);
  WA_CB_Offer GetSaveNetData() const;

  Stored<int, Reading::Fresh> windowsADIdentifier{"windowsADIdentifier", 2};  // the offer whose video is kept
  Stored<bool, Reading::Fresh> isSaveNetData{"isSaveNetData", false};
  bool isInit = false;
};

/// An advert on a screen: the video, the name of the app, and a tap that leads to it.
class SmallAdItem : public Component {
 public:
  void FirstFrame() override;

 private:
  void OnClickAd();
  WA_CB_Offer m_Info;
};
