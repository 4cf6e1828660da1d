#pragma once

#include "engine/scene/scene.h"
#include "engine/system/log.h"
#include "engine/system/records.h"

/// The record in a text of the resources. What the text leaves out keeps its default; a key that the record
/// lacks, or a value of the wrong kind, gives an error line.
template <IsRecord T>
T LoadSettings(std::string_view path) {
  T settings;
  const auto text = LoadJson(path);
  if (!text) return settings;
  Records::Read(*text, settings);
  const Json taken = Records::Write(settings).flatten(), given = text->flatten();
  for (const auto& [key, value] : given.items()) {
    const bool isTaken =
        taken.contains(key) && (taken[key] == value || (taken[key].is_number_float() && value.is_number()));
    if (!isTaken) LogError(path, ".json: ", key.substr(1), " is unknown, or of the wrong kind");
  }
  return settings;
}
