/*
 * Serves canned texts over a loopback socket, sent byte for byte, so each has to bring its own
 * status line and headers. A thread takes one connection per text, until the texts run out or the
 * listener is shut down.
 */
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <string>
#include <thread>
#include <vector>

#include "engine/system/log.h"

/// Answers one request after another with the given texts, and keeps what was asked.
class WebServer {
 public:
  explicit WebServer(std::vector<std::string> answers) : thread([this, answers] { Serve(answers); }) {}
  // Shutdown makes a waiting accept fail, which ends Serve when answers are left over.
  ~WebServer() { shutdown(listener, SHUT_RDWR), thread.join(), close(listener); }

  std::string Address(const std::string& path) const { return Join("http://127.0.0.1:", port, path); }
  /// Once all requests are done.
  std::vector<std::string> asked;

 private:
  static int Listen(uint16_t& port) {
    const int made = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(made, reinterpret_cast<sockaddr*>(&address), size) || listen(made, 8)) std::abort();
    // Binding to port 0 let the system pick a free one, read back here.
    getsockname(made, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    return made;
  }
  void Serve(const std::vector<std::string>& answers) {
    for (const std::string& answer : answers) {
      const int peer = accept(listener, nullptr, nullptr);
      if (peer < 0) return;
      std::string request;
      char part[4096];
      // Every request of the test ends with its body's "}" or with an empty line.
      while (!request.ends_with("}") && (!request.ends_with("\r\n\r\n") || request.starts_with("POST"))) {
        const ssize_t count = recv(peer, part, sizeof part, 0);
        // A request cut short is still kept and answered.
        if (count <= 0) break;
        request.append(part, static_cast<size_t>(count));
      }
      asked.push_back(request);
      send(peer, answer.data(), answer.size(), MSG_NOSIGNAL);
      close(peer);
    }
  }

  // The order matters: Listen overwrites this zero, and the thread starts last, with the listener
  // open.
  uint16_t port = 0;
  int listener = Listen(port);
  std::thread thread;
};
