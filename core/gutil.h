#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/skeleton.h"
#include "engine/drawing/image.h"
#include "engine/drawing/text.h"
#include "engine/system/time.h"
#include "engine/widgets/button.h"

/// Small things that many parts of the game need.
namespace Gutil {
// -- Objects

/// An instance of a template, in the middle of its parent and at its full size.
Ref<Node> InstanceGameObject(std::string_view path, Ref<Node> parent);
/// A copy of an object, turned against its parent as the original is against its own.
Ref<Node> InstanceGameObject(Ref<Node> obj, Ref<Node> parent);
/// A camera that draws into a picture, far beside the screen; those with other numbers stand apart from it.
Ref<Node> CreateCamerRender(Ref<Node> parent, int offsetIndex);
/// The first below the parent with that exact name, or none. A match deep inside an earlier child wins over a
/// later child.
inline Ref<Node> FindChirdInParent(std::string_view name, Ref<Node> parent) { return parent->Find(name); }
/// Destroys all children at the end of the frame.
inline void ClearList(Ref<Node> tran) { tran->DestroyChildren(); }

/// Calls `action` on one kind of pointer events of a button; each call adds a listener.
void SetBtnEvent(Ref<Button> btn, PointerEvent triggerType, Callback<const PointerData&> action);
/// Whether a finger, or the mouse with its button held, is on anything that takes touches.
bool IsTouchedUI();

// -- Pictures

/// Null, with an error line, when there is no such picture.
SpriteRef GetUISpriteByPath(std::string_view spriteName);
SpriteRef GetUISprite(std::string_view spriteName);
void SetColorGrey(Ref<Image> image);

// -- Places. Screen points are counted in canvas units from the lower left corner.

/// Where a touch lies in the world. UIManager::pos goes there.
Vec3 ScreenPointToWorldPos(Vec2 screenPos);
/// The point in an object's local units that lies under a screen point.
Vec2 ConvertMouseToUI(Vec2 mousePos, Ref<Node> uiParent);
Vec2 ConvertWorldToUI(Vec3 wpos, Ref<Node> uiParent);
Vec3 ConvertUIToWorldPos(Ref<Node> obj);

/// The upright rectangle around an object, in the world. One without a size is as large as what it shows.
Rect WorldRect(Ref<Node> obj);
/// Whether these rectangles of two objects overlap; edges that only touch do not.
bool IsRectTransformOverlap(Ref<Node> rect1, Ref<Node> rect2);
/// The same for two pictures at their own size.
bool IsSpriteOverlap(Ref<Image> spr1, Ref<Image> spr2);

/// The direction in which `from` lies, seen from `to`: 0 below, 90 to the right, 180 above, 270 to the left.
float angle_360(Vec3 from, Vec3 to);
/// The turns about x, y and z that let a thing look at a target.
Vec3 GetLookAtEuler(Vec3 originalPos, Vec3 targetPoint);

// -- Numbers and colours

/// A currency amount as counters show it: 9999, 10.0K, 123.5K, 1.0M.
std::string ConvertLongNum(float num);
/// The same, short from 1000 on.
std::string ConvertNum(float num);
/// 1,234,567
std::string ConvertCommaNum(float num);
std::string GetRankInfo(int rank);
/// From 0xRRGGBB.
Color IntToColor(int colorInt);
/// From "rrggbb"; transparent when the text is empty.
Color StringToColor(std::string_view colorStr);

/// Where a letter of a text stands in the world, counted from 1; the place of the text when there is none.
Vec3 GetPosAtText(Ref<Text> text, int charIndex);
/// The middle of the first such piece of a text.
Vec3 GetPosAtText(Ref<Text> text, std::string_view strFragment);

// -- Skeletons

/// Plays a clip from the setup pose at normal speed, and nothing else.
void PlaySpine(Ref<Skeleton> skeleton, std::string_view animName, bool isLoop);
/// Plays a clip from the pose in which the skeleton stands.
void PlaySpine4Cache(Ref<Skeleton> skeleton, std::string_view animName, bool isLoop, int timeScale);
void ClearSpineLerp(Ref<Skeleton> skeleton);

// -- Others

bool IsInternet();

template <class T>
std::vector<T> RandomSort(const std::vector<T>& list) {
  std::vector<T> sorted;
  for (const T& each : list)
    sorted.insert(sorted.begin() + Random::Int(0, static_cast<int>(sorted.size())), each);
  return sorted;
}
}  // namespace Gutil
