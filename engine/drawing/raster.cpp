/*
 * Fills contours by adding up signed pieces of their edges. Fill cuts each edge into cells, one
 * list for each row of pixels; a cell tells what it adds to its own pixel and to all right of it.
 * Fill then sorts a row's cells, sums them from left to right and paints single pixels at the
 * edges and whole runs between them. The cells are used up by each Fill, so that the next shape
 * starts with empty rows. Finish works on the pixels alone, after the last shape.
 */
#include "engine/drawing/raster.h"

#include <SDL.h>

#include <bit>

namespace {
struct Pixel {
  uint8_t r, g, b, a;
};
// A mask made from the bytes themselves, so that it fits whatever the machine's byte order is.
constexpr auto alphaBits = std::bit_cast<uint32_t>(Pixel{0, 0, 0, 255});

uint8_t Byte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); }

// The stops must be in order and at least one. `next` lies strictly beyond `way` and `last` does
// not, so the division is never by zero, even where two stops share a place.
Color ColorAt(const std::vector<Paint::Stop>& stops, float way) {
  const auto next = std::ranges::upper_bound(stops, way, {}, &Paint::Stop::at);
  if (next == stops.begin()) return next->color;
  const Paint::Stop& last = *std::prev(next);
  return next == stops.end() ? last.color
                             : Lerp(last.color, next->color, (way - last.at) / (next->at - last.at));
}

/// Lays a colour over pixels, which may themselves be transparent.
void Cover(std::span<uint32_t> pixels, Color color, float coverage) {
  const uint32_t alpha = Byte(color.a * coverage);
  if (alpha == 0) return;
  const auto solid = std::bit_cast<uint32_t>(Pixel{Byte(color.r), Byte(color.g), Byte(color.b), 255});
  if (alpha == 255) return static_cast<void>(std::ranges::fill(pixels, solid));
  // Most pixels are like the one before.
  uint32_t under = ~pixels.front(), mixed = 0;
  // `under` began as the opposite of the first pixel, so that one is always mixed.
  for (uint32_t& pixel : pixels) {
    if (pixel != under) {
      under = pixel;
      const auto below = std::bit_cast<Pixel>(under), above = std::bit_cast<Pixel>(solid);
      // `both` is the new alpha times 255, `share` the new colour's part of it in 32768ths. Over
      // an empty pixel the share is all 32768, so nothing of its colour gets in; alpha 128 over an
      // opaque one gives 16448, about half.
      const uint32_t both = alpha * 255 + below.a * (255 - alpha), share = (alpha * 255 << 15) / both;
      const auto mix = [&](uint32_t from, uint32_t to) {
        return static_cast<uint8_t>((from * ((1 << 15) - share) + to * share + (1 << 14)) >> 15);
      };
      mixed = std::bit_cast<uint32_t>(Pixel{mix(below.r, above.r), mix(below.g, above.g),
                                            mix(below.b, above.b), static_cast<uint8_t>((both + 127) / 255)});
    }
    pixel = mixed;
  }
}

void PaintRun(uint32_t* row, int y, int from, int to, const Paint& paint, float coverage) {
  // Less than 1/512 would round to an alpha of 0 anyway. This also drops what rounding leaves of
  // sums that should be 0.
  if (from >= to || coverage < 1 / 512.0f) return;
  if (paint.stops.size() == 1) return Cover({row + from, row + to}, paint.stops[0].color, coverage);
  const int step = paint.toWay.a == 0 ? to - from : 1;  // a sky has one colour a row
  for (int x = from; x < to; x += step)
    Cover({row + x, row + x + step}, ColorAt(paint.stops, (paint.toWay * Vec2{x + 0.5f, y + 0.5f}).x),
          coverage);
}
}  // namespace

Raster::Raster(SDL_Surface& picture) : picture(picture), rows(picture.h), firstRow(picture.h) {}

uint32_t* Raster::Row(int y) const {
  return reinterpret_cast<uint32_t*>(static_cast<char*>(picture.pixels) + y * picture.pitch);
}

