#include "screens/play/help_guide_view.h"

#include "screens/view_ui.h"

/// The companion of the how-to page: it starts the page once the frame has opened.
class HelpGuideUI : public ViewUI {
 public:
  void Open(int pageIndex) {
    page = Join("GuideAniUI_anim_Ani", pageIndex);
    animator->Play("GuideAniUI_anim");
    After(0.4f, &HelpGuideUI::PlayPage);
  }
  void Close() { Leave(ViewName::HelpGuide, "GuideAniUI_anim_3", 0.4f); }

 private:
  void PlayPage() { animator->Play(page); }
  std::string page;
};

void HelpGuideView::Init() {
  Create("UI/GuideAniUI");
  m_HelpGuideUI = m_UI->Add<HelpGuideUI>();
  OnClick("Button", &HelpGuideView::OnClickClose);
  constexpr int pages = 5;
  if (pageIndex < 1 || pageIndex > pages) return;
  Part(Join("Ani", pageIndex).c_str())->SetActive(true);
  m_HelpGuideUI->Open(pageIndex);
}

void HelpGuideView::OnClickClose() { m_HelpGuideUI->Close(); }
