/*
 * Keeps the component classes and the functions they offer to scenes. Registration fills the
 * lists; Find looks a class up by name or short key through an index of positions in Entries.
 */
#include "engine/scene/component_type.h"

#include "engine/system/log.h"

namespace ComponentRegistry {
namespace {
// Function statics: classes register before main, in any order.
std::vector<Entry>& Entries() {
  static std::vector<Entry> entries;
  return entries;
}
std::unordered_map<std::string, std::vector<size_t>>& ByName() {
  static std::unordered_map<std::string, std::vector<size_t>> names;
  return names;
}
std::vector<Offer>& AllOffers() {
  static std::vector<Offer> offers;
  return offers;
}
}  // namespace

void Add(Entry entry) {
  // The position is taken before the entry goes in, so it is the one that the entry will get.
  for (const std::string& name : {entry.name, entry.key})
    if (!name.empty()) ByName()[name].push_back(Entries().size());
  Entries().push_back(std::move(entry));
}

void Add(Offer offer) { AllOffers().push_back(std::move(offer)); }

const Entry* Find(std::string_view nameOrKey) {
  const auto found = ByName().find(std::string(nameOrKey));
  if (found == ByName().end()) return nullptr;
  const std::vector<size_t>& all = found->second;
  // Positions only grow, so first and last differ when two entries share the word; the last wins.
  // An entry whose key equals its name is listed twice with one position and passes.
  if (all.front() != all.back()) LogError("several classes of components are called \"", nameOrKey, "\"");
  // The pointer holds only until the next Add, which may move the entries.
  return &Entries()[all.back()];
}

const std::vector<Offer>& Offers() { return AllOffers(); }
}  // namespace ComponentRegistry
