#include "engine/system/workers.h"

#include <SDL.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Workers {
namespace {
std::atomic<int> unfinished = 0;

class Crew {
 public:
  Crew() {
    SDL_HasSSE2();  // SDL's first look at the processor must not be made by two threads at once
    // The game itself has a core of its own.
    const unsigned cores = std::thread::hardware_concurrency();
    for (unsigned i = 0; i < std::clamp(cores, 2u, 5u) - 1; ++i)
      threads.emplace_back([this](const std::stop_token& stop) { Run(stop); });
  }

  void Add(std::function<void()> work) {
    {
      const std::lock_guard lock(mutex);
      waiting.push_back(std::move(work));
    }
    called.notify_one();
  }

 private:
  void Run(const std::stop_token& stop) {
    while (true) {
      std::unique_lock lock(mutex);
      if (!called.wait(lock, stop, [this] { return !waiting.empty(); })) break;
      const std::function<void()> work = std::move(waiting.front());
      waiting.pop_front();
      lock.unlock();
      work();
      --unfinished;
    }
    SDL_TLSCleanup();  // SDL keeps the last error of each thread, and cleans up after its own threads only
  }

  std::mutex mutex;
  std::condition_variable_any called;
  std::deque<std::function<void()>> waiting;
  std::vector<std::jthread> threads;  // the last member, so that it ends before what it uses
};
}  // namespace

void Do(std::function<void()> work) {
  static Crew crew;
  ++unfinished;
  crew.Add(std::move(work));
}

bool AreIdle() { return unfinished == 0; }
}  // namespace Workers
