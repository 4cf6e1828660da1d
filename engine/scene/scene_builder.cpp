/*
 * Builds scene objects from JSON templates in two passes. PlanObject and PlanTemplate make the
 * nodes, apply the records to them and reserve a handle for each component; Finish then makes the
 * components in that order and refreshes the root. Since the handles come first, a field can refer
 * to a component that is still unmade. While a constructor runs, `current` leads to its values,
 * which Scene initialisers read through SceneField::Take. Names are looked up in scopes that are
 * chained outwards, from a template to the one that uses it.
 */
#include "engine/scene/scene_builder.h"

#include <charconv>

#include "engine/scene/layer.h"
#include "engine/scene/loop.h"
#include "engine/system/files.h"
#include "engine/system/log.h"

namespace {
/// The component that is being constructed, and which of its values have been read.
struct Construction {
  Node* node;
  const SceneBuilder* builder = nullptr;
  // Null while records are applied and for components that code adds; error lines then name just
  // the file and the field.
  const ComponentRegistry::Entry* entry = nullptr;
  // Null when there is no scene data: Take then gives nothing and the fields fall back to their
  // defaults.
  const Json* values = nullptr;
  const SceneScope* scope = nullptr;
  // Views of the keys inside `values`, which must outlive this list.
  std::vector<std::string_view> read = {};
};
Construction* current = nullptr;

// Sets `current` for the length of a block and puts the former one back, also when a constructor
// throws. This lets a constructor build objects or add components itself.
class Constructing {
 public:
  explicit Constructing(Construction* next) : before(std::exchange(current, next)) {}
  ~Constructing() { current = before; }

 private:
  Construction* before;
};

std::unordered_map<std::string, std::shared_ptr<const Json>>& Texts() {
  static std::unordered_map<std::string, std::shared_ptr<const Json>> texts;
  return texts;
}
}  // namespace

// -- Texts

std::shared_ptr<const Json> LoadJson(std::string_view path) {
  const std::string name(path);
  // Failures are not kept: a missing or broken text is read, and logged, again at the next
  // request.
  if (const auto known = Texts().find(name); known != Texts().end()) return known->second;
  const auto file = Files::Resource(path, ".json");
  const std::optional<std::string> text = Files::Read(file);
  if (!text) {
    LogError(name, ".json: no such file");
    return nullptr;
  }
  try {
    std::vector<std::string> twice;
    auto parsed = std::make_shared<const Json>(ParseJson(*text, &twice));
    // A repeated key costs an error line, but the text is still used.
    for (const std::string& key : twice) LogError(name, ".json: \"", key, "\" stands twice in a record");
    if (!parsed->is_object()) throw std::runtime_error("should be written {…}");
    return Texts()[name] = std::move(parsed);
  } catch (const std::exception& error) {
    LogError(name, ".json: ", error.what());
    return nullptr;
  }
}

void DropUnusedJson() {
  // A count of 1 means that the cache alone holds the text. Scopes share ownership of theirs, so a
  // text whose objects may still be copied stays.
  std::erase_if(Texts(), [](const auto& text) { return text.second.use_count() == 1; });
}

bool ReadResource(std::string_view path, const std::function<void(const SceneItem&)>& read) {
  // The items handed to `read` refer to this scope and its text, so they must not be kept beyond
  // the call.
  SceneScope scope;
  scope.file = path;
  scope.text = LoadJson(path);
  if (!scope.text) return false;
  const Constructing outside(nullptr);  // its faults are not those of the object that asks for it
  read({*scope.text, scope, ""});
  return true;
}

// -- Values

