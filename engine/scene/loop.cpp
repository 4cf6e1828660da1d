/*
 * Runs the frame and holds what waits in it: components listed by phase, delayed calls sorted by
 * due time, routines, objects due to end, and ended ones not yet freed. Callbacks of the game go
 * through Guard and may start, stop or destroy things while a list is being walked. So the walks
 * go by index or start over, lists hold Refs that are checked before use, and removal comes after
 * the walk. Memory of ended objects is freed only when no guarded callback is running.
 */
#include "engine/scene/loop.h"

#include <map>

#include "engine/physics/physics.h"
#include "engine/system/bridge.h"
#include "engine/system/log.h"
#include "engine/widgets/pointer.h"

int Loop::depth = 0;

namespace {
// Holds either a member function or a closure. A negative period means once, 0 every frame, and
// more than 0 the seconds between calls.
struct Call {
  Ref<Component> component;
  void (Component::*function)();
  float period;
  std::shared_ptr<std::function<void()>> closure{};  // in place of the function
  Timer timer{};
};
/// By due time, then in the order of asking.
using CallTime = std::pair<double, uint64_t>;

struct Running {
  int id;
  Ref<Component> component;
  Routine routine;
  bool isStopped = false;
};

struct Ending {
  Ref<Object> object;
  double due;
};

struct State {
  std::unique_ptr<Node> root;
  std::vector<Ref<Component>> phases[4];
  std::map<CallTime, Call> calls;
  uint64_t lastCall = 0;
  // By pointer, since a routine may start another while it runs: the vector may then grow, but the
  // Running in use stays where it is.
  std::vector<std::unique_ptr<Running>> routines;
  int lastRoutine = 0;
  std::vector<Ending> ending;
  std::vector<std::unique_ptr<Object>> graves;
};

State& Its() {
  static State& state = *new State;  // outlives objects with static lifetime
  return state;
}

struct PhaseCall {
  const char* name;
  void (Component::*callback)();
};
// Entry i belongs to the phase with the value 1 << i; RunPhase and Register both count on this
// order.
constexpr PhaseCall phaseCalls[] = {{"PhysicsStep", &Component::PhysicsStep},
                                    {"EveryFrame", &Component::EveryFrame},
                                    {"Animate", &Component::Animate},
                                    {"FirstFrame", &Component::FirstFrame}};
}  // namespace

// -- The frame

Node& Loop::Root() {
  auto& root = Its().root;
  if (!root) {
    root.reset(new Node("", nullptr));
    // Set by hand, as the root has no parent to take it from; without it nothing below would be
    // shown.
    root->isShown = true;
  }
  return *root;
}

void Loop::Frame(float seconds) {
  Time::Advance(seconds);
  Bridge::Deliver();
  // Before the physics steps, so that a component shown since the last frame has its FirstFrame
  // before its first PhysicsStep.
  RunFirstFrames();
  Pointer::Dispatch();
  for (int steps = Physics::StepsDue(Time::Delta()); steps > 0; --steps) {
    RunPhase(ComponentType::PhysicsStep);
    Physics::Step();
  }
  // Once more for those that messages, pointer events or physics steps have brought in, before
  // their first EveryFrame.
  RunFirstFrames();
  RunPhase(ComponentType::EveryFrame);
  RunCalls();
  RunRoutines();
  RunPhase(ComponentType::Animate);
  EndDue();
}

void Loop::Reset() {
  while (Root().ChildCount() > 0) Root().Child(0)->DestroyNow();
  Bury();
  // The root moves over and stays the same object. Calls, routines and pending ends are dropped,
  // among them those that Destroyed callbacks have just asked for, and ids count from 1 again.
  State fresh;
  fresh.root = std::move(Its().root);
  Its() = std::move(fresh);
  Physics::Reset();
  Pointer::Reset();
  Time::Reset();
}

void Loop::Report(const Object& receiver, const char* what, const std::exception& error) {
  const auto* component = dynamic_cast<const Component*>(&receiver);
  LogError(TypeName(typeid(receiver)), "::", what, component ? " on \"" + component->node.Name() + "\"" : "",
           ": ", error.what());
}

// -- Regular callbacks

void Loop::Register(Component& component, unsigned char phases) {
  for (int i = 0; i < 4; ++i) {
    // The listed bits keep a component from standing twice in a list when it is switched off and
    // on within a frame, which would call it twice.
    if (!(phases & (1 << i)) || (component.listed & (1 << i))) continue;
    if ((1 << i) == ComponentType::FirstFrame && component.hadFirstFrame) continue;
    Its().phases[i].emplace_back(component);
    component.listed |= 1 << i;
  }
}

void Loop::RunFirstFrames() { RunPhase(ComponentType::FirstFrame); }

void Loop::RunPhase(ComponentType::Phase phase) {
  const int i = std::countr_zero<unsigned>(phase);
  auto& list = Its().phases[i];
  const auto [name, callback] = phaseCalls[i];
  // Who joins during the walk waits for the next one, but for first frames, which come before all others.
  const bool isFirst = phase == ComponentType::FirstFrame;
  const size_t count = list.size();
  // By index, because a callback may add to the list and move its elements.
  for (size_t at = 0; at < (isFirst ? list.size() : count); ++at) {
    Component* component = list[at].Get();
    if (!component || !component->isRunning) continue;
    // Marked before the call, so that a component that switches itself off and on in its
    // FirstFrame does not get it again.
    if (isFirst && std::exchange(component->hadFirstFrame, true)) continue;
    Guard(*component, name, [&] { (component->*callback)(); });
  }
  std::erase_if(list, [&](const Ref<Component>& each) {
    Component* component = each.Get();
    if (component && component->isRunning && !(isFirst && component->hadFirstFrame)) return false;
    // With the bit cleared, Register can list the component again when it next runs.
    if (component) component->listed &= ~phase;
    return true;
  });
}

