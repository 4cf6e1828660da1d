#pragma once

#include "engine/scene/scene.h"

class b2Body;
class b2Fixture;
class Body;

/// A shape that touches others. It belongs to the nearest body on its object or above it, and stands still
/// without one. Solid colliders keep dynamic bodies out; a trigger only notices what overlaps it. Sizes and
/// places are in the units of its object, and follow its scale. Which colliders meet is up to the layers of
/// their objects (see layer.h).
class Collider : public Component {
 public:
  bool isTrigger = Scene("trigger", false);

  void Enabled() override;
  void Disabled() override;

 protected:
  /// Where the scene says, or else in the middle of its object's rectangle.
  Vec2 Center() const;

  /// Its outline in convex pieces of up to 8 corners, in local units.
  using Piece = std::vector<Vec2>;
  virtual std::vector<Piece> Pieces() const { return {}; }
  /// More than 0 for a circle, which has no pieces.
  virtual float Radius() const { return 0; }

 private:
  friend class Body;
  friend class Joint;
  friend class PhysicsWorld;
  void PutIn();
  void Attach(Body* to);
  void Detach();
  void Shape(const Matrix& toHolder);

  std::optional<Vec2> center = OptionalPoint("at");
  float friction = Scene("friction", 0.4f);
  float bounce = Scene("bounce", 0.0f);
  Body* body = nullptr;
  b2Body* holder = nullptr;  // the body's, or one of its own
  std::vector<b2Fixture*> fixtures;
  Matrix shapedFor;
  Vec2 shapedSize;  // of its object
  float reach = 0;  // of the outline, from its object's place
  unsigned seenMoves = 0;
  int seenLayer = 0;
  bool wasTrigger = false, isSettled = false;
  uint32_t number = 0;  // in the order of showing
};

/// Of a size, or as large as its object's rectangle.
class BoxCollider : public Collider {
 protected:
  Vec2 size = Scene("size", Vec2{});
  std::vector<Piece> Pieces() const override;
};

class CircleCollider : public Collider {
 protected:
  float radius = Scene("radius", 0.0f);
  float Radius() const override;
};

/// A box with round ends at its longer side.
class CapsuleCollider : public BoxCollider {
 protected:
  std::vector<Piece> Pieces() const override;
};

/// Any outline that does not cross itself, also with hollows.
class PolygonCollider : public Collider {
 protected:
  std::vector<Vec2> points = Scene("points");
  std::vector<Piece> pieces = Cut(points);
  std::vector<Piece> Pieces() const override { return pieces; }

 private:
  std::vector<Piece> Cut(std::vector<Vec2> outline) const;
};

/// A component that hears what touches the colliders of its own object. The calls come after the physics
/// step, so it may move, hide, switch or destroy anything.
class ContactListener : public Component {
 public:
  /// A trigger of this object and another collider came to overlap, or a collider of this object and another
  /// trigger. Bodies need not be dynamic for this.
  virtual void TriggerEntered(Collider& /*other*/) {}
  virtual void TriggerLeft(Collider& /*other*/) {}
  /// Two solid colliders met, at least one of them on a dynamic body.
  virtual void Collided(Collider& /*other*/) {}
};
