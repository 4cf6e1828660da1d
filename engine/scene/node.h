#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math.h"
#include "engine/scene/component.h"
#include "engine/scene/component_type.h"
#include "engine/scene/layer.h"
#include "engine/system/json.h"

struct SceneScope;

/// Whether an object keeps its place in the world or its local values when it gets another parent.
enum class Keep { World, Local };

/// A scene object: a name, a place, children in drawing order, and components.
///
/// Places are in canvas units below the canvas, y up, counted from the parent's pivot; Position() and the
/// other world values are in world units, of which a window shows 96 from top to bottom.
class Node final : public Object {
 public:
  /// An empty object, the last child of `parent` and shown. (Build in scene.h makes one from a template.)
  static Ref<Node> Create(std::string name, Ref<Node> parent);
  ~Node() override;

  const std::string& Name() const { return name; }
  void SetName(std::string newName) { name = std::move(newName); }
  int GetLayer() const { return layer; }
  void SetLayer(int newLayer);
  std::string tag;

  // -- Family
  Ref<Node> Parent() const { return parent; }
  int ChildCount() const { return static_cast<int>(children.size()); }
  /// None when there is no such child.
  Ref<Node> Child(int index) const;
  /// Children as they are now: safe to walk while they change.
  std::vector<Ref<Node>> Children() const;
  /// The first below this one with that exact name, depth first, a child before its own children; hidden ones
  /// included, this one not tested.
  Ref<Node> Find(std::string_view name) const;
  /// Down a path of child names: "Move/peopleTriggerEvent".
  Ref<Node> FindPath(std::string_view path) const;
  bool IsBelow(const Node& other) const;
  void SetParent(Ref<Node> newParent, Keep keep = Keep::World);
  /// The place among its siblings, 0 behind all others.
  int Index() const;
  void SetIndex(int index);
  void ToFront();
  /// A twin beside this one, made from the same scene data, at the same place, shown or hidden alike.
  Ref<Node> Copy();

  // -- Life
  /// Its own switch.
  bool IsActive() const { return isActive; }
  /// Shown, with all its ancestors.
  bool IsShown() const { return isShown; }
  void SetActive(bool active);
  /// At the end of the frame, or after some seconds. Until then it works as before.
  void Destroy(float afterSeconds = 0);
  /// References to it and its components read as none from now on, and nothing of it is called any more.
  void DestroyNow();
  bool IsDying() const { return isDying; }
  void DestroyChildren();

  // -- Components
  /// The first of a kind on this object, or none.
  template <class T>
  Ref<T> Get() const {
    for (const Part& part : parts)
      if (T* found = dynamic_cast<T*>(part.component.get())) return found;
    return {};
  }
  template <class T>
  std::vector<Ref<T>> GetAll() const {
    std::vector<Ref<T>> all;
    for (const Part& part : parts)
      if (T* found = dynamic_cast<T*>(part.component.get())) all.emplace_back(found);
    return all;
  }
  /// The first on this object or below it, in the order of Find.
  template <class T>
  Ref<T> GetBelow(bool withHidden = true) const {
    if (!withHidden && !isShown) return {};
    if (Ref<T> found = Get<T>()) return found;
    for (const auto& child : children)
      if (Ref<T> found = child->GetBelow<T>(withHidden)) return found;
    return {};
  }
  /// All on this object and below it, in the order of Find.
  template <class T>
  std::vector<Ref<T>> GetAllBelow(bool withHidden = true) const {
    std::vector<Ref<T>> all;
    CollectBelow(all, withHidden);
    return all;
  }
  /// The nearest on this object or one of its ancestors.
  template <class T>
  Ref<T> GetAbove() const {
    for (const Node* at = this; at; at = at->parent)
      if (Ref<T> found = at->Get<T>()) return found;
    return {};
  }
  /// The handle of the first component of a kind, also of one that a scene is still about to make.
  Handle PartOfKind(bool (ComponentType::*isOfKind)() const) const;
  /// Adds a component; its fields take their defaults.
  template <class T>
  Ref<T> Add();

