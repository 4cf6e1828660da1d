/*
 * Turns names of things and hints into touches and runs the game frame by frame between them. A
 * gesture gets its screen point from Start, which waits for one that can be reached, or from Goal,
 * which takes the place as it is; Press, Slide and Lift then feed it to Pointer. Hints are
 * followed with the same three, along the strokes of the HelpItem that shows. Game time passes
 * only in Frame, where a logged error ends the play, and the gestures share the finger's place and
 * whether it is down.
 */
#include "tests/levels/level_player.h"

#include <iomanip>

#include "engine/drawing/canvas.h"
#include "engine/scene/loop.h"
#include "engine/widgets/pointer.h"
#include "levelkit/game/outlines.h"
#include "levelkit/hints/help_item.h"
#include "levelkit/people/people.h"
#include "levelkit/props/action_easer.h"
#include "levelkit/props/item.h"
#include "levelkit/props/rope.h"
#include "levelkit/touches/input_mgr.h"
#include "screens/ui_manager.h"
#include "tests/levels/running_level.h"

using namespace Running;

namespace {
constexpr float glance = 0.1f;      // between two looks at what is waited for, and between two touches
constexpr float timeToLook = 0.6f;  // at a hint
constexpr float swipeLength = 160, swipeTime = 0.1f;
constexpr float nearEnough = 12;  // canvas units

Vec2 Screen(Vec2 world) { return Canvas::WorldToScreen(world); }
// Scene places count from the middle of the screen: on one of 1000 by 2000, the point (620, 600)
// is {120, -400}.
Vec2 InScene(Vec2 screen) { return screen - Canvas::ScreenSize() / 2; }

// Each name of the path is looked for below the node found before it, and one that is missing
// makes the result null. An empty path gives the node of the level itself.
Ref<Node> Find(const std::string& path) {
  Ref<Node> found = Level().node;
  std::istringstream names(path);
  for (std::string name; found && std::getline(names, name, '/');) found = found->Find(name);
  return found;
}

// Throws on an unknown name, so that a misspelled step is not taken for one that is merely not
// done.
int StepNumber(const std::string& step) {
  if (const int* number = Level().StepNames().Value(step)) return *number;
  throw PlayFailure("the level has no step " + step);
}

/// The upright rectangle around some world points, in whole screen points: what is drawn differs in its last
/// digits with and without a window, and a play must not.
Rect Around(const std::vector<Vec2>& corners) {
  // The first corner starts both bounds, so the list must not be empty.
  Vec2 low = Screen(corners.front()), high = low;
  for (const Vec2 corner : corners) {
    const Vec2 point = Screen(corner);
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return {std::round(low.x), std::round(low.y), std::round(high.x - low.x), std::round(high.y - low.y)};
}

/// Where the pictures of a thing and its parts take touches.
std::vector<Rect> AreasOf(const Node& thing) {
  std::vector<Rect> areas;
  for (const Ref<Graphic>& graphic : thing.GetAllBelow<Graphic>(false)) {
    if (!graphic->IsRunning() || !graphic->catchesTouches) continue;
    const auto corners = TouchCorners(*graphic);
    areas.push_back(Around({corners.begin(), corners.end()}));
  }
  return areas;
}

/// Its own rectangle, or else the largest of its parts, or else its place.
Rect AreaOf(const Node& thing) {
  const auto corners = thing.Corners();
  Rect area = Around({corners.begin(), corners.end()});
  // A node without size has all its corners in one point, an area of 0, so a part with any area
  // replaces it. With no such part, the result stays a point at its place.
  if (thing.Size() != Vec2{}) return area;
  for (const Rect& part : AreasOf(thing))
    if (part.width * part.height > area.width * area.height) area = part;
  return area;
}

// For an area at (100, 200) of 40 by 80, the part {0.5, 0.85} is the point (120, 268).
Vec2 PointIn(const Rect& area, Vec2 part) {
  return Vec2{area.x, area.y} + part * Vec2{area.width, area.height};
}

bool IsPartOf(const Ref<Node>& part, const Node& whole) {
  return part && (part == &whole || part->IsBelow(whole));
}

// Tells whether a touch at this point would go to the thing. It must lie on the screen, the thing
// or a part of it must be among what lies there, and one of three takers must fit: a
// PointerHandler, a line to swipe across, or the InputItem that the level would pick.
bool Reaches(Vec2 point, const Node& thing) {
  const Vec2 screen = Canvas::ScreenSize();
  if (!Rect{0, 0, screen.x, screen.y}.Contains(point)) return false;
  const std::vector<Ref<Node>> under = Pointer::ObjectsAt(point);
  if (std::ranges::none_of(under, [&](const Ref<Node>& each) { return IsPartOf(each, thing); })) return false;
  const Ref<Node> touched = InputMgr::ObjectAt(point);
  // The list cannot be empty here, since none_of holds for an empty one and has returned already.
  if (IsPartOf(under.front(), thing) && under.front()->GetAbove<PointerHandler>()) return true;
  // A line needs no InputItem of its own, but one that takes the touch at this point goes before
  // it and is judged below.
  if (const Ref<LineSwipe> line = thing.GetBelow<LineSwipe>(false); line && !touched)
    return line->IsRunning();
  const Ref<InputItem> item = touched ? touched->Get<InputItem>() : none;
  // Either may be the outer one: the touched item can be a part of the thing, or the thing can
  // hang below the item that takes its touches.
  return item && item->touchType != TouchType::None && (IsPartOf(touched, thing) || thing.IsBelow(*touched));
}

std::string Told(const Td_Help::Param& hint) { return Join("hint ", hint.Id, " (", hint.Des, ")"); }
}  // namespace

LevelPlayer::LevelPlayer(float secondsOfFrame, bool hasMouse) : frame(secondsOfFrame), hasMouse(hasMouse) {}

// -- Time

void LevelPlayer::Frame(float seconds) {
  Loop::Frame(seconds);
  // Runs before the check for errors, so the callback also sees the frame that ends the play.
  if (afterFrame) afterFrame();
  if (!LogBook::Errors().empty()) throw PlayFailure("error: " + LogBook::Errors().front());
}

void LevelPlayer::Wait(float seconds) {
  // Rounds to whole frames: 0.1 s at 60 frames a second is 6 of them, and less than half a frame
  // is none.
  for (long frames = std::lround(seconds / frame); frames > 0; --frames) Frame(frame);
}

void LevelPlayer::WaitUntil(const std::function<bool()>& holds, const std::string& what) {
  // The condition is asked before the first frame, so what holds already costs no time.
  for (const double end = Time::Now() + patience; !holds(); Frame(frame))
    if (Time::Now() > end) throw PlayFailure("waited in vain until " + what);
}

void LevelPlayer::WaitFor(const std::string& thing) {
  WaitUntil([&] { return Find(thing) && Shows(thing); }, thing + " shows");
}

void LevelPlayer::WaitUntilAt(const std::string& who, const std::string& place) {
  // PlaceOf throws for a name that is not there, so both must exist from the start; only the
  // arrival is waited for.
  WaitUntil([&] { return Distance(PlaceOf(who), PlaceOf(place)) <= nearEnough; }, who + " is at " + place);
}

// -- Places

Node& LevelPlayer::Thing(const std::string& name) const {
  if (const Ref<Node> found = Find(name)) return *found;
  throw PlayFailure("the level has no \"" + name + "\"");
}

// Tries the wanted point first, then the middle of each picture, then a grid of 25 points that
// begins at the middle. The first that passes Reaches wins, so a half-covered thing is touched
// where it is free. Empty when the thing is hidden or no point passes.
std::optional<Vec2> LevelPlayer::Reach(Node& thing, Vec2 part) {
  if (!thing.IsShown()) return {};
  const Rect whole = AreaOf(thing);
  std::vector<Vec2> points{PointIn(whole, part)};
  for (const Rect& area : AreasOf(thing)) points.push_back(PointIn(area, {0.5f, 0.5f}));
  for (const float y : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f})
    for (const float x : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f}) points.push_back(PointIn(whole, {x, y}));
  for (const Vec2 point : points)
    if (Reaches(point, thing)) return point;
  return {};
}

