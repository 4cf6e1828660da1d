#pragma once

#include <functional>
#include <future>

/// Threads for work that needs nothing of the running game, such as drawing pictures.
namespace Workers {
/// Does it after what was asked for before.
void Do(std::function<void()> work);
/// Whether all that was asked for is done.
bool AreIdle();

/// Who needs the result before a thread has begun with it does the work itself, and waits in no queue.
template <class F>
auto Start(F work) {
  const auto result = std::async(std::launch::deferred, std::move(work)).share();
  Do([result] { result.wait(); });
  return result;
}
}  // namespace Workers
