/*
 * Sends messages from the phone's side to nodes by name, and calls objects of the other side to
 * check the type of their results. Messages wait for the next frame, and one that finds no node or
 * handler ends as a logged error.
 */
#include "engine/system/bridge.h"

#include "tests/stage.h"

using BridgeTest = Stage;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {
std::vector<std::string> heard;

class Listener : public Component {
 public:
  void OnText(const std::string& text) { heard.push_back("text " + text); }
  void OnNothing() { heard.push_back("nothing"); }
};
// Handlers can be reached only under the names offered here.
COMPONENT(Listener).Offers("onText", &Listener::OnText).Offers("onNothing", &Listener::OnNothing);

class Echo : public JavaObject {
  Value Invoke(const std::string&, const std::vector<Value>& arguments) override { return arguments.at(0); }
};
}  // namespace

TEST_F(BridgeTest, MessagesArriveByNameInTheNextFrame) {
  Node::Create("Phone", root)->Add<Listener>();
  Bridge::Send("Phone", "onText", "hello");
  Bridge::Send("Phone", "onNothing", "ignored");
  Bridge::Send("Phone", "onOther");
  Bridge::Send("Nobody", "onText");
  EXPECT_THAT(heard, ElementsAre());
  Loop::Frame(0.01f);
  // A handler without a parameter is still called, and the text sent along is dropped.
  EXPECT_THAT(heard, ElementsAre("text hello", "nothing"));
  EXPECT_THAT(LogBook::TakeErrors(), ElementsAre(HasSubstr("onOther"), HasSubstr("Nobody")));
}

TEST_F(BridgeTest, ResultsAreChecked) {
  EXPECT_FALSE(Bridge::Class("any.Class"));
  Echo echo;
  EXPECT_EQ(echo.Call<std::string>("same", "text"), "text");
  EXPECT_EQ(echo.Call<int64_t>("same", int64_t{5}), 5);
  // The int comes back unchanged and is not converted to bool.
  EXPECT_THROW(echo.Call<bool>("same", 1), std::runtime_error);
}
