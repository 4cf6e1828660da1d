/*
 * Moves an object in a straight line by a timer that Step raises from 0. Starting a move halts the
 * earlier one and stores both ends, in world or in parent units.
 */
#include "levelkit/props/mover.h"

#include "engine/drawing/canvas.h"

void Mover::Go(const Node& object, Vec3 goal, float speed, float slowness) {
  Halt();
  beginPos = object.Position();
  endPos = goal;
  isMove = true;
  Begin(speed, slowness);
}

void Mover::GoLocal(const Node& object, Vec3 goal, float speed, float slowness) {
  Halt();
  beginPos = object.LocalPosition();
  endPos = {object.Parent()->ToLocal(goal), goal.z};
  isMoveLocal = true;
  Begin(speed * 20, slowness);
}

void Mover::Begin(float speed, float slowness) {
  moveSpeed = speed;
  timer = 0;
  const float length = Distance(beginPos, endPos);
  constexpr float atOnce = 1e6f;
  // What the timer gains in a second: 10 units at speed 5 and slowness 1 give 0.5, which takes two
  // seconds. A way of no length would divide by zero.
  pace = length > 0 ? speed / length / slowness : atOnce;
}

Mover::Arrival Mover::Step(Node& object) {
  if (!isMove && !isMoveLocal) return Arrival::None;
  // The step that takes the timer past 1 still returns None; the next one reports the arrival.
  if (timer <= 1) {
    timer += Time::Delta() * pace;
    const Vec3 place = Lerp(beginPos, endPos, timer);
    if (isMove) {
      object.SetPosition(place);
    } else {
      object.SetLocalPosition(place);
    }
    return Arrival::None;
  }
  const Arrival arrival = isMove ? Arrival::World : Arrival::Local;
  Halt();
  return arrival;
}

float AspectFactor() {
  const Vec2 screen = Canvas::ScreenSize();
  // An upright screen of 1080 by 2400 gives 1.25, and anything less tall than 16 to 9 stays at 1.
  return std::max(1.0f, screen.y / screen.x / 1.7777778f);
}
