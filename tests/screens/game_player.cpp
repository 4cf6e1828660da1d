/*
 * Plays the game from outside: each errand finds buttons by name, waits until they can be tapped
 * and taps them, then compares the game's data with what should have come of it. The errands on
 * the main screen go through Enter, which first finds the way home, and end on the main screen
 * again. All taps on buttons meet in the last Push, and all waiting for a condition in Await,
 * which throws once patience has run out. Levels are won by following hints, with detours and
 * finds in between. After each frame the clock of the day moves on, while Sleep makes it leap.
 */
#include "tests/screens/game_player.h"

#include "engine/widgets/scroll_view.h"
#include "levelkit/people/people.h"
#include "meta/chests/box_reward_item.h"
#include "meta/hell/hell_info_view.h"
#include "meta/hell/hell_item.h"
#include "meta/hell/hell_view.h"
#include "meta/puzzles/pieces.h"
#include "meta/sign_in/sign_in_reward_item.h"
#include "meta/skins/tiles.h"
#include "screens/menus/select_action_item.h"

using namespace Running;

namespace {
using enum ViewName;

bool IsShown(ViewName screen) { return Screens().IsShown(screen); }
// Gives none for a screen that is not shown. ButtonNamed passes that on, so Offers can be asked
// about a closed screen and simply says no.
Ref<Node> On(ViewName screen) { return IsShown(screen) ? Screens().GetView(screen)->m_UI : none; }

/// The first of that name that shows.
Ref<Node> ButtonNamed(Ref<Node> under, const std::string& name) {
  if (!under) return none;
  for (const Ref<Node>& button : ButtonsBelow(*under))
    if (button->Name() == name) return button;
  return none;
}
bool Offers(ViewName screen, const std::string& button) { return bool(ButtonNamed(On(screen), button)); }

int Position() { return Owned().m_ActionLevel; }
// Reads the view that the screens hold, so the callers enter Hell first.
HellView& Tower() { return *Screens().GetView<HellView>(Hell); }
Ref<Node> FloorOf(int id) { return Tower().uiHellItemLDic.at(id)->node; }
}  // namespace

/// Writes down where adverts have been watched.
class GamePlayer::AdvertLog : public Object {
 public:
  // Writes straight into the player's own set, which therefore has to outlive the log. A site that
  // is watched twice stands there once.
  explicit AdvertLog(std::set<std::string>& sites) : sites(sites) {}
  void Listen() { Hub().m_EventMgr->AddEvent(EventName::AdMoiveEnd, {this, &AdvertLog::Write}); }

 private:
  void Write(const Payload& result) { sites.insert(FromJson<AdsitData>(result.As<std::string>())->adSite); }
  std::set<std::string>& sites;
};

GamePlayer::GamePlayer() : LevelPlayer(1 / 30.0f), advertLog(std::make_shared<AdvertLog>(advertSites)) {
  afterFrame = [] {
    // The day runs with the game in whole milliseconds: a frame of 1/30 second moves it by 33.
    Clock::Set(Clock::Now() + std::chrono::milliseconds(std::lround(Time::Delta() * 1000)));
  };
  // A fixed day makes runs independent of the real date. Sleep then brings the clock to nine in
  // the morning, local time.
  Clock::Set(Clock::Moment(std::chrono::days(20000)));
  Sleep();
}

// -- Days

void GamePlayer::Launch() {
  Note("starts the game");
  StartGame();
  // Has to follow StartGame, since the log listens to the events of the game that now runs. Each
  // launch subscribes again.
  advertLog->Listen();
  Rest(0.5f);
}

void GamePlayer::Sleep() {
  const std::tm now = Clock::Local();
  // At 21:40 this adds 24 + 9 - 21 = 12 hours less 40 minutes, which gives 9:00. It goes to the
  // next calendar day even from the small hours: from 3:00 it adds 30 hours. Seconds are kept.
  Clock::Set(Clock::Now() + std::chrono::hours(24 + 9 - now.tm_hour) - std::chrono::minutes(now.tm_min));
}

// -- The tutorial

void GamePlayer::TakeLessons() {
  Push(Guide, "Btn_NextGuide");
  // The first level is won with one hint, the second with two. The third, below, is left running
  // when the guide closes.
  for (const int hints : {1, 2}) {
    MeetTheVictims();
    for (int hint = 0; hint < hints; ++hint) FollowTheReaper();
    Wins();
    LeaveEndScreens();
  }
  MeetTheVictims();
  Push(Guide, "Finger");
  FollowTheReaper();
  Push(Guide, "Btn_NextGuide");
  Await([] { return !IsShown(Guide); }, "the lessons are over");
}

