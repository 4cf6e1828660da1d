#include "screens/play/level_trial.h"

#include "core/game_data_mgr.h"
#include "core/game_language.h"
#include "core/gsdk.h"
#include "core/music_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "core/time_util.h"
#include "engine/scene/scenes.h"
#include "engine/system/store.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "screens/play/game_view.h"
#include "screens/ui_manager.h"

namespace {
/// Among the positions of one kind, of which the first is `first`.
template <class Param>
int PositionOf(int level, const std::vector<Row<Param>>& positions, int first) {
  for (const Row<Param>& position : positions)
    if (position->ActionLevel == level) return position->ID;
  Param added;
  added.ID = first + static_cast<int>(positions.size());
  added.ActionLevel = level;
  added.SkeletonState = 1;
  TableMgr::Instance().Add(added);
  return added.ID;
}
}  // namespace

void StartLevelTrial(int level, const std::string& twin) {
  TableMgr& tables = TableMgr::Instance();
  if (!tables.GetActionLevel(level)) throw std::invalid_argument(Join("Table/Action has no level ", level));
  const bool isChallenge = ActionMgr::IsChallenge(level);
  const int position = isChallenge
                           ? PositionOf(level, tables.GetSpeialActionList(), ActionMgr::firstChallenge)
                           : PositionOf(level, tables.GetActionSortList(), 1);
  Store::SetInt("MaxLevel", position);
  Store::SetInt(Join("GuideAction", position), 0);
  Store::SetInt(Join("GuideChallenge", position), 0);
  for (const auto& page : tables.GetHelpGuideList()) Store::SetInt(Join("HellGuide", page->ID), 1);

  Scenes::Open("Scene/Start");
  Singleton& hub = Hub();
  hub.m_GSdk->Init();
  hub.m_GameLanguage->Init();
  hub.m_TimeUtil->Init();
  hub.m_MusicMgr->Init();
  hub.m_GameMgr->Init();  // builds the level of the highest position
  ActionMgr& levels = *hub.m_GameMgr->m_ActionMgr;
  if (isChallenge || !twin.empty()) {
    levels.twin = twin;
    levels.InitAbTest(!twin.starts_with("Action/"));  // the plain twin of a variant has the plain hints
    levels.Select(position);
  }
  if (!levels.m_ActionBase) throw std::runtime_error(Join("level ", level, " cannot be built"));
  GameView::Enter();
}
