#include "engine/scene/component_type.h"

namespace ComponentRegistry {
namespace {
// Function statics: classes register before main, in any order.
std::vector<Entry>& Entries() {
  static std::vector<Entry> entries;
  return entries;
}
std::unordered_map<std::string, size_t>& ByName() {
  static std::unordered_map<std::string, size_t> names;
  return names;
}
std::vector<Offer>& AllOffers() {
  static std::vector<Offer> offers;
  return offers;
}
}  // namespace

void Add(Entry entry) {
  ByName()[entry.name] = Entries().size();
  if (!entry.key.empty()) ByName()[entry.key] = Entries().size();
  Entries().push_back(std::move(entry));
}

void Add(Offer offer) { AllOffers().push_back(std::move(offer)); }

const Entry* Find(std::string_view nameOrKey) {
  const auto found = ByName().find(std::string(nameOrKey));
  return found == ByName().end() ? nullptr : &Entries()[found->second];
}

const std::vector<Offer>& Offers() { return AllOffers(); }
}  // namespace ComponentRegistry
