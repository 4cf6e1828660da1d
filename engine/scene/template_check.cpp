#include "engine/scene/template_check.h"

#include <charconv>
#include <set>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/rig.h"
#include "engine/animation/skeleton.h"
#include "engine/drawing/canvas.h"
#include "engine/scene/loop.h"
#include "engine/system/files.h"
#include "engine/system/log.h"

namespace {
enum class Kind { Template, Rig, Other };

bool IsMoment(const std::string& key) {
  float time = 0;
  return std::from_chars(key.data(), key.data() + key.size(), time).ptr == key.data() + key.size();
}

bool HasMoments(const Json& clip) {
  return clip.is_object() &&
         std::ranges::any_of(clip.items(), [](const auto& entry) { return IsMoment(entry.key()); });
}

Kind KindOf(const Json& text) {
  if (text.contains("parts") || text.contains("from")) return Kind::Rig;
  // Poses and clips alone are there for rigs to take in.
  const bool isOther =
      text.contains("poses") || text.contains("clips") || std::ranges::any_of(text, HasMoments);
  return isOther ? Kind::Other : Kind::Template;
}

/// The resource paths of all texts that may be templates.
std::vector<std::string> Texts() {
  std::vector<std::string> paths;
  const std::filesystem::path root = Files::ResourceRoot();
  for (const auto& file : std::filesystem::recursive_directory_iterator(root)) {
    const auto path = std::filesystem::relative(file.path(), root);
    const std::string room = path.begin()->string();
    if (path.extension() == ".json" && room != "Config" && room != "Font" && room != "Mat" && room != "Table")
      paths.push_back(std::filesystem::path(path).replace_extension().generic_string());
  }
  std::ranges::sort(paths);
  return paths;
}

/// Adds the templates that a text uses.
void CollectUsed(const Json& text, std::set<std::string>& used) {
  if (const auto use = text.find("use"); text.is_object() && use != text.end() && use->is_string())
    used.insert(use->get<std::string>());
  for (const Json& part : text)
    if (part.is_structured()) CollectUsed(part, used);
}

/// The texts that are not built as a part of another one: those that nobody uses, and one of each ring whose
/// members only use each other.
std::set<std::string> Outermost(const std::vector<std::string>& texts) {
  std::map<std::string, std::set<std::string>> uses;
  std::set<std::string> used, reached, outermost;
  for (const std::string& path : texts) {
    if (const auto text = LoadJson(path)) CollectUsed(*text, uses[path]);
    used.insert(uses[path].begin(), uses[path].end());
  }
  const auto reach = [&](const auto& self, const std::string& path) -> void {
    if (!reached.insert(path).second) return;
    for (const std::string& part : uses[path]) self(self, part);
  };
  for (const bool isUsed : {false, true}) {
    for (const std::string& path : texts) {
      if (used.contains(path) != isUsed || reached.contains(path)) continue;
      outermost.insert(path);
      reach(reach, path);
    }
  }
  return outermost;
}

void CheckRig(const std::string& path) {
  const auto rig = Rig::Load(path);
  for (int i = 0; rig && i < static_cast<int>(rig->clips.pictures.size()); ++i) rig->Picture(i);
}

/// Most is reported while it is built; the rest is what shows only when a clip plays.
void CheckTemplate(const std::string& path, Node& hidden) {
  const Ref<Node> made = Build(path, hidden);
  if (!made) return;
  for (const auto& player : made->GetAllBelow<ClipPlayer>()) player->Check();
  for (const auto& animator : made->GetAllBelow<Animator>()) animator->Check();
  for (const auto& follower : made->GetAllBelow<BoneFollower>()) {
    const std::string path = follower->skeleton ? follower->skeleton->RigPath() : "";
    const auto rig = path.empty() ? nullptr : Rig::Load(path);  // some get theirs in play
    if (rig && rig->Find(follower->bone) < 0)
      LogError("\"", follower->node.Name(), "\" follows \"", follower->bone, "\", which is no part");
  }
  made->DestroyNow();
}
}  // namespace

std::vector<std::string> CheckTemplates() {
  std::vector<std::string> wrong;
  std::set<std::string> told;
  Loop::Reset();
  LogBook::SetQuiet(true);
  const Ref<Node> canvas = Node::Create("Canvas", Loop::Root());
  canvas->Add<Canvas>();
  const Ref<Node> hidden = Node::Create("hidden", canvas);
  hidden->SetActive(false);
  const std::vector<std::string> texts = Texts();
  const std::set<std::string> outermost = Outermost(texts);
  LogBook::TakeErrors();  // they come again
  for (const std::string& path : texts) {
    if (const auto text = LoadJson(path)) {
      const Kind kind = KindOf(*text);
      if (kind == Kind::Rig) CheckRig(path);
      if (kind == Kind::Template && outermost.contains(path)) CheckTemplate(path, *hidden);
    }
    for (const std::string& line : LogBook::TakeErrors()) {
      const bool namesFile = line.find(".json") != std::string::npos;
      const std::string whole = namesFile ? line : path + ".json: " + line;
      // What is wrong with a part is reported again by all that use it.
      if (told.insert(whole.substr(0, whole.find("; used by "))).second) wrong.push_back(whole);
    }
  }
  LogBook::SetQuiet(false);
  Loop::Reset();
  return wrong;
}
