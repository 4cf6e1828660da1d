#include "meta/tasks/task_mgr.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"

COMPONENT(TaskMgr);

namespace {
constexpr Stored<int> TaskDataMgr::*counters[] = {
    &TaskDataMgr::m_KillNum,        &TaskDataMgr::m_GetCoinNum,    &TaskDataMgr::m_GetSkeletonNum,
    &TaskDataMgr::m_GetSkinNum,     &TaskDataMgr::m_UnLockHellNum, &TaskDataMgr::m_OctopusCatcherNum,
    &TaskDataMgr::m_LiAng,          &TaskDataMgr::m_GiftNum,       &TaskDataMgr::m_AirBallNum,
    &TaskDataMgr::m_ChallengeAction};  // by TaskType, from 1 on
}

void TaskMgr::Init() {
  m_TaskDataMgr = *Singleton::Instance().m_TaskDataMgr;
  const GameDataMgr& data = *Singleton::Instance().m_GameDataMgr;
  TableMgr& tables = TableMgr::Instance();
  const auto count = [](const auto& rows, auto isDone) {
    return static_cast<int>(std::ranges::count_if(rows, [&](const auto& row) { return isDone(row->ID); }));
  };
  m_TaskDataMgr->m_GetSkinNum = count(tables.GetSkinList(), [&](int id) { return data.SkinIsUnlocked(id); });
  m_TaskDataMgr->m_UnLockHellNum =
      count(tables.GetHellSortList(), [&](int id) { return data.HellFloorIsUnlocked(id); });
  m_TaskDataMgr->m_ChallengeAction =
      count(tables.GetSpeialActionList(), [&](int id) { return data.IsActionComplate(id); });
}

int TaskMgr::GetTaskValue(TaskType type) const {
  const size_t index = static_cast<size_t>(type) - 1;
  return index < std::size(counters) ? (*m_TaskDataMgr).*counters[index] : 0;
}

bool TaskMgr::IsHaveTaskCanGet() const {
  for (int type = 1; type <= static_cast<int>(std::size(counters)); ++type) {
    const auto task = CurrentTask(static_cast<TaskType>(type));
    if (task && !m_TaskDataMgr->IsTaskFinish(task->ID) &&
        GetTaskValue(static_cast<TaskType>(type)) >= task->Num)
      return true;
  }
  return false;
}

Row<Td_Task::Param> TaskMgr::CurrentTask(TaskType type) const {
  Row<Td_Task::Param> last;
  for (const auto& task : TableMgr::Instance().GetTaskList()) {
    if (task->TaskType != static_cast<int>(type)) continue;
    last = task;
    const bool isOpen = task->preTask == 0 || m_TaskDataMgr->IsTaskFinish(task->preTask);
    if (isOpen && !m_TaskDataMgr->IsTaskFinish(task->ID)) return task;
  }
  return last;
}
