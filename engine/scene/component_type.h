#pragma once

#include <any>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/scene/component.h"

class Visual;

/// What the engine knows of a component class: how to make one, and which regular callbacks it overrides.
class ComponentType {
 public:
  enum Phase : unsigned char { PhysicsStep = 1, EveryFrame = 2, Animate = 4, FirstFrame = 8 };

  template <class T>
  static const ComponentType& Of() {
    static const ComponentType type{
        typeid(T), []() -> std::unique_ptr<Component> { return std::make_unique<T>(); },
        [] { throw static_cast<T*>(nullptr); }, PhasesOf<T>(), std::is_base_of_v<Visual, T>};
    return type;
  }

  /// Whether its components are of class T or derived from it.
  template <class T>
  bool Is() const {
    static std::unordered_map<const ComponentType*, bool> known;
    const auto [at, isNew] = known.try_emplace(this, false);
    if (isNew) at->second = IsCaughtAs<T>();
    return at->second;
  }

  const std::type_info& type;
  std::unique_ptr<Component> (*make)();
  void (*throwPointer)();
  unsigned char phases;
  bool isVisual;  // takes part in drawing

 private:
  /// Without an object at hand, a catch clause is what tells whether one class derives from another.
  template <class T>
  bool IsCaughtAs() const {
    try {
      throwPointer();
    } catch (T*) {
      return true;
    } catch (...) {
    }
    return false;
  }
  template <class T>
  static constexpr unsigned char PhasesOf() {
    using Base = void (Component::*)();
    return (std::is_same_v<decltype(&T::PhysicsStep), Base> ? 0 : PhysicsStep) |
           (std::is_same_v<decltype(&T::EveryFrame), Base> ? 0 : EveryFrame) |
           (std::is_same_v<decltype(&T::Animate), Base> ? 0 : Animate) |
           (std::is_same_v<decltype(&T::FirstFrame), Base> ? 0 : FirstFrame);
  }
};

/// Names a component class for scenes. In its source file:
///
///   COMPONENT(People).Offers("OnHit", &People::OnHit);
///   COMPONENT(Image, "picture", "sprite");
///
/// A scene then says `"People": {…}`. A short key ("picture") may stand for the name, and a value that is no
/// record sets the main field ("sprite"). Offered functions can be bound in scenes as "object.OnHit".
#define COMPONENT(Type, ...)                            \
  [[maybe_unused]] static const auto registered##Type = \
      RegisterComponent<Type>(#Type __VA_OPT__(, ) __VA_ARGS__)

namespace ComponentRegistry {
struct Entry {
  const ComponentType* type;
  std::string name, key, mainField;
};
struct Offer {
  std::string name;
  bool (ComponentType::*isFrom)() const;  // whether a class has the function
  std::any member;                        // void (Object::*)(Args…)
};
void Add(Entry entry);
void Add(Offer offer);
const Entry* Find(std::string_view nameOrKey);
const std::vector<Offer>& Offers();
}  // namespace ComponentRegistry

template <class T>
class RegisterComponent {
 public:
  explicit RegisterComponent(std::string name, std::string key = "", std::string mainField = "") {
    ComponentRegistry::Add({&ComponentType::Of<T>(), std::move(name), std::move(key), std::move(mainField)});
  }
  template <class B, class... Args>
  RegisterComponent& Offers(std::string name, void (B::*function)(Args...)) {
    ComponentRegistry::Add(ComponentRegistry::Offer{std::move(name), &ComponentType::Is<T>,
                                                    static_cast<void (Object::*)(Args...)>(function)});
    return *this;
  }
};
