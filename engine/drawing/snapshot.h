#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math.h"

/// Pictures of the game, drawn without a screen. Each returns false, after an error line, when it fails.
namespace Snapshot {
/// Builds a template and lets it run for some seconds. A whole scene ("Scene/…") brings its own canvas; any
/// other template is put on an empty one.
bool DrawTemplate(std::string_view path, float seconds, Vec2 window, const std::filesystem::path& png);
/// All pictures in a folder of the resources, such as "Kit" or "Kit/tools", side by side.
bool DrawFolder(std::string_view folder, const std::filesystem::path& png);
/// Up to seven clips of a skeleton's rig, as rows of eight moments each from start to end, so that one sees
/// at a glance what moves how. At scale 1 a grown person fills a row. Without a list all clips that there
/// are, small, with their names.
bool DrawClips(std::string_view rig, const std::vector<std::string>& clips, float scale,
               const std::filesystem::path& png);
}  // namespace Snapshot
