#include "engine/web.h"

#include <netinet/in.h>
#include <sys/socket.h>

#include <cstdlib>
#include <thread>

#include "tests/stage.h"

using testing::HasSubstr;

namespace {
/// Answers one request after another with the given texts, and keeps what was asked.
class Server {
 public:
  explicit Server(std::vector<std::string> answers) : thread([this, answers] { Serve(answers); }) {}
  ~Server() { shutdown(listener, SHUT_RDWR), thread.join(), close(listener); }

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
        if (count <= 0) break;
        request.append(part, static_cast<size_t>(count));
      }
      asked.push_back(request);
      send(peer, answer.data(), answer.size(), MSG_NOSIGNAL);
      close(peer);
    }
  }

  uint16_t port = 0;
  int listener = Listen(port);
  std::thread thread;
};

class Asker : public Component {
 public:
  std::vector<WebRequest::Answer> answers;
  Routine Ask(std::vector<WebRequest> requests) {
    for (const WebRequest& request : requests) answers.push_back(co_await request);
  }
};

class WebTest : public Stage {
 protected:
  WebTest() { setenv("no_proxy", "127.0.0.1", 1); }
  /// Waits for one after the other, as a routine of the game does.
  std::vector<WebRequest::Answer> Await(const std::vector<std::function<WebRequest()>>& starts) {
    std::vector<WebRequest::Answer> all;
    for (const auto& start : starts) {
      const Ref<Asker> asker = Node::Create("asker", root)->Add<Asker>();
      asker->Start(asker->Ask({start()}));
      while (asker->answers.empty()) {
        Loop::Frame(0.01f);
        std::this_thread::yield();
      }
      all.push_back(asker->answers[0]);
    }
    return all;
  }
};
}  // namespace

TEST_F(WebTest, GetsPostsAndDownloads) {
  const auto file = folder / "video.mp4";
  std::filesystem::create_directories(folder);
  Server server({"HTTP/1.0 200 OK\r\n\r\nhello", "HTTP/1.0 404 No\r\n\r\nnothing", "HTTP/1.0 200 OK\r\n\r\n",
                 "HTTP/1.0 200 OK\r\nContent-Length: 5\r\n\r\nvideo",
                 "HTTP/1.0 200 OK\r\nContent-Length: 50\r\n\r\nhalf", "HTTP/1.0 500 No\r\n\r\noops"});
  const auto download = [&] { return WebRequest::Download(server.Address("/v"), file); };
  const auto answers =
      Await({[&] { return WebRequest::Get(server.Address("/offer?a=b")); },
             [&] { return WebRequest::Get(server.Address("/none")); },
             [&] { return WebRequest::Post(server.Address("/click"), "{\"id\":1}"); }, download, download,
             download, [] { return WebRequest::Get("http://127.0.0.1:1/"); },
             [] { return WebRequest::Get("file:///etc/passwd"); }});

  EXPECT_EQ(answers[0].body, "hello");
  EXPECT_TRUE(answers[0].IsGood());
  EXPECT_THAT(server.asked[0], testing::StartsWith("GET /offer?a=b "));
  EXPECT_EQ(answers[1].status, 404);
  EXPECT_FALSE(answers[1].IsGood());
  EXPECT_THAT(server.asked[2], testing::AllOf(testing::StartsWith("POST /click "),
                                              HasSubstr("Content-Type: application/json\r\n"),
                                              testing::EndsWith("\r\n\r\n{\"id\":1}")));
  // Neither half a file nor a page that tells of an error replaces a good one.
  EXPECT_TRUE(answers[3].IsGood());
  EXPECT_FALSE(answers[4].IsGood());
  EXPECT_FALSE(answers[5].IsGood());
  EXPECT_EQ(Files::Read(file), "video");
  for (int i : {4, 6, 7}) EXPECT_NE(answers[i].error, "") << i;
}
