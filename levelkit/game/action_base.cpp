/*
 * Runs what levels share: it joins their touch handlers to the game's events, records steps, keeps
 * the lists of tools and people, and ends the level. Init comes before OnRegister, and
 * OnUnRegister undoes the latter. SetKillNum leads to Sucess when enough have died; Sucess and
 * Failed both pass through End, which lets the first one by and sets isSucess as the mark that the
 * level is over. What follows an end is put off with After, while EveryFrame carries the shaking.
 */
#include "levelkit/game/action_base.h"

#include "core/camera_shake.h"
#include "core/game_data_mgr.h"
#include "core/gsdk.h"
#include "core/singleton.h"
#include "core/task_data_mgr.h"
#include "core/vornel_event.h"
#include "engine/drawing/group.h"
#include "engine/widgets/pointer.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_mgr.h"
#include "levelkit/locks/panel.h"
#include "levelkit/people/people.h"
#include "levelkit/people/soul.h"
#include "levelkit/props/item.h"
#include "levelkit/touches/input_mgr.h"
#include "meta/puzzles/puzzle_part_view.h"
#include "screens/play/failed_view.h"
#include "screens/ui_manager.h"

namespace {
constexpr float shakeLength = 0.3f, shakePeriod = 1 / 60.0f;

int Position() { return Hub().m_GameDataMgr->m_ActionLevel; }

/// The bones taken at the current position, by their number.
StoredFlags TakenBones() { return StoredFlags(Join("Skeleton_", Position(), "pos")); }
}  // namespace

GameMgr& ActionBase::Game() { return *Hub().m_GameMgr; }
HelpMgr& ActionBase::Hints() { return *Game().m_HelpMgr; }
InputMgr& ActionBase::Input() { return *Hub().m_InputMgr; }
TaskDataMgr& ActionBase::Tasks() { return *Hub().m_TaskDataMgr; }

// -- The road of a level

void ActionBase::Init() {
  // SetKillNum reads this row for the number of deaths that wins.
  tdAction = Game().m_ActionMgr->m_TdAction;
  HideFound();
  InitPuzzle();
}

void ActionBase::InitPuzzle() {
  for (const Ref<PuzzleItem>& piece : node.GetAllBelow<PuzzleItem>())
    if (Hub().m_GameDataMgr->isPuzzlePartGet(piece->tdPuzzlePart()->ID)) piece->node.SetActive(false);
}

void ActionBase::HideFound() {
  const bool hasBones = Game().m_ActionMgr->HasBones();
  const StoredFlags taken = TakenBones();
  // The flags count from 1, the list from 0. A level without bones hides all that it lists.
  for (int i = 0; i < static_cast<int>(listSkeleton.size()); ++i)
    if (!hasBones || taken[i + 1]) listSkeleton[i]->SetActive(false);
}

// Joining and leaving both go through this one list, so an event added here is also removed.
std::vector<ActionBase::Answer> ActionBase::Answers() {
  return {{EventName::Click, {this, &ActionBase::Click}},
          {EventName::pressBegin, {this, &ActionBase::PressBegin}},
          {EventName::Press, {this, &ActionBase::Press}},
          {EventName::PressEnd, {this, &ActionBase::PressEnd}},
          {EventName::DragBegin, {this, &ActionBase::DragBegin}},
          {EventName::Drag, {this, &ActionBase::Drag}},
          {EventName::DragEnd, {this, &ActionBase::DragEnd}},
          {EventName::UseItem, {this, &ActionBase::OnUseItem}},
          {EventName::Up, {this, &ActionBase::Up}},
          {EventName::Down, {this, &ActionBase::Down}},
          {EventName::Left, {this, &ActionBase::Left}},
          {EventName::Right, {this, &ActionBase::Right}}};
}

void ActionBase::OnUseItem(const Payload& slot) { UseItem(slot.As<Ref<Item>>()); }

void ActionBase::OnRegister() {
  for (const Answer& answer : Answers()) Hub().m_EventMgr->AddEvent(answer.event, answer.listener);
}

void ActionBase::OnUnRegister() {
  for (const Answer& answer : Answers()) Hub().m_EventMgr->RemoveEvent(answer.event, answer.listener);
  listItem.clear();
}

