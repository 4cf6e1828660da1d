#pragma once

#include <map>

#include "core/event_mgr.h"
#include "core/task_data_mgr.h"
#include "screens/view_base.h"

class SignInRewardItem;
class SignInRewardUI;
class TaskItem;

/// The calendar with a gift for each of seven days, and on a second tab the tasks. Day 1 is the day on which
/// it first opens. One advert gives all gifts that are left; once none is, only the tasks remain.
class SignInRewardView : public ViewBase {
 public:
  void Init() override;
  void OnRegister() override;
  void OnUnRegister() override;

  /// Shows the tabs that are left, and their red dots.
  void InitData();
  /// Goes on to another day when midnight has passed.
  void FollowClock();

 private:
  void InitDays();
  void InitTask();
  void UpdateTaskData(const Payload& type);
  void ShowTab(bool isCalendar);
  void OnClickSignin() { ShowTab(true); }
  void OnClickTask() { ShowTab(false); }
  void TakeAll();
  void OnCloseBtnClick();

  Ref<SignInRewardUI> _signInRewardUi;
  std::vector<Ref<SignInRewardItem>> _items;
  int shownDay = 0;
  std::map<TaskType, Ref<TaskItem>> dicTaskItem;  // the rows of the current tasks
};
