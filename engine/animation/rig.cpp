/*
 * Loads rigs from their files and keeps them by path, so that users of one path share one rig.
 * Load has Read fill the rig entry by entry, where "from" copies a finished rig and "with" reads
 * another file into the same one, and then SortParents puts parents before children. Parts, clip
 * targets and joints go by the same index, which Mention hands out when a name first turns up.
 * Pictures are loaded only when Picture is asked for them.
 */
#include "engine/animation/rig.h"

#include <set>

#include "engine/system/log.h"

namespace {
std::map<std::string, std::shared_ptr<const Rig>, std::less<>>& Rigs() {
  static std::map<std::string, std::shared_ptr<const Rig>, std::less<>> rigs;
  return rigs;
}

bool IsIn(const std::vector<int>& list, int number) { return std::ranges::find(list, number) != list.end(); }
}  // namespace

std::shared_ptr<const Rig> Rig::Load(std::string_view path) {
  // A path that failed is known too, as null, and is not tried again until DropUnused has removed
  // it.
  if (const auto known = Rigs().find(path); known != Rigs().end()) return known->second;
  const std::string name(path);
  Rigs()[name] = nullptr;  // so that a rig that comes from itself ends
  const auto rig = std::make_shared<Rig>();
  if (!rig->Read(name)) return nullptr;
  rig->SortParents(name);
  return Rigs()[name] = rig;
}

void Rig::DropUnused() {
  // A count of 1 means that only this map still holds the rig; failed paths count 0 and go as
  // well.
  std::erase_if(Rigs(), [](const auto& rig) { return rig.second.use_count() <= 1; });
}

int Rig::Find(std::string_view part) const {
  const auto found = std::ranges::find(clips.targets, part);
  return found == clips.targets.end() ? -1 : static_cast<int>(found - clips.targets.begin());
}

const Sprite* Rig::Picture(int index) const {
  if (index < 0) return nullptr;
  if (static_cast<size_t>(index) >= sprites.size()) sprites.resize(clips.pictures.size());
  auto& sprite = sprites[index];
  // An empty optional has not been looked up yet, while one that holds null has no picture. So a
  // missing file is logged once and not at each drawing.
  if (!sprite) {
    const auto named = pictures.find(clips.pictures[index]);
    const std::string& path = named == pictures.end() ? clips.pictures[index] : named->second;
    sprite = path.empty() ? nullptr : LoadSprite(path, colors);
    if (!path.empty() && !*sprite) LogError("there is no picture \"", path, "\" for a skeleton");
  }
  return sprite->get();
}

bool Rig::Read(const std::string& path) {
  static std::set<std::string> beingRead;
  // Files that take in each other through "with" would go on for ever; the set holds the paths
  // that are open right now.
  if (!beingRead.insert(path).second) {
    LogError(path, ".json takes in itself");
    return false;
  }
  bool isWhole = false;
  ReadResource(path, [&](const SceneItem& text) {
    if (text.Has("from")) {
      const auto base = Load(text["from"].Text());
      if (!base) return text.Error("cannot start from " + text["from"].Raw().dump());
      *this = *base;
      // What the base has loaded was drawn in its colours and under its picture names, both of
      // which may change below.
      sprites.clear();
    }
    clips.poses.insert(clips.poses.begin(), LoadJson(path));
    for (const auto& [key, value] : text.Raw().items()) ReadEntry(key, text.With(value));
    // Reached only when the file could be read and its base was found; otherwise Load gives null.
    isWhole = true;
  });
  beingRead.erase(path);
  return isWhole;
}

void Rig::ReadEntry(const std::string& key, const SceneItem& item) {
  if (key == "parts") {
    for (const auto& [name, part] : item.Record().items()) ReadPart(name, item.With(part));
  } else if (key == "pictures") {
    for (const auto& [name, path] : item.Record().items()) pictures[name] = item.With(path).Text();
  } else if (key == "colors") {
    ReadColors(item);
  } else if (key == "clips") {
    clips.Read(item);
  } else if (key == "blend") {
    blend = item;
  } else if (key == "feet") {
    // A new list replaces that of the base, where pictures and parts are changed one by one.
    feet.clear();
    for (int i = 0; i < item.Count(); ++i)
      feet.push_back({Mention(item[i][0]), {item[i][1], item[i][2]}, item[i][3]});
  } else if (key == "with") {
    for (int i = 0; i < item.Count(); ++i) Read(item[i]);
  } else if (key != "from" && key != "poses" && key != "note") {
    item.Error("unknown key \"" + key + "\"");
  }
}

