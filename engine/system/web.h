#pragma once

#include <atomic>
#include <filesystem>
#include <memory>
#include <string>

#include "engine/scene/routine.h"

/// A request to a web server. It runs beside the game, to its end, also when nobody waits for it:
///
///   const WebRequest::Answer answer = co_await WebRequest::Get("https://…", 10'000);
///   if (answer.IsGood()) Show(answer.body);
///
/// Each request says how many bytes its answer may have at most; it gives up on a longer one.
class WebRequest {
 public:
  struct Answer {
    int status = 0;     // 200 for a page that is there; 0 when no answer came
    std::string error;  // why none came
    std::string body;
    bool IsGood() const { return status >= 200 && status < 300; }
  };

  static WebRequest Get(std::string address, size_t most);
  static WebRequest Post(std::string address, std::string body, size_t most,
                         std::string contentType = "application/json");
  /// Puts the answer's body into a file, which changes only if all of it arrives.
  static WebRequest Download(std::string address, std::filesystem::path file, size_t most);

  bool IsDone() const { return exchange->isDone; }

  // -- For co_await
  bool await_ready() const { return IsDone(); }
  void await_suspend(Routine::Frame frame) const {
    frame.promise().isOver = [exchange = exchange] { return exchange->isDone.load(); };
  }
  Answer await_resume() const { return exchange->answer; }

 private:
  friend class WebWorker;
  struct Exchange {
    std::string address, body, contentType;
    std::filesystem::path file;
    size_t most = 0;
    Answer answer;
    std::atomic<bool> isDone = false;
  };
  explicit WebRequest(std::shared_ptr<Exchange> exchange);
  std::shared_ptr<Exchange> exchange;
};
