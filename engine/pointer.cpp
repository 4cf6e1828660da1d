#include "engine/pointer.h"

namespace Pointer {
void Dispatch() {}
}  // namespace Pointer
