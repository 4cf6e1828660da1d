/*
 * Writes the task's name on the banner, waits two seconds, then plays the "hide" clip and has the
 * node destroyed after that clip's length.
 */
#include "meta/tasks/task_marquee_ui.h"

#include "core/table_mgr.h"
#include "engine/animation/clip_player.h"
#include "screens/parts/texts.h"
#include "screens/view_base.h"

void TaskMarqueeUI::Init(int taskId) {
  ShowText(Part<Text>(node, "lbl_TaskMarquee"), TableMgr::Instance().GetTask(taskId)->TaskName);
  After(2, &TaskMarqueeUI::Hide);
}

void TaskMarqueeUI::Hide() {
  const Ref<ClipPlayer> player = node.Get<ClipPlayer>();
  player->Play("hide");
  node.Destroy(player->Length("hide"));
}
