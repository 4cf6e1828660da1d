#pragma once

#include "core/named_enum.h"
#include "engine/scene/component.h"

class ActionMgr;
class CameraControl;
class CameraShake;
class FlyEffectMgr;
class HelpMgr;
class TaskMgr;

NAMED_ENUM(GameState, Win, Faild, Begin, Ready, Wait, Gaming, Relive, Pause, Result, Guide, Skip, Tips,
           SelectLevel, GetKey)

/// The game's own loop. It holds the managers of play and the state of the game, and lets the level, its
/// hints and the touches run while, and only while, that state is Gaming.
///
/// To start a play: let ActionMgr build the level, then set the state to Ready. The next frame counts the
/// play and turns it to Gaming.
class GameMgr : public Component {
 public:
  GameState GetGameState() const { return gameState; }
  bool IsGaming() const { return gameState == GameState::Gaming; }
  /// Tells everyone by UpdateGameState, also of the same state.
  void SetGameState(GameState state);

  /// Builds the level anew and goes on playing: the same play for time and count.
  void Restart();
  /// Builds the level anew behind a menu.
  void Reset();
  /// Shows the how-to page of the level just built, the first time it is played.
  void InitHelpGuide();
  void ShowRateUs() {}

  float m_DelatTime = 0;  // seconds of this frame
  float duration = 0;     // of this play
  bool IsSeeAdInAction = false;
  bool IsHellGuideing = false;   // the guide of the Hell mode is open
  bool IsGuide = false;          // the tutorial is open
  bool IsGuideCanClick = false;  // and lets the level take steps meanwhile

  /// Shakes the picture, and lets it follow an object; made when first used.
  CameraShake& m_CameraShake();
  CameraControl& m_CameraControl();

  /// Nobody scores yet.
  void SetGameScore(int score);
  int GetGameScore() const { return gameScore; }
  /// Opens every level and every skin, for trying things out.
  void UnLockAllActionAndSkin();

  Ref<ActionMgr> m_ActionMgr;
  Ref<HelpMgr> m_HelpMgr;
  Ref<FlyEffectMgr> m_FlyEffectMgr;
  Ref<TaskMgr> m_TaskMgr;
  Ref<Node> m_GameSide;

  /// Builds what it manages, and the level of the highest position, behind the menu.
  void Init();
  void EveryFrame() override;

 private:
  void BeginPlay();
  void ReportPlay();

  GameState gameState = GameState::Begin;
  int gameScore = 0;
};
