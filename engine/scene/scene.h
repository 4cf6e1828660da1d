#pragma once

#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scene/node.h"

/// Makes the object of the template at a resource path, the last child of `parent`. When there is no such
/// template the result is none, with an error line. See engine/README.md for what a template can say.
Ref<Node> Build(std::string_view templatePath, Ref<Node> parent);

/// The JSON record at a resource path, read once and kept; null, with an error line, when missing or broken.
std::shared_ptr<const Json> LoadJson(std::string_view path);
/// Forgets the texts that nothing uses any more.
void DropUnusedJson();

/// One value in a scene's data, with what is needed to look up the objects it names. Reading a value of the
/// wrong kind gives the type's default and an error line that names file, object and key.
class SceneItem {
 public:
  SceneItem(const Json& value, const SceneScope& scope, const char* field)
      : value(value), scope(scope), field(field) {}

  template <class T>
  operator T() const {
    T result{};
    FromScene(*this, result);
    return result;
  }

  bool IsNumber() const;
  bool IsText() const;
  bool IsList() const;
  double Number() const;
  /// A number that must lie in a range; the least when it does not.
  double Within(double least, double most) const;
  bool Truth() const;
  std::string Text() const;
  int Count() const;
  SceneItem operator[](int index) const;
  /// A field of a record; none of it reads as an error unless Has says that it is there.
  SceneItem operator[](const char* key) const;
  bool Has(const char* key) const;
  /// The record that it is; an empty one, with an error, when it is none.
  const Json& Record() const;
  const Json& Raw() const { return value; }
  /// Another value at the same place.
  SceneItem With(const Json& other) const { return {other, scope, field}; }

  /// Logs what is wrong with this value, with its file, object and key.
  void Error(const std::string& what) const;
  /// The object that an id names, or a path of ids through nested templates; null with an error.
  Node* Object(std::string_view path) const;
  /// The key of the component's field, for the error lines of references.
  const char* Field() const { return field; }

 private:
  const Json& value;
  const SceneScope& scope;
  const char* field;
};

/// Hands the text at a resource path to `read`, so that what is wrong with its values is told with its name.
/// False, with an error line, when it is missing or broken.
bool ReadResource(std::string_view path, const std::function<void(const SceneItem&)>& read);

// How a value becomes a field. Add an overload beside a type of your own to let scenes give it.
void FromScene(const SceneItem& item, bool& out);
void FromScene(const SceneItem& item, std::string& out);
void FromScene(const SceneItem& item, Vec2& out);   // [x, y] or one number for both
void FromScene(const SceneItem& item, Vec3& out);   // [x, y] or [x, y, z]
void FromScene(const SceneItem& item, Rect& out);   // [x, y, width, height]
void FromScene(const SceneItem& item, Color& out);  // "#rrggbb", "#rrggbbaa", or [r, g, b, a]
void FromScene(const SceneItem& item, Ref<Node>& out);
/// The colour of "#rrggbb" or "#rrggbbaa"; none for any other text.
std::optional<Color> ColorFromHex(std::string_view text);

template <class T>
requires std::is_arithmetic_v<T>
void FromScene(const SceneItem& item, T& out) { out = static_cast<T>(item.Number()); }

/// The values of an enumeration by name, for scenes: overload it beside the type.
template <class E>
concept HasNames = requires(E e, std::string_view name) {
  { EnumFromName(name, e) } -> std::same_as<bool>;
};
template <class E>
requires std::is_enum_v<E>
void FromScene(const SceneItem& item, E& out) {
  if constexpr (HasNames<E>) {
    if (item.IsText()) {
      if (!EnumFromName(item.Text(), out)) item.Error("unknown name \"" + item.Text() + "\"");
      return;
    }
  }
  out = static_cast<E>(static_cast<int>(item.Number()));
}

/// A single value stands for a list of one.
template <class T>
void FromScene(const SceneItem& item, std::vector<T>& out) {
  if (!item.IsList()) return out.push_back(item);
  for (int i = 0; i < item.Count(); ++i) out.push_back(item[i]);
}

/// The component of that kind on the named object. It may still be unmade: then its handle stands for it.
template <std::derived_from<Component> T>
void FromScene(const SceneItem& item, Ref<T>& out) {
  const std::string path = item.Text();
  const Node* object = item.Object(path);
  if (!object) return;
  const Handle found = object->PartOfKind(&ComponentType::Is<T>);
  if (found == Handle{}) return item.Error("\"" + path + "\" has no " + TypeName(typeid(T)));
  out = Ref<T>(found, item.Field());
}

/// "object.Function": a function that a component of the named object offers.
template <class... Args>
void FromScene(const SceneItem& item, Callback<Args...>& out) {
  const std::string text = item.Text();
  const size_t dot = text.rfind('.');
  if (dot == std::string::npos) return item.Error("\"" + text + "\" should read \"object.Function\"");
  const Node* object = item.Object(text.substr(0, dot));
  if (!object) return;
  for (const ComponentRegistry::Offer& offer : ComponentRegistry::Offers()) {
    const auto* member = std::any_cast<void (Object::*)(Args...)>(&offer.member);
    if (!member || offer.name != text.substr(dot + 1)) continue;
    if (const Handle found = object->PartOfKind(offer.isFrom); found != Handle{}) {
      out = Callback<Args...>(Ref<Object>(found, item.Field()), *member);
      return;
    }
  }
  item.Error("\"" + text + "\": nothing there offers such a function");
}

/// The value that the scene gives a field of the component under construction. See Scene.
class SceneField {
 public:
  explicit SceneField(const char* key) : key(key) {}

  template <class T>
  operator T() const {
    const std::optional<SceneItem> item = Take(key, true);
    return item ? static_cast<T>(*item) : T{};
  }
  static std::optional<SceneItem> Take(const char* key, bool isRequired);

 private:
  const char* key;
};

template <class Default>
class SceneFieldOr {
 public:
  SceneFieldOr(const char* key, Default fallback) : key(key), fallback(std::move(fallback)) {}

  template <class T>
  operator T() const {
    const std::optional<SceneItem> item = SceneField::Take(key, false);
    return item ? static_cast<T>(*item) : T(fallback);
  }

 private:
  const char* key;
  Default fallback;
};

/// Gives a field its value from the scene, in its initialiser:
///
///   Ref<Skeleton> flower = Scene("flowerSpine");   // the scene must say it
///   float speed = Scene("speed", 5.0f);
///   Ref<Node> spare = Scene("spare", none);        // may be absent
///
/// A component that code adds has no scene data and takes the defaults.
inline SceneField Scene(const char* key) { return SceneField(key); }
template <class Default>
SceneFieldOr<Default> Scene(const char* key, Default fallback) {
  return {key, std::move(fallback)};
}
/// The same for a point whose absence means something.
std::optional<Vec2> OptionalPoint(const char* key);
