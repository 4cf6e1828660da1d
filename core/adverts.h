#pragma once

#include <string>
#include <string_view>

#include "core/event_mgr.h"
#include "core/named_enum.h"
#include "engine/animation/animator.h"
#include "engine/system/records.h"

/// The places in the game where an advert pays the player. The service knows them by these names, and tells
/// with them which advert a result belongs to.
namespace Adsit {
using Site = const char*;
inline constexpr Site MoreBrain = "MoreBrain";          // hint points, on the hint notice and skip screens
inline constexpr Site MoreReward = "MoreReward";        // a reward card of the win screen
inline constexpr Site DoubleReward = "Doublereward";    // the doubled reward of the win screen
inline constexpr Site ChallengeAction = "UnlockLevel";  // a challenge level
inline constexpr Site UnlockAction = "UnlockAction";    // a death animation
inline constexpr Site Skip = "Skip";                    // the failed screen
inline constexpr Site GetSkin = "GetSkin";              // the skin offer
inline constexpr Site RotarytableSpin = "Wheel";        // a turn of the spin wheel
inline constexpr Site MoreBone = "MoreBone";            // bones in the chest room
inline constexpr Site Hellprop = "Hellprop";            // a decoration in Hell
inline constexpr Site HellBoost = "HellBoost";          // the double bonus of Hell
inline constexpr Site HellCoin = "HellCoin";            // coins for Hell
inline constexpr Site UnlockHell = "UnlockHell";        // a floor of Hell
inline constexpr Site UnlockPhoto = "UnlockPhoto";      // a puzzle piece
inline constexpr Site SignIn = "SignIn";                // the sign-in calendar
inline constexpr Site BuyBrain = "BuyBrain";            // the store
inline constexpr Site Banner = "Game_Screen";           // the banner below the game
inline constexpr Site Double = "DoubleCoin", GameEnd = "GameEnd", HellEnd = "HellEnd";  // not in use
}  // namespace Adsit

NAMED_ENUM(AdType, Video, GameEnd, Banner)

/// The result of an advert, which travels as JSON.
struct AdsitData {
  std::string adSite;
  int64_t adReqTime = 0;
  RECORD(adSite, adReqTime)
};

/// Whether AdMoiveEnd or AdClose tells of an advert of this place. Every listener asks before it pays out.
bool IsAdFor(const Payload& result, std::string_view adSite);

/// On an advert button: sets the flag "hasAD" of its animator once an advert is ready, and asks for one each
/// second until then.
class AdReady : public Component {
 public:
  std::string site = Scene("site");

  void EveryFrame() override;

 private:
  Ref<Animator> animator = node.Get<Animator>();
  float adTimer = 0;
};
