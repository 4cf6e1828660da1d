#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <random>

/// Game time. It stands still while the game is in the background, and a frame counts at most 0.1 s.
namespace Time {
inline constexpr float longestFrame = 0.1f;
inline constexpr float physicsStep = 0.02f;

/// Seconds of this frame.
float Delta();
/// Seconds since the start.
double Now();
/// Frames since the start.
int64_t Frame();

/// Moves on by one frame; the engine's loop calls it.
void Advance(float seconds);
void Reset();
}  // namespace Time

/// The clock of the day, as the player's device shows it.
namespace Clock {
using Moment = std::chrono::system_clock::time_point;

Moment Now();
std::tm Local();
std::tm Local(Moment moment);
/// Makes the clock stand at `moment`, or run again with none.
void Set(std::optional<Moment> moment);
}  // namespace Clock

/// Every random number of the game comes from here, so that a seed makes a play repeatable.
namespace Random {
void Seed(uint32_t seed);
std::mt19937& Source();
float Range(float least, float most);
/// From `least` up or down to, but without, `end`; `least` when they are equal.
int Int(int least, int end);
}  // namespace Random
