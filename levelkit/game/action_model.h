#pragma once

#include <map>

#include "levelkit/game/action_base.h"

class LineSwipe;

/// Names the steps of a level, inside its class: `STEPS(GetSaw = 1, UseSaw)`. Its scene uses the names, its
/// hints in Td_Help the numbers, and a number compares with a name: `step == Step::UseSaw`. None may be one
/// of the CommonSteps.
#define STEPS(...)                                                                               \
  enum class Step { __VA_ARGS__ };                                                               \
  [[maybe_unused]] friend bool operator==(int number, Step step) { return number == int(step); } \
  const EnumNames& StepNames() const override {                                                  \
    static const EnumNames names(#__VA_ARGS__);                                                  \
    return names;                                                                                \
  }

/// The base of every level. It answers fingers, hints and the item bar, so that a level says only what is its
/// own: its steps (all that a player can do in it), the things of its scene that it moves, and what each step
/// does.
///
///   /// A saw, a sawhorse, and two people on it.
///   class Action11 : public ActionModel {
///    public:
///     STEPS(GetSaw = 1, UseSaw)
///     Action11() { On(Step::UseSaw, &Action11::Saw, MayFail); }
///
///    private:
///     Ref<Node> leg = Scene("leg");
///     std::vector<Ref<People>> people = Scene("people");
///
///     void Saw() {
///       if (!DropOn(leg)) return;  // back into the bar
///       Work("saw", 1);
///       After(1, &Action11::Fall);
///     }
///     void Fall() { … }
///   };
///   COMPONENT(Action11);
///
/// Its scene names the steps where the finger finds them, `"click": "GetSaw"` (see InputItem), and the class
/// for its root, `"Action11": {"leg": "leg1", "people": ["anna", "ben"]}`.
///
/// By default a tap, a swipe, a long press or the end of a drag on a thing is that thing's step. While a hint
/// shows, only its own step is taken; any other closes the panels that are open. A step that is taken counts
/// as done for the hints. A tool flies into the item bar when it is tapped. Dragged things follow the finger
/// and stay where they are let go. Whatever a level does otherwise it says in its constructor, in its scene,
/// or by overriding the function in question.
class ActionModel : public ActionBase {
 public:
  /// Takes a step: asks the hints, counts it as done, and runs what the level has for it. An override that
  /// does something first goes on with the base.
  void DoStep(int step) override;
  virtual const EnumNames& StepNames() const = 0;

  void Init() override;
  /// Answers for the steps of panels and locks; an override ends in the base.
  bool IsPreHelpFinish(int step) override;

  // The touches; an override starts with or ends in the base.
  void Click() override;
  void Swipe(InputType way) override;
  void DragBegin() override;
  void Drag() override;
  void DragEnd() override;
  void PressBegin() override;
  void Press() override;
  void PressEnd() override;
  void UseItem(Ref<Item> slot) override;
  /// A finger has come onto a line.
  void CutAt(LineSwipe& line);

 protected:
  // -- Steps
  /// Whether a step counts as done whenever it is taken, or only when its reaction says so with Done or
  /// DropOn.
  enum Counting { Always, MayFail };
  /// What a step does: a member function, or a lambda for a single line. A later one replaces an earlier.
  template <class T>
  void On(AnyStep step, void (T::*reaction)(), Counting counting = Always) {
    Add(step.number, {static_cast<T*>(this), reaction}, counting);
  }
  void On(AnyStep step, std::function<void()> reaction, Counting counting = Always) {
    Add(step.number, {this, std::move(reaction)}, counting);
  }
  /// The step under way has worked.
  void Done();
  /// The same for another step, or for one that succeeds later.
  void Done(AnyStep step);
  /// What these lead to has been reached without them, so that no hint for them is of use any more: the way
  /// to a clue, once its code is typed. A step that has two hints stands there twice.
  void Skip(std::initializer_list<AnyStep> steps);
  /// The same, and if a hint was showing the next one shows at once, for free: for rows of small steps.
  void DoneAndNextHint(AnyStep step);
  /// Whether the hint for this step shows.
  static bool IsHinted(AnyStep step);
  /// Takes the step of a thing as if it had been touched; for overrides of the touches.
  void Try(Ref<InputItem> thing);
  /// Whether a step is accepted while a hint shows. Levels let some others pass while certain hints show.
  virtual bool Passes(int step, int hinted) const { return step == hinted; }

  InputType m_InputType = InputType::None;  // the way of the last swipe
  /// While a hint shows, only the thing that it means can be dragged.
  bool dragsOnlyHinted = false;

  /// For a thing with "eachFrame": whether this step is the end of its drag.
  static bool IsDrop();
  /// What a cut usually does: `CutLineObj` is gone, and the rope that it was a link of lets go.
  void Sever();
  /// Plays a sound at the moment of a clip that it belongs to, or at several: the blows of a hammer.
  void SoundAfter(float seconds, const std::string& name);
  void SoundAfter(std::initializer_list<float> moments, const std::string& name);

  // -- Tools
  /// The touched thing flies into the item bar.
  void GetItem();
  using ActionBase::GetItem;
  /// So does a thing that nobody touched; a hidden one is shown first. Without an id it has that of its own
  /// "click".
  void GiveItem(Ref<Node> thing, int itemId = 0);
  /// Ends the use of a tool, or of a thing that was dragged: whether it lies on a target, and may be used
  /// there now. A hit counts the step as done, and the tool is used up once the step is over, unless Place,
  /// Work or KeepTool keep it. With a miss it goes back into the bar. A tool with `repeat` in its Td_Item row
  /// goes back after each use, and so does any tool with which a step does nothing.
  bool DropOn(Ref<Node> target, bool isReady = true);
  bool DropOn(const std::vector<Ref<Node>>& targets, bool isReady = true);
  /// The same where somebody wishes for the tool: his thought bubble is a second target while it shows.
  bool DropOn(Ref<Node> target, Ref<Node> wish, bool isReady = true);
  /// The same question without any consequence, for drops that end in several ways.
  bool LiesOn(Ref<Node> target) const;
  /// The tool under the finger becomes part of the scene, at a place of `parent`. It takes no more touches.
  Ref<Node> Place(Ref<Node> parent, Vec2 at = {});
  /// The tool stays for some seconds, plays a clip if it has one, and is then used up.
  Ref<Node> Work(std::string_view clip, float seconds);
  /// The tool stays where it is and takes no more touches, until the level calls one of the following.
  Ref<Node> KeepTool();
  /// A tool that was kept or placed is used up, now or after some seconds.
  static void UseUp(Ref<Node> tool, float seconds = 0);
  /// It goes back into its own slot.
  static void PutBack(Ref<Node> tool);
  /// So does the tool under the finger.
  void RevertItem();

  bool isDoPressEvent = false;  // the press has had its step

 private:
  struct Reaction {
    Callback<> call;
    Counting counting;
  };
  void Add(int step, Callback<> call, Counting counting);
  void PickUp(int step);
  void ClosePanels(int hinted);
  void Take(const Ref<Node>& touched);
  bool Holds(TouchType type) const;
  bool Counts(int step);

  std::map<int, Reaction> reactions;
  int currentStep = -1;
  Ref<InputItem> tried;   // the thing whose step is on its way through the gate
  Ref<InputItem> usedUp;  // the tool that hit, until the step is over
};
