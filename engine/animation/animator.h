#pragma once

#include <set>

#include "engine/animation/clip_run.h"

/// Shows one of several states, each a clip, and goes from one to the next by itself when the clip is over or
/// a flag is set. Whenever it is switched on it starts with the first.
///
/// In scenes: `"animator": {"clips": {…}, "then": {"open": "idle", "idle": {"hasAD": "shine"}, "shine":
/// {"!hasAD": "idle"}}}`. A text follows at the end of the clip, a record as soon as the flag is set, or with
/// "!" is not.
class Animator : public Component {
 public:
  /// From its start, or from some seconds into it. An unknown name is logged and changes nothing.
  void Play(std::string_view state, float time = 0);
  /// The name of the state that shows; empty before the first.
  std::string Current() const { return current ? current->name : ""; }
  /// Of a state, in seconds; 0 for one that it does not have.
  float Length(std::string_view state) const;
  void SetFlag(std::string_view name, bool isSet);
  bool Flag(std::string_view name) const { return flags.contains(name); }
  float speed = Scene("speed", 1.0f);
  /// Logs what its scene data names and nothing has.
  void Check() const;

  void Enabled() override;
  void Animate() override;

  struct Change {
    std::string from, flag, to;
    bool ifSet;
  };

 private:
  const Change* DueChange() const;

  ClipSet clips = Scene("clips");
  std::vector<Change> changes = Scene("then", std::vector<Change>());
  std::set<std::string, std::less<>> flags;  // those that are set
  const Clip* current = nullptr;
  ClipRun run;
  float time = 0;
};

void FromScene(const SceneItem& item, std::vector<Animator::Change>& out);
