/*
 * Sends real requests to a small server on this machine, which gives prepared answers in order.
 * Await runs each request in a routine of an Asker and turns the loop by hand until its answer is
 * there. The tests then compare the answers, what the server was asked and what lies on disk.
 */
#include "engine/system/web.h"

#include <cstdlib>
#include <thread>

#include "tests/stage.h"
#include "tests/web_server.h"

using testing::HasSubstr;

namespace {
class Asker : public Component {
 public:
  std::vector<WebRequest::Answer> answers;
  // Takes the requests by value because the routine outlives the call: its frame keeps them while
  // it waits, whereas a reference to the caller's temporary list would dangle.
  Routine Ask(std::vector<WebRequest> requests) {
    for (const WebRequest& request : requests) answers.push_back(co_await request);
  }
};

class WebTest : public Stage {
 protected:
  // Keeps a proxy that is set on the machine from being asked for the local address.
  WebTest() { setenv("no_proxy", "127.0.0.1", 1); }
  /// Waits for one after the other, as a routine of the game does.
  std::vector<WebRequest::Answer> Await(const std::vector<std::function<WebRequest()>>& starts) {
    std::vector<WebRequest::Answer> all;
    for (const auto& start : starts) {
      const Ref<Asker> asker = Node::Create("asker", root)->Add<Asker>();
      asker->Start(asker->Ask({start()}));
      // Has no limit of its own, so a request must end in an answer or an error. The yield leaves
      // time to the threads that do the work.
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
  // Six answers for eight requests: the last two do not reach this server. The three downloads get
  // the last three answers: a whole file, one that promises 50 bytes but ends after four, and an
  // error page.
  WebServer server({"HTTP/1.0 200 OK\r\n\r\nhello", "HTTP/1.0 404 No\r\n\r\nnothing",
                    "HTTP/1.0 200 OK\r\n\r\n", "HTTP/1.0 200 OK\r\nContent-Length: 5\r\n\r\nvideo",
                    "HTTP/1.0 200 OK\r\nContent-Length: 50\r\n\r\nhalf", "HTTP/1.0 500 No\r\n\r\noops"});
  const auto download = [&] { return WebRequest::Download(server.Address("/v"), file, 100); };
  const auto answers =
      Await({[&] { return WebRequest::Get(server.Address("/offer?a=b"), 100); },
             [&] { return WebRequest::Get(server.Address("/none"), 100); },
             [&] { return WebRequest::Post(server.Address("/click"), "{\"id\":1}", 100); }, download,
             download, download, [] { return WebRequest::Get("http://127.0.0.1:1/", 100); },
             [] { return WebRequest::Get("file:///etc/passwd", 100); }});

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
  // Read after all three downloads into the same file, so it shows that the two failed ones left
  // the first result alone.
  EXPECT_EQ(Files::Read(file), "video");
  // Broken off halfway, nobody listening at the port, and an address that is not of the web: these
  // have to tell an error in words.
  for (int i : {4, 6, 7}) EXPECT_NE(answers[i].error, "") << i;
}

TEST_F(WebTest, GivesUpOnAnAnswerThatIsTooLong) {
  const auto file = folder / "video.mp4";
  ASSERT_TRUE(Files::Write(file, "old"));
  // The body has five bytes and no length is announced, so the limit can only be noticed while the
  // bytes arrive. A limit of 5 still lets it through, 4 does not.
  const std::string answer = "HTTP/1.0 200 OK\r\n\r\nhello";
  WebServer server({answer, answer, answer, answer});
  const std::string address = server.Address("/");
  const auto answers =
      Await({[&] { return WebRequest::Get(address, 5); }, [&] { return WebRequest::Get(address, 4); },
             [&] { return WebRequest::Post(address, "{}", 4); },
             [&] { return WebRequest::Download(address, file, 4); }});
  EXPECT_EQ(answers[0].body, "hello");
  for (int i : {1, 2, 3}) {
    EXPECT_FALSE(answers[i].IsGood()) << i;
    EXPECT_THAT(answers[i].error, HasSubstr("size")) << i;
    // What had arrived before the limit was passed is not handed out.
    EXPECT_EQ(answers[i].body, "") << i;
  }
  EXPECT_EQ(Files::Read(file), "old");
  // A download that was given up must not leave its beginnings beside the old file either.
  EXPECT_FALSE(std::filesystem::exists(folder / "video.mp4.new"));
}
