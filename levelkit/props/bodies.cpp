/*
 * Releases bodies into the physics and gives each a push drawn anew between two bounds; equal
 * bounds give them all the same push.
 */
#include "levelkit/props/bodies.h"

#include "engine/physics/collider.h"

Vec2 RandomForce(Vec2 least, Vec2 most) {
  return {Random::Range(least.x, most.x), Random::Range(least.y, most.y)};
}

void ReleaseAll(Ref<Node> root, Vec2 force) { ReleaseAll(root, force, force); }

void ReleaseAll(Ref<Node> root, Vec2 least, Vec2 most) {
  for (const Ref<Body>& body : root->GetAllBelow<Body>()) {
    // A kinematic body does not respond to forces, so it is released before the push.
    body->Release();
    body->AddForce(RandomForce(least, most));
  }
}

void Spill(Ref<Node> vessel, Vec2 force) {
  for (const Ref<CircleCollider>& drop : vessel->GetAllBelow<CircleCollider>()) {
    drop->SetEnabled(true);
    ReleaseAll(drop->node, force);
  }
}
