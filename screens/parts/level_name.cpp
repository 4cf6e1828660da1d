/*
 * Writes the kind of level and its number on a label.
 */
#include "screens/parts/level_name.h"

#include "core/game_language.h"
#include "core/singleton.h"
#include "levelkit/game/action_mgr.h"

void ShowLevelName(Ref<Text> label, int position) {
  constexpr int level = 10016, challenge = 10085;
  const bool isChallenge = ActionMgr::IsChallenge(position);
  const std::string kind = Hub().m_GameLanguage->GetInfo(isChallenge ? challenge : level, label);
  // Challenges count from 1 again: the position firstChallenge itself gives "1".
  label->text = Join(kind, " ", isChallenge ? position - ActionMgr::firstChallenge + 1 : position);
}
