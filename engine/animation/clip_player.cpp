/*
 * Plays one clip at a time and keeps a clock for each by name. CrossFade, which Play uses too,
 * sets the clock to its start and makes a ClipRun; Animate then advances the clock by its speed
 * and moves the run there. The clocks outlast the runs, so a speed holds for later plays.
 */
#include "engine/animation/clip_player.h"

#include "engine/system/log.h"

COMPONENT(ClipPlayer, "player", "clips")
    .Offers("Play", static_cast<void (ClipPlayer::*)()>(&ClipPlayer::Play));

ClipPlayer::ClipPlayer() {
  for (const auto& clip : clips.clips) clocks[clip->name].length = clip->length;
}

void ClipPlayer::Play(std::string_view name) { CrossFade(name, 0); }

void ClipPlayer::Play() {
  if (!first.empty()) return Play(first);
  if (!clips.clips.empty()) Play(clips.clips[0]->name);
}

void ClipPlayer::CrossFade(std::string_view name, float seconds) {
  const Clip* clip = clips.Find(name);
  if (!clip) return LogError("\"", node.Name(), "\" has no clip \"", name, "\"");
  // Only after the name is known, so an unknown one leaves the running clip alone.
  Stop();
  Clock& clock = ClockOf(name);
  clock.time = clock.speed < 0 ? clock.length : 0;
  run = ClipRun(clips, *clip, node, seconds);
  if (clock.speed < 0) run.JumpTo(clock.length);
}

void ClipPlayer::Stop() {
  if (IsPlaying()) run.CutOff();
  run = {};
}

bool ClipPlayer::IsPlaying(std::string_view name) const {
  return run.Playing() && (name.empty() || run.Playing()->name == name);
}

ClipPlayer::Clock& ClipPlayer::ClockOf(std::string_view name) {
  if (const auto known = clocks.find(name); known != clocks.end()) return known->second;
  LogError("\"", node.Name(), "\" has no clip \"", name, "\"");
  // Gives the caller something to refer to. The name is known from then on and not logged again
  // here.
  return clocks[std::string(name)];
}

void ClipPlayer::Check() const {
  if (!first.empty() && !HasClip(first))
    LogError("\"", node.Name(), "\" has no clip \"", first, "\" to play");
  ClipRun::Check(clips, node);
}

void ClipPlayer::Enabled() {
  if (!first.empty()) Play(first);
}

void ClipPlayer::Animate() {
  const Clip* clip = run.Playing();
  if (!clip) return;
  Clock& clock = ClockOf(clip->name);
  const bool isBackwards = clock.speed < 0;
  clock.time += Time::Delta() * clock.speed;
  // At speed 0 neither holds, so a frozen clip does not end.
  const bool isOver = isBackwards ? clock.time <= 0 : clock.speed > 0 && clock.time >= clock.length;
  if (!isOver) return run.MoveTo(clock.time, Time::Delta());
  const float end = isBackwards ? 0 : clock.length, begin = clock.length - end;
  if (!clip->isLooped || clock.length <= 0) {
    clock.time = end;
    // Emptied first, so that a clip started by a call at the end keeps running.
    ClipRun last = std::exchange(run, {});
    return last.MoveTo(end, Time::Delta());
  }
  // Keeps the overshoot: with a length of 2, 2.1 becomes 0.1, and backwards -0.1 becomes 1.9. It
  // comes before the move, whose calls may set this clock anew.
  clock.time += begin - end;
  run.MoveTo(end, Time::Delta());
  // What its end called may have started another one.
  if (run.Playing() == clip) run.JumpTo(isBackwards ? begin : -1);
}
