#pragma once

#include <any>
#include <concepts>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "core/event_name.h"
#include "engine/scene/object.h"

/// What an event carries: nothing, a reference to an object, or a value of any other kind (a record that
/// listeners share travels as a shared pointer). Whoever asks for something else than was sent gets that
/// kind's default.
class Payload {
 public:
  Payload() = default;
  Payload(None) {}
  Payload(const char* text) : value(std::string(text)) {}
  template <std::derived_from<Object> T>
  Payload(T* object) : value(Ref<Object>(object)) {}
  template <class T>
  Payload(Ref<T> object) : value(Ref<Object>(object)) {}
  template <class T>
  requires(std::copy_constructible<T> && !std::same_as<T, Payload>) Payload(T value)
      : value(std::move(value)) {}

  /// `param.As<int>()`, `param.As<Ref<Node>>()`
  template <class T>
  T As() const {
    return Read(static_cast<T*>(nullptr));
  }
  bool IsEmpty() const { return !value.has_value(); }

 private:
  template <class T>
  T Read(T*) const {
    const T* found = std::any_cast<T>(&value);
    return found ? *found : T{};
  }
  template <class T>
  Ref<T> Read(Ref<T>*) const {
    return Read(static_cast<Ref<Object>*>(nullptr)).template As<T>();
  }
  Ref<Object> Read(Ref<Object>*) const {
    const auto* found = std::any_cast<Ref<Object>>(&value);
    return found ? *found : Ref<Object>();
  }

  std::any value;
};

/// A listener: an object and one of its member functions. The function takes the event and what it carries,
/// or only the latter, or nothing: `{this, &GameView::UpdateLevel}`.
class EventCallBack {
 public:
  template <class T, class B, class... Args>
  EventCallBack(T* receiver, void (B::*member)(Args...)) : call(Callback<Args...>(receiver, member)) {}

  void operator()(EventName id, const Payload& param) const;
  /// None once the listener is gone.
  Ref<Object> Receiver() const;
  bool operator==(const EventCallBack&) const = default;

 private:
  std::variant<Callback<>, Callback<const Payload&>, Callback<EventName, const Payload&>> call;
};

/// Through it managers, screens and levels talk without knowing each other. Listeners are called at once, in
/// the order they came. An error in one ends that one only.
///
/// Whoever is destroyed drops out by itself. Only who goes on living leaves: a closed screen, a hidden bar.
///
/// The list of an event is walked live: who joins while it is raised is still called, and when a listener
/// removes itself, the one behind it is left out that time.
class EventMgr : public Object {
 public:
  /// A second subscription of the same function of the same object is refused.
  void AddEvent(EventName id, EventCallBack listener);
  void RemoveEvent(EventName id, const EventCallBack& listener);
  void DisEvent(EventName id, const Payload& param = {});

 private:
  bool IsRaising(EventName id) const;

  std::map<EventName, std::vector<EventCallBack>> m_DicEvent;  // no list is empty
  std::vector<EventName> raising;                              // one within the other
};

/// Raises an event on the bus of the running game.
void Raise(EventName id, const Payload& param = {});
