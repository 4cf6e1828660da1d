#pragma once

#include <coroutine>
#include <functional>
#include <utility>

/// A function that runs over many frames: it does its work up to a `co_await` and goes on when the wait is
/// over. Components start it with `Start(MyRoutine())`; it ends with them, and when their object is hidden.
/// Members and parameters taken by value are safe to use in it, references to what may go are not.
class Routine {
 public:
  struct promise_type {
    std::function<bool()> isOver;  // of the current wait

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    [[noreturn]] void unhandled_exception() { throw; }  // to whoever resumed it
  };
  using Frame = std::coroutine_handle<promise_type>;

  explicit Routine(Frame frame) : frame(frame) {}
  Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, {})) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(frame, other.frame);
    return *this;
  }
  ~Routine() {
    if (frame) frame.destroy();
  }

  bool IsDone() const { return !frame || frame.done(); }
  /// Goes on if its wait is over.
  void Step() {
    if (IsDone() || (frame.promise().isOver && !frame.promise().isOver())) return;
    frame.promise().isOver = nullptr;
    frame.resume();
  }

 private:
  Frame frame;
};

/// `co_await Until([&] { return isReady; });`
class Until {
 public:
  explicit Until(std::function<bool()> isOver) : isOver(std::move(isOver)) {}
  bool await_ready() const { return false; }
  void await_suspend(Routine::Frame frame) { frame.promise().isOver = std::move(isOver); }
  void await_resume() const {}

 private:
  std::function<bool()> isOver;
};

/// `co_await Seconds(0.3f);` counts scaled game time.
Until Seconds(float seconds);
/// `co_await NextFrame();`
Until NextFrame();
