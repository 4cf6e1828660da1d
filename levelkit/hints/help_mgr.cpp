/*
 * Picks the level's next hint from a sorted list of rows, puts the finger on it and remembers in
 * the store that a given hint has not been followed yet. Help takes the row that Choose leaves in
 * tdHelp, which may be a prerequisite of the next one. DoStep strikes the finished row from the
 * list and ends the finger, and Resume brings a hint back when some other step was done meanwhile.
 * Init needs the level's row to be in place, because the list is filtered by its number.
 */
#include "levelkit/hints/help_mgr.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "engine/scene/scene.h"
#include "engine/system/log.h"
#include "engine/system/store.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_item.h"
#include "levelkit/locks/gadget.h"

COMPONENT(HelpMgr);

namespace {
/// Of the ImportLevel of a row: from here on the level chooses, and from there on nobody is offered it.
constexpr int levelChooses = 50, onlyByName = 1000;

/// The variants of these levels have hints of their own, under the level's number and variantsHints.
constexpr int withOwnHints[] = {18, 34, 40};

ActionMgr& Levels() { return *Hub().m_GameMgr->m_ActionMgr; }
Row<Td_Help::Param> RowOf(int id) { return TableMgr::Instance().GetHelp(id); }
// One flag for each level number: with m_ActionLevel 12 the key is PaidHint12.
std::string OwedHint() { return Join("PaidHint", static_cast<int>(Hub().m_GameDataMgr->m_ActionLevel)); }
}  // namespace

void HelpMgr::Init() {
  End();
  CancelAll();
  isHelpWaitTime = false;
  dicHelpState.clear();
  InitTabel();
}

void HelpMgr::InitTabel() {
  int level = Levels().m_TdAction->ActionLevel;
  // The variant of level 18 takes the rows filed under 10018.
  if (Levels().IsTestActionSecond() && std::ranges::count(withOwnHints, level)) level += variantsHints;
  listHelpAction.clear();
  for (const HelpRow& row : TableMgr::Instance().GetHelpList())
    if (row->ActionLevel == level && row->ImportLevel < onlyByName) listHelpAction.push_back(row);
  // Next looks only at the front row, so the lowest ImportLevel has to stand there. Rows with
  // equal values keep their order in the table.
  std::ranges::stable_sort(listHelpAction, {}, [](const HelpRow& row) { return row->ImportLevel; });
}

HelpMgr::HelpRow HelpMgr::Next() const {
  ActionBase& level = *Levels().m_ActionBase;
  if (listHelpAction.empty() || level.IsDecided()) return {};
  // As the list is sorted, a front row of 50 or more means that no row below 50 is left. Such a
  // row is not returned itself; its presence only lets the level be asked, where 0 means no hint
  // now.
  if (listHelpAction.front()->ImportLevel < levelChooses) return listHelpAction.front();
  const int chosen = level.HelpIndex();
  return chosen == 0 ? HelpRow{} : RowOf(chosen);
}

// While a hint shows this fails and leaves tdHelp alone, since DoStep and ToolGone still read the
// shown row from it. Otherwise tdHelp changes even if Help then holds the hint back.
bool HelpMgr::Choose() {
  const HelpRow next = isHelping ? HelpRow{} : Next();
  if (!next) return false;
  tdHelp = next;
  if (const HelpRow first = GetPreHelp(tdHelp)) tdHelp = first;
  return true;
}

bool HelpMgr::IsHeldBack() const {
  ActionBase& level = *Levels().m_ActionBase;
  return isHelpWaitTime || level.HoldsHint(tdHelp->Step) ||
         (tdHelp->IsItem == 1 && !level.HasItem(tdHelp->ItemId));
}

