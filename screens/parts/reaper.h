#pragma once

#include <optional>

#include "core/tables.h"
#include "engine/animation/skeleton.h"

/// The Reaper as a child of `parent`, in a skin, or else in the one that the player has chosen. None when
/// there is no such skin.
Ref<Skeleton> BuildReaper(Ref<Node> parent, std::optional<int> skinId = {});

/// Puts him in place of whatever hangs below `parent`, where he stands and breathes.
Ref<Skeleton> ShowReaper(Ref<Node> parent, std::optional<int> skinId = {});
/// The same, in the size and at the place that he has on the screens after a level.
Ref<Skeleton> ShowSmallReaper(Ref<Node> parent, std::optional<int> skinId = {});

/// He does a death animation again and again, and breathes for `pause` seconds in between.
Routine RepeatAction(Ref<Skeleton> reaper, Row<Td_Actions::Param> action, float pause);

/// Shows a skin that has just been won, large and for two seconds, over all that hangs below `stage`.
void PresentSkin(Ref<Node> stage, int skinId);
