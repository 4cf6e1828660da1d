/*
 * Turns curves into short straight pieces, and lines drawn with a pen into the contours around
 * their strokes. Pen::Trace() hands each line to TraceWhole(), or to TraceDashes(), which cuts it
 * up and passes every drawn dash on to TraceWhole(). That one walks along both sides, with a joint
 * at each corner and a cap at each open end. Joints divide by the distance between neighbours, so
 * they rely on Contour::Add() dropping points that coincide.
 */
#include "engine/drawing/contour.h"

#include <stdexcept>

namespace {
constexpr float tolerance = 0.05f;  // pixels that a straight piece may be off its curve

// From 1 to 1000; a wanted number that is not a number gives 1 as well.
int Pieces(float wanted) { return wanted > 1 ? static_cast<int>(std::min(std::ceil(wanted), 1000.0f)) : 1; }
float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
// Compares squares: points closer than about 0.003 count as one.
bool AreSame(Vec2 a, Vec2 b) { return Dot(a - b, a - b) < 1e-5f; }
}  // namespace

// -- Curves

void Contour::Add(Vec2 point) {
  if (points.empty() || !AreSame(point, points.back())) points.push_back(point);
}

void Contour::AddCurve(Vec2 pull, Vec2 secondPull, Vec2 end) {
  // The curve goes on from the last point, so there must be one.
  const Vec2 start = points.back();
  const float bend =
      std::max((start - pull * 2 + secondPull).Length(), (pull - secondPull * 2 + end).Length());
  // The error shrinks with the square of the number of pieces: a bend of 60 needs the root of 900,
  // so 30 pieces.
  const int pieces = Pieces(std::sqrt(0.75f * bend / tolerance));
  for (int i = 1; i <= pieces; ++i) {
    const float t = static_cast<float>(i) / pieces, u = 1 - t;
    Add(start * (u * u * u) + pull * (3 * u * u * t) + secondPull * (3 * u * t * t) + end * (t * t * t));
  }
}

void Contour::AddArc(const Matrix& ellipse, float from, float by) {
  const float radius = std::max(ellipse.Direction({1, 0}).Length(), ellipse.Direction({0, 1}).Length());
  // A piece over an angle a strays by about radius * a * a / 8. Half a turn at radius 40 takes 32
  // pieces.
  const int pieces = Pieces(std::abs(by) * std::sqrt(radius / (8 * tolerance)));
  for (int i = 1; i <= pieces; ++i) {
    const float angle = from + by * i / pieces;
    Add(ellipse * Vec2{std::cos(angle), std::sin(angle)});
  }
}

// -- Pens