void GamePlayer::MeetTheVictims() {
  Await([] { return Offers(Guide, "btn_GotIt"); }, "the page of the targets shows");
  // Multisets ignore the order but keep the count, so two people with the same rig must also be
  // two on the page.
  std::multiset<std::string> onPage, inLevel;
  Rest(1);
  for (const Ref<Skeleton>& figure : On(Guide)->Find("levelRoot")->GetAllBelow<Skeleton>(false))
    onPage.insert(figure->RigPath());
  for (const Ref<People>& person : Level().listPeople) inLevel.insert(person->peopleSpine->RigPath());
  Expect(onPage == inLevel, "the very people of the level on the page of the targets");
  Push(Guide, "btn_GotIt");
}

/// His hints come unasked.
void GamePlayer::FollowTheReaper() {
  Await([] { return Hints().isHelping; }, "the Reaper shows what to do");
  FollowHint();
}

// -- Levels

void GamePlayer::PlayUpTo(int position) {
  // Does nothing if the position is already done. Otherwise it plays whatever the game offers
  // next, by way of the main screen if the last win did not lead into a level.
  while (!Owned().IsActionComplate(position)) {
    if (!IsShown(GamePlay)) {
      GoHome();
      Push(Main, "btn_Begin");
    }
    // Kept before the win, because WinLevel also leaves the end screens and the position may have
    // moved on by then. The check below stops a win that does not count from being played over and
    // over.
    const int played = Position();
    WinLevel();
    Expect(Owned().IsActionComplate(played), Join("position ", played, " to count as done"));
  }
}

void GamePlayer::Choose(int position) {
  if (!IsShown(SelectAction)) Enter("btn_SelectAction", SelectAction);
  const auto tiles = On(SelectAction)->GetAllBelow<SelectActionItem>();
  const auto tile = std::ranges::find(tiles, position, [](const auto& each) { return each->Position(); });
  Expect(tile != tiles.end(), Join("a tile for position ", position));
  // A tile with an advert takes two taps: one for the advert, one to start the level.
  if (const Ref<Node> advert = ButtonNamed((*tile)->node, "btn_Free")) Push(advert);
  Push((*tile)->node);
  Expect(IsShown(GamePlay) && Position() == position, Join("the tile to start position ", position));
}

void GamePlayer::SettleIn() {
  // Gives the pages before a level time to come up. Asked at once, the two conditions below could
  // miss them.
  Wait(0.6f);
  if (IsShown(GuideChallenge)) Leave(GuideChallenge, "btn_GotIt");
  if (IsShown(HelpGuide)) {
    ++howToPages;
    Leave(HelpGuide, "Button");
  }
  Await(IsFreeToPlay, "the level can be played");
  // Push looks only when other screens show than last time. Two levels in a row can show the same
  // ones, so each level gets its own look here.
  Look();
}

void GamePlayer::WinLevel() {
  Note(Join("plays position ", Position(), ", level ", Number()));
  SettleIn();
  // Looked up by the level's number, not by its position. Using find leaves the map as it is for
  // levels without a detour.
  if (const auto detour = detours.find(Number()); detour != detours.end()) detour->second();
  while (!IsOver()) {
    // Hints are followed until the level is over or, between two hints, a find comes into reach.
    // No frame passes before FindInReach is asked again, so it gives the same find. PickUp
    // remembers it, so one that stays in place does not hold up the loop.
    FollowHintsUntil([&] { return !Hints().isHelping && FindInReach(); });
    if (!IsOver()) PickUp(*FindInReach());
  }
  Wins();
  LeaveEndScreens();
}

Ref<InputItem> GamePlayer::FindInReach() const {
  if (!picksUpFinds) return none;
  for (const Ref<InputItem>& find : Finds())
    if (!std::ranges::count(tried, find) && Reach(find->node)) return find;
  return none;
}