namespace {
// The start of an error line, such as `ui/menu.json: "Door" Mover.speed` while a component is made
// from a scene, or `ui/menu.json: speed` otherwise.
std::string Place(const SceneScope& scope, const char* field) {
  std::string place = scope.file + ".json";
  if (current && current->entry)
    place += Join(": \"", current->node->Name(), "\" ", current->entry->name, ".", field);
  else if (*field)
    place += Join(": ", field);
  return place;
}

/// The end of an error line: a wrong value may be one that a template further out has set.
std::string Users(const SceneScope& scope) {
  // For a text used by a.json, which b.json uses in turn, this gives "; used by a.json in b.json".
  std::string users;
  for (const SceneScope* at = scope.outer.get(); at; at = at->outer.get())
    users += Join(users.empty() ? "; used by " : " in ", at->file, ".json");
  return users;
}

// Items hold references, so the values they fall back on have to be static.
const Json missing, emptyRecord = Json::object();
}  // namespace

void SceneItem::Error(const std::string& what) const {
  LogError(Place(scope, field), ": ", what, Users(scope));
}

bool SceneItem::IsNumber() const { return value.is_number(); }
bool SceneItem::IsText() const { return value.is_string(); }
bool SceneItem::IsList() const { return value.is_array(); }

double SceneItem::Number() const {
  constexpr double largest = 1e7;  // sums and products of such stay numbers
  if (value.is_number() && std::abs(value.get<double>()) <= largest) return value.get<double>();
  Error((value.is_number() ? "is too large: " : "should be a number, not ") + value.dump());
  return 0;
}

double SceneItem::Within(double least, double most) const {
  // What is no number has already become 0 here. If 0 lies outside the range, a second error line
  // follows and the result is `least`: a text read with Within(1, 5) gives 1.
  const double number = Number();
  if (number >= least && number <= most) return number;
  Error(Join("should be from ", least, " to ", most, ", not ", value.dump()));
  return least;
}

bool SceneItem::Truth() const {
  if (value.is_boolean()) return value.get<bool>();
  Error("should be true or false, not " + value.dump());
  return false;
}

std::string SceneItem::Text() const {
  if (value.is_string()) return value.get<std::string>();
  Error("should be a text, not " + value.dump());
  return "";
}

int SceneItem::Count() const {
  if (value.is_array()) return static_cast<int>(value.size());
  Error("should be a list, not " + value.dump());
  return 0;
}

const Json& SceneItem::Record() const {
  if (value.is_object()) return value;
  Error("should be written {…}, not " + value.dump());
  return emptyRecord;
}

SceneItem SceneItem::operator[](int index) const {
  if (value.is_array() && index < Count()) return With(value[index]);
  Error(Join("should be a list of at least ", index + 1, ", not ", value.dump()));
  return With(missing);
}

bool SceneItem::Has(const char* key) const { return value.is_object() && value.contains(key); }

SceneItem SceneItem::operator[](const char* key) const {
  if (!Has(key)) Error(Join("lacks \"", key, "\""));
  return {Has(key) ? value.at(key) : missing, scope, field};
}

Node* SceneItem::Object(std::string_view path) const {
  const Ref<Node> found = scope.Find(path);
  if (!found) Error(Join("there is no object \"", path, "\""));
  return found.Get();
}

void FromScene(const SceneItem& item, bool& out) { out = item.Truth(); }
void FromScene(const SceneItem& item, std::string& out) { out = item.Text(); }
void FromScene(const SceneItem& item, Ref<Node>& out) {
  const Node* object = item.Object(item.Text());
  out = Ref<Node>(object ? object->GetHandle() : Handle{}, item.Field());
}

void FromScene(const SceneItem& item, Vec2& out) {
  // Tested before Count, which would log an error for a single number.
  if (item.IsNumber()) {
    out.x = out.y = item;
  } else if (item.Count() == 2) {
    out = {item[0], item[1]};
  } else {
    item.Error("should be [x, y]");
  }
}

void FromScene(const SceneItem& item, Vec3& out) {
  const int count = item.Count();
  // On a wrong count `out` keeps the value it came with; the conversion in SceneItem starts from
  // T{}.
  if (count != 2 && count != 3) return item.Error("should be [x, y] or [x, y, z]");
  out = {item[0], item[1], count == 3 ? item[2] : 0.0f};
}