namespace {
/// From a line to the edge that is being traced.
Vec2 Aside(Vec2 way, const Pen& pen) { return Vec2{way.y, -way.x} * (pen.width / 2); }

void AddRound(Contour& edge, Vec2 middle, Vec2 arm, float by) {
  edge.AddArc({arm.x, arm.y, -arm.y, arm.x, middle.x, middle.y}, 0, by);
}

void AddJoint(Contour& edge, Vec2 before, Vec2 at, Vec2 after, const Pen& pen) {
  constexpr float longestMiter = 4;  // half widths
  const float inLength = Distance(before, at), outLength = Distance(at, after);
  const Vec2 in = (at - before) / inLength, out = (after - at) / outLength;
  const float sine = Cross(in, out), cosine = Dot(in, out);
  // The traced edge lies on the side that the line turns towards.
  const bool isInside = sine < 0;
  // The edges of both pieces end where they meet, if they do so near enough.
  const float reach = pen.width / 2 * std::abs(sine);
  // Inside, both pieces must be long enough to reach the meeting point: at a right angle with
  // width 10, at least 5 each. Outside, a miter may be 4 half widths long; other joints get a
  // plain corner only where the turn is too slight to see.
  const bool isMitered = isInside ? reach <= std::min(inLength, outLength) * (1 + cosine)
                         : pen.joint == Pen::Joint::Miter ? 2 <= longestMiter * longestMiter * (1 + cosine)
                                                          : pen.width * (1 - cosine) < 4 * tolerance;
  // With width 2, a turn from 1, 0 to 0, 1 gives the corner at + {1, -1}. Near a full reversal the
  // divisor nears zero, hence the limit.
  if (isMitered && cosine > -0.99f) return edge.Add(at + (Aside(in, pen) + Aside(out, pen)) / (1 + cosine));
  edge.Add(at + Aside(in, pen));
  if (isInside) {
    edge.Add(at);
  } else if (pen.joint == Pen::Joint::Round) {
    AddRound(edge, at, Aside(in, pen), std::atan2(std::abs(sine), cosine));
  }
  edge.Add(at + Aside(out, pen));
}

void AddCap(Contour& edge, Vec2 at, Vec2 way, const Pen& pen) {
  const Vec2 aside = Aside(way, pen);
  if (pen.cap == Pen::Cap::Square) at += way * (pen.width / 2);
  edge.Add(at + aside);
  // Half a turn from one side to the other, by way of the front.
  if (pen.cap == Pen::Cap::Round) AddRound(edge, at, aside, pi);
  edge.Add(at - aside);
}

/// Along one side and back along the other. A closed line has an edge for each.
void TraceWhole(Contour line, const Pen& pen, std::vector<Contour>& edges) {
  auto& points = line.points;
  // The ring closes by wrapping its indices; a repeated first point would make a piece without
  // length.
  if (line.isClosed && points.size() > 1 && AreSame(points.front(), points.back())) points.pop_back();
  const size_t count = points.size();
  if (count == 0) return;
  const bool isRing = line.isClosed && count > 1;
  for (const bool isBack : {false, true}) {
    if (isRing || !isBack) edges.emplace_back();
    for (size_t i = isRing ? 0 : 1; i + (isRing ? 0 : 1) < count; ++i)
      AddJoint(edges.back(), points[(i + count - 1) % count], points[i], points[(i + 1) % count], pen);
    // A single point has no direction, so it gets one cap to the right and one to the left, which
    // make a dot.
    const Vec2 way =
        count > 1 ? (points.back() - points[count - 2]).Normalized() : Vec2{isBack ? -1.0f : 1, 0};
    if (!isRing) AddCap(edges.back(), points.back(), way, pen);
    // The second round then runs the other way, along the other side and to the other end.
    std::ranges::reverse(points);
  }
}

void TraceDashes(Contour line, const Pen& pen, std::vector<Contour>& edges) {
  constexpr size_t mostDashes = 2000;  // one wrong digit can ask for more than there is memory
  // Lets the dashes run along the closing side too; Add() ignores it if the line already ends
  // there.
  if (line.isClosed) line.Add(line.points.front());
  // Even turns are drawn, odd ones are gaps. With an odd number of lengths they swap roles every
  // time round.
  size_t turn = 0;
  float left = pen.dashes[0];
  Contour dash{{line.points.front()}};
  for (size_t i = 1; i < line.points.size(); ++i) {
    const Vec2 to = line.points[i], way = (to - line.points[i - 1]).Normalized();
    constexpr float longest = 1e5f;  // far beyond any picture
    float ahead = std::min(longest, Distance(line.points[i - 1], to));
    // A side of 10 with dashes 4, 2 is drawn from 0 to 4 and from 6 to 10. What is left of a
    // length carries on round the corner.
    for (; ahead > left; left = pen.dashes[++turn % pen.dashes.size()]) {
      if (edges.size() > mostDashes) throw std::runtime_error("a shape has too many dashes");
      ahead -= left;
      dash.Add(to - way * ahead);
      if (turn % 2 == 0) TraceWhole(dash, pen, edges);
      dash = {{dash.points.back()}};
    }
    left -= ahead;
    dash.Add(to);
  }
  if (turn % 2 == 0) TraceWhole(dash, pen, edges);
}
}  // namespace

std::vector<Contour> Pen::Trace(const std::vector<Contour>& lines) const {
  // Without a length above 0.1 the line is drawn whole. So TraceDashes() can count on a first
  // length.
  const bool isDashed = std::ranges::any_of(dashes, [](float length) { return length > 0.1f; });
  std::vector<Contour> edges;
  for (const Contour& line : lines)
    if (width > 0 && !line.points.empty()) (isDashed ? TraceDashes : TraceWhole)(line, *this, edges);
  return edges;
}
