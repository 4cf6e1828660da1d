/*
 * Shows the people of the level as idle figures on a page that a button closes. The view builds
 * the page and passes the tap on; its companion times the animations, fills in the figures and
 * leaves.
 */
#include "screens/play/guide_challenge_view.h"

#include "core/singleton.h"
#include "levelkit/game/action_base.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"
#include "screens/parts/people_row.h"
#include "screens/view_ui.h"

/// The companion of the introduction. It waits for the people of the level, who join it a little late.
class GuideChallengeUI : public ViewUI {
 public:
  void Created() override {
    animator->Play("GuideUI_anim");
    After(0.4f, &GuideChallengeUI::PlayIdle);
    // Falls before the change to the idle animation at 0.4 seconds, so the figures are asked for
    // while the page is still opening.
    After(0.3f, &GuideChallengeUI::InitLevelRoot);
  }
  void Close() { Leave(ViewName::GuideChallenge, "GuideUI_anim_3", 0.5f); }

 private:
  void PlayIdle() { animator->Play("GuideUI_anim_2"); }
  void InitLevelRoot() {
    std::vector<std::string> rigs;
    // Empty entries are left out. Only the rig paths are taken, from which ShowPeople fills the
    // page.
    for (const Ref<People>& people : Hub().m_GameMgr->m_ActionMgr->m_ActionBase->listPeople)
      if (people) rigs.push_back(people->peopleSpine->RigPath());
    ShowPeople(Part(node, "levelRoot"), rigs, AnimationType::Idle);
  }
};

void GuideChallengeView::Init() {
  Create("UI/GuideChallengeUI");
  m_GuideChallengeUI = m_UI->Add<GuideChallengeUI>();
  OnClick("btn_GotIt", &GuideChallengeView::GotIt);
}

void GuideChallengeView::GotIt() { m_GuideChallengeUI->Close(); }
