/*
 * Lays an invisible area over a screen that takes each touch wherever it falls.
 */
#include "screens/parts/touch_shield.h"

#include <climits>

#include "engine/drawing/group.h"

namespace {
class TouchShield : public TouchArea {
 public:
  bool Covers(Vec2) const override { return true; }
  // The highest order an int can hold puts it in front, and the empty clip keeps the screen's own
  // bounds from cutting it.
  void Surround(Surroundings& how) const override { how = {.order = INT_MAX, .clip = {}}; }
};
}  // namespace

Ref<Node> HoldTouches(Node& screen) {
  const Ref<Node> shield = Node::Create("TouchShield", screen);
  shield->SetLayer(Layer::UI);  // levels look through all others
  shield->Add<TouchShield>();
  return shield;
}

void HoldTouches(Node& screen, float seconds) { HoldTouches(screen)->Destroy(seconds); }
