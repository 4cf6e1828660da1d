/*
 * Answers what the game asks of its device: language, network, web pages, and whether it is to
 * end. For the first three a pretence goes before the system where it sets something. Quit only
 * raises a flag, which IsQuitting reads.
 */
#include "engine/system/platform.h"

#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

#include "engine/system/log.h"

namespace Platform {
namespace {
Pretence pretence;
bool isQuitting = false;
int returns = 0;

/// What a desktop's player has set, looked for as other programs do: "ja_JP.UTF-8" or "ja:en" for Japanese.
/// Empty on a phone.
std::string LanguageSetting() {
  for (const char* name : {"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    std::string language(value ? value : "");
    // Cuts at the first of these signs, or nowhere, since npos is larger than any size:
    // "ja_JP.UTF-8" becomes "ja_JP", and below "ja-JP".
    language.resize(std::min(language.find_first_of(":.@"), language.size()));
    std::ranges::replace(language, '_', '-');
    if (!language.empty()) return language == "C" || language == "POSIX" ? "en" : language;
  }
  return "";
}
}  // namespace

std::string Language() {
  if (pretence.language) return *pretence.language;
  if (const std::string language = LanguageSetting(); !language.empty()) return language;
  // SDL gives the whole list as one block, so a single SDL_free is enough.
  const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> locales(SDL_GetPreferredLocales(), &SDL_free);
  if (!locales || !locales->language) return "en";
  return locales->country ? Join(locales->language, "-", locales->country) : locales->language;
}

bool HasNetwork() {
  if (pretence.hasNetwork) return *pretence.hasNetwork;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return false;
  bool isUp = false;
  for (const ifaddrs* each = all; each; each = each->ifa_next) {
    const bool hasAddress =
        each->ifa_addr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
    // The loopback is left out because it usually runs and has an address even without a network.
    isUp |= hasAddress && (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
  }
  freeifaddrs(all);
  return isUp;
}

bool OpenLink(const std::string& address) {
  if (!address.starts_with("https://") && !address.starts_with("http://")) {
    LogError("not a web page: ", address);
    return false;
  }
  if (pretence.openedLink) {
    *pretence.openedLink = address;
    return true;
  }
  return SDL_OpenURL(address.c_str()) == 0;  // runs the browser directly, without a shell
}

int Returns() { return returns; }
void CountReturn() { ++returns; }

void Quit() { isQuitting = true; }
bool IsQuitting() { return isQuitting; }

void Pretend(Pretence newPretence) {
  // Takes back an earlier Quit as well, while the count of returns goes on.
  pretence = std::move(newPretence);
  isQuitting = false;
}
}  // namespace Platform