  // -- Place
  Vec3 LocalPosition() const { return {position, z}; }
  void SetLocalPosition(Vec3 to);
  Vec3 Position() const { return {WorldMatrix() * Vec2{}, z}; }
  void SetPosition(Vec3 to);
  /// Degrees against the clock, from 0 up to 360.
  float LocalRotation() const;
  void SetLocalRotation(float degrees);
  float Rotation() const;
  void SetRotation(float degrees);
  void Rotate(float degrees) { SetLocalRotation(rotation + degrees); }
  /// A negative x mirrors.
  Vec2 Scale() const { return scale; }
  void SetScale(Vec2 to);
  void SetScale(float to) { SetScale({to, to}); }

  Vec2 Size() const { return size; }
  /// Children that are anchored to its edges go with them.
  void SetSize(Vec2 to);
  /// Where in its own rectangle the object's place lies: 0, 0 is the lower left corner, 1, 1 the upper right.
  Vec2 Pivot() const { return pivot; }
  void SetPivot(Vec2 to);
  /// A pivot that counts while nobody has set one, such as the point by which a picture stands.
  void SuggestPivot(Vec2 to);
  /// The part of the parent's rectangle that it hangs on, in the same fractions. As long as nobody sets one
  /// it hangs on the parent's pivot.
  Vec2 AnchorMin() const { return anchorMin; }
  Vec2 AnchorMax() const { return anchorMax; }
  void SetAnchors(Vec2 min, Vec2 max);
  /// The place counted from the anchor instead of the parent's pivot.
  Vec2 AnchoredPosition() const;
  void SetAnchoredPosition(Vec2 to);
  /// Distances of the lower left and upper right corner from their anchors.
  Vec2 OffsetMin() const;
  Vec2 OffsetMax() const;
  void SetOffsets(Vec2 min, Vec2 max);
  /// The own rectangle, in local units around the pivot.
  Rect LocalRect() const;
  /// World corners: lower left, upper left, upper right, lower right, as the object itself sees them.
  std::array<Vec2, 4> Corners() const;
  /// From local to world units.
  const Matrix& WorldMatrix() const;
  Vec2 ToWorld(Vec2 local) const { return WorldMatrix() * local; }
  Vec2 ToLocal(Vec2 world) const { return WorldMatrix().Inverse() * world; }

  /// Counts up whenever its place in the world may have changed; bodies follow it by this.
  unsigned Moves() const { return moves; }

 private:
  friend class Canvas;
  friend class Component;
  friend class Loop;
  friend class SceneBuilder;
  /// A component, or the handle of one that a scene is about to make.
  struct Part {
    const ComponentType* type;
    Handle handle;
    std::unique_ptr<Component> component;
  };

  Node(std::string name, Node* parent);
  Component& Construct(const ComponentType& type);
  void Create(Component& component);
  /// Starts or stops a component after a change of its own switch or its object's.
  void Switch(Component& component);
  void Remove(Component& component);
  void SetMoved();
  /// Switches components on and off after a change of the active flags here or above.
  void Refresh();
  void End();
  void End(Component& component);
  Vec2 AnchorPoint(Vec2 fraction) const;

  template <class T>
  void CollectBelow(std::vector<Ref<T>>& all, bool withHidden) const {
    if (!withHidden && !isShown) return;
    for (const Ref<T>& found : GetAll<T>()) all.push_back(found);
    for (const auto& child : children) child->CollectBelow(all, withHidden);
  }

  std::string name;
  Node* parent;
  std::vector<std::unique_ptr<Node>> children;
  std::vector<Part> parts;
  int layer = Layer::Default;
  bool isActive = true, isShown = false, isDying = false, isOver = false;
  bool hasPivot = false, isAnchored = false;  // someone has set them

  Vec2 position, scale{1, 1}, size, pivot{0.5f, 0.5f}, anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};
  float z = 0, rotation = 0;
  unsigned moves = 0;
  mutable bool isWorldKnown = false;
  mutable Matrix world;

  std::shared_ptr<const SceneScope> scope;  // where the names in its scene data are looked up
  const Json* source = nullptr;             // its scene data, for copies
};

template <class T>
Ref<T> Node::Add() {
  return static_cast<T&>(Construct(ComponentType::Of<T>()));
}
