#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

/// Something on the Java side of a phone. Its methods are called by name:
///
///   if (sdk->Call<bool>("adAvailable", site)) sdk->Call("displayAd", site);
///
/// A call throws std::runtime_error when the other side fails.
class JavaObject {
 public:
  using Value = std::variant<std::monostate, bool, int, int64_t, std::string, std::shared_ptr<JavaObject>>;
  virtual ~JavaObject() = default;

  template <class Result = void, class... Args>
  Result Call(const std::string& method, const Args&... arguments) {
    const Value result = Invoke(method, {ToValue(arguments)...});
    if constexpr (!std::is_void_v<Result>) {
      if (const Result* found = std::get_if<Result>(&result)) return *found;
      throw std::runtime_error(method + " gave another type than the expected one");
    }
  }

 protected:
  virtual Value Invoke(const std::string& method, const std::vector<Value>& arguments) = 0;

 private:
  template <class T>
  static Value ToValue(const T& argument) {
    if constexpr (std::is_convertible_v<T, std::string_view>) {
      return std::string(argument);
    } else {
      return argument;
    }
  }
};
using JavaRef = std::shared_ptr<JavaObject>;

/// The way to the Java side and back. On machines without one it is absent, unless a test puts an object of
/// its own in its place.
namespace Bridge {
/// A class by its full name, for its static methods; null when there is no Java side.
JavaRef Class(const std::string& name);
/// The running activity of the game; null when there is no Java side.
JavaRef Activity();

/// What Class asks, and the activity. Without arguments the Java side is absent again.
void Connect(std::function<JavaRef(const std::string& className)> findClass = {}, JavaRef activity = {});

/// A message from the Java side: calls the function that a component of the scene object with that name
/// offers as `method`, with the text or without. Any thread may send; it arrives at the start of a frame.
void Send(std::string object, std::string method, std::string text = "");
/// Hands out the messages; the engine's loop calls it.
void Deliver();
}  // namespace Bridge
