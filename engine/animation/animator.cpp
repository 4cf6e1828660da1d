/*
 * Plays the clip of the current state and moves on to other states. Animate first takes a change
 * that is due, then advances the time and lets the ClipRun follow it. The changes are a flat list
 * made by FromScene, and DueChange takes the first that fits, so their order decides between
 * several.
 */
#include "engine/animation/animator.h"

#include "engine/system/log.h"

COMPONENT(Animator, "animator", "clips");

void FromScene(const SceneItem& item, std::vector<Animator::Change>& out) {
  for (const auto& [from, to] : item.Raw().items()) {
    if (!to.is_object()) {
      out.push_back({from, "", item.With(to), true});
      continue;
    }
    // "!hasAD" becomes the flag "hasAD" with ifSet false: starts_with gives 1 here, which substr
    // takes as its offset.
    for (const auto& [flag, next] : to.items())
      out.push_back({from, flag.substr(flag.starts_with('!')), item.With(next), !flag.starts_with('!')});
  }
}

void Animator::Play(std::string_view state, float from) {
  const Clip* clip = clips.Find(state);
  if (!clip) return LogError("\"", node.Name(), "\" has no state \"", state, "\"");
  current = clip;
  time = from;
  run = ClipRun(clips, *clip, node);
  if (from > 0) run.JumpTo(from);
}

float Animator::Length(std::string_view state) const {
  const Clip* clip = clips.Find(state);
  return clip ? clip->length : 0;
}

void Animator::SetFlag(std::string_view name, bool isSet) {
  if (isSet) {
    flags.emplace(name);
  } else if (const auto known = flags.find(name); known != flags.end()) {
    flags.erase(known);
  }
}

void Animator::Check() const {
  for (const Change& change : changes)
    for (const std::string& state : {change.from, change.to})
      if (!clips.Find(state)) LogError("\"", node.Name(), "\" has no state \"", state, "\"");
  ClipRun::Check(clips, node);
}

void Animator::Enabled() {
  if (!clips.clips.empty()) Play(clips.clips[0]->name);
}

const Animator::Change* Animator::DueChange() const {
  // A looped clip is never over, so only a flag can lead out of it.
  const bool isOver = !current->isLooped && time >= current->length;
  const auto due = std::ranges::find_if(changes, [&](const Change& change) {
    return change.from == current->name && (change.flag.empty() ? isOver : Flag(change.flag) == change.ifSet);
  });
  return due == changes.end() ? nullptr : &*due;
}

void Animator::Animate() {
  if (!current) return;
  // One change a frame at most, so states whose flags lead to each other cannot hold up the frame.
  if (const Change* due = DueChange()) Play(due->to);
  if (!run.Playing()) return;
  const Clip* clip = current;
  time += Time::Delta() * speed;
  if (time < clip->length) return run.MoveTo(time, Time::Delta());
  if (!clip->isLooped || clip->length <= 0) {
    // Emptied before the last move, so that a state started by a call at the end is not wiped. The
    // current state stays, and the next frame finds its change due.
    ClipRun last = std::exchange(run, {});
    return last.MoveTo(clip->length, Time::Delta());
  }
  // Keeps the overshoot: at 1.02 of a clip of 1 second the next round starts from 0.02.
  time -= clip->length;
  run.MoveTo(clip->length, Time::Delta());
  if (current == clip) run.JumpTo(-1);
}
