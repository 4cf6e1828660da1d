#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Declares an enumeration whose members know their names, for texts that carry them and for scenes:
///
///   NAMED_ENUM(GameState, Win, Faild, Ready = 3)
///
///   NameOf(GameState::Ready)   // "Ready"
///
/// Values may be given as plain numbers.
#define NAMED_ENUM(Type, ...)                                                     \
  enum class Type { __VA_ARGS__ };                                                \
  [[maybe_unused]] inline const EnumNames& NamesOf(Type) {                        \
    static const EnumNames names(#__VA_ARGS__);                                   \
    return names;                                                                 \
  }                                                                               \
  [[maybe_unused]] inline const std::string& NameOf(Type value) {                 \
    return NamesOf(value).Name(static_cast<int>(value));                          \
  }                                                                               \
  [[maybe_unused]] inline bool EnumFromName(std::string_view name, Type& value) { \
    const int* found = NamesOf(value).Value(name);                                \
    if (found) value = static_cast<Type>(*found);                                 \
    return found;                                                                 \
  }

/// The members of an enumeration, read from their own source text.
class EnumNames {
 public:
  explicit EnumNames(std::string_view members);

  /// Empty for a value that no member has.
  const std::string& Name(int value) const;
  /// Null when there is no such member.
  const int* Value(std::string_view name) const;
  /// With their values, in the order of the source.
  const std::vector<std::pair<std::string, int>>& Members() const { return members; }

 private:
  std::vector<std::pair<std::string, int>> members;
};
