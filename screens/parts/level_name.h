#pragma once

#include "engine/drawing/text.h"

/// "Level 12", or "Challenge 3" for a challenge position, in the player's language.
void ShowLevelName(Ref<Text> label, int position);
