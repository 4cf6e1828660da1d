#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// What the player keeps: whole numbers, floats and texts under keys, each written the moment it is set.
/// A value read as another kind than it was stored as gives the fallback.
namespace Store {
/// Whether another running game holds the file, so that nothing can be read or kept here.
bool IsInUseElsewhere();
int64_t GetInt(std::string_view key, int64_t fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
std::string GetText(std::string_view key, std::string_view fallback = "");
void SetInt(std::string_view key, int64_t value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);
bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();
/// Brings all that lies in the log into the file, and closes it. The next use opens the one in the player's
/// folder.
void Close();
}  // namespace Store