/// A piece that costs an advert is left for the album.
void GamePlayer::PickUp(InputItem& find) {
  Note("picks up " + find.node.Name());
  // References that have become null are dropped, so the list does not grow through a long game.
  std::erase_if(tried, [](const Ref<InputItem>& each) { return !each; });
  tried.emplace_back(find);
  Press(*Reach(find.node));
  Lift();
  if (IsShown(PuzzlePart)) Leave(PuzzlePart, Offers(PuzzlePart, "btn_Get") ? "btn_Get" : "Btn_Close");
}

bool GamePlayer::BuyHint() {
  const int cost = TableMgr::Instance().HintCost();
  if (Owned().KeyNum < cost) {
    if (!watchesAdverts) return false;
    Push(GamePlay, "Btn_Notice");
    Leave(Notice, "btn_Ads");
  }
  // Read after the advert has paid, so that only the price is measured: with 7 points and a price
  // of 3, exactly 4 must be left. The taps before a hint appears must therefore cost nothing.
  const int before = Owned().KeyNum;
  for (const double end = Time::Now() + patience; !Hints().isHelping && Time::Now() < end;)
    Push(GamePlay, "Btn_Notice");  // some levels have none at first
  Expect(Hints().isHelping && Owned().KeyNum == before - cost, "a hint at its price");
  return true;
}

void GamePlayer::SkipLevel() {
  SettleIn();
  Push(GamePlay, "btn_Skip");
  const int cost = TableMgr::Instance().SkipCost();
  // Taps for points until they suffice. At a cost of 6 and 3 points a tap, somebody with 1 goes to
  // 4 and then 7. The limit of as many taps as the cost ends the loop even if no points come.
  for (int adverts = 0; adverts < cost && Owned().KeyNum < cost; ++adverts) Push(Skip, "Btn_GetNotice");
  Leave(Skip, "btn_Skip");
  LeaveEndScreens();
}

void GamePlayer::Retry() {
  Push(Failed, "btn_Retry");
  SettleIn();
}

// -- After a win

void GamePlayer::LeaveEndScreens() {
  // These two are asked about without waiting, in the order in which they cover what follows. A
  // skipped level leaves by the same way as a won one.
  if (IsShown(ActionGot)) Push(ActionGot, watchesAdverts ? "Btn_AdGet" : "Btn_LoseIt");
  if (IsShown(BoxReward)) OpenChests();
  // One of these three tells that the end screens have settled. The conditions below look only
  // once and would otherwise be asked too early.
  Await([] { return IsShown(SkinReward) || Offers(Win, "Btn_Get11") || Offers(Win, "Btn_Skip"); },
        "the win screen offers something");
  if (IsShown(SkinReward)) Push(SkinReward, watchesAdverts ? "btn_Get" : "Btn_Skip");
  if (IsShown(HellGuideUI)) {
    for (const char* button : {"btn_Hell", "btn_Unlock", "btn_Reward"}) Push(HellGuideUI, button);
    Leave(HellGuideUI);
  }
  // Without a button to skip, a card has to be turned first. The button is then awaited by Leave.
  if (!Offers(Win, "Btn_Skip")) TurnCards();
  Leave(Win, "Btn_Skip");
}

void GamePlayer::OpenChests() {
  constexpr int bonesAtOnce = 3;
  int opened = 0;
  for (const Ref<BoxRewardItem>& chest : On(BoxReward)->GetAllBelow<BoxRewardItem>()) {
    // Asks before the fourth, the seventh and so on. With 7 chests two adverts are watched, after
    // the third and the sixth; with just 3 none is needed. Without adverts the rest stay closed.
    if (opened > 0 && opened % bonesAtOnce == 0) {
      if (!watchesAdverts) return Leave(BoxReward, "btn_Thanks");
      Push(BoxReward, "btn_Ads");
    }
    Push(chest->node);
    ++opened, ++chests;
  }
  Leave(BoxReward, "btn_TapToContinue");
}

void GamePlayer::TurnCards() {
  constexpr int cards = 3;
  // Changes with the position, so that levels in a row try different cards: position 6 gives card
  // 1, 7 gives 2 and 8 gives 3. For card 2 the first button is "Btn_Get21", while the others are
  // later turned with "Btn_Get1" and "Btn_Get3".
  const int chosen = Position() % cards + 1;
  Push(Win, Join("Btn_Get", chosen, "1"));
  Push(Win, watchesAdverts ? "Btn_DoubleReward" : "Btn_RealGetReward");
  for (int card = 1; watchesAdverts && card <= cards; ++card)
    if (card != chosen) Push(Win, Join("Btn_Get", card));
}

