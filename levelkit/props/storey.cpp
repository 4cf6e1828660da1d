/*
 * Breaks a gap into a floor made of slabs. BreakFloor replaces each slab that the gap touches by
 * copies of what is left at its sides, which Keep makes, and fills the gap with falling chunks.
 * The list of slabs is rebuilt on the way, so that a later break works on the remaining pieces.
 */
#include "levelkit/props/storey.h"

#include "levelkit/props/bodies.h"
#include "levelkit/props/effect.h"

COMPONENT(Storey);

Ref<Node> Storey::BreakFloor(float left, float right) {
  constexpr float chunkWidth = 80;
  const Ref<Node> rubble = Node::Create("rubble", node.Parent());
  rubble->SetPosition(node.Position());
  // The list is emptied first, because both this loop and Keep add to it while the old slabs are
  // gone through.
  for (const Ref<Node>& slab : std::exchange(slabs, {})) {
    const float begin = slab->LocalPosition().x + slab->LocalRect().x, end = begin + slab->Size().x;
    const float from = std::max(begin, left), to = std::min(end, right);
    if (from >= to) {
      slabs.push_back(slab);
      continue;
    }
    // Both rests are copied, and the state of the slab's ends is read, before the slab is switched
    // off.
    Keep(*slab, begin, from);
    Keep(*slab, to, end);
    slab->SetActive(false);
    // A gap from -100 to 260 in one slab gives 360 / 80, rounded up to 5 chunks, 72 apart, with
    // the first at -64.
    const int chunks = static_cast<int>(std::ceil((to - from) / chunkWidth));
    for (int i = 0; i < chunks; ++i)
      Build("Game/House/Chunk", rubble)->SetLocalPosition({from + (to - from) * (i + 0.5f) / chunks, -22});
  }
  for (const Ref<Body>& chunk : rubble->GetAllBelow<Body>()) chunk->spin = Random::Range(-200, 200);
  ReleaseAll(rubble, {-100, -400}, {100, 0});
  Effect::Show("FX/Rubble", node.ToWorld({(left + right) / 2, 0}));
  return rubble;
}

/// A stretch of a slab stays, with a jagged end where it is shorter than before.
void Storey::Keep(Node& slab, float left, float right) {
  // Nothing is left on a side where the gap reaches the slab's edge or goes past it.
  if (left >= right) return;
  const float begin = slab.LocalPosition().x + slab.LocalRect().x;
  const Ref<Node> rest = slab.Copy();
  rest->SetIndex(slab.Index());
  rest->SetSize({right - left, slab.Size().y});
  rest->SetLocalPosition({(left + right) / 2, slab.LocalPosition().y});
  rest->Find("leftEnd")->SetActive(left > begin || slab.Find("leftEnd")->IsActive());
  // A stretch that starts at the slab's own edge is the left rest, so its right end is the broken
  // one. Ends that were jagged before stay so.
  rest->Find("rightEnd")->SetActive(left <= begin || slab.Find("rightEnd")->IsActive());
  slabs.push_back(rest);
}