void FromScene(const SceneItem& item, Rect& out) {
  if (item.Count() != 4) return item.Error("should be four numbers");
  out = {item[0], item[1], item[2], item[3]};
}

void FromScene(const SceneItem& item, Color& out) {
  // A list of another length falls through to Text, which logs it and gives no colour.
  if (item.IsList() && item.Count() == 4) {
    out = {item[0], item[1], item[2], item[3]};
    return;
  }
  const std::optional<Color> color = ColorFromHex(item.Text());
  if (!color) return item.Error("should be \"#rrggbb\" or \"#rrggbbaa\"");
  out = *color;
}

std::optional<Color> ColorFromHex(std::string_view text) {
  if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
  uint32_t number = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), number, 16);
  // from_chars stops at the first character that is no hex digit, so the end must be tested too:
  // "#12345g" is refused.
  if (error != std::errc() || end != text.data() + text.size()) return {};
  // Without alpha the colour is opaque: "#ff8000" becomes 0xff8000ff, which gives 1, about 0.5, 0
  // and 1.
  if (text.size() == 7) number = number << 8 | 0xff;
  const auto part = [&](int shift) { return static_cast<float>(number >> shift & 0xff) / 255; };
  return Color{part(24), part(16), part(8), part(0)};
}

std::optional<SceneItem> SceneField::Take(const char* key, bool isRequired) {
  if (!current || !current->values) return {};
  if (const auto found = current->values->find(key); found != current->values->end()) {
    // Make compares this list with the keys in the data and reports those that nobody asked for.
    current->read.push_back(found.key());
    return SceneItem{*found, *current->scope, key};
  }
  // The field still gets T{} and construction goes on; a missing value costs an error line, not
  // the component.
  if (isRequired) LogError(Place(*current->scope, key), ": missing", Users(*current->scope));
  return {};
}

std::optional<Vec2> OptionalPoint(const char* key) {
  if (const std::optional<SceneItem> item = SceneField::Take(key, false)) return static_cast<Vec2>(*item);
  return {};
}

// -- Names

Ref<Node> SceneScope::Find(std::string_view path) const {
  const size_t slash = path.find('/');
  if (const auto found = ids.find(std::string(path.substr(0, slash))); found != ids.end()) {
    if (slash == std::string_view::npos) return found->second.object;
    // The link inwards is weak because each inner scope already owns its outer one; two owning
    // links would keep both alive for good.
    if (const auto inner = found->second.inner.lock()) {
      if (const Ref<Node> object = inner->Find(path.substr(slash + 1))) return object;
    }
  }
  return outer ? outer->Find(path) : Ref<Node>{};
}

// -- Building

Ref<Node> Build(std::string_view templatePath, Ref<Node> parent) {
  return SceneBuilder::Build(templatePath, *parent);
}

namespace {
/// Empty when the object does not say it; Apply tells of one that is no text.
std::string TextOf(const Json& data, const char* key) {
  const auto found = data.find(key);
  return found != data.end() && found->is_string() ? found->get<std::string>() : "";
}
}  // namespace

SceneBuilder::Scope SceneBuilder::NewScope(std::string_view path, const Scope& outer) {
  auto text = LoadJson(path);
  if (!text) return nullptr;
  // A template that contains itself, directly or through others, would be planned without end.
  // Walking the users outwards finds the loop before any object is made for it.
  for (const SceneScope* at = outer.get(); at; at = at->outer.get()) {
    if (at->file != path) continue;
    LogError(path, ".json uses itself");
    return nullptr;
  }
  return std::make_shared<SceneScope>(std::string(path), std::move(text), outer);
}

Ref<Node> SceneBuilder::Build(std::string_view templatePath, Node& parent) {
  const Scope scope = NewScope(templatePath, nullptr);
  if (!scope) return {};
  SceneBuilder builder;
  Node& root = builder.PlanObject(*scope->text, parent, scope);
  // This counts when neither "name" nor "id" gave one: "ui/Door" is then called "Door".
  if (root.name.empty()) root.name = templatePath.substr(templatePath.rfind('/') + 1);
  return builder.Finish(root);
}

