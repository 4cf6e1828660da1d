#pragma once

#include "levelkit/locks/lock.h"

class Image;

/// A lock with one wheel for each place of its code. A swipe up rolls a wheel on to its next number, a swipe
/// down back, round and round. Each wheel is a step of the level, numbered on from `step`, and counts as done
/// whenever it comes to rest on its number. The usual lock, for up to six digits, needs no code but the
/// reward:
///
///   {"id": "lock", "use": "Game/CodeWheels",
///    "panel": {"openStep": "OpenKeyboard", "closeStep": "CloseKeyboard"},
///    "codeWheels": {"code": [2, 9, 4], "step": "SlidePwd1", "right": "level.PwdRight"}}
///
/// A wheel of your own is an object with a size and a "clip"; the numbers are put in behind its children. For
/// NeedPre a wheel's step stands while it shows its number, that of the last wheel only while all do.
class CodeWheels : public Lock {
 public:
  /// The number on which a wheel came to rest last. Wheels count from 0.
  int Shown(int wheel) const { return wheels.at(wheel).shown; }
  /// Rolls a wheel on (1) or back (-1) as a swipe does.
  void Slide(int wheel, int direction);
  /// Puts a wheel on a number at once, unjudged.
  void Set(int wheel, int number);
  /// Solves it if all wheels show the code. It does so by itself after each slide, unless `judges` is off.
  void CheckPwdRight();
  bool judges = Scene("judges", true);
  /// Called with the wheel that has come to rest.
  Callback<int> landed = Scene("landed", none);

  SpriteRef PictureOf(int number, int place) const override { return StripOf(place).Of(number, first); }
  std::vector<int> FindSteps(const EnumNames& steps) override;
  void DoStep(int step, const Ref<InputItem>& touched, InputType way) override;
  bool Stands(int step) const override;
  void Created() override;
  void EveryFrame() override;

 private:
  struct Wheel {
    int shown = 0;
    int direction = 0;  // of the slide under way
    float wait = 0;     // until that begins
    float shift = 0;    // how far it has come
    std::vector<Ref<Image>> images;
  };
  std::vector<Wheel> AtStart() const;
  const Symbols& StripOf(int wheel) const { return strips.empty() ? pictures : strips.at(wheel); }
  int Wrapped(int wheel, int number) const;
  bool IsRight(int wheel) const { return wheels[wheel].shown == code[wheel]; }
  bool AreAllRight() const;
  void Land(int wheel);
  void Show(int wheel);

  StepName stepName = Scene("step", StepName{});
  /// Their objects, from the first place on. Spare ones are hidden.
  std::vector<Ref<Node>> windows = Scene("wheels");
  /// Pictures for each wheel, where they do not all have the lock's.
  std::vector<Symbols> strips = Scene("strips", std::vector<Symbols>{});
  /// What they show at first; `first` on all when absent. No wheel may start on its number.
  std::vector<int> start = Scene("start", std::vector<int>{});
  /// They roll on with a swipe to the left.
  bool sideways = Scene("sideways", false);
  float PwdLength = Scene("PwdLength", 159.0f);  // from one number to the next
  float pwdMoveSpeed = Scene("pwdMoveSpeed", 20.0f);
  float slideDelay = Scene("slideDelay", 0.0f);
  /// A swipe on a rolling wheel takes the place of the one before, instead of being ignored.
  bool restarts = Scene("restarts", false);
  /// When a wheel's hint is done and the lock is not, the next hint follows by itself.
  bool leadsOn = Scene("leadsOn", true);

  int firstStep = -1;
  std::vector<Wheel> wheels = AtStart();
};
