#include "screens/view_base.h"

#include "core/singleton.h"
#include "engine/scene/scene.h"
#include "screens/parts/touch_shield.h"
#include "screens/ui_manager.h"

namespace {
/// Keeps a screen alive as long as its object.
class ViewKeeper : public Component {
 public:
  std::shared_ptr<ViewBase> view;
};
}  // namespace

void ViewBase::Create(const std::string& path) {
  const Ref<Node> screens = Hub().m_UIMgr->m_Normal;
  m_UI = Build(path, screens);
  if (!m_UI) m_UI = Node::Create(path, screens);
  m_UI->Add<ViewKeeper>()->view = shared_from_this();
}

void ViewBase::Exit() {
  if (!m_UI) return;
  if (GetViewState() == ViewState::OnlyHide) {
    m_UI->SetActive(false);
  } else {
    HoldTouches(*m_UI);  // another finger may lift in this very frame
    m_UI->Destroy();
  }
}
