#include "tests/levels/level_player.h"

#include "engine/drawing/canvas.h"
#include "engine/system/log.h"
#include "levelkit/action_mgr.h"
#include "levelkit/help_mgr.h"

namespace {
/// A hint that still shows after so many tries asks for something that cannot be done.
constexpr int mostTries = 8;
constexpr float timeToLook = 0.6f, timeToCopy = 4;

Vec2 Screen(Vec3 world) { return Canvas::WorldToScreen(world); }
}  // namespace

Vec2 LevelPlayer::PlaceOf(const std::string& name) {
  return Screen(Hub().m_GameMgr->m_ActionMgr->m_Action->Find(name)->Position());
}

std::string LevelPlayer::Win(float seconds) {
  HelpMgr& hints = *game.m_HelpMgr;
  const double end = Time::Now() + seconds;
  int tries = 0;
  while (!IsOver() && Time::Now() < end && LogBook::Errors().empty()) {
    if (!hints.isHelping) {
      hints.Help();
      tries = 0;
    }
    Wait(timeToLook);
    if (!hints.m_HelpItem || IsOver()) continue;
    if (++tries > mostTries) return Join("hint ", hints.tdHelp->Id, " cannot be done: ", hints.tdHelp->Des);
    Follow(*hints.m_HelpItem);
  }
  if (!LogBook::Errors().empty()) return "an error line came";
  if (game.GetGameState() == GameState::Win) return "";
  return IsOver() ? "it was lost" : Join("it was neither won nor lost after ", seconds, " seconds");
}

void LevelPlayer::Wait(float seconds) {
  for (float waited = 0; waited < seconds && !IsOver(); waited += frame) Loop::Frame(frame);
}

void LevelPlayer::Follow(const HelpItem& hint) {
  constexpr float drag = 0.5f, swipe = 0.1f;
  switch (static_cast<HelpType>(hint.tdHelp->Type)) {
    case HelpType::Click:
      return finger.Tap(Screen(hint.node.Position()));
    case HelpType::Drag:
      return finger.Drag(Screen(hint.dragBeginpos), Screen(hint.dragEndPos), drag);
    case HelpType::SwipeUp:
    case HelpType::SwipeDown:
    case HelpType::SwipeLeft:
    case HelpType::SwipeRight:
      return finger.Drag(Screen(hint.dragBeginpos), Screen(hint.dragEndPos), swipe);
    default:
      return Copy(hint);
  }
}

/// Presses where the shown finger presses, and goes where it goes.
void LevelPlayer::Copy(const HelpItem& hint) {
  const Ref<Node> shown = hint.node.Find("Press")->Find("finger");
  bool isDown = false;
  for (float copied = 0; copied < timeToCopy && shown; copied += frame) {
    const Vec2 at = Screen(shown->Position());
    if (!shown->Find("ring")->IsActive()) {
      if (std::exchange(isDown, false)) finger.Up();
      Loop::Frame(frame);
    } else if (std::exchange(isDown, true)) {
      finger.MoveTo(at);
    } else {
      finger.Down(at);
    }
  }
  if (isDown) finger.Up();
}