Vec2 LevelPlayer::MiddleOf(Node& thing) { return PointIn(AreaOf(thing), {0.5f, 0.5f}); }

// A bare name gives the middle of what is drawn, an offset counts from the place of the thing, or
// from the middle of the scene when there is no name. With a door at {120, -400}, the offset {0,
// 80} means {120, -320}.
Vec2 LevelPlayer::Goal(const Spot& spot) const {
  if (!spot.offset) return MiddleOf(Thing(spot.name));
  return Canvas::ScreenSize() / 2 + (spot.name.empty() ? Vec2{} : PlaceOf(spot.name)) + *spot.offset;
}

Vec2 LevelPlayer::Start(const Spot& spot) {
  if (spot.offset) return Goal(spot);
  // The thing is looked up anew every 0.1 s, so it may also be built, shown or uncovered
  // meanwhile.
  for (const double end = Time::Now() + patience; Time::Now() < end; Wait(glance)) {
    const Ref<Node> thing = Find(spot.name);
    if (const std::optional<Vec2> point = thing ? Reach(*thing) : std::nullopt) return *point;
  }
  // Thing throws its own message when the name does not exist at all.
  throw PlayFailure(Join("\"", spot.name, Thing(spot.name).IsShown() ? "\" takes no touch" : "\" is hidden"));
}

