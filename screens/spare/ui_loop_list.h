#pragma once

#include <any>
#include <deque>
#include <vector>

#include "core/named_enum.h"
#include "engine/widgets/scroll_view.h"

NAMED_ENUM(Direction, Horizontal, Vertical)

/// A cell of a UILoopList. Real lists derive theirs from it, to show what it holds and whether it is
/// selected.
class UILoopItem : public Component {
 public:
  virtual void Data(const std::any& element) { data = element; }
  virtual const std::any& GetData() const { return data; }
  virtual void SetSelected(bool /*isSelected*/) {}
  void UpdateItem(int index) { itemIndex = index; }

  int itemIndex = 0;

 private:
  std::any data;
};

/// A long list in a scroll view with only as many cells as show: those that leave it at one end come in again
/// at the other. It sits on the content, and copies its cell, a hidden child.
class UILoopList : public Component {
 public:
  void Data(std::vector<std::any> list);
  /// Takes all cells away and scrolls back to the start.
  void Reset();
  void SetSelectedIndex(int index);
  /// Empty while nothing is selected.
  std::any GetSelectedData() const;
  /// Scrolls so that this line is the last one to show.
  void SetIndexToBottom(int line);
  Callback<UILoopItem&> onSelectedEvent;

  void Created() override;
  void EveryFrame() override;

 private:
  /// Rows and columns.
  struct Grid {
    int rows, columns;
  };
  bool IsVertical() const { return direction == Direction::Vertical; }
  Vec2 CellRect() const { return m_Cell->Size() + Vec2{cellGapX, cellGapY}; }
  float CellScale() const { return IsVertical() ? CellRect().y : CellRect().x; }
  /// Cells side by side in a line, across the way in which the list scrolls.
  int PageScale() const { return static_cast<int>(IsVertical() ? m_Page.y : m_Page.x); }
  int Lines(int elements) const { return (elements + PageScale() - 1) / PageScale(); }
  int LinesOfPage() const { return static_cast<int>(IsVertical() ? m_Page.x : m_Page.y); }
  float MaxPrevPos() const;
  void setBound(int lines);
  Vec2 getPosByIndex(int index) const;
  void createItem(int index);
  void updateItem(int index, UILoopItem& cell);
  void OnClick(Ref<UILoopItem> cell);

  float topPadding = Scene("topPadding", 0.0f), bottomPadding = Scene("bottomPadding", 0.0f);
  Ref<Node> m_Cell = Scene("cell");
  Vec2 m_Page = Scene("page", Vec2{1, 3});  // rows and columns that show at once
  Direction direction = Scene("direction", Direction::Vertical);
  int m_BufferNo = Scene("buffer", 0);  // lines beyond a page
  float cellGapX = Scene("cellGapX", 10.0f), cellGapY = Scene("cellGapY", 30.0f);

  std::deque<Ref<UILoopItem>> m_InstantiateItems;  // in the order of the list
  std::vector<Ref<UILoopItem>> m_oldItems;         // at rest
  std::vector<std::any> m_Datas;
  float m_PrevPos = 0;     // how far the cells have followed the scrolling
  int m_CurrentIndex = 0;  // the first line that has cells
  bool isFirst = true;
  int selected = -1;
};

/// Shows a UILoopList at work: a thousand numbers.
class UILoopListEzample : public Component {
 public:
  void FirstFrame() override;

 private:
  void OnSelected(UILoopItem& item);
  Ref<UILoopList> uiList = Scene("uiList");
};
