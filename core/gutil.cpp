/*
 * Measures objects, words numbers and restarts skeleton clips. Rectangles come from corner points:
 * CollectCorners gathers them down an object's tree, WorldRect wraps them, and the overlap test
 * compares two such results. Number texts all end in Fixed, after Shorten has picked a unit where
 * one is due.
 */
#include "core/gutil.h"

#include <cmath>

#include "engine/system/log.h"

namespace Gutil {
namespace {
/// The corners of an object's rectangle, or, when it has none, those of what it shows.
void CollectCorners(const Node& object, std::vector<Vec2>& corners) {
  // A size of its own ends the walk, so children that stick out of it do not count.
  if (object.Size() != Vec2{}) {
    std::ranges::copy(object.Corners(), std::back_inserter(corners));
    return;
  }
  if (const Ref<Skeleton> skeleton = object.Get<Skeleton>())
    std::ranges::copy(skeleton->PictureCorners(), std::back_inserter(corners));
  for (const Ref<Node>& child : object.Children())
    if (child->IsActive()) CollectCorners(*child, corners);
}
}  // namespace

Ref<Node> InstanceGameObject(std::string_view path, Ref<Node> parent) {
  const Ref<Node> made = Build(path, parent);
  made->SetLocalPosition({});
  made->SetScale(1);
  return made;
}

SpriteRef GetUISpriteByPath(std::string_view spriteName) {
  SpriteRef sprite = LoadSprite(spriteName);
  if (!sprite) LogError("<color=#00FFB5>Sprite</color>", spriteName, " Not Found!!");
  return sprite;
}

Rect WorldRect(Ref<Node> obj) {
  std::vector<Vec2> corners;
  CollectCorners(*obj, corners);
  // With nothing to show, the rectangle shrinks to the object's position, so Around gets at least
  // one corner.
  if (corners.empty()) corners.push_back(obj->Position());
  return Around(corners);
}

bool IsRectTransformOverlap(Ref<Node> rect1, Ref<Node> rect2) {
  return WorldRect(rect1).Overlaps(WorldRect(rect2));
}

float angle_360(Vec3 from, Vec3 to) {
  const Vec2 d = from - to;
  // atan2 gives -180 to 180, so the sum stays positive for fmod. With `from` straight below, -90 +
  // 90 + 360 = 360 wraps to 0.
  return std::fmod(std::atan2(d.y, d.x) / degreesToRadians + 90 + 360, 360.0f);
}

std::string ConvertLongNum(float num) { return num < 10000 ? Fixed(num, 0) : Shorten(num); }

std::string Fixed(double number, int decimals) {
  const double scale = std::pow(10, decimals);
  char text[64];
  // Rounding first settles the halves: 0.25 with one decimal becomes round(2.5) / 10 = 0.3, where
  // printing alone may give 0.2.
  std::snprintf(text, sizeof text, "%.*f", decimals, std::round(number * scale) / scale);
  return text;
}

std::string Shorten(float number) {
  if (number >= 1e12f) return Fixed(number / 1e12, 1) + "AA";
  if (number >= 1e9f) return Fixed(number / 1e9, 1) + "B";
  if (number >= 1e6f) return Fixed(number / 1e6, 1) + "M";
  return Fixed(number / 1e3, 1) + "K";
}

void PlaySpine(Ref<Skeleton> skeleton, std::string_view animName, bool isLoop) {
  ClearSpineLerp(skeleton);
  skeleton->speed = 1;
  skeleton->Play(animName, isLoop);
}

void ClearSpineLerp(Ref<Skeleton> skeleton) {
  skeleton->ToSetupPose();
  skeleton->ClearTracks();
}
}  // namespace Gutil