bool HelpMgr::Help() {
  if (!Choose() || IsHeldBack()) return false;
  Log("Heling Id ", tdHelp->Id);

  ActionBase& level = *Levels().m_ActionBase;
  const Ref<Node> pointer = Build("Help/Help", level.node);
  if (!pointer) return false;
  m_HelpItem = pointer->Get<HelpItem>();
  if (!m_HelpItem->Init(tdHelp)) {
    pointer->Destroy();
    return false;
  }
  isHelping = true;
  helpStep = tdHelp->Step;
  // Set only once the finger has found its place, so a hint that could not be shown is not owed.
  Owe(true);
  for (const Ref<Gadget>& gadget : level.node.GetAllBelow<Gadget>()) gadget->HintShown(helpStep);
  level.HelpEvent(*tdHelp);
  return true;
}

/// The deepest hint that must be followed first, down the first chain with something undone.
HelpMgr::HelpRow HelpMgr::GetPreHelp(const HelpRow& row) const {
  for (const int id : row->NeedPre) {
    if (id == 0) continue;
    const HelpRow before = RowOf(id);
    // A finished prerequisite is passed over together with its own. If a row needs 7 and 8, 7 is
    // done and 8 needs an undone 9, the answer is 9. Undone rows must not need each other in a
    // circle, or the recursion would not end.
    if (Levels().m_ActionBase->IsPreHelpFinish(before->Step)) continue;
    const HelpRow deeper = GetPreHelp(before);
    return deeper ? deeper : before;
  }
  return {};
}

void HelpMgr::DoStep(int step) {
  Log("Do Step ", step);
  ++dicHelpState[step];
  const auto done = std::ranges::find_if(listHelpAction, [step](const HelpRow& row) {
    return row->Step == step && row->ImportLevel < levelChooses;
  });
  if (done != listHelpAction.end()) listHelpAction.erase(done);
  // If the hint for step 3 shows and step 5 is done, its Id is kept here, it stays owed and Resume
  // takes over. Step 3 itself or 0 leaves nothing to resume, and the debt is cleared unless the
  // game is lost.
  const int left = isHelping && step != helpStep && step != 0 ? tdHelp->Id : 0;
  if (isHelping && left == 0 && Hub().m_GameMgr->GetGameState() != GameState::Faild) Owe(false);
  End();
  if (left != 0) After(0, [this, left] { Resume(left); });
}

/// A step beside the hint's own leaves that to be followed, as soon as it is what comes next. Once something
/// else is, or the level is won, it has served.
void HelpMgr::Resume(int id) {
  if (isHelping) return;
  const bool isWon = Hub().m_GameMgr->GetGameState() == GameState::Win;
  // Choose has to run before the Id is compared, as it renews tdHelp. When it finds nothing at all
  // the debt stays, and the next line tries again every 0.1 seconds until the level has succeeded.
  if (isWon || (Choose() && tdHelp->Id != id)) return Owe(false);
  if (!Help() && !Levels().m_ActionBase->isSucess) After(0.1f, [this, id] { Resume(id); });
}

void HelpMgr::Owe(bool isOwed) const {
  if (isOwed != IsOwed() && !Hub().m_GameMgr->IsGuide) Store::SetInt(OwedHint(), isOwed);
}

bool HelpMgr::IsOwed() const { return Store::GetInt(OwedHint()) == 1; }

void HelpMgr::ToolGone(int itemId) {
  if (!isHelping || tdHelp->IsItem != 1 || tdHelp->ItemId != itemId) return;
  // Choose refuses while a hint shows, so the old one must end first.
  End();
  if (Choose()) Resume(tdHelp->Id);
}

void HelpMgr::End() {
  isHelping = false;
  if (m_HelpItem) m_HelpItem->node.Destroy();
  m_HelpItem = none;
}

int HelpMgr::GetNextHelp() const {
  const size_t next = isHelping ? 1 : 0;
  return next < listHelpAction.size() ? listHelpAction[next]->Step : -1;
}

void HelpMgr::OnUpdate() {
  if (m_HelpItem) m_HelpItem->OnUpdate();
}
