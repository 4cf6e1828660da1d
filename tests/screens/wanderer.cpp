/*
 * Plays the running game by chance and reports the first thing that goes wrong. Play repeats one
 * cycle: make a move, answer the adverts asked for, then look for a fault. Moves go through the
 * finger or straight to the level, and each is noted, so that a report can end with the latest
 * ones. All chance comes from the wanderer's own dice, and game time adds up over launches in
 * playedBefore.
 */
#include "tests/screens/wanderer.h"

#include "levelkit/hints/help_item.h"
#include "tests/screens/running_game.h"

using namespace Running;

namespace {
/// Who has not come to a level that can be played in so many moves will never get there.
constexpr int patience = 600;
}  // namespace

// -- A day of play

std::string Wanderer::Play(float minutes) {
  Launch();
  std::string fault;
  // Time alone does not end the run: with 2 minutes asked for and lost at 7 after 120 seconds, it
  // goes on until a level is free to play, which sets lost to 0, or until lost passes patience.
  for (int lost = 0; fault.empty() && (lost > 0 || playedBefore + Time::Now() < minutes * 60);) {
    // The game may be left on any screen, but that is no way out of a dead end.
    if (lost < patience / 10 && Chance(0.004f)) ComeBackLater();
    Move();
    if (phone) AnswerAdverts();
    lost = IsFreeToPlay() ? 0 : lost + 1;
    fault = lost > patience ? "there is no way on" : Fault();
  }
  if (fault.empty()) return "";
  fault += "\nopen:" + NamesOfShownScreens();
  // The smaller of the two sizes is subtracted, as an unsigned index would wrap round with fewer
  // than 25 moves.
  for (size_t i = moves.size() - std::min<size_t>(moves.size(), 25); i < moves.size(); ++i)
    fault += "\n" + moves[i];
  return fault;
}

std::string Wanderer::Fault() {
  using enum ViewName;
  const std::vector<ViewName> shown = ShownScreens();
  // Seen() is fed only here, so a screen that comes and goes within one move is not counted.
  seen.insert(shown.begin(), shown.end());
  if (!LogBook::Errors().empty()) return "an error line came";
  if (shown.empty()) return "no screen shows";
  GameDataMgr& player = Owned();
  if (!player.SkinIsUnlocked(player.m_CurSkinID) || !player.CheckActionGot(player.CurActionId))
    return "the Reaper has put on what the player does not own";
  if (player.KeyNum < 0 || player.m_Coin < 0 || player.m_SkeletonNum < 0) return "the player is in debt";
  constexpr ViewName stations[] = {Main, GamePlay, Win, Failed, ActionGot, BoxReward};
  if (std::ranges::count_if(stations, [](ViewName each) { return Screens().IsShown(each); }) > 1)
    return "the game is in two places at once";
  if (Screens().IsShown(Guide) && !Screens().IsShown(GamePlay)) return "the tutorial has outlived its level";
  return "";
}

void Wanderer::Launch() {
  // Must come before StartGame, which resets the loop, or the time of the launch now ending would
  // be lost from the total.
  playedBefore += Time::Now();
  StartGame();
}

/// With other things in the pockets, so that both paying and being short are tried.
void Wanderer::ComeBackLater() {
  Note("comes back later");
  Bridge::Deliver();  // or what the phone has just said would reach the next launch
  GameDataMgr& player = Owned();
  player.m_Coin += std::floor(Between(0, 3000));
  // Keys are replaced by 0 to 9, while coins and bones are only added to. The clock moves on by up
  // to 40 hours, so a return may fall on the same day or a later one.
  player.KeyNum = static_cast<int>(Between(0, 10));
  player.m_SkeletonNum += static_cast<int>(Between(0, 4));
  Clock::Set(Clock::Now() + std::chrono::minutes(static_cast<int>(Between(1, 40 * 60))));
  Launch();
}

// -- Moves

void Wanderer::Move() {
  if (Game().IsGaming() && Game().m_HelpMgr->isHelping && Chance(0.5f)) return FollowHint();
  if (IsFreeToPlay() && Chance(0.2f) && TapFind()) return;
  if (IsFreeToPlay() && Chance(0.3f)) return MoveInLevel();
  const float kind = Between(0, 1);
  // Of these moves 25% are double taps on a button, 53% single ones, 12% taps anywhere and 10%
  // drags.
  if (kind < 0.78f) {
    TapButton(kind < 0.25f);
  } else if (kind < 0.9f) {
    Tap({"nothing", Anywhere()});
  } else {
    Note("drags");
    const Vec2 from = Anywhere(), to = Anywhere();
    finger.Drag(from, to, Between(0.1f, 0.5f));
  }
  // A level ends when it will, also under a dialog.
  if (Game().IsGaming() && !Game().IsGuide && Chance(0.02f)) MoveInLevel();
  if (Chance(0.7f)) Wait(Chance(0.85f) ? Between(0, 0.6f) : Between(0.6f, 3));
}

