#pragma once

#include "meta/tasks/task_mgr.h"

/// A row of the task list: what to do, how far the player has come, the rewards, and the button that claims
/// them.
class TaskItem : public Component {
 public:
  /// Makes one at the end of a list.
  static Ref<TaskItem> Make(const TaskMgr::Task& task, Ref<Node> list);
  /// Shows a task as it stands now, which may be another one than before.
  void Init(const TaskMgr::Task& task);

  TaskMgr::Task tdTask;

 private:
  void ShowInfo();
  void ShowRewards();
  void OnClickReward();
  void CanClick() { isCanClick = true; }

  bool isCanClick = true;  // a double tap must not claim the task that takes this one's place
};
