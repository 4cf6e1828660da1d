#pragma once

/// Brings touches, mouse and keys to the game.
namespace Pointer {
/// Hands out what has come in since the last frame.
void Dispatch();
}  // namespace Pointer