// -- Delayed calls

void Component::Schedule(float seconds, float period, Delayed function) {
  State& its = Its();
  // Negative delays count as 0. The growing number keeps calls with equal due times apart and in
  // the order of asking.
  its.calls.emplace(CallTime{Time::Now() + std::max(seconds, 0.0f), ++its.lastCall},
                    Call{*this, function, period});
}

Timer Component::Every(float first, float period, std::function<void()> call) {
  State& its = Its();
  // The number starts at 1, so a fresh Timer with id 0 matches no call.
  const Timer timer{++its.lastCall};
  its.calls.emplace(
      CallTime{Time::Now() + std::max(first, 0.0f), timer.id},
      Call{*this, nullptr, period, std::make_shared<std::function<void()>>(std::move(call)), timer});
  return timer;
}

void Component::Cancel(Timer timer) {
  if (timer.id != 0)
    std::erase_if(Its().calls, [&](const auto& each) { return each.second.timer.id == timer.id; });
}

void Component::CancelCalls(Delayed function) {
  std::erase_if(Its().calls, [&](const auto& each) {
    // A null function matches everything of this component, closures too. A given one leaves
    // closures alone, as their function is null.
    return each.second.component.GetHandle() == GetHandle() &&
           (!function || each.second.function == function);
  });
}

bool Component::IsCallPending(Delayed function) const {
  return std::ranges::any_of(Its().calls, [&](const auto& each) {
    return each.second.component.GetHandle() == GetHandle() && each.second.function == function;
  });
}

void Loop::RunCalls() {
  State& its = Its();
  const uint64_t last = its.lastCall;  // what is asked for meanwhile waits for the next frame
  auto next = its.calls.begin();
  while (next != its.calls.end() && next->first.first <= Time::Now()) {
    const auto [due, order] = next->first;
    if (order > last) {
      ++next;
      continue;
    }
    // A copy, since the entry goes before the call runs; the shared closure thus lives on even if
    // it cancels its own timer.
    const Call call = next->second;
    its.calls.erase(next);
    if (call.period > 0) {
      // Put back before the call, so that the call can cancel it. It keeps its number and may run
      // several times in one frame to catch up: due at 1 with a period of 0.25, at time 1.6 it
      // runs for 1, 1.25 and 1.5, and 1.75 waits.
      its.calls.emplace(CallTime{due + call.period, order}, call);
    } else if (call.period == 0) {
      // The new number lies above last, which holds it back until the next frame; with the old one
      // this loop would not end.
      its.calls.emplace(CallTime{Time::Now(), ++its.lastCall}, call);
    }
    if (Component* component = call.component.Get())
      Guard(*component, "a delayed call",
            [&] { call.closure ? (*call.closure)() : (component->*call.function)(); });
    // The call may have added or erased entries, so the walk starts over rather than trust an old
    // iterator.
    next = its.calls.begin();
  }
}

// -- Routines

int Component::Start(Routine routine) {
  if (!isRunning) return 0;
  State& its = Its();
  // Listed before its first step, so that a StopAll from within that step finds it.
  Running& running = *its.routines.emplace_back(new Running{++its.lastRoutine, *this, std::move(routine)});
  Loop::Guard(*this, "a routine", [&] { running.routine.Step(); });
  return running.routine.IsDone() ? 0 : running.id;
}

void Component::Stop(int routine) {
  // Only marks: the routine may be the one now running, so RunRoutines removes it after its walk.
  for (const auto& running : Its().routines)
    if (running->id == routine) running->isStopped = true;
}

void Component::StopAll() {
  for (const auto& running : Its().routines)
    if (running->component.GetHandle() == GetHandle()) running->isStopped = true;
}

void Loop::RunRoutines() {
  auto& routines = Its().routines;
  // Routines started during the walk have had their first step in Start and go on in the next
  // frame.
  const size_t count = routines.size();
  for (size_t i = 0; i < count; ++i) {
    Running& running = *routines[i];
    Component* component = running.component.Get();
    if (running.isStopped || !component) continue;
    Guard(*component, "a routine", [&] { running.routine.Step(); });
  }
  std::erase_if(routines, [](const auto& running) {
    return running->isStopped || !running->component || running->routine.IsDone();
  });
}

// -- The end

void Loop::EndLater(Object& object, float seconds) {
  // A due time of 0 has already come, so the object ends at the next EndDue.
  Its().ending.push_back({object, seconds > 0 ? Time::Now() + seconds : 0});
}

void Loop::EndDue() {
  std::vector<Ref<Object>> due;
  std::erase_if(Its().ending, [&](const Ending& ending) {
    if (ending.due > Time::Now()) return false;
    due.push_back(ending.object);
    return true;
  });
  // The due ones were gathered first, because ending them runs callbacks that may ask for more
  // ends; those wait for the next EndDue. An object that has ended by other means leaves an empty
  // Ref, which both casts pass over.
  for (const Ref<Object>& object : due) {
    if (auto* node = dynamic_cast<Node*>(object.Get())) node->DestroyNow();
    if (auto* component = dynamic_cast<Component*>(object.Get())) component->node.Remove(*component);
  }
  if (depth == 0) Bury();
}

void Loop::Keep(std::unique_ptr<Object> ended) { Its().graves.push_back(std::move(ended)); }

// The list is emptied before the objects are freed, so a destructor that leads back here finds no
// half-freed list.
void Loop::Bury() { std::vector<std::unique_ptr<Object>>().swap(Its().graves); }
