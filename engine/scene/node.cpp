/*
 * The tree of objects: parents own their children and nodes their components. A change of
 * visibility goes through Refresh, which first marks the part of the tree that changes and then
 * runs Created, Enabled or Disabled through Create and Switch. Ending hides first, then runs
 * Destroyed, then hands the memory to the loop, as a callback may still be running in it. Places
 * are kept relative to the parent; SetMoved marks world matrices as stale down the tree, and
 * WorldMatrix works them out when asked.
 */
#include "engine/scene/node.h"

#include "engine/scene/loop.h"
#include "engine/scene/scene_builder.h"

Node::Node(std::string name, Node* parent) : name(std::move(name)), parent(parent) {}

Node::~Node() = default;

Ref<Node> Node::Create(std::string name, Ref<Node> parent) {
  Node& above = *parent;
  above.children.emplace_back(new Node(std::move(name), &above));
  Node& made = *above.children.back();
  made.layer = above.layer;
  // Hidden until here; under a shown parent this shows it.
  made.Refresh();
  return made;
}

// -- Family

Ref<Node> Node::Child(int index) const {
  return index >= 0 && index < ChildCount() ? children[index].get() : nullptr;
}

// Gives a list of its own, so the caller may add or remove children while walking it.
std::vector<Ref<Node>> Node::Children() const {
  std::vector<Ref<Node>> all;
  all.reserve(children.size());
  for (const auto& child : children) all.emplace_back(child.get());
  return all;
}

Ref<Node> Node::Find(std::string_view wanted) const {
  for (const auto& child : children) {
    if (child->name == wanted) return child.get();
    // Depth first: everything below one child comes before the next child, so a deep match can win
    // over a nearer one.
    if (const Ref<Node> found = child->Find(wanted)) return found;
  }
  return {};
}

Ref<Node> Node::FindPath(std::string_view path) const {
  const size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  for (const auto& child : children) {
    if (child->name != first) continue;
    // The first child of that name decides. For "a/b" with two children "a", a "b" below the
    // second is not found.
    return slash == std::string_view::npos ? child.get() : child->FindPath(path.substr(slash + 1));
  }
  return {};
}

bool Node::IsBelow(const Node& other) const {
  for (const Node* at = parent; at; at = at->parent)
    if (at == &other) return true;
  return false;
}

void Node::SetParent(Ref<Node> newParent, Keep keep) {
  Node& above = *newParent;
  // This stops the root as well, since the new parent is the root or lies below it; the code after
  // it needs a parent.
  if (&above == this || above.IsBelow(*this)) throw std::logic_error("an object cannot be its own parent");
  // Taken before the move, as it depends on the old parent.
  const Matrix before = WorldMatrix();
  auto& siblings = parent->children;
  const auto at = std::ranges::find(siblings, this, &std::unique_ptr<Node>::get);
  std::unique_ptr<Node> self = std::move(*at);
  siblings.erase(at);
  above.children.push_back(std::move(self));
  parent = &above;
  if (keep == Keep::World) {
    // The old world place as seen from the new parent. Position, scale and rotation are read from
    // it; a skew between the axes cannot be kept in them.
    const Matrix local = above.WorldMatrix().Inverse() * before;
    position = {local.tx, local.ty};
    // A negative determinant means mirrored. With scale (-2, 1) and no rotation under a plain
    // parent, a is -2 and d is 1: x counts as flipped, y does not, and scale comes out as (-2, 1)
    // with rotation 0 again.
    const bool isMirrored = local.a * local.d - local.b * local.c < 0;
    const float width = std::hypot(local.a, local.b), height = std::hypot(local.c, local.d);
    // A mirrored object stays mirrored on the side that it was mirrored on.
    const bool isFlippedX = isMirrored ? scale.x < 0 || scale.y >= 0 : scale.x < 0;
    scale = {isFlippedX ? -width : width, isMirrored != isFlippedX ? -height : height};
    rotation =
        std::atan2(isFlippedX ? -local.b : local.b, isFlippedX ? -local.a : local.a) / degreesToRadians;
  }
  // Before Refresh, so that the callbacks it runs see the new place.
  SetMoved();
  Refresh();
}

