#pragma once

namespace Physics {
int StepsDue(float seconds);
void Step();
}  // namespace Physics