// -- The main screen

void GamePlayer::GoHome() {
  // Peels off the screens from the top: the calendar can lie over the others and would be in the
  // way of their buttons.
  if (IsShown(SignInReward)) Leave(SignInReward, "Btn_Close");
  if (IsShown(SelectAction)) Leave(SelectAction);
  if (IsShown(GamePlay)) {
    // Pages that open at the start of a level would cover its back button, so they are read first.
    SettleIn();
    Leave(GamePlay);
  }
  if (IsShown(SignInReward)) Leave(SignInReward, "Btn_Close");  // it comes by itself once a day
  Await([] { return ShownScreens() == std::vector{Main}; }, "the main screen is alone");
}

void GamePlayer::Enter(const std::string& button, ViewName screen) {
  GoHome();
  Push(Main, button);
  Await(screen);
}

void GamePlayer::Leave(ViewName screen, const std::string& button) {
  Push(screen, button);
  // A closing screen can stay for a while. Without this wait the next step could still find it
  // open.
  Await([&] { return !IsShown(screen); }, NameOf(screen) + " has gone");
}

// -- The calendar, the tasks and the wheel

void GamePlayer::SignIn(bool takesAll) {
  Enter("Btn_SignInReward", SignInReward);
  for (const Ref<SignInRewardItem>& day : On(SignInReward)->GetAllBelow<SignInRewardItem>(false))
    if (const Ref<Button> gift = day->node.GetBelow<Button>(false)) Push(gift->node);
  if (takesAll) Push(SignInReward, "btn_Ads");
  GoHome();
}

void GamePlayer::ClaimTasks() {
  Enter("Btn_SignInReward", SignInReward);
  Push(SignInReward, "btn_TaskTab");
  for (size_t claims = 0; Offers(SignInReward, "btn_GetReward"); ++claims) {
    // Each task can pay once at most, so a reward that is still offered after as many claims as
    // there are tasks would go on for ever.
    Expect(claims < TableMgr::Instance().GetTaskList().size(), "an end of the rewards");
    Push(SignInReward, "btn_GetReward");
    Rest(1.1f);  // a row takes no second tap before
  }
  GoHome();
}

void GamePlayer::SpinWheel() {
  Enter("btn_Rotarytable", Rotarytable);
  const Ref<Button> back = ButtonNamed(On(Rotarytable), "btn_Back")->Get<Button>();
  // One free turn and two for adverts. Those that are not offered are passed over at once, so a
  // second visit on the same day does not wait in vain.
  for (const std::string button : {"btn_Free", "btn_Ads", "btn_Ads"}) {
    if (!Offers(Rotarytable, button) || (button == "btn_Ads" && !watchesAdverts)) continue;
    Push(Rotarytable, button);
    // The back button is locked while the wheel turns, which makes it the sign that the next turn
    // can begin.
    Await([&] { return back->isInteractable; }, "the wheel is at rest");
  }
  Leave(Rotarytable);
}

// -- Hell and its store

void GamePlayer::VisitHell() {
  Enter("btn_Hell", Hell);
  for (const auto& [id, floor] : Tower().hellFloorDataDic) {
    // A floor that has just been opened goes on to the next line like any other; one that stays
    // closed is passed over.
    if (!floor.IsUnlock() && !OpenFloor(id)) continue;
    if (floor.IsTimeEnd()) Push(FloorOf(id), "btn_Reward");
  }
  Leave(Hell);
}

bool GamePlayer::OpenFloor(int id) {
  // A reference, not a copy, so that the last line sees whether the taps have opened the floor.
  const HellFloorData& floor = Tower().hellFloorDataDic.at(id);
  Rest(0.1f);  // until it has noticed the floor above
  const Ref<Node> advert = ButtonNamed(FloorOf(id), "btn_Ads"),
                  coins = ButtonNamed(FloorOf(id), "btn_Unlock");
  // Either button may be missing. If neither can be used, nothing is tapped and the answer is
  // false.
  if (advert && watchesAdverts) Push(advert);
  if (coins && CanPay(floor._tdHellSort->unlockCost)) Push(coins);
  return floor.IsUnlock();
}

