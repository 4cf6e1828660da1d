#pragma once

#include <string>
#include <string_view>

#include "engine/animation/skeleton.h"
#include "engine/drawing/image.h"

/// Small things that many parts of the game need.
namespace Gutil {
// -- Objects

/// An instance of a template, in the middle of its parent and at its full size.
Ref<Node> InstanceGameObject(std::string_view path, Ref<Node> parent);
/// Destroys all children at the end of the frame.
inline void ClearList(Ref<Node> tran) { tran->DestroyChildren(); }

/// Null, with an error line, when there is no such picture.
SpriteRef GetUISpriteByPath(std::string_view spriteName);

// -- Places

/// The upright rectangle around an object, in the world. One without a size is as large as what it shows.
Rect WorldRect(Ref<Node> obj);
/// Whether these rectangles of two objects overlap; edges that only touch do not.
bool IsRectTransformOverlap(Ref<Node> rect1, Ref<Node> rect2);
/// The direction in which `from` lies, seen from `to`: 0 below, 90 to the right, 180 above, 270 to the left.
float angle_360(Vec3 from, Vec3 to);

// -- Numbers

/// A currency amount as counters show it: 9999, 10.0K, 123.5K, 1.0M.
std::string ConvertLongNum(float num);
/// With so many decimals. Halves round away from zero.
std::string Fixed(double number, int decimals);
/// From 1000 on, in thousands or more: 1.0K, 2.5B, 5000.0AA.
std::string Shorten(float number);

// -- Skeletons

/// Plays a clip from the setup pose at normal speed, and nothing else.
void PlaySpine(Ref<Skeleton> skeleton, std::string_view animName, bool isLoop);
void ClearSpineLerp(Ref<Skeleton> skeleton);
}  // namespace Gutil
