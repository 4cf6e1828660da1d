/*
 * Builds particle effects from templates, places them and sees to their end. The public methods
 * get a node from Make, or from the pool or Build in ShowEffectOut, set its place and colour, and
 * time its end by the longest particle life that Lifetime finds. Most nodes are then destroyed;
 * the pooled kind is hidden by Catch, which puts it into m_ListEffectCatch for a later
 * ShowEffectOut to take.
 */
#include "core/effect_mgr.h"

#include "core/game_data_mgr.h"
#include "core/singleton.h"
#include "core/time_util.h"
#include "engine/animation/clip_player.h"
#include "engine/drawing/particles.h"
#include "engine/system/sound.h"

namespace {
/// A new effect at a local place, none when there is no such template.
Ref<Node> Make(const std::string& effectName, const Ref<Node>& parent, Vec3 at, bool isLoop) {
  const Ref<Node> effect = Build(effectName, parent);
  if (!effect) return none;
  effect->SetLocalPosition(at);
  // Looping is only switched on here: a template that loops by itself still does so when isLoop is
  // false.
  if (isLoop)
    for (const auto& particles : effect->GetAllBelow<Particles>()) particles->isLooped = true;
  return effect;
}

/// The longest time that any of its particles shows.
float Lifetime(const Node& effect) {
  // Stays 0 for an effect without particles; lives of up to 0.5 and 1.2 give 1.2.
  float longest = 0;
  for (const auto& particles : effect.GetAllBelow<Particles>())
    longest = std::max(longest, particles->life.most);
  return longest;
}

void Play(Node& effect) {
  effect.SetActive(true);
  for (const auto& particles : effect.GetAllBelow<Particles>()) particles->Play();
}

void SilenceIfOff(const Node& effect) {
  const Ref<Sound> sound = effect.Get<Sound>();
  if (sound && !Hub().m_GameDataMgr->m_SoundOpen) sound->SetVolume(0);
}
}  // namespace

EffectMgr& EffectMgr::Instance() {
  static EffectMgr effects;
  return effects;
}

Ref<Node> EffectMgr::ShowEffect(const std::string& effectName, Ref<Node> parent, Vec3 offset, bool isLoop) {
  const Ref<Node> effect = Make(effectName, parent->Parent(), parent->LocalPosition() + offset, isLoop);
  if (!effect) return none;
  // The node outlasts its particles by 2, so a life of 1.2 gives 3.2; ShowEffectChangeColor and
  // ShowEffectLocal add nothing.
  if (!isLoop) effect->Destroy(Lifetime(*effect) + 2);
  Play(*effect);
  return effect;
}

Ref<Node> EffectMgr::ShowEffectChangeColor(const std::string& effectName, Ref<Node> parent, Vec3 offset,
                                           Color color, bool isLoop) {
  const Ref<Node> effect = Make(effectName, parent->Parent(), parent->LocalPosition() + offset, isLoop);
  if (!effect) return none;
  if (!isLoop) effect->Destroy(Lifetime(*effect));
  // The colour is set before Play starts the particles.
  ChangeEffectColor(color, effect);
  Play(*effect);
  return effect;
}

Ref<Node> EffectMgr::ShowEffectLocal(const std::string& effectName, Ref<Node> parent, Vec3 offset,
                                     bool isLoop) {
  const Ref<Node> effect = Make(effectName, parent, offset, isLoop);
  if (!effect) return none;
  if (!isLoop) effect->Destroy(Lifetime(*effect));
  SilenceIfOff(*effect);
  effect->SetActive(true);
  return effect;
}

void EffectMgr::ShowEffectAtPos(const std::string& effectName, Ref<Node> parent, Vec3 pos, bool isLoop) {
  const Ref<Node> effect = Make(effectName, parent, {}, isLoop);
  if (!effect) return;
  // Make can only place locally, so the world position replaces its zero offset afterwards.
  effect->SetPosition(pos);
  effect->Destroy(Lifetime(*effect));
  SilenceIfOff(*effect);
}

void EffectMgr::ShowEffectAtPos(const std::string& effectName, Ref<Node> parent, Vec3 pos, float& time,
                                bool isLoop) {
  // Cleared first, so that the caller reads 0 when there is no such template.
  time = 0;
  const Ref<Node> effect = Make(effectName, parent, pos, isLoop);
  if (!effect) return;
  // The caller gets the bare particle life, though the node stays 2 longer.
  time = Lifetime(*effect);
  effect->Destroy(time + 2);
  SilenceIfOff(*effect);
}

Ref<Node> EffectMgr::ShowEffectOut(const std::string& effectName, Ref<Node> parent, Vec3 offset, Color color,
                                   bool isLoop) {
  const bool isPooled = effectName == "EnemyHitEffect";
  std::erase(m_ListEffectCatch, nullptr);  // gone with what they were placed on
  Ref<Node> effect;
  if (isPooled && !m_ListEffectCatch.empty()) {
    // The one hidden longest goes first. When none is hidden a new one is built, so the pool grows
    // to as many as were shown at once.
    effect = m_ListEffectCatch.front();
    m_ListEffectCatch.erase(m_ListEffectCatch.begin());
    // A reused node still hangs where it was last shown and is inactive, so both are set anew.
    effect->SetParent(parent->Parent(), Keep::Local);
    effect->SetActive(true);
  } else {
    effect = Build(effectName, parent->Parent());
    if (!effect) return none;
  }
  effect->SetLocalPosition(parent->LocalPosition() + offset);
  SilenceIfOff(*effect);
  for (const auto& particles : effect->GetAllBelow<Particles>()) {
    particles->isLooped |= isLoop;
    particles->color = color;
  }
  // Returns before Catch, so a node that was made to loop above never gets into the pool.
  if (isLoop) return effect;
  if (isPooled) {
    Catch(effect, Lifetime(*effect));
  } else {
    effect->Destroy(Lifetime(*effect));
  }
  return effect;
}

void EffectMgr::Catch(const Ref<Node>& effect, float seconds) {
  const auto hide = [this, effect] {
    // From here on ShowEffectOut can pick the node, which is why this waits until its particles
    // have run out.
    m_ListEffectCatch.push_back(effect);
    effect->SetActive(false);
    effect->SetLocalPosition({10000, 0});
  };
  Hub().m_TimeUtil->AddTimer({seconds, {effect.Get(), hide}});
}

void EffectMgr::ChangeEffectColor(Color color, Ref<Node> effect) {
  for (const auto& particles : effect->GetAllBelow<Particles>()) particles->color = color;
}
