#pragma once

#include <vector>

#include "engine/drawing/contour.h"

struct SDL_Surface;

/// What an area is filled with: one colour, or colours that run into each other along a way.
struct Paint {
  struct Stop {
    float at;  // from 0 to 1
    Color color;
  };
  std::vector<Stop> stops;   // none paints nothing
  Matrix toWay{0, 0, 0, 0};  // the x that it gives for a pixel tells how far along the way that lies
};

/// Fills areas of a picture in memory, with smooth edges. Its work grows with the length of the edges and the
/// pixels that are painted, not with the size of the picture: a place of hundreds of shapes stays quick.
class Raster {
 public:
  /// Of 32-bit pixels (SDL_PIXELFORMAT_RGBA32).
  explicit Raster(SDL_Surface& picture);

  /// Where contours lie within each other, even-odd leaves every second one empty; otherwise only those that
  /// run the other way round are holes.
  void Fill(const std::vector<Contour>& contours, const Paint& paint, bool isEvenOdd);
  /// Gives empty pixels the colour of a painted neighbour, so that smooth scaling mixes no black into the
  /// edges. To be called last.
  void Finish();

 private:
  /// What a piece of an edge adds to the coverage of its own pixel, and of all to the right of it.
  struct Cell {
    int x;
    float own, after;
  };
  void AddEdge(Vec2 from, Vec2 to);
  void AddToRow(std::vector<Cell>& row, float left, float right, float height) const;
  uint32_t* Row(int y) const;

  SDL_Surface& picture;
  std::vector<std::vector<Cell>> rows;
  int firstRow, endRow = 0;  // of those that have cells
};
