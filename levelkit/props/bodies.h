#pragma once

#include "engine/physics/body.h"

// Lets go of many bodies at once. The scene has them kinematic until then:
//
//   ReleaseAll(woodPile, {-1500, -200});          // all get this push
//   ReleaseAll(wall, {-500, -200}, {500, 200});   // each gets its own, between these two
//
// A push of 50 gives a body of mass 1 a speed of 20 canvas units a second.

/// Makes the bodies on an object and below it dynamic, and pushes each.
void ReleaseAll(Ref<Node> root, Vec2 force = {});
void ReleaseAll(Ref<Node> root, Vec2 least, Vec2 most);

/// The same for the drops in a vessel ("LiquidPhysics/HeldDrop"), which touch nothing until they are spilt.
void Spill(Ref<Node> vessel, Vec2 force = {});

/// A push drawn between two.
Vec2 RandomForce(Vec2 least, Vec2 most);
