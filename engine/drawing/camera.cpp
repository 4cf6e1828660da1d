/*
 * Keeps the main camera apart from those with layers of their own, which draw into pictures.
 * DrawTargets goes through the latter and paints from the list that Canvas::InOrder() collected
 * last, so that has to run first, as Canvas::Draw() sees to.
 */
#include "engine/drawing/camera.h"

#include <SDL.h>

#include "engine/drawing/canvas.h"
#include "engine/scene/layer.h"
#include "engine/scene/scene.h"
#include "engine/system/window.h"

COMPONENT(Camera, "camera");

namespace {
Ref<Camera> main;
std::vector<const Camera*> withLayers;
}  // namespace

Camera::Camera() {
  const std::vector<std::string> names = Scene("layers", std::vector<std::string>());
  for (const std::string& name : names) layers |= Layer::Mask(Layer::Named(name));
  if (layers == 0) {
    ::main = this;
  } else {
    withLayers.push_back(this);
  }
}

// Finds nothing to erase for a camera without layers.
Camera::~Camera() { std::erase(withLayers, this); }

Ref<Camera> Camera::Main() { return ::main; }

unsigned Camera::TakenLayers() {
  unsigned all = 0;
  for (const Camera* camera : withLayers) all |= camera->layers;
  return all;
}

int Camera::DrawTargets() {
  int calls = 0;
  for (const Camera* camera : withLayers)
    if (camera->IsRunning() && camera->target) calls += camera->DrawTarget();
  return calls;
}

namespace {
/// What has been drawn over nothing is as dark as it is transparent. The graphics card can take that into
/// account; without one the colours are restored.
void RestoreColours(SDL_Renderer* renderer, Texture& texture, int width, int height) {
  const Pixels pixels(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
  if (!pixels) return;
  SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGBA32, pixels->pixels, pixels->pitch);
  auto* pixel = static_cast<uint8_t*>(pixels->pixels);
  for (int i = 0; i < width * height; ++i, pixel += 4) {
    const int alpha = pixel[3];
    // Zero cannot be divided by, and full alpha would change nothing.
    if (alpha == 0 || alpha == 255) continue;
    // White at alpha 128 is stored as 128 and becomes 255 again. The limit catches rounding: 130
    // would give 258.
    for (int part = 0; part < 3; ++part)
      pixel[part] = static_cast<uint8_t>(std::min(255, pixel[part] * 255 / alpha));
  }
  texture.Write({0, 0, width, height}, pixels->pixels, pixels->pitch);
}
}  // namespace

int Camera::DrawTarget() const {
  SDL_Renderer* renderer = Window::Renderer();
  const Vec2 pixels = target->size * Window::PixelsPerUnit();
  const int width = static_cast<int>(pixels.x), height = static_cast<int>(pixels.y);
  if (renderer) {
    Texture& texture = target->texture;
    if (!texture.Get() ||
        std::exchange(target->pixelsPerUnit, Window::PixelsPerUnit()) != Window::PixelsPerUnit())
      texture = Texture(width, height, Texture::Target);
    SDL_SetRenderTarget(renderer, texture.Get());
    // Clears to full transparency, so that only what is drawn covers anything.
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 0);
    SDL_RenderClear(renderer);
  }
  const float unit = Window::PixelsPerUnit() / Canvas::WorldUnit();
  // Puts the world's origin in the middle of the picture and turns y round, as pixels count
  // downwards. With 0.5 pixels to a canvas unit of 0.05 world units, a world unit takes 10 pixels.
  const int calls = Canvas::DrawLayers(layers, {unit, 0, 0, -unit, pixels.x / 2, pixels.y / 2});
  if (renderer) {
    // Before the target is reset, because the pixels are read from whichever target is set.
    if (Window::IsSoftware()) RestoreColours(renderer, target->texture, width, height);
    SDL_SetRenderTarget(renderer, nullptr);
  }
  return calls;
}
