/*
 * Runs web requests on one thread of their own, with curl's multi interface. A WebRequest fills in
 * an Exchange and hands it to the worker, which wraps it in a Transfer, lets curl feed the answer
 * in piece by piece, and marks the exchange as done. The list of waiting exchanges is guarded by a
 * lock. An exchange itself has none: the worker alone writes its answer until isDone is set, and
 * the game reads it only afterwards.
 */
#include "engine/system/web.h"

#include <curl/curl.h>

#include <cstdio>
#include <mutex>
#include <thread>
#include <unordered_map>
#include <vector>

/// The thread on which all requests run.
class WebWorker {
 public:
  using Exchange = std::shared_ptr<WebRequest::Exchange>;

  static WebWorker& Its() {
    static WebWorker worker;
    return worker;
  }
  void Add(Exchange exchange) {
    {
      const std::lock_guard guard(lock);
      waiting.push_back(std::move(exchange));
    }
    // Ends the worker's poll early. If the worker is not polling yet, its next poll returns at
    // once, so a request added just before it does not wait out the second.
    curl_multi_wakeup(multi);
  }

 private:
  /// One request on its way.
  struct Transfer {
    explicit Transfer(Exchange its) : exchange(std::move(its)) {}
    ~Transfer() {
      if (file) std::fclose(file);
      curl_slist_free_all(headers);
      curl_easy_cleanup(curl);
    }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    void Prepare();
    /// Keeps a part of the answer; false ends the request.
    bool Take(const char* data, size_t size);
    void Finish(CURLcode result);
    std::string Aside() const { return exchange->file.string() + ".new"; }

    Exchange exchange;
    CURL* curl = curl_easy_init();
    curl_slist* headers = nullptr;
    std::FILE* file = nullptr;
    size_t taken = 0;
  };

  WebWorker() : thread([this](std::stop_token stop) { Run(stop); }) {}
  ~WebWorker() {
    // The order matters: the thread still uses `multi` until it is joined, so that is cleaned up
    // last.
    thread.request_stop();
    curl_multi_wakeup(multi);
    thread.join();
    curl_multi_cleanup(multi);
  }

  void Run(const std::stop_token& stop) {
    std::unordered_map<CURL*, std::unique_ptr<Transfer>> running;
    while (!stop.stop_requested()) {
      std::vector<Exchange> started;
      {
        const std::lock_guard guard(lock);
        // Takes the whole list at once, so that Add never has to wait for curl's work.
        started.swap(waiting);
      }
      for (Exchange& exchange : started) {
        auto transfer = std::make_unique<Transfer>(std::move(exchange));
        transfer->Prepare();
        curl_multi_add_handle(multi, transfer->curl);
        // Curl reports a finished request by its handle, which is why the transfers are found by
        // it.
        running[transfer->curl] = std::move(transfer);
      }
      int count;
      // Take is called from in here, on this thread.
      curl_multi_perform(multi, &count);
      while (const CURLMsg* message = curl_multi_info_read(multi, &count)) {
        const auto done = running.find(message->easy_handle);
        // Read before the handle is removed, since the message does not outlive that.
        const CURLcode result = message->data.result;
        curl_multi_remove_handle(multi, done->first);
        done->second->Finish(result);
        running.erase(done);
      }
      // Sleeps until there is traffic or a wakeup, but for a second at most.
      curl_multi_poll(multi, nullptr, 0, 1000, nullptr);
    }
    // Requests still on their way at the end are dropped without being marked as done. Their
    // handles must leave `multi` before the transfers clean them up.
    for (const auto& [curl, transfer] : running) curl_multi_remove_handle(multi, curl);
  }

  std::mutex lock;
  std::vector<Exchange> waiting;
  // Curl's global setup has to come before its first handle.
  CURLM* multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
  // Last of the members, because Run uses all the others as soon as the thread starts.
  std::jthread thread;
};

