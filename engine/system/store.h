#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// What the player keeps: whole numbers, floats and texts under keys, each written the moment it is set.
/// A value read as another kind than it was stored as gives the fallback.
namespace Store {
int64_t GetInt(std::string_view key, int64_t fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
std::string GetText(std::string_view key, std::string_view fallback = "");
void SetInt(std::string_view key, int64_t value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);
bool Has(std::string_view key);
void Delete(std::string_view key);
void DeleteAll();
/// Closes the file; the next use opens the one in the player's folder. Tests start afresh with it.
void Close();
}  // namespace Store
