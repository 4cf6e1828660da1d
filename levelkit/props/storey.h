#pragma once

#include "engine/scene/scene.h"

/// A storey of a house in section, "Game/House/Storey": its wall, the floor under it and the walls at its
/// sides. Its point is the middle of the floor's surface. The houses "Game/House2" and "Game/House3" are made
/// of them:
///
///   {"id": "house", "use": "Game/House3", "set": {"storey2/wall": {"picture": "Kit/ground/kitchen-wall"}}}
///
///   Ref<Storey> upstairs = Scene("upstairs");   // "upstairs": "house/storey2"
///   upstairs->BreakFloor(-100, 260);
class Storey : public Component {
 public:
  /// Breaks the floor away between two places, counted from the storey's middle, with dust and noise. What
  /// is left of it keeps its relays. Returns the object with the pieces that fall: they are tagged "rubble",
  /// and meet only the ground and people.
  Ref<Node> BreakFloor(float left, float right);

 private:
  void Keep(Node& slab, float left, float right);

  std::vector<Ref<Node>> slabs = Scene("floor");
};
