/*
 * Switches the running scene, either at once or after its texts have been read one a frame. A
 * SceneLoad works through its list of texts below the root, waits for leave, then hands over to
 * Scenes::Open, which swaps the objects and tells the listeners.
 */
#include "engine/scene/scenes.h"

#include "engine/scene/loop.h"

COMPONENT(SceneLoad);

namespace Scenes {
namespace {
Ref<Node> current;
std::vector<Callback<const std::string&>> listeners;
}  // namespace

Ref<Node> Current() { return current; }

Ref<Node> Open(const std::string& path) {
  // Comes before anything is destroyed, so a path that can't be loaded leaves the running scene
  // standing.
  if (!LoadJson(path)) return none;
  if (current) current->DestroyNow();
  current = Build(path, Loop::Root());
  std::erase_if(listeners, [](const auto& listener) { return !listener; });
  // Goes through a copy, since a listener may add another one and so move the list's memory.
  for (const auto& listener : std::vector(listeners)) {
    if (const Ref<Object> receiver = listener.Receiver())
      Loop::Guard(*receiver, "scene opened", [&] { listener(path.substr(path.rfind('/') + 1)); });
  }
  return current;
}

void Keep(Node& object) { object.SetParent(Loop::Root()); }

void OnOpened(Callback<const std::string&> opened) { listeners.push_back(std::move(opened)); }
}  // namespace Scenes

Ref<SceneLoad> SceneLoad::Start(const std::string& path) {
  Ref<SceneLoad> load = Node::Create("load " + path, Loop::Root())->Add<SceneLoad>();
  load->scene = path;
  load->toRead.push_back(path);
  load->known.insert(path);
  return load;
}

void SceneLoad::EveryFrame() {
  if (!toRead.empty()) {
    ReadNext();
  } else if (isAllowed && progress < 1) {
    progress = 1;
    Scenes::Open(scene);
    node.Destroy();
  }
}

void SceneLoad::ReadNext() {
  const std::string path = toRead.back();
  toRead.pop_back();
  if (const auto text = LoadJson(path)) {
    texts.push_back(text);
    const auto findUses = [&](const auto& self, const Json& part) -> void {
      if (!part.is_structured()) return;
      if (const auto use = part.find("use"); use != part.end() && use->is_string()) {
        if (known.insert(use->get<std::string>()).second) toRead.push_back(use->get<std::string>());
      }
      for (const Json& inner : part) self(self, inner);
    };
    findUses(findUses, *text);
  }
  const auto total = static_cast<float>(known.size()), left = static_cast<float>(toRead.size());
  // A text can add more to read, which lowers the share that is done; the maximum keeps progress
  // from falling. With 4 texts known and 3 left it is 0.9 * (4 - 3) / 4 = 0.225.
  progress = std::max(progress, 0.9f * (total - left) / total);
}
