/*
 * Checks which events a finger's path turns into. Play feeds a path point by point through
 * Pointer, one frame each, and then lifts the finger. InputMgr turns the touches into events, and
 * the Ear, which listens to all those in touchEvents, writes down their names. Heard joins the
 * names into one line and empties the list, so each trace starts afresh and can be compared with
 * its expected text.
 */
#include "core/singleton.h"
#include "engine/drawing/canvas.h"
#include "engine/widgets/pointer.h"
#include "levelkit/touches/input_mgr.h"
#include "tests/stage.h"

namespace {
/// Writes down what it hears.
class Ear : public Component {
 public:
  // Drag, Press and EffectMove may come in frame after frame. Dropping direct repeats keeps the
  // expected text independent of how many frames a path takes.
  void Hear(EventName event, const Payload&) {
    const std::string& name = NameOf(event);
    if (heard.empty() || heard.back() != name) heard.push_back(name);
  }
  std::vector<std::string> heard;  // a row of equal events counts as one
};

constexpr EventName touchEvents[] = {EventName::Up,         EventName::Down,     EventName::Left,
                                     EventName::Right,      EventName::Click,    EventName::Drag,
                                     EventName::DragBegin,  EventName::DragEnd,  EventName::pressBegin,
                                     EventName::Press,      EventName::PressEnd, EventName::EffectBegin,
                                     EventName::EffectMove, EventName::EffectEnd};

/// A finger, frame by frame, from where it goes down; it is lifted at the last place.
struct Trace {
  const char* what;
  const char* touched;  // the key that makes the thing under the finger touchable, or empty
  std::vector<Vec2> way;
  std::string events;
};

class TouchTest : public Stage {
 protected:
  // All the things lie on top of each other at the same place. Only the plain picture starts
  // active, and a trace switches on the one it needs.
  void SetUp() override {
    Give("Thing", R"({"canvas": {}, "children": [
        {"name": "", "size": 400, "picture": {}},
        {"name": "click", "size": 400, "picture": {}, "click": 1, "active": false},
        {"name": "drag", "size": 400, "picture": {}, "drag": 1, "active": false},
        {"name": "press", "size": 400, "picture": {}, "press": 1, "active": false},
        {"name": "swipe", "size": 400, "picture": {}, "swipe": 1, "active": false}]})");
    scene = Build("Thing", root);
    ear = Node::Create("ear", root)->Add<Ear>();
    for (const EventName event : touchEvents)
      Singleton::Instance().m_EventMgr->AddEvent(event, {ear.Get(), &Ear::Hear});
  }

  // The order matters: touches are fed first, the frame takes them in, and only then is the input
  // manager updated, by hand.
  void Frame(std::vector<Touch> touches) {
    for (const Touch& touch : touches) Pointer::Feed(touch);
    Loop::Frame(0.02f);
    Singleton::Instance().m_InputMgr->onUpdate();
  }
  // The path must hold at least one point, because the finger is lifted at its last. A point equal
  // to the one before is sent as Stationary, others as Moved.
  void Play(const std::vector<Vec2>& way, int64_t finger = 1) {
    for (size_t i = 0; i < way.size(); ++i) {
      const bool isStill = i > 0 && way[i] == way[i - 1];
      Frame({{finger, i == 0 ? Touch::Began : isStill ? Touch::Stationary : Touch::Moved, middle + way[i]}});
    }
    Frame({{finger, Touch::Ended, middle + way.back()}});
  }
  std::string Heard() {
    std::string all;
    for (const std::string& each : std::exchange(ear->heard, {})) all += (all.empty() ? "" : " ") + each;
    return all;
  }

  const Vec2 middle = Canvas::ScreenSize() / 2;
  Ref<Node> scene;
  Ref<Ear> ear;
};
}  // namespace

TEST_F(TouchTest, WhatAFingerMeans) {
  // 30 frames of 0.02 s make 0.6 s.
  const std::vector<Vec2> longStill(30, Vec2{});
  std::vector<Vec2> slow{{}};
  // One pixel a frame adds up to 15, less than the 20 that a tap may slip. What rules out the
  // click on the plain picture is that the finger moves and takes its time about it.
  for (float x = 1; x <= 15; ++x) slow.push_back({x, 0});
  // The pairs mark the limits: a slip of 20 still clicks and 21 does not, 10 is no swipe and 11
  // is. On a tie between the axes the vertical one wins. The plain picture allows one swipe a
  // touch, while a "swipe" thing reports each change of direction: in the zigzag two frames go
  // down and two go right, yet Down and Right appear once each.
  const Trace traces[] = {
      {"a tap", "", {{}}, "Click EffectEnd"},
      {"a tap that slips by 20",
       "",
       {{}, {0, 5}, {0, 10}, {0, 20}},
       "Up EffectBegin EffectMove Click EffectEnd"},
      {"one that slips by 21", "", {{}, {0, 21}}, "Up EffectBegin EffectMove EffectEnd"},
      {"a finger held still is a tap", "click", longStill, "Click EffectEnd"},
      {"a slow one is none", "", slow, "Right EffectEnd"},
      {"but for what needs a tap", "click", slow, "Click EffectEnd"},
      {"and so is a pull at it", "click", {{}, {0, -90}}, "Down EffectBegin EffectMove Click EffectEnd"},
      {"10 are no swipe", "", {{}, {10, 0}}, "Click EffectEnd"},
      {"11 are", "", {{}, {-11, 0}}, "Left Click EffectEnd"},
      {"a diagonal is up", "", {{}, {40, 40}}, "Up EffectBegin EffectMove EffectEnd"},
      {"or down", "", {{}, {40, -40}}, "Down EffectBegin EffectMove EffectEnd"},
      {"one swipe a touch", "", {{}, {0, 90}, {0, 0}, {90, 0}}, "Up EffectBegin EffectMove EffectEnd"},
      {"zigzag",
       "swipe",
       {{}, {0, 90}, {0, 45}, {}, {90, 0}, {180, 0}},
       "Up EffectBegin EffectMove Down EffectMove Right EffectMove EffectEnd"},
      {"a drag leaves no trail", "drag", {{}, {0, 40}, {0, 80}}, "Up DragBegin Drag DragEnd EffectEnd"},
      {"a press", "press", {{}, {}, {}}, "pressBegin Press Click PressEnd EffectEnd"},
  };
  for (const Trace& trace : traces) {
    // The thing is shown for its own trace only. Left active, it would take the touches of the
    // traces that follow.
    if (*trace.touched) scene->Find(trace.touched)->SetActive(true);
    Play(trace.way);
    EXPECT_EQ(Heard(), trace.events) << trace.what;
    if (*trace.touched) scene->Find(trace.touched)->SetActive(false);
  }
  // Played with the mouse's own finger number, to show that holding still for 0.6 s counts as a
  // click there as well.
  Play(longStill, Pointer::mouse);
  EXPECT_EQ(Heard(), "Click EffectEnd") << "the mouse is no quicker than a finger";
}
