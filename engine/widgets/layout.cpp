/*
 * Lines up children by comparing them and their sizes in Animate with those of the last Arrange,
 * and arranging anew on a difference. Count gathers the items, Place of the kind at hand gives
 * each a corner measured downwards from the upper left, and Arrange turns these into anchored
 * positions.
 */
#include "engine/widgets/layout.h"

#include "engine/scene/scene.h"

COMPONENT(RowLayout, "row");
COMPONENT(ColumnLayout, "column");
COMPONENT(GridLayout, "grid", "cell");

void Layout::Count() {
  items.clear();
  for (int i = 0; i < node.ChildCount(); ++i) {
    const Node& child = *node.Child(i);
    if (child.IsActive() && !child.IsDying()) items.push_back({child.GetHandle(), child.Size(), {}});
  }
}

void Layout::Animate() {
  Count();
  const bool isSame =
      node.Size() == knownSize && std::ranges::equal(items, known, [](const Item& a, const auto& b) {
        return a.child == b.first && a.size == b.second;
      });
  if (!isSame) Arrange();
}

void Layout::Arrange() {
  Count();
  known.clear();
  for (const Item& item : items) known.emplace_back(item.child, item.size);
  const Vec2 whole = Place(items, node.Size().x - 2 * padding.x);
  if (fits) node.SetSize(whole + padding * 2);
  // Remembers the size after SetSize, so that the change made here does not count as a new one in
  // the next Animate.
  const bool isResized = std::exchange(knownSize, node.Size()) != node.Size();
  const Vec2 free = node.Size() - padding * 2 - whole;
  // align counts from the bottom but places count from the top, hence 1 - align.y: with 1, no free
  // height is left above.
  const Vec2 corner = padding + Vec2{free.x * align.x, free.y * (1 - align.y)};
  for (const Item& item : items) {
    Node& child = *Ref<Node>(item.child, "");
    // From the corner to the pivot: a child of 100 x 40 with its pivot in the middle adds 50, 20.
    const Vec2 at = corner + item.at + Vec2{child.Pivot().x, 1 - child.Pivot().y} * item.size;
    child.SetAnchors({0, 1}, {0, 1});
    child.SetAnchoredPosition({at.x, -at.y});
  }
  // An outer layout follows in the same call, not a frame later; without a change of size the
  // chain ends here.
  if (!fits || !isResized || !node.Parent()) return;
  if (const Ref<Layout> outer = node.Parent()->Get<Layout>()) outer->Arrange();
}

// -- Kinds

Vec2 RowLayout::Place(std::vector<Item>& items, float room) const {
  Vec2 whole;
  for (const Item& item : items) {
    whole.y = std::max(whole.y, item.size.y);
    room -= item.size.x;
  }
  // room is now what the children leave over. Three of 100 in 260 leave -40, so each gap becomes
  // -20 and they overlap. A single child would divide by zero.
  const float between = squeezes && items.size() > 1 ? std::min(gap.x, room / (items.size() - 1)) : gap.x;
  for (Item& item : items) {
    item.at = {whole.x, (whole.y - item.size.y) * (1 - align.y)};
    whole.x += item.size.x + between;
  }
  // Takes off the gap after the last child; without children that would be negative.
  return {std::max(0.0f, whole.x - between), whole.y};
}

Vec2 ColumnLayout::Place(std::vector<Item>& items, float) const {
  Vec2 whole;
  for (const Item& item : items) whole.x = std::max(whole.x, item.size.x);
  for (Item& item : items) {
    item.at = {(whole.x - item.size.x) * align.x, whole.y};
    whole.y += item.size.y + gap.y;
  }
  return {whole.x, std::max(0.0f, whole.y - gap.y)};
}

Vec2 GridLayout::Place(std::vector<Item>& items, float room) const {
  if (items.empty()) return {};
  const Vec2 size = cell == Vec2{} ? items.front().size : cell, step = size + gap;
  // n cells need only n - 1 gaps, so one is added: 320 with cells of 100 and gaps of 10 gives
  // 330.5 / 110, thus 3. The half unit absorbs rounding.
  const int fitting = static_cast<int>((room + gap.x + 0.5f) / std::max(1.0f, step.x));
  const int wide = std::max(1, columns > 0 ? columns : fitting);
  const int count = static_cast<int>(items.size());
  for (int i = 0; i < count; ++i) {
    const Vec2 place{static_cast<float>(i % wide), static_cast<float>(i / wide)};
    items[i].at = place * step + (size - items[i].size) / 2;
  }
  // Rows are rounded up: 7 items in 3 columns make 3 rows.
  const Vec2 cells{static_cast<float>(std::min(wide, count)), static_cast<float>((count + wide - 1) / wide)};
  return cells * step - gap;
}
