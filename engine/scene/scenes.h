#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/scene/scene.h"

/// The game is in one scene at a time: a template whose object stands below the root, and which the next
/// scene replaces with all that it holds, but for the objects that are kept.
namespace Scenes {
/// The object of the running scene; none before the first.
Ref<Node> Current();
/// Replaces the scene at once. None, with an error line, when there is no such template.
Ref<Node> Open(const std::string& path);
/// Keeps an object beyond the end of its scene.
void Keep(Node& object);
/// Calls with the scene's name each time that one has been opened, after its objects have been created.
void OnOpened(Callback<const std::string&> opened);
}  // namespace Scenes

/// Reads a scene and the templates that it uses, one a frame, while the running scene goes on. It stops at
/// 0.9 until it is allowed to open the scene; it is gone in the frame after that.
class SceneLoad : public Component {
 public:
  static Ref<SceneLoad> Start(const std::string& path);
  /// From 0 to 1.
  float Progress() const { return progress; }
  void AllowOpening() { isAllowed = true; }

  void EveryFrame() override;

 private:
  void ReadNext();

  std::string scene;
  std::vector<std::string> toRead;
  std::vector<std::shared_ptr<const Json>> texts;  // held, so that nobody drops them as unused
  std::set<std::string> known;
  float progress = 0;
  bool isAllowed = false;
};
