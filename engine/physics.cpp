/*
 * No step is ever due here, and a step does nothing.
 */
#include "engine/physics.h"

namespace Physics {
int StepsDue(float) { return 0; }
void Step() {}
}  // namespace Physics
