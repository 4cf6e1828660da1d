#pragma once

#include "levelkit/touches/input_item.h"

class HelpMgr;

/// A thing of the kit that answers steps of its level by itself: a panel, a keypad, a set of wheels. The
/// scene tells it which steps are its own. They pass the hint gate like all others, and a level that has an
/// `On` for one of them answers it instead.
class Gadget : public Component {
 public:
  /// Once, in the level's Init, also when it is hidden. Returns the steps that it answers.
  virtual std::vector<int> FindSteps(const EnumNames& steps) = 0;
  /// One of those is taken. It tells the hints by itself when the step is done.
  virtual void DoStep(int /*step*/, const Ref<InputItem>& /*touched*/, InputType /*way*/) {}
  /// False for a step of its own that would have to be done (again); for the NeedPre of hints.
  virtual bool Stands(int /*step*/) const { return true; }
  /// The hint for a step, its own or any other, has just appeared.
  virtual void HintShown(int /*step*/) {}

 protected:
  static HelpMgr& Hints();
  /// Makes a touch of one of its parts a step.
  static void Bind(Node& part, TouchType type, int step);
  /// Plays a clip of the skeleton or the player on that very object. "{}" in its name stands for the number;
  /// no name, no clip.
  static void Play(Node& object, std::string clip, int number);
};