// -- The finger

void LevelPlayer::Press(Vec2 point) {
  if (std::exchange(isDown, true)) throw PlayFailure("the finger is down already");
  // The assignment inside the call keeps the place for the next Slide and for Lift.
  Pointer::Feed({hasMouse ? Pointer::mouse : 1, Touch::Began, at = point});
  Frame(frame);
}

// Makes at least one move, so 0 seconds still takes a frame. Steps are measured from the starting
// point, and the last one lands exactly on the goal: 0.1 s at 60 frames a second gives 6 moves.
void LevelPlayer::Slide(Vec2 to, float seconds) {
  const Vec2 from = at;
  const float frames = std::max(1.0f, std::round(seconds / frame));
  for (float done = 1; done <= frames; ++done) {
    Pointer::Feed({hasMouse ? Pointer::mouse : 1, Touch::Moved, at = Lerp(from, to, done / frames)});
    Frame(frame);
  }
}

void LevelPlayer::Up() {
  Lift();
  ClosePopup();
}

/// That of a puzzle piece, which takes all touches while the level runs on behind it.
void LevelPlayer::ClosePopup() {
  const Ref<ViewBase> popup = Hub().m_UIMgr->GetView(ViewName::PuzzlePart);
  if (!popup) return;
  Note("closes the popup");
  Wait(timeToLook);
  // The popup may have gone, or the level ended, during the wait.
  if (!popup || IsOver()) return;
  Press(MiddleOf(*popup->m_UI->Find("Btn_Close")));
  // Up would call ClosePopup again while the popup is still closing.
  Lift();
  WaitUntil([&] { return !popup || IsOver(); }, "the popup has gone");
}

void LevelPlayer::Lift() {
  isDown = false;
  Pointer::Feed({hasMouse ? Pointer::mouse : 1, Touch::Ended, at});
  Frame(frame);
}

// Moves at 240 degrees a second: 90 degrees at 60 frames a second is 22.5, so 23 frames. Each
// point is turned from the first arm, not from the last point, so the radius does not drift. Zero
// degrees make no move.
void LevelPlayer::SlideRound(Vec2 middle, float degrees) {
  constexpr float degreesASecond = 240;
  const Vec2 arm = at - middle;
  const float frames = std::ceil(std::abs(degrees) / degreesASecond / frame);
  for (float done = 1; done <= frames; ++done)
    Slide(Matrix::Of(middle, degrees * done / frames, {1, 1}) * arm, 0);
}

// Goes to and fro in lines at most 40 apart, each beginning at the side where the last one ended.
// A height of 200 gives 5 lines, at 0.1, 0.3, 0.5, 0.7 and 0.9 of it. It ends in the middle, so
// that the release falls on the surface.
void LevelPlayer::SlideOver(Node& surface) {
  constexpr float apart = 40, unitsASecond = 1800;
  const Rect area = AreaOf(surface);
  const float lines = std::ceil(std::max(area.height / apart, 1.0f));
  float side = 0.02f;
  for (float line = 0.5f; line < lines; ++line) {
    Slide(PointIn(area, {side, line / lines}), line < 1 ? 0.2f : 0);
    side = 1 - side;
    Slide(PointIn(area, {side, line / lines}), area.width / unitsASecond);
  }
  Slide(PointIn(area, {0.5f, 0.5f}), 0.3f);
}

