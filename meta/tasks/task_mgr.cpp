/*
 * Decides which tasks are current and when their banners show. A counter change comes in through
 * UpdateTask, which queues a banner if the goal is met and then calls RefreashData; a claimed
 * reward comes in at RefreashData directly. From there ChooseCurrent updates `dicCurTask` and
 * `listCurTask`, and UpdateTaskData tells the listeners. Banners run as a chain of timers over
 * `listTaskData`, one at a time.
 */
#include "meta/tasks/task_mgr.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "engine/scene/scene.h"
#include "meta/tasks/task_marquee_ui.h"
#include "screens/ui_manager.h"

COMPONENT(TaskMgr);

namespace {
constexpr Stored<int> TaskDataMgr::*counters[] = {
    &TaskDataMgr::m_KillNum,        &TaskDataMgr::m_GetCoinNum,    &TaskDataMgr::m_GetSkeletonNum,
    &TaskDataMgr::m_GetSkinNum,     &TaskDataMgr::m_UnLockHellNum, &TaskDataMgr::m_OctopusCatcherNum,
    &TaskDataMgr::m_LiAng,          &TaskDataMgr::m_GiftNum,       &TaskDataMgr::m_AirBallNum,
    &TaskDataMgr::m_ChallengeAction};  // by TaskType, from 1 on

constexpr float secondsBetweenBanners = 2;
}  // namespace

void TaskMgr::Init() {
  m_TaskDataMgr = *Hub().m_TaskDataMgr;
  Recount();
  for (const Task& task : TableMgr::Instance().GetTaskList()) dicTask[TypeOf(task)].push_back(task);
  for (const auto& [type, tasks] : dicTask) ChooseCurrent(type);
  // Listening begins after the recount, so a goal that the recount alone reaches gets its banner
  // only when that counter next changes.
  Hub().m_EventMgr->AddEvent(EventName::UpdateTask, {this, &TaskMgr::UpdateTask});
}

void TaskMgr::Recount() {
  const GameDataMgr& data = *Hub().m_GameDataMgr;
  TableMgr& tables = TableMgr::Instance();
  const auto count = [](const auto& rows, auto isDone) {
    return static_cast<int>(std::ranges::count_if(rows, [&](const auto& row) { return isDone(row->ID); }));
  };
  m_TaskDataMgr->m_GetSkinNum = count(tables.GetSkinList(), [&](int id) { return data.SkinIsUnlocked(id); });
  m_TaskDataMgr->m_UnLockHellNum =
      count(tables.GetHellSortList(), [&](int id) { return data.HellFloorIsUnlocked(id); });
  m_TaskDataMgr->m_ChallengeAction = count(
      tables.GetSpeialActionList(), [&](int id) { return data.IsActionComplate(id) || data.openEnd == id; });
}

int TaskMgr::GetTaskValue(TaskType type) const {
  // Type 10 gives index 9, the last counter. Type 0 wraps round to a huge index, so the one
  // comparison below catches it as well as types that are too high, and both count as 0.
  const size_t index = static_cast<size_t>(type) - 1;
  return index < std::size(counters) ? (*m_TaskDataMgr).*counters[index] : 0;
}

bool TaskMgr::IsHaveTaskCanGet() const {
  return std::ranges::any_of(dicCurTask, [&](const auto& current) { return CanGet(current.second); });
}

// -- Which tasks are current

void TaskMgr::RefreashData(TaskType type) {
  ChooseCurrent(type);
  Raise(EventName::UpdateTaskData, type);
}

void TaskMgr::ChooseCurrent(TaskType type) {
  // The kind must occur in the sheet, or at() throws. Init makes a chain only by adding a task to
  // it, so back() always has one to return.
  const std::vector<Task>& chain = dicTask.at(type);
  Task current = chain.back();
  for (const Task& task : chain) {
    // A task whose predecessor is unfinished is passed over, and the search goes on to later ones.
    if (task->preTask != 0 && !m_TaskDataMgr->IsTaskFinish(task->preTask)) continue;
    if (!IsClaimed(task)) {
      current = task;
      break;
    }
    RefreshList(task);
  }
  dicCurTask[type] = current;
  RefreshList(current);
  // False sorts before true, so an unclaimed task with Sort 9 still stands above a claimed one
  // with Sort 1.
  std::ranges::stable_sort(listCurTask, {},
                           [&](const Task& task) { return std::pair(IsClaimed(task), task->Sort); });
}

void TaskMgr::RefreshList(const Task& task) {
  if (!std::ranges::count(listCurTask, task)) listCurTask.push_back(task);
}

void TaskMgr::UpdateTask(const Payload& counter) {
  const auto [type, value] = counter.As<TaskData>();
  if (!dicCurTask.contains(type)) return;
  const Task task = dicCurTask[type];
  const bool isQueued = std::ranges::count(listTaskData, task) > 0;
  // Two checks keep a banner from coming twice: the queue covers the time until it shows, the
  // stored mark the time after.
  if (value >= task->Num && !isQueued && !m_TaskDataMgr->IsTaskMarquee(task->ID)) {
    listTaskData.push_back(task);
    // A size of 1 means that no chain was running. Otherwise ShowMarqueeEnd gets to this task in
    // its turn.
    if (listTaskData.size() == 1) ShowTaskMarquee();
  }
  RefreashData(type);
}

// -- Banners

void TaskMgr::ShowTaskMarquee() {
  const bool isInTheWay =
      Hub().m_UIMgr->IsShown(ViewName::BoxReward) || Hub().m_UIMgr->IsShown(ViewName::HellGuideUI);
  if (isInTheWay) {
    // The task keeps its place at the front while it waits, so a new arrival cannot start a second
    // chain.
    After(0.5f, &TaskMgr::ShowTaskMarquee);
    return;
  }
  After(secondsBetweenBanners, &TaskMgr::ShowMarqueeEnd);
  const int taskId = listTaskData.front()->ID;
  m_TaskDataMgr->SetTaskMarquee(taskId);
  Build("UI/Task/TaskMarqueeUI", Hub().m_UIMgr->m_Normal)->Add<TaskMarqueeUI>()->Init(taskId);
}

void TaskMgr::ShowMarqueeEnd() {
  // The entry leaves the queue only now, when its time is over; removed earlier, it would let
  // UpdateTask start another banner on top of this one.
  listTaskData.pop_front();
  if (!listTaskData.empty()) ShowTaskMarquee();
}
