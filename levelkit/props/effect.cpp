/*
 * Builds a template inside a holder under the level's action and destroys that holder when the
 * effect's time is over; an effect that is merely switched on hides itself.
 */
#include "levelkit/props/effect.h"

#include "core/music_mgr.h"
#include "core/singleton.h"
#include "levelkit/game/action_mgr.h"
#include "levelkit/game/game_mgr.h"

COMPONENT(Effect, "effect", "sound");

void PlaySound(const std::string& name) { Hub().m_MusicMgr->PlayerSound(name, 1); }

Ref<Node> Effect::Show(std::string_view path, Ref<Node> where, float scale) {
  return Show(path, where->Position(), scale);
}

Ref<Node> Effect::Show(std::string_view path, Vec3 where, float scale) {
  const Ref<Node> place = Node::Create("Effect", Hub().m_GameMgr->m_ActionMgr->m_Action);
  place->SetPosition(where);
  place->SetScale(scale);
  const Ref<Effect> effect = Build(path, place)->Get<Effect>();
  if (effect && effect->seconds > 0) place->Destroy(effect->seconds);
  return place;
}

void Effect::Enabled() {
  if (!sound.empty()) PlaySound(sound);
  // Disabled cancels this call, so an effect that is hidden early and shown again gets its full
  // time.
  if (seconds > 0) After(seconds, &Effect::Hide);
}
