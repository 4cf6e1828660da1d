/*
 * Opens the place the game is drawn into, a window or a picture in memory, and shows each frame
 * there. Open and OpenOffscreen both begin with Close and end in Started, which tells the canvas
 * its size and has the sprites drawn to fit. Handle passes on changes of size, and Show then draws
 * the canvas, presents it and, in memory, scales the result down. The renderer and the surfaces
 * are shared by all functions here, and most of them accept that there is none.
 */
#include "engine/system/window.h"

#include <SDL.h>
#include <SDL_image.h>

#include <chrono>
#include <thread>

#include "engine/drawing/atlas.h"
#include "engine/drawing/canvas.h"
#include "engine/system/log.h"
#include "engine/system/picture_memory.h"

namespace Window {
namespace {
constexpr int finer = 2;  // pixels drawn for one of a picture in memory, each way
constexpr std::chrono::milliseconds shortestFrame{10};

SDL_Window* window = nullptr;
SDL_Renderer* renderer = nullptr;
Pixels drawn;     // what is drawn into without a window
Pixels finished;  // the same in the size asked for
bool isSoftware = false;
// Rises with each renderer that is opened, reset or closed, so that whoever keeps textures can
// tell that theirs are gone.
unsigned generation = 0;
float pixelsPerUnit = 1;
std::chrono::steady_clock::time_point lastFit;

void Fit() {
  int width = 0, height = 0;
  SDL_GetRendererOutputSize(renderer, &width, &height);
  Canvas::SetWindow({static_cast<float>(width), static_cast<float>(height)});
  lastFit = std::chrono::steady_clock::now();
}

/// Draws the pictures in the size that the canvas has now.
void FitPictures() {
  // Pixels for one unit of the canvas: an area 1920 pixels high for a screen of 960 units needs 2.
  // Sprites are drawn again only when this changes.
  const float needed = Canvas::WindowArea().height / Canvas::ScreenSize().y;
  if (needed == pixelsPerUnit) return;
  pixelsPerUnit = needed;
  RedrawSprites();
}

void Started() {
  ++generation;
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(renderer, &info);
  isSoftware = info.flags & SDL_RENDERER_SOFTWARE;
  // Fit comes first, because FitPictures reckons with the area that the canvas derives from the
  // window.
  Fit();
  FitPictures();
}
}  // namespace

namespace {
/// SDL goes on without a screen, with a driver that shows nothing. Only who asks for that one by name gets
/// it.
bool HasScreen() {
  const bool isChosen = SDL_getenv("SDL_VIDEODRIVER");
  // Without this folder there is no Wayland, but its library would complain on its own.
  if (std::string_view(SDL_GetPlatform()) == "Linux" && !isChosen && !SDL_getenv("XDG_RUNTIME_DIR"))
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,KMSDRM");
  // SDL chooses its driver here, so the hint above has to be set by now.
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return isChosen || (driver != "offscreen" && driver != "dummy" && driver != "evdev");
}

void MakeWindow(const std::string& title, int samples) {
  SDL_Rect screen{};
  SDL_GetDisplayUsableBounds(0, &screen);
  // Nine tenths of the usable height: 1080 gives a window of 972 by 546, upright at 9 to 16.
  const int height = std::min(1920, screen.h * 9 / 10);
  // These count only for windows made afterwards, so a try with other samples needs a new window.
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
  SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
  if (window) SDL_DestroyWindow(window);
  window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, height * 9 / 16,
                            height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (window) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC);
}
}  // namespace

bool Open(const std::string& title) {
  Close();
  SetUpPictureMemory();
  if (!HasScreen()) {
    LogError("The game needs a screen for its window, and there is none.");
    Close();
    return false;
  }
  MakeWindow(title, 4);  // smooth edges, where the graphics card has them
  // The renderer is missing whether the window or the renderer itself failed. The second try does
  // without smooth edges.
  if (!renderer) MakeWindow(title, 0);
  if (!renderer) {
    LogError("The game's window cannot be opened: ", SDL_GetError());
    Close();
    return false;
  }
  Started();
  return true;
}

void OpenOffscreen(Vec2 pixels) {
  Close();
  SetUpPictureMemory();
  const int width = static_cast<int>(pixels.x), height = static_cast<int>(pixels.y);
  finished.reset(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32));
  // For a picture of 100 by 200 this one has 200 by 400, and the canvas is given that finer size.
  drawn.reset(SDL_CreateRGBSurfaceWithFormat(0, width * finer, height * finer, 32, SDL_PIXELFORMAT_RGBA32));
  if (drawn && finished) renderer = SDL_CreateSoftwareRenderer(drawn.get());
  if (!renderer) return LogError("no picture of ", width, " x ", height, " to draw into: ", SDL_GetError());
  Started();
}

void Close() {
  // The renderer goes first, since it draws into the window or into `drawn`.
  if (renderer) SDL_DestroyRenderer(renderer);
  if (window) SDL_DestroyWindow(window);
  renderer = nullptr, window = nullptr;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  drawn.reset(), finished.reset();
  ++generation;
  Atlas::StartAnew();
}

