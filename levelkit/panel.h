#pragma once

#include "engine/scene/component.h"
#include "engine/scene/scene.h"

/// A window over the scene: the keypad of a safe, a photo, a price list. Its object shows while it is open.
/// It pops up and away; one that has a skeleton plays the clips "open" and "close" of it instead.
class Panel : public Component {
 public:
  void Open();
  void Close();
  /// It has opened, and nobody has closed it since.
  bool IsOpen() const { return isOpen; }
  /// Whether a step is taken inside it.
  bool Holds(int step) const;

  void Created() override { fullSize = node.Scale(); }
  void EveryFrame() override;

 private:
  void Move(const char* clip, float seconds, void (Panel::*end)());
  void Opened() { isOpen = true; }
  void Closed() { node.SetActive(false); }

  float openTime = Scene("openTime", 0.3f), closeTime = Scene("closeTime", 0.2f);
  bool isOpen = false;
  bool isWanted = false;  // open, or on its way there
  float grown = 0;        // 0 to 1
  Vec2 fullSize;
};