int Node::Index() const {
  if (!parent) return 0;
  const auto& siblings = parent->children;
  return static_cast<int>(std::ranges::find(siblings, this, &std::unique_ptr<Node>::get) - siblings.begin());
}

void Node::SetIndex(int index) {
  if (!parent) return;
  auto& siblings = parent->children;
  const auto from = siblings.begin() + Index();
  const auto to = siblings.begin() + std::clamp<int>(index, 0, static_cast<int>(siblings.size()) - 1);
  if (from < to) {
    // Those in between move down by one: with A B C D, taking A to index 2 gives B C A D.
    std::rotate(from, from + 1, to + 1);
  } else {
    std::rotate(to, from, from + 1);
  }
}

void Node::ToFront() {
  if (parent) SetIndex(parent->ChildCount() - 1);
}

// -- Life

void Node::SetActive(bool active) {
  if (isActive == active) return;
  isActive = active;
  Refresh();
}

void Node::Refresh() {
  const bool shouldShow = isActive && !isOver && (!parent || parent->isShown);
  if (shouldShow == isShown) return;
  std::vector<Ref<Component>> changed;
  // Takes itself as a parameter, since a lambda cannot name itself. It runs no callbacks, so the
  // first of them already finds the whole tree marked.
  const auto mark = [&](auto& self, Node& at) -> void {
    at.isShown = at.isActive && !at.isOver && (!at.parent || at.parent->isShown);
    for (const Part& part : at.parts)
      if (part.component) changed.emplace_back(part.component.get());
    // Goes down only where the state changes; a child that is switched off itself stays hidden,
    // and so does what is below it.
    for (const auto& child : at.children)
      if (child->isShown != (child->isActive && at.isShown)) self(self, *child);
  };
  mark(mark, *this);
  // All are created before the first is enabled; each callback may hide, destroy or rebuild the others.
  if (shouldShow) {
    for (const Ref<Component>& component : changed)
      if (component && component->node.isShown) component->node.Create(*component);
  }
  // Switch looks at the state as it is by then, so a component hidden again by an earlier callback
  // is not enabled.
  for (const Ref<Component>& component : changed)
    if (component) component->node.Switch(*component);
}

void Node::Create(Component& component) {
  if (std::exchange(component.wasCreated, true)) return;
  Loop::Guard(component, "Created", [&] { component.Created(); });
}

void Node::Switch(Component& component) {
  // Not before Created: a component that has yet to get it is left for the loop in Refresh.
  const bool shouldRun = component.isEnabled && component.wasCreated && isShown;
  if (component.isRunning == shouldRun) return;
  // Set before the callback, so that a switch from inside Enabled or Disabled starts from the true
  // state.
  component.isRunning = shouldRun;
  if (shouldRun) {
    Loop::Register(component, component.type->phases);
    Loop::Guard(component, "Enabled", [&] { component.Enabled(); });
  } else {
    // Routines end with switching off, while delayed calls go on.
    component.StopAll();
    Loop::Guard(component, "Disabled", [&] { component.Disabled(); });
  }
}

void Node::Destroy(float afterSeconds) {
  if (afterSeconds > 0) {
    // Does not set isDying, so a plain Destroy can still end the object sooner; the later entry
    // then finds nothing.
    Loop::EndLater(*this, afterSeconds);
  } else if (!std::exchange(isDying, true)) {
    Loop::EndLater(*this, 0);
  }
}

void Node::DestroyNow() {
  // The root has no parent and cannot be destroyed.
  if (!parent || isOver) return;
  isDying = isOver = true;
  // With isOver set this hides everything below, so Disabled comes before Destroyed.
  Refresh();
  End();
  auto& siblings = parent->children;
  // Looked up only now, as the callbacks above may have changed the order of the siblings.
  const auto at = std::ranges::find(siblings, this, &std::unique_ptr<Node>::get);
  Loop::Keep(std::move(*at));
  siblings.erase(std::ranges::find(siblings, nullptr, &std::unique_ptr<Node>::get));
}

