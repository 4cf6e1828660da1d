/*
 * Turns a position in the play order into a sheet row, the row into a template path and the path
 * into the running level, and stores how far the player has come. The position is stored before
 * anything is built, because FindRow reads it back from there. Both forms of InitAction end in
 * BuildAction, which gives up the old level only once the new template has loaded. A win passes
 * through OpenNextAction, which marks the current position and opens the one behind it. Taps and
 * swipes come in as events and leave effects at the finger.
 */
#include "levelkit/game/action_mgr.h"

#include "core/effect_mgr.h"
#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/sprite.h"
#include "engine/scene/loop.h"
#include "engine/scene/scene.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_mgr.h"
#include "levelkit/touches/input_mgr.h"
#include "screens/ui_manager.h"

COMPONENT(ActionMgr);

namespace {
// In spite of its prefix, a set ActionLock_ flag means that the position is open.
const StoredFlags isOpen{"ActionLock_"}, isPlayed{"ActionPlayed"};
constexpr const char* maxLevelKey = "MaxLevel";

/// These levels are built as their variants.
constexpr int variants[] = {5, 7, 18, 20, 34, 40, 64};

/// Taps in vain count from this position on, once the first lessons are over.
constexpr int firstCountingTaps = 4;
constexpr int tapsBeforeNotice = 10015;  // a row of Td_default

int Position() { return Hub().m_GameDataMgr->m_ActionLevel; }
void SetPosition(int position) {
  Hub().m_GameDataMgr->m_ActionLevel = position;
  Hub().m_GameDataMgr->m_CurActionLevel = position;
}
}  // namespace

void ActionMgr::Created() {
  EventMgr& events = *Hub().m_EventMgr;
  events.AddEvent(EventName::Click, {this, &ActionMgr::ClickEffect});
  events.AddEvent(EventName::EffectBegin, {this, &ActionMgr::EffectBegin});
  events.AddEvent(EventName::EffectMove, {this, &ActionMgr::EffectMove});
  events.AddEvent(EventName::EffectEnd, {this, &ActionMgr::EffectEnd});

  TableMgr& tables = TableMgr::Instance();
  // Several challenges may follow the same position, so each key holds a list.
  for (const auto& row : tables.GetSpeialActionList()) m_DicSpecial[row->preActionLevel].push_back(row);
  for (const auto& row : tables.GetActionSortList()) {
    dicActionBySort[row->ActionLevel] = row->ID;
    listActionNormal.push_back(row);
    // Taken after the push, so that the first row gets 1 and not 0.
    row->ActionSort = static_cast<int>(listActionNormal.size());
  }
}

// -- How far the player has come

int ActionMgr::LastPosition() const { return static_cast<int>(listActionNormal.size()); }

void ActionMgr::Init() {
  isOpen.Set(1);
  // A shorter play order, or damaged data, must not leave the player without a level. What is stored stays.
  MaxLevel =
      std::clamp(ToInt(static_cast<double>(Store::GetInt(maxLevelKey, 1))), 1, std::max(LastPosition(), 1));
  // The top position may be won already, when the play order has grown behind it since. With 100
  // rows and a stored 120 the clamp gives 100; if 100 was won, Open(101) returns at once and 100
  // is built again. With 101 rows it would open 101, and Select below would build that.
  if (isPlayed[MaxLevel]) Open(MaxLevel + 1);
  Select(MaxLevel);
}

void ActionMgr::Select(int position) {
  SetPosition(position);
  InitAction();
}

void ActionMgr::Open(int position) {
  // Winning the last position opens nothing, and neither does a challenge while the play order has
  // no more than 1001 rows.
  if (position > LastPosition()) return;
  isOpen.Set(position);
  // Replaying an earlier level must not lower the mark: a win at 3 with MaxLevel 10 sets the flag
  // of 4 and leaves the 10.
  if (position <= MaxLevel) return;
  MaxLevel = position;
  Store::SetInt(maxLevelKey, position);
}

void ActionMgr::OpenNextAction() {
  isPlayed.Set(Position());
  Open(Position() + 1);
  Log("next position ", Position() + 1);
}

bool ActionMgr::IsActionComplate(int position) const {
  return Hub().m_GameDataMgr->IsActionComplate(position);
}

// -- The level

bool ActionMgr::HasVariant(int level) { return std::ranges::count(variants, level); }

bool ActionMgr::IsTestActionSecond() const {
  return IsTestB && m_TdAction && HasVariant(m_TdAction->ActionLevel);
}

bool ActionMgr::HasBones() const {
  // Both rows stay set after their level is gone, so the current position has to decide which of
  // them counts.
  if (IsChallenge(Position())) return tdActionSpecial && tdActionSpecial->SkeletonState == 1;
  return tdActionSort && tdActionSort->SkeletonState == 1;
}

// Positions up to 1000 are looked up in the play order, those from 1001 among the challenges. The
// row that is found is kept on the way, since HasBones reads it later. The result is empty when no
// row has the position.
Row<Td_Action::Param> ActionMgr::FindRow() {
  TableMgr& tables = TableMgr::Instance();
  if (!IsChallenge(Position())) {
    if (const auto row = tables.GetActionSort(Position()))
      return tables.GetActionLevel((tdActionSort = row)->ActionLevel);
  } else if (const auto row = tables.GetSpecialAction(Position())) {
    return tables.GetActionLevel((tdActionSpecial = row)->ActionLevel);
  }
  return {};
}

