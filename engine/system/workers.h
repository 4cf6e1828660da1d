#pragma once

#include <functional>
#include <future>

/// Threads for work that needs nothing of the running game, such as drawing pictures.
namespace Workers {
/// Does it after what was asked for before.
void Do(std::function<void()> work);
/// Whether all that was asked for is done.
bool AreIdle();

template <class F>
auto Start(F work) {
  auto task = std::make_shared<std::packaged_task<std::invoke_result_t<F>()>>(std::move(work));
  auto result = task->get_future();
  Do([task] { (*task)(); });
  return result;
}
}  // namespace Workers
