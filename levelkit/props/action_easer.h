#pragma once

#include "engine/drawing/image.h"
#include "engine/drawing/writable_picture.h"
#include "engine/widgets/pointer_events.h"

/// A picture that is rubbed away to show what lies under it. The level moves the brush while a tool is over
/// it. When enough is gone it calls the level, once; rubbing goes on after that.
class ActionEaser : public PointerHandler {
 public:
  /// Goes on with the stroke to a world point. Every touch begins a stroke of its own.
  void CheckPointLerp(Vec3 movePos);
  /// One dab of the brush at a world point.
  void CheckPoint(Vec3 point);
  void ClearAll();
  /// The curve from `mid` to `end` that `start` bends, with both ends.
  static std::vector<Vec2> Beizier(Vec2 start, Vec2 mid, Vec2 end, int segments);
  /// Another goal, for a level that asks: once `rate` percent of the whole picture are rubbed off, it hides,
  /// takes no more fingers, and calls the level.
  void getTransparentPercent();

  Callback<> eraserEndEvent;
  bool isStartEraser = false;  // it has been touched

  /// Of what was visible in a part of the picture.
  struct Coverage {
    int watched = 0, cleared = 0;
    float Share() const { return watched > 0 ? static_cast<float>(cleared) / watched : 0; }
  };
  /// Of the part under another object's rectangle.
  Coverage Under(const Node& region) const;

  bool Handles(PointerEvent event) const override;
  void OnPointer(PointerEvent event, const PointerData& data) override;
  void Created() override;
  void EveryFrame() override;

 protected:
  /// Runs five times a second from the first dab on.
  virtual void Check();

 private:
  // All points are counted in pixels from the lower left corner of the picture.
  Vec2 ToPixels(Vec3 world) const;
  void Dab(Vec2 middle);
  void Clear(int x, int y);
  Coverage In(const Rect& part) const;

  int brushSize = Scene("brushSize", 50);  // its radius
  int rate = Scene("rate", 90);            // the goal: more than so many percent
  Rect goal =
      Scene("rectYellow", Rect{});  // what counts for it: [x, y, width, height], or all of the picture
  bool isGetRateClearAll = Scene("isGetRateClearAll", false);  // the rest goes by itself then
  bool takesFingers = Scene("fingers", false);                 // it needs no tool
  SpriteRef tex;                                               // as it was
  std::shared_ptr<WritablePicture> MyTex;
  std::vector<bool> wasVisible;
  Vec2 lastPos, penultPos;
  bool isStroke = false, isEndEraser = false;
};
