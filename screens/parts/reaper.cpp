/*
 * Builds the Reaper from the template that his skin names and sets him idling, at full or reduced
 * size, in a loop of actions or as a short presentation. The other functions that show him go
 * through ShowReaper, which clears the parent first.
 */
#include "screens/parts/reaper.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"
#include "screens/view_base.h"

Ref<Skeleton> BuildReaper(Ref<Node> parent, std::optional<int> skinId) {
  // The chosen skin stands in only when no id is given; an id of 0 is looked up like any other.
  const auto skin = TableMgr::Instance().GetSkin(skinId.value_or(Hub().m_GameDataMgr->m_CurSkinID));
  if (!skin) return none;
  const std::string path = "UI/DeathPrefab/" + skin->SkinName;
  Log(path);
  const Ref<Node> reaper = Build(path, parent);
  return reaper ? reaper->Get<Skeleton>() : none;
}

Ref<Skeleton> ShowReaper(Ref<Node> parent, std::optional<int> skinId) {
  // This comes before the lookup, so an unknown skin leaves the parent empty.
  parent->DestroyChildren();
  const Ref<Skeleton> reaper = BuildReaper(parent, skinId);
  if (reaper) reaper->Play("idle", true);
  return reaper;
}

Ref<Skeleton> ShowSmallReaper(Ref<Node> parent, std::optional<int> skinId) {
  const Ref<Skeleton> reaper = ShowReaper(parent, skinId);
  if (!reaper) return none;
  reaper->node.SetScale(reaper->node.Scale() * 0.7f);
  reaper->node.SetLocalPosition({-21, -104});
  return reaper;
}

// It never returns by itself; whoever starts it has to end it.
Routine RepeatAction(Ref<Skeleton> reaper, Row<Td_Actions::Param> action, float pause) {
  while (true) {
    reaper->Play(action->AnimName);
    co_await Seconds(action->AnimTime);
    reaper->Play("idle", true);
    co_await Seconds(pause);
  }
}

void PresentSkin(Ref<Node> stage, int skinId) {
  const Ref<Node> show = Build("UI/Puzzle/puzzleDeathShow", stage);
  ShowReaper(Part(*show, "Death"), skinId);
  show->Destroy(2);
}
