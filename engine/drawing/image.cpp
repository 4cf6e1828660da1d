/*
 * Shows pictures and textures in the rectangle of their object. Image::Draw picks the way: a clock
 * fan, a plain rectangle, tiles, nine pieces around borders, or a single quad. It draws `shown`,
 * not `sprite`, so whatever changes the sprite or the material has to go through SetMaterial,
 * which chooses `shown` anew. RawImage draws its texture whole.
 */
#include "engine/drawing/image.h"

COMPONENT(Image, "picture", "sprite");
COMPONENT(RawImage, "rawImage", "texture");

// The names stand in the order of the enumerators, because the index is cast to one. `out` counts
// only when the result is true.
bool EnumFromName(std::string_view name, FillFrom& out) {
  constexpr std::string_view names[] = {"left", "right", "bottom", "top", "clock"};
  const auto found = std::ranges::find(names, name);
  out = static_cast<FillFrom>(found - names);
  return found != std::end(names);
}

void FromScene(const SceneItem& item, Repeat& out) {
  if (item.IsText() && item.Text() == "sideways")
    out = Repeat::Sideways;
  else
    out = item.Truth() ? Repeat::BothWays : Repeat::No;
}

Image::Image() {
  // Must be asked before SetSize, which would hide that the scene gave no size.
  isNative = sprite && node.Size() == Vec2{};
  if (isNative) node.SetSize(sprite->Size());
  if (sprite) node.SuggestPivot(sprite->Point());
  SetMaterial(material);
}

void Image::SetSprite(SpriteRef to) {
  // Compared before the old sprite is replaced. An object that has been resized since keeps its
  // size.
  const bool fits = isNative && sprite && node.Size() == sprite->Size();
  sprite = std::move(to);
  SetMaterial(material);
  if (fits) SetNativeSize();
}

void Image::SetNativeSize() {
  if (!sprite) return;
  node.SetSize(sprite->Size());
  node.SuggestPivot(sprite->Point());
}

void Image::SetMaterial(const Material& to) {
  material = to;
  // Falls back to the coloured picture when there is no grey one; without a sprite `shown` is null
  // and Draw makes a plain rectangle.
  shown = sprite && to.isGrey ? sprite->Grey() : nullptr;
  if (!shown) shown = sprite;
}

// -- Drawing

namespace {
/// The part of a rectangle that a fill leaves.
Rect Part(const Rect& whole, float fill, FillFrom from) {
  // Filling a width of 200 to 0.25 from the right leaves 50, moved 150 to the right. Clock changes
  // nothing here.
  Rect part = whole;
  if (from == FillFrom::Left || from == FillFrom::Right) part.width *= fill;
  if (from == FillFrom::Bottom || from == FillFrom::Top) part.height *= fill;
  if (from == FillFrom::Right) part.x += whole.width - part.width;
  if (from == FillFrom::Top) part.y += whole.height - part.height;
  return part;
}
}  // namespace

void Image::Draw(Painter& painter) {
  const Rect whole = node.LocalRect();
  const float part = std::clamp(fill, 0.0f, 1.0f);
  if (part == 0) return;
  // A full clock goes on below like any other picture, so DrawClock can count on a fill between 0
  // and 1.
  if (part < 1 && fillFrom == FillFrom::Clock) return DrawClock(painter);
  const Rect over = Part(whole, part, fillFrom);
  if (!shown) return painter.Plain(node.WorldMatrix(), over, color);
  if (repeat != Repeat::No) return DrawRepeated(painter);
  if (shown->Corners() != Sprite::Borders{}) return DrawStretched(painter, over);
  // The same part is taken of the picture as of the rectangle, so it is cut off and not squeezed.
  painter.Picture(*shown, node.WorldMatrix(), over, color, Part({0, 0, 1, 1}, part, fillFrom));
}

