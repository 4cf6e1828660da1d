/*
 * Shows a window by switching its object on and growing it or playing a clip, and hides it the
 * other way round, the object going off only when the close timer ends in Closed.
 */
#include "levelkit/panel.h"

#include "engine/animation/skeleton.h"
#include "levelkit/input_item.h"

COMPONENT(Panel, "panel").Offers("Open", &Panel::Open).Offers("Close", &Panel::Close);

void Panel::Open() {
  // A second Open ends here, so the clip does not start again.
  if (std::exchange(isWanted, true)) return;
  node.SetActive(true);
  Move("open", openTime, &Panel::Opened);
}

void Panel::Close() {
  if (!std::exchange(isWanted, false)) return;
  isOpen = false;
  Move("close", closeTime, &Panel::Closed);
}

/// A quick change of mind leaves nothing of the request before.
void Panel::Move(const char* clip, float seconds, void (Panel::*end)()) {
  CancelAll();
  if (const Ref<Skeleton> skeleton = node.GetBelow<Skeleton>()) skeleton->Play(clip);
  After(seconds, end);
}

void Panel::EveryFrame() {
  // It goes on from the present size when the direction changes.
  grown = std::clamp(grown + Time::Delta() / (isWanted ? openTime : -closeTime), 0.0f, 1.0f);
  if (!node.GetBelow<Skeleton>()) node.SetScale(fullSize * Lerp(0.8f, 1.0f, grown));
}

bool Panel::Holds(int step) const {
  return std::ranges::any_of(node.GetAllBelow<InputItem>(),
                             [step](const Ref<InputItem>& item) { return item->stepIndex == step; });
}
