#pragma once

#include <deque>
#include <map>

#include "core/event_mgr.h"
#include "core/tables.h"
#include "core/task_data_mgr.h"
#include "engine/scene/component.h"

/// The tasks: of each kind one is current, the first in the sheet that is open and whose reward is not
/// claimed. A banner tells when a counter reaches the goal of its current task.
class TaskMgr : public Component {
 public:
  using Task = Row<Td_Task::Param>;

  /// Counts anew what the player's state tells, so that the counters are right after any change of the
  /// sheets.
  void Init();
  /// The counters, which many parts of the game feed.
  Ref<TaskDataMgr> m_TaskDataMgr;

  static TaskType TypeOf(const Task& task) { return static_cast<TaskType>(task->TaskType); }
  int GetTaskValue(TaskType type) const;
  bool IsReached(const Task& task) const { return GetTaskValue(TypeOf(task)) >= task->Num; }
  bool IsClaimed(const Task& task) const { return m_TaskDataMgr->IsTaskFinish(task->ID); }
  bool CanGet(const Task& task) const { return IsReached(task) && !IsClaimed(task); }
  /// Whether any reward waits.
  bool IsHaveTaskCanGet() const;

  /// Finds the current task of a kind anew, and raises UpdateTaskData.
  void RefreashData(TaskType type);

  /// The last of its kind when all are done.
  std::map<TaskType, Task> dicCurTask;
  /// The current tasks and the claimed ones before them, as the player sees them: the claimed ones last.
  std::vector<Task> listCurTask;

 private:
  void Recount();
  void ChooseCurrent(TaskType type);
  void RefreshList(const Task& task);
  void UpdateTask(const Payload& counter);
  void ShowTaskMarquee();
  void ShowMarqueeEnd();

  std::map<TaskType, std::vector<Task>> dicTask;
  std::deque<Task> listTaskData;  // they wait for their banners; that of the first one shows
};
