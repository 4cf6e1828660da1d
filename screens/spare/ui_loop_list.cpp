/*
 * Shows a long list with few cells by carrying lines of them from one end to the other as the
 * content scrolls. Data sizes the content for the whole list and fills the first cells; EveryFrame
 * then follows the scrolling line by line. m_InstantiateItems stays in list order, and m_PrevPos
 * stays at minus m_CurrentIndex times CellScale, so the two must change together. Cells taken away
 * by Reset wait in m_oldItems until createItem needs them.
 */
#include "screens/spare/ui_loop_list.h"

#include "engine/system/log.h"
#include "engine/widgets/button.h"

COMPONENT(UILoopItem);
COMPONENT(UILoopList);
COMPONENT(UILoopListEzample);

void UILoopList::Created() {
  const Ref<ScrollView> view = node.GetAbove<ScrollView>();
  view->isHorizontal = !IsVertical();
  view->isVertical = IsVertical();
  // Anchored at the top left, because getPosByIndex counts from there, with lines going down as
  // negative y.
  node.SetAnchors({0, 1}, {0, 1});
  node.SetPivot({0, 1});
  node.SetAnchoredPosition({0, 0});
}

// The selection is kept, so the next data shows the same index as selected.
void UILoopList::Reset() {
  for (const Ref<UILoopItem>& cell : m_InstantiateItems) {
    cell->node.SetActive(false);
    m_oldItems.push_back(cell);
  }
  m_InstantiateItems.clear();
  m_PrevPos = 0;
  m_CurrentIndex = 0;
  node.SetAnchoredPosition({0, 0});
}

void UILoopList::Data(std::vector<std::any> list) {
  Reset();
  m_Datas = std::move(list);
  const int count = static_cast<int>(m_Datas.size());
  // At least a page long, even for a short or empty list. With three cells in a line, 1000
  // elements need 334 lines.
  setBound(std::max(Lines(count), LinesOfPage()));
  const int cells = std::min(count, (LinesOfPage() + m_BufferNo) * PageScale());
  for (int i = 0; i < cells; ++i) {
    createItem(i);
    updateItem(i, *m_InstantiateItems[i]);
  }
}

// The distance after which the last page shows. It is zero or negative when everything fits on one
// page, and then the forward loop in EveryFrame never starts.
float UILoopList::MaxPrevPos() const {
  return static_cast<float>(Lines(static_cast<int>(m_Datas.size())) - LinesOfPage()) * CellScale();
}

void UILoopList::setBound(int lines) {
  const float length = static_cast<float>(lines) * CellScale(), padding = topPadding + bottomPadding;
  const float breadth = static_cast<float>(PageScale()) * (IsVertical() ? CellRect().x : CellRect().y);
  node.SetSize(IsVertical() ? Vec2{breadth, length + padding} : Vec2{length, breadth + padding});
}

Vec2 UILoopList::getPosByIndex(int index) const {
  const int line = index / PageScale(), place = index % PageScale();
  const Vec2 cell = CellRect();
  if (IsVertical())
    return {cell.x * static_cast<float>(place), -cell.y * static_cast<float>(line) - topPadding};
  return {cell.x * static_cast<float>(line), -cell.y * static_cast<float>(place)};
}

void UILoopList::createItem(int index) {
  Ref<UILoopItem> cell;
  if (m_oldItems.empty()) {
    const Ref<Node> made = m_Cell->Copy();
    made->SetAnchors({0, 1}, {0, 1});
    made->SetPivot({0, 1});
    cell = made->Get<UILoopItem>();
    // Attached only when the cell is copied, so onSelectedEvent must be set before the first Data.
    // A cell taken from m_oldItems still has its handler and gets no second one.
    if (const Ref<Button> button = made->Get<Button>(); button && onSelectedEvent)
      button->onClick.push_back({this, [this, cell] { OnClick(cell); }});
  } else {
    cell = m_oldItems.front();
    m_oldItems.erase(m_oldItems.begin());
  }
  cell->node.SetName(Join("item", index));
  cell->node.SetAnchoredPosition(getPosByIndex(index));
  cell->node.SetActive(true);
  m_InstantiateItems.push_back(cell);
}

