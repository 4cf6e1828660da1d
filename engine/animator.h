#pragma once

#include "engine/component.h"
#include "engine/scene.h"

/// Plays one of several named states, each of which shows a clip, and changes between them by itself when a
/// clip is over or one of its flags is set. Whenever it is switched on it starts with its first state.
/// (engine/README.md tells how states and clips are written.)
class Animator : public Component {
 public:
  Animator();
  ~Animator() override;

  /// From its start, or from some seconds into it. An unknown name is logged and changes nothing.
  void Play(std::string_view state, float time = 0);
  /// The state that shows now; empty before the first.
  const std::string& Current() const;
  void SetFlag(std::string_view name, bool isSet);
  bool Flag(std::string_view name) const;
  float speed = Scene("speed", 1.0f);

  void Created() override;
  void Enabled() override;
  void Animate() override;

 private:
  struct State;
  std::unique_ptr<State> state;
};
