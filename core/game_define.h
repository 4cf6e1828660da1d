#pragma once

/// The game's pages on the web.
namespace GameDefine {
inline constexpr const char* GDPRURL = "https://odd-endings.example/privacy";
inline constexpr const char* TEAMURL = "https://odd-endings.example/terms-of-use";
/// Where players rate it.
inline constexpr const char* STOREURL = "https://odd-endings.example/rate";
}  // namespace GameDefine
