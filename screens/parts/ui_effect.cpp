/*
 * Runs the transition of a screen frame by frame. Init prepares the starting state and sets
 * isMove; EveryFrame then drives `timer` past 1 through MoveIn or MoveOut, and hands over to
 * Settle or Leave. Settle draws the screen back to its place over several frames, while Leave acts
 * once.
 */
#include "screens/parts/ui_effect.h"

#include "screens/parts/touch_shield.h"

namespace {
/// Where a screen waits outside, and how far it runs past its place when it comes from there; in the order of
/// ShowType and OutType.
struct Way {
  Vec2 outside, beyond;
};
// The blank first entry is never handed out by WayOf. The rest are indexed by the enum values, so
// a change of order there needs the same here.
constexpr Way ways[] = {
    {}, {{0, 2600}, {0, -100}}, {{0, -2600}, {0, 100}}, {{-1500, 0}, {100, 0}}, {{1500, 0}, {-100, 0}}};
constexpr float tiny = 0.01f;
constexpr Color clear{0, 0, 0, 0}, dark{0, 0, 0, 0.6f};

/// None for screens that do not slide.
template <class Type>
const Way* WayOf(Type type) {
  const auto index = static_cast<size_t>(type);
  return index > 0 && index < std::size(ways) ? &ways[index] : nullptr;
}
}  // namespace

void UIEffect::Init(InOutType inOutType, std::shared_ptr<ViewBase> itsView) {
  Log("Effect", NameOf(inOutType));
  // Two effects on one object would both set its position and scale, so the newer one wins.
  for (const Ref<UIEffect>& earlier : node.GetAll<UIEffect>())
    if (earlier != this) earlier->Remove();
  view = std::move(itsView);
  m_InOutType = inOutType;
  const bool isIn = inOutType == InOutType::In;
  if (isIn && view->OnShowType() != ShowType::None) node.SetLocalPosition({10000, 10000});
  if (view->IsMaskFade()) spr_Mask = Part<Image>(node, "Mask");
  if (spr_Mask) spr_Mask->color = clear;
  if (view->OnFadeType() != FadeType::None) {
    // A group that the screen already has is used again, so its alpha is overwritten.
    canvasGroup = node.Get<Group>() ? node.Get<Group>() : node.Add<Group>();
    canvasGroup->alpha = isIn && FadesIn() ? 0 : 1;
  }
  // A screen that comes in without sliding, growing or fading is ready at once and needs no
  // shield; one that leaves always gets it.
  if (!isIn || view->OnShowType() != ShowType::None || FadesIn()) shield = HoldTouches(node);
  isMove = true;
}

void UIEffect::Destroyed() {
  // The shield hangs on the screen, which stays when only the effect is removed, and would go on
  // holding touches.
  if (shield) shield->Destroy();
}

bool UIEffect::FadesIn() const {
  return view->OnFadeType() == FadeType::InOn || view->OnFadeType() == FadeType::InAndOut;
}

bool UIEffect::FadesOut() const {
  return view->OnFadeType() == FadeType::OutOn || view->OnFadeType() == FadeType::InAndOut;
}

void UIEffect::EveryFrame() {
  if (!isMove) return;
  // At speed 5 the way takes about 0.2 seconds.
  timer += Time::Delta() * speed;
  const bool isIn = m_InOutType == InOutType::In;
  if (timer <= 1) {
    isIn ? MoveIn() : MoveOut();
  } else {
    isIn ? Settle() : Leave();
  }
}

void UIEffect::MoveIn() {
  if (const Way* way = WayOf(view->OnShowType()))
    node.SetLocalPosition(Lerp(way->outside, way->beyond, timer));
  if (view->OnShowType() == ShowType::ScaleIn) node.SetScale(Lerp(tiny, 1.0f, timer));
  if (FadesIn()) canvasGroup->alpha = timer;
  if (spr_Mask) spr_Mask->color = Lerp(clear, dark, timer);
}

void UIEffect::MoveOut() {
  if (const Way* way = WayOf(view->OnOutType())) node.SetLocalPosition(Lerp({}, way->outside, timer));
  if (view->OnOutType() == OutType::ScaleOut) node.SetScale(Lerp(1.0f, tiny, timer));
  if (FadesOut()) canvasGroup->alpha = 1 - timer;
}

void UIEffect::Settle() {
  timerBack += Time::Delta() * 8;
  node.SetLocalPosition(Lerp(node.LocalPosition(), Vec3(), timerBack));
  if (timerBack <= 1) return;
  isMove = false;
  // The last step of MoveIn stops short of 1, so scale and alpha get their exact final values
  // here.
  node.SetScale(1);
  if (canvasGroup) canvasGroup->alpha = 1;
  Remove();
}

void UIEffect::Leave() {
  isMove = false;
  // A hidden screen keeps its object, so the effect has to remove itself; otherwise it goes with
  // the object.
  if (view->GetViewState() == ViewState::OnlyHide) {
    node.SetActive(false);
    Remove();
  } else {
    node.Destroy();
  }
}
