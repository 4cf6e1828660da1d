/*
 * Takes pictures of a play in an offscreen window and joins them into one sheet. Begin adds the
 * Film node only when FILM is set; Animate then saves and reloads a picture each half second, and
 * Destroyed pastes them together. All go to the same file, so the sheet replaces the last picture
 * there.
 */
#include "tests/levels/film.h"

#include <SDL_image.h>

#include "engine/scene/loop.h"
#include "engine/system/window.h"

namespace {
const char* file() { return std::getenv("FILM"); }
constexpr float interval = 0.5f, height = 480;
constexpr int columns = 8;

std::shared_ptr<SDL_Surface> Own(SDL_Surface* surface) { return {surface, SDL_FreeSurface}; }
}  // namespace

void Film::Begin(Vec2 window) {
  if (!file()) return;
  Window::OpenOffscreen(window * (height / window.y));
  Node::Create("film", Loop::Root())->Add<Film>();
}

void Film::Animate() {
  // With three pictures taken, the next is due at 1.5 s. One that could not be saved leaves the
  // number as it was and is tried again in the next frame.
  if (Time::Now() < static_cast<float>(pictures.size()) * interval) return;
  Window::Show();
  if (Window::Save(file())) pictures.push_back(Own(IMG_Load(file())));
}

void Film::Destroyed() {
  Window::Close();
  if (pictures.empty()) return;
  // Rows are rounded up: 17 pictures in 8 columns need (17 + 7) / 8 = 3.
  const int width = pictures[0]->w + 8, rows = (static_cast<int>(pictures.size()) + columns - 1) / columns;
  const auto sheet = Own(SDL_CreateRGBSurfaceWithFormat(0, width * columns, (pictures[0]->h + 8) * rows, 32,
                                                        SDL_PIXELFORMAT_RGBA32));
  for (int i = 0; i < static_cast<int>(pictures.size()); ++i) {
    SDL_Rect place{i % columns * width, i / columns * (pictures[0]->h + 8), 0, 0};
    SDL_BlitSurface(pictures[i].get(), nullptr, sheet.get(), &place);
  }
  IMG_SavePNG(sheet.get(), file());
}
