#include "levelkit/liquid/water_view.h"

#include "engine/drawing/canvas.h"

COMPONENT(WaterView);

void WaterView::Created() { InitRenderTexture(); }

void WaterView::EveryFrame() {
  if (waterRect->node.Size() != Canvas::ScreenSize()) InitRenderTexture();  // the window has changed
  waterRect->node.SetPosition({});  // the camera has seen the drops where they are, also in a shaken scene
}

void WaterView::InitRenderTexture() {
  const Vec2 screen = Canvas::ScreenSize();
  waterCamera->target = std::make_shared<CameraPicture>(screen);
  waterRect->texture = waterCamera->target;
  waterRect->node.SetSize(screen);
}