void Node::End() {
  isOver = true;
  // By index and with the size read anew, because Destroyed may add components or children, which
  // then end here too.
  for (size_t i = 0; i < parts.size(); ++i) End(*parts[i].component);
  for (size_t i = 0; i < children.size(); ++i) children[i]->End();
  Forget();
}

void Node::End(Component& component) {
  if (std::exchange(component.isOver, true)) return;
  if (component.wasCreated) Loop::Guard(component, "Destroyed", [&] { component.Destroyed(); });
  // After Destroyed, so that calls asked for in it are dropped as well.
  component.CancelAll();
  component.Forget();
}

void Node::DestroyChildren() {
  // The children stay in the list until the loop ends them, so ChildCount does not fall at once.
  for (const Ref<Node>& child : Children()) child->Destroy();
}

// -- Components

Handle Node::PartOfKind(bool (ComponentType::*isOfKind)() const) const {
  for (const Part& part : parts)
    if ((part.type->*isOfKind)()) return part.handle;
  return {};
}

Component& Node::Construct(const ComponentType& type) {
  Component& made = SceneBuilder::Construct(*this, type);
  // On a hidden object Created waits for the Refresh that shows it, and Switch does nothing until
  // then.
  if (isShown) Create(made);
  Switch(made);
  return made;
}

void Node::Remove(Component& component) {
  component.isEnabled = false;
  Switch(component);
  End(component);
  const auto at = std::ranges::find(parts, &component, [](const Part& part) { return part.component.get(); });
  // The callbacks above may already have removed it.
  if (at == parts.end()) return;
  Loop::Keep(std::move(at->component));
  parts.erase(std::ranges::find(parts, nullptr, [](const Part& part) { return part.component.get(); }));
}

void Node::SetLayer(int newLayer) {
  layer = newLayer;
  // Raises the move count here and below, though the children keep their own layers.
  SetMoved();
}

// -- Place

void Node::SetMoved() {
  ++moves;
  isWorldKnown = false;
  for (const auto& child : children) child->SetMoved();
}

const Matrix& Node::WorldMatrix() const {
  if (!isWorldKnown) {
    const Matrix local = Matrix::Of(position, rotation, scale);
    world = parent ? parent->WorldMatrix() * local : local;
    isWorldKnown = true;
  }
  return world;
}

void Node::SetLocalPosition(Vec3 to) {
  z = to.z;
  // A change of z alone is no move: the world matrix does not hold it.
  if (position == Vec2(to)) return;
  position = to;
  SetMoved();
}

// Only x and y are converted from the world; z is taken as it is.
void Node::SetPosition(Vec3 to) { SetLocalPosition({parent ? parent->ToLocal(to) : Vec2(to), to.z}); }

namespace {
float Turn(float degrees) {
  // The remainder keeps the sign of its input, so -90 needs a full turn added and becomes 270.
  const float turn = std::fmod(degrees, 360.0f);
  return turn < 0 ? turn + 360 : turn;
}
}  // namespace

float Node::LocalRotation() const { return Turn(rotation); }

void Node::SetLocalRotation(float degrees) {
  if (rotation == degrees) return;
  rotation = degrees;
  SetMoved();
}

float Node::Rotation() const {
  // A mirrored ancestor turns the other way round.
  float sum = rotation;
  // With rotation 30 under a parent turned by 10 and mirrored in x, the sum goes from 30 to -30 to
  // -20, which Turn makes 340.
  for (const Node* at = parent; at; at = at->parent) {
    if (at->scale.x * at->scale.y < 0) sum = -sum;
    sum += at->rotation;
  }
  return Turn(sum);
}

void Node::SetRotation(float degrees) {
  float sign = 1;
  for (const Node* at = parent; at; at = at->parent)
    if (at->scale.x * at->scale.y < 0) sign = -sign;
  // Adds the missing turn, reversed when an odd number of ancestors is mirrored. In the example of
  // Rotation, asking for 0 gives 30 - (0 - 340) = 370, a local turn of 10 that cancels the
  // parent's.
  SetLocalRotation(LocalRotation() + sign * (degrees - Rotation()));
}

