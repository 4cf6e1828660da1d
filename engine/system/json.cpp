#include "engine/system/json.h"

#include <nlohmann/json.hpp>

Json ParseJson(std::string_view text) {
  constexpr int deepest = 100;
  const auto watch = [](int depth, Json::parse_event_t, const Json&) {
    if (depth > deepest) throw std::runtime_error("is nested too deeply");
    return true;
  };
  return Json::parse(text, watch, true, true);
}

Json ParseRecord(std::string_view text) {
  try {
    Json parsed = ParseJson(text);
    return parsed.is_object() ? std::move(parsed) : Json();
  } catch (const std::exception&) {
    return {};
  }
}
