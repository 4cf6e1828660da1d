#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <limits>
#include <string>
#include <type_traits>

#include "engine/system/log.h"
#include "engine/system/store.h"

/// The whole part of a number, kept within what an int can hold.
inline int ToInt(double value) {
  constexpr double least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
  return value >= least ? static_cast<int>(std::min(value, most)) : std::numeric_limits<int>::min();
}

/// How a stored value is read: Cached looks into the store only while the value is 0, Fresh always.
enum class Reading { Cached, Fresh };

/// A value that the player keeps. It reads and sets like a variable, and each change is in the store at once:
///
///   Stored<int> m_SkeletonNum{"skeletonNum", 0};
///
/// `onStore` is called after each store, also of the same value, with the value held before and the new one.
template <class T, Reading reading = Reading::Cached>
class Stored {
  static_assert(std::is_same_v<T, int> || std::is_same_v<T, float> || std::is_same_v<T, bool>);

 public:
  using OnStore = std::function<void(T before, T now)>;

  Stored(std::string key, T fallback, OnStore onStore = nullptr)
      : Stored(
            std::move(key), [fallback] { return fallback; }, std::move(onStore)) {}
  /// With a default that is looked up when it is needed.
  Stored(std::string key, std::function<T()> fallback, OnStore onStore = nullptr)
      : key(std::move(key)), fallback(std::move(fallback)), onStore(std::move(onStore)) {}
  Stored(const Stored&) = delete;

  operator T() const {
    if (reading == Reading::Fresh || value == T{}) {
      if constexpr (std::is_same_v<T, float>)
        value = Store::GetFloat(key, fallback());
      else if constexpr (std::is_same_v<T, bool>)
        value = Store::GetInt(key, fallback()) == 1;
      else
        value = ToInt(static_cast<double>(Store::GetInt(key, fallback())));
    }
    return value;
  }
  Stored& operator=(T now) {
    const T before = value;
    value = now;
    if constexpr (std::is_same_v<T, float>)
      Store::SetFloat(key, now);
    else
      Store::SetInt(key, now);
    if (onStore) onStore(before, now);
    return *this;
  }
  Stored& operator=(const Stored& other) { return *this = static_cast<T>(other); }
  /// Stops at the largest and smallest number that it can hold.
  Stored& operator+=(T by) { return Add(by); }
  Stored& operator-=(T by) { return Add(-static_cast<double>(by)); }

 private:
  Stored& Add(double by) {
    const double sum = static_cast<double>(static_cast<T>(*this)) + by;
    if constexpr (std::is_same_v<T, int>)
      return *this = ToInt(sum);
    else
      return *this = static_cast<T>(sum);
  }

  std::string key;
  std::function<T()> fallback;
  OnStore onStore;
  mutable T value{};
};

/// Stored flags of one kind, told apart by a number: flag 7 of "SkinUnlocked" lies under "SkinUnlocked7".
class StoredFlags {
 public:
  explicit StoredFlags(std::string prefix, std::string ending = "")
      : prefix(std::move(prefix)), ending(std::move(ending)) {}

  bool operator[](int number) const { return Store::GetInt(Key(number)) == 1; }
  void Set(int number) const { Store::SetInt(Key(number), 1); }

 private:
  std::string Key(int number) const { return Join(prefix, number, ending); }

  std::string prefix, ending;
};