void ActionBase::EveryFrame() {
  if (shakeTime > 0) ShakeOn();
#ifdef ODD_DEBUG
  if (Pointer::WentDown('a'))
    for (const Ref<People>& each : listPeople)
      if (each) each->Die();
#endif
}

// -- Steps that all levels share

void ActionBase::DoStep(int step) {
  // A step done for the first time is progress: it clears the wrong taps and raises HelpNotice
  // with false. Repeats are recorded but do neither.
  if (!std::ranges::count(listStep, step)) {
    m_WrongClickTimes = 0;
    Raise(EventName::HelpNotice, false);
  }
  listStep.push_back(step);
  // Step 102 gives index 1, whose stored flag is number 2.
  if (IsBone(step)) TakeBone(step - FirstBone);
  if (step == Face) MakeFace();
  if (step == PuzzlePiece)
    Hub().m_UIMgr->Show(ViewName::PuzzlePart,
                        std::make_shared<PuzzlePartView>(*m_InputItem->node.Get<PuzzleItem>()));
}

void ActionBase::MakeFace() {
  const Node& touched = m_InputItem->node;
  if (const Ref<PeopleFace> face = touched.Get<PeopleFace>()) face->PlayFace();
  if (const Ref<People> people = touched.GetAbove<People>()) people->PlayFace();
}

void ActionBase::TakeBone(int index) {
  if (TakenBones()[index + 1]) return;  // tapped again on its way to the counter
  // HideFound reads this flag, so the bone stays hidden when the level is next set up.
  TakenBones().Set(index + 1);
  Hub().m_GameDataMgr->m_SkeletonNum += 1;
  Raise(EventName::UpdateSkeleton, listSkeleton.at(index));
}

// -- Things and people

Ref<Node> ActionBase::GetHelpObj(const std::string& name, bool isItem, int itemId) const {
  return isItem ? GetItem(itemId) : node.Find(name);
}

void ActionBase::AddItem(Ref<Item> slot) {
  const auto same = std::ranges::find_if(
      listItem, [&](const Ref<Item>& each) { return each && each->tdItem->itemId == slot->tdItem->itemId; });
  if (same != listItem.end()) listItem.erase(same);
  listItem.push_back(slot);
}

Ref<Node> ActionBase::GetItem(int itemId) const {
  for (const Ref<Item>& slot : listItem)
    if (slot && slot->tdItem->itemId == itemId) return slot->node;
  return none;
}

bool ActionBase::HasItem(int itemId) const {
  const Ref<Node> slot = GetItem(itemId);
  if (!slot) return false;
  // A tool being dragged has its slot switched off, so the slot it came from is compared instead.
  return slot->IsActive() || (Input().isDraging && m_InputItem && m_InputItem->slot == slot->Get<Item>());
}

void ActionBase::AddPeople(Ref<People> people) {
  // TakeOffPeople walks this list by index after the end, when it no longer grows here.
  if (!isSucess) listPeople.push_back(people);
}

void ActionBase::InitPeopleOut() {
  for (const Ref<People>& each : listPeople)
    if (each && !each->isDeath) listPeopleOut.push_back(each->peopleSpine->RigPath());
}

void ActionBase::SetKillNum(int kills) {
  killNum = kills;
  // Progress is told first, so listeners hear of the last kill before the end begins.
  Raise(EventName::UpdateProgress, kills);
  if (kills >= tdAction->People) Sucess();
}

// -- The end

bool ActionBase::IsDecided() const {
  return isSucess || isDecided || IsPending(&ActionBase::Failed) ||
         std::ranges::any_of(node.GetAllBelow<People>(false),
                             [](const Ref<People>& each) { return each->IsEscaping(); });
}

bool ActionBase::End(GameState state, const char* result) {
  if (isSucess) return false;
  VornelEvent::Instance().PlayEnd("关卡", result, static_cast<int>(Game().duration), killNum);
  // Set ahead of the events and the state change below: a Sucess or Failed called from them
  // returns at the top.
  isSucess = true;
  // Drawn tools are built below m_Item, so one that is still in the hand goes too.
  Hub().m_UIMgr->m_Item->DestroyChildren();
  Raise(EventName::EffectEnd);  // the finger is not followed any more
  Game().SetGameState(state);
  for (const Ref<Panel>& panel : node.GetAllBelow<Panel>()) panel->Close();  // the end is behind them
  return true;
}

