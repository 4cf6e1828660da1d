#pragma once

#include "engine/drawing/graphic.h"

class Clip;

/// One playing of a clip on a track of a skeleton. It can be written while it plays: with `start` and `end`
/// both at t the skeleton holds the pose at t; a looped clip runs round between the two.
///
/// It reads as none once another clip has taken its place and its end has been told.
class ClipEntry final : public Object {
 public:
  std::string clip;
  bool isLooped = false;
  float length = 0;          // of the clip
  float time = 0;            // since it began to play, at the skeleton's speed
  float start = 0, end = 0;  // the stretch of the clip that is played

  /// Whether it has run through once.
  bool IsComplete() const { return time >= end - start; }
  /// The time within the clip whose pose shows now.
  float ShownTime() const;
};

/// A figure or a prop put together from parts, which plays the named clips of its rig. (engine/README.md
/// tells how a rig is written.) Clips play on tracks; nearly everything uses track 0, and a higher track lays
/// its clip over the lower ones. A clip that has run through keeps its last pose until another one plays.
///
/// In scenes: `"skeleton": "Spine/door"` or `"skeleton": {"rig": "Spine/door", "clip": "idle", "speed": 0}`.
class Skeleton : public Graphic {
 public:
  Skeleton();
  ~Skeleton() override;

  /// Plays a clip at once, from its start, and drops what is queued. An unknown name is logged, an empty one
  /// is not; both change nothing.
  void Play(std::string_view clip, bool isLooped = false, int track = 0);
  /// Plays it when the current clip has run through, or at once when there is none.
  void Queue(std::string_view clip, bool isLooped = false, int track = 0);
  /// Shows the pose of a clip at a time, until another clip plays or it is held at another time.
  void HoldAt(std::string_view clip, float seconds, int track = 0);
  /// What plays now, or none.
  Ref<ClipEntry> Current(int track = 0) const;
  /// Ends all clips and forgets the queued ones; the pose stays as it is.
  void ClearTracks();
  void ToSetupPose();
  /// Multiplies the time that passes for its clips: 0 freezes them.
  float speed = Scene("speed", 1.0f);

  /// Asks to be told of the end of every entry from now on: in the next animation step when another clip has
  /// taken its place, at once when the tracks are cleared. A clip that has only run through has not ended.
  void OnEnd(Callback<ClipEntry&> listener);

  bool HasClip(std::string_view clip) const;
  /// In the order of the rig.
  std::vector<std::string> Clips() const;
  float Length(std::string_view clip) const;

  /// The resource path of the rig; empty when it has none, and then nothing is drawn.
  const std::string& RigPath() const { return rigPath; }
  /// Takes another rig, in its setup pose with no clip playing.
  void SetRig(std::string_view path);

  /// From the units of a part, as it stands now, to those of this object; the object's own for an unknown
  /// name.
  Matrix PartMatrix(std::string_view part) const;
  /// The corners of the pictures that show now, in the world.
  std::vector<Vec2> PictureCorners() const;

  void Animate() override;
  void Draw(Painter& painter) override;
  /// Without a size of its own it is touched where its pictures are.
  bool Covers(Vec2 world) const override;

 private:
  struct Track;
  struct State;
  Track& TrackOf(int number);
  void Begin(Track& track, const Clip& clip, bool isLooped, float time);
  const Clip* FindClip(std::string_view name) const;
  void Advance(Track& track, float seconds);
  void TellReplaced();
  void UpdatePose() const;

  std::string rigPath = Scene("rig", "");
  std::string firstClip = Scene("clip", "");
  bool isFirstLooped = Scene("loop", true);
  std::unique_ptr<State> state;
};

/// Keeps its object on a part of a skeleton: a hat on a head, a tool in a hand.
class BoneFollower : public Component {
 public:
  Ref<Skeleton> skeleton = Scene("skeleton");
  std::string bone = Scene("bone");
  bool turns = Scene("turns", true);

  void Animate() override;
};
