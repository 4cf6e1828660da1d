/*
 * Turns a change of a stored counter into an UpdateTask event with the counter's TaskType and new
 * value.
 */
#include "meta/task_data_mgr.h"

#include "core/singleton.h"

Stored<int>::OnStore TaskDataMgr::Raise(TaskType type) {
  return [type](int, int now) {
    Singleton::Instance().m_EventMgr->DisEvent(EventName::UpdateTask, TaskData{type, now});
  };
}
