#pragma once

#include "engine/animation/skeleton.h"

/// The Reaper in the skin that the player has chosen, as a child of `parent`. None when there is no such
/// skin.
Ref<Skeleton> BuildReaper(Ref<Node> parent);

/// Puts him in place of whatever hangs below `parent`, where he stands and breathes.
Ref<Skeleton> ShowReaper(Ref<Node> parent);
/// The same, in the size and at the place that he has on the screens after a level.
Ref<Skeleton> ShowSmallReaper(Ref<Node> parent);
