/*
 * Runs the popup that holds the gift calendar and the task list. Init builds the days and the task
 * rows, and InitData then settles which tabs and red dots are shown. A taken gift or a task event
 * reaches InitData again a second later through SignInRewardUI::RefreshData, while a change of
 * day, seen by FollowClock, redraws at once. The companion SignInRewardUI supplies both the timer
 * and the frame tick.
 */
#include "meta/sign_in/sign_in_reward_view.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "levelkit/game/game_mgr.h"
#include "meta/sign_in/sign_in_reward_item.h"
#include "meta/tasks/task_item.h"
#include "screens/parts/advert_button.h"
#include "screens/ui_manager.h"
#include "screens/view_ui.h"

/// Lets the tabs follow a change a second late, so that the player first sees what was taken.
class SignInRewardUI : public ViewUI {
 public:
  // Each gift taken asks for its own update, so TakeAll can ask up to seven times. InitData sets
  // the tabs from the current data, and repeating it gives the same result.
  void RefreshData() { After(1, &SignInRewardUI::DelyData); }
  void EveryFrame() override { view->FollowClock(); }
  Ref<SignInRewardView> view;

 private:
  void DelyData() { view->InitData(); }
};

namespace {
GameDataMgr& Player() { return *Hub().m_GameDataMgr; }
TaskMgr& Tasks() { return *Hub().m_GameMgr->m_TaskMgr; }
}  // namespace

void SignInRewardView::Init() {
  Create("UI/SignInRewardUI");
  _signInRewardUi = m_UI->Add<SignInRewardUI>();
  // EveryFrame goes through `view`, so it is set as soon as the companion exists.
  _signInRewardUi->view = this;
  OnClick("Btn_Close", &SignInRewardView::OnCloseBtnClick);
  OnClick("btn_SignTab", &SignInRewardView::OnClickSignin);
  OnClick("btn_TaskTab", &SignInRewardView::OnClickTask);
  InitDays();
  InitTask();
  InitData();
}

void SignInRewardView::OnRegister() {
  Hub().m_EventMgr->AddEvent(EventName::UpdateTaskData, {this, &SignInRewardView::UpdateTaskData});
}

void SignInRewardView::OnUnRegister() {
  Hub().m_EventMgr->RemoveEvent(EventName::UpdateTaskData, {this, &SignInRewardView::UpdateTaskData});
}

void SignInRewardView::OnCloseBtnClick() {
  _signInRewardUi->Leave(ViewName::SignInReward, "SignInReward_anim_3", 0.433f);
  if (const Ref<ViewBase> main = Hub().m_UIMgr->GetView(ViewName::Main)) main->BackToMe();
}

// -- The tabs

void SignInRewardView::InitData() {
  const auto [isAllTaken, showRed] = Player().HandleSignInBtn();
  // The task tab moves into the place of the calendar tab. The hidden tab itself is not moved, so
  // a later call puts the task tab in the same spot.
  if (isAllTaken) {
    const Ref<Node> calendarTab = Part("btn_SignTab");
    calendarTab->SetActive(false);
    Part("btn_TaskTab")->SetLocalPosition(calendarTab->LocalPosition());
    OnClickTask();
  }
  Part("RedSign")->SetActive(showRed);
  Part("RedTask")->SetActive(Tasks().IsHaveTaskCanGet());
}

void SignInRewardView::ShowTab(bool isCalendar) {
  for (const char* name : {"Rewards", "SignBg"}) Part(name)->SetActive(isCalendar);
  for (const char* name : {"Task", "TaskBg"}) Part(name)->SetActive(!isCalendar);
}

// -- The calendar

void SignInRewardView::InitDays() {
  // On the first opening the starting day is set before SignInDay is asked below, so that today
  // counts as day 1.
  if (Player().SignInFirstPop()) {
    Player().SetTriggerDay();
    Player().SetSignInFirstPop();
  }
  shownDay = Player().SignInDay();
  _items = m_UI->GetAllBelow<SignInRewardItem>();
  int day = 0;
  // Days are numbered from 1 in the order in which the items are found below the popup, so their
  // order in the layout decides which gift each one shows.
  for (const Ref<SignInRewardItem>& item : _items)
    item->Init(++day, {_signInRewardUi.Get(), &SignInRewardUI::RefreshData});

  const Ref<AdvertButton> advert = Part("btn_Ads")->Add<AdvertButton>();
  advert->Init({Adsit::SignIn, "功能_全部签到奖励", "功能", AdvertButton::Off::WhenShown},
               {this, &SignInRewardView::TakeAll});
  advert->ReportShow();
}

void SignInRewardView::FollowClock() {
  const int today = Player().SignInDay();
  // Stores the new day and compares the one shown before. While they are equal the frame ends
  // here; a step from 3 to 4 goes on, and an untaken day 3 then turns into a missed one.
  if (std::exchange(shownDay, today) == today) return;
  for (const Ref<SignInRewardItem>& item : _items) item->RefreshUi();
  InitData();
}

void SignInRewardView::TakeAll() {
  for (const Ref<SignInRewardItem>& item : _items) item->OnRewardBtnClick();
}

// -- The tasks

void SignInRewardView::InitTask() {
  const Ref<Node> grid = Part("Grid");
  for (const TaskMgr::Task& task : Tasks().listCurTask) {
    const Ref<TaskItem> item = TaskItem::Make(task, grid);
    const TaskType type = TaskMgr::TypeOf(task);
    // A kind can have several rows, claimed ones among them. Only the row of its current task is
    // remembered, since that is the one UpdateTaskData has to change.
    if (task == Tasks().dicCurTask.at(type)) dicTaskItem[type] = item;
  }
}

/// The next task of a kind takes the place of the claimed one, which goes to the end of the list.
void SignInRewardView::UpdateTaskData(const Payload& kind) {
  const auto type = kind.As<TaskType>();
  // A kind without a row gets an empty entry from `[]`, and the test then skips it.
  if (const Ref<TaskItem> item = dicTaskItem[type]) {
    // The old task is read before Init gives the row the new one.
    const TaskMgr::Task before = item->tdTask, now = Tasks().dicCurTask.at(type);
    item->Init(now);
    if (Tasks().IsClaimed(before)) {
      // When there is a next task, the row now shows it and the claimed one needs a new row. When
      // the kind has no next task, both are equal and the row itself moves. Mere progress leaves
      // the old task unclaimed, so nothing moves.
      const Ref<TaskItem> claimed = before == now ? item : TaskItem::Make(before, item->node.Parent());
      claimed->node.ToFront();
    }
  }
  _signInRewardUi->RefreshData();
}
