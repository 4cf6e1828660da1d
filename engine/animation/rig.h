#pragma once

#include "engine/animation/clip.h"
#include "engine/drawing/sprite.h"

/// A figure or a prop as data: parts that hang on each other, and clips that move them. All skeletons of one
/// figure share it. (engine/README.md tells how a rig is written.)
class Rig {
 public:
  Rig() : parts(1) { clips.isRelative = true; }
  /// Null, with an error line, when there is none at that path.
  static std::shared_ptr<const Rig> Load(std::string_view path);
  /// Forgets the rigs that nothing uses any more.
  static void DropUnused();

  struct Part {
    int parent = 0;
    Vec2 at, scale{1, 1};
    float turn = 0;
    Color color;
    bool isActive = true;
    int picture = -1;           // in the list of the clips
    int steady = -1;            // what it stays level with, whatever turns between the two
    std::optional<Vec2> pivot;  // in fractions of the picture, instead of the picture's own point
  };
  /// A spot that never sinks below the ground under the figure.
  struct Foot {
    int part;
    Vec2 at;
    float radius;
  };

  /// In the order of the clips' targets; the first is the figure itself.
  std::vector<Part> parts;
  std::vector<int> parentsFirst, backToFront;
  std::vector<Foot> feet;
  ClipSet clips;
  /// Seconds in which one clip goes over into the next.
  float blend = 0;

  /// The index of a part, or -1.
  int Find(std::string_view part) const;
  /// In the colours of this rig; null for none.
  const Sprite* Picture(int index) const;

 private:
  bool Read(const std::string& path);
  void ReadEntry(const std::string& key, const SceneItem& item);
  int Mention(const std::string& part);
  void ReadPart(const std::string& name, const SceneItem& item);
  void ReadColors(const SceneItem& item);
  void SortParents(const std::string& path);

  std::map<std::string, std::string> pictures;      // that go by a name of their own
  std::map<std::string, std::string> placeholders;  // of the named colours, in the pictures
  Recolouring colors;
  mutable std::vector<std::optional<SpriteRef>> sprites;
};