void LevelPlayer::CutAcross(Node& rope, float part) {
  const auto links = rope.GetAllBelow<LineSwipe>(false);
  if (links.empty()) throw PlayFailure("\"" + rope.Name() + "\" has nothing to cut");
  // Picks a link by its share of the way: with 9 links, 0.5 gives index 4, the fifth. The clamp
  // keeps any part within the list.
  Node& link = links[std::lround(std::clamp(part, 0.0f, 1.0f) * static_cast<float>(links.size() - 1))]->node;
  const Rect area = AreaOf(link);
  // A single link has no direction to measure, so the shape of its area stands in for it.
  const Vec2 along = links.size() > 1 ? MiddleOf(links.back()->node) - MiddleOf(links.front()->node)
                                      : Vec2{area.width, area.height};
  // A rope that runs mostly sideways is cut downward, any other from left to right, starting 80
  // before the link and ending 80 beyond it.
  const Vec2 across = (std::abs(along.x) > std::abs(along.y) ? Vec2{0, -1} : Vec2{1, 0}) * (swipeLength / 2);
  const Vec2 middle = MiddleOf(link);
  Press(middle - across);
  Slide(middle + across, swipeTime);
  Up();
}

void LevelPlayer::Drop() {
  if (Hub().m_InputMgr->isDraging) {
    // Rubbing one surface runs frames in which another may vanish, so each is checked again before
    // its turn.
    for (const Ref<ActionEaser>& surface : Level().node.GetAllBelow<ActionEaser>(false))
      if (surface && AreaOf(surface->node).Contains(at)) SlideOver(surface->node);
  }
  Up();
}

// -- Gestures

void LevelPlayer::Down(const Spot& spot) {
  const Vec2 point = Start(spot);
  Note(Join("touches ", spot.name, " ", Told(point)));
  Press(point);
}

void LevelPlayer::MoveTo(const Spot& spot, float seconds) {
  const Vec2 point = Goal(spot);
  Note(Join("  moves to ", spot.name, " ", Told(point)));
  Slide(point, seconds);
}

void LevelPlayer::Tap(const Spot& spot, int times) {
  for (; times > 0; --times) {
    Down(spot);
    Up();
    Wait(glance);
  }
}

