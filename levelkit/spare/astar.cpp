/*
 * Searches a grid for the shortest way by A*, and can paint cells for inspection. StartMake clears
 * the old marks, rebuilds the cells, runs FindPath and reads the way back through the parents of
 * the cells. The closed list and those parents are pointers into the map, so pointers from At hold
 * only until the next search. The painting methods show the state that the last search left.
 */
#include "levelkit/spare/astar.h"

#include <algorithm>

#include "engine/drawing/image.h"
#include "engine/drawing/text.h"
#include "engine/scene/loop.h"

COMPONENT(Astar);

namespace {
constexpr float cellWidth = 100;
}

std::vector<Vec3> Astar::StartMake(const std::vector<std::vector<int>>& map0, Vec3 start, Vec3 end) {
  for (const Ref<Node>& mark : std::exchange(objList, {}))
    if (mark) mark->Destroy();
  InitMap(map0);
  // Places are rounded to the nearest cell, 2.4 to 2. The second coordinate is read from y here,
  // while the returned way carries it in z.
  Point* from = At(static_cast<int>(std::lround(start.x)), static_cast<int>(std::lround(start.y)));
  Point* to = At(static_cast<int>(std::lround(end.x)), static_cast<int>(std::lround(end.y)));
  if (!from || !to) return {};
  FindPath(*from, *to);
  return GetPathPoints1(*from, *to);
}

std::vector<Vec3> Astar::GetPathPoints1(const Point&, const Point& end) const {
  std::vector<Vec3> path;
  // This runs from the end back to the start, whose parent is null. An end that was never reached
  // has no parent either, so it stands alone.
  for (const Point* at = &end; at; at = at->Parent) path.emplace_back(at->mapPointX, 0.5f, at->mapPointY);
  std::ranges::reverse(path);
  return path;
}

void Astar::InitMap(const std::vector<std::vector<int>>& map0) {
  mapWidth = static_cast<int>(map0.size());
  // The first column sets the height for all, so no other may be shorter.
  mapHeight = map0.empty() ? 0 : static_cast<int>(map0[0].size());
  map.clear();
  closeList.clear();
  for (int x = 0; x < mapWidth; ++x)
    for (int y = 0; y < mapHeight; ++y) map.emplace_back(x, y).IsWall = map0[x][y] == 0;
}

Point* Astar::At(int x, int y) {
  const bool isInside = x >= 0 && x < mapWidth && y >= 0 && y < mapHeight;
  // Cells lie column by column: with a height of 5, cell (2, 3) is at 13.
  return isInside ? &map[x * mapHeight + y] : nullptr;
}

// It may stop as soon as the end is open. Each step costs 1 and H never exceeds the steps that
// remain, so the cell that opens the end already lies on a shortest way. If start and end are the
// same cell, the loop does not run.
void Astar::FindPath(Point& start, Point& end) {
  std::vector<Point*> openList{&start};
  const auto isIn = [](const std::vector<Point*>& list, Point* cell) {
    return std::ranges::find(list, cell) != list.end();
  };
  while (!openList.empty() && !isIn(openList, &end)) {
    // Among equal costs the cell that was opened first is taken.
    const auto least = std::ranges::min_element(openList, {}, &Point::F);
    Point* current = *least;
    openList.erase(least);
    closeList.push_back(current);
    constexpr int steps[][2] = {{0, 1}, {0, -1}, {1, 0}, {-1, 0}};
    for (const auto& [right, up] : steps) {
      Point* next = At(current->mapPointX + right, current->mapPointY + up);
      if (!next || next->IsWall || isIn(closeList, next)) continue;
      const float g = current->G + 1;
      if (!isIn(openList, next)) {
        // H has to be set before UpdateParent, which adds it into F. Going from (0, 0) to (3, 2),
        // cell (1, 0) gets H 4, G 1 and F 5.
        next->H =
            std::abs(end.MapVector2.x - next->MapVector2.x) + std::abs(end.MapVector2.y - next->MapVector2.y);
        next->UpdateParent(current, g);
        openList.push_back(next);
      } else if (g < next->G) {
        next->UpdateParent(current, g);
      }
    }
  }
}

// -- Painting

void Astar::Put(Ref<Node> mark, int x, int y) {
  // The place is set after the move to the new parent, so it counts from there: cell (2, 3) lies
  // at (200, 300).
  mark->SetParent(Loop::Root().Find("GameFaced"), Keep::Local);
  mark->SetLocalPosition(Vec2{static_cast<float>(x), static_cast<float>(y)} * cellWidth);
  mark->SetActive(true);
  objList.push_back(mark);
}

void Astar::PaintSceneCube(int x, int y, Color color) {
  const Ref<Node> square = Node::Create("Cube", node);
  square->Add<Image>()->color = color;
  square->SetSize({cellWidth, cellWidth});
  Put(square, x, y);
}

void Astar::PaintTest(int x, int y, const Point& cell) {
  // Reached cells cost at least 1. The start keeps 0 and gets no card either.
  if (cell.F <= 0) return;
  const Ref<Node> card = testObj->Copy();
  // Cells are compared by address, so this needs the cell from At and not a copy.
  const bool isClosed = std::ranges::count(closeList, &cell) > 0;
  card->Find("BlueImage")->SetActive(!isClosed);
  card->Find("RedImage")->SetActive(isClosed);
  for (const auto& [label, cost] : {std::pair{"F", cell.F}, {"G", cell.G}, {"H", cell.H}})
    card->Find(label)->Get<Text>()->text = std::to_string(std::lround(cost));
  Put(card, x, y);
}
