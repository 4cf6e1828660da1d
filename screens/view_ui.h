#pragma once

#include "engine/animation/animator.h"
#include "screens/view_name.h"

/// The companion of a screen: a component on its object for what runs by itself or has to wait. Screens
/// derive their own from it.
class ViewUI : public Component {
 public:
  /// Plays the state of the animator with which the screen leaves, and closes it some seconds later.
  /// Until then no touch counts.
  void Leave(ViewName view, const char* state, float seconds);

 protected:
  Ref<Animator> animator = node.Get<Animator>();

 private:
  void ClosePage();
  ViewName view = ViewName::Base;
};
