/*
 * Collects the graphics in the first frame and, once told to, lowers their alpha by a timer.
 */
#include "levelkit/props/hide_obj.h"

COMPONENT(HideObj);

void HideObj::FirstFrame() {
  constexpr float visible = 0.01f;
  // Graphics below it that are invisible at the start are left out, because the fade would first
  // make them show.
  for (const Ref<Graphic>& graphic : node.GetAllBelow<Graphic>())
    if (&graphic->node == &node || graphic->color.a > visible) graphics.push_back(graphic);
}

void HideObj::EveryFrame() {
  if (!isHide) return;
  hideTimer += Time::Delta();
  for (const Ref<Graphic>& graphic : graphics)
    if (graphic) graphic->color.a = std::max(1 - hideTimer, 0.0f);
  if (hideTimer >= 1) node.Destroy();
}
