/*
 * Helpers for scene objects, pointer input, places, text and colours, as free functions without
 * state of their own. A world place reaches an object's local units by way of the screen.
 * ScreenPointToWorldPos also moves an object that the UI manager shares, so calling it is not a
 * pure calculation. Lookups inside a text fall back to the place of the text itself.
 */
#include "core/spare/gutil.h"

#include <charconv>
#include <cmath>

#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "engine/system/log.h"
#include "engine/system/platform.h"
#include "engine/widgets/pointer.h"
#include "screens/ui_manager.h"

namespace Gutil {
Ref<Node> InstanceGameObject(Ref<Node> obj, Ref<Node> parent) {
  const Ref<Node> copy = obj->Copy();
  // Keep::Local preserves the turn of the original; place and scale are then reset to the origin
  // and 1.
  copy->SetParent(parent, Keep::Local);
  copy->SetLocalPosition({});
  copy->SetScale(1);
  return copy;
}

Ref<Node> CreateCamerRender(Ref<Node> parent, int offsetIndex) {
  const Ref<Node> made = InstanceGameObject("UI/CamerRenderTex", parent);
  // Number 0 stands at x = 10000 and number 3 at 16000, so neighbours are 2000 units apart.
  made->SetLocalPosition({10000 + 2000 * static_cast<float>(offsetIndex), 0});
  return made;
}

void SetBtnEvent(Ref<Button> btn, PointerEvent triggerType, Callback<const PointerData&> action) {
  btn->node.Add<PointerTrigger>()->On(triggerType, std::move(action));
}

bool IsTouchedUI() {
  // Only the first finger counts, and the mouse only while no finger is down. The pointer can be
  // null, hence the test before `at` is read.
  const Touch* touch = Pointer::Touches().empty() ? Pointer::Mouse() : &Pointer::Touches().front();
  return touch && !Pointer::ObjectsAt(touch->at).empty();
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

bool IsSpriteOverlap(Ref<Image> spr1, Ref<Image> spr2) {
  const auto around = [](const Image& image) {
    const Vec2 at = Canvas::WorldToScreen(image.node.Position());
    const Vec2 size = image.GetSprite() ? image.GetSprite()->Size() : Vec2();
    return Rect{at.x, at.y, size.x, size.y};
  };
  return around(*spr1).Overlaps(around(*spr2));
}

Vec3 GetLookAtEuler(Vec3 originalPos, Vec3 targetPoint) {
  const Vec3 d = targetPoint - originalPos;
  // A target one unit up and one ahead gives a pitch of -45, which the last line turns into 315;
  // the yaw stays 0.
  const float pitch = -std::atan2(d.y, std::hypot(d.x, d.z)) / degreesToRadians;
  const float yaw = std::atan2(d.x, d.z) / degreesToRadians;
  return {std::fmod(pitch + 360, 360.0f), std::fmod(yaw + 360, 360.0f), 0};
}

Vec3 GetPosAtText(Ref<Text> text, int charIndex) {
  // Callers count letters from 1, LetterPosition from 0.
  const auto letter = text->LetterPosition(charIndex - 1);
  return letter ? Vec3(*letter) : text->node.Position();
}

Vec3 GetPosAtText(Ref<Text> text, std::string_view strFragment) {
  // Both texts are split into letters first, so that the index counts letters and not bytes. "cd"
  // in "abcd" is found at 2, which makes first 3 and last 4.
  const std::u32string fragment = Letters(strFragment);
  const size_t index = Letters(text->text).find(fragment);
  if (index == std::u32string::npos) return text->node.Position();
  const int first = static_cast<int>(index) + 1, last = static_cast<int>(index + fragment.size());
  return (GetPosAtText(text, first) + GetPosAtText(text, last)) * 0.5f;
}

std::string ConvertNum(float num) {
  if (num >= 1e18f) return "";
  if (num >= 1e15f) return Fixed(num / 1e15, 1) + "BB";
  return num < 1000 ? Fixed(num, 0) : Shorten(num);
}

std::string ConvertCommaNum(float num) {
  std::string text = Fixed(num, 0);
  // Works from the right, so that an insertion never shifts the places still to come: "1234567"
  // gets commas at 4 and then at 1.
  for (int at = static_cast<int>(text.size()) - 3; at > 0; at -= 3) text.insert(at, ",");
  return text;
}

std::string GetRankInfo(int rank) {
  // Exactly 10000 is shown as it is; without this case it would come out as ">5000".
  if (rank == 10000 || rank < 1000) return std::to_string(rank);
  return rank > 10000 ? ">10000" : rank >= 5000 ? ">5000" : ">1000";
}

Color IntToColor(int colorInt) {
  // 0xFF8000 gives red 255/255 = 1, green 128/255 = 0.502 and blue 0.
  const auto part = [&](int shift) { return ((colorInt >> shift) & 0xff) / 255.0f; };
  return {part(16), part(8), part(0), 1};
}

Color StringToColor(std::string_view colorStr) {
  int color = 0;
  if (colorStr.empty()) return {0, 0, 0, 0};
  // Text that does not parse leaves `color` at 0, which becomes opaque black, unlike the
  // transparent result for empty text.
  std::from_chars(colorStr.data(), colorStr.data() + colorStr.size(), color, 16);
  return IntToColor(color);
}

void PlaySpine4Cache(Ref<Skeleton> skeleton, std::string_view animName, bool isLoop, int timeScale) {
  if (timeScale < 0) throw std::out_of_range("timeScale");
  skeleton->speed = static_cast<float>(timeScale);
  skeleton->Play(animName, isLoop);
}

bool IsInternet() { return Platform::HasNetwork(); }
}  // namespace Gutil
