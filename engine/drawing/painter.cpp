#include "engine/drawing/painter.h"

#include <SDL.h>

#include "engine/drawing/atlas.h"
#include "engine/system/window.h"

// -- Collecting

Painter::Batch& Painter::BatchFor(SDL_Texture* texture) {
  const std::optional<Rect> clip = clips.empty() ? std::nullopt : std::optional(clips.back());
  if (batches.empty() || batches.back().texture != texture || batches.back().clip != clip)
    batches.push_back({texture, clip, corners.size(), indices.size()});
  return batches.back();
}

void Painter::Triangles(SDL_Texture* texture, std::span<const Corner> added, std::span<const int> order) {
  // Plain shapes take the white spot of the page in use, so that they need no call of their own.
  const Vec2* white = nullptr;
  if (!texture && !batches.empty() && (white = Atlas::WhiteSpot(batches.back().texture)))
    texture = batches.back().texture;
  const int first = static_cast<int>(corners.size() - BatchFor(texture).firstCorner);
  for (Corner corner : added) {
    if (white) corner.onPage = *white;
    corners.push_back(corner);
  }
  for (const int index : order) indices.push_back(first + index);
}

void Painter::Quad(SDL_Texture* texture, const Matrix& toWorld, const Rect& over, const Rect& onPage,
                   Color color) {
  // Only a wrong scale makes a picture of a hundred windows, and SDL would ask for memory to match.
  const float area =
      toWorld.Direction({over.width, 0}).Length() * toWorld.Direction({0, over.height}).Length();
  if (!(area < 500000)) return;
  // Without a graphics card SDL miscounts in large pictures that are turned; quarters are small enough.
  constexpr float largest = 12;
  const bool isUpright = toWorld.b == 0 && toWorld.a > 0 && toWorld.d > 0;
  if (Window::IsSoftware() && !isUpright && area > largest * largest) {
    const Vec2 half{over.width / 2, over.height / 2}, pageHalf{onPage.width / 2, onPage.height / 2};
    for (const Vec2 at : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}})
      Quad(texture, toWorld, {over.x + at.x * half.x, over.y + at.y * half.y, half.x, half.y},
           {onPage.x + at.x * pageHalf.x, onPage.y + (1 - at.y) * pageHalf.y, pageHalf.x, pageHalf.y}, color);
    return;
  }
  const auto corner = [&](float x, float y) {
    return Corner{toWorld * Vec2{over.x + x * over.width, over.y + y * over.height},
                  {onPage.x + x * onPage.width, onPage.y + (1 - y) * onPage.height},
                  color};
  };
  const Corner four[] = {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
  // Without a graphics card SDL copies the picture as it is when its triangles part at a falling diagonal.
  // That is right and quick for upright pictures only.
  static constexpr int orders[2][6] = {{0, 1, 2, 0, 2, 3}, {1, 0, 3, 1, 3, 2}};
  const Vec2 diagonal = toWorld.Direction({over.width, -over.height});
  const bool isFalling = diagonal.x * diagonal.y < 0;
  const auto& order = orders[isFalling == isUpright];
  Triangles(texture, four, order);
}

void Painter::Picture(const Sprite& sprite, const Matrix& toWorld, const Rect& over, Color color) {
  const Sprite::Place place = sprite.OnPage();
  if (place.page || !Window::Renderer()) Quad(place.page, toWorld, over, place.area, color);
}

void Painter::Picture(const Sprite& sprite, const Matrix& toWorld, const Rect& over, Color color,
                      const Rect& area) {
  const auto [page, all] = sprite.OnPage();
  if (!page && Window::Renderer()) return;
  const Rect part{all.x + area.x * all.width, all.y + (1 - area.y - area.height) * all.height,
                  area.width * all.width, area.height * all.height};
  Quad(page, toWorld, over, part, color);
}

void Painter::Plain(const Matrix& toWorld, const Rect& over, Color color) {
  Quad(nullptr, toWorld, over, {}, color);
}

void Painter::Clip(const Rect& world) {
  Rect clip = world;
  if (!clips.empty()) clip = Intersection(clip, clips.back());
  clips.push_back(clip);
}
void Painter::Unclip() { clips.pop_back(); }

// -- Sending

namespace {
SDL_Color Bytes(Color color) {
  const auto byte = [](float part) {
    return static_cast<uint8_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f);
  };
  return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

void SetClip(SDL_Renderer* renderer, const std::optional<Rect>& clip, const Matrix& toPixels) {
  if (!clip) {
    SDL_RenderSetClipRect(renderer, nullptr);
    return;
  }
  const Vec2 low = toPixels * Vec2{clip->x, clip->y},
             high = toPixels * Vec2{clip->x + clip->width, clip->y + clip->height};
  const int left = static_cast<int>(std::lround(low.x)), top = static_cast<int>(std::lround(high.y));
  const SDL_Rect area{left, top, static_cast<int>(std::lround(high.x)) - left,
                      static_cast<int>(std::lround(low.y)) - top};
  SDL_RenderSetClipRect(renderer, &area);
}

/// Whether the colours of a texture are as much darker as they are transparent.
bool HasAlphaInside(SDL_Texture* texture) {
  SDL_BlendMode mode = SDL_BLENDMODE_BLEND;
  if (texture) SDL_GetTextureBlendMode(texture, &mode);
  return mode != SDL_BLENDMODE_BLEND;
}

const std::vector<SDL_Vertex>& ToVertices(std::span<const Painter::Corner> corners, const Matrix& toPixels,
                                          bool hasAlphaInside) {
  static std::vector<SDL_Vertex> vertices;
  vertices.clear();
  for (const Painter::Corner& corner : corners) {
    Vec2 at = toPixels * corner.at;
    // Without a graphics card, neighbours that meet between two pixels would leave a gap.
    if (Window::IsSoftware()) at = {std::round(at.x), std::round(at.y)};
    const auto [r, g, b, a] = corner.color;
    const Color color = hasAlphaInside ? Color{r * a, g * a, b * a, a} : corner.color;
    vertices.push_back({{at.x, at.y}, Bytes(color), {corner.onPage.x, corner.onPage.y}});
  }
  return vertices;
}
}  // namespace

int Painter::Finish(const Matrix& toPixels) {
  const int calls = static_cast<int>(batches.size());
  if (SDL_Renderer* renderer = Window::Renderer()) {
    batches.push_back({nullptr, {}, corners.size(), indices.size()});  // the end of the last one
    for (int i = 0; i < calls; ++i) {
      const Batch &batch = batches[i], &next = batches[i + 1];
      if (i == 0 || batch.clip != batches[i - 1].clip) SetClip(renderer, batch.clip, toPixels);
      const auto own = std::span(corners).subspan(batch.firstCorner, next.firstCorner - batch.firstCorner);
      const std::vector<SDL_Vertex>& vertices = ToVertices(own, toPixels, HasAlphaInside(batch.texture));
      SDL_RenderGeometry(renderer, batch.texture, vertices.data(), static_cast<int>(vertices.size()),
                         &indices[batch.firstIndex], static_cast<int>(next.firstIndex - batch.firstIndex));
    }
    SDL_RenderSetClipRect(renderer, nullptr);
  }
  corners.clear(), indices.clear(), batches.clear();
  return calls;
}