void Image::DrawStretched(Painter& painter, const Rect& over) const {
  const Vec2 size = shown->Size();
  const auto [left, right, top, bottom] = shown->Corners();
  // Where only the width stretches, the ends grow with the height.
  const float grown = top + bottom > 0 ? 1 : over.height / size.y;
  // Never narrower than both ends: with ends of 20 each, a fill that leaves 10 still draws 40.
  // From the right the surplus goes to the left, so the right edge stays.
  const float width = std::max(over.width, (left + right) * grown);
  const float x = fillFrom == FillFrom::Right ? over.x + over.width - width : over.x;
  // Borders of 40 in a height of 20 are halved, or the rows would cross.
  const float squeezed = top + bottom > over.height ? over.height / (top + bottom) : 1;
  const float columns[] = {x, x + left * grown, x + width - right * grown, x + width};
  const float rows[] = {over.y, over.y + bottom * squeezed, over.y + over.height - top * squeezed,
                        over.y + over.height};
  const float fromColumns[] = {0, left / size.x, 1 - right / size.x, 1};
  const float fromRows[] = {0, bottom / size.y, 1 - top / size.y, 1};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect to{columns[column], rows[row], columns[column + 1] - columns[column],
                    rows[row + 1] - rows[row]};
      const Rect from{fromColumns[column], fromRows[row], fromColumns[column + 1] - fromColumns[column],
                      fromRows[row + 1] - fromRows[row]};
      // Borders of zero give empty pieces; with left and right ones alone, three of the nine are
      // drawn.
      if (to.width > 0 && to.height > 0) painter.Picture(*shown, node.WorldMatrix(), to, color, from);
    }
  }
}

void Image::DrawRepeated(Painter& painter) const {
  const Rect whole = node.LocalRect();
  const Vec2 size{shown->Size().x, repeat == Repeat::Sideways ? whole.height : shown->Size().y};
  // The height is a divisor below, and sideways it comes from the rectangle, which may be flat.
  if (size.y <= 0) return;
  const Vec2 first = -(node.Pivot() * size);  // one lies as if it were alone
  // Steps back by whole tiles to the edge or just before it: with tiles of 40, a first one at -20
  // and the edge at -50, it starts at -60.
  const float left = first.x - std::ceil((first.x - whole.x) / size.x) * size.x;
  const float low = first.y - std::ceil((first.y - whole.y) / size.y) * size.y;
  for (float y = low; y < whole.y + whole.height; y += size.y) {
    for (float x = left; x < whole.x + whole.width; x += size.x) {
      const Rect part = Intersection({x, y, size.x, size.y}, whole);
      // The tile at -60 is cut at -50, so it shows its picture from 0.25 on, 0.75 wide.
      const Rect from{(part.x - x) / size.x, (part.y - y) / size.y, part.width / size.x,
                      part.height / size.y};
      if (part.width > 0 && part.height > 0) painter.Picture(*shown, node.WorldMatrix(), part, color, from);
    }
  }
}

void Image::DrawClock(Painter& painter) const {
  const Rect whole = node.LocalRect();
  const Sprite::Place place = shown ? shown->OnPage() : Sprite::Place{};
  // Enough for the centre, the top, four corners and the end, which make five triangles.
  Painter::Corner corners[7];
  int indices[15], count = 0;
  const auto add = [&](Vec2 at) {  // from -1, -1 in the lower left corner to 1, 1
    const Vec2 part = (at + Vec2{1, 1}) / 2;
    corners[count++] = {
        node.ToWorld({whole.x + part.x * whole.width, whole.y + part.y * whole.height}),
        {place.area.x + part.x * place.area.width, place.area.y + (1 - part.y) * place.area.height},
        color};
  };
  // Stretches a direction until it meets the edge of the square: a turn of 1/8 gives 1, 1 and a
  // turn of 1/4 gives 1, 0.
  const auto edge = [&](float turn) {
    const Vec2 way{std::sin(turn * 2 * pi), std::cos(turn * 2 * pi)};
    add(way / std::max(std::abs(way.x), std::abs(way.y)));
  };
  add({0, 0});
  edge(0);
  // Corners already passed keep the outline square: a fill of 0.4 adds two, which makes five
  // points and three triangles.
  for (const float corner : {1 / 8.0f, 3 / 8.0f, 5 / 8.0f, 7 / 8.0f})
    if (corner < fill) edge(corner);
  edge(fill);
  for (int i = 0; i < count - 2; ++i)
    indices[i * 3] = 0, indices[i * 3 + 1] = i + 1, indices[i * 3 + 2] = i + 2;
  painter.Triangles(place.page, {corners, static_cast<size_t>(count)},
                    {indices, static_cast<size_t>(count - 2) * 3});
}

// -- Textures

RawImage::RawImage() {
  if (texture && node.Size() == Vec2{}) node.SetSize(texture->Size());
}

void RawImage::Draw(Painter& painter) {
  if (texture) painter.Picture(*texture, node.WorldMatrix(), node.LocalRect(), color);
}
