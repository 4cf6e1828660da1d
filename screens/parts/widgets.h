#pragma once

#include <string>

#include "engine/drawing/group.h"
#include "engine/drawing/text.h"
#include "engine/widgets/pointer_events.h"
#include "engine/widgets/scroll_view.h"

// Small abilities that objects of screens and levels can have.

/// Lets the text of its object appear letter by letter.
class TypewriteEffect : public Component {
 public:
  /// Seconds between two letters.
  float charsPerSecond = Scene("charsPerSecond", 0.2f);

  /// Starts anew with another text.
  void Reset(const std::string& info);
  void StartEffect() { isActive = true; }
  /// Shows all of it.
  void OnFinish();

  void Created() override;
  void FirstFrame() override;
  void EveryFrame() override;

 private:
  std::string words;
  bool isActive = false;
  float timer = 0;
  Ref<Text> myText;
  size_t currentPos = 0;
};

/// Catches touches and shows nothing.
using OnlyTouch = TouchArea;

/// Tells which page of a scroll view is the nearest when the player lets go of it.
class ScrollFoldout : public PointerHandler {
 public:
  int pageCount = Scene("pageCount", 2);
  Callback<int> scrollEnd;  // with the page, counted from 1
  Callback<> scrollDrag;

  void FirstFrame() override;
  bool Handles(PointerEvent event) const override;
  void OnPointer(PointerEvent event, const PointerData& data) override;

 private:
  Ref<ScrollView> _scrollRect;
  float _step = 0;  // the part of the way that lies between two pages
};
