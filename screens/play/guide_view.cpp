#include "screens/play/guide_view.h"

#include "core/game_data_mgr.h"
#include "core/game_language.h"
#include "core/singleton.h"
#include "core/vornel_event.h"
#include "engine/system/store.h"
#include "levelkit/game/game_mgr.h"
#include "levelkit/hints/help_mgr.h"
#include "screens/parts/touch_shield.h"
#include "screens/parts/widgets.h"
#include "screens/ui_manager.h"
#include "screens/view_ui.h"

/// The pages of the tutorial, of which at most one is up. It knows how one gives way to the other.
class GuideUI : public ViewUI {
 public:
  void Created() override;

  /// Opens the dialog, or the page that shows what there is to do, in place of the other one.
  void ShowDialog();
  void ShowTarget();
  void HidePages();
  /// Closes the screen with whatever is up. The level is the player's from the next frame on: the touch that
  /// ended the lesson is over then.
  void Close();

  /// After a moment: a hint, or the finger that points at the hint button.
  void HelpSoon() { Start(Help()); }
  void FingerSoon() { Start(Finger()); }

  /// Lets the dialog stand at once. Nobody asks for it yet.
  void DialogIdle() { _dialogAnim->Play("Dialog_anim_2"); }

 private:
  enum class Page { None, Dialog, Target };
  Routine Help();
  Routine Finger();
  /// Lets the page that is up leave; returns the seconds that it takes.
  float Leave();
  /// The same, and no touch counts meanwhile.
  float GiveWay();
  void FreeLevel();
  void EnterDialog();
  void EnterTarget();
  void TargetIdle();
  void PutAway();
  void CloseScreen();

  Page page = Page::None;
  Ref<Animator> _targetPageAnim, _dialogAnim;
};

namespace {
using Step = GuideView::Step;

constexpr Step steps[] = {
    {1, 1, 2, 1, 10068},
    {1, 2, 3, 0, 0, false, Step::ShowTarget},
    {1, 3, GuideView::Close, 2, 10069, true, Step::Nothing, "点击冰淇淋"},
    {2, 4, 5, 0, 0, false, Step::ShowTarget},
    {2, 5, 6, 2, 10070, true, Step::Nothing, "获取锯子"},
    {2, 6, GuideView::Close, 2, 10071, true, Step::Nothing, "使用锯子锯断木桩"},
    {3, 7, 8, 0, 0, false, Step::ShowTarget, "点击放大镜引导"},
    {3, 8, GuideView::Hide, 2, 10072, false, Step::ShowFinger, "点击破碎的地板"},
    {3, 10, GuideView::Close, 1, 10073},
};

std::string DoneKey(const Step& step) { return Join("guideId_", step.Id); }

/// The number under which a step is reported: its place among those that are.
int ReportNumber(const Step& step) {
  return static_cast<int>(
      std::count_if(steps, &step + 1, [](const Step& each) { return *each.report != 0; }));
}
}  // namespace

// -- The pages

void GuideUI::Created() {
  _targetPageAnim = Part<Animator>(node, "TargetPage");
  _dialogAnim = Part<Animator>(node, "Dialog");
}

float GuideUI::Leave() {
  const Page leaving = std::exchange(page, Page::None);
  if (leaving == Page::Dialog) _dialogAnim->Play("Dialog_anim_3");
  if (leaving == Page::Target) _targetPageAnim->Play("GuideUI_anim_3");
  if (leaving == Page::None) return 0;
  const float seconds = leaving == Page::Dialog ? 0.333f : 0.433f;
  Cancel(&GuideUI::EnterDialog);
  Cancel(&GuideUI::EnterTarget);
  After(seconds, &GuideUI::PutAway);
  return seconds;
}

float GuideUI::GiveWay() {
  const float seconds = Leave();
  if (seconds > 0) HoldTouches(node, seconds);
  return seconds;
}

void GuideUI::PutAway() {
  if (page != Page::Target) _targetPageAnim->node.SetActive(false);
  if (page != Page::Dialog)
    for (const Ref<Node>& each : _dialogAnim->node.Children()) each->SetActive(false);
}

void GuideUI::ShowDialog() {
  if (page == Page::Dialog) return;
  const float wait = GiveWay();
  page = Page::Dialog;
  After(wait, &GuideUI::EnterDialog);
}

void GuideUI::EnterDialog() { _dialogAnim->Play("Dialog_anim"); }

void GuideUI::ShowTarget() {
  if (page == Page::Target) return;
  const float wait = GiveWay() > 0 ? 0.2f : 0;
  page = Page::Target;
  After(wait, &GuideUI::EnterTarget);
}

void GuideUI::EnterTarget() {
  _targetPageAnim->node.SetActive(true);
  _targetPageAnim->Play("GuideUI_anim");
  After(0.4f, &GuideUI::TargetIdle);
}

void GuideUI::TargetIdle() {
  if (page == Page::Target) _targetPageAnim->Play("GuideUI_anim_2");
}

void GuideUI::HidePages() { GiveWay(); }

void GuideUI::Close() {
  After(0, &GuideUI::FreeLevel);
  const bool isUp = page != Page::None;
  Leave();
  if (isUp) {
    After(0.333f, &GuideUI::CloseScreen);
  } else {
    CloseScreen();
  }
}

