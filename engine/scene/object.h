#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

/// Names an object for as long as it lives, and nothing afterwards.
struct Handle {
  uint32_t index = 0, generation = 0;
  bool operator==(const Handle&) const = default;
};

/// Base of everything that others keep a Ref to: scene objects, components, screens, managers.
class Object {
 public:
  Object();
  virtual ~Object();
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;

  Handle GetHandle() const { return handle; }
  /// From now on every Ref to this object reads as none, though its memory still stands.
  void Forget();

  static Object* Find(Handle handle);
  /// A handle for an object that is still to be made; it belongs to the next object constructed after `Use`.
  static Handle Reserve();
  static void Use(Handle reserved);
  static void Release(Handle handle);

 private:
  Handle handle;
};

/// The name of a class as it stands in the source.
std::string TypeName(const std::type_info& type);

/// Thrown by the use of a Ref that reads as none. The engine ends the running callback there and logs it.
class MissingReference : public std::runtime_error {
 public:
  MissingReference(const char* field, const std::type_info& type);
};

struct None {};
/// "There may be none": `Ref<Node> spare = Scene("spare", none);`
inline constexpr None none{};

/// A reference that never dangles: it reads as none once its object is gone.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(None) {}
  Ref(std::nullptr_t) {}
  Ref(T* object) : handle(object ? object->GetHandle() : Handle{}) {}
  Ref(T& object) : handle(object.GetHandle()) {}
  template <class U>
  requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other)
      : handle(other.GetHandle()), field(other.Field()) {}
  /// `field` is the name that an error line shows when the object is used and missing.
  Ref(Handle handle, const char* field) : handle(handle), field(field) {}

  /// The object, or null.
  T* Get() const { return static_cast<T*>(Object::Find(handle)); }
  explicit operator bool() const { return Object::Find(handle) != nullptr; }
  T& operator*() const {
    if (T* object = Get()) return *object;
    throw MissingReference(field, typeid(T));
  }
  T* operator->() const { return &**this; }
  /// The same object as another kind, or none.
  template <class U>
  Ref<U> As() const {
    return dynamic_cast<U*>(Get());
  }

  template <class U>
  bool operator==(const Ref<U>& other) const {
    return Object::Find(handle) == Object::Find(other.GetHandle());
  }
  bool operator==(const T* other) const { return Object::Find(handle) == other; }
  bool operator==(std::nullptr_t) const { return !*this; }

  Handle GetHandle() const { return handle; }
  const char* Field() const { return field; }

 private:
  Handle handle;
  const char* field = "";
};

/// A call to be made later: a receiver and one of its member functions, or any function that lives as long
/// as its receiver. When the receiver is gone the call does nothing.
template <class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(None) {}
  Callback(std::nullptr_t) {}
  template <class T, class B>
  requires std::derived_from<T, B> Callback(T* receiver, void (B::*member)(Args...))
      : receiver(static_cast<Object*>(receiver)), member(static_cast<Member>(member)) {}
  Callback(Ref<Object> receiver, void (Object::*member)(Args...)) : receiver(receiver), member(member) {}
  Callback(Object* receiver, std::function<void(Args...)> function)
      : receiver(receiver), function(std::move(function)) {}

  /// Whether there is something to call and someone to call it on.
  explicit operator bool() const { return (member || function) && receiver; }
  void operator()(Args... args) const {
    Object* object = receiver.Get();
    if (!object) return;
    if (member) {
      (object->*member)(args...);
    } else if (function) {
      const auto running = function;  // the call may replace this callback
      running(args...);
    }
  }
  Ref<Object> Receiver() const { return receiver; }
  /// The same member function of the same object. Other functions equal nothing.
  bool operator==(const Callback& other) const {
    return member && receiver.GetHandle() == other.receiver.GetHandle() && member == other.member;
  }

 private:
  using Member = void (Object::*)(Args...);
  Ref<Object> receiver;
  Member member = nullptr;
  std::function<void(Args...)> function;
};
