#pragma once

#include "engine/scene/object.h"
#include "engine/scene/routine.h"
#include "engine/system/time.h"

class ComponentType;
class Node;

/// Names one delayed call, to cancel it by. A fresh one names none.
struct Timer {
  uint64_t id = 0;
};

/// One ability of a scene object. Derive from it, override the callbacks it needs, and register the class
/// with COMPONENT in its source file. Fields take their values from the scene: `float speed =
/// Scene("speed", 5.0f);`
///
/// The engine calls back in this order, and an error in a callback ends that callback only:
///   Created     once, when the object is first shown (at once for a shown one); all others exist by then
///   Enabled     each time the component or its object is switched on
///   FirstFrame  once, before its first frame
///   PhysicsStep every 0.02 s, before the physics moves
///   EveryFrame  every frame
///   Animate     every frame, after all EveryFrame, delayed calls and routines
///   Disabled    each time it is switched off
///   Destroyed   once, at its end, if it was ever created
/// An override in a derived class replaces that of its base.
class Component : public Object {
 public:
  Component();
  ~Component() override;

  virtual void Created() {}
  virtual void Enabled() {}
  virtual void FirstFrame() {}
  virtual void PhysicsStep() {}
  virtual void EveryFrame() {}
  virtual void Animate() {}
  virtual void Disabled() {}
  virtual void Destroyed() {}

  /// The object it sits on.
  Node& node;

  /// Its own switch; it runs only while its object is shown, too.
  bool IsEnabled() const { return isEnabled; }
  void SetEnabled(bool enabled);
  /// Switched on, on a shown object.
  bool IsRunning() const { return isRunning; }
  /// Takes it off its object at the end of the frame.
  void Remove();

  /// Calls a member function after some seconds of game time, also while the object is hidden. A delay of 0
  /// runs later in this frame or in the next, never inside this call.
  template <class T>
  void After(float seconds, void (T::*function)()) {
    Schedule(seconds, -1, static_cast<Delayed>(function));
  }
  /// Calls it again and again: first after `first` seconds, then every `period` seconds.
  template <class T>
  void Every(float first, float period, void (T::*function)()) {
    Schedule(first, period, static_cast<Delayed>(function));
  }
  /// Drops all pending calls of one function, or of all.
  template <class T>
  void Cancel(void (T::*function)()) {
    CancelCalls(static_cast<Delayed>(function));
  }
  void CancelAll() { CancelCalls(nullptr); }
  template <class T>
  bool IsPending(void (T::*function)()) const {
    return IsCallPending(static_cast<Delayed>(function));
  }

  /// The same for a call that takes something along: `timer = After(1, [this, lamp] { Light(lamp); });`.
  /// Capture values and Refs, never references.
  Timer After(float seconds, std::function<void()> call) { return Every(seconds, -1, std::move(call)); }
  /// With a period of 0 in every frame.
  Timer Every(float first, float period, std::function<void()> call);
  /// Does nothing when it is over already.
  void Cancel(Timer timer);

  /// Runs a routine up to its first wait, and on from there in later frames. Returns a number to stop it by,
  /// 0 when it has ended already or the object is hidden, where routines do not run.
  int Start(Routine routine);
  void Stop(int routine);
  void StopAll();

 private:
  friend class Node;
  friend class Loop;
  friend class SceneBuilder;
  using Delayed = void (Component::*)();
  void Schedule(float seconds, float period, Delayed function);
  void CancelCalls(Delayed function);
  bool IsCallPending(Delayed function) const;

  const ComponentType* type = nullptr;
  bool isEnabled = true, isRunning = false, wasCreated = false, hadFirstFrame = false, isOver = false;
  unsigned char listed = 0;  // the regular callbacks that the loop has it listed for
};
