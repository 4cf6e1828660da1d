#include "levelkit/liquid/spout.h"

#include "levelkit/props/bodies.h"

COMPONENT(Spout).Offers("Open", &Spout::Open).Offers("Close", &Spout::Close);

void Spout::FirstFrame() {
  if (isOpenAtStart) Open();
}

void Spout::Open() {
  if (!IsOpen() && (most == 0 || count < most)) Drip();
}

void Spout::Drip() {
  ClearAway();
  Make();
  if (++count != most) After(spawnSpeed.Draw(), &Spout::Drip);
  each();  // last, since it may close the spout
}

void Spout::Make() {
  const Ref<Node> made = Build(drop, parent);
  made->SetPosition(node.ToWorld({Random::Range(-width, width) / 2, 0}));
  if (color.a > 0) made->GetBelow<Graphic>()->color = color;
  ReleaseAll(made, force - scatter, force + scatter);
  drops.push_back(made);
}

/// So that a spout can pour for ever, wherever its drops go.
void Spout::ClearAway() {
  constexpr float underTheScreen = -60;  // world units
  constexpr size_t mostAtOnce = 200;
  for (const Ref<Node>& old : drops)
    if (old && old->Position().y < underTheScreen) old->Destroy();
  std::erase_if(drops, [](const Ref<Node>& old) { return !old || old->IsDying(); });
  if (drops.size() >= mostAtOnce) drops.front()->Destroy();
}
