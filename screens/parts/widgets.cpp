#include "screens/parts/widgets.h"

#include "engine/animation/clip_player.h"
#include "engine/system/log.h"
#include "engine/widgets/button.h"

COMPONENT(TypewriteEffect);
COMPONENT(GradientMy);
COMPONENT(ScrollFoldout);
COMPONENT(BtnClick);
COMPONENT(ButtonScale);

// -- Text that types itself

void TypewriteEffect::Created() { myText = node.Get<Text>(); }

void TypewriteEffect::FirstFrame() {
  if (isActive) return;  // somebody has given it a text already
  Reset(myText->text);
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
  if (currentPos < Letters(words).size()) {
    myText->text = FirstLetters(words, currentPos);
  } else {
    OnFinish();
  }
  timer = 0;
  ++currentPos;
}

// -- A gradient

void GradientMy::Retouch(std::span<Painter::Corner> corners) const {
  if (corners.empty()) return;
  const auto [low, high] = std::ranges::minmax(corners, {}, [](const auto& corner) { return corner.at.y; });
  const float bottom = low.at.y, height = high.at.y - bottom;
  for (Painter::Corner& corner : corners)
    corner.color = ColorAt(height > 0 ? (corner.at.y - bottom) / height : 0);
}

Color GradientMy::ColorAt(float height) const {
  if (center <= 0) return bottomColor;
  if (center >= 1) return topColor;
  const Color middle = Lerp(bottomColor, topColor, 0.5f);
  return height < center ? Lerp(bottomColor, middle, height / center)
                         : Lerp(middle, topColor, (height - center) / (1 - center));
}

// -- Pages

void ScrollFoldout::FirstFrame() {
  _scrollRect = node.Get<ScrollView>();
  _step = pageCount == 1 ? 1 : 1.0f / (pageCount - 1);
}

bool ScrollFoldout::Handles(PointerEvent event) const {
  return event == PointerEvent::Drag || event == PointerEvent::EndDrag;
}

void ScrollFoldout::OnPointer(PointerEvent event, const PointerData&) {
  if (event == PointerEvent::Drag) return scrollDrag();
  const float place = std::clamp(_scrollRect->Position().x, 0.0f, 1.0f);
  const float page = std::floor(place / _step + 0.5f);  // a tie goes to the later one
  Log(place, "|", place / _step, "|", page);
  scrollEnd(static_cast<int>(page) + 1);
}

// -- Buttons

void BtnClick::Created() { node.Get<Button>()->onClick.push_back({this, &BtnClick::OnClick}); }
void BtnClick::OnClick() { node.Get<ClipPlayer>()->Play("aniScale"); }

bool ButtonScale::Handles(PointerEvent event) const {
  return event == PointerEvent::Down || event == PointerEvent::Up;
}

void ButtonScale::OnPointer(PointerEvent event, const PointerData&) {
  isPress = event == PointerEvent::Down;
  timer = 0;
}

void ButtonScale::EveryFrame() {
  if (timer >= 1) return;
  timer += Time::Delta() * 5;
  node.SetScale(Lerp(node.Scale(), isPress ? m_Scale : Vec2{1, 1}, timer));
}