Ref<Node> SceneBuilder::Copy(Node& original) {
  // An object made by code has no scene data to repeat, so the result is none.
  if (!original.source || !original.parent) return {};
  // Names inside the copy mean the copy's own objects, all others what they meant before.
  const auto scope = std::make_shared<SceneScope>(original.scope->file, original.scope->text, original.scope);
  // Must come before PlanObject, which applies these changes while it plans.
  scope->changes = original.scope->changes;
  SceneBuilder builder;
  Node& root = builder.PlanObject(*original.source, *original.parent, scope);
  // The present state replaces what the scene data said. Whatever is not listed here, such as size
  // and pivot, starts again from the data.
  root.name = original.name;
  root.position = original.position, root.z = original.z;
  root.rotation = original.rotation, root.scale = original.scale;
  root.isActive = original.isActive;
  return builder.Finish(root);
}

Ref<Node> SceneBuilder::Finish(Node& root) {
  for (const Planned& plan : planned) Make(plan);
  // Taken before Refresh, which can start components: should one of them destroy the object, the
  // caller gets a reference that reads as none.
  const Ref<Node> made = root;
  root.Refresh();
  return made;
}

Node& SceneBuilder::PlanObject(const Json& data, Node& parent, const Scope& scope) {
  if (data.contains("use")) return PlanTemplate(data, parent, scope);
  parent.children.emplace_back(new Node("", &parent));
  Node& node = *parent.children.back();
  // Inherited first, so that a "layer" in the data can still replace it.
  node.layer = parent.layer;
  node.scope = scope;
  // Just the address is kept, so the record must stay in place for as long as the object may be
  // copied.
  node.source = &data;
  Apply(data, node, scope);
  const std::string id = TextOf(data, "id");
  if (!id.empty()) scope->ids[id] = {node, {}};
  // Changes from the using template come after the object's own data and so win over it.
  if (scope->changes.contains(id)) Apply(scope->changes[id], node, scope);
  return node;
}

Node& SceneBuilder::PlanTemplate(const Json& use, Node& parent, const Scope& scope) {
  const std::string id = TextOf(use, "id");
  const Scope inner = NewScope(SceneItem(use["use"], *scope, "use").Text(), scope);
  if (!inner) {
    LogError(scope->file, ".json: cannot use ", use["use"].dump());
    // An empty object takes the place of the failed template, so callers still get a node and the
    // siblings are built.
    return PlanObject(emptyRecord, parent, scope);
  }
  // The keys of "set" are ids inside the template, or paths to ids in templates nested further
  // down.
  if (use.contains("set")) inner->changes = SceneItem(use["set"], *scope, "set").Record();
  for (const auto& [path, change] : scope->changes.items())
    if (!id.empty() && path.starts_with(id + "/"))
      inner->changes[path.substr(id.size() + 1)].merge_patch(change);
  // A template that is another one with changes has that one's ids, too.
  const bool isVariant = &use == scope->text.get();
  if (isVariant && !scope->changes.empty()) inner->changes.merge_patch(scope->changes);
  Node& node = PlanObject(*inner->text, parent, inner);
  // The id replaces the name that the template gave its root; a "name" beside "use" replaces it
  // again in Apply.
  if (!id.empty()) node.name = id;
  // insert leaves ids that this scope already has as they are.
  if (isVariant) scope->ids.insert(inner->ids.begin(), inner->ids.end());
  if (node.name.empty()) node.name = inner->file.substr(inner->file.rfind('/') + 1);
  // What the using template says of the object itself may name objects of either template.
  Apply(use, node, inner);
  if (!id.empty()) {
    scope->ids[id] = {node, inner};
    if (scope->changes.contains(id)) Apply(scope->changes[id], node, inner);
  }
  // PlanObject had set these to the template's own root record. A copy has to start from the use
  // instead, or it would lose "set" and the other keys written there.
  node.source = &use;
  node.scope = scope;
  return node;
}

