#pragma once

#include "core/tables.h"
#include "engine/scene/component.h"
#include "meta/tasks/task_data_mgr.h"

/// The tasks: of each kind one is current, the first in the sheet that is open and whose reward is not
/// claimed.
class TaskMgr : public Component {
 public:
  /// Counts anew what the player's state tells, so that the counters are right after any change of the
  /// sheets.
  void Init();
  /// The counters, which many parts of the game feed.
  Ref<TaskDataMgr> m_TaskDataMgr;

  int GetTaskValue(TaskType type) const;
  /// Whether a reward waits.
  bool IsHaveTaskCanGet() const;

 private:
  /// The last of its kind when all are done.
  Row<Td_Task::Param> CurrentTask(TaskType type) const;
};
