#pragma once

#include "engine/drawing/graphic.h"

/// The one canvas on which the whole game lives, and the camera that shows it.
///
/// It shows at least 1080 x 1920 canvas units, centred: 1080 wide in windows taller than 9:16, 1920 high in
/// wider ones. The camera sees 96 world units of height in every window. A screen point is counted in canvas
/// units from the lower left corner of what the window shows.
class Canvas : public Component {
 public:
  static constexpr float worldHeight = 96;

  Canvas();
  /// The canvas of the running game.
  static Ref<Canvas> Main();
  /// The visible size, in canvas units. Every "screen width" and "screen height" of the game is this.
  static Vec2 ScreenSize();
  /// Fits the canvas to a window; windows wider than 3:4 or narrower than 9:21 get bars.
  static void SetWindow(Vec2 pixels);
  /// The part of the window that it fills, in pixels from the upper left corner.
  static const Rect& WindowArea();

  static Vec2 ScreenToWorld(Vec2 screen);
  static Vec2 WorldToScreen(Vec2 world);
  /// The point under a screen point in an object's local units.
  static Vec2 ScreenToLocal(Vec2 screen, const Node& object);
  /// World units of a canvas unit.
  static float WorldUnit() { return worldHeight / ScreenSize().y; }

  /// Everything that shows, from back to front. The list holds until the next call.
  static const std::vector<Shown>& InOrder();
  /// Draws everything and returns the number of draw calls.
  static int Draw();
  /// Draws what lies on some layers, through a view that turns world units into pixels.
  static int DrawLayers(unsigned layers, const Matrix& toPixels);

 private:
  static void Collect(const Node& from, Surroundings how);
  void Fit();
};
