/*
 * Draws one task as a row and claims its reward. Init can be called again and again on the same
 * row: it takes the task, redraws the text and switches the parts that depend on progress, all
 * from what TaskMgr says at that moment. A tap on the button pays the rewards, marks the task as
 * finished and lets TaskMgr choose the next current task.
 */
#include "meta/tasks/task_item.h"

#include "core/singleton.h"
#include "engine/drawing/group.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "screens/parts/drop_item.h"
#include "screens/parts/level_name.h"
#include "screens/parts/texts.h"
#include "screens/ui_manager.h"

namespace {
TaskMgr& Tasks() { return *Hub().m_GameMgr->m_TaskMgr; }

/// Where the level of a task is played; 0 when it names none, or one that is not in the game.
int PositionOf(const Td_Task::Param& task) {
  // A challenge is its own position, provided the sheet has it; any other id is translated through
  // dicActionBySort.
  if (ActionMgr::IsChallenge(task.ActionId))
    return TableMgr::Instance().GetSpecialAction(task.ActionId) ? task.ActionId : 0;
  const auto& positions = Hub().m_GameMgr->m_ActionMgr->dicActionBySort;
  return positions.contains(task.ActionId) ? positions.at(task.ActionId) : 0;
}
}  // namespace

Ref<TaskItem> TaskItem::Make(const TaskMgr::Task& task, Ref<Node> list) {
  const Ref<TaskItem> item = Build("UI/Task/TaskItem", list)->Add<TaskItem>();
  Part<Button>(item->node, "btn_GetReward")->onClick.push_back({item.Get(), &TaskItem::OnClickReward});
  item->Init(task);
  return item;
}

void TaskItem::Init(const TaskMgr::Task& task) {
  // The exchange stores the new task and compares the old one in a single step. If only the
  // counter has moved, the reward nodes stay as they are instead of being destroyed and built
  // again.
  const bool isOther = std::exchange(tdTask, task) != task;
  if (isOther) ShowRewards();
  ShowText(Part<Text>(node, "lbl_TaskTitle"), task->TaskName);
  ShowInfo();

  // This gives three looks. Not reached: pale rewards and "Waiting". Reached but not claimed: full
  // rewards, "Ready" and the button. Reached and claimed: only "spr_Get", since !isReached ||
  // canGet is then false and hides the grid.
  const bool isReached = Tasks().IsReached(task), canGet = Tasks().CanGet(task);
  const Ref<Group> rewards = Part<Group>(node, "ItemGrid");
  rewards->alpha = isReached ? 1 : 0.5f;
  rewards->node.SetActive(!isReached || canGet);
  Part(node, "spr_Get")->SetActive(isReached && !canGet);
  Part(node, "Waiting")->SetActive(!isReached);
  Part(node, "Ready")->SetActive(canGet);
  Part(node, "btn_GetReward")->SetActive(canGet);
}

void TaskItem::ShowInfo() {
  const Ref<Text> label = Part<Text>(node, "lbl_TaskInfo");
  const int goal = tdTask->Num;
  std::string remark;
  if (goal != 1) {
    // The count is capped at the goal, so 12 of 10 reads as 10 of 10.
    remark = ProgressText(std::min(Tasks().GetTaskValue(TaskMgr::TypeOf(tdTask)), goal), goal);
  } else if (const int position = PositionOf(*tdTask)) {
    // The label serves as scratch space here: the level name is written into it, read back as the
    // remark, and then overwritten by the task's own text. The remark must therefore be ready
    // before that text is set.
    ShowLevelName(label, position);
    remark = label->text;
  }
  ShowText(label, tdTask->TaskInfo, goal);
  if (!remark.empty()) label->text += " (" + remark + ")";
}

void TaskItem::ShowRewards() {
  const Ref<Node> grid = Part(node, "ItemGrid");
  grid->DestroyChildren();
  for (const int dropId : tdTask->DropId) {
    const Node& reward = *Build("UI/Task/TaskRewardItem", grid);
    ShowDropItem(*TableMgr::Instance().GetDropItem(dropId), Part<Image>(reward, "spr_Item"),
                 Part<Text>(reward, "lbl_Item"));
  }
}

void TaskItem::OnClickReward() {
  // Any tap, even one that claims nothing, locks the button for a second.
  if (!std::exchange(isCanClick, false)) return;
  After(1, &TaskItem::CanClick);
  const TaskMgr::Task task = tdTask;  // paying feeds the counters, which shows this row anew
  if (!Tasks().CanGet(task)) return;
  for (const int dropId : task->DropId)
    ClaimDropItem(*TableMgr::Instance().GetDropItem(dropId), "任务获取", Part(node, "ItemGrid"),
                  Hub().m_UIMgr->m_Normal);
  // The finish must be stored before RefreashData, which passes over claimed tasks; the other way
  // round it would choose this one again.
  Tasks().m_TaskDataMgr->SetTaskFinish(task->ID);
  Log("Finish - ", task->ID);
  Tasks().RefreashData(TaskMgr::TypeOf(task));
}
