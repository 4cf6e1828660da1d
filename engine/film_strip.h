#pragma once

#include <filesystem>
#include <string>
#include <vector>

/// Draws up to seven clips of a rig as rows of eight moments each, from start to end, so that an author sees
/// at a glance what moves how. A grown person fills a row at scale 1. It ends the running game. False, with
/// an error line, when there is nothing to draw.
bool SaveFilmStrip(const std::string& rig, const std::vector<std::string>& clips,
                   const std::filesystem::path& png, float scale = 1);
