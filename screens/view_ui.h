#pragma once

#include "engine/animation/animator.h"
#include "screens/view_name.h"

/// The companion of a screen: a component on its object for what runs by itself or has to wait. Screens
/// derive their own from it.
class ViewUI : public Component {
 public:
  /// Plays the state of the animator with which the screen leaves, and closes it some seconds later. No touch
  /// counts as long as the state lasts.
  void Leave(ViewName view, const char* state, float seconds);
  /// Nothing of the screen shows any more: it lets touches through and only waits for its end.
  bool hasLeft = false;

 protected:
  Ref<Animator> animator = node.Get<Animator>();

 private:
  void LetTouchesThrough();
  void ClosePage();
  ViewName view = ViewName::Base;
};