void GamePlayer::FurnishFloor(int id) {
  Enter("btn_Hell", Hell);
  const HellFloorData& floor = Tower().hellFloorDataDic.at(id);
  // One purchase from the money to the closed page. The page closes after each, so it is opened
  // anew for the next.
  const auto buy = [&](int price, const std::function<void()>& choose) {
    Earn(price);
    Push(FloorOf(id), "btn_Info");
    choose();
    Await([] { return !IsShown(HellInfo); }, "it is bought");
  };
  // With 1 worker of 4 this buys three times. The cost is asked for each time, as it may change
  // with the number of workers.
  for (int workers = floor.WorkerNum(); workers < floor.MostWorkers(); ++workers)
    buy(floor.WorkerCost(), [&] { Push(HellInfo, "btn_WorkerLevelUp"); });
  for (int index = 0; index < floor.DecorationCount(); ++index) {
    if (floor.DesIsUnlockWithIndex(index)) continue;
    // The same index picks the price and the row on the page, so both lists have to keep the same
    // order.
    buy(floor._tdHellSort->unLockDecIDLIstCost.at(index),
        [&] { Push(ButtonsBelow(On(HellInfo)->GetAllBelow<HellInfoItem>().at(index)->node).at(0)); });
  }
  Leave(Hell);
}

// Needs Hell to be open. It comes to an end because WatchAdvertForCoins insists on more coins
// after each advert.
void GamePlayer::Earn(int coins) {
  while (!CanPay(coins)) WatchAdvertForCoins();
}

void GamePlayer::WatchAdvertForCoins() {
  const float before = Owned().m_Coin;
  Push(Hell, "btn_GetCoin");
  Leave(HellCoin, "btn_GetCoin");
  Expect(Owned().m_Coin > before, "coins for the advert");
}

void GamePlayer::Shop() {
  Enter("btn_Hell", Hell);
  // The number of offers is known only once the store is open, so one is assumed for the first
  // round. The store closes after each offer and is opened again for the next.
  for (int offer = 0, offers = 1; offer < offers; ++offer) {
    Push(Hell, "btn_AddKey");
    Await(ViewName::Store);
    const Ref<Node> shelf = On(ViewName::Store)->Find("Grid");
    offers = shelf->ChildCount();
    Push(shelf->Child(offer), "btn_Free");
    Await([] { return !IsShown(ViewName::Store); }, "the store has closed");
  }
  WatchAdvertForCoins();
  Leave(Hell);
}

// -- What is collected

void GamePlayer::FillAlbum() {
  Enter("btn_puzzle", Puzzle);
  int index = 0;
  for (const auto& puzzle : TableMgr::Instance().GetPuzzleList()) {
    // Pages are matched to pictures by their order: the first child of the grid belongs to the
    // first picture of the sheet.
    const Ref<Node> page = On(Puzzle)->Find("Grid")->Child(index++);
    for (const Ref<Node>& button : ButtonsBelow(*page))
      if (button->Name() == "btn_Get" || (button->Name() == "btn_Ads" && watchesAdverts)) Push(button);
    // Comes after the pieces, since the last of them may have just completed the picture.
    if (IsComplete(*puzzle) && !Owned().IsPuzzleRewardGeted(puzzle->Id)) Push(page, "btn_GetReward");
  }
  Leave(Puzzle);
}

std::set<int> GamePlayer::TryOnSkins() {
  Enter("btn_Skin", SkinSelect);
  std::set<int> worn;
  for (const Ref<SkinSelectItem>& tile : On(SkinSelect)->GetAllBelow<SkinSelectItem>()) {
    Push(tile->node);
    // Reads what is worn after the tap, not what the tile stands for. A tile that changes nothing
    // adds the same skin again, which the set ignores.
    worn.insert(Owned().m_CurSkinID);
  }
  Leave(SkinSelect);
  return worn;
}

std::set<int> GamePlayer::TryOnDeathAnimations() {
  Enter("btn_Skin", SkinSelect);
  Push(SkinSelect, "ActionTab");
  std::set<int> chosen;
  for (const Ref<ActionSelectItem>& tile : On(SkinSelect)->GetAllBelow<ActionSelectItem>()) {
    // An ending that costs an advert is won first and can then be chosen like the rest.
    if (watchesAdverts && ButtonNamed(tile->node, "Btn_AdGet")) Push(tile->node, "Btn_AdGet");
    Push(tile->node, "Btn_Self");
    chosen.insert(Owned().CurActionId);
  }
  Leave(SkinSelect);
  return chosen;
}

// -- Buttons

void GamePlayer::Push(ViewName screen, const std::string& button) {
  Await(screen);
  Push(On(screen), button);
}

