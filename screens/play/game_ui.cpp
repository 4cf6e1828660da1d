/*
 * Runs the moving parts of the level screen, mostly by timed calls through After. The key counter
 * follows the events UpdateKey and FlyCoinItem. Bodies wait in listSoul until ShowSoul gives each
 * its turn. InitSoul starts the closing scene, which ends in ShowUI with the change to the success
 * screen.
 */
#include "screens/play/game_ui.h"

#include "core/game_data_mgr.h"
#include "core/gutil.h"
#include "core/singleton.h"
#include "engine/system/store.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/people/soul.h"
#include "screens/parts/reaper.h"
#include "screens/play/guide_challenge_view.h"
#include "screens/ui_manager.h"

void GameUI::Created() {
  SoulIcon = Part(node, "soulIcon");
  Notice_Spine = Part<Skeleton>(node, "Notice_Spine");
  keys.label = Part<Text>(node, "lbl_key");
  keys.Show(Hub().m_GameDataMgr->KeyNum);
  Death = BuildReaper(Part(node, "DeathPos"));
  if (Death) Death->node.SetActive(false);
  Hub().m_EventMgr->AddEvent(EventName::UpdateKey, {this, &GameUI::UpdateKey});
  Hub().m_EventMgr->AddEvent(EventName::FlyCoinItem, {this, &GameUI::FlyCoinItem});
  After(5, &GameUI::AniNotice);
  After(0.5f, &GameUI::InitGuideChallenge);
}

void GameUI::AniNotice() {
  // Schedules itself again, so the figure moves every five seconds.
  After(5, &GameUI::AniNotice);
  Notice_Spine->Play("open2");
}

void GameUI::InitGuideChallenge() {
  const int position = Hub().m_GameDataMgr->m_ActionLevel;
  const std::string key = Join("GuideChallenge", position);
  // A missing entry reads as 1, meaning not yet introduced. The 0 written below keeps the page
  // from coming back for this position.
  if (!ActionMgr::IsGrandChallenge(position) || Store::GetInt(key, 1) != 1) return;
  Store::SetInt(key, 0);
  Hub().m_UIMgr->Show(ViewName::GuideChallenge, std::make_shared<GuideChallengeView>());
}

// -- The counter of hint points

void GameUI::UpdateKey(const Payload& fly) {
  if (fly.IsEmpty()) return keys.Show(Hub().m_GameDataMgr->KeyNum);
  const FlyData data = fly.As<FlyData>();
  Hub().m_GameMgr->m_FlyEffectMgr->ShowBrain(data);
  keys.Begin(data.preNum);
}

void GameUI::FlyCoinItem(const Payload& icon) {
  const FlyItemData data = icon.As<FlyItemData>();
  if (data.flyType != FlyType::Brain) return;
  timer = 0;
  keys.Land(data, Hub().m_GameDataMgr->KeyNum, 3);
}

void GameUI::EveryFrame() { keys.EveryFrame(timer); }

// -- Souls

void GameUI::AddSoul(Ref<Node> body) {
  listSoul.push_back(body);
  // While isSouling is set, a call of ShowSoul is pending and will find the new body; a second
  // chain would let souls rise too fast. Of three bodies added together, the first rises at once,
  // the others after 0.1 and 0.2 seconds, and the call at 0.3 finds the queue empty and clears the
  // flag.
  if (!isSouling) ShowSoul();
}

void GameUI::ShowSoul() {
  isSouling = !listSoul.empty();
  if (!isSouling) return;
  const Ref<Node> body = listSoul.front();
  listSoul.pop_front();
  // Scheduled before the check for a lost body, which would otherwise end the chain with others
  // still waiting.
  After(0.1f, &GameUI::ShowSoul);
  if (!body) return;  // it was gone before its turn
  Gutil::InstanceGameObject("Action/Soul", node)->Get<Soul>()->Init(body);
}

void GameUI::ClearSouls() {
  // isSouling stays as it is: the pending ShowSoul finds the empty queue and clears it.
  listSoul.clear();
  for (const Ref<Soul>& soul : node.GetAllBelow<Soul>()) soul->node.Destroy();
}

// -- The closing scene

Row<Td_Actions::Param> GameUI::ClosingAction() const {
  GameDataMgr& player = *Hub().m_GameDataMgr;
  const auto position = TableMgr::Instance().GetActionSort(player.m_ActionLevel);
  // 0 stands for no drop, also when the level has no row; the player's current animation is played
  // then.
  const int drop = position ? position->DropAction : 0;
  // The one that this win is about to give is shown at once.
  const bool isNew = drop != 0 && !player.CheckActionUnlock(drop) && !player.CheckActionGot(drop);
  return TableMgr::Instance().GetActionsById(isNew ? drop : player.CurActionId);
}

void GameUI::InitSoul() {
  const auto action = ClosingAction();
  if (!Death || !action) return ShowUI();
  Death->node.SetActive(true);
  Death->Play(action->AnimName);
  After(0.7f, &GameUI::SoulDispear);
  // Counted from the same moment as the 0.7 seconds above. With an AnimTime of 3, the Reaper turns
  // idle after 3 seconds and the screen changes after 5.
  After(action->AnimTime, &GameUI::SoulEnd);
}

void GameUI::SoulDispear() { SoulIcon->SetActive(false); }

void GameUI::SoulEnd() {
  Death->Play("idle");
  After(2, &GameUI::ShowUI);
}

void GameUI::ShowUI() {
  Hub().m_UIMgr->CloseView(ViewName::GamePlay);
  Hub().m_UIMgr->ShowSucess();
}
