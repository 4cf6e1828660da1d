#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

/// The text of scenes, rigs and clips: JSON that keeps the order of its keys and may hold comments.
using Json = nlohmann::ordered_json;

/// Throws what is wrong with a broken text, and with one that is nested too deeply to be walked safely.
/// Of a key that stands twice in a record the last counts; `twice` collects such keys.
Json ParseJson(std::string_view text, std::vector<std::string>* twice = nullptr);
/// The record that a text holds; null when it holds anything else, or is broken.
Json ParseRecord(std::string_view text);
