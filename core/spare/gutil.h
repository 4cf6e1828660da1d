#pragma once

#include "core/gutil.h"
#include "engine/drawing/text.h"
#include "engine/system/time.h"
#include "engine/widgets/button.h"

namespace Gutil {
// -- Objects

/// A copy of an object, turned against its parent as the original is against its own.
Ref<Node> InstanceGameObject(Ref<Node> obj, Ref<Node> parent);
/// A camera that draws into a picture, far beside the screen; those with other numbers stand apart from it.
Ref<Node> CreateCamerRender(Ref<Node> parent, int offsetIndex);
/// The first below the parent with that exact name, or none. A match deep inside an earlier child wins over a
/// later child.
inline Ref<Node> FindChirdInParent(std::string_view name, Ref<Node> parent) { return parent->Find(name); }

/// Calls `action` on one kind of pointer events of a button; each call adds a listener.
void SetBtnEvent(Ref<Button> btn, PointerEvent triggerType, Callback<const PointerData&> action);
/// Whether a finger, or the mouse with its button held, is on anything that takes touches.
bool IsTouchedUI();

// -- Pictures

SpriteRef GetUISprite(std::string_view spriteName);
void SetColorGrey(Ref<Image> image);

// -- Places. Screen points are counted in canvas units from the lower left corner.

/// Where a touch lies in the world. UIManager::pos goes there.
Vec3 ScreenPointToWorldPos(Vec2 screenPos);
/// The point in an object's local units that lies under a screen point.
Vec2 ConvertMouseToUI(Vec2 mousePos, Ref<Node> uiParent);
Vec2 ConvertWorldToUI(Vec3 wpos, Ref<Node> uiParent);
Vec3 ConvertUIToWorldPos(Ref<Node> obj);

/// Whether two pictures overlap at their own size.
bool IsSpriteOverlap(Ref<Image> spr1, Ref<Image> spr2);
/// The turns about x, y and z that let a thing look at a target.
Vec3 GetLookAtEuler(Vec3 originalPos, Vec3 targetPoint);

/// Where a letter of a text stands in the world, counted from 1; the place of the text when there is none.
Vec3 GetPosAtText(Ref<Text> text, int charIndex);
/// The middle of the first such piece of a text.
Vec3 GetPosAtText(Ref<Text> text, std::string_view strFragment);

// -- Numbers and colours

/// As ConvertLongNum, but short from 1000 on.
std::string ConvertNum(float num);
/// 1,234,567
std::string ConvertCommaNum(float num);
std::string GetRankInfo(int rank);
/// From 0xRRGGBB.
Color IntToColor(int colorInt);
/// From "rrggbb"; transparent when the text is empty.
Color StringToColor(std::string_view colorStr);

// -- Others

/// Plays a clip from the pose in which the skeleton stands.
void PlaySpine4Cache(Ref<Skeleton> skeleton, std::string_view animName, bool isLoop, int timeScale);
bool IsInternet();

template <class T>
std::vector<T> RandomSort(const std::vector<T>& list) {
  std::vector<T> sorted;
  for (const T& each : list)
    sorted.insert(sorted.begin() + Random::Int(0, static_cast<int>(sorted.size())), each);
  return sorted;
}
}  // namespace Gutil
