#pragma once

#include <filesystem>
#include <string>
#include <vector>

/// What is wrong with the resources that are neither templates nor sheets, a line each with the file's name:
/// sounds, fonts, materials, settings, pictures and their tables; and what is missing, though a template or
/// the code names it. The code is read from `sources`, where that folder exists.
std::vector<std::string> CheckResources(const std::filesystem::path& sources);
