#pragma once

#include <charconv>
#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/system/json.h"

/// Makes a plain struct a record that is written and read as JSON, its fields under their own names in the
/// order given:
///
///   struct Answer {
///     std::string site;
///     int64_t time = 0;
///     RECORD(site, time)
///   };
///   ToJson(Answer{"Skip", 5});  // {"site":"Skip","time":5}
///
/// Fields are numbers, bools, texts, other records, and vectors of these.
#define RECORD(...)                                     \
  auto Fields() { return std::tie(__VA_ARGS__); }       \
  auto Fields() const { return std::tie(__VA_ARGS__); } \
  static constexpr std::string_view FieldNames = #__VA_ARGS__;

template <class T>
concept IsRecord = requires {
  T::FieldNames;
};

namespace Records {
template <class T>
constexpr bool isVector = false;
template <class T>
constexpr bool isVector<std::vector<T>> = true;

/// Calls `visit(name, field)` for each field of a record.
template <class T, class Visit>
void ForEachField(T& record, Visit visit) {
  std::string_view names = T::FieldNames;
  const auto next = [&names] {
    const size_t comma = names.find(',');
    const std::string_view name = names.substr(0, comma);
    names.remove_prefix(comma == names.npos ? names.size() : names.find_first_not_of(' ', comma + 1));
    return std::string(name);
  };
  std::apply([&](auto&... field) { (visit(next(), field), ...); }, record.Fields());
}

template <class T>
Json Write(const T& value) {
  if constexpr (IsRecord<T>) {
    Json all = Json::object();
    ForEachField(value, [&](const std::string& name, const auto& field) { all[name] = Write(field); });
    return all;
  } else if constexpr (std::is_same_v<T, float>) {
    char text[32];  // the shortest one that reads back as the same float
    *std::to_chars(text, text + sizeof text - 1, value).ptr = 0;
    return std::strtod(text, nullptr);
  } else if constexpr (isVector<T>) {
    Json all = Json::array();
    for (const auto& each : value) all.push_back(Write(each));
    return all;
  } else {
    return value;
  }
}

/// Takes what has the right type and leaves everything else as it is.
template <class T>
void Read(const Json& from, T& out) {
  if constexpr (IsRecord<T>) {
    if (!from.is_object()) return;
    ForEachField(out, [&](const std::string& name, auto& field) {
      if (const auto found = from.find(name); found != from.end()) Read(*found, field);
    });
  } else if constexpr (std::is_same_v<T, bool>) {
    if (from.is_boolean()) out = from.get<bool>();
  } else if constexpr (std::is_integral_v<T>) {
    if (from.is_number_unsigned()) {
      if (std::in_range<T>(from.get<uint64_t>())) out = from.get<T>();
    } else if (from.is_number_integer()) {
      if (std::in_range<T>(from.get<int64_t>())) out = from.get<T>();
    }
  } else if constexpr (std::is_floating_point_v<T>) {
    if (from.is_number()) out = from.get<T>();
  } else if constexpr (std::is_same_v<T, std::string>) {
    if (from.is_string()) out = from.get<std::string>();
  } else if (from.is_array()) {
    out.clear();
    for (const Json& each : from) Read(each, out.emplace_back());
  }
}
}  // namespace Records

/// Compact JSON, texts as they are.
template <IsRecord T>
std::string ToJson(const T& record) {
  return Records::Write(record).dump(-1, ' ', false, Json::error_handler_t::replace);
}

/// None when the text is no JSON record. Missing fields and those of a wrong type keep their defaults,
/// unknown ones are ignored.
template <IsRecord T>
std::optional<T> FromJson(std::string_view text) {
  const Json parsed = ParseRecord(text);
  if (!parsed.is_object()) return {};
  T record;
  Records::Read(parsed, record);
  return record;
}
