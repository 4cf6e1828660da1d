#include "screens/ui_manager.h"

#include "core/singleton.h"
#include "engine/loop.h"
#include "engine/rig.h"
#include "engine/scene.h"
#include "engine/sprite.h"
#include "screens/ui_effect.h"

UIManager::UIManager() {
  const Node& scene = Loop::Root();
  const Ref<Node> canvas = Part(scene, "Canvas"), camera = Part(scene, "Main Camera");
  m_EventSystem = Part(scene, "EventSystem");
  for (const Ref<Node>& each : {camera, canvas, m_EventSystem}) each->SetParent(Singleton::Instance().node);
  m_Cavas = canvas->Get<Canvas>();
  pos = Part(*canvas, "pos");
  m_Game = Part(*canvas, "Game");
  m_Normal = Part(*canvas, "Normal");
  m_Item = Part(*canvas, "Item");
}

void UIManager::Show(ViewName viewName, std::shared_ptr<ViewBase> viewBase) {
  const auto [entry, isNew] = m_DicView.try_emplace(viewName, viewBase);
  const std::shared_ptr<ViewBase> view = entry->second;
  if (isNew) {
    view->OnRegister();
    view->Init();
    Log(NameOf(viewName));
  } else {
    view->m_UI->SetActive(true);
    view->m_UI->ToFront();
    view->BackToMe();
    view->OnRegister();
  }
  view->m_UI->Add<UIEffect>()->Init(InOutType::In, view);
}

void UIManager::CloseView(ViewName viewName) {
  const auto entry = m_DicView.find(viewName);
  if (entry == m_DicView.end()) return;
  const std::shared_ptr<ViewBase> view = entry->second;
  view->OnUnRegister();
  if (view->GetViewState() == ViewState::None) m_DicView.erase(viewName);
  if (view->OnOutType() != OutType::None || view->OnFadeType() != FadeType::None) {
    view->m_UI->Add<UIEffect>()->Init(InOutType::Out, view);
  } else {
    view->Exit();
  }
  Rig::DropUnused();
  DropUnusedSprites();
  DropUnusedJson();
}

void UIManager::Catch(ViewName viewName, std::shared_ptr<ViewBase> viewBase) {
  if (!m_DicView.try_emplace(viewName, viewBase).second) return;
  viewBase->Init();
  viewBase->m_UI->SetActive(false);
}

Ref<Canvas> UIManager::GetCanvas() {
  if (!m_Cavas) m_Cavas = Part<Canvas>(Loop::Root(), "Canvas");
  return m_Cavas;
}

bool UIManager::IsLongScreen() {
  const Vec2 screen = Canvas::ScreenSize();
  return screen.y / screen.x > 35.0f / 18;
}
