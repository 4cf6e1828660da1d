/*
 * Switches a workshop's animations between work and rest. DoUpdate compares the wanted state with
 * _isIdle and calls PlayWorkAnim or PlayIdleAnim, which first stop whatever was scheduled before.
 * A table by kind tells whether work loops its clips or runs through timed phases, and how the
 * machine rests. While the node is hidden both leave _isIdle alone, so a later DoUpdate tries
 * again.
 */
#include "meta/hell/alchemy_prop.h"

COMPONENT(AlchemyProp);

namespace {
using enum AlchemyProp::Act;

struct Phase {
  std::vector<AlchemyProp::Act> acts;
  float seconds;
};
/// How a machine rests: in its idle clip, held on the first frame of its clip, or frozen as it is.
enum class Rest { Idles, Rewinds, Freezes };
struct Manner {
  Rest rest = Rest::Idles;
  std::vector<Phase> phases = {};  // without any, the work clips loop
  size_t againFrom = 0;            // those before it come only once
};

// Each kind needs an entry, even an empty one, because at() throws for a missing key.
const Manner& MannerOf(Workshop kind) {
  static const std::map<Workshop, Manner> manners = {
      {Workshop::Plain, {}},
      {Workshop::Fire, {}},
      {Workshop::Rot, {Rest::Freezes}},
      {Workshop::Sound, {Rest::Rewinds}},
      {Workshop::Cat, {Rest::Idles, {{{MachineWorks}, 2}, {{HelperAttacks, MachineWorks}, 2}}, 1}},
      {Workshop::Electr, {Rest::Idles, {{{MachineWorks}, 1}, {{PeopleWorks}, 1.5f}, {{BothRest}, 3}}}},
      {Workshop::Hit,
       {Rest::Idles, {{{HelperAttacks}, 0.6f}, {{MachineWorks, PeopleWorks}, 1.5f}, {{BothRest}, 1}}}},
      {Workshop::Machine,
       {Rest::Rewinds, {{{MachineWorks}, 0.5f}, {{PressDown, PeopleWorks}, 3}, {{PressUp}, 3}}}},
  };
  return manners.at(kind);
}
}  // namespace

void AlchemyProp::Created() {
  ChangeNewPeople();
  PlayIdleAnim();
}

void AlchemyProp::ChangeNewPeople() {
  _curPeople->SetRig(_peopleList.at(Random::Int(0, static_cast<int>(_peopleList.size()))));
  _curPeople->Play(_peopleIdleAnimName, true);
}

void AlchemyProp::DoUpdate(bool isFull) {
  // A full batch means rest, so equal values mean that the workshop is already in the right state.
  if (isFull == _isIdle) return;
  if (isFull) return PlayIdleAnim();
  // This comes before the work clips, since it starts the newcomer's idle clip and would otherwise
  // replace them.
  ChangeNewPeople();
  PlayWorkAnim();
}

void AlchemyProp::PlayWorkAnim() {
  if (!node.IsShown()) return;
  StopAll();
  // The old state is kept so that a second call during work does not restart a looping machine.
  const bool wasIdle = std::exchange(_isIdle, false);
  if (fire) fire->SetActive(true);
  if (!aniName.empty()) peopleAni->Play(aniName);
  // Undoes the speed of 0 that a freezing machine got when it went to rest.
  for (const Ref<Skeleton>& part : _alchemyList) part->speed = 1;
  if (!MannerOf(kind).phases.empty()) {
    Start(WorkInPhases());
    return;
  }
  if (wasIdle) PlayMachine(_alchemyWorkAnimName, true);
  _curPeople->Play(_peopleWorkAnimName, true);
}

void AlchemyProp::PlayIdleAnim() {
  if (!node.IsShown()) return;
  StopAll();
  _isIdle = true;
  // The idle clips must start before the loop below, which freezes or rewinds whatever entry is
  // current by then.
  Do(BothRest);
  if (fire) fire->SetActive(false);
  if (helper) helper->Play("idle", true);
  if (peopleAni) {  // nobody is left flat, or on their head
    peopleAni->Stop();
    peopleAni->node.SetScale(1);
    peopleAni->node.SetLocalRotation(0);
  }
  const Rest rest = MannerOf(kind).rest;
  for (const Ref<Skeleton>& part : _alchemyList) {
    if (rest == Rest::Freezes) part->speed = 0;
    // With start and end both at 0, the clip has no length to play and stays on its first frame.
    if (const Ref<ClipEntry> entry = part->Current(); entry && rest == Rest::Rewinds)
      entry->start = entry->end = 0;
  }
}

Routine AlchemyProp::WorkInPhases() {
  const Manner& manner = MannerOf(kind);
  // Loops without end, which is why both switches call StopAll first. Cat has two phases and
  // againFrom 1, so it runs 0, 1, 1, 1; Electr has three and againFrom 0, so it runs 0, 1, 2, 0.
  for (size_t next = 0;; next = next + 1 < manner.phases.size() ? next + 1 : manner.againFrom) {
    for (const Act act : manner.phases[next].acts) Do(act);
    co_await Seconds(manner.phases[next].seconds);
  }
}

void AlchemyProp::Do(Act act) {
  switch (act) {
    // Played once, because the phases themselves bring the repetition.
    case MachineWorks:
      return PlayMachine(_alchemyWorkAnimName, false);
    case PeopleWorks:
      return _curPeople->Play(_peopleWorkAnimName);
    case BothRest:
      PlayMachine(_alchemyIdleAnimName, true);
      return _curPeople->Play(_peopleIdleAnimName, true);
    // A kind that lists this act needs a helper in its scene, and one that lists a press needs
    // peopleAni; neither is checked here.
    case HelperAttacks:
      return helper->Play("attack");
    case PressDown:
      return peopleAni->Play("peoplePressDown");
    case PressUp:
      return peopleAni->Play("peoplePressUp");
  }
}

void AlchemyProp::PlayMachine(const std::string& clip, bool isLooped) {
  for (const Ref<Skeleton>& part : _alchemyList) part->Play(clip, isLooped);
}
