#pragma once

#include "core/event_mgr.h"
#include "levelkit/props/item.h"
#include "screens/view_base.h"

class GameUI;
class Slider;
class Text;

/// The screen over a level while it is played: how many have died, the bones, the tools, and the buttons for
/// a hint, a new start, a skip and the way back. Once the level is won it plays the closing scene and leads
/// on.
class GameView : public ViewBase {
 public:
  /// Goes from whatever screen is open into the level that stands ready, with the page that explains its
  /// gesture if that is new.
  static void Enter();

  void Init() override;
  void OnRegister() override;
  void OnUnRegister() override;

  Ref<Node> brainPos;  // the counter to which hint points fly

 private:
  /// Who answers which event, in the order in which they join.
  struct Answer {
    EventName event;
    EventCallBack listener;
  };
  std::vector<Answer> Answers();
  void InitGuide();
  void ShowBones();
  Ref<Node> NextPlace() const;

  void GetItem(const Payload& item);
  void UpdateProgress(const Payload& kills);
  void Restart();
  void UpdateSkeleton(const Payload& bone);
  void UpdateLevel();
  void SoulCallBack(const Payload& body);
  void DeathCutSoul();
  void EventFindGuide();
  void HelpNotice(const Payload& isShown);

  void OnClickReset();
  void OnClickSkip();
  void OnClickBack();
  void OnClickKey();

  Ref<GameUI> m_GameUI;
  Ref<Slider> slider;
  Ref<Text> lbl_ActionLevel, lbl_Program;
  Ref<Node> ItemGrid, helpNotice;
  std::vector<Ref<Node>> skeletonList, places;
  Ref<Item> curItem;  // the slot of the tool taken last
};
