#pragma once

#include <deque>

#include "levelkit/locks/lock.h"

/// A lock whose code is typed on keys: a keypad, a piano, four coloured buttons. All its keys are one step of
/// the level, which counts as done with the right code. The usual keypad needs no code but the reward:
///
///   {"id": "pad", "use": "Game/Keypad", "panel": {"openStep": "OpenKeyboard", "closeStep": "CloseKeyboard"},
///    "codeEntry": {"code": [4, 7, 1], "step": "Input0", "right": "level.OpenSafe"}}
///
/// A try is judged when it is as long as the code. A wrong one stays for the wrongTime, in which no key
/// counts. The try is emptied when its panel has been closed, and when the hint for the code appears; under
/// that hint only the next key of the code counts.
class CodeEntry : public Lock {
 public:
  /// One key of a try; false when it does not count now. For a level that has an On for the step (some keys
  /// are still locked: `entry->Enter(entry->NumberOf(m_InputItem->node))`), or names no step (a dial).
  bool Enter(int number);
  /// Begins a new try.
  void Clear();
  const std::vector<int>& Typed() const { return typed; }

  /// Calls for each key that counts (with its number), for a wrong try, and when a try has been emptied.
  Callback<int> pressed = Scene("pressed", none);
  Callback<> wrong = Scene("wrong", none), cleared = Scene("cleared", none);

  std::vector<int> FindSteps(const EnumNames& steps) override;
  void DoStep(int step, const Ref<InputItem>& touched, InputType way) override;
  bool Stands(int asked) const override { return asked != step || IsSolved(); }
  void HintShown(int hinted) override;
  void Created() override;
  void Enabled() override;

 private:
  /// Whether the code goes on with it.
  bool LeadsOn(int number) const;
  bool IsRight() const;
  void Judge();
  void Light();
  void PlayKey(int number, const std::string& clip);
  void ShowTyped();

  StepName stepName = Scene("step", StepName{});
  bool anyOrder = Scene("anyOrder", false);
  /// Whether a key counts again in the same try.
  bool twice = Scene("twice", !anyOrder);
  /// Whether half a try outlasts the closing of the panel.
  bool keeps = Scene("keeps", false);
  float wrongTime = Scene("wrongTime", 0.5f);
  /// Whether the last keys open it wherever a try began: on an instrument nobody sees that.
  bool anyStart = Scene("anyStart", false);

  /// The display, one object a place: its first child gets the picture of what was typed. Spare ones are
  /// hidden.
  std::vector<Ref<Node>> slots = Scene("slots", std::vector<Ref<Node>>{});
  /// One object a key, shown while that key is part of the try.
  std::vector<Ref<Node>> marks = Scene("marks", std::vector<Ref<Node>>{});
  /// Clips of a key: when it is pressed, a moment later, and when its try is emptied. "{}" stands for its
  /// number, with 10 for the 0.
  std::string keyClip = Scene("keyClip", ""), litClip = Scene("litClip", ""),
              clearClip = Scene("clearClip", "");
  /// The clip for a wrong try, and the object whose skeleton or player has it.
  std::string wrongClip = Scene("wrongClip", "");
  Ref<Node> body = Scene("body", Ref<Node>(node));

  int step = -1;
  std::vector<int> typed;
  std::deque<int> last;  // as many keys as the code has, also of tries before this one
  std::deque<int> held;  // keys that are still down
};