void ActionMgr::InitAction() {
  if (const Row<Td_Action::Param> row = FindRow()) return BuildAction(row);
  LogError("position ", Position(), " has no level in the sheets");
}

void ActionMgr::InitAction(int level) {
  const Row<Td_Action::Param> row = TableMgr::Instance().GetActionLevel(level);
  if (!row) return LogError("there is no level ", level, " in the sheets");
  SetPosition(level);
  BuildAction(row);
}

void ActionMgr::BuildAction(const Row<Td_Action::Param>& row) {
  // The new row must be in place before the path is put together, because IsTestActionSecond reads
  // m_TdAction. The old one is kept to be put back if the template does not load.
  const Row<Td_Action::Param> before = std::exchange(m_TdAction, row);
  const std::string path =
      !twin.empty() ? twin : (IsTestActionSecond() ? "ActionTestB/" : "Action/") + row->Prefab;
  if (!LoadJson(path)) {
    m_TdAction = before;
    return;
  }
  // Only after the template has loaded, or a failed load would leave the player with an empty
  // screen.
  TakeDown();
  if (row != before) RepackSprites();  // another try needs the same pictures
  m_Action = Build(path, Hub().m_UIMgr->m_Game);
  m_ActionBase = m_Action->Get<ActionBase>();
  if (!m_ActionBase) return LogError(path, ".json has no level class");
  Loop::Guard(*m_ActionBase, "Init", [this] { m_ActionBase->Init(); });
  m_ActionBase->OnRegister();
  Hub().m_GameMgr->m_HelpMgr->Init();
}

// Also runs before the very first build, when there is no level yet, hence the tests. The level is
// unregistered while its node still exists, and a swipe effect that loops is ended here because
// its own end may never come.
void ActionMgr::TakeDown() {
  Hub().m_UIMgr->m_Item->DestroyChildren();
  Hub().m_InputMgr->Reset();
  EffectEnd();
  if (m_ActionBase) m_ActionBase->OnUnRegister();
  if (m_Action) m_Action->DestroyNow();
}

// -- What a finger leaves on the screen

void ActionMgr::ClickEffect() {
  if (IsTestB && m_ActionBase && !m_ActionBase->isSucess && Position() >= firstCountingTaps &&
      !Hub().m_GameMgr->m_HelpMgr->isHelping) {
    const int limit = TableMgr::Instance().GetDefault(tapsBeforeNotice)->intValue;
    // Counted before it is compared: with a limit of 5 the sixth tap is the first to raise the
    // notice, and the seventh raises it again unless the counter was set back.
    if (++m_ActionBase->m_WrongClickTimes > limit)
      Raise(EventName::HelpNotice, Hub().m_GameMgr->m_HelpMgr->HasHint());
  }
  ShowAtFinger("FX/mission_click", false);
}

Ref<Node> ActionMgr::ShowAtFinger(const char* effect, bool isLoop) {
  // The anchor moves first, so that the effect starts under the finger and not where the last one
  // was.
  EffectMove();
  return EffectMgr::Instance().ShowEffectLocal(effect, Hub().m_UIMgr->pos, {}, isLoop);
}

/// Nobody would end it if the swipe has just ended the level.
void ActionMgr::EffectBegin() {
  if (Hub().m_GameMgr->IsGaming()) effectDrag = ShowAtFinger("FX/gacha_dummy", true);
}

/// What shows there goes with it.
void ActionMgr::EffectMove() {
  Hub().m_UIMgr->pos->SetPosition(Canvas::ScreenToWorld(Hub().m_InputMgr->screenPos));
}

void ActionMgr::EffectEnd() {
  if (effectDrag) effectDrag->Destroy();
}

// -- Nobody asks for these yet

bool ActionMgr::IsHaveAction(int level) const { return bool(TableMgr::Instance().GetActionLevel(level)); }
bool ActionMgr::IsHaveSortAction(int position) const {
  return bool(TableMgr::Instance().GetActionSort(position));
}

// Reads the current row without a test, so a level must have been built before.
bool ActionMgr::IsABActionFirst() const {
  constexpr int first[] = {4, 12, 21, 28, 32};
  return std::ranges::count(first, m_TdAction->ActionLevel);
}

bool ActionMgr::IsUserPlayedAction(int position) const {
  const GameDataMgr& data = *Hub().m_GameDataMgr;
  return !data.IsActionBounsComplate(position) && data.IsActionComplate(position);
}

void ActionMgr::ChangeActionSort() {
  TableMgr& tables = TableMgr::Instance();
  // Swaps the numbers in the shared rows themselves, so whoever reads these rows sees the change.
  // A second call swaps them back.
  std::swap(tables.GetActionSort(8)->ActionLevel, tables.GetActionSort(28)->ActionLevel);
}

// With position 5, the positions 1 to 5 are stored as won and later ones as not won. The open
// flags run one ahead: 2 to 6 are set and those from 7 on cleared. Position 1 has no flag written,
// as Init opens it anyway.
void ActionMgr::ChangeUsePlayedAction(int position) {
  Store::SetInt(maxLevelKey, MaxLevel = position + 1);
  for (int each = 1; each <= LastPosition(); ++each) {
    const int isWon = position >= each;
    Store::SetInt(Join("ActionPlayed", each), isWon);
    Store::SetInt(Join("ActionComplate", each), isWon);
    if (each < LastPosition()) Store::SetInt(Join("ActionLock_", each + 1), isWon);
  }
}
