/*
 * Keeps screens in one map by name and leads them through registering, building, coming in and
 * going out. A screen with ViewState::None leaves the map as soon as its closing starts; one that
 * only hides stays there, and the next Show brings it back. After a level, ShowSucess picks the
 * next screen from the player's data and goes on to ShowBoxRewardOrWinUi unless a new animation
 * comes first.
 */
#include "screens/ui_manager.h"

#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/task_data_mgr.h"
#include "core/time_util.h"
#include "core/vornel_event.h"
#include "engine/animation/rig.h"
#include "engine/drawing/sprite.h"
#include "engine/scene/loop.h"
#include "engine/scene/scene.h"
#include "levelkit/game/action_mgr.h"
#include "meta/chests/box_reward_view.h"
#include "screens/parts/ui_effect.h"
#include "screens/play/action_got_view.h"
#include "screens/play/win_view.h"
#include "screens/view_ui.h"

UIManager::UIManager() {
  const Node& scene = Loop::Root();
  const Ref<Node> canvas = Part(scene, "Canvas"), camera = Part(scene, "Main Camera");
  m_EventSystem = Part(scene, "EventSystem");
  for (const Ref<Node>& each : {camera, canvas, m_EventSystem}) each->SetParent(Hub().node);
  m_UICamera = camera->Get<Camera>();
  m_Cavas = canvas->Get<Canvas>();
  pos = Part(*canvas, "pos");
  m_Game = Part(*canvas, "Game");
  m_Normal = Part(*canvas, "Normal");
  m_Item = Part(*canvas, "Item");
}

namespace {
// True once the companion has played its leaving animation; a screen without a ViewUI never counts
// as left.
bool HasLeft(const ViewBase& view) {
  const Ref<ViewUI> companion = view.m_UI ? view.m_UI->Get<ViewUI>() : none;
  return companion && companion->hasLeft;
}
}  // namespace

void UIManager::Show(ViewName viewName, std::shared_ptr<ViewBase> viewBase) {
  // Such a screen still waits for its ClosePage. Closing it now takes it out of the map, unless it
  // only hides, so that a new one is built instead of the leaving one being shown again.
  if (const Ref<ViewBase> open = GetView(viewName); open && HasLeft(*open)) CloseView(viewName);
  const auto [entry, isNew] = m_DicView.try_emplace(viewName, viewBase);
  const std::shared_ptr<ViewBase> view = entry->second;
  if (isNew) {
    // At this first call m_UI is still empty, as Init makes it; when a screen is shown again, it
    // already exists.
    view->OnRegister();
    view->Init();
    Log(NameOf(viewName));
  } else {
    view->m_UI->SetActive(true);
    view->m_UI->ToFront();
    view->BackToMe();
    view->OnRegister();
  }
  view->m_UI->Add<UIEffect>()->Init(InOutType::In, view);
  Hub().m_GSdk->MyEvent(NameOf(viewName), LogEventType::PageView);
}

void UIManager::CloseView(ViewName viewName) {
  const auto entry = m_DicView.find(viewName);
  if (entry == m_DicView.end()) return;
  // A copy of the pointer, so that erasing the entry below does not end the view while it is still
  // needed.
  const std::shared_ptr<ViewBase> view = entry->second;
  view->OnUnRegister();
  // Erased before the way out begins, so GetView no longer finds it and the same name can be
  // opened anew meanwhile.
  if (view->GetViewState() == ViewState::None) m_DicView.erase(viewName);
  const bool hasWayOut = view->OnOutType() != OutType::None || view->OnFadeType() != FadeType::None;
  // A companion that has already played its own leaving animation gets no second transition.
  if (hasWayOut && !HasLeft(*view)) {
    view->m_UI->Add<UIEffect>()->Init(InOutType::Out, view);
  } else {
    view->Exit();
  }
  Rig::DropUnused();
  DropUnusedSprites();
  DropUnusedJson();
  Hub().m_TimeUtil->CancelTimerAll();
}

void UIManager::Catch(ViewName viewName, std::shared_ptr<ViewBase> viewBase) {
  // An existing screen is kept as it is. A new one is not registered here: its first Show finds it
  // in the map and calls BackToMe and OnRegister.
  if (!m_DicView.try_emplace(viewName, viewBase).second) return;
  viewBase->Init();
  viewBase->m_UI->SetActive(false);
}

bool UIManager::IsShown(ViewName viewName) const {
  const Ref<ViewBase> view = GetView(viewName);
  return view && view->m_UI && view->m_UI->IsActive();
}

Ref<Canvas> UIManager::GetCanvas() {
  if (!m_Cavas) m_Cavas = Part<Canvas>(Loop::Root(), "Canvas");
  return m_Cavas;
}

// -- After a win

namespace {
/// The death animation that the player's level brings and that was not offered before.
bool HasNewAction(int position) {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  const auto level = TableMgr::Instance().GetActionSort(position);
  // A level missing from the table counts like one with DropAction 0: it brings nothing.
  const int action = level ? level->DropAction : 0;
  return action != 0 && !player.CheckActionUnlock(action) && !player.CheckActionGot(action);
}
}  // namespace

void UIManager::ShowSucess() {
  const int position = Hub().m_GameDataMgr->m_ActionLevel;
  const bool isChallenge = ActionMgr::IsChallenge(position);
  if (!isChallenge && HasNewAction(position))
    return Show(ViewName::ActionGot, std::make_shared<ActionGotView>());
  const GameDataMgr& player = *Hub().m_GameDataMgr;
  if (isChallenge && !player.isActionSucess(position) && !player.IsActionComplate(position))  // skipped
    Hub().m_TaskDataMgr->m_ChallengeAction += 1;
  ShowBoxRewardOrWinUi();
}

void UIManager::ShowBoxRewardOrWinUi() {
  constexpr int bonesForChests = 3;
  // Three bones lead to the chest room, two to the win screen. Only the second way closes Skip and
  // Notice here.
  if (Hub().m_GameDataMgr->m_SkeletonNum >= bonesForChests)
    return Show(ViewName::BoxReward, std::make_shared<BoxRewardView>());
  Show(ViewName::Win, std::make_shared<WinView>());
  CloseView(ViewName::Skip);
  CloseView(ViewName::Notice);
}

// -- The canvas

bool UIManager::IsLongScreen() {
  const Vec2 screen = Canvas::ScreenSize();
  // About 1.94: 1080 by 1920 gives 1.78 and is not long, 1080 by 2340 gives 2.17 and is.
  return screen.y / screen.x > 35.0f / 18;
}
