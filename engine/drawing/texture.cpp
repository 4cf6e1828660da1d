/*
 * Keeps an SDL texture together with the generation of the window in which it was made. Writing
 * and destroying both go through Get(), so once the generation has changed they leave the old
 * pointer alone.
 */
#include "engine/drawing/texture.h"

#include <SDL.h>

#include <utility>

#include "engine/system/log.h"
#include "engine/system/window.h"

namespace {
// Adds the source colour as it is and keeps 1 - alpha of what lies below. Half-transparent white,
// stored as 0.5, adds 0.5; the usual blending would multiply it by alpha again and add 0.25.
const SDL_BlendMode withAlphaInside = SDL_ComposeCustomBlendMode(
    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
    SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

Texture::Texture(int width, int height, Kind kind) : window(Window::Generation()) {
  if (!Window::Renderer()) return;
  texture =
      SDL_CreateTexture(Window::Renderer(), SDL_PIXELFORMAT_RGBA32,
                        kind == Target ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC, width, height);
  if (!texture) {
    LogError("no texture of ", width, " x ", height, ": ", SDL_GetError());
    return;
  }
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  // What has been drawn into a target has its alpha in its colours already. (Refused without a graphics
  // card.)
  if (kind == Target) SDL_SetTextureBlendMode(texture, withAlphaInside);
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
}

Texture& Texture::operator=(Texture&& other) noexcept {
  std::swap(texture, other.texture);
  std::swap(window, other.window);
  return *this;
}

Texture::~Texture() {
  // SDL frees a renderer's textures along with the renderer, so a stale pointer must not be
  // destroyed a second time.
  if (SDL_Texture* mine = Get()) SDL_DestroyTexture(mine);
}

SDL_Texture* Texture::Get() const { return window == Window::Generation() ? texture : nullptr; }

void Texture::Write(const SDL_Rect& area, const void* pixels, int pitch) {
  if (SDL_Texture* mine = Get()) SDL_UpdateTexture(mine, &area, pixels, pitch);
}