void GamePlayer::Push(Ref<Node> under, const std::string& button) {
  Await([&] { return bool(ButtonNamed(under, button)); }, button + " shows");
  Push(ButtonNamed(under, button));
}

void GamePlayer::Push(Ref<Node> button) {
  // Copied now, because the messages below need the name even if the button is gone by then.
  const std::string name = button->Name();
  std::optional<Vec2> before;
  const auto isReady = [&] {
    constexpr float calm = 8;  // units between two looks
    Expect(bool(button), name + " to stay");
    const Vec2 place = CentreOf(*button);
    const std::optional<Vec2> last = std::exchange(before, place);
    // Waits for a button that still slides: it must have moved by no more than 8 units since the
    // last look. The first look has nothing to compare with, so a tap needs at least two.
    if (!last || Distance(*last, place) > calm) return false;
    const Ref<Button> usual = button->Get<Button>();
    // A node without a Button of its own only has to be within reach. One that has it must also
    // accept taps.
    if (CanBeTapped(button)) return !usual || usual->isInteractable;
    // After a stroke the place has changed, so the next looks wait for calm again before the tap.
    ScrollTowards(*button);
    return false;
  };
  Await(isReady, name + " can be tapped");
  // Looks before the tap, while the button is at rest and the screens have not yet changed because
  // of it.
  if (ShownScreens() != inSight) Look();
  Note("taps " + name);
  Press(CentreOf(*button));
  Lift();
}

/// One stroke over the list that it lies in, if that does not show it.
void GamePlayer::ScrollTowards(const Node& thing) {
  const Ref<ScrollView> list = thing.GetAbove<ScrollView>();
  if (!list) return;
  const Node& view = *list->Content()->Parent();
  // Within 35 percent of the view from its middle a thing counts as shown, and a stroke covers 70
  // percent at most. In a view 1000 high, something 900 off gets a stroke of 700, and something
  // 300 off gets none.
  const Vec2 middle = CentreOf(view), off = CentreOf(thing) - middle, most = view.Size() * 0.35f;
  const Vec2 way = list->isVertical ? Vec2{0, std::clamp(off.y, -2 * most.y, 2 * most.y)}
                                    : Vec2{std::clamp(off.x, -2 * most.x, 2 * most.x), 0};
  if (std::abs(way.x) < most.x && std::abs(way.y) < most.y) return;
  // The finger starts on the side where the thing lies and moves the other way, which draws the
  // thing towards the middle.
  Press(middle + way / 2);
  Slide(middle - way / 2, 0.15f);
  Rest(0.3f);  // so that the list does not run on
  Lift();
  Rest(0.3f);
}

// -- Waiting

/// Nothing is decided on the screens, so long frames will do.
void GamePlayer::Await(const std::function<bool()>& holds, const std::string& what) {
  // Asks before the first rest, so what holds already costs no time. The condition may act as well
  // as ask: the one in Push remembers places and scrolls.
  for (const double end = Time::Now() + patience; !holds(); Rest(0.1f))
    if (Time::Now() > end) throw PlayFailure("waited in vain until " + what);
}

void GamePlayer::Await(ViewName screen) {
  Await([&] { return IsShown(screen); }, NameOf(screen) + " shows");
}

void GamePlayer::Rest(float seconds) {
  // In a running level time goes by in the level's own frames; elsewhere the longest allowed are
  // used.
  if (Game().IsGaming()) return Wait(seconds);
  // Rounds to whole frames, so less than half a frame would be none. Await rests 0.1 seconds at a
  // time and needs at least one, or its time would never run out.
  for (long frames = std::lround(seconds / Time::longestFrame); frames > 0; --frames)
    Frame(Time::longestFrame);
}

void GamePlayer::Look() {
  inSight = ShownScreens();
  seen.insert(inSight.begin(), inSight.end());
  if (onNewSight) onNewSight();
}

std::string GamePlayer::Whereabouts() const {
  std::string told = "open:" + NamesOfShownScreens() + "\n" + Situation();
  // Tells the last 25 moves: of 30 it begins with index 5, of 10 with 0. The minimum keeps the
  // unsigned subtraction from wrapping round in a short diary.
  for (size_t i = diary.size() - std::min<size_t>(diary.size(), 25); i < diary.size(); ++i)
    told += "\n" + diary[i];
  return told;
}
