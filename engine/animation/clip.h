#pragma once

#include "engine/animation/curve.h"

/// What happens over time to the parts of a skeleton or to the objects below a clip player: keys for their
/// values, and moments at which something is called or started. (engine/README.md tells how clips are
/// written.)
class Clip {
 public:
  enum class Value : unsigned char { Turn, At, By, Scale, Size, Color, Alpha, Active, Picture };
  struct Channel {
    int target;  // in the names of the set
    Value value;
    /// Without a key at 0 it starts from what the target has then.
    bool isOpen;
    std::array<Curve, 3> parts;  // x and y, or red, green and blue; of a picture its place in the set's list
  };
  struct Moment {
    enum Kind : unsigned char { Call, Play, Loop } kind;
    float time;
    int target;
    std::string what;
  };

  std::string name;
  float length = 0;
  bool isLooped = false;
  std::vector<Channel> channels;
  std::vector<Moment> moments;
};

/// Clips that share lists of what they name.
class ClipSet {
 public:
  const Clip* Find(std::string_view name) const;
  /// Adds the clips of a record; one of a known name takes its place.
  void Read(const SceneItem& texts);

  /// Shared, since the looks of one figure have most clips in common.
  std::vector<std::shared_ptr<const Clip>> clips;
  std::vector<std::string> targets{""}, pictures;  // the first target is the object or the figure itself
  /// Texts whose "poses" are groups of values that frames can name; the first that has a name counts.
  std::vector<std::shared_ptr<const Json>> poses;
  /// Whether values count from how a target lies at rest.
  bool isRelative = false;
  /// Whether it comes from a text that several scenes use, and so may name more than each of them has.
  bool isShared = false;
};

/// A record of clips, or the resource path of one.
void FromScene(const SceneItem& item, ClipSet& out);
