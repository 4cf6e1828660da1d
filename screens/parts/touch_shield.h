#pragma once

#include "engine/scene/node.h"

/// Lets no touch through to anything, in the whole window, as long as the returned object lives. It hangs on
/// `screen` and so ends with it at the latest.
///
/// Screens have one while they come or go: what moves is not hit by chance, nor what lies under it, and the
/// second half of a double tap does nothing.
Ref<Node> HoldTouches(Node& screen);
/// The same for some seconds.
void HoldTouches(Node& screen, float seconds);