void ActionBase::Sucess() {
  if (!End(GameState::Win, "成功")) return;
  Log("Sucess");
  GameDataMgr& data = *Hub().m_GameDataMgr;
  data.BeginEnd();
  // Has to be read before SetActionSucess below, which records this win and would make it look
  // like a repeat.
  const bool isFirst = !data.isActionSucess(Position());
  if (ActionMgr::IsGrandChallenge(Position())) {
    After(1.5f, &ActionBase::TakeOffPeople);
    if (isFirst && !data.IsActionComplate(Position())) Tasks().m_ChallengeAction += 1;  // a skip has counted
  } else {
    After(2, &ActionBase::ShowSucess);
  }
  if (isFirst) Tasks().m_KillNum += killNum;
  Hub().m_GSdk->MyEvent(std::to_string(data.m_CurActionLevel), LogEventType::LevelEnd);
  data.SetActionSucess(Position());
  Hints().DoStep(0);
}

void ActionBase::Failed() {
  if (!End(GameState::Faild, "失败")) return;
  // The living are listed 0.2 seconds before ShowFailed opens the screen that needs them.
  After(0.8f, &ActionBase::InitPeopleOut);
  After(1, &ActionBase::ShowFailed);
  Hints().DoStep(0);
}

void ActionBase::ShowFailed() {
  Hub().m_UIMgr->CloseView(ViewName::GamePlay);
  Hub().m_UIMgr->Show(ViewName::Failed, std::make_shared<FailedView>());
}

void ActionBase::ShowSucess() { Raise(EventName::DeathCutSoul); }

/// One by one. The carriers of the last one lead on.
void ActionBase::TakeOffPeople() {
  const auto isCarried = [](const Ref<People>& each) { return each && each->isTakeOff; };
  // Each call takes one person. With four people of whom the first and third are carried, the
  // first call takes number 0 and sets peopleIndex to 1; the second, 0.6 seconds later, finds
  // number 2, sees nobody after it and hands MoveOutAll to its carriers.
  const auto next = std::find_if(listPeople.begin() + peopleIndex, listPeople.end(), isCarried);
  if (next == listPeople.end()) return MoveOutAll();  // nobody at all
  const bool isLast = std::none_of(next + 1, listPeople.end(), isCarried);
  const Ref<Node> carriers = Build("Game/ActionTakePeople", node);
  if (const Ref<Order> order = carriers->Get<Order>()) order->order += peopleIndex;
  carriers->Get<ActionTakePeople>()->TakePeopleOut(
      *next, isLast ? Callback<>(this, &ActionBase::MoveOutAll) : Callback<>());
  peopleIndex = static_cast<int>(next + 1 - listPeople.begin());
  if (!isLast) After(0.6f, &ActionBase::TakeOffPeople);
}

void ActionBase::MoveOutAll() {
  Hub().m_UIMgr->CloseView(ViewName::GamePlay);
  Hub().m_UIMgr->ShowSucess();
}

// -- Shaking

void ActionBase::Shake(float by) {
  shakeDelta = by;
  if (shakeTime > 0) return;  // it goes on for its time, at the new strength
  shakeTime = shakeLength;
  // A full period is already counted, so the first frame shifts the scene without waiting.
  sinceShift = shakePeriod;
}

void ActionBase::ShakeOn() {
  shakeTime -= Time::Delta();
  sinceShift += Time::Delta();
  if (shakeTime <= 0) {
    // Shifts are measured from the origin and not from the last place, so the scene does not
    // wander, and the end puts it back there.
    node.SetLocalPosition({});
  } else if (sinceShift > shakePeriod) {
    // At most one shift a period: at 120 frames a second, some frames keep the last place.
    sinceShift = 0;
    const float x = Random::Range(-shakeDelta, shakeDelta), y = Random::Range(-shakeDelta, shakeDelta);
    node.SetLocalPosition(WithinBackground({x, y}));
  }
}
