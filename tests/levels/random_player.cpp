/*
 * Plays a level by touching things at random, mixed with hints so that it gets further.
 * PlayToTheEnd spends a random number of rounds on TouchSomething or a copied hint, then follows
 * hints to the end. TouchSomething picks a thing from Touchables that can be reached, and Touch
 * and Carry turn it into a gesture. All choices draw from one dice, so a seed repeats its play
 * only while the order of draws stays the same; one more draw changes the plays of all seeds.
 */
#include "tests/levels/random_player.h"

#include "engine/drawing/canvas.h"
#include "engine/widgets/pointer_events.h"
#include "levelkit/props/item.h"
#include "levelkit/props/rope.h"
#include "levelkit/touches/input_mgr.h"
#include "screens/ui_manager.h"
#include "tests/levels/running_level.h"

using namespace Running;

namespace {
/// All that shows and may take a touch, each once; a rope counts as one.
std::vector<Ref<Node>> Touchables() {
  std::vector<Ref<Node>> things;
  // Several handlers can sit on one node, and the lines of a rope share their whole; without this
  // check such things would be picked more often.
  const auto add = [&](const Ref<Node>& thing) {
    if (std::ranges::find(things, thing) == things.end()) things.push_back(thing);
  };
  for (const Ref<InputItem>& item : Level().node.GetAllBelow<InputItem>(false))
    if (item->IsEnabled() && item->touchType != TouchType::None) add(item->node);
  for (const Ref<LineSwipe>& line : Level().node.GetAllBelow<LineSwipe>(false))
    if (line->IsRunning()) add(line->Whole());
  for (const Ref<PointerHandler>& handler : Level().node.GetAllBelow<PointerHandler>(false))
    if (handler->IsRunning()) add(handler->node);
  for (const Ref<Item>& slot : Hub().m_UIMgr->m_Normal->GetAllBelow<Item>(false)) add(slot->node);
  return things;
}
}  // namespace

RandomPlayer::RandomPlayer(unsigned seed, float secondsOfFrame, bool hasMouse)
    : LevelPlayer(secondsOfFrame, hasMouse), dice(seed) {
  for (const auto& hint : TableMgr::Instance().GetHelpList()) {
    // The remainder lets the hints of a level's variants count for it, too.
    if (hint->ActionLevel % HelpMgr::variantsHints != Number()) continue;
    ++hintCount;
    // Repeated names are kept, so a target of two hints is twice as likely to be drawn.
    if (!hint->DragToObj.empty()) targets.push_back(hint->DragToObj);
  }
}

void RandomPlayer::PlayToTheEnd() {
  // Some plays are guided most of the way, so that the late parts of a long level are reached, too.
  const float guided = Between(0, 0.5f), longestPause = OneIn(2) ? 0.4f : 2;
  // Counts rounds, not seconds: with 8 hints between 2 and 34, and a draw of 5.4 makes 6 rounds
  // unless the level ends first.
  for (float left = Between(2, 10 + 3 * static_cast<float>(hintCount)); left > 0 && !IsOver(); --left) {
    if (Between(0, 1) < guided && TryHint()) {
      Wait(0.6f);
      if (OneIn(3)) TouchSomething();
      CopyHint();
    } else {
      TouchSomething();
    }
    Wait(Between(0, longestPause));
  }
  if (!IsOver()) Note("only follows hints from now on");
  FollowHints();
  AwaitEndScreen();
}

void RandomPlayer::TouchSomething() {
  std::vector<Ref<Node>> things = Touchables();
  std::shuffle(things.begin(), things.end(), dice);
  for (const Ref<Node>& thing : things) {
    if ((thing->Get<Rope>() || thing->Get<LineSwipe>()) && thing->GetBelow<LineSwipe>(false)) {
      Note("cuts " + thing->Name());
      return CutAcross(*thing, Between(0, 1));
    }
    // A thing without a point to reach is passed over for the next; if none has one, the round
    // touches nothing.
    if (const std::optional<Vec2> point = Reach(*thing, {Between(0.1f, 0.9f), Between(0.1f, 0.9f)}))
      return Touch(*thing, *point);
  }
}

/// Mostly as the thing wants to be touched.
void RandomPlayer::Touch(Node& thing, Vec2 point) {
  const Ref<InputItem> item = thing.Get<InputItem>();
  const Ref<Item> slot = thing.Get<Item>();
  const std::string name = (slot ? Join("tool ", slot->tdItem->itemId) : thing.Name()) + " " + Told(point);
  const Vec2 pivot = Canvas::WorldToScreen(thing.Position());
  TouchType how = slot ? TouchType::Drag : item ? item->touchType : TouchType::Click;
  // The draw can hit the usual gesture again, so a thing that wants one of these four gets another
  // in 3 of 32 touches.
  if (OneIn(8))
    how = OneOf<TouchType>({TouchType::Click, TouchType::Swipe, TouchType::LongPress, TouchType::Drag});

  if (how == TouchType::Drag) {
    Note("drags " + name);
    Press(point);
    // Carry lets go itself, so the Up at the end must not follow.
    return Carry();
  }
  if (how == TouchType::Swipe) {
    const Vec2 way = OneOf<Vec2>({{0, 150}, {0, -150}, {-150, 0}, {150, 0}});
    Note("swipes " + name + " to " + Told(point + way));
    Press(point);
    Slide(point + way, 0.1f);
    // Goes back through the start to the other side, at the same speed: 300 in 0.2 s after 150 in
    // 0.1 s.
    if (OneIn(4)) Slide(point - way, 0.2f);
  } else if (how == TouchType::LongPress) {
    const bool circles = OneIn(2);
    Note((circles ? "circles on " : "holds ") + name);
    Press(point);
    circles ? SlideRound(pivot, Between(-400, 400)) : Wait(Between(0.2f, 2.5f));
  } else {
    const bool isTwice = OneIn(4);
    Note("taps " + name + (isTwice ? " twice" : ""));
    Press(point);
    if (isTwice) Up(), Press(point);
  }
  Up();
}

/// To where a hint would take something, or onto another thing, or anywhere.
void RandomPlayer::Carry() {
  Ref<Node> target;
  // With targets, two in three go to one of them, and the rest are split between another thing and
  // anywhere. A target that is not found leaves null, which also means anywhere.
  if (!targets.empty() && !OneIn(3)) {
    target = Level().node.Find(OneOf(targets));
  } else if (const auto things = Touchables(); !things.empty() && OneIn(2)) {
    target = OneOf(things);
  }
  const Vec2 goal = target ? MiddleOf(*target) : Anywhere();
  Note(Join("  to ", target ? target->Name() : "", " ", Told(goal)));
  Slide(goal, Between(0.1f, 0.6f));
  OneIn(2) ? Drop() : Up();
}

Vec2 RandomPlayer::Anywhere() {
  // On a screen of 1080 x 1920 this gives x from 20 to 1060 and y from 300 to 1700.
  return Canvas::ScreenSize() / 2 + Vec2{Between(-520, 520), Between(-660, 740)};
}

float RandomPlayer::Between(float least, float most) {
  // The standard leaves the algorithm of the distribution open, so a seed may play differently
  // with another standard library.
  return std::uniform_real_distribution<float>(least, most)(dice);
}
