#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Where the game finds its resources and keeps the player's data.
namespace Files {
/// The file of a resource path such as "UI/MainUI" with an ending such as ".json".
std::filesystem::path Resource(std::string_view path, std::string_view ending);
const std::filesystem::path& ResourceRoot();
void SetResourceRoot(std::filesystem::path root);

/// The player's own folder, made on first use.
const std::filesystem::path& PlayerData();
void SetPlayerData(std::filesystem::path folder);

/// The whole file, or none when it cannot be read.
std::optional<std::string> Read(const std::filesystem::path& file);
/// Writes beside the file first, so that it holds the old text or the new one, never half of it.
bool Write(const std::filesystem::path& file, std::string_view text);
}  // namespace Files
