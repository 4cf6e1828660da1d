#pragma once

#include "levelkit/people/people.h"

/// Puts up to four people side by side on an object, with these rigs and doing that. They belong to no level.
void ShowPeople(Ref<Node> row, const std::vector<std::string>& rigs, AnimationType clip);