void UILoopList::updateItem(int index, UILoopItem& cell) {
  // The last line may be partly empty: of 1000 elements in threes, it holds index 999, and the
  // cells for 1000 and 1001 are hidden.
  const bool isUsed = index < static_cast<int>(m_Datas.size());
  cell.node.SetActive(isUsed);
  if (!isUsed) return;
  cell.node.SetAnchoredPosition(getPosByIndex(index));
  // The index goes first, so that a derived Data or SetSelected can already read itemIndex.
  cell.UpdateItem(index);
  cell.Data(m_Datas[index]);
  cell.SetSelected(index == selected);
}

void UILoopList::EveryFrame() {
  if (std::exchange(isFirst, false)) return;
  const Vec2 place = node.AnchoredPosition();
  // Scrolling forward makes this negative in both directions; vertical content moves up, hence the
  // changed sign.
  const float scrolled = IsVertical() ? -place.y : place.x;
  const int line = PageScale(), live = static_cast<int>(m_InstantiateItems.size());
  // Less than one full line of cells cannot be carried over; this also keeps front() and back()
  // off an empty deque.
  if (live < line) return;
  // Waits for two lines, so one hidden line remains as reserve. With a CellScale of 130, -270
  // moves one line and leaves a difference of -140, which neither loop acts on, so cells do not
  // flip back and forth.
  while (scrolled - m_PrevPos < -2 * CellScale() && m_PrevPos > -MaxPrevPos()) {
    m_PrevPos -= CellScale();
    for (int k = 0; k < line; ++k) {
      const Ref<UILoopItem> cell = m_InstantiateItems.front();
      m_InstantiateItems.pop_front();
      m_InstantiateItems.push_back(cell);
      updateItem(k + live + m_CurrentIndex * line, *cell);
    }
    ++m_CurrentIndex;
  }
  // Rounding keeps a tiny negative rest of the float sums from counting as another line.
  while (scrolled - m_PrevPos > -CellScale() && std::round(m_PrevPos) < 0 && m_CurrentIndex > 0) {
    m_PrevPos += CellScale();
    --m_CurrentIndex;
    // Runs backwards, because each cell goes to the front: 2, 1, 0 ends up as 0, 1, 2.
    for (int k = line - 1; k >= 0; --k) {
      const Ref<UILoopItem> cell = m_InstantiateItems.back();
      m_InstantiateItems.pop_back();
      m_InstantiateItems.push_front(cell);
      updateItem(k + m_CurrentIndex * line, *cell);
    }
  }
}

// -- Selecting

void UILoopList::SetSelectedIndex(int index) {
  if (index < 0 || index >= static_cast<int>(m_Datas.size())) return;
  selected = index;
  // Only live cells are told; the others learn it in updateItem when they come in.
  for (const Ref<UILoopItem>& cell : m_InstantiateItems) cell->SetSelected(cell->itemIndex == selected);
}

std::any UILoopList::GetSelectedData() const {
  return selected >= 0 && selected < static_cast<int>(m_Datas.size()) ? m_Datas[selected] : std::any();
}

void UILoopList::OnClick(Ref<UILoopItem> cell) {
  // The index is read at the click, since the same cell shows different elements over time.
  SetSelectedIndex(cell->itemIndex);
  onSelectedEvent(*cell);
}

void UILoopList::SetIndexToBottom(int line) {
  const float view = node.Parent()->Size().y;
  const float end = topPadding + static_cast<float>(line + 1) * CellScale() + bottomPadding;
  const Vec2 at = node.AnchoredPosition();
  node.SetAnchoredPosition({at.x, std::max(0.0f, end - view)});
}

// -- The example

void UILoopListEzample::FirstFrame() {
  uiList->onSelectedEvent = {this, &UILoopListEzample::OnSelected};
  std::vector<std::any> numbers(1000);
  // Stored as int, which OnSelected must ask for exactly, or any_cast throws.
  for (int i = 0; i < 1000; ++i) numbers[i] = i;
  uiList->Data(std::move(numbers));
}

void UILoopListEzample::OnSelected(UILoopItem& item) {
  LogError("选择的单元数据为:", std::any_cast<int>(item.GetData()));
}
