/*
 * Checks the event bus: who is called, in which order, with what value, and what happens when the
 * list changes or a listener fails during a call. Listener offers one function for each accepted
 * signature and writes a letter for each call, so the order can be read from a single string.
 * Raise sends one event and returns that string, emptying it for the next.
 */
#include "core/singleton.h"
#include "tests/stage.h"

namespace {
/// Writes down which of its functions the bus calls, and can change the list meanwhile.
class Listener : public Object {
 public:
  void A() { heard += "A", Do(); }
  void B() { heard += "B"; }
  void C(const Payload& param) { heard += "C" + std::to_string(param.As<int>()); }
  void D(EventName id, const Payload&) { heard += "D " + NameOf(id); }
  // Uses an empty reference, which makes this listener fail in the middle of a call.
  void Fail() { Ref<Node>()->SetActive(true); }

  std::string heard;
  std::function<void()> during;

 private:
  void Do() {
    // The function is taken out before it runs, so it changes the list only once, in the first
    // call of A.
    if (during) std::exchange(during, nullptr)();
  }
};

class EventTest : public Stage {
 protected:
  std::string Raise(const Payload& param = {}) {
    bus.DisEvent(EventName::Click, param);
    return std::exchange(listener.heard, "");
  }

  EventMgr& bus = *Hub().m_EventMgr;
  Listener listener;
  const EventCallBack a{&listener, &Listener::A}, b{&listener, &Listener::B}, c{&listener, &Listener::C},
      d{&listener, &Listener::D};
};
}  // namespace

TEST_F(EventTest, EachListenerHearsOnceInOrder) {
  // B is added three times, the last time as a newly built callback. It still counts as the same
  // one, because object and function are equal.
  for (const auto& call : {a, b, c, b, EventCallBack(&listener, &Listener::B)})
    bus.AddEvent(EventName::Click, call);
  EXPECT_EQ(Raise(5), "ABC5");
  EXPECT_EQ(Raise("5"), "ABC0") << "another kind of value reads as the default";
  bus.RemoveEvent(EventName::Click, b);
  // Removing a listener that is no longer there does nothing.
  bus.RemoveEvent(EventName::Click, b);
  EXPECT_EQ(Raise(), "AC0");
}

TEST_F(EventTest, TheListIsWalkedLive) {
  for (const auto& call : {a, b, c}) bus.AddEvent(EventName::Click, call);
  listener.during = [&] { bus.AddEvent(EventName::Click, d); };
  EXPECT_EQ(Raise(), "ABC0D Click") << "who joins meanwhile is called";
  // As A leaves, B moves up into its place, which the walk has already passed, so B misses this
  // event. The next one reaches it again.
  listener.during = [&] { bus.RemoveEvent(EventName::Click, a); };
  EXPECT_EQ(Raise(), "AC0D Click") << "who follows a listener that leaves is left out";
  EXPECT_EQ(Raise(), "BC0D Click");
}

TEST_F(EventTest, AListenerThatIsGoneOrFailsHarmsNoOther) {
  auto gone = std::make_unique<Listener>();
  bus.AddEvent(EventName::Click, {gone.get(), &Listener::A});
  bus.AddEvent(EventName::Click, a);
  bus.AddEvent(EventName::Click, {&listener, &Listener::Fail});
  bus.AddEvent(EventName::Click, b);
  // The callback stays in the list without being removed, and the bus must skip it.
  gone.reset();
  EXPECT_EQ(Raise(), "AB");
  EXPECT_EQ(LogBook::TakeErrors().size(), 1u);
}

TEST_F(EventTest, PayloadsCarryObjectsAndRecords) {
  const Ref<Node> node = Node::Create("bone", root);
  const Payload object = node;
  EXPECT_EQ(object.As<Ref<Node>>(), node);
  // Asking for another type than the stored one gives an empty value instead of an error.
  EXPECT_FALSE(object.As<Ref<Component>>());
  EXPECT_EQ(Payload(Vec3(1, 2, 3)).As<Vec3>(), Vec3(1, 2, 3));
  EXPECT_EQ(Payload("text").As<std::string>(), "text");
  EXPECT_FALSE(Payload().As<std::shared_ptr<Vec3>>());
  node->DestroyNow();
  // The payload does not keep the node alive: its reference empties with the node.
  EXPECT_FALSE(object.As<Ref<Node>>());
}

TEST_F(EventTest, NamesAndNumbersAreFixed) {
  EXPECT_EQ(static_cast<int>(EventName::AdMoiveEnd), 10048);
  EXPECT_EQ(NameOf(EventName::AdClose), "AdClose");
  EventName found{};
  EXPECT_TRUE(EnumFromName("VolumeReduce", found));
  EXPECT_EQ(found, EventName::VolumeReduce);
  // Only a whole name is found; the beginning of one is not enough.
  EXPECT_FALSE(EnumFromName("Volume", found));
}
