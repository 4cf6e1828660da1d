#pragma once

#include "engine/drawing/text.h"

/// Shows the text of that number in the player's language, and in the font of that language.
void ShowText(Ref<Text> label, int id);
/// The same, with a number in place of its "{0}".
void ShowText(Ref<Text> label, int id, int number);

/// How far something has come: "3/10", with the first number in green.
std::string ProgressText(int reached, int goal);