namespace {
/// Reads the place of an object. The order is fixed, since each value counts on those before it.
void Place(Node& node, const Json& data, const SceneScope& scope) {
  const auto read = [&](const char* key, auto set) {
    if (const auto found = data.find(key); found != data.end()) set(SceneItem{*found, scope, key});
  };
  read("size", [&](const SceneItem& item) { node.SetSize(item); });
  read("pivot", [&](const SceneItem& item) { node.SetPivot(item); });
  read("anchor", [&](const SceneItem& item) {
    // Four numbers are the lower left and the upper right fraction: [0, 0, 1, 1] spans the whole
    // parent. Two numbers are one point for both.
    if (item.Count() == 4) {
      node.SetAnchors({item[0], item[1]}, {item[2], item[3]});
    } else {
      node.SetAnchors(item, item);
    }
  });
  read("at", [&](const SceneItem& item) {
    const Vec3 at = item;
    // This sets x and y to 0, so it must come before SetAnchoredPosition, which fills them in and
    // takes no depth.
    node.SetLocalPosition({0, 0, at.z});
    node.SetAnchoredPosition(at);
  });
  read("offsets", [&](const SceneItem& item) {
    // The Rect merely carries four numbers: its width and height hold the offsets of the upper
    // right corner, not a size.
    const Rect corners = item;
    node.SetOffsets({corners.x, corners.y}, {corners.width, corners.height});
  });
  read("turn", [&](const SceneItem& item) { node.SetLocalRotation(item); });
  read("scale", [&](const SceneItem& item) { node.SetScale(static_cast<Vec2>(item)); });
}
// Apply passes over these keys. One that Place reads but this list lacks would be taken for a
// component and reported as unknown.
constexpr std::string_view placeKeys[] = {"size", "pivot", "anchor", "at", "offsets", "turn", "scale"};
}  // namespace

// Runs several times on one node, for its template, its use and the changes to it. Each run
// overrides just the keys it contains, and children are added to those already there.
void SceneBuilder::Apply(const Json& data, Node& node, const Scope& scope) {
  Construction here{&node};
  const Constructing constructing(&here);
  ::Place(node, data, *scope);
  for (const auto& [key, value] : SceneItem(data, *scope, "an object").Record().items()) {
    const SceneItem item{value, *scope, key.c_str()};
    // "name" wins over "id" whichever comes first in the record.
    if (key == "name" || (key == "id" && node.name.empty())) {
      node.name = item.Text();
    } else if (key == "tag") {
      node.tag = item.Text();
    } else if (key == "layer") {
      node.SetLayer(Layer::Of(item));
    } else if (key == "active") {
      // Set directly, without SetActive: the components are not made yet, and Finish ends with the
      // Refresh that switches them.
      node.isActive = item;
    } else if (key == "children") {
      // The children that a using template adds belong to it.
      const bool isAdded = data.contains("use") && scope->outer;
      // The data of a use is applied with the inner scope, but ids of children written there must
      // be found from the using template, hence the scope one step out.
      const Scope& owner = isAdded ? std::const_pointer_cast<SceneScope>(scope->outer) : scope;
      for (int i = 0, count = item.Count(); i < count; ++i) PlanObject(value[i], node, owner);
    } else if (key != "id" && key != "use" && key != "set" && key != "note" &&
               std::ranges::find(placeKeys, key) == std::end(placeKeys)) {
      PlanComponent(node, key, value, scope);
    }
  }
}

