/*
 * Each function builds on the one before it: the prefab is chosen by the current skin, then put
 * alone under the parent with its idle looping, then shrunk and moved; a missing skin passes
 * through as none.
 */
#include "screens/reaper.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/table_mgr.h"

Ref<Skeleton> BuildReaper(Ref<Node> parent) {
  const auto skin = TableMgr::Instance().GetSkin(Hub().m_GameDataMgr->m_CurSkinID);
  if (!skin) return none;
  const Ref<Node> reaper = Build("UI/DeathPrefab/" + skin->SkinName, parent);
  return reaper ? reaper->Get<Skeleton>() : none;
}

Ref<Skeleton> ShowReaper(Ref<Node> parent) {
  // Runs before the skin is looked up, so the parent is cleared even when none comes back.
  parent->DestroyChildren();
  const Ref<Skeleton> reaper = BuildReaper(parent);
  if (reaper) reaper->Play("idle", true);
  return reaper;
}

Ref<Skeleton> ShowSmallReaper(Ref<Node> parent) {
  const Ref<Skeleton> reaper = ShowReaper(parent);
  if (!reaper) return none;
  // Multiplies the scale the prefab brings, so 1 becomes 0.7.
  reaper->node.SetScale(reaper->node.Scale() * 0.7f);
  reaper->node.SetLocalPosition({-21, -104});
  return reaper;
}