void LevelPlayer::Swipe(const Spot& spot, Way way) {
  // Indexed by Way, so the order must be that of the enum; y grows upward.
  constexpr Vec2 ways[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
  Down(spot);
  // Goal adds half the screen to an unnamed spot, so the finger's screen point is turned into a
  // scene place first.
  MoveTo(InScene(at) + ways[static_cast<int>(way)] * swipeLength, swipeTime);
  Up();
}

void LevelPlayer::Hold(const Spot& spot, float seconds) {
  Down(spot);
  Wait(seconds);
  Up();
}

void LevelPlayer::Drag(const Spot& from, const Spot& to, float seconds) {
  Down(from);
  MoveTo(to, seconds);
  Up();
}

void LevelPlayer::Circle(const std::string& dial, float degrees) {
  // Waits until the dial can be touched. No frame passes between this and Reach, whose grid
  // includes the middle, so Reach has a value too.
  Start(dial);
  Note(Join("circles round ", dial, " by ", degrees));
  // Starts low on the dial, since a touch at its middle would leave no arm to turn.
  Press(*Reach(Thing(dial), {0.5f, 0.85f}));
  SlideRound(Screen(Thing(dial).Position()), degrees);
  Up();
}

void LevelPlayer::Circle(const std::string& dial, const Spot& from, const Spot& to) {
  Down(from);
  const Vec2 middle = Screen(Thing(dial).Position()), a = at - middle, b = Goal(to) - middle;
  // The cross and dot products give the signed angle between the arms, from -180 to 180, which is
  // the shorter way. From (1, 0) to (0, 1) they are 1 and 0, so 90 degrees.
  SlideRound(middle, std::atan2(a.x * b.y - a.y * b.x, a.x * b.x + a.y * b.y) / degreesToRadians);
  Up();
}

void LevelPlayer::Cut(const std::string& rope, float part) {
  WaitFor(rope);
  Note("cuts " + rope);
  CutAcross(Thing(rope), part);
}

void LevelPlayer::TakeTool(int tool) {
  WaitUntil([&] { return Has(tool); }, Join("tool ", tool, " is in the bar"));
  Note(Join("takes tool ", tool));
  Press(MiddleOf(*Level().ActionBase::GetItem(tool)));
}

void LevelPlayer::Use(int tool, const Spot& on) {
  TakeTool(tool);
  MoveTo(on, 0.4f);
  Slide(Goal(on), glance);  // it may have moved meanwhile
  Up();
}

void LevelPlayer::Rub(const std::string& surface) {
  Down(surface);
  SlideOver(Thing(surface));
  Up();
}

void LevelPlayer::Rub(int tool, const std::string& surface) {
  TakeTool(tool);
  MoveTo(surface, 0.4f);
  SlideOver(Thing(surface));
  Up();
}

// -- Hints

bool LevelPlayer::TryHint() { return Hints().isHelping || Hints().Help(); }

void LevelPlayer::AskForHint() {
  WaitUntil([&] { return TryHint(); }, "there is a hint");
}

// Draws the strokes of the hint at their own pace. The hint can vanish between two strokes, once
// the level has what it wanted, and the rest is then left out. Drop ends each stroke instead of
// Up, so that a tool held over something to rub off also rubs it.
void LevelPlayer::CopyHint() {
  const Ref<HelpItem> hint = Hints().m_HelpItem;
  if (!hint) return;
  Note("follows " + ::Told(*hint->tdHelp));
  for (const Stroke& stroke : hint->Gesture()) {
    if (!hint) return;
    Press(Screen(stroke.way.front()));
    const float frames = std::round(stroke.seconds / frame);
    for (float done = 1; done <= frames; ++done) Slide(Screen(stroke.At(done / frames)), 0);
    Drop();
    Wait(glance);
  }
}

// Copies hints until the caller has enough or the level is over. A step that is done already makes
// no gesture.
void LevelPlayer::FollowHintsUntil(const std::function<bool()>& isEnough) {
  std::set<int> seen;
  int kills = Kills();
  double lastNews = Time::Now();
  while (!IsOver() && !isEnough()) {
    const bool isHinted = TryHint();
    // Only a hint not seen before or a new death counts as news, so hints that go round in a
    // circle end in Stuck once patience runs out.
    if ((isHinted && seen.insert(Hints().tdHelp->Id).second) || std::exchange(kills, Kills()) != Kills())
      lastNews = Time::Now();
    if (Time::Now() - lastNews > patience)
      throw Stuck(isHinted ? ::Told(*Hints().tdHelp) + " leads nowhere" : "there is no further hint");
    // Held from before the wait: if it is replaced or goes meanwhile, this turns null and nothing
    // is copied.
    const Ref<HelpItem> hint = Hints().m_HelpItem;
    Wait(isHinted ? timeToLook : glance);
    if (hint && !isEnough()) CopyHint();  // one that has taken its place is looked at first
  }
}

void LevelPlayer::FollowHint() {
  AskForHint();
  const Ref<HelpItem> hint = Hints().m_HelpItem;
  // The same hint is copied again as long as it stays, so a gesture that missed gets another try.
  FollowHintsUntil([&] { return !hint; });
}

void LevelPlayer::FollowHintsThrough(const std::string& step) {
  FollowHintsUntil([&] { return IsDone(step); });
  // The loop also ends when the level is over, which is a failure if the step was not reached.
  Expect(IsDone(step), step + " before the level is over");
}

void LevelPlayer::FollowHints() {
  FollowHintsUntil([] { return false; });
}

// -- The end

void LevelPlayer::WinsByHints() {
  FollowHints();
  Wins();
}

void LevelPlayer::Wins() { Ends(true); }
void LevelPlayer::Loses() { Ends(false); }

void LevelPlayer::LosesBeyondHelp() {
  // Asks for help in each frame; a hint that is given ends the wait early and fails the check
  // below.
  WaitUntil([&] { return IsOver() || Hints().Help(); }, "it is lost");
  Expect(IsOver(), "no hint before a loss that is settled");
  Loses();
}

void LevelPlayer::Ends(bool isWon) {
  WaitUntil([&] { return IsOver(); }, isWon ? "it is won" : "it is lost");
  if (IsWon() != isWon) throw PlayFailure(isWon ? "it was lost" : "it was won");
  AwaitEndScreen();
}

void LevelPlayer::AwaitEndScreen() {
  Note(IsWon() ? "has won" : "has lost");
  const auto isOpen = [](ViewName screen) { return bool(Hub().m_UIMgr->GetView(screen)); };
  constexpr ViewName screens[] = {ViewName::Win, ViewName::ActionGot, ViewName::BoxReward, ViewName::Failed};
  // Nothing is decided any more, so long frames will do.
  for (const double end = Time::Now() + patience; std::ranges::none_of(screens, isOpen); Frame(0.05f))
    if (Time::Now() > end) throw PlayFailure("no screen follows the end");
}

// -- What is to be seen

bool LevelPlayer::Shows(const std::string& thing) const {
  const Ref<Node> found = Find(thing);
  return found && found->IsShown();
}

bool LevelPlayer::CanTouch(const std::string& thing) const { return Reach(Thing(thing)).has_value(); }

Vec2 LevelPlayer::PlaceOf(const std::string& thing) const {
  const Ref<People> person = Thing(thing).Get<People>();
  return InScene(Screen(person ? person->moveRoot->Position() : Thing(thing).Position()));
}

// A person's own skeleton goes before one found below the node; the result is empty when nothing
// plays.
std::string LevelPlayer::ClipOf(const std::string& thing) const {
  const Ref<People> person = Thing(thing).Get<People>();
  const Ref<Skeleton> skeleton = person ? person->peopleSpine : Thing(thing).GetBelow<Skeleton>();
  Expect(bool(skeleton), "a skeleton on " + thing);
  return skeleton->Current() ? skeleton->Current()->clip : "";
}

bool LevelPlayer::IsDead(const std::string& person) const {
  const Ref<People> found = Thing(person).GetBelow<People>();
  Expect(bool(found), person + " to be a person");
  return found->isDeath;
}

int LevelPlayer::Kills() const { return Level().KillNum(); }

bool LevelPlayer::Has(int tool) const {
  const Ref<Node> slot = Level().ActionBase::GetItem(tool);
  // A tool still flying to its slot does not count, so TakeTool does not reach for it too soon.
  return slot && slot->IsShown() && slot->Get<Item>()->isFlyEnd;
}

bool LevelPlayer::IsDone(const std::string& step) const { return Hints().isDoStep(StepNumber(step)); }

std::string LevelPlayer::Hinted() const {
  return Hints().isHelping ? Level().StepNames().Name(Hints().helpStep) : "";
}

// This flag is set for a loss as well: Ends waits for it in both cases and only then asks IsWon.
bool LevelPlayer::IsOver() const { return Level().isSucess; }
bool LevelPlayer::IsWon() const { return Game().GetGameState() == GameState::Win; }

void LevelPlayer::Expect(bool holds, const std::string& what) const {
  if (!holds) throw PlayFailure("expected " + what);
}

// -- Reports

void LevelPlayer::Note(const std::string& what) {
  diary.push_back(Join(std::fixed, std::setprecision(1), std::setw(5), Time::Now(), " s  ", what));
}

std::string LevelPlayer::Told(Vec2 point) const {
  return Join("[", std::lround(InScene(point).x), ", ", std::lround(InScene(point).y), "]");
}

std::string LevelPlayer::Situation() const {
  std::string alive;
  for (const Ref<People>& person : Level().listPeople)
    if (person && !person->isDeath) alive += " " + person->node.Name();
  // The last hint is told even after it has gone; before the first there is none to tell.
  return Join("last ", Hints().tdHelp ? ::Told(*Hints().tdHelp) : "hint: none", "; kills ", Kills(), " of ",
              Game().m_ActionMgr->m_TdAction->People, "; alive:", alive.empty() ? " nobody" : alive);
}
