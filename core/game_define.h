#pragma once

/// The game's pages on the web. A link to a page without an address is hidden.
namespace GameDefine {
inline const char* GDPRURL = "";  // privacy
inline const char* TEAMURL = "";  // terms of use
/// Where players rate it.
inline constexpr const char* STOREURL = "https://odd-endings.example/rate";
}  // namespace GameDefine
