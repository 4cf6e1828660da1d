/*
 * Turns resource paths into files below one root, finds the player's folder, and reads and writes
 * whole files. Both folders are state of the whole process: the setters replace them, and
 * PlayerData works out a default only while none is set.
 */
#include "engine/system/files.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>

namespace Files {
namespace {
std::filesystem::path resources = "assets";
std::filesystem::path playerData;
}  // namespace

const std::filesystem::path& ResourceRoot() { return resources; }
void SetResourceRoot(std::filesystem::path root) { resources = std::move(root); }

std::filesystem::path Resource(std::string_view path, std::string_view ending) {
  return resources / std::string(path).append(ending);
}

const std::filesystem::path& PlayerData() {
  if (playerData.empty()) {
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    const auto base = data && *data ? std::filesystem::path(data)
                                    : std::filesystem::path(home ? home : ".") / ".local" / "share";
    SetPlayerData(base / "odd-endings");
  }
  return playerData;
}

void SetPlayerData(std::filesystem::path folder) {
  std::error_code ignored;  // the first write tells what is wrong
  std::filesystem::create_directories(folder, ignored);
  playerData = std::move(folder);
}

std::optional<std::string> Read(const std::filesystem::path& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) return {};
  std::string text;
  // The last read usually fails for want of a full block, yet gcount tells that bytes came: a file
  // of 20000 gives 16384 and then 3616.
  for (char block[1 << 14]; in.read(block, sizeof block) || in.gcount() > 0;)
    text.append(block, static_cast<size_t>(in.gcount()));
  return in.bad() ? std::nullopt : std::optional(std::move(text));
}

bool Write(const std::filesystem::path& file, std::string_view text) {
  auto aside = file;
  aside += ".new";
  {
    // This scope closes the new file before the rename. When writing fails, the return at the
    // flush leaves the old file as it was.
    std::ofstream out(aside, std::ios::binary);
    out.write(text.data(), static_cast<std::streamsize>(text.size()));
    if (!out.flush()) return false;
  }
  std::error_code error;
  std::filesystem::rename(aside, file, error);
  return !error;
}
}  // namespace Files
