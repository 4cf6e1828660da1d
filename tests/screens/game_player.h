#pragma once

#include <map>
#include <set>

#include "tests/levels/level_player.h"
#include "tests/screens/running_game.h"

/// Somebody who plays the whole game with a plan and a finger: wins each level by its hints, picks up what
/// lies about in it, and takes what the screens offer. Like the player of one level, it calls nothing in the
/// game but the hints, and throws PlayFailure at an error line and wherever it finds no way on.
///
/// It keeps the clock of the day, which runs with the game and leaps over the nights. It watches adverts as
/// a desktop shows them: at once.
class GamePlayer : public LevelPlayer {
 public:
  GamePlayer();

  bool watchesAdverts = false;
  bool picksUpFinds = true;
  /// By the number of a level: what is done in it before the hints are followed.
  std::map<int, std::function<void()>> detours;
  /// Runs when other screens show than at the last look, and once in every level.
  std::function<void()> onNewSight;

  // -- Days
  /// Starts the game; one that runs is killed.
  void Launch();
  /// Until nine the next morning. The game stands still meanwhile, as it does in the background.
  void Sleep();

  // -- The road
  /// From the first launch into the third level, doing what the Reaper says.
  void TakeLessons();
  /// Wins all positions up to this one, and stays where the last win leads.
  void PlayUpTo(int position);
  /// From the list: a position that is open, or a challenge that is offered.
  void Choose(int position);
  /// Reads what is shown before a level, until it can be played.
  void SettleIn();
  /// The one that runs, and on through the screens that follow it.
  void WinLevel();
  /// With the button; short of hint points, after an advert. False when that is out of the question.
  bool BuyHint();
  /// For hint points, with adverts for those that are lacking, and on through the screens that follow.
  void SkipLevel();
  /// From the screen of a lost level.
  void Retry();
  /// To the main screen: from a level, from the list, or from under the calendar.
  void GoHome();

  // -- Errands, each from anywhere and back to the main screen
  /// Takes today's gift; with `takesAll` all others, too, for an advert.
  void SignIn(bool takesAll = false);
  void ClaimTasks();
  /// As often as the day allows.
  void SpinWheel();
  /// Takes what has been brewed, and opens every floor that is on offer, as far as the coins go.
  void VisitHell();
  /// Buys all that an open floor sells, with adverts for the coins that are lacking.
  void FurnishFloor(int id);
  /// Every offer of the store once, and Hell's own.
  void Shop();
  /// Takes the pieces that wait there, and the rewards of full pictures.
  void FillAlbum();
  /// Taps every tile, and returns those that the Reaper has put on.
  std::set<int> TryOnSkins();
  std::set<int> TryOnDeathAnimations();

  // -- Buttons
  /// Waits until it shows and nothing is in the way, scrolls to it if need be, and taps it.
  void Push(ViewName screen, const std::string& button);
  /// The same, and waits until the screen has gone.
  void Leave(ViewName screen, const std::string& button = "btn_Back");

  // -- What has happened
  std::set<ViewName> seen;
  std::set<std::string> advertSites;
  int howToPages = 0, chests = 0;
  /// For a failure: the screens that show, the level, and the last moves.
  std::string Whereabouts() const;

 private:
  class AdvertLog;

  void MeetTheVictims();
  void FollowTheReaper();
  Ref<InputItem> FindInReach() const;
  void PickUp(InputItem& find);

  void LeaveEndScreens();
  void OpenChests();
  void TurnCards();

  void Enter(const std::string& button, ViewName screen);
  bool OpenFloor(int id);
  void Earn(int coins);
  void WatchAdvertForCoins();

  void Push(Ref<Node> under, const std::string& button);
  void Push(Ref<Node> button);
  void ScrollTowards(const Node& thing);
  void Await(const std::function<bool()>& holds, const std::string& what);
  void Await(ViewName screen);
  void Rest(float seconds);
  void Look();

  std::vector<ViewName> inSight;
  std::vector<Ref<InputItem>> tried;  // finds of the level that were tapped
  std::shared_ptr<AdvertLog> advertLog;
};
