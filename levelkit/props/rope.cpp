/*
 * Builds a rope from hinged links between its object and its end, and holds them still until it is
 * released. Links makes the chain on the first call and returns the same one afterwards; the
 * rope's other methods work on that list. A tether bears the weight while the chain is whole, and
 * PhysicsStep switches it off once a link is gone, so that the weight can fall. LineSwipe hands a
 * finger's cut to the level, or hides its object when it has no step.
 */
#include "levelkit/props/rope.h"

#include <cmath>
#include <ranges>

#include "core/gutil.h"
#include "engine/drawing/group.h"
#include "engine/drawing/image.h"
#include "engine/physics/collider.h"
#include "engine/system/log.h"
#include "levelkit/game/action_model.h"
#include "levelkit/props/effect.h"

COMPONENT(LineSwipe, "cut", "step");
COMPONENT(Rope, "rope", "to");

namespace {
constexpr float linkLength = 30;
/// Of the weight's mass. Joints between bodies of very different masses give way like rubber.
constexpr float linkShare = 0.25f;

// Step 0 is a real step, so only a negative number without a name counts as none.
bool IsGiven(const StepName& step) { return !step.name.empty() || step.number >= 0; }
}  // namespace

// -- Lines

void LineSwipe::Created() {
  if (!node.Get<Graphic>() && node.Size() != Vec2{}) node.Add<TouchArea>();
}

void LineSwipe::Cut() {
  if (isCut && !isRepeate) return;
  if (IsGiven(step))
    node.GetAbove<ActionModel>()->CutAt(*this);
  else
    node.SetActive(false);
}

// Every link of a rope gives the same object here, so a stroke across several of them finds one
// thing.
Ref<Node> LineSwipe::Whole() const { return node.Parent()->Get<Rope>() ? node.Parent() : node; }

// -- Ropes

void FromScene(const SceneItem& item, Rope::End& out) {
  if (item.IsText())
    FromScene(item, out.object);
  else
    FromScene(item, out.at);
}

const std::vector<Ref<Node>>& Rope::Links() {
  if (!links.empty()) return links;
  const Vec2 end = to.object ? node.ToLocal(to.object->ToWorld(tiedAt)) : to.at;
  // This has to be known before the first link is made, since AddLink takes mass and gravity from
  // it. An end without a body leaves it null, and the last link then carries nothing.
  if (to.object) weight = to.object->Get<Body>();
  Ref<Body> above = node.Get<Body>();
  // A body that the object already has keeps its own state; only one that is added here is held,
  // as a fixed point to hang from.
  if (!above) (above = node.Add<Body>())->Hold();
  // The links share the length evenly: 400 units make 13 links of about 30.8 each. There is at
  // least one, so the list is never empty after this.
  const int count = std::max(1, static_cast<int>(std::round(end.Length() / linkLength)));
  const Vec2 span = end / count;
  for (int i = 0; i < count; ++i) {
    links.push_back(AddLink(span * i, span, above));
    links.back()->SetName(Join(node.Name(), "_", i));
    above = links.back()->Get<Body>();
  }
  if (weight) {
    weight->node.Add<Hinge>()->Connect(above, tiedAt, {0, -linkLength / 2});
    (tether = weight->node.Add<Tether>())->Connect(node.Get<Body>(), tiedAt, {});
  }
  // Release calls Links again, which returns at once because the list is filled by now.
  if (swings) Release();
  return links;
}

Ref<Node> Rope::AddLink(Vec2 from, Vec2 span, Ref<Body> above) {
  const Ref<Node> link = Build("Game/RopeLink", node);
  link->tag = node.tag;
  link->SetLocalPosition(from + span / 2);
  // At 0 degrees a link hangs down: a span of {0, -30} gives 0, one of {30, 0} gives 90.
  link->SetLocalRotation(std::atan2(span.x, -span.y) / degreesToRadians);
  link->SetScale({1, span.Length() / linkLength});
  if (picture) link->GetBelow<Image>()->SetSprite(picture);
  link->Get<Collider>()->SetEnabled(isSolid);
  // The upper end joins the lower end of the link above. The first link, made while the list is
  // still empty, joins the rope's own point instead.
  link->Get<Hinge>()->Connect(above, {0, linkLength / 2}, {0, links.empty() ? 0 : -linkLength / 2});
  if (weight) {
    const Ref<Body> body = link->Get<Body>();
    body->mass = weight->mass * linkShare;
    body->gravity = weight->gravity;
  }
  if (IsGiven(step)) {
    const Ref<LineSwipe> line = link->Add<LineSwipe>();
    line->step = step;
    line->isRepeate = true;  // until the level hides it
  }
  return link;
}

void Rope::PhysicsStep() {
  const auto holds = [](const Ref<Node>& link) {
    return link && link->IsShown() && link->Get<Hinge>()->IsEnabled();
  };
  // One link that is gone, hidden or unhinged is enough to take the tether off.
  if (tether) tether->SetEnabled(std::ranges::all_of(links, holds));
}

Ref<Node> Rope::LinkAt(Ref<Node> thing) {
  const Rect around = Gutil::WorldRect(thing);
  const Vec2 middle{around.x + around.width / 2, around.y + around.height / 2};
  return std::ranges::min(Links(), {}, [&](const Ref<Node>& link) {
    // Hidden links count as infinitely far, so they are chosen only when no link is active; then
    // the first one comes back.
    return link && link->IsActive() ? Distance(Vec2(link->Position()), middle) : INFINITY;
  });
}

void Rope::Release(int firstLink) {
  for (const Ref<Node>& link : Links() | std::views::drop(firstLink))
    if (link) link->Get<Body>()->Release();
  if (weight) weight->Release();
}

// The links above the cut are let go as well and swing from the rope's own body, which Release
// leaves alone.
void Rope::Cut(Ref<Node> link) {
  PlaySound("rope-cut");
  link->SetActive(false);
  Release();
}

void StretchAlong(Node& line, Vec2 way) {
  // A way of {30, 40} turns the line by about 53 degrees and makes it 50 long; its thickness
  // stays.
  line.SetLocalRotation(std::atan2(way.y, way.x) / degreesToRadians);
  line.SetSize({way.Length(), line.Size().y});
}
