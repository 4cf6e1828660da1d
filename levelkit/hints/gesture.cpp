/*
 * Turns a hint's row and the object it points at into strokes, ways in the world with a time for
 * each. GestureAt first tries the types that are a plain shape, then lets a HintWay on the object
 * overrule it, and only without either reads the code of a nearby lock. An empty result means that
 * there is nothing to show.
 */
#include "levelkit/hints/gesture.h"

#include "engine/drawing/canvas.h"
#include "levelkit/locks/dial.h"
#include "levelkit/locks/lock.h"

COMPONENT(HintWay, "way", "points");

namespace {
constexpr float usualDistance = 100, shortestHold = 2, secondsOfTurn = 2;
constexpr float fingerSpeed = 600, rubbingWidth = 50;  // canvas units

float Length(const std::vector<Vec2>& way) {
  float length = 0;
  for (size_t i = 1; i < way.size(); ++i) length += Distance(way[i - 1], way[i]);
  return length;
}

// The way is in world units and the speed in canvas units, hence the division. 1200 canvas units
// take 2 seconds; short ways still take half a second.
Stroke Along(std::vector<Vec2> way) {
  const float seconds = std::max(0.5f, Length(way) / Canvas::WorldUnit() / fingerSpeed);
  return {std::move(way), seconds};
}

Stroke Arc(Vec2 centre, Vec2 from, float degrees) {
  Stroke arc{{}, secondsOfTurn * std::max(0.25f, std::abs(degrees) / 360)};
  // Steps of at most 10 degrees: 45 degrees make 5 pieces of 9, and take the least time, 0.5
  // seconds.
  const int pieces = static_cast<int>(std::abs(degrees) / 10) + 1;
  for (int i = 0; i <= pieces; ++i)
    arc.way.push_back(Matrix::Of(centre, degrees * i / pieces, {1, 1}) * (from - centre));
  return arc;
}

/// To and fro over the object's rectangle, from top to bottom.
Stroke Rubbing(const Node& object) {
  const Rect area = object.LocalRect();
  // A height of 120 gives 3 rows, in the middle of each third. Even rows run from left to right
  // and odd ones back, between 5 and 95 percent of the width.
  const int rows = static_cast<int>(area.height / rubbingWidth) + 1;
  std::vector<Vec2> way;
  for (int row = 0; row < rows; ++row) {
    const float y = area.y + area.height * (1 - (row + 0.5f) / rows);
    for (const int side : {row % 2, 1 - row % 2})
      way.push_back(object.ToWorld({area.x + area.width * (0.05f + 0.9f * side), y}));
  }
  return Along(way);
}

/// The types that are a shape; none for those that show a code.
std::optional<Stroke> Shape(const Td_Help::Param& row, const Node& object) {
  // A column with fewer than two numbers counts as no offset.
  const auto offset = [](const std::vector<float>& column) {
    return column.size() < 2 ? Vec2{} : Vec2{column[0], column[1]} * Canvas::WorldUnit();
  };
  const Vec2 at = Vec2(object.Position()) + offset(row.Offset1);
  const float reach = (row.Distance != 0 ? row.Distance : usualDistance) * Canvas::WorldUnit();
  const Vec2 left{-reach, 0}, up{0, reach};
  switch (static_cast<HelpType>(row.Type)) {
    case HelpType::Press: {
      const Ref<InputItem> item = object.GetAbove<InputItem>();
      // Holds half a second longer than the item needs, but at least 2 seconds: a need of 3 gives
      // 3.5, a need of 1 gives 2.
      return Stroke{{at}, std::max(shortestHold, item ? item->pressNeedTime + 0.5f : 0)};
    }
    case HelpType::Circle:  // it starts where the object's top points, so on a hand of a clock
      return Arc(at, Matrix::Of(at, object.Rotation(), {1, 1}) * up, row.Rotate != 0 ? row.Rotate : -360);
    case HelpType::LeftDown:
      return Along({at, at + left, at + left - up});
    case HelpType::UpLeft:
      return Along({at, at + up, at + up + left});
    case HelpType::PressMove:
      // Without an Offset2 the finger goes to the right by reach.
      return Stroke{{at, at + (row.Offset2.size() < 2 ? -left : offset(row.Offset2))}, shortestHold};
    case HelpType::Rope:  // aslant, to cross one that hangs and one that is stretched alike
      return Along({at + left + up / 2, at - left - up / 2});
    case HelpType::FingerMoveLoop:
      if (row.Distance == 0 && object.Size() != Vec2{}) return Rubbing(object);
      return Along({at, at + left, at - left, at + left, at - left, at + left, at - left, at});
    default:
      return {};
  }
}

/// The place of the code that a type shows on a dial; -1 for all other types.
int DialledPlace(HelpType type) {
  // Works by the order of HelpType, where the types of both dials stand in one row: Password76_2
  // gives 1, Password93_1 gives 0.
  if (type < HelpType::Password76_1 || type > HelpType::Password93_4) return -1;
  const HelpType firstPlace = type < HelpType::Password93_1 ? HelpType::Password76_1 : HelpType::Password93_1;
  return static_cast<int>(type) - static_cast<int>(firstPlace);
}

/// Takes a key on a dial round to the mark, with the clock.
std::vector<Stroke> Dialling(const Node& key) {
  const Ref<Dial> dial = key.GetAbove<Dial>();
  if (!dial || !dial->mark) return {};
  const Vec2 pivot = dial->node.Position(), from = key.Position(), to = dial->mark->Position();
  const float degrees = AngleBetween(from - pivot, to - pivot);
  // Keeps the turn negative, with the clock: 90 becomes -270 and -90 stays. A key already at the
  // mark goes a full round.
  return {Arc(pivot, from, degrees > -1 ? degrees - 360 : degrees)};
}

std::vector<Stroke> CodeOf(const Lock& lock, HelpType type) {
  std::vector<Vec2> places;
  for (const int number : lock.code) {
    // One number without a key makes the whole code impossible to show.
    if (!lock.KeyOf(number)) return {};
    places.push_back(lock.KeyOf(number)->Position());
  }
  if (const int place = DialledPlace(type); place >= 0)
    return place < std::ssize(places) ? Dialling(*lock.KeyOf(lock.code[place])) : std::vector<Stroke>{};
  if (type == HelpType::Password91_1) return {Along(places)};
  std::vector<Stroke> taps;
  for (const Vec2 place : places) taps.push_back({{place}});
  return taps;
}
}  // namespace