void GuideUI::FreeLevel() { Hub().m_GameMgr->IsGuide = false; }
void GuideUI::CloseScreen() { Hub().m_UIMgr->CloseView(ViewName::Guide); }

Routine GuideUI::Help() {
  co_await Seconds(1.5f);
  Hub().m_GameMgr->m_HelpMgr->Help();
}

Routine GuideUI::Finger() {
  co_await Seconds(1);
  Part(node, "LeftDown")->SetActive(true);
}

// -- The script

void GuideView::Init() {
  Hub().m_GameMgr->IsGuide = true;
  Hub().m_EventMgr->AddEvent(EventName::GuideFinished, {this, &GuideView::GuideFinished});
  Hub().m_EventMgr->AddEvent(EventName::FindGuide, {this, &GuideView::FindGuide});
  Hub().m_EventMgr->AddEvent(EventName::UpdateGameState, {this, &GuideView::EndWithLevel});
  Create("UI/GuideUI");
  _guideUi = m_UI->Add<GuideUI>();
  OnClick("btn_GotIt", &GuideView::GuideFinished);
  OnClick("Btn_NextGuide", &GuideView::OnClickNext);
  OnClick("Finger", &GuideView::ClickFinger);
  _leftDown = Part("LeftDown");
  _levelRoot = Part("levelRoot");
  _dialogGo = Part("Dialog");
  if (const Step* open = FindOpenStep()) {
    ExecuteGuide(*open);
  } else {
    _guideUi->After(0, &GuideUI::Close);  // once it stands
  }
}

void GuideView::OnUnRegister() {
  Hub().m_EventMgr->RemoveEvent(EventName::GuideFinished, {this, &GuideView::GuideFinished});
  Hub().m_EventMgr->RemoveEvent(EventName::FindGuide, {this, &GuideView::FindGuide});
  Hub().m_EventMgr->RemoveEvent(EventName::UpdateGameState, {this, &GuideView::EndWithLevel});
}

void GuideView::Exit() {
  ViewBase::Exit();
  Hub().m_GameMgr->IsGuide = false;
}

const GuideView::Step* GuideView::FindOpenStep() const {
  const int position = Hub().m_GameDataMgr->m_CurActionLevel;
  const Step* found = std::ranges::find_if(steps, [&](const Step& step) {
    return step.TriggerLevel == position && Store::GetInt(DoneKey(step)) != 1;
  });
  return found == std::end(steps) ? nullptr : found;
}

void GuideView::FindGuide() {
  if (const Step* open = FindOpenStep()) ExecuteGuide(*open);
}

void GuideView::ExecuteGuide(const Step& step) {
  _curGuideConfig = &step;
  if (step.IsDialog != 0) ShowDialog(step);
  if (step.IsDoHelp) _guideUi->HelpSoon();
  if (step.CallAction == Step::ShowTarget) ShowTarget();
  if (step.CallAction == Step::ShowFinger) _guideUi->FingerSoon();
}

void GuideView::ShowDialog(const Step& step) {
  for (const Ref<Node>& page : _dialogGo->Children()) page->SetActive(false);
  const Ref<Node> page = Part(step.IsDialog == 1 ? "Guide1" : "Guide2");
  page->SetActive(true);
  _guideUi->ShowDialog();
  const Ref<Text> text = ::Part<Text>(*page, "lbl_Dialogue");
  text->node.Get<TypewriteEffect>()->Reset(Hub().m_GameLanguage->GetInfo(step.DialogKey, text));
}

void GuideView::ShowTarget() {
  _guideUi->ShowTarget();
  const int position = Hub().m_GameDataMgr->m_CurActionLevel;
  for (int i = 0; i < _levelRoot->ChildCount(); ++i) _levelRoot->Child(i)->SetActive(i + 1 == position);
}

void GuideView::GuideFinished() {
  if (!_curGuideConfig) return;
  const Step& done = *_curGuideConfig;
  if (*done.report) VornelEvent::Instance().Guide(ReportNumber(done), done.report);
  Store::SetInt(DoneKey(done), 1);
  if (done.CallAction == Step::ShowFinger) _leftDown->SetActive(false);
  if (done.Next == Hide) return _guideUi->HidePages();
  if (done.Next == Close) {
    _curGuideConfig = nullptr;
    return _guideUi->Close();
  }
  ExecuteGuide(*std::ranges::find(steps, done.Next, &Step::Id));
}

/// A player can win without doing what the tutorial waits for.
void GuideView::EndWithLevel() {
  const GameState state = Hub().m_GameMgr->GetGameState();
  if (state != GameState::Win && state != GameState::Faild) return;
  _guideUi->StopAll();
  _leftDown->SetActive(false);
  _guideUi->After(0, &GuideUI::Close);  // not while the event is handed round
}

Routine GuideView::WaitFinger() {
  co_await Seconds(1);
  Hub().m_GameMgr->m_HelpMgr->Help();
  Hub().m_GameMgr->IsGuideCanClick = true;
  GuideFinished();
}

void GuideView::OnClickNext() {
  if (_curGuideConfig && !_curGuideConfig->IsDoHelp && _curGuideConfig->CallAction == Step::Nothing)
    GuideFinished();
}

void GuideView::ClickFinger() {
  if (Hub().m_GameMgr->m_HelpMgr->isHelping) return;
  Hub().m_GameMgr->m_HelpMgr->Help();
  GuideFinished();
}
