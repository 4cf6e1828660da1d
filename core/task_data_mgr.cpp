/*
 * Turns each store of a task counter into an UpdateTask event.
 */
#include "core/task_data_mgr.h"

#include "core/event_mgr.h"

Stored<int>::OnStore TaskDataMgr::Tell(TaskType type) {
  return [type](int, int now) { Raise(EventName::UpdateTask, TaskData{type, now}); };
}
