#pragma once

#include <map>
#include <memory>

#include "engine/drawing/camera.h"
#include "engine/drawing/canvas.h"
#include "screens/view_base.h"
#include "screens/view_name.h"

/// Opens and closes screens, and holds the layers of the canvas. Every name has at most one open screen, and
/// there is no history: a screen opens its successor itself.
class UIManager : public Object {
 public:
  /// Finds canvas, camera and event system in the scene and takes them along for the rest of the run.
  UIManager();

  /// Opens a screen in front of all others. If one of that name is open, that one is shown again and the new
  /// one is dropped.
  void Show(ViewName viewName, std::shared_ptr<ViewBase> viewBase);
  /// Does nothing when no such screen is open.
  void CloseView(ViewName viewName);
  /// Builds a screen that stays hidden until it is shown.
  void Catch(ViewName viewName, std::shared_ptr<ViewBase> viewBase);

  /// Opens what follows a won or skipped level: a new death animation, the chest room or the win screen.
  void ShowSucess();
  void ShowBoxRewardOrWinUi();

  /// The open screen of that name, or none.
  template <class T = ViewBase>
  Ref<T> GetView(ViewName viewName) const {
    const auto found = m_DicView.find(viewName);
    return found == m_DicView.end() ? Ref<T>() : Ref<ViewBase>(*found->second).As<T>();
  }

  /// Open, and not merely kept hidden.
  bool IsShown(ViewName viewName) const;

  Ref<Canvas> GetCanvas();
  /// Taller than 35 to 18.
  static bool IsLongScreen();

  // -- Nobody asks for these yet
  void BackView(ViewName) {}
  static bool IsIphoneX() { return false; }

  /// The screen from which the Hell, skin or store screen was opened.
  ViewName m_Preview = ViewName::Base;
  Ref<Node> m_EventSystem;
  Ref<Camera> m_UICamera;
  Ref<Canvas> m_Cavas;
  /// A helper without a look: what is put at a point of the canvas can be read here as a place in the world.
  Ref<Node> pos;
  /// The layers of the canvas: the level, the screens, and what flies above them.
  Ref<Node> m_Game, m_Normal, m_Item;

 private:
  std::map<ViewName, std::shared_ptr<ViewBase>> m_DicView;
};