void Handle(const SDL_Event& event) {
  // Only the canvas follows at once; Show redraws the sprites when the size has come to rest.
  if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Fit();
  // The renderer is still the same, but its textures are lost, so it counts as a new one.
  if (event.type == SDL_RENDER_DEVICE_RESET) Started();
}

Vec2 ToScreen(Vec2 inWindow) {
  // Events count in the window's own units, of which a fine screen has fewer than pixels.
  int width = 0, height = 0;
  Vec2 scale{1, 1};
  if (window) {
    SDL_GetWindowSize(window, &width, &height);
    int pixelWidth = 0, pixelHeight = 0;
    SDL_GetRendererOutputSize(renderer, &pixelWidth, &pixelHeight);
    // A window without any size would mean dividing by zero.
    if (width > 0 && height > 0)
      scale = {static_cast<float>(pixelWidth) / width, static_cast<float>(pixelHeight) / height};
  }
  const Rect& area = Canvas::WindowArea();
  const Vec2 pixel = inWindow * scale;
  // Turns the height around, as the screen counts upwards from the area's lower edge. With 2
  // pixels to a window unit, an area of 1000 by 2000 pixels at the origin and a screen 1000 units
  // high, (100, 200) becomes pixel (200, 400) and then (100, 800).
  return Vec2{pixel.x - area.x, area.y + area.height - pixel.y} * (Canvas::ScreenSize().y / area.height);
}

// -- Showing

namespace {
/// Each pixel becomes the mean of those drawn for it.
void ScaleDown(const SDL_Surface& from, SDL_Surface& to) {
  for (int y = 0; y < to.h; ++y) {
    auto* out = static_cast<uint8_t*>(to.pixels) + y * to.pitch;
    // Counts bytes, not pixels: x / 4 is the pixel and x % 4 its colour channel. Byte 9 in row 3
    // is the second channel of pixel 2, the mean of columns 4 and 5 in rows 6 and 7.
    for (int x = 0; x < to.w * 4; ++x) {
      int sum = 0;
      for (int row = 0; row < finer; ++row)
        for (int column = 0; column < finer; ++column)
          sum += static_cast<const uint8_t*>(
              from.pixels)[(y * finer + row) * from.pitch + ((x / 4) * finer + column) * 4 + x % 4];
      out[x] = static_cast<uint8_t>(sum / (finer * finer));
    }
  }
}

void WaitForNextFrame() {
  static auto last = std::chrono::steady_clock::now();
  // Keeps to 100 frames a second at most, even where the renderer does not wait for the screen.
  // After a slow frame it returns at once, and the time lost is not made up.
  std::this_thread::sleep_until(last + shortestFrame);
  last = std::chrono::steady_clock::now();
}
}  // namespace

int Show() {
  // While the player pulls at the window's edge, the old pictures do.
  constexpr std::chrono::milliseconds rest{300};
  // Each change of size sets lastFit anew, so the sprites follow 300 milliseconds after the last
  // one.
  if (window && std::chrono::steady_clock::now() - lastFit > rest) FitPictures();
  if (renderer) {
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    // Clears the whole window, whatever the viewport, which leaves the bars beside the canvas
    // black.
    SDL_RenderClear(renderer);
    const Rect& area = Canvas::WindowArea();
    const SDL_Rect withoutBars{static_cast<int>(area.x), static_cast<int>(area.y),
                               static_cast<int>(std::ceil(area.width)),
                               static_cast<int>(std::ceil(area.height))};
    SDL_RenderSetViewport(renderer, &withoutBars);
  }
  const int calls = Canvas::Draw();
  // Presenting also carries out the drawing that SDL has queued, so ScaleDown must not read the
  // surface before.
  if (renderer) SDL_RenderPresent(renderer);
  if (drawn) ScaleDown(*drawn, *finished);
  // Without a window frames follow each other as fast as they are drawn.
  if (window) WaitForNextFrame();
  return calls;
}

bool Save(const std::filesystem::path& png) {
  // This holds what the last Show left in it.
  if (finished && IMG_SavePNG(finished.get(), png.c_str()) == 0) return true;
  LogError(png.string(), ": ", finished ? SDL_GetError() : "nothing is drawn into memory");
  return false;
}

Color PixelAt(int x, int y) {
  // Outside the picture, or without one, the answer is a fully transparent black.
  if (!finished || x < 0 || y < 0 || x >= finished->w || y >= finished->h) return {0, 0, 0, 0};
  const auto* pixel = static_cast<const uint8_t*>(finished->pixels) + y * finished->pitch + x * 4;
  return Color{static_cast<float>(pixel[0]), static_cast<float>(pixel[1]), static_cast<float>(pixel[2]),
               static_cast<float>(pixel[3])} *
         (1 / 255.0f);
}

SDL_Renderer* Renderer() { return renderer; }
bool IsSoftware() { return isSoftware; }
unsigned Generation() { return generation; }
float PixelsPerUnit() { return pixelsPerUnit; }
}  // namespace Window
