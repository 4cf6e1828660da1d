#pragma once

#include <filesystem>
#include <string>

#include "engine/math.h"

struct SDL_Renderer;
union SDL_Event;

/// Where the game shows: a window, or a picture in memory on a machine without a screen. Without either, as
/// in most tests, the game runs and draws nothing.
namespace Window {
/// False on a machine without a screen, after one line that says so.
bool Open(const std::string& title);
/// Draws into memory instead, finer than asked for and scaled down, so that edges are smooth.
void OpenOffscreen(Vec2 pixels);
void Close();

/// Tells it of a change of its size.
void Handle(const SDL_Event& event);
/// The screen point, in canvas units from the lower left corner, of a place in the window.
Vec2 ToScreen(Vec2 inWindow);
/// Draws what stands on the canvas and shows it; waits where that would be more than 100 frames a second.
/// Returns the number of draw calls.
int Show();

/// The picture in memory, as a PNG file; false with an error line when it cannot be written.
bool Save(const std::filesystem::path& png);
/// One pixel of it, counted from the upper left corner.
Color PixelAt(int x, int y);

/// Null while nothing is open.
SDL_Renderer* Renderer();
/// Whether the processor draws, not a graphics card.
bool IsSoftware();
/// Counts windows: textures belong to the one in which they were made.
unsigned Generation();
/// Pixels that a picture needs for a canvas unit.
float PixelsPerUnit();
}  // namespace Window