// Edges that go down count as positive, those that go up as negative. Level ones add nothing:
// their slope is not finite.
void Raster::AddEdge(Vec2 from, Vec2 to) {
  const float sign = from.y < to.y ? 1 : -1;
  if (sign < 0) std::swap(from, to);
  const float top = std::max(from.y, 0.0f), bottom = std::min(to.y, static_cast<float>(picture.h));
  const float slope = (to.x - from.x) / (to.y - from.y);
  if (!(top < bottom) || !std::isfinite(slope)) return;
  int y = static_cast<int>(top);
  firstRow = std::min(firstRow, y);
  // An edge from 1.25 to 3.5 gives row 1 a height of 0.75, row 2 one of 1 and row 3 one of 0.5.
  // `y` ends as 4, one past the last row.
  for (float upper = top; upper < bottom; upper = ++y) {
    const float lower = std::min(y + 1.0f, bottom);
    const float a = from.x + (upper - from.y) * slope, b = from.x + (lower - from.y) * slope;
    AddToRow(rows[y], std::min(a, b), std::max(a, b), sign * (lower - upper));
  }
  endRow = std::max(endRow, y);
}

void Raster::AddToRow(std::vector<Cell>& row, float left, float right, float height) const {
  const auto width = static_cast<float>(picture.w);
  if (left >= width) return;
  // Left of the picture an edge still counts for the whole row; right of it, for nothing.
  if (right <= 0) return row.push_back({0, height, height});
  const auto add = [&](int x, float from, float to, float part) {
    // The pixel's part to the right of the edge: an upright edge at 2.25 covers 0.75 of pixel 2
    // and all of those after it.
    row.push_back({x, part * (x + 1 - (from + to) / 2), part});
  };
  int x = static_cast<int>(std::max(left, 0.0f));
  // Upright edges end here at the latest, so the division below has a width above 0.
  if (left >= 0 && right <= x + 1) return add(x, left, right, height);
  const float rise = height / (right - left);
  if (left < 0) row.push_back({0, -left * rise, -left * rise});
  for (float from = std::max(left, 0.0f); from < std::min(right, width); from = ++x) {
    const float to = std::min(x + 1.0f, right);
    add(x, from, to, (to - from) * rise);
  }
}

void Raster::Fill(const std::vector<Contour>& contours, const Paint& paint, bool isEvenOdd) {
  if (paint.stops.empty()) return;
  // Each contour is filled as if closed, from its last point back to the first.
  for (const auto& [points, isClosed] : contours)
    for (size_t i = 0; i < points.size(); ++i) AddEdge(points[i], points[i + 1 < points.size() ? i + 1 : 0]);
  const auto coverage = [&](float windings) {
    // Even-odd takes the distance to the nearest even number: 1.5 gives 0.5, 2 gives 0 and 3 gives
    // 1. The other rule gives 1 for both 2 and 3.
    return isEvenOdd ? std::abs(std::remainder(windings, 2.0f)) : std::min(std::abs(windings), 1.0f);
  };
  for (int y = firstRow; y < endRow; ++y) {
    std::vector<Cell>& cells = rows[y];
    std::ranges::sort(cells, {}, &Cell::x);
    float windings = 0;
    for (auto cell = cells.begin(); cell != cells.end();) {
      const int x = cell->x;
      // An area from 2.25 to 5.5 paints pixel 2 at 0.75, then 3 and 4 in full as a run, then pixel
      // 5 at 1 - 0.5.
      float own = windings;
      for (; cell != cells.end() && cell->x == x; ++cell) own += cell->own, windings += cell->after;
      PaintRun(Row(y), y, x, x + 1, paint, coverage(own));
      PaintRun(Row(y), y, x + 1, cell == cells.end() ? picture.w : cell->x, paint, coverage(windings));
    }
    cells.clear();
  }
  firstRow = picture.h, endRow = 0;
}

void Raster::Finish() {
  const int last = picture.w - 1;
  for (int y = 0; y < picture.h; ++y) {
    uint32_t* row = Row(y);
    uint32_t common = ~0u;
    for (int x = 0; x <= last; ++x) common &= row[x];
    // A row without any transparent pixel has nothing to fill.
    if ((common & alphaBits) == alphaBits) continue;
    const uint32_t *above = Row(std::max(y - 1, 0)), *below = Row(std::min(y + 1, picture.h - 1));
    for (int x = 0; x <= last; ++x) {
      if (row[x] & alphaBits) continue;
      const uint32_t around[] = {above[x], below[x], row[std::max(x - 1, 0)], row[std::min(x + 1, last)]};
      if (!((around[0] | around[1] | around[2] | around[3]) & alphaBits)) continue;
      // Alpha stays 0, so a pixel filled here does not count as painted for its neighbours, and
      // colour spreads by one pixel only.
      row[x] = *std::ranges::find_if(around, [](uint32_t pixel) { return pixel & alphaBits; }) & ~alphaBits;
    }
  }
}
