/*
 * Carries the player from the start of the scene load to a full bar. Created begins the load and
 * keeps this object through the change of scene; each frame eases the bar towards the joint
 * progress and lets the loaded scene open, which in turn starts the hub.
 */
#include "core/loading.h"

#include "core/game_data_mgr.h"
#include "engine/system/platform.h"

COMPONENT(Loading);

int Loading::AllProgress = 0;

void Loading::Created() {
  AllProgress = 0;
  Scenes::Keep(node);
  Scenes::OnOpened({this, &Loading::OnSceneOpened});
  AsyncOp = SceneLoad::Start("Scene/Start");
}

void Loading::EveryFrame() {
  // The load is over and the start has not begun: an error line has told why.
  if (!AsyncOp && AllProgress == 0 && !singleton->IsLoading) return Platform::Quit();
  if (AsyncOp) sceneProgress = AsyncOp->Progress();
  // 0.9 counts as the whole, which also lets the test below pass and the scene open.
  if (sceneProgress >= 0.9f) sceneProgress = 1;
  // With the scene at 1 and three states done, the target is (3 + 4) / 10 = 0.7.
  const float target = (static_cast<float>(AllProgress) + sceneProgress * 4) / totalProgress;
  sliderProgress->SetValue(Lerp(sliderProgress->Value(), target, Time::Delta() * 5));
  if (sceneProgress > 0.99f && AsyncOp) AsyncOp->AllowOpening();
  if (sliderProgress->Value() > 0.99f) node.Destroy();
}

void Loading::OnSceneOpened(const std::string& name) {
  if (name != "Start") return;
  singleton->StartProgress();
  GameDataMgr& data = *singleton->m_GameDataMgr;
  if (data.GetSignInLoginCount() <= 1) data.SetSignInLoginCount(data.GetSignInLoginCount() + 1);
}
