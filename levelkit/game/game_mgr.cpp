/*
 * Creates the managers of the game and then drives the running level frame by frame. The Ready
 * state lasts until the next frame, which starts and reports a play; while the state is Gaming,
 * each frame updates the level, then the hints, then the input. State and score are stored before
 * their event is raised, so that listeners read the new value.
 */
#include "levelkit/game/game_mgr.h"

#include "core/camera_control.h"
#include "core/camera_shake.h"
#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/music_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/vornel_event.h"
#include "engine/scene/loop.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/hints/help_mgr.h"
#include "levelkit/touches/input_mgr.h"
#include "meta/tasks/task_mgr.h"
#include "screens/parts/fly_effect.h"
#include "screens/play/help_guide_view.h"
#include "screens/ui_manager.h"

COMPONENT(GameMgr);

namespace {

const StoredFlags wasPlayed{"LevelUser"}, isGuideShown{"HellGuide"};
/// Positions whose first play is reported by a name of its own.
constexpr int milestones[] = {1, 30, 50, 65, 74, 80, 96, 100, 104};

template <class T>
T& OnCamera() {
  const Node& camera = Camera::Main()->node;
  // Looked up at each call, so a main camera that has been replaced gets a component of its own on
  // first use.
  const Ref<T> known = camera.Get<T>();
  return known ? *known : *Camera::Main()->node.Add<T>();
}
}  // namespace

CameraShake& GameMgr::m_CameraShake() { return OnCamera<CameraShake>(); }
CameraControl& GameMgr::m_CameraControl() { return OnCamera<CameraControl>(); }

void GameMgr::Init() {
  m_ActionMgr = Node::Create("ActionMgr", node)->Add<ActionMgr>();
  m_HelpMgr = Node::Create("HelpMgr", node)->Add<HelpMgr>();
  m_FlyEffectMgr = Build("UI/FlyEffect/FlyEffetMgr", Hub().m_UIMgr->m_Normal)->Add<FlyEffectMgr>();
  m_FlyEffectMgr->Init();
  m_TaskMgr = Node::Create("TaskMgr", Loop::Root())->Add<TaskMgr>();
  m_TaskMgr->Init();
  // Builds the first level, and that ends by calling Init on the hint manager, so m_HelpMgr must
  // be set by now.
  m_ActionMgr->Init();
  Hub().m_MusicMgr->PlayerBgMusic("Bgm");
  m_GameSide = Build("Game/GameSide", Hub().m_UIMgr->m_Game);
}

void GameMgr::SetGameState(GameState state) {
  gameState = state;
  Raise(EventName::UpdateGameState);
}

void GameMgr::SetGameScore(int score) {
  gameScore = score;
  Raise(EventName::UpdateScore);
}

void GameMgr::UnLockAllActionAndSkin() {
  TableMgr& tables = TableMgr::Instance();
  for (const auto& row : tables.GetActionList()) StoredFlags("ActionLock_").Set(row->ActionLevel);
  for (const auto& row : tables.GetSkinList()) Hub().m_GameDataMgr->UnlockSkin(row->ID);
  m_ActionMgr->MaxLevel = static_cast<int>(tables.GetActionList().size()) - 1;
}

// Goes straight to Gaming without passing Ready, so another try is not counted or reported as a
// new play, and duration runs on. Reset does the same but leaves the state as it is.
void GameMgr::Restart() {
  m_ActionMgr->InitAction();
  gameState = GameState::Gaming;
  Raise(EventName::Restart);
}

void GameMgr::Reset() {
  m_ActionMgr->InitAction();
  Raise(EventName::Restart);
}

void GameMgr::EveryFrame() {
  m_DelatTime = Time::Delta();
  // This frame only starts the play; the level gets its first update in the next one.
  if (gameState == GameState::Ready) return BeginPlay();
  if (!IsGaming()) return;
  duration += m_DelatTime;
  // There may be no level when its template has no level class; hints and input still run then.
  if (m_ActionMgr->m_ActionBase) {
    ActionBase& level = *m_ActionMgr->m_ActionBase;
    Loop::Guard(level, "OnUpdate", [&] { level.OnUpdate(); });
  }
  m_HelpMgr->OnUpdate();
  Hub().m_InputMgr->onUpdate();
}

void GameMgr::BeginPlay() {
  SetGameState(GameState::Gaming);
  duration = 0;
  Hub().m_GameDataMgr->m_GameTimes += 1;
  IsSeeAdInAction = false;
  ReportPlay();
}

void GameMgr::ReportPlay() {
  const int position = Hub().m_GameDataMgr->m_CurActionLevel;
  const auto report = [&](const std::string& type) { Hub().m_GSdk->MyEvent(std::to_string(position), type); };
  report(LogEventType::LevelPlay);
  Hub().m_GSdk->SetLevel(position);
  VornelEvent::Instance().PlayBegin("关卡");
  // Past this point only the first play of a position is reported. The first play of 30 sends
  // LevelPlay, LevelUser and LevelUser joined with 30; the second sends LevelPlay alone.
  if (wasPlayed[position]) return;
  report(LogEventType::LevelUser);
  wasPlayed.Set(position);
  if (std::ranges::count(milestones, position)) report(Join(LogEventType::LevelUser, position));
}

void GameMgr::InitHelpGuide() {
  for (const auto& row : TableMgr::Instance().GetHelpGuideList()) {
    // Compares the level number and not the position, so a guide follows its level when the play
    // order changes. A level must have been built before.
    if (row->Action != m_ActionMgr->m_TdAction->ActionLevel || isGuideShown[row->ID]) continue;
    // Stored by the row and not by the level, so a level with two guides shows each of them once.
    isGuideShown.Set(row->ID);
    Hub().m_UIMgr->Show(ViewName::HelpGuide, std::make_shared<HelpGuideView>(row->AniId));
  }
}
