#pragma once

#include "core/named_enum.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/skeleton.h"

NAMED_ENUM(Workshop, Plain, Cat, Electr, Fire, Hit, Machine, Rot, Sound)

/// The workshop of a floor: a machine, and somebody whom it keeps busy. It works while the floor brews and
/// rests while the batch waits, and each cycle brings somebody new.
///
/// Its kind tells whether the clips simply loop or follow each other in phases, and how the machine rests. A
/// clip without a name is not played. While it is hidden it keeps its state.
class AlchemyProp : public Component {
 public:
  void ChangeNewPeople();
  void PlayWorkAnim();
  void PlayIdleAnim();
  /// Goes over to work or rest, if it is not there yet.
  void DoUpdate(bool isFull);

  void Created() override;

  /// What can happen in a phase.
  enum class Act { MachineWorks, PeopleWorks, BothRest, HelperAttacks, PressDown, PressUp };

 private:
  Routine WorkInPhases();
  void Do(Act act);
  void PlayMachine(const std::string& clip, bool isLooped);

  Workshop kind = Scene("kind", Workshop::Plain);
  std::vector<Ref<Skeleton>> _alchemyList = Scene("machine");
  std::string _alchemyWorkAnimName = Scene("machineWork", ""),
              _alchemyIdleAnimName = Scene("machineIdle", "");
  Ref<Skeleton> _curPeople = Scene("people");
  /// The rigs of those who take turns there.
  std::vector<std::string> _peopleList = Scene("looks");
  std::string _peopleWorkAnimName = Scene("peopleWork", ""), _peopleIdleAnimName = Scene("peopleIdle", "");

  /// The cat, or the devil who hits.
  Ref<Skeleton> helper = Scene("helper", none);
  /// Shows only during work.
  Ref<Node> fire = Scene("fire", none);
  /// Presses the person flat, or turns them round with the clip `aniName`.
  Ref<ClipPlayer> peopleAni = Scene("peopleAni", none);
  std::string aniName = Scene("aniName", "");

  bool _isIdle = false;
};
