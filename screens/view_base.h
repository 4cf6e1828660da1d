#pragma once

#include <memory>
#include <string>

#include "core/named_enum.h"
#include "engine/scene/node.h"
#include "engine/system/log.h"
#include "engine/widgets/button.h"

NAMED_ENUM(InOutType, In, Out)
/// Where a screen comes from, and where it goes when it closes.
enum class ShowType { None, Up, Down, Left, Right, ScaleIn };
enum class OutType { None, Up, Down, Left, Right, ScaleOut };
enum class FadeType { InOn, OutOn, InAndOut, None };
/// What becomes of a closed screen: it is gone, or it hides until it is shown again.
enum class ViewState { None, OnlyHide };

/// A named child of a template, and the component of it that is asked for. One that is missing is an error of
/// the template, which the log names.
template <class T = Node>
Ref<T> Part(const Node& root, const char* name) {
  const Ref<Node> child = root.Find(name);
  Ref<T> part;
  if constexpr (std::is_same_v<T, Node>) {
    part = child;
  } else if (child) {
    part = child->Get<T>();
  }
  if (!part) LogError(root.Name(), " lacks ", TypeName(typeid(T)), " \"", name, "\"");
  return {part.GetHandle(), name};
}

/// A screen: its own object on the canvas, and what its buttons do.
///
/// By default it appears at once, disappears at once and is then gone. UIManager opens and closes it. It
/// lives as long as its object, so that a handler can close its own screen and go on.
class ViewBase : public Object, public std::enable_shared_from_this<ViewBase> {
 public:
  virtual FadeType OnFadeType() const { return FadeType::None; }
  virtual ShowType OnShowType() const { return ShowType::None; }
  virtual OutType OnOutType() const { return OutType::None; }
  virtual ViewState GetViewState() const { return ViewState::None; }
  /// Whether the child "Mask" darkens while the screen comes in.
  virtual bool IsMaskFade() const { return false; }
  /// Builds the screen with Create and wires its buttons. Runs once, after the first OnRegister.
  virtual void Init() {}
  /// Subscribes to events; runs whenever the screen is shown.
  virtual void OnRegister() {}
  virtual void OnUnRegister() {}
  /// It is shown again while it is still open.
  virtual void BackToMe() {}
  /// Hides or destroys the object of a screen that leaves without a transition.
  virtual void Exit();

  Ref<Node> m_UI;

 protected:
  /// Makes the screen's object from a template, in front of the other screens.
  void Create(const std::string& path);

  template <class T = Node>
  Ref<T> Part(const char* name) const {
    return ::Part<T>(*m_UI, name);
  }
  /// Lets a button call an operation of this screen.
  template <class View>
  void OnClick(const char* button, void (View::*handler)()) {
    Part<Button>(button)->onClick.push_back({static_cast<View*>(this), handler});
  }
};
