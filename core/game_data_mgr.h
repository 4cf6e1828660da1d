#pragma once

#include "core/event_mgr.h"
#include "core/stored.h"
#include "core/time_util.h"
#include "engine/scene/object.h"

/// What a stored value does on each store to raise an event.
struct Raises {
  EventName event;
  void operator()(double, double) const { Raise(event); }
};

/// What the player has and has done, all of it stored the moment it changes. Coins, bones and skins feed the
/// task counters, and screens hear of changes through the bus.
class GameDataMgr : public Object {
 public:
  // -- What the player has
  Stored<float> m_Coin{"Coin", 0, [this](float before, float now) { OnCoin(before, now); }};
  /// Hint points.
  Stored<int> KeyNum{"KeyNum", &KeysAtStart, [this](int, int) { TellUnlessFlying(EventName::UpdateKey); }};
  /// Bones.
  Stored<int> m_SkeletonNum{"skeletonNum", 0, &OnSkeleton};
  /// The next store of coins or hint points raises no event, since flying icons have told of it already.
  bool m_IsKeyFly = false;

  // -- Where the player is
  Stored<int> m_ActionLevel{"ActionLevel", 1};  // the selected position; set both together
  Stored<int> m_CurActionLevel{"curActionLevel", 1, Raises{EventName::UpdateLevel}};
  Stored<int> m_FailedTimes{"FailedTimes", 0};
  Stored<int> m_GameTimes{"GameTimes", 0};
  void SetActionSucess(int position) { won.Set(position); }
  bool isActionSucess(int position) const { return won[position]; }
  void SetActionBounsComplate(int position) { bonusDone.Set(position); }
  bool IsActionBounsComplate(int position) const { return bonusDone[position]; }
  bool IsActionComplate(int position) const { return completed[position]; }
  void SetActionComplate(int position) { completed.Set(position); }
  /// The position that was won or skipped for the first time, until its free card is taken; 0 for none. A
  /// start leads back to it, so that nobody loses what it brings by closing the game.
  Stored<int> openEnd{"OpenEnd", 0};
  /// The selected position is won or skipped.
  void BeginEnd();

  // -- Switches
  Stored<bool, Reading::Fresh> m_MusicOpen{"Music", true, Raises{EventName::MusicUpdate}};
  /// Switches the music, too.
  Stored<bool, Reading::Fresh> m_SoundOpen{"Sound", true, [this](bool, bool isOn) { OnSound(isOn); }};
  Stored<bool, Reading::Fresh> m_Vibration{"MobelShake", true};
  Stored<bool, Reading::Fresh> m_IsGdpr{"IsGdpr", false};

  // -- Skins and death animations
  Stored<int, Reading::Fresh> m_CurSkinID{"CurSkinID", 1, Raises{EventName::UpdateDeathIcon}};
  Stored<float, Reading::Fresh> m_SkinProgress{"skinProgress", 0};
  void UnlockSkin(int id);
  bool SkinIsUnlocked(int id) const;
  /// The number of the next skin offer, up to the last one.
  int NextSkinOffer() const;
  /// The same, and it counts as made.
  int GetSkinCount() { return skinOffers = NextSkinOffer(); }
  int SkinMaxPage() const { return 3; }

  Stored<int, Reading::Fresh> CurActionId{"DeathAction_CurActionID", 1};
  bool CheckActionUnlock(int id);
  void SetActionUnlock(int id) { actionUnlocked.Set(id); }
  bool CheckActionGot(int id);
  void SetActionGot(int id);
  /// Pages of four.
  int ActionMaxPage() const;

  // -- Hell, the spin wheel, puzzles
  bool HellFloorIsUnlocked(int id) const;
  Stored<int> HellRewardTimes{"HellRewardTimes", 0};
  Stored<int, Reading::Fresh> m_RotarytableTimes{"rotarytableTimes", 0};
  void GetPuzzlePart(int id) { pieceOwned.Set(id); }
  bool isPuzzlePartGet(int id) const { return pieceOwned[id]; }
  void FindedPuzzlePart(int id) { pieceFound.Set(id); }
  bool IsFindedPuzzlePart(int id) const { return pieceFound[id]; }
  void GetPuzzleReward(int id) { puzzleRewarded.Set(id); }
  bool IsPuzzleRewardGeted(int id) const { return puzzleRewarded[id]; }

  // -- The sign-in calendar. Its first day is the trigger day.
  void SetTriggerDay() const;
  TimeUtil::DateTime GetTriggerDay() const;
  /// The day of the calendar, 1 on the trigger day. A trigger day that lies ahead came from a clock that has
  /// since been set right, and becomes today.
  int SignInDay() const;
  bool CheckDaySigned(int day) const { return daySigned[day]; }
  void SetDaySigned(int day);
  int GetSignInLoginCount() const { return loginCount; }
  void SetSignInLoginCount(int count) { loginCount = count; }
  /// The sign-in screen has never been open.
  bool SignInFirstPop() const { return isFirstPop; }
  void SetSignInFirstPop() { isFirstPop = false; }
  /// Whether the main screen should open the calendar by itself: once on each of the days 2 to 7.
  bool TodayNoPopSignIn();
  struct SignInBtn {
    bool hide, showRed;
  };
  SignInBtn HandleSignInBtn() const;

  // -- Nobody asks for these yet
  Stored<int> m_HeartNUm{"HeartNum", 0};
  Stored<int> m_HighScore{"HighScore", 0};
  Stored<float> m_HighDistance{"HighDistance", 0};
  Stored<int> m_LoginDays{"loginDays", 0};
  Stored<int, Reading::Fresh> m_RotarytableAdTimes{"rotarytableAdTimes", 0};
  void SetLogin();
  bool IsLogin() const;
  bool IsShowOffline();
  void SetOffLineCoin();
  bool m_IsGetOffLineReward = false;

 private:
  static int KeysAtStart();
  static void OnSkeleton(int before, int now);
  void OnCoin(float before, float now);
  void OnSound(bool isOn);
  void SetOffLineTime();
  void TellUnlessFlying(EventName event);

  StoredFlags won{"ActionSucess"}, bonusDone{"ActionBounsComplated"}, completed{"ActionComplate"};
  StoredFlags skinUnlocked{"SkinUnlocked"}, actionUnlocked{"DeathAction_Unlock_"},
      actionGot{"DeathAction_Got_"};
  StoredFlags floorUnlocked{"Hell", "_Unlock"};
  StoredFlags pieceOwned{"PuzzlePart"}, pieceFound{"PuzzlePartFind"}, puzzleRewarded{"PuzzleReward"};
  StoredFlags daySigned{"SignInReward_"}, dayPopped{"SignInPopDay_"};
  Stored<int, Reading::Fresh> loginCount{"SignInRewardLoginCount", 0};
  Stored<bool, Reading::Fresh> isFirstPop{"SignInFirstPop", true};
  Stored<int, Reading::Fresh> skinOffers{"getSkinCount", 0};
};
