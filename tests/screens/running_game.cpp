/*
 * Starts the whole game and tells what a player could see and touch at this moment. Screens come
 * from the UI manager and buttons from the pointer handlers below a node; CanBeTapped then asks
 * what really lies under a point. Only the list of screen names is kept between calls, so the
 * other answers are good until the next frame or input.
 */
#include "tests/screens/running_game.h"

#include "engine/scene/scenes.h"
#include "engine/widgets/pointer.h"

namespace Running {
namespace {
bool TakesClicks(const Ref<PointerHandler>& handler) {
  return handler->IsRunning() && handler->Handles(PointerEvent::Click);
}

/// What a tap on an object clicks.
Ref<Node> ButtonOf(Ref<Node> touched) {
  // Climbs from the touched object to the nearest one that takes clicks, so a label on a button
  // counts as the button itself.
  for (Ref<Node> at = touched; at; at = at->Parent())
    if (std::ranges::any_of(at->GetAll<PointerHandler>(), TakesClicks)) return at;
  return none;
}
}  // namespace

void StartGame() {
  Loop::Reset();
  Store::Close();
  Scenes::Open("Scene/First");
  // The reference turns empty when the loading screen is destroyed, which ends the loop below. An
  // error line ends it as well, so a failed start does not run for ever.
  const Ref<Node> loading = Loop::Root().Find("Loading");
  while (loading && LogBook::Errors().empty()) Loop::Frame(0.05f);
  // No player has the developers' buttons, and one of them erases all data under the running game.
  if (const Ref<ViewBase> hell = Screens().GetView(ViewName::Hell))
    hell->m_UI->Find("Tools")->SetActive(false);
}

// -- Screens

std::vector<ViewName> AllScreens() {
  std::vector<ViewName> all;
  for (const auto& [name, value] : NamesOf(ViewName{}).Members()) all.push_back(static_cast<ViewName>(value));
  return all;
}

std::vector<ViewName> ReachableScreens() {
  using enum ViewName;
  std::vector<ViewName> screens = AllScreens();
  for (const ViewName each : {Base, Pause, GM, GetKey, Rate, LangageTest}) std::erase(screens, each);
  return screens;
}

std::vector<ViewName> ShownScreens() {
  static const std::vector<ViewName> all = AllScreens();
  std::vector<ViewName> shown = all;
  std::erase_if(shown, [](ViewName each) { return !Screens().IsShown(each); });
  return shown;
}

std::string NamesOfShownScreens() {
  std::string names;
  for (const ViewName each : ShownScreens()) names += " " + NameOf(each);
  return names;
}

// -- What can be touched

std::vector<Ref<Node>> ButtonsBelow(const Node& object) {
  std::vector<Ref<Node>> buttons;
  for (const Ref<PointerHandler>& handler : object.GetAllBelow<PointerHandler>(false))
    if (TakesClicks(handler)) buttons.emplace_back(handler->node);
  return buttons;
}

Vec2 CentreOf(const Node& object) {
  const auto corners = object.Corners();
  return Canvas::WorldToScreen((corners[0] + corners[2]) / 2);
}

bool CanBeTapped(Ref<Node> button) {
  const Vec2 screen = Canvas::ScreenSize(), at = CentreOf(*button);
  if (!Rect{0, 0, screen.x, screen.y}.Contains(at)) return false;
  const auto& there = Pointer::ObjectsAt(at);
  // Looks at the object in front: a dialog over the button, or another button inside it at this
  // point, makes this false.
  return !there.empty() && ButtonOf(there.front()) == button;
}

bool IsFreeToPlay() {
  // The list must be exactly this one screen. The restart button then serves as a probe for
  // anything else that lies over the level.
  if (!Game().IsGaming() || ShownScreens() != std::vector{ViewName::GamePlay}) return false;
  return CanBeTapped(Screens().GetView(ViewName::GamePlay)->m_UI->Find("btn_Restart"));
}

std::vector<Ref<InputItem>> Finds() {
  std::vector<Ref<InputItem>> finds = Game().m_ActionMgr->m_Action->GetAllBelow<InputItem>(false);
  std::erase_if(finds, [](const Ref<InputItem>& thing) {
    return !ActionBase::IsBone(thing->stepIndex) && thing->stepIndex != ActionBase::PuzzlePiece;
  });
  return finds;
}
}  // namespace Running
