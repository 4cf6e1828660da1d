/*
 * Holds two independent abilities: one types a text out on a timer, the other turns the scroll
 * position at the end of a drag into a page number.
 */
#include "screens/parts/widgets.h"

#include "engine/system/log.h"

COMPONENT(TypewriteEffect);
COMPONENT(ScrollFoldout);

// -- Text that types itself

void TypewriteEffect::Created() { myText = node.Get<Text>(); }

void TypewriteEffect::FirstFrame() {
  if (isActive) return;  // somebody has given it a text already
  Reset(myText->text);
  // Reset has kept the words, so the label can be emptied before the first letter is due.
  myText->text.clear();
}

void TypewriteEffect::Reset(const std::string& info) {
  words = info;
  currentPos = 0;
  timer = 0;
  isActive = true;
}

void TypewriteEffect::OnFinish() {
  isActive = false;
  timer = 0;
  currentPos = 0;
  myText->text = words;
}

void TypewriteEffect::EveryFrame() {
  if (!isActive) return;
  timer += Time::Delta();
  if (timer < charsPerSecond) return;
  // The first step shows no letters yet: "abc" at 0.2 seconds has 0, 1 and 2 letters, and is whole
  // after about 0.8.
  if (currentPos < Letters(words).size()) {
    myText->text = FirstLetters(words, currentPos);
  } else {
    OnFinish();
  }
  timer = 0;
  ++currentPos;
}

// -- Pages

void ScrollFoldout::FirstFrame() {
  _scrollRect = node.Get<ScrollView>();
  // A single page would divide by zero.
  _step = pageCount == 1 ? 1 : 1.0f / (pageCount - 1);
}

bool ScrollFoldout::Handles(PointerEvent event) const {
  return event == PointerEvent::Drag || event == PointerEvent::EndDrag;
}

void ScrollFoldout::OnPointer(PointerEvent event, const PointerData&) {
  if (event == PointerEvent::Drag) return scrollDrag();
  const float place = std::clamp(_scrollRect->Position().x, 0.0f, 1.0f);
  // With 5 pages the step is 0.25: place 0.6 gives 2.4, rounds to 2 and is reported as page 3.
  const float page = std::floor(place / _step + 0.5f);  // a tie goes to the later one
  Log(place, "|", place / _step, "|", page);
  scrollEnd(static_cast<int>(page) + 1);
}
