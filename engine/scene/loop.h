#pragma once

#include "engine/scene/node.h"

/// The frame: everything that runs by itself runs from here, always in the same order.
///
///   messages from the Java side of a phone
///   touches and pointer events
///   physics steps, then their contacts
///   first-frame callbacks
///   every-frame callbacks
///   delayed calls, routines
///   animation
///   the end of destroyed objects
class Loop {
 public:
  /// The object above all others.
  static Node& Root();
  static void Frame(float seconds);
  /// Ends all objects at once and starts the clocks anew.
  static void Reset();

  /// Runs a callback of the game's. An error in it ends it there, with a line that names receiver and
  /// callback.
  template <class F>
  static void Guard(const Object& receiver, const char* what, F&& callback) {
    ++depth;
    try {
      callback();
    } catch (const std::exception& error) {
      Report(receiver, what, error);
    }
    if (--depth == 0) Bury();
  }

 private:
  friend class Component;
  friend class Node;

  static void Report(const Object& receiver, const char* what, const std::exception& error);
  /// Lists a component that starts running for the callbacks that its class overrides.
  static void Register(Component& component, unsigned char phases);
  static void RunFirstFrames();
  static void RunPhase(ComponentType::Phase phase);
  static void RunCalls();
  static void RunRoutines();
  static void EndLater(Object& object, float seconds);
  static void EndDue();

  /// Holds what was ended at once until no callback can be running in it any more.
  static void Keep(std::unique_ptr<Object> ended);
  static void Bury();
  static int depth;
};
