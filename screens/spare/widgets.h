#pragma once

#include "engine/drawing/graphic.h"
#include "engine/widgets/pointer_events.h"

/// Colours what its object shows from the top down.
class GradientMy : public Visual {
 public:
  Color topColor = Scene("topColor", Color{});
  Color bottomColor = Scene("bottomColor", Color{0, 0, 0, 1});
  /// The height at which the colour halfway between the two lies: 0 is the bottom, 1 the top.
  float center = Scene("center", 0.5f);

  void Retouch(std::span<Painter::Corner> corners) const override;

 private:
  Color ColorAt(float height) const;
};

/// Plays the clip "aniScale" of its object whenever its button is clicked.
class BtnClick : public Component {
 public:
  void Created() override;

 private:
  void OnClick();
};

/// Lets its button shrink while it is pressed.
class ButtonScale : public PointerHandler {
 public:
  Vec2 m_Scale = Scene("scale", Vec2{0.9f, 0.9f});

  bool Handles(PointerEvent event) const override;
  void OnPointer(PointerEvent event, const PointerData& data) override;
  void EveryFrame() override;

 private:
  bool isPress = false;
  float timer = 1;
};
