#pragma once

#include <string>

#include "core/adverts.h"

/// The kinds of plain events, for GSdk::MyEvent.
namespace LogEventType {
using Type = const char*;
inline constexpr Type IntoGame = "IntoGame", IntoGameUser = "IntoGameUser", DisplayAd = "DisplayAd",
                      LevelUser = "LevelUser", LevelUser1 = "LevelUser1", LevelUser30 = "LevelUser30",
                      LevelUser50 = "LevelUser50", LevelUser65 = "LevelUser65", LevelUser74 = "LevelUser74",
                      LevelUser80 = "LevelUser80", LevelUser96 = "LevelUser96", LevelUser100 = "LevelUser100",
                      LevelUser104 = "LevelUser104", LevelPlay = "LevelPlay", LevelFaild = "LevelFaild",
                      LevelEnd = "LevelEnd", LevelSkip = "LevelSkip", LevelKey = "LevelKey", AD = "AD",
                      ADReward = "ADReward", PageView = "PageView", ADFullscreen = "ADFullscreen",
                      HellUser = "HellUser";
}  // namespace LogEventType

/// What GetCoin and CostCoin count: coins or hint points.
namespace CoinType {
inline constexpr const char *Coin = "金币", *Key = "灯泡";
}

/// Reports to the analytics what players do, each as a small record. The texts in them are what the reports
/// are sorted by, so they stay as they are.
class VornelEvent {
 public:
  static VornelEvent& Instance();

  /// An advert is offered, and its button is pressed.
  void AdShow(AdType type, const std::string& position, const std::string& positionType,
              const std::string& adSite);
  void AdClick(AdType type, const std::string& position, const std::string& positionType,
               const std::string& adSite);

  /// Call them after the change: they report what is left, too.
  void GetCoin(const std::string& coinType, const std::string& method, int amount);
  void CostCoin(const std::string& coinType, const std::string& method, int amount);
  void GetItem(const std::string& itemType, const std::string& itemName, const std::string& itemId);

  void PlayBegin(const std::string& playType);
  void PlayEnd(const std::string& playType, const std::string& result, int duration, int killCount);
  void Guide(int id, const std::string& name);
  /// A step of the start of the game.
  void PathEvent(int id, const std::string& name);
};