/// The index of a part, which may be told of only later.
int Rig::Mention(const std::string& part) {
  int index = Find(part);
  if (index < 0) {
    index = static_cast<int>(clips.targets.size());
    clips.targets.push_back(part);
  }
  // This may move the parts in memory, so no reference to a part may be held across a call.
  parts.resize(clips.targets.size());
  return index;
}

void Rig::ReadPart(const std::string& name, const SceneItem& item) {
  const int index = Mention(name);
  // A new part comes in front of those before it; one that the base already has keeps its place.
  if (!IsIn(backToFront, index)) backToFront.push_back(index);
  const auto setPicture = [&](const std::string& path) {
    auto& known = clips.pictures;
    const auto at = std::ranges::find(known, path);
    // The index is taken before push_back, which may invalidate the iterator. A new path gets the
    // old size of the list, which is where it lands.
    parts[index].picture = static_cast<int>(at - known.begin());
    if (at == known.end()) known.push_back(path);
  };
  if (item.IsText()) return setPicture(item.Text());
  for (const auto& [key, value] : item.Record().items()) {
    const SceneItem each = item.With(value);
    if (key == "on") {
      const int parent = Mention(each.Text());
      parts[index].parent = parent;
    } else if (key == "steady") {
      const int with = Mention(each.Text());
      parts[index].steady = with;
    } else if (key == "over" || key == "under") {
      // Taken out before the search, so that the iterator found stays valid. With a, b, c from
      // back to front, c over a gives a, c, b and c under a gives c, a, b. If the other part is
      // not there, this one ends up in front of all.
      std::erase(backToFront, index);
      const auto other = std::ranges::find(backToFront, Find(each.Text()));
      if (other == backToFront.end()) each.Error("there is no part \"" + each.Text() + "\" before it");
      backToFront.insert(other + (other != backToFront.end() && key == "over"), index);
    } else if (key == "picture") {
      setPicture(each.Text());
    } else if (key == "at") {
      parts[index].at = each;
    } else if (key == "turn") {
      parts[index].turn = each;
    } else if (key == "scale") {
      parts[index].scale = each;
    } else if (key == "color") {
      parts[index].color = each;
    } else if (key == "active") {
      parts[index].isActive = each;
    } else if (key == "pivot") {
      parts[index].pivot = each;
    } else if (key != "note") {
      each.Error(Join("part \"", name, "\" has an unknown key \"", key, "\""));
    }
  }
}

/// The first rig that names a colour tells what stands for it in the pictures, later ones what to draw
/// instead.
void Rig::ReadColors(const SceneItem& item) {
  for (const auto& [name, value] : item.Record().items()) {
    const std::string color = item.With(value).Text();
    const auto [known, isNew] = placeholders.try_emplace(name, color);
    // If the base has "coat" as red and this file has it as blue, red in the pictures is drawn as
    // blue.
    if (!isNew) colors[known->second] = color;
  }
}

void Rig::SortParents(const std::string& path) {
  // A pose has as many joints as there are parts and is indexed by clip target, so both lists must
  // be equally long.
  parts.resize(clips.targets.size());
  for (size_t i = 1; i < parts.size(); ++i)
    if (!IsIn(backToFront, static_cast<int>(i)))
      LogError(path, ".json: there is no part \"", clips.targets[i], "\"");
  parentsFirst.clear();
  std::vector<bool> isSorted(parts.size());
  const auto sort = [&](auto& self, int part, size_t depth) -> void {
    if (isSorted[part]) return;
    // A chain without repeats cannot be longer than the number of parts, so a deeper one must be a
    // circle.
    if (depth > parts.size())
      return LogError(path, ".json: the part \"", clips.targets[part], "\" hangs on itself");
    if (part > 0) self(self, parts[part].parent, depth + 1);
    // Asked again because in a circle the same part is on the stack several times, and it may be
    // listed only once.
    if (!isSorted[part]) parentsFirst.push_back(part);
    isSorted[part] = true;
  };
  for (size_t i = 0; i < parts.size(); ++i) sort(sort, static_cast<int>(i), 0);
}
