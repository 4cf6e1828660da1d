#pragma once

#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/joint.h"

/// The physics of the canvas: fixed steps, a scale of its own, and questions about what is where.
namespace Physics {
inline constexpr float unitsPerMetre = 20;  // canvas units

/// Points and distances in metres, for rules that count in them.
Vec2 ToMetres(Vec2 world);
Vec2 ToWorld(Vec2 metres);

/// What a line met first; no collider when nothing lies on it.
struct Hit {
  Ref<Collider> collider;
  Vec2 point;  // in the world
  explicit operator bool() const { return static_cast<bool>(collider); }
};

// Triggers and solid colliders count alike, those of the layers in the mask (see Layer::Mask).

/// All colliders within some metres of a world point.
std::vector<Ref<Collider>> Within(Vec2 world, float metres, unsigned layers = ~0u);
/// One that covers the point.
Ref<Collider> At(Vec2 world, unsigned layers = ~0u);
Hit Line(Vec2 from, Vec2 to, unsigned layers = ~0u);

// -- For the frame loop

/// How many steps the time that has passed asks for.
int StepsDue(float seconds);
/// How much of the time until the next step has passed, from 0 to 1.
float PartOfStep();
void Step();
void Reset();
}  // namespace Physics