void Wanderer::MoveInLevel() {
  ActionBase& level = *Game().m_ActionMgr->m_ActionBase;
  const float kind = Between(0, 1);
  if (kind < 0.15f) return ComeBackLater();
  Note(kind < 0.4f ? "loses" : "wins");
  kind < 0.4f ? level.Failed() : level.Sucess();
}

void Wanderer::TapButton(bool twice) {
  const std::optional<Target> button = FindButton();
  if (!button) return Wait(0.2f);
  ++tries[button->name];
  Tap(*button);
  if (!twice) return;
  Wait(Between(0, 0.3f));
  Tap({"the same place", button->at});
}

std::optional<Wanderer::Target> Wanderer::FindButton() {
  std::multimap<float, std::pair<Ref<Node>, std::string>> byTurn;
  for (const ViewName screen : ShownScreens()) {
    for (const Ref<Node>& button : ButtonsBelow(*Screens().GetView(screen)->m_UI)) {
      const std::string name = NameOf(screen) + "/" + button->Name();
      // The lowest turn goes first. A new button draws 0.05 to 1, one tried 9 times 0.5 to 10, so
      // new ones mostly win but old ones still get a turn. Buttons of the same name on one screen
      // share their count.
      byTurn.insert({static_cast<float>(tries[name] + 1) * Between(0.05f, 1), {button, name}});
    }
  }
  // Goes on to the next in turn when a button is covered or outside the window; with none left,
  // TapButton just waits.
  for (const auto& [turn, found] : byTurn)
    if (CanBeTapped(found.first)) return Target{found.second, CentreOf(*found.first)};
  return {};
}

bool Wanderer::TapFind() {
  const std::vector<Ref<InputItem>> finds = Finds();
  if (finds.empty()) return false;
  const Node& find = finds[dice() % finds.size()]->node;
  Tap({find.Name(), CentreOf(find)});
  return true;
}

void Wanderer::FollowHint() {
  Note("follows the hint");
  Wait(0.6f);
  const Ref<HelpItem> hint = Game().m_HelpMgr->m_HelpItem;
  for (const Stroke& stroke : hint ? hint->Gesture() : std::vector<Stroke>()) {
    finger.Down(Canvas::WorldToScreen(stroke.At(0)));
    // Rounded up, so that a stroke of 0.32 seconds gets 7 moves, and the last one, at 7 / 7,
    // reaches its very end.
    const int frames = static_cast<int>(std::ceil(stroke.seconds / frame));
    for (int i = 1; i <= frames; ++i)
      finger.MoveTo(Canvas::WorldToScreen(stroke.At(static_cast<float>(i) / frames)));
    finger.Up();
    Wait(0.1f);
  }
}

void Wanderer::AnswerAdverts() {
  constexpr std::string_view request = "displayAd(";
  for (const std::string& call : phone->Calls()) {
    if (!call.starts_with(request)) continue;
    // Cuts out what stands between the brackets: "displayAd(7)" gives {"adSite":7}.
    const std::string result =
        Join("{\"adSite\":", call.substr(request.size(), call.size() - request.size() - 1), "}");
    const bool isWatched = Chance(0.8f), closesFirst = Chance(0.3f);
    Note(Join(isWatched ? "watches " : "breaks off ", result));
    // The closing is sent exactly once, before or after the completion, since the game must cope
    // with both orders. An advert broken off sends nothing else.
    if (closesFirst) Bridge::Send("GSdk", "onAdClosed", result);
    if (isWatched) Bridge::Send("GSdk", "onAdPlayCompleted", result);
    if (!closesFirst) Bridge::Send("GSdk", "onAdClosed", result);
  }
}

void Wanderer::Tap(const Target& target) {
  Note(Join("taps ", target.name, " at ", std::lround(target.at.x), ", ", std::lround(target.at.y)));
  finger.Tap(target.at);
}

// A rest shorter than one frame is dropped, so Wait(0.03) runs no frame at all. The calendar clock
// still moves on by a whole second at each call.
void Wanderer::Wait(float seconds) {
  for (; seconds >= frame; seconds -= Time::Delta()) Loop::Frame(std::min(seconds, Time::longestFrame));
  Clock::Set(Clock::Now() + std::chrono::seconds(1));
}

void Wanderer::Note(const std::string& move) {
  moves.push_back(Join(playedBefore + Time::Now(), " s: ", move));
  Log(moves.back());
}

// -- Chance

float Wanderer::Between(float least, float most) { return std::uniform_real_distribution(least, most)(dice); }

Vec2 Wanderer::Anywhere() { return {Between(0, Canvas::ScreenSize().x), Between(0, Canvas::ScreenSize().y)}; }
