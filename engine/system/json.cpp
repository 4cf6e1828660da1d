/*
 * Parses JSON under a callback that sees each step, ends the parsing beyond a depth of 100 and
 * notes repeated keys. ParseRecord builds on it and turns its exceptions into null.
 */
#include "engine/system/json.h"

#include <nlohmann/json.hpp>
#include <set>

Json ParseJson(std::string_view text, std::vector<std::string>* twice) {
  constexpr int deepest = 100;
  std::vector<std::set<std::string>> keys;  // of each record that is open
  const auto watch = [&](int depth, Json::parse_event_t event, const Json& parsed) {
    if (depth > deepest) throw std::runtime_error("is nested too deeply");
    if (!twice) return true;
    if (event == Json::parse_event_t::object_start) keys.emplace_back();
    if (event == Json::parse_event_t::object_end) keys.pop_back();
    // The last set belongs to the innermost open record: {"a":{"a":1}} repeats nothing, while
    // {"a":1,"a":2} notes "a".
    if (event == Json::parse_event_t::key && !keys.back().insert(parsed.get<std::string>()).second)
      twice->push_back(parsed.get<std::string>());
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
