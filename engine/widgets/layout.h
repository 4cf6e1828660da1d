#pragma once

#include "engine/scene/scene.h"

/// Puts the children of its object in order whenever one comes, goes or changes its size. Hidden and dying
/// ones do not count. Between two such changes they can be moved freely.
class Layout : public Component {
 public:
  Vec2 gap = Scene("gap", Vec2{});
  /// Free room between the children and the edge of the object.
  Vec2 padding = Scene("padding", Vec2{});
  /// Where they stand in an object that is larger: 0, 0 is the lower left corner, 1, 1 the upper right one.
  Vec2 align = Scene("align", Vec2{0.5f, 0.5f});
  /// Whether the object takes the size that they need.
  bool fits = Scene("fits", false);

  /// Does it now, for code that needs the new places at once.
  void Arrange();
  void Animate() override;

 protected:
  struct Item {
    Handle child;
    Vec2 size;
    Vec2 at;  // its upper left corner, to the right of and below that of the whole
  };
  /// Gives every item its place and returns the size of the whole. `room` is the width that there is.
  virtual Vec2 Place(std::vector<Item>& items, float room) const = 0;

 private:
  void Count();

  std::vector<Item> items;
  std::vector<std::pair<Handle, Vec2>> known;  // children and their sizes at the last time
  Vec2 knownSize;
};

/// From left to right.
class RowLayout final : public Layout {
  Vec2 Place(std::vector<Item>& items, float room) const override;

  /// More children than there is room for move closer together, and overlap if they must.
  bool squeezes = Scene("squeezes", false);
};

/// From top to bottom.
class ColumnLayout final : public Layout {
  Vec2 Place(std::vector<Item>& items, float room) const override;
};

/// In rows of equal cells, from the upper left on.
class GridLayout final : public Layout {
 public:
  /// The first child's size when the scene says nothing.
  Vec2 cell = Scene("cell", Vec2{});
  /// As many as there is room for when it is 0.
  int columns = Scene("columns", 0);

 private:
  Vec2 Place(std::vector<Item>& items, float room) const override;
};