void Node::SetScale(Vec2 to) {
  if (scale == to) return;
  scale = to;
  SetMoved();
}

void Node::SetSize(Vec2 to) {
  if (size == to) return;
  std::vector<std::array<Vec2, 3>> places;  // what children keep: the distance from their anchors
  // Read before the size changes, since anchor points depend on it.
  for (const auto& child : children)
    places.push_back({child->AnchoredPosition(), child->OffsetMin(), child->OffsetMax()});
  size = to;
  for (size_t i = 0; i < places.size(); ++i) {
    Node& child = *children[i];
    if (child.anchorMin == child.anchorMax) {
      child.SetAnchoredPosition(places[i][0]);
    } else {
      // The child stretches: with anchors 0 and 1 and offsets 10 and -10, a parent going from 100
      // to 200 wide takes it from 80 to 180. Its own children follow through SetSize.
      child.SetOffsets(places[i][1], places[i][2]);
    }
  }
  SetMoved();
}

void Node::SuggestPivot(Vec2 to) {
  // One that stretches with its parent keeps its rectangle.
  if (hasPivot || anchorMin != anchorMax) return;
  SetPivot(to);
  // SetPivot has set the flag; clearing it leaves room for a later suggestion, while a pivot set
  // directly stays.
  hasPivot = false;
}

void Node::SetPivot(Vec2 to) {
  hasPivot = true;
  if (pivot == to) return;
  // The position stays, so the rectangle shifts around it.
  pivot = to;
  SetMoved();
}

// The pivot is the local origin: size (100, 40) with pivot (0.5, 0) gives x from -50 to 50 and y
// from 0 to 40.
Rect Node::LocalRect() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }

void Node::SetAnchors(Vec2 min, Vec2 max) {
  // Moves nothing by itself; only the distances measured from the anchors change.
  anchorMin = min;
  anchorMax = max;
  isAnchored = true;
}

/// Of a point given in fractions of the parent's rectangle, in the parent's local units.
Vec2 Node::AnchorPoint(Vec2 fraction) const {
  // For the fraction (1, 1) in a parent of size (200, 100) with its pivot in the middle this is
  // (100, 50). Without anchors or a parent, distances count from the parent's origin.
  return parent && isAnchored ? (fraction - parent->pivot) * parent->size : Vec2{};
}

Vec2 Node::AnchoredPosition() const {
  // Between two different anchors, the pivot picks the point to measure from: anchors 0 and 1 with
  // pivot 0.25 give 0.25.
  return position - AnchorPoint(anchorMin + (anchorMax - anchorMin) * pivot);
}

void Node::SetAnchoredPosition(Vec2 to) {
  SetLocalPosition({to + AnchorPoint(anchorMin + (anchorMax - anchorMin) * pivot), z});
}

// Offsets take the rectangle unscaled and unturned; the object's own scale and rotation do not
// enter.
Vec2 Node::OffsetMin() const { return position - pivot * size - AnchorPoint(anchorMin); }
Vec2 Node::OffsetMax() const { return position + (Vec2{1, 1} - pivot) * size - AnchorPoint(anchorMax); }

void Node::SetOffsets(Vec2 min, Vec2 max) {
  const Vec2 low = AnchorPoint(anchorMin) + min, high = AnchorPoint(anchorMax) + max;
  SetSize(high - low);
  // The position is where the pivot lies between the two corners, so that OffsetMin and OffsetMax
  // give back what was set.
  SetLocalPosition({low + pivot * (high - low), z});
}

std::array<Vec2, 4> Node::Corners() const {
  const Rect r = LocalRect();
  const Matrix& m = WorldMatrix();
  // Goes round the rectangle from its low corner, along y first; turned or mirrored objects keep
  // this order in local terms.
  return {m * Vec2{r.x, r.y}, m * Vec2{r.x, r.y + r.height}, m * Vec2{r.x + r.width, r.y + r.height},
          m * Vec2{r.x + r.width, r.y}};
}
