#pragma once

#include "engine/drawing/group.h"
#include "engine/drawing/image.h"
#include "screens/view_base.h"

/// Brings a screen in or takes it out, as the screen says: it slides with a little overshoot, grows or fades.
/// It ends with the transition; at the end of a way out it hides or destroys the screen's object.
/// Meanwhile no touch counts.
class UIEffect : public Component {
 public:
  void Init(InOutType inOutType, std::shared_ptr<ViewBase> view);
  void EveryFrame() override;
  void Destroyed() override;

 private:
  bool FadesIn() const;
  bool FadesOut() const;
  void MoveIn();
  void MoveOut();
  void Settle();
  void Leave();

  std::shared_ptr<ViewBase> view;
  Ref<Image> spr_Mask;  // darkens while the screen comes in, if the screen says so
  Ref<Group> canvasGroup;
  Ref<Node> shield;
  InOutType m_InOutType = InOutType::In;
  bool isMove = false;
  float speed = 5;
  float timer = 0;      // how far the screen has come, 0 to 1
  float timerBack = 0;  // and how far it has come back from its overshoot
};
