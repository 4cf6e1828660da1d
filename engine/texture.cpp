/*
 * Holds one SDL texture and the number of the window it was made in. Writing and destroying go
 * through Get, which yields null once the numbers differ, so a texture of an earlier window is
 * left alone.
 */
#include "engine/texture.h"

#include <SDL.h>

#include <utility>

#include "engine/log.h"
#include "engine/window.h"

Texture::Texture(int width, int height, Kind kind) : window(Window::Generation()) {
  if (!Window::Renderer()) return;
  // The order must follow Kind, whose value is the index: Still, Changing, Target.
  constexpr SDL_TextureAccess access[] = {SDL_TEXTUREACCESS_STATIC, SDL_TEXTUREACCESS_STREAMING,
                                          SDL_TEXTUREACCESS_TARGET};
  texture = SDL_CreateTexture(Window::Renderer(), SDL_PIXELFORMAT_RGBA32, access[kind], width, height);
  if (!texture) {
    LogError("no texture of ", width, " x ", height, ": ", SDL_GetError());
    return;
  }
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
}

Texture& Texture::operator=(Texture&& other) noexcept {
  // The old texture goes to the other object, whose destructor deals with it.
  std::swap(texture, other.texture);
  std::swap(window, other.window);
  return *this;
}

Texture::~Texture() {
  if (SDL_Texture* mine = Get()) SDL_DestroyTexture(mine);
}

SDL_Texture* Texture::Get() const { return window == Window::Generation() ? texture : nullptr; }

void Texture::Write(int x, int y, const SDL_Surface& pixels) {
  const SDL_Rect area{x, y, pixels.w, pixels.h};
  if (SDL_Texture* mine = Get()) SDL_UpdateTexture(mine, &area, pixels.pixels, pixels.pitch);
}