void WebWorker::Transfer::Prepare() {
  const WebRequest::Exchange& its = *exchange;
  const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
  set(CURLOPT_URL, its.address.c_str());
  set(CURLOPT_PROTOCOLS_STR, "http,https");
  set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  set(CURLOPT_FOLLOWLOCATION, 1L);
  set(CURLOPT_MAXREDIRS, 5L);
  set(CURLOPT_NOSIGNAL, 1L);
  // Gives up when no connection stands after 15 seconds, or when next to nothing comes for 30.
  set(CURLOPT_CONNECTTIMEOUT, 15L);
  set(CURLOPT_LOW_SPEED_LIMIT, 1L);
  set(CURLOPT_LOW_SPEED_TIME, 30L);
  // The content type decides the kind of request: Get and Download leave it empty, and with one
  // the fields below make it a POST. Curl does not copy the body, which stays valid because the
  // transfer holds the exchange.
  if (!its.contentType.empty()) {
    headers = curl_slist_append(nullptr, ("Content-Type: " + its.contentType).c_str());
    set(CURLOPT_HTTPHEADER, headers);
    set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(its.body.size()));
    set(CURLOPT_POSTFIELDS, its.body.c_str());
  }
  // If this fails, `file` stays null and Take refuses the first bytes that come.
  if (!its.file.empty()) file = std::fopen(Aside().c_str(), "wb");
  using Writer = size_t (*)(char*, size_t, size_t, void*);
  set(CURLOPT_WRITEDATA, this);
  set(CURLOPT_WRITEFUNCTION, Writer([](char* data, size_t, size_t size, void* self) {
        // Any count other than the one given makes curl end the request with a write error.
        return static_cast<Transfer*>(self)->Take(data, size) ? size : 0;
      }));
}

bool WebWorker::Transfer::Take(const char* data, size_t size) {
  taken += size;
  // Checked before anything is kept: with a limit of 10'000, exactly that many bytes pass and one
  // more ends the request.
  if (taken > exchange->most) return false;
  if (!exchange->file.empty()) return file && std::fwrite(data, 1, size, file) == size;
  exchange->answer.body.append(data, size);
  return true;
}

void WebWorker::Transfer::Finish(CURLcode result) {
  WebRequest::Answer& answer = exchange->answer;
  // Curl knows only that Take refused; this gives the real reason.
  if (taken > exchange->most) result = CURLE_FILESIZE_EXCEEDED;
  // Closing writes out what is still buffered, so it can fail as well, and it has to come before
  // the file is renamed.
  if (file && std::fclose(std::exchange(file, nullptr)) != 0) result = CURLE_WRITE_ERROR;
  if (result == CURLE_OK) {
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    // Any status counts as an answer: a 404 keeps its body and has no error text, but is not good.
    answer.status = static_cast<int>(status);
  } else {
    answer = {0, curl_easy_strerror(result), ""};
  }
  if (!exchange->file.empty()) {
    std::error_code error;
    // The new file takes the old one's place only now. After a failure or a bad status the old one
    // stays as it was, and the part beside it is removed.
    if (answer.IsGood()) std::filesystem::rename(Aside(), exchange->file, error);
    if (error) answer = {0, error.message(), ""};
    if (!answer.IsGood()) std::filesystem::remove(Aside(), error);
  }
  // Must be last: from here on the game's thread may read the answer.
  exchange->isDone = true;
}

WebRequest::WebRequest(std::shared_ptr<Exchange> its) : exchange(std::move(its)) {
  WebWorker::Its().Add(exchange);
}

WebRequest WebRequest::Get(std::string address, size_t most) {
  auto exchange = std::make_shared<Exchange>();
  exchange->address = std::move(address);
  exchange->most = most;
  return WebRequest(exchange);
}

WebRequest WebRequest::Post(std::string address, std::string body, size_t most, std::string contentType) {
  auto exchange = std::make_shared<Exchange>();
  exchange->address = std::move(address);
  exchange->most = most;
  exchange->body = std::move(body);
  exchange->contentType = std::move(contentType);
  return WebRequest(exchange);
}

WebRequest WebRequest::Download(std::string address, std::filesystem::path file, size_t most) {
  auto exchange = std::make_shared<Exchange>();
  exchange->address = std::move(address);
  exchange->most = most;
  exchange->file = std::move(file);
  return WebRequest(exchange);
}
