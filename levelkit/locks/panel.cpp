/*
 * Opens and closes a window over the scene, by calls or by steps, and holds back touches that
 * would go through its pictures. Open and Close note what is wanted and leave the rest to Move,
 * which starts a clip and a timer that ends in Opened or Closed. Meanwhile EveryFrame scales and
 * fades a window that has no frame.
 */
#include "levelkit/locks/panel.h"

#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/group.h"
#include "levelkit/game/action_base.h"
#include "levelkit/hints/help_mgr.h"

COMPONENT(Panel, "panel")
    .Offers("Open", &Panel::Open)
    .Offers("Close", &Panel::Close)
    .Offers("CloseForGood", &Panel::CloseForGood);

namespace {
/// Lies behind the things of a panel, in their shape, and takes the touches that none of them wants. So
/// plain pictures hide no key in there, just as in the scene.
class Backing : public Graphic {
 public:
  Ref<Node> shade;

  void Draw(Painter&) override {}
  bool Covers(Vec2 world) const override {
    // It leaves out itself, as it would otherwise ask itself without end, and the shade, whose
    // area is no part of the window's shape.
    return std::ranges::any_of(node.Parent()->GetAllBelow<Graphic>(false), [&](const Ref<Graphic>& each) {
      return each != this && shade != &each->node && each->catchesTouches && each->Covers(world);
    });
  }
};
}  // namespace

void Panel::Created() {
  group = node.Get<Group>() ? node.Get<Group>() : node.Add<Group>();
  if (!frame && (node.Get<Skeleton>() || node.Get<ClipPlayer>())) frame = node;
  if (node.Get<InputItem>()) return;  // the whole of it is something to touch
  const Ref<Backing> own = Node::Create("backing", node)->Add<Backing>();
  own->node.SetIndex(shade ? shade->Index() + 1 : 0);
  own->shade = shade;
  Bind(own->node, TouchType::None, -1);
  backing = own;
}

// -- Opening and closing

void Panel::Open() {
  if (isWanted || isSpent) return;
  isWanted = true;
  opening();
  node.SetActive(true);
  Move(openClip, openTime, &Panel::Opened);
}

void Panel::Close() {
  if (!isWanted || staysOpen) return;
  isWanted = isOpen = false;
  closing();
  Move(closeClip, closeTime, &Panel::Closed);
}

void Panel::CloseForGood() {
  isSpent = true;
  // Close refuses while staysOpen is set, so it is cleared first.
  staysOpen = false;
  Close();
  if (openStep < 0) return;
  for (const Ref<InputItem>& item : node.GetAbove<ActionBase>()->node.GetAllBelow<InputItem>())
    if (item->stepIndex == openStep) item->SetEnabled(false);
}

/// A quick change of mind leaves nothing of the request before.
void Panel::Move(const std::string& clip, float seconds, void (Panel::*end)()) {
  // Without this, the timer of a closing cut short would still run Closed and switch off a window
  // that is open again.
  CancelAll();
  After(seconds, end);
  if (contents) contents->SetActive(isWanted);
  if (group) group->catchesTouches = isWanted;
  if (frame) Play(*frame, clip, page);
  ShowGrowth();
}

void Panel::Opened() {
  isOpen = true;
  opened();
}

void Panel::Closed() {
  // The timer can run out before the last frame has brought it to 0, and the next opening starts
  // from here.
  grown = 0;
  node.SetActive(false);
  closed();
}

void Panel::EveryFrame() {
  if (grown == (isWanted ? 1 : 0)) return;
  // Closing divides by a negative time: with closeTime 0.2, a frame of 0.02 seconds takes 0.1 off.
  grown = std::clamp(grown + Time::Delta() / (isWanted ? openTime : -closeTime), 0.0f, 1.0f);
  ShowGrowth();
}

void Panel::ShowGrowth() {
  if (frame || !group) return;
  // Fast at first and slow at the end: half way, eased is 1 - 0.125 = 0.875, which gives a scale
  // factor of 0.9625 and an alpha of 0.875.
  const float eased = 1 - std::pow(1 - grown, 3.0f);
  node.SetScale(fullSize * Lerp(0.7f, 1.0f, eased));
  group->alpha = eased;
}

// -- Steps and hints

std::vector<int> Panel::FindSteps(const EnumNames& steps) {
  openStep = openName.In(steps, node);
  closeStep = closeName.In(steps, node);
  for (const StepName& name : insideNames) inside.push_back(name.In(steps, node));
  for (const Ref<Node>& closer : {shade, cross})
    if (closer) Bind(*closer, closeStep < 0 ? TouchType::None : TouchType::Click, closeStep);
  return {openStep, closeStep};
}

void Panel::DoStep(int step, const Ref<InputItem>&, InputType) {
  Hints().DoStep(step);
  if (openStep == closeStep) return Toggle();
  step == openStep ? Open() : Close();
}

bool Panel::Holds(int step) const {
  const auto carries = [step](const Ref<InputItem>& item) { return item->stepIndex == step; };
  return step == closeStep || std::ranges::count(inside, step) ||
         std::ranges::any_of(node.GetAllBelow<InputItem>(), carries);
}

bool Panel::Hides(const Node& thing, Vec2 at) const {
  return isWanted && backing && backing->Covers(at) && !thing.IsBelow(node);
}

bool Panel::Stands(int step) const {
  if (step == openStep) return isWanted || isSpent;
  // A step that is neither of the two stands at any time.
  return step != closeStep || !isWanted;
}

/// It may lie over what the finger points at.
void Panel::HintShown(int step) {
  if (!Holds(step)) Close();
}
