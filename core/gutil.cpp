#include "core/gutil.h"

#include <charconv>
#include <cmath>
#include <span>

#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "engine/system/log.h"
#include "engine/system/platform.h"
#include "engine/widgets/pointer.h"
#include "screens/ui_manager.h"

namespace Gutil {
namespace {
Ref<Node> Place(Ref<Node> object) {
  object->SetLocalPosition({});
  object->SetScale(1);
  return object;
}

/// The corners of an object's rectangle, or, when it has none, those of what it shows.
void CollectCorners(const Node& object, std::vector<Vec2>& corners) {
  if (object.Size() != Vec2{}) {
    std::ranges::copy(object.Corners(), std::back_inserter(corners));
    return;
  }
  if (const Ref<Skeleton> skeleton = object.Get<Skeleton>())
    std::ranges::copy(skeleton->PictureCorners(), std::back_inserter(corners));
  for (const Ref<Node>& child : object.Children())
    if (child->IsActive()) CollectCorners(*child, corners);
}

/// Halves round away from zero.
std::string Fixed(double number, int decimals) {
  const double scale = std::pow(10, decimals);
  char text[64];
  std::snprintf(text, sizeof text, "%.*f", decimals, std::round(number * scale) / scale);
  return text;
}

struct Unit {
  float from;
  const char* name;
};
constexpr Unit units[] = {{1e3f, "K"}, {1e6f, "M"}, {1e9f, "B"}, {1e12f, "AA"}, {1e15f, "BB"}};

std::string Shorten(float number, std::span<const Unit> known) {
  const Unit* unit = &known.front();
  for (const Unit& larger : known)
    if (number >= larger.from) unit = &larger;
  return Fixed(number / static_cast<double>(unit->from), 1) + unit->name;
}
}  // namespace

Ref<Node> InstanceGameObject(std::string_view path, Ref<Node> parent) { return Place(Build(path, parent)); }

Ref<Node> InstanceGameObject(Ref<Node> obj, Ref<Node> parent) {
  const Ref<Node> copy = obj->Copy();
  copy->SetParent(parent, Keep::Local);
  return Place(copy);
}

Ref<Node> CreateCamerRender(Ref<Node> parent, int offsetIndex) {
  const Ref<Node> made = InstanceGameObject("UI/CamerRenderTex", parent);
  made->SetLocalPosition({10000 + 2000 * static_cast<float>(offsetIndex), 0});
  return made;
}

void SetBtnEvent(Ref<Button> btn, PointerEvent triggerType, Callback<const PointerData&> action) {
  btn->node.Add<PointerTrigger>()->On(triggerType, std::move(action));
}

bool IsTouchedUI() {
  const Touch* touch = Pointer::Touches().empty() ? Pointer::Mouse() : &Pointer::Touches().front();
  return touch && !Pointer::ObjectsAt(touch->at).empty();
}

SpriteRef GetUISpriteByPath(std::string_view spriteName) {
  SpriteRef sprite = LoadSprite(spriteName);
  if (!sprite) LogError("<color=#00FFB5>Sprite</color>", spriteName, " Not Found!!");
  return sprite;
}

SpriteRef GetUISprite(std::string_view spriteName) {
  SpriteRef sprite = LoadSprite("Sprite/UI/" + std::string(spriteName));
  if (!sprite) LogError("<color=#00FFB5>Sprite</color>", spriteName, " Not Found!!");
  return sprite;
}

void SetColorGrey(Ref<Image> image) { image->SetMaterial(LoadMaterial("Mat/btn_DefaultGray")); }

Vec3 ScreenPointToWorldPos(Vec2 screenPos) {
  const Vec3 world = Canvas::ScreenToWorld(screenPos);
  Hub().m_UIMgr->pos->SetPosition(world);
  return world;
}
Vec2 ConvertMouseToUI(Vec2 mousePos, Ref<Node> uiParent) {
  return Canvas::ScreenToLocal(mousePos, *uiParent);
}
Vec2 ConvertWorldToUI(Vec3 wpos, Ref<Node> uiParent) {
  return Canvas::ScreenToLocal(Canvas::WorldToScreen(wpos), *uiParent);
}
Vec3 ConvertUIToWorldPos(Ref<Node> obj) { return obj->Position(); }

Rect WorldRect(Ref<Node> obj) {
  std::vector<Vec2> corners;
  CollectCorners(*obj, corners);
  if (corners.empty()) corners.push_back(obj->Position());
  return Around(corners);
}

bool IsRectTransformOverlap(Ref<Node> rect1, Ref<Node> rect2) {
  return WorldRect(rect1).Overlaps(WorldRect(rect2));
}

bool IsSpriteOverlap(Ref<Image> spr1, Ref<Image> spr2) {
  const auto around = [](const Image& image) {
    const Vec2 at = Canvas::WorldToScreen(image.node.Position());
    const Vec2 size = image.GetSprite() ? image.GetSprite()->Size() : Vec2();
    return Rect{at.x, at.y, size.x, size.y};
  };
  return around(*spr1).Overlaps(around(*spr2));
}

float angle_360(Vec3 from, Vec3 to) {
  const Vec2 d = from - to;
  return std::fmod(std::atan2(d.y, d.x) / degreesToRadians + 90 + 360, 360.0f);
}

Vec3 GetLookAtEuler(Vec3 originalPos, Vec3 targetPoint) {
  const Vec3 d = targetPoint - originalPos;
  const float pitch = -std::atan2(d.y, std::hypot(d.x, d.z)) / degreesToRadians;
  const float yaw = std::atan2(d.x, d.z) / degreesToRadians;
  return {std::fmod(pitch + 360, 360.0f), std::fmod(yaw + 360, 360.0f), 0};
}

std::string ConvertLongNum(float num) {
  return num < 10000 ? Fixed(num, 0) : Shorten(num, std::span(units).first(4));
}

std::string ConvertNum(float num) {
  if (num >= 1e18f) return "";
  return num < 1000 ? Fixed(num, 0) : Shorten(num, units);
}

std::string ConvertCommaNum(float num) {
  std::string text = Fixed(num, 0);
  for (int at = static_cast<int>(text.size()) - 3; at > 0; at -= 3) text.insert(at, ",");
  return text;
}

std::string GetRankInfo(int rank) {
  if (rank == 10000 || rank < 1000) return std::to_string(rank);
  return rank > 10000 ? ">10000" : rank >= 5000 ? ">5000" : ">1000";
}

Color IntToColor(int colorInt) {
  const auto part = [&](int shift) { return ((colorInt >> shift) & 0xff) / 255.0f; };
  return {part(16), part(8), part(0), 1};
}

Color StringToColor(std::string_view colorStr) {
  int color = 0;
  if (colorStr.empty()) return {0, 0, 0, 0};
  std::from_chars(colorStr.data(), colorStr.data() + colorStr.size(), color, 16);
  return IntToColor(color);
}

Vec3 GetPosAtText(Ref<Text> text, int charIndex) {
  const auto letter = text->LetterPosition(charIndex - 1);
  return letter ? Vec3(*letter) : text->node.Position();
}

Vec3 GetPosAtText(Ref<Text> text, std::string_view strFragment) {
  const std::u32string fragment = Letters(strFragment);
  const size_t index = Letters(text->text).find(fragment);
  if (index == std::u32string::npos) return text->node.Position();
  const int first = static_cast<int>(index) + 1, last = static_cast<int>(index + fragment.size());
  return (GetPosAtText(text, first) + GetPosAtText(text, last)) * 0.5f;
}

void PlaySpine(Ref<Skeleton> skeleton, std::string_view animName, bool isLoop) {
  ClearSpineLerp(skeleton);
  skeleton->speed = 1;
  skeleton->Play(animName, isLoop);
}

void PlaySpine4Cache(Ref<Skeleton> skeleton, std::string_view animName, bool isLoop, int timeScale) {
  if (timeScale < 0) throw std::out_of_range("timeScale");
  skeleton->speed = static_cast<float>(timeScale);
  skeleton->Play(animName, isLoop);
}

void ClearSpineLerp(Ref<Skeleton> skeleton) {
  skeleton->ToSetupPose();
  skeleton->ClearTracks();
}

bool IsInternet() { return Platform::HasNetwork(); }
}  // namespace Gutil
