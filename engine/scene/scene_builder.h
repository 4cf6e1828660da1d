#pragma once

#include <nlohmann/json.hpp>
#include <unordered_map>

#include "engine/scene/scene.h"

/// The ids of one template. A name is looked up here first, then in the template that uses this one.
struct SceneScope {
  std::string file;
  std::shared_ptr<const Json> text;  // keeps the scene data alive
  std::shared_ptr<const SceneScope> outer;
  struct Entry {
    Ref<Node> object;
    std::weak_ptr<const SceneScope> inner;  // of an object that comes from a nested template
  };
  std::unordered_map<std::string, Entry> ids;
  Json changes;  // what the using template sets of the objects here, by id

  Ref<Node> Find(std::string_view path) const;
};

/// Makes objects from scene data: first all objects with the handles of their components, then the
/// components, so that any field can refer to anything in the scene; last it shows the whole.
class SceneBuilder {
 public:
  static Ref<Node> Build(std::string_view templatePath, Node& parent);
  static Ref<Node> Copy(Node& original);

  /// A component that code adds.
  static Component& Construct(Node& node, const ComponentType& type);
  static Node& NodeUnderConstruction();

 private:
  using Scope = std::shared_ptr<SceneScope>;
  /// A component that waits for all objects to stand.
  struct Planned {
    Node* node;
    Handle handle;
    const ComponentRegistry::Entry* entry;
    Json values;
    Scope scope;
  };

  static Scope NewScope(std::string_view path, const Scope& outer);
  Node& PlanObject(const Json& data, Node& parent, const Scope& scope);
  Node& PlanTemplate(const Json& use, Node& parent, const Scope& scope);
  void Apply(const Json& data, Node& node, const Scope& scope);
  void PlanComponent(Node& node, const std::string& key, const Json& value, const Scope& scope);
  void Make(const Planned& plan);
  Ref<Node> Finish(Node& root);

  std::vector<Planned> planned;
};
