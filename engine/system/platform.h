#pragma once

#include <optional>
#include <string>

/// The device that the game runs on, and the game as an application on it.
namespace Platform {
inline constexpr const char* applicationId = "com.oddendings.game";
inline constexpr const char* version = "1.0.0";

/// What the player speaks, with the country where the device tells it: "ko", "zh-TW". "en" when unknown.
std::string Language();
/// Whether any network is up; says nothing of what can be reached through it.
bool HasNetwork();

/// Shows a web page outside the game. Only http and https: with anything else it does nothing and returns
/// false.
bool OpenLink(const std::string& address);

/// How often the player has come back to the game from another application.
int Returns();
void CountReturn();

/// Asks the game to end after this frame.
void Quit();
bool IsQuitting();

/// What a test wants the device to be; none of it lasts beyond the test.
struct Pretence {
  std::optional<std::string> language = {};
  std::optional<bool> hasNetwork = {};
  std::string* openedLink = nullptr;  // takes the links instead of the browser
};
void Pretend(Pretence pretence);
}  // namespace Platform
