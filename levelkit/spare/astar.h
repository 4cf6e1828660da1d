#pragma once

#include <memory>
#include <vector>

#include "engine/math.h"
#include "engine/scene/scene.h"

/// One cell of the grid that Astar searches.
class Point {
 public:
  Point(int mapX, int mapY, Point* parent = nullptr)
      : Parent(parent), mapPointX(mapX), mapPointY(mapY), MapVector2{float(mapX), float(mapY)} {}

  Point* Parent;  // the cell before it on the best known way, or null
  float F = 0, G = 0, H = 0;
  int mapPointX, mapPointY;
  Vec2 MapVector2;
  bool IsWall = false;

  void UpdateParent(Point* parent, float g) {
    Parent = parent;
    G = g;
    F = H + g;
  }
};

/// Finds the shortest way between two cells of a grid, in steps up, down, right and left.
class Astar : public Component {
 public:
  /// Cells are walls where `map0[x][y]` is 0. The way holds both ends, each cell as (x, 0.5, y); when there
  /// is none it holds the end alone. Ends outside the grid have no way at all.
  std::vector<Vec3> StartMake(const std::vector<std::vector<int>>& map0, Vec3 start, Vec3 end);
  /// The way of the last search once more.
  std::vector<Vec3> GetPathPoints1(const Point& start, const Point& end) const;

  // -- For looking at a search. Both paint on the object "GameFaced", a cell 100 units wide; the next search
  // takes it all away.

  void PaintSceneCube(int x, int y, Color color);
  /// A copy of `testObj` with the costs of a cell in its texts "F", "G" and "H", on its "BlueImage" while
  /// the cell is open and its "RedImage" once it is closed. Nothing for a cell that the search never reached.
  void PaintTest(int x, int y, const Point& cell);
  /// A cell of the last search; null outside the grid.
  Point* At(int x, int y);

 private:
  void InitMap(const std::vector<std::vector<int>>& map0);
  void FindPath(Point& start, Point& end);
  void Put(Ref<Node> mark, int x, int y);

  int mapWidth = 0, mapHeight = 0;
  std::vector<Point> map;  // column by column
  std::vector<Point*> closeList;
  Ref<Node> testObj = Scene("testObj", none);
  std::vector<Ref<Node>> objList;  // what has been painted
};