// Plans a component or changes one already planned on the node. A list of records adds one
// component for each; a record or null gives the values; anything else, a list of numbers
// included, is the value of the kind's main field.
void SceneBuilder::PlanComponent(Node& node, const std::string& key, const Json& value, const Scope& scope) {
  const ComponentRegistry::Entry* entry = ComponentRegistry::Find(key);
  if (!entry) {
    LogError(scope->file, ".json: \"", node.name, "\" has an unknown key \"", key, "\"", Users(*scope));
    return;
  }
  if (value.is_array() && !value.empty() && value[0].is_object()) {
    for (const Json& each : value) {
      node.parts.push_back({entry->type, Object::Reserve(), nullptr});
      planned.push_back({&node, node.parts.back().handle, entry, each, scope});
    }
    return;
  }
  Json values = value.is_object() || value.is_null() ? value : Json{{entry->mainField, value}};
  const bool replaces = values.contains("insteadOf");
  const ComponentRegistry::Entry* before = entry;
  if (replaces) {
    before = ComponentRegistry::Find(SceneItem{values["insteadOf"], *scope, "insteadOf"}.Text());
    // Removed because no component reads it, and Make would report it.
    values.erase("insteadOf");
  }
  // A kind that is already planned here is changed, not added twice. With several of that kind the
  // first one is meant.
  const auto known = std::ranges::find_if(
      planned, [&](const Planned& plan) { return plan.node == &node && plan.entry == before; });
  if (known != planned.end()) {
    known->entry = entry;
    // The handle stays, so references already given out lead to the replacement; the type must
    // follow, as it tells the kind until the component is made.
    std::ranges::find(node.parts, known->handle, &Node::Part::handle)->type = entry->type;
    // Merging {"speed": 2} over {"speed": 1, "loop": true} keeps "loop". A bare null must be left
    // out, since merging it would wipe all values.
    if (!values.is_null()) known->values.merge_patch(values);
    return;
  }
  if (replaces) LogError(scope->file, ".json: \"", node.name, "\" has nothing for \"", key, "\" to replace");
  node.parts.push_back({entry->type, Object::Reserve(), nullptr});
  planned.push_back({&node, node.parts.back().handle, entry, std::move(values), scope});
}

void SceneBuilder::Make(const Planned& plan) {
  Construction construction{plan.node, this, plan.entry, &plan.values, plan.scope.get()};
  const Constructing constructing(&construction);
  // The reserved handle goes to the next Object constructed, so nothing may be constructed between
  // this line and make().
  Object::Use(plan.handle);
  std::unique_ptr<Component> made;
  try {
    made = plan.entry->type->make();
  } catch (const std::exception& error) {
    LogError(::Place(*plan.scope, "*"), ": ", error.what(), Users(*plan.scope));
  }
  auto& parts = plan.node->parts;
  // Looked up after construction, because a constructor that adds components to the same object
  // can move the elements of `parts`.
  const auto part = std::ranges::find(parts, plan.handle, &Node::Part::handle);
  if (!made) {
    parts.erase(part);  // the object does without it, and references to it read as none
    return;
  }
  made->type = plan.entry->type;
  // "enabled" is handled here for components of every kind. Any other key that the constructor did
  // not take, such as a misspelt one, gets an error line.
  for (const auto& [key, value] : plan.values.items()) {
    if (key == "enabled") {
      made->isEnabled = SceneItem(value, *plan.scope, "enabled");
    } else if (std::ranges::count(construction.read, key) == 0) {
      LogError(::Place(*plan.scope, key.c_str()), ": nobody reads this key", Users(*plan.scope));
    }
  }
  part->component = std::move(made);
}

// Makes a component for code: without values each Scene initialiser takes its default. If the
// constructor throws, the exception goes to the caller and the node gets no new part.
Component& SceneBuilder::Construct(Node& node, const ComponentType& type) {
  Construction construction{&node};
  const Constructing constructing(&construction);
  std::unique_ptr<Component> made = type.make();
  const Handle handle = made->GetHandle();
  made->type = &type;
  return *node.parts.emplace_back(&type, handle, std::move(made)).component;
}

Node& SceneBuilder::NodeUnderConstruction() {
  // Inside ReadResource `current` is null as well, so a call from its `read` function throws too.
  if (!current) throw std::logic_error("components are made by Node::Add and by scenes only");
  return *current->node;
}

Ref<Node> Node::Copy() { return SceneBuilder::Copy(*this); }
