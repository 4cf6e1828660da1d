#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string_view>

/// The text of scenes, rigs and clips: JSON that keeps the order of its keys and may hold comments.
using Json = nlohmann::ordered_json;

/// Throws what is wrong with a broken text, and with one that is nested too deeply to be walked safely.
Json ParseJson(std::string_view text);
/// The record that a text holds; null when it holds anything else, or is broken.
Json ParseRecord(std::string_view text);
