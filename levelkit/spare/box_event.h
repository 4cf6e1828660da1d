#pragma once

#include "engine/animation/clip_player.h"

/// A box that opens and shows what is in it.
class BoxEvent : public Component {
 public:
  void PlayEffect();

 private:
  Ref<Node> effect = Scene("effect"), item = Scene("item");
  Ref<ClipPlayer> aniRoot = Scene("aniRoot");
};