Vec2 Stroke::At(float part) const {
  // Walks off the length piece by piece. With two pieces of 100 and part 0.75, 150 are left, then
  // 50, so the point is halfway along the second. A way of one point, or part 1, ends at the last
  // point; the way must not be empty.
  float left = Length(way) * part;
  for (size_t i = 1; i < way.size(); ++i) {
    const float piece = Distance(way[i - 1], way[i]);
    if (left < piece) return Lerp(way[i - 1], way[i], left / piece);
    left -= piece;
  }
  return way.back();
}

std::vector<Stroke> GestureAt(const Td_Help::Param& row, const Node& object) {
  std::optional<Stroke> stroke = Shape(row, object);
  if (const Ref<HintWay> own = object.Get<HintWay>()) {
    std::vector<Vec2> way;
    for (const Vec2 point : own->points) way.push_back(object.ToWorld(point));
    if (!way.empty()) stroke = Along(way);
    // Seconds without points only change the time of a shape; a code keeps its own times.
    if (stroke && own->seconds > 0) stroke->seconds = own->seconds;
  }
  if (stroke) return {*stroke};
  // A lock at or above the object goes before one below it.
  const Ref<Lock> lock = object.GetAbove<Lock>() ? object.GetAbove<Lock>() : object.GetBelow<Lock>();
  return lock ? CodeOf(*lock, static_cast<HelpType>(row.Type)) : std::vector<Stroke>{};
}
