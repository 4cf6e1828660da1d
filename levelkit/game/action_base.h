#pragma once

#include "core/event_mgr.h"
#include "core/table_mgr.h"
#include "engine/scene/scene.h"
#include "levelkit/touches/input_item.h"

class Collider;
enum class GameState;
class GameMgr;
class HelpMgr;
class InputMgr;
class People;
class TaskDataMgr;
enum class PeopleType;

/// What the rest of the game knows of a level: who lives in it, how many have died, how it ends, and the
/// calls by which touches, hints and contacts reach it. Levels themselves derive from ActionModel, which
/// answers them.
///
/// A level is won when as many have died as its row in Td_Action says, and lost by Failed. The first end
/// counts, whatever comes later; what has been set going plays on behind the screens that follow.
class ActionBase : public Component {
 public:
  // -- The road of a level
  /// Once it is built. Overrides call the base first.
  virtual void Init();
  /// Joins the events of the touches; after Init.
  virtual void OnRegister();
  /// Before it is taken down. Overrides call the base first.
  virtual void OnUnRegister();
  /// Each frame of play, before hints and touches.
  virtual void OnUpdate() {}
  /// Hides the puzzle pieces that the player owns.
  void InitPuzzle();

  // -- Hints
  /// The Td_Help row to show now, from those that wait for the level to choose; 0 for none.
  virtual int HelpIndex() { return 0; }
  /// Whether a step that a hint needs first still stands.
  virtual bool IsPreHelpFinish(int /*step*/) { return true; }
  /// Whether the hint for a step must wait, since it would lose the level now: somebody is still on the way.
  virtual bool HoldsHint(int /*step*/) { return false; }
  /// A hint has just been shown.
  virtual void HelpEvent(const Td_Help::Param& /*row*/) {}
  /// The object that a hint points at: a named one of the scene, or a tool in the item bar.
  Ref<Node> GetHelpObj(const std::string& name, bool isItem, int itemId) const;

  // -- What the player does
  /// The steps that all levels share, beside their own. Each bone has a number.
  enum CommonStep { FirstBone = 101, LastBone = 103, Face = 200, PuzzlePiece = 300 };
  static bool IsBone(int step) { return step >= FirstBone && step <= LastBone; }
  static bool IsCommon(int step) { return IsBone(step) || step == Face || step == PuzzlePiece; }

  virtual void DoStep(int step);
  virtual void Click() = 0;
  virtual void Swipe(InputType way) = 0;
  virtual void DragBegin() = 0;
  virtual void Drag() = 0;
  virtual void DragEnd() = 0;
  virtual void PressBegin() = 0;
  virtual void Press() = 0;
  virtual void PressEnd() = 0;
  /// A tool is drawn out of its slot in the item bar.
  virtual void UseItem(Ref<Item> slot) = 0;

  Ref<InputItem> m_InputItem;  // what the finger is busy with, or was last
  Ref<Node> CutLineObj;        // the piece of rope cut last
  int m_WrongClickTimes = 0;   // taps in a row that led to nothing

  // -- People
  void AddPeople(Ref<People> people);
  /// Something touched one of them. `people` is the character's own object.
  virtual void OnTriggerEnterEvent(Collider& /*other*/, Node& /*people*/) {}
  virtual void OnColliderEnterEvent(Collider& /*other*/, Node& /*people*/) {}
  int KillNum() const { return killNum; }
  /// Tells it by UpdateProgress, and wins the level when it is enough.
  void SetKillNum(int kills);
  /// Lists the rigs of those who are still alive, for the screen after a failure.
  virtual void InitPeopleOut();

  std::vector<Ref<People>> listPeople;
  std::vector<std::string> listPeopleOut;

  // -- Tools
  /// One slot a tool: a new one takes the place of the old.
  void AddItem(Ref<Item> slot);
  Ref<Node> GetItem(int itemId) const;
  /// Whether the tool lies in the bar, or in the player's hand.
  bool HasItem(int itemId) const;

  // -- The end
  void Sucess();
  void Failed();
  /// It has ended: won, lost or skipped.
  bool isSucess = false;
  /// Nothing that the player does changes the end any more, be it a win or a loss.
  void Decide() { isDecided = true; }
  /// While this holds no hint is given: after the end, after Decide, while a delayed Failed is pending, and
  /// while somebody flees to lose the level. For a flight that a hint can still stop, override it.
  virtual bool IsDecided() const;

  /// Shakes the whole scene for 0.3 seconds, so many canvas units to all sides.
  void Shake(float shakeDelta);

  void EveryFrame() override;

 protected:
  static GameMgr& Game();
  static HelpMgr& Hints();
  static InputMgr& Input();
  /// For a feat that a task rewards: `Tasks().m_GiftNum = 1`.
  static TaskDataMgr& Tasks();

  Row<Td_Action::Param> tdAction;

 private:
  /// Who answers which event, in the order in which they join.
  struct Answer {
    EventName event;
    EventCallBack listener;
  };
  std::vector<Answer> Answers();
  void OnUseItem(const Payload& slot);
  void Up() { Swipe(InputType::Up); }
  void Down() { Swipe(InputType::Down); }
  void Left() { Swipe(InputType::Left); }
  void Right() { Swipe(InputType::Right); }

  void HideFound();
  void TakeBone(int index);
  void MakeFace();
  bool End(GameState state, const char* result);
  void ShowSucess();
  void ShowFailed();
  void TakeOffPeople();
  void MoveOutAll();
  void ShakeOn();

  std::vector<Ref<Node>> listSkeleton = Scene("listSkeleton", std::vector<Ref<Node>>{});  // its bones
  std::vector<Ref<Item>> listItem;
  std::vector<int> listStep;
  bool isDecided = false;
  int killNum = 0;
  int peopleIndex = 0;   // of who is carried off next
  float shakeTime = 0;   // left
  float sinceShift = 0;  // since the scene was moved last
  float shakeDelta = 0;
};
